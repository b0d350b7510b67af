// Buys passes (AdvancedAuto::EntryItem) when the bag has none left, if the player wants that; AncientPass only while
// automatic play is on. Buys one kind after another. If the shop doesn't have a pass or doesn't reply, tries again
// after a while.
#include <algorithm>
#include <array>

#include "auto/AdvancedAuto.h"
#include "auto/AutoStep.h"
#include "auto/bag/AutoLoot.h"
#include "auto/bag/auto_sell.h"
#include "auto/bag/loot_walk.h"
#include "base/text.h"
#include "game/shop/shop_goods.h"
#include "net/Session_ME.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
constexpr int shop = ShopId::store;
constexpr int listMs = 11000, arrivalMs = 8000, betweenMs = 1200, remindMs = 600000;

// Points to the settings of one pass, so that the same loops serve every kind and read the current
// values each time.
struct Ware {
  int item;
  bool Preferences::*isBought;
  int Preferences::*amount;
};
constexpr std::array wares{
    Ware{AdvancedAuto::LegendPass, &Preferences::AutoMuaTruyenThuyetLenh, &Preferences::SoLuongTruyenThuyetLenh},
    Ware{AdvancedAuto::AncientPass, &Preferences::AutoMuaCoLenh, &Preferences::SoLuongCoLenh},
    Ware{AdvancedAuto::ForbiddenPass, &Preferences::AutoMuaCamDiaKhu, &Preferences::SoLuongMuaCamDiaKhu}};

struct Purchase {
  RetryLimit tries{2};
};
struct State {
  enum { endsWithCharacter };
  std::array<Purchase, wares.size()> purchases;
  // Counts the requests for the shop's list in the same way as purchases are counted.
  Purchase list;
  std::size_t first = 0;  // the ware whose turn it is
  std::int64_t next = 0, nextReminder = 0;
};

bool isBought(const Ware& w) { return ClientSettings::getPreferences().*w.isBought; }
// An AncientPass isn't missing while no automatic play is on, so it is neither bought nor
// mentioned in the reminder then.
bool isMissing(const Ware& w) {
  const bool isForAuto = w.item == AdvancedAuto::AncientPass && !AdvancedAuto::IsAnyAutoActive();
  return isBought(w) && !isForAuto && !Char::findItemInBag(w.item);
}

void tellPlayer(const std::string& why) { InfoMe::showSystemMessage("Tự mua: " + why); }

void remindOfFullBag(State& s) {
  // Says nothing if no pass is missing, and otherwise repeats the message after 10 minutes at the
  // earliest.
  if (steadyMs() < s.nextReminder || std::ranges::none_of(wares, isMissing)) return;
  s.nextReminder = steadyMs() + remindMs;
  tellPlayer("hành trang đầy.");
}

void askForList(State& s) {
  const auto next = s.list.tries.next(listMs);
  if (next == RetryLimit::Ask) Service::GetCurrent()->openUI(shop);
  else if (next == RetryLimit::GiveUp) tellPlayer("cửa hàng không có món cần mua.");
}

void buy(State& s, std::size_t ware, const Item& goods) {
  const auto& w = wares.at(ware);
  const auto own = Char::ownChar();
  // Giving up returns before the turn and the pause are changed, so another ware can still be
  // bought in the next tick. The caller must have checked msLeft(), because a result that means
  // waiting isn't handled here.
  if (s.purchases.at(ware).tries.next(arrivalMs) == RetryLimit::GiveUp)
    return tellPlayer(text("không mua được ", goods.template_->name, "; bạn có ", own->yen, " yên, ", own->coins,
                           " xu, ", own->goldBars, " lượng."));
  s.next = steadyMs() + betweenMs;
  // The next ware gets the first turn, so that one kind can't hold up the others. After index 2 it
  // is 0 again.
  s.first = (ware + 1) % wares.size();
  // A saved amount of 0 becomes 1, and 5000 becomes 999.
  const int amount = std::clamp(ClientSettings::getPreferences().*w.amount, 1, 999);
  Service::GetCurrent()->buyItem(shop, goods.index, amount, true);
}

AutoStep::Result tick() {
  auto& s = tab<State>();
  if (!Session_ME::isCurrentConnected()) return AutoStep::GoOn;
  if (GameScr::isBagFull()) return remindOfFullBag(s), AutoStep::GoOn;
  bool isListed = true;
  for (std::size_t i = 0; i < wares.size(); i++) {
    // A pass that is in the bag or no longer wanted gets fresh tries, so an earlier failure
    // doesn't count when it runs out again.
    if (!isMissing(wares.at(i))) s.purchases.at(i) = {};
    else isListed &= bool(GameScr::shopItemByTemplate(shop, wares.at(i).item));
  }
  // Also true if nothing is missing. One missing pass that the shop's list lacks is enough to ask
  // for the list again, while the loop below can still buy those that are listed.
  if (isListed) s.list = {};
  else askForList(s);
  for (std::size_t i = 0; i < wares.size() && steadyMs() >= s.next; i++) {
    const auto ware = (s.first + i) % wares.size();
    const auto goods = isMissing(wares.at(ware)) ? GameScr::shopItemByTemplate(shop, wares.at(ware).item) : nullptr;
    // A ware that still waits for its last purchase is passed over, and the next one gets its
    // chance.
    if (!goods || s.purchases.at(ware).tries.msLeft() > 0) continue;
    buy(s, ware, *goods);
    // One purchase in a tick; buy() sets the pause before the next one.
    break;
  }
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::Purchase, "purchase", tick);

// Never sell a pass that is bought automatically; otherwise it would be bought and sold again and again.
const AutoLoot::Keep keep([](auto& item) {
  return std::ranges::any_of(wares, [&](auto& w) { return w.item == item->template_->templateId && isBought(w); });
});
}  // namespace
