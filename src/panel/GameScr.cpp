/*
 * Holds one screen for each tab and builds a missing one inside that tab, so makeScreen must be
 * set before the first Get() that finds an empty slot.
 */
#include "panel/GameScr.h"

#include <array>

#include "tabs/ClientManager.h"

namespace {
std::array<Ref<mScreen>, ClientManager::tabCount> screens;
}  // namespace

namespace GameScr {
Ref<mScreen> Get(int tab) {
  if (!ClientManager::isValidTab(tab)) tab = 0;
  auto& slot = screens[std::size_t(tab)];
  if (!slot) ClientManager::runInTab(tab, [&] { slot = makeScreen(); });
  return slot;
}
Ref<mScreen> instance() { return Get(ClientManager::getCurrentTab()); }
void setCurrentInstance(const Ref<mScreen>& screen) { screens[std::size_t(ClientManager::getCurrentTab())] = screen; }
}  // namespace GameScr
