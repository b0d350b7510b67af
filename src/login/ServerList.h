#pragma once
// The list of servers over the start screen: pages of cells, chosen by keys or taps.
#include <string>

class mGraphics;

class ServerList {
 public:
  static constexpr int chooseAction = 20000, reloadAction = 20100;  // chooseAction + index
  static constexpr int choosable = 20;

  bool isOpen = false;

  void open(int selected);  // stays closed when there is no server
  int update();             // keys and taps; what the player wants done, 0 for nothing
  void paint(mGraphics& g);

 private:
  struct Layout;
  int updateKeys(const Layout& l);
  int click(const Layout& l);
  int choose(int index);
  int index_ = 0;
};
