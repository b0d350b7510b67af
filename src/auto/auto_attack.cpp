#include "auto/auto_attack.h"

#include <algorithm>
#include <utility>

#include "auto/auto_busy.h"
#include "auto/steps/AutoFiveSkills.h"
#include "auto/steps/AutoMobAvoid.h"
#include "auto/steps/AutoPkRules.h"
#include "game/fight/attack_rules.h"
#include "game/fight/skill_use.h"
#include "panel/Panel.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/auto_state.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int doublePressMs = 800, warmUp = 10, noticeMs = 5000;

struct State {
  AUTO_ATTACK_STATE(TAB_FIELD)
  bool hasHandledKeys = false;  // updateFireKey() has already attacked in this tick
};
struct Presses {
  std::int64_t last = 0, lastNotice = 0;
};
struct PkMode {
  bool isSent = false;
};

// After a reconnect the server doesn't know the automatic PK mode, so send it again.
const At reconnected{Moment::Reconnected, "PK mode", [] { tab<PkMode>() = {}; }};

bool isMoveKeyPressed() {
  const auto keys = {Key::W, Key::A, Key::D, Key::Q, Key::E, Key::RIGHT, Key::LEFT, Key::UP};
  return std::ranges::any_of(keys, [](int key) { return GameCanvas::pressedKeys()[key]; });
}

// Handles the fire key during an automatic attack. The first press: attack without moving. The second press: stop.
void pressWhileFighting(const Char& own) {
  if (GameScr::isFireHold() || own.isDead()) return GameScr::setAutoAttackState(0);
  GameScr::setAttacksInPlace(true);
  if (own.mobFocus || own.itemFocus) GameCanvas::pressedKeys()[Key::FIRE] = false;
}

void pressFire(const Char& own) {
  const auto now = mSystem::currentTimeMillis();
  const auto last = std::exchange(tab<Presses>().last, now);
  if (GameScr::getAutoAttackState() > 0) return pressWhileFighting(own);
  if (now - last >= doublePressMs || !GameScr::canUseSkill(Char::ownChar()->selectedSkill) || !own.mobFocus) return;
  GameScr::setAutoAttackState(warmUp);
  GameScr::setAttacksInPlace(false);
  GameCanvas::pressedKeys()[Key::FIRE] = false;
}

// True if a monster or an item is selected. If the character can't use its skill, for example without mana, an attack
// only shows a message; then true only every five seconds, so that the message doesn't come in each tick.
bool shouldTryAttack(const Char& own) {
  if (!own.mobFocus) return bool(own.itemFocus);
  if (GameScr::canUseSkill(own.selectedSkill)) return true;
  const auto now = mSystem::currentTimeMillis();
  auto& last = tab<Presses>().lastNotice;
  if (now - last < noticeMs) return false;
  last = now;
  return true;
}

// One tick of the automatic attack. attackWithCurrentSkill() is made for a key press: it clears the pressed keys, and
// it can reset attacksInPlace. So hide the keys from that function, and restore attacksInPlace afterwards.
void attackOnce(const Char& own) {
  const InputBlock inputBlock;
  const int state = GameScr::getAutoAttackState();
  const bool attacksInPlace = GameScr::getAttacksInPlace();
  if (state > 0 && shouldTryAttack(own)) GameScr::attackWithCurrentSkill(false);
  GameScr::setAttacksInPlace(attacksInPlace);
  if (state > 1) GameScr::setAutoAttackState(state - 1);
}

bool isCandyGame() { return TileMap::getMapId() == MapId::candy || GameScr::isCandyTarget(); }

// ---- Attacking without walking
template <class T>
bool isInReach(const Char& own, const T& target) {
  return std::abs(own.getX() - target.getX()) <= own.selectedSkill->dx * 3 / 2;
}

void strike(const Char& own, const MyVector<Mob>& mobs, const MyVector<Char>& chars, int kind) {
  const auto skill = own.selectedSkill;
  auto service = Service::GetCurrent();
  if (ClientSettings::getPreferences().AutoFiveSkills) service->selectSkill(skill->template_->id);
  service->sendAttack(mobs, chars, kind);
  skill->markUsed(0, true, mobs, chars);
  AutoFiveSkills::NoteCast(skill);
}

bool strikeMob(Char& own) {
  const auto mob = own.mobFocus.get();
  if (!mob) return false;
  if (!AutoMobAvoid::IsSafeTarget(mob)) {
    own.mobFocus = nullptr;
    return false;
  }
  if (!mob->isAlive() || !isInReach(own, *mob)) return false;
  strike(own, MyVector<Mob>({mob}), {}, 1);
  return true;
}

void strikePlayer(Char& own) {
  const auto player = own.charFocus.get();
  if (!player || player->charId == own.charId || player->hp <= 0 || !AutoPkRules::CanAttack(player)) return;
  AutoPkRules::NoteTarget(player);
  if (AutoPkRules::PrepareAttack(player) && Char::isTargetable(player) && isInReach(own, *player))
    strike(own, {}, MyVector<Char>({player}), 2);
}
}  // namespace

namespace GameScr {
AUTO_ATTACK_STATE(TAB_DEFINE)

void updateFireKey() {
  if (isCandyGame()) return;
  const auto own = Char::ownChar();
  if (!isAnyPanelOpen()) {
    if (isMoveKeyPressed()) setAutoAttackState(0);
    if (GameCanvas::pressedKeys()[Key::FIRE]) pressFire(*own);
  }
  attackOnce(*own);
  tab<State>().hasHandledKeys = true;
}

// Goes on attacking in background accounts, and while something else, such as a dialog, gets the keys of the shown
// account. Otherwise the character would stand still and be killed.
void continueAutoAttack() {
  const bool isCovered = !std::exchange(tab<State>().hasHandledKeys, false);
  if (!isCovered || getAutoAttackState() < 1 || isCandyGame()) return;
  attackOnce(*Char::ownChar());
}

void autoFightStep() {
  const auto own = Char::ownChar();
  if (AutoMobAvoid::MustKeepAway() || isHutPickActive() || isAutoBusy()) return;
  if (own->hp <= 0 || own->isDead() || !AutoFiveSkills::SelectNext()) return;
  const auto& skill = own->selectedSkill;
  if (!skill || !skill->template_ || skill->isCooldown() || own->mp < skill->manaUse) return;
  if (!strikeMob(*own)) strikePlayer(*own);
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
