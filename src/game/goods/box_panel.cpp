// The chest: what the character keeps at home. The server may open one under another name, from which things are only
// taken.
#include "app/GameCanvas.h"
#include "app/questions.h"
#include "base/text.h"
#include "game/items/item_cells.h"
#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "game/panel/service_panel.h"
#include "game/workshop/staging.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;
enum Action {
  boxMenu = 11115,
  bagMenu = 11116,
  sortBag = 110221,
  sortBox = 11112,
  sortBoxFromMenu = 11048,
  askWithdraw = 11049,
  askDeposit = 11050,
  withdraw = 11042,
  deposit = 11043,
  store = 11113,
  takeOutOfBox = 111101
};

Service& service() { return *Service::GetCurrent(); }
bool isOwnChest() { return getCustomPanelTitle().empty(); }

Ref<Command> key(const Ref<Item>& item) {
  if (item) return make<Command>(isOwnChest() ? r::takeOut : getCustomTakeOutLabel(), takeOutOfBox, item);
  if (!isOwnChest()) return nullptr;
  return getPanelFocus() == 0 ? make<Command>(r::menu, boxMenu) : make<Command>(r::sort, sortBox);
}

Ref<Command> bagKey(const Ref<Item>& item) {
  if (item) return make<Command>(r::store, store, item);
  const bool hasMenu = getPanelFocus() == 0 && isOwnChest();
  return hasMenu ? make<Command>(r::menu, bagMenu) : make<Command>(r::sort, sortBag);
}

std::vector<ServicePanel::Block> blocks() {
  return {{.columns = getGridColumns(), .items = Char::ownChar()->box, .isScrolled = true}};
}

const ServicePanel rows{{.tag = "chest",
                         .isOpen = getIsItemBoxPanel,
                         .titles = titlesOf<&r::itemBoxTabs>,
                         .blocks = blocks,
                         .key = key,
                         .bagKey = bagKey,
                         .paint = [](mGraphics& g) { paintItemBoxTab(g, r::itemBoxTabs); }}};

void showMenu(int sortAction, const std::string& money, int moneyAction) {
  GameCanvas::showMenu({make<Command>(r::sort, sortAction), make<Command>(money, moneyAction)});
}

void askXu(const std::string& prompt, int action) {
  GameCanvas::getInputDlg()->setInfo(prompt, make<Command>(r::agree, action), TField::INPUT_NUMERIC);
}

void moveXu(std::int64_t most, const std::string& tooMuch, void (Service::*send)(int)) {
  const auto amount = number(GameCanvas::getInputDlg()->field->text);
  if (amount > most) return GameCanvas::startOKDlg(tooMuch);
  GameCanvas::endDialog();
  if (amount > 0) (service().*send)(int(*amount));
}

void take(const Value& param) {
  const auto item = param.object<Item>();
  const auto& box = Char::ownChar()->box;
  if (item && item->index < box.size() && box[item->index] == item) service().itemBoxToBag(item->index);
}

const Actions actions{
    {boxMenu, [](auto&) { showMenu(sortBoxFromMenu, r::withdrawXu, askWithdraw); }},
    {bagMenu, [](auto&) { showMenu(sortBag, r::depositXu, askDeposit); }},
    {sortBox, [](auto&) { service().boxSort(); }},
    {sortBoxFromMenu, [](auto&) { service().boxSort(); }},
    {askWithdraw, [](auto&) { askXu(r::enterXu, withdraw); }},
    {askDeposit, [](auto&) { askXu(r::enterXu, deposit); }},
    {withdraw, [](auto&) { moveXu(Char::ownChar()->storedCoins, r::notEnoughXuToWithdraw, &Service::withdrawBoxXu); }},
    {deposit, [](auto&) { moveXu(Char::ownChar()->coins, r::notEnoughXuToDeposit, &Service::depositBoxXu); }},
    {store, fromBag<[](const Ref<Item>& item) { service().itemBagToBox(item->index); }>},
    {takeOutOfBox, take}};
}  // namespace
