/*
 * Carries the shown account's content through a frame. update() sets the blink flags and the tick,
 * offers input to the account strip, then the dialog or menu, then the screen, and at the end
 * drops what is left of it. paint() goes from bottom to top: screen or loading icon, notice box,
 * dialog or menu, account strip, health warning.
 */
#include "app/canvas_frame.h"

#include "app/PelqFloatingButton.h"
#include "base/guard.h"
#include "base/text.h"
#include "login/GameMidlet.h"
#include "login/start_screen.h"
#include "panel/InfoDlg.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "screen/Screen.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "ui/Paint.h"
#include "ui/ScaleGUI.h"
#include "world/SmallImage.h"
#include "world/effects/dust.h"

namespace {
std::int64_t lastBlinkShortMs = 0, lastBlinkLongMs = 0;
int warningX = 0;
constexpr int warningHeight = 16, warningEnd = -441;

void loadImages() {
  using namespace GameCanvas;
  loadPuffImages();
  loadingSprite = loadImage("/u/f");
  Paint::loadImages();
  for (int i = 0; i < borderImages.size(); i++) borderImages[i] = loadImage(text("/hd/bd", i));
}

// On for one update only, then off until the interval has passed: with 780, a flag set at 1000 ms
// is off at the next update and set again by the first one from 1780 on.
void blink(bool& on, std::int64_t& last, std::int64_t now, int every) {
  on = !on && now - last >= every;
  if (on) last = now;
}

bool isCovered() { return GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing; }

void updateScreen(const Ref<mScreen>& screen, bool isStripBusy) {
  using namespace GameCanvas;
  if (isLoading()) return;
  // Read before update() and set again after it, so that updateKey() still finds the tap if
  // update() has cleared the flags. If another screen, a dialog or a menu has come up meanwhile,
  // the tap is not passed on to it.
  const bool wasTapped =
      as<GameScr::Screen>(screen) && !isStripBusy && !isCovered() && isPointerJustRelease() && isPointerClick();
  screen->update();
  if (wasTapped && screen == getCurrentScreen() && !isCovered()) isPointerClick() = isPointerJustRelease() = true;
}

void updateShown() {
  using namespace GameCanvas;
  if (!getCurrentScreen()) return;
  const bool isStripBusy = getCurrentScreen()->showsAccountStrip() && PelqFloatingButton::handlePointer();
  if (auto dialog = getCurrentDialog()) dialog->update();
  else if (!isStripBusy && getMenu()->isShowing) getMenu()->update();
  // The current screen is fetched anew for each step, since the step before may have switched it.
  if (auto screen = getCurrentScreen()) updateScreen(screen, isStripBusy);
  if (auto screen = getCurrentScreen(); screen && !isStripBusy && !isCovered()) screen->updateKey();
}

void updateTab() {
  using namespace GameCanvas;
  if (getTaskBlinkTicks() > 0) setTaskBlinkTicks(getTaskBlinkTicks() - 1);
  InfoDlg::update();
  returnIfDue();
}

void paintWarning(mGraphics& g) {
  auto& font = *mFont::style4;
  // Only text wider than the window scrolls, one pixel per paint. With a width of 800 it runs from
  // 800 down to -440, and the paint that would reach -441 starts again at 800.
  if (font.getWidth(mResources::healthWarning) > GameCanvas::width && --warningX <= warningEnd)
    warningX = GameCanvas::width;
  g.setColor(0);
  g.fillRect(0, 0, GameCanvas::width, warningHeight);
  font.drawString(g, mResources::healthWarning, warningX, 0, mFont::LEFT);
}
}  // namespace

namespace GameCanvas {
void create() {
  width = MotherCanvas::getWidth();
  height = MotherCanvas::getHeight();
  halfWidth = width / 2, halfHeight = height / 2;
  GameScr::loadCamera();
  loadImages();
  GameMidlet::loadServerList();
  SmallImage::loadSheets();
  mScreen::initCommandBarHeight();
}

void update() {
  guard("GameCanvas.update ERROR: ", [] {
    const auto now = mSystem::currentTimeMillis();
    blink(blinkShort, lastBlinkShortMs, now, 780);
    blink(blinkLong, lastBlinkLongMs, now, 7800);
    if (++gameTick > 10000) gameTick = 0;
    updateShown();
  });
  guard("GameCanvas.update ERROR: ", updateTab);
  // Drop input that nobody has used, so that it can't reach the next screen or account.
  ClientManager::runInTab(ClientManager::getShownTab(), [] { clearKeyPressed(), wheel() = 0, pointerMoved(-1, -1); });
}

void paint(mGraphics& g) {
  const auto screen = getCurrentScreen();
  // True only while the screen is painted, and reset before the dialog's turn.
  NativeTextInput::paintsUnderDialog = bool(getCurrentDialog());
  if (isLoading()) paintLoadingIcon(halfWidth, halfHeight, g, false);
  else if (screen) guard("paint", [&] { screen->paint(g); });
  NativeTextInput::paintsUnderDialog = false;
  guard("paint over the screen", [&] {
    resetTranslateClip(g);
    InfoDlg::paint(g);
    if (auto dialog = getCurrentDialog()) dialog->paint(g);
    else if (getMenu()->isShowing) getMenu()->paintMenu(g);
    resetTranslateClip(g);
    if (screen && screen->showsAccountStrip()) PelqFloatingButton::paint(g);
    if (showHealthWarning) paintWarning(g);
  });
}
}  // namespace GameCanvas
