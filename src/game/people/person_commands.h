#pragma once
// What the player can do with somebody known by name, wherever that name stands: menus are put together from these.
#include <string>

#include "base/ref.h"

class Command;

namespace person {
void lookAt(const std::string& name);  // their panel takes the place of what is open once it has come
Ref<Command> look(const std::string& name);
Ref<Command> chat(const std::string& name);     // of a list
Ref<Command> whisper(const std::string& name);  // the same, of somebody who stands here or has spoken
Ref<Command> invite(const std::string& name);  // to the party
Ref<Command> goTo(const std::string& name);
Ref<Command> befriend(const std::string& name);
Ref<Command> acceptFriend(const std::string& name);
Ref<Command> refuseFriend(const std::string& name);
Ref<Command> removeFriend(const std::string& name);
Ref<Command> removeEnemy(const std::string& name);
}  // namespace person
