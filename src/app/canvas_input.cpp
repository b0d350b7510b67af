#include "app/canvas_input.h"

#include <cmath>
#include <cstdlib>
#include <utility>

#include "app/GameCanvas.h"
#include "app/Key.h"
#include "app/NativeTextInput.h"
#include "app/in_world.h"
#include "app/meant_press.h"
#include "app/no_input.h"
#include "app/questions.h"
#include "base/environment.h"
#include "game/hud/hud_touch.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "platform/mSystem.h"
#include "social/ChatTextField.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/mScreen.h"

namespace {
constexpr int tapRange = 9, slipRange = 40, doubleClickMs = 350, readingMs = 600, sentenceMs = 1000;

// What lies on top and hears the pointer.
struct Layer {
  enum Kind { Screen, ChatLine, QuickMenu, Panel, Menu, Box } kind = Screen;
  const void* what = nullptr;  // the first card of the menu, or the screen
  int tab = -1;
  bool operator==(const Layer&) const = default;
};

Layer::Kind topmost() {
  if (GameCanvas::getCurrentDialog()) return Layer::Box;
  if (GameCanvas::getMenu()->isShowing) return Layer::Menu;
  if (GameScr::isAnyPanelOpen()) return Layer::Panel;
  if (GameScr::isQuickMenuOpen) return Layer::QuickMenu;
  return ChatTextField::instance()->isShown() ? Layer::ChatLine : Layer::Screen;
}
Layer layer() {
  const auto kind = topmost();
  const void* screen = GameCanvas::getCurrentScreen().shared().get();
  const void* card = kind == Layer::Menu ? GameCanvas::getMenu()->commands.elementAt(0).shared().get() : nullptr;
  return {kind, card ? card : screen, ClientManager::getCurrentTab()};
}

struct Input {
  GameCanvas::KeyFlags pressed, released, held, down, ofWorld;  // ofWorld: went down there
  bool isDown = false, isMeant = false, isClick = false, isJustRelease = false, began = false;
  int x = -1, y = -1, firstX = -1, firstY = -1, hoverX = -1, hoverY = -1;
  Layer pressedOn;
  int presses = 0, typed = 0;
  bool isDouble = false, isElsewhere = false;
  std::int64_t pressedAt = -doubleClickMs, typedPastAt = -sentenceMs;
  float wheel = 0;
};
Input player;
int deaf = 0;  // how many want nobody to hear it

// Whose key is still held is no longer there: the next account doesn't walk off with it.
const At tabLeft(Moment::TabLeft, "held keys", [] { player.held.clear(), player.down.clear(); });

Input& input() {
  if (ClientManager::isOnScreen() && deaf == 0) return player;
  static Input nothing;
  nothing = Input();
  return nothing;
}

enum When { Always, InGame, InGameWithoutStall };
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

bool holds(When when) {
  if (when == Always) return true;
  if (GameCanvas::getCurrentScreen() != GameScr::instance() || NativeTextInput::HasActiveField()) return false;
  return when == InGame || !GameScr::getIsStallPanel();
}

bool isTyped(int code) {
  return (code >= '0' && code <= '9') || (code >= 'A' && code <= 'z') || code == -8 || code == 8 || code == 10 ||
         code == 13 || code == ' ' || code == '/';
}

// Letters are for a line that was being typed when a message came: the Enter that ends it is no answer. Nor is a tap,
// but to what the player himself has asked.
bool takeTypedPast(const Ref<Dialog>& dialog, int code) {
  const auto message = as<MsgDlg>(dialog);
  if (!message) return false;
  auto& typedAt = input().typedPastAt;
  if (code >= ' ') typedAt = steadyMs();
  if (code >= ' ' && message->asker != Asker::Player) GameCanvas::letRead();
  return code == enterCode && steadyMs() < typedAt + sentenceMs;
}
}  // namespace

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
bool& isPointerDown() { return input().isDown; }
bool isPressMeant() {
  const auto& i = input();
  return i.isMeant && i.pressedOn == layer();
}
bool isPressElsewhere() { return input().isElsewhere; }
bool& isPointerClick() {
  auto& i = input();
  i.isClick = i.isClick && isPressMeant();
  return i.isClick;
}
bool& isPointerJustRelease() { return input().isJustRelease; }
bool& pointerBegan() { return input().began; }
int px() { return input().x; }
int py() { return input().y; }
int pxFirst() { return input().firstX; }
int pyFirst() { return input().firstY; }
int hoverX() { return input().hoverX; }
int hoverY() { return input().hoverY; }
int pointerPressCount() { return input().presses; }
bool isDoubleClick() { return input().isDouble; }
int& lastTypedKey() { return input().typed; }
float& wheel() { return input().wheel; }

bool isPointerIn(int x, int y, int w, int h) {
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
  // Lists go on with a key that is held down; who was walking when one opened doesn't mean it.
  const auto* row = rowOf(code);
  if (row && !isRepeat) input().ofWorld[row->key] = isInWorld();
  if (isRepeat && (isInWorld() || (row && input().ofWorld[row->key]))) return;
  lastInputMs = mSystem::currentTimeMillis();
  if (isTyped(code)) lastTypedKey() = code;
  if (row) input().down[row->key] = true;
  if (auto dialog = getCurrentDialog()) {
    if (!takeTypedPast(dialog, code)) dialog->keyPress(code);
    lastTypedKey() = 0;
    return;
  }
  if (auto screen = getCurrentScreen()) screen->keyPress(code);
  if (code == tabCode) heldKeys()[Key::TAB] = true;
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
  const auto pressedBefore = std::exchange(i.pressedOn, layer());
  const bool isNewMenu = i.pressedOn.kind == Layer::Menu && pressedBefore.kind != Layer::Menu;  // a card is there now
  const int limit = isNewMenu ? readingMs : doubleClickMs;
  i.isDouble = !i.isDouble && isSamePlace && i.pressedAt - before < limit;
  i.isElsewhere = std::hypot(x - i.firstX, y - i.firstY) > slipRange;
  i.presses++;
  i.began = i.isDown = true;
  i.isClick = i.isMeant = !(i.isDouble && !(i.pressedOn == pressedBefore));
  i.isJustRelease = false;
  i.firstX = i.x = x;
  i.firstY = i.y = y;
  lastInputMs = mSystem::currentTimeMillis();
}
void pointerDragged(int x, int y) {
  auto& i = input();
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
void wheelTurned(float steps) { input().wheel += steps; }
}  // namespace GameCanvas
