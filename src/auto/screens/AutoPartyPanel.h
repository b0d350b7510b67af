#pragma once
// The HUD's party box keeps the running TAB in a party: a leader invites who is ticked there, a member goes to the
// leader who is ticked. Accounts of this window need one box alone, and those that hunt together stay together without
// any. Whoever is parted by a lost link comes back. Who leaves by hand, or is sent away, stays out until its player has
// it in a party again or changes the box; a leader's box loses the tick of whom it has sent away.
// It is kept in the Preferences PartyPanelRole, PartyInviteNames, PartyInviteEnabled, PartyLeaderName and
// PartyRequestEnabled.
#include <string>

namespace AutoPartyPanel {
enum Role { Leader, Member };
constexpr int places = 6;

// As names are compared: without blanks around it and the mark of a VIP.
std::string Name(const std::string& typed);

// The player changes the box. Not sooner: a name that is being typed could be somebody else's.
void ActIn(int ms);

// By a player's hand.
void Leave();
void StayOut();                          // it was sent away
void SendAway(const std::string& name);  // the server is told by who asks this

// True: accepted, the player is not asked.
bool OnPartyJoinRequest(const std::string& name);
bool OnInvitation(int inviter, const std::string& name);
}  // namespace AutoPartyPanel
