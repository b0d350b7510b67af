// Reads a map drawn with letters: a head of "word values" lines, an empty line, then the rows.
#include <algorithm>
#include <cstdint>
#include <map>
#include <sstream>
#include <stdexcept>

#include "content.h"
#include "table.h"

namespace practice {
namespace {

constexpr int tileSize = 24;

struct Drawing {
  std::vector<std::string> rows;
  int width = 0;

  char at(int column, int row) const {  // outside the map, the tile at the nearest edge counts
    column = std::clamp(column, 0, width - 1);
    row = std::clamp(row, 0, int(rows.size()) - 1);
    return rows[std::size_t(row)][std::size_t(column)];
  }
  bool earth(int column, int row) const { return at(column, row) == '#'; }
  bool water(int column, int row) const { return at(column, row) == '~'; }
};

// The tiles for solid ground. A step up needs a wall at its side; otherwise characters would walk into the earth.
struct Ground {
  int top, flowers, stone, topLeft, topRight, left, right, fill, ore, pillar, bed;
};

const Ground& groundOf(int tileset) {
  static const Ground meadow{3, 5, 6, 37, 36, 38, 39, 22, 21, 61, 120};
  static const Ground cave{1, 2, 3, 6, 7, 15, 16, 12, 10, 51, 1};
  return tileset == 3 ? cave : meadow;
}

int earthTile(const Drawing& d, int column, int row, int tileset) {
  const Ground& g = groundOf(tileset);
  const bool open = !d.earth(column, row - 1);
  const bool left = d.earth(column - 1, row), right = d.earth(column + 1, row);
  // A few tiles get flowers, a stone or ore. The position decides which, so the map always looks the same.
  const unsigned mix = (column * 73856093u ^ row * 19349663u) / 64 % 19;
  if (d.water(column, row - 1)) return g.bed;
  if (open && !left && !right) return g.pillar;
  if (open && !left) return g.topLeft;
  if (open && !right) return g.topRight;
  if (open) return mix == 3 ? g.flowers : mix == 7 ? g.stone : g.top;
  if (!left) return g.left;
  if (!right) return g.right;
  return mix == 5 ? g.ore : g.fill;
}

int platformTile(const Drawing& d, int column, int row) {
  if (d.at(column - 1, row) != '=') return 73;
  return d.at(column + 1, row) != '=' ? 74 : 54;
}

}  // namespace

bool isGround(int tileset, int tile) {
  static const std::map<int, std::vector<int>> ground = {
      {1, {1, 2, 3, 4, 5, 6, 7, 36, 37, 54, 61, 73, 74, 91, 92, 93, 94, 120}},
      {3, {1, 2, 3, 4, 5, 6, 7, 17, 51}},
  };
  const std::vector<int>& tiles = ground.at(tileset);
  return std::find(tiles.begin(), tiles.end(), tile) != tiles.end();
}

int MapKind::tile(int column, int row) const {
  if (column < 0 || row < 0 || column >= width || row >= height) return 0;
  return std::uint8_t(tiles[std::size_t(row * width + column)]);
}

int MapKind::groundBelow(int x, int y) const {
  for (int row = std::max(y, 0) / tileSize; row < height; row++) {
    if (isGround(tileset, tile(x / tileSize, row))) return row * tileSize;
  }
  return y;
}

int MapKind::mainGround(int x) const {
  int row = height - 1;  // only surface tiles count as ground, so this finds the lowest surface
  while (row > 0 && !isGround(tileset, tile(x / tileSize, row))) row--;
  return row * tileSize;
}

const Door* MapKind::doorTo(int map) const {
  for (const Door& door : doors) {
    if (door.to == map) return &door;
  }
  return nullptr;
}

namespace {

// Reads a place: "30" is column 30 on the main ground, "30@12" the first ground from row 12 downwards.
Spot spotOf(const MapKind& map, int what, const std::string& text) {
  const std::vector<std::string> parts = splitText(text, '@');
  const int x = wholeNumber(parts.at(0)) * tileSize + tileSize / 2;
  if (parts.size() > 1) return {what, x, map.groundBelow(x, wholeNumber(parts[1]) * tileSize)};
  return {what, x, map.mainGround(x)};
}

// Makes a door at the left or right edge of the map ("left", "right") or at a column inside it.
Door doorOf(const MapKind& map, int to, const std::string& place) {
  const int pixels = map.width * tileSize;
  const bool left = place.rfind("left", 0) == 0, right = place.rfind("right", 0) == 0;
  const std::size_t at = place.find('@');
  const std::string row = at == std::string::npos ? "" : place.substr(at);
  const Spot edge = spotOf(map, 0, (left ? "0" : right ? std::to_string(map.width - 1) : place.substr(0, at)) + row);
  const int minX = left ? 0 : right ? pixels - 30 : edge.x - 14, maxX = left ? 30 : right ? pixels : edge.x + 14;
  const int beside = right ? minX - 40 : maxX + 40;
  return {to, minX, edge.y - 60, maxX, edge.y + 1, beside, map.groundBelow(beside, edge.y - 3 * tileSize)};
}

}  // namespace

MapKind readMap(const std::string& path, const std::map<int, std::map<char, int>>& legends) {
  std::istringstream lines(readFile(path));
  std::vector<std::vector<std::string>> head;
  std::string line;
  MapKind map;
  while (std::getline(lines, line) && !line.empty()) {
    if (line[0] == '#') continue;
    head.push_back(splitText(line, ' '));
    if (head.back()[0] == "name") map.name = line.substr(5);
    if (head.back()[0] == "tileset") map.tileset = wholeNumber(head.back().at(1));
    if (head.back()[0] == "background") map.background = wholeNumber(head.back().at(1));
  }

  Drawing drawing;
  while (std::getline(lines, line) && !line.empty()) drawing.rows.push_back(line);
  if (drawing.rows.empty()) throw std::runtime_error(path + ": no rows");
  const std::map<char, int>& legend = legends.at(map.tileset);
  drawing.width = map.width = int(drawing.rows[0].size());
  map.height = int(drawing.rows.size());
  for (int row = 0; row < map.height; row++) {
    if (int(drawing.rows[std::size_t(row)].size()) != map.width) {
      throw std::runtime_error(path + ": row " + std::to_string(row) + " is not as long as the first");
    }
    for (int column = 0; column < map.width; column++) {
      const char letter = drawing.at(column, row);
      const int tile = letter == '.'   ? 0
                       : letter == '#' ? earthTile(drawing, column, row, map.tileset)
                       : letter == '=' ? platformTile(drawing, column, row)
                                       : legend.at(letter);
      map.tiles.push_back(char(tile));
    }
  }

  for (const std::vector<std::string>& words : head) {
    const std::string& what = words[0];
    if (what == "start") {
      const Spot spot = spotOf(map, 0, words.at(1));
      map.startX = spot.x, map.startY = spot.y;
    }
    if (what == "door") map.doors.push_back(doorOf(map, wholeNumber(words.at(1)), words.at(2)));
    if (what != "mob" && what != "beast" && what != "npc") continue;
    for (std::size_t i = 2; i < words.size(); i++) {
      Spot spot = spotOf(map, wholeNumber(words[1]), words[i]);
      spot.beast = what == "beast";
      (what == "npc" ? map.npcs : map.mobs).push_back(spot);
    }
  }
  return map;
}

}  // namespace practice
