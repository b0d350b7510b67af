#pragma once
// What the running TAB's player can do while its character is down: the soft key that asks, and its answers.
#include "base/ref.h"

class Command;

namespace GameScr {
bool isOwnCharDown();
bool isDownCommand(const Ref<Command>& command);
void openRevivalMenu();
}  // namespace GameScr
