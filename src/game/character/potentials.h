#pragma once
// The four potentials of the own character as a list, and the menu that raises them. They are shown beside its skills
// and alone.
#include "ui/Command.h"
#include "ui/area.h"

class mGraphics;

namespace potentials {
constexpr int count = 4;

void paint(mGraphics& g, const Area& list, int selected);  // with a hint for the selected one below it
void paintPoints(mGraphics& g, int x, int y, int width);   // how many are to be spent
int tapped(const Area& list);                              // -1: none
Ref<Command> addKey(int potential);                        // opens the menu
}  // namespace potentials

// Spending points, of whatever kind: one of them, or as many as are typed.
void openPointsMenu(Action one, Action several, const Value& param);
void askPoints(Action typed, const Value& param);
int typedPoints(int available);  // 0: nothing to do, the player knows why
