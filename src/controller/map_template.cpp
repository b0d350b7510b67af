#include "controller/map_template.h"

#include <algorithm>
#include <deque>

#include "app/tab.h"
#include "base/guard.h"
#include "base/text.h"
#include "controller/Controller.h"
#include "map/TileMap.h"
#include "map/tiles.h"
#include "net/Message.h"
#include "net/Service.h"
#include "net/Session_ME.h"
#include "net/incoming.h"

namespace {
struct State {
  Ref<Message> entry;
  int mapId = -1;
  bool hasFailed = false;
  std::deque<int> requested;  // answers come in this order and name no map
};

void request(int mapId) {
  tab<State>().requested.push_back(mapId);
  Service::GetCurrent()->requestMapTemplate(mapId);
}

void readTiles(myReader& in) {
  const int columns = in.readUnsignedByte(), rows = in.readUnsignedByte();
  if (columns == 0 || rows == 0) throw std::runtime_error("Map template rỗng");
  if (in.available() < columns * rows) throw EndOfData();
  TileMap::Grid tiles(columns * rows);
  for (int& tile : tiles) tile = in.readUnsignedByte();
  TileMap::setColumns(columns);
  TileMap::setRows(rows);
  TileMap::getTiles() = std::move(tiles);
  TileMap::getTileBitsArray() = TileMap::Grid(columns * rows);
}

// Without tiles nobody can stand anywhere: after a second bad answer the link is of no use.
void askAgain(int mapId) {
  if (!std::exchange(tab<State>().hasFailed, true)) return request(mapId);
  Session_ME::GetCurrent()->dropConnection();
  Controller::GetCurrent()->onDisconnected();
}

void onTemplate(Message& m) {
  auto& waiting = tab<State>();
  if (waiting.requested.empty()) return;
  const int mapId = waiting.requested.front();
  waiting.requested.pop_front();
  if (!waiting.entry || mapId != waiting.mapId || mapId != TileMap::getMapId()) return;

  const auto tag = text("[Controller] tab=", ClientManager::getCurrentTab() + 1, " cmd=-109 [MAP TEMPLATE] ");
  if (!guard(tag, [&] { readTiles(m.reader()); })) return askAgain(mapId);
  waiting.mapId = -1;
  loadInfoMap(*std::exchange(waiting.entry, nullptr));
}

const Incoming rows(Family::Minus28, {{-109, onTemplate}});
}  // namespace

void awaitMapTemplate(Message& entry) {
  auto& waiting = tab<State>();
  waiting.entry = self(&entry);
  waiting.mapId = TileMap::getMapId();
  waiting.hasFailed = false;
  if (std::ranges::count(waiting.requested, waiting.mapId) == 0) request(waiting.mapId);
}

void forgetMapEntry() { tab<State>() = {}; }
