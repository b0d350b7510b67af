// Selling from the bag's side of a shop. As in buying, a command carries its item, and nothing is sold once something
// else lies in that slot.
#include "app/GameCanvas.h"
#include "app/questions.h"
#include "base/text.h"
#include "game/panel/actions.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
enum Action {
  sellStack = 11072,
  sellOne = 110721,
  sellSeveral = 110722,
  sellAll = 110723,
  sellSingle = 11073,
  countTyped = 110562,
  agreed = 11058
};

struct Sale : Object {
  Sale(Ref<Item> item, int count) : item(std::move(item)), count(count) {}
  Ref<Item> item;
  int count;
};

void sell(const Ref<Item>& item, int count) {
  const auto& bag = Char::ownChar()->bag;
  const bool isThere = item && item->index >= 0 && item->index < bag.size() && bag[item->index] == item;
  if (isThere && count <= item->quantity) return Service::GetCurrent()->sellItem(item->index, count);
  InfoMe::showSystemMessage("Không tìm thấy vật phẩm.");
}

void openMenu(const Value& item) {
  GameCanvas::showMenu({make<Command>(mResources::sell, sellOne, item),
                        make<Command>(mResources::sellMany, sellSeveral, item),
                        make<Command>(mResources::sellAll, sellAll, item)});
}

void ask(const Ref<Item>& item, int count) {
  GameCanvas::ask(mResources::askSellForGood, make<Command>(mResources::yes, agreed, make<Sale>(item, count)));
}

void askCount(const Value& param) {
  const auto item = param.object<Item>();
  if (!item) return;
  if (item->quantity < 2) return ask(item, 1);
  GameCanvas::getInputDlg()->setInfo(mResources::enterQuantity, make<Command>(mResources::agree, countTyped, item),
                                     TField::INPUT_NUMERIC);
}

void onCount(const Value& param) {
  const auto item = param.object<Item>();
  const auto typed = GameCanvas::getInputDlg()->field->text;
  if (!item || typed.empty()) return;
  const auto count = number(typed);
  if (count > item->quantity) return GameCanvas::startOKDlg(mResources::notEnoughToSell);
  GameCanvas::endDialog();
  if (count > 0) ask(item, int(*count));
}

void onAgreed(const Value& param) {
  GameCanvas::endDialog();
  if (const auto sale = param.object<Sale>()) sell(sale->item, sale->count);
}

const Actions rows{{sellStack, openMenu},
                   {sellOne, [](auto& item) { sell(item.template object<Item>(), 1); }},
                   {sellSeveral, askCount},
                   {sellAll,
                    [](auto& param) {
                      if (const auto item = param.template object<Item>()) sell(item, item->quantity);
                    }},
                   {sellSingle, askCount},
                   {countTyped, onCount},
                   {agreed, onAgreed}};
}  // namespace
