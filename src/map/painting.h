#pragma once
// Draws the running TAB's map, with the camera's translation set: the tiles behind the actors, then those before them.
// Water moves with the canvas's ticks.
class mGraphics;

namespace TileMap {
void paintTiles(mGraphics& g);
void paintFront(mGraphics& g);
}  // namespace TileMap
