#include "ui/NativeTextInput.h"

#include <algorithm>

#include "base/environment.h"
#include "base/text.h"
#include "platform/mSystem.h"
#include "port/port.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/ScaleGUI.h"
#include "ui/TField.h"
#include "ui/mScreen.h"

namespace {
struct Focus {
  Ref<TField> field;
  Ref<mScreen> screen;
  Ref<Dialog> dialog;
  int tab = 0;
  int frame = -10;  // the last frame in which the field was selected, painted or kept active
  int dx = 0, dy = 0;
  int composedLetters = 0;  // number of letters before the caret that the input method may still change
  std::string composed;     // text and caret of the field after the last change by the input method
  int composedCaret = 0;
};
Focus focus;
Ref<TField> lastField;     // the field that got the keys in the last update; null: none
port::Rect lastArea;       // where lastField was in the window
bool wasPassword = false;  // lastField was a password field. Another dialog may use the same field for a normal text.
int passedKeyFrame = -1;   // frame in which the game got the last key; the letter of that key must not be typed as well
bool hasComposed = false;  // the player has typed with an input method
// The input method may send a word again that is in the text field already. That word must be ignored.
bool willRepeatWord = false;
int wordEndFrame = -1;  // frame in which endWord() was called; -1: no word is expected again
constexpr int repeatFrames = 10;

int frame() { return port::get().host.frame(); }
// The field that gets the keys. An open menu takes them instead, unless a dialog covers the menu.
Ref<TField> fieldWithKeys() {
  const bool isUnderMenu = GameCanvas::getMenu()->isShowing && !GameCanvas::getCurrentDialog();
  return isUnderMenu ? nullptr : NativeTextInput::GetActive();
}
bool isEnter(int key) { return key == port::Enter || key == port::KeypadEnter; }

// True if the input method sends a word again. A key or a change of the text field has ended that word, and its letters
// were typed into the field already, so the event is ignored.
bool isRepeatedWord(const port::Event& e) {
  return wordEndFrame >= 0 && frame() - wordEndFrame < repeatFrames && e.type != port::Event::Type::KeyDown &&
         (e.type == port::Event::Type::Text || e.text.empty());
}

void clearSelected(TField& field, const std::string& typed) {
  if (field.isAllSelected && !typed.empty()) field.setText("");
}

void replaceBeforeCaret(TField& field, int count, const std::string& replacement) {
  if (count == 0 && replacement.empty()) return;
  const int from = std::max(0, field.caretPos - count);
  const auto head = sub(field.text, 0, from), tail = sub(field.text, field.caretPos);
  // Some keyboards send a tone mark after its letter. composed() joins the two into one letter.
  const auto written = sub(composed(head + replacement), 0, std::max(length(head), field.maxLength - length(tail)));
  field.setText(written + tail);
  field.setCaret(length(written));
}

std::string onOneLine(const std::string& s) {
  std::string out;
  for (char c : s.substr(0, s.find_last_not_of("\r\n") + 1))
    if (c == '\n') out += ' ';
    else if (std::uint8_t(c) >= ' ' && c != 127) out += c;
  return out;
}

void typeText(TField& field, const std::string& typed) {
  clearSelected(field, typed);
  replaceBeforeCaret(field, std::exchange(focus.composedLetters, 0), onOneLine(typed));
}
// Switches the input method off in a password field, because it may change letters and the player can't see that.
// Called when the input method has written its first letters there. From then on, update() doesn't switch it on for
// passwords.
void disableInputMethod() {
  port::get().input.stop();
  focus.composedLetters = 0;
  willRepeatWord = true;
}

void compose(TField& field, const std::string& part) {
  clearSelected(field, part);
  const int before = length(field.text) - focus.composedLetters;
  replaceBeforeCaret(field, focus.composedLetters, part);
  focus.composedLetters = length(field.text) - before;
  hasComposed |= focus.composedLetters > 0;
  focus.composed = field.text;
  focus.composedCaret = field.caretPos;
}

// True if the input method can't go on with its word, because something else has changed the text or the caret: the
// text was sent, the player has moved the caret, or the field shows another conversation now.
bool isWordInterrupted() {
  return focus.composedLetters > 0 &&
         (focus.field->text != focus.composed || focus.field->caretPos != focus.composedCaret);
}

bool submit(const TField& field) {
  auto dialog = GameCanvas::getCurrentDialog();
  auto screen = GameCanvas::getCurrentScreen();
  auto command = field.doneCommand;
  if (!command && dialog) command = dialog->center;
  if (!command && !dialog && screen) command = screen->center;
  if (command) command->performAction();
  return bool(command);
}

// In a form, Tab works like the Down key, and Shift+Tab like Up.
bool changeField(const port::Event& e) {
  if (e.key != port::Tab || !(GameCanvas::getCurrentDialog() || GameCanvas::getCurrentScreen()->isForm())) return false;
  const int key = e.shift ? port::Up : port::Down;
  GameCanvas::keyPressed(key);
  GameCanvas::keyReleased(key);
  return true;
}

void editByShortcut(TField& field, int key) {
  auto& input = port::get().input;
  if (key == 'v') typeText(field, input.clipboard());
  if (key == 'a') field.setSelectedText(field.text);
  if ((key != 'c' && key != 'x') || !field.isAllSelected || field.inputType == TField::INPUT_PASSWORD) return;
  input.setClipboard(field.text);
  if (key == 'x') field.setText("");
}

// Returns where the word before the caret begins; wordAfter() returns where the next word begins.
int wordBefore(const TField& field) {
  const auto head = sub(field.text, 0, field.caretPos);
  return length(head.substr(0, head.find_last_of(' ', head.find_last_not_of(' ')) + 1));
}
int wordAfter(const TField& field) {
  const auto tail = sub(field.text, field.caretPos);
  return field.caretPos + length(tail.substr(0, tail.find_first_not_of(' ', tail.find(' '))));
}

bool editByKey(TField& field, const port::Event& e) {
  // Ctrl moves by words, except in a password: that would show where its spaces are.
  const bool isByWord = e.ctrl && field.inputType != TField::INPUT_PASSWORD;
  switch (e.key) {
    case port::Enter:
    case port::KeypadEnter: return submit(field);
    case port::Backspace:
      if (isByWord && !field.isAllSelected) replaceBeforeCaret(field, field.caretPos - wordBefore(field), "");
      else field.deleteBack();
      return true;
    case port::Delete:
      if (!field.isAllSelected && field.caretPos >= length(field.text)) return true;
      if (!field.isAllSelected) field.setCaret(field.caretPos + 1);
      field.deleteBack();
      return true;
    case port::Left: field.setCaret(isByWord ? wordBefore(field) : field.caretPos - 1); return true;
    case port::Right: field.setCaret(isByWord ? wordAfter(field) : field.caretPos + 1); return true;
    case port::Home: field.setCaret(0); return true;
    case port::End: field.setCaret(length(field.text)); return true;
    case port::Up:
    case port::Down: return GameCanvas::isInWorld();  // so that the character doesn't move
    case port::Tab:
    case port::Escape:
    case port::F1:
    case port::F2: return false;
    default:
      if (e.ctrl) editByShortcut(field, e.key);
      return true;
  }
}

// True for keys that end a word that the input method is still writing. They also do their usual work.
bool endsWord(int key) { return isEnter(key) || key == port::Tab || (key >= port::F1 && key <= port::F12); }
void endWord() {
  focus.composedLetters = 0;
  wordEndFrame = frame();
}
bool ignoreRepeatedWord(const port::Event& e) {
  const bool isTaken = isRepeatedWord(e), isText = e.type == port::Event::Type::Text;
  if (isTaken && isText) willRepeatWord = false;
  if (isText || (!isTaken && e.type == port::Event::Type::Compose)) wordEndFrame = -1;
  return isTaken;
}

bool handle(const port::Event& e) {
  using Type = port::Event::Type;
  const bool isKey = e.type == Type::KeyDown;
  const bool isInWord = isKey && port::get().input.composing();
  if (isKey && !isInWord && !e.ctrl && e.key >= ' ' && e.key < port::Enter)
    wordEndFrame = -1;  // the next text is the letter of this key, so don't ignore it
  if (isInWord && !endsWord(e.key)) return NativeTextInput::HasActiveField();
  if (isInWord) endWord();
  const auto screen = GameCanvas::getCurrentScreen();
  if (isKey && (changeField(e) || (screen && screen->takeKey(e)))) return true;
  if (ignoreRepeatedWord(e)) return false;
  const auto field = fieldWithKeys();
  if (!field) return false;
  if (e.type == Type::Text) {
    if (passedKeyFrame != frame()) typeText(*field, e.text);
  } else if (e.type == Type::Compose) {
    compose(*field, e.text);
  } else if (isKey) {
    return editByKey(*field, e);
  }
  return isKey;
}
}  // namespace

namespace NativeTextInput {
void Select(const Ref<TField>& field) {
  if (!field) return;
  const auto screen = GameCanvas::getCurrentScreen();
  const auto dialog = GameCanvas::getCurrentDialog();
  const int tab = ClientManager::getShownTab();
  if (field != focus.field || tab != focus.tab || screen != focus.screen || dialog != focus.dialog) focus = {};
  focus.field = field;
  focus.screen = screen;
  focus.dialog = dialog;
  focus.tab = tab;
  focus.frame = frame();
}

void Register(const Ref<TField>& field, int dx, int dy) {
  if (!field || !field->isFocus || paintsUnderDialog || !ClientManager::isOnScreen()) return;
  Select(field);
  focus.dx = dx;
  focus.dy = dy;
}

void KeepActive() {
  if (frame() - focus.frame == 1) focus.frame = frame();
}

void ClearFocus() { focus = {}; }

bool HasActiveField() {
  return focus.field && focus.field->isFocus && frame() - focus.frame < 2 &&
         focus.tab == ClientManager::getCurrentTab() && focus.tab == ClientManager::getShownTab() &&
         focus.screen == GameCanvas::getCurrentScreen() && focus.dialog == GameCanvas::getCurrentDialog();
}
Ref<TField> GetActive() { return HasActiveField() ? focus.field : nullptr; }
bool IsActive(const TField& field) { return HasActiveField() && &field == &*focus.field; }
bool ShowsCaret(const TField& field) { return IsActive(field) && fieldWithKeys(); }

bool HandleEvent(const port::Event& e) {
  const bool isUsed = handle(e);
  if (isUsed) GameCanvas::lastInputMs = mSystem::currentTimeMillis();
  if (e.type == port::Event::Type::KeyDown) passedKeyFrame = isUsed ? -1 : frame();
  return isUsed;
}

void update() {
  // The screen isn't painted while a map loads. Keep the field active meanwhile, so that no letter is lost.
  if (GameCanvas::isLoading() && HasActiveField()) focus.frame = frame();
  port::Rect place;
  const auto field = fieldWithKeys();
  if (field) {
    const auto& f = *field;
    const double scale = ScaleGUI::getDrawScale();
    place = {int((f.x + focus.dx) * scale), int((f.y + focus.dy) * scale), std::max(1, int(f.width * scale)),
             std::max(1, int(f.height * scale))};
  }
  const bool isPassword = field && field->inputType == TField::INPUT_PASSWORD;
  if (isPassword && focus.composedLetters > 0) disableInputMethod();
  auto& input = port::get().input;
  if (field != lastField || isPassword != wasPassword || isWordInterrupted()) {
    if (input.composing()) willRepeatWord = true;
    focus.composedLetters = 0;
    input.stop();
  } else if (place == lastArea) {
    return;
  }
  lastArea = place;
  lastField = field;
  wasPassword = isPassword;
  if (!field || (isPassword && hasComposed)) return;
  input.start(place);
  if (std::exchange(willRepeatWord, false)) endWord();
}
}  // namespace NativeTextInput

static const At moments[] = {
    {Moment::TabLeft, "text focus", [] { focus = {}; }},
    {Moment::TabShown, "text focus", [] { NativeTextInput::Select(TField::getFocusedField()); }}};
