// Messages that move the own character: into a map, out of it, or to another position. Also those about its death.
#include "controller/map_entry.h"

#include <optional>

#include "auto/ClientAutoFlow.h"
#include "base/base.h"
#include "controller/map_template.h"
#include "controller/player_info.h"
#include "game/character/experience.h"
#include "game/fight/focus.h"
#include "map/ambience.h"
#include "map/canvas_background.h"
#include "map/loading.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/pinned_panel.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "screen/Screen.h"
#include "screen/hud/info_block.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/Party.h"
#include "world/actors.h"
#include "world/camera.h"
#include "world/characters/BuNhin.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/effects/hit_effects.h"
#include "world/items/ItemMap.h"
#include "world/monsters/EggMonters.h"
#include "world/monsters/Mob.h"
#include "world/people.h"

namespace {
constexpr int noticeTicks = 30, besideExit = 12;

struct MapChangeState {
  bool isAccepted = false;  // by the server
};

template <class F>
void repeat(int count, F&& f) {
  for (int i = 0; i < count; i++) f(i);
}

// ---- The contents of the map
void readOwnPlace(myReader& in) {
  auto own = Char::ownChar();
  own->stateTick = own->stateArgA = own->stateArgB = own->vx = own->vy = 0;
  own->currentMove = nullptr;
  own->moveQueue.removeAllElements();
  own->x = own->lastSentX = in.readShort();
  own->y = own->lastSentY = in.readShort();
  Service::GetCurrent()->forgetLastMove();
}

void readWaypoints(myReader& in) {
  repeat(in.readByte(), [&](int) {
    const int minX = in.readShort(), minY = in.readShort(), maxX = in.readShort(), maxY = in.readShort();
    TileMap::getWaypoints().addElement(make<Waypoint>(minX, minY, maxX, maxY));
  });
}

void readMobs(myReader& in) {
  repeat(in.readByte(), [&](int i) { GameScr::getMobs().addElement(readNewMob(in, {.mobId = i}, i)); });
}

void readDummies(myReader& in) {
  repeat(in.readByte(), [&](int) {
    auto name = in.readUTF();
    const int x = in.readShort(), y = in.readShort();
    GameScr::getBuNhins().addElement(make<BuNhin>(std::move(name), x, y));
  });
}

void readNpcs(myReader& in) {
  repeat(in.readByte(), [&](int i) {
    const int state = in.readByte(), x = in.readShort(), y = in.readShort(), kind = in.readByte();
    guard("NPC", [&] { GameScr::getNpcs().addElement(make<Npc>(i, state, x, y, kind)); });
  });
}

void readGroundItems(myReader& in) {
  auto& items = GameScr::getItemMaps();
  repeat(in.readByte(), [&](int) {
    const int id = in.readShort(), kind = in.readShort(), x = in.readShort(), y = in.readShort();
    if (std::ranges::none_of(items, [&](auto& item) { return item->itemMapId == id; }))
      items.addElement(make<ItemMap>(id, kind, x, y));
  });
}

// Reads a text that replaces the map's name as long as the character is on this map. It may be empty or the name
// itself.
void readNotice(myReader& in) {
  const auto notice = in.readUTF();
  TileMap::setMapNameOrNull(notice == TileMap::getMapName() ? "" : notice);
  if (!notice.empty()) TileMap::setMapName(notice);
}

void readServerGround(myReader& in) {
  auto& ground = TileMap::getServerGroundTiles();
  repeat(in.readUnsignedByte(), [&](int) {
    const int column = in.readUnsignedByte(), row = in.readUnsignedByte();
    ground.insert(column + row * TileMap::getColumns());
  });
}

// ---- Showing the map
void placeOwnCharacter() {
  auto own = Char::ownChar();
  own->vx = own->vy = 0;
  own->hp < 1 ? void(own->state = Char::STATE_DEAD) : own->setStand();
  for (auto& companion : {own->pet, own->beast})
    if (companion) companion->x = own->getX(), companion->y = own->getY() - petHeight;
}

void showScreen() {
  Char::setMapLoading(false);
  Char::setMapChangeRequested(false);
  const auto shown = GameCanvas::getCurrentScreen();
  const bool isSameGame = shown && shown->playsInBackground();
  // Keep the tap, because it may be for a button or the list of accounts.
  const bool isTapped = isSameGame && GameCanvas::isPointerJustRelease();
  // Forget the keys that the player has pressed on the old map. But if a dialog, menu, panel or other screen is open,
  // the keys are for it. The InputBlock then protects them from being cleared.
  std::optional<InputBlock> isKept;
  if (isSameGame && !GameCanvas::isInWorld()) isKept.emplace();
  GameCanvas::clearKeyHold();
  GameCanvas::clearKeyPressed();
  ClientManager::currentContext().isLoggedIn = true;  // also ends a reconnect
  GameScr::instance()->switchToMe();
  GameCanvas::isPointerJustRelease() = isTapped;
  // A screen over the game stays open.
  if (isSameGame && !as<GameScr::Screen>(shown)) GameCanvas::setCurrentScreen(shown);
}

void showName() {
  InfoDlg::hide();
  const bool isWorldSeen = as<GameScr::Screen>(GameCanvas::getCurrentScreen()) && !GameScr::isAnyPanelOpen();
  if (!isWorldSeen) return;  // a hunt changes zones often; don't cover an open panel each time
  InfoDlg::show(TileMap::getMapName(), text(mResources::zone, " ", TileMap::getZoneId()), noticeTicks);
}

struct Step {
  const char* tag;
  void (*run)();
};
constexpr Step openingSteps[] = {
    {"map", [] { TileMap::loadMap(TileMap::getTileset()); }},
    {"camera", GameScr::loadCamera},
    {"weather", TileMap::startWeather},  // after the camera, so that it begins where the player looks
    {"own character", placeOwnCharacter},
    {"hit effects", [] { GameScr::getHitSplashes() = {}; }},
    {"background", [] { GameCanvas::loadBackground(TileMap::getBgId()); }},
    {"game screen", showScreen},
    {"map name", showName},
    {"party", Party::relinkAll},
    {"dialog", GameCanvas::endWait},
    {"map flags", TileMap::finishMapLoad},
};

// ---- Messages
void leavePlace() {
  Mob::getEggList().removeAllElements();
  GameCanvas::closeServerMenu();
  const auto own = Char::ownChar();
  GameScr::clearFocus();
  own->duelCharId = own->huntCharId = Char::nobody;
  GameScr::clearWorldLists();
  GameScr::closePlacePanels();
  GameScr::closePinnablePanel();
}

// Leaves the old map as well, because some servers don't send MapChange first.
void onMapEntry(Message& m) {
  dropMapEntry();
  tab<MapChangeState>().isAccepted = true;
  GameCanvas::setLoading(true);
  leavePlace();
  TileMap::getWaypoints().removeAllElements();
  TileMap::getServerGroundTiles().clear();
  auto& in = m.reader();
  TileMap::setMapId(in.readUnsignedByte());
  TileMap::setTileset(in.readByte());
  TileMap::setBgId(in.readByte());
  TileMap::setMapType(in.readByte());
  TileMap::setMapName(in.readUTF());
  TileMap::setZoneId(in.readByte());
  if (TileMap::loadMapTemplate(TileMap::getMapId())) loadInfoMap(m);
  else awaitMapTemplate(m);
}

// Leaves the old map. The server sends the next one soon.
void onMapChange(Message&) {
  tab<MapChangeState>().isAccepted = true;
  Char::setMapLoading(true);
  Char::setMapChangeRequested(true);
  GameScr::endServerTimer();
  leavePlace();
  if (auto& party = GameScr::getPartyMembers(); party.size() <= 1) party.removeAllElements();
}

void endMapChange() {
  Char::setMapChangeRequested(false);
  Char::setMapLoading(false);
}

void onPlace(Message& m) {
  endMapChange();
  auto own = Char::ownChar();
  own->x = m.reader().readShort();
  own->y = m.reader().readShort();
  own->lastSentX = own->getX();
  own->lastSentY = own->getY();
  if (own->state == Char::STATE_STAND) own->setStand();
  Service::GetCurrent()->forgetLastMove();
}

void readDeath(myReader& in) {
  auto own = Char::ownChar();
  own->pkPoints = in.readByte();
  const int x = in.readShort(), y = in.readShort();
  own->startDying(x, y);
}

void onDeath(Message& m) {
  readDeath(m.reader());
  auto own = Char::ownChar();
  if (m.reader().available() >= 8) GameScr::setOwnExp(own->totalExp = m.reader().readLong(), true);
  own->achievement = 0;
}

void onDeathWithLoss(Message& m) {
  readDeath(m.reader());
  auto own = Char::ownChar();
  own->totalExp = GameScr::totalExpToLevel(own->level - 1);
  own->expDebt = m.reader().readLong();
  GameScr::setOwnExp(own->totalExp, true);
}

// After a refused map change: puts the character in front of the exit.
void stayOnMap() {
  endMapChange();
  const auto own = Char::ownChar();
  for (auto& way : TileMap::getWaypoints()) {
    if (own->x < way->minX || own->x > way->maxX || own->y < way->minY || own->y > way->maxY) continue;
    const bool isOnLeft = way->minX + way->maxX < TileMap::getPixelWidth();
    own->x = isOnLeft ? way->maxX + besideExit : way->minX - besideExit;
  }
  own->moveSendPending = true;
}

void undoRefusedMapChange() {
  auto& isAccepted = tab<MapChangeState>().isAccepted;
  if (!Char::isMapChangeRequested()) isAccepted = false;
  else if (!isAccepted && !awaited::isPending(awaited::Place)) stayOnMap();
}
const At tick(Moment::TabTick, "refused map change", undoRefusedMapChange);

const Incoming rows({{Cmd::MapEntry, onMapEntry},
                     {Cmd::MapChange, onMapChange},
                     {Cmd::Place, onPlace},
                     {Cmd::OwnDeath, onDeath},
                     {Cmd::DeathWithLoss, onDeathWithLoss}});
}  // namespace

void loadInfoMap(Message& entry) {
  guard("loadInfoMap ERROR:\n ", [&] {
    for (auto* read :
         {readOwnPlace, readWaypoints, readMobs, readDummies, readNpcs, readGroundItems, readNotice, readServerGround})
      read(entry.reader());
  });
  for (auto& step : openingSteps) guard(step.tag, step.run);
}
