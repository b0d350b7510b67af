#pragma once
// Maps that a test sends as the server does, and the client's way into them.
#include "map/TileMap.h"
#include "rig.h"

inline constexpr int ground = 3, earth = 22, sky = 0;  // tiles

struct Map {
  int id = 2, tileset = 1, background = 0;
  int columns = 40, rows = 30;
  std::vector<int> tiles;  // empty: ground from half the height on
  int x = 200, y = 360;
  std::vector<std::pair<int, int>> standable = {};
  std::vector<std::array<int, 4>> doors = {};

  int tile(int i) const {
    const int row = i / columns;
    return !tiles.empty() ? tiles[std::size_t(i)] : row < rows / 2 ? sky : row == rows / 2 ? ground : earth;
  }
  void sendEntry(Peer::Link& link, int cutAfter = 1 << 20) const {
    myWriter all;
    for (int v : {id, tileset, background, 0}) all.writeByte(v);
    all.writeUTF(text("Map ", id));
    all.writeByte(0);
    all.writeShort(x), all.writeShort(y);
    all.writeByte(std::int64_t(doors.size()));
    for (auto& door : doors)
      for (int edge : door) all.writeShort(edge);
    for (int lists = 0; lists < 4; lists++) all.writeByte(0);
    all.writeUTF(text("Map ", id));
    all.writeByte(std::int64_t(standable.size()));
    for (auto [column, row] : standable) all.writeByte(column), all.writeByte(row);
    const auto bytes = all.toByteArray();
    link.send(-18, [&](myWriter& w) {
      w.writeBytes(Bytes(bytes.begin(), bytes.begin() + std::min(cutAfter, bytes.size())));
    });
  }
  void sendTiles(Peer::Link& link, int missing = 0) const {
    link.send(-28, [&](myWriter& w) {
      w.writeByte(-109), w.writeByte(columns), w.writeByte(rows);
      for (int i = 0; i < columns * rows - missing; i++) w.writeByte(tile(i));
    });
  }
};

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
    map.sendEntry(link);
    map.sendTiles(link);
    rig.until([&] { return isIn(map.id, tab); });
  }
  bool isAtStart(int tab) {
    return rig.in(tab, [] { return bool(as<SelectServerScr>(GameCanvas::getCurrentScreen())); });
  }
  void skip(double seconds) {  // nothing is painted meanwhile
    rig.machine.skip(std::int64_t(seconds * 1000));
    rig.tick(2);
  }
};
