#pragma once
// Commands about a player who is given by name. Most menus about a player are made of them.
#include <string>

#include "base/ref.h"

class Command;

namespace person {
// Requests the player's information, which then replaces the open panel. That of the own character opens at once.
void openPlayerPanel(const std::string& name);
Ref<Command> showInfo(const std::string& name);
Ref<Command> chat(const std::string& name);     // opens the private chat
Ref<Command> whisper(const std::string& name);  // does the same as chat(), but its caption is "Private chat"
Ref<Command> invite(const std::string& name);   // invites the player to the party
Ref<Command> goTo(const std::string& name);
Ref<Command> befriend(const std::string& name);
Ref<Command> acceptFriend(const std::string& name);
Ref<Command> refuseFriend(const std::string& name);
Ref<Command> removeFriend(const std::string& name);
Ref<Command> removeEnemy(const std::string& name);
}  // namespace person
