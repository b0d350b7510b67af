/*
 * Picks sounds and weather by map id and lets the sound of falling water follow the character.
 * rebuildWaterPositions() collects the waterfall tiles of a map once, and updateAmbience()
 * compares them with the character and the camera in each tick of the shown account. Theme and
 * water are set anew every time, while an ambient sound starts only at certain ticks.
 */
#include "map/ambience.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <initializer_list>
#include <vector>

#include "base/random.h"
#include "platform/Sound.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "ui/mScreen.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/effects/AnimateEffect.h"

namespace {
using namespace TileMap;
struct State {
  std::vector<std::pair<int, int>> falls;  // top left corners of the tiles of falling water
};

struct Theme {
  int mapId, sound;
};
constexpr Theme themes[] = {{1, 10}, {10, 8}, {17, 3}, {22, 2}, {27, 9}, {32, 5}, {38, 4}, {43, 7}, {48, 6}, {72, 11}};
constexpr float themeVolume = 0.8f;

using Maps = std::initializer_list<int>;
constexpr Maps woods = {0,  1,  2,  3,  4,  16, 17, 18, 22, 24, 25, 26, 27, 33,
                        34, 38, 57, 58, 60, 68, 70, 71, 72, 73, 74, 75, 81};
constexpr Maps snowyHeights = {39, 40, 41, 42, 43, 44, 46, 47, 48, 56, 62, 63, 64, 65};
constexpr Maps coast = {29, 35}, caves = {50, 51, 52};
struct Ambient {
  Maps maps;
  int sound;
};
constexpr Ambient ambients[] = {{woods, 15}, {snowyHeights, 12}, {coast, 13}, {caves, 14}};
constexpr float ambientVolume = 0.4f;
constexpr int ambientTicks = 700;

constexpr float waterStep = 0.01f, waterLoudest = 0.1f;

constexpr int loginTune = 0;
constexpr float loginVolume = 0.5f;

bool isIn(const Maps& maps) { return std::ranges::count(maps, getMapId()) > 0; }

int themeHere() {
  for (auto& theme : themes)
    if (theme.mapId == getMapId()) return theme.sound;
  return Sound::none;
}

// At ticks 0, 700, 1400 and so on, plays the sound of the first list that holds this map; a map in
// no list gets none.
void playAmbient() {
  if (GameCanvas::gameTick % ambientTicks != 0 || GameCanvas::isReduced()) return;
  for (auto& row : ambients)
    if (isIn(row.maps)) return Sound::playSound(row.sound, ambientVolume);
}

// A tile counts if it is at most one screen size from the character and its top left corner lies
// within the view, edges included.
bool isNearWater() {
  const auto own = Char::ownChar();
  const int w = GameCanvas::width, h = GameCanvas::height;
  const int left = GameScr::getCameraX(), top = GameScr::getCameraY();
  return std::ranges::any_of(tab<State>().falls, [&](auto& fall) {
    const auto [x, y] = fall;
    return std::abs(own->x - x) <= w && std::abs(own->y - y) <= h && x >= left && x <= left + w && y >= top &&
           y <= top + h;
  });
}

void updateWater(bool isNear) {
  // One volume for all tabs, which works because updateAmbience() returns early for accounts that
  // are not shown.
  static float volume = 0;
  static bool isFadingOut = false;  // once begun, the fading goes on until there is silence
  // If water comes near again at 0.05, the volume still sinks to 0; the tick after that clears the
  // flag and starts again with 0.01.
  isFadingOut = volume > 0 && (isFadingOut || !isNear);
  volume = std::clamp(volume + (isNear && !isFadingOut ? waterStep : -waterStep), 0.0f, waterLoudest);
  Sound::setWater(volume);
}
}  // namespace

namespace TileMap {
// Chooses the theme and the sound of water anew in each tick, so that they are right after a map change, a login or
// when another account is shown.
void updateAmbience(bool isLoginForm) {
  if (!ClientManager::isOnScreen()) return;
  const auto screen = GameCanvas::getCurrentScreen();
  const bool isInGame = screen && screen->playsInBackground();
  if (isInGame) Sound::setTheme(themeHere(), themeVolume), playAmbient();
  else Sound::setTheme(isLoginForm ? loginTune : Sound::none, loginVolume);
  // Outside the game this passes false, so the water fades out instead of stopping at once.
  updateWater(isInGame && isNearWater());
}

void startWeather() {
  if (GameCanvas::isReduced()) return;
  if (isIn(woods)) Effect2::getWeatherEffects().addElement(make<AnimateEffect>(AnimateEffect::KIND_LEAVES, 10));
  if (isIn(snowyHeights))
    Effect2::getWeatherEffects().addElement(make<AnimateEffect>(AnimateEffect::KIND_SNOW, randomInt(150, 200)));
}

// Needs the flags from setTileKinds(). Tiles that also have TILE_FRONT are left out: 0x120 under
// the mask is not 0x20, while 0x60 gives 0x20 and counts.
void rebuildWaterPositions() {
  auto& falls = tab<State>().falls;
  falls.clear();
  for (int column = 0; column < getColumns(); column++)
    for (int row = 0; row < getRows(); row++)
      if ((tileBitsAtTile(column, row) & (TILE_FALL | TILE_FRONT)) == TILE_FALL)
        falls.emplace_back(column * tileSize, row * tileSize);
}
}  // namespace TileMap
