/*
 * Runs the start menu and turns the chosen row into a login, an account form or the server list.
 * Input goes first to the pause after a lost connection, then to the server list if it is open,
 * and only then to the rows, where keys and taps both end in performSelectedRow(). The row numbers
 * are shared by getMenuLabel() and performSelectedRow(), so change them together. Layout is
 * computed anew for input and for painting, which keeps the touch areas on the painted rows. The
 * settings ask for confirmation, store the choice and then request to quit.
 */
#include "login/SelectServerScr.h"

#include <algorithm>

#include "base/text.h"
#include "login/GameMidlet.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/account.h"
#include "login/login_attempt.h"
#include "login/login_background.h"
#include "login/servers.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/Res.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "port/port.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/ScaleGUI.h"
#include "ui/direction_keys.h"

namespace {
constexpr const char* guestUser = "-1";
constexpr int rows = 4, serverRow = 3;

struct WindowSize {
  int w = 0, h = 0;
};
constexpr WindowSize sizes[] = {{480, 320}, {960, 640}, {1024, 600}, {1280, 720}, {1440, 810}, {1778, 1000}};

// The password for guest accounts. It is a stored setting, because another server may use a different one.
std::string guestPassword() { return port::get().store.get("pelq.guest.password").value_or("80631"); }

// Shows the warning about long playing, if the account's server wants it.
void showWarning() { GameCanvas::showHealthWarning = RMS::loadInt8("isKiemduyet") == 0; }
const At shown(Moment::TabShown, "health warning", showWarning);

// Opens a form for another account. Asks first if the player has a guest account, because its character would be lost.
void openFormForOtherAccount(void (*form)()) {
  const auto& account = Account::current();
  // isGuest() is also true for an empty name, so the empty name is checked on its own: without an
  // account there is nothing to lose and nothing to ask.
  if (account.name.empty() || !account.isGuest()) return form();
  // Captures the function pointer by value, because the command runs after this function has
  // returned. The question is closed before the form opens.
  const auto yes = [form] { GameCanvas::endDialogs(), form(); };
  GameCanvas::ask(mResources::accountNotVerified, make<Command>(mResources::continueCaption, yes));
}

void closeMenuAndDialogs() {
  GameCanvas::getMenu()->isShowing = false;
  GameCanvas::endDialogs();
}

// ---- Settings. A new window size or zoom level takes effect at the next start, so these commands ask and then quit.
void askBeforeQuitting(const std::string& question, Action end) {
  GameCanvas::ask(question, make<Command>(mResources::ok, std::move(end)));
}
void askRestart(Action choose) {
  askBeforeQuitting(mResources::askRestart, [choose] {
    closeMenuAndDialogs();
    // Stores the choice before the quit is requested, so that the next start finds it.
    choose({});
    runEvent(Moment::QuitRequested);
  });
}

void showScreenSizes() {
  MyVector<Command> list;
  const auto add = [&](const std::string& caption, WindowSize size) {
    list.addElement(
        make<Command>(caption, [size] { askRestart([size] { ScaleGUI::saveWindowSize(size.w, size.h); }); }));
  };
  // The empty size, 0 x 0, is what gets saved for the automatic choice.
  add(mResources::automatic, {});
  const auto monitor = port::get().host.monitor();
  // A monitor width below 1 counts as unknown, and then all sizes are offered. A monitor of 1366 x
  // 768 gets the sizes up to 1280 x 720, because 1440 is too wide.
  for (auto& size : sizes)
    if (monitor.w < 1 || (size.w <= monitor.w && size.h <= monitor.h)) add(text(size.w, "x", size.h), size);
  GameCanvas::getMenu()->startAt(list);
}

// The level is a template parameter, so each instance is a plain function that can be a menu
// action without capturing anything. Level 5 isn't a zoom level of its own: it is saved as 4
// together with the wide setting. Levels below 4 leave the wide setting as it was.
template <int level>
void chooseZoom() {
  askRestart([] {
    if (level >= 4) ScaleGUI::saveWideZoom(level == 5);
    RMS::saveInt8("lastZoomlevel", std::min(level, 4));
  });
}

void showZoomLevels() {
  const auto ifRoom = [](int zoom, Action choose, bool isWide = false) {
    // A level without enough room gets an empty action. The wide entry is tested as zoom 4 with
    // isWide set, because that is how chooseZoom<5> saves it.
    return ScaleGUI::hasRoomFor(zoom, isWide) ? choose : Action();
  };
  GameCanvas::showMenu({{"Zoom 1", chooseZoom<1>},
                        {"Zoom 2", ifRoom(2, chooseZoom<2>)},
                        {"Zoom 3", ifRoom(3, chooseZoom<3>)},
                        {mResources::zoomNear, ifRoom(4, chooseZoom<4>)},
                        {mResources::zoomWide, ifRoom(4, chooseZoom<5>, true)}});
}

void reset() {
  closeMenuAndDialogs();
  RMS::clearProfile();
  runEvent(Moment::QuitRequested);
}
void askReset() { askBeforeQuitting(mResources::askResetGame, reset); }

// The logo and the four rows below it. On low screens the rows are closer together, or the logo is left out.
struct Layout {
  Layout() {
    middle = mScreen::formCentreX(w);
    x = middle - w / 2;
    const int room = GameCanvas::height - 2 * margin;
    // The logo stays only if the four rows keep their smallest height, 4 * 26 = 104. With a canvas
    // height of 240, room is 232: a logo of 120 leaves 112 and stays, one of 130 leaves 102 and is
    // dropped.
    const int logo = Image::heightOf(LoginScr::logo), logoH = room - logo >= rows * minRowHeight ? logo : 0;
    // Shares the rest among the rows, within 26 to 35. The 112 pixels from the example above give
    // 28; without a logo, 232 / 4 = 58 is cut to 35.
    pitch = std::clamp((room - logoH) / rows, minRowHeight, 35);
    rowH = pitch - 7;
    // Centres logo and rows together in the space left over. If even the rows don't fit, they
    // start at the margin.
    logoY = margin + std::max(0, (room - logoH - rows * pitch) / 2);
    top = logoY + logoH + 4;
    hasLogo = logoH > 0;
  }
  int yOf(int row) const { return top + row * pitch; }
  int rowAtPointer() const {
    // The 7 pixels between two rows belong to neither, so a touch there gives -1.
    for (int i = 0; i < rows; i++)
      if (GameCanvas::isPointerHoldIn(x, yOf(i), w, rowH)) return i;
    return -1;
  }

  static constexpr int margin = 4, minRowHeight = 26, w = 150;
  int middle = 0, x = 0, top = 0, pitch = 0, rowH = 0, logoY = 0;
  bool hasLogo = false;
};
}  // namespace

Ref<SelectServerScr> SelectServerScr::getInstance() { return ClientManager::currentContext().selectServerScr; }

void SelectServerScr::switchToMe() {
  list_.isOpen = false;
  showWarning();
  login_background::load();
  mScreen::switchToMe();
  login_background::choose();
  selectedRow = -1;
  // Only a reconnecting account gets the input pause; 0 turns it off for the others.
  ignoresInputSince_ = Reconnect::current().isOn() ? mSystem::currentTimeMillis() : 0;
  left = make<Command>(mResources::settingsCaption, Action(this, &SelectServerScr::showSettings));
  // Without complete login data, the server saved last is used. Otherwise the server in use stays.
  if (Account::current().name.empty() || Account::current().password.empty()) servers::use(servers::saved());
  LoginScr::loadLogo();
}

std::string SelectServerScr::getMenuLabel(int row) const {
  if (row == serverRow) {
    // The chosen index may not fit the list of servers; then the label has no name after the
    // caption.
    const int server = servers::chosen();
    return mResources::server + (servers::isValidIndex(server) ? GameMidlet::serverNames[server] : "");
  }
  if (row == 1) return mResources::registerCaption;
  if (row == 2) return mResources::changeAccount;
  const auto& account = Account::current();
  if (account.name.empty()) return mResources::playNew;
  // A guest's account name isn't shown.
  return account.isGuest() ? mResources::playOn : text(mResources::playOn, ": ", account.name);
}

void SelectServerScr::update() { login_background::drift(); }

void SelectServerScr::escape() { list_.isOpen = false; }

void SelectServerScr::updateKey() {
  // After a lost connection, ignore input until the player has pressed nothing for a second. Otherwise keys and clicks
  // that were meant for the game would choose a row.
  if (ignoresInputSince_ > 0 &&
      mSystem::currentTimeMillis() - std::max(ignoresInputSince_, GameCanvas::lastInputMs) < GameCanvas::pauseMs) {
    // Dropped before mScreen::updateKey() runs, so that the soft keys don't see these presses
    // either.
    GameCanvas::pressedKeys().clear();
    mScreen::updateKey();
    return GameCanvas::clearKeyPressed();
  }
  ignoresInputSince_ = 0;
  // The open list takes all input, and the return keeps the same key or tap from reaching the rows
  // behind it.
  if (list_.isOpen) {
    if (const int chosen = list_.update(); chosen >= 0) chooseServer(chosen);
    return;
  }
  // Adding rows - 1 steps back without a negative number: row 0 goes to (0 + 3) % 4 = 3.
  if (keys::takeUp()) selectedRow = (selectedRow + rows - 1) % rows;
  if (keys::takeDown()) selectedRow = (selectedRow + 1) % rows;
  if (keys::takeFire()) {
    // With no row highlighted yet, fire performs the first row, which starts playing.
    selectedRow = std::max(selectedRow, 0);
    performSelectedRow();
  }
  const int touched = Layout().rowAtPointer();
  if (touched >= 0) selectedRow = touched;
  if (touched >= 0 && GameCanvas::isPointerJustRelease()) {
    // Read before the pointer is cleared. The clearing in turn comes before the row's action, so
    // that whatever opens doesn't get the same release.
    const bool isClick = GameCanvas::isPointerClick();
    GameCanvas::clearPointer();
    if (isClick) Sound::click(), performSelectedRow();
  }
  mScreen::updateKey();
  GameCanvas::clearKeyPressed();
}

void SelectServerScr::performSelectedRow() {
  switch (selectedRow) {
    case 0: return Account::current().name.empty() ? playAsGuest() : playOn();
    case 1: return openFormForOtherAccount([] { LoginScr::getInstance()->openRegistration(); });
    case 2: return openFormForOtherAccount([] { LoginScr::getInstance()->switchToMe(); });
    case 3: return list_.open(servers::chosen());
  }
}

void SelectServerScr::paint(mGraphics& g) {
  login_background::paint(g);
  if (list_.isOpen) return list_.paint(g);
  const Layout l;
  if (l.hasLogo) g.drawImage(LoginScr::logo, l.middle, l.logoY, mGraphics::TOP_CENTER);
  // The rows would show behind a dialog or menu, so only the background and the logo are painted
  // then.
  if (GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing) return;
  const auto& font = mFont::style7;
  for (int i = 0; i < rows; i++) {
    const int y = l.yOf(i);
    g.setColor(i == selectedRow ? Paint::panelColor : Paint::darkColor);
    g.fillRect(l.x, y, l.w, l.rowH);
    Paint::paintFrameBorderOnly(l.x, y, l.w, l.rowH, g);
    Paint::paintShrunkToFit(g, font, getMenuLabel(i), l.x + l.w / 2, y + (l.rowH - font->getHeight()) / 2, l.w - 8);
  }
  if (const auto& reconnect = Reconnect::current(); reconnect.isOn()) {
    // The seconds are widened to 64 bits before they are multiplied, so the product in
    // milliseconds can't overflow 32 bits.
    const auto when =
        Res::timeLeftText(mSystem::currentTimeMillis(), std::int64_t{reconnect.secondsToNextTry()} * 1000);
    // yOf(rows) is the place just below the last row.
    mFont::style10->drawStringShadow(g, text(mResources::reconnecting, " ", when), l.middle, l.yOf(rows), mFont::CENTER,
                                     mFont::style12);
  }
  mScreen::paint(g);
}

void SelectServerScr::playOn() {
  // While this account reconnects, only skip the pause. A normal login would end the reconnecting, and if the server is
  // still down, nothing would try again.
  if (Reconnect::current().retryNow()) return;
  startConnecting();
  sendLogin(Account::current());
}

void SelectServerScr::playAsGuest() {
  startConnecting();
  // The guest login goes straight to sendLogin(); Account::current() isn't changed here.
  sendLogin({guestUser, guestPassword()});
}

void SelectServerScr::chooseServer(int index) {
  selectedRow = 0;  // so that Enter starts playing on the chosen server
  // Choosing the same server again while reconnecting changes nothing, so the running attempts go
  // on.
  if (index != servers::chosen() || !Reconnect::current().isOn()) servers::choose(index);
}

void SelectServerScr::showSettings() {
  GameCanvas::showMenu({{mResources::screenCaption, showScreenSizes},
                        {mResources::chooseZoom, showZoomLevels},
                        {mResources::resetGame, askReset}});
}
