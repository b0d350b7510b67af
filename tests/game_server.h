/*
 * Builds message bodies as functions that write into a myWriter, so a test can keep a reply and
 * send it later or more than once. The functions hold copies of their arguments and stay valid
 * when the variables of the test are gone. The practice data is loaded once and shared; default
 * versions and package bodies both come from it, so they match. Fields have no names or
 * separators: their order and width are the format, and a change to one shifts all that follow.
 */
#pragma once
// For tests that play the server: the bodies of the messages from the login to the first map. The game data is that of
// the practice server.
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "../server/content.h"
#include "../server/data_packages.h"
#include "base/base.h"
#include "platform/myWriter.h"
#include "requests/commands.h"

namespace game_server {
using WriteBody = std::function<void(myWriter&)>;

inline Bytes bytes(const std::string& s) { return Bytes(s.begin(), s.end()); }
inline const practice::Content& content() {
  // The path is relative, so the tests must be started in the directory that contains server/data.
  static const auto all = practice::Content::load("server/data");
  return all;
}
inline const practice::DataPackages& packages() {
  static const auto all = practice::DataPackages::of(content());
  return all;
}

inline void writeShorts(myWriter& w, int count, int value) {
  for (int i = 0; i < count; i++) w.writeShort(value);
}

// The first byte of a package is its version, so the default values are the versions of the real
// packages. The order of the fields matters, because tests fill them by position, as in
// versions({3, 4, 5, 6}).
struct Versions {
  int data = packages().data[0], map = packages().map[0], skill = packages().skill[0], item = packages().item[0];
};
inline WriteBody versions(const Versions& v = {}) {
  return [=](myWriter& w) {
    for (int b : {v.data, v.map, v.skill, v.item, 0, 0, 0, 0}) w.writeByte(b);
  };
}
// The same order as the fields of Versions. Tests that number the packages in a loop depend on it.
constexpr Cmd packageKinds[] = {Cmd::GameData, Cmd::MapData, Cmd::SkillData, Cmd::ItemData};
// The body of a message with a package of game data. Its first byte is the version; 1000 keeps the real one.
inline WriteBody package(Cmd kind, int version = 1000) {
  return [=](myWriter& w) {
    const auto& p = packages();
    auto body = bytes(kind == Cmd::GameData    ? p.data
                      : kind == Cmd::MapData   ? p.map
                      : kind == Cmd::SkillData ? p.skill
                                               : p.item);
    // The value 1000 can't be a real version, because it doesn't fit into a byte.
    if (version != 1000) body[0] = std::int8_t(version);
    w.writeBytes(body);
  };
}
inline WriteBody characters(const std::vector<std::string>& names, int part = -1) {
  return [=](myWriter& w) {
    w.writeByte(std::int64_t(names.size()));
    for (auto& name : names) {
      w.writeByte(1);
      w.writeUTF(name);
      w.writeUTF("Học trò");
      w.writeByte(7);
      // With the default of -1 a character gets the parts 2, -1, -1, -1. Another value, such as 5,
      // is used for all four.
      w.writeShort(part == -1 ? 2 : part);
      writeShorts(w, 3, part);
    }
  };
}

struct BagItem {
  int kind, count;
};
// The body of Cmd::OwnCharacter and Cmd::CloneCharacter.
inline WriteBody ownCharacter(const std::vector<BagItem>& bag = {}) {
  return [=](myWriter& w) {
    w.writeInt(77);
    w.writeUTF("");
    w.writeByte(0);
    w.writeByte(1), w.writeShort(2), w.writeByte(4);
    w.writeUTF("Naruto1");
    w.writeByte(0), w.writeByte(0);
    for (int v : {120, 100, 60, 50}) w.writeInt(v);
    w.writeLong(500), w.writeLong(0);
    w.writeShort(0), w.writeShort(0);
    w.writeByte(0);
    w.writeShort(3), w.writeShort(5), w.writeShort(5), w.writeInt(5), w.writeInt(5);
    w.writeShort(1);
    w.writeByte(1), w.writeShort(practice::skillId(0, 1));
    for (int v : {10, 20, 30}) w.writeInt(v);
    w.writeByte(30);
    for (int i = 0; i < 30; i++) {
      if (i >= int(bag.size())) {
        // An empty slot consists of the -1 alone, without flags and count. All 30 slots are
        // written, and entries of the bag beyond them are left out.
        w.writeShort(-1);
        continue;
      }
      w.writeShort(bag[std::size_t(i)].kind);
      w.writeBoolean(false), w.writeBoolean(false);
      w.writeShort(bag[std::size_t(i)].count);
    }
    w.writeShort(100), w.writeByte(2), w.writeByte(1);  // a weapon of upgrade 2
    writeShorts(w, 15, -1);
    w.writeBoolean(true), w.writeBoolean(false);
    writeShorts(w, 4 + 10 + 16 + 1, -1);
  };
}

// A map. entry() is the body of Cmd::MapEntry, allTiles() that of Cmd::MapTemplate.
struct Map {
  static constexpr int ground = 3, earth = 22, sky = 0;  // tiles
  int id = 2, tileset = 1, background = 0, zone = 0;
  int columns = 40, rows = 30;
  std::vector<int> tiles;  // empty: the upper half is sky, the lower half ground and earth
  int x = 200, y = 360;
  std::vector<std::pair<int, int>> standableCells = {};
  std::vector<std::array<int, 4>> doors = {};

  // The tile with index i, counted row by row. In the default map of 40 columns and 30 rows, index
  // 599 is in row 14 and is sky, 600 begins the row of ground, and 640 begins the earth.
  int tile(int i) const {
    const int row = i / columns;
    return !tiles.empty() ? tiles[std::size_t(i)] : row < rows / 2 ? sky : row == rows / 2 ? ground : earth;
  }
  WriteBody entry() const {
    // The map is copied into the function, because entry() is often called on a temporary object.
    return [map = *this](myWriter& w) {
      const auto name = text("Map ", map.id);
      for (int v : {map.id, map.tileset, map.background, 0}) w.writeByte(v);
      w.writeUTF(name);
      w.writeByte(map.zone);
      w.writeShort(map.x), w.writeShort(map.y);
      w.writeByte(std::int64_t(map.doors.size()));
      for (auto& door : map.doors)
        for (int edge : door) w.writeShort(edge);
      // Four lists with no entries; each is just its count of 0.
      for (int lists = 0; lists < 4; lists++) w.writeByte(0);
      w.writeUTF(name);
      w.writeByte(std::int64_t(map.standableCells.size()));
      for (auto [column, row] : map.standableCells) w.writeByte(column), w.writeByte(row);
    };
  }
  WriteBody allTiles() const {
    return [map = *this](myWriter& w) {
      w.writeByte(map.columns), w.writeByte(map.rows);
      for (int i = 0; i < map.columns * map.rows; i++) w.writeByte(map.tile(i));
    };
  }
};

// The body without its last `missing` bytes.
inline WriteBody shortened(const WriteBody& whole, int missing) {
  // Writes the whole body into a writer of its own first, because the length is known only then.
  // The number of missing bytes must not be larger than that length.
  return [=](myWriter& w) {
    myWriter all;
    whole(all);
    const auto bytes = all.toByteArray();
    w.writeBytes(Bytes(bytes.begin(), bytes.end() - missing));
  };
}
}  // namespace game_server
