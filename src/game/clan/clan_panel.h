#pragma once
// The clan panel of the current account: a row of tabs, each in a file of its own. Logical pixels, main thread.
#include <string>

class mGraphics;

namespace clan {
enum TabIndex { Information, Members, Storage, Log, Beasts };

struct Tab {
  void (*paint)(mGraphics& g);
  void (*updateKeys)();  // sets the left and centre soft keys, which are empty before the call
  void (*handle)();      // once a tick: keys and taps that the row of tabs hasn't used
};
extern const Tab information, members, storage, log, beasts;

void open(int tab);
void refreshKeys();       // updates the soft keys at once, not only in the next tick
void onChanged();         // call it when the server has sent something about the clan
void onMembersChanged();  // call it when the clan or office of a player has changed

// Selects a row of panel::rows(), by taps or, while getPanelFocus() is `focus`, by keys. On the first row, the key up
// moves the focus to the part above the list.
void chooseRow(int focus = 1);
bool isChosen(int row);

void openOfficeMenu();  // the menu with which leader and deputies manage the whole clan
bool isOfficer();       // the character is leader, deputy or elder
std::string roleName(int role);
}  // namespace clan

namespace GameScr {
void openClanMenu();   // a menu of the panel's tabs; without a clan, the list of clans to join
void openClanPanel();  // opens the first tab
bool getIsClanPanel();
}  // namespace GameScr
