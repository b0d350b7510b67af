#pragma once
// A mode of the automatic play: it fights, runs errands, helps the party. Run is one step of it, called in every tick
// of its TAB in which nothing else wants the character. Nothing blocks: what takes time goes on in later ticks, after a
// ClientAutoFlow::Delay.
//
// A dead character gets no step: AutoRecovery brings it back.
#include <string>

#include "base/MyVector.h"

class Char;
class Mob;
class Skill;

class Auto : public Object {
 public:
  int mapId = -1;   // where it stays; -1: nowhere
  int zoneId = -1;  // -1: in any zone, or a quiet one

  virtual std::string ToString() const = 0;           // for the HUD
  virtual std::string GetWord() const { return ""; }  // for the round button; "": the common one
  virtual void Run() = 0;
  virtual void onStopped() {}                            // the player has ended it
  virtual bool WakesInVillage() const { return false; }  // after its death, whatever the player pays for otherwise

  // ---- Going places
  // True: it is there, or the zone lets nobody in. Zone -1 is a quiet one, below that any.
  bool Go(int map, int zone);
  virtual bool StaysPut() const { return false; }  // it works wherever the character is

  // ---- Fighting. -1 stands for all templates and all monsters.
  void AttackStep(int mobTemplate, int mobId);
  virtual bool IsValidTarget(const Ref<Mob>& mob, int mobTemplate, int mobId) const;
  Ref<Mob> Fight(int mobTemplate, int mobId);  // chooses a target and steps to it
  Ref<Mob> FindPriorityTarget(int mobTemplate, int mobId) const;
  bool FocusMob(const Ref<Mob>& mob);          // and steps there when it is out of reach
  void AttackSpecialMob(const Ref<Mob>& mob);  // a beast, alone
  virtual void ChangeZoneWhenNoMob(int mobTemplate, int mobId);
  static void Cast(const MyVector<Mob>& mobs, const MyVector<Char>& chars);  // the selected skill
  static bool HasMana(const Char& own);                                      // for it
  static bool IsLeftAlone(const Ref<Mob>& mob);                              // blows did nothing

  // ---- Looking after the character
  static void TickSupport();      // potions and food
  static bool Drink(int potion);  // one of that type, when the last one has had its time. False: there is none
  static void RestoreMana();      // by a potion, else by death, as the player wants it
  static bool IsCharDead(const Char& c);
  static bool IsHurt(const Char& c);  // below what the player has set

 protected:
  virtual bool IsBossHunt() const { return false; }  // nothing else counts then

 private:
  static bool IsNamed(int mobTemplate);  // by a task or the player: whatever they hunt otherwise, it is fought
};
