// The player trades, buys or works at a smith's: a journey or another zone would close that, so the account stays.
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/PlayerAsked.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "game/panel/panel_state.h"
#include "tabs/ClientManager.h"

namespace {
AutoStep::Result tick() {
  const bool isTrading = GameScr::getIsTradePanel();
  const bool isAtWork = isTrading || (ClientManager::isOnScreen() && GameScr::isPlacePanelOpen());
  if (!isAtWork || !IsPlayerThere() || AutoEquipmentUpgrade::IsActive()) return AutoStep::GoOn;
  if (const auto mode = Handle::GetRunning<Auto>(); mode && mode->StaysPut()) return AutoStep::GoOn;
  Handle::NoteWait(isTrading ? "chờ giao dịch" : "chờ đóng cửa hàng");
  return AutoStep::Items;
}
const AutoStep row{AutoStep::PlayerAtWork, "player at work", tick};
}  // namespace
