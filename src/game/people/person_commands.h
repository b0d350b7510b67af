#pragma once
// What the player can do with somebody known by name, wherever that name stands: menus are put together from these.
#include <string>

#include "base/ref.h"

class Command;

namespace person {
enum Deed {  // the ids of their actions; each carries the name
  Look = 1108041,
  Chat = 12002,
  Invite = 110791,
  InviteEnemy = 11076,
  GoTo = 14020,
  Befriend = 110803,
  AcceptFriend = 1107931,
  RefuseFriend = 1107932,
  RemoveFriend = 110792,
  RemoveEnemy = 11077
};
Ref<Command> command(Deed deed, const std::string& name);
}  // namespace person
