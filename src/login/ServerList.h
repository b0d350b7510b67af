#pragma once
// The list of servers, shown over the start screen. The player chooses one with keys or taps; a long list has pages.
#include <string>

class mGraphics;

class ServerList {
 public:
  bool isOpen = false;

  void open(int selected);  // does nothing if there are no servers
  int update();             // handles keys and taps; returns the chosen server, or -1
  void paint(mGraphics& g);

 private:
  struct Layout;
  int updateKeys(const Layout& l);
  int click(const Layout& l);
  int choose(int index);
  int index_ = 0;
};
