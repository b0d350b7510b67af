#include "ui/Menu.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "app/GameCanvas.h"
#include "app/Key.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "social/ChatPopup.h"
#include "ui/Command.h"
#include "ui/InfoDlg.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/mScreen.h"
#include "world/Npc.h"

namespace {
constexpr int itemSize = 60, gap = 4, pitch = itemSize + gap;
constexpr int captionWidth = itemSize - 8, lineStep = 14;
constexpr int captionRim = 6;
constexpr int dragRange = 5;

// Taller than its picture when somebody's caption is long.
void paintCard(mGraphics& g, const Ref<Image>& image, int x, int y, int height) {
  const int w = mGraphics::getImageWidth(image), h = mGraphics::getImageHeight(image), half = h / 2;
  g.drawRegion(image, 0, 0, w, half, 0, x, y, 0);
  g.drawRegionScaled(image, 0, half, w, 1, 0, x, y + half, 0, w, height - itemSize);
  g.drawRegion(image, 0, half, w, h - half, 0, x, y + half + height - itemSize, 0);
}
}  // namespace

void Menu::startAt(const MyVector<Command>& list, int) {
  if (list.isEmpty() || isShowing) return;
  performOnClose = closedByCancel = isClosing = isModal = false;
  performDelay = 0;
  commands = list;
  ChatPopup::setCurrent(nullptr);
  InfoDlg::hide();
  int lines = 1;
  for (auto& command : commands) {
    if (mFont::style11->getWidth(command->caption) > captionWidth)
      command->subCaptions = mFont::style11->splitToArray(command->caption, captionWidth);
    lines = std::max(lines, command->subCaptions.size());
  }
  itemHeight = std::clamp(lines * mFont::style11->getHeight() + captionRim, itemSize, GameCanvas::halfHeight);
  const int n = commands.size();
  itemY = Array<int>(n, GameCanvas::height);
  menuWidth = std::min(n * pitch - gap, GameCanvas::width - 4);
  menuX = (GameCanvas::width - menuWidth) / 2;
  menuY = GameCanvas::height - itemHeight - Paint::frameBottom + 23;
  scrollMax = std::max(0, n * pitch - gap - menuWidth);
  scrollX = selected = 0;
  isPressed = isDragged = false;
  pressX = GameCanvas::px();
  pressScroll = 0;
  pressIndex = -1;
  isShowing = true;
  if (ClientManager::isOnScreen()) mScreen::touchedButton = -1;
}

void Menu::updateItems() {
  itemY.fill(isClosing ? GameCanvas::height : menuY);
  if (isClosing) close();
  else if (performDelay > 0 && --performDelay == 0) performOnClose = isClosing = true;
}

void Menu::updateMenu() {
  if (!isShowing) return;
  isPressed &= GameCanvas::isPointerDown() || GameCanvas::isPointerJustRelease();  // let go under a question
  if (handleKeys()) return;
  const bool isTapOutside = GameCanvas::isPointerJustRelease() && !isPressed &&
                            !GameCanvas::isPointerHoldIn(menuX, menuY, menuWidth, itemHeight);
  if (isTapOutside && !isModal) {
    if (!isMoving()) cancel();
    GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
    return;
  }
  handlePointer();
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
}

bool Menu::handleKeys() {
  auto& keys = GameCanvas::pressedKeys();
  auto take = [&](std::initializer_list<int> some) {
    bool isTaken = false;
    for (int key : some) isTaken |= std::exchange(keys[key], false);
    return isTaken;
  };
  const bool isChosen = isClosing || performDelay > 0;
  if (!isChosen && take({Key::LEFT, 2})) {
    step(-1);
  } else if (!isChosen && take({Key::RIGHT, 4})) {
    step(1);
  } else if (!isMoving() && take({Key::FIRE, Key::LEFT_SOFT})) {
    performDelay = 2;
  } else if (!isModal && take({Key::RIGHT_SOFT})) {
    cancel();
  } else {
    return false;
  }
  return true;
}

void Menu::step(int direction) {
  selected = (selected + commands.size() + direction) % commands.size();
  const int left = selected * pitch;
  if (left < scrollX) scrollTo(left);
  else if (left + itemWidth > scrollX + menuWidth) scrollTo(left + itemWidth - menuWidth);
}

void Menu::scrollTo(int x) { scrollX = std::clamp(x, 0, scrollMax); }

void Menu::cancel() { closedByCancel = isClosing = true; }

void Menu::handlePointer() {
  if (isClosing || performDelay > 0) return;
  scrollTo(scrollX - int(std::exchange(GameCanvas::wheel(), 0.0F) * pitch));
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
  isDragged |= std::abs(x - pressX) > dragRange;
  if (isDragged) scrollTo(pressScroll - (x - pressX));
  if (!GameCanvas::isPointerJustRelease()) return;
  if (!isDragged && pressIndex >= 0 && indexAt(x, y) == pressIndex) performDelay = 1;
  isPressed = isDragged = false;
  pressIndex = -1;
  GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
}

int Menu::indexAt(int x, int y) const {
  if (x < menuX || x >= menuX + menuWidth || y < menuY || y >= menuY + itemHeight) return -1;
  const int along = x + scrollX - menuX, index = along / pitch;
  return index < commands.size() && along % pitch < itemWidth ? index : -1;
}

bool Menu::isMoving() const {
  if (itemY.empty()) return false;
  return isClosing ? itemY[0] < GameCanvas::height : itemY[0] > menuY;
}

void Menu::close() {
  isShowing = isClosing = false;
  InfoDlg::hide();
  if (closedByCancel) {
    const auto own = Char::ownChar();
    if (auto npc = own ? own->npcFocus.get() : nullptr) npc->chatPopup = nullptr;
  } else if (auto chosen = commands.elementAt(selected); performOnClose && chosen) {
    chosen->performAction();
  }
}

void Menu::paintMenu(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  g.setColorAlpha(0, 0.45f);
  g.fillRect(0, itemY[0] - 3, GameCanvas::width, GameCanvas::height);
  if (scrollMax > 0) {  // else whole cards hide the others: say that there are more
    const int bar = menuWidth * menuWidth / (menuWidth + scrollMax);
    g.setColor(Paint::goldColor);
    g.fillRect(menuX + scrollX * (menuWidth - bar) / scrollMax, itemY[0] - 3, bar, 2);
  }
  for (int i = 0; i < commands.size(); i++) {
    const int x = menuX + pitch * i - scrollX;
    if (x + itemWidth < 0 || x > GameCanvas::width) continue;
    paintCard(g, i == selected ? Paint::menuItemFocusImage : Paint::menuItemImage, x, itemY[i] + 1, itemHeight);
    const auto command = commands.elementAt(i);
    const auto lines = command->subCaptions.empty() ? Array<std::string>{command->caption} : command->subCaptions;
    const int step = std::min(lineStep, (itemHeight - captionRim) / std::max(1, lines.size()));
    int y = itemY[i] + (itemHeight - lines.size() * step) / 2 + 1;
    for (auto& line : lines) {
      mFont::style11->drawString(g, line, x + itemWidth / 2, y, mFont::CENTER);
      y += step;
    }
  }
}
