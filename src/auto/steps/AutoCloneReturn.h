#pragma once
// Calls the running TAB's clone again when it is gone.
#include "base/MyVector.h"

class Command;

namespace AutoCloneReturn {
bool AnswerMenu(const MyVector<Command>& menu);  // of the keeper. True: taken, the player is not asked
}
