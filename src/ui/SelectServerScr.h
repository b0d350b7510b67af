#pragma once
// The start screen of a TAB: continue or quick play, register, change account, choose a server; settings at the left.
// Each TAB has its own, and its own account and server, which survive the return to login.
#include <string>

#include "base/array.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class SelectServerScr : public mScreen, public IActionListener {
 public:
  // What the running TAB logs in with. The pending pair was typed and is taken over when the player continues.
  static std::string getAccount();
  static void setAccount(std::string value);
  static std::string getPassword();
  static void setPassword(std::string value);
  static std::string getPendingAccount();
  static void setPendingAccount(std::string value);
  static std::string getPendingPassword();
  static void setPendingPassword(std::string value);
  static int getSelectedServer();
  static void setSelectedServer(int index);

  static void loadSavedAccount();  // from the TAB's records
  static void saveAccount();       // to them; the password only sealed
  static void commitPendingAccount();
  static bool hasAccount();
  static bool isGuestAccount();  // none, or one that the server made for quick play
  static std::string makeRandomCode();
  static void ensureRandomCode();  // the code that goes out with every login, made once
  static int getServerCount();
  static void reselectSavedServer();  // after a new server list
  static void startConnecting();

  int selectedRow = -1;     // highlighted row of the start menu
  bool isListMode = false;  // the server list is shown
  int listIndex = 0;

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  void perform(int action, const Value& param) override;
  void selectServer(int index);
  std::string getMenuLabel(int row) const;

 private:
  struct Box {
    int x = 0, y = 0, w = 0, h = 0;
  };
  struct ListLayout;
  void layoutMenu();
  void performSelectedRow();
  void playAsGuest();
  void openServerList();
  void chooseServer(int index);
  void updateServerList();
  void clickServerList(const ListLayout& l);
  void paintServerList(mGraphics& g);
  void paintListButton(mGraphics& g, const Box& b, const std::string& caption, bool highlighted);

  int menuX_ = 0, menuY_ = 0, menuWidth_ = 170;
};
