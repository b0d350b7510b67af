// The own character enters a map.
#include "app/GameCanvas.h"
#include "controller/map_template.h"
#include "game/GameScr.h"
#include "game/camera.h"
#include "map/TileMap.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "world/Char.h"

namespace {
void onMapEntry(Message& m) {
  GameCanvas::setLoading(true);
  GameScr::clearWorldLists();
  TileMap::getWaypoints().removeAllElements();
  auto& in = m.reader();
  TileMap::setMapId(in.readUnsignedByte());
  TileMap::setTileset(in.readByte());
  TileMap::setBgId(in.readByte());
  TileMap::setMapType(in.readByte());
  TileMap::setMapName(in.readUTF());
  TileMap::setZoneId(in.readByte());
  awaitMapTemplate(m);
}

const Incoming rows(Family::Main, {{-18, onMapEntry}});
}  // namespace

void loadInfoMap(Message& entry) {
  auto own = Char::ownChar();
  own->x = own->lastSentX = entry.reader().readShort();
  own->y = own->lastSentY = entry.reader().readShort();
  GameScr::loadCamera(false);
  GameCanvas::loadBackground(TileMap::getBgId());
  Char::setMapLoading(false);
  Char::setMapChangeRequested(false);
  GameScr::instance()->switchToMe();
  GameCanvas::endDialog();
  GameCanvas::setLoading(false);
}
