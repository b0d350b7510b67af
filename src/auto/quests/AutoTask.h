#pragma once
// Does the main tasks of the running TAB's character, one after the other: from whom gives them through every step and
// back. How far they are only the server knows, so a run goes on wherever the character stands.
//
// first_tasks.cpp has the steps of the first nine, school_tasks.cpp those that follow once it has joined a school.
#include <cstdint>
#include <vector>

#include "auto/Auto.h"
#include "auto/Tries.h"

class Item;
class Npc;

class AutoTask : public Auto {
 public:
  static constexpr int lastFirstTask = 8;
  enum Goal { FirstTasks, SchoolTasks };

  explicit AutoTask(Goal goal, int school = 0) : goal_(goal), school_(school) {}  // 1 to 6: which one it joins
  static void Start(Goal goal, int school = 0);
  std::string ToString() const override;
  std::string GetWord() const override { return goal_ == FirstTasks ? "NV10" : ""; }
  void Run() override;
  bool WakesInVillage() const override { return isDyingHome_; }
  bool IsFor(Goal goal) const { return goal_ == goal; }
  static std::int64_t Progress();           // changes with whatever a task may have changed about the character
  bool Needs(const Ref<Item>& item) const;  // of the bag, whatever the player calls junk otherwise

 private:
  enum Loot { Nothing, TaskItems };
  static constexpr int any = -1;
  struct Hunt {
    int task, step;
    int map, mobTemplate;
    Loot loot = Nothing;
    int item = any;  // of the task
    int mobId = any;
    bool isQuiet = false;  // in a zone with few players
  };
  static const std::vector<Hunt> firstHunts, schoolHunts;
  bool DoHuntOf(const std::vector<Hunt>& hunts, int task, int step);
  void DoHunt(const Hunt& hunt);

  // ---- first_tasks.cpp
  void DoFirstTask();
  void TalkTo(int map, int npc, int wish);  // As10::Wish
  void TakeSword();
  bool WearOwnWeapon();  // again. False: there is nothing to do
  void BuyRice(int map);

  // ---- school_tasks.cpp
  static bool IsForSchool(const Ref<Item>& item);
  void DoSchoolTask();
  void JoinSchool();
  void ReadFirstBook();
  bool LearnBook(int number);  // the first of a class is 0
  void SpendPoints();
  void MakeFriends();
  void CollectInZones();
  void FollowEscort();
  void UseCharm();

  // ---- school_trials.cpp
  static std::vector<int> PiecesOf(int step);  // item templates that do
  static bool IsForUpgrade(const Ref<Item>& item);
  bool WearUpgraded(int step);
  void Upgrade(int step);
  void Duel(int arena);

  // ---- school_supplies.cpp. True: that was it for this step
  static const std::vector<int>& SchoolWeapons();
  bool Supply();
  bool TakeWeapon(const std::vector<int>& kinds);
  bool FetchFromBox(int itemTemplate);
  bool BuyFood(int itemTemplate);

  // ---- AutoTask.cpp
  void Rest(int ms);                    // after a request. Ends the run when ten have changed nothing
  void Await(const std::string& what);  // of somebody else. Ends the run when five minutes have changed nothing
  static bool IsHome();                 // in a village or at a school
  bool IsOn(int map);                   // if not, it goes there
  Ref<Npc> Reach(int map, int npc);     // null: not yet there. Ends the run when nobody is
  void ChooseFirst(int map, int npc);
  void Buy(int shop, int place, int count);
  bool Use(int itemTemplate);
  bool PickUp(int itemTemplate);
  bool DieHome();  // false: it lives on, whatever it does
  void End(const std::string& why);

  Goal goal_;
  int school_;
  bool isDyingHome_ = false;
  bool hasFriendList_ = false;
  bool isNewHere_ = false;  // at a school
  int looks_ = 0;           // for somebody who isn't there
  Weak<Item> ownWeapon_;    // that made way for the wooden sword
  Tries tries_, waits_, foodTries_{3}, weaponTries_{3};
  int quietMap_ = -1;
  int deathTries_ = 0;
  std::int64_t nextSort_ = 0, nextStride_ = 0;
};
