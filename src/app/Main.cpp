#include "app/Main.h"

#include <algorithm>
#include <string>

#include "app/ClientBootstrap.h"
#include "app/ClientScheduler.h"
#include "app/PelqFloatingButton.h"
#include "app/SplashScr.h"
#include "app/canvas_frame.h"
#include "app/notices.h"
#include "app/quit.h"
#include "auto/offline_training.h"
#include "base/guard.h"
#include "base/text.h"
#include "login/GameMidlet.h"
#include "login/Reconnect.h"
#include "map/tile_images.h"
#include "net/Connection.h"
#include "net/Session_ME.h"
#include "platform/ClientFps.h"
#include "platform/ImageLoader.h"
#include "platform/RMS.h"
#include "platform/Sound.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "screen/Screen.h"
#include "settings/ClientSettings.h"
#include "tabs/ClientManager.h"
#include "tabs/ClientProfile.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/NativeTextInput.h"
#include "ui/ScaleGUI.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"

namespace {
bool isStarted = false;
Routines routines;
bool isPointerDown = false;
// isNewPress: no tick has handled the press yet. isQuickClick: the press was released before its first tick.
bool isNewPress = false, isQuickClick = false;
int lastX = 0, lastY = 0;

void startUp() {
  ClientProfile::parseCommandLine();
  ClientManager::initTabs();
  if (RMS::loadInt8("levelScreenKN") < 0) RMS::saveInt8("levelScreenKN", 0);
  mResources::setLanguage(std::max(0, RMS::loadInt8("indLanguage")));
  // These settings are the same for all accounts, so read them once here. Later only the player changes them.
  Sound::setEnabled(RMS::loadInt8("isSound") == 1);
  GameCanvas::lowGraphic = RMS::loadInt8("lowGraphic") == 1;
  GameCanvas::altKeyMap = RMS::loadInt8("mapKey") != 1;
  ClientFps::Init();
  ScaleGUI::init();
  GameMidlet::create();
  ClientBootstrap::bindNetwork();
  ClientSettings::load();
  ClientManager::currentContext().isReady = true;
  GameCanvas::create();
  SplashScr::resetTicks();
  SplashScr::getInstance()->switchToMe();
  runEvent(Moment::Started);
  Main::startRoutine(TileMap::readTileImages());
  isStarted = true;
  log(text("MAIN START SUCCESS - PROFILE ", ClientProfile::getProfile()));
}

// ---- Pointer
void release(bool isCancelled) {
  isQuickClick = false;
  if (!isPointerDown) return;
  isPointerDown = false;
  if (isCancelled) GameCanvas::isPointerClick() = false;
  GameCanvas::pointerReleased(lastX, lastY);
}

void pointer(const port::Event& e) {
  using Type = port::Event::Type;
  // A touchpad can press and release within one tick. Keep the release until the tick is over, because menus must see
  // the press first.
  if (isPointerDown && isNewPress && e.type == Type::PointerUp) isQuickClick = true;
  if (isQuickClick) return;
  const double scale = ScaleGUI::getDrawScale();
  lastX = std::clamp(int(e.x / scale), 0, GameCanvas::width);
  lastY = std::clamp(int(e.y / scale), 0, GameCanvas::height);
  if (e.type == Type::PointerDown) {
    isPointerDown = isNewPress = true;
    GameCanvas::pointerPressed(lastX, lastY);
  } else if (e.type == Type::PointerUp || e.type == Type::PointerCancel) {
    release(e.type == Type::PointerCancel);
  } else if (isPointerDown || e.type == Type::Wheel) {
    GameCanvas::pointerDragged(lastX, lastY);
  } else {
    GameCanvas::pointerMoved(lastX, lastY);
  }
}

// ---- Keys
// Escape closes what is on top: a dialog, a menu, or the list of accounts.
bool escape(const port::Event& e) {
  if (e.key != port::Escape || port::get().input.composing()) return false;
  if (GameCanvas::getCurrentDialog()) GameCanvas::cancelDialog();
  else if (GameCanvas::getMenu()->isShowing) GameCanvas::keyPressed(port::F2);
  else return PelqFloatingButton::closeList();
  return true;
}

// If the right soft key of a screen of the game says "close", Escape works like that key.
bool closesView(const port::Event& e) {
  const auto screen = GameCanvas::getCurrentScreen();
  return e.key == port::Escape && screen && screen->playsInBackground() && screen->right &&
         screen->right->caption == mResources::close;
}

// Key repeat is ignored for these keys. Otherwise a key that is held down would also answer the dialog that it has
// opened.
bool isAnswerKey(int key) {
  return key == port::Enter || key == port::KeypadEnter || key == port::Escape || key == port::F1 || key == port::F2;
}

void keyDown(const port::Event& e) {
  if (e.repeat && isAnswerKey(e.key)) return;
  if (NativeTextInput::HandleEvent(e) || escape(e)) return;
  if (closesView(e)) return GameCanvas::keyPressed(port::F2);
  GameCanvas::keyPressed(e.key, e.repeat);
}
void keyUp(const port::Event& e) {
  // keyDown() may have passed Escape on as F2, so release F2 as well.
  if (e.key == port::Escape) GameCanvas::keyReleased(port::F2);
  GameCanvas::keyReleased(e.key);
}

void focusLost() {
  NativeTextInput::ClearFocus();
  PelqFloatingButton::cancelGesture();
  release(true);
}

// Called when the system pauses the program. For each account with offline training switched on, asks the server to go
// on training the character after the player has left the game.
void pause() {
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    ClientManager::runInTab(tab, [&] {
      if (ClientManager::isTabReady(tab) && ClientSettings::getPreferences().AutoOffline) SendOfflineTraining();
    });
}

// Asks before closing if an account plays or reconnects. Closing the window again while that question is shown quits
// the program; in its first second this is ignored, because it may be a double click.
void closeWindow() {
  int playing = 0;
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    playing += ClientManager::contextAt(tab)->isLoggedIn || Reconnect::of(tab).isOn();
  static Weak<Dialog> question;
  const auto shown = as<MsgDlg>(GameCanvas::getCurrentDialog());
  const bool isAsked = shown && question.get() == shown;
  if (isAsked && !GameCanvas::isPauseOver(shown->shownSince)) return;
  if (playing == 0 || isAsked) return Main::quitApplication();
  GameCanvas::ask(mResources::format(mResources::askClose, std::to_string(playing)),
                  make<Command>(mResources::ok, Main::quitApplication));
  question = GameCanvas::getCurrentDialog();
}

void dispatch(const port::Event& e) {
  using Type = port::Event::Type;
  if (e.type < Type::PointerDown && !e.repeat) GameCanvas::lastInputMs = mSystem::currentTimeMillis();
  switch (e.type) {
    case Type::KeyDown: return keyDown(e);
    case Type::KeyUp: return keyUp(e);
    case Type::Text:
    case Type::Compose: NativeTextInput::HandleEvent(e); return;
    case Type::PointerDown:
    case Type::PointerMove:
    case Type::PointerUp:
    case Type::PointerCancel: return pointer(e);
    case Type::Wheel: pointer(e); return GameCanvas::wheelTurned(e.wheel);
    case Type::FocusLost: return focusLost();
    case Type::Pause: return pause();
    case Type::CloseRequest: return closeWindow();
    default: return;
  }
}

// ---- The steps of each tick and frame. An exception ends only its own step.
struct Step {
  std::string_view tag;
  void (*run)();
};
bool isGameShown() { return bool(as<GameScr::Screen>(GameCanvas::getCurrentScreen())); }
constexpr Step tickSteps[] = {{"scheduler", ClientScheduler::tick}, {"smooth motion", ClientRender::CaptureFrame}};
constexpr Step frameSteps[] = {{"frame rate", ClientFps::Tick},
                               {"icons", SmallImage::update},
                               {"text input", NativeTextInput::update},
                               {"notices", Notices::update}};

bool isRunning() { return isStarted && !Main::isQuitting(); }
}  // namespace

bool Main::hasStarted() { return isStarted; }
bool Main::isQuitting() { return Quit::hasBegun(); }
void Main::startRoutine(Routine r) { routines.start(std::move(r)); }
void Main::quitApplication() { Quit::request(); }

void Main::start() {
  environment.steadyMs = [] { return std::int64_t(port::get().host.now() * 1000); };
  environment.currentTab = ClientManager::getCurrentTab;
  environment.log = [](LogLevel level, std::string_view line) { port::get().host.log(level, line); };
  ScaleGUI::restoreWindowSize();
  if (!guard("MAIN START ERROR: ", startUp)) port::get().host.quit();
}

void Main::event(const port::Event& e) {
  if (e.type == port::Event::Type::QuitRequest) return quitApplication();
  ClientRender::HasInput = true;
  if (isRunning()) guard("event", [&] { dispatch(e); });
}

void Main::fixedTick() {
  if (!isRunning()) return;
  for (auto& step : tickSteps) guard(step.tag, step.run);
  isNewPress = false;
  if (isQuickClick) release(false);
}

void Main::frame() {
  if (isRunning())
    for (auto& step : frameSteps) guard(step.tag, step.run);
  routines.step();
}

void Main::paint(port::Painter& painter) {
  if (!isStarted) return;
  painter.scale(float(ScaleGUI::scale));
  mGraphics g;
  ClientRender::BeginPaint(isGameShown());
  guard("paint", [&] { GameCanvas::paint(g); });
  ClientRender::EndPaint();
}

void Main::stop() {
  Quit::finish();
  // Wait for the connection threads, because they use platform objects that end with the program. Only a DNS lookup may
  // take longer than these 300 ms.
  Connection::waitForThreads(300);
  ImageLoader::stop();
}
