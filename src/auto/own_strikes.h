#pragma once
// Blows of the running TAB's automatic play that the server has yet to answer. On a slow line a monster stands there
// for a while after the blow that fells it: who picks up nothing goes on to the next one.
#include "base/base.h"

class Mob;

namespace own_strikes {
void begin(const Ref<Mob>& mob, int skillId);
void answered(const Ref<Mob>& mob, std::int64_t damage);
bool willFell(const Ref<Mob>& mob);
}  // namespace own_strikes
