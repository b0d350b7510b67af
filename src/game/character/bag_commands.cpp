// What can be done with an item of the own bag. Every command carries its item: by the time the player has answered,
// something else may lie in that slot.
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/GameScr.h"
#include "game/actions.h"
#include "game/item_info.h"
#include "game/soft_keys.h"
#include "net/Service.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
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
  travelToVillage = 110531,
  sort = 110221,
  split = 110244,
  useAll = 110261,
  sell = 110264,
  sellOne = 110265,
  sellStack = 110266
};
constexpr int closeDialog = 8882, splitTyped = 88835;
constexpr int returnScroll = 35, returnCharm = 37;  // they ask where to
constexpr int schoolCount = 3;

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
  const auto& bag = Char::ownChar()->bag;
  if (item && item->index >= 0 && item->index < bag.size() && bag[item->index] == item) return run(item);
  InfoMe::showSystemMessage("Không tìm thấy vật phẩm.");
}

template <Run run>
void afterQuestion(const Value& param) {
  GameCanvas::endDialog();
  withItem<run>(param);
}

void ask(const std::string& question, int action, const Ref<Item>& item) {
  GameCanvas::startYesNoDlg(question, make<Command>(r::yes, action, item),
                            make<Command>(r::no, GameCanvas::getInstance(), closeDialog));
}

void showMenu(const Ref<Item>& item) {
  MyVector<Command> entries;
  const auto add = [&](const std::string& caption, int action) {
    entries.addElement(make<Command>(caption, action, item));
  };
  add(r::use, use);
  add(r::dropOnGround, drop);
  add(r::sell, sell);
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
  MyVector<Command> entries;
  entries.addElement(make<Command>(text(r::sell, " 1"), sellOne, item));
  if (item->quantity > 1) entries.addElement(make<Command>(r::sellAll, sellStack, item));
  GameCanvas::getMenu()->startAt(entries);
}

void askSplit(const Ref<Item>& item) {
  if (item->quantity < 2) return;
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(r::enterSplitQuantity,
                  make<Command>(r::agree, GameCanvas::getInstance(), splitTyped, text(item->index)),
                  TField::INPUT_NUMERIC);
  dialog->show();
}

// ---- Using
void showJourneys(const Ref<Item>& item) {
  MyVector<Command> entries;
  for (int i = 0; i < schoolCount; i++)
    entries.addElement(make<Command>(r::worldMapNames[i][0], travel, make<Journey>(item, i)));
  entries.addElement(make<Command>(r::worldMapNames[schoolCount][0], openVillages, item));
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
  const auto& bag = Char::ownChar()->bag;
  const int slot = journey->item->index;
  if (slot < bag.size() && bag[slot] == journey->item) service().useItemChoice(slot, journey->choice);
}

void startUse(const Ref<Item>& item) {
  const auto& kind = *item->template_;
  const auto own = Char::ownChar();
  if ((kind.gender == 0 || kind.gender == 1) && kind.gender != own->gender)
    return GameCanvas::startOKDlg(r::genderDoesNotFit);
  if (own->level < kind.level) return GameCanvas::startOKDlg(r::levelTooLow);
  if (!item->isLock && (item->isWearable() || item->isKind29To33())) return ask(r::askUseLocks, useAgreed, item);
  if (kind.templateId == returnScroll || kind.templateId == returnCharm) return showJourneys(item);
  service().useItem(item->index);
}

const Actions rows{
    {openMenu, withItem<showMenu>},
    {view, withItem<GameScr::showItemInfo>},
    {drop, withItem<askDrop>},
    {dropAgreed, afterQuestion<[](auto& item) { service().dropItem(item->index); }>},
    {use, withItem<startUse>},
    {useAgreed, afterQuestion<[](auto& item) { service().useItem(item->index); }>},
    {travel, go},
    {travelToVillage, go},
    {openVillages, withItem<showVillages>},
    {sort, [](auto&) { service().bagSort(); }},
    {split, withItem<askSplit>},
    {useAll, withItem<[](auto& item) { service().useItemAll(item->index, item->template_->templateId); }>},
    {sell, withItem<showSellMenu>},
    {sellOne, withItem<[](auto& item) { service().sellItem(item->index, 1); }>},
    {sellStack, withItem<[](auto& item) { service().sellItem(item->index, item->quantity); }>}};
}  // namespace
