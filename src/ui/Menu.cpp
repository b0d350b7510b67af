/*
 * Runs a scrollable row of command cards. startAt() takes the list, measures the captions and
 * resets the scroll and press state; update() then reads the keys, or else the pointer. A choice
 * or cancel doesn't act at once: it sets closesIn, and update() counts that down and calls
 * close(), which runs the selected command unless isCancelled is set.
 */
#include "ui/Menu.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"

namespace {
constexpr int itemSize = 60, gap = 4, itemPitch = itemSize + gap;
constexpr int captionWidth = itemSize - 8, lineStep = 14;
constexpr int captionRim = 6;
constexpr int dragRange = 5;

// Draws the background of an item. If a caption needs more height, the middle of the picture is stretched.
void paintCard(mGraphics& g, const Ref<Image>& image, int x, int y, int height) {
  // The halves stay unscaled; one row from the middle fills the rest. A height of 88 gives 28
  // stretched rows, and 60 gives none.
  const int w = mGraphics::getImageWidth(image), h = mGraphics::getImageHeight(image), half = h / 2;
  g.drawRegion(image, 0, 0, w, half, 0, x, y, 0);
  g.drawRegionScaled(image, 0, half, w, 1, 0, x, y + half, 0, w, height - itemSize);
  g.drawRegion(image, 0, half, w, h - half, 0, x, y + half + height - itemSize, 0);
}
}  // namespace

void Menu::startAt(const MyVector<Command>& list) {
  // An empty list is refused because step() divides by the number of commands.
  if (list.isEmpty() || isShowing) return;
  isCancelled = isModal = false;
  closesIn = 0;
  commands = list;
  runEvent(Moment::MenuOpened);
  int lines = 1;
  for (auto& command : commands) {
    if (mFont::style11->getWidth(command->caption) > captionWidth)
      command->subCaptions = mFont::style11->splitToArray(command->caption, captionWidth);
    lines = std::max(lines, command->subCaptions.size());
  }
  itemHeight = std::clamp(lines * mFont::style11->getHeight() + captionRim, itemSize, GameCanvas::halfHeight);
  // Five items need 5 * 64 - 4 = 316. On a canvas 240 wide the menu is 236 wide at x = 2, with 80
  // left to scroll.
  const int n = commands.size();
  menuWidth = std::min(n * itemPitch - gap, GameCanvas::width - 4);
  menuX = (GameCanvas::width - menuWidth) / 2;
  menuY = GameCanvas::height - itemHeight - Paint::frameBottom + 23;
  scrollMax = std::max(0, n * itemPitch - gap - menuWidth);
  scrollX = selected = 0;
  isPressed = isDragged = false;
  pressX = GameCanvas::px();
  pressScroll = 0;
  pressIndex = -1;
  isShowing = true;
  if (ClientManager::isOnScreen()) mScreen::touchedButton = -1;
}

void Menu::update() {
  if (closesIn > 0 && --closesIn == 0) close();
  if (!isShowing) return;
  // Forget the press if a dialog over the menu has already used its release.
  isPressed &= GameCanvas::isPointerDown() || GameCanvas::isPointerJustRelease();
  // Stands before the countdown check, so it can still withdraw a choice while closesIn runs.
  if (!isModal && keys::take(Key::RIGHT_SOFT)) {
    cancel();
  } else if (closesIn == 0) {
    if (handleKeys()) return;
    // A press that began in the menu and ends outside has isPressed set, so it doesn't cancel.
    const bool isTapOutside = GameCanvas::isPointerJustRelease() && !isPressed &&
                              !GameCanvas::isPointerHoldIn(menuX, menuY, menuWidth, itemHeight);
    if (isTapOutside && !isModal) cancel();
    else handlePointer();
  }
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
}

bool Menu::handleKeys() {
  // Adds instead of using ||, so that both keys are taken even if the first was pressed.
  auto take = [](int key, int other) { return int(keys::take(key)) + int(keys::take(other)) > 0; };
  if (take(Key::LEFT, 2)) step(-1);
  else if (take(Key::RIGHT, 4)) step(1);
  else if (take(Key::FIRE, Key::LEFT_SOFT)) closesIn = 3;
  else return false;
  return true;
}

void Menu::step(int direction) {
  // Adding the size keeps the sum from going negative: left of 0 among 5 is (0 + 5 - 1) % 5 = 4.
  selected = (selected + commands.size() + direction) % commands.size();
  const int left = selected * itemPitch;
  if (left < scrollX) scrollTo(left);
  else if (left + itemWidth > scrollX + menuWidth) scrollTo(left + itemWidth - menuWidth);
}

void Menu::scrollTo(int x) { scrollX = std::clamp(x, 0, scrollMax); }

void Menu::cancel() {
  isCancelled = true;
  closesIn = 1;
}

void Menu::handlePointer() {
  // Resets the wheel as it is read, so one turn isn't applied twice.
  scrollTo(scrollX - int(std::exchange(GameCanvas::wheel(), 0.0F) * itemPitch));
  const int x = GameCanvas::px(), y = GameCanvas::py();
  const bool hasBegunHere =
      Area{menuX, menuY, menuWidth, itemHeight}.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst());
  if (GameCanvas::isPointerDown() && !isPressed && hasBegunHere) {
    isPressed = true;
    isDragged = false;
    pressX = x;
    pressScroll = scrollX;
    pressIndex = indexAt(x, y);
    if (pressIndex >= 0) selected = pressIndex;
  }
  if (!isPressed) return;
  // Once dragged, the press stays a drag even if the pointer returns, so it chooses nothing.
  isDragged |= std::abs(x - pressX) > dragRange;
  if (isDragged) scrollTo(pressScroll - (x - pressX));
  if (!GameCanvas::isPointerJustRelease()) return;
  if (!isDragged && pressIndex >= 0 && indexAt(x, y) == pressIndex) closesIn = 2;
  isPressed = isDragged = false;
  pressIndex = -1;
  GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
}

int Menu::indexAt(int x, int y) const {
  if (x < menuX || x >= menuX + menuWidth || y < menuY || y >= menuY + itemHeight) return -1;
  // With scrollX = 10 and menuX = 2, x = 60 gives 68, item 1; x = 54 gives 62, in the gap after
  // item 0, so -1.
  const int along = x + scrollX - menuX, index = along / itemPitch;
  return index < commands.size() && along % itemPitch < itemWidth ? index : -1;
}

void Menu::close() {
  // Cleared first, because startAt() ignores a list while this is set.
  isShowing = false;
  runEvent(Moment::MenuClosed);
  if (isCancelled) return;
  if (auto chosen = commands.elementAt(selected)) chosen->performAction();
}

void Menu::paintMenu(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  g.setColorAlpha(0, 0.45f);
  g.fillRect(0, menuY - 3, GameCanvas::width, GameCanvas::height);
  if (scrollMax > 0) {  // shows that there are more items than fit
    // For a menuWidth of 236 and a scrollMax of 80 the bar is 176 long and travels 60.
    const int bar = menuWidth * menuWidth / (menuWidth + scrollMax);
    g.setColor(Paint::goldColor);
    g.fillRect(menuX + scrollX * (menuWidth - bar) / scrollMax, menuY - 3, bar, 2);
  }
  for (int i = 0; i < commands.size(); i++) {
    const int x = menuX + itemPitch * i - scrollX;
    if (x + itemWidth < 0 || x > GameCanvas::width) continue;
    paintCard(g, i == selected ? Paint::menuItemFocusImage : Paint::menuItemImage, x, menuY + 1, itemHeight);
    const auto command = commands.elementAt(i);
    const auto lines = command->subCaptions.empty() ? Array<std::string>{command->caption} : command->subCaptions;
    // A capped card squeezes its lines: 10 of them in a height of 120 get 114 / 10 = 11 each.
    const int step = std::min(lineStep, (itemHeight - captionRim) / std::max(1, lines.size()));
    int y = menuY + (itemHeight - lines.size() * step) / 2 + 1;
    for (auto& line : lines) {
      mFont::style11->drawString(g, line, x + itemWidth / 2, y, mFont::CENTER);
      y += step;
    }
  }
}
