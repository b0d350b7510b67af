#pragma once
// The player's keys and pointer, part of GameCanvas. They belong to the TAB on screen: code that runs in any other TAB
// gets an input in which nothing ever happens, and what it changes there is lost. Main thread, logical pixels.
#include <array>
#include <cstdint>

#include "app/Key.h"
#include "base/ref.h"

namespace GameCanvas {
class KeyFlags {  // by virtual key, see Key.h; a bad index throws
 public:
  bool& operator[](int key) { return key >= 0 && key < int(on_.size()) ? on_[std::size_t(key)] : throw OutOfRange(); }
  void clear() { on_.fill(false); }

 private:
  std::array<bool, Key::count> on_{};
};
KeyFlags& pressedKeys();  // went down since somebody cleared them
KeyFlags& heldKeys();
bool isKeyDown(int key);  // still, whoever has cleared its flags

bool& isPointerDown();
bool& isPointerClick();        // the press has not moved more than 9 pixels: a tap
bool& isPointerJustRelease();  // released, and nobody has handled it yet
bool& pointerBegan();
int px();
int py();
int pxFirst();  // where the press began
int pyFirst();
int hoverX();  // where it has moved without a press, for one update; else -1
int hoverY();
int pointerPressCount();  // one more for each press
float& wheel();           // turned since somebody took it, up is positive; lasts one update

bool isPointerHoldIn(int x, int y, int w, int h);  // down or just released, edges included
bool isPointerIn(int x, int y, int w, int h);
void clearKeyPressed();  // after handling a key or a tap; also ends the release
void clearKeyHold();
void clearPointer();  // down, click, release and began

inline std::int64_t lastInputMs = 0;

// From the window; a key is a port::Key or a character.
void keyPressed(int machineKey, bool isRepeat = false);
void keyReleased(int machineKey);
void pointerPressed(int x, int y);
void pointerDragged(int x, int y);
void pointerReleased(int x, int y);
void pointerMoved(int x, int y);  // without a press
void wheelTurned(float steps);
}  // namespace GameCanvas
