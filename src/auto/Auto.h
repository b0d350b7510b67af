#pragma once
// Base class of the modes of automatic play, for example a hunt or a quest. An account runs one mode at a time.
// Run() does one step. It is called in each tick, except while the mode pauses, the player is acting, another step of
// automatic play (AutoStep.h) needs the character, a map loads, or the character is dead; AutoRecovery revives it.
// Run() must not block: to wait, call ClientAutoFlow::Delay() and go on in a later tick.
#include <string>

#include "base/MyVector.h"

class Char;
class Mob;
class Skill;

class Auto : public Object {
 public:
  int mapId = -1;   // the map where the mode works; -1: any
  int zoneId = -1;  // the zone where the mode works; below 0: no fixed zone, see Go()

  virtual std::string ToString() const = 0;                    // the status text in the HUD
  virtual std::string GetButtonCaption() const { return ""; }  // caption of the HUD's auto button; "": the usual one
  virtual void Run() = 0;
  virtual void onStopped() {}  // called when the mode ends, but not when another mode takes its place
  // True: after a death the character returns to the village, even if the player allows gold for reviving it in place.
  virtual bool RevivesInVillage() const { return false; }

  // ---- Going places
  // Does one step on the way to this map and zone. True: the character has arrived, or should stay in its zone because
  // the wanted one has been full for too long. Zone -1: one with few players, if the map has a zone keeper; -2: any.
  bool Go(int map, int zone);
  virtual bool NeedsNoPlace() const { return false; }  // true: the mode goes on while the player moves the character

  // ---- Fighting. mobTemplate -1: monsters of all kinds. mobId -1: any of them.
  void AttackStep(int mobTemplate, int mobId);
  virtual bool IsValidTarget(const Ref<Mob>& mob, int mobTemplate, int mobId) const;
  Ref<Mob> Fight(int mobTemplate, int mobId);  // chooses a target and moves the character within reach
  Ref<Mob> FindPriorityTarget(int mobTemplate, int mobId) const;
  // Makes the monster the target and moves within reach. False: the character can't get there, and now has no target.
  bool FocusMob(const Ref<Mob>& mob);
  void AttackSpecialMob(const Ref<Mob>& mob);  // attacks only this monster, and only if it is a beast (MobRank::beast)
  virtual void ChangeZoneWhenNoMob(int mobTemplate, int mobId);
  // Attacks these monsters and players with the selected skill. A skill for oneself is cast on the own character
  // instead.
  static void Cast(const MyVector<Mob>& mobs, const MyVector<Char>& chars);
  // True: the character has enough MP for the selected skill. Otherwise calls RestoreMana().
  static bool HasMana(const Char& own);
  static bool IsIgnoredTarget(const Ref<Mob>& mob);  // true: attacks didn't hurt the monster; ignore it for a minute

  // ---- Looking after the character
  static void TickSupport();      // drinks and eats as the player has set it
  static bool Drink(int potion);  // drinks a potion of this type if it is time for one; false: no usable one is left
  static void RestoreMana();      // by a potion, or by dying if the player allows that
  static bool IsCharDead(const Char& c);
  static bool IsHurt(const Char& c);  // true: its HP are below the limit in the settings

 protected:
  virtual bool IsBossHunt() const { return false; }  // true: fights only the boss

 private:
  // True if a task or the player wants this kind of monster. Ordinary monsters of this kind are then fought even if the
  // settings exclude them.
  static bool IsWantedKind(int mobTemplate);
};
