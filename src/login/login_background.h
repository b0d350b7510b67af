#pragma once
// The moving landscape behind the login screens. Each account has its own.
class mGraphics;

namespace login_background {
void load();    // loads the chosen landscape, or that of the last map
void choose();  // chooses a landscape for the next load()
void drift();   // moves the landscape; call it every tick
void paint(mGraphics& g);
}  // namespace login_background
