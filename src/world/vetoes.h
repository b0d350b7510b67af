#pragma once
// Refuses acts that the player of the current account starts, for example while automatic play needs the character
// itself, and the attacks that go on after two quick presses. It doesn't stop a hunt: write an AutoStep for that. A
// feature adds rows beside its code:
//   const Veto row{Act::UseSkill, isAutoBusy};
enum class Act {
  UseSkill,   // use any skill
  Attack,     // attack with the selected skill; the player can still attack with a key skill
  AttackMob,  // the same, but only for the selected monster
  TalkToNpc,  // open the menu of the selected NPC
  Upgrade,    // start an upgrade in the upgrade panel
  RefineGem   // start refining a gem in its panel
};

class Veto {
 public:
  Veto(Act act, bool (*isForbidden)());
};
bool isForbidden(Act act);
