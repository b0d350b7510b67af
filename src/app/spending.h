#pragma once
// What the program spends by itself can't be got back: a TAB's settings for points, purchases and the smith hold for
// the character that they were chosen for, and are there again when it returns. All others are for whoever plays in the
// TAB.
#include <string>

void spendAsChosenFor(const std::string& character);  // before it plays; says so when less is spent now
