#pragma once
// Upgrades equipment by itself. While it has the upgrade panel staged, the player's own upgrade requests are held back.
#include "app/tab.h"

#define EQUIPMENT_UPGRADE_STATE(ROW) ROW(bool, isPanelStagedFlag, setPanelStaged, panelStaged, false)

namespace AutoEquipmentUpgrade {
EQUIPMENT_UPGRADE_STATE(TAB_DECLARE)
bool IsPanelStaged();  // and the panel is still open
}  // namespace AutoEquipmentUpgrade
