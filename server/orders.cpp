// Side tasks of the quest master: twenty daily tasks and two beast hunts a day.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Gives out side tasks of two kinds and keeps their progress in the character's marks. The menu
// from openOrders sends its words back through runOrder, which takes, cancels or delivers an
// order, or brings the player to its map. In between, countOrders adds the kills. The "map" mark
// tells whether an order is open: 0 means none.
constexpr int mostADay = 20;
constexpr int mostLevelsAbove = 3;   // a monster may be at most this many levels above the character
constexpr int mostLevelsBelow = 12;  // a monster may be at most this many levels below the strongest suitable one
constexpr int lowestLevel = 3;

// The index in the table below is the kind used in menu actions, marks and messages, so the order
// of the rows matters.
struct OrderKind {
  const char *name, *about, *mark;
  int perDay, count;
  bool beasts;
};
constexpr OrderKind kinds[] = {{"Nhiệm vụ hằng ngày", "Dẹp bớt quái cho dân làng yên ổn.", "daily", mostADay, 5, false},
                               {"Truy bắt tà thú", "Tà thú không ở một nơi. Hãy tìm từng khu.", "hunt", 2, 1, true}};

// The keys look like "daily-map" or "hunt-count". takeOrder holds references from here while it
// writes other marks, so the container must keep references valid when it grows.
std::int64_t& markOf(Player& player, int kind, const char* what) {
  return player.self.marks[std::string(kinds[kind].mark) + "-" + what];
}

struct Prey {
  int map = -1, monster = 0, level = 0;
};

// The monsters for a task: not too strong, not too weak, and near the first village.
std::vector<Prey> preyFor(const Game& game, const Player& player, bool beasts) {
  constexpr int lastNearbyMap = 9;  // the maps around the first village have numbers up to this one
  int strongest = 0;
  std::vector<Prey> all;
  for (const auto& [id, map] : game.content.maps) {
    for (const Spot& mob : map.mobs) {
      const MobKind& kind = game.content.mobs.at(std::size_t(mob.what));
      const bool isRight = mob.beast == beasts && !kind.boss && kind.damage > 0;
      // A character of level 20 can get monsters up to level 23.
      if (id > lastNearbyMap || !isRight || kind.level > levelOf(player.self) + mostLevelsAbove) continue;
      all.push_back({id, mob.what, kind.level});
      strongest = std::max(strongest, kind.level);
    }
  }
  // This needs a second pass, because the strongest level is known only after the whole search. If
  // it is 22, monsters below level 10 are dropped.
  std::erase_if(all, [=](const Prey& prey) { return prey.level < strongest - mostLevelsBelow; });
  return all;
}

void sendOrder(Player& player, int kind) {
  Out out(Cmd::TaskOrder);
  out.s8(kind).s32(int(markOf(player, kind, "count"))).s32(kinds[kind].count);
  out.text(kinds[kind].name).text(kinds[kind].about);
  player.session.send(out.u8(int(markOf(player, kind, "prey"))).u8(int(markOf(player, kind, "map"))));
}

void takeOrder(Game& game, Player& player, int npc, int kind) {
  if (markOf(player, kind, "map") > 0) return say(player, npc, "Con chưa làm xong nhiệm vụ cũ.");
  const std::vector<Prey> all = preyFor(game, player, kinds[kind].beasts);
  // An empty list must end here, because the random choice below needs at least one entry.
  if (levelOf(player.self) < lowestLevel || all.empty())
    return say(player, npc, "Con hãy luyện tập đạt cấp " + std::to_string(lowestLevel) + " rồi quay lại.");
  std::int64_t &day = markOf(player, kind, "day"), &taken = markOf(player, kind, "taken");
  // The first order of a new day starts the count again.
  if (day != today()) day = today(), taken = 0;
  if (taken >= kinds[kind].perDay)
    return say(player, npc,
               kind == 0 ? "Hôm nay con đã làm hết nhiệm vụ. Mai hãy quay lại."
                         : "Nhiệm vụ truy bắt tà thú của ngày hôm nay đã hết.");
  // Counted on taking, and endOrder doesn't give it back, so a cancelled order uses up one of the
  // day's tasks.
  taken++;
  // A monster is listed once for each of its spots, so one with many spots is chosen more often.
  const Prey prey = all[std::size_t(game.roll(int(all.size())))];
  markOf(player, kind, "map") = prey.map;
  markOf(player, kind, "prey") = prey.monster;
  markOf(player, kind, "count") = 0;
  sendOrder(player, kind);
  say(player, npc, "Đây là lần nhận nhiệm vụ thứ " + std::to_string(taken) + " trong ngày hôm nay.");
}

void endOrder(Player& player, int kind) {
  // The other marks keep their old values until takeOrder overwrites them.
  markOf(player, kind, "map") = 0;
  player.session.send(Out(Cmd::TaskDone).s8(kind));
}

void finishOrder(Game& game, Player& player, int npc, int kind) {
  if (markOf(player, kind, "map") == 0 || markOf(player, kind, "count") < kinds[kind].count)
    return say(player, npc, "Con chưa làm xong.");
  // The order is closed before the reward, so delivering it again is refused.
  endOrder(player, kind);
  // At level 10 this is 800.
  gainExp(game, player, 200 + 60 * levelOf(player.self));
  player.self.yen = earn(player.self.yen, 200);
  sendMoney(player);
  say(player, npc, "Làm tốt lắm!");
}

}  // namespace

void openOrders(Game& game, Player& player, int kind) {
  const std::string which = " " + std::to_string(kind);
  sendMenu(game, player,
           {{"Nhận", "order" + which},
            {"Hủy", "cancel" + which},
            {"Hoàn thành", "deliver" + which},
            {"Đi làm NV", "depart" + which}});
}

// True means that the word was handled, even if the player was only told why it can't be done.
// False lets runAction go on looking.
bool runOrder(Game& game, Player& player, int npc, const std::string& what, int kind) {
  if (kind < 0 || kind > 1) return false;
  if (what == "order") return takeOrder(game, player, npc, kind), true;
  if (what == "deliver") return finishOrder(game, player, npc, kind), true;
  if (what != "cancel" && what != "depart") return false;
  const int map = int(markOf(player, kind, "map"));
  if (map == 0) say(player, npc, "Con chưa nhận nhiệm vụ.");
  else if (what == "cancel") endOrder(player, kind);
  else enterMap(game, player, map, player.place->zone, -1, -1);
  return true;
}

void sendOrders(Player& player) {
  for (const int kind : {0, 1}) {
    if (markOf(player, kind, "map") > 0) sendOrder(player, kind);
  }
}

void countOrders(Player& player, const Monster& mob) {
  for (const int kind : {0, 1}) {
    std::int64_t& count = markOf(player, kind, "count");
    const bool isPrey = markOf(player, kind, "map") == player.place->map && markOf(player, kind, "prey") == mob.kind;
    // A finished order counts no further. A hunt needs a beast, while a daily task accepts a beast
    // of the right monster as well.
    if (!isPrey || count >= kinds[kind].count || (kinds[kind].beasts && !mob.beast)) continue;
    count++;
    player.session.send(Out(Cmd::TaskProgress).s8(kind).s32(int(count)));
  }
}

}  // namespace practice
