#pragma once
// The player's keys and pointer. Part of GameCanvas. Only code that runs for the shown account gets input: for a
// background account no key is ever pressed, and changes to the flags are lost. Main thread, logical pixels.
#include <array>
#include <cstdint>

#include "base/ref.h"
#include "ui/Key.h"

namespace GameCanvas {
class KeyFlags {  // indexed by Key; a bad index throws
 public:
  bool& operator[](int key) {
    return key >= 0 && key < int(keys_.size()) ? keys_[std::size_t(key)] : throw OutOfRange();
  }
  void clear() { keys_.fill(false); }

 private:
  std::array<bool, Key::count> keys_{};
};
KeyFlags& pressedKeys();  // pressed since the last clearKeyPressed()
KeyFlags& heldKeys();
bool isKeyDown(int key);  // the key is down, even after clearKeyHold()

bool& isPointerDown();
bool& isPointerClick();        // the press has not moved more than 9 pixels: a tap
bool& isPointerJustRelease();  // released and not handled yet
bool& pointerBegan();          // a press has begun, and no code has used it yet
int px();
int py();
int pxFirst();  // where the press began
int pyFirst();
int hoverX();  // the pointer's position if it has moved without a press since the last update; else -1
int hoverY();
int pointerPressCount();  // number of presses since the start
float& wheel();           // steps turned since the last update and not used yet; up is positive

bool isPointerHoldIn(int x, int y, int w, int h);  // the pointer is down there, or was just released
bool isPointerIn(int x, int y, int w, int h);
void clearKeyPressed();  // call after handling a key or a tap; also clears isPointerJustRelease()
void clearKeyHold();
void clearPointer();  // clears the four flags from isPointerDown() to pointerBegan()
void clearInput();    // clears all keys and the pointer, so that they don't act twice
void consumeTap();    // clears a tap that was used, so that nothing else reacts to it, and plays the click

// True if the game screen is shown and no dialog, menu or panel is open over it. The chat line and the
// quick menu may be open.
bool isInWorld();
void clearGameKeys();  // if isInWorld(): forgets all pressed and held keys, so that the character stops

// ---- timing
// A press within this time belongs to the press before: it is the second of a double click, or the next letter of a
// word.
constexpr int quickPressMs = 350;
// A press after a pause of this length is meant for what is on the screen now. In a fight, the player presses the
// attack key more often than that.
constexpr int pauseMs = 1000;
bool isPauseOver(std::int64_t since);
bool isRepeatedClick();  // this click continues a double click, or comes right after the answer to a question
// Call this when a panel or dialog has opened or closed by itself. The panel, dialog or screen that is now on top
// ignores Enter until the player hasn't pressed Enter for pauseMs. Otherwise it would get an Enter that was meant for
// the one before.
void ignoreEarlyEnter();
inline std::int64_t lastInputMs = 0;  // when the player last used a key or clicked, by mSystem::currentTimeMillis()

// machineKey: a port::Key or a character.
bool isGameKey(int machineKey);  // the key does something in the game, for example walk, fight or use a potion
// Called for events of the window.
void keyPressed(int machineKey, bool isRepeat = false);
void keyReleased(int machineKey);
void pointerPressed(int x, int y);
void pointerDragged(int x, int y);
void pointerReleased(int x, int y);
void pointerMoved(int x, int y);  // the pointer has moved without a press
void wheelTurned(float steps);
}  // namespace GameCanvas

// While an InputBlock exists, code sees no keys and no pointer, and can't clear them. For code that would otherwise
// take the player's input from the open screen or dialog, such as automatic attacks.
class InputBlock {
 public:
  InputBlock();
  ~InputBlock();
  InputBlock(const InputBlock&) = delete;
  InputBlock& operator=(const InputBlock&) = delete;

 private:
  int touchedButton_;
};
