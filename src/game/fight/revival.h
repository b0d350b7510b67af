#pragma once
// The soft key and its menu while the character of the current account is dead.
#include "base/ref.h"

class Command;

namespace GameScr {
bool isRevivalCommand(const Ref<Command>& command);
void openRevivalMenu();
}  // namespace GameScr
