#pragma once
// Brings an account back into the game after a lost connection: waits, connects, logs in and chooses the character.
// Tries again until the account plays, its connection is closed on purpose, or its character or login data is missing.
// Each account has its own. Main thread.
#include <cstdint>
#include <string>

#include "base/array.h"

class Reconnect {
 public:
  enum { outlivesLogin };

  static Reconnect& current();  // of the current account
  static Reconnect& of(int tab);
  static void stepAll();  // call it every tick

  void begin();
  void end();  // if reconnecting: stops that and closes the connection
  bool isOn() const { return phase_ != None; }
  bool retryNow();               // skips the pause before the next attempt; false if not reconnecting
  void retryIn(int seconds);     // waits at least this long before the next attempt, also if reconnecting begins later
  int secondsToNextTry() const;  // 0 while an attempt is running
  void restartTimeout();         // call it when the server asks to wait: restarts the timeout for its reply
  // Call it when the list of the account's characters has arrived. While reconnecting, chooses the character that was
  // played before.
  void choose(const Array<std::string>& characters);

 private:
  enum Phase { None, Pause, Connecting, LoginSent, CharacterSent };
  void step();
  void enter(Phase phase);
  void connect();
  void logIn();
  void retry();
  void finish();

  Phase phase_ = None;
  std::int64_t deadline_ = 0, inGameSince_ = 0;
  std::int64_t earliestTry_ = 0;  // set by retryIn()
  int pauseMs_ = 0;               // before the next attempt
  int attempt_ = 0;
  std::string character_;
};
