/*
 * Keeps one game screen for each tab. Get() makes it on first use, running in that tab because the
 * constructor writes the tab's own state.
 */
#include "game/screen/GameScr.h"

#include <array>

namespace {
std::array<Ref<GameScr::Screen>, ClientManager::tabCount> screens;
}  // namespace

namespace GameScr {
Ref<Screen> Get(int tab) {
  if (!ClientManager::isValidTab(tab)) tab = 0;
  auto& slot = screens[std::size_t(tab)];
  if (!slot) ClientManager::runInTab(tab, [&] { slot = make<Screen>(); });
  return slot;
}
Ref<Screen> instance() { return Get(ClientManager::getCurrentTab()); }
void setCurrentInstance(Ref<Screen> screen) { screens[std::size_t(ClientManager::getCurrentTab())] = screen; }
}  // namespace GameScr
