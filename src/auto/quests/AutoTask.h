#pragma once
// Does the main tasks of the current account's character, one after another. The server knows the progress, so the mode
// can start at any step.
// first_tasks.cpp has the first nine tasks, school_tasks.cpp joining a school and the tasks after that,
// school_trials.cpp the two longest of these, and school_supplies.cpp weapons and food.
#include <cstdint>
#include <vector>

#include "auto/Auto.h"
#include "requests/RetryLimit.h"

class Item;
class Npc;

class AutoTask : public Auto {
 public:
  static constexpr int lastFirstTask = 8;
  enum Goal { FirstTasks, SchoolTasks };

  // school: which school and class to join, 1 to 6; 0: none.
  explicit AutoTask(Goal goal, int school = 0) : goal_(goal), school_(school) {}
  static void Start(Goal goal, int school = 0);
  std::string ToString() const override;
  std::string GetButtonCaption() const override { return goal_ == FirstTasks ? "NV10" : ""; }
  void Run() override;
  bool RevivesInVillage() const override { return isReturningByDying_; }
  bool IsFor(Goal goal) const { return goal_ == goal; }
  static std::int64_t Progress();           // a number that changes with any progress in a task
  bool Needs(const Ref<Item>& item) const;  // true: the mode still needs it, so don't sell or drop it

 private:
  enum Loot { Nothing, TaskItems };
  static constexpr int any = -1;
  struct Hunt {
    int task, step;
    int map, mobTemplate;
    Loot loot = Nothing;
    int item = any;  // the item to pick up for the task
    int mobId = any;
    bool isQuiet = false;  // goes to a zone with few players before the fight
  };
  static const std::vector<Hunt> firstHunts, schoolHunts;
  bool DoHuntOf(const std::vector<Hunt>& hunts, int task, int step);
  void DoHunt(const Hunt& hunt);

  // ---- first_tasks.cpp
  void DoFirstTask();
  void TalkTo(int map, int npc, int choice);  // choice: an As10::Choice
  void TakeSword();
  bool WearOwnWeapon();  // puts on the weapon that the wooden sword has replaced; false: nothing was requested
  void BuyRice(int map);

  // ---- school_tasks.cpp
  static bool IsForSchool(const Ref<Item>& item);
  void DoSchoolTask();
  void JoinSchool();
  void ReadFirstBook();
  bool LearnBook(int number);  // number 0: the first book of the class
  void SpendPoints();
  void MakeFriends();
  void CollectInZones();
  void FollowEscort();
  void UseCharm();

  // ---- school_trials.cpp
  static std::vector<int> PiecesOf(int step);  // templates of the items that can be upgraded in this step
  static bool IsForUpgrade(const Ref<Item>& item);
  bool WearUpgraded(int step);
  void Upgrade(int step);
  void Duel(int arena);

  // ---- school_supplies.cpp. True: a request was sent or the character travels, so the task must wait.
  static const std::vector<int>& SchoolWeapons();
  bool Supply();
  bool TakeWeapon(const std::vector<int>& kinds);
  bool FetchFromBox(int itemTemplate);
  bool BuyFood(int itemTemplate);

  // ---- AutoTask.cpp
  void PauseAfterRequest(int ms);         // ends the mode after ten requests without progress
  void WaitFor(const std::string& what);  // ends the mode after 5 minutes without progress
  static bool IsInTown();                 // in a village outside the region maps, or at a school
  bool GoToMap(int map);                  // one step on the way; true: the character is there
  Ref<Npc> GoToNpc(int map, int npc);     // null: not there yet; ends the mode if the map has no such NPC
  void ChooseFirstEntry(int map, int npc);
  void Buy(int shop, int place, int count);
  bool Use(int itemTemplate);
  bool PickUp(int itemTemplate);
  bool ReturnByDying();  // the character revives in a village; false: that has failed too often
  void End(const std::string& why);

  Goal goal_;
  int school_;
  bool isReturningByDying_ = false;
  bool hasFriendList_ = false;
  bool isNewHere_ = false;  // has just joined the school
  int searches_ = 0;        // how often an NPC wasn't found
  Weak<Item> ownWeapon_;    // the weapon that the wooden sword has replaced
  RetryLimit tries_, waits_, foodTries_{3}, weaponTries_{3};
  int quietMap_ = -1;
  int deathTries_ = 0;
  std::int64_t nextSort_ = 0, nextStride_ = 0;
};
