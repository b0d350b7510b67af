#pragma once
// Who belongs together (party_bonds) comes together, without the player: after lost links, restarts and other leaders.
#include <string>

class Party;

namespace party {
void actAtOnce();    // after a change in the party box
void waitForName();  // while one is typed, it could be somebody else's

// True: accepted, the player is not asked.
bool acceptInvitation(int inviter, const std::string& name);
bool acceptRequest(const Party& request);

void beFounder();                          // its player makes the party that it gets now
void beChosen(const std::string& before);  // who led has handed the party over to this account, which keeps it
void leaveForGood();                       // who is still in the party is nobody's companion
}  // namespace party
