// The gem cutter: feeding gems to one another, cutting them, setting them into equipment and taking them out.
#include <algorithm>

#include "rules.h"
#include "smith.h"

namespace practice {
namespace {

// Works on gems in the player's bag in answer to one command, whose first byte makes onGems choose
// an operation. The operation reads bag slots from the rest of the message, checks them and then
// changes the items in place through the pointers from bagItem. A loose gem keeps its level in
// upgrade and its experience and flaw in extras. Once set, its level and flaw live in the extras
// of the equipment under two keys of its GemKind, and takeOut rebuilds the gem from them.
enum Result { Gone, Better, Failed };
constexpr int highestLevel = 10;
// Indexed by the current level. The 0 at the start lets a gem of level 0 reach level 1 for free.
constexpr std::array<int, highestLevel + 1> expToNextLevel{0,     200,   500,   1000,   2000,  5000,
                                                           10000, 20000, 50000, 100000, 100000};
constexpr std::array<int, highestLevel + 1> expWhenFed{0, 10, 20, 50, 100, 200, 500, 1000, 2000, 5000, 10000};

bool isGem(const Game& game, const Item* item) { return item && game.content.item(item->kind).type == Gem; }

// The gem's kind must be in gemKinds, because the result of the search is dereferenced unchecked.
// Callers test isGem first.
const GemKind& kindOf(const Item& gem) {
  return *std::find_if(gemKinds.begin(), gemKinds.end(), [&](const GemKind& kind) { return kind.item == gem.kind; });
}

void sendResult(Player& player, Result result, const Item& item) {
  Out out(Cmd::Gems);
  player.session.send(writeMoney(out.s8(result), player).s8(item.upgrade));
}

// The first byte is the slot of the gem to improve, and the remaining bytes are slots of gems to
// consume. What a consumed gem gives depends on its level alone, not on experience it has
// gathered.
void feed(Game& game, Player& player, Reader& in) {
  Item* gem = bagItem(player, in.u8());
  if (!isGem(game, gem) || gem->upgrade >= highestLevel) return alert(player.session, "Viên ngọc không thể luyện");
  int& exp = gem->extras[GemExp];
  while (in.left() > 0) {
    Item* other = bagItem(player, in.u8());
    // Without the second test the gem could be fed to itself and be erased.
    if (!isGem(game, other) || other == gem) continue;
    exp += expWhenFed.at(std::size_t(other->upgrade));
    *other = {};
  }
  // One feeding can raise several levels, and the rest stays as experience. A level 1 gem with 750
  // pays 200, then 500, and stops at level 3 with 50 left.
  for (auto level = std::size_t(gem->upgrade); level < highestLevel && exp >= expToNextLevel[level]; level++) {
    exp -= expToNextLevel[level];
    gem->upgrade++;
  }
  gem->locked = true;
  sendResult(player, Better, *gem);
}

void cut(Game& game, Player& player, Reader& in) {
  constexpr int flawStep = 5;
  Item* gem = bagItem(player, in.u8());
  if (!isGem(game, gem)) return alert(player.session, "Viên ngọc này không thể gọt.");
  // optionsOf lets extras override the values of the kind, so an uncut gem shows its kind's flaw
  // and a cut one the value stored below.
  const int flawOption = kindOf(*gem).flaw, flaw = optionsOf(game, *gem).at(flawOption);
  // Grows with the cube of the level: level 3 costs 5000 * 27 = 135000 xu.
  const int cost = 5000 * gem->upgrade * gem->upgrade * gem->upgrade;
  if (flaw == 0) return alert(player.session, "Viên ngọc đã hoàn hảo.");
  if (player.self.xu < cost) return alert(player.session, "Bạn không đủ xu");
  player.self.xu -= cost;
  gem->extras[flawOption] = std::max(0, flaw - flawStep);
  gem->locked = true;
  sendResult(player, Better, *gem);
}

void setIntoItem(Game& game, Player& player, Reader& in) {
  constexpr int done = 5, missed = 6;
  Item *target = bagItem(player, in.u8()), *gem = bagItem(player, in.u8());
  if (!target || !game.content.item(target->kind).isWorn() || !isGem(game, gem)) return;
  const GemKind& kind = kindOf(*gem);
  // The level key marks a gem of this kind as present, so equipment holds at most one of each
  // kind.
  if (target->extras.count(kind.level)) return alert(player.session, "Trang bị đã có loại ngọc này");
  if (!pay(player, optionsOf(game, *gem).at(GemPrice))) return alert(player.session, "Bạn không đủ yên");
  int points = 0;
  while (in.left() > 0) {
    Item* stone = bagItem(player, in.u8());
    if (!stone || stone == target || stone == gem) continue;
    if (game.content.item(stone->kind).type == Stone) points += smithTables().stones.at(std::size_t(stone->kind));
    *stone = {};
  }
  const auto level = std::size_t(gem->upgrade);
  // The chance is the share of the needed points in percent, capped by the table for the gem's
  // level. With 50 points where 200 are needed it is 25.
  const bool isDone =
      game.chance(std::min(points * 100 / smithTables().points[2][level], smithTables().chances[level]));
  if (isDone) {
    // Only the level and the flaw cross over. Both must be read before the gem's slot is emptied.
    target->extras[kind.level] = gem->upgrade;
    target->extras[kind.flaw] = optionsOf(game, *gem).at(kind.flaw);
    *gem = {};
  }
  target->locked = true;
  Out out(Cmd::Upgrade);
  player.session.send(writeMoney(out.s8(isDone ? done : missed), player).s8(target->upgrade));
}

void takeOut(Game& game, Player& player, Reader& in) {
  Item* item = bagItem(player, in.u8());
  if (!item) return;
  const auto options = optionsOf(game, *item);
  // addGems in optionsOf sets this price at 200 for each gem level, so gems of levels 3 and 2 cost
  // 1000. No price means that there is nothing to take out.
  const auto price = options.find(GemRemovalPrice);
  if (price == options.end()) return alert(player.session, "Trang bị không có ngọc");
  const auto gems = std::count_if(gemKinds.begin(), gemKinds.end(),
                                  [&](const GemKind& kind) { return item->extras.count(kind.level) > 0; });
  // Checked before pay, so that a full bag costs the player nothing.
  if (countFreeSlots(player) < gems) return alert(player.session, "Hành trang không đủ chỗ trống");
  if (!pay(player, price->second)) return alert(player.session, "Bạn không đủ yên");
  for (const GemKind& kind : gemKinds) {
    if (!item->extras.count(kind.level)) continue;
    // Copy both values before erasing their keys, because reading a missing key through [] would
    // give 0.
    Item gem{kind.item, 1, item->extras[kind.level], true};
    gem.extras[kind.flaw] = item->extras[kind.flaw];
    item->extras.erase(kind.level);
    item->extras.erase(kind.flaw);
    give(game, player, gem);
  }
  sendResult(player, Better, *item);
}

void onGems(Game& game, Player& player, Reader& in) {
  // The position in this array is the mode number that the client sends, so the order is part of
  // the protocol.
  constexpr void (*operations[])(Game&, Player&, Reader&) = {setIntoItem, feed, cut, takeOut};
  const int mode = in.u8();
  if (mode < 4) operations[mode](game, player, in);
}

const InGameHandlers rows{{Cmd::Gems, onGems}};

}  // namespace
}  // namespace practice
