#pragma once
// What the running TAB's camera sees of the map.
bool isInWorldView(int x, int y);  // with some room below for what stands on the ground there
