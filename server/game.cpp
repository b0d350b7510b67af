/*
 * Routes each client message to the handler registered for it, runs the steps of every tick, and
 * finds or creates the places, characters and players that handlers work with. Features register
 * through the constructors of their row objects, which fill one shared table and one list of
 * steps. A message's key is looked up in that table, and the handler goes on reading where the key
 * ended.
 */
#include "game.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "rules.h"

namespace practice {
namespace {

struct Entry {
  AnytimeHandlers::Handler anytime = nullptr;
  InGameHandlers::Handler playing = nullptr;
};

// A static inside the function, because rows in other files are added while globals are being
// constructed, in no fixed order between files. The table is thus built on its first use.
std::map<Key, Entry>& handlerTable() {
  static std::map<Key, Entry> rows;
  return rows;
}

std::vector<EveryTick::Step>& tickSteps() {
  static std::vector<EveryTick::Step> list;
  return list;
}

void addHandler(const Key& key, const Entry& entry) {
  if (!handlerTable().emplace(key, entry).second) throw std::logic_error("two handlers for one message");
}

// Input messages carry a dialog number after the command. It is consumed here, so handlers find
// only the answer left in the reader.
Key keyOf(int firstByte, Reader& in) {
  const Cmd command = commandOf(firstByte, in);
  return command == Cmd::Input ? Key(command, in.s16()) : Key(command);
}

// Ignores the case of A to Z, so that no two names differ only by that.
bool isSameName(const std::string& a, const std::string& b) {
  // The unsigned char parameters matter: names contain bytes above 127, and tolower is undefined
  // for negative values.
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

template <class F>
Character* findCharacter(const Game& game, F fits) {
  for (const auto& [account, characters] : game.accounts) {
    for (const auto& c : characters) {
      if (fits(*c)) return c.get();
    }
  }
  return nullptr;
}

}  // namespace

AnytimeHandlers::AnytimeHandlers(std::initializer_list<Row> rows) {
  for (const Row& row : rows) addHandler(row.key, {row.handler, nullptr});
}

InGameHandlers::InGameHandlers(std::initializer_list<Row> rows) {
  for (const Row& row : rows) addHandler(row.key, {nullptr, row.handler});
}

EveryTick::EveryTick(Step step) { tickSteps().push_back(step); }

void handle(Game& game, Session& session, int command, std::string_view body) {
  Reader in(body);
  const auto row = handlerTable().find(keyOf(command, in));
  if (row == handlerTable().end()) return;
  if (row->second.anytime) return row->second.anytime(game, session, in);
  // An entry has exactly one of the two handlers. In-game messages are dropped silently until the
  // player is in a place.
  if (session.player && session.player->place) row->second.playing(game, *session.player, in);
}

void tick(Game& game) {
  for (const EveryTick::Step step : tickSteps()) step(game);
}

// Zones are made on first use and filled with the map's monsters. Later calls return the same
// object, and std::map keeps references to it valid when others are added.
Place& Game::place(int map, int zone) {
  const auto [entry, isNew] = places.try_emplace({map, zone});
  Place& place = entry->second;
  if (!isNew) return place;
  place.map = map;
  place.zone = zone;
  constexpr int hover = 36;
  for (const Spot& spot : content.maps.at(map).mobs) {
    const MobKind& kind = content.mobs.at(std::size_t(spot.what));
    // Smaller y is higher: a monster with movement 4 or more and a spot at y 200 starts at 164.
    place.mobs.push_back({spot.what, kind.hp, spot.x, spot.y - (kind.movement >= 4 ? hover : 0)});
    place.mobs.back().beast = spot.beast;
    if (kind.boss) sendBossAway(place.mobs.back());
  }
  return place;
}

Character* Game::character(int id) {
  return findCharacter(*this, [&](const Character& c) { return c.id == id; });
}
Character* Game::character(const std::string& name) {
  return findCharacter(*this, [&](const Character& c) { return isSameName(c.name, name); });
}

Player* Game::online(int characterId) {
  for (const auto& session : sessions) {
    if (session->player && session->player->self.id == characterId) return session->player.get();
  }
  return nullptr;
}

Player* Game::online(const std::string& name) {
  for (const auto& session : sessions) {
    if (session->player && isSameName(session->player->self.name, name)) return session->player.get();
  }
  return nullptr;
}

void toAll(Place& place, const Out& message, const Player* except) {
  for (Player* player : place.players) {
    if (player != except) player->session.send(message);
  }
}

void notice(Player& player, const std::string& text) { player.session.send(Out(Cmd::Toast).text(text)); }

void alert(Session& session, const std::string& text) { session.send(Out(Cmd::Alert).text(text)); }

}  // namespace practice
