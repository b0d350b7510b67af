#pragma once
// The player's hands go before the automatic play. AutoStep::PlayerAtIt alone asks whether they are at work, and tells
// the others by Moment::PlayerAtIt, in each tick. They are, while the player moves the character or reads a menu; and
// until nothing there has been touched for a minute, while something is open that the play would close or spoil, or the
// player has led the character away from its hunt. Meanwhile it defends itself, drinks and eats, and goes nowhere.
void TakeByHand();  // the player moves the character, by a line, a menu or a map
void HandOver();    // the player begins a mode, which plays at once
