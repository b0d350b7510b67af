/*
 * Drives the program in Rig and a PracticeServer together, in one process and on one clock.
 * enter() takes the program from login to the village; the other functions then wait for game
 * states or send chat lines. Waiting goes through until(), which repeats tick(), so both sides
 * advance in step and a wait is bounded by ticks, not by real time.
 */
#pragma once
// For tests of the whole program on the practice server. The program and the server use the clock of the test, which
// moves only in tick(), until() and the functions of Rig.
#include "../server/practice_server.h"
#include "auto/Handle.h"
#include "base/random.h"
#include "login/CreateCharScr.h"
#include "login/SelectCharScr.h"
#include "login/login_attempt.h"
#include "login/servers.h"
#include "requests/Service.h"
#include "rig.h"
#include "screen/Screen.h"
#include "tiles/TileMap.h"

struct Practice : testing::Test {
  static constexpr int village = 1, field = 3;
  Rig rig;
  // The clock reads rig, so rig must stay declared first: it is then built before the server and
  // destroyed after it.
  practice::PracticeServer server{
      {.data = "server/data", .clock = [this] { return rig.machine.host.utc.load(); }, .seed = unsigned(randomBits())}};

  void tick() {
    rig.machine.settle();
    server.poll(0);
    rig.machine.settle();
    rig.machine.skip(33);
    rig.program.fixedTick();
  }
  template <class F>
  void until(const char* what, F condition, int seconds = 60, Caller caller = Caller::current()) {
    // A second counts as 30 ticks of 33 ms, so the default of 60 allows at most 1800 ticks. The
    // condition runs again after the loop, so it must bear repeated calls.
    for (int i = 0; i < seconds * 30 && !condition(); i++) tick();
    expectCameTrue(bool(condition()), caller, text("this never happened: ", what));
  }
  template <class F>
  void untilIn(int tab, const char* what, F condition, int seconds = 60, Caller caller = Caller::current()) {
    until(
        what, [&] { return rig.in(tab, condition); }, seconds, caller);
  }
  void say(int tab, const std::string& line) {
    rig.in(tab, [&] {
      if (!Handle::HandleChatCommand(line)) Service::GetCurrent()->chat(line);
    });
  }
  void untilItHunts(int tab, int map, const char* when, Caller caller = Caller::current()) {
    const auto experience = [] { return Char::ownChar()->totalExp; };
    // Read before the wait, so that experience from an earlier hunt does not count.
    const auto before = rig.in(tab, experience);
    const auto what = text("a hunt of account ", tab, " on map ", map, ", ", when);
    untilIn(
        tab, what.c_str(), [=] { return isIn(map) && experience() > before; }, 120, caller);
  }
  static bool isIn(int map) {
    return TileMap::getMapId() == map && !GameCanvas::isLoading() && !Char::isMapChangeRequested();
  }
  // Logs the current account in, makes a character with this name and enters the game.
  void enter(const std::string& name = "Naruto1") {
    Session_ME::GetCurrent()->close();
    GameMidlet::serverPorts[0] = server.port();
    servers::use(0);
    startConnecting();
    sendLogin({"player of " + name, "secret"});
    until("a new character", [] { return bool(as<CreateCharScr>(GameCanvas::getCurrentScreen())); });
    Service::GetCurrent()->createCharacter(name, 1, 2);
    until("the characters", [] { return bool(as<SelectCharScr>(GameCanvas::getCurrentScreen())); });
    SelectCharScr::getInstance()->selected = 0;
    SelectCharScr::getInstance()->selectCurrent();
    until("the village", [] {
      return as<GameScr::Screen>(GameCanvas::getCurrentScreen()) && !GameCanvas::isLoading() && Char::ownChar()->hp > 0;
    });
  }
};
