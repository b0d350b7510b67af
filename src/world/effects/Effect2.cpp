/*
 * Holds the effect lists of each account and updates them in updateAll(). Effects noted in the
 * removed list leave the world list at the start of the next call, before anything is updated.
 */
#include "world/effects/Effect2.h"

#include "base/guard.h"
#include "tabs/tab.h"

namespace {
struct State {
  MyVector<Effect2> world, removed, hud, weather;
};

void updateList(const MyVector<Effect2>& list) {
  each(list, "effect", [](Effect2& e) { e.update(); });
}
}  // namespace

MyVector<Effect2>& Effect2::getWorldEffects() { return tab<State>().world; }
MyVector<Effect2>& Effect2::getRemovedEffects() { return tab<State>().removed; }
MyVector<Effect2>& Effect2::getHudEffects() { return tab<State>().hud; }
MyVector<Effect2>& Effect2::getWeatherEffects() { return tab<State>().weather; }

void Effect2::updateAll() {
  auto& lists = tab<State>();
  for (auto& e : lists.removed) lists.world.removeElement(e);
  // Emptied so that an effect that is added to the world again isn't taken out once more.
  lists.removed.removeAllElements();
  updateList(lists.world);
  updateList(lists.hud);
  updateList(lists.weather);
}
