#pragma once
// Paints the current account's map. First call paintTiles(), then paint the characters, then call paintFront() for the
// tiles in front of them. The camera's translation must be set.
class mGraphics;

namespace TileMap {
void paintTiles(mGraphics& g);
void paintFront(mGraphics& g);
}  // namespace TileMap
