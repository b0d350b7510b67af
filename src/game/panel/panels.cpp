// Closes the panels of the current account's game screen.
#include "game/panel/panels.h"

#include "game/goods/box_panel.h"
#include "game/goods/trade.h"
#include "game/hud/InfoDlg.h"
#include "game/panel/panel_state.h"
#include "game/panel/pinned_panel.h"
#include "game/panel/soft_keys.h"
#include "game/workshop/staging.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
using namespace GameScr;

// Forgets the title and captions that the server has sent, because they are only for the panel that it has opened.
void forgetServerTitle() {
  forgetOtherBox();
  setCustomPanelTitle("");
  setCustomTakeOutLabel("");
}

void leaveTrade() {
  if (!getIsTradePanel()) return;
  InfoDlg::hide();
  Service::GetCurrent()->cancelTrade();
}

// The connection has ended, and the trade with it, so send no request to cancel the trade.
void closeAfterDisconnect() {
  const bool isOpen = isPlacePanelOpen();
  setIsTradePanel(false);
  if (isOpen) closeAllPanels();
}
const At moments[] = {{Moment::ConnectionEnded, "panels of the place", closeAfterDisconnect},
                      {Moment::Died, "panels of the place", closePlacePanels},
                      {Moment::TabTick, "questions of a place", [] {
                         if (!isPlacePanelOpen()) GameCanvas::endQuestionsOfPlace();
                       }}};
}  // namespace

namespace GameScr {
// The messages window stays open, so that another panel can't interrupt a player who is writing.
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
