#pragma once
// One level of a skill. Each account has its own copy, because each has its own cooldown.
#include <cstdint>
#include <string>

#include "base/MyVector.h"
#include "base/array.h"

class Char;
class Mob;
class SkillOption;
class SkillTemplate;
class mGraphics;

class Skill : public Object {
 public:
  Ref<SkillTemplate> template_;
  int skillId = 0;
  int point = 0;     // which level of the skill this is
  int level = 0;     // required character level
  int coolDown = 0;  // ms
  std::int64_t lastTimeUse = 0;
  int dx = 0, dy = 0;  // range in pixels
  int maxTargets = 0;
  int manaUse = 0;
  Array<Ref<SkillOption>> options;

  bool isCooldown() const { return msSinceCooldown() < 0; }
  std::int64_t msSinceCooldown() const;  // negative while it cools down
  // True once the cooldown has been over for 100 ms, because it may end a little later on the server.
  bool isReadyOnServer() const { return msSinceCooldown() >= 100; }
  std::string getCooldownText() const;
  void paintIcon(int x, int y, mGraphics& g);
  // Call after an attack or a buff was sent: starts the cooldown and takes the MP. With `animate`, also shows the cast
  // and its hits.
  void markUsed(int kind, bool animate, const MyVector<Mob>& mobs = {}, const MyVector<Char>& chars = {});
};

class SkillOptionTemplate : public Object {
 public:
  int id = 0;
  std::string name;
};

class SkillOption : public Object {
 public:
  int value = 0;
  Ref<SkillOptionTemplate> template_;

  const std::string& getText();

 private:
  std::string text_;
};

namespace Skills {
void addSkill(const Ref<Skill>& skill);
Ref<Skill> getSkill(int id);              // the copy of the current account; null if there is none
bool wasLastTarget(const Ref<Mob>& mob);  // true: the last call of markUsed() named this monster as a target
}  // namespace Skills
