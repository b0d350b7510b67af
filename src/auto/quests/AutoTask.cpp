/*
 * Runs the main tasks as a chain of small steps: Run looks at the character's task and hands over
 * to the first tasks or the school tasks, which build on the travel, talk, purchase, pickup and
 * hunt steps here. A step that sends a request or still travels returns at once, and a later Run
 * decides again from the state of the game. Progress condenses that state into one number, by
 * which the retry limits tell a slow task from a stuck one. Reaching a town resets the attempts to
 * return by dying.
 */
#include "auto/quests/AutoTask.h"

#include <algorithm>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/chat/ChatCommand.h"
#include "auto/npc_menu.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/travel.h"
#include "base/text.h"
#include "game/fight/focus.h"
#include "map/ClientRegionTravel.h"
#include "map/route.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"

namespace {
constexpr int anyItem = -1;
constexpr int mostNpcSearches = 3, lookMs = 1000;
constexpr int mostDeathTries = 3, buyMs = 2000;
constexpr int firstTaskItem = 25, lastTaskItem = 28, pickMs = 1000;

// The letter after as20 selects schools 1 to 6; the plain command passes 0 for none.
const ChatCommand commands[] = {{"as20", [] { AutoTask::Start(AutoTask::SchoolTasks, 0); }},
                                {"as20k", [] { AutoTask::Start(AutoTask::SchoolTasks, 1); }},
                                {"as20t", [] { AutoTask::Start(AutoTask::SchoolTasks, 2); }},
                                {"as20u", [] { AutoTask::Start(AutoTask::SchoolTasks, 3); }},
                                {"as20c", [] { AutoTask::Start(AutoTask::SchoolTasks, 4); }},
                                {"as20d", [] { AutoTask::Start(AutoTask::SchoolTasks, 5); }},
                                {"as20q", [] { AutoTask::Start(AutoTask::SchoolTasks, 6); }}};

// Falls back to the number itself if the template is unknown, so that messages still name
// something.
std::string nameOf(int npc) {
  const auto& all = Npc::npcTemplates;
  return npc >= 0 && npc < all.size() && all[npc] ? all[npc]->name : text(npc);
}
}  // namespace

void AutoTask::Start(Goal goal, int school) {
  Handle::StartAuto(make<AutoTask>(goal, school));
  if (goal == SchoolTasks) Handle::Notify("Auto nhiệm vụ");
}

std::string AutoTask::ToString() const { return text("Auto nhiệm vụ: ", goal_ == FirstTasks ? "10" : "20:"); }

void AutoTask::Run() {
  if (GameCanvas::isLoading() || Char::isMapChangeRequested()) return;
  const auto own = Char::ownChar();
  // The way back by dying has succeeded or isn't needed, so RevivesInVillage turns false again and
  // the next trip has its three tries.
  if (IsInTown()) {
    isReturningByDying_ = false;
    deathTries_ = 0;
  }
  // Comes before the task, because a supply request or journey and a task step in the same tick
  // would get in each other's way.
  if (goal_ == SchoolTasks && Supply()) return;
  // Applies to both goals: the school mode also does the first tasks if the character hasn't
  // finished them. With the goal FirstTasks, a taskId of 9 or more ends the mode.
  if (own->taskId <= lastFirstTask) return DoFirstTask();
  if (goal_ == SchoolTasks) return DoSchoolTask();
  End("Xong nhiệm vụ 1-10!");
}

void AutoTask::End(const std::string& why) {
  Handle::Finish(why);
  Handle::Notify(why);
}

std::int64_t AutoTask::Progress() {
  const auto own = Char::ownChar();
  std::uint64_t all = 0;
  // The order of the values matters: 2 then 3 gives 2 * 31 + 3 = 65, while 3 then 2 gives 95.
  // Unsigned arithmetic may wrap around here, whereas signed overflow would be undefined.
  const auto add = [&](std::int64_t value) { all = all * 31 + std::uint64_t(value); };
  for (int value : {own->taskId, own->getClassId(), own->potentialPoints, own->yen, own->coins}) add(value);
  if (own->task) add(own->task->stepIndex), add(own->task->count);
  for (auto& order : own->taskOrders) add(order->mapId), add(order->count);
  std::int64_t goods = own->totalExp;
  for (auto& item : own->bag)  // a sum, so that sorting the bag doesn't count as progress
    if (item) goods += item->template_->templateId * std::int64_t{1000} + item->quantity;
  add(goods);
  return std::int64_t(all);
}

// Call this after sending a request. The limit compares Progress with the earlier tries, and the
// flow then rests for as long as the limit says is left.
void AutoTask::PauseAfterRequest(int ms) {
  if (tries_.next(ms, Progress()) == RetryLimit::GiveUp) return Handle::GiveUp();
  ClientAutoFlow::Delay(int(tries_.msLeft()));
}

void AutoTask::WaitFor(const std::string& what) {
  constexpr int tryMs = 10000;
  Handle::ShowWaitReason(what);
  if (waits_.next(tryMs, Progress()) != RetryLimit::GiveUp) return;
  Handle::NoteServerText(what);
  Handle::GiveUp();
}

// If there is no way from a hunting ground, the character dies to get back to a village.
bool AutoTask::GoToMap(int map) {
  // A negative map means that any place will do, so callers go on where the character stands.
  if (map < 0 || map == TileMap::getMapId()) return true;
  if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return false;
  // In a town dying would gain nothing, so the mode just shows why it waits. The same happens once
  // the death tries are used up.
  if (IsInTown() || !ReturnByDying()) Handle::ShowWaitReason(text("chưa có đường tới map ", map));
  return false;
}

Ref<Npc> AutoTask::GoToNpc(int map, int kind) {
  if (!GoToMap(map)) return nullptr;
  const auto npc = Char::findNearestNpc(kind);
  if (!npc) {
    // The first two failed looks wait a second each, as the NPC may not have appeared yet; the
    // third ends the mode. Finding an NPC resets the count.
    if (++searches_ < mostNpcSearches) ClientAutoFlow::Delay(lookMs);
    else End("Không tìm thấy NPC: " + nameOf(kind));
    return nullptr;
  }
  searches_ = 0;
  GameScr::selectNpc(npc);
  MoveNextTo(npc->x, npc->y);
  return npc;
}

void AutoTask::ChooseFirstEntry(int map, int npc) {
  if (!GoToNpc(map, npc)) return;
  gotoNpcMenu(npc, 0, 0);
  Service::GetCurrent()->selectNpcOption(npc, 0, 0);
  PauseAfterRequest(2000);
}

void AutoTask::Buy(int shop, int place, int count) {
  // Marked as pending before the request goes out, so that BuyRice can hold back a second
  // purchase.
  awaited::begin(awaited::Purchase);
  Service::GetCurrent()->buyItem(shop, place, count);
  PauseAfterRequest(buyMs);
}

// True means that the use was requested, not that the server has carried it out. False means that
// the bag has no such item, and callers then try something else.
bool AutoTask::Use(int itemTemplate) {
  const int slot = Char::indexOfItemInBag(itemTemplate);
  if (slot < 0) return false;
  Service::GetCurrent()->useItem(slot);
  return true;
}

// Picks up an item for the task. Tries each item only once: one that belongs to another player or doesn't fit into the
// bag mustn't hold up the task.
bool AutoTask::PickUp(int itemTemplate) {
  for (auto& item : GameScr::getItemMaps()) {
    if (!item || item->pickRequested || !item->template_) continue;
    const auto& kind = *item->template_;
    if (kind.type < firstTaskItem || kind.type > lastTaskItem) continue;
    if (itemTemplate != anyItem && kind.templateId != itemTemplate) continue;
    MoveNextTo(item->x, item->y);
    // The mark makes later calls skip this item, whatever the server answers. One call requests at
    // most one item.
    item->pickRequested = true;
    Service::GetCurrent()->pickItem(item->itemMapId);
    ClientAutoFlow::Delay(pickMs);
    return true;
  }
  return false;
}

bool AutoTask::ReturnByDying() {
  // Set before the character dies, because RevivesInVillage reports this flag. The tries 1 to 3
  // pass; the fourth clears the flag and returns false.
  isReturningByDying_ = ++deathTries_ <= mostDeathTries;
  if (!isReturningByDying_) return false;
  Handle::Suicide();
  ClientAutoFlow::Delay(1500);
  return true;
}

bool AutoTask::IsInTown() {
  const int map = TileMap::getMapId();
  return (TileMap::isVillageMap(map) && !ClientRegionTravel::covers(map)) || TileMap::isSchoolMap(map);
}

void AutoTask::DoHunt(const Hunt& hunt) {
  if (!GoToMap(hunt.map)) return;
  // Remembers the map, so the zone is changed once on arrival. Without this, each tick would begin
  // another change and the fight would never start.
  if (hunt.isQuiet && quietMap_ != hunt.map) {
    quietMap_ = hunt.map;
    return ClientAutoFlow::BeginZoneChange(self(this), -1);
  }
  // Loot goes before the attack; when nothing is left to pick up, the same tick goes on to fight.
  if (hunt.loot == TaskItems && PickUp(hunt.item)) return;
  AttackStep(hunt.mobTemplate, hunt.mobId);
}

// The first entry for the task and step wins. True means that the step is a hunt, even if the
// character is still on its way there.
bool AutoTask::DoHuntOf(const std::vector<Hunt>& hunts, int task, int step) {
  const auto hunt = std::ranges::find_if(hunts, [&](auto& h) { return h.task == task && h.step == step; });
  if (hunt == hunts.end()) return false;
  DoHunt(*hunt);
  return true;
}
