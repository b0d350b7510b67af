#pragma once
// The number keys of the game. They cast the skills of the skill bar and of the three key slots (skill_slots.h), and
// drink potions. There are two layouts; the saved value "mapKey" chooses one at the start.
#include <string_view>

#include "ui/GameCanvas.h"
#include "ui/direction_keys.h"

struct DigitKeys {
  std::string_view skills, potions, keySkills;

  static constexpr DigitKeys of(bool isAlternative) {
    return isAlternative ? DigitKeys{"67890", "12", "345"} : DigitKeys{"12345", "67", "890"};
  }
  static DigitKeys current() { return of(GameCanvas::altKeyMap); }

  static bool take(char digit) { return keys::take(digit - '0'); }
};
