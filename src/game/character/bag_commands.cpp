// Commands for an item of the player's bag. They get the item itself, not its slot, because the slot may contain
// another item when the player answers.
#include "game/character/bag_commands.h"

#include <algorithm>
#include <vector>

#include "base/text.h"
#include "game/character/char_panel.h"
#include "game/character/item_moves.h"
#include "game/goods/trade.h"
#include "game/people/zone_list.h"
#include "game/shop/selling.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/items/item_info.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
namespace r = mResources;
using Run = void (*)(const Ref<Item>& item);
void travel(const Value& param);
void drop(const Value& param);
void openVillages(const Value& param);
void openZones(const Value& param);
void split(const Value& param);
void useAll(const Value& param);
void sell(const Value& param);

constexpr int greetingCard = 514, greetingGift = 515;  // to use them, the player types a name and a greeting
constexpr int schoolCount = 3;

struct Journey : Object {
  Journey(Ref<Item> item, int destination) : item(std::move(item)), destination(destination) {}
  Ref<Item> item;
  int destination;
};

Service& service() { return *Service::GetCurrent(); }

// Runs the command if the item is still in its slot and no request about it is pending.
template <Run run>
void runIfInBag(const Value& param) {
  const auto item = param.object<Item>();
  if (GameScr::checkInBag(item)) run(item);
}

// Uses the item. If the item opens a panel, shows "please wait" until the server's reply opens the panel.
void use(const Ref<Item>& item) {
  service().useItem(item->index);
  if (item->template_->type != ItemType::opensPanel) return;
  GameScr::closeAllPanels();
  InfoDlg::showWait("");
}

constexpr auto sellOne = runIfInBag<[](auto& item) { GameScr::sellOrAsk(item, 1); }>;
constexpr auto sellStack = runIfInBag<[](auto& item) { GameScr::sellOrAsk(item, item->quantity); }>;

struct Row {
  BagCommand::Place place;
  BagCommand::Caption caption;
  void (*run)(const Value& item);
};
auto& rows() {
  static std::vector<Row> all;
  return all;
}

void showMenu(const Ref<Item>& item) {
  MyVector<Command> entries;
  const auto add = [&](const std::string& caption, Action action) {
    entries.addElement(make<Command>(caption, action, item));
  };
  const auto addRows = [&](BagCommand::Place place) {
    for (auto& row : rows())
      if (const auto caption = row.place == place ? row.caption(*item) : ""; !caption.empty()) add(caption, row.run);
  };
  add(r::use, GameScr::useFromBag);
  addRows(BagCommand::AfterUse);
  add(r::dropOnGround, drop);
  addRows(BagCommand::AfterDrop);
  add(r::sell, sell);
  addRows(BagCommand::AfterSell);
  if (item->quantity > 1) {
    add(r::openAll, useAll);
    add(r::split, split);
  }
  add(r::sort, GameScr::sortBag);
  GameCanvas::getMenu()->startAt(entries);
}

void askDrop(const Ref<Item>& item) {
  if (item->isLock) return InfoMe::showSystemMessage(r::itemIsLocked);
  GameCanvas::askFirst(text(r::askDropItem, "\n", GameScr::goodsText(*item, item->quantity)),
                       [item, shownQuantity = item->quantity] {
                         if (!GameScr::checkInBag(item)) return;
                         if (item->quantity <= shownQuantity) return service().dropItem(item->index);
                         askDrop(item);  // the stack has grown since the question, so ask again
                       });
}

void showSellMenu(const Ref<Item>& item) {
  GameCanvas::showMenu({make<Command>(text(r::sell, " 1"), sellOne, item),
                        item->quantity > 1 ? make<Command>(r::sellAll, sellStack, item) : nullptr});
}

void askSplit(const Ref<Item>& item) {
  if (item->quantity < 2) return;
  GameCanvas::askNumber(r::enterSplitQuantity, {1, item->quantity - 1, r::splitQuantityInvalid}, [item](int amount) {
    if (GameScr::checkInBag(item) && amount < item->quantity) service().splitItemStack(item->index, amount);
  });
}

// ---- Using
void showDestinations(const Ref<Item>& item) {
  MyVector<Command> entries;
  for (int i = 0; i < schoolCount; i++)
    entries.addElement(make<Command>(r::worldMapNames[i][0], travel, make<Journey>(item, i)));
  entries.addElement(make<Command>(r::worldMapNames[schoolCount][0], openVillages, item));
  entries.addElement(make<Command>(r::zone, openZones, item));
  GameCanvas::getMenu()->startAt(entries);
}

void showVillages(const Ref<Item>& item) {
  const auto& names = r::worldMapNames[schoolCount];  // the first one is the title
  MyVector<Command> entries;
  for (int i = 1; i < names.size(); i++)
    entries.addElement(make<Command>(names[i], travel, make<Journey>(item, schoolCount + i - 1)));
  GameCanvas::getMenu()->startAt(entries);
}

void travel(const Value& param) {
  const auto journey = param.object<Journey>();
  if (!journey) return;
  if (!GameScr::checkInBag(journey->item)) return;
  runEvent(Moment::Teleporting);
  service().useItemChoice(journey->item->index, journey->destination);
}

// Shows the list of zones. The item is used to go to the zone that the player chooses.
void showZones(const Ref<Item>& item) {
  GameScr::closeAllPanels();
  GameScr::requestZoneList(item);
}

template <int kind>
void sendGreeting() {
  const auto dialog = GameCanvas::getInput2Dlg();
  service().sendGreeting(dialog->firstField->text, dialog->secondField->text, kind);
  GameCanvas::endDialog();
}

void askGreeting(Action send) {
  const auto dialog = GameCanvas::getInput2Dlg();
  dialog->setLabels("Đến", "Lời chúc");
  dialog->setInfo("Chúc tết", make<Command>(r::send, std::move(send)), TField::INPUT_ANY, TField::INPUT_ANY);
}

void startUse(const Ref<Item>& item) {
  const auto& kind = *item->template_;
  const auto own = Char::ownChar();
  if ((kind.gender == 0 || kind.gender == 1) && kind.gender != own->gender)
    return GameCanvas::startOKDlg(r::genderDoesNotFit);
  if (own->level < kind.level) return GameCanvas::startOKDlg(r::levelTooLow);
  if (!item->isLock && (item->isWearable() || item->isKind29To33()))
    return GameCanvas::askFirst(text(r::askUseLocks, "\n", GameScr::goodsText(*item, 1)),
                                [item] { runIfInBag<use>(item); });
  if (kind.templateId == ItemId::returnScroll || kind.templateId == ItemId::returnCharm) return showDestinations(item);
  if (kind.templateId == greetingCard) return askGreeting(sendGreeting<0>);
  if (kind.templateId == greetingGift) return askGreeting(sendGreeting<1>);
  use(item);
}

void useStack(const Ref<Item>& item) { service().useItemAll(item->index, item->template_->templateId); }

void drop(const Value& param) { runIfInBag<askDrop>(param); }
void openVillages(const Value& param) { runIfInBag<showVillages>(param); }
void openZones(const Value& param) { runIfInBag<showZones>(param); }
void split(const Value& param) { runIfInBag<askSplit>(param); }
void useAll(const Value& param) { runIfInBag<useStack>(param); }
void sell(const Value& param) { runIfInBag<showSellMenu>(param); }

// After the bag was sorted, puts the offered items and xu back into the trade. A locked offer is still valid on the
// server, so the panel must go on showing it.
void restoreTradeOffer(const GameScr::Items& offered, int xu) {
  for (auto& item : offered)
    if (GameScr::isInBag(item)) GameScr::putInto(GameScr::tradeSlots, item);
  GameScr::setTradeMyXu(xu);
  Char::ownChar()->coins -= xu;
}

// The selected slot of the bag; -1: none, or the bag isn't shown.
int selectedBagCell() {
  using namespace GameScr;
  const bool isBagTab = getIsCharPanel() && isOwnCharShown() && getPanelTab() == CharTab::Bag;
  const int cell = getPanelFocus() > 0 && (isBagTab || isBagSide()) ? getItemSelect() : -1;
  return cell < Char::ownChar()->bag.size() ? cell : -1;
}

// Selects the slot where the item is now. If the item is gone, selects an empty slot, so that the next key press
// doesn't use or sell another item.
void selectInBag(const Ref<Item>& item) {
  const auto& bag = Char::ownChar()->bag;
  auto now = std::ranges::find(bag, item);
  if (now == bag.end()) now = std::ranges::find(bag, nullptr);
  const int cell = now == bag.end() ? -1 : int(now - bag.begin());
  if (cell == GameScr::getItemSelect()) return;
  GameScr::isBagSide() ? GameScr::selectPanelCell(std::max(cell, 0), cell >= 0) : GameScr::selectCharCell(cell);
}
}  // namespace

namespace GameScr {
void openItemMenu(const Value& item) { runIfInBag<showMenu>(item); }
void useFromBag(const Value& item) { runIfInBag<startUse>(item); }

// Asks the server to sort the bag. Returns staged items to the bag first, because the server sorts them too. Items in a
// trade stay there until the reply; see showSortedBag().
void sortBag() {
  if (!getIsTradePanel()) returnStagedItems();
  service().bagSort();
}

void showSortedBag(Message& m) {
  const int cell = selectedBagCell();
  const auto selected = cell < 0 ? nullptr : Char::ownChar()->bag[cell];
  const auto offered = getTradeMyItems();
  const int xu = getTradeMyXu();
  returnStagedItems();  // the server has sorted them, too
  bagSort(m);
  if (getIsTradePanel()) restoreTradeOffer(offered, xu);
  if (cell >= 0) selectInBag(selected);
}

void addReceivedItem(int slot, const Ref<Item>& item) {
  const bool isUnderCursor = selectedBagCell() == slot && !Char::ownChar()->bag[slot];
  slotFromServer(slot) = item;
  if (isUnderCursor) selectInBag(nullptr);
}
}  // namespace GameScr

BagCommand::BagCommand(Place place, Caption caption, void (*run)(const Value& item)) {
  rows().push_back({place, caption, run});
}
