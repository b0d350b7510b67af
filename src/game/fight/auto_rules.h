#pragma once
// What fighting and looting ask the automatic play of the running TAB before they act. The feature behind a question
// puts its own answer here; without one everything is allowed and nothing is picked up by itself.
#include "base/ref.h"

class Char;
class ItemTemplate;
class Mob;
class Skill;

namespace GameScr {
struct AutoRules {
  bool (*mustKeepAway)() = [] { return false; };  // from elite monsters and bosses
  bool (*isSafeTarget)(const Ref<Mob>&) = [](auto&) { return true; };
  bool (*selectNextSkill)() = [] { return true; };  // of several in turn; false: none is ready
  void (*noteSkillCast)(const Ref<Skill>&) = [](auto&) {};
  bool (*canAttackPlayer)(const Ref<Char>&) = [](auto&) { return true; };
  bool (*prepareAttack)(const Ref<Char>&) = [](auto&) { return true; };  // false: the server is asked for it first
  void (*notePlayerTarget)(const Ref<Char>&) = [](auto&) {};

  // What lies on the ground
  bool (*picksNothing)() = [] { return true; };
  bool (*isRefining)() = [] { return false; };   // stones: the bag is spoken for
  bool (*isYenPickup)() = [] { return false; };  // goes for money, whatever else is set
  bool (*picksNear)() = [] { return true; };     // without walking there
  int (*nearRange)() = [] { return 48; };
  bool (*prefersTaskItems)() = [] { return false; };
  bool (*wants)(const Ref<ItemTemplate>&) = [](auto&) { return false; };
};
inline AutoRules autoRules;

// The switches of the HUD's quick menu and of its auto button. One that isn't there isn't offered.
struct AutoSwitch {
  const char* caption;
  bool (*isOn)() = nullptr;
  void (*toggle)() = nullptr;
};
struct AutoSwitches {
  AutoSwitch slaughter{"Tàn sát: "}, dailyTasks{"NVHN: "}, beastHunt{"NVTT: "}, bossSearch{"Tìm Boss: "};
  AutoSwitch leaderBuff{"Buff: "};
  bool (*isGlory)() = [] { return false; };    // fights for fame: its entry only tells so
  bool (*isTaskRun)() = [] { return false; };  // does the first ten tasks
  void (*end)() = [] {};                       // whatever runs
  void (*openNpcMenu)() = nullptr;
};
inline AutoSwitches autoSwitches;

// Some steps own the character for a while: they travel, come back from somewhere, refine. Each lists its test beside
// its code:  const AutoBusy row([] { return tab<State>().isReturning; });
class AutoBusy {
 public:
  explicit AutoBusy(bool (*test)());
};
bool isAutoBusy();
}  // namespace GameScr
