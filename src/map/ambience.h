#pragma once
// The sounds and the weather of each map. Only the shown account is heard.
namespace TileMap {
void startWeather();
void updateAmbience();  // every tick of the shown account, also before it is in the game
void rebuildWaterPositions();
}  // namespace TileMap
