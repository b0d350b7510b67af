/*
 * Sizes a message box to its text and paints it above a row of buttons. setInfo() breaks the text
 * and places the buttons, show() hands the box to GameCanvas, and update() and paint() then both
 * lay out the scroll area before using it. That area is one per tab and shared by its dialogs, so
 * it has to be set from the box at hand each time, and show() resets it to the start.
 */
#include "ui/MsgDlg.h"

#include <algorithm>

#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"
#include "ui/scroll_bar.h"

namespace {
constexpr int usualMargin = 60, smallMargin = 12, widest = 360;
constexpr int usualHeight = 80, padding = 20, buttonRow = 38, ornament = 8;
constexpr int gap = 8;
constexpr int waitUpdates = 500;  // a "please wait" without a button closes after this many updates

struct State {
  Scroll scroll;  // of the text in the top dialog
};

int maxHeight() { return GameCanvas::height - buttonRow - ornament; }

void layoutScroll(const MsgDlg& box) {
  const int width = GameCanvas::width - 2 * box.margin, top = box.top();
  tab<State>().scroll.setStyle(box.lines.size(), mFont::style16->getHeight(), box.margin + padding / 2,
                               top + padding / 2, width - padding - scrollBarWidth, box.boxHeight - padding);
}

void placeButton(const Ref<Command>& command, int x) {
  if (command) command->setPos(x, GameCanvas::height - 26);
}
}  // namespace

// Breaks the text into lines and sets the size of the box. If the text is too high for the screen, the box gets wider;
// if that isn't enough, the text scrolls.
void MsgDlg::setText(const std::string& text) {
  for (int side : {usualMargin, smallMargin}) {
    // A canvas 400 wide first gets margin 60 and text width 240, then margin 20 and 320. At 800
    // both tries give 220, so the box stays 360 wide.
    margin = std::max(side, (GameCanvas::width - widest) / 2);
    lines = mFont::style16->splitToArray(text, GameCanvas::width - 2 * margin - 2 * padding);
    const int height = lines.size() * mFont::style16->getHeight() + padding;
    boxHeight = lines.size() > 4 ? height : std::max(usualHeight, height);
    if (boxHeight <= maxHeight()) break;
  }
  boxHeight = std::min(boxHeight, maxHeight());
}

void MsgDlg::setInfo(const std::string& text, Ref<Command> left, Ref<Command> center, Ref<Command> right) {
  setText(text);
  const int middle = GameCanvas::halfWidth, w = mScreen::commandWidth;
  placeButton(center, middle - w / 2);
  // With a command width of 70 and the middle at 200, the center button is at 165, the left at 87
  // and the right at 243. Without a center button the two stand 16 apart.
  const int inner = center ? w / 2 + gap : gap;
  placeButton(left, middle - inner - w);
  placeButton(right, middle + inner);
  // Moved only now, since placeButton() has used the parameters above.
  this->left = std::move(left);
  this->center = std::move(center);
  this->right = std::move(right);
}

int MsgDlg::top() const { return GameCanvas::height - boxHeight - buttonRow; }

void MsgDlg::closeAfterTimeout() { closeCountdown = waitUpdates; }

std::string MsgDlg::getText() const {
  std::string all;
  // The line breaks come back as single spaces.
  for (auto& line : lines) all += (all.empty() ? "" : " ") + line;
  return all;
}

void MsgDlg::show() {
  shownSince = steadyMs();
  tab<State>().scroll = {};
  GameCanvas::setCurrentDialog(self(this));
}

void MsgDlg::paint(mGraphics& g) {
  const int middle = GameCanvas::halfWidth;
  GameCanvas::resetTranslateClip(g);
  const int step = mFont::style16->getHeight();
  int y = top();
  Paint::paintFrame(margin, y, GameCanvas::width - 2 * margin, boxHeight, g);
  y += (boxHeight - step * lines.size()) / 2;
  if (isWait) {
    GameCanvas::paintLoadingIcon(middle, y - 6, g, false);
    y += 6;
  }
  auto& scroll = tab<State>().scroll;
  layoutScroll(*this);
  const bool isLong = scroll.maxY > 0;
  // Scrolled by 32, a view that begins at 40 puts the first line at 8, where the clip below cuts
  // it off.
  if (isLong) y = scroll.viewY - scroll.offsetY;
  const int textX = isLong ? scroll.viewX + scroll.viewW / 2 : middle;  // leaves room for the scroll bar
  {
    const ClipScope inside(g, 0, isLong ? scroll.viewY : 0, GameCanvas::width,
                           isLong ? scroll.viewH : GameCanvas::height);
    for (auto& line : lines) {
      mFont::style16->drawString(g, line, textX, y, mFont::CENTER);
      y += step;
    }
  }
  paintScrollBar(g, scroll);
  Dialog::paint(g);
}

void MsgDlg::update() {
  if (closeCountdown > 0 && --closeCountdown == 1) {
    closeCountdown = 0;
    GameCanvas::endDialog();
  }
  auto& scroll = tab<State>().scroll;
  layoutScroll(*this);
  // The up and down keys are taken only if there is something to scroll; a short text leaves them
  // untouched here.
  if (scroll.maxY > 0) {
    const int rows = int(keys::takeDown()) - int(keys::takeUp());
    scroll.targetY = std::clamp(scroll.targetY + rows * scroll.itemSize, 0, scroll.maxY);
    scroll.updateKey();
    scroll.updatePos();
  }
  Dialog::update();
}
