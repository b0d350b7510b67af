#pragma once
// The game data that all TABs share: how characters, effects, missiles and skills look, and what classes and item
// options there are. Empty until a server has sent it; the last load wins. Numbers from outside go through the find
// functions of the tables' own types.
#include <cstdint>

#include "base/array.h"

class Arrowpaint;
class EffectCharPaint;
class ItemOptionTemplate;
class NClass;
class Part;
class SkillOptionTemplate;
class SkillPaint;

namespace GameScr {
inline Array<Ref<Part>> parts;                          // body parts by id
inline Array<Ref<EffectCharPaint>> effectPaints;        // skills and missiles count these from 1
inline Array<Ref<Arrowpaint>> arrowPaints;              // counted from 1 too
inline Array<Ref<SkillPaint>> skillPaints;              // by skill template id
inline Array<Ref<NClass>> classes;                      // by class id
inline Array<Ref<ItemOptionTemplate>> optionTemplates;  // by index
inline Array<Ref<SkillOptionTemplate>> skillOptionTemplates;

inline Array<std::int64_t> levelExp;  // what it takes to leave each level

// Where a main task is given, then where each of its steps leads; and to whom. -1: the school's master.
inline Array<Array<int>> taskMaps, taskNpcs;

// By the level of an upgrade or a stone.
inline Array<int> stoneValues;  // points
inline Array<int> armorUpgradePoints, jewelryUpgradePoints, weaponUpgradePoints;
inline Array<int> armorUpgradeCosts, jewelryUpgradeCosts, weaponUpgradeCosts;  // yên
inline Array<int> stoneRefineCosts;
inline Array<int> carefulUpgradeGold;  // lượng
inline Array<int> upgradeChances;      // the highest, in percent

// From the stored records. What is missing or damaged leaves the rest of its table empty.
void loadParts();
void loadEffects();
void loadArrows();
void loadSkillPaints();  // needs the classes
}  // namespace GameScr
