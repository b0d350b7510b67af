#pragma once
// The moving landscape behind the login screens. Each account has its own.
class mGraphics;

namespace backdrop {
void load();    // loads the chosen landscape
void choose();  // chooses a landscape for the next load()
void drift();   // moves it on; call it every tick
void paint(mGraphics& g);
}  // namespace backdrop
