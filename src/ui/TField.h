#pragma once
// A text field with one line. Its owner places it, and calls update() every tick and paint() every frame.
// NativeTextInput writes into the focused field. Positions of the caret count code points.
#include <string>

#include "base/ref.h"
#include "ui/Command.h"

class mGraphics;

class TField : public Object, public Actor {
 public:
  static constexpr int INPUT_ANY = 0, INPUT_NUMERIC = 1, INPUT_PASSWORD = 2, INPUT_PLAIN = 3;
  static constexpr int longest = 500;  // the default for maxLength

  TField();

  bool isFocus = false;
  int x = 0, y = 0, width = 0, height = 0;
  std::string text;        // change it with setText
  std::string maskedText;  // stars, shown instead of a password
  int caretPos = 0;
  int blinkTicks = 0;
  int maxLength = longest;
  int offsetX = 0;  // how far the text is scrolled, 0 or negative
  int caretHoldTicks = 10;
  int inputType = INPUT_ANY;
  bool isAllSelected = false;  // the whole text is selected: typing replaces it
  std::string label;           // drawn by the owner, beside or above the field
  std::string hint;            // drawn while the field is empty
  Ref<Command> clearCommand;
  Ref<Command> doneCommand;

  // The focused field of the current account's dialog, or of its screen if no dialog is open. Null if there is none.
  static Ref<TField> getFocusedField();

  void update();
  void paint(mGraphics& g);
  void paintClipped(mGraphics& g);  // like paint(), but keeps the clip of the caller
  void setText(const std::string& value);
  void setSelectedText(const std::string& value);  // sets the text and selects it, so that typing replaces it
  void setFocus(bool on);
  void setInputType(int type);
  void deleteBack();
  void insertChar(char32_t c);
  void setCaret(int index);

 private:
  const std::string& displayed() const { return inputType == INPUT_PASSWORD ? maskedText : text; }
  int widthTo(int index) const;  // width of the displayed text before index
  int indexAt(int textX) const;  // the position of the caret that is nearest to textX
  void change(std::string value, int caret);
  void scrollAfterEdit();
  void scrollToCaret();
  void draw(mGraphics& g);
  void paintSelected(mGraphics& g, int textX);
  void paintHint(mGraphics& g);

  int shiftX_ = 0, shiftY_ = 0;  // translation of mGraphics when the field was painted, for example in a scrolled list
};
