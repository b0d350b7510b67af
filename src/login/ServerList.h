#pragma once
// The list of servers over the start screen: pages of cells, chosen by keys or taps.
#include <string>

class mGraphics;

class ServerList {
 public:
  bool isOpen = false;

  void open(int selected);  // stays closed when there is no server
  int update();             // keys and taps; the server that was chosen, or -1
  void paint(mGraphics& g);

 private:
  struct Layout;
  int updateKeys(const Layout& l);
  int click(const Layout& l);
  int choose(int index);
  int index_ = 0;
};
