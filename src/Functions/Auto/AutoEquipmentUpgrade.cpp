/*
 * Keeps the tab's flag for a staged panel, which counts only while that panel is open.
 */
#include "Functions/Auto/AutoEquipmentUpgrade.h"

#include "game/panel_state.h"

namespace {
struct State {
  EQUIPMENT_UPGRADE_STATE(TAB_FIELD)
};
}  // namespace

namespace AutoEquipmentUpgrade {
EQUIPMENT_UPGRADE_STATE(TAB_DEFINE)
bool IsPanelStaged() { return isPanelStagedFlag() && GameScr::getIsUpgradePanel(); }
}  // namespace AutoEquipmentUpgrade
