#pragma once
// What the running TAB's character takes things from: its chest, or what the server has opened under another name.
#include "game/goods/goods_state.h"

namespace GameScr {
void leaveBox();        // on closing: what lies under another name isn't the chest's
Items& boxTakenFrom();  // also just after it has closed: what was taken last is still on its way
}  // namespace GameScr
