/*
 * Turns the byte stream of a game data package into the tables that the running client looks
 * things up in. The four public functions share one plan: read the version byte, read everything
 * else into locals, and only then put the results into the shared tables, so an exception while
 * reading leaves the old tables in use. The helpers each consume one record of the stream in its
 * exact order and return a finished object. data_versions.cpp uses these functions for packages
 * from the server and for saved copies alike.
 */
#include "login/game_packages.h"

#include <utility>

#include "base/base.h"
#include "platform/RMS.h"
#include "platform/mFont.h"
#include "platform/myReader.h"
#include "tabs/ClientManager.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/Effect.h"
#include "world/NClass.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Npc.h"
#include "world/game_tables.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"

namespace {
// Reads an array by calling read(index) for each element. The caller reads the length, because its type differs.
template <class F>
auto list(int count, F read) {
  // decltype only takes the element type from the reader and doesn't call it, so nothing is
  // consumed from the stream here.
  Array<decltype(read(0))> all(count);
  // The order must be rising, because each call takes the next bytes of the stream.
  for (int i = 0; i < count; i++) all[i] = read(i);
  return all;
}
Array<int> numbers(myReader& in) {
  return list(in.readByte(), [&](int) { return in.readInt(); });
}

// ---- Skills

Array<std::string> wrapped(const std::string& description) {
  // The line breaks are computed once, while reading, with style7; text drawn in another font may
  // not fit them.
  constexpr int width = 150;
  return mFont::style7->splitToArray(description, width);
}

// The stream names the template by its position in the option list of the same package, so that
// list must be complete before the first skill is read. The option shares the template and doesn't
// copy it.
Ref<SkillOption> readSkillOption(myReader& in, const Array<Ref<SkillOptionTemplate>>& templates) {
  auto option = make<SkillOption>();
  option->value = in.readShort();
  option->template_ = templates[in.readByte()];
  return option;
}

// Reads one level of a skill. Nothing in the stream marks the fields, so swapping two reads or
// leaving one out shifts everything that follows.
Ref<Skill> readSkill(myReader& in, const Array<Ref<SkillOptionTemplate>>& options) {
  auto skill = make<Skill>();
  skill->skillId = in.readShort();
  skill->point = in.readByte();
  skill->level = in.readByte();
  skill->manaUse = in.readShort();
  skill->coolDown = in.readInt();
  skill->dx = in.readShort();
  skill->dy = in.readShort();
  skill->maxTargets = in.readByte();
  skill->options = list(in.readByte(), [&](int) { return readSkillOption(in, options); });
  return skill;
}

Ref<SkillTemplate> readSkillTemplate(myReader& in, const Array<Ref<SkillOptionTemplate>>& options) {
  auto t = make<SkillTemplate>();
  t->id = in.readByte();
  t->name = in.readUTF();
  t->maxPoint = in.readByte();
  t->type = in.readByte();
  t->iconId = in.readShort();
  t->description = wrapped(in.readUTF());
  t->levels = list(in.readByte(), [&](int) { return readSkill(in, options); });
  return t;
}

// The id is the position in the class list; skill templates, in contrast, bring their id in the
// stream.
Ref<NClass> readClass(myReader& in, int id, const Array<Ref<SkillOptionTemplate>>& options) {
  auto c = make<NClass>();
  c->classId = id;
  c->name = in.readUTF();
  c->skillTemplates = list(in.readByte(), [&](int) { return readSkillTemplate(in, options); });
  return c;
}

// ---- Maps

Ref<NpcTemplate> readNpcTemplate(myReader& in, int id) {
  auto t = make<NpcTemplate>();
  t->npcTemplateId = id;
  t->name = in.readUTF();
  t->headId = in.readShort();
  t->bodyId = in.readShort();
  t->legId = in.readShort();
  // A list of lists, each with its own length in front: 2, 1, "a", 2, "b", "c" becomes {{"a"},
  // {"b", "c"}}.
  t->texts = list(in.readByte(), [&](int) { return list(in.readByte(), [&](int) { return in.readUTF(); }); });
  return t;
}

// The values of one monster, kept apart from MobTemplate because replaceMobs() reuses templates
// that are in use. Reading straight into those would leave them half changed if the package broke
// off.
struct MobKind {
  int kind, hp, rangeMove, speed;
  std::string name;
};
MobKind readMobKind(myReader& in) {
  MobKind m;
  m.kind = in.readByte();
  m.name = in.readUTF();
  m.hp = in.readInt();
  m.rangeMove = in.readByte();
  m.speed = in.readByte();
  return m;
}

// Replaces the monster templates. Those that exist already keep their pictures.
void replaceMobs(const Array<MobKind>& kinds) {
  // Takes the old table out and puts one of the new size in its place. With 3 old and 5 new
  // monsters, 0 to 2 reuse their objects, so whoever holds one sees the new values, and 3 and 4
  // are created. If there are fewer than before, the surplus drops out of the table.
  const auto before = std::exchange(Mob::arrMobTemplate, Array<Ref<MobTemplate>>(kinds.size()));
  for (int i = 0; i < kinds.size(); i++) {
    auto t = i < before.size() && before[i] ? before[i] : make<MobTemplate>();
    t->mobTemplateId = i;
    t->kind = kinds[i].kind;
    t->name = kinds[i].name;
    t->hp = kinds[i].hp;
    t->rangeMove = kinds[i].rangeMove;
    t->speed = kinds[i].speed;
    Mob::arrMobTemplate[i] = t;
  }
  // PRESERVED only tells that there was a table before, not how many templates were reused.
  log(text("[Pelq][MOB TEMPLATE] TAB=", ClientManager::getCurrentTab() + 1, " COUNT=", kinds.size(),
           " PRESERVED=", !before.empty()));
}

Ref<EffectTemplate> readEffectTemplate(myReader& in) {
  auto t = make<EffectTemplate>();
  t->id = in.readByte();
  t->type = in.readByte();
  t->name = in.readUTF();
  t->iconId = in.readShort();
  return t;
}
}  // namespace

int readItemData(myReader& in) {
  // The version has to stay the first byte: loadStored() in data_versions.cpp compares stored[0]
  // with the wanted version before it has a saved package read.
  const int version = in.readByte();
  auto options = list(in.readUnsignedByte(), [&](int id) {
    auto t = make<ItemOptionTemplate>();
    t->id = id;
    t->name = in.readUTF();
    t->kind = in.readByte();
    return t;
  });
  // Items have no id in the stream. The third one read gets templateId 2, so their order is part
  // of the format.
  const auto items = list(in.readShort(), [&](int id) {
    auto t = make<ItemTemplate>();
    t->templateId = id;
    t->type = in.readByte();
    t->gender = in.readByte();
    t->name = in.readUTF();
    t->description = in.readUTF();
    t->level = in.readByte();
    t->iconId = in.readShort();
    t->partId = in.readShort();
    t->isStackable = in.readBoolean();
    return t;
  });

  GameScr::optionTemplates = std::move(options);
  for (auto& t : items) ItemTemplates::addTemplate(t);
  return version;
}

int readSkillData(myReader& in) {
  const int version = in.readByte();
  auto options = list(in.readByte(), [&](int id) {
    auto t = make<SkillOptionTemplate>();
    t->id = id;
    t->name = in.readUTF();
    return t;
  });
  // The classes look their options up in the local list, so it may be moved into the shared table
  // only after the last class has been read.
  auto classes = list(in.readUnsignedByte(), [&](int id) { return readClass(in, id, options); });

  GameScr::skillOptionTemplates = std::move(options);
  GameScr::classes = std::move(classes);
  for (auto& c : GameScr::classes)
    for (auto& t : c->skillTemplates)
      for (auto& level : t->levels) {
        // Copy the level. Otherwise the template and the level would refer to each other, and neither would be freed.
        auto skill = make<Skill>(*level);
        // Only the copy gets template_; the levels inside the template are left without it. Code
        // that needs the way back from a level to its template must use the copy in Skills.
        skill->template_ = t;
        Skills::addSkill(skill);
      }
  return version;
}

int readMapData(myReader& in) {
  const int version = in.readByte();
  // The length is unsigned, so up to 255 names fit. Read as a signed byte, 200 would become -56.
  auto names = list(in.readUnsignedByte(), [&](int) { return in.readUTF(); });
  auto npcs = list(in.readByte(), [&](int id) { return readNpcTemplate(in, id); });
  const auto mobs = list(in.readShort(), [&](int) { return readMobKind(in); });

  TileMap::mapNames = std::move(names);
  Npc::npcTemplates = std::move(npcs);
  replaceMobs(mobs);
  return version;
}

int readGameData(myReader& in) {
  const int version = in.readByte();
  // The order is that of the stream: records[i] is saved under drawingTables[i], so a changed
  // order would save tables under the wrong names.
  constexpr std::array drawingTables{"tirn_arrow", "tirn_effect", "tirn_image", "tirn_part", "tirn_skill"};
  std::array<Bytes, drawingTables.size()> records;
  for (auto& record : records) record = in.readBytes(in.readInt());

  const int tasks = in.readByte();
  // maps[i][s] and npcs[i][s] belong to the same step s of task i, so both get the same length.
  Array<Array<int>> maps(tasks), npcs(tasks);
  for (int i = 0; i < tasks; i++) {
    const int steps = in.readByte();
    maps[i] = npcs[i] = Array<int>(steps);
    for (int s = 0; s < steps; s++) {
      maps[i][s] = in.readByte();
      npcs[i][s] = in.readByte();
    }
  }
  auto levels = list(in.readUnsignedByte(), [&](int) { return in.readLong(); });
  // Also in stream order. The numbers first go into values, at the same index, and reach these
  // tables only when the rest of the package has been read.
  Array<int>* const tables[] = {&GameScr::stoneValues,          &GameScr::armorUpgradePoints,
                                &GameScr::jewelryUpgradePoints, &GameScr::weaponUpgradePoints,
                                &GameScr::stoneRefineCosts,     &GameScr::armorUpgradeCosts,
                                &GameScr::jewelryUpgradeCosts,  &GameScr::weaponUpgradeCosts,
                                &GameScr::carefulUpgradeGold,   &GameScr::upgradeChances};
  std::array<Array<int>, std::size(tables)> values;
  for (auto& table : values) table = numbers(in);
  auto states = list(in.readByte(), [&](int) { return readEffectTemplate(in); });

  // Saved only after the last field has been read, so a package that breaks off leaves the old
  // records alone. Afterwards read() in data_versions.cpp clears areDrawingTablesLoaded, and the
  // drawing tables are loaded from these records before the characters are requested.
  RMS::beginBatch();
  for (std::size_t i = 0; i < drawingTables.size(); i++) RMS::saveRecord(drawingTables[i], records[i]);
  RMS::endBatch();
  GameScr::taskMaps = std::move(maps);
  GameScr::taskNpcs = std::move(npcs);
  GameScr::levelExp = std::move(levels);
  for (std::size_t i = 0; i < values.size(); i++) *tables[i] = std::move(values[i]);
  Effect::templates = std::move(states);
  return version;
}
