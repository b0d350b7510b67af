// Fights between players: duels that both have agreed to, and hunts that one of them has declared.
#include <utility>

#include "base/text.h"
#include "game/fight/focus.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"

namespace {
enum Mark { LostMark = 29, OverMark = 59, WonMark = 89 };

struct State {
  enum { endsWithCharacter };
  int rememberedBefore = -1;  // getRememberedCharId() before the duel; restored afterwards
  std::string opponent;       // name for the result, because the opponent may have left the map by then
};

// Locks the focus on the opponent, so that the player doesn't attack anybody else by accident.
void faceOpponent(const Ref<Char>& opponent) {
  GameScr::clearFocus();
  Char::ownChar()->charFocus = opponent;
  GameScr::setFocusLocked(true);
}

void startOwnDuel(int opponentId) {
  const auto own = Char::ownChar();
  own->duelCharId = opponentId;
  const auto opponent = GameScr::findCharInMap(opponentId);
  faceOpponent(opponent);
  if (opponent) opponent->duelCharId = own->charId;
  tab<State>().opponent = opponent ? opponent->name : "";
  tab<State>().rememberedBefore = GameScr::getRememberedCharId();
  GameScr::setRememberedCharId(opponentId);
}

void onDuel(Message& m) {
  const int first = m.reader().readInt(), second = m.reader().readInt();
  const int own = Char::ownChar()->charId;
  if (first == own) return startOwnDuel(second);
  if (second == own) return startOwnDuel(first);
  if (const auto c = GameScr::findCharInMap(first)) c->duelCharId = second;
  if (const auto c = GameScr::findCharInMap(second)) c->duelCharId = first;
}

void endOwnDuel(const Ref<Char>& opponent, const std::string& result) {
  InfoMe::showSystemMessage(mResources::format(result, opponent ? opponent->name : tab<State>().opponent));
  Char::ownChar()->charFocus = nullptr;
  GameScr::setRememberedCharId(std::exchange(tab<State>().rememberedBefore, -1));
}

// If the message gives the loser 0 HP, the duel has ended without a winner.
void onDuelEnd(Message& m) {
  const auto loser = readOwnOrPlayer(m), winner = readOwnOrPlayer(m);
  const int loserHp = m.reader().readInt();
  const bool isDecided = loserHp >= 1;
  if (loser && isDecided) setHp(*loser, loserHp);
  if (loser) loser->fightMark = isDecided ? LostMark : OverMark;
  if (winner) winner->fightMark = isDecided ? WonMark : OverMark;
  for (auto& c : {loser, winner})
    if (c) c->duelCharId = Char::nobody;
  if (loser && loser->isOwn) endOwnDuel(winner, isDecided ? mResources::youLostTo : mResources::duelOver);
  else if (winner && winner->isOwn) endOwnDuel(loser, isDecided ? mResources::youBeat : mResources::duelOver);
}

void onHunted(Message& m) {
  const auto hunter = readPlayer(m);
  if (!hunter) return;
  hunter->huntCharId = Char::ownChar()->charId;
  faceOpponent(hunter);
  InfoMe::showSystemMessageStyled(text(hunter->name, mResources::startsHuntingYou), mFont::style13);
}

void onHunt(Message& m) {
  const int prey = m.reader().readInt();
  Char::ownChar()->huntCharId = prey;
  faceOpponent(GameScr::findCharInMap(prey));
}

void onHuntOver(Message& m) {
  if (const auto hunter = readOwnOrPlayer(m)) hunter->huntCharId = Char::nobody;
}

const Incoming rows({{Cmd::AcceptDuel, onDuel},
                     {Cmd::DuelEnd, onDuelEnd},
                     {Cmd::HuntPlayer, onHunted},
                     {Cmd::HuntBegins, onHunt},
                     {Cmd::HuntOver, onHuntOver}});
}  // namespace
