#pragma once
// What the party panel's soft keys do, and which of those who ask to join are taken in without asking.
#include <string>

#include "base/value.h"

class Command;
class Party;

namespace GameScr {
// What the commands of the party's panels do. The name is a member's, or of somebody who asks to join.
void openNoPartyMenu();
void openLeaderMenu();
void leaveParty();
void openMemberMenu(const Value& name);
void openRequestMenu(const Value& name);
void forgetRequests();
Ref<Command> lookAtMember(const std::string& name);  // only who is on this map can be looked at

bool leadsParty();
bool canManageParty();  // it leads one, or has none

// ---- Taking in by rules that the player sets
bool acceptsByRules(const Party& request);  // the server has been told, then
void openAutoAcceptMenu();
void toggleAutoAccept();
void applyAutoAcceptToRequests();
std::string autoAcceptSummaryText();
}  // namespace GameScr
