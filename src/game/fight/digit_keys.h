#pragma once
// What the digits of the keyboard do in the world: the onscreen skill slots, HP and MP potions, and the key slots of
// skills. The record "mapKey" chooses between the two layouts at the start.
#include <string_view>

#include "app/GameCanvas.h"
#include "ui/direction_keys.h"

struct DigitKeys {
  std::string_view skills, potions, keySkills;

  static constexpr DigitKeys of(bool isAlternative) {
    return isAlternative ? DigitKeys{"67890", "12", "345"} : DigitKeys{"12345", "67", "890"};
  }
  static DigitKeys current() { return of(GameCanvas::altKeyMap); }

  static bool take(char digit) { return keys::take(digit - '0'); }
};
