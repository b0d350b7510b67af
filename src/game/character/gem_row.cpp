/*
 * Finds the gems of a piece of equipment in its option list, where the option of a socket is
 * followed by the options of its gem. For each gem it builds an item, so that cells and details
 * can show it like other items. Painting and tapping both use gemsIn for the gems and socketArea
 * for the places. The gem items are made anew at each call.
 */
#include "game/character/gem_row.h"

#include "panel/items/item_cells.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mGraphics.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
// Options 109 to 112 stand for sockets 0 to 3.
constexpr int firstSocket = 109, gemOptions = 2, gap = 5;
constexpr int detailsLeft = 173, rowTop = 180;

bool isSocket(int option) { return option >= firstSocket && option < firstSocket + gemSockets; }

Area socketArea(int index) {
  // Four cells and three gaps, centered in the room to the right of detailsLeft.
  const int width = gemSockets * cellSize + (gemSockets - 1) * gap, room = getPopupWidth() - detailsLeft;
  return {getPopupX() + detailsLeft + (room - width) / 2 + index * (cellSize + gap), getPopupY() + rowTop, cellSize,
          cellSize};
}

// Reads the gem in a socket from the options of an item. The socket's option tells which gem it is; up to two options
// after it belong to the gem.
Ref<Item> readGem(const MyVector<ItemOption>& options, int at) {
  const auto socket = options.elementAt(at);
  auto gem = make<Item>();
  // The kind of gem follows from the socket: option 110 is socket 1 and gives the template
  // firstGem + 1.
  gem->template_ = ItemTemplates::getTemplate(ItemId::firstGem + socket->template_->id - firstSocket);
  gem->upgrade = socket->value;
  gem->options = make<MyVector<ItemOption>>();
  gem->expires = -1;
  // The options were just taken from the equipment, so the details count as loaded.
  gem->isLock = gem->detailsLoaded = true;
  for (int i = at + 1; i <= at + gemOptions && i < options.size(); i++) {
    const auto option = options.elementAt(i);
    // The next socket option begins another gem. Without this stop, a gem with fewer than two
    // options would take over its neighbour's.
    if (!option || !option->template_ || isSocket(option->template_->id)) break;
    gem->options->addElement(option);
  }
  // A gem without a known template counts as an empty socket.
  return gem->template_ ? gem : nullptr;
}
}  // namespace

Array<Ref<Item>> gemsIn(const Item& equipment) {
  Array<Ref<Item>> gems(gemSockets);
  for (int i = 0; equipment.options && i < equipment.options->size(); i++) {
    const auto option = equipment.options->elementAt(i);
    // If a socket's option occurs twice, the later one wins.
    if (option && option->template_ && isSocket(option->template_->id))
      gems[option->template_->id - firstSocket] = readGem(*equipment.options, i);
  }
  return gems;
}

void paintGemRow(mGraphics& g, const Ref<Item>& equipment) {
  if (socketArea(0).y + cellSize > getPopupY() + getPopupHeight()) return;  // a low panel has no room for the row
  // Without equipment, the list holds four nulls, and the row is painted with empty sockets.
  const auto gems = equipment ? gemsIn(*equipment) : Array<Ref<Item>>(gemSockets);
  for (int i = 0; i < gemSockets; i++) {
    const auto place = socketArea(i);
    g.setColor(gems[i] ? Paint::frameColor : Paint::listBackColor);
    g.fillRect(place.x, place.y, place.w, place.h);
    if (gems[i]) paintItemCell(g, gems[i], place.x, place.y);
    g.setColor(Paint::cellBorder);
    g.drawRect(place.x, place.y, place.w, place.h);
  }
}

// A tap on an empty socket also gives null, so the caller can't tell it from no tap.
Ref<Item> tappedGem(const Ref<Item>& equipment) {
  if (!equipment) return nullptr;
  for (int i = 0; i < gemSockets; i++)
    if (socketArea(i).isTapped()) return gemsIn(*equipment)[i];
  return nullptr;
}
