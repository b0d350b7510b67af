#pragma once
// The HUD's party box keeps the running TAB in a party: a leader invites who is ticked there, a member goes to the
// leader who is ticked. Accounts of this window need one box alone, and those that hunt together stay together without
// any. Whoever is parted by a lost link comes back; who leaves or sends somebody away takes the tick away in that box.
// It is kept in the Preferences PartyPanelRole, PartyInviteNames, PartyInviteEnabled, PartyLeaderName and
// PartyRequestEnabled.
#include <string>

namespace AutoPartyPanel {
enum Role { Leader, Member };
constexpr int places = 6;

// As names are compared: without blanks around it and the mark of a VIP.
std::string Name(const std::string& typed);

void ActIn(int ms);  // not sooner: a name that is being typed could be somebody else's

// By the player's hand.
void Leave();
void SendAway(const std::string& name);  // the server is told by who asks this

// True: accepted, the player is not asked.
bool OnPartyJoinRequest(const std::string& name);
bool OnInvitation(int inviter, const std::string& name);
}  // namespace AutoPartyPanel
