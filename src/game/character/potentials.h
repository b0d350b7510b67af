#pragma once
// The list of the four potentials of the player's character, and the menu that raises them. The skill tab shows the
// list, and so does a page of the beast tab (potential_tab.cpp).
#include "ui/Command.h"
#include "ui/area.h"

class mGraphics;

namespace potentials {
constexpr int count = 4;

void paint(mGraphics& g, const Area& list, int selected);  // also a hint for the selected one, below the list
void paintPoints(mGraphics& g, int x, int y, int width);   // the points that can be spent
int tapped(const Area& list);                              // -1: none
Ref<Command> addKey(int potential);                        // a soft key that opens the menu
}  // namespace potentials

// A menu to spend potential or skill points: one, or a number that the player types.
void openPointsMenu(Action one, Action several, const Value& param);
void askPoints(Action typed, const Value& param);
int typedPoints(int available);  // the number typed by the player; 0: it was invalid, and the player has been told
