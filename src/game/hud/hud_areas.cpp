// Where the pieces of the touch HUD stand. Most take their size from their picture.
#include <algorithm>
#include <initializer_list>

#include "app/GameCanvas.h"
#include "game/hud/chat_box.h"
#include "game/hud/hud_images.h"
#include "game/hud/hud_touch.h"
#include "map/minimap.h"
#include "platform/Image.h"
#include "ui/Info.h"

namespace {
constexpr int missing = 34, edge = 8;
constexpr int roomyHeight = 296;
constexpr int gridRow = 5, tabWidth = 50, lineHeight = 16;

struct Size {
  int w = missing, h = missing;
};
// Takes the first picture in the list that is loaded, so the order is a preference. If none is,
// the caller's fallback size applies.
Size sizeOf(std::initializer_list<HudImage*> pictures, Size without = {}) {
  for (auto* picture : pictures)
    if (auto& image = picture->get()) return {image->getWidth(), image->getHeight()};
  return without;
}
// Width and height are maximised separately and may come from different pictures: 30 x 40 and 36 x
// 20 give 36 x 40.
Size largest(std::initializer_list<HudImage*> pictures, Size without) {
  Size size{0, 0};
  for (auto* picture : pictures)
    if (auto& image = picture->get())
      size = {std::max(size.w, image->getWidth()), std::max(size.h, image->getHeight())};
  return size.w > 0 ? size : without;
}

// The gift code's picture is fitted into its button.
int gridSize() {
  const auto size = largest({&hud::welfare, &hud::activities, &hud::auction, &hud::chest, &hud::bag, &hud::luckyWheel,
                             &hud::chat, &hud::menu},
                            {});
  return std::max({size.w, size.h, missing});
}

Size trackerArrowSize() { return largest({&hud::trackerOpen, &hud::trackerFolded}, {12, 20}); }
int trackerTabHeight() {
  const auto size = sizeOf({&hud::smallButton}, {84, 22});
  // Scales the button picture's height to the tab's width, but never below a line of text. For 84
  // x 22 that is 22 * 50 / 84 = 13, so 16 is used. The inner max prevents a division by zero.
  return std::max(lineHeight, size.h * tabWidth / std::max(1, size.w));
}
// Arrow and tabs are both centred in this height, so they stay aligned whichever is taller.
int trackerRowHeight() { return std::max(trackerTabHeight(), trackerArrowSize().h); }
}  // namespace

namespace GameScr {
// Between the strip of accounts and the buttons of a fight; where those leave no room, above the chat box.
Area pageButton() {
  const auto size = sizeOf({&hud::page, &hud::button});
  if (GameCanvas::height >= roomyHeight)
    return {GameCanvas::width - size.w - edge, GameCanvas::height * 42 / 100, size.w, size.h};
  const auto mail = mailButton();
  // On a low canvas it stands left of the mail button, with their lower edges level.
  return {mail.x - size.w - 4, mail.y + mail.h - size.h, size.w, size.h};
}

// A corner: three above each other and three side by side.
Area featureButton(int index) {
  const auto [w, h] = sizeOf({&hud::ranking, &hud::store, &hud::forge, &hud::friends, &hud::clan, &hud::button});
  const int x = GameCanvas::width - w - edge, y = GameCanvas::height - h - edge;
  // Indexes 0, 1 and 4 form the column at the right edge from top to bottom; 2, 3 and 4 form the
  // bottom row from left to right. Index 4 is the shared corner.
  switch (index) {
    case 0: return {x, y - 2 * (h + 6), w, h};
    case 1: return {x, y - (h + 6), w, h};
    case 2: return {x - 2 * (w + 6), y, w, h};
    case 3: return {x - (w + 6), y, w, h};
    default: return {x, y, w, h};
  }
}

// Left of the chat box, or on top of it.
Area quickMenuButton() {
  const auto [w, h] = sizeOf({&hud::smallButton}, {84, 22});
  const auto chat = chatBox();
  // There is room only if the button, with its gap of 4, stays clear of the movement controls'
  // side.
  const bool hasRoom = chat.x - w - 4 >= leftHand;
  return {hasRoom ? chat.x - w - 4 : chat.x, (hasRoom ? GameCanvas::height : chat.y) - h - 4, w, h};
}
// Upwards, in as many columns as it takes.
Area quickMenuEntry(int index) {
  const auto button = quickMenuButton();
  const auto [w, h] = sizeOf({&hud::smallButton}, {84, 22});
  // At least one row, since the next line divides by it. With the button at y 200, a band of 24
  // and entries 22 high, 176 / 24 gives 7 rows.
  const int rows = std::max(1, (button.y - Info::getBandHeight()) / (h + 2));
  // The integer division has to come before the multiplication. With 7 rows, entry 6 is the top of
  // the first column and entry 7 starts the second, directly above the button's level.
  return {button.x + index / rows * (w + 2), button.y - (index % rows + 1) * (h + 2), w, h};
}

Area gridButton(int index) {
  const int size = gridSize();
  const int right = TileMap::getViewportX() > 0 ? TileMap::getViewportX() : GameCanvas::width;
  // The 28 leaves space for the gaps and the handle. With right at 320 and a size of 34, left is
  // 122, the fifth button ends at 300 and a handle 12 wide ends at 315.
  const int left = std::max(2, right - gridRow * size - 28);
  const bool isSecondRow = index >= gridRow;
  // The second row starts one column further in: index 5 goes to column 1, and index 8 to column
  // 4, below the last button of the first row.
  const int column = isSecondRow ? index - gridRow + 1 : index;
  return {left + column * (size + 2), Info::getBandHeight() + 4 + (isSecondRow ? size + 2 : 0), size, size};
}
Area gridHandle() {
  // Follows the last button of the first row, so it moves along when the grid's size or right
  // limit changes.
  const auto last = gridButton(gridRow - 1);
  const auto [w, h] = sizeOf({&hud::downArrow, &hud::upArrow}, {12, 20});
  return {last.x + last.w + 3, last.y, w, h};
}

Area trackerArrow() {
  const auto [w, h] = trackerArrowSize();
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
