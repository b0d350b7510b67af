/*
 * Runs a hunt that the server switches on and off by message, and shows the jumps of other players
 * in one. The start message fills the tab's State with a range and a centre. From then on
 * scanHuntTargets() moves the character straight to a suitable monster and selects it, and no
 * further jump follows until that selection is cleared.
 */
#include "auto/area_hunt.h"

#include <cstdlib>

#include "auto/auto_busy.h"
#include "auto/steps/AutoMobAvoid.h"
#include "game/fight/focus.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/effects/ServerEffect.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
// A range of 360 is used as it is, around the starting place; 361 or more becomes 700 around the
// character.
constexpr int everywhere = 361, widestRange = 700;
constexpr int vanishEffect = 141;

struct State {
  int range = 0;
  bool isEverywhere = false;  // the range is around the character, not around the place where the hunt began
  int x = 0, y = 0;
  int lastMobIndex = -1;  // index of the monster that was chosen last; it isn't chosen twice in a row
};

// The attack state must be exactly 1: a fresh automatic attack counts down from 10, and jumps wait
// until that is over.
bool canChooseTarget(const Char& own) {
  if (!GameScr::getIsAreaHunt() || GameScr::isFireHold() || GameScr::isWarMap()) return false;
  if (GameScr::isAutoBusy() || GameScr::isHutPickActive() || AutoMobAvoid::MustKeepAway()) return false;
  if (GameScr::getAutoAttackState() != 1 || own.mobFocus || own.npcFocus || own.itemFocus) return false;
  return own.state != Char::STATE_DEAD && own.mp > 0;
}

// Measures a square to the monster's home, where jumpTo() lands. With range 100, 99 away on both
// axes counts, 100 doesn't.
bool isWithinReach(const Mob& mob, const Char& own) {
  const auto& s = tab<State>();
  const int x = s.isEverywhere ? own.getX() : s.x, y = s.isEverywhere ? own.getY() : s.y;
  return std::abs(mob.homeX - x) < s.range && std::abs(mob.homeY - y) < s.range;
}

void jumpTo(Char& own, const Ref<Mob>& mob) {
  ServerEffect::addAt(vanishEffect, own.getX(), own.getY(), 2);
  own.x = own.lastSentX = mob->homeX;
  own.y = own.lastSentY = mob->homeY;
  own.state = Char::STATE_FALL;
  own.mobFocus = mob;
  ServerEffect::addAt(vanishEffect, own.getX(), own.getY(), 2);
  Service::GetCurrent()->focusMob(mob->mobId);
}

// Replacing the whole State also forgets the last monster, so the first scan may choose any index.
void startHunt(int range) {
  const auto own = Char::ownChar();
  const bool isEverywhere = range >= everywhere;
  GameScr::setIsAreaHunt(true);
  tab<State>() = {
      .range = isEverywhere ? widestRange : range, .isEverywhere = isEverywhere, .x = own->getX(), .y = own->getY()};
}

void endHunt() {
  GameScr::setIsAreaHunt(false);
  GameScr::setAutoAttackState(0);
}

// Shows how another player in an area hunt jumps to a monster.
void onJump(myReader& in) {
  const auto player = GameScr::findCharInMap(in.readInt());
  if (!player) return;
  ServerEffect::addAt(vanishEffect, player->getX(), player->getY(), 2);
  player->serverX = in.readShort();
  player->serverY = in.readShort();
  ServerEffect::addAt(vanishEffect, player->getX(), player->getY(), 2);
}

// After the mode byte, 0 is followed by a player's id and position, -1 by the range.
void onHunt(Message& m) {
  const int mode = m.reader().readByte();
  if (mode == 0) onJump(m.reader());
  else if (mode == -1) startHunt(m.reader().readInt());
  else endHunt();
}
const Incoming rows({{Cmd::FocusMob, onHunt}});
const At connectionEnded{Moment::ConnectionEnded, "area hunt", [] { GameScr::setIsAreaHunt(false); }};
}  // namespace

namespace GameScr {
// Takes the first match in list order, not the nearest. If only monsters 0 and 2 fit, the jumps
// alternate between them.
void scanHuntTargets() {
  const auto own = Char::ownChar();
  if (!canChooseTarget(*own)) return;
  const auto& mobs = getMobs();
  for (int i = 0; i < mobs.size(); i++) {
    const auto mob = mobs.elementAt(i);
    if (!mob || i == tab<State>().lastMobIndex || !mob->isAlive() || mob->rank == MobRank::beast) continue;
    if (!isWithinReach(*mob, *own) || !AutoMobAvoid::IsSafeTarget(mob)) continue;
    tab<State>().lastMobIndex = i;
    return jumpTo(*own, mob);
  }
}
}  // namespace GameScr
