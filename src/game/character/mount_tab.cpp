// The mount and what it wears: four cells around its picture, and how it is doing.
#include <algorithm>
#include <array>

#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/GameScr.h"
#include "game/actions.h"
#include "game/area.h"
#include "game/character/char_panel.h"
#include "game/hud_layout.h"
#include "game/item_cells.h"
#include "game/item_info.h"
#include "game/panel_frame.h"
#include "game/panel_state.h"
#include "net/Service.h"
#include "platform/SmallImage.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "world/BodyPainter.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemOption.h"
#include "world/ItemTemplate.h"

namespace {
using namespace GameScr;
constexpr int slots = 5, mountSlot = 4, narrowScreen = 320, lowPanel = 200;
constexpr int viewAction = 1515, takeOffAction = 1516;
constexpr int lineColor = 0xBB6611, cellColor = 0x001919;
constexpr int experienceOption = 65, vitalityOption = 66, fullBar = 1000;
constexpr int starIcon = 628;
constexpr std::array cellNames{19, 16, 17, 18}, machineCellNames{22, 20, 21, 23};  // in slotNames

Ref<Item> itemIn(int slot) {
  const auto& items = getViewedChar()->mountSlots;
  return slot >= 0 && slot < items.size() ? items[slot] : nullptr;
}

// On a low screen they stand in one row.
bool isLow() { return getPopupHeight() < lowPanel; }
Area slotArea(int slot) {
  const int x = getPopupX() + 5, y = getPopupY() + 35;
  if (isLow()) return {x + slot * (cellSize + 2), y, cellSize, cellSize};
  if (slot == mountSlot) return {x + cellSize + 12, y + 30, 84, 75};
  return {x + (slot < 2 ? 5 : 131), y + (slot % 2 == 0 ? 35 : 70), cellSize, cellSize};
}

int optionOf(const Ref<Item>& item, int id) {
  if (!item || !item->options) return 0;
  for (auto& option : *item->options)
    if (option && option->template_ && option->template_->id == id) return option->value;
  return 0;
}

// ---- Painting
void paintName(mGraphics& g, const Item& mount) {
  if (isLow()) return;
  const int middle = getPopupX() + 90, y = getPopupY() + 37;
  mFont::style7->drawString(g, mount.template_->name, middle, y, mFont::CENTER);
  for (int k = 0; k <= mount.tier; k++)
    SmallImage::drawSmallImage(g, starIcon, middle - 6 * mount.tier + 12 * k, y + 18, 0,
                               mGraphics::HCENTER | mGraphics::VCENTER);
}

void paintMount(mGraphics& g, Char& c, const Item& mount, const Area& place) {
  const int x = place.x + place.w / 2, y = place.y + place.h / 2;
  if (c.costumes[Char::COSTUME_MOUNT].id >= 0 && !isLow()) return c.paintEffectMountPreview(g, x, y + 15);

  const int icon = c.isOnMountB() ? parkedMountIcon(c) : mount.template_->iconId;
  SmallImage::drawSmallImage(g, icon, x, y, 0, mGraphics::HCENTER | mGraphics::VCENTER);
}

void paintCell(mGraphics& g, int slot) {
  const auto place = slotArea(slot);
  const auto item = itemIn(slot);
  g.setColor(cellColor);
  g.fillRect(place.x, place.y, place.w, place.h);
  if (item && slot == mountSlot) {
    paintMount(g, *getViewedChar(), *item, place);
  } else if (item) {
    paintItemCell(g, item, place.x, place.y);
  } else if (slot != mountSlot && !isLow()) {
    const auto& names = getViewedChar()->isOnMountB() ? machineCellNames : cellNames;
    int y = place.y + 3;
    for (auto& line : mResources::slotNames[names[std::size_t(slot)]]) {
      mFont::style12->drawString(g, line, place.x + place.w / 2, y, mFont::CENTER);
      y += 10;
    }
  }
  g.setColor(getPanelFocus() > 0 && slot == getItemSelect() ? Paint::lightColor : lineColor);
  g.drawRect(place.x, place.y, place.w, place.h);
}

void paintBar(mGraphics& g, const std::string& name, int value, int color, int x, int y) {
  constexpr int width = 85, height = 14;
  mFont::style7->drawString(g, text(name, ":"), x, y, mFont::LEFT);
  g.setColor(cellColor);
  g.fillRect(x + 70, y, width, height);
  g.setColor(color);
  g.fillRect(x + 70, y, std::clamp(value, 0, fullBar) * width / fullBar, height);
  mFont::style10->drawString(g, text(value, "/", fullBar), x + 70 + width / 2, y + 2, mFont::CENTER);
}

void paintState(mGraphics& g, const Ref<Item>& mount) {
  if (isLow()) return;
  const bool isMachine = getViewedChar()->isOnMountB();
  const int x = getPopupX() + 10, y = getPopupY() + 147;
  mFont::style7->drawString(g, text(mResources::levelCaption, ": ", mount ? mount->upgrade + 1 : 0), x, y, mFont::LEFT);
  paintBar(g, isMachine ? mResources::engine : mResources::experience, optionOf(mount, experienceOption), 0x05AD0D, x,
           y + 15);
  paintBar(g, isMachine ? mResources::fuel : mResources::vitality, optionOf(mount, vitalityOption), 0xFF0000, x,
           y + 32);
}

void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  paintPanelTitle(g, mResources::characterTabs[CharTab::Mount], true);
  const auto mount = itemIn(mountSlot);
  if (mount) paintName(g, *mount);
  for (int slot = 0; slot < slots; slot++) paintCell(g, slot);
  paintState(g, mount);
  paintItemInfo(g);
}

// ---- Choosing
void updateKeys() {
  const auto item = getPanelFocus() > 0 ? itemIn(getItemSelect()) : nullptr;
  if (!item) return setIsItemInfoOpen(false);
  const auto screen = instance();
  if (isOwnCharShown()) screen->left = make<Command>(mResources::putBack, takeOffAction, item);
  if (GameCanvas::width >= narrowScreen) showItemInfo(item);
  else screen->center = make<Command>(mResources::view, viewAction, item);
}

void handle() {
  moveCharCell(slots, 1);
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  for (int slot = 0; slot < slots; slot++) {
    if (!slotArea(slot).isTapped()) continue;
    selectCharCell(slot);
    GameCanvas::clearPointer();
    return Sound::playSound(1, 0.5f);
  }
}

void takeOff(const Value& param) {
  const auto item = param.object<Item>();
  const auto& worn = Char::ownChar()->mountSlots;
  const auto place = std::ranges::find(worn, item);
  if (!item || place == worn.end()) return;
  if (Char::countFreeBagSlots() == 0) return InfoMe::showSystemMessage(mResources::bagFull);
  Service::GetCurrent()->itemMonToBag(int(place - worn.begin()));
}

const Actions actions{{viewAction, [](auto& item) { showItemInfo(item.template object<Item>()); }},
                      {takeOffAction, takeOff}};
const CharTab rows{{CharTab::Mount, paint, updateKeys, handle}};
}  // namespace
