#pragma once
// Brings an account back into the game after a lost connection: waits, connects, logs in and chooses the character,
// again and again until it plays. Each account has its own. Main thread.
#include <cstdint>
#include <string>

#include "base/array.h"

class Reconnect {
 public:
  enum { outlivesLogin };

  static Reconnect& current();  // of the current account
  static Reconnect& of(int tab);
  static void stepAll();  // every tick

  void begin();
  void end();  // stops reconnecting and closes the connection
  bool isOn() const { return phase_ != None; }
  bool comeBackNow();                                 // the player doesn't want to wait; false when it isn't on
  void comeBackIn(int seconds);                       // the server has named when
  int secondsAway() const;                            // until the next attempt
  void awaitLonger();                                 // the server has said that this step takes a while
  void choose(const Array<std::string>& characters);  // the account's characters have come

 private:
  enum Phase { None, Pause, Connecting, LoginSent, CharacterSent };
  void step();
  void enter(Phase phase);
  void connect();
  void logIn();
  void retry();
  void arrive();

  Phase phase_ = None;
  std::int64_t deadline_ = 0, backSince_ = 0;
  int pauseMs_ = 0;  // before the next attempt
  int attempt_ = 0;
  std::string character_;
};
