#include "data_packages.h"

#include <map>

#include "smith.h"

namespace practice {
namespace {

std::string withVersion(const std::string& rest) {
  std::uint32_t hash = 2166136261u;
  for (const char c : rest) hash = (hash ^ std::uint8_t(c)) * 16777619u;
  return char(1 + hash % 127) + rest;  // the version is a number from 1 to 127
}

Out& writeFrames(Out& out, const std::vector<Frame>& frames) {
  for (const Frame& f : frames) out.s16(f.icon).s8(f.dx).s8(f.dy);
  return out;
}

std::string effectTable(const Content& c) {
  Out out;
  out.s16(int(c.effects.size()));
  int id = 0;
  for (const std::vector<Frame>& effect : c.effects) {
    writeFrames(out.s16(id++).s8(int(effect.size())), effect);
  }
  return out.body();
}

// The client has a picture for each icon. From this table, it needs only the heights of riders' legs and of the marks
// above the names.
std::string iconTable() {
  std::map<int, int> heights{{1116, 16}, {1117, 16}, {1121, 13}, {1122, 13},
                             {1123, 13}, {1124, 13}, {1240, 15}, {1241, 15}};
  for (const int leg : {26, 58, 86, 114, 123, 353, 379, 405, 484, 518, 544, 571, 810, 982, 1156}) heights[leg] = 11;
  const int count = heights.rbegin()->first + 1;
  Out out;
  out.s16(count);
  for (int icon = 0; icon < count; icon++) out.u8(0).times(3, 0).s16(heights.count(icon) ? heights.at(icon) : 0);
  return out.body();
}

std::string partTable(const Content& c) {
  Out out;
  out.s16(int(c.parts.size()));
  for (const PartKind& part : c.parts) writeFrames(out.s8(part.type), part.frames);
  return out.body();
}

// Returns the effect that shows the weapon during an attack. The client chooses it by the skill, not by the weapon that
// is worn. So sword and staff skills show their class's weapon, and all others a plain one. The next id is the effect
// for the second attack animation.
int weaponEffectOf(const SkillKind& skill) { return skill.classId == 1 ? 158 : skill.classId == 3 ? 160 : 151; }

// Each animation has four poses with two steps each. The client sends an attack after six of these steps.
void writeCastSteps(Out& out, int firstPose, int effect) {
  constexpr int steps = 8;
  out.s8(steps);
  for (int step = 0; step < steps; step++) {
    out.s8(firstPose + step / 2).s16(step == 0 ? effect + 1 : 0).times(11, 0);
  }
}

std::string skillAnimations(const Content& c) {
  Out out;
  out.s16(int(c.skills.size()));
  for (std::size_t id = 0; id < c.skills.size(); id++) {
    const SkillKind& skill = c.skills[id];
    constexpr int glow = 157;
    const int animation = id % 2;  // every other skill has the second attack animation
    const int effect = skill.isAttack() ? weaponEffectOf(skill) + animation : glow;
    out.s16(int(id)).s16(skill.effect + 1).s8(0);
    writeCastSteps(out, 13 + 4 * animation, effect);
    writeCastSteps(out, 22 + 4 * animation, effect);
  }
  return out.body();
}

// Writes for each task the map and the NPC where it is given, then map and NPC of each step.
void writeTaskPlaces(Out& out, const Content& c) {
  constexpr int nobody = 16;  // an NPC id that isn't used
  out.s8(int(c.tasks.size()));
  for (const TaskKind& task : c.tasks) {
    out.s8(int(task.steps.size()) + 1).s8(task.map).s8(task.giver);
    for (const TaskStep& step : task.steps) out.s8(step.map).s8(step.isWithSomebody() ? step.who : nobody);
  }
}

std::string dataPackage(const Content& c) {
  Out out;
  const std::string nothing = Out().s16(0).body();
  out.block(nothing).block(effectTable(c)).block(iconTable()).block(partTable(c)).block(skillAnimations(c));
  writeTaskPlaces(out, c);
  out.u8(levelCount);
  for (int level = 0; level < levelCount; level++) out.s64(expForLevel(level));
  const SmithTables& smith = smithTables();
  for (const auto* table : {&smith.stones, &smith.points[0], &smith.points[1], &smith.points[2], &smith.refining,
                            &smith.costs[0], &smith.costs[1], &smith.costs[2], &smith.gold, &smith.chances}) {
    out.s8(int(table->size()));
    for (const int value : *table) out.s32(value);
  }
  out.s8(int(c.states.size()));
  for (std::size_t id = 0; id < c.states.size(); id++) {
    const StateKind& state = c.states[id];
    out.s8(int(id)).s8(state.type).text(state.name).s16(state.icon);
  }
  return withVersion(out.body());
}

std::string mapPackage(const Content& c) {
  Out out;
  const int names = c.maps.rbegin()->first + 2;  // one for each id from 0 on, and an empty one at the end
  out.u8(names);
  for (int id = 0; id < names; id++) out.text(c.maps.count(id) ? c.maps.at(id).name : "");
  out.s8(int(c.npcs.size()));
  for (const NpcKind& npc : c.npcs) out.text(npc.name).s16(npc.head).s16(npc.body).s16(npc.leg).s8(0);
  out.s16(int(c.mobs.size()));
  for (const MobKind& mob : c.mobs) out.s8(mob.movement).text(mob.name).s32(mob.hp).s8(mob.range).s8(mob.speed);
  return withVersion(out.body());
}

void writeSkillTemplate(Out& out, const SkillKind& skill, int id) {
  const int most = std::max(1, skill.maxPoint);
  out.s8(id).text(skill.name).s8(skill.maxPoint).s8(skill.type).s16(skill.icon).text(skill.about).s8(most + 1);
  for (int point = 0; point <= most; point++) {  // point 0: not learned yet
    const int level = skill.levelFor(std::max(1, point));
    out.s16(skillId(id, point)).s8(point).s8(level).s16(skill.manaAt(point)).s32(skill.cooldown);
    out.s16(skill.rangeX).s16(skill.rangeY).s8(skill.targets);
    out.s8(1).s16(skill.powerAt(point)).s8(skill.isAttack() ? 0 : 1);
  }
}

std::string skillPackage(const Content& c) {
  Out out;
  out.s8(2).text("Sức đánh: #%").text("Hiệu lực: #");
  out.u8(int(c.classes.size()));
  for (std::size_t classId = 0; classId < c.classes.size(); classId++) {
    Out templates;
    int count = 0;
    for (std::size_t id = 0; id < c.skills.size(); id++) {
      const bool isOwn = c.skills[id].classId == int(classId);
      if (!isOwn && (c.classes[classId].empty() || !c.skills[id].belongsTo(int(classId)))) continue;
      writeSkillTemplate(templates, c.skills[id], int(id));
      count++;
    }
    out.text(c.classes[classId]).s8(count).raw(templates.body());
  }
  return withVersion(out.body());
}

std::string itemPackage(const Content& c) {
  Out out;
  out.u8(int(c.options.size()));
  for (const std::string& option : c.options) out.text(option).s8(0);
  out.s16(int(c.items.size()));
  for (const ItemKind& item : c.items) {
    out.s8(item.type).s8(2).text(item.name).text(item.about).s8(item.level).s16(item.icon).s16(item.part);
    out.flag(item.stacks());
  }
  return withVersion(out.body());
}

void writeIcons(Out& out, std::initializer_list<int> list) {
  out.s8(int(list.size()));
  for (const int icon : list) out.s16(icon);
}

}  // namespace

std::int64_t expForLevel(int level) { return 12LL * level * level + 40LL * level; }

DataPackages DataPackages::of(const Content& c) {
  return {dataPackage(c), mapPackage(c), skillPackage(c), itemPackage(c)};
}

Out DataPackages::versions(const Content& c) const {
  Out out(Cmd::Versions);
  out.s8(data[0]).s8(map[0]).s8(skill[0]).s8(item[0]);
  out.u8(0).u8(0).u8(0);
  int mounts = 0;
  Out rows;
  for (std::size_t id = 0; id < c.items.size(); id++) {
    if (c.items[id].type != Mount) continue;
    mounts++;
    rows.s16(int(id));
    writeIcons(rows, {3049, 3050});                          // standing
    writeIcons(rows, {3051, 3051, 3052, 3052, 3053, 3053});  // running
    writeIcons(rows, {3054});                                // jumping
    writeIcons(rows, {3055});                                // falling
    writeIcons(rows, {3056});                                // dead
    writeIcons(rows, {3049, 3049, 3049, 3050, 3050, 3050});  // waiting beside its rider
  }
  return out.s8(mounts).raw(rows.body());
}

}  // namespace practice
