#pragma once
// Whoever has a field open writes, and need not look at it. When something else than his own key or tap takes it away
// or covers it, what he types goes nowhere, and he is told, until he does what only somebody does who looks, or stops
// for long. All of it is about the TAB on screen.
#include "base/ref.h"

class TField;
namespace port {
struct Event;
}

namespace writer {
Ref<TField> field();  // that gets what is typed. A menu takes the keys, but for one that lies unseen below a dialog
bool isLetter(const port::Event& e);     // or takes one away
bool isWriting();                        // a letter came just now, and more will follow
bool goesNowhere(const port::Event& e);  // what was meant for another field, or for one that can't be read yet
void follow();                           // every frame
void noteAct();                          // what changes now is his own doing
void noteUncovered();                    // his field can be written in again
}  // namespace writer
