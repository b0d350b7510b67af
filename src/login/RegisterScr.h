#pragma once
// The personal-information form that the server can demand from the player of a TAB. It stays until it is submitted.
#include <string>

#include "base/array.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class Scroll;
class TField;

class RegisterScr : public mScreen, public Actor {
 public:
  RegisterScr();

  static Ref<RegisterScr> getInstance();    // the running TAB's
  static bool getIsPersonalInfoRequired();  // the server waits for the form of this TAB
  static void setIsPersonalInfoRequired(bool required);

  Array<Ref<TField>> fields;
  int focusIndex = 0;  // 7 and 8 focus no field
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
