/*
 * Completes the entry into a map whose grid is already there: derives its size, tile flags,
 * pictures and water positions, then ends the loading state.
 */
#include "map/loading.h"

#include "base/guard.h"
#include "map/ambience.h"
#include "map/map_image.h"
#include "map/tile_images.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"

namespace TileMap {
void loadMap(int tileset) {
  setPixelWidth(getColumns() * tileSize);
  setPixelHeight(getRows() * tileSize);
  guard("map tiles", [&] { setTileKinds(tileset); });
  guard("tile pictures", loadTileImages);
  guard("map picture", refreshMapImage);
  // Reads the flags that setTileKinds() sets, so it comes after it.
  guard("water", rebuildWaterPositions);
}

void finishMapLoad() {
  const int tiles = getColumns() * getRows();
  // With an empty or too small grid, the loading flags stay as they are.
  if (tiles <= 0 || getTiles().size() < tiles || getTileBitsArray().size() < tiles) return;
  GameCanvas::setLoading(false);
  Char::setMapChangeRequested(false);
  Char::setMapLoading(false);
}
}  // namespace TileMap
