#pragma once
// The TAB manager: six TAB contexts, the active TAB (on screen, takes input) and, for each thread, the TAB it works
// for. Everything that two accounts could see differently is reached through currentContext().
#include <string>
#include <string_view>

#include "tabs/ClientContext.h"

namespace ClientManager {
constexpr int tabCount = 6;

void initTabs();
int getCurrentTab();  // the calling thread's TAB while it runs inside one, else the active TAB
int getActiveTab();   // the TAB on screen, whoever asks
bool isOnScreen();    // the current TAB is the active one
void setActiveTab(int tab);
bool isValidTab(int tab);
bool isTabReady(int tab);
ClientContext* contextAt(int tab);  // null outside 0-5
ClientContext& currentContext();
std::string tabKey(std::string_view key);  // "Pelq_TAB_3_key"
void tabLog(std::string_view line);

// The only way to work for another TAB: nests, and ends also when something throws.
class Inside {
 public:
  explicit Inside(int tab);
  ~Inside();
  Inside(const Inside&) = delete;
  Inside& operator=(const Inside&) = delete;

 private:
  int tab_;
  bool set_;
};
template <class F>
void runInTab(int tab, F&& f) {
  if (!isValidTab(tab)) return;
  Inside inside(tab);
  f();
}
}  // namespace ClientManager
