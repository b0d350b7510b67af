/*
 * Paints items into square cells, singly or as a scrolling grid. A grid is painted between
 * startGrid(), which sets up the panel's scroll, the clip and the empty cells, and endGrid(),
 * which adds the cursor and removes the clip. In between, paintGoods() and paintBagGrid() put an
 * item into the cell given by its own index, not by its place in the array. Later layers cover
 * earlier ones, so background, slot image, glow and icon must be painted in this order.
 */
#include "panel/items/item_cells.h"

#include <algorithm>
#include <array>
#include <initializer_list>

#include "base/text.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/hud_images.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
constexpr int iconFrames = 3, ticksPerFrame = 6;
constexpr int unlockedColor = 0x002F33;
constexpr int firstFramedLevel = 4, lastFramedLevel = 16;
constexpr int leastRows = 5;

// Colours of the cells of upgraded items: the background for each level, and the lights that run around the cell
constexpr std::array<int, 18> cellColors{0x000000, 0x000000, 0x000000, 0x000000, 0x0A300A, 0x0A300A,
                                         0x0A300A, 0x0A300A, 0x331200, 0x331200, 0x401500, 0x4D1A00,
                                         0x320033, 0x3C0033, 0x460033, 0x4D0008, 0x66000A, 0x334400};
// A row for each result of glowOf(). Its shades go from the head of a light to the end of its
// tail; glowSizes holds the matching dot sizes, so both need the same length.
constexpr std::array<std::array<int, 6>, 5> glowColors{{{0x0048FF, 0x0041E5, 0x003ACC, 0x0033B3, 0x002B99, 0x002480},
                                                        {0x00B300, 0x009900, 0x008000, 0x006600, 0x004D00, 0x003300},
                                                        {0xFF7F00, 0xE57300, 0xCC6600, 0xB35900, 0x994C00, 0x804000},
                                                        {0xCE00FF, 0xB800E5, 0xA300CC, 0x8F00B3, 0x7A0099, 0x660080},
                                                        {0xFF0019, 0xE50017, 0xCC0014, 0xB30012, 0x99000F, 0x80000D}}};
constexpr std::array<int, 6> glowSizes{2, 1, 1, 1, 1, 1};
// Levels up to 3 give row 0, 4 to 7 row 1, 8 to 11 row 2, 12 to 14 row 3, and higher ones row 4.
constexpr int glowOf(int upgrade) {
  return upgrade < 4 ? 0 : upgrade < 8 ? 1 : upgrade < 12 ? 2 : upgrade < 15 ? 3 : 4;
}

void paintSlot(mGraphics& g, int x, int y) {
  SmallImage::drawSmallImage(g, SmallImage::emptyCell, x + cellSize / 2, y + cellSize / 2, 0, mGraphics::CENTER);
}

void paintIcon(mGraphics& g, Item& item, int x, int y, bool isAnimated) {
  const int middleX = x + cellSize / 2, middleY = y + cellSize / 2, icon = item.template_->iconId;
  if (!isAnimated) return SmallImage::drawSmallImage(g, icon, middleX, middleY, 0, mGraphics::CENTER);
  // The frame moves on only at the first paint of a tick, so that the speed doesn't depend on the
  // paint rate. Three frames of 6 ticks make a cycle of 18 ticks.
  if (GameCanvas::gameTick % ticksPerFrame == 0 && ClientRender::FirstPaintOfTick)
    item.iconFrame = (item.iconFrame + 1) % iconFrames;
  if (item.hasOption155()) g.drawImage(hud::hiddenOptions, middleX, middleY, mGraphics::CENTER);
  SmallImage::drawSmallImageFrame(g, icon, middleX, middleY, 0, mGraphics::CENTER, item.iconFrame);
}

// Cells are numbered row by row from 0: with 6 columns, cell 8 is in column 2 of row 1. Check
// holds() before painting an item, because its index may lie outside the grid.
struct Grid {
  int x, y, columns, rows;
  int cellX(int index) const { return x + index % columns * cellSize; }
  int cellY(int index) const { return y + index / columns * cellSize; }
  bool holds(int index) const { return index >= 0 && index < columns * rows; }
};

// Sets up the scroll and paints the empty cells. Everything painted until endGrid() scrolls with them.
Grid startGrid(mGraphics& g, int rows) {
  const Grid grid{getPopupContentX(), getPopupContentY(), getGridColumns(), rows};
  const int seen = visibleGridRows();
  auto& scroll = getPanelScroll();
  scroll.setStyle(rows, cellSize, grid.x, grid.y, grid.columns * cellSize, seen * cellSize, true, grid.columns);
  scroll.setClipRect(g, grid.x, grid.y, scroll.viewW + 2, scroll.viewH + 2);
  for (int i = 0; i < rows * grid.columns; i++) paintEmptyCell(g, grid.cellX(i), grid.cellY(i));
  return grid;
}

void endGrid(mGraphics& g, const Grid& grid) {
  const int selected = getItemSelect();
  if (getPanelFocus() > 0 && grid.holds(selected)) {
    constexpr int margin = 5;  // the cursor is wider than its cell
    auto& scroll = getPanelScroll();
    GameCanvas::resetTranslateClip(g);
    // The cursor gets its full margin above only while the list is at its top, and below only at
    // its end. Elsewhere it would stick out of the grid beside a cell that is partly scrolled
    // away. At the top of a longer list the clip is viewH + 7 high.
    const int above = scroll.offsetY == 0 ? margin : 0, below = scroll.offsetY >= scroll.maxY ? margin : 2;
    scroll.setClipRect(g, grid.x - margin, grid.y - above, scroll.viewW + 2 * margin, scroll.viewH + below + above);
    g.setColor(Paint::lightColor);
    g.drawRect(grid.cellX(selected), grid.cellY(selected), cellSize, cellSize);
    paintSelectCursor(g, grid.cellX(selected), grid.cellY(selected));
  }
  GameCanvas::resetTranslateClip(g);
}

void paintGoods(mGraphics& g, const Array<Ref<Item>>& goods, bool isAnimated) {
  if (goods.empty()) return paintPanelWait(g);
  const int columns = getGridColumns();
  // Rounds up to whole rows: 13 goods in 6 columns need 3 rows, which leastRows then raises to 5.
  const auto grid = startGrid(g, std::max(leastRows, (goods.size() + columns - 1) / columns));
  for (auto& item : goods) {
    if (!item || !grid.holds(item->index)) continue;
    const int x = grid.cellX(item->index), y = grid.cellY(item->index);
    if (!item->isLock) {
      g.setColor(unlockedColor);
      g.fillRect(x + 1, y + 1, cellSize - 1, cellSize - 1);
      paintSlot(g, x, y);
    }
    paintIcon(g, *item, x, y, isAnimated);
  }
  endGrid(g, grid);
}

// Lights run around the cell of an upgraded item. Returns how many sides each light is behind the first.
std::initializer_list<int> glowStartsOf(int level) {
  // Static, because an initializer_list doesn't own its numbers: those of a local list would be
  // gone after the return. With {0, 2} the second light is two sides behind, on the opposite side
  // of the cell.
  static constexpr std::initializer_list<int> one{0}, two{0, 2}, three{0, 2, 1}, four{0, 2, 1, 3};
  switch (level) {
    case 1: return one;
    case 2:
    case 4:
    case 5:
    case 8:
    case 9:
    case 12: return two;
    case 3:
    case 6:
    case 10:
    case 13:
    case 15: return three;
    default: return four;
  }
}
}  // namespace

namespace GameScr {
void paintEmptyCell(mGraphics& g, int x, int y) {
  paintSlot(g, x, y);
  g.setColor(Paint::cellBorder);
  g.drawRect(x, y, cellSize, cellSize);
}

void paintSelectCursor(mGraphics& g, int x, int y) { g.drawImage(hud::cellCursor, x - 5, y - 5); }

// The lights run clockwise along a square path that starts at its top left corner. p / side
// selects the edge and p % side the distance along it. If side were 26, position 30 would be on
// the right edge, 4 pixels below the top.
void paintItemUpgradeGlow(mGraphics& g, int x, int y, int level) {
  const int side = cellSize - 2, around = 4 * side;
  const auto paintDot = [&](int position, int size) {
    // In C++ the remainder of a negative number is negative, and positions are negative in the
    // first ticks. Adding `around` makes them valid: with a path of 104, -4 becomes 100.
    const int p = ((position % around) + around) % around, along = p % side;
    const std::array<std::array<int, 2>, 4> edges{{{along, 0}, {side, along}, {side - along, side}, {0, side - along}}};
    const auto [dx, dy] = edges[std::size_t(p / side)];
    g.fillRect(x - side / 2 + dx - size / 2, y - side / 2 + dy - size / 2, size, size);
  };
  for (int start : glowStartsOf(level)) {
    // On levels 4 and 8 only the first light has the new colours; the others keep those of the level before.
    const bool isLowerTier = start > 0 && (level == 4 || level == 8);
    const auto& colors = glowColors[std::size_t(glowOf(level) - isLowerTier)];
    for (int k = 0; k < int(colors.size()); k++) {
      g.setColor(colors[std::size_t(k)]);
      // A dot is 4 pixels behind the one before it, so the tail ends 20 pixels behind the head.
      paintDot(GameCanvas::gameTick - start * side - 4 * k, glowSizes[std::size_t(k)]);
    }
  }
}

// The item must not be null. Items of kinds 29 to 33 count as level 0 here, whatever addedLevel
// is, so they get neither a level colour nor a glow.
void paintItemCell(mGraphics& g, const Ref<Item>& item, int x, int y, int addedLevel, int inset) {
  const int level = item->isKind29To33() ? 0 : addedLevel + item->upgrade;
  const bool isFramed = level >= firstFramedLevel;
  const int side = cellSize - 2 * inset - (isFramed ? 1 : 2);
  if (isFramed) g.setColor(cellColors[std::size_t(std::min(level, lastFramedLevel))]);
  else g.setColor(item->isLock ? Paint::listBackColor : unlockedColor);
  g.fillRect(x + inset + 1, y + inset + 1, side, side);
  paintSlot(g, x, y);
  if (level > 0) paintItemUpgradeGlow(g, x + cellSize / 2, y + cellSize / 2, level);
  paintIcon(g, *item, x, y, true);
}

void paintBagGrid(mGraphics& g, const Array<Ref<Item>>& items, Refusal refuse) {
  const int columns = getGridColumns();
  // Null entries count too, so empty slots of the bag keep their cells. An empty array gives a
  // grid without rows.
  const auto grid = startGrid(g, (items.size() + columns - 1) / columns);
  for (auto& item : items) {
    if (!item || !grid.holds(item->index)) continue;
    const int x = grid.cellX(item->index), y = grid.cellY(item->index);
    paintItemCell(g, item, x, y);
    if (item->quantity > 1)
      mFont::style17->drawString(g, text(item->quantity), x + cellSize, y + cellSize - mFont::style17->getHeight(),
                                 mFont::RIGHT);
    // Comes after the icon and the quantity, so that the dark layer dims both.
    if (!refuse || !refuse(item)) continue;
    g.setColorAlpha(Paint::darkColor, 0.7f);
    g.fillRect(x + 1, y + 1, cellSize - 1, cellSize - 1);
  }
  endGrid(g, grid);
}

void paintGoodsTab(mGraphics& g, const Array<std::string>& tabNames, const Array<Ref<Item>>& goods, bool isAnimated) {
  paintTabbedPanelFrame(g, tabNames, true);
  paintGoods(g, goods, isAnimated);
}

void paintBagTab(mGraphics& g, const Array<std::string>& tabNames, Refusal refuse) {
  paintTabbedPanelFrame(g, tabNames, true);
  paintBagGrid(g, Char::ownChar()->bag, refuse);
}
}  // namespace GameScr
