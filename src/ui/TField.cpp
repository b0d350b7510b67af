/*
 * Edits, scrolls and draws one line of text, and keeps for each TAB which field has the focus.
 * Edits run through change(), which keeps text, stars and caret in step, and then scroll, because
 * change() leaves offsetX alone. update() turns a tap into focus and a caret position, using the
 * translation that the last draw() stored. draw() also registers the field with NativeTextInput
 * and renews the record of the focused field.
 */
#include "ui/TField.h"

#include <algorithm>
#include <cstring>

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/NativeTextInput.h"
#include "ui/Paint.h"

namespace {
constexpr int inset = 5, caretRoom = 12;
constexpr int caretHoldTime = 10, blink = 5;

struct State {
  Weak<TField> focused;
  Weak<Dialog> dialog;  // the dialog with the focused field; null if that field is on the screen
  // The login form opens again with the same fields. Remove the focus; otherwise the player would type the name into
  // the password field.
  void reset() {
    if (const auto field = focused.get()) field->isFocus = false;
    focused = nullptr;
  }
};

void rememberFocus(const Ref<TField>& field) {
  auto& s = tab<State>();
  s.focused = field;
  s.dialog = GameCanvas::getCurrentDialog();
}
}  // namespace

TField::TField() : clearCommand(make<Command>(mResources::remove, Action(this, &TField::deleteBack))) {}

// A field below an open dialog isn't returned, because the dialog stored with it differs from the
// current one.
Ref<TField> TField::getFocusedField() {
  const auto& s = tab<State>();
  return s.dialog.get() == GameCanvas::getCurrentDialog() ? s.focused.get() : nullptr;
}

int TField::widthTo(int index) const {
  const auto part = sub(displayed(), 0, index);
  return part.empty() ? 0 : mFont::style16->getWidth(part);
}

int TField::indexAt(int textX) const {
  // The caret passes a letter once textX is beyond its middle. With letters 6 wide, textX 8 gives
  // 1: 0 + 6 < 16, but 6 + 12 is not.
  int index = 0;
  while (index < length(text) && widthTo(index) + widthTo(index + 1) < 2 * textX) index++;
  return index;
}

void TField::change(std::string value, int caret) {
  // Wipe the old password before its buffer is reused or freed.
  if (inputType == INPUT_PASSWORD) ::explicit_bzero(text.data(), text.size());
  text = std::move(value);
  // One star for each code point, so caret positions fit both strings.
  maskedText.assign(std::size_t(length(text)), '*');
  caretPos = std::clamp(caret, 0, length(text));
  isAllSelected = false;
}

void TField::setInputType(int type) { inputType = type; }

void TField::setText(const std::string& value) {
  change(value, length(value));
  scrollToCaret();
}

void TField::setSelectedText(const std::string& value) {
  setText(value);
  // Set this last, because setText() clears it.
  isAllSelected = !value.empty();
}

void TField::setCaret(int index) {
  isAllSelected = false;
  caretPos = std::clamp(index, 0, length(text));
  caretHoldTicks = caretHoldTime;
  scrollToCaret();
}

void TField::insertChar(char32_t c) {
  // Remove the selection before the length test, so that typing can replace the text of a full
  // field.
  if (isAllSelected) setText("");
  if (length(text) >= maxLength) return;
  change(sub(text, 0, caretPos) + fromCodePoint(c) + sub(text, caretPos), caretPos + 1);
  scrollAfterEdit();
}

void TField::deleteBack() {
  if (isAllSelected) return setText("");
  if (caretPos == 0) return;
  const auto head = withoutLastLetter(sub(text, 0, caretPos));
  // The caret follows from what is left, however many code points withoutLastLetter() has removed.
  change(head + sub(text, caretPos), length(head));
  scrollAfterEdit();
}

// Scrolls the text after a change, so that the caret is inside the right edge and there is no gap behind the text.
void TField::scrollAfterEdit() {
  const int room = width - caretRoom;
  // With width 100 the room is 88. A caret at 120 gives offset -32, and one at 50 gives 0.
  offsetX = std::min(0, std::max(room - widthTo(caretPos), room - widthTo(length(text))));
  caretHoldTicks = caretHoldTime;
}

void TField::scrollToCaret() {
  const int end = widthTo(length(text)), caret = widthTo(caretPos);
  if (offsetX < 0 && end + offsetX < width - 17) offsetX = width - end - 10;
  // The jump leaves some text visible before the caret: at width 100 and offset -68, a caret at 50
  // gives offset -10.
  if (offsetX + caret <= 0) offsetX = 40 - caret;
  else if (offsetX + caret >= width - caretRoom) offsetX = width - caret - 18;
  offsetX = std::min(0, offsetX);
}

void TField::update() {
  blinkTicks++;
  caretHoldTicks = std::max(0, caretHoldTicks - 1);
  if (!GameCanvas::isPointerJustRelease() || !GameCanvas::isPointerClick()) return;
  const bool isInside = GameCanvas::isPointerHoldIn(x + shiftX_, y + shiftY_, width, height);
  if (isInside != isFocus) setFocus(isInside);
  // A tap on selected text keeps the selection, which setCaret() would clear.
  if (isInside && !isAllSelected) setCaret(indexAt(GameCanvas::px() - x - shiftX_ - inset - offsetX));
}

void TField::setFocus(bool on) {
  auto& s = tab<State>();
  const auto before = s.focused.get();
  const auto me = self(this);
  isFocus = on;
  if (!on) {
    // A field that loses the focus late must not erase the record of its successor.
    if (before == me) s.focused = nullptr;
    return;
  }
  // Remove the focus from the previous field. A field below a dialog keeps the focus, so that the player can go on
  // typing when the dialog has closed.
  if (before && before != me && s.dialog.get() == GameCanvas::getCurrentDialog()) before->isFocus = false;
  // This overwrites the stored dialog, so it must follow the comparison above.
  rememberFocus(me);
  if (ClientManager::isOnScreen()) NativeTextInput::Select(me);
}

void TField::paint(mGraphics& g) {
  const auto before = g.getClipState();
  g.setClip(0, 0, GameCanvas::width, GameCanvas::height);
  draw(g);
  g.setClipState(before);
}

void TField::paintClipped(mGraphics& g) { draw(g); }

void TField::draw(mGraphics& g) {
  shiftX_ = g.getTranslateX();
  shiftY_ = g.getTranslateY();
  NativeTextInput::Register(self(this), shiftX_, shiftY_);
  const int textX = x + inset + offsetX;
  const auto& shown = displayed();
  const bool hasKeys = NativeTextInput::ShowsCaret(*this);
  Paint::paintTextBox(g, hasKeys, x, y, width, height, textX, shown);
  if (shown.empty() && !hint.empty()) paintHint(g);
  if (!hasKeys) return;
  rememberFocus(self(this));
  ClipScope inside(g, x + 3, y + 1, std::max(0, width - 6), std::max(0, height - 2));
  if (isAllSelected) return paintSelected(g, textX);
  // The caret shows for 5 ticks of every 20, and steadily while caretHoldTicks runs after an edit
  // or move.
  if (caretHoldTicks > 0 || blinkTicks / blink % 4 == 0) {
    const int h = std::min(mFont::style16->getHeight(), std::max(1, height - 2));
    g.setColor(0xAAAAAA);
    g.fillRect(textX + widthTo(caretPos), y + (height - h) / 2, 1, h);
  }
}

void TField::paintSelected(mGraphics& g, int textX) {
  auto& font = *mFont::style7;
  const int top = y + (height - font.getHeight()) / 2;
  g.setColor(Paint::accentColor);
  g.fillRect(textX - 1, top, font.getWidth(displayed()) + 2, font.getHeight());
  font.drawString(g, displayed(), textX, top, mFont::LEFT);
}

void TField::paintHint(mGraphics& g) {
  // A field narrower than 6 gets an empty clip instead of a negative width.
  ClipScope inside(g, x + 3, y + 1, std::max(0, width - 6), std::max(0, height - 2));
  auto& font = *Paint::faintFont();
  font.drawString(g, hint, x + inset, y + (height - font.getHeight()) / 2, mFont::LEFT);
}
