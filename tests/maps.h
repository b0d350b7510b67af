#pragma once
// For tests that play the server and let the client enter maps.
#include "game_server.h"
#include "rig.h"
#include "tiles/TileMap.h"

using game_server::Map;

struct Maps : testing::Test {
  Rig rig;

  // Runs ticks until the client sends a request with this command; skips all others.
  Peer::Request await(Peer::Link& link, Cmd command) {
    for (;;) {
      for (int i = 0; i < 2000 && link.isSilent(); i++) rig.tick();
      if (const auto request = link.nextRequest(); request.is(command)) return request;
    }
  }
  // The map whose tiles the client requests next.
  int awaitRequest(Peer::Link& link) { return std::uint8_t(await(link, Cmd::MapTemplate).body[1]); }
  bool isIn(int map, int tab = 0) {
    return rig.in(tab, [&] {
      return TileMap::getMapId() == map && !GameCanvas::isLoading() && !Char::isMapChangeRequested() &&
             TileMap::getPixelWidth() > 0;
    });
  }
  void enter(const Map& map, Peer::Link& link, int tab = 0, Caller caller = Caller::current()) {
    link.send(Cmd::MapEntry, map.entry());
    link.send(Cmd::MapTemplate, map.allTiles());
    rig.until([&] { return isIn(map.id, tab); }, caller);
  }
  bool isAtStart(int tab) {
    return rig.in(tab, [] { return bool(as<SelectServerScr>(GameCanvas::getCurrentScreen())); });
  }
  void pass(double seconds) { rig.pass(seconds); }
  void skip(double seconds) {  // moves the clock in one step, then runs two ticks
    rig.machine.skip(std::int64_t(seconds * 1000));
    rig.tick(2);
  }
};
