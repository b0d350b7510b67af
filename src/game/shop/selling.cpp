// Selling items of the bag. The menu entries contain the item. If the item has left its slot before the player answers,
// nothing is sold.
#include "game/shop/selling.h"

#include <algorithm>

#include "base/text.h"
#include "game/workshop/staging.h"
#include "platform/KavroUtil.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
void onAgreed(const Value& param);
void sellOne(const Value& item);
void sellAll(const Value& param);

// Carries the item together with the agreed count through the command for "yes", which has a
// single parameter.
struct Sale : Object {
  Sale(Ref<Item> item, int count) : item(std::move(item)), count(count) {}
  Ref<Item> item;
  int count;
};

// The question is closed first, because sell() may then show the wait for the server, which
// mustn't be closed along with it.
void onAgreed(const Value& param) {
  GameCanvas::endDialog();
  if (const auto sale = param.object<Sale>()) GameScr::sell(sale->item, sale->count);
}

void sellOne(const Value& item) { GameScr::sellOrAsk(item.object<Item>(), 1); }
// Reads the quantity when the entry is chosen, so a stack that has changed since the menu opened
// is sold with its present size.
void sellAll(const Value& param) {
  const auto item = param.object<Item>();
  GameScr::sellOrAsk(item, item->quantity);
}
}  // namespace

namespace GameScr {
std::string goodsText(const Item& item, int count) {
  return text(item.template_->name, item.upgrade > 0 ? text(" +", item.upgrade) : "",
              count > 1 ? " x" + KavroUtil::groupDigits(count) : "");
}

// Limits the count before asking, so the question names the number that will be sent: 40000
// becomes 32767.
void confirmSale(const Ref<Item>& item, int wanted) {
  const int count = std::min(wanted, maxQuantity);
  GameCanvas::ask(text(mResources::askSellForGood, "\n", goodsText(*item, count)),
                  make<Command>(mResources::yes, onAgreed, make<Sale>(item, count)));
}

// The checks are made here, right before the request, because the bag may have changed while a
// question was open. The count itself isn't limited to maxQuantity here; the callers do that.
void sell(const Ref<Item>& item, int count) {
  if (!checkInBag(item)) return;
  if (count > item->quantity) return InfoMe::showSystemMessage(mResources::itemNotFound);
  // The request names only the slot, and the wait is tied to the same slot.
  Service::GetCurrent()->sellItem(item->index, count);
  awaited::begin(awaited::Sale, item->index);
  GameCanvas::showWaitFor(awaited::Sale);
}

void sellOrAsk(const Ref<Item>& item, int count) {
  // Only the direct sale needs the limit here, as confirmSale() applies its own.
  item->upgrade > 0 ? confirmSale(item, count) : sell(item, std::min(count, maxQuantity));
}

void openSellMenu(const Value& item) {
  GameCanvas::showMenu({make<Command>(mResources::sell, sellOne, item),
                        make<Command>(mResources::sellMany, askSellCount, item),
                        make<Command>(mResources::sellAll, sellAll, item)});
}

// Unlike sellOrAsk(), this path ends in confirmSale() for every item, upgraded or not. With fewer
// than two there is no number to choose, so that step is skipped.
void askSellCount(const Value& param) {
  const auto item = param.object<Item>();
  if (!item) return;
  if (item->quantity < 2) return confirmSale(item, 1);
  const int most = std::min(item->quantity, maxQuantity);
  GameCanvas::askNumber(mResources::format(mResources::enterQuantityUpTo, KavroUtil::groupDigits(most)),
                        {1, most, mResources::notEnoughToSell}, [item](int count) { confirmSale(item, count); });
}
}  // namespace GameScr
