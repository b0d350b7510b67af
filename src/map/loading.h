#pragma once
// Opens a new map for the current account, when the functions in tiles/TileMap.h have loaded its tiles.
namespace TileMap {
void loadMap(int tileset);  // sets what each tile is, and loads the pictures
void finishMapLoad();       // ends the map change and the loading screen, unless tiles are missing
}  // namespace TileMap
