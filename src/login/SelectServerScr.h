#pragma once
// The start screen: continue or quick play, register, change the account, choose a server. The left soft key opens the
// settings. Each account has its own.
#include <cstdint>
#include <string>

#include "login/ServerList.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class SelectServerScr : public mScreen, public Actor {
 public:
  static Ref<SelectServerScr> getInstance();  // of the current account

  int selectedRow = -1;  // highlighted row of the start menu

  void switchToMe() override;
  void escape() override;
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool showsAccountStrip() const override { return !list_.isOpen; }
  std::string getMenuLabel(int row) const;

  void playOn();  // logs in with the current login data; while reconnecting, retries at once

 private:
  void performSelectedRow();
  void playAsGuest();
  void chooseServer(int index);
  void showSettings();

  ServerList list_;
  std::int64_t ignoresInputSince_ = 0;  // when this screen opened for a reconnecting account; 0: input isn't ignored
};
