#include "ui/canvas_input.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "base/environment.h"
#include "platform/Sound.h"
#include "platform/mSystem.h"
#include "port/port.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/mScreen.h"

namespace {
constexpr int tapRange = 9;

// The dialog, menu or screen that is on top. Saved when a press begins, to find out later if something else is on top.
struct Layer {
  Weak<Object> object;  // a dialog, the first entry of a menu, or the screen
  bool isQuestion = false, isWorld = false, isQuickMenu = false;
  int tab = -1;
  bool operator==(const Layer& other) const {
    return object.get() == other.object.get() && isWorld == other.isWorld && isQuickMenu == other.isQuickMenu &&
           tab == other.tab;
  }
};
Layer topLayer() {
  const int tab = ClientManager::getCurrentTab();
  if (const auto dialog = GameCanvas::getCurrentDialog()) return {dialog, bool(dialog->left), false, false, tab};
  if (const auto menu = GameCanvas::getMenu(); menu->isShowing)
    return {menu->commands.elementAt(0), false, false, false, tab};
  const auto screen = GameCanvas::getCurrentScreen();
  return {screen, false, screen && screen->showsWorld(), screen && screen->isQuickMenuOpen(), tab};
}

struct Input {
  GameCanvas::KeyFlags pressed, held, down;
  bool isDown = false, isClick = false, isJustRelease = false, began = false;
  int x = -1, y = -1, firstX = -1, firstY = -1, hoverX = -1, hoverY = -1;
  Layer pressedOn;
  int pressCount = 0;
  bool isRepeated = false;
  std::int64_t pressedAt = -GameCanvas::quickPressMs, keyAt = -GameCanvas::pauseMs, enterAt = -GameCanvas::pauseMs;
  Layer ignoresEnter;  // the layer that ignores Enter for a while, see ignoreEarlyEnter()
  std::int64_t ignoresEnterSince = 0;
  float wheel = 0;
};
Input playerInput;
int inputBlocks = 0;  // number of InputBlock objects; input is ignored while it isn't 0

// Forget held keys when another account is shown; otherwise the character of that account starts walking.
const At tabLeft(Moment::TabLeft, "held keys", [] { playerInput.held.clear(), playerInput.down.clear(); });

Input& input() {
  if (ClientManager::isOnScreen() && inputBlocks == 0) return playerInput;
  static Input nothing;
  nothing = Input();
  return nothing;
}

// A press counts only for what was on top when it began, not for a dialog that has opened since.
Input& press() {
  auto& i = input();
  if (!(i.pressedOn == topLayer())) i.isDown = i.isClick = i.isJustRelease = false;
  return i;
}

struct KeyRow {
  int machine, key;
};
constexpr KeyRow keyRows[] = {{port::Enter, Key::FIRE},
                              {port::KeypadEnter, Key::FIRE},
                              {port::F1, Key::LEFT_SOFT},
                              {port::F2, Key::RIGHT_SOFT},
                              {port::F3, Key::MENU},
                              {port::Tab, Key::TAB},
                              {port::Up, Key::UP},
                              {port::Down, Key::DOWN},
                              {port::Left, Key::LEFT},
                              {port::Right, Key::RIGHT},
                              {' ', Key::SPACE},
                              {'p', Key::NEXT_SKILL},
                              {'q', Key::Q},
                              {'e', Key::E},
                              {'w', Key::W},
                              {'s', Key::S},
                              {'a', Key::A},
                              {'d', Key::D}};

// The game key (see Key.h) for a key of the keyboard; -1: none.
int keyOf(int machineKey) {
  if (machineKey >= '0' && machineKey <= '9') return machineKey - '0';
  for (auto& row : keyRows)
    if (row.machine == machineKey) return row.key;
  return -1;
}

// True if an Enter is too early to be an answer. Questions of the server or of other players and "please wait" boxes
// take Enter only after a second in which they were visible and no key was pressed. Otherwise a player who presses
// Enter to attack or to send a chat line accepts a question unread, and a double press cancels the request that it has
// just sent. After a panel has opened or closed by itself, Enter works again after a second without Enter. Other keys
// don't matter in that case, because the player may use the arrow keys in the panel.
bool isPressedTooSoon(std::int64_t keyBefore, std::int64_t enterBefore) {
  auto& i = input();
  const auto box = as<MsgDlg>(GameCanvas::getCurrentDialog());
  if (box && (box->asker != Asker::Player || box->isWait))
    return !GameCanvas::isPauseOver(std::max(keyBefore, box->shownSince));
  if (!(i.ignoresEnter == topLayer())) return false;
  if (!GameCanvas::isPauseOver(std::max(enterBefore, i.ignoresEnterSince))) return true;
  i.ignoresEnter = {};
  return false;
}
}  // namespace

InputBlock::InputBlock() : touchedButton_(std::exchange(mScreen::touchedButton, -1)) { inputBlocks++; }
InputBlock::~InputBlock() {
  inputBlocks--;
  mScreen::touchedButton = touchedButton_;
}

namespace GameCanvas {
KeyFlags& pressedKeys() { return input().pressed; }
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
int pointerPressCount() { return input().pressCount; }
float& wheel() { return input().wheel; }
bool isPauseOver(std::int64_t since) { return steadyMs() >= since + pauseMs; }
void ignoreEarlyEnter() {
  input().ignoresEnter = topLayer();
  input().ignoresEnterSince = steadyMs();
}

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
  // Forget a panel that has closed; otherwise the next panel would ignore Enter too, because both have the same Layer.
  if (!(i.ignoresEnter == topLayer())) i.ignoresEnter = {};
}
void clearKeyHold() { input().held.clear(); }
void clearPointer() {
  auto& i = input();
  i.isDown = i.isClick = i.isJustRelease = i.began = false;
}
void clearInput() {
  clearPointer();
  clearKeyPressed();
  clearKeyHold();
  mScreen::touchedButton = -1;
}
void consumeTap() {
  isPointerClick() = isPointerJustRelease() = false;
  mScreen::touchedButton = -1;
  Sound::click();
}

bool isInWorld() {
  const auto screen = getCurrentScreen();
  return screen && screen->showsWorld() && !getCurrentDialog() && !getMenu()->isShowing;
}

void clearGameKeys() {
  if (!isInWorld()) return;
  clearKeyPressed();
  clearKeyHold();
}

bool isGameKey(int machineKey) { return keyOf(machineKey) >= 0; }

void keyPressed(int machineKey, bool isRepeat) {
  if (isRepeat && isInWorld()) return;  // key repeat is only for lists and forms
  const auto keyBefore = std::exchange(input().keyAt, steadyMs());
  lastInputMs = mSystem::currentTimeMillis();
  const auto dialog = getCurrentDialog();
  if (machineKey == port::Escape && !dialog) getCurrentScreen()->escape();
  const int key = keyOf(machineKey);
  if (key < 0) return;
  input().down[key] = true;
  if (key == Key::FIRE && isPressedTooSoon(keyBefore, std::exchange(input().enterAt, steadyMs()))) return;
  heldKeys()[key] = pressedKeys()[key] = true;
}

void keyReleased(int machineKey) {
  if (const int key = keyOf(machineKey); key >= 0) heldKeys()[key] = input().down[key] = false;
}

void pointerPressed(int x, int y) {
  auto& i = input();
  const bool isSamePlace = std::abs(x - i.firstX) <= tapRange && std::abs(y - i.firstY) <= tapRange;
  const auto before = std::exchange(i.pressedAt, steadyMs());
  const auto now = topLayer();
  // All clicks of a double click count for what was on top at the first one. After an answer to a question, clicks at
  // the same place are ignored until there was none for a second; otherwise they would hit what was below the question.
  const bool isQuestionAnswered = i.pressedOn.isQuestion && !now.isQuestion;
  i.isRepeated = isSamePlace && (i.pressedAt - before < quickPressMs || (isQuestionAnswered && !isPauseOver(before)));
  if (!i.isRepeated) i.pressedOn = now;
  i.pressCount++;
  i.began = i.isDown = i.isClick = true;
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
  pointerDragged(x, y);  // the pointer may have moved since the last event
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
