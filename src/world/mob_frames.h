#pragma once
// Which picture a monster shows at a tick, by template: tables for the templates from 168 on. -1: keep the current one.
#include "world/Mob.h"

int moveFrame(const Mob& m, int tick);
int idleFrame(const Mob& m, int tick);
int riseFrame(const Mob& m, int tick);  // while it goes into hiding
int attackFrame(const Mob& m, int tick);
int hurtFrame(const Mob& m);
int deathFrame(const Mob& m);
int standFrame(const Mob& m);
int attackStart(const Mob& m, int tick);

// A boss's frame in a sequence of its template; the current one when the sequence has none there.
int sequenceFrame(const Mob& m, const Array<int>& sequence);
