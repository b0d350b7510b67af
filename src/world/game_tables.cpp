/*
 * Reads the looks of body parts, effects, arrows and skills from saved records into the shared
 * tables. loadTable does the common work for the first three: it reads a count, then calls a
 * reader function for each entry. Skills have their own loader because they are stored by id and
 * not in the order of the record. Each reader has to consume exactly the fields of its entry, or
 * all that follow are misread.
 */
#include "world/game_tables.h"

#include "base/guard.h"
#include "platform/DataInputStream.h"
#include "platform/RMS.h"
#include "platform/server_tables.h"
#include "world/NClass.h"
#include "world/SkillTemplate.h"
#include "world/characters/Part.h"
#include "world/effects/Arrow.h"
#include "world/effects/EffectCharPaint.h"
#include "world/effects/SkillPaint.h"

namespace {
using Reader = DataInputStream;

// Fills a table from a record. If the record ends early, the table keeps what was read.
template <class T, class F>
void loadTable(const char* record, Array<Ref<T>>& table, F read) {
  const auto bytes = RMS::loadRecord(record);
  // Without a record the table keeps its present content.
  if (bytes.empty()) return;
  guard(record, [&] {
    Reader in(bytes);
    table = Array<Ref<T>>(in.readShort());
    // An entry is stored once its reader has returned, so one that breaks off halfway stays null.
    for (auto& entry : table) entry = read(in);
  });
}

Ref<Part> readPart(Reader& in) {
  auto part = make<Part>(in.readByte());
  // The type sets the number of images, and so how much to read. With no images the place of the
  // next part is unknown, so reading stops here.
  if (part->images.empty()) throw OutOfRange();
  for (auto& image : part->images) {
    image.iconId = in.readShort();
    image.dx = in.readByte();
    image.dy = in.readByte();
  }
  return part;
}

Ref<EffectCharPaint> readEffect(Reader& in) {
  auto effect = make<EffectCharPaint>();
  effect->id = in.readShort();
  for (int frames = in.readByte(); frames > 0; frames--) {
    EffectInfoPaint f;
    f.iconId = in.readShort();
    f.dx = in.readByte();
    f.dy = in.readByte();
    effect->frames.push_back(f);
  }
  return effect;
}

Ref<Arrowpaint> readArrow(Reader& in) {
  auto arrow = make<Arrowpaint>();
  arrow->id = in.readShort();
  for (auto& id : arrow->imageIds) id = in.readShort();
  return arrow;
}

std::vector<SkillInfoPaint> readSteps(Reader& in) {
  std::vector<SkillInfoPaint> steps;
  for (int count = in.readByte(); count > 0; count--) {
    SkillInfoPaint s;
    s.frame = in.readByte();
    // The order of this list is the order in the record: three effects, each with its offsets,
    // then the arrow. A step takes one byte and twelve shorts.
    for (int* field : {&s.effect0, &s.effect0Dx, &s.effect0Dy, &s.effect1, &s.effect1Dx, &s.effect1Dy, &s.effect2,
                       &s.effect2Dx, &s.effect2Dy, &s.arrowId, &s.arrowDx, &s.arrowDy})
      *field = in.readShort();
    steps.push_back(s);
  }
  return steps;
}

// Gives the size of the skill table. Empty places among the classes are skipped: two classes with
// 9 and 10 templates give 19.
int countSkillTemplates() {
  int count = 0;
  for (auto& c : GameScr::classes)
    if (c) count += c->skillTemplates.size();
  return count;
}
}  // namespace

namespace GameScr {
// Names all tables that the header declares. A new table has to be added here too if it is to be
// treated like the others.
static const ServerTables shared(parts, effectPaints, arrowPaints, skillPaints, classes, optionTemplates,
                                 skillOptionTemplates, levelExp, taskMaps, taskNpcs, stoneValues, armorUpgradePoints,
                                 jewelryUpgradePoints, weaponUpgradePoints, armorUpgradeCosts, jewelryUpgradeCosts,
                                 weaponUpgradeCosts, stoneRefineCosts, carefulUpgradeGold, upgradeChances);

void loadParts() { loadTable("tirn_part", parts, readPart); }
void loadEffects() { loadTable("tirn_effect", effectPaints, readEffect); }
void loadArrows() { loadTable("tirn_arrow", arrowPaints, readArrow); }

void loadSkillPaints() {
  const auto bytes = RMS::loadRecord("tirn_skill");
  if (bytes.empty()) return;
  guard("tirn_skill", [&] {
    Reader in(bytes);
    const int count = in.readShort();
    // The size comes from the classes and not from the count in the record, because the id of a
    // skill is its index. This is why the classes must be there first.
    skillPaints = Array<Ref<SkillPaint>>(countSkillTemplates());
    for (int i = 0; i < count; i++) {
      auto skill = make<SkillPaint>();
      skill->id = in.readShort();
      skillPaints[skill->id] = skill;
      skill->effectId = in.readShort();
      skill->extra = in.readByte();
      skill->groundSteps = readSteps(in);
      skill->airSteps = readSteps(in);
    }
  });
}
}  // namespace GameScr
