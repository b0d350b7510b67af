// What the server, or another player through it, asks with a yes and a no. Who has left the map meanwhile is not heard.
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/people/people.h"
#include "game/screen/GameScr.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/Char.h"

namespace {
constexpr int close = 8882, refuse = 88811;

void ask(const std::string& text, int yes, const Value& param, int no, const Value& noParam = {}) {
  GameCanvas::startYesNoDlgIds(text, yes, param, no, noParam);
}
template <const std::string& question, int yes, int no>
void onPlayerAsks(Message& m) {
  const auto player = GameScr::findCharInMap(m.reader().readInt());
  if (player) ask(text(player->name, " ", question), yes, player->charId, no);
}

void onQuestion(Message& m) {
  const int id = m.reader().readByte();
  ask(m.reader().readUTF(), 8890, id, 8891);
}

void onInputAsked(Message& m) {
  const auto prompt = m.reader().readUTF();
  GameCanvas::getInputDlg()->setInfo(
      prompt, make<Command>(mResources::agree, GameCanvas::getInstance(), 88818, m.reader().readShort()),
      TField::INPUT_ANY);
}

void onPartyInvitation(Message& m) {
  const int inviter = m.reader().readInt();
  const auto name = m.reader().readUTF();
  if (GameScr::partyAnswers.acceptsInvitation(inviter, name)) return;
  ask(text(name, " ", mResources::invitesToParty), 8887, inviter, 8888, inviter);
}

void onClanInvitation(Message& m) {
  const auto player = GameScr::findCharInMap(m.reader().readInt());
  if (!player) return;
  const auto question = mResources::format(mResources::invitesToClan, m.reader().readUTF());
  ask(text(player->name, " ", question), 88830, player->charId, refuse);
}

void onClanApplication(Message& m) {
  if (GameScr::getAllowClanRequests()) onPlayerAsks<mResources::asksToJoinClan, 88831, refuse>(m);
}

void onClanWar(Message& m) {
  ask(mResources::format(mResources::invitesToClanWar, m.reader().readUTF()), 88842, {}, close);
}

const Incoming rows(Family::Main, {{43, onPlayerAsks<mResources::invitesToTrade, 88810, refuse>},
                                   {65, onPlayerAsks<mResources::challengesYou, 88812, close>},
                                   {79, onPartyInvitation},
                                   {92, onInputAsked},
                                   {99, onPlayerAsks<mResources::challengesYouInArena, 88840, close>},
                                   {106, onPlayerAsks<mResources::challengesYouAndClan, 88841, close>},
                                   {107, onQuestion}});
const Incoming characterRows(Family::Minus30, {{-63, onClanInvitation}, {-61, onClanApplication}});
const Incoming dataRows(Family::Minus28, {{-70, onClanWar}});
}  // namespace
