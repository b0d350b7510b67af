#pragma once
// The base class of all screens, with up to three commands in a bar at the bottom. GameCanvas calls update() of the
// shown screen every tick and paint() every frame, except while GameCanvas::isLoading(). It also calls
// updateKey() every tick, except while a dialog, a menu or the account strip has the input. Sizes are logical pixels.
#include "base/ref.h"
#include "ui/area.h"

class Command;
class mGraphics;
namespace port {
struct Event;
}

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
  virtual bool takeKey(const port::Event&) { return false; }  // called before text fields get the key; true: it is used
  struct Commands {
    Ref<Command> left, center, right;
  };
  virtual Commands shownCommands() const { return {left, center, right}; }  // the commands that keys and taps run now
  virtual void showWorldKeys() {}  // for the game screen: sets the commands that it has while no panel is open
  // True if the screen belongs to the running game. It is then also updated in background accounts.
  virtual bool playsInBackground() const { return false; }
  virtual bool isForm() const { return !playsInBackground(); }  // true: Tab goes to the next text field

  // The state of the game screen; always false for other screens.
  virtual bool isGame() const { return false; }            // this is the game screen
  virtual bool showsWorld() const { return false; }        // no panel is open
  virtual bool isPlacePanelOpen() const { return false; }  // for example a shop
  virtual bool isQuickMenuOpen() const { return false; }

  // Paints the toasts of the game screen. A screen that covers the game calls this after its own painting.
  virtual void paintToasts(mGraphics&) {}

  virtual bool showsAccountStrip() const { return true; }
  virtual int freeTop() const { return 0; }  // y below the buttons at the top of the screen
  // Width of the account strip, which is at the right edge unless the player has moved it.
  static constexpr int accountStripWidth = 116;
  static inline Area accountStrip;  // the current place of the strip, without its open list

  // Returns x of the centre of a form with this width: the centre of the screen, or further left if the account strip
  // would cover the form.
  static int formCentreX(int width);
  static bool isCommandTapped(const Ref<Command>& command);
  static void initCommandBarHeight();
};
