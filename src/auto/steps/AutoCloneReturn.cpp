// Hunts with the clone instead of the character's own body (Preferences::AutoCloneFarm). When the clone is gone, it is
// summoned again and the hunt goes on. If that fails, the own body hunts for ten minutes.
#include <algorithm>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/steps/AutoCloneReturn.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "base/text.h"
#include "game/fight/CastWithoutSelecting.h"
#include "game/fight/focus.h"
#include "map/Passes.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/characters/clone.h"
#include "world/kinds.h"

namespace {
constexpr int keeperReach = 30;
// Choice number 5 of these scrolls takes the character to the clone keeper. After three scrolls without success the
// character walks.
constexpr int scrolls[] = {ItemId::returnCharm, ItemId::returnScroll}, toKeeper = 5, maxScrolls = 3;
constexpr int betweenMs = 1000, patienceMs = 180000;
constexpr auto cloneEntry = "Thứ thân";

enum Phase { Watching, Calling, AskingKeeper };
struct Sight {  // if one of these changes, the next try follows at once
  int map = -1, zone = -1;
  bool isClone = false, isCloneHere = false;
  bool operator==(const Sight&) const = default;
};
struct State {
  Phase phase = Watching;
  Sight last;
  int scrollsUsed = 0;  // without reaching the clone keeper
  RetryLimit talks, calls;
  std::int64_t next = 0, giveUpAt = 0;
};

// True if the player controls the clone, not the own body.
bool isPlayedAsClone(const Char& own) { return !own.isMainBody && !own.isClone; }

// True if the clone should be summoned. That isn't done during tasks, because it would lead the character away from
// them.
bool isWanted() {
  return ClientSettings::getPreferences().AutoCloneFarm && AdvancedAuto::IsAnyAutoActive() && !isDoingTasks();
}

void reset(State& s) {
  if (s.phase != Watching) TileMap::stopTravel();
  s = {};
}

void beginWhenCloneIsGone(State& s, const Char& own) {
  if (isPlayedAsClone(own) || s.calls.isResting() || AutoStoneRefine::IsBusy()) return;
  if (const auto loss = AdvancedAuto::WhyNotToLeave(); !loss.empty())
    return Handle::ShowWaitReason("chưa gọi phân thân: " + loss);
  s.phase = Calling;
  s.next = 0;
  s.giveUpAt = steadyMs() + patienceMs;
  s.talks = {};
  onLeavingHome();
}

// ---- Getting the clone back. False: nothing can be done now, so the mode goes on.
bool callWithSkill(const Char& own) {
  for (auto& skill : own.skills) {
    const int id = skill && skill->template_ ? skill->template_->id : -1;
    if (!isCloneSkill(id) || skill->isCooldown() || own.mp < skill->manaUse) continue;
    CastWithoutSelecting(skill);
    break;
  }
  return true;
}

bool talkToKeeper(State& s, Char& own, const Ref<Npc>& npc) {
  if (!MoveNextTo(npc->x, npc->y, keeperReach)) return true;
  if (!isCloneOnMap(own)) return callWithSkill(own);
  const auto next = s.talks.next(betweenMs);
  if (next == RetryLimit::GiveUp) s.giveUpAt = 0;
  if (next != RetryLimit::Ask) return true;
  GameScr::selectNpc(npc);
  s.phase = AskingKeeper;
  Service::GetCurrent()->requestNpcMenu(NpcId::cloneKeeper);
  return true;
}

bool callClone(State& s, Char& own) {
  if (AutoEquipmentUpgrade::StartUpgradeNow()) return s.phase = Watching, true;
  if (const auto npc = Char::findNearestNpc(NpcId::cloneKeeper)) {
    s.scrollsUsed = 0;
    return talkToKeeper(s, own, npc);
  }
  for (int scroll : scrolls) {
    if (!Char::findItemInBag(scroll) || s.scrollsUsed >= maxScrolls) continue;
    if (Passes::Use(scroll, toKeeper)) s.scrollsUsed++;
    return true;
  }
  return TileMap::travelTo(MapId::smithVillage) != TileMap::Travel::NoWay;
}

void huntWithoutClone(State& s) {
  InfoMe::showSystemMessage("Chờ gọi lại phân thân: kiểm tra chiêu phân thân, MP và vật phẩm 545.");
  reset(s);
  s.calls.rest();
}

bool canCallClone(const Char& own) {
  return isPlayedAsClone(own) || isCloneOnMap(own) ||
         std::ranges::any_of(own.skills, [](auto& s) { return s && s->template_ && isCloneSkill(s->template_->id); });
}

AutoStep::Result tick() {
  auto& s = tab<State>();
  const auto own = Char::ownChar();
  const bool isPossible = canCallClone(*own);
  if (!isWanted() || !isPossible) {
    if (!isPossible && isWanted()) Handle::ShowWaitReason("chưa có chiêu phân thân");
    reset(s);
    return AutoStep::GoOn;
  }
  if (s.phase == Watching) beginWhenCloneIsGone(s, *own);
  if (s.phase == Watching) return AutoStep::GoOn;
  const Sight sight{TileMap::getMapId(), TileMap::getZoneId(), isPlayedAsClone(*own), isCloneOnMap(*own)};
  if (std::exchange(s.last, sight) != sight) s.next = 0;
  if (sight.isClone) return reset(s), AutoStep::GoOn;
  Handle::ShowWaitReason("gọi lại phân thân");
  if (steadyMs() < s.next) return AutoStep::End;
  if (steadyMs() >= s.giveUpAt) return huntWithoutClone(s), AutoStep::GoOn;
  if (!callClone(s, *own)) return AutoStep::GoOn;
  s.next = steadyMs() + betweenMs;
  return AutoStep::End;
}
const AutoStep step(AutoStep::CloneReturn, "clone return", tick);

// Switches isAutoClone off when the server refuses the clone skill because an item is missing; otherwise the character
// would try the skill again and again.
void onToast(const std::string& toast, bool) {
  if (toast != "Cần có Phân thân lệnh để thực hiện.") return;
  ClientSettings::getPreferences().isAutoClone = false;
  ClientSettings::save();
}
const bool hearsToasts = [] {
  InfoMe::listeners.push_back(onToast);
  return true;
}();
}  // namespace

bool AutoCloneReturn::AnswerMenu(const MyVector<Command>& menu) {
  auto& s = tab<State>();
  const auto npc = Char::ownChar()->npcFocus.get();
  if (s.phase != AskingKeeper || !isWanted() || !npc || npc->template_->npcTemplateId != NpcId::cloneKeeper)
    return false;
  const auto entry = std::ranges::find_if(menu, [](auto& c) { return trim(c->caption) == cloneEntry; });
  if (entry == menu.end()) return false;
  s.phase = Calling;
  s.next = steadyMs() + betweenMs;
  Service::GetCurrent()->selectNpcMenu(0, NpcId::cloneKeeper, int(entry - menu.begin()), 0);
  return true;
}
