#pragma once
// The menu: a row of commands near the bottom of the screen. Each account has one (GameCanvas::getMenu). The chosen
// command runs after the menu has closed, so it may open the menu again.
#include <cstdint>

#include "base/MyVector.h"
#include "base/array.h"

class Command;
class mGraphics;

class Menu : public Object {
 public:
  bool isShowing = false;
  bool isModal = false;  // the player can't close it without a choice; set it after startAt()
  bool isPressed = false;
  MyVector<Command> commands;
  int selected = 0;
  int menuX = 0, menuY = 0;
  int itemWidth = 60, itemHeight = 60;
  int menuWidth = 0;
  int closesIn = 0;  // ticks until the menu closes after a choice or a cancel; 0: it stays open
  bool isCancelled = false;
  int pressX = 0, pressScroll = 0, pressIndex = -1;
  bool isDragged = false;
  int scrollX = 0, scrollMax = 0;

  void startAt(const MyVector<Command>& list);  // ignored while a menu is showing
  void update();
  void paintMenu(mGraphics& g);
  int indexAt(int x, int y) const;  // -1: no item there

 private:
  bool handleKeys();
  void handlePointer();
  void step(int direction);
  void close();
  void cancel();
  void scrollTo(int x);
};
