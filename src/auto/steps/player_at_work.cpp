// The player trades, buys or works at a smith's: a journey or another zone would close that, so the account stays and
// fights where it is.
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/PlayerAsked.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "game/panel/panel_state.h"
#include "tabs/ClientManager.h"

namespace {
struct StayingFight : Auto {
  std::string ToString() const override { return ""; }
  void Run() override { AttackStep(-1, -1); }
  void ChangeZoneWhenNoMob(int, int) override {}
};

AutoStep::Result tick() {
  const bool isTrading = GameScr::getIsTradePanel();
  const bool isAtWork = isTrading || (ClientManager::isOnScreen() && GameScr::isPlacePanelOpen());
  if (!isAtWork || !IsPlayerThere() || AutoEquipmentUpgrade::IsActive()) return AutoStep::GoOn;
  const auto mode = Handle::GetRunning<Auto>();
  if (mode && mode->StaysPut()) return AutoStep::GoOn;
  if (!mode) return AutoStep::Items;  // a pass would take him away, too
  StayingFight().Run();
  Handle::NoteWait(isTrading ? "chờ giao dịch" : "chờ bạn đóng bảng");
  return AutoStep::Items;
}
const AutoStep row{AutoStep::PlayerAtWork, "player at work", tick};
}  // namespace
