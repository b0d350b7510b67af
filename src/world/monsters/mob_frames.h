#pragma once
// The frame that a monster shows in a tick. It depends on the template; most tables begin at template 168.
#include "world/monsters/Mob.h"

int moveFrame(const Mob& m, int tick);
int idleFrame(const Mob& m, int tick);
int riseFrame(const Mob& m, int tick);  // while the monster goes into hiding; -1: keep the current frame
int attackFrame(const Mob& m, int tick);
int hurtFrame(const Mob& m);
int deathFrame(const Mob& m);
int standFrame(const Mob& m);
int attackStartIndex(const Mob& m, int tick);

// The frame at seqIndex in a sequence of a boss. The current frame if the sequence is shorter.
int sequenceFrame(const Mob& m, const Array<int>& sequence);
