#pragma once
// Tells whether the camera of the current account shows a point of the map.
bool isInWorldView(int x, int y);  // also true a little below the screen, because pictures reach up from there
