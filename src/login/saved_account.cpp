// What the running TAB logs in with, and where that is kept.
#include <algorithm>
#include <cstring>

#include "app/character_settings.h"
#include "base/random.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/RegisterScr.h"
#include "login/SelectServerScr.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "port/port.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/player_name.h"

namespace {
struct State {
  enum { outlivesLogin };
  std::string account, password, pendingAccount, pendingPassword;
  std::string character;  // of the account, the one that played last
  int server = 0;
};
// Whose game a lost link has left in the TAB; forgotten together with it.
struct Kept {
  std::string character, server;
  bool operator==(const Kept&) const = default;
};
// Nothing of the old one stays in memory, or in what is saved of it after a crash.
void replace(std::string& secret, std::string value) {
  ::explicit_bzero(secret.data(), secret.size());
  secret = std::move(value);
}

// Opened again, the TAB reads it from what is saved.
void forgetPassword() {
  replace(tab<State>().password, "");
  replace(tab<State>().pendingPassword, "");
  const auto form = LoginScr::getInstance();
  if (!form) return;
  form->passwordField->setText("");
  form->confirmField->setText("");
}
const At closing{Moment::TabClosing, "forget password", forgetPassword};

// Each server has an account of its own.
std::string recordOf(std::string_view name) { return text(name, '@', ServerAddress::getName()); }

// The game's data, too, were once kept without their server: then nothing tells where somebody has played.
bool mayHavePlayedHere() {
  auto& store = port::get().store;
  if (store.get(recordOf("dataVersion"))) return true;
  return std::ranges::none_of(store.keys(), [](auto& key) { return key.starts_with("dataVersion@"); });
}

// Accounts were once kept without their server: such a one belongs where the program has played before.
void adoptOldAccount() {
  const auto account = RMS::loadString("acc");
  if (!account || RMS::loadString(recordOf("acc")) || !mayHavePlayedHere()) return;
  RMS::saveString(recordOf("acc"), *account);
  RMS::saveRecord(recordOf("pass"), RMS::loadRecord("pass"));
  RMS::deleteRecord("acc");
  RMS::deleteRecord("pass");
}

std::string characterRecord() { return recordOf(text("character of ", tab<State>().account)); }

// Of the guest who plays: his characters go over to it, also when no answer comes.
std::string registrationRecord() { return recordOf(text("registration of ", tab<State>().account)); }

constexpr const char* guestStart = "tmpusr";
constexpr int codeLength = 12;
}  // namespace

std::string SelectServerScr::getAccount() { return tab<State>().account; }
void SelectServerScr::setAccount(std::string value) {
  tab<State>().account = std::move(value);
  tab<State>().character = RMS::loadString(characterRecord()).value_or("");
}
std::string SelectServerScr::getCharacter() { return tab<State>().character; }
void SelectServerScr::setCharacter(std::string name) {
  RMS::saveString(characterRecord(), name);
  tab<State>().character = std::move(name);
  keepOpen(true);
}
void SelectServerScr::keepOpen(bool isOpen) { RMS::saveInt8(recordOf("isOpen"), isOpen); }
bool SelectServerScr::isKeptOpen() { return RMS::loadInt8(recordOf("isOpen")) == 1; }
std::string SelectServerScr::getPassword() { return tab<State>().password; }
void SelectServerScr::setPassword(std::string value) { replace(tab<State>().password, std::move(value)); }
std::string SelectServerScr::getPendingAccount() { return tab<State>().pendingAccount; }
void SelectServerScr::setPendingAccount(std::string value) { tab<State>().pendingAccount = std::move(value); }
std::string SelectServerScr::getPendingPassword() { return tab<State>().pendingPassword; }
void SelectServerScr::setPendingPassword(std::string value) { replace(tab<State>().pendingPassword, std::move(value)); }
int SelectServerScr::getSelectedServer() { return tab<State>().server; }
void SelectServerScr::setSelectedServer(int index) { tab<State>().server = index; }

bool SelectServerScr::hasAccount() { return !getAccount().empty() || !getPendingAccount().empty(); }
bool SelectServerScr::isGuestAccount() {
  const auto& account = tab<State>().account;
  return account.empty() || account.starts_with(guestStart);
}

std::string SelectServerScr::getShownAccount() {
  const auto& s = tab<State>();
  if (!s.pendingAccount.empty()) return s.pendingAccount;
  return isGuestAccount() ? "" : s.account;
}

std::string SelectServerScr::getShownName() {
  const auto& s = tab<State>();
  return s.pendingAccount.empty() && !s.character.empty() ? s.character : getShownAccount();
}

void SelectServerScr::loadSavedAccount() {
  adoptOldAccount();
  setAccount(RMS::loadString(recordOf("acc")).value_or(""));
  replace(tab<State>().password, RMS::loadProtectedString(recordOf("pass")).value_or(""));
  adoptSettings(getCharacter());
}

void SelectServerScr::saveAccount() {
  const auto& s = tab<State>();
  RMS::saveString(recordOf("acc"), s.account);
  RMS::saveProtectedString(recordOf("pass"), s.password);
}

void SelectServerScr::keepAccount(const std::string& account, const std::string& password) {
  if (account != getAccount()) forgetRegistration();
  setAccount(account);
  setPassword(password);
  saveAccount();
  forgetPendingAccount();
}

void SelectServerScr::moveGuestTo(const std::string& account, const std::string& password) {
  const auto character = getCharacter();
  keepAccount(account, password);
  setCharacter(character);
}

void SelectServerScr::commitPendingAccount() {
  const auto& s = tab<State>();
  if (!s.pendingAccount.empty()) keepAccount(s.pendingAccount, s.pendingPassword);
}

// The first one that the server makes has the characters.
void SelectServerScr::keepRegistration(const std::string& account, const std::string& password) {
  const auto record = registrationRecord();
  if (!RMS::loadProtectedString(record)) RMS::saveProtectedString(record, text(account, ' ', password));
}

void SelectServerScr::forgetRegistration() { RMS::deleteRecord(registrationRecord()); }

bool SelectServerScr::followRegistration() {
  const auto kept = RMS::loadProtectedString(registrationRecord()).value_or("");
  const auto end = kept.find(' ');
  if (end == std::string::npos) return false;
  moveGuestTo(kept.substr(0, end), kept.substr(end + 1));
  return true;
}

void SelectServerScr::forgetPendingAccount() {
  setPendingAccount("");
  setPendingPassword("");
}

void SelectServerScr::keepGame() {
  const auto own = Char::peekOwnChar();
  if (own && !own->name.empty()) tab<Kept>() = {withoutVipTag(own->name), ServerAddress::getName()};
}

bool SelectServerScr::hasKeptGame() { return !tab<Kept>().character.empty(); }

void SelectServerScr::forgetGameOfOthers(const std::string& character) {
  const auto& kept = tab<Kept>();
  if (kept.character.empty() || kept == Kept{withoutVipTag(character), ServerAddress::getName()}) return;
  auto& context = ClientManager::currentContext();
  const auto screen = context.currentScreen;
  // What this login has settled already holds for all characters of the account.
  const bool asksForInfo = RegisterScr::getIsPersonalInfoRequired();
  const auto isGprs = context.getRawValue("isGprs");
  context.resetSession();
  context.currentScreen = screen;
  context.setValue("isGprs", isGprs);
  RegisterScr::setIsPersonalInfoRequired(asksForInfo);
}

std::string SelectServerScr::makeRandomCode() {
  std::string code;
  for (int i = 0; i < codeLength; i++) code += char('0' + randomInt(0, 9));
  return code;
}

std::string SelectServerScr::deviceCode() {
  if (const auto known = RMS::loadString("random")) return *known;
  const auto code = makeRandomCode();
  RMS::saveString("random", code);
  return code;
}
