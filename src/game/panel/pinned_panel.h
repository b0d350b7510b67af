#pragma once
// The panel that the running TAB shows again after a map change, as it was left: one of settings, character and item
// box. Only with the setting "Giữ giao diện", and until the player closes it.
namespace GameScr {
struct PinnedPanel {
  enum Kind { None, Settings, Character, ItemBox };
  bool isRemembered = false;
  bool isSuppressed = false;  // the player has closed it
  int kind = None;
  int settingsTab = 0;
  int x = 0, y = 0, width = 0, height = 0;
  int scroll = 0;
  int itemSelect = 0, listSelect = 0, focus = 0, panelTab = 0;
};
PinnedPanel& getPinnedSettings();
void rememberPinnedPanel();  // before it closes
void closeWithMap();         // those that can be pinned: the next map shows them again only with the setting
void forgetPinnedPanel();    // something else is opened
void closePinnedPanel();     // the player has closed what is open: it stays closed
int getSettingsTab();
void setSettingsTab(int index);
}  // namespace GameScr
