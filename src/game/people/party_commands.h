#pragma once
// The menus and commands of the party panel. For the current account.
#include <string>

#include "base/value.h"

class Command;
class Party;

namespace GameScr {
void openNoPartyMenu();  // to create a party or to find one
void openLeaderMenu();
void openMemberMenu(const Value& name);
void openRequestMenu(const Value& name);  // to accept or refuse a player who asks to join
void forgetRequests();
void leaveParty();                                   // asks the player first
Ref<Command> lookAtMember(const std::string& name);  // does nothing if the member isn't in this zone

bool isPartyLeader();
bool canManageParty();  // the character leads its party or has none

}  // namespace GameScr
