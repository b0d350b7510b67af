#pragma once
// The panel that the running TAB shows again after a map change, as it was left: one of settings, character and item
// box.
namespace GameScr {
struct PinnedPanel {
  enum Kind { None, Settings, Character, ItemBox };
  bool isRemembered = false;
  bool isSuppressed = false;  // the player has closed it
  bool isPopupOpen = false;
  int kind = None;
  int characterPage = 0;
  int settingsTab = 0;
  int x = 0, y = 0, width = 0, height = 0, contentX = 0, contentY = 0;
  int scroll = 0, scrollTarget = 0;
  int listSelect = 0, focus = 0, panelTab = 0;
};
PinnedPanel& getPinnedSettings();
void closePinnedPanel();  // the player has closed what is open: it stays closed
int getSettingsTab();
void setSettingsTab(int index);
}  // namespace GameScr
