#include "app/ClientScheduler.h"

#include "app/canvas_frame.h"
#include "base/guard.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "map/ambience.h"
#include "net/Session_ME.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/mScreen.h"

namespace {
void tickShown(ClientContext& context) {
  GameCanvas::update();
  guard("ambience", [&] { TileMap::updateAmbience(bool(as<LoginScr>(context.currentScreen))); });
  if (context.isLoggedIn) runEvent(Moment::TabTick);
}

void tickBackground(ClientContext& context) {
  const auto screen = context.currentScreen;  // a copy, because update() may replace the current screen
  if (!context.isReady || !screen || !screen->playsInBackground()) return;
  const int touched = std::exchange(mScreen::touchedButton, -1);  // the button belongs to the shown account
  guard(text("[Pelq BACKGROUND TAB ", context.tabId + 1, "] "), [&] {
    if (!GameCanvas::isLoading()) screen->update();
  });
  mScreen::touchedButton = touched;
  runEvent(Moment::TabTick);
}
}  // namespace

void ClientScheduler::tick() {
  guard("pump", Session_ME::pumpAll);
  Reconnect::stepAll();
  const int shown = ClientManager::getShownTab();
  ClientManager::runInTab(shown, [&] { tickShown(*ClientManager::contextAt(shown)); });
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    ClientManager::runInTab(tab, [&] {
      auto& context = *ClientManager::contextAt(tab);
      // `shown` has had its tick. If the player has just switched to another account, that one waits for the next tick.
      const bool isInBackground = tab != shown && !ClientManager::isOnScreen();
      if (isInBackground) tickBackground(context);
      context.routines.step();
    });
}
