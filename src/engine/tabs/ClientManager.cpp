/*
 * Keeps the contexts of the accounts and decides which one is current. Normally that is the shown
 * account; an Inside puts another in its place, for its own thread only, and its destructor brings
 * the previous one back. Both ways of changing it end in notifyIfTabChanged(), which calls the
 * hook if the number differs from the one before.
 */
#include "tabs/ClientManager.h"

#include <array>
#include <atomic>

#include "base/environment.h"
#include "base/text.h"
#include "tabs/current_tab_hook.h"
#include "tabs/moments.h"

void (*onCurrentTabChanged)() = nullptr;

namespace {
std::array<ClientContext, ClientManager::tabCount> contexts;
std::atomic<int> activeTab = 0;  // other threads read it when they log an error
// Don't start with 0. If all thread_local variables start with 0, the linker sometimes makes a program that can't be
// loaded.
thread_local int overrideTab = -1;
// While this is false, overrideTab doesn't count and the thread sees the shown account as the
// current one.
thread_local bool overrideSet = false;

void notifyIfTabChanged(int before) {
  if (onCurrentTabChanged && ClientManager::getCurrentTab() != before) onCurrentTabChanged();
}
}  // namespace

namespace ClientManager {
void initTabs() {
  activeTab = 0;
  overrideSet = false;
  for (int i = 0; i < tabCount; i++) contexts[std::size_t(i)].tabId = i;
  tabLog("INITIALIZED");
}

int getCurrentTab() { return overrideSet ? overrideTab : activeTab.load(); }
int getShownTab() { return activeTab; }
bool isOnScreen() { return getCurrentTab() == activeTab; }
bool isValidTab(int tab) { return tab >= 0 && tab < tabCount; }
bool isTabReady(int tab) { return isValidTab(tab) && contextAt(tab)->isReady; }
ClientContext* contextAt(int tab) { return isValidTab(tab) ? &contexts[std::size_t(tab)] : nullptr; }
// The number isn't checked here: it must be 0-5, which runInTab() ensures before it creates an
// Inside.
ClientContext& currentContext() { return contexts[std::size_t(getCurrentTab())]; }

void setShownTab(int tab) {
  if (!isValidTab(tab)) return;
  // Runs before the exchange, so isOnScreen() is still true for the account that is being left.
  if (tab != activeTab) runInTab(activeTab, [] { runEvent(Moment::TabLeft); });
  const int before = activeTab.exchange(tab);
  notifyIfTabChanged(before);
  tabLog(text("ACTIVE TAB ", tab + 1));
}

std::string tabKey(std::string_view key) { return text("Pelq_TAB_", getCurrentTab(), '_', key); }
void tabLog(std::string_view line) { log(text("Pelq MANAGER: ", line, " - TAB ", getCurrentTab() + 1)); }

// Each one keeps what it found. With 0 shown, Inside(2) saves "not set" and an Inside(4) within it
// saves 2; their ends make first 2 and then 0 current again.
Inside::Inside(int tab) : overrideBefore_(overrideTab), wasOverridden_(overrideSet) {
  const int before = getCurrentTab();
  overrideTab = tab;
  overrideSet = true;
  notifyIfTabChanged(before);
}
Inside::~Inside() {
  const int before = getCurrentTab();
  overrideTab = overrideBefore_;
  overrideSet = wasOverridden_;
  notifyIfTabChanged(before);
}
}  // namespace ClientManager
