// The two longest school tasks: upgrading equipment, and duels.
#include <algorithm>
#include <array>
#include <cstdlib>

#include "auto/npc_menu.h"
#include "auto/quests/AutoTask.h"
#include "game/character/own_state.h"
#include "game/workshop/order.h"
#include "game/workshop/upgrade_rules.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tiles/TileMap.h"
#include "world/Skill.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/task_target.h"

namespace {
constexpr int upgradeMs = 5000;
constexpr int equipmentMap = 4, stoneMap = 46;

// Read with step - 1, and in the same order as PiecesOf: step 1 is the weapon in slot 1, step 2
// uses slot 9, step 3 slot 8.
constexpr std::array slots{1, 9, 8};  // body slots of the items to upgrade, by step

// The total value of the stones of levels 1 to 5 in the bag.
std::int64_t bagStoneValue() {
  std::int64_t sum = 0;
  for (auto& item : Char::ownChar()->bag) {
    if (!item || item->template_->type != ItemType::stone) continue;
    const int id = item->template_->templateId;
    if (id >= 0 && id <= 4) sum += GameScr::stoneValues[id];
  }
  return sum;
}

// The order of the kinds decides: the first one found in the bag wins. Null if there is none.
Ref<Item> inBag(const std::vector<int>& kinds) {
  for (int kind : kinds)
    if (const auto item = Char::findItemInBag(kind)) return item;
  return nullptr;
}

// Chooses stones of low levels from the bag until they are worth half of what the full chance needs.
GameScr::Items chooseStones(int points) {
  GameScr::Items chosen(Rules::upgradeStones);
  int count = 0;
  for (auto& item : Char::ownChar()->bag) {
    // Stops as soon as twice the chosen points reach the goal: for 100 points, at 50. It also
    // stops when all places for stones are taken; places left over stay empty.
    if (count == Rules::upgradeStones || GameScr::stonePoints(chosen, false) * 2 >= points) break;
    // Template ids start at 0 for level 1, so 3 lets in stones up to level 4. A stone of level 5
    // counts in bagStoneValue but is never spent here.
    if (GameScr::isStone(item) && item->template_->templateId <= 3) chosen[count++] = item;
  }
  return chosen;
}
}  // namespace

// Each step but 1 and 2 gets the piece that depends on the character's gender, so callers must
// keep to steps 1 to 3.
std::vector<int> AutoTask::PiecesOf(int step) {
  if (step == 1) return SchoolWeapons();
  return step == 2 ? std::vector{174} : std::vector{Char::ownChar()->gender == 1 ? 124 : 125};
}

// True for stones, and for a piece that the task wants upgraded while its place on the body is empty. More pieces would
// fill the bag.
bool AutoTask::IsForUpgrade(const Ref<Item>& item) {
  if (GameScr::isStone(item)) return true;
  for (int step = 1; step <= int(slots.size()); step++)
    if (!Char::ownChar()->body[slots[std::size_t(step - 1)]] &&
        std::ranges::count(PiecesOf(step), item->template_->templateId) > 0)
      return true;
  return false;
}

// Puts on what earlier steps have upgraded, one piece per call. Step 3 looks at the pieces of
// steps 1 and 2, and from step 4 on at all three. The current step's piece is left alone, because
// Upgrade needs it in the bag.
bool AutoTask::WearUpgraded(int step) {
  const auto own = Char::ownChar();
  for (int done = 1; done < std::min(step, int(slots.size()) + 1); done++) {
    const auto piece = inBag(PiecesOf(done));
    if (!piece || own->body[slots[std::size_t(done - 1)]]) continue;
    Use(piece->template_->templateId);
    PauseAfterRequest(1000);
    return true;
  }
  return false;
}

// Each call does the first thing still lacking: the piece, then stones and money, then the way to
// the smith, then the piece in the bag, and only then the order itself.
void AutoTask::Upgrade(int step) {
  if (step < 1 || step > int(slots.size())) return;
  const int slot = slots[std::size_t(step - 1)];
  const auto worn = Char::ownChar()->body[slot], item = worn ? worn : inBag(PiecesOf(step));
  if (!item) return DoHunt({0, 0, equipmentMap, any});
  const auto kind = GameScr::upgradeKind(*item);
  // Without a table entry both numbers become 0, and then no stones are asked for.
  const int points = kind ? GameScr::tableEntry(kind->points, item->upgrade).value_or(0) : 0;
  const int cost = kind ? GameScr::tableEntry(kind->costs, item->upgrade).value_or(0) : 0;
  // The bag must hold the full value although chooseStones stops at half. For 100 points the hunt
  // lasts until the stones are worth 100, and the order takes about 50 of them.
  if (bagStoneValue() < points || !GameScr::canPay(cost)) return DoHunt({0, 0, stoneMap, any});
  if (!GoToMap(MapId::smithVillage)) return;
  const auto service = Service::GetCurrent();
  // A worn piece is only taken off here. The next call finds it through inBag and goes on to the
  // smith.
  if (worn) {
    service->itemBodyToBag(slot);
    return PauseAfterRequest(1000);
  }
  // Waits while an earlier order is open, so that the same piece isn't sent twice.
  if (awaited::isPending(awaited::Work)) return;
  gotoNpcMenu(NpcId::smith, 0, 0);
  const auto stones = chooseStones(points);
  service->upgradeItem(item, stones, false);
  GameScr::placeOrderInBackground({item, stones, nullptr});
  PauseAfterRequest(upgradeMs);
}

void AutoTask::Duel(int arena) {
  const auto own = Char::ownChar();
  if (TileMap::getMapId() != arena) {
    constexpr int potions = 10, price = 300, shop = 7, potion = 1, seller = 3;
    const int map = GameScr::getTaskMapId(), count = GameScr::hpPotionCount();
    if (!GoToMap(map)) return;
    // Buys only if the money covers all missing potions: with 4 in the bag, 6 are missing and 1800
    // yen are needed. With less, the duel starts without shopping.
    if (count >= potions || own->yen < price * (potions - count)) return ChooseFirstEntry(map, GameScr::getTaskNpcId());
    if (awaited::isPending(awaited::Purchase)) return;
    gotoNpcMenu(seller, 0, 0);
    return Buy(shop, potion, potions - count);
  }
  if (own->hp < own->maxHp / 2) Drink(ItemType::hpPotion);
  if (own->mp < own->maxMp / 2) Drink(ItemType::mpPotion);
  // The first character listed on the arena's map is taken for the opponent.
  const auto opponent = GameScr::getCharsInMap().elementAt(0);
  const auto skill = own->selectedSkill;
  if (!opponent) return WaitFor("chờ đối thủ");
  if (!skill) return;
  const bool isInReach = std::abs(own->x - opponent->x) <= skill->dx && std::abs(own->y - opponent->y) <= skill->dy;
  // The target stays 50 pixels short of the right edge: on a map 1000 wide, an opponent at 980 is
  // approached only to 950.
  if (!isInReach) Char::stepTo(std::min(opponent->getX(), TileMap::getPixelWidth() - 50), opponent->y);
  if (!skill->isCooldown()) Cast({}, MyVector<Char>({opponent}));
}
