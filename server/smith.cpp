// The smith: upgrading equipment, refining stones, and turning an item's upgrades back into stones.
#include "smith.h"

#include <algorithm>
#include <numeric>

#include "rules.h"

namespace practice {
namespace {

// Seventeen entries cover the upgrades 0 to 16, the highest that highestUpgrade() allows.
constexpr int upgradeLevels = 17, bestStone = 11;

std::vector<int> tableOf(int count, int (*value)(int)) {
  std::vector<int> list;
  for (int i = 0; i < count; i++) list.push_back(value(i));
  return list;
}

// Returns the items in the slots that the request names, each slot once.
std::vector<Item*> readItems(Player& player, Reader& in) {
  std::vector<Item*> items;
  while (in.left() > 0) {
    Item* item = bagItem(player, in.u8());
    // Without the check for repeats, a stone named twice would count double in refine().
    if (item && std::find(items.begin(), items.end(), item) == items.end()) items.push_back(item);
  }
  return items;
}

// Counts each item once, whatever the size of its stack; onUpgrade() multiplies by the count
// itself. A stone's kind is also its index in the table, and at() throws if it lies outside.
int pointsOf(const Game& game, const std::vector<Item*>& items) {
  int points = 0;
  for (const Item* item : items) {
    if (game.content.item(item->kind).type == Stone) points += smithTables().stones.at(std::size_t(item->kind));
  }
  return points;
}

void useUp(const std::vector<Item*>& items) {  // the client empties these slots itself when the reply comes
  for (Item* item : items) *item = {};
}

// ---- Upgrading
struct Material {
  Item* item;
  int count;
};

// Reads the materials of an upgrade. The request names slots whose whole stacks are used. After a marker, each slot is
// followed by the number to use.
std::vector<Material> materialsOf(Player& player, Reader& in) {
  constexpr int countsFollow = 255;
  std::vector<Material> all;
  // The bytes 2, 5, 255, 7, 3 mean the whole stacks in slots 2 and 5, then three pieces from slot
  // 7.
  bool counted = false;
  while (in.left() > 0) {
    const int slot = in.u8();
    if (slot == countsFollow) {
      counted = true;
      continue;
    }
    // Read before the slot is checked, so that a slot that is skipped doesn't shift the meaning of
    // the bytes after it.
    const int wanted = counted ? in.u8() : 0;
    Item* item = bagItem(player, slot);
    const bool isKnown = std::any_of(all.begin(), all.end(), [&](const Material& m) { return m.item == item; });
    // A repeated slot is ignored and a number above the stack drops the material, so no stack is
    // used beyond what it holds.
    if (item && !isKnown && wanted <= item->count) all.push_back({item, counted ? wanted : item->count});
  }
  return all;
}

// The chance grows with the points up to the level's cap. A weapon at 10 needs 4096 points for 94
// percent; 2048 points give 47, below the cap of 50. A careful upgrade makes that 47 * 3 / 2 = 70.
int chanceOf(int group, int level, int points, bool careful) {
  constexpr std::array fullChance{96, 95, 94};
  const SmithTables& t = smithTables();
  const auto at = std::size_t(level), kind = std::size_t(group);
  // 64 bits, because six of the best stones times 94 already exceed an int.
  const auto chanceOfPoints = std::int64_t{points} * fullChance[kind] / t.points[kind][at];
  const int chance = int(std::min<std::int64_t>(chanceOfPoints, t.chances[at] - (level > 13)));
  // Applied after the cap, so a careful upgrade can go beyond the level's highest normal chance.
  return careful ? chance * 3 / 2 : chance;
}

// The limits count from the level itself: an item of level 39 stops at 8, one of level 40 at 12.
int highestUpgrade(const ItemKind& kind) {
  if (kind.level < 20) return 4;
  if (kind.level < 40) return 8;
  if (kind.level < 50) return 12;
  return kind.level < 60 ? 14 : 16;
}

void onUpgrade(Game& game, Player& player, Reader& in) {
  constexpr int done = 1, failed = 0, lowestLevel = 10;
  const bool careful = in.flag();
  Item* item = bagItem(player, in.u8());
  const std::vector<Material> materials = materialsOf(player, in);
  // The item can't be its own material, or the loop below would empty it before it is upgraded.
  const bool isItself = std::any_of(materials.begin(), materials.end(), [&](auto& m) { return m.item == item; });
  if (!item || materials.empty() || isItself) return;
  const ItemKind& kind = game.content.item(item->kind);
  const int group = upgradeGroup(kind);
  // The last test also keeps the item's upgrade inside the tables that are indexed with it below.
  if (group < 0 || kind.level < lowestLevel || item->upgrade >= highestUpgrade(kind))
    return alert(player.session, "Trang bị không thể nâng cấp");
  const auto level = std::size_t(item->upgrade);
  const int gold = careful ? smithTables().gold[level] : 0;
  // Tested before pay(), which takes money at once; a refusal here must cost nothing.
  if (player.self.luong < gold) return alert(player.session, "Bạn không đủ lượng");
  if (!pay(player, smithTables().costs[std::size_t(group)][level])) return alert(player.session, "Bạn không đủ yên");
  player.self.luong -= gold;

  bool isInsured = false;
  int points = 0;
  for (const auto& [material, count] : materials) {
    // The kind and the points have to be read before the stack shrinks, since a used-up stack is
    // emptied.
    isInsured |= game.content.item(material->kind).type == Insurance;
    // Two stones of kind 3 are worth 64 points each, so they add 128.
    points += pointsOf(game, {material}) * count;
    material->count -= count;  // the client does the same when the reply comes
    if (material->count < 1) *material = {};
  }
  const bool isDone = game.chance(chanceOf(group, item->upgrade, points, careful));
  // A failure costs one level, down to 0 at the lowest, unless one of the materials was an
  // insurance.
  if (isDone) item->upgrade++;
  else if (!isInsured) item->upgrade = std::max(0, item->upgrade - 1);
  // Happens after a failure too.
  item->locked = true;
  Out out(Cmd::Upgrade);
  player.session.send(writeMoney(out.s8(isDone ? done : failed), player).s8(item->upgrade));
}

// ---- Refining
void refine(Game& game, Player& player, Reader& in, bool paidInYen) {
  const std::vector<Item*> stones = readItems(player, in);
  // The best stone is refused because there is nothing better to make from it.
  const bool areStones = std::all_of(stones.begin(), stones.end(), [&](const Item* stone) {
    return game.content.item(stone->kind).type == Stone && stone->kind < bestStone;
  });
  if (stones.size() < 2 || !areStones) return alert(player.session, "Phải có từ 2 viên đá trở lên");
  const SmithTables& t = smithTables();
  const int points = pointsOf(game, stones);
  // The first stone that is worth at least as much as all used stones together.
  const auto better = std::lower_bound(t.stones.begin(), t.stones.end(), points);
  // Two stones of kind 1 have 4 points each, 8 together. The first value that reaches 8 is 16, so
  // the target is stone 2 with a chance of 8 * 100 / 16 = 50 percent. The clamp handles sums above
  // the best stone's value and keeps target - 1 from going below 0.
  const int target = std::clamp(int(better - t.stones.begin()), 1, bestStone);
  const int cost = t.refining[std::size_t(target)];
  // pay() takes the money itself and may fall back on xu. The other way only compares here and
  // takes the xu below.
  if (paidInYen ? !pay(player, cost) : player.self.xu < cost)
    return alert(player.session, "Bạn không đủ xu để luyện đá");
  if (!paidInYen) player.self.xu -= cost;

  const bool isDone = game.chance(points * 100 / t.stones[std::size_t(target)]);
  // Must be worked out before useUp(), which empties the stones and their locks with them.
  const bool isLocked =
      paidInYen || std::any_of(stones.begin(), stones.end(), [](auto* stone) { return stone->locked; });
  const int slot = int(stones[0] - player.self.bag.data());
  useUp(stones);
  // The result takes the first stone's slot. A failure still gives a stone, one grade below the
  // target.
  Item& stone = player.self.bag[std::size_t(slot)] = {isDone ? target : target - 1, 1, 0, isLocked};
  Out out(paidInYen ? Cmd::RefineForYen : Cmd::RefineForXu);
  out.s8(isDone ? 1 : 0).u8(slot).s16(stone.kind).flag(isLocked).flag(false);
  if (paidInYen) out.s32(player.self.yen);
  player.session.send(out.s32(player.self.xu));
}

// ---- Splitting: gives back half of the points that the upgrades have cost
void onSplit(Game& game, Player& player, Reader& in) {
  Item* item = bagItem(player, in.u8());
  // An empty slot gives -1 as well, so the check below stops before it touches a null item.
  const int group = item ? upgradeGroup(game.content.item(item->kind)) : -1;
  if (group < 0 || item->upgrade < 1) return alert(player.session, "Không thể tách trang bị chưa nâng cấp");
  const std::vector<int>& spent = smithTables().points[std::size_t(group)];
  // A weapon at 3 has cost 4 + 8 + 16 = 28 points, so 14 come back.
  int points = std::accumulate(spent.begin(), spent.begin() + item->upgrade, 0) / 2;
  std::vector<int> stones;
  // Takes the largest stones first: 14 points become three stones of 4 and two of 1. Nothing is
  // left over, as the smallest stone is worth 1.
  for (int stone = bestStone; stone >= 0; stone--) {
    for (const int value = smithTables().stones[std::size_t(stone)]; points >= value; points -= value)
      stones.push_back(stone);
  }
  // Checked before anything changes, so the loop below finds a slot for every stone.
  if (countFreeSlots(player) < int(stones.size())) return alert(player.session, "Hành trang không đủ chỗ trống");
  item->upgrade = 0;
  Out out(Cmd::Split);
  out.s8(int(stones.size()));
  for (const int stone : stones) {
    // Each stone must be placed before the next search, or the same slot would be found again.
    const int slot = freeBagSlot(player);
    player.self.bag[std::size_t(slot)] = {stone, 1, 0, item->locked};
    out.u8(slot).s16(stone);
  }
  player.session.send(out);
}

const InGameHandlers rows{
    {Cmd::Upgrade, onUpgrade},
    {Cmd::RefineForXu, [](Game& game, Player& player, Reader& in) { refine(game, player, in, false); }},
    {Cmd::RefineForYen, [](Game& game, Player& player, Reader& in) { refine(game, player, in, true); }},
    {Cmd::Split, onSplit}};

}  // namespace

const SmithTables& smithTables() {
  // Built on the first call and shared from then on. Each stone is worth four of the one below it:
  // 1, 4, 16 and so on.
  static const SmithTables tables{tableOf(bestStone + 1, [](int stone) { return 1 << 2 * stone; }),
                                  tableOf(bestStone + 1, [](int stone) { return 20 * stone * stone; }),
                                  {tableOf(upgradeLevels, [](int level) { return 2 << level; }),
                                   tableOf(upgradeLevels, [](int level) { return 3 << level; }),
                                   tableOf(upgradeLevels, [](int level) { return 4 << level; })},
                                  {tableOf(upgradeLevels, [](int level) { return 40 * (level + 1) * (level + 1); }),
                                   tableOf(upgradeLevels, [](int level) { return 50 * (level + 1) * (level + 1); }),
                                   tableOf(upgradeLevels, [](int level) { return 60 * (level + 1) * (level + 1); })},
                                  tableOf(upgradeLevels, [](int level) { return 2 * (level + 1); }),
                                  tableOf(upgradeLevels, [](int level) { return 100 - 5 * level; })};
  return tables;
}

int upgradeGroup(const ItemKind& kind) {
  if (kind.type == Weapon) return 2;
  // Below Pet, even types use the first table and odd ones the second; Pet and higher types can't
  // be upgraded.
  return kind.type < Pet ? kind.type % 2 : -1;
}

bool pay(Player& player, int cost) {
  Character& c = player.self;
  // Adds in 64 bits, since two full purses could overflow an int. With 30 yên and 100 xu, a cost
  // of 50 takes all 30 yên and 20 xu.
  if (std::int64_t{c.yen} + c.xu < cost) return false;
  const int yen = std::min(c.yen, cost);
  c.yen -= yen;
  c.xu -= cost - yen;
  return true;
}

Out& writeMoney(Out& out, const Player& player) {
  // The order differs from sendMoney(), which starts with xu and ends with lượng.
  return out.s32(player.self.luong).s32(player.self.xu).s32(player.self.yen);
}

}  // namespace practice
