#pragma once
// A unit of choice: a caption, who is told, an action id and what goes with it. Soft keys, dialog buttons, menu items
// and placed buttons are Commands. Without a listener the game screen's action table of the running TAB is told.
#include <functional>
#include <string>

#include "base/array.h"
#include "base/ref.h"
#include "base/value.h"

class Image;
class mGraphics;

class IActionListener {
 public:
  IActionListener() : alive_(std::make_shared<IActionListener*>(this)) {}
  IActionListener(const IActionListener&) : IActionListener() {}
  IActionListener& operator=(const IActionListener&) { return *this; }
  virtual ~IActionListener() { *alive_ = nullptr; }
  virtual void perform(int action, const Value& param) = 0;

 private:
  friend class Listener;
  std::shared_ptr<IActionListener*> alive_;
};

// Who is told. Reads as empty once its target is gone, so a command may outlive the screen that made it.
class Listener {
 public:
  Listener() = default;
  Listener(std::nullptr_t) {}
  Listener(IActionListener* target) : target_(target ? target->alive_ : nullptr) {}
  template <class T>
  Listener(const Ref<T>& r) : Listener(r ? static_cast<IActionListener*>(&*r) : nullptr) {}
  bool isSet() const { return target_ != nullptr; }  // also when the target is gone meanwhile
  IActionListener* get() const { return target_ ? *target_ : nullptr; }

 private:
  std::shared_ptr<IActionListener*> target_;
};

class Command : public Object {
 public:
  Command();
  explicit Command(std::string caption, int action = 0, Value param = {});
  Command(std::string caption, Listener listener, int action, Value param = {});
  Command(std::string caption, int action, int x, int y);
  Command(std::string caption, Listener listener, int action, Value param, int x, int y);

  std::string caption;
  Array<std::string> subCaptions;  // the caption in lines, when it is wider than its menu item
  std::function<void(const std::string&)> chatAction;
  Listener listener;
  int action = 0;  // 0 or less does nothing
  Ref<Image> icon;
  int x = 0, y = 0;  // 0: not placed, drawn in its zone of the command bar
  int w = 0, h = 0;
  bool isFocus = false;  // the pointer is over it
  Value param;

  void performAction();
  void invokeChat(const std::string& text);
  void setPos(int x, int y);
  void paint(mGraphics& g);
  bool isPointerPressedIn();
  void updatePointer();
};
