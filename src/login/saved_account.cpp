// What the running TAB logs in with, and where that is kept.
#include <cstring>
#include <vector>

#include "app/GameMidlet.h"
#include "base/random.h"
#include "base/text.h"
#include "login/SelectServerScr.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "tabs/tab.h"

namespace {
struct Account {
  std::string name, password;
};
struct State {
  enum { outlivesLogin };
  std::string account, password, pendingAccount, pendingPassword;
  std::vector<Account> others;  // that may have the characters of the guest who plays
  std::string character;
  int server = 0;
};
// Nothing of the old one stays in memory, or in what is saved of it after a crash.
void replace(std::string& secret, std::string value) {
  ::explicit_bzero(secret.data(), secret.size());
  // The move gives up the old buffer without clearing it, so it has to be zeroed before.
  // explicit_bzero is used because the compiler may drop a plain memset of memory that is not read
  // again.
  secret = std::move(value);
}

std::string atServer(std::string_view name) { return text(name, '@', ServerAddress::getName()); }
// One account for all servers of the list. An address given on the command line has its own.
std::string recordOf(std::string_view name) {
  // "acc" stays "acc" for a server of the list, and becomes "acc@" plus the server's name for the
  // one given on the command line.
  return GameMidlet::givenServer() == ServerAddress::getName() ? atServer(name) : std::string(name);
}

constexpr const char* guestStart = "tmpusr";
constexpr int codeLength = 12;
}  // namespace

std::string SelectServerScr::getAccount() { return tab<State>().account; }
void SelectServerScr::setAccount(std::string value) { tab<State>().account = std::move(value); }
std::string SelectServerScr::getCharacter() { return tab<State>().character; }
void SelectServerScr::setCharacter(std::string name) { tab<State>().character = std::move(name); }
std::string SelectServerScr::getPassword() { return tab<State>().password; }
void SelectServerScr::setPassword(std::string value) { replace(tab<State>().password, std::move(value)); }
std::string SelectServerScr::getPendingAccount() { return tab<State>().pendingAccount; }
void SelectServerScr::setPendingAccount(std::string value) { tab<State>().pendingAccount = std::move(value); }
std::string SelectServerScr::getPendingPassword() { return tab<State>().pendingPassword; }
void SelectServerScr::setPendingPassword(std::string value) { replace(tab<State>().pendingPassword, std::move(value)); }
int SelectServerScr::getSelectedServer() { return tab<State>().server; }
void SelectServerScr::setSelectedServer(int index) { tab<State>().server = index; }

bool SelectServerScr::hasAccount() { return !getAccount().empty() || !getPendingAccount().empty(); }
// No account at all counts as a guest too, so a new player is treated like one whose name begins
// with guestStart.
bool SelectServerScr::isGuestAccount() {
  const auto& account = tab<State>().account;
  return account.empty() || account.starts_with(guestStart);
}

// What the player has just entered comes before the account in use. A guest's name is shown as
// empty.
std::string SelectServerScr::getShownAccount() {
  const auto& s = tab<State>();
  if (!s.pendingAccount.empty()) return s.pendingAccount;
  return isGuestAccount() ? "" : s.account;
}

void SelectServerScr::loadSavedAccount() {
  // Decided once, by the name's record, and then used for both values, so that a name in one form
  // of record never meets a password from the other. A name saved as empty still counts as
  // present.
  const bool isOfOlder = !RMS::loadString(recordOf("acc"));  // they had one for each server
  const auto record = isOfOlder ? atServer : recordOf;
  // If neither record exists, both values become empty, which isGuestAccount() takes for a guest.
  setAccount(RMS::loadString(record("acc")).value_or(""));
  setPassword(RMS::loadProtectedString(record("pass")).value_or(""));
}

// Both or none: nobody gets the password of another one.
void SelectServerScr::saveAccount() {
  RMS::beginBatch();
  RMS::saveString(recordOf("acc"), getAccount());
  RMS::saveProtectedString(recordOf("pass"), getPassword());
  RMS::endBatch();
}

void SelectServerScr::keepAccount(const std::string& account, const std::string& password) {
  setAccount(account);
  setPassword(password);
  saveAccount();
  // Has to be last: commitPendingAccount() passes the pending strings by reference, so clearing
  // them earlier would empty the arguments before they are copied and saved.
  forgetPendingAccount();
}

void SelectServerScr::commitPendingAccount() {
  auto& s = tab<State>();
  // Without a pending account, the current one and the list of others stay as they are.
  if (s.pendingAccount.empty()) return;
  s.others.clear();
  keepAccount(s.pendingAccount, s.pendingPassword);
}

void SelectServerScr::forgetPendingAccount() {
  setPendingAccount("");
  setPendingPassword("");
}

void SelectServerScr::alsoTry(const std::string& account, const std::string& password) {
  tab<State>().others.push_back({account, password});
}

// Takes the next account from the front of the list; false means that there is none, and nothing
// changes. With A in use and B, C waiting, a refusal puts A at the end, so B is used and C, A
// wait. Without a refusal A is dropped and only C waits.
bool SelectServerScr::tryNextAccount(bool isRefused) {
  auto& s = tab<State>();
  if (s.others.empty()) return false;
  if (isRefused) alsoTry(s.account, s.password);  // perhaps for another reason
  // A copy, because erasing the front element would leave a reference dangling.
  const auto next = s.others.front();
  s.others.erase(s.others.begin());
  setAccount(next.name);
  setPassword(next.password);
  return true;
}

void SelectServerScr::settleAccount() {
  tab<State>().others.clear();
  // A missing record differs from any name, even an empty one, so the first login is saved as
  // well.
  if (RMS::loadString(recordOf("acc")) != getAccount()) saveAccount();
}

std::string SelectServerScr::makeRandomCode() {
  std::string code;
  for (int i = 0; i < codeLength; i++) code += char('0' + randomInt(0, 9));
  return code;
}

// Made at the first call and then read back, so that later calls give the same code. The record
// has no server in its name, unlike those from recordOf().
std::string SelectServerScr::deviceCode() {
  if (const auto known = RMS::loadString("random")) return *known;
  const auto code = makeRandomCode();
  RMS::saveString("random", code);
  return code;
}
