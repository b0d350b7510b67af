// Selling from the bag's side of a shop. As in buying, a command carries its item, and nothing is sold once something
// else lies in that slot.
#include "app/GameCanvas.h"
#include "app/questions.h"
#include "base/text.h"
#include "game/shop/shop.h"
#include "game/workshop/staging.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "world/Item.h"

namespace {
void onAgreed(const Value& param);
void sellOne(const Value& item);
void sellAll(const Value& param);

struct Sale : Object {
  Sale(Ref<Item> item, int count) : item(std::move(item)), count(count) {}
  Ref<Item> item;
  int count;
};

void ask(const Ref<Item>& item, int count) {
  GameCanvas::ask(mResources::askSellForGood, make<Command>(mResources::yes, onAgreed, make<Sale>(item, count)));
}

void onAgreed(const Value& param) {
  GameCanvas::endDialog();
  if (const auto sale = param.object<Sale>()) GameScr::sell(sale->item, sale->count);
}

void sellOne(const Value& item) { GameScr::sell(item.object<Item>(), 1); }
void sellAll(const Value& param) {
  if (const auto item = param.object<Item>()) ask(item, item->quantity);
}
}  // namespace

namespace GameScr {
void sell(const Ref<Item>& item, int count) {
  if (!isStillInBag(item)) return;
  if (count > item->quantity) return InfoMe::showSystemMessage(mResources::itemNotFound);
  GameCanvas::startWaitDlgNoCancel();
  Service::GetCurrent()->sellItem(item->index, count);
}

void openSellMenu(const Value& item) {
  GameCanvas::showMenu({make<Command>(mResources::sell, sellOne, item),
                        make<Command>(mResources::sellMany, askSellCount, item),
                        make<Command>(mResources::sellAll, sellAll, item)});
}

void askSellCount(const Value& param) {
  const auto item = param.object<Item>();
  if (!item) return;
  if (item->quantity < 2) return ask(item, 1);
  GameCanvas::askNumber(mResources::format(mResources::enterQuantityUpTo, text(item->quantity)),
                        {1, item->quantity, mResources::notEnoughToSell}, [item](int count) { ask(item, count); });
}
}  // namespace GameScr
