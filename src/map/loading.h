#pragma once
// Opens the map whose tiles the current account has just received (tiles/TileMap.h).
namespace TileMap {
void loadMap(int tileset);  // sets what each tile is, and loads the pictures
void finishMapLoad();       // ends the map change and the loading screen, unless tiles are missing
}  // namespace TileMap
