/*
 * Computes the areas of the HUD's touch controls anew at each call, from the size of the screen
 * and of the loaded pictures. Fallback sizes keep a control usable while its picture is absent.
 * Several areas build on others: the quick menu's entries on its button, that button on the chat
 * box, and the grid's buttons and handle on gridArea().
 */
#include <algorithm>
#include <initializer_list>

#include "platform/Image.h"
#include "screen/hud/chat_box.h"
#include "screen/hud/features.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_layout.h"
#include "screen/hud/hud_touch.h"
#include "screen/hud/status_bar.h"
#include "screen/hud/tracker.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"

namespace {
constexpr int edge = 8;
constexpr int trackerX = 3;
constexpr int stickHeight = 98;
constexpr int leastHeightForPageButton = 296;
constexpr int tabWidth = 50, lineHeight = 16;

struct Size {
  int w = hud::plainSize, h = hud::plainSize;
};
Size sizeOf(std::initializer_list<HudImage*> pictures, Size fallback = {}) {
  for (auto* picture : pictures)
    if (auto& image = picture->get()) return {image->getWidth(), image->getHeight()};
  return fallback;
}
// Takes the largest width and height of all the pictures, so that the tracker's arrow keeps its
// area when it changes between open and folded.
Size largest(std::initializer_list<HudImage*> pictures, Size fallback) {
  Size size{0, 0};
  for (auto* picture : pictures)
    if (auto& image = picture->get())
      size = {std::max(size.w, image->getWidth()), std::max(size.h, image->getHeight())};
  return size.w > 0 ? size : fallback;
}

// Fitted pictures are left out, because they are scaled to this size and must not enlarge it.
int gridSize() {
  int size = hud::plainSize;
  for (auto& feature : GameScr::gridFeatures())
    if (auto& image = feature.picture.get(); image && !feature.isFitted)
      size = std::max({size, image->getWidth(), image->getHeight()});
  return size;
}

Size trackerArrowSize() { return largest({&hud::trackerOpen, &hud::trackerFolded}, {12, 20}); }
int trackerTabHeight() {
  const auto size = sizeOf({&hud::smallButton}, {84, 22});
  // Scales the picture's height to the width of a tab. With the fallback of 84 by 22, 22 * 50 / 84
  // gives 13, which is raised to the 16 that a line of text needs.
  return std::max(lineHeight, size.h * tabWidth / std::max(1, size.w));
}
int trackerRowHeight() { return std::max(trackerTabHeight(), trackerArrowSize().h); }
}  // namespace

namespace GameScr {
int moveControlsTop() { return hasScreenKeys() ? upKeyY : GameCanvas::height - stickHeight; }
int moveControlsWidth() { return hasScreenKeys() ? rightKeyX + moveKeySize + 4 : 98; }

// The button is between the usual places of the account strip and the fight buttons, or above the chat box if there is
// no room.
Area pageButton() {
  const auto size = sizeOf({&hud::page, &hud::button});
  if (GameCanvas::height >= leastHeightForPageButton)
    return {GameCanvas::width - size.w - edge, GameCanvas::height * 42 / 100, size.w, size.h};
  const auto mail = mailButton();
  // On a low screen, the button stands left of the mail button, with their lower ends level.
  return {mail.x - size.w - 4, mail.y + mail.h - size.h, size.w, size.h};
}

Area sideButton(const HudFeature& feature) {
  const auto [w, h] = sizeOf({&sideFeatures().front().picture, &hud::button});
  // Counts from the bottom right corner. With buttons 40 wide, column 2 begins at the screen's
  // width minus 140.
  return {GameCanvas::width - edge - w - feature.column * (w + 6),
          GameCanvas::height - edge - h - feature.row * (h + 6), w, h};
}

// The button is left of the chat box if there is room. Otherwise it is above the chat box, or in place of a hidden one.
Area quickMenuButton() {
  const auto [w, h] = sizeOf({&hud::smallButton}, {84, 22});
  const auto chat = chatBox();
  const bool hasRoom = chat.x - w - 4 >= moveControlsWidth(), isOnChat = !hasRoom && getIsPaintChatSummary();
  return {hasRoom ? chat.x - w - 4 : chat.x, (isOnChat ? chat.y : GameCanvas::height) - h - 4, w, h};
}
// The entries go up from the button, in as many columns as they need.
Area quickMenuEntry(int index) {
  const auto button = quickMenuButton();
  const auto [w, h] = sizeOf({&hud::smallButton}, {84, 22});
  // At least one row, because quickMenuEntry() divides by this number. With the button at y 300,
  // the top edge at 20 and entries 22 high, 280 / 24 gives 11 rows; entry 11 then starts the
  // second column, just above the button's height.
  const int rows = std::max(1, (button.y - topEdge()) / (h + 2));
  return {button.x + index / rows * (w + 2), button.y - (index % rows + 1) * (h + 2), w, h};
}

Area gridArea() {
  int columns = 0, rows = 0;
  for (auto& feature : gridFeatures())
    columns = std::max(columns, feature.column + 1), rows = std::max(rows, feature.row + 1);
  const int size = gridSize();
  const int right = GameCanvas::width - minimapFromRight;
  // The 28 pixels hold the gaps between the columns and the handle. For five columns of 40, the
  // grid is 208 wide and ends 20 before the minimap's side; the handle, 3 further right and 12
  // wide, still fits. On a narrow screen the grid stops at x 2.
  return {std::max(2, right - columns * size - 28), topEdge() + 4, columns * (size + 2) - 2, rows * (size + 2) - 2};
}
Area gridButton(const HudFeature& feature) {
  const auto grid = gridArea();
  const int size = gridSize();
  return {grid.x + feature.column * (size + 2), grid.y + feature.row * (size + 2), size, size};
}
Area gridHandle() {
  const auto grid = gridArea();
  const auto [w, h] = sizeOf({&hud::downArrow, &hud::upArrow}, {12, 20});
  return {grid.x + grid.w + 3, grid.y, w, h};
}

Area trackerArrow() {
  const auto [w, h] = trackerArrowSize();
  // The row is as high as the taller of arrow and tabs, so this centers the arrow and the
  // difference is never negative.
  return {trackerX, trackerY + (trackerRowHeight() - h) / 2, w, h};
}
Area trackerTabButton(int index) {
  const int h = trackerTabHeight();
  return {trackerX + trackerArrowSize().w + 2 + index * (tabWidth + 2), trackerY + (trackerRowHeight() - h) / 2,
          tabWidth, h};
}
Area trackerBox(int width, int height) { return {trackerX + 1, trackerY + trackerRowHeight() + 4, width, height}; }

Area stepButton() { return {9, GameCanvas::height - 52, 40, 40}; }
}  // namespace GameScr
