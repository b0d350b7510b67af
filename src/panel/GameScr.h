#pragma once
// The game screen of each account. Features use it to set its soft keys; its class is in screen/Screen.h. Many other
// headers add to the namespace GameScr, for example world/surroundings.h and world/camera.h.
#include "ui/Command.h"
#include "ui/mScreen.h"
#include "world/camera.h"
#include "world/surroundings.h"

namespace GameScr {
Ref<mScreen> Get(int tab);  // created on first use; for a number that isn't 0 to 5, the screen of tab 0
Ref<mScreen> instance();    // the screen of the current account
void setCurrentInstance(const Ref<mScreen>& screen);  // null: a new one is created on the next use

inline Ref<mScreen> (*makeScreen)() = nullptr;  // set by screen/Screen.cpp
}  // namespace GameScr
