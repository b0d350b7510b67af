#pragma once
// Calls the running TAB's clone again when it is gone, and takes it back to where it hunted.
#include "base/MyVector.h"

class Command;

namespace AutoCloneReturn {
bool AnswerMenu(const MyVector<Command>& menu);  // of the keeper. True: taken, the player is not asked
}
