// The panel of the character's chest. The server can also open another box here; then getCustomPanelTitle() isn't
// empty, and the soft keys to sort the box and to move xu are missing.
#include "game/goods/box_panel.h"

#include <utility>

#include "base/text.h"
#include "game/character/bag_commands.h"
#include "game/shop/open_shop.h"
#include "game/workshop/staging.h"
#include "panel/items/item_cells.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/pinned_panel.h"
#include "panel/service_panel.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void take(const Value& param);
void boxMenu();
void bagMenu();
void sortBox();
void askWithdraw();
void askDeposit();

struct State {
  std::string takeOutLabel;  // the soft key's caption while another box is open
};

Service& service() { return *Service::GetCurrent(); }
bool isOwnChest() { return getCustomPanelTitle().empty(); }

// An empty cell gets a key in the character's own chest alone: the menu while the panel's focus is
// 0, otherwise sorting. Null leaves another box without a key there.
Ref<Command> key(const Ref<Item>& item) {
  if (item) return make<Command>(isOwnChest() ? r::takeOut : tab<State>().takeOutLabel, take, item);
  if (!isOwnChest()) return nullptr;
  return getPanelFocus() == 0 ? make<Command>(r::menu, boxMenu) : make<Command>(r::sort, sortBox);
}

constexpr auto store = putFromBag<[](const Ref<Item>& item) { service().itemBagToBox(item->index); }>;

// Sorting the bag stays possible while another box is open. What goes away then is the menu, since
// it also offers to deposit xu in the chest.
Ref<Command> bagKey(const Ref<Item>& item) {
  if (item) return make<Command>(r::store, store, item);
  const bool hasMenu = getPanelFocus() == 0 && isOwnChest();
  return hasMenu ? make<Command>(r::menu, bagMenu) : make<Command>(r::sort, sortBag);
}

std::vector<ServicePanel::Block> blocks() {
  return {{.columns = getGridColumns(), .items = Char::ownChar()->box, .isScrolled = true}};
}

void paint(mGraphics& g) {
  paintTabbedPanelFrame(g, r::itemBoxTabs, false);
  const auto me = Char::ownChar();
  // An empty box is taken as a list that hasn't arrived yet, which is also when open() requests
  // it.
  if (me->box.empty()) return paintPanelWait(g);
  const auto money = text(r::xuDeposited, ": ", KavroUtil::groupDigits(me->storedCoins));
  mFont::style10->drawString(g, money, getPopupX() + getPopupWidth() / 2, getPopupY() + getPopupHeight() - 18,
                             mFont::CENTER);
  paintBagGrid(g, me->box);
}

// What another box held when its panel closed. forgetOtherBox() fills it, and sourceBox() falls
// back to it.
struct ClosedBox {
  Items items;
};

// Removes the items of another box when the panel closes; otherwise the chest would show them.
void forgetOtherBox() {
  // The title must still be set when this runs, because isOwnChest() reads it. Emptying the box
  // also makes the next open() request the chest's own list.
  if (!isOwnChest()) tab<ClosedBox>().items = std::exchange(Char::ownChar()->box, {});
}

const ServicePanel chest{{.tag = "chest",
                          .height = 200,
                          .canPin = isOwnChest,
                          .titles = titlesOf<&r::itemBoxTabs>,
                          .hasTabs = true,
                          .blocks = blocks,
                          .key = key,
                          .bagKey = bagKey,
                          .paint = paint,
                          .closing = forgetOtherBox}};

// The smallest amount is 1 and the largest is what the character has. The callback captures the
// method pointer by value, since it runs after this function has returned.
void askXu(int most, const std::string& tooMuch, void (Service::*send)(int)) {
  GameCanvas::askNumber(r::enterXu, {1, most, tooMuch}, [send](int amount) { (service().*send)(amount); });
}

void take(const Value& param) {
  const auto item = param.object<Item>();
  const auto& box = Char::ownChar()->box;
  // The command keeps the item for which it was made, but the box may have changed before the key
  // is pressed. The request names just an index, so without this check it could take out a
  // different item that has moved there.
  if (!item || item->index >= box.size() || box[item->index] != item) return;
  service().itemBoxToBag(item->index);
}

void boxMenu() { GameCanvas::showMenu({{r::sort, sortBox}, {r::withdrawXu, askWithdraw}}); }
void bagMenu() { GameCanvas::showMenu({{r::sort, sortBag}, {r::depositXu, askDeposit}}); }
void sortBox() { service().boxSort(); }
void askWithdraw() { askXu(Char::ownChar()->storedCoins, r::notEnoughXuToWithdraw, &Service::withdrawBoxXu); }
void askDeposit() { askXu(Char::ownChar()->coins, r::notEnoughXuToDeposit, &Service::depositBoxXu); }

// A list that is already there is shown at once, without a new request.
void open() {
  chest.open();
  forgetPinnedPanel();
  if (Char::ownChar()->box.empty()) service().openUI(ShopId::chest);
}
const PanelNumber number{ShopId::chest, open};
}  // namespace

namespace GameScr {
bool getIsItemBoxPanel() { return chest.isOpen(); }
void setCustomTakeOutLabel(const std::string& label) { tab<State>().takeOutLabel = label; }

// The box wins while it holds items. After another box has closed, Char's box is empty, so the
// kept items are returned until a new list fills it. The reference leads to the live list, so
// changes through it reach the state.
Items& sourceBox() {
  auto& box = Char::ownChar()->box;
  return box.empty() ? tab<ClosedBox>().items : box;
}
}  // namespace GameScr
