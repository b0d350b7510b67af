#pragma once
// Refuses acts of the player, for example while automatic play needs the character of the current account. Also refuses
// the automatic attack that two quick presses of the attack key start, but not a hunt; to stop that, write an AutoStep.
// A feature adds rows beside its code:
//   const Veto row{Act::UseSkill, isAutoBusy};  // refused while isAutoBusy() is true
enum class Act {
  UseSkill,   // use any skill
  Attack,     // attack, except with a skill that has a key of its own (getKeySkills)
  AttackMob,  // like Attack, but only if the target is a monster
  TalkToNpc,  // open the menu of the selected NPC
  Upgrade,    // start an upgrade in the upgrade panel
  RefineGem   // start refining a gem in its panel
};

class Veto {
 public:
  Veto(Act act, bool (*isForbidden)());
};
bool isForbidden(Act act);
