#pragma once
// The sounds and the weather of each map. Only the shown account is heard.
namespace TileMap {
void startWeather();
void updateAmbience();  // call it in every tick, also on login screens; does nothing for background accounts
void rebuildWaterPositions();
}  // namespace TileMap
