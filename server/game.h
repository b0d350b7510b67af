#pragma once
// The state of the running server: connections, players, and the places they are in. Single-threaded: each message and
// each tick is handled to its end before the next one.

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <set>
#include <string>
#include <typeindex>
#include <vector>

#include "connection.h"
#include "content.h"
#include "data_packages.h"
#include "wire.h"

namespace practice {

struct Item {
  int kind = -1, count = 0, upgrade = 0;
  bool locked = false;
  std::map<int, int> extras = {};  // options that were added or changed, with their values

  explicit operator bool() const { return kind >= 0; }
};

constexpr const char* skillInUse = "CSkill";  // name of the layout that holds the selected skill

struct Listing {  // an item on the market
  static constexpr std::int64_t lifetime = 24 * 3600 * 1000;
  int id = 0, price = 0;
  std::int64_t until = 0;
  Item item;
};

// A character, as it is saved.
struct Character {
  int id = 0;
  std::string name;
  int gender = 0, head = 2, classId = 0;
  std::int64_t exp = 0;
  int hp = 1, mp = 0, yen = 0, xu = 20000;  // yên buys in most shops, xu is what players trade with
  int luong = 500, storedXu = 0;            // luong: gold; storedXu: xu in the chest
  int map = 1, x = -1, y = -1;              // x -1: the map's start
  std::vector<Item> bag = std::vector<Item>(30), box = std::vector<Item>(30);
  std::array<Item, 16> worn;
  Item mount;
  std::vector<Listing> stall;
  std::array<int, 4> potentials{5, 5, 5, 5};
  int potentialPoints = 0, skillPoints = 0;
  std::map<int, int> skills{{0, 1}};  // skill, points in it
  std::vector<std::string> friends, enemies;
  std::map<std::string, std::string> layouts;  // where the player put the skills on the screen
  // Values that features save, such as gifts taken and days checked in. Their names mustn't contain blanks.
  std::map<std::string, std::int64_t> marks;
};

struct State {  // a temporary effect on a character
  int kind = 0, power = 0;
  std::int64_t from = 0, until = 0;
};

struct Trade {
  int asked = 0, partner = 0;  // character ids: the one asked for a trade; the partner in a trade
  int step = 0;                // 1: the offer is locked; 2: the player has agreed
  int xu = 0;
  std::vector<std::pair<int, Item>> offer;  // bag slot, and the item that was in it
};

struct Fight {                  // a player's duel, hunt and PK mode
  int mode = 0;                 // PK mode, see duels.cpp
  int asked = 0, opponent = 0;  // character ids: who has asked for a duel; the opponent in a duel
  int prey = 0;                 // id of the character that the player hunts
};

struct Clone {
  std::int64_t until = 0, nextBlow = 0;  // until: when its time is over; 0: there is no clone
  int x = 0, y = 0;
  bool isPlayed = false;  // true: the player controls it; false: it stands beside the character

  bool isBeside() const { return until > 0 && !isPlayed; }
};

struct Session;
struct Place;

struct Player {
  Character& self;
  Session& session;
  Place* place = nullptr;
  int x = 0, y = 0;
  bool dead = false;
  std::int64_t settlingUntil = 0;  // until then, the client may still send positions on the old map
  std::int64_t arrived = 0, lastHurt = 0, nextRegen = 0, lastCalm = 0;
  int skill = 0;  // the selected skill
  std::map<int, std::int64_t> lastCast;
  std::vector<State> states;
  int party = 0, askedLeader = 0;  // id of the party; id of the leader whose party the player wants to join
  std::set<int> invitedBy;
  std::set<std::string> reportedAbsent;  // invited names that weren't online, as this player was already told
  int clanInvitedBy = 0, askedOfficer = 0;
  Trade trade;
  Fight fight;
  Clone clone;
};

struct Monster {
  int kind = 0, hp = 0, x = 0, y = 0;
  std::int64_t backAt = 0, nextHit = 0, angryUntil = 0;
  int angryAt = 0;     // id of the character that it attacks until angryUntil
  bool beast = false;  // a target of the beast hunts of the quest master
};

struct GroundItem {
  Item item;
  int x = 0, y = 0, owner = 0;
  std::int64_t reservedUntil = 0, goneAt = 0;
};

struct Place {  // one zone of one map
  int map = 0, zone = 0;
  std::vector<Player*> players;
  std::vector<Monster> mobs;  // a monster's number is its position in this list
  std::map<int, GroundItem> ground;
  int nextGround = 1;
};

struct ClanMember {
  int id = 0, role = 0;  // id of the character; role: 4 leader, 3 deputy, 2 elder, 0 member
  int given = 0;         // xu given to the clan
};

struct Clan {
  int level = 1, exp = 0, fund = 100, skills = 0;  // the fund is in xu
  std::vector<ClanMember> members;
  std::vector<int> applicants;  // characters' ids
  std::string notice, founded;
  std::vector<std::string> log;  // the newest first: who, what (0 to 5), how much, when
  std::vector<Item> storage = std::vector<Item>(30);
  std::int64_t hatchAt = 0, nextUpkeep = 0;  // hatchAt: when the clan's egg hatches

  std::size_t mostMembers() const { return std::size_t(45 + 5 * level); }
};

struct Request {  // a message that is handled later
  int command = 0;
  std::string body;
  std::int64_t at = 0;
};

struct Session {
  std::unique_ptr<Connection> connection;
  std::string account;     // "" before the login
  std::int64_t since = 0;  // when it connected
  std::unique_ptr<Player> player;
  int zoom = 1;
  bool closing = false, listSent = false;
  std::deque<Request> delayed;

  void send(const Out& message) {
    if (!closing) connection->send(message);
  }
};

struct Game {
  Content content;
  DataPackages packages;
  std::map<std::string, std::vector<std::unique_ptr<Character>>> accounts;
  std::vector<std::unique_ptr<Session>> sessions;
  std::map<std::pair<int, int>, Place> places;
  std::map<int, std::vector<int>> parties;        // members' ids, the leader first
  std::map<std::string, Clan> clans;              // by name
  std::map<std::string, std::int64_t> lockedOut;  // until when an account can't log in
  std::map<std::string, std::string> passwords;   // of accounts registered since the start; never saved
  std::function<std::int64_t()> clock;
  std::int64_t now = 0;  // milliseconds; doesn't change while a message or tick is handled
  std::mt19937 random{1};
  bool isUnkind = false;  // see unkind.cpp
  int nextId = 1;
  std::string pictures;  // the folder with the pictures for each zoom (x1 to x4)
  std::map<std::type_index, std::shared_ptr<void>> features;

  explicit Game(const std::string& folder) : content(Content::load(folder)), packages(DataPackages::of(content)) {}

  // The state of a feature, as a struct of its own file. Created on first use and kept while the server runs.
  template <class T>
  T& state() {
    auto& state = features[typeid(T)];
    if (!state) state = std::make_shared<T>();
    return *static_cast<T*>(state.get());
  }

  int roll(int below) { return below < 1 ? 0 : int(random() % unsigned(below)); }
  bool chance(int percent) { return roll(100) < percent; }
  Place& place(int map, int zone);
  Character* character(int id);  // also if it isn't online; null if it doesn't exist
  Character* character(const std::string& name);
  Player* online(int characterId);
  Player* online(const std::string& name);
  const MapKind& mapOf(const Player& player) const { return content.maps.at(player.place->map); }
};

void toAll(Place& place, const Out& message, const Player* except = nullptr);
void notice(Player& player, const std::string& text);     // shows a toast
void alert(Session& session, const std::string& text);    // shows a box with OK
constexpr auto invitationOver = "Lời mời không còn nữa";  // the reply if an invitation is accepted too late

// The handlers of messages. A feature adds its own rows in its own file:
//   const InGameHandlers rows{{Cmd::ChangeMap, onDoor}, {{Cmd::Input, codeDialog}, onTyped}};
struct Key {
  Cmd command;
  int dialog = 0;  // for Cmd::Input: the number of the dialog that the player has answered

  Key(Cmd c) : command(c) {}
  Key(Cmd c, int d) : command(c), dialog(d) {}
  auto operator<=>(const Key&) const = default;
};

struct AnytimeHandlers {  // works before a character is chosen, too
  using Handler = void (*)(Game&, Session&, Reader&);
  struct Row {
    Key key;
    Handler handler;
  };
  AnytimeHandlers(std::initializer_list<Row> rows);
};

struct InGameHandlers {
  using Handler = void (*)(Game&, Player&, Reader&);
  struct Row {
    Key key;
    Handler handler;
  };
  InGameHandlers(std::initializer_list<Row> rows);
};

struct EveryTick {  // runs about ten times a second
  using Step = void (*)(Game&);
  explicit EveryTick(Step step);
};

void handle(Game& game, Session& session, int command, std::string_view body);  // unknown commands are dropped
void tick(Game& game);
void leaveGame(Game& game, Session& session);  // takes the session's character out of the world

}  // namespace practice
