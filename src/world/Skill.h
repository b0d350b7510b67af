#pragma once
// One level of a skill. Each TAB has its own copy, so that each has its own cooldown.
#include <cstdint>
#include <string>

#include "base/array.h"

class SkillOption;
class SkillTemplate;
class mGraphics;

class Skill : public Object {
 public:
  Ref<SkillTemplate> template_;
  int skillId = 0;
  int point = 0;
  int level = 0;     // required character level
  int coolDown = 0;  // ms
  std::int64_t lastTimeUse = 0;
  int dx = 0, dy = 0;  // reach
  int maxTargets = 0;
  int manaUse = 0;
  Array<Ref<SkillOption>> options;

  bool isCooldown() const { return readyForMs() < 0; }
  bool isSurelyReady() const { return readyForMs() >= 100; }  // also for the server, whose clock is another one
  std::int64_t readyForMs() const;                            // below 0: it cools down
  std::string getCooldownText() const;
  void paintIcon(int x, int y, mGraphics& g);
  void markUsed(int kind, bool animate);  // its request has gone out: pays for it and shows it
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
Ref<Skill> getSkill(int id);  // the running TAB's copy; null when absent
}  // namespace Skills
