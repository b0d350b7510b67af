// The boss: it comes to a random zone of its map, and again five minutes after its death. Clients that ask are told
// when it comes and to which map, but not to which zone.
#include <algorithm>
#include <limits>

#include "rules.h"

namespace practice {
namespace {

constexpr int pause = 5 * 60 * 1000;

struct Visit {
  std::int64_t next = 0;    // when the boss comes; 0 before the first tick
  Monster* boss = nullptr;  // set while the boss is there; stays valid, because a place never removes monsters

  bool isOn() const { return boss && boss->hp > 0; }
};

struct Home {
  int map = -1;
  std::size_t mob = 0;  // the boss's index in the map's list of monsters
};

Home homeOf(const Content& content) {
  for (const auto& [id, map] : content.maps) {
    for (std::size_t i = 0; i < map.mobs.size(); i++) {
      if (content.mobs.at(std::size_t(map.mobs[i].what)).boss) return {id, i};
    }
  }
  return {};
}

void appear(Game& game, Visit& visit, const Home& home) {
  Place& place = game.place(home.map, game.roll(zoneCount));
  Monster& boss = place.mobs[home.mob];
  boss.hp = game.content.mobs.at(std::size_t(boss.kind)).hp;
  visit.boss = &boss;
  toAll(place, Out(Cmd::MobReturn).u8(int(home.mob)).s8(1).s8(0).s32(boss.hp));
}

void updateBoss(Game& game) {
  auto& visit = game.state<Visit>();
  if (visit.isOn()) return;
  if (visit.boss || visit.next == 0) visit.next = game.now + pause;
  visit.boss = nullptr;
  const Home home = homeOf(game.content);
  if (game.now >= visit.next && home.map >= 0) appear(game, visit, home);
}

void onNotices(Game& game, Player& player, Reader&) {
  const auto& visit = game.state<Visit>();
  const Home home = homeOf(game.content);
  if (home.map < 0) return;
  const MapKind& map = game.content.maps.at(home.map);
  const MobKind& kind = game.content.mobs.at(std::size_t(map.mobs[home.mob].what));
  const auto seconds = visit.isOn() ? 0 : std::max<std::int64_t>(0, visit.next - game.now) / 1000;
  player.session.send(Out(Cmd::BossNotices).u8(1).text(kind.name).flag(visit.isOn()).s32(seconds).text(map.name));
}

const EveryTick step(updateBoss);
const InGameHandlers rows{{Cmd::BossNotices, onNotices}};

}  // namespace

void sendBossAway(Monster& boss) {
  boss.hp = 0;
  boss.backAt = std::numeric_limits<std::int64_t>::max();
}

void callBoss(Game& game, Player&, int seconds) {
  auto& visit = game.state<Visit>();
  if (!visit.isOn()) visit.next = game.now + seconds * 1000LL;
}

}  // namespace practice
