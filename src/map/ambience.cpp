#include "map/ambience.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <initializer_list>
#include <utility>
#include <vector>

#include "app/GameCanvas.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "map/tiles.h"
#include "platform/Res.h"
#include "platform/Sound.h"
#include "tabs/moments.h"
#include "world/AnimateEffect.h"
#include "world/Char.h"

namespace {
using namespace TileMap;
struct State {
  int themeMapId = -1;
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
  int sound, theme;  // the theme of those without one of their own
};
constexpr Ambient ambients[] = {{woods, 15, 8}, {snowyHeights, 12, 6}, {coast, 13, 5}, {caves, 14, 9}};
constexpr float ambientVolume = 0.4f;
constexpr int ambientTicks = 700;

constexpr int waterSound = 17;
constexpr float waterStep = 0.01f, waterLoudest = 0.1f;
float waterVolume = 0;
bool isFadingOut = false;  // always to the end, before it may come back

bool isIn(const Maps& maps) { return std::ranges::count(maps, getMapId()) > 0; }

int themeHere() {
  for (auto& theme : themes)
    if (theme.mapId == getMapId()) return theme.sound;
  for (auto& row : ambients)
    if (isIn(row.maps)) return row.theme;
  return -1;
}

void playAmbient() {
  if (GameCanvas::gameTick % ambientTicks != 0 || GameCanvas::isReduced()) return;
  for (auto& row : ambients)
    if (isIn(row.maps)) return Sound::playSound(row.sound, ambientVolume);
}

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

void fadeIn() {
  waterVolume = std::min(waterVolume + waterStep, waterLoudest);
  if (!Sound::isMusicPlaying()) Sound::playMusic(waterSound, waterVolume);
  Sound::setMusicVolume(waterVolume);
}

void fadeOut() {
  const float volume = Sound::getMusicVolume() - waterStep;
  isFadingOut = Sound::isMusicPlaying() && volume > 0;
  if (isFadingOut) return Sound::setMusicVolume(volume);
  Sound::stopMusic();
  waterVolume = 0;
}

const At rows[] = {{Moment::TabShown, "map music", [] { playMapMusic(true); }}};
}  // namespace

namespace TileMap {
void setThemeMapId(int mapId) { tab<State>().themeMapId = mapId; }

void playMapMusic(bool force) {
  if (!ClientManager::isOnScreen()) return;
  const bool isGoingOn = std::exchange(tab<State>().themeMapId, -1) == getMapId();
  if (isGoingOn && !force) return;
  Sound::stopAll();
  if (const int theme = themeHere(); theme >= 0) Sound::playSound(theme, themeVolume);
}

void updateAmbience() {
  playAmbient();
  if (isNearWater() && !isFadingOut) fadeIn();
  else fadeOut();
}

void startWeather() {
  if (GameCanvas::isReduced()) return;
  if (isIn(woods)) Effect2::getWeatherEffects().addElement(make<AnimateEffect>(AnimateEffect::KIND_LEAVES, 10));
  if (isIn(snowyHeights))
    Effect2::getWeatherEffects().addElement(make<AnimateEffect>(AnimateEffect::KIND_SNOW, Res::random(150, 200)));
}

void rebuildWaterPositions() {
  auto& falls = tab<State>().falls;
  falls.clear();
  for (int column = 0; column < getColumns(); column++)
    for (int row = 0; row < getRows(); row++)
      if ((tileBitsAtTile(column, row) & (TILE_FALL | TILE_FRONT)) == TILE_FALL)
        falls.emplace_back(column * tileSize, row * tileSize);
}
}  // namespace TileMap
