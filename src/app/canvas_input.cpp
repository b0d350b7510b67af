/*
 * Keeps one record of the player's keys and pointer and decides who may read it. The window's
 * events write it and the game reads it through input(), which hands out a blank record to a TAB
 * that isn't on screen or while a NoInput exists. The flags for down, click and release also go
 * through press(), which drops them once something else lies on top. keyRows turns key codes into
 * virtual keys, and an open dialog takes key presses before the screen does.
 */
#include "app/canvas_input.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "app/GameCanvas.h"
#include "app/Key.h"
#include "app/NativeTextInput.h"
#include "app/in_world.h"
#include "app/no_input.h"
#include "app/presses.h"
#include "base/environment.h"
#include "game/hud/hud_touch.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "platform/mSystem.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/mScreen.h"

namespace {
constexpr int tapRange = 9;

// What lies on top.
struct Layer {
  Weak<Object> what;  // a dialog, the first card of a menu, or the screen
  bool isQuestion = false, isPanel = false, isQuickMenu = false;
  int tab = -1;
  // isQuestion is left out, since only pointerPressed() needs it. The panel and quick menu flags
  // count, because the screen can be the same object before and after one opens over it.
  bool operator==(const Layer& other) const {
    return what.get() == other.what.get() && isPanel == other.isPanel && isQuickMenu == other.isQuickMenu &&
           tab == other.tab;
  }
};
Layer layer() {
  const int tab = ClientManager::getCurrentTab();
  if (const auto dialog = GameCanvas::getCurrentDialog()) return {dialog, bool(dialog->left), false, false, tab};
  // A menu is known by its first command, so one that opens with other entries is a new layer.
  if (const auto menu = GameCanvas::getMenu(); menu->isShowing)
    return {menu->commands.elementAt(0), false, false, false, tab};
  return {GameCanvas::getCurrentScreen(), false, GameScr::isAnyPanelOpen(), GameScr::isQuickMenuOpen, tab};
}

struct Input {
  GameCanvas::KeyFlags pressed, released, held, down;
  bool isDown = false, isClick = false, isJustRelease = false, began = false;
  int x = -1, y = -1, firstX = -1, firstY = -1, hoverX = -1, hoverY = -1;
  Layer pressedOn;
  int presses = 0, typed = 0;
  bool isRepeated = false;
  // Set back far enough that the first press is no repeat and the first Enter isn't rash: at 0 ms,
  // 0 + 350 < 350 is false and 0 >= -1000 + 1000 is true.
  std::int64_t pressedAt = -GameCanvas::quickMs, keyAt = -GameCanvas::restMs;
  float wheel = 0;
};
Input player;
int deaf = 0;  // how many want nobody to hear it

// Whose key is still held is no longer there: the next account doesn't walk off with it.
const At tabLeft(Moment::TabLeft, "held keys", [] { player.held.clear(), player.down.clear(); });

// The blank record is a single static object, reset by each call that needs it, so what is written
// there lasts no longer than until the next such call.
Input& input() {
  if (ClientManager::isOnScreen() && deaf == 0) return player;
  static Input nothing;
  nothing = Input();
  return nothing;
}

// A press is for what lay on top when it began.
Input& press() {
  auto& i = input();
  if (!(i.pressedOn == layer())) i.isDown = i.isClick = i.isJustRelease = false;
  return i;
}

enum When { Always, InGame, InGameWithoutStall };
// Several codes may share a key: 10, 13 and -5 all give 5, so letting go of one clears it for the
// others too. A code without a row, such as a capital letter, sets no flag by virtual key.
struct KeyRow {
  int code, key;
  When when = Always;
};
constexpr KeyRow keyRows[] = {{10, 5},
                              {13, 5},
                              {-5, 5},
                              {' ', 20, InGameWithoutStall},
                              {'#', 11},
                              {'*', 10},
                              {'0', 0},
                              {'1', 1, InGame},
                              {'2', 2, InGameWithoutStall},
                              {'3', 3, InGame},
                              {'4', 4, InGameWithoutStall},
                              {'5', 27, InGame},
                              {'6', 6, InGameWithoutStall},
                              {'7', 7},
                              {'8', 8, InGameWithoutStall},
                              {'9', 9},
                              {'a', 18},
                              {'d', 19},
                              {'e', 15},
                              {'o', 26, InGame},
                              {'p', 21, InGame},
                              {'q', 14},
                              {'s', 17},
                              {'w', 16},
                              {-1, 24},
                              {-2, 25},
                              {-3, 23},
                              {-4, 22},
                              {-6, 12},
                              {-21, 12},
                              {-7, 13},
                              {-22, 13},
                              {-23, 29},
                              {-24, 30},
                              {-25, 31}};
constexpr int tabCode = -26, enterCode = -5;

const KeyRow* rowOf(int code) {
  for (auto& row : keyRows)
    if (row.code == code) return &row;
  return nullptr;
}

// 'a' passes everywhere, '1' only on the game screen with no text field active, and '2' needs the
// stall panel closed as well.
bool holds(When when) {
  if (when == Always) return true;
  if (GameCanvas::getCurrentScreen() != GameScr::instance() || NativeTextInput::HasActiveField()) return false;
  return when == InGame || !GameScr::getIsStallPanel();
}

bool isTyped(int code) {
  return (code >= '0' && code <= '9') || (code >= 'A' && code <= 'z') || code == -8 || code == 8 || code == 10 ||
         code == 13 || code == ' ' || code == '/';
}

// What others or the server ask hears no Enter until the keys have rested since it came: who hammers at a monster, or
// ends a line that he was writing, accepts nothing. Nor does who presses twice take back what has just begun.
bool isRash(const MsgDlg& box, std::int64_t keyBefore) {
  // With a box since 5000 ms and the last key at 5600, an Enter at 6200 is refused, for 6200 <
  // 5600 + 1000. It counts as a key itself, so the next one is heard from 7200 on.
  return (box.asker != Asker::Player || box.isWait) && !GameCanvas::hasRested(std::max(keyBefore, box.since));
}
}  // namespace

// These may be nested: input comes back when the last one ends. Each restores the button that it
// found, so they must end in reverse order.
NoInput::NoInput() : touchedButton_(std::exchange(mScreen::touchedButton, -1)) { deaf++; }
NoInput::~NoInput() {
  deaf--;
  mScreen::touchedButton = touchedButton_;
}

namespace GameCanvas {
KeyFlags& pressedKeys() { return input().pressed; }
KeyFlags& releasedKeys() { return input().released; }
KeyFlags& heldKeys() { return input().held; }
bool isKeyDown(int key) { return input().down[key]; }
bool& isPointerDown() { return press().isDown; }
bool& isPointerClick() { return press().isClick; }
bool& isPointerJustRelease() { return press().isJustRelease; }
bool& pointerBegan() { return input().began; }
bool isRepeatedClick() { return input().isRepeated; }
int px() { return input().x; }
int py() { return input().y; }
int pxFirst() { return input().firstX; }
int pyFirst() { return input().firstY; }
int hoverX() { return input().hoverX; }
int hoverY() { return input().hoverY; }
int pointerPressCount() { return input().presses; }
int& lastTypedKey() { return input().typed; }
float& wheel() { return input().wheel; }
bool hasRested(std::int64_t since) { return steadyMs() >= since + restMs; }

bool isPointerIn(int x, int y, int w, int h) {
  // An x of 0 with a w of 10 takes in both 0 and 10, so areas that touch share their edge.
  const auto& i = input();
  return i.x >= x && i.x <= x + w && i.y >= y && i.y <= y + h;
}
bool isPointerHoldIn(int x, int y, int w, int h) {
  return (isPointerDown() || isPointerJustRelease()) && isPointerIn(x, y, w, h);
}

void clearKeyPressed() {
  auto& i = input();
  i.pressed.clear();
  i.isJustRelease = false;
}
void clearKeyHold() { input().held.clear(); }
void clearPointer() {
  auto& i = input();
  i.isDown = i.isClick = i.isJustRelease = i.began = false;
}

bool isInWorld() {
  return getCurrentScreen() == GameScr::instance() && !getCurrentDialog() && !getMenu()->isShowing &&
         !GameScr::isAnyPanelOpen();
}

void endWorldKeys() {
  if (!isInWorld()) return;
  clearKeyPressed();
  clearKeyHold();
}

void keyPressed(int code, bool isRepeat) {
  // Returns before keyAt is renewed, so a key held for walking doesn't put off the rest that Enter
  // waits for.
  if (isRepeat && isInWorld()) return;  // lists go on with a key that is held down
  const auto* row = rowOf(code);
  const auto keyBefore = std::exchange(input().keyAt, steadyMs());
  lastInputMs = mSystem::currentTimeMillis();
  if (isTyped(code)) lastTypedKey() = code;
  if (row) input().down[row->key] = true;
  if (auto dialog = getCurrentDialog()) {
    const auto box = as<MsgDlg>(dialog);
    if (code != enterCode || !box || !isRash(*box, keyBefore)) dialog->keyPress(code);
    // The dialog has had this key: no pressed or held flag is set for the screen below, and the
    // typed key is withdrawn.
    lastTypedKey() = 0;
    return;
  }
  if (auto screen = getCurrentScreen()) screen->keyPress(code);
  if (code == tabCode) heldKeys()[Key::TAB] = true;
  // Comes after keyPress(), so holds() judges the state which that call has left: if '2' has made
  // a text field active, it sets no flags.
  if (row && holds(row->when)) heldKeys()[row->key] = pressedKeys()[row->key] = true;
}

void keyReleased(int code) {
  lastTypedKey() = 0;
  if (code == tabCode) {  // acts when it is let go
    heldKeys()[Key::TAB] = false;
    pressedKeys()[Key::TAB] = true;
    return;
  }
  const auto* row = rowOf(code);
  if (!row) return;
  heldKeys()[row->key] = input().down[row->key] = false;
  if (code < -4 || code > -1) releasedKeys()[row->key] = true;  // nobody waits for an arrow
}

void pointerPressed(int x, int y) {
  auto& i = input();
  const bool isSamePlace = std::abs(x - i.firstX) <= tapRange && std::abs(y - i.firstY) <= tapRange;
  const auto before = std::exchange(i.pressedAt, steadyMs());
  const auto now = layer();
  // All clicks of a quick series are for what lay there at the first one. Who answers a question there reaches nothing
  // below it until his hand has rested.
  const bool isUncovered = i.pressedOn.isQuestion && !now.isQuestion;
  // A press at 100,100 and one at 105,100 300 ms later belong together; with the second at 110,100
  // they don't. If the first has opened a dialog, pressedOn stays with what lay below, so press()
  // drops the second. Once a question has closed, the limit is 1000 ms instead of 350. Time runs
  // from the latest press, so a series can go on for long.
  i.isRepeated = isSamePlace && (i.pressedAt - before < quickMs || (isUncovered && !hasRested(before)));
  if (!i.isRepeated) i.pressedOn = now;
  i.presses++;
  i.began = i.isDown = i.isClick = true;
  i.isJustRelease = false;
  i.firstX = i.x = x;
  i.firstY = i.y = y;
  lastInputMs = mSystem::currentTimeMillis();
}
void pointerDragged(int x, int y) {
  auto& i = input();
  // A shift of 9 pixels is still a tap, 10 is not, and moving back doesn't restore it.
  if (std::abs(x - i.firstX) > tapRange || std::abs(y - i.firstY) > tapRange) i.isClick = false;
  i.x = x;
  i.y = y;
}
void pointerReleased(int x, int y) {
  pointerDragged(x, y);  // the window may have changed its size since
  auto& i = input();
  i.isDown = false;
  i.isJustRelease = true;
  mScreen::touchedButton = -1;
}
void pointerMoved(int x, int y) {
  input().hoverX = x;
  input().hoverY = y;
}
// Turns within one update add up: 2 and -0.5 leave 1.5.
void wheelTurned(float steps) { input().wheel += steps; }
}  // namespace GameCanvas
