/*
 * Paints a command and runs its action when it is tapped. updatePointer() is the path for a
 * command with its own position: isPointerPressedIn() tracks the press and reports the finished
 * tap, and performAction() then runs the action.
 */
#include "ui/Command.h"

#include "platform/Image.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/mScreen.h"

namespace {
constexpr int tapMargin = 3;
}

Command::Command() : w(mScreen::commandWidth), h(mScreen::commandBarHeight) {}
Command::Command(std::string caption, Action run, Value param) : Command() {
  this->caption = std::move(caption);
  this->run = std::move(run);
  this->param = std::move(param);
}
Command::Command(std::string caption, Action run, int x, int y) : Command(std::move(caption), std::move(run)) {
  setPos(x, y);
}

void Command::performAction() {
  const auto alive = self(this);  // keeps this command alive: the action may close its dialog or menu
  // Copy the action and its value, because the action may change this command.
  const auto action = run;
  const auto value = param;
  action(value);
}

void Command::setPos(int x, int y) {
  this->x = x;
  this->y = y;
}

void Command::paint(mGraphics& g) {
  if (icon) {
    g.drawImage(icon, x, y);
  } else if (!caption.empty()) {
    Paint::paintButton(g, caption, x, y, isFocus);
  }
}

bool Command::isPointerPressedIn() {
  // Set at each call, so the button looks pressed while the pointer is held on it. The tap itself
  // counts only at the release. With w = 60 the area is 66 wide.
  isFocus = GameCanvas::isPointerHoldIn(x - tapMargin, y - tapMargin, w + 2 * tapMargin, h + 2 * tapMargin);
  if (!isFocus || !GameCanvas::isPointerJustRelease() || !GameCanvas::isPointerClick()) return false;
  Sound::click();
  return true;
}

void Command::updatePointer() {
  // A command without a position is skipped before its area is tested, or it would react at the
  // corner of the screen.
  if (x <= 0 || y <= 0 || !isPointerPressedIn()) return;
  // performAction() keeps the command alive only until it returns, but isFocus is written after
  // that.
  const auto alive = self(this);
  performAction();
  GameCanvas::isPointerDown() = false;
  isFocus = false;
}
