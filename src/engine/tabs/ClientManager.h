#pragma once
// Manages the six accounts of the window. The shown account gets the input. The current account is the one whose code
// is running; its data is in currentContext(). Both are numbers from 0 to 5.
#include <string>
#include <string_view>

#include "tabs/ClientContext.h"

namespace ClientManager {
constexpr int tabCount = 6;

void initTabs();
int getCurrentTab();  // the current account: the shown one, unless runInTab() or Inside (below) has set another
int getShownTab();
bool isOnScreen();          // the current account is the shown one
void setShownTab(int tab);  // shows this account
bool isValidTab(int tab);
bool isTabReady(int tab);
ClientContext* contextAt(int tab);  // null outside 0-5
ClientContext& currentContext();
std::string tabKey(std::string_view key);  // "Pelq_TAB_3_key"
void tabLog(std::string_view line);

// Makes another account the current one until the end of the block. Can be nested.
class Inside {
 public:
  explicit Inside(int tab);
  ~Inside();
  Inside(const Inside&) = delete;
  Inside& operator=(const Inside&) = delete;

 private:
  int overrideBefore_;
  bool wasOverridden_;
};
template <class F>
void runInTab(int tab, F&& f) {
  if (!isValidTab(tab)) return;
  Inside inside(tab);
  f();
}
}  // namespace ClientManager
