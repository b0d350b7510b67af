/*
 * Shuts the program down by one of two paths over the same steps. quit() is a coroutine that
 * spreads them over frames, while Quit::finish() runs whatever is left in a single call. Both go
 * through begin(), saveNextTab() and flush() in that order, and the shared flags and savedTabs
 * tell finish() how far the coroutine has come.
 */
#include "app/quit.h"

#include <atomic>

#include "app/Main.h"
#include "app/PelqFloatingButton.h"
#include "base/guard.h"
#include "base/text.h"
#include "net/Session_ME.h"
#include "platform/RMS.h"
#include "settings/ClientSettings.h"
#include "social/chat_line.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/NativeTextInput.h"

namespace {
// Atomic because hasBegun() may be called from any thread; the other state here belongs to the
// main thread.
std::atomic<bool> hasBegunQuitting = false;
bool isRequested = false, isDone = false;
int savedTabs = 0;

void begin() {
  hasBegunQuitting = ClientSettings::isQuitting = true;
  log("[QUIT BEGIN]");
  NativeTextInput::ClearFocus();
  PelqFloatingButton::cancelGesture();
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    log(text("[QUIT SOCKET BEGIN] TAB=", tab + 1, " connected=", Session_ME::getAt(tab)->isConnected()));
    guard("quit socket", [&] { Session_ME::getAt(tab)->shutdown(); });
    log(text("[QUIT SOCKET END] TAB=", tab + 1));
  }
  log("[QUIT SESSIONS SIGNALED]");
}

void saveNextTab() {
  // Advances even for a tab that isn't ready, so the loops over savedTabs end. If finish() comes
  // when savedTabs is 1 of 3, it handles only indexes 1 and 2.
  const int tab = savedTabs++;
  if (!ClientManager::isTabReady(tab)) return;
  log(text("[QUIT TAB SAVE BEGIN] TAB=", tab + 1));
  ClientManager::runInTab(tab, [] { guard("quit save", ClientSettings::save); });
  log(text("[QUIT TAB SAVE END] TAB=", tab + 1));
}

void flush() {
  log("[QUIT SETTINGS FLUSH BEGIN]");
  guard("quit flush", RMS::flushAll);
  log("[QUIT SETTINGS FLUSH END]");
  isDone = true;
  log("[QUIT CLEANUP COMPLETE]");
}

int accountsSending = 0;  // accounts with unsent chat lines
Routine waitUntilSent() {
  co_await GameScr::waitUntilSent();
  accountsSending--;
}
void sendChatLines() {
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    ClientManager::runInTab(tab, [] {
      if (!GameScr::hasUnsentLines()) return;
      // Counted before the routine starts, so that one which completes at once can't bring the
      // count below zero.
      accountsSending++;
      start(waitUntilSent());
    });
}

Routine quit() {
  sendChatLines();
  if (accountsSending > 0) {
    GameCanvas::startWaitDlgNoCancel();
    const auto isAllSent = [] { return accountsSending == 0; };
    co_await until(isAllSent, GameScr::longestSendMs);
  }
  begin();
  co_await frames(1);
  RMS::beginBatch();
  while (savedTabs < ClientManager::tabCount) {
    saveNextTab();
    co_await frames(1);
  }
  flush();
  co_await frames(1);
  port::get().host.quit();
}
const At requested(Moment::QuitRequested, "quit", Quit::request);
}  // namespace

namespace Quit {
bool hasBegun() { return hasBegunQuitting; }

void request() {
  if (!isRequested) Main::startRoutine(quit());
  isRequested = true;
}

void finish() {
  // After a completed flush() nothing is left to save.
  if (isDone) return;
  if (!hasBegunQuitting) begin();
  RMS::beginBatch();
  while (savedTabs < ClientManager::tabCount) saveNextTab();
  flush();
}
}  // namespace Quit
