// Fame tasks, for the client's automatic play. The client asks again and again what to do next. The medicine seller
// wants a few monsters killed on some map, and pays for that.
#include <algorithm>
#include <cstdlib>
#include <deque>

#include "rules.h"

namespace practice {
namespace {

constexpr int giver = 2, giverMap = 1, reach = 60;
constexpr int killsPerTask = 5, levelRange = 10, yenPerLevel = 60, expPerLevel = 20;
constexpr int ordinaryMonsters = 2;  // the client's number for monsters that are neither elites nor chiefs
enum Phase { Nothing = 0, TakeTask = 1, Hunt = 2, HandIn = 3, Way = 8 };
enum Choice { Accepted = 0 };
constexpr int mapChoice = 0, huntChoice = 14;  // indexes in the settings that the client sends

struct Task {
  int map = 0, left = -1;  // left: the monsters still to kill; -1: no task
};
struct Fame {
  std::map<int, Task> of;  // by character
};

bool isSuitable(const Game& game, const Player& player, const Spot& mob) {
  const MobKind& kind = game.content.mobs.at(std::size_t(mob.what));
  return !mob.beast && !kind.boss && kind.damage > 0 && std::abs(kind.level - levelOf(player.self)) <= levelRange;
}

bool isSuitable(const Game& game, const Player& player, const MapKind& map) {
  return std::any_of(map.mobs.begin(), map.mobs.end(), [&](const Spot& mob) { return isSuitable(game, player, mob); });
}

// Returns the wanted map if it has monsters of a suitable level, otherwise the first map with such monsters. 0: there
// is none.
int mapFor(const Game& game, const Player& player, int wanted) {
  int best = 0;
  for (const auto& [id, map] : game.content.maps) {
    if (!isSuitable(game, player, map)) continue;
    if (id == wanted) return id;
    if (best == 0) best = id;
  }
  return best;
}

bool isAtGiver(const Game& game, const Player& player) {
  const auto& npcs = game.mapOf(player).npcs;
  return std::any_of(npcs.begin(), npcs.end(),
                     [&](const Spot& npc) { return npc.what == giver && std::abs(npc.x - player.x) <= reach; });
}

void sendPhase(Player& player, int phase, int map, const std::string& text) {
  player.session.send(Out(Cmd::Fame).s8(phase).s32(ordinaryMonsters).s32(map).s32(0).text(text).u8(0).u8(0));
}

void reward(Game& game, Player& player) {
  const int level = levelOf(player.self);
  player.self.yen = earn(player.self.yen, level * yenPerLevel);
  sendMoney(player);
  gainExp(game, player, level * expPerLevel);
}

void sendState(Game& game, Player& player, Reader& in) {
  std::array<int, 18> choices{};
  for (int& choice : choices) choice = in.s32();
  Task& task = game.state<Fame>().of[player.self.id];
  if (choices[huntChoice] != Accepted)
    return sendPhase(player, Nothing, -1, "Bạn đã chọn không nhận nhiệm vụ quái thường.");
  if (task.left == 0 && isAtGiver(game, player)) {
    reward(game, player);
    task = {};
  }
  if (task.left == 0) return sendPhase(player, HandIn, giverMap, "Đã đủ số quái, về trả nhiệm vụ danh vọng.");
  // The character may have become too strong for the monsters of its task.
  if (task.left > 0 && !isSuitable(game, player, game.content.maps.at(task.map))) {
    task.map = mapFor(game, player, choices[mapChoice]);
    if (task.map == 0) task = {};
  }
  if (task.left > 0) return sendPhase(player, Hunt, task.map, "Danh vọng: còn " + std::to_string(task.left) + " quái.");
  const int map = mapFor(game, player, choices[mapChoice]);
  if (map == 0) return sendPhase(player, Nothing, -1, "Không có quái nào vừa sức bạn.");
  if (!isAtGiver(game, player)) return sendPhase(player, TakeTask, giverMap, "Tới gặp người giao nhiệm vụ danh vọng.");
  task = {map, killsPerTask};
  sendPhase(player, Hunt, map,
            "Nhận nhiệm vụ: dẹp " + std::to_string(killsPerTask) + " quái ở " + game.content.maps.at(map).name);
}

// Returns the first door on the shortest way. Null if there is no way, or if both maps are the same.
const Door* doorTowards(const Game& game, int from, int to) {
  std::map<int, const Door*> first{{from, nullptr}};
  for (std::deque<int> open{from}; !open.empty(); open.pop_front()) {
    const auto map = game.content.maps.find(open.front());
    if (map == game.content.maps.end()) continue;
    for (const Door& door : map->second.doors) {
      const Door* begun = first.at(open.front());
      if (first.emplace(door.to, begun ? begun : &door).second) open.push_back(door.to);
    }
  }
  const auto way = first.find(to);
  return way == first.end() ? nullptr : way->second;
}

void sendWay(Game& game, Player& player, int target) {
  const Door* door = doorTowards(game, player.place->map, target);
  if (!door) return;
  Out out(Cmd::Fame);
  out.s8(Way).s32(player.place->map).s32(target).s32(0).s32(door->to).s32(0);
  out.s32((door->minX + door->maxX) / 2).s32(door->maxY - 1);
  out.s32(door->minX).s32(door->minY).s32(door->maxX).s32(door->maxY).s32(0).s32(0);
  player.session.send(out.text(""));
}

void onRequest(Game& game, Player& player, Reader& in) {
  enum { Off, State, Challenge, Route };
  const int what = in.s8();
  if (what == Off) game.state<Fame>().of.erase(player.self.id);
  if (what == State) sendState(game, player, in);
  if (what == Route) sendWay(game, player, in.s32());
}

const InGameHandlers rows{{Cmd::Fame, onRequest}};

}  // namespace

void countFameKill(Game& game, const Player& player, int monster) {
  Task& task = game.state<Fame>().of[player.self.id];
  const MobKind& kind = game.content.mobs.at(std::size_t(monster));
  const bool counts = task.left > 0 && task.map == player.place->map && kind.damage > 0 && !kind.boss;
  if (counts) task.left--;
}

}  // namespace practice
