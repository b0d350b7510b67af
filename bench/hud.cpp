// Benchmarks of the HUD: painting the status bar, the info block and the touch controls, and one update of the info
// block.
#include <benchmark/benchmark.h>

#include "screen/hud/hud.h"
#include "screen/hud/hud_layout.h"
#include "screen/hud/hud_touch.h"
#include "screen/hud/info_block.h"
#include "screen/hud/status_bar.h"
#include "stage.h"
#include "world/Task.h"

namespace {
// One benchmark paints three parts of the HUD in each iteration and finishes the picture, the
// other only updates the info block. Both prepare a Stage before their loop, and the painting one
// also gives the own character a task and skills.
void FrameOfTheHud(benchmark::State& state) {
  Stage stage;
  stage.setZoom(2);
  stage.machine.host.size = {800, 600};
  GameScr::layoutButtons();
  GameScr::isSideMenuOpen = false;
  const auto own = stage.own();
  own->taskId = 5;
  own->task = make<Task>(5, 0, "Bài học đầu tiên", "", Array<std::string>{"Đánh bại bù nhìn"}, Array<int>{10}, 3);
  stage.learn(3);
  // The selected skill is added twice, so that the list has more than one entry.
  own->skills.addElement(own->selectedSkill);
  own->skills.addElement(own->selectedSkill);
  GameScr::placeMinimap();
  // The painting loop never updates the info block, so it is brought up to date once here.
  GameScr::updateInfoBlock();
  for (auto _ : state) {
    stage.machine.painter.begin(stage.machine.host.size);
    mGraphics g;
    GameScr::paintStatusBar(g);
    GameScr::paintInfoBlock(g);
    GameScr::paintTouchControls(g);
    benchmark::DoNotOptimize(stage.machine.painter.finish().first);
  }
}
BENCHMARK(FrameOfTheHud)->Unit(benchmark::kMicrosecond);

void TickOfTheHud(benchmark::State& state) {
  Stage stage;
  stage.own();
  for (auto _ : state) GameScr::updateInfoBlock();
}
BENCHMARK(TickOfTheHud)->Unit(benchmark::kMicrosecond);
}  // namespace
