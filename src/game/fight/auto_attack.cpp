#include "game/fight/auto_attack.h"

#include <algorithm>
#include <utility>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "app/Key.h"
#include "app/no_input.h"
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
  bool standsStill = false;   // of the fight that is on, or of the last one
  bool hasHeardKeys = false;  // since the last tick
};
struct Presses {
  std::int64_t last = 0, lastComplaint = 0;
};
struct PkMode {
  bool isSent = false;
};

// The server has forgotten both by then.
const At moments[] = {{Moment::LinkEnded, "area hunt", [] { GameScr::setIsAreaHunt(false); }},
                      {Moment::BackInGame, "PK mode", [] { tab<PkMode>() = {}; }}};

bool isMoveKeyPressed() {
  const auto keys = {Key::W, Key::A, Key::D, Key::Q, Key::E, Key::RIGHT, Key::LEFT, Key::UP};
  return std::ranges::any_of(keys, [](int key) { return GameCanvas::pressedKeys()[key]; });
}

// The first press while it fights: stand still. The second: stop.
void pressWhileFighting(const Char& own) {
  if (GameScr::isFireHold() || own.isDead()) return GameScr::setAutoAttackState(0);
  tab<State>().standsStill = true;
  if (own.mobFocus || own.itemFocus) GameCanvas::pressedKeys()[Key::FIRE] = false;
}

void pressFire(const Char& own) {
  const auto now = mSystem::currentTimeMillis();
  const auto last = std::exchange(tab<Presses>().last, now);
  if (GameScr::getAutoAttackState() > 0) return pressWhileFighting(own);
  if (now - last >= doublePressMs || !GameScr::canUseSkill(Char::ownChar()->selectedSkill) || !own.mobFocus) return;
  GameScr::setAutoAttackState(warmUp);
  tab<State>().standsStill = false;
  GameCanvas::pressedKeys()[Key::FIRE] = false;
}

// It tries in every tick. What it lacks is said now and then.
bool canTry(const Char& own) {
  if (!own.mobFocus || GameScr::canUseSkill(Char::ownChar()->selectedSkill)) return bool(own.mobFocus || own.itemFocus);
  const auto now = mSystem::currentTimeMillis();
  auto& last = tab<Presses>().lastComplaint;
  if (now - last < complaintMs) return false;
  last = now;
  return true;
}

// By itself it stays where it was told to stand, whatever is marked, and takes no key from its player, who may drink or
// mark another one.
void fight(const Char& own) {
  const NoInput keysAreOfThePlayer;
  const int state = GameScr::getAutoAttackState();
  const bool standsStill = tab<State>().standsStill;
  if (state > 0 && canTry(own)) GameScr::attackWithCurrentSkill(false);
  tab<State>().standsStill = standsStill;
  if (state > 1) GameScr::setAutoAttackState(state - 1);
}

bool isQuiet() { return TileMap::getMapId() == MapId::candy || GameScr::isCandyTarget(); }
}  // namespace

namespace GameScr {
AUTO_ATTACK_STATE(TAB_DEFINE)
bool isFireHold() { return getAutoAttackState() > 0 && tab<State>().standsStill; }
void endFireHold() { tab<State>().standsStill = false; }

void updateFireKey() {
  if (isQuiet()) return;
  const auto own = Char::ownChar();
  if (!isAnyPanelOpen()) {
    if (isMoveKeyPressed()) setAutoAttackState(0);
    if (GameCanvas::pressedKeys()[Key::FIRE]) pressFire(*own);
  }
  fight(*own);
  tab<State>().hasHeardKeys = true;
}

// Whatever covers the world and hears the keys: a letter that is read would be enough to have it killed.
void goOnFighting() {
  const bool isCovered = !std::exchange(tab<State>().hasHeardKeys, false);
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
