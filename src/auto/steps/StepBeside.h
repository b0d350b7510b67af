#pragma once
// Takes the running TAB's character so near to somebody that it can talk to him, hit him or pick something up.

constexpr int talkReach = 22;
bool StepBeside(int x, int y, int reach = talkReach);  // true: it was there; false: it has just made the step
