// Buying one or several items in a shop. The menu entries contain the item, because the selection may change before the
// player answers.
#include "game/shop/buying.h"

#include <algorithm>

#include "base/text.h"
#include "game/shop/selling.h"
#include "game/shop/shop_goods.h"
#include "panel/items/item_lines.h"
#include "platform/KavroUtil.h"
#include "platform/bilingual.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
void askCount(const Value& item);
void buyCount(const Value& item);
void buyOne(const Value& item);

// False if the shop no longer has the item at this index. The request names the item only by its index, so the player
// would buy another one.
bool isStillSold(const Item& item) {
  const auto now = GameScr::shopItemByIndex(item.uiKind, item.index);
  return now && now->template_ == item.template_;
}

// True if the price hasn't arrived yet. The client requests it when the player selects the item.
bool isPriceAwaited(const Item& item) { return !item.detailsLoaded && priceText(item).empty(); }

void sendOrder(const Ref<Item>& item, int count) {
  if (!isStillSold(*item)) return InfoMe::showSystemMessage(mResources::itemNotFound);
  if (!GameCanvas::startWaitFor(awaited::Purchase)) return;
  Service::GetCurrent()->buyItem(item->uiKind, item->index, count);
  GameScr::onItemOrdered(item);
}

void buy(const Value& param, int count) {
  const auto item = param.object<Item>();
  if (!item) return;
  if (!isPriceAwaited(*item)) return sendOrder(item, count);
  const auto question = bilingual("Chưa rõ giá. Vẫn mua ", "The price isn't known yet. Buy ");
  GameCanvas::askFirst(text(question, GameScr::goodsText(*item, count), "?"),
                       [item, count] { sendOrder(item, count); });
}

// The number of these items that the character can pay for and carry. The server decides in the end.
int countAffordable(const Item& item) {
  const auto own = Char::ownChar();
  const int room = item.template_->isStackable ? GameScr::maxQuantity : Char::countFreeBagSlots();
  const auto enough = [=](int purse, int price) { return std::clamp(purse / price, 0, room); };
  if (item.buyPriceXu > 0 && !item.isUiKind34()) return enough(own->coins, item.buyPriceXu);
  if (item.buyPriceYen > 0) return enough(own->yen, item.buyPriceYen);
  return item.buyPriceLuong > 0 ? enough(own->goldBars, item.buyPriceLuong) : room;
}

void askCount(const Value& param) {
  const auto item = param.object<Item>();
  if (!item) return;
  const auto price = priceText(*item);  // empty until the server has sent it
  const auto most = mResources::format(mResources::enterQuantityUpTo, KavroUtil::groupDigits(countAffordable(*item)));
  GameCanvas::getInputDlg()->setInfo(price.empty() ? mResources::enterQuantity : text(most, ". ", price),
                                     make<Command>(mResources::agree, buyCount, item), TField::INPUT_NUMERIC);
}

void buyCount(const Value& item) {
  const auto typed = GameCanvas::getInputDlg()->field->text;
  if (typed.empty()) return GameCanvas::startOKDlg(mResources::quantityMissing);
  const auto count = number(typed);
  if (!count || *count < 1 || *count > GameScr::maxQuantity) return GameCanvas::startOKDlg(mResources::valueInvalid);
  GameCanvas::endDialog();
  buy(item, int(*count));
}

void buyOne(const Value& item) { buy(item, 1); }
}  // namespace

namespace GameScr {
void openBuyMenu(const Value& item) {
  GameCanvas::showMenu(
      {make<Command>(mResources::buy, buyOne, item), make<Command>(mResources::buyMany, askCount, item)});
}
}  // namespace GameScr
