#pragma once
// What the player can do while the character of the current account is dead: the soft key and its menu.
#include "base/ref.h"

class Command;

namespace GameScr {
bool isOwnCharDown();
bool isRevivalCommand(const Ref<Command>& command);
void openRevivalMenu();
}  // namespace GameScr
