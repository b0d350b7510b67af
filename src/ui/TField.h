#pragma once
// The one-line text input of every screen and dialog. Its owner places it and calls update once a tick;
// NativeTextInput writes into the focused one. The caret counts code points.
#include <string>

#include "base/ref.h"
#include "ui/Command.h"

class mGraphics;

class TField : public Object, public Actor {
 public:
  static constexpr int INPUT_ANY = 0, INPUT_NUMERIC = 1, INPUT_PASSWORD = 2, INPUT_PLAIN = 3;
  static constexpr int longest = 500;  // unless its owner says less

  TField();

  bool isFocus = false;
  int x = 0, y = 0, width = 0, height = 0;
  std::string text;        // change it with setText
  std::string maskedText;  // stars, for a password
  int caretPos = 0;
  int blinkTicks = 0;
  int maxLength = longest;
  int offsetX = 0;  // scroll of the text, 0 or negative
  int caretHoldTicks = 10;
  int inputType = INPUT_ANY;
  bool isMarked = false;  // all of it: what is typed takes its place
  std::string label;      // drawn beside it by its owner
  std::string hint;       // drawn while it is empty
  Ref<Command> clearCommand;
  Ref<Command> doneCommand;

  static Ref<TField> getFocusedField();  // of what lies on top in the running TAB; empty when none has the focus

  void update();
  void paint(mGraphics& g);
  void paintClipped(mGraphics& g);  // inside the caller's clip
  void setText(const std::string& value);
  void suggest(const std::string& value);  // marked, so that another one can be typed at once
  void setFocus(bool on);
  void setInputType(int type);
  void deleteBack();
  void insertChar(char32_t c);
  void setCaret(int index);

 private:
  const std::string& displayed() const { return inputType == INPUT_PASSWORD ? maskedText : text; }
  int widthTo(int index) const;  // of the displayed text
  int indexAt(int textX) const;  // the place between two letters that is nearest
  void change(std::string value, int caret);
  void placeCaret();
  void scrollToCaret();
  void draw(mGraphics& g);
  void paintMarked(mGraphics& g, int textX);
  void paintHint(mGraphics& g);

  int shiftX_ = 0, shiftY_ = 0;  // where it was painted last, when it lies in something that scrolls
};
