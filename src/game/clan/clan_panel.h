#pragma once
// The panel of the own clan in the running TAB: a row of tabs, each in a file of its own. Logical pixels, main thread.
#include <string>

class mGraphics;

namespace clan {
enum TabIndex { Information, Members, Storage, Log, Beasts };

struct Tab {
  void (*paint)(mGraphics& g);
  void (*updateKeys)();  // the soft keys for what is selected; left and centre are empty before
  void (*handle)();      // the keys and taps of one tick that the row of tabs doesn't take
};
extern const Tab information, members, storage, log, beasts;

void open(int tab);
void refreshKeys();       // after another selection
void onChanged();         // the server has sent what the panel may be showing
void onMembersChanged();  // somebody has joined or left a clan

void chooseRow(int focus = 1);  // of panel::rows(), with keys and taps; up from the first leads to the focus before
bool isChosen(int row);

void openOfficeMenu();  // what the leader and the deputies can do for the clan as a whole
bool isOfficer();       // of the own clan: leader, deputy or elder
std::string roleName(int role);
}  // namespace clan

namespace GameScr {
void openClanMenu();   // the tabs of the own clan, or the clans to join
void openClanPanel();  // of the own clan
}  // namespace GameScr
