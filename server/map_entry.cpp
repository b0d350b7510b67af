// Entering and leaving maps and zones: through a door, with the list of zones, or by teleport. Tells the players in a
// zone about one another and their mounts.
#include <algorithm>
#include <set>

#include "rules.h"

namespace practice {
namespace {

// The first is in milliseconds. The second is only the number that the zone list shows for a full
// zone; isFull() decides whether a zone is full.
constexpr int settlingTime = 1000, mostPlayers = 20;

// Maps whose doors stay closed: onDoor() looks here, and shutMap() adds or removes an id.
struct ShutMaps {
  std::set<int> ids;
};

// Describes the whole zone to one player. The place and the position must be set before, because
// both are sent. Each list follows its own count, so a field added to an entry shifts everything
// the client reads after it.
void sendMap(const Game& game, Player& player) {
  const Place& place = *player.place;
  const MapKind& map = game.content.maps.at(place.map);
  Out out(Cmd::MapEntry);
  out.u8(place.map).s8(map.tileset).s8(map.background).s8(0).text(map.name).s8(place.zone).s16(player.x).s16(player.y);
  out.s8(int(map.doors.size()));
  for (const Door& door : map.doors) out.s16(door.minX).s16(door.minY).s16(door.maxX).s16(door.maxY);
  out.s8(int(place.mobs.size()));
  for (const Monster& mob : place.mobs) {
    const MobKind& kind = game.content.mobs.at(std::size_t(mob.kind));
    for (int flag = 0; flag < 5; flag++) out.flag(false);
    out.s16(mob.kind).s8(1).s32(mob.hp).u8(kind.level).s32(kind.hp).s16(mob.x).s16(mob.y);
    out.s8(mob.hp > 0 ? 5 : 0).s8(mob.beast ? 3 : 0).flag(kind.boss);  // 5: walking; 0: dead
  }
  out.s8(0).s8(int(map.npcs.size()));
  for (const Spot& npc : map.npcs) out.s8(1).s16(npc.x).s16(npc.y).s8(npc.what);
  out.s8(int(place.ground.size()));
  for (const auto& [id, thing] : place.ground) out.s16(id).s16(thing.item.kind).s16(thing.x).s16(thing.y);
  player.session.send(out.text(map.name).u8(0));
}

void onTemplate(Game& game, Player& player, Reader& in) {
  const int id = in.u8();
  const auto map = game.content.maps.find(id);
  if (map == game.content.maps.end()) return;
  // One byte for each tile, row by row; the client needs the width to split them into rows.
  player.session.send(Out(Cmd::MapTemplate).u8(map->second.width).u8(map->second.height).raw(map->second.tiles));
}

// The larger of the horizontal and vertical gaps, and 0 inside the door or on its edge. For a door
// from x 100 to 130 and y 200 to 260, a player at 150, 300 has gaps of 20 and 40, so the result is
// 40.
int distance(const Door& door, const Player& player) {
  const int dx = std::max({door.minX - player.x, player.x - door.maxX, 0});
  const int dy = std::max({door.minY - player.y, player.y - door.maxY, 0});
  return std::max(dx, dy);
}

void onDoor(Game& game, Player& player, Reader&) {
  const std::vector<Door>& doors = game.mapOf(player).doors;
  const auto nearest = std::min_element(doors.begin(), doors.end(), [&](const Door& a, const Door& b) {
    return distance(a, player) < distance(b, player);
  });
  // The test for the end must stand before the use of nearest, because a map may have no doors. A
  // player who is dead or too far away is only told the position that the server has.
  if (player.dead || nearest == doors.end() || distance(*nearest, player) > 100) {
    player.session.send(Out(Cmd::Place).s16(player.x).s16(player.y));
    return;
  }
  const auto next = game.content.maps.find(nearest->to);
  const bool isShut = game.state<ShutMaps>().ids.count(nearest->to) > 0;
  if (next == game.content.maps.end() || isShut || refusesMapChange(game)) {
    // The arrival point lies beside the door, so the character no longer stands in the one that
    // stayed closed.
    if (!game.isUnkind) player.x = nearest->arriveX, player.y = nearest->arriveY;
    return refuseMapChange(game, player, "Cửa này vẫn chưa được mở.");
  }
  // The player comes out at the door that leads back to the old map. If there is none, -1 makes
  // enterMap() use the start of the map.
  const Door* back = next->second.doorTo(player.place->map);
  enterMap(game, player, nearest->to, player.place->zone, back ? back->arriveX : -1, back ? back->arriveY : -1);
}

// Lists every zone, also those without a place yet, which count as empty. Three players, two of
// them in party 7 and one in none, give 3 players and 1 party.
void onZoneList(Game& game, Player& player, Reader&) {
  Out out(Cmd::ZoneList);
  out.s8(zoneCount);
  for (int zone = 0; zone < zoneCount; zone++) {
    const auto place = game.places.find({player.place->map, zone});
    std::set<int> parties;
    int players = 0;
    if (place != game.places.end()) {
      for (const Player* each : place->second.players) {
        players++;
        if (each->party != 0) parties.insert(each->party);
      }
    }
    out.s8(isFull(game, zone) ? mostPlayers : players).s8(int(parties.size()));
  }
  player.session.send(out);
}

void onChangeZone(Game& game, Player& player, Reader& in) {
  const int zone = in.u8();
  // The number is checked before isFull() is asked about it. It was read as an unsigned byte, so
  // it can't be negative.
  if (zone >= zoneCount || player.dead || isFull(game, zone))
    return refuseMapChange(game, player, "Khu vực này đã đầy.");
  enterMap(game, player, player.place->map, zone, player.x, player.y);
}

void onTeleport(Game& game, Player& player, Reader& in) {
  const int map = in.u8();
  if (game.content.maps.count(map) == 0) return notice(player, "Máy chủ này chưa có bản đồ đó.");
  if (player.dead || refusesMapChange(game))
    return notice(player, "Bạn chưa thể đi đến khu vực này.Hãy hoàn thành nhiệm vụ trước.");
  // The current zone is only a wish, since enterMap() lets freeZone() choose; the negative
  // position stands for the start of the map.
  enterMap(game, player, map, player.place->zone, -1, -1);
}

const InGameHandlers rows{{Cmd::MapTemplate, onTemplate},
                          {Cmd::ChangeMap, onDoor},
                          {Cmd::ZoneList, onZoneList},
                          {Cmd::ChangeZone, onChangeZone},
                          {Cmd::Teleport, onTeleport}};

}  // namespace

// Moves a player into a map that must exist in the content. A negative x selects the start point
// for both coordinates, whatever y is. On the first entry there is no old place, so neither the
// party check nor the MapChange message applies.
void enterMap(Game& game, Player& player, int map, int zone, int x, int y) {
  if (player.place && !game.isUnkind) {
    const auto party = game.parties.find(player.party);
    // At a map change, the client leaves a party that has no other members.
    if (party != game.parties.end() && party->second.size() == 1) leaveParty(game, player);
    player.session.send(Out(Cmd::MapChange));
  }
  leavePlace(game, player);
  Place& place = game.place(map, freeZone(game, zone));
  const MapKind& kind = game.content.maps.at(map);
  player.place = &place;
  player.x = x < 0 ? kind.startX : x;
  player.y = x < 0 ? kind.startY : y;
  // Put the character beside a door, not into it; otherwise it would go through at once.
  for (const Door& door : kind.doors) {
    // For example, a door at the left edge that readMap() made covers x from 0 to 30 and puts the
    // character at 70.
    if (distance(door, player) == 0) player.x = door.arriveX, player.y = door.arriveY;
  }
  player.arrived = game.now;
  player.settlingUntil = game.now + settlingTime;
  sendMap(game, player);
  // The newcomer joins the list only after these messages; otherwise the player's own character
  // would be introduced to the player as another one. showMount() comes after that, so the rider's
  // client hears of the mount too.
  for (Player* other : place.players) {
    player.session.send(otherCharacter(game, *other));
    if (other->self.mount) sendMount(game, player, *other);
  }
  toAll(place, otherCharacter(game, player));
  place.players.push_back(&player);
  showClones(game, player);
  if (player.self.mount) showMount(game, player);
  countMapVisit(game, player);
}

// Does nothing without a place. The player is removed from the list before the message, so only
// those who stay are told. A clone at the player's side has its own id and must be taken away
// separately. The place is cleared last because the steps before it still need it.
void leavePlace(Game& game, Player& player) {
  if (!player.place) return;
  stopFighting(game, player);
  std::erase(player.place->players, &player);
  toAll(*player.place, Out(Cmd::PlayerLeaves).s32(player.self.id));
  if (player.clone.isBeside()) toAll(*player.place, Out(Cmd::PlayerLeaves).s32(cloneId(player.self)));
  player.place = nullptr;
}

void shutMap(Game& game, Player&, int map) {
  auto& shut = game.state<ShutMaps>().ids;
  // Works as a switch: the first call shuts the map and the next one opens it again.
  if (shut.erase(map) == 0) shut.insert(map);
}

void sendMount(Game& game, Player& to, const Player& rider) {
  Out out(Cmd::Mount);
  out.s32(rider.self.id).times(4, -1).s16(rider.self.mount.kind);
  // The details follow only if there is a mount; the closing -1 is sent in both cases.
  if (const Item& mount = rider.self.mount) {
    const auto options = optionsOf(game, mount);
    out.s8(mount.upgrade).s64(-1).s8(0).u8(int(options.size()));
    for (const auto& [option, value] : options) out.u8(option).s32(value);
  }
  to.session.send(out.s16(-1));
}

// The rider must be in a place, and gets the message as well if already in its list.
void showMount(Game& game, Player& rider) {
  for (Player* player : rider.place->players) sendMount(game, *player, rider);
}

}  // namespace practice
