#pragma once
// The clone that a character summons with a skill.
class Char;

constexpr bool isCloneSkill(int skillTemplate) { return skillTemplate >= 67 && skillTemplate <= 72; }
bool isCloneOnMap(const Char& own);  // true if its clone is on the same map
