// Registering a new account: the second mode of LoginScr.
#include <algorithm>

#include "base/hook.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/SelectServerScr.h"
#include "login/account.h"
#include "login/login_attempt.h"
#include "login/servers.h"
#include "login/start_screen.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "screen/menu/game_menu.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "ui/TField.h"
#include "world/characters/Char.h"

namespace {
// Counts from startRegistration(), so the time for connecting is part of the limit as well as the
// wait for the answer.
constexpr int limitMs = 20000;

bool isDigit(char c) { return c >= '0' && c <= '9'; }
bool isWordLetter(char c) { return isDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }

bool isAccountName(const std::string& s) {
  return s.size() >= 5 && s.size() <= 32 && std::all_of(s.begin(), s.end(), isWordLetter);
}
bool isPhoneNumber(const std::string& s) {
  return s.size() == 10 && s[0] == '0' && std::all_of(s.begin(), s.end(), isDigit);
}
bool isPassword(const std::string& s) { return length(s) >= 6 && length(s) <= 64; }

// ---- For the main menu of the game: a guest can register to keep the character.
constexpr int minLevelToRegister = 3;

void registerFromGame() {
  GameCanvas::endDialog();
  LoginScr::getInstance()->openRegistration();
}
void askRegister() {
  GameCanvas::ask(mResources::askRegisterToKeepCharacter, make<Command>(mResources::continueCaption, registerFromGame));
}
Action registration() {
  // A guest at level 3 gets askRegister. At level 2, or with an account that is not a guest's, the
  // result is a null Action.
  const bool mayRegister = Char::ownChar()->level >= minLevelToRegister && Account::current().isGuest();
  return mayRegister ? askRegister : nullptr;
}
const SetHook hook{GameScr::registration, registration};
}  // namespace

void LoginScr::openRegistration() {
  switchToMeInMode(true);
  // The login screen is kept between visits, so the flags and texts of an earlier form have to be
  // cleared here.
  isRegistering = isRegisterSent = false;
  for (auto& field : fields()) field->setText("");
  focusField(0);
}

void LoginScr::submitRegistration() {
  // While a registration runs, a second press is ignored before validation. So
  // validateRegistration() can't rewrite the fields that updateRegistration() still has to send.
  if (!isRegistering && validateRegistration()) startRegistration();
}

// Checks cleaned copies of the name and the phone number and leaves the fields as typed until
// every rule holds. The password is taken as it is, because spaces in it count.
bool LoginScr::validateRegistration() {
  const auto account = toLower(trim(accountField->text)), phone = trim(phoneField->text);
  const auto& password = passwordField->text;
  const struct {
    bool isGood;
    int field;
    const std::string& complaint;
  } checks[] = {{isAccountName(account), 0, mResources::accountRule},
                {isPassword(password), 1, mResources::passwordRule},
                {confirmField->text == password, 1, mResources::passwordsDiffer},
                {isPhoneNumber(phone), 3, mResources::phoneRule}};
  // The order of the table decides which complaint is shown, and only the first one is. Passwords
  // that differ lead to field 1, like a password that breaks the rule, so both cases empty the two
  // password fields below.
  for (auto& check : checks) {
    if (check.isGood) continue;
    // Focus the field with the mistake before the notice opens. Otherwise the previous field would stay active, and the
    // new password would appear in it.
    focusField(check.field);
    GameCanvas::startOKDlg(check.complaint);
    // The player can't see typing errors in a password, so both have to be typed again.
    if (check.field == 1) passwordField->setText(""), confirmField->setText("");
    return false;
  }
  // The cleaned values go back into the fields because updateRegistration() reads them from there
  // when the connection is up, perhaps many ticks later.
  accountField->setText(account);
  phoneField->setText(phone);
  return true;
}

void LoginScr::startRegistration() {
  // Checked before anything changes: without a valid server, a running reconnect goes on and no
  // flag is set.
  if (!servers::isValidIndex(servers::chosen())) return GameCanvas::startOKDlg(mResources::chooseServerFirst);
  Reconnect::current().end();
  isRegistering = true;
  isRegisterSent = false;
  registerStartTime = mSystem::currentTimeMillis();
  GameCanvas::startCancelDlg(mResources::registeringNow, Action(this, &LoginScr::cancelRegistration));
  // This only asks for the connection. The request itself is sent by updateRegistration() once the
  // session is connected.
  GameCanvas::connect();
}

// Moves a running registration on by polling. If it began at 1000 ms, it still waits at 21000, and
// is cancelled at 21001 because the difference must exceed the limit.
void LoginScr::updateRegistration() {
  if (!isRegistering) return;
  if (mSystem::currentTimeMillis() - registerStartTime > limitMs) {
    // Clears isRegistering, so the next update returns at once instead of reporting the same
    // timeout again.
    cancelRegistration();
    GameCanvas::startOKDlg(mResources::registrationNotAnswered);
  } else if (!isRegisterSent && Session_ME::isCurrentConnected()) {
    // Set before sending, so each attempt sends its details and its request once, however many
    // updates pass until the answer.
    isRegisterSent = true;
    sendClientDetails();
    const Account account{accountField->text, passwordField->text, Account::Registering};
    if (playsInBackground()) Account::addPossibleAccount(account);
    Service::GetCurrent()->registerAccount(account.name, account.password, phoneField->text);
  }
}

void LoginScr::registrationSucceeded(const Account& account) {
  // Read before the mode and the screens change, because the branch below must follow the
  // situation in which the answer came.
  const bool isOverGame = playsInBackground();
  // Used for success too: it only clears the two flags and ends the wait.
  registrationFailed();
  Account::keep(account);
  setMode(false);
  if (isOverGame) {  // end the guest's game
    Session_ME::GetCurrent()->close();
    GameCanvas::resetToLoginTab();
  } else SelectServerScr::getInstance()->switchToMe();
  // Must come last. resetToLoginTab() ends all dialogs on its way, and would close this notice if
  // it were already open.
  GameCanvas::startOKDlg(mResources::registered);
}

void LoginScr::registrationFailed() {
  isRegistering = isRegisterSent = false;
  GameCanvas::endWait();
}

// A guest's game uses the same session as the form over it, so the connection is closed only if no
// game runs behind the form.
void LoginScr::cancelRegistration() {
  registrationFailed();
  if (!playsInBackground()) Session_ME::GetCurrent()->close();
}

void LoginScr::closeRegistration() {
  const bool isOverGame = playsInBackground();
  // Cancel while the form is still in its registration mode, because cancelRegistration() asks
  // playsInBackground() again.
  if (isRegistering) cancelRegistration();
  for (auto& field : fields()) field->setFocus(false);
  setMode(false);
  GameCanvas::getMenu()->isShowing = false;
  // Only the shown account may do this. One in the background would take the focus from the field
  // in which the player is typing.
  if (ClientManager::isOnScreen()) NativeTextInput::ClearFocus();
  GameCanvas::clearPointer();
  if (isOverGame) GameScr::instance()->switchToMe();
  else SelectServerScr::getInstance()->switchToMe();
}
