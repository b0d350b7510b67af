#pragma once
// The clone that a character calls with a skill of its own.
class Char;

constexpr bool isCloneSkill(int skillTemplate) { return skillTemplate >= 67 && skillTemplate <= 72; }
bool isCloneOut(const Char& own);  // on the running TAB's map
