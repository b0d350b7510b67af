// Closing the panels of the running TAB's game screen, and what becomes of the items staged in them.
#include "game/panels.h"

#include "app/GameCanvas.h"
#include "game/goods_state.h"
#include "game/panel_state.h"
#include "game/pinned_panel.h"
#include "game/soft_keys.h"
#include "game/trade.h"
#include "net/Service.h"
#include "social/ChatTextField.h"
#include "ui/InfoDlg.h"
#include "ui/Menu.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
using namespace GameScr;

// To its old place. What lies there by now came from the server and stays.
void giveBack(const Ref<Item>& item) {
  auto& bag = Char::ownChar()->bag;
  if (item && item->index >= 0 && item->index < bag.size() && !bag[item->index]) bag[item->index] = item;
}
void giveBack(const Items& staged) {
  for (auto& item : staged) giveBack(item);
}

// Those of splitting only show what will come.
bool holdsProcessItems() {
  return getIsEnhancePanel() || getIsTransferPanel() || getIsGemRefinePanel() || getIsDeliverItemsPanel();
}

void empty(Items (*get)(), void (*set)(Items)) { set(Items(get().size())); }

// Its name was for this one time; and the box that had it held other things than the chest.
void forgetServerTitle() {
  if (getIsItemBoxPanel() && !getCustomPanelTitle().empty()) Char::ownChar()->box = {};
  setCustomPanelTitle("");
  setCustomTakeOutLabel("");
}

void leaveTrade() {
  if (!getIsTradePanel()) return;
  InfoDlg::hide();
  Service::GetCurrent()->cancelTrade();
}
}  // namespace

namespace GameScr {
void returnStagedItems() {
  for (auto& item : {getUpgradeTarget(), getProcessItem(), getStallItem()}) giveBack(item);
  for (auto& staged : {getStoneRefineSlots(), getUpgradeSlots(), getTransformSlots(), getTradeMyItems()})
    giveBack(staged);
  if (holdsProcessItems()) giveBack(getProcessSlots());
  Char::ownChar()->coins += getTradeMyXu();
  dropStagedItems();
}

void dropStagedItems() {
  setUpgradeTarget(nullptr);
  setProcessItem(nullptr);
  setStallItem(nullptr);
  empty(getStoneRefineSlots, setStoneRefineSlots);
  empty(getUpgradeSlots, setUpgradeSlots);
  empty(getTransformSlots, setTransformSlots);
  empty(getProcessSlots, setProcessSlots);
  empty(getTradeMyItems, setTradeMyItems);
  setTradeMyXu(0);
}

void closeAllPanels() {
  setWheelReplyBlocked(true);
  rememberPinnedPanel();
  returnStagedItems();
  empty(getTradeOtherItems, setTradeOtherItems);
  leaveTrade();
  setTradeMyState(0);
  setTradeOtherState(0);
  GameCanvas::getMenu()->isShowing = false;
  ChatTextField::instance()->close();
  forgetServerTitle();
  resetPanels();
  showWorldKeys();
}
}  // namespace GameScr
