// Items on the ground: dropped by monsters and players, picked up by players.
#include <algorithm>
#include <cstdlib>

#include "rules.h"

namespace practice {
namespace {

// Keeps the items that lie in a place and tells the players there about changes. Items enter
// through putOnGround, which onDrop also uses, and leave when they are picked up, when their time
// is over or when a new item needs the room. Times are in milliseconds: for the first 15 seconds
// an item is reserved for its owner, and after 60 it disappears.
constexpr int reservedTime = 15000, lifetime = 60000, reach = 120;
constexpr std::size_t mostItems = 100;  // the map-entry message counts them in one signed byte

void remove(Place& place, int id) {
  place.ground.erase(id);
  toAll(place, Out(Cmd::ThingGone).s16(id));
}

void removeOldItems(Game& game) {
  for (auto& [key, place] : game.places) {
    std::vector<int> old;
    for (const auto& [id, thing] : place.ground) {
      if (thing.goneAt <= game.now) old.push_back(id);
    }
    // Removal waits until the loop over the ground has ended, because erasing the current element
    // would invalidate its iterator.
    for (const int id : old) remove(place, id);
  }
}

void onPick(Game& game, Player& player, Reader& in) {
  const int id = in.s16();
  Place& place = *player.place;
  const auto found = place.ground.find(id);
  if (found == place.ground.end() || player.dead) return;
  // A copy, because the entry is erased before the item is handed over.
  const GroundItem thing = found->second;
  // The larger of the two distances counts, so the reach is a square: 100 across and 120 down is
  // allowed, 121 down isn't.
  if (std::max(std::abs(thing.x - player.x), std::abs(thing.y - player.y)) > reach)
    return notice(player, "Khoảng cách quá xa");
  if (thing.owner != player.self.id && game.now < thing.reservedUntil) return notice(player, "Vật phẩm của người khác");

  // Money goes to the player's yen and needs no room in the bag.
  const bool money = game.content.item(thing.item.kind).type == Money;
  if (!money && !hasRoom(game, player, thing.item)) return notice(player, "Hành trang không đủ chỗ trống");
  place.ground.erase(found);
  toAll(place, Out(Cmd::PickedUpByPlayer).s16(id).s32(player.self.id), &player);
  Out out(Cmd::PickUp);
  out.s16(id);
  if (money) {
    player.self.yen = earn(player.self.yen, thing.item.count);
    player.session.send(out.u16(thing.item.count));
    return;
  }
  player.session.send(out);
  give(game, player, thing.item);
  countPicked(game, player, thing.item);
}

void onDrop(Game& game, Player& player, Reader& in) {
  const int slot = in.u8();
  Item* item = bagItem(player, slot);
  if (!item || player.dead) return;
  if (item->locked) return alert(player.session, "Không thể bỏ vật phẩm đã khóa");
  const int y = game.mapOf(player).groundBelow(player.x, player.y);
  // The ground gets its own copy. The bag slot is emptied last, because the message to the others
  // still reads the item's kind.
  const int id = putOnGround(game, *player.place, *item, player.x, y, player.self.id);
  player.session.send(Out(Cmd::Drop).u8(slot).s16(id).s16(player.x).s16(y));
  toAll(*player.place, Out(Cmd::DroppedByPlayer).s32(player.self.id).s16(id).s16(item->kind).s16(player.x).s16(y),
        &player);
  *item = {};
}

const InGameHandlers rows{{Cmd::PickUp, onPick}, {Cmd::Drop, onDrop}};
const EveryTick clean(removeOldItems);

}  // namespace

int putOnGround(Game& game, Place& place, const Item& item, int x, int y, int owner) {
  while (place.ground.size() >= mostItems) remove(place, place.ground.begin()->first);
  // Ids run from 1 to 30000 and start again, so they fit the s16 in the messages. Ids still in use
  // are skipped.
  int id = place.nextGround;
  while (place.ground.count(id)) id = id % 30000 + 1;
  place.nextGround = id % 30000 + 1;
  place.ground[id] = {item, x, y, owner, game.now + reservedTime, game.now + lifetime};
  return id;
}

}  // namespace practice
