#pragma once
// What a map sounds like, and its weather, by map id. Only the TAB on screen is heard.
namespace TileMap {
void startWeather();
void updateAmbience();  // every tick of the TAB on screen, before its game, too
void rebuildWaterPositions();
}  // namespace TileMap
