#include "login/account.h"

#include <deque>
#include <utility>

#include "base/text.h"
#include "login/GameMidlet.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "tabs/tab.h"

namespace {
constexpr const char* guestStart = "tmpusr";

struct State {
  enum { outlivesLogin };
  Account current;
  Account refused;             // typed by the player and refused by the server
  std::deque<Account> others;  // these may have the guest's characters, see addPossibleAccount()
  std::string character;
};

std::string atServer(std::string_view name) { return text(name, '@', ServerAddress::getName()); }
std::string recordOf(std::string_view name) {
  return GameMidlet::givenServer() == ServerAddress::getName() ? atServer(name) : std::string(name);
}

Account savedAccount() {
  const bool isOldFormat = !RMS::loadString(recordOf("acc"));  // older versions saved one account for each server
  const auto record = isOldFormat ? atServer : recordOf;
  return {RMS::loadString(record("acc")).value_or(""), RMS::loadProtectedString(record("pass")).value_or("")};
}

bool useNextAccount(State& s) {
  if (s.others.empty()) return false;
  s.current = std::move(s.others.front());
  s.others.pop_front();
  return true;
}
}  // namespace

bool Account::isGuest() const { return name.empty() || name.starts_with(guestStart); }

const Account& Account::current() { return tab<State>().current; }
Account Account::forForm() {
  const auto& s = tab<State>();
  if (!s.refused.name.empty()) return s.refused;
  return s.current.isGuest() ? Account() : s.current;
}

void Account::use(Account account) {
  tab<State>().current = std::move(account);
  tab<State>().refused = {};
}

void Account::load() {
  auto& s = tab<State>();
  s.character = RMS::loadString(recordOf("character")).value_or("");
  if (s.current.kind == Typed) return;
  s.current = savedAccount();
}

// Saves name and password together; otherwise a name could get the password of another account. If the given name or
// password is empty, the current one is kept.
void Account::keep(Account account) {
  const auto& now = current();
  if (account.name.empty()) account.name = now.name;
  if (account.password.empty()) account.password = now.password;
  use({std::move(account.name), std::move(account.password)});
  RMS::beginBatch();
  if (RMS::saveProtectedString(recordOf("pass"), now.password)) RMS::saveString(recordOf("acc"), now.name);
  RMS::endBatch();
}

void Account::addPossibleAccount(Account account) { tab<State>().others.push_back(std::move(account)); }

void Account::onRefused() {
  auto& s = tab<State>();
  if (s.current.kind == Typed) {
    const auto saved = savedAccount();
    if (!saved.name.empty()) s.refused = std::exchange(s.current, saved);
    return;
  }
  if (s.others.empty()) return;
  s.others.push_back(s.current);  // try it again later: the refusal may have had another reason
  useNextAccount(s);
}

bool Account::onAccepted(bool hasCharacters) {
  auto& s = tab<State>();
  if (!hasCharacters && s.current.kind != Typed && useNextAccount(s)) return false;
  s.others.clear();
  s.refused = {};
  if (s.current.kind != Saved) keep(s.current);
  return true;
}

const std::string& Account::character() { return tab<State>().character; }
void Account::setCharacter(const std::string& name) {
  tab<State>().character = name;
  RMS::saveString(recordOf("character"), name);
}

void Account::closed() {
  RMS::deleteRecord(recordOf("character"));
  tab<State>() = {};
}
