// Benchmarks of the whole program: its start, and its frames with six accounts on the practice server: standing,
// walking, changing maps and hunting.
#include <benchmark/benchmark.h>

#include <fstream>
#include <thread>

#include "../server/practice_server.h"
#include "app/ClientBootstrap.h"
#include "app/Main.h"
#include "auto/Handle.h"
#include "base/text.h"
#include "login/GameMidlet.h"
#include "login/SelectCharScr.h"
#include "login/login_attempt.h"
#include "platform/RMS.h"
#include "port/fake/machine.h"
#include "requests/Service.h"
#include "screen/Screen.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"

namespace {
void FirstPicture(benchmark::State& state) {
  for (auto _ : state) {
    FakeMachine machine;
    Main program;
    program.start();
    machine.frame(program);
  }
}

struct Server {
  practice::PracticeServer server{{.port = 0}};
  std::jthread thread{[this] { server.run(); }};
  ~Server() { server.stop(); }
};

struct SixAccounts {
  Server server;
  FakeMachine machine;
  Main program;

  SixAccounts() {
    machine.host.arguments = {"--server", text("127.0.0.1:", server.server.port())};
    RMS::saveInt8("lastZoomlevel", 2);  // a usual zoom level; at level 1 no weather is painted
    program.start();
    machine.run(program, 0.5);
    for (int tab = 0; tab < ClientManager::tabCount; tab++) {
      ClientBootstrap::bootstrapTab(tab);
      ClientBootstrap::switchTab(tab);
      enter(text("Ninja", tab + 1));
    }
  }
  ~SixAccounts() { program.stop(); }

  void frame() {
    machine.frame(program);
    machine.painter.finish();  // draws what has changed
  }
  template <class F>
  void until(F isSo) {
    for (int i = 0; i < 30'000 && !isSo(); i++) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      machine.frame(program, 0.001);  // 1 ms of game time, too, because the server uses real time
    }
    if (!isSo()) throw std::runtime_error("an account did not get into the game");
  }
  void enter(const std::string& name) {
    startConnecting();
    sendLogin({name, "secret"});
    const auto slots = SelectCharScr::getInstance();
    until([&] { return !slots->names.empty(); });
    if (!slots->hasCharacters()) Service::GetCurrent()->createCharacter(name, 1, 0);
    until([&] { return slots->hasCharacters(); });
    Service::GetCurrent()->selectCharacter(slots->names[0]);
    GameCanvas::setLoading(true);
    until([&] { return as<GameScr::Screen>(GameCanvas::getCurrentScreen()) && !GameCanvas::isLoading(); });
  }
};

double memoryMiB() {
  std::ifstream in("/proc/self/statm");
  double all = 0, resident = 0;
  in >> all >> resident;
  return resident * 4096 / (1 << 20);
}

SixAccounts& sixAccounts() {
  static SixAccounts game;  // shared by the benchmarks, so that the accounts log in only once
  return game;
}

// For 60 frames a second, a frame may take at most 16.7 ms.
void FrameOfSixAccounts(benchmark::State& state) {
  auto& game = sixAccounts();
  for (auto _ : state) game.frame();
  state.counters["MiB"] = memoryMiB();
}

// A frame while the shown character walks to and fro, so that the whole picture changes.
void FrameOfAWalk(benchmark::State& state) {
  auto& game = sixAccounts();
  constexpr int framesPerDirection = 240;
  int frames = 0;
  const auto sendKey = [&](port::Event::Type type, int key) { game.program.event({.type = type, .key = key}); };
  sendKey(port::Event::Type::KeyDown, 'd');
  for (auto _ : state) {
    if (++frames % framesPerDirection == 0) {
      const bool isRight = frames / framesPerDirection % 2 == 0;
      sendKey(port::Event::Type::KeyUp, isRight ? 'a' : 'd');
      sendKey(port::Event::Type::KeyDown, isRight ? 'd' : 'a');
    }
    game.frame();
  }
  for (const int key : {'a', 'd'}) sendKey(port::Event::Type::KeyUp, key);
}

// Reports the longest frame while the shown account goes to another map and comes back.
void MapChange(benchmark::State& state) {
  using std::chrono::steady_clock;
  auto& game = sixAccounts();
  double longest = 0;
  for (auto _ : state)
    for (const int map : {3, 1}) {
      Service::GetCurrent()->chat(text("/map ", map));
      for (int framesAfter = 0; framesAfter < 60;) {
        const auto start = steady_clock::now();
        game.frame();
        longest = std::max(longest, std::chrono::duration<double, std::milli>(steady_clock::now() - start).count());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        framesAfter += TileMap::getMapId() == map && !GameCanvas::isLoading();
      }
    }
  state.counters["longest_ms"] = longest;
}

// A frame while the five background accounts hunt.
void FrameWithFiveHunters(benchmark::State& state) {
  constexpr int field = 3;
  auto& game = sixAccounts();
  for (int tab = 0; tab < ClientManager::tabCount - 1; tab++) {
    ClientManager::Inside inside(tab);
    Service::GetCurrent()->chat(text("/map ", field));
    game.until([] { return TileMap::getMapId() == field && !GameCanvas::isLoading(); });
    Handle::StartTanSat(-1, -1);
  }
  for (auto _ : state) game.frame();
}

BENCHMARK(FirstPicture)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(FrameOfSixAccounts)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameOfAWalk)->Unit(benchmark::kMillisecond);
BENCHMARK(MapChange)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(FrameWithFiveHunters)->Unit(benchmark::kMillisecond);
}  // namespace
