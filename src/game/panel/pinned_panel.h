#pragma once
// The panel that is opened again, just as it was, after the game has closed it, for example on a map change: settings,
// character or item box. This only happens with the setting "Giữ giao diện", and until closePinnedPanel() is called.
// Of the current account.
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
void closePinnablePanel();  // closes a panel that can be pinned; with "Giữ giao diện", it opens again on the next map
void forgetPinnedPanel();  // when the player opens a pinnable panel: lets it be pinned in place of the last one
void closePinnedPanel();   // for the close key: closes any open panel, which isn't opened again on the next map
int getSettingsTab();
void setSettingsTab(int index);
}  // namespace GameScr
