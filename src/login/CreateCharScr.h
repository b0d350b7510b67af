#pragma once
// The screen for creating a character: name, gender and hair style, with a preview. Each account has its own.
#include <cstdint>
#include <string>

#include "ui/Command.h"
#include "ui/mScreen.h"

class TField;

class CreateCharScr : public mScreen, public Actor {
 public:
  CreateCharScr();

  static Ref<CreateCharScr> getInstance();  // of the current account; created on first use
  static constexpr int hairCount = 4;

  Ref<TField> nameField;
  int gender = 1;  // 0 female, 1 male
  int hair = 0;
  int focusRow = 0;  // 0 name, 1 gender, 2 hair
  bool isWaiting = false;
  std::int64_t requestTime = 0;

  void switchToMe() override;
  void onLeave() override;
  void update() override;
  void updateKey() override;
  void escape() override { leave(); }
  void paint(mGraphics& g) override;
  void releaseNameField();

 private:
  void create();
  void leave();
  void stopWaiting();
  void clearInput();
  void focus(int row);
  void stepGender();
  void stepHair(int by);
  void layout();

  Ref<Command> genderButton_, hairButton_;
  int panelX_ = 0, panelY_ = 0;
};
