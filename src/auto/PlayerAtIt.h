#pragma once
// The player goes before the automatic play, which does nothing but drink and eat while he is at it: while he moves the
// character or reads a menu, and until he has touched nothing for a minute when he has a shop, a workshop, a trade or
// the settings open there, or has taken it away from its hunt. One step asks this for all modes and steps.
bool IsPlayerAtIt();
void TakeByHand();  // he moves it, by a line, a menu or a map
void HandOver();    // he begins a mode: it plays at once

bool IsPlayerThere();  // he has touched the running TAB within a minute
