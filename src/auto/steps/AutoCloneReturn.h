#pragma once
// Brings the running TAB's character back into its own body.
#include "base/MyVector.h"

class Command;

namespace AutoCloneReturn {
bool AnswerMenu(const MyVector<Command>& menu);  // of the keeper. True: taken, the player is not asked
}
