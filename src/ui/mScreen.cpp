/*
 * Runs and paints a screen's three commands. Each tick, updateKey() asks takeCommand() for every
 * command, which accepts either its key or a tap found by isCommandTapped(). The tap test also
 * sets touchedButton while the pointer is down, so it has to run even when no tap is complete.
 */
#include "ui/mScreen.h"

#include <algorithm>

#include "platform/Sound.h"
#include "platform/mGraphics.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"

namespace {
enum Zone { Left, Center, Right };

bool isPointerInZone(Zone zone) {
  const int w = mScreen::commandWidth, h = mScreen::commandBarHeight;
  const int x[] = {0, (GameCanvas::width - w) / 2, GameCanvas::width - w};
  // The zone reaches 5 pixels above the bar and below the screen's edge, so a slightly missed tap
  // still counts.
  return GameCanvas::isPointerHoldIn(x[zone], GameCanvas::height - h - 5, w, h + 10);
}

bool isTapped(Zone zone) {
  if (!isPointerInZone(zone)) return false;
  mScreen::touchedButton = zone;
  if (!GameCanvas::isPointerClick() || !GameCanvas::isPointerJustRelease()) return false;
  Sound::click();
  return true;
}

bool isTappedInDialog(const Dialog& dialog, const Ref<Command>& command) {
  const Ref<Command> shown[] = {dialog.left, dialog.center, dialog.right};
  // On a narrow screen the zones can overlap. The first one with a command under the pointer
  // decides, so one tap can't run two commands.
  for (Zone zone : {Center, Left, Right})
    if (shown[zone] && isPointerInZone(zone)) return isTapped(zone) && command == shown[zone];
  return false;
}

bool takeCommand(int key, const Ref<Command>& command) {
  if (!command) return false;
  const bool isKey = keys::take(key);
  if (isKey) Sound::click();
  else if (!mScreen::isCommandTapped(command)) return false;
  mScreen::touchedButton = -1;
  // Uses up the tap before the action runs; otherwise the next command in updateKey() could take
  // it too.
  GameCanvas::isPointerJustRelease() = false;
  return true;
}
}  // namespace

void mScreen::switchToMe() {
  // A key that led to this screen must not act again on it.
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  if (auto before = GameCanvas::getCurrentScreen()) before->onLeave();
  GameCanvas::setCurrentScreen(self(this));
}

void mScreen::updateKey() {
  // This copy keeps the commands alive even if an action replaces those of the screen.
  const auto shown = shownCommands();
  if (takeCommand(Key::FIRE, shown.center)) shown.center->performAction();
  if (takeCommand(Key::LEFT_SOFT, shown.left)) shown.left->performAction();
  if (takeCommand(Key::RIGHT_SOFT, shown.right)) shown.right->performAction();
}

void mScreen::paint(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  if (GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing) return;
  Paint::paintCmdBar(g, left, center, right);
}

bool mScreen::isCommandTapped(const Ref<Command>& command) {
  if (!command) return false;
  // A command with a position of its own tests its own area; 0 in either coordinate means that it
  // belongs to the bar.
  if (command->x != 0 && command->y != 0) return command->isPointerPressedIn();
  if (auto dialog = GameCanvas::getCurrentDialog()) return isTappedInDialog(*dialog, command);
  const auto screen = GameCanvas::getCurrentScreen();
  if (!screen) return false;
  const auto shown = screen->shownCommands();
  if (command == shown.center || command == screen->center) return isTapped(Center);
  if (command == shown.left) return isTapped(Left);
  return command == shown.right && isTapped(Right);
}

int mScreen::formCentreX(int width) {
  // With a screen width of 400 and a form of 300, the centre is min(200, 400 - 116 - 150) = 134,
  // so the form ends at 284, where the strip begins.
  return std::min(GameCanvas::halfWidth, GameCanvas::width - accountStripWidth - width / 2);
}

void mScreen::initCommandBarHeight() { commandBarHeight = 22; }
