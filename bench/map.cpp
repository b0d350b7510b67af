// What a large map costs: a frame of it, and entering it.
#include <benchmark/benchmark.h>

#include <thread>

#include "app/GameCanvas.h"
#include "app/Main.h"
#include "controller/Controller.h"
#include "game/screen/GameScr.h"
#include "game/screen/camera.h"
#include "map/TileMap.h"
#include "map/painting.h"
#include "map/tile_images.h"
#include "net/Message.h"
#include "platform/mGraphics.h"
#include "platform/myWriter.h"
#include "port/fake/machine.h"
#include "world/Char.h"

namespace {
constexpr int columns = 200, rows = 60;

int tile(int i) {
  const int row = i / columns;
  return row < 20 ? 0 : row == 20 ? 3 : row < 24 ? 19 : 20 + i % 4;
}

struct Game {
  FakeMachine machine;
  Main program;
  Game() {
    program.start();
    machine.run(program, 0.3);
  }
  ~Game() { program.stop(); }

  void receive(int command, const myWriter& body) {
    Controller::Get(0)->onMessage(make<Message>(command, body.toByteArray()));
  }
  void enter() {
    myWriter entry, tiles;
    for (int v : {2, 1, 0, 0}) entry.writeByte(v);
    entry.writeUTF("Rừng");
    for (int v : {0, 9, 0, 4, 0, 0, 0, 0, 0, 0}) entry.writeByte(v);  // zone, place, five empty lists
    entry.writeUTF("Rừng");
    entry.writeByte(0);
    for (int v : {-109, columns, rows}) tiles.writeByte(v);
    for (int i = 0; i < columns * rows; i++) tiles.writeByte(tile(i));
    receive(-18, entry);
    receive(-28, tiles);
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

// From the message to the first frame that shows all of it; the pictures of the tiles are read from the disk.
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

BENCHMARK(FirstMapEntry)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();  // before the others load tiles
BENCHMARK(NextMapEntry)->Unit(benchmark::kMillisecond);
BENCHMARK(MapFrame1280x720)->Unit(benchmark::kMillisecond);
BENCHMARK(WholeGameFrame1280x720)->Unit(benchmark::kMillisecond);
}  // namespace
