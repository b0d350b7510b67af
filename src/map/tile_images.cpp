/*
 * Keeps the loads of tile pictures, grouped by folder, and requests those that a map needs.
 * loadTileImages() asks for the tiles around the character first, then for the rest of the map,
 * and starts checkImages(), which waits for the results and logs missing files. Painting code
 * calls get() at any time and receives an empty reference until a picture is there.
 */
#include "map/tile_images.h"

#include <algorithm>
#include <map>
#include <set>

#include "base/text.h"
#include "platform/ImageLoader.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"

namespace {
using namespace TileMap;
constexpr int sightMargin = 2;  // tiles around the window
constexpr int imagesOfTileset[] = {120, 141, 143, 103, 130, 130};
constexpr int loadsAtOnce = 2;
constexpr int checkLimitMs = 10000;

TileImages& find(const char* kind, int tileset, int firstNumber) {
  // The key holds the zoom level, kind and tileset, such as "res/x2/t/tile4/". Entries of a
  // std::map don't move when others are added, so routines may keep the returned reference while
  // they wait.
  static std::map<std::string, TileImages> all;
  auto folder = text("res/x", mGraphics::zoomLevel, "/t/", kind, tileset, "/");
  if (auto it = all.find(folder); it != all.end()) return it->second;
  return all.emplace(folder, TileImages(folder, firstNumber)).first->second;
}

void loadTilesInSight(TileImages& images) {
  const auto own = Char::peekOwnChar();
  const int x = own ? own->x : getPixelWidth() / 2, y = own ? own->y : getPixelHeight() / 2;
  const int w = GameCanvas::halfWidth, h = GameCanvas::halfHeight;
  // With tiles of 24 pixels, x = 1200 and w = 160, the columns run from 43 - 2 = 41 to 56 + 2 =
  // 58, cut off at the edges of the map.
  const int right = std::min(getColumns() - 1, (x + w) / tileSize + sightMargin);
  const int bottom = std::min(getRows() - 1, (y + h) / tileSize + sightMargin);
  for (int row = std::max(0, (y - h) / tileSize - sightMargin); row <= bottom; row++)
    for (int column = std::max(0, (x - w) / tileSize - sightMargin); column <= right; column++)
      images.load(tileAt(column, row) - 1, 1);
}

// Logs each missing picture once, for those who draw the tiles.
void reportMissing(const std::string& path) {
  static std::set<std::string> reported;
  if (reported.insert(path).second) logWarning(text("[MAP TILE MISSING] ", path));
}

Routine checkImages(int tileset) {
  // Copied before the first wait, so the check stays with this map even if the account changes to
  // another.
  const auto used = usedTiles();
  auto& images = tileImages(tileset);
  for (int i = 0; i < tileImageCount; i++) {
    if (!used[std::size_t(i)]) continue;
    if (!images.isDone(i)) co_await until([&] { return images.isDone(i); }, checkLimitMs);
    // Asked again because the wait may have ended at its time limit. A picture that is merely slow
    // isn't reported.
    if (images.isDone(i) && !images.get(i)) reportMissing(images.path(i));
  }
}
}  // namespace

namespace TileMap {
std::string TileImages::path(int index) const { return text(folder_, index + firstNumber_); }

void TileImages::load(int index, int priority) {
  if (index < 0 || index >= tileImageCount) return;
  auto& load = loads_[std::size_t(index)];
  // Only the first request counts: a later call with another priority changes nothing.
  if (!load) load = ImageLoader::load(path(index), priority);
}

const ImageLoad* TileImages::find(int index) const {
  return index >= 0 && index < tileImageCount ? loads_[std::size_t(index)].shared().get() : nullptr;
}

bool TileImages::isDone(int index) const {
  // A picture that was never requested isn't done, so call load() before waiting for it.
  const auto* load = find(index);
  return load && load->isDone;
}

const Ref<Image>& TileImages::get(int index) const {
  static const Ref<Image> none;
  const auto* load = find(index);
  return load ? load->image : none;
}

// The file names begin with number 0 at zoom 1, and with number 1 at all other zoom levels.
TileImages& tileImages(int tileset) { return find("tile", tileset, mGraphics::zoomLevel == 1 ? 0 : 1); }
TileImages& minimapCells(int tileset) { return find("mini", tileset, 1); }

std::array<bool, tileImageCount> usedTiles() {
  std::array<bool, tileImageCount> used{};
  for (int id : getTiles())
    if (id >= 1 && id <= tileImageCount) used[std::size_t(id - 1)] = true;
  return used;
}

void loadTileImages() {
  auto& images = tileImages(getTileset());
  // Must come before the loop below, which would otherwise request the tiles in sight with the
  // lower priority.
  loadTilesInSight(images);
  const auto used = usedTiles();
  for (int i = 0; i < tileImageCount; i++)
    if (used[std::size_t(i)]) images.load(i, 0);
  start(checkImages(getTileset()));
}

// The pictures aren't kept: most are never needed, and together they take 7 MB at zoom 2.
Routine readTileImages() {
  int tileset = 0;
  for (int count : imagesOfTileset) {
    const auto& images = tileImages(++tileset);
    for (int i = 0; i < count; i++) {
      // Bypasses TileImages::load(), which would keep the picture in loads_.
      const auto load = ImageLoader::load(images.path(i), -1);
      // Waits at every second picture, so 1 and 2 are requested together. It also pauses during a
      // loading screen, but for at most a second each time.
      if (i % loadsAtOnce == 0) co_await until([&] { return load->isDone && !GameCanvas::isLoading(); }, 1000);
    }
  }
}
}  // namespace TileMap
