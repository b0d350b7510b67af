#pragma once
// Reads everything that others can see of a player, and creates pets. The server sends these values when a player
// enters the map, and again when they have changed. For the current account.
#include "base/ref.h"

class Char;
class Message;
class Mob;

// False if the message couldn't be read to its end; `c` keeps what was read until then.
bool readPlayerInfo(const Ref<Char>& c, Message& m);

constexpr int petHeight = 40;  // how far above its owner a pet appears, in pixels
Ref<Mob> makePet(const Char& owner, int templateId, bool isBoss = false);
