#pragma once
// What a map sounds like, and its weather, by map id. Only the TAB on screen is heard.
namespace TileMap {
void playMapMusic(bool force);
void setThemeMapId(int mapId);  // that map's music goes on when it is shown again, unless it is forced

void updateAmbience();  // one tick
void startWeather();
void rebuildWaterPositions();
}  // namespace TileMap
