#pragma once
// A healer that helps the leader of its party: it leaps there, casts, and is back a second later.
#include <cstdint>
#include <optional>

#include "auto/Auto.h"

class Buff : public Auto {
 public:
  explicit Buff(bool revives);  // the leader when it is dead; else buffs it. The healer stays where it is now
  std::string ToString() const override;
  void Run() override;

  // Beside any other mode: only the buffs of the party. It goes on after a lost link, and ends with the character.
  static bool IsLeaderAuto();
  static void ToggleLeaderAuto();
  static bool HasLeaderHere();           // to buff: the fight is for others
  static std::string GetLeaderStatus();  // empty: off

 private:
  struct Return {
    int x, y, map, zone;
    std::int64_t at;
  };
  void readPlace();
  bool fightsALittle();
  bool talksALittle();
  void revive(const Ref<Char>& leader);
  void buff(const Ref<Char>& leader);
  void leapTo(const Char& leader);
  bool comeBack();

  bool revives_;
  std::optional<Return> return_;
  std::int64_t nextBuff_ = 0, nextTalk_ = 0, nextFight_ = 0, nextLook_ = 0;
};
