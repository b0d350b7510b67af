// The world of the practice server: everything that its tables, data packages and maps refer to exists, apart from the
// maps behind two closed doors. Characters of every level up to 40 find monsters to fight.
#include <gtest/gtest.h>

#include <deque>
#include <set>

#include "../server/wire.h"
#include "game_server.h"

namespace {
using game_server::content;
using practice::Reader;

// The table begins with a 16-bit count, and `entry` must read exactly one record and return its
// id. A record read too short or too long shifts the ones after it, which the check for leftover
// bytes is there to notice. Equal ids fall together in the set.
std::set<int> idsIn(const std::string& table, const std::function<int(Reader&)>& entry) {
  Reader in(table);
  std::set<int> ids;
  for (int left = in.s16(); left > 0; --left) ids.insert(entry(in));
  EXPECT_EQ(in.left(), 0u);
  return ids;
}

// Fields whose values don't matter are read too, because each read moves the reader on to the next
// field. The order of the packages matters as well: the skill ids of the first are compared with
// the second, and the parts of the second are looked up for the third and the fourth.
TEST(PracticeWorld, EveryPackageIsReadToItsLastByteAndNamesOnlyWhatExists) {
  const practice::DataPackages& packages = game_server::packages();
  Reader skill(packages.skill);
  std::set<int> skills;
  skill.s8();
  for (int left = skill.s8(); left > 0; --left) skill.text();
  for (int classes = skill.u8(); classes > 0; --classes) {
    skill.text();
    for (int left = skill.s8(); left > 0; --left) {
      skills.insert(skill.s8());
      // The comma operator runs these reads from left to right. As arguments of one call they
      // could run in a different order.
      skill.text(), skill.s8(), skill.s8(), skill.s16(), skill.text();
      for (int levels = skill.s8(); levels > 0; --levels) {
        skill.s16(), skill.s8(), skill.s8(), skill.s16(), skill.s32(), skill.s16(), skill.s16(), skill.s8();
        for (int options = skill.s8(); options > 0; --options) skill.s16(), skill.s8();
      }
    }
  }
  EXPECT_EQ(skill.left(), 0u);

  Reader data(packages.data);
  data.s8();
  std::vector<std::string> records;
  // Each record is a 32-bit length followed by that many bytes. Records 0 and 2 are passed over
  // unread.
  for (int i = 0; i < 5; ++i) records.push_back(data.bytes(data.s32()));
  const auto frames = [](Reader& in, int count) {
    for (; count > 0; --count) in.s16(), in.s8(), in.s8();
  };
  const std::set<int> effects = idsIn(records[1], [&](Reader& in) {
    const int id = in.s16();
    return frames(in, in.s8()), id;
  });
  int part = 0;
  // These records hold no id; a part is known by its position, so a counter supplies it. The first
  // byte selects the number of frames: 1 stands for 18 frames, which are 72 bytes.
  const std::set<int> parts = idsIn(records[3], [&](Reader& in) {
    static const int counts[] = {8, 18, 10, 2};
    return frames(in, counts[in.s8()]), part++;
  });
  const std::set<int> looks = idsIn(records[4], [&](Reader& in) {
    const int id = in.s16(), hit = in.s16();
    // The table stores the effect's id plus one: a 5 here requires effect 4.
    EXPECT_TRUE(effects.count(hit - 1)) << "the hit effect must exist, for skill " << id;
    in.s8();
    for (int sequence = 0; sequence < 2; ++sequence) {
      const int steps = in.s8();
      EXPECT_GE(steps, 3);
      in.bytes(steps * 25);
    }
    return id;
  });
  // Comparing whole sets finds both mistakes: a skill without a look and a look without a skill.
  EXPECT_EQ(looks, skills);
  for (int tasks = data.s8(); tasks > 0; --tasks) {
    for (int steps = data.s8(); steps > 0; --steps) {
      const int map = data.s8();  // -1: the map of the character's school
      EXPECT_TRUE(map == -1 || content().maps.count(map)) << "a task leads to map " << map << ", which doesn't exist";
      EXPECT_LT(data.s8(), static_cast<int>(content().npcs.size()));
    }
  }
  for (int left = data.u8(); left > 0; --left) data.s64();
  for (int table = 0; table < 10; ++table)
    for (int left = data.s8(); left > 0; --left) EXPECT_GE(data.s32(), 0);
  for (int left = data.s8(); left > 0; --left) data.s8(), data.s8(), data.text(), data.s16();
  EXPECT_EQ(data.left(), 0u);

  Reader item(packages.item);
  item.s8();
  for (int left = item.u8(); left > 0; --left) item.text(), item.s8();
  for (int left = item.s16(); left > 0; --left) {
    item.s8(), item.s8(), item.text(), item.text(), item.s8(), item.s16();
    const int worn = item.s16();
    EXPECT_TRUE(worn < 0 || parts.count(worn)) << "an item shows part " << worn << ", which doesn't exist";
    item.flag();
  }
  EXPECT_EQ(item.left(), 0u);

  Reader map(packages.map);
  map.s8();
  for (int left = map.u8(); left > 0; --left) map.text();
  for (int left = map.s8(); left > 0; --left) {
    const std::string name = map.text();
    for (int i = 0; i < 3; ++i) {
      const int look = map.s16();
      EXPECT_TRUE(look < 0 || parts.count(look)) << name << " shows part " << look << ", which doesn't exist";
    }
    EXPECT_EQ(map.s8(), 0);
  }
  for (int left = map.s16(); left > 0; --left) map.s8(), map.text(), map.s32(), map.s8(), map.s8();
  EXPECT_EQ(map.left(), 0u);
}

TEST(PracticeWorld, TablesNameOnlyWhatExists) {
  const practice::Content& c = content();
  const auto isItem = [&](int id) { return id >= 0 && id < static_cast<int>(c.items.size()); };
  for (const auto& [type, items] : c.shops) {
    for (const int id : items) EXPECT_TRUE(isItem(id)) << "the item must exist, in shop " << type;
  }
  for (const practice::MobKind& mob : c.mobs) {
    for (const auto& [item, percent] : mob.drops)
      EXPECT_TRUE(isItem(item)) << mob.name << " drops item " << item << ", which doesn't exist";
  }
  for (const practice::ItemKind& item : c.items) {
    for (const auto& [option, value] : item.options)
      EXPECT_LT(option, static_cast<int>(c.options.size())) << item.name << " has an option that doesn't exist";
  }
}

TEST(PracticeWorld, EveryDoorLeadsToAMapAndComesOutBesideTheWayBack) {
  // For each map, the maps that its doors lead to. The client plans its routes with a table in the same order, so the
  // doors must be in this order.
  const std::map<int, std::vector<int>> neighbours{
      {1, {2, 3}},        {2, {6, 1}},    {3, {1, 4}},    {4, {3, 5}},    {5, {7, 4}},    {6, {7, 2, 20, 21}},
      {7, {6, 5, 8}},     {8, {7, 9}},    {9, {8}},       {20, {6}},      {21, {22, 6}},  {22, {23, 21}},
      {23, {22, 69, 25}}, {25, {23, 26}}, {26, {27, 25}}, {69, {70, 23}}, {70, {69, 71}}, {71, {72, 70}},
      {27, {26, 28}},     {72, {71, 39}}, {134, {138}},   {138, {134}},   {162, {}},      {167, {}}};
  const std::set<int> closedMaps{28, 39};
  // A different number of maps ends the test here, before the lookups in the table below, which
  // throw for a map that it lacks.
  ASSERT_EQ(content().maps.size(), neighbours.size());
  for (const auto& [id, map] : content().maps) {
    EXPECT_EQ(map.tiles.size(), static_cast<std::size_t>(map.width * map.height)) << map.name;
    std::vector<int> order;
    for (const practice::Door& door : map.doors) {
      order.push_back(door.to);
      const std::string where = map.name + ", door to map " + std::to_string(door.to);
      // The arrival point of a door lies on the map that has the door: it is where characters
      // appear who come back through it. They stand on the ground there if the search downwards
      // from arriveY stops at once.
      EXPECT_EQ(map.groundBelow(door.arriveX, door.arriveY), door.arriveY)
          << where << ": characters must arrive on the ground";
      // Tiles are 24 pixels high. For arriveY = 240, row 10 is the ground and row 9, the tile
      // above it, must be free.
      EXPECT_FALSE(practice::isGround(map.tileset, map.tile(door.arriveX / 24, door.arriveY / 24 - 1)))
          << where << ": characters must not arrive inside the ground";
      for (const practice::Door& other : map.doors) {
        EXPECT_TRUE(door.arriveX < other.minX || door.arriveX > other.maxX)
            << where << ": characters must not arrive in a doorway";
      }
      // Closed maps must be tested first, because they aren't in the content and at() would throw
      // for them.
      EXPECT_TRUE(closedMaps.count(door.to) || content().maps.at(door.to).doorTo(id))
          << where << ": the map behind it must have a door back";
    }
    EXPECT_EQ(order, neighbours.at(id)) << map.name << ": the doors must be in the order of the client's table";
    for (const practice::Spot& spot : map.mobs) {  // monsters walk in a straight line, so the ground must be level
      const practice::MobKind& mob = content().mobs.at(static_cast<std::size_t>(spot.what));
      // Monsters with movement 4 or more are checked at their own position only.
      const int range = mob.movement >= 4 ? 0 : mob.range;
      // Steps of 5 pixels can't jump over a column of 24 pixels in the middle of the stretch. A
      // range of 0 checks a single point.
      for (int x = spot.x - range; x <= spot.x + range; x += 5) {
        // The tile at this height must be ground, and a search from one tile higher must end at
        // the same height. The second condition fails where the ground rises.
        const bool level =
            practice::isGround(map.tileset, map.tile(x / 24, spot.y / 24)) && map.groundBelow(x, spot.y - 24) == spot.y;
        EXPECT_TRUE(level) << map.name << ", column " << spot.x / 24 << ": the ground must be level at column "
                           << x / 24;
        if (!level) break;
      }
    }
  }
}

// A breadth-first search runs from each map through doors and the travel entries of NPC menus. A
// map enters the queue once, when `seen` first takes it, so doors that lead back and forth don't
// keep the search going.
TEST(PracticeWorld, EveryMapHasAWayToASmith) {
  constexpr int smith = 6;
  for (const auto& [start, map] : content().maps) {
    std::set<int> seen{start};
    bool isFound = false;
    for (std::deque<int> next{start}; !next.empty() && !isFound; next.pop_front()) {
      const auto& here = content().maps.at(next.front());
      const auto visit = [&](int to) {
        // Doors to closed maps are dropped here, as those maps have no entry to look up.
        if (content().maps.contains(to) && seen.insert(to).second) next.push_back(to);
      };
      for (const auto& door : here.doors) visit(door.to);
      for (const auto& npc : here.npcs) {
        isFound |= npc.what == smith;
        // For "travel 22", cutting off the 7 characters of "travel " leaves map 22.
        for (const auto& [caption, action] : content().npcs.at(std::size_t(npc.what)).menu)
          if (action.starts_with("travel ")) visit(std::stoi(action.substr(7)));
      }
    }
    EXPECT_TRUE(isFound) << map.name;
  }
}

TEST(PracticeWorld, EveryLevelFindsItsMonstersOnFoot) {
  std::set<int> reached{1};
  for (std::deque<int> open{1}; !open.empty(); open.pop_front())
    for (auto& door : content().maps.at(open.front()).doors)
      if (content().maps.count(door.to) && reached.insert(door.to).second) open.push_back(door.to);
  for (int level = 1; level <= 40; ++level) {
    const auto suits = [&](auto& spot) {
      const auto& kind = content().mobs.at(static_cast<std::size_t>(spot.what));
      // Level 10 is served by monsters of levels 4 to 16. Bosses and monsters that do no damage
      // don't count.
      return kind.damage > 0 && !kind.boss && std::abs(kind.level - level) <= 6;
    };
    EXPECT_TRUE(std::ranges::any_of(reached, [&](int map) {
      return std::ranges::any_of(content().maps.at(map).mobs, suits);
    })) << level;
  }
}
}  // namespace
