#pragma once
// Maps that a test sends as the server does, and the client's way into them.
#include "game_server.h"
#include "map/TileMap.h"
#include "rig.h"

using game_server::Map;

struct Maps : testing::Test {
  Rig rig;

  // The client's next request with this command; the others are passed over.
  myReader await(Peer::Link& link, int command) {
    for (;;) {
      for (int i = 0; i < 2000 && link.isSilent(); i++) rig.tick();
      const auto request = link.take();
      if (request.command == command) return request.reader();
    }
  }
  // The map whose tiles it asks for next.
  int awaitRequest(Peer::Link& link) {
    for (;;) {
      auto in = await(link, -28);
      if (in.readByte() == -109) return in.readUnsignedByte();
    }
  }
  bool isIn(int map, int tab = 0) {
    return rig.in(tab, [&] {
      return TileMap::getMapId() == map && !GameCanvas::isLoading() && !Char::isMapChangeRequested() &&
             TileMap::getPixelWidth() > 0;
    });
  }
  void enter(const Map& map, Peer::Link& link, int tab = 0) {
    link.send(Cmd::MapEntry, map.entry());
    link.send(-28, map.allTiles());
    rig.until([&] { return isIn(map.id, tab); });
  }
  bool isAtStart(int tab) {
    return rig.in(tab, [] { return bool(as<SelectServerScr>(GameCanvas::getCurrentScreen())); });
  }
  void pass(double seconds) { rig.pass(seconds); }
  void skip(double seconds) {  // nothing is painted meanwhile
    rig.machine.skip(std::int64_t(seconds * 1000));
    rig.tick(2);
  }
};
