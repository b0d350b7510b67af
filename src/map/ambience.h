#pragma once
// The sounds and the weather of each map. Only the shown account is heard.
namespace TileMap {
void startWeather();
// Call it in every tick, also outside the game; does nothing for background accounts. isLoginForm: true on LoginScr,
// which has a tune.
void updateAmbience(bool isLoginForm);
void rebuildWaterPositions();
}  // namespace TileMap
