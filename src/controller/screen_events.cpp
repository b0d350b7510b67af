// Small events of the game screen: results and rewards, souls, a new background.
#include "app/GameCanvas.h"
#include "base/base.h"
#include "controller/actors.h"
#include "controller/readers.h"
#include "game/panel/info_box.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/screen/GameScr.h"
#include "game/screen/screen_tables.h"
#include "map/TileMap.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Mob.h"
#include "world/MobSoul.h"
#include "world/SmallImage.h"

namespace {
// Handles small, independent messages: each handler reads its fields in the order of the message
// and passes them on to the screen, the map or the image store. The two result boxes get their
// claim command from claimKey(), which builds it around the request given as template parameter.
// The two soul handlers add to the same list of souls, which GameScr keeps. The table at the end
// ties the handlers to their commands.
template <void (Service::*claim)()>
Ref<Command> claimKey(bool isOffered) {
  // Null stands for a box without a claim command.
  if (!isOffered) return nullptr;
  return make<Command>(mResources::claimReward, [] {
    ((*Service::GetCurrent()).*claim)();
    GameScr::closeAllPanels();
  });
}

void onSystemMessage(Message& m) {
  GameScr::closeAllPanels();
  InfoMe::showSystemMessageStyled(m.reader().readUTF(), mFont::style11);
}

// The party's result in a cave.
void onRating(Message& m) {
  auto& in = m.reader();
  const int points = in.readShort(), seconds = in.readShort(), spirit = in.readByte(), chests = in.readShort();
  // With no points, the other values are ignored and nothing can be claimed.
  if (points == 0)
    return GameScr::showInfoBox(mResources::rating, std::string(10, ' ') + mResources::noInformation, false);
  // Zero seconds mean that the cave wasn't completed, so no duration is formatted.
  const auto time = seconds == 0 ? mResources::notCompleted
                                 : text(mResources::completionTime, ": ", KavroUtil::formatDuration(seconds));
  GameScr::showInfoBox(mResources::rating,
                       text(mResources::accumulated, ": ", points, "\n\n", time, "\n\n", mResources::teamSpirit, ": ",
                            spirit, "\n\n", mResources::claimReward, ": ", chests, " ", mResources::caveChest, "\n\n"),
                       false, claimKey<&Service::claimEvaluationReward>(chests >= 1));
}

void onResult(Message& m) {
  // The text must be read before the flag that follows it, and the order in which arguments are
  // evaluated isn't fixed.
  const auto result = m.reader().readUTF();
  GameScr::showInfoBox(mResources::result, result, false,
                       claimKey<&Service::claimResultReward>(m.reader().readBoolean()));
}

void onBackground(Message& m) {
  // Store the id first, because the next line gets it back from TileMap.
  TileMap::setBgId(m.reader().readByte());
  GameCanvas::loadBackground(TileMap::getBgId());
}

// The message names the mob first, then the character. The soul starts at the mob's position and
// is given the character too; if either is null, nothing is added.
void onSoul(Message& m) {
  const auto mob = readMob(m);
  if (!mob) return;
  if (const auto c = readOwnOrPlayer(m)) GameScr::getMobSouls().addElement(make<MobSoul>(mob->getX(), mob->getY(), c));
}
// Here the soul gets only a position, that of the character at this moment, and no character as in
// onSoul().
void onSoulGlow(Message& m) {
  if (const auto c = readOwnOrPlayer(m)) GameScr::getMobSouls().addElement(make<MobSoul>(c->getX(), c->getY()));
}

void onIcon(Message& m) {
  // The id comes before the image's bytes, so read it before the call, whose arguments could be
  // evaluated in another order.
  const int id = m.reader().readInt();
  SmallImage::onServerImage(id, readByteArray(m));
}

const Incoming rows({{Cmd::SystemMessage, onSystemMessage},
                     {Cmd::Rating, onRating},
                     {Cmd::Result, onResult},
                     {Cmd::Background, onBackground},
                     {Cmd::Soul, onSoul},
                     {Cmd::SoulGlow, onSoulGlow},
                     {Cmd::SmallImage, onIcon}});
}  // namespace
