/*
 * Sends at most one request per tick to refine nine stacks of template 455 or 456, as the
 * preferences ask. The tick passes the time, panel and bag checks first, then collects stacks for
 * the kind whose turn it is, and sends the request and places an order for it. The next time, the
 * turn and the tries of both kinds are kept per tab.
 */
#include "auto/craft/high_stones.h"

#include <array>

#include "app/ClientSettings.h"
#include "auto/PlayerAsked.h"
#include "auto/Tries.h"
#include "auto/craft/AutoStoneRefine.h"
#include "game/character/own_state.h"
#include "game/fight/auto_rules.h"
#include "game/panel/panel_state.h"
#include "game/workshop/order.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
constexpr std::array stones{455, 456};
constexpr int stonesAtOnce = 9, pauseMs = 2000;

struct State {
  std::int64_t nextAt = 0;
  int firstKind = 0;  // in turns
  std::array<Tries, 2> tries;
};

// Counts bag entries, not units: a stack of 20 is one entry, so nine separate slots are needed.
Array<Ref<Item>> stacksOf(int stone) {
  std::vector<Ref<Item>> found;
  for (auto& item : Char::ownChar()->bag)
    if (item && item->template_->templateId == stone && item->quantity > 0 && int(found.size()) < stonesAtOnce)
      found.push_back(item);
  return Array<Ref<Item>>(found.begin(), found.end());
}
}  // namespace

void GameScr::refineHighStones() {
  const auto& settings = ClientSettings::getPreferences();
  const bool isWanted[] = {settings.autoTTT, settings.autoTTTC};
  auto& s = tab<State>();
  const auto now = mSystem::currentTimeMillis();
  if ((!isWanted[0] && !isWanted[1]) || now < s.nextAt) return;
  // Set before the checks below, so a blocked tick also waits the full two seconds.
  s.nextAt = now + pauseMs;
  if (AutoStoneRefine::IsBusy() || getIsStoneRefinePanel() || getIsEssenceRefinePanel()) return;  // answers look alike
  if (Char::countFreeBagSlots() == 0 || IsPlayerSetting() || !isSmithFree()) return;
  for (int kind : {s.firstKind, 1 - s.firstKind}) {
    const auto items = isWanted[kind] ? stacksOf(stones[std::size_t(kind)]) : Array<Ref<Item>>();
    if (items.size() < stonesAtOnce) continue;
    if (s.tries.at(std::size_t(kind)).next(pauseMs, countInBag(stones[std::size_t(kind)])) != Tries::Ask) continue;
    Service::GetCurrent()->refineHighStones(items);
    placeSilentOrder({});  // what is used up the server names itself
    // After kind 0 was sent, kind 1 is looked at first, so a large supply of one can't starve the
    // other.
    s.firstKind = 1 - kind;
    return;
  }
}
