#pragma once
// Game data that all accounts on a server share: how characters, effects, projectiles and skills look, and the tables
// of classes, item options, levels, main tasks and upgrades. The login fills the tables, from saved records or from the
// server; until then they are empty. To look up a number from the server, use Part::find() and the like, which return
// null for an unknown number.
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
inline Array<Ref<EffectCharPaint>> effectPaints;        // by index; skills contain the index + 1
inline Array<Ref<Arrowpaint>> arrowPaints;              // by index; skills contain the index + 1
inline Array<Ref<SkillPaint>> skillPaints;              // by skill template id
inline Array<Ref<NClass>> classes;                      // by class id
inline Array<Ref<ItemOptionTemplate>> optionTemplates;  // by index
inline Array<Ref<SkillOptionTemplate>> skillOptionTemplates;

inline Array<std::int64_t> levelExp;  // experience needed to complete each level

// For each main task: the map and the NPC that give it, then those of each step. -1: the master of the character's
// school.
inline Array<Array<int>> taskMaps, taskNpcs;

// stoneValues is indexed by the item template of a stone (0 is the stone of level 1), stoneRefineCosts by that of the
// new stone, and the other tables by the present level of the item to upgrade.
inline Array<int> stoneValues;  // the value of each stone, in points
inline Array<int> armorUpgradePoints, jewelryUpgradePoints, weaponUpgradePoints;
inline Array<int> armorUpgradeCosts, jewelryUpgradeCosts, weaponUpgradeCosts;  // yên
inline Array<int> stoneRefineCosts;
inline Array<int> carefulUpgradeGold;  // lượng
inline Array<int> upgradeChances;      // highest chance, in percent; use highestChance(), which corrects it

// Read a table from the saved records. If a record is damaged, the entries after that place stay empty.
void loadParts();
void loadEffects();
void loadArrows();
void loadSkillPaints();  // call after reading the classes
}  // namespace GameScr
