#include "map/Passes.h"

#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/reply_timeout.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
constexpr int passMs = 1200;

struct State {
  enum { endsWithCharacter };
  int map = -1;  // the map on which the last pass was used
  std::int64_t nextAt = 0, replyDeadline = 0;
  RetryLimit tries;
};

bool isReady(const State& s) {
  return steadyMs() >= s.nextAt && (steadyMs() >= s.replyDeadline || s.map != TileMap::getMapId());
}

// Forgets earlier failures when a pass has taken the character to another map. Use() notices success by the number of
// items that are left, but a return charm is never used up.
void noteArrival() {
  auto& s = tab<State>();
  if (steadyMs() < s.replyDeadline && s.map != TileMap::getMapId()) s.tries = {};
}
const At arrival{Moment::TabTick, "passes", noteArrival};
}  // namespace

bool Passes::Use(int itemTemplate, int choice) {
  auto& s = tab<State>();
  const auto item = isReady(s) ? Char::findItemInBag(itemTemplate) : nullptr;
  if (!item || awaited::mayChange(item->index) || s.tries.next(passMs, item->quantity) != RetryLimit::Ask) return false;
  s.map = TileMap::getMapId();
  s.nextAt = steadyMs() + passMs;
  s.replyDeadline = steadyMs() + reply_timeout::ms;
  if (choice < 0) Service::GetCurrent()->useItem(item->index);
  else Service::GetCurrent()->useItemChoice(item->index, choice);
  return true;
}

bool Passes::AreRefused() { return tab<State>().tries.isResting(); }
