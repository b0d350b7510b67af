#pragma once
// The form for personal information that a server can demand. While its account is shown, it stays open until the
// player has submitted it or the server no longer wants it. Each account has its own.
#include <string>

#include "base/array.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class Scroll;
class TField;

class RegisterScr : public mScreen, public Actor {
 public:
  RegisterScr();

  static Ref<RegisterScr> getInstance();    // of the current account
  static bool getIsPersonalInfoRequired();  // true while the server wants this form
  static void setIsPersonalInfoRequired(bool required);

  Array<Ref<TField>> fields;
  int focusIndex = 0;  // 7: the note after the last field
  Ref<Scroll> scroller;

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;

 private:
  void submit();
  void focusAt(int index);
  void layout();
};
