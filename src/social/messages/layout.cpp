/*
 * Works out the rectangles of the messages window from the screen size and the zoom level. Nothing
 * is stored, so painting and input that ask for the same part get the same place. The parts derive
 * from GetWindow(), and those at the bottom from the band of GetFooter(), so moving one of these
 * moves what hangs on it.
 */
#include "social/messages/layout.h"

#include <algorithm>

#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "social/TinNhan.h"
#include "social/messages/views.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"

namespace {
constexpr int leastBeside = 100;
constexpr int windowWidth = 285, placeHeight = 25, pictureHeight = 24;
constexpr int rowHeight = 24, toggleWidth = 26, sendWidth = 50;
constexpr int footerButtonWidth = 85, footerButtonHeight = 22, footerGap = 10;
constexpr int menuHeight = 155, widestMenu = 510;
}  // namespace

namespace TinNhan {
Area GetWindow() {
  const int x = mGraphics::zoomLevel < 3 ? 2 : 1;
  return {x, 2, std::min(windowWidth, GameCanvas::width - 2 * x), GameCanvas::height - 5};
}

int GetFreeLeft() {
  if (!GameScr::getIsTinNhanPanel()) return 0;
  const auto all = GetWindow();
  const int left = all.x + all.w + 4;
  // With the window at x 2 and 285 wide, the free space begins at 291. A screen of 400 leaves 109,
  // which is enough; one of 380 leaves 89, and the result is 0.
  return GameCanvas::width - left >= leastBeside ? left : 0;
}

Area GetPane() {
  const auto all = GetWindow();
  return {all.x + columnWidth, all.y, all.w - columnWidth, all.h - footerHeight - 1};
}

Area GetColumnPlace(int index, int count) {
  const auto all = GetWindow();
  // Entries shrink when there are many, so that they end above the picture button. In a window 235
  // high, 8 entries get (235 - 40 - 24) / 8 = 21 instead of 25. The lower bound of 1 avoids a
  // division by zero for an empty column.
  const int h = std::min(placeHeight, (all.h - footerHeight - pictureHeight) / std::max(1, count));
  return {all.x, all.y + index * h, columnWidth, h};
}

Area GetPictureButton(int width, int height) {
  const auto all = GetWindow();
  return {all.x + (columnWidth - width) / 2, all.y + all.h - footerHeight - height - 5, width, height};
}

Area GetCloseButton() {
  const auto all = GetWindow();
  const Ref<Image>& picture = hud::closeButton;
  // Without a picture the button keeps a size of 20 by 20, so it still has an area to tap.
  return {all.x + all.w + 4, 32, picture ? picture->getWidth() : 20, picture ? picture->getHeight() : 20};
}

Footer GetFooter() {
  const auto all = GetWindow();
  Footer f{.band = {all.x, all.y + all.h - footerHeight, all.w, footerHeight}};
  const int y = f.band.y + (footerHeight - rowHeight) / 2;
  // Without voice input the width is 0, and the text line below then starts where the toggle would
  // have been.
  f.toggle = {all.x + 8, y - 1, voiceInput.paint ? toggleWidth : 0, toggleWidth};
  f.send = {all.x + all.w - sendWidth - 8, y, sendWidth, rowHeight};
  // While voice input is on, the plus button moves to the right end and covers the place of the
  // send button. send is still filled in, so a caller must not use both then.
  const int plusEnd = voiceInput.isOn() ? f.send.x + sendWidth : f.send.x - 6;
  f.plus = {plusEnd - rowHeight, y, rowHeight, rowHeight};
  const int left = f.toggle.w > 0 ? f.toggle.x + f.toggle.w + 6 : f.toggle.x;
  // The line takes what the fixed parts leave. In a window at x 2, 285 wide, with a toggle and
  // voice input off, it runs from 42 to 195, 4 before the plus button at 199.
  f.line = {left, y, f.plus.x - 4 - left, rowHeight};
  return f;
}

Area GetFooterButton(int index, int count) {
  const auto band = GetFooter().band;
  const int all = count * footerButtonWidth + (count - 1) * footerGap;
  return {band.x + (band.w - all) / 2 + index * (footerButtonWidth + footerGap),
          band.y + (band.h - footerButtonHeight) / 2, footerButtonWidth, footerButtonHeight};
}

Area GetPlusMenu() {
  const auto band = GetFooter().band;
  // Its lower edge touches the footer. On a wide screen the menu reaches beyond the right side of
  // the window, up to widestMenu.
  return {band.x, band.y - menuHeight, std::min(widestMenu, GameCanvas::width - 6), menuHeight};
}
}  // namespace TinNhan
