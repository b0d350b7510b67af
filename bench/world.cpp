// Benchmarks of a crowded map: 200 monsters, 60 players and 100 effects, all of them in view.
#include <benchmark/benchmark.h>

#include "stage.h"
#include "world/effects/ServerEffect.h"

namespace {
struct Crowd {
  Stage stage;

  Crowd() {
    stage.setZoom(2);
    GameCanvas::width = GameScr::viewWidth = 640;
    GameCanvas::height = GameScr::viewHeight = 360;
    stage.machine.host.size = {1280, 720};
    auto own = stage.own();
    own->name = "Ninja";
    for (int i = 0; i < 200; i++) stage.addMob(20 + i * 3, {.templateId = 1 + i % 6, .status = Mob::MOVING});
    for (int i = 0; i < 60; i++) stage.addChar(20 + i * 10, 10 + i)->name = text("Người chơi ", i);
    constexpr std::array effects{20, 21, 43, 48, 49, 53, 60, 77};
    for (int i = 0; i < 100; i++) ServerEffect::addAt(effects[std::size_t(i) % 8], 10 + i * 6, 60 + i % 5 * 20, 100000);
    for (int i = 0; i < 100; i++) {
      step(i);
      stage.paint();
      stage.machine.settle();  // waits until the pictures are loaded
    }
  }

  // Runs a tick and sends some of the players on their way, so that all of them keep walking.
  void step(int i) {
    int n = 0;
    for (auto& c : GameScr::getCharsInMap())
      if (++n % 10 == i % 10 && c->moveQueue.isEmpty()) c->queueMoveTo(20 + (c->x + 90) % 600, Stage::ground);
    stage.tick();
  }
};

void TickOfACrowdedMap(benchmark::State& state) {
  Crowd crowd;
  int i = 0;
  for (auto _ : state) crowd.step(i++);
}

void FrameOfACrowdedMap(benchmark::State& state) {
  Crowd crowd;
  for (auto _ : state) {
    crowd.stage.paint();
    benchmark::DoNotOptimize(crowd.stage.machine.painter.finish().first);
  }
}

BENCHMARK(TickOfACrowdedMap)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameOfACrowdedMap)->Unit(benchmark::kMillisecond);
}  // namespace
