#pragma once
// The content of the world: items, skills, monsters, maps and so on, read once from the data folder. An id is a
// position in one of the lists; the id of a map is the name of its file.

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace practice {

enum ItemType {
  Weapon = 1,
  Armour = 2,
  Trousers = 6,
  Pet = 10,
  Mask = 11,
  WornSlots = 16,  // an item of a type below 16 is worn, in the slot with that number
  HpPotion = 16,
  MpPotion = 17,
  Food = 18,
  Money = 19,
  Pass = 20,
  Scroll = 21,
  Pill = 22,
  TaskItem = 25,  // removed when the task is done
  Stone = 26,
  Crystal = 27,
  Insurance = 28,
  Mount = 33,
  Gem = 34,
};

enum Bonus { Attack = 27, MaxHp = 28, MaxMp = 29, Defence = 30, Speed = 31 };  // ids of options that the rules use

struct ItemKind {
  int type, level, icon, part, price, power;
  std::string name, about;
  std::vector<std::pair<int, int>> options;  // option id, value

  bool isWorn() const { return type < WornSlots; }
  // True if messages about a new or a traded item of this kind contain its upgrade.
  bool showsUpgrade() const { return isWorn() || type == Gem; }
  bool hasUpgrade() const { return isWorn() || (type >= 29 && type <= 34); }
  bool stacks() const { return !isWorn() && type != Stone && type != Crystal && type != Mount && type != Gem; }
};

struct SkillKind {
  int classId, type, maxPoint, icon, level, mana, cooldown, rangeX, rangeY, targets, power, effect, givenState;
  std::string name, about;

  bool isAttack() const { return type == 1; }
  bool helps() const { return type == 2; }
  bool revives() const { return type == 4; }
  bool belongsTo(int id) const { return classId == 0 || classId == id; }  // all characters learn the skills of class 0
  int levelFor(int point) const { return level + 3 * (point - 1); }
  int manaAt(int point) const { return mana * (3 + point) / 4; }
  int powerAt(int point) const { return power * (4 + point) / 5; }
};

constexpr int skillId(int skill, int point) { return skill * 10 + point; }

struct StateKind {
  int type, icon, bonus;  // bonus: the option that it raises; 0: none
  std::string name;
};

struct MobKind {
  int movement, range, speed, hp, level, damage, exp, hovers;
  bool aggressive;
  std::string name, picture;
  std::vector<std::pair<int, int>> drops;  // item, chance in percent; tried in this order until one drops
  bool boss = false;
};

struct NpcKind {
  int head, body, leg;
  std::string name, greeting;
  std::vector<std::pair<std::string, std::string>> menu;  // caption, action (see npcs.txt)
};

struct TaskStep {
  enum Kind { Talk, Answer, Kill, Fetch, Buy, Use, See, Grow };
  static constexpr int Any = -1;  // any monster or map; for an NPC or a book: the one of the character's class

  std::string text;
  Kind kind = Talk;
  int who = 0;  // id of the NPC or of the monster
  int item = 0, count = 0, map = 0;
  std::vector<std::string> answers = {};  // `item` is the index of the right one

  bool isWithSomebody() const { return kind == Talk || kind == Answer || kind == Buy; }
};

struct TaskKind {
  int giver, map, exp, rewardItem, rewardCount;
  std::string name, about;
  std::vector<TaskStep> steps;
};

struct Frame {
  int icon = 0, dx = 0, dy = 0;
};

struct PartKind {
  int type = 3;
  std::vector<Frame> frames;
};

struct Spot {
  int what = 0, x = 0, y = 0;  // what: a monster's or NPC's id; x, y: pixels, y is the top of the ground
  bool beast = false;
};

struct Door {
  int to = 0, minX = 0, minY = 0, maxX = 0, maxY = 0;
  int arriveX = 0, arriveY = 0;  // where a character arrives, beside the door
};

struct MapKind {
  std::string name;
  int tileset = 1, background = 0, width = 0, height = 0;
  std::string tiles;  // one byte for each, row by row
  int startX = 0, startY = 0;
  std::vector<Door> doors;  // in the order the client's route table expects
  std::vector<Spot> mobs, npcs;

  int tile(int column, int row) const;
  int groundBelow(int x, int y) const;  // y of the first ground at or under a point; the point's y when there is none
  int mainGround(int x) const;          // y of the lowest ground to stand on
  const Door* doorTo(int map) const;
};

bool isGround(int tileset, int tile);

struct Content {
  std::vector<ItemKind> items;
  std::vector<std::string> options;  // texts, "#" stands for the value
  std::vector<std::string> classes;  // "" for a class that nobody can enter
  std::vector<SkillKind> skills;
  std::vector<StateKind> states;
  std::vector<MobKind> mobs;
  std::vector<NpcKind> npcs;
  std::vector<TaskKind> tasks;
  std::vector<PartKind> parts;
  std::vector<std::vector<Frame>> effects;
  std::map<int, MapKind> maps;
  std::map<int, std::vector<int>> shops;  // shop type, items

  static Content load(const std::string& folder);
  const ItemKind& item(int id) const { return items.at(std::size_t(id)); }
  const SkillKind& skill(int id) const { return skills.at(std::size_t(id)); }
  bool canEnter(int classId) const {
    const auto place = std::size_t(classId);
    return place < classes.size() && !classes[place].empty();
  }
};

MapKind readMap(const std::string& path, const std::map<int, std::map<char, int>>& legends);  // defined in map_file.cpp

}  // namespace practice
