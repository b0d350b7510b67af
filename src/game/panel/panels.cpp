// Closing the panels of the running TAB's game screen.
#include "game/panel/panels.h"

#include "app/GameCanvas.h"
#include "game/goods/box.h"
#include "game/goods/goods_state.h"
#include "game/goods/trade.h"
#include "game/panel/open_panels.h"
#include "game/panel/panel_state.h"
#include "game/panel/pinned_panel.h"
#include "game/panel/soft_keys.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "ui/InfoDlg.h"
#include "ui/Menu.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
using namespace GameScr;

// Its name was for this one time.
void forgetServerTitle() {
  leaveBox();
  setCustomPanelTitle("");
  setCustomTakeOutLabel("");
}

void leaveTrade() {
  if (!getIsTradePanel()) return;
  InfoDlg::hide();
  Service::GetCurrent()->cancelTrade();
}

// The server knows of no trade any more.
void forgetPlace() {
  const bool isOpen = isPlacePanelOpen();
  setIsTradePanel(false);
  if (isOpen) closeAllPanels();
}
const At linkEnded(Moment::LinkEnded, "panels of the place", forgetPlace);
}  // namespace

namespace GameScr {
// But not the messages: nobody takes his friend from who writes to him. What opens meanwhile stands below them.
void closeAllPanels() {
  const bool isWriting = getIsTinNhanPanel();
  setWheelReplyBlocked(true);
  rememberPinnedPanel();
  returnStagedItems();
  setTradeOtherItems(Items(getTradeOtherItems().size()));
  leaveTrade();
  setTradeMyState(0);
  setTradeOtherState(0);
  GameCanvas::getMenu()->isShowing = false;
  forgetServerTitle();
  resetPanels();
  setIsTinNhanPanel(isWriting);
  if (!isWriting) showWorldKeys();
}

void closePlacePanels() {
  if (isPlacePanelOpen()) closeAllPanels();
}
}  // namespace GameScr
