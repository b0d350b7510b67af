// With the goal SchoolTasks, the mode also looks after supplies, already during the first tasks: a weapon in hand, food
// in the bag, and a sorted bag and chest.
#include <algorithm>
#include <array>

#include "auto/npc_menu.h"
#include "auto/quests/AutoTask.h"
#include "game/goods/trade.h"
#include "game/shop/shop_goods.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "settings/ClientSettings.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
constexpr int rations = 2;
constexpr int sortMs = 10000, wearMs = 1000, goodsMs = 5000;

struct Meal {
  int upTo, level, item;
};
constexpr Meal meals[] = {{10, 1, 23},  {20, 10, 24},  {30, 20, 25},      {40, 30, 26},
                          {50, 40, 27}, {130, 50, 29}, {INT32_MAX, 1, 23}};

const Meal& mealFor(int level) {
  return *std::ranges::find_if(meals, [=](auto& meal) { return level < meal.upTo; });
}

// The weapons that a school gives out, by class.
const std::array<std::vector<int>, 7> weapons{{{}, {94}, {114, 65}, {99}, {109}, {105, 119}, {119}}};

int slotInBox(int itemTemplate) {
  const auto& box = Char::ownChar()->box;
  const auto it = std::ranges::find_if(box, [=](auto& i) { return i && i->template_->templateId == itemTemplate; });
  return it == box.end() ? -1 : int(it - box.begin());
}
}  // namespace

const std::vector<int>& AutoTask::SchoolWeapons() {
  const int classId = Char::ownChar()->getClassId();
  return weapons[classId > 0 && classId < int(weapons.size()) ? std::size_t(classId) : 0];
}

bool AutoTask::Supply() {
  const auto own = Char::ownChar();
  const int step = own->task ? own->task->stepIndex : -1, id = own->taskId;
  const auto service = Service::GetCurrent();
  // Don't sort the bag during a trade, because that would move the offered items.
  if (steadyMs() >= nextSort_ && !GameScr::getIsTradePanel()) {
    nextSort_ = steadyMs() + sortMs;
    service->bagSort();
    if (!own->box.empty()) service->boxSort();
  }
  if (awaited::isPending(awaited::SortedBag)) return true;
  const bool hasSword = (id == 2 && step > 0) || (id > 2 && id < 8) || (id == 8 && step < 2);
  if (hasSword && TakeWeapon({ItemId::woodenSword})) return true;
  const bool isAtSmith = id == 12 && step == 1;  // this step upgrades the weapon, so don't put it on
  if (id > lastFirstTask && !isAtSmith && TakeWeapon(SchoolWeapons())) return true;

  const auto& meal = mealFor(own->level);
  auto& settings = ClientSettings::getPreferences();
  settings.isAFood = true;
  settings.aFoodValue = meal.level;
  const bool isFed = id < 3 || (id == 3 && !own->task) || Char::hasItemInBag(meal.item);
  if (isFed) foodTries_ = RetryLimit(3);
  return !isFed && BuyFood(meal.item);
}

// If the character has no weapon in hand, puts on a weapon of these kinds, or fetches one from the chest.
bool AutoTask::TakeWeapon(const std::vector<int>& kinds) {
  const auto own = Char::ownChar();
  if (own->body.size() <= ItemType::weapon || own->body[ItemType::weapon]) return false;
  for (int kind : kinds) {
    if (!Use(kind)) continue;
    PauseAfterRequest(wearMs);
    return true;
  }
  return std::ranges::any_of(kinds, [&](int kind) { return FetchFromBox(kind); });
}

bool AutoTask::FetchFromBox(int itemTemplate) {
  const auto own = Char::ownChar();
  const int slot = slotInBox(itemTemplate);
  if (!own->box.empty() && slot < 0) return false;
  if (!IsInTown()) return ReturnByDying();
  if (!Char::findNearestNpc(NpcId::areaGuide)) return false;
  gotoNpcMenu(NpcId::areaGuide, -1, 0);
  if (slot >= 0) Service::GetCurrent()->itemBoxToBag(slot);
  else Service::GetCurrent()->openUI(ShopId::chest);
  PauseAfterRequest(slot >= 0 ? wearMs : goodsMs);
  return true;
}

bool AutoTask::BuyFood(int itemTemplate) {
  if (foodTries_.msLeft() > 0) return false;
  if (awaited::isPending(awaited::Purchase)) return true;
  if (!IsInTown()) return ReturnByDying();
  if (!Char::findNearestNpc(NpcId::foodSeller)) return foodTries_.rest(), false;
  if (foodTries_.next(0) == RetryLimit::GiveUp) return false;
  gotoNpcMenu(NpcId::foodSeller, 0, 0);
  if (const auto offer = GameScr::shopItemByTemplate(ShopId::lockedFood, itemTemplate))
    return Buy(ShopId::lockedFood, offer->index, rations), true;
  Service::GetCurrent()->openUI(ShopId::lockedFood);
  PauseAfterRequest(goodsMs);
  return true;
}
