#pragma once
// What a map sounds like, and its weather, by map id. Only the TAB on screen is heard.
namespace TileMap {
void playMapMusic(bool force);  // not forced: goes on while the map is the one that getThemeMapId names
int getThemeMapId();
void setThemeMapId(int mapId);

void updateAmbience();  // one tick
void startWeather();
void rebuildWaterPositions();
}  // namespace TileMap
