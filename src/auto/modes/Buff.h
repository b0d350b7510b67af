#pragma once
// A healer helps the leader of its party from a distance: it jumps to the leader, casts a skill, and jumps back a
// second later.
#include <cstdint>
#include <optional>

#include "auto/Auto.h"

class Buff : public Auto {
 public:
  // revives true: revives the leader when it is dead; false: buffs it. The healer stays on the current map, unless
  // the file "buffmap" names another. If the leader is an account of this window, the healer follows it to other zones.
  explicit Buff(bool revives);
  std::string ToString() const override;
  void Run() override;

  // Automatic party buffs, in any mode or without one: the healer jumps to the leader for each buff. They stay switched
  // on after a lost connection, until the account leaves the game.
  static bool IsLeaderAuto();
  static void ToggleLeaderAuto();
  static bool BuffsLeaderHere();         // true: party buffs are on and the leader is alive on this map
  static std::string GetLeaderStatus();  // the status of the party buffs; empty: they are off

 private:
  struct Return {
    int x, y, map, zone;
    std::int64_t leaveAt;
  };
  void readPlace();
  bool attackAgainstIdle();
  bool chatAgainstIdle();
  void revive(const Ref<Char>& leader);
  void buff(const Ref<Char>& leader);
  void leapTo(const Char& leader);
  bool comeBack();

  bool revives_;
  std::optional<Return> return_;
  std::int64_t nextBuff_ = 0, nextTalk_ = 0, nextFight_ = 0, nextLook_ = 0;
};
