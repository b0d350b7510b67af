/*
 * Drives the window: each update passes input to the account strip, dialog, menu and screen, and
 * each paint draws the screen first and these above it. Most state belongs to the running TAB and
 * its ClientContext, while the blink times and the warning's position are shared. Losing the game
 * takes two steps: resetToLoginScr sets a flag, and the next update of that TAB clears the game
 * and goes back to the start screen. Errors are caught in sections, so that a failing screen
 * doesn't stop what comes after it.
 */
#include "app/GameCanvas.h"

#include <set>
#include <utility>

#include "app/GameMidlet.h"
#include "app/Key.h"
#include "app/Main.h"
#include "app/NativeTextInput.h"
#include "app/PelqFloatingButton.h"
#include "app/ScaleGUI.h"
#include "base/guard.h"
#include "base/text.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "game/screen/camera.h"
#include "login/LoginScr.h"
#include "login/SelectServerScr.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "ui/Dialog.h"
#include "ui/InfoDlg.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/Paint.h"
#include "world/Char.h"
#include "world/SmallImage.h"

namespace {
struct State {
  enum { endsWithCharacter };
  CANVAS_STATE(TAB_FIELD)
};
struct Return {
  bool isDue = false;  // return to the start screen at the next update
};

std::int64_t lastBlinkShortMs = 0, lastBlinkLongMs = 0;
int warningX = 0;
constexpr int warningHeight = 16, warningEnd = -441;

void setSize() {
  using namespace GameCanvas;
  width = MotherCanvas::getWidth();
  height = MotherCanvas::getHeight();
  halfWidth = width / 2, halfHeight = height / 2;
}

void loadImages() {
  using namespace GameCanvas;
  loadPuffImages();
  loadingSprite = loadImage("/u/f");
  Paint::loadImages();
  for (int i = 0; i < borderImages.size(); i++) borderImages[i] = loadImage(text("/hd/bd", i));
}

void blink(bool& on, std::int64_t& last, std::int64_t now, int every) {
  // Turns on for a single call and off at the next one. With 780, it comes on again once at least
  // 780 ms have passed since it last did.
  on = !on && now - last >= every;
  if (on) last = now;
}

bool isCovered() { return GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing; }

void updateScreen(const Ref<mScreen>& screen, bool isStripBusy) {
  using namespace GameCanvas;
  if (isLoading()) return;
  // Noted before update, which may use up the tap. Afterwards the tap is restored for updateKey,
  // but only if the same screen is still there and no dialog or menu has opened; otherwise one tap
  // would act twice.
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
  // The screen is fetched anew at each step, because a dialog, a menu or the screen itself may
  // have replaced it.
  if (auto screen = getCurrentScreen()) updateScreen(screen, isStripBusy);
  if (auto screen = getCurrentScreen(); screen && !isStripBusy && !isCovered()) screen->updateKey();
}

// Returns to the start screen. A login form stays open instead, because the player can fill it in without a connection;
// only a registration form over the game is closed.
void toStartScreen() {
  GameCanvas::endDialogs();
  const auto form = as<LoginScr>(GameCanvas::getCurrentScreen());
  if (!form || form->playsInBackground()) ClientManager::currentContext().selectServerScr->switchToMe();
}

void updateTab() {
  using namespace GameCanvas;
  if (getTaskBlinkTicks() > 0) setTaskBlinkTicks(getTaskBlinkTicks() - 1);
  InfoDlg::update();
  // Done after the screen's own update has finished, so the game isn't cleared while its code is
  // still running.
  if (tab<Return>().isDue) resetToLoginTab();
}

void paintWarning(mGraphics& g) {
  auto& font = *mFont::style4;
  // Only a text wider than the window moves, one pixel with each paint. The order of the
  // conditions matters, because the second one does the moving.
  if (font.getWidth(mResources::healthWarning) > GameCanvas::width && --warningX <= warningEnd)
    warningX = GameCanvas::width;
  g.setColor(0);
  g.fillRect(0, 0, GameCanvas::width, warningHeight);
  font.drawString(g, mResources::healthWarning, warningX, 0, mFont::LEFT);
}

void forgetGame() {
  Char::resetForLogin();
  GameScr::clearWorldLists();
  GameCanvas::endDialogs();
  GameCanvas::getMenu()->isShowing = false;
  InfoDlg::hide();
  GameScr::loadCamera();
  GameScr::setCameraX(100);
  GameScr::getPartyMembers().removeAllElements();
  GameScr::getClanMembers().removeAllElements();
  GameScr::getFriends().removeAllElements();
  GameScr::getEnemies().removeAllElements();
  Char::setClan(nullptr);
  GameScr::setCurrentInstance(nullptr);  // the next login gets a new game screen with its own soft keys
}
}  // namespace

namespace GameCanvas {
CANVAS_STATE(TAB_DEFINE)

bool isReduced() { return lowGraphic || mGraphics::zoomLevel == 1; }

Ref<mScreen> getCurrentScreen() { return ClientManager::currentContext().currentScreen; }
void setCurrentScreen(Ref<mScreen> screen) { ClientManager::currentContext().currentScreen = std::move(screen); }

void create() {
  setSize();
  GameScr::loadCamera();
  loadImages();
  GameMidlet::loadServerList();
  SmallImage::loadSheets();
  mScreen::initCommandBarHeight();
}

void initScreens() {
  setSize();
  auto& context = ClientManager::currentContext();
  context.loginScr = make<LoginScr>();
  context.selectServerScr = make<SelectServerScr>();
}

void update() {
  guard("GameCanvas.update ERROR: ", [] {
    const auto now = mSystem::currentTimeMillis();
    blink(blinkShort, lastBlinkShortMs, now, 780);
    blink(blinkLong, lastBlinkLongMs, now, 7800);
    // Runs from 0 to 10000 and then starts again, so differences between two ticks don't hold
    // across the wrap.
    if (++gameTick > 10000) gameTick = 0;
    updateShown();
  });
  // Guarded separately: a return to the start screen still happens if the screen's update has
  // failed.
  guard("GameCanvas.update ERROR: ", updateTab);
  // Drop input that nobody has used, so that it can't reach the next screen or account.
  ClientManager::runInTab(ClientManager::getActiveTab(), [] { clearKeyPressed(), wheel() = 0, pointerMoved(-1, -1); });
}

void paint(mGraphics& g) {
  const auto screen = getCurrentScreen();
  NativeTextInput::paintsUnderDialog = bool(getCurrentDialog());
  if (isLoading()) paintLoadingIcon(halfWidth, halfHeight, g, false);
  else if (screen) guard("paint", [&] { screen->paint(g); });
  NativeTextInput::paintsUnderDialog = false;
  guard("paint over the screen", [&] {
    // The screen may leave its own offset and clip behind, above all if an error cut its painting
    // short.
    resetTranslateClip(g);
    InfoDlg::paint(g);
    if (auto dialog = getCurrentDialog()) dialog->paint(g);
    else if (getMenu()->isShowing) getMenu()->paintMenu(g);
    resetTranslateClip(g);
    if (screen && screen->showsAccountStrip()) PelqFloatingButton::paint(g);
    if (showHealthWarning) paintWarning(g);
  });
}

void resetTranslateClip(mGraphics& g) {
  // Offsets add up, so moving by the negative of the present one brings the origin back to 0, 0.
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, width, height);
}

void paintLoadingIcon(int x, int y, mGraphics& g, bool still) {
  // The sprite holds three pictures of 16 pixels, one below the other: tick 5 gives 5 % 3 * 16 =
  // 32, the third.
  const int row = still ? 0 : gameTick % 3 * 16;
  g.drawRegion(loadingSprite, 0, row, 16, 16, 0, x, y, mGraphics::CENTER);
}

bool isInView(int x, int y) {
  const int dx = x - GameScr::getCameraX(), dy = y - GameScr::getCameraY();
  // Points up to 30 pixels below the view still count as visible; the other sides have no such
  // margin.
  return dx >= 0 && dx <= GameScr::viewWidth && dy >= 0 && dy <= GameScr::viewHeight + 30;
}

Ref<Image> loadImage(const std::string& name) { return loadImageRaw(text("/x", mGraphics::zoomLevel, name)); }
Ref<Image> loadImageRaw(const std::string& name) {
  const auto path = Main::res + name;
  auto image = Image::createImage(path);
  static std::set<std::string> missing;
  // Each missing path is logged once, though loading is tried again at every call. The caller then
  // gets null.
  if (!image && missing.insert(path).second) logError("ERROR LOAD:" + path);
  return image;
}

void resetToLoginScr() {
  setLoading(false);
  tab<Return>().isDue = true;
}

void resetToLoginTab() {
  tab<Return>().isDue = false;
  auto& context = ClientManager::currentContext();
  auto start = context.selectServerScr;
  if (!start) start = make<SelectServerScr>();
  auto login = context.loginScr;
  if (!login) login = make<LoginScr>();
  context.isLoggedIn = false;
  setLoading(false);
  // After a lost connection the routines, the values and the own character stay in the context;
  // otherwise resetSession clears them.
  const bool keepsGame = Session_ME::GetCurrent()->wasConnectionLost();
  guard(text("[RESET LOGIN TAB ", context.tabId + 1, "] "), forgetGame);
  if (!keepsGame) context.resetSession();
  context.selectServerScr = start;
  context.loginScr = login;
  // Set after resetSession, which leaves the account without a current screen.
  context.currentScreen = start;
  // A background account stops here, since gesture and text focus belong to the shown one. Its
  // start screen is opened when the player switches to it.
  if (!ClientManager::isOnScreen()) return;
  PelqFloatingButton::cancelGesture();
  NativeTextInput::ClearFocus();
  start->switchToMe();
}

void connect() {
  log(text("[Pelq][CONNECT REQUEST] TAB=", ClientManager::getCurrentTab() + 1, " SERVER=", ServerAddress::getName()));
  Session_ME::GetCurrent()->connect(ServerAddress::getServerHost(), ServerAddress::getServerPort());
}

void showServerUnreachable() { startMessageDlg(mResources::serverBusy, toStartScreen); }
}  // namespace GameCanvas
