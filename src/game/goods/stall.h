#pragma once

namespace GameScr {
void startStall(bool isOpen);  // a panel with an empty price; false closes it
}
