// Refines purple crystals automatically: nine low ones into a middle one (Preferences::autoTTT), nine middle ones into
// a high one (autoTTTC).
#include <array>

#include "auto/AutoStep.h"
#include "auto/craft/AutoStoneRefine.h"
#include "game/character/own_state.h"
#include "game/workshop/order.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "settings/ClientSettings.h"
#include "tabs/tab.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
constexpr std::array crystals{455, 456};  // item templates: low, middle
constexpr int atOnce = 9, pauseMs = 2000;

struct State {
  std::int64_t nextAt = 0;
  int firstKind = 0;  // the kind whose turn it is
  std::array<RetryLimit, 2> tries;
};

Array<Ref<Item>> stacksOf(int crystal) {
  std::vector<Ref<Item>> found;
  for (auto& item : Char::ownChar()->bag)
    if (item && item->template_->templateId == crystal && item->quantity > 0 && int(found.size()) < atOnce)
      found.push_back(item);
  return Array<Ref<Item>>(found.begin(), found.end());
}

AutoStep::Result refine() {
  const auto& settings = ClientSettings::getPreferences();
  const bool isWanted[] = {settings.autoTTT, settings.autoTTTC};
  auto& s = tab<State>();
  if ((!isWanted[0] && !isWanted[1]) || steadyMs() < s.nextAt) return AutoStep::GoOn;
  s.nextAt = steadyMs() + pauseMs;
  // Wait while another reply from the smith is awaited, because the replies can't be told apart.
  const bool isOtherAwaited = AutoStoneRefine::IsBusy() || awaited::isPending(awaited::Work);
  if (isOtherAwaited || Char::countFreeBagSlots() == 0) return AutoStep::GoOn;
  for (int kind : {s.firstKind, 1 - s.firstKind}) {
    const auto items = isWanted[kind] ? stacksOf(crystals[std::size_t(kind)]) : Array<Ref<Item>>();
    if (items.size() < atOnce) continue;
    if (s.tries.at(std::size_t(kind)).next(pauseMs, GameScr::countInBag(crystals[std::size_t(kind)])) !=
        RetryLimit::Ask)
      continue;
    Service::GetCurrent()->refineHighStones(items);
    GameScr::placeOrderInBackground({});  // no materials: the server removes the used crystals
    s.firstKind = 1 - kind;
    break;
  }
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::Inventory, "purple crystals", refine);
}  // namespace
