// Short messages: lists of fights, the decorations of the map, and single values of players and monsters.
#include "app/GameCanvas.h"
#include "base/guard.h"
#include "controller/actors.h"
#include "controller/readers.h"
#include "game/hud/clone_timer.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/people/people_panels.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "map/decorations.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "platform/mSystem.h"
#include "requests/commands.h"
#include "world/Char.h"
#include "world/EggMonters.h"
#include "world/ItemMap.h"
#include "world/Mob.h"
#include "world/Party.h"
#include "world/Readmsg.h"

namespace {
constexpr int companion = -1;

// If a row can't be read, only this one is missing.
template <class Read>
void fillVersusList(myReader& in, int count, Read readRow) {
  auto& list = GameScr::getVersusList();
  list.removeAllElements();
  for (; count > 0 && in.available() > 0; count--) guard("versus list", [&] { list.addElement(readRow(in)); });
}

void onVersus(Message& m) {
  fillVersusList(m.reader(), m.reader().readByte(), [](myReader& in) {
    const int id = in.readByte();
    const auto first = in.readUTF();
    return make<DunItem>(id, first, in.readUTF());
  });
  GameScr::openDunItemPanel();
}

void onRanked(Message& m) {
  fillVersusList(m.reader(), m.reader().readUnsignedByte(), [](myReader& in) {
    const auto name = in.readUTF();
    const int rank = in.readInt();
    return make<Ranked>(0, name, rank, in.readUTF());
  });
  GameScr::openChallengePanel();
}

void readTrees(myReader& in, MyVector<ItemTree>& trees) {
  for (int count = in.readUnsignedByte(); count > 0; count--) {
    const int picture = in.readUnsignedByte(), column = in.readUnsignedByte();
    auto tree = make<ItemTree>(column, in.readUnsignedByte());
    tree->treeId = picture;
    trees.addElement(tree);
  }
}

void onDecorations(Message& m) {
  auto& in = m.reader();
  int pictures = in.readByte();
  if (pictures == companion) return Readmsg::onMessage(m);
  auto& images = TileMap::getTreeImages();
  Mob::getEggList().removeAllElements();
  images.clear();
  auto trees = {&GameScr::getTreesBack(), &GameScr::getTreesMid(), &GameScr::getTreesTop()};
  for (auto* list : trees) list->removeAllElements();
  for (; pictures > 0; pictures--) {
    const int id = in.readShort();
    images[id] = Image::fromBytes(readByteArray(m));
  }
  for (auto* list : trees) readTrees(in, *list);
}

void onPlayerPlaces(Message& m) {
  auto& in = m.reader();
  for (int count = in.readByte(); count > 0; count--) {
    const auto player = GameScr::findCharInMap(in.readInt());
    const int x = in.readShort(), y = in.readShort(), hp = in.readInt();
    if (!player) continue;
    place(*player, x, y);
    player->hp = hp;
    player->lastSyncTime = mSystem::currentTimeMillis();
  }
}

void onLeapToMob(Message& m) {
  const auto mob = readMob(m);
  const auto leaper = readOwnOrPlayer(m);
  if (mob && leaper) place(*leaper, mob->getX(), mob->getY());
}

void onMobHp(Message& m) {
  if (const auto mob = readMob(m)) mob->currentHp = m.reader().readInt();
}

void onAchievement(Message& m) {
  const auto own = Char::ownChar();
  own->achievement = m.reader().readUnsignedShort();
  own->achievementMax = m.reader().readUnsignedShort();
}

void onViewedValues(Message& m) {
  const auto viewed = GameScr::getViewedChar();
  viewed->activityPoints = m.reader().readInt();
  viewed->dailyTasksDone = m.reader().readByte();
  viewed->beastHuntsLeft = m.reader().readByte();
}

void onPanelEnd(Message& m) {
  if (m.reader().readByte() == 0) GameScr::closeAllPanels();
}

const Incoming rows({{Cmd::PlayerPlaces, onPlayerPlaces},
                     {Cmd::Achievement, onAchievement},
                     {Cmd::LeapToMob, onLeapToMob},
                     {Cmd::MobHp, onMobHp},
                     {Cmd::Versus, onVersus},
                     {Cmd::ViewedValues, onViewedValues},
                     {Cmd::Decorations, onDecorations},
                     {Cmd::Challenges, onRanked},
                     {Cmd::GiveToClan, onPanelEnd}});

// ---- Newer features
void onCombatPower(Message& m) {
  const int id = m.reader().readInt();
  const auto power = m.reader().readLong();
  const auto own = Char::ownChar();
  if (id == 0 || id == own->charId || own->charId == 0) own->setCombatPower(power);
  if (const auto player = GameScr::findCharInMap(id)) player->setCombatPower(power);
  if (const auto viewed = GameScr::getViewedChar(); viewed && viewed->charId == id) viewed->setCombatPower(power);
}

const Incoming newerRows({{Cmd::CombatPower, onCombatPower},
                          {Cmd::CloneTimer, [](Message& m) { GameScr::setCloneTimer(m.reader().readInt()); }}});
}  // namespace
