#pragma once
// The HUD's party box keeps the running TAB in a party: a leader invites whom he has ticked there, a member goes to the
// leader that he has ticked, an account of this window also to the one that has ticked it. Without a tick it does
// nothing. The box is kept in the Preferences PartyPanelRole,
// PartyInviteNames, PartyInviteEnabled, PartyLeaderName and PartyRequestEnabled.
#include <string>

namespace AutoPartyPanel {
enum Role { Leader, Member };
constexpr int places = 6;

// As names are compared: without blanks around it and the mark of a VIP.
std::string Name(const std::string& typed);

void ActIn(int ms);  // not sooner: a name that is being typed could be somebody else's

// True: accepted, the player is not asked.
bool OnPartyJoinRequest(const std::string& name);
bool OnInvitation(int inviter, const std::string& name);
}  // namespace AutoPartyPanel
