// Benchmarks of a large map: a frame of it, and entering it.
#include <benchmark/benchmark.h>

#include <thread>

#include "app/Main.h"
#include "game_server.h"
#include "map/painting.h"
#include "map/tile_images.h"
#include "panel/GameScr.h"
#include "platform/mGraphics.h"
#include "port/fake/machine.h"
#include "server_role.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/camera.h"
#include "world/characters/Char.h"

namespace {
game_server::Map largeMap() {
  game_server::Map map{.columns = 200, .rows = 60, .x = 9, .y = 4};
  for (int i = 0; i < map.columns * map.rows; i++) {
    const int row = i / map.columns;
    map.tiles.push_back(row < 20 ? map.sky : row == 20 ? map.ground : row < 24 ? 19 : 20 + i % 4);
  }
  return map;
}

struct Game {
  FakeMachine machine;
  Main program;
  Game() {
    program.start();
    machine.run(program, 0.3);
  }
  ~Game() { program.stop(); }

  void enter() {
    static const auto map = largeMap();
    tell(-18, map.entry());
    tell(-28, map.allTiles());
  }
  bool isComplete() const {
    const auto used = TileMap::usedTiles();
    for (int i = 0; i < TileMap::tileImageCount; i++)
      if (used[std::size_t(i)] && !TileMap::tileImages(1).isDone(i)) return false;
    return true;
  }
  void waitForTiles() {
    while (!isComplete()) {
      std::this_thread::yield();
      machine.run(program, 0.017);
    }
  }
};

void MapFrame1280x720(benchmark::State& state) {
  Game game;
  game.enter();
  game.waitForTiles();
  GameScr::setCameraX(1000), GameScr::setCameraY(300);
  GameScr::updateVisibleTiles();
  mGraphics g;
  for (auto _ : state) {
    game.machine.painter.begin({1280, 720});
    g.translate(-GameScr::getCameraX() - g.getTranslateX(), -GameScr::getCameraY() - g.getTranslateY());
    TileMap::paintTiles(g);
    TileMap::paintFront(g);
  }
}

void WholeGameFrame1280x720(benchmark::State& state) {
  Game game;
  game.enter();
  game.waitForTiles();
  for (auto _ : state) {
    game.machine.painter.begin({1280, 720});
    game.program.paint(game.machine.painter);
  }
}

// The time from the message about the map to the first frame that shows all of it. The pictures of the tiles are read
// from disk.
void FirstMapEntry(benchmark::State& state) {
  Game game;
  for (auto _ : state) {
    game.enter();
    game.waitForTiles();
  }
}

void NextMapEntry(benchmark::State& state) {
  Game game;
  game.enter();
  game.waitForTiles();
  for (auto _ : state) {
    game.enter();
    game.machine.run(game.program, 0.034);
  }
}

// FirstMapEntry must run first, because the other benchmarks load the tiles, too.
BENCHMARK(FirstMapEntry)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();
BENCHMARK(NextMapEntry)->Unit(benchmark::kMillisecond);
BENCHMARK(MapFrame1280x720)->Unit(benchmark::kMillisecond);
BENCHMARK(WholeGameFrame1280x720)->Unit(benchmark::kMillisecond);
}  // namespace
