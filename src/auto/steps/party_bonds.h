#pragma once
// Who belongs to the running TAB's party: by what its player has set in the party box, and by whom he has let into a
// party with this account. Nothing is asked of the server here.
#include <cstdint>
#include <set>
#include <string>
#include <vector>

struct Preferences;

namespace party {
constexpr int partedMs = 600000;

// Whom its player has let into a party with this character: what a lost link has parted comes together again.
struct Companions {
  std::set<std::string> names, last;  // ever, and in the last party or before a lost link
  std::set<std::string> locked;       // in its last party that was locked
  std::string host;                   // who plays in another window, and whom it has joined
  int asked = 0;                      // times, since it was in the party of a leader in another window, or he had none
  bool hasLed = false;                // them, at last
  std::int64_t partedAt = -partedMs;  // by a lost link of its own
};

Companions& companions();  // of the character that the running TAB plays, or has played last
const Preferences& wanted();
bool isLeader();
bool isOwnName(const std::string& name);
bool isPlayedHere(const std::string& name);  // by any TAB, now or before
bool isInParty(const std::string& name);
std::set<std::string> memberNames();
bool isInGame(const std::string& name);  // as far as this window can know
std::vector<std::string> invited();      // by the party box
bool isInvited(const std::string& name);
void stopInviting(const std::string& name);
bool isAmongItsOwn();  // nobody else is in its party

bool isHelper();  // it heals its leader, and leads nobody
bool isReadyToLead(const std::string& name);
bool mayLeadHere(int leaderTab);
bool leadsMembers();  // its player wants it to, and there are some

std::string followed();  // its leader in the party box, or whom his player plays now
bool wantsToJoin(const std::string& leader);
std::vector<int> accounts();       // TABs of this window on the running one's server, whoever plays there
std::vector<int> otherAccounts();  // without the running one
std::vector<int> ownMembers();     // TABs that one of the two party boxes joins to this one

bool isPlayerHere();
void notePlayed();      // this character, by this TAB
void noteCompanions();  // all who are in the party now
bool isCompanion(const std::string& name);
std::vector<int> ownCompanions();  // TABs in the game
std::string host();                // who leads it from another window; "": nobody
bool missesFriends();              // of another window, who were in its last party
}  // namespace party
