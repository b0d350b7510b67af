#pragma once
// The running TAB's game goes on under a screen that lies over it, and doesn't hear the player meanwhile.
#include "base/ref.h"

class mScreen;

void updateGameBelow(const Ref<mScreen>& shown);  // one tick; another screen may be there afterwards
