// What can be done with an item of the own bag. Every command carries its item: by the time the player has answered,
// something else may lie in that slot.
#include "app/GameCanvas.h"
#include "app/questions.h"
#include "auto/ClientAutoFlow.h"
#include "auto/bag/AutoLoot.h"
#include "base/text.h"
#include "game/character/auto_items.h"
#include "game/items/item_info.h"
#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/people/zone_list.h"
#include "game/screen/GameScr.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
namespace r = mResources;
using Run = void (*)(const Ref<Item>& item);

enum Action {
  openMenu = 11022,
  view = 11023,
  drop = 11024,
  dropAgreed = 2001,
  use = 11026,
  useAgreed = 11051,
  travel = 11052,
  openVillages = 11053,
  openZones = 11054,
  travelToVillage = 110531,
  sort = 110221,
  split = 110244,
  useAll = 110261,
  sell = 110264,
  sellOne = 110265,
  sellStack = 110266
};
constexpr int splitTyped = 88835;
constexpr int returnScroll = 35, returnCharm = 37;     // they ask where to
constexpr int greetingCard = 514, greetingGift = 515;  // they ask whom, and what to say
constexpr int sendCard = 1608, sendGift = 16081;
constexpr int schoolCount = 3;

// What automatic play may do with an item: see auto_items.cpp.
constexpr int transferOnce = 16110, refineOnAndOn = 16111, refineGemOnce = 16112;
constexpr int markToUse = 110262, unmarkToUse = 110263, markToSell = 110268, markToDrop = 110269;

struct Journey : Object {
  Journey(Ref<Item> item, int choice) : item(std::move(item)), choice(choice) {}
  Ref<Item> item;
  int choice;
};

Service& service() { return *Service::GetCurrent(); }

// Does it with the item while it still lies where it was.
template <Run run>
void withItem(const Value& param) {
  const auto item = param.object<Item>();
  if (GameScr::isStillInBag(item)) run(item);
}

template <Run run>
void afterQuestion(const Value& param) {
  GameCanvas::endDialog();
  withItem<run>(param);
}

void ask(const std::string& question, int action, const Ref<Item>& item) {
  GameCanvas::ask(question, make<Command>(r::yes, action, item));
}

bool isGem(const Item& item) { return item.template_->templateId >= 652 && item.template_->templateId <= 655; }

void showMenu(const Ref<Item>& item) {
  const int kind = item->template_->templateId;
  MyVector<Command> entries;
  const auto add = [&](const std::string& caption, int action) {
    entries.addElement(make<Command>(caption, action, item));
  };
  add(r::use, use);
  if (item->isWearable() || item->isKind29To33()) {
    add("Tự dịch chuyển", transferOnce);
    if (GameScr::autoItemSteps.refine)
      add(GameScr::getAutoRefineSlot() == item->index ? "Tắt tự tinh luyện" : "Tự tinh luyện", refineOnAndOn);
  }
  if (GameScr::autoItemSteps.refineGem && isGem(*item) && item->upgrade > 1)
    add(GameScr::getAutoGemSlot() == item->index ? "Tắt tự luyện ngọc" : "Tự luyện ngọc", refineGemOnce);
  add(r::dropOnGround, drop);
  if (GameScr::getMarkedToUse().contains(kind)) add("Tắt Tự dùng", unmarkToUse);
  else add("Tự dùng", markToUse);
  add(r::sell, sell);
  add(AutoLoot::IsMarked(kind, true) ? "Tắt Tự bán" : "Tự bán", markToSell);
  add(AutoLoot::IsMarked(kind, false) ? "Tắt Tự bỏ" : "Tự bỏ", markToDrop);
  if (item->quantity > 1) {
    add("Mở all", useAll);
    add(r::split, split);
  }
  add(r::sort, sort);
  GameCanvas::getMenu()->startAt(entries);
}

void askDrop(const Ref<Item>& item) {
  if (item->isLock) return InfoMe::showSystemMessage(r::itemIsLocked);
  ask(r::askDropItem, dropAgreed, item);
}

void showSellMenu(const Ref<Item>& item) {
  GameCanvas::showMenu({make<Command>(text(r::sell, " 1"), sellOne, item),
                        item->quantity > 1 ? make<Command>(r::sellAll, sellStack, item) : nullptr});
}

void askSplit(const Ref<Item>& item) {
  if (item->quantity < 2) return;
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(r::enterSplitQuantity, make<Command>(r::agree, GameCanvas::getInstance(), splitTyped, item),
                  TField::INPUT_NUMERIC);
  dialog->show();
}

// ---- Using
void showJourneys(const Ref<Item>& item) {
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
    entries.addElement(make<Command>(names[i], travelToVillage, make<Journey>(item, schoolCount + i - 1)));
  GameCanvas::getMenu()->startAt(entries);
}

void go(const Value& param) {
  const auto journey = param.object<Journey>();
  if (!journey) return;
  if (GameScr::isStillInBag(journey->item)) service().useItemChoice(journey->item->index, journey->choice);
}

// The zone that is chosen then is reached with this item.
void showZones(const Ref<Item>& item) {
  GameScr::closeAllPanels();
  GameScr::requestZoneList(item->index);
}

void askGreeting(int send) {
  const auto dialog = GameCanvas::getInput2Dlg();
  dialog->setLabels("Đến", "Lời chúc");
  dialog->setInfo("Chúc tết", make<Command>("Gửi", GameCanvas::getInstance(), send), TField::INPUT_ANY,
                  TField::INPUT_ANY);
}

void startUse(const Ref<Item>& item) {
  const auto& kind = *item->template_;
  const auto own = Char::ownChar();
  if ((kind.gender == 0 || kind.gender == 1) && kind.gender != own->gender)
    return GameCanvas::startOKDlg(r::genderDoesNotFit);
  if (own->level < kind.level) return GameCanvas::startOKDlg(r::levelTooLow);
  if (!item->isLock && (item->isWearable() || item->isKind29To33())) return ask(r::askUseLocks, useAgreed, item);
  if (kind.templateId == returnScroll || kind.templateId == returnCharm) return showJourneys(item);
  if (kind.templateId == greetingCard) return askGreeting(sendCard);
  if (kind.templateId == greetingGift) return askGreeting(sendGift);
  service().useItem(item->index);
}

void openAll(const Ref<Item>& item) {
  ClientAutoFlow::CancelItemUse();
  service().useItemAll(item->index, item->template_->templateId);
}

// What lies in a panel has its slot back first: the server counts it there.
void sortBag() {
  if (!GameScr::getIsTradePanel()) GameScr::returnStagedItems();
  service().bagSort();
}

const Actions rows{{openMenu, withItem<showMenu>},
                   {view, withItem<GameScr::showItemInfo>},
                   {drop, withItem<askDrop>},
                   {dropAgreed, afterQuestion<[](auto& item) { service().dropItem(item->index); }>},
                   {use, withItem<startUse>},
                   {useAgreed, afterQuestion<[](auto& item) { service().useItem(item->index); }>},
                   {travel, go},
                   {travelToVillage, go},
                   {openVillages, withItem<showVillages>},
                   {openZones, withItem<showZones>},
                   {sort, [](auto&) { sortBag(); }},
                   {split, withItem<askSplit>},
                   {useAll, withItem<openAll>},
                   {sell, withItem<showSellMenu>},
                   {sellOne, withItem<[](auto& item) { service().sellItem(item->index, 1); }>},
                   {sellStack, withItem<[](auto& item) { service().sellItem(item->index, item->quantity); }>}};
}  // namespace
