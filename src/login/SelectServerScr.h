#pragma once
// The start screen of a TAB: continue or quick play, register, change account, choose a server; settings at the left.
// Each TAB has its own, and its own account and server, which survive the return to login.
#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>

#include "login/ServerList.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class SelectServerScr : public mScreen, public Actor {
 public:
  static Ref<SelectServerScr> getInstance();  // the running TAB's

  // What the running TAB logs in with. The pending pair was typed and is taken over when the player continues.
  static std::string getAccount();
  static void setAccount(std::string value);
  static std::string getPassword();
  static void setPassword(std::string value);
  static std::string getPendingAccount();
  static void setPendingAccount(std::string value);
  static std::string getPendingPassword();
  static void setPendingPassword(std::string value);
  static std::string getCharacter();  // the one that was chosen last; a reconnect chooses it again
  static void setCharacter(std::string name);
  static int getSelectedServer();
  static void setSelectedServer(int index);

  static void loadSavedAccount();
  static void saveAccount();                                                         // the password only sealed
  static void keepAccount(const std::string& account, const std::string& password);  // it is the TAB's now, and saved
  static void commitPendingAccount();
  static void forgetPendingAccount();
  // A guest's characters go over to the account that he registers, whether or not he hears of it. Each of his names is
  // tried until a login shows them.
  static void alsoTry(const std::string& account, const std::string& password);
  static bool tryNextAccount(bool isRefused);  // else it has no characters
  static void settleAccount();
  static bool hasAccount();
  static std::string getShownAccount();  // the pending one first; empty for a guest
  static bool isGuestAccount();          // none, or one that the server made for quick play
  static std::string makeRandomCode();
  static std::string deviceCode();  // the code that goes out with every login, made once
  static int getServerCount();
  static bool isServer(int index);
  static int getSavedServer();
  static void useServer(int index);     // the running TAB connects there from now on, with the account kept for it
  static void selectServer(int index);  // and connects to it
  static void reselectSavedServer();    // after a new server list
  static void startConnecting();

  int selectedRow = -1;  // highlighted row of the start menu

  void switchToMe() override;
  void keyPress(int code) override;
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool showsTabs() const override { return !list_.isOpen; }
  std::string getMenuLabel(int row) const;

  void playOn();

 private:
  void performSelectedRow();
  void playAsGuest();
  void chooseServer(int index);
  void showSettings();

  ServerList list_;
  std::int64_t lostAt_ = 0;  // a game; 0: the player is heard
};
