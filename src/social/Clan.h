#pragma once
// The clan of the player's character, and the divine beasts of a clan. Char::getClan() is null until the server has
// sent the clan.
#include <cstdint>
#include <string>

#include "base/MyVector.h"
#include "base/array.h"

class Item;

class Clan : public Object {
 public:
  static constexpr int storageSlots = 30;

  std::string name, leaderName;
  std::string secondName;
  int level = 0, exp = 0, expNext = 0;
  int memberCount = 0;
  int budget = 0, upkeepFee = 0, upgradeFee = 0;  // xu
  std::string foundedText, notice;
  std::string log;       // most lines begin with their colour: "c0" to "c2"
  int openSlots = 0;     // unlocked clan skills, up to five
  int cardUsesLeft = 0;  // remaining uses of the clan's order item
  int territoryEntriesLeft = 0;
  Array<Ref<Item>> items;  // the clan's storage; empty until the server has sent it

  void setLog(const std::string& entries);  // each line: name, kind, amount of xu, time, separated by commas
};

// A divine beast of the clan: an egg, or hatched.
class Clan_ThanThu : public Object {
 public:
  std::string name;
  int stars = 0;
  int icon = 0, image = 0;
  int timeToHatch = -1;  // ms after receivedAt; below 0: it has hatched
  std::string label;     // of an egg: text before the remaining time
  MyVector<std::string> descriptionLines;
  int exp = -1, maxExp = -1;
  std::int64_t receivedAt = 0;  // ms since 1970

  bool isEgg() const { return timeToHatch >= 0; }
};
