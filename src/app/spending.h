#pragma once
// What is spent, sold or thrown away by itself can't be got back: a TAB's settings for points, things, money and fights
// with people hold for the character that they were chosen for, and are there again when it returns. All others are the
// TAB's.
#include <string>

void spendAsChosenFor(const std::string& character);  // before it plays; says so when less is spent now
