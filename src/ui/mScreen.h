#pragma once
// The base class of all screens, with up to three commands in a bar at the bottom. GameCanvas calls update() of the
// shown screen every tick and paint() every frame, except while GameCanvas::isLoading(). It also calls
// updateKey() every tick, except while a dialog, a menu or the account strip has the input. Sizes are logical pixels.
#include "base/ref.h"

class Command;
class mGraphics;

class mScreen : public Object {
 public:
  Ref<Command> left, center, right;

  static inline int fieldHeight = 0;   // height of a text field
  static inline int commandWidth = 0;  // width of a command's button picture
  static inline int commandBarHeight = 22;
  // The pressed button: 0 left, 1 centre, 2 right command; 3 or more: a button of the HUD; -1 none.
  static inline int touchedButton = -1;

  virtual void switchToMe();
  virtual void onLeave() {}
  virtual void escape() {}  // called for the Escape key, unless something else uses it, such as a dialog
  virtual void update() {}
  virtual void updateKey();
  virtual void paint(mGraphics& g);
  // True if the screen belongs to the running game. It is then also updated in background accounts.
  virtual bool playsInBackground() const { return false; }

  virtual bool showsAccountStrip() const { return true; }
  // Width of the account strip, which is at the right edge unless the player has moved it.
  static constexpr int accountStripWidth = 116;

  // Returns x of the centre of a form with this width: the centre of the screen, or further left if the account strip
  // would cover the form.
  static int formCentreX(int width);
  static bool isCommandTapped(const Ref<Command>& command);
  static void initCommandBarHeight();
};
