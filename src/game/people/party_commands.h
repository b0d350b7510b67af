#pragma once
// The commands of the party panel, and accepting requests to join the party by rules.
#include <string>

#include "base/value.h"

class Command;
class Party;

namespace GameScr {
// name: a member, or a player who asks to join.
void openNoPartyMenu();
void openLeaderMenu();
void leaveParty();
void openMemberMenu(const Value& name);
void openRequestMenu(const Value& name);
void forgetRequests();
Ref<Command> lookAtMember(const std::string& name);  // does nothing if the member isn't in this map

bool leadsParty();
bool canManageParty();  // the character leads its party or has none

}  // namespace GameScr
