// The game screen as the TAB's current screen: how it is entered, and what it does until its features take over.
#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "base/guard.h"
#include "game/GameScr.h"
#include "game/actions.h"
#include "net/Service.h"
#include "net/Session_ME.h"
#include "platform/mGraphics.h"
#include "ui/Info.h"
#include "ui/InfoMe.h"
#include "ui/RegisterScr.h"

namespace {
constexpr int backToStart = 9999;
const Actions rows{{backToStart, [](auto&) { GameCanvas::resetToLoginScr(); }}};
}  // namespace

namespace GameScr {
void Screen::switchToMe() {
  auto& context = ClientManager::currentContext();
  // From here on the account counts as being in the game, until resetSession() clears the flag.
  context.isLoggedIn = true;
  setCurrentInstance(self(this));
  mScreen::switchToMe();
  context.setValue("currentScreen", context.gameScr);
  Session_ME::setCurrentAutoReconnect(false);
  Session_ME::pulseSignal();
  // Read at each entry, so a change of these settings since the last one is picked up here.
  const auto& wanted = ClientSettings::getPreferences();
  Service::GetCurrent()->setOfflineTraining(wanted.AutoOffline, wanted.AutoOfflineHours);
}

void Screen::onLeave() {}
void Screen::keyPress(int) {}

void Screen::update() {
  // Each has its own guard, so an error in the ticker stops neither the toasts nor the check after
  // them.
  guard("ticker", Info::update);
  guard("toasts", InfoMe::update);
  if (RegisterScr::getIsPersonalInfoRequired()) RegisterScr::getInstance()->switchToMe();
}

void Screen::updateKey() { mScreen::updateKey(); }

void Screen::paint(mGraphics& g) {
  // The order is the depth: the background lies at the bottom, and what mScreen paints is on top.
  // The translation and clip are reset in between, so that those of the background don't shift or
  // cut the rest.
  GameCanvas::paintBackground(g);
  GameCanvas::resetTranslateClip(g);
  Info::paint(g);
  InfoMe::paint(g);
  mScreen::paint(g);
}

void Screen::perform(int action, const Value& param) {
  // Other numbers are ignored here.
  if (action == backToStart) actionPerform(action, param);
}
}  // namespace GameScr
