#pragma once
// What the camera of the current account shows of the map.
bool isInWorldView(int x, int y);  // also true a little below the screen, because pictures reach up from there
