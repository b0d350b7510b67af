#pragma once
// What a player does with the running TAB's party. Whom he names in the HUD's party box or lets in belongs to it, until
// one of them leaves or is sent away; the rest comes by itself (auto/steps/party_reunion). The box is kept in the
// Preferences PartyPanelRole, PartyInviteNames, PartyInviteEnabled, PartyLeaderName and PartyRequestEnabled.
#include <string>

namespace AutoPartyPanel {
enum Role { Leader, Member };
constexpr int places = 6;

// As names are compared: without blanks around it and the mark of a VIP.
std::string Name(const std::string& typed);

// The player has agreed, or wants it.
void Join(int inviter, const std::string& name);
void Ask(const std::string& leader);
void Create();
void Invite(const std::string& name);
void Decline(int inviter, const std::string& name);

void BeExpelled();  // by a leader; it comes back only when the player agrees

// The player's wish: who has left or was sent away stays out.
void Leave();
void Part(const std::string& name);  // neither asks for the other any more
}  // namespace AutoPartyPanel
