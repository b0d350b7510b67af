#include "game/fight/auto_attack.h"

#include <algorithm>
#include <utility>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "app/Key.h"
#include "game/fight/attack_rules.h"
#include "game/fight/skill_use.h"
#include "game/panel/panel_state.h"
#include "map/TileMap.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "world/Char.h"
#include "world/kinds.h"

namespace {
constexpr int doublePressMs = 800, warmUp = 10, complaintMs = 5000;

struct State {
  AUTO_ATTACK_STATE(TAB_FIELD)
  bool attacksInPlace = false;  // attack without moving; keeps its value after the fight
  bool hasHandledKeys = false;  // updateFireKey() has run since the last tick
};
struct Presses {
  std::int64_t last = 0, lastComplaint = 0;
};
struct PkMode {
  bool isSent = false;
};

// With a new connection the area hunt is over, and the server must be told the PK mode again.
const At moments[] = {{Moment::ConnectionEnded, "area hunt", [] { GameScr::setIsAreaHunt(false); }},
                      {Moment::Reconnected, "PK mode", [] { tab<PkMode>() = {}; }}};

bool isMoveKeyPressed() {
  const auto keys = {Key::W, Key::A, Key::D, Key::Q, Key::E, Key::RIGHT, Key::LEFT, Key::UP};
  return std::ranges::any_of(keys, [](int key) { return GameCanvas::pressedKeys()[key]; });
}

// The first press during an automatic attack: attack without moving. The second press: stop.
void pressWhileFighting(const Char& own) {
  if (GameScr::isFireHold() || own.isDead()) return GameScr::setAutoAttackState(0);
  tab<State>().attacksInPlace = true;
  if (own.mobFocus || own.itemFocus) GameCanvas::pressedKeys()[Key::FIRE] = false;
}

void pressFire(const Char& own) {
  const auto now = mSystem::currentTimeMillis();
  const auto last = std::exchange(tab<Presses>().last, now);
  if (GameScr::getAutoAttackState() > 0) return pressWhileFighting(own);
  if (now - last >= doublePressMs || !GameScr::canUseSkill(Char::ownChar()->selectedSkill) || !own.mobFocus) return;
  GameScr::setAutoAttackState(warmUp);
  tab<State>().attacksInPlace = false;
  GameCanvas::pressedKeys()[Key::FIRE] = false;
}

// False if there is nothing to attack. Also false while the skill can't be used, except once in five seconds, so that
// the player is told the reason now and then, not in every tick.
bool shouldTryAttack(const Char& own) {
  if (!own.mobFocus || GameScr::canUseSkill(Char::ownChar()->selectedSkill)) return bool(own.mobFocus || own.itemFocus);
  const auto now = mSystem::currentTimeMillis();
  auto& last = tab<Presses>().lastComplaint;
  if (now - last < complaintMs) return false;
  last = now;
  return true;
}

// One tick of the automatic attack. attackWithCurrentSkill() is made for a key press: it clears the keys, and it makes
// the character walk again. So hide the player's keys from it, and restore attacksInPlace.
void fight(const Char& own) {
  const InputBlock keysAreOfThePlayer;
  const int state = GameScr::getAutoAttackState();
  const bool attacksInPlace = tab<State>().attacksInPlace;
  if (state > 0 && shouldTryAttack(own)) GameScr::attackWithCurrentSkill(false);
  tab<State>().attacksInPlace = attacksInPlace;
  if (state > 1) GameScr::setAutoAttackState(state - 1);
}

bool isQuiet() { return TileMap::getMapId() == MapId::candy || GameScr::isCandyTarget(); }
}  // namespace

namespace GameScr {
AUTO_ATTACK_STATE(TAB_DEFINE)
bool isFireHold() { return getAutoAttackState() > 0 && tab<State>().attacksInPlace; }
void endFireHold() { tab<State>().attacksInPlace = false; }

void updateFireKey() {
  if (isQuiet()) return;
  const auto own = Char::ownChar();
  if (!isAnyPanelOpen()) {
    if (isMoveKeyPressed()) setAutoAttackState(0);
    if (GameCanvas::pressedKeys()[Key::FIRE]) pressFire(*own);
  }
  fight(*own);
  tab<State>().hasHandledKeys = true;
}

// Goes on attacking while something else gets the keys, for example a letter that the player reads. Otherwise the
// character would stand still and be killed.
void continueAutoAttack() {
  const bool isCovered = !std::exchange(tab<State>().hasHandledKeys, false);
  if (!isCovered || getAutoAttackState() < 1 || isQuiet()) return;
  fight(*Char::ownChar());
}

void sendAutoPkMode() {
  constexpr std::array modes{0, 1, 3};
  const auto& settings = ClientSettings::getPreferences();
  auto& isSent = tab<PkMode>().isSent;
  if (!settings.isAutoPK || settings.PkRulesConfigured) {
    isSent = false;
  } else if (!std::exchange(isSent, true)) {
    Service::GetCurrent()->setPkMode(modes.at(std::size_t(settings.autoPkMode)));
  }
}
}  // namespace GameScr
