#pragma once
// What the party panel's soft keys do, and which of those who ask to join are taken in without asking.
#include <string>

class Party;

namespace GameScr {
enum PartyAction {
  noPartyMenu = 11047,
  leaderMenu = 11070,
  leaveAsMember = 11071,
  memberMenu = 11080,    // of a member, for the leader. This and the next two carry a name
  playerMenu = 12009,    // of a member, for the others
  requestMenu = 110808,  // of somebody who asks to join
  clearRequests = 110809
};

bool leadsParty();
bool canManageParty();  // it leads one, or has none

// ---- Taking in by rules that the player sets
bool acceptsByRules(const Party& request);  // the server has been told, then
void toggleAutoAccept();
void applyAutoAcceptToRequests();
std::string autoAcceptSummaryText();
}  // namespace GameScr
