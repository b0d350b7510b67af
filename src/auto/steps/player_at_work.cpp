// The player trades, buys or works at a smith's: a journey or another zone would close that, so the account stays.
#include "app/GameCanvas.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "game/panel/panel_state.h"
#include "platform/mSystem.h"
#include "tabs/ClientManager.h"

namespace {
constexpr int leftOpenMs = 60000;  // nobody has touched a key or the mouse for so long

AutoStep::Result tick() {
  const bool isTrading = GameScr::getIsTradePanel();
  const bool isAtWork = isTrading || (ClientManager::isOnScreen() && GameScr::isPlacePanelOpen());
  if (!isAtWork || AutoEquipmentUpgrade::IsActive()) return AutoStep::GoOn;
  if (mSystem::currentTimeMillis() >= GameCanvas::lastInputMs + leftOpenMs) return AutoStep::GoOn;
  Handle::NoteWait(isTrading ? "chờ giao dịch" : "chờ đóng cửa hàng");
  return AutoStep::Items;
}
const AutoStep row{AutoStep::PlayerAtWork, "player at work", tick};
}  // namespace
