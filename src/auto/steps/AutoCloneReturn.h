#pragma once
// During a hunt, summons the current account's clone again when it is gone, if the player wants that
// (Preferences::AutoCloneFarm).
#include "base/MyVector.h"

class Command;

namespace AutoCloneReturn {
bool AnswerMenu(const MyVector<Command>& menu);  // answers the clone keeper's menu; true: done, don't show it
}
