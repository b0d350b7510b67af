// The tab with the equipment of a character. Ten slots are beside the character's figure, and six below it.
// There is a page for each of the two sets. On the first page, the number of a slot is also the type of its item.
#include <algorithm>

#include "game/character/char_panel.h"
#include "game/character/gem_row.h"
#include "panel/GameScr.h"
#include "panel/items/item_cells.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/characters/char_look.h"
#include "world/characters/standing_figure.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
// pageKey and updateKeys put these three into commands further up than their definitions, so they
// are declared here.
void openMenu(const Value& item);
void takeOff(const Value& param);
void turnPage(const Value&);
// The ten side slots and one lower row of six columns add up to the 16 slots of a page. Eight low
// columns divide the same 16 into exactly two rows.
constexpr int pageSlots = 16, sideSlots = 10, columns = 6, lowColumns = 8;
constexpr int titleHeight = 32;

// An index into the whole body list, not into the shown page, so the figure wears the mask of the
// first set on both pages.
constexpr int maskSlot = 11;

// The references are weak, so this state keeps neither a character nor an item alive after the
// game has dropped it.
struct State {
  Weak<Char> wearer;
  int firstSlot = 0;     // of the shown page
  Weak<Item> described;  // the item whose details were opened; the box may show one of its gems now
};
// The first slot of the shown page. When the panel shows another character, it starts at the first page again.
int& firstSlot() {
  // Replacing the whole state also forgets the described item, which belonged to the character
  // shown before.
  auto& s = tab<State>();
  if (s.wearer.get() != getViewedChar()) s = {.wearer = getViewedChar()};
  return s.firstSlot;
}

// Gives null for an empty slot, for -1 (nothing selected) and for a slot beyond the end of the
// body list, which can be shorter than the page. On the second page, slot 3 reads body[19].
Ref<Item> wornAt(int slot) {
  const auto& worn = getViewedChar()->body;
  const int index = slot + firstSlot();
  return slot >= 0 && slot < pageSlots && index < worn.size() ? worn[index] : nullptr;
}

// True if there is no room for six rows. The slots are then in two long rows, with the figure at their end.
bool isLow() { return getPopupHeight() < titleHeight + columns * cellSize; }

// In the tall layout, even side slots are in column 0 and odd ones in column 5, and the lower row
// is row 5. Slot 7 is thus at column 5, row 3, and slot 12 at column 2, row 5. In the low layout,
// slot 10 is at column 2, row 1.
Area slotArea(int slot) {
  const int left = getPopupX() + 3, top = getPopupY() + titleHeight;
  if (isLow()) return {left + slot % lowColumns * cellSize, top + slot / lowColumns * cellSize, cellSize, cellSize};
  const bool isSide = slot < sideSlots;
  const int column = isSide ? slot % 2 * (columns - 1) : slot - sideSlots, row = isSide ? slot / 2 : sideSlots / 2;
  return {left + column * cellSize, top + row * cellSize, cellSize, cellSize};
}

// ---- Painting
void paintSlot(mGraphics& g, int slot) {
  const auto place = slotArea(slot);
  const auto item = wornAt(slot);
  if (item) {
    paintItemCell(g, item, place.x, place.y, 0, 1);
  } else {
    g.setColor(Paint::listBackColor);
    g.fillRect(place.x + 1, place.y + 1, place.w - 2, place.h - 2);
    // Slot names are left out on the second page and in the low layout.
    if (firstSlot() == 0 && !isLow()) paintSlotName(g, slot, place);
  }
  g.setColor(Paint::cellBorder);
  g.drawRect(place.x, place.y, place.w, place.h);
}

void paintSelection(mGraphics& g) {
  // Without the focus or with selection -1 there is no cell to mark.
  if (getPanelFocus() == 0 || getItemSelect() < 0) return;
  const auto place = slotArea(getItemSelect());
  g.setColor(Paint::lightColor);
  g.drawRect(place.x, place.y, place.w, place.h);
  paintSelectCursor(g, place.x, place.y);
}

// Paints nothing if there are no wing frames. The remainder keeps the index inside the list: with
// 4 frames, a wingFrame of 6 paints frame 2.
void paintWings(mGraphics& g, const Char& c, int x, int feetY) {
  if (const auto* frames = wingFrames(c))
    SmallImage::drawSmallImage(g, (*frames)[std::size_t(c.wingFrame) % frames->size()], x - 7, feetY - 18, 0,
                               mGraphics::TOP_CENTER);
}

// Paints a part of the flames at the feet. icon: 0 to 3 are the phases of a flame; 4 is a part that doesn't change.
void paintFlame(mGraphics& g, const Char& c, int x, int feetY, int icon) {
  // A negative result means that the character has no flames.
  if (const int first = footAura(c); first >= 0)
    SmallImage::drawSmallImage(g, first + icon, x, feetY - 2, 0, mGraphics::BOTTOM_CENTER);
}

// Paints from back to front, so the order of the calls decides what covers what: rear parts of
// costumes or wings, one flame, the figure, the costume parts on it, the other flames, and the
// front parts last.
void paintFigure(mGraphics& g, Char& c, int x, int feetY) {
  // Each phase lasts 3 ticks, so the flame repeats after 12.
  const int flame = GameCanvas::gameTick / 3 % 4;
  const auto wears = [&](Char::CostumeSlot slot) { return bool(shownCostume(c, slot)); };
  // Frame 0 is shown for 5 of every 15 ticks, frame 1 for the other 10.
  const int frame = GameCanvas::gameTick % 15 > 4;
  const auto mask = c.body.size() > maskSlot ? c.body[maskSlot] : nullptr;
  StandingFigure figure{c.headPart, c.bodyPart, c.legPart, c.weaponPart, c.gender};
  if (mask && mask->template_->partId >= 0) figure.head = mask->template_->partId;
  // A part of -1 is left out of the figure, because the costume's own part is painted in its place
  // below. The head stays, and a head costume is painted over it.
  if (wears(Char::COSTUME_WEAPON)) figure.weapon = -1;
  if (wears(Char::COSTUME_LEGS)) figure.leg = -1;
  if (wears(Char::COSTUME_BODY)) figure.body = -1;
  if (wears(Char::COSTUME_WEAPON)) c.paintCostumeWeaponPreviewRear(g, x, feetY, frame);
  if (wears(Char::COSTUME_BACK)) c.paintCostumeBackPreviewRear(g, x, feetY, frame);
  else paintWings(g, c, x, feetY);
  paintFlame(g, c, x + 7, feetY, flame);
  figure.paint(g, x, feetY);
  if (wears(Char::COSTUME_LEGS)) c.paintCostumeLegPreview(g, x, feetY, frame);
  if (wears(Char::COSTUME_BODY)) c.paintCostumeBodyPreview(g, x, feetY, frame);
  if (wears(Char::COSTUME_HEAD)) c.paintCostumeHeadPreview(g, x, feetY, frame);
  paintFlame(g, c, x - 7, feetY, flame);
  paintFlame(g, c, x + 9, feetY, 4);
  if (wears(Char::COSTUME_BACK)) c.paintCostumeBackPreviewFront(g, x, feetY, frame);
  if (wears(Char::COSTUME_WEAPON)) c.paintCostumeWeaponPreviewFront(g, x, feetY, frame);
}

void paint(mGraphics& g) {
  const auto shown = getViewedChar();
  // An empty body list means that there is no equipment to show yet, not even empty slots.
  if (shown->body.empty()) return paintPanelWait(g);
  for (int slot = 0; slot < pageSlots; slot++) paintSlot(g, slot);
  // The figure is placed relative to a slot: in the low layout to the right of the last one, but
  // at least 16 pixels from the panel's edge; otherwise above the middle of the lower row, with
  // the feet one and a half cells over it.
  const auto place = isLow() ? slotArea(pageSlots - 1) : slotArea(sideSlots);
  const int right = getPopupX() + getPopupWidth() - 16;
  if (isLow()) paintFigure(g, *shown, std::min(place.x + 5 * cellSize / 2, right), place.y + place.h);
  else paintFigure(g, *shown, place.x + columns * cellSize / 2, place.y - 3 * cellSize / 2);
  paintSelection(g);
  paintItemInfo(g);
  paintGemRow(g, getPanelFocus() > 0 ? wornAt(getItemSelect()) : nullptr);
}

// ---- Choosing
Ref<Command> pageKey() {
  // A second page exists only if the body list has more than 16 slots. The command is named after
  // the set that it leads to, not the one shown.
  if (getViewedChar()->body.size() <= pageSlots) return nullptr;
  return make<Command>(firstSlot() > 0 ? mResources::equipmentSet1 : mResources::equipmentSet2, turnPage);
}

// The left key turns the page unless an item of the player's own character is selected. Then it
// opens a menu, which offers the page too, and the center key takes the item off.
void updateKeys() {
  const auto screen = instance();
  const auto item = getPanelFocus() > 0 ? wornAt(getItemSelect()) : nullptr;
  screen->left = pageKey();
  if (!item) return setIsItemInfoOpen(false);
  if (isOwnCharShown()) screen->left = make<Command>(mResources::select, openMenu, item);
  if (isOwnCharShown()) screen->center = make<Command>(mResources::putBack, takeOff, item);
  auto& described = tab<State>().described;
  // If the box was opened for this item, it is left as it is. Calling showItemInfo again would
  // replace a gem that the player has tapped with the equipment.
  if (getIsItemInfoOpen() && described.get() == item) return askForDetails(*getShownItem());
  showItemInfo(item);
  described = item;
}

// The slot that the pressed direction key leads to. The figure between the columns is skipped.
int neighbour(int slot) {
  // The low layout is a plain grid: left and right move by 1, up and down by 8. Up from slot 3
  // gives -5, which becomes -1 and so leaves the cells.
  if (isLow()) {
    const int step = keys::takeRight() - keys::takeLeft() + lowColumns * (keys::takeDown() - keys::takeUp());
    return std::clamp(slot + step, -1, pageSlots - 1);
  }
  // Slot 8, the left one of the last side row. Down leads from 8 to 10 and from 9 to 15, the two
  // ends of the lower row. Up leads from 10, 11 and 12 to 8, and from 13, 14 and 15 to 9.
  const int lastRow = sideSlots - 2;
  const bool isBelow = slot >= sideSlots;
  if (keys::takeLeft()) return std::max(slot - 1, 0);
  if (keys::takeRight()) return std::min(slot + 1, pageSlots - 1);
  if (keys::takeUp()) return !isBelow ? std::max(slot - 2, -1) : lastRow + (slot - sideSlots >= columns / 2);
  if (keys::takeDown() && !isBelow) return slot < lastRow ? slot + 2 : slot == lastRow ? sideSlots : pageSlots - 1;
  return slot;
}

// The first input that applies ends the call: a direction key that changes the slot, then a tap on
// a gem, then a tap on a slot. Details that are open can scroll before the slots are tested.
void handle() {
  const int selected = getItemSelect();
  if (getPanelFocus() > 0)
    if (const int next = neighbour(selected); next != selected) return selectCharCell(next);
  if (const auto gem = tappedGem(wornAt(selected))) {
    GameCanvas::clearPointer();
    Sound::click();
    return showItemInfo(gem);
  }
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  for (int slot = 0; slot < pageSlots; slot++) {
    if (!slotArea(slot).isTapped()) continue;
    selectCharCell(slot);
    GameCanvas::clearPointer();
    return Sound::click();
  }
}

void openMenu(const Value& item) {
  GameCanvas::showMenu({make<Command>(mResources::moveToBag, takeOff, item), pageKey()});
}

// Looks the item up again, because the equipment may have changed since the command was made. The
// test for null matters, since a null item would match the first empty slot. This only sends the
// request; itemBodyToBag moves the item when the server answers.
void takeOff(const Value& param) {
  const auto item = param.object<Item>();
  const auto& worn = Char::ownChar()->body;
  const auto place = std::ranges::find(worn, item);
  if (!item || place == worn.end()) return;
  Service::GetCurrent()->itemBodyToBag(int(place - worn.begin()));
}

// Switches between first slot 0 and 16. The selection is cleared, because the same cell now stands
// for another slot.
void turnPage(const Value&) {
  firstSlot() = firstSlot() > 0 ? 0 : pageSlots;
  selectCharCell(-1);
}

const CharTab rows{{CharTab::Equipment, paint, updateKeys, handle}};
}  // namespace
