#pragma once
// Runs the whole program in a test, on a fake machine without a screen. The test taps and types like a player, sends
// messages like a server, and moves the clock. Here is a complete test. Save it as a new .cpp file in this folder; the
// build finds the file by itself, and "./check ZonePanel" runs the test:
//
//   #include "game/people/zone_list.h"
//   #include "rig.h"
//
//   TEST(ZonePanel, EnterRequestsTheSelectedZone) {
//     Rig rig;                                    // account 0 is connected and shows the start screen
//     auto& link = rig.play();                    // now it is in the game; link is the server's end of its connection
//     link.send(Cmd::ZoneList, [](myWriter& w) {  // a message: two zones, with the players and parties in each
//       for (int value : {2, 5, 1, 3, 0}) w.writeByte(value);
//     });
//     rig.until([] { return GameScr::getIsZonePanel(); });
//     rig.run(0.2);          // seconds of game time, which passes only in functions of rig
//     rig.key(port::Right);  // selects the second zone
//     rig.key(port::Enter);
//     EXPECT_EQ(link.next(Cmd::ChangeZone).reader().readByte(), 1);  // the client's next request with this command
//   }
//
// Positions are in logical pixels. Functions of the program work for the shown account; rig.in(2, [] { ... }) calls
// them for account 2. A test has only one Rig and runs in a process of its own. PELQ_LOG=1 prints the program's log.
//
// Other headers for tests:
//   buttons.h            reads the texts on the screen; presses buttons and menu entries by their captions
//   server_role.h        messages and requests in short form; peer.h has the connection itself
//   login_server.h       plays the server from the login on
//   maps.h, hunter.h     lets the client enter a map; automatic play there
//   practice.h           the program on the practice server, so that the test needn't play the server
//   stage.h              characters, monsters and effects without the rest of the program
//   practice_client.h    the practice server without the program
#include <gtest/gtest.h>

#include <array>
#include <optional>

#include "app/ClientBootstrap.h"
#include "app/Main.h"
#include "base/base.h"
#include "failures.h"
#include "login/GameMidlet.h"
#include "login/SelectServerScr.h"
#include "login/servers.h"
#include "login/start_screen.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "panel/GameScr.h"
#include "peer.h"
#include "platform/RMS.h"
#include "port/fake/machine.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/ScaleGUI.h"
#include "ui/area.h"
#include "world/characters/Char.h"

class Rig {
 public:
  FakeMachine machine;
  Peer peer;  // the server that all accounts connect to
  Main program;

  explicit Rig(std::vector<std::string> args = {}, int zoom = 2, port::Size window = {1280, 720}) {
    ScaleGUI::saveWindowSize(window.w, window.h);
    RMS::saveInt8("lastZoomlevel", zoom);
    args.insert(args.end(), {"--server", text("127.0.0.1:", peer.port())});
    machine.host.arguments = args;
    program.start();
    links_[0] = peer.accept();
    run(0.3);  // until the splash screen is over
  }
  ~Rig() {
    program.stop();
    Connection::waitForThreads(5000);  // these threads still use the machine
  }

  // ---- Time
  // Runs all ticks of this time. Paints all frames of the last 0.3 seconds; before that, only one every 0.3 seconds.
  void run(double seconds) {
    for (; seconds > 0.3; seconds -= 0.3) frame(0.3);
    for (; seconds > FakeMachine::frameSeconds / 2; seconds -= FakeMachine::frameSeconds) frame();
  }
  void tick(int count = 1) {
    while (count-- > 0) frame(0.033 + 1e-9);
  }
  void frame(double seconds = FakeMachine::frameSeconds) {
    machine.settle();
    machine.frame(program, seconds);
  }
  void pass(double seconds) {  // runs the ticks of this time and paints nothing
    for (int i = 0; i < seconds * 30; i++) {
      machine.settle();
      machine.skip(33);
      program.fixedTick();
    }
  }
  // Runs ticks until the condition is true. The test fails if that takes more than a minute of game time.
  template <class F>
  void until(F condition, Caller caller = Caller::current()) {
    for (int i = 0; i < 2000 && !condition(); i++) tick();
    expectCameTrue(bool(condition()), caller);
  }

  // ---- The player
  void tap(int x, int y) {
    press(x, y);
    release(x, y);
  }
  void tap(const Area& place) { tap(place.x + place.w / 2, place.y + place.h / 2); }
  void press(int x, int y) { pointer(port::Event::Type::PointerDown, x, y); }
  void drag(int x, int y) { pointer(port::Event::Type::PointerMove, x, y); }
  void release(int x, int y) { pointer(port::Event::Type::PointerUp, x, y); }
  void key(int key, bool shift = false) {
    send({.type = port::Event::Type::KeyDown, .key = key, .shift = shift});
    send({.type = port::Event::Type::KeyUp, .key = key, .shift = shift});
  }
  void keys(std::initializer_list<int> keys) {  // with a short pause after each
    for (int k : keys) key(k), tick(8);
  }
  void hold(int key) { send({.type = port::Event::Type::KeyDown, .key = key}); }
  void letGo(int key) { send({.type = port::Event::Type::KeyUp, .key = key}); }
  void type(const std::string& typed) { send({.type = port::Event::Type::Text, .text = typed}); }
  void send(const port::Event& e) {
    program.event(e);
    tick();
  }

  // ---- Accounts
  template <class F>
  auto in(int tab, F&& f) {
    ClientManager::Inside inside(tab);
    return f();
  }
  void show(int tab) {
    ClientBootstrap::bootstrapTab(tab);
    ClientBootstrap::switchTab(tab);
    tick();
  }
  Peer::Link& connect(int tab) {
    auto& link = links_.at(std::size_t(tab));
    ClientBootstrap::bootstrapTab(tab);
    if (link && Session_ME::Get(tab)->isConnected()) return *link;
    in(tab, [] {
      if (ServerAddress::getServerHost().empty()) servers::use(0);
      GameCanvas::connect();
    });
    link = peer.accept();
    until([&] { return Session_ME::Get(tab)->isKeyReady(); });
    return *link;
  }
  Peer::Link& play(int tab = 0, const std::string& name = "Ninja") {
    auto& link = connect(tab);
    in(tab, [&] {
      Char::ownChar()->name = name;
      Char::ownChar()->hp = Char::ownChar()->maxHp = 100;
      auto& context = ClientManager::currentContext();
      context.isLoggedIn = true;
      context.currentScreen = GameScr::instance();
    });
    return link;
  }

  int logged(std::string_view part) const { return machine.host.logged(part); }

 private:
  void pointer(port::Event::Type type, int x, int y) {
    const float scale = float(ScaleGUI::getDrawScale());
    send({.type = type, .x = float(x) * scale, .y = float(y) * scale});
  }
  std::array<std::optional<Peer::Link>, ClientManager::tabCount> links_;
};
