/*
 * Keeps the effects of four kinds of pills running with what is in the bag. Each tick uses at most
 * one pill, of the first kind that is in the bag, has no active effect and may be tried again. The
 * state kept per tab spaces the uses and remembers whose turn is next.
 */
#include "auto/steps/AutoDan.h"

#include <array>

#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/bag/item_queue.h"
#include "auto/steps/AutoPkRules.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "requests/reply_timeout.h"
#include "settings/ClientSettings.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
// Kind 0 to 3 stands for item ids 275 to 278 and also indexes tries.
constexpr int firstPill = 275, kinds = 4;

struct State {
  enum { endsWithCharacter };
  std::array<RetryLimit, kinds> tries;
  std::int64_t next = 0;
  int first = 0;  // the kind to start with next time
};

AutoStep::Result tick() {
  auto& s = tab<State>();
  if (!AutoDan::IsEnabled() || steadyMs() < s.next || ClientAutoFlow::IsItemUsePending()) return AutoStep::GoOn;
  for (int i = 0; i < kinds; i++) {
    // Wraps around: with first = 3, the order is 3, 0, 1, 2.
    const int kind = (s.first + i) % kinds;
    const auto pill = Char::findItemInBag(firstPill + kind);
    if (!pill || ClientAutoFlow::HasActiveEffect(*pill->template_)) continue;
    // A kind that must wait is skipped, so it doesn't hold up the others.
    if (s.tries.at(std::size_t(kind)).next(reply_timeout::ms, pill->quantity) != RetryLimit::Ask) continue;
    Service::GetCurrent()->useItem(pill->index);
    s.next = steadyMs() + ClientAutoFlow::itemMs;
    s.first = (kind + 1) % kinds;
    break;
  }
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::ItemUse, "pills", tick);
}  // namespace

namespace AutoDan {
bool IsEnabled() {
  const auto& settings = ClientSettings::getPreferences();
  return settings.AutoUseDan || (settings.PkUseDan && AutoPkRules::IsInPkFight());
}

bool IsPill(int itemTemplate) { return itemTemplate >= firstPill && itemTemplate < firstPill + kinds; }
}  // namespace AutoDan
