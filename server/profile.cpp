// Looking at another player: values and worn items.
#include "rules.h"

namespace practice {
namespace {

constexpr int firstMountSlot = 40;  // slots from here on belong to the mount

void onLook(Game& game, Player& player, Reader& in) {
  const Player* other = game.online(in.text());
  if (!other) return notice(player, "Người chơi không có mặt");
  const Character& c = other->self;
  // The mount travels in a message of its own, ahead of the values.
  sendMount(game, player, *other);
  Out out(Cmd::ViewPlayer);
  out.s32(c.id).text(c.name).s16(0).s8(c.gender).s8(c.classId).s8(0);
  out.s32(c.hp).s32(maxHp(game, c)).s32(c.mp).s32(maxMp(game, c)).s8(speedOf(game, c));
  out.times(3, 0).s32(attackOf(game, *other)).s32(defenceOf(game, *other)).times(6, 0);
  writeClan(out.u8(levelOf(c)).s16(0), game, c).times(11, 0).raw(std::string(5, '\0'));
  for (const Item& item : c.worn) {
    // An empty slot is written as its kind alone; the upgrade and the zero byte follow only for a
    // worn item, so the length of the message depends on what is worn.
    out.s16(item.kind);
    if (item) out.s8(item.upgrade).s8(0);
  }
  out.times(16, -1).u8(5).times(5, -1);  // no second set of equipment, no beast
  player.session.send(out);
}

void onItem(Game& game, Player& player, Reader& in) {
  const Player* other = game.online(in.s32());
  const int slot = in.u8();
  if (!other) return;
  // Slots below WornSlots are worn items, and 44 (40 + 4) is the mount itself. Other numbers give
  // an empty item and so no answer. The slot comes from an unsigned byte, so it can't be negative.
  const Item item = slot < WornSlots             ? other->self.worn[std::size_t(slot)]
                    : slot == firstMountSlot + 4 ? other->self.mount
                                                 : Item{};
  if (!item) return;
  const ItemKind& kind = game.content.item(item.kind);
  Out out(Cmd::ViewedItem);
  out.u8(slot).s64(-1).s32(salePrice(kind)).s8(0);
  for (const auto& [option, value] : optionsOf(game, item)) out.u8(option).s32(value);
  player.session.send(out);
}

const InGameHandlers rows{{Cmd::ViewPlayer, onLook}, {Cmd::ViewedItem, onItem}};

}  // namespace
}  // namespace practice
