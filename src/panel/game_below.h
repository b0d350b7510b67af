#pragma once
// For a screen that is shown over the game: lets the game of the current account go on, but without the player's input.
#include "base/ref.h"

class mScreen;

void updateGameBelow(const Ref<mScreen>& shown);  // updates the game once, which may replace `shown` by another screen
