#pragma once
// The game screen, as the features see it: they set its soft keys. Each account has its own. Its class is in
// screen/Screen.h. GameScr is a namespace that many features share; see also world/surroundings.h, for what is in the
// map, and world/camera.h.
#include "ui/Command.h"
#include "ui/mScreen.h"
#include "world/camera.h"
#include "world/surroundings.h"

namespace GameScr {
Ref<mScreen> Get(int tab);  // created on first use; for a number that isn't 0 to 5, the screen of tab 0
Ref<mScreen> instance();    // the screen of the current account
void setCurrentInstance(const Ref<mScreen>& screen);

inline Ref<mScreen> (*makeScreen)() = nullptr;  // set by screen/Screen.cpp
}  // namespace GameScr
