#pragma once
// The screen that shows the account's characters in three slots. controller/character_list.cpp fills the slots from the
// server's list, after resetSlots(), and opens the screen. A chosen character enters the game; an empty slot opens
// character creation.
#include <cstdint>
#include <string>

#include "base/array.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class SelectCharScr : public mScreen, public Actor {
 public:
  SelectCharScr();

  static Ref<SelectCharScr> getInstance();  // of the current account; created on first use
  static constexpr int slotCount = 3;

  Array<std::string> names;  // "" for an empty slot; an empty array before the first list
  Array<std::string> classNames;
  Array<int> levels, genders, heads, legs, bodies, weapons;
  int selected = -1;
  int selectDelay = 0;  // ticks until a tapped slot is chosen

  void resetSlots();
  bool hasCharacters() const;
  void selectCurrent();
  static void loadingFailed();  // shows the slots again after a refusal or a timeout

  void switchToMe() override;
  void update() override;
  void escape() override;
  void updateKey() override;
  void paint(mGraphics& g) override;

 private:
  void layout();
  void paintCharacter(mGraphics& g, int slot, int x, int y);
  int slotWidth_ = 74, slotGap_ = 25, slotsX_ = 0, slotsY_ = 0;
};
