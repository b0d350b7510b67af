#include "controller/map_template.h"

#include <algorithm>
#include <deque>
#include <utility>
#include <vector>

#include "base/guard.h"
#include "base/text.h"
#include "controller/Controller.h"
#include "controller/map_entry.h"
#include "login/Reconnect.h"
#include "login/login_attempt.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"

namespace {
struct State {
  Ref<Message> entry;               // the message that enters the map, if it waits for tiles
  std::vector<Ref<Message>> later;  // messages that came after the entry and wait for it
  int laterBytes = 0;
  int mapId = -1;
  bool hasFailed = false;
  std::int64_t waitingSince = 0;  // when the map change began; 0: there is none, or the account is reconnecting
  std::deque<int> requested;      // map ids in the order of the requests; the replies don't name the map
};

void request(int mapId) {
  tab<State>().requested.push_back(mapId);
  Service::GetCurrent()->requestMapTemplate(mapId);
}

void handleLaterMessages() {
  tab<State>().laterBytes = 0;
  for (auto& message : std::exchange(tab<State>().later, {})) Controller::GetCurrent()->onMessage(message);
}

// Gives up the waiting map entry and forgets all requests. Messages that waited for the entry are handled now.
void forget() {
  dropMapEntry();
  tab<State>() = {};
}

// Treats the connection as lost, because the character can't enter the map. The next login enters the map again and
// requests missing tiles again.
void giveUp() {
  forget();
  Session_ME::GetCurrent()->markConnectionLost();
}

void askAgain(int mapId) { std::exchange(tab<State>().hasFailed, true) ? giveUp() : request(mapId); }

// Gives up a map change that takes too long, because the player can't see or do anything until it ends.
void watchMapChange() {
  auto& since = tab<State>().waitingSince;
  const bool isWaiting = GameCanvas::isLoading() || Char::isMapChangeRequested();
  if (!isWaiting || Reconnect::current().isOn()) since = 0;
  else if (since == 0) since = steadyMs();
  else if (steadyMs() - since > replyTimeoutMs) giveUp();
}

// Ends the connection if the first map still waits for tiles. The next login requests them again.
void giveUpFirstMap() {
  if (tab<State>().entry) giveUp();
}
const At moments[] = {{Moment::TabTick, "map change", watchMapChange},
                      {Moment::FirstMapLate, "map entry", giveUpFirstMap},
                      {Moment::ConnectionEnded, "map entry", forget}};

void onTemplate(Message& m) {
  auto& waiting = tab<State>();
  if (waiting.requested.empty()) return;
  const int mapId = waiting.requested.front();
  waiting.requested.pop_front();
  if (!waiting.entry || mapId != waiting.mapId || mapId != TileMap::getMapId()) return;

  const auto tag = text("[Controller] tab=", ClientManager::getCurrentTab() + 1, " cmd=-109 [MAP TEMPLATE] ");
  if (!guard(tag, [&] { TileMap::readMapTemplate(m.reader()); })) return askAgain(mapId);
  loadInfoMap(*std::exchange(waiting.entry, nullptr));
  handleLaterMessages();
}

const Incoming rows({{Cmd::MapTemplate, onTemplate}});
}  // namespace

void awaitMapTemplate(Message& entry) {
  auto& waiting = tab<State>();
  waiting.entry = self(&entry);
  waiting.mapId = TileMap::getMapId();
  waiting.hasFailed = false;
  if (std::ranges::count(waiting.requested, waiting.mapId) == 0) request(waiting.mapId);
}

bool waitsForMap(const Ref<Message>& message) {
  // In bytes. most: for all waiting messages together. overhead: what each message needs besides its data.
  constexpr int most = 4 << 20, overhead = 200;
  auto& s = tab<State>();
  const int size = message->reader().available() + overhead;
  const auto command = commandOf(*message);
  const bool isForEntry = command == Cmd::MapEntry || command == Cmd::MapTemplate;
  if (!s.entry || isForEntry || size > most - s.laterBytes) return false;
  s.later.push_back(message);
  s.laterBytes += size;
  return true;
}

void dropMapEntry() {
  tab<State>().entry = nullptr;
  handleLaterMessages();
}
