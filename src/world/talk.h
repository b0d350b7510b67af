#pragma once
// The own character turns to somebody to talk, and away from whatever else it had in focus: answers are for whom it
// looks at.
#include "base/ref.h"

class Npc;

void turnTo(const Ref<Npc>& npc);
