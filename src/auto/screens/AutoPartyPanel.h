#pragma once
// Keeps the running TAB in a party without the player. As its leader it invites up to six players and lets them join;
// as a member it asks a leader and accepts its invitation. Set in the HUD's party box, kept in the Preferences
// PartyPanelRole, PartyInviteNames, PartyInviteEnabled, PartyLeaderName and PartyRequestEnabled.
#include <string>

class Party;

namespace AutoPartyPanel {
enum Role { Leader, Member };
constexpr int places = 6;

std::string Name(const std::string& typed);  // as names are compared: without blanks around it and the mark of a VIP
void ActAtOnce();                            // after a change
void WaitForName();                          // while one is typed, it could be somebody else's

// True: accepted, the player is not asked.
bool AcceptInvitation(int inviter, const std::string& name);
bool AcceptRequest(const Party& request);

// The player has agreed, or wants it.
void Join(int inviter, const std::string& name);
void Ask(const std::string& leader);
void Create();
void Invite(const std::string& name);
void Decline(int inviter, const std::string& name);

void BeExpelled();                         // by a leader; it comes back only when the player agrees
void BeChosen(const std::string& before);  // who led has handed the party over to this account, which keeps it

// The player's wish: who has left or was sent away stays out.
void Leave();
void Part(const std::string& name);  // neither asks for the other any more
}  // namespace AutoPartyPanel
