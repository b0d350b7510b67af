#pragma once
// Something that the player can choose: a caption, an action, and a value that is passed to the action. Used for soft
// keys, the buttons of dialogs, the items of menus, and buttons elsewhere.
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
  Array<std::string> subCaptions;  // the caption in several lines, if it is too wide for a menu item
  Action run;
  Ref<Image> icon;
  int x = 0, y = 0;  // 0: drawn at its usual place in the command bar
  int w = 0, h = 0;
  bool isFocus = false;  // the pointer is pressed on it
  Value param;

  void performAction();
  void setPos(int x, int y);
  void paint(mGraphics& g);
  bool isPointerPressedIn();
  void updatePointer();
};
