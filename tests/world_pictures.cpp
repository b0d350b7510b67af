// Every picture that the world of the practice server needs must exist. A missing one would be noticed only by players
// who walk by.
#include <gtest/gtest.h>
#include <iterator>

#include <filesystem>
#include <fstream>
#include <set>
#include <string>

#include "../server/content.h"

namespace {

// Gathers the picture names that the world data refers to in one set, then reads each PNG from the
// x2 folder and fails for those that are missing or empty. Map tiles must also differ from
// t/blank.
const std::filesystem::path res = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "res";

// Returns "" for a file that can't be opened, just as for an empty one.
std::string picture(const std::string& name) {
  std::ifstream file(res / "x2" / (name + ".png"), std::ios::binary);
  return std::string(std::istreambuf_iterator<char>(file), {});
}

TEST(Pictures, EverythingInThePracticeWorldIsDrawn) {
  const practice::Content world = practice::Content::load("server/data");
  std::set<std::string> names;
  auto icon = [&](int id) { names.insert("Small" + std::to_string(id)); };

  for (auto& part : world.parts)
    for (auto& frame : part.frames) icon(frame.icon);
  for (auto& effect : world.effects)
    for (auto& frame : effect) icon(frame.icon);
  for (auto& item : world.items) icon(item.icon);
  for (auto& state : world.states) icon(state.icon);
  // Icons below 1000 are shifted: 12 becomes Small30012.
  for (auto& skill : world.skills) icon(skill.icon < 1000 ? 30000 + skill.icon : skill.icon);
  for (auto& mob : world.mobs)
    for (int frame = 0; frame < (mob.boss ? 1 : 4); ++frame)
      names.insert("mob/" + mob.picture + "_" + std::to_string(frame));

  const std::string nothing = picture("t/blank");
  for (auto& [id, map] : world.maps)
    for (const char tile : map.tiles) {
      // Where char is signed, tile 200 would otherwise become -56.
      const int number = static_cast<unsigned char>(tile);
      const std::string name = "t/tile" + std::to_string(map.tileset) + "/" + std::to_string(number);
      // A repeated tile is compared only once, so a failure names the first map that uses it.
      if (!number || !names.insert(name).second) continue;
      EXPECT_NE(picture(name), nothing) << name << " in map " << id;
    }

  // Without this, empty world data would pass, as the loops would compare nothing.
  EXPECT_GT(names.size(), 300u);
  for (auto& name : names) EXPECT_NE(picture(name), "") << name;
}

}  // namespace
