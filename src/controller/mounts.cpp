/*
 * Reads the server's message about a character's mount, keeps the result for the current tab and
 * puts it on the characters it belongs to. onMount reads the owner's id, the parts in slot order
 * and a costume if one follows, and stores them even if the owner can't be found. It then calls
 * putOn for the rider and for the viewed character. Code that meets the owner later can do the
 * same with lastSeenMount and putOn.
 */
#include "controller/mounts.h"

#include "game/character/char_panel.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "world/actors.h"
#include "world/characters/char_look.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
struct State {
  SeenMount last;
};

Ref<Item> readPart(myReader& in, int slot) {
  auto item = readSlot(in, Item::MOUNT, slot);
  if (!item) return nullptr;
  item->upgrade = in.readByte();
  item->expires = in.readLong();
  if (item->expires == 0) item->expires = -1;
  item->tier = in.readByte();
  item->isLock = item->detailsLoaded = true;
  item->options = readItemOptions(in);
  // The template is checked only after all fields are read, because an earlier return would shift
  // the parts that follow.
  return item->template_ ? item : Ref<Item>();
}

void onMount(Message& m) {
  SeenMount mount;
  mount.charId = m.reader().readInt();
  for (int i = 0; i < mount.items.size(); i++) mount.items[i] = readPart(m.reader(), i);
  if (m.reader().available() >= 2) mount.costume = m.reader().readShort();
  tab<State>().last = mount;
  const auto rider = findOwnOrPlayer(mount.charId), viewed = GameScr::getViewedChar();
  if (rider) putOn(mount, *rider);
  // The viewed character may be another object with the same id, so it needs the mount too.
  if (viewed && viewed != rider && viewed->charId == mount.charId) putOn(mount, *viewed);
}

const Incoming rows({{Cmd::Mount, onMount}});
}  // namespace

const SeenMount& lastSeenMount() { return tab<State>().last; }

void putOn(const SeenMount& mount, Char& c) {
  c.mountSlots = mount.items;
  const int kind = mountTemplate(c);
  c.isRidingA = kind == mountA1 || kind == mountA2;
  c.isRidingB = kind == mountB1 || kind == mountB2;
  // At most one of the three flags is set: a kind other than -1 that matches none of the four
  // templates is drawn from frames.
  c.isRidingFramed = kind != -1 && !c.isRidingA && !c.isRidingB;
  if (mount.costume >= 0) c.costumes[Char::COSTUME_MOUNT].id = mount.costume;
  if (c.isRidingFramed) c.loadMountFrames();
}
