// The panel for changing the zone: a grid that shows how full each zone is.
#include <algorithm>

#include "base/text.h"
#include "game/people/zone_list.h"
#include "game/workshop/staging.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "world/SmallImage.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
constexpr int columns = 6, postIcon = 154;
constexpr int busy = 15, crowded = 20;  // number of players from which a zone is shown in another colour

// Sixty pixels of the popup's height are kept free for what surrounds the grid, such as the two
// lines of text at the bottom. A height of 200 leaves 140, so cells of 28 pixels would give five
// rows. The clamp keeps one row even in a very low popup.
int visibleRows() { return std::clamp((getPopupHeight() - 60) / cellSize, 1, 5); }

// Painting, input and choosing go through here, so the list's area and number of cells follow the
// popup and the zones as last received. A new list can replace the old one while the panel is
// open.
panel::RowList& placedZones() {
  panel::rows().place({getPopupContentX(), getPopupContentY(), columns * cellSize + 2, visibleRows() * cellSize + 2},
                      getZones().size(), cellSize, columns);
  return panel::rows();
}

// ---- Painting
void paintZone(mGraphics& g, int zone, const Area& cell) {
  const int players = getZones()[zone].players, middle = cell.x + cell.w / 2;
  SmallImage::drawSmallImage(g, postIcon, middle, cell.y + cell.h / 2, 0, mGraphics::CENTER);
  // The higher limit is tested first: 20 players give style1, 15 to 19 give style4, and 14 or
  // fewer give style7.
  const auto& font = players >= crowded ? mFont::style1 : players >= busy ? mFont::style4 : mFont::style7;
  font->drawString(g, text(zone), middle, cell.y + cell.h / 2 - 8, mFont::CENTER);
}

void paintGrid(mGraphics& g) {
  auto& zones = placedZones();
  g.setColor(Paint::cellBorder);
  // Outlines the cells after the last zone, so that the grid looks complete. With 12 zones and
  // five rows these are cells 12 to 29; with 30 zones or more there are none.
  for (int i = zones.count(); i < visibleRows() * columns; i++) {
    const auto empty = zones.row(i);
    g.drawRect(empty.x, empty.y, cellSize, cellSize);
  }
  zones.paint(g, [&](int i, const Area& place) {
    const Area cell{place.x, place.y, cellSize, cellSize};
    g.setColor(Paint::cellBorder);
    g.drawRect(cell.x, cell.y, cell.w, cell.h);
    paintZone(g, i, cell);
    if (i != zones.selected()) return;
    g.setColor(Paint::lightColor);
    g.drawRect(cell.x + 1, cell.y + 1, cell.w - 2, cell.h - 2);
  });
}

void paint(mGraphics& g) {
  const int middle = getPopupX() + getPopupWidth() / 2, bottom = getPopupY() + getPopupHeight();
  paintTitledPanelFrame(g, mResources::zone, false);
  paintGrid(g);
  mFont::style11->drawString(g, TileMap::getMapName(), middle, bottom - 27, mFont::CENTER);
  // Read after paintGrid(), which has placed the list. A negative number means that no zone is
  // selected, and then the line with the population is left out.
  const int zone = panel::rows().selected();
  if (zone < 0) return;
  const auto& [players, parties] = getZones()[zone];
  mFont::style10->drawString(g, text(mResources::population, ": ", players, ", ", mResources::party, ": ", parties),
                             middle, bottom - 15, mFont::CENTER);
}

// ---- Choosing
void handle() { placedZones().choose(); }

const Panel zones{{.tag = "zones", .width = 175, .height = 200, .isOfPlace = true, .paint = paint, .handle = handle}};
}  // namespace

bool GameScr::getIsZonePanel() { return zones.isOpen(); }
void GameScr::openZonePanel() {
  zones.open();
  // The selection starts on the character's own zone, so confirming without choosing only shows a
  // message and sends nothing.
  panel::rows().select(TileMap::getZoneId());
  const auto screen = instance();
  screen->left = make<Command>(mResources::select, goToSelectedZone);
  screen->center = make<Command>("", goToSelectedZone);
}

void GameScr::goToSelectedZone() {
  const int zone = placedZones().selected();
  // Other code can call this function too, so an open panel isn't certain here.
  if (!getIsZonePanel() || zone < 0) return;
  if (zone == TileMap::getZoneId()) return InfoMe::showSystemMessage(mResources::alreadyInZone);
  const auto scroll = getZoneScroll();
  // The scroll was noted when the list was requested and may have left the bag since.
  if (scroll && !checkInBag(scroll)) return;
  // Comes after the checks that can refuse, because a wait begun and then given up would have no
  // request behind it.
  if (!awaited::tryBegin(awaited::Place)) return;
  onZoneChosen(zone);
  // The index is read only now, when the request is sent; -1 means that no scroll is used.
  Service::GetCurrent()->changeZone(zone, scroll ? scroll->index : -1);
}
