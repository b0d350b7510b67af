// Using items of the bag: wearing, drinking, eating, riding. Also sends the details of a selected item.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Carries out what players do with their items and answers requests for item details. onUse checks
// the slot and the level, then chooses by the kind of item: worn items and mounts change places
// with the current one, others are used up for their effect, and the rest matter only if a task
// wants them. onTakeOff and onDismount move things back into a free bag slot. After a change, the
// player gets new body values, and the zone is shown what is visible.
constexpr int foodTime = 600000, pillTime = 120000, pillPower = 10, village = 1, wholeStack = 79;

// The common part of the replies to wearing, taking off and dismounting. It returns the same
// message, so callers can append their own fields.
Out& writeBodyValues(Out& out, const Game& game, const Character& c) {
  return out.s8(speedOf(game, c)).s32(maxHp(game, c)).s32(maxMp(game, c)).s16(0).s16(0);
}

// Changed equipment can lower the maximum. Health and mana are cut down to it, but never raised.
void capHealth(const Game& game, Character& c) {
  c.hp = std::min(c.hp, maxHp(game, c));
  c.mp = std::min(c.mp, maxMp(game, c));
}

void showPet(const Game& game, Player& player) {
  const int pet = petOf(game, player.self);
  player.session.send(Out(Cmd::OwnPet).s16(pet).flag(false));
  toAll(*player.place, Out(Cmd::PlayerPet).s32(player.self.id).s16(pet).flag(false), &player);
}

// Only the pet and the four slots in the table have a message for others; a change in another slot
// is silent.
void showWornItem(const Game& game, Player& player, int slot) {
  if (slot == Pet) return showPet(game, player);
  static const std::map<int, Cmd> commands = {
      {Weapon, Cmd::PlayerWeapon}, {Armour, Cmd::PlayerBody}, {Trousers, Cmd::PlayerLegs}, {Mask, Cmd::PlayerHead}};
  const auto command = commands.find(slot);
  if (command == commands.end()) return;
  const Character& c = player.self;
  Out out(command->second);
  out.s32(c.id).s32(c.hp).s32(maxHp(game, c)).s16(0).s16(0);
  toAll(*player.place, out.s16(slot == Mask ? headOf(game, c) : partOf(game, c, slot)), &player);
}

// Swaps the item with what is in place, so no free bag slot is needed: the old item, if there is
// one, lands in the slot of the new one.
void wear(Game& game, Player& player, int slot, Item& place) {
  Character& c = player.self;
  Item& item = c.bag[std::size_t(slot)];
  // Done before the swap, so the item put on is locked, not the one that comes off. Locked items
  // can't be offered in a trade.
  item.locked = true;
  std::swap(item, place);
  capHealth(game, c);
  Out out(Cmd::UseItem);
  player.session.send(writeBodyValues(out.u8(slot), game, c));
}

// The effect grows with the count: 5 potions with a power of 100 add 500 at once. If the value is
// full, nothing is taken.
void drink(Game& game, Player& player, int slot, const ItemKind& kind, int count) {
  const Character& c = player.self;
  const bool isFull = kind.type == HpPotion ? c.hp >= maxHp(game, c) : c.mp >= maxMp(game, c);
  if (isFull) {  // the client may show older values, so send it the current ones
    setHp(game, player, c.hp), setMp(game, player, c.mp);
    return notice(player, "Lúc này chưa cần dùng " + kind.name);
  }
  takeFromBag(player, slot, count);
  if (kind.type == HpPotion) setHp(game, player, player.self.hp + kind.power * count);
  if (kind.type == MpPotion) setMp(game, player, player.self.mp + kind.power * count);
}

void goThroughPass(Game& game, Player& player, int slot, int map) {
  takeFromBag(player, slot, 1);
  enterMap(game, player, map, player.place->zone, -1, -1);
}

void onUse(Game& game, Player& player, Reader& in) {
  const int slot = in.u8();
  const Item* item = bagItem(player, slot);
  if (!item || player.dead) return;
  const ItemKind& kind = game.content.item(item->kind);
  const int used = item->kind;  // remembered, because another item comes into the slot when this one is worn
  // The whole stack is used only if the request goes on with the marker byte and the kind that is
  // really in the slot. The kind takes two bytes and the marker one, hence the 3. Otherwise a
  // single item is used.
  const bool whole = in.left() >= 3 && in.u8() == wholeStack && in.s16() == item->kind;
  Character& c = player.self;
  if (levelOf(c) < kind.level) return alert(player.session, "Level của bạn không đủ để sử dụng");
  noteDeed(player, Deed::Use);

  if (kind.isWorn()) {
    // The type of a worn item is also the index of its slot in worn.
    wear(game, player, slot, c.worn[std::size_t(kind.type)]);
    showWornItem(game, player, kind.type);
    countUsed(game, player, used);
    return;
  }
  if (used == calmingHerb) {
    // The herb is used up only if there was a point to remove.
    if (!removePkPoint(player)) return notice(player, "Lúc này chưa cần dùng " + kind.name);
    return takeFromBag(player, slot, 1);
  }
  switch (kind.type) {
    case Mount: wear(game, player, slot, c.mount); return showMount(game, player);
    case HpPotion:
    case MpPotion: return drink(game, player, slot, kind, whole ? item->count : 1);
    // Food and pills use kind.power in different places: food passes it next to a fixed 0, while
    // pills pass it instead of that 0, next to the fixed pillPower.
    case Food:
      takeFromBag(player, slot, 1);
      addState(game, player, 0, kind.power, foodTime);
      countUsed(game, player, used);
      return;
    case Pill: takeFromBag(player, slot, 1); return addState(game, player, kind.power, pillPower, pillTime);
    case Pass:
      // For a pass, a positive power is the map that it leads to. Other passes are handled like
      // ordinary items below.
      if (kind.power > 0) return goThroughPass(game, player, slot, kind.power);
      [[fallthrough]];
    default:
      // Items without an effect of their own are used up only when the current task step asks for
      // them; otherwise they stay in the bag.
      if (countUsed(game, player, used)) return takeFromBag(player, slot, 1);
      notice(player, "Lúc này chưa cần dùng " + kind.name);
  }
}

// The scrolls offer three schools and seven villages. If this server doesn't have the chosen map, they lead to map 1.
void onUseChoice(Game& game, Player& player, Reader& in) {
  const int slot = in.u8(), choice = in.u8();
  const Item* item = bagItem(player, slot);
  if (!item || player.dead || game.content.item(item->kind).type != Scroll) return;
  // The choice is an index into this list: 0 leads to map 1, 2 to map 72. Larger numbers than the
  // last index are ignored.
  constexpr std::array places{village, 27, 72, 10, 17, 22, 32, 38, 43, 48};
  if (choice >= int(places.size())) return;
  const int place = places[std::size_t(choice)];
  // Only scrolls with a power of 0 are used up; the others can be used again.
  if (game.content.item(item->kind).power == 0) takeFromBag(player, slot, 1);
  enterMap(game, player, game.content.maps.contains(place) ? place : village, player.place->zone, -1, -1);
}

void onTakeOff(Game& game, Player& player, Reader& in) {
  const int slot = in.u8(), to = freeBagSlot(player);
  Character& c = player.self;
  if (slot >= WornSlots || !c.worn[std::size_t(slot)]) return;
  if (to < 0) return alert(player.session, "Hành trang không đủ chỗ trống");
  // The bag slot is empty, so the swap leaves nothing in the worn slot.
  std::swap(c.worn[std::size_t(slot)], c.bag[std::size_t(to)]);
  capHealth(game, c);
  Out out(Cmd::BodyToBag);
  player.session.send(writeBodyValues(out, game, c).u8(slot).u8(to).s16(c.head));
  showWornItem(game, player, slot);
}

void onDismount(Game& game, Player& player, Reader& in) {
  const int slot = in.u8(), to = freeBagSlot(player);
  Character& c = player.self;
  if (slot != 4 || !c.mount) return;
  if (to < 0) return alert(player.session, "Hành trang không đủ chỗ trống");
  std::swap(c.mount, c.bag[std::size_t(to)]);
  Out out(Cmd::MountToBag);
  player.session.send(writeBodyValues(out, game, c).u8(slot).u8(to));
  showMount(game, player);
}

// Turns the list number of the client into a place: the bag, the box, worn items, the partner's
// offer or the clan's items. Null for other lists, which onInfo then looks up as shops.
const Item* listedItem(Game& game, const Player& player, int list, std::size_t index) {
  const Character& c = player.self;
  if (list == 3 && index < c.bag.size()) return &c.bag[index];
  if (list == 4 && index < c.box.size()) return &c.box[index];
  if (list == 5 && index < c.worn.size()) return &c.worn[index];
  if (list == 30) return offeredItem(game, player, index);
  if (list == 39) return clanItem(game, player, index);
  return nullptr;
}

void onInfo(Game& game, Player& player, Reader& in) {
  const int list = in.s8(), index = in.u8();
  const Item* own = listedItem(game, player, list, std::size_t(index));
  const int id = own ? own->kind : shopItem(game, list, index);
  if (id < 0) return;
  const ItemKind& kind = game.content.item(id);
  Out out(Cmd::ItemDetails);
  out.s8(list).u8(index).s64(-1);
  // The player's lists show one number, the sale price. Shops send three, with the price first if
  // it is paid in xu, otherwise second.
  if (own) out.s32(salePrice(kind));
  else if (isPaidInXu(list)) out.s32(kind.price).s32(0).s32(0);
  else out.s32(0).s32(kind.price).s32(0);
  if (kind.hasUpgrade()) {
    out.s8(0);
    // A shop has no real item to read options from, so they are worked out for a single new one.
    for (const auto& [option, value] : own ? optionsOf(game, *own) : optionsOf(game, {id, 1}))
      out.u8(option).s32(value);
  }
  player.session.send(out);
}

const InGameHandlers rows{{Cmd::UseItem, onUse},
                          {Cmd::UseItemChoice, onUseChoice},
                          {Cmd::BodyToBag, onTakeOff},
                          {Cmd::MountToBag, onDismount},
                          {Cmd::ItemDetails, onInfo}};

}  // namespace
}  // namespace practice
