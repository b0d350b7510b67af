// Takes the positions of players and sends them to the others in the zone.
#include <algorithm>
#include <cstdlib>

#include "rules.h"

namespace practice {
namespace {

constexpr int near = 100, tile = 24;

void onMove(Game& game, Player& player, Reader& in) {
  const int x = in.s16(), y = in.s16();
  if (player.dead) return;
  // Right after a map change, ignore positions far away: they are still from the old map.
  if (game.now < player.settlingUntil && std::max(std::abs(x - player.x), std::abs(y - player.y)) > near) return;
  player.settlingUntil = 0;

  const MapKind& map = game.mapOf(player);
  if (x < 0 || y < 0 || x > map.width * tile || y > map.height * tile) {
    player.session.send(Out(Cmd::Place).s16(player.x).s16(player.y));
    return;
  }
  player.x = x;
  player.y = y;
  toAll(*player.place, Out(Cmd::Step).s32(player.self.id).s16(x).s16(y), &player);
  if (y < map.height * tile) return;
  // The character has fallen out of the map. Move it to the ground first; otherwise it would be stuck in the earth
  // after its revival.
  player.x = std::min(x, map.width * tile - 1);
  player.y = map.mainGround(player.x);
  kill(game, player);
}

const InGameHandlers rows{{Cmd::Step, onMove}};

}  // namespace
}  // namespace practice
