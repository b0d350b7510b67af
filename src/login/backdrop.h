#pragma once
// The landscape that drifts past behind the screens before the game. Each TAB has its own.
class mGraphics;

namespace backdrop {
void load();    // the landscape chosen last
void choose();  // another one, from the next load on
void drift();   // every tick
void paint(mGraphics& g);
}  // namespace backdrop
