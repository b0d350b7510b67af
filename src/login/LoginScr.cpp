#include "login/LoginScr.h"

#include <algorithm>

#include "base/text.h"
#include "login/GameMidlet.h"
#include "login/Reconnect.h"
#include "login/SelectServerScr.h"
#include "login/account.h"
#include "login/login_attempt.h"
#include "login/login_background.h"
#include "map/canvas_background.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "panel/game_below.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "port/port.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "ui/links.h"

namespace {
constexpr const char* webHostKey = "pelq.web.host";  // setting: the website where players reset their password
constexpr const char* resetPage = "/app/index.php?for=event&do=resetpass";
constexpr int pitch = 35, padding = 15, frameWidth = 184;

struct State {
  enum { outlivesLogin };
  bool loginSent = false;
};

Ref<TField> makeField(const std::string& title, int type) {
  auto field = make<TField>();
  field->hint = title;
  field->setInputType(type);
  return field;
}

void openResetPage() {
  GameCanvas::endDialog();
  GameMidlet::openLink(port::get().store.get(webHostKey).value_or("") + resetPage);
}

// Asks the game server how the player gets the password back. Used if no website is set.
void requestPassword(const std::string& account) {
  if (account.empty()) return GameCanvas::startOKDlg(mResources::accountNameMissing);
  startConnecting();
  sendClientDetails();
  Service::GetCurrent()->requestPassword(toLower(account));
  startLoginTimeout(replyTimeoutMs);
}

void askReset() {
  if (port::get().store.get(webHostKey))
    return GameCanvas::ask(mResources::askResetPassword, make<Command>(mResources::ok, openResetPage));
  GameCanvas::askText(mResources::accountName, TField::longest, requestPassword,
                      LoginScr::getInstance()->accountField->text);
}

// For the support: the account name "showimei" doesn't log in, but shows the identifier of this computer.
bool showDeviceIdIfAsked(const std::string& account) {
  if (account != "showimei") return false;
  GameCanvas::startOKDlg("IMEI : " + port::get().host.deviceId());
  return true;
}
}  // namespace

bool LoginScr::isLoginSent() { return tab<State>().loginSent; }
void LoginScr::setLoginSent(bool sent) { tab<State>().loginSent = sent; }
Ref<LoginScr> LoginScr::getInstance() { return ClientManager::currentContext().loginScr; }
void LoginScr::loadLogo() {
  if (!logo) logo = GameCanvas::loadImage("/tt");
}

LoginScr::LoginScr()
    : accountField(makeField(mResources::account, TField::INPUT_PLAIN)),
      passwordField(makeField(mResources::password, TField::INPUT_PASSWORD)),
      confirmField(makeField(mResources::repeatPassword, TField::INPUT_PASSWORD)),
      phoneField(makeField(mResources::phoneNumber, TField::INPUT_NUMERIC)),
      loginCommand_(make<Command>(mResources::ok, Action(this, &LoginScr::useTypedAccount))),
      registerCommand_(make<Command>(mResources::registerCaption, Action(this, &LoginScr::submitRegistration))) {
  loadLogo();
  for (auto& field : {accountField, passwordField, confirmField, phoneField})
    field->doneCommand = make<Command>("", Action(this, &LoginScr::submitByEnter));
  fillFields();
  setMode(false);
}

void LoginScr::fillFields() {
  const auto account = Account::forForm();
  accountField->setSelectedText(account.name);
  passwordField->setSelectedText(account.password);
}

// Clears the suggested password when the player types another account name. The password is hidden, so the player
// couldn't see that it belongs to the old name.
void LoginScr::clearSuggestedPassword() {
  if (passwordField->isAllSelected && accountField->text != Account::forForm().name) passwordField->setText("");
}

Array<Ref<TField>> LoginScr::fields() const {
  if (isRegistration) return {accountField, passwordField, confirmField, phoneField};
  return {accountField, passwordField};
}

void LoginScr::setMode(bool registration) {
  isRegistration = registration;
  left = make<Command>(mResources::cancel, Action(this, &LoginScr::goBack));
  center = registration ? nullptr : make<Command>(mResources::forgotPassword, askReset);
  right = registration ? registerCommand_ : loginCommand_;
  layoutFields();
}

void LoginScr::switchToMe() {
  fillFields();
  switchToMeInMode(false);
  GameScr::getTimeCountdowns().removeAllElements();
  focusField(0);
}

void LoginScr::switchToMeInMode(bool registration) {
  setMode(registration);
  dropPendingLogin();
  GameCanvas::setBgLoadedType(-100);
  login_background::load();
  mScreen::switchToMe();
  GameCanvas::setMenu(make<Menu>());
  GameCanvas::isGprs = false;
}

// A guest can register without leaving the game, which continues behind the form.
bool LoginScr::playsInBackground() const { return isRegistration && ClientManager::currentContext().isLoggedIn; }

void LoginScr::comeBack() {
  GameCanvas::setBgLoadedType(-100);
  login_background::load();
}

void LoginScr::update() {
  if (playsInBackground()) updateGameBelow(self(this));
  updateRegistration();
  login_background::drift();
  layoutFields();
  const auto all = fields();
  for (auto& field : all) field->update();
  const auto written = std::ranges::find_if(all, [](auto& field) { return field->isFocus; });
  if (written == all.end()) {
    if (!GameCanvas::getCurrentDialog() && ClientManager::isOnScreen()) focusField(focusIndex);
  } else if (const int index = int(written - all.begin()); std::exchange(focusIndex, index) != index) {
    log(text("[LOGIN INPUT] TAB=", ClientManager::getCurrentTab() + 1, " field=", index));
  }
  clearSuggestedPassword();
}

// Places the fields below each other, and leaves space for the logo above them if the screen is high enough.
void LoginScr::layoutFields() {
  const auto all = fields();
  const int fieldH = mScreen::fieldHeight + 2, room = GameCanvas::height - mScreen::commandBarHeight - 8;
  const int h = 2 * padding + (all.size() - 1) * pitch + fieldH;
  const int logoH = Image::heightOf(logo);
  const int top = h + logoH <= room ? (room - h - logoH) / 2 + logoH : (room - h) / 2 + 4;
  const int w = frameWidth - 29;
  for (int i = 0; i < all.size(); i++) {
    all[i]->x = mScreen::formCentreX(frameWidth) - w / 2;
    all[i]->y = top + padding + i * pitch;
    all[i]->width = w;
    all[i]->height = fieldH;
  }
}

void LoginScr::updateKey() {
  if (keys::takeUp()) cycleFocus(true);
  if (keys::takeDown()) cycleFocus(false);
  if (keys::takeFire()) submitByEnter();
  mScreen::updateKey();
  GameCanvas::clearKeyPressed();
}

// Focuses one field and takes the focus from all others. The previous field may have kept it while another account was
// shown, and would get the text that the player types.
void LoginScr::focusField(int index) {
  const auto all = fields();
  focusIndex = index;
  for (auto& field : all) field->setFocus(field == all[index]);
}

void LoginScr::cycleFocus(bool backwards) {
  const int n = fields().size();
  focusField((focusIndex + (backwards ? n - 1 : 1)) % n);
}

// Enter goes to the first empty field; if there is none, it confirms the form. A registration is submitted at once,
// because that tells the player what is missing.
void LoginScr::submitByEnter() {
  if (isRegistration) return registerCommand_->performAction();
  const auto all = fields();
  for (int i = 0; i < all.size(); i++)
    if (all[i]->text.empty()) return focusField(i);
  loginCommand_->performAction();
}

void LoginScr::goBack() {
  NativeTextInput::ClearFocus();
  if (isRegistration) return closeRegistration();
  SelectServerScr::getInstance()->switchToMe();
}

void LoginScr::paint(mGraphics& g) {
  login_background::paint(g);
  if (GameCanvas::getCurrentDialog()) return;
  const auto all = fields();
  const int top = all[0]->y - padding, bottom = all[all.size() - 1]->y + all[0]->height + padding;
  const int middle = mScreen::formCentreX(frameWidth);
  const int logoY = top - 4 - Image::heightOf(logo);
  if (logoY >= 0) g.drawImage(logo, middle, logoY, mGraphics::TOP_CENTER);
  Paint::paintFrame(middle - frameWidth / 2, top, frameWidth, bottom - top, g);
  for (auto& field : all) field->paint(g);
  mFont::style12->drawString(g, isLoginSent() ? Session_ME::getCurrentTrafficText() : GameMidlet::version,
                             GameCanvas::width - 5, 5, mFont::RIGHT);
  mScreen::paint(g);
}

// Uses the typed login data and returns to the start screen, where "continue" logs in with it. If both fields are
// empty, the login data stays as it was.
void LoginScr::useTypedAccount() {
  const auto name = toLower(trim(accountField->text));
  if (showDeviceIdIfAsked(name)) return;
  const bool hasPassword = !passwordField->text.empty();
  if (name.empty() == hasPassword) return focusField(hasPassword ? 0 : 1);
  if (hasPassword) {
    Reconnect::current().end();
    Account::use({name, passwordField->text, Account::Typed});
  }
  SelectServerScr::getInstance()->switchToMe();
}
