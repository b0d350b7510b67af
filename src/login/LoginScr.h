#pragma once
// The account screen of a TAB: typing another account, registering a new one, and the options menu of the game screen.
#include <cstdint>
#include <string>

#include "base/array.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class Image;
class TField;
struct Account;

class LoginScr : public mScreen, public Actor {
 public:
  LoginScr();

  static Ref<LoginScr> getInstance();  // the running TAB's
  static bool isLoginSent();           // until the character list comes
  static void setLoginSent(bool sent);
  static inline Ref<Image> logo;
  static void loadLogo();

  Ref<TField> accountField, passwordField, confirmField, phoneField;
  int focusIndex = 0;
  bool isRegistration = false;
  bool isRegistering = false;
  bool isRegisterSent = false;
  std::int64_t registerStartTime = 0;

  void switchToMe() override;
  void switchToMeInMode(bool registration);
  void escape() override { goBack(); }
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool playsInBackground() const override;
  void comeBack();  // its TAB is shown again: what was typed is still there
  static void showOptionsMenu();

  // Registration
  void openRegistration();
  void submitRegistration();
  bool validateRegistration();
  void closeRegistration();
  void registrationSucceeded(const Account& account);
  void registrationFailed();
  void giveUpRegistration();

 private:
  Array<Ref<TField>> fields() const;  // those of the mode shown
  void setMode(bool registration);
  void focusField(int index);
  void cycleFocus(bool backwards);
  void submitByEnter();
  void goBack();
  void layoutFields();
  void fillFields();  // with what the TAB logs in with; never a guest's
  void forgetFilledPassword();
  void startRegistration();
  void updateRegistration();
  void takeAccount();

  Ref<Command> loginCommand_, registerCommand_;
};
