#include "ui/mScreen.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/Key.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "platform/Sound.h"
#include "platform/mGraphics.h"
#include "social/ChatPopup.h"
#include "social/ChatTextField.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"

namespace {
enum Zone { Left, Center, Right };

bool isInZone(Zone zone) {
  const int w = mScreen::commandWidth, h = mScreen::commandBarHeight;
  const int x[] = {0, (GameCanvas::width - w) / 2, GameCanvas::width - w};
  return GameCanvas::isPointerHoldIn(x[zone], GameCanvas::height - h - 5, w, h + 10);
}

bool isTapped(Zone zone) {
  if (!isInZone(zone)) return false;
  mScreen::touchedButton = zone;
  if (!GameCanvas::isPointerClick() || !GameCanvas::isPointerJustRelease()) return false;
  Sound::click();
  return true;
}

bool isTappedInDialog(const Dialog& dialog, const Ref<Command>& command) {
  const Ref<Command> shown[] = {dialog.left, dialog.center, dialog.right};
  for (Zone zone : {Center, Left, Right})
    if (shown[zone] && isInZone(zone)) return isTapped(zone) && command == shown[zone];
  return false;
}

// The open chat line replaces the commands of the game screen, and so does a speech bubble with pages. Both stay open
// while another screen is shown, for example after a lost connection, but must not replace the commands of that screen.
bool isGameShown() { return bool(as<GameScr::Screen>(GameCanvas::getCurrentScreen())); }
bool isChatShown() { return isGameShown() && ChatTextField::instance()->isShown(); }
Ref<Command> nextPage() {
  if (!isGameShown()) return nullptr;
  auto speech = ChatPopup::getCurrent();
  return speech ? speech->nextCommand : nullptr;
}

bool takeCommand(int key, const Ref<Command>& command) {
  if (!command) return false;
  const bool isKey = keys::take(key);
  if (isKey) Sound::click();
  else if (!mScreen::isCommandTapped(command)) return false;
  mScreen::touchedButton = -1;
  GameCanvas::isPointerJustRelease() = false;
  return true;
}
}  // namespace

void mScreen::switchToMe() {
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  if (auto before = GameCanvas::getCurrentScreen()) before->onLeave();
  GameCanvas::setCurrentScreen(self(this));
}

void mScreen::updateKey() {
  const auto chat = ChatTextField::instance();
  const auto next = nextPage();
  const auto shownCenter = next ? next : center;
  const bool isChat = isChatShown();
  const auto shownLeft = isChat ? chat->okCommand : left;
  const auto shownRight = isChat ? chat->rightCommand : right;
  if (takeCommand(Key::FIRE, shownCenter)) shownCenter->performAction();
  if (takeCommand(Key::LEFT_SOFT, shownLeft)) shownLeft->performAction();
  if (takeCommand(Key::RIGHT_SOFT, shownRight)) shownRight->performAction();
}

void mScreen::paint(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  const bool isUnderMessages = isGameShown() && GameScr::getIsTinNhanPanel();
  if (GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing || isUnderMessages) return;
  const auto chat = ChatTextField::instance();
  if (auto next = nextPage()) Paint::paintCmdBar(g, nullptr, next, nullptr);
  else if (isChatShown()) Paint::paintCmdBar(g, chat->okCommand, nullptr, chat->rightCommand);
  else Paint::paintCmdBar(g, left, center, right);
}

bool mScreen::isCommandTapped(const Ref<Command>& command) {
  if (!command) return false;
  if (command->x != 0 && command->y != 0) return command->isPointerPressedIn();
  if (auto dialog = GameCanvas::getCurrentDialog()) return isTappedInDialog(*dialog, command);
  const auto screen = GameCanvas::getCurrentScreen();
  const auto chat = ChatTextField::instance();
  if (!screen) return false;
  if (command == nextPage() || command == screen->center) return isTapped(Center);
  if (command == (isChatShown() ? chat->okCommand : screen->left)) return isTapped(Left);
  return command == (isChatShown() ? chat->rightCommand : screen->right) && isTapped(Right);
}

int mScreen::formCentreX(int width) {
  return std::min(GameCanvas::halfWidth, GameCanvas::width - accountStripWidth - width / 2);
}

void mScreen::initCommandBarHeight() { commandBarHeight = 22; }
