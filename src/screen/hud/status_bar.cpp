/*
 * Works out the places of things along the top of the screen and paints the status bar. The places
 * build on each other: statusBar() starts at topEdge(), topRoom() begins at the right end of the
 * bar, and tickerRoom() and toastRoom() start from topRoom(). A change to the width of the bar
 * therefore moves the others too. The places are computed anew on each call, from the current
 * screen size, picture and state of the grid. paintStatusBar() passes the area of the bar to Bar,
 * which converts grid units to pixels.
 */
#include "screen/hud/status_bar.h"

#include <algorithm>
#include <span>

#include "base/base.h"
#include "map/minimap.h"
#include "panel/Panel.h"
#include "panel/panel_state.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "screen/hud/features.h"
#include "screen/hud/hud.h"
#include "screen/hud/hud_areas.h"
#include "social/messages/layout.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "ui/hud_images.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"

namespace {
constexpr int warningHeight = 15, minimapWidth = 60, minimapHeight = 42;
constexpr int widthWithoutPicture = 137, roomHeight = 62;
constexpr int narrowestTicker = 80, tickerHeight = 20;
constexpr int panelTitleRise = 6;  // how far the title of a panel stands out above the frame
constexpr int widestToast = 200, narrowestToast = 150, toastHeight = InfoMe::rowHeight;
constexpr int expBarHeight = 3, expBarColor = 0x5E7B00, tickColor = 0x6B2000;
constexpr int rimColor = 0x940000;

// The places of bars and texts are given in this grid. It is stretched together with the picture.
constexpr float gridWidth = 284, gridHeight = 91;
// One row of a bar in grid units; the end is exclusive. {13, 120, 271} fills x from 120 to 271 and
// y from 13 to 14.
struct Row {
  int y, from, to;
};
// Keep the rows in order from top to bottom without gaps: fill() takes the neighbours in the array
// as the rows above and below.
constexpr Row hpRows[] = {{13, 120, 271}, {14, 105, 272}, {15, 104, 271}, {16, 103, 271}, {17, 97, 271},
                          {18, 96, 270},  {19, 92, 270},  {20, 92, 270},  {21, 91, 269},  {22, 91, 269},
                          {23, 91, 269},  {24, 91, 268},  {25, 92, 268},  {26, 92, 268},  {27, 96, 267},
                          {28, 97, 267},  {29, 103, 267}, {30, 104, 266}, {31, 104, 266}, {32, 105, 266},
                          {33, 100, 265}, {34, 100, 265}};
constexpr Row mpRows[] = {{47, 97, 210}, {48, 96, 209}, {49, 94, 209}, {50, 91, 209}, {51, 91, 209}, {52, 91, 208},
                          {53, 91, 208}, {54, 91, 208}, {55, 91, 208}, {56, 91, 207}, {57, 95, 207}, {58, 96, 207}};

struct Bar {
  mGraphics& g;
  const Area place;

  // The result stays a fraction, because a unit is seldom a whole pixel. In a place at x 0 that is
  // 142 wide, unit 271 is at 135.5.
  float x(float units) const { return float(place.x) + units * float(place.w) / gridWidth; }
  float y(float rows) const { return float(place.y) + rows * float(place.h) / gridHeight; }

  void fill(float from, float to, int row, int rgb) const {
    if (to <= from) return;
    g.setColor(rgb);
    // The height is the difference of two converted edges, so a row ends exactly where the next
    // one begins, however the picture is stretched.
    g.fillRectExact(x(from), y(float(row)), x(to) - x(from), y(float(row + 1)) - y(float(row)));
  }

  // Fills the rows of a bar from the left, as far as value / max.
  void fill(std::span<const Row> rows, std::int64_t value, std::int64_t max, int rgb, bool hasRim) const {
    // An empty bar gets no rim either, and a maximum of 0 never reaches the division.
    if (value <= 0 || max <= 0) return;
    // The rows begin and end at different x, so the share refers to the widest extent, which is 91
    // to 272 for hpRows. Half of the hit points end at 91 + 181 * 0.5 = 181.5. A row that starts
    // at 120 stays empty until about 16 percent. A value above the maximum counts as full.
    const int left = std::ranges::min(rows, {}, &Row::from).from, right = std::ranges::max(rows, {}, &Row::to).to;
    const float end = float(left) + float(right - left) * std::min(1.0f, float(double(value) / double(max)));
    for (std::size_t i = 0; i < rows.size(); i++) {
      const auto& row = rows[i];
      const float rowEnd = std::min(float(row.to), end);
      fill(float(row.from), rowEnd, row.y, hasRim ? rimColor : rgb);
      // The two upper and the two lower rows consist of rim only. This also keeps i - 1 and i + 1
      // inside the array.
      if (!hasRim || i < 2 || i + 2 >= rows.size()) continue;
      const auto &above = rows[i - 1], &below = rows[i + 1];
      // The inner colour keeps two units from the row's own start and one from the start of both
      // neighbours, so the rim has no holes where the outline makes a step. Row 17 starts at 97
      // and row 16 at 103, so its inner part starts at max(99, 104) = 104.
      const int from = std::max(row.from + 2, std::max(above.from, below.from) + 1);
      fill(float(from), std::min(rowEnd - 2, float(std::min(above.to, below.to) - 1)), row.y, rgb);
    }
  }

  void write(std::string_view text, mFont& font, int left, int top, int width, int height) const {
    font.drawStringInBox(g, text, x(float(left)), y(float(top)), float(width) * float(place.w) / gridWidth,
                         float(height) * float(place.h) / gridHeight);
  }
};

std::int64_t expOfLevel(int level) {
  return level >= 0 && level < GameScr::levelExp.size() ? GameScr::levelExp[level] : 0;
}

// The experience as a part of the level, such as "12.34%". Experience that is owed after a death is shown as "-0.05%".
std::string experience(const Char& own) {
  const auto needed = expOfLevel(own.level);
  const auto points = own.expDebt > 0 ? own.expDebt : own.exp;
  // Hundredths of a percent in whole numbers; the wide type keeps the product from overflowing.
  // 1205 points of 10000 give 1205, which is written as "12.05%" with the extra zero for a
  // remainder below 10.
  const auto share = needed > 0 ? std::int64_t(__int128(points) * 10000 / needed) : 0;
  return text(own.expDebt > 0 ? "-" : "", share / 100, share % 100 < 10 ? ".0" : ".", share % 100, "%");
}

void paintExperience(mGraphics& g, const Char& own, int y) {
  const int width = GameScr::viewWidth - GameScr::minimapFromRight - 1;
  g.setColor(expBarColor);
  g.fillRect(0, y, width, expBarHeight);
  g.setColor(Paint::gainedColor);
  g.fillRect(0, y, scaled(own.exp, expOfLevel(own.level), width), expBarHeight);
  g.setColor(tickColor);
  // Nine ticks divide the bar into tenths. Multiplying before dividing keeps rounding errors from
  // adding up: at width 255 the third tick is at 765 / 10 - 1 = 75.
  for (int i = 1; i < 10; i++) g.fillRect(i * width / 10 - 1, y, 1, expBarHeight);
}
}  // namespace

namespace GameScr {
int topEdge() { return GameCanvas::showHealthWarning ? warningHeight : 0; }

// The bar is as large as its picture, or smaller if it would reach the minimap otherwise.
Area statusBar() {
  const auto& picture = hud::statusBar.get();
  if (!picture || picture->getWidth() <= 0) return {0, topEdge(), 0, 0};
  const int w = std::min(picture->getWidth(), GameCanvas::width - minimapFromRight);
  // The height shrinks with the width, so the picture keeps its shape. A picture of 284 by 91 on a
  // screen 300 wide becomes 236 by 75.
  return {0, topEdge(), w, picture->getHeight() * w / picture->getWidth()};
}

Area levelBadge() {
  const auto bar = statusBar();
  return {bar.x, bar.y, bar.w * 92 / int(gridWidth), bar.h};
}

Area topRoom() {
  const auto bar = statusBar();
  const int x = (bar.w > 0 ? bar.w : widthWithoutPicture) + 3;
  const bool hasGrid = getIsPaintGridMenu() && isFeatureBarExpanded();
  const int right = hasGrid ? gridArea().x : gridHandle().x;
  // The width can be negative on a narrow screen, so compare it with a minimum before using it, as
  // tickerRoom() and toastRoom() do.
  return {x, bar.y, right - x - 4, roomHeight};
}

Area tickerRoom() {
  const auto room = topRoom();
  const int x = std::max(room.x, TinNhan::GetFreeLeft()), w = room.x + room.w - x;
  if (w >= narrowestTicker) return {x, room.y + 4, w, tickerHeight};
  const auto grid = gridArea();
  return {grid.x, grid.y + grid.h + 2, grid.w, tickerHeight};
}

// The newest toast is beside the open messages window if there is room, or above the title of an open panel. Otherwise
// it is below topRoom(), or below the open grid of buttons if topRoom() is too narrow.
Area toastRoom() {
  const auto room = topRoom();
  if (const int left = TinNhan::GetFreeLeft()) {
    const int all = GameCanvas::width - left, w = std::min(widestToast, all - 4);
    return {left + (all - w) / 2, room.y + room.h, w, toastHeight};
  }
  if (isAnyPanelOpen()) {
    // The toast sits just above the panel's title, but stays between the middle and the lower end
    // of topRoom(): y 31 to 62 if the room starts at 0.
    const int y = std::clamp(getPopupY() - toastHeight - panelTitleRise, room.y + room.h / 2, room.y + room.h);
    return {GameCanvas::halfWidth - widestToast / 2, y, widestToast, toastHeight};
  }
  if (room.w >= narrowestToast) {
    const int w = std::min(widestToast, room.w);
    return {room.x + (room.w - w) / 2, room.y + room.h, w, toastHeight};
  }
  const auto grid = gridArea();
  // This y is the toast's upper end, so two toast heights stay free below the grid for older
  // toasts that have moved up.
  const int y = isFeatureBarExpanded() ? grid.y + grid.h + 2 * toastHeight : room.y + room.h;
  return {GameCanvas::halfWidth - widestToast / 2, y, widestToast, toastHeight};
}

void placeMinimap() {
  TileMap::setViewport(GameCanvas::width - minimapFromRight, topEdge(), minimapWidth, minimapHeight);
}

void paintStatusBar(mGraphics& g) {
  const auto& picture = hud::statusBar.get();
  if (!picture) return;
  const auto own = Char::ownChar();
  const Bar bar{g, statusBar()};
  g.drawImageStretched(picture, bar.place.x, bar.place.y, bar.place.w, bar.place.h);
  // 1 of 1 paints the full bars in dark colours first. The real values then cover only their
  // share, and the lost part stays visible as a dark strip.
  bar.fill(hpRows, 1, 1, 0x400404, true);
  bar.fill(mpRows, 1, 1, 0x040D38, false);
  bar.fill(hpRows, own->hp, own->maxHp, 0xFA0909, true);
  bar.fill(mpRows, own->mp, own->maxMp, 0x0054D9, false);

  bar.write(KavroUtil::groupDigits(own->hp), *mFont::style20, 120, 13, 142, 21);
  bar.write(KavroUtil::groupDigits(own->mp), *mFont::style20, 120, 42, 86, 21);
  bar.write(text(own->level), *mFont::style30, 16, 16, 64, 26);
  bar.write(experience(*own), *mFont::style20, 14, 42, 68, 20);
  bar.write(own->getCombatPowerText(), *mFont::style20, 114, 65, 90, 20);
  paintExperience(g, *own, bar.place.y);
}
}  // namespace GameScr
