#pragma once
// The screen where the player types other login data or registers a new account. Each account of the window has its
// own.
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

  static Ref<LoginScr> getInstance();  // of the current account
  static bool isLoginSent();           // true from the login request until its reply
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
  bool isForm() const override { return true; }
  void comeBack();  // call it when the account is shown again: loads the background and keeps the typed text

  // Registration
  void openRegistration();
  void submitRegistration();
  bool validateRegistration();
  void closeRegistration();
  void registrationSucceeded(const Account& account);
  void registrationFailed();
  void cancelRegistration();

 private:
  Array<Ref<TField>> fields() const;  // of the current mode: login or registration
  void setMode(bool registration);
  void focusField(int index);
  void cycleFocus(bool backwards);
  void submitByEnter();
  void goBack();
  void layoutFields();
  void fillFields();  // suggests login data, see Account::forForm()
  void clearSuggestedPassword();
  void startRegistration();
  void updateRegistration();
  void useTypedAccount();

  Ref<Command> loginCommand_, registerCommand_;
};
