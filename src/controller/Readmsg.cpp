/*
 * Reads one message whose first byte chooses what the rest holds: 0 for a beast's items, 1 for the
 * beast, 2 for a countdown. The first two start with a character id and store their result in that
 * character, while a countdown goes into the list of GameScr. The readers share one stream, so
 * each must take its fields in exactly this order.
 */
#include "controller/Readmsg.h"

#include "base/guard.h"
#include "net/Message.h"
#include "panel/GameScr.h"
#include "world/TimecountDown.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/monsters/Mob.h"
#include "world/readers.h"

namespace {
constexpr int beastSlots = 5;
constexpr int beastHeight = 40;

Ref<Item> readBeastItem(myReader& in, int slot) {
  auto item = readSlot(in, Item::BEAST, slot);
  if (!item) return nullptr;
  item->upgrade = in.readByte();
  item->expires = in.readLong();
  item->tier = in.readByte();
  item->options = readItemOptions(in);
  // Checked only after all fields are read, so that the next slot starts at the right byte even if
  // this item is dropped.
  return item->template_ ? item : Ref<Item>();
}

void readBeastItems(myReader& in) {
  auto c = findOwnOrPlayer(in.readInt());
  if (!c) return;
  c->beastSlots = Array<Ref<Item>>(beastSlots);
  for (int i = 0; i < beastSlots; i++) c->beastSlots[i] = readBeastItem(in, i);
}

void readBeast(myReader& in) {
  auto c = findOwnOrPlayer(in.readInt());
  if (!c) return;
  const int templateId = in.readShort();
  // Zero or less takes the beast away, and no boss byte is read then.
  if (templateId <= 0) {
    c->beast = nullptr;
    return;
  }
  const bool isBoss = in.readByte() != 0;
  // Replaces any earlier beast. With its owner at y = 300, it starts at y = 260.
  c->beast = make<Mob>(MobStart{.templateId = templateId,
                                .hpColorKind = 1,
                                .x = c->getX(),
                                .y = c->getY() - beastHeight,
                                .status = Mob::RESTING,
                                .isBoss = isBoss});
  c->beast->status = Mob::MOVING;
}

void readCountdown(myReader& in) {
  const int id = in.readShort();
  const auto text = in.readUTF();
  const int seconds = in.readInt();
  // A negative time changes nothing, even if a line with this id exists.
  if (seconds < 0) return;
  const int iconId = in.readShort(), mode = in.readByte();

  auto& list = GameScr::getTimeCountdowns();
  auto it = std::find_if(list.begin(), list.end(), [&](auto& t) { return t->id == id; });
  auto line = it == list.end() ? make<TimecountDown>(id, iconId, seconds, text, mode) : *it;
  // A known id keeps its place in the list and is updated below, so an id isn't added twice.
  if (it == list.end()) list.addElement(line);
  line->text = text;
  line->iconId = iconId;
  line->setSeconds(seconds);
  line->finished = mode == TimecountDown::FINISH;
}
}  // namespace

void Readmsg::onMessage(Message& m) {
  guard("companion message", [&] {
    auto& in = m.reader();
    switch (in.readByte()) {
      case 0: return readBeastItems(in);
      case 1: return readBeast(in);
      case 2: return readCountdown(in);
      default: return;
    }
  });
}
