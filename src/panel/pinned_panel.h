#pragma once
// Opens a panel again, just as it was, after a map change or the like has closed it. This is done for the settings, the
// character panel and the chest, if the setting "Giữ giao diện" is on and the player hasn't closed the panel. For
// the current account.
namespace GameScr {
struct PinnedPanel {
  bool isRemembered = false;
  bool isSuppressed = false;  // the player has closed the panel
  int settingsTab = 0;
  int x = 0, y = 0, width = 0, height = 0;
  int scroll = 0;
  int itemSelect = 0, listSelect = 0, focus = 0, panelTab = 0;
};
PinnedPanel& getPinnedSettings();
void rememberPinnedPanel();  // call it before the panel closes
// Closes the open panel if it can be pinned. With "Giữ giao diện", it opens again on the next map.
void closePinnablePanel();
void forgetPinnedPanel();  // call it when the player opens a panel that can be pinned, so that it replaces the last one
void closePinnedPanel();   // for the close key: closes any open panel for good
int getSettingsTab();
void setSettingsTab(int index);
}  // namespace GameScr
