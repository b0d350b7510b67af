#pragma once
// The functions that features offer to one another. Each block belongs to the file that it names.

#include <iosfwd>

#include "game.h"

namespace practice {

// growth.cpp: levels, points and the numbers that follow from them
int levelOf(const Character& c);
int maxHp(const Game& game, const Character& c);
int maxMp(const Game& game, const Character& c);
int speedOf(const Game& game, const Character& c);
int attackOf(const Game& game, const Player& player);
int defenceOf(const Game& game, const Player& player);
void gainExp(Game& game, Player& player, int amount);
void changeClass(Game& game, Player& player, int classId);

// own_character.cpp
Out ownCharacter(const Game& game, const Player& player);    // the message OwnCharacter
Out otherCharacter(const Game& game, const Player& player);  // the message PlayerEnters
Out cloneOf(const Game& game, const Player& player);         // PlayerEnters for the clone beside the player
constexpr int cloneId(const Character& c) { return 1000000 + c.id; }
int partOf(const Game& game, const Character& c, int slot);  // -1 is the default look
int headOf(const Game& game, const Character& c);
int petOf(const Game& game, const Character& c);  // a monster's id, 0 is none

// map_entry.cpp
constexpr int zoneCount = 30;  // of every map
// x -1: the player arrives at the map's start.
void enterMap(Game& game, Player& player, int map, int zone, int x, int y);
void leavePlace(Game& game, Player& player);
void shutMap(Game& game, Player& player, int map);  // closes all doors to this map, or opens them again
void sendMount(Game& game, Player& to, const Player& rider);
void showMount(Game& game, Player& rider);

// unkind.cpp: what an unkind server does differently; a normal one calls these functions, too

// Handles a message. An unkind server delays most messages and loses some.
void receive(Game& game, Session& session, int command, std::string_view body);
void handleDelayed(Game& game, Session& session);  // handles the delayed messages that are due
void refuseLogin(const Game& game, Session& session, const std::string& why);
bool refusesMapChange(Game& game);  // true: refuse this change of map; an unkind server does so at random
void refuseMapChange(Game& game, Player& player, const std::string& why);
bool isFull(const Game& game, int zone);
int freeZone(const Game& game, int zone);  // this zone, or the next one with room

// health.cpp
void setHp(Game& game, Player& player, int hp);
void setMp(Game& game, Player& player, int mp);
void addState(Game& game, Player& player, int kind, int power, int milliseconds);
void kill(Game& game, Player& player);
void revive(Game& game, Player& player);

// bag.cpp
Item* bagItem(Player& player, int slot);   // null for an empty slot
int freeBagSlot(const Player& player);     // -1 when there is none
int countFreeSlots(const Player& player);  // of the bag
bool hasRoom(const Game& game, const Player& player, const Item& item);
bool give(Game& game, Player& player, const Item& item);  // false: the bag is full
void takeFromBag(Player& player, int slot, int count);    // removes `count` items from this slot
void sendBox(const Game& game, Player& player);

// item_options.cpp
enum OwnOption { Refinement = 85, GemExp = 104, GemRemovalPrice = 122, GemPrice = 123 };
struct GemKind {
  int item, level, flaw;  // ids: the gem, and the options for its level and its flaws
};
constexpr std::array<GemKind, 4> gemKinds{{{652, 109, 113}, {653, 110, 114}, {654, 111, 115}, {655, 112, 116}}};
std::map<int, int> optionsOf(const Game& game, const Item& item);  // option, value

// shop.cpp
int shopItem(const Game& game, int type, int index);  // -1: nothing is sold there
bool isPaidInXu(int type);                            // true: this type of shop takes xu; the others take yên
int salePrice(const ItemKind& kind);
void sendMoney(Player& player);  // all three kinds; also ends the client's wait for a purchase
constexpr int mostMoney = 2'000'000'000;
int earn(int purse, std::int64_t amount);  // the purse with the amount added, at most mostMoney

// market.cpp
inline constexpr const char* marketCategories[] = {"Đá",   "Nón",  "Vũ khí",   "Áo",   "Dây chuyền", "Găng tay",
                                                   "Nhẫn", "Quần", "Ngọc bội", "Giày", "Bùa",        "Linh tinh"};
void sendMarket(Game& game, Player& player, int category);

// trade.cpp
void endTrade(Game& game, Player& player);
const Item* offeredItem(Game& game, const Player& player, std::size_t index);  // from the partner; null: nothing there

// party.cpp
void leaveParty(Game& game, Player& player);
void gatherParty(Game& game, Player& player);  // brings the zone's players who have no party into this player's party
void toParty(Game& game, int party, const Out& message, const Player* except = nullptr);

// clans.cpp
using NamedClan = std::pair<const std::string, Clan>;
NamedClan* clanOf(Game& game, int characterId);  // null: the character has no clan
ClanMember& memberOf(Clan& clan, int characterId);
ClanMember* memberNamed(Game& game, Clan& clan, const std::string& name);
// The player's clan if the player has at least this role in it, otherwise null.
NamedClan* clanWithRole(Game& game, const Player& player, int role);
Out& writeClan(Out& out, const Game& game, const Character& c);  // writes the clan and the role in it, or just ""
bool joinClan(Game& game, NamedClan& clan, Character& c);
void toClan(Game& game, const Clan& clan, const Out& message, const Player* except = nullptr);
void askClanName(Game& game, Player& player);

// clan_house.cpp
void logClan(Clan& clan, const std::string& who, int what, int amount);
std::string dateText(const char* format);  // the current date and time in this format
const Item* clanItem(Game& game, const Player& player, std::size_t slot);

// npc.cpp
using Menu = std::vector<std::pair<std::string, std::string>>;  // caption, action: see runAction()
void say(Player& player, int npc, const std::string& text);
void askQuestion(Game& game, Player& player, int npc, const std::string& text,
                 const Menu& menu);  // the NPC asks a question
void sendMenu(Game& game, Player& player, const Menu& menu);

// tasks.cpp
int tasksDone(const Character& c);
void skipTasks(Game& game, Player& player, int done);  // finishes the first `done` tasks, with their rewards
void sendTask(const Game& game, Player& player);       // the current task, if there is one
// The entry for the task in this NPC's menu; "": none.
std::string taskMenuEntry(const Game& game, const Player& player, int npc);
// Call when the player has chosen the entry of taskMenuEntry(). isDecided: take a new task without asking.
void talkAboutTask(Game& game, Player& player, int npc, bool isDecided);
void takeTask(Game& game, Player& player, int npc);
bool answerTask(Game& game, Player& player, int npc, int answer);  // false: this NPC hasn't asked anything
void giveSword(Game& game, Player& player, int npc, int item);
// Returns the task item that this monster drops for the player; -1: none.
int taskDrop(const Game& game, const Player& player, int monster);
void countKill(Game& game, Player& player, int monster);
void countPicked(Game& game, Player& player, const Item& item);
void countBought(Game& game, Player& player, const Item& item);
bool countUsed(Game& game, Player& player, int kind);  // true: the task asked for it
void countMapVisit(Game& game, Player& player);        // call when the player has entered a map
void countSpentPoints(Game& game, Player& player);
constexpr int firstBookOf(int classId) { return 31 + 9 * classId; }

// orders.cpp: side tasks; kind 0 is the daily task, 1 the beast hunt
void openOrders(Game& game, Player& player, int kind);
bool runOrder(Game& game, Player& player, int npc, const std::string& what, int kind);  // false: `what` is no order
void sendOrders(Player& player);
void countOrders(Player& player, const Monster& mob);

// duels.cpp
int pkPointsOf(const Character& c);  // PK points: killing a player who is at peace adds one
void hurtPlayer(Game& game, Player& player, Player& other, int blow);  // does nothing if the rules forbid it
constexpr int calmingHerb = 257;                                       // an item that removes a PK point
bool removePkPoint(Player& player);                                    // removes a PK point; false: there is none
void stopFighting(Game& game, Player& player);  // call when the player has died or is about to leave the place
void setFightMode(Game& game, Player& player, int mode);
void beChallenged(Game& game, Player& player, int);  // makes the nearest player challenge this one
void beHunted(Game& game, Player& player, int);      // makes the nearest player hunt this one

// boss.cpp
void sendBossAway(Monster& boss);
void callBoss(Game& game, Player&, int seconds);  // seconds until it comes

// fight.cpp
void hurtMonster(Game& game, Player& player, int id, int damage, bool critical);

// clone.cpp
constexpr int cloneSkill = 67;
void callClone(Game& game, Player& player, int seconds);  // seconds that it stays; 0: the usual time
void playAsClone(Game& game, Player& player, int npc);
void showClones(Game& game, Player& player);  // call when the player has entered a map: shows all clones there

// fame.cpp
void countFameKill(Game& game, const Player& player, int monster);

// arena.cpp
void sendFights(const Game& game, Player& player);
void sendChampions(const Game& game, Player& player);

// login.cpp
std::string accountKey(std::string typed);  // the same for capital and small letters

// characters.cpp
std::size_t countLetters(const std::string& text);

// clan_save.cpp: clans are saved in the file of the characters, in lines that begin with "clan"
void saveClans(const Game& game, std::ostream& out);
// Reads one line of this clan, or the first line of a new clan. Returns the clan that the line was for.
Clan* readClanLine(Game& game, Clan* clan, const std::string& word, std::istream& rest);

// save.cpp: characters, clans and letters in one file, without passwords
void saveCharacters(Game& game, const std::string& path);
void loadCharacters(Game& game, const std::string& path);  // skips bad lines and reports them
void requireValues(const std::istream& in);                // throws when a value of a line was missing

// Money that is in auctions, bets and draws, by character. It is saved as if the character had it, so that a restart
// loses none.
struct Stake {
  std::int64_t xu = 0, luong = 0;
};
using Stakes = std::map<int, Stake>;
void addBids(Game& game, Stakes& all);   // auction.cpp
void addBets(Game& game, Stakes& all);   // coin_bets.cpp
void addDraws(Game& game, Stakes& all);  // lucky_wheel.cpp

// ground.cpp
// Returns the number of the item on the ground.
int putOnGround(Game& game, Place& place, const Item& item, int x, int y, int owner);

// activities.cpp: the current day, and what a player has done on it
std::int64_t today();  // the number of the day in the machine's time zone
enum class Deed { Kill, Buy, Use, Chat };
void noteDeed(Player& player, Deed deed);

// gift_codes.cpp
void askForCode(Player& player);

// letters.cpp: letters are saved in the file of the characters, in lines that begin with "letter"
void askForLetter(Player& player);             // asks for the receiver of a new letter
void openMailbox(Game& game, Player& player);  // call when the player has entered the game
// Sends a letter with one item of this kind.
void sendItem(Game& game, int to, const std::string& title, const std::string& text, int kind);
void sendTestLetters(Game& game, Player& player, int count);
void saveLetters(Game& game, std::ostream& out);
void loadLetter(Game& game, const std::string& word, std::istream& rest);

}  // namespace practice
