#pragma once
// A unit of choice: a caption, what it does, and what goes with it. Soft keys, dialog buttons, menu items and placed
// buttons are Commands.
#include <functional>
#include <string>

#include "base/array.h"
#include "base/ref.h"
#include "base/value.h"
#include "ui/Action.h"

class Image;
class mGraphics;

class Command : public Object {
 public:
  Command();
  explicit Command(std::string caption, Action run = {}, Value param = {});
  Command(std::string caption, Action run, int x, int y);

  std::string caption;
  Array<std::string> subCaptions;  // the caption in lines, when it is wider than its menu item
  Action run;
  Ref<Image> icon;
  int x = 0, y = 0;  // 0: not placed, drawn in its zone of the command bar
  int w = 0, h = 0;
  bool isFocus = false;  // the pointer is over it
  Value param;

  void performAction();
  void setPos(int x, int y);
  void paint(mGraphics& g);
  bool isPointerPressedIn();
  void updatePointer();
};
