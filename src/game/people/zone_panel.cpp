// The zones of this map as a grid: how full they are, and changing to another one.
#include <algorithm>

#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/hud/hud_layout.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_input.h"
#include "game/panel/panel_paint.h"
#include "game/panel/panel_state.h"
#include "game/people/zone_list.h"
#include "map/TileMap.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/direction_keys.h"
#include "world/SmallImage.h"

namespace {
using namespace GameScr;
constexpr int columns = 6, postIcon = 154;
constexpr int busy = 15, crowded = 20;  // players

int visibleRows() { return std::clamp((getPopupHeight() - 60) / cellSize, 1, 5); }

void placeGrid() {
  const int rows = std::max(visibleRows(), (getZones().size() + columns - 1) / columns);
  getPanelScroll().setStyle(rows, cellSize, getPopupContentX(), getPopupContentY(), columns * cellSize + 2,
                            visibleRows() * cellSize + 2, true, columns);
}

// ---- Painting
void paintZone(mGraphics& g, int zone, const Area& cell) {
  const int players = getZones()[zone].players, middle = cell.x + cell.w / 2;
  SmallImage::drawSmallImage(g, postIcon, middle, cell.y + cell.h / 2, 0, mGraphics::CENTER);
  const auto& font = players >= crowded ? mFont::style1 : players >= busy ? mFont::style4 : mFont::style7;
  font->drawString(g, text(zone), middle, cell.y + cell.h / 2 - 8, mFont::CENTER);
}

void paintGrid(mGraphics& g) {
  auto& scroll = getPanelScroll();
  ClipScope inside(g, scroll.viewX, scroll.viewY, scroll.viewW, scroll.viewH);
  for (int i = 0; i < scroll.itemCount * columns; i++) {
    const Area cell{scroll.viewX + i % columns * cellSize, scroll.viewY + i / columns * cellSize - scroll.offsetY,
                    cellSize, cellSize};
    if (cell.y + cell.h < scroll.viewY || cell.y > scroll.viewY + scroll.viewH) continue;
    g.setColor(Paint::cellBorder);
    g.drawRect(cell.x, cell.y, cell.w, cell.h);
    if (i < getZones().size()) paintZone(g, i, cell);
    if (i != getItemSelect()) continue;
    g.setColor(Paint::lightColor);
    g.drawRect(cell.x + 1, cell.y + 1, cell.w - 2, cell.h - 2);
  }
}

void paint(mGraphics& g) {
  const int middle = getPopupX() + getPopupWidth() / 2, bottom = getPopupY() + getPopupHeight();
  paintTitledPanelFrame(g, mResources::zone, false);
  placeGrid();
  paintGrid(g);
  mFont::style11->drawString(g, TileMap::getMapName(), middle, bottom - 27, mFont::CENTER);
  const int zone = getItemSelect();
  if (zone < 0 || zone >= getZones().size()) return;
  const auto& [players, parties] = getZones()[zone];
  mFont::style10->drawString(g, text(mResources::population, ": ", players, ", ", mResources::party, ": ", parties),
                             middle, bottom - 15, mFont::CENTER);
}

// ---- Choosing
int neighbour(int zone) {
  const int count = getZones().size();
  if (keys::takeLeft()) return zone > 0 ? zone - 1 : count - 1;
  if (keys::takeRight()) return zone + 1 < count ? zone + 1 : 0;
  if (keys::takeDown()) return zone + columns < count ? zone + columns : zone;
  if (keys::takeUp()) return zone >= columns ? zone - columns : zone;
  return zone;
}

bool handle() {
  auto& scroll = getPanelScroll();
  if (const int next = neighbour(getItemSelect()); next != getItemSelect()) {
    setItemSelect(next);
    scroll.moveTo(next / columns * cellSize);
  }
  const auto touch = scroll.updateKey();
  if (!touch.isFinish || touch.selected < 0 || touch.selected >= getZones().size()) return true;
  setItemSelect(touch.selected);
  Sound::click();
  return true;
}

const PanelInput input{{PanelInput::Last, "zones", getIsZonePanel, handle}};
const PanelPaint painting{{"zones", getIsZonePanel, paint}};
}  // namespace

void GameScr::goToSelectedZone() {
  const int zone = getItemSelect();
  if (!getIsZonePanel() || zone < 0 || zone >= getZones().size()) return;
  if (zone == TileMap::getZoneId()) return InfoMe::showSystemMessage(mResources::alreadyInZone);
  Service::GetCurrent()->changeZone(zone, getZoneScroll());
}
