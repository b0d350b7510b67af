// Work on equipment after upgrading: preparing it for refinement, refining it, making purple crystals, and moving an
// upgrade to another item. Also buys what monsters drop.
#include <algorithm>

#include "rules.h"
#include "smith.h"

namespace practice {
namespace {

// The code counts on consecutive ids for the purple crystals: low 455, middle 456 and the highest
// 457, which is reached only by adding to these.
constexpr int transferCrystal = 454, lowCrystal = 455, middleCrystal = 456;

struct Materials {
  std::vector<int> slots;
  int count = 0;  // the number of crystals in all these slots
};

// Reads slot numbers up to the end of the message, so any other field must be read before it.
// Empty slots, other kinds and repeated slots are skipped; without the check for repeats, naming
// one stack twice would double its count.
Materials readCrystals(Player& player, Reader& in, int kind) {
  Materials found;
  while (in.left() > 0) {
    const int slot = in.u8();
    const Item* item = bagItem(player, slot);
    if (!item || item->kind != kind || std::count(found.slots.begin(), found.slots.end(), slot)) continue;
    found.slots.push_back(slot);
    found.count += item->count;
  }
  return found;
}

// Takes crystals slot by slot until count is reached; later slots then lose nothing. With stacks
// of 15 and 10 and a count of 20, it takes 15 and 5. The slots must be unchanged since
// readCrystals, because bagItem is used without a check for null.
void useCrystals(Player& player, const Materials& from, int count) {
  for (const int slot : from.slots) {
    const int taken = std::min(count, bagItem(player, slot)->count);
    if (taken > 0) takeFromBag(player, slot, taken);
    count -= taken;
  }
}

// Transfer and refinement share this answer: 1 for success, 2 for failure, then the money and the
// item's upgrade.
void sendResult(Player& player, bool isDone, const Item& item) {
  Out out(Cmd::Gems);
  player.session.send(writeMoney(out.s8(isDone ? 1 : 2), player).s8(item.upgrade));
}

// Prepares a worn item with an upgrade of at least 12 for refinement. Nothing is taken until all
// checks have passed.
void onTransfer(Game& game, Player& player, Reader& in) {
  constexpr int neededCrystals = 20, lowestUpgrade = 12;
  Item* item = bagItem(player, in.u8());
  if (!item || !game.content.item(item->kind).isWorn() || item->upgrade < lowestUpgrade) return;
  if (item->extras.count(Refinement)) return alert(player.session, "Trang bị đã dịch chuyển.");
  const Materials from = readCrystals(player, in, transferCrystal);
  if (from.count < neededCrystals) return alert(player.session, "Cần đủ 20 Chuyển tinh thạch.");
  useCrystals(player, from, neededCrystals);
  // The presence of this entry, not its value, marks an item as prepared: 0 means prepared but not
  // yet refined. onRefine refuses items without it.
  item->extras[Refinement] = 0;
  item->locked = true;
  sendResult(player, true, *item);
}

void onRefine(Game& game, Player& player, Reader& in) {
  struct Step {
    int chance, yen, needed;
  };
  // The row is the current refinement level, so row 0 leads to level 1 and nine rows make 9 the
  // highest level. The number of crystals drops at rows 3 and 6 because a better kind of crystal
  // is needed from there on.
  constexpr std::array<Step, 9> steps{{{60, 150000, 3},
                                       {45, 247500, 5},
                                       {34, 408375, 9},
                                       {26, 673819, 4},
                                       {20, 1111801, 7},
                                       {15, 2056832, 10},
                                       {11, 4010822, 5},
                                       {8, 7420021, 7},
                                       {6, 12243035, 9}}};
  Item* item = bagItem(player, in.u8());
  // -1 stands for a missing or unprepared item, so one range check rejects these as well as an
  // item at level 9.
  const int level = item && item->extras.count(Refinement) ? item->extras[Refinement] : -1;
  if (level < 0 || level >= int(steps.size())) return alert(player.session, "Vật phẩm này không thể tinh luyện");
  const Step& step = steps[std::size_t(level)];
  // Three levels share a kind of crystal: levels 0 to 2 use 455, 3 to 5 use 456 and 6 to 8 use
  // 457.
  const Materials from = readCrystals(player, in, lowCrystal + level / 3);
  if (from.count < step.needed) return alert(player.session, "Không đủ tử tinh thạch");
  // Paying comes after the check of the crystals, so a player who lacks crystals loses no yen.
  if (!pay(player, step.yen)) return alert(player.session, "Bạn không đủ yên");
  // Crystals and yen are spent before the draw, whatever its result. A failure leaves the
  // refinement level as it was.
  useCrystals(player, from, step.needed);
  const bool isDone = game.chance(step.chance);
  if (isDone) ++item->extras[Refinement];
  sendResult(player, isDone, *item);
}

// Nine crystals of a kind, or three with the matching stone, become one of the next kind.
void onCrystals(Game& game, Player& player, Reader& in) {
  // Each slot counts as one crystal, however many are stacked in it, since only one is taken from
  // each below. A stone is noted by its kind and is not part of count.
  std::vector<int> slots;
  int stone = -1, kind = -1, count = 0;
  while (in.left() > 0) {
    const int slot = in.u8();
    const Item* item = bagItem(player, slot);
    if (!item || std::count(slots.begin(), slots.end(), slot)) continue;
    slots.push_back(slot);
    if (game.content.item(item->kind).type == Stone) stone = item->kind;
    else kind = item->kind, ++count;
  }
  // Only the low and middle kinds have a next one, so 457 is refused. Three crystals of 455 need
  // stone 10, three of 456 need stone 11; nine need no stone.
  const bool isKnown = kind == lowCrystal || kind == middleCrystal;
  const int matchingStone = kind == lowCrystal ? 10 : 11;
  if (!isKnown || (count != 9 && !(count == 3 && stone == matchingStone)))
    return alert(player.session, "Không thể luyện những viên này");
  for (const int slot : slots) takeFromBag(player, slot, 1);
  const int slot = freeBagSlot(player);
  if (slot < 0) return;
  // The next kind is the next id: 455 becomes 456, and 456 becomes 457.
  player.self.bag[std::size_t(slot)] = {kind + 1, 1, 0, true};
  Out out(Cmd::RefineForYen);
  out.s8(1).u8(slot).s16(kind + 1).flag(true).flag(false);
  player.session.send(out.s32(player.self.yen).s32(player.self.xu));
}

// Moves the whole upgrade: from +14 and +0, the items become +0 and +14. The target must have the
// same type, at least the source's level and no upgrade of its own, so none is overwritten. Both
// items end up locked, and one letter is used up.
void onConvert(Game& game, Player& player, Reader& in) {
  constexpr int transferLetter = 269;
  const int fromSlot = in.u8(), toSlot = in.u8(), letterSlot = in.u8();
  Item *from = bagItem(player, fromSlot), *to = bagItem(player, toSlot);
  const Item* letter = bagItem(player, letterSlot);
  // Without the comparison of from and to, an item could be named as its own target.
  if (!from || !to || from == to || !letter || letter->kind != transferLetter) return;
  const ItemKind &source = game.content.item(from->kind), &target = game.content.item(to->kind);
  if (source.type != target.type || target.level < source.level || from->upgrade < 1 || to->upgrade > 0)
    return alert(player.session, "Chỉ được chuyển hóa trang bị cùng loại và cùng cấp trở lên.");
  to->upgrade = std::exchange(from->upgrade, 0);
  from->locked = to->locked = true;
  player.session.send(Out(Cmd::Transform).u8(fromSlot).s8(0).u8(toSlot).s8(to->upgrade));
  takeFromBag(player, letterSlot, 1);
}

void onDeliver(Game& game, Player& player, Reader& in) {
  constexpr int monsterLoot = 20;  // item type of things that monsters drop, and of some others
  // Comparing the yen with this amount at the end shows whether anything was sold.
  const int before = player.self.yen;
  while (in.left() > 0) {
    const int slot = in.u8();
    const Item* item = bagItem(player, slot);
    if (!item || game.content.item(item->kind).type != monsterLoot) continue;
    // The price is multiplied in 64 bits, so a large stack of a dear item doesn't overflow before
    // earn gets the sum. The yen are added before the stack is removed, as both steps read
    // item->count.
    player.self.yen = earn(player.self.yen, std::int64_t{game.content.item(item->kind).price} * item->count);
    takeFromBag(player, slot, item->count);
  }
  if (player.self.yen == before) notice(player, "Ở đây chỉ nhận đồ quái rơi");
  sendMoney(player);
}

const InGameHandlers rows{{Cmd::Transfer, onTransfer},
                          {Cmd::Enhance, onRefine},
                          {Cmd::RefineHighStones, onCrystals},
                          {Cmd::Transform, onConvert},
                          {Cmd::GiveToClan, onDeliver}};

}  // namespace
}  // namespace practice
