#include "game/pinned_panel.h"

#include "app/tab.h"

namespace GameScr {
PinnedPanel& getPinnedSettings() { return tab<PinnedPanel>(); }
int getSettingsTab() { return getPinnedSettings().settingsTab; }
void setSettingsTab(int index) { getPinnedSettings().settingsTab = index; }
}  // namespace GameScr
