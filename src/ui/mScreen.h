#pragma once
// The base of every full-screen view, with up to three soft commands on a bar along the bottom edge. The canvas drives
// the TAB's current screen: update, then updateKey once a tick, paint once a frame. Sizes are logical pixels.
#include "base/ref.h"

class Command;
class mGraphics;

class mScreen : public Object {
 public:
  Ref<Command> left, center, right;

  static inline int fieldHeight = 0;   // a text row: line height of mFont::style16 + 6
  static inline int commandWidth = 0;  // width of a command's button picture
  static inline int commandBarHeight = 22;
  static inline int touchedButton =
      -1;  // bar zone under the pointer: 0 left, 1 centre, 2 right; from 3 on the HUD's own

  virtual void switchToMe();
  virtual void onLeave() {}
  virtual void escape() {}  // nothing lies over it that the key would close
  virtual void update() {}
  virtual void updateKey();
  virtual void paint(mGraphics& g);
  virtual bool playsInBackground() const { return false; }  // is updated also while another TAB is shown

  virtual bool showsTabs() const { return true; }  // the strip of the accounts lies over it
  static constexpr int tabStrip = 116;             // its width, at the right edge until the player moves it

  static int middleFor(int width);  // x of the middle of a form that wide; beside the strip where it would cover it
  static bool isCommandTapped(const Ref<Command>& command);
  static void initCommandBarHeight();
};
