#pragma once
// Takes the running TAB's character so near to a person, a monster or a thing that it can talk, strike or pick up.

constexpr int talkReach = 22;
bool StepBeside(int x, int y, int reach = talkReach);  // true: it was there; false: it has just made the step
