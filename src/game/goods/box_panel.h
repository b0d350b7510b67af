#pragma once
// The box from which the character of the current account takes items: its own chest, or another box that the server
// has opened in the same panel.
#include <string>

#include "panel/items/items.h"

namespace GameScr {
bool getIsItemBoxPanel();
void setCustomTakeOutLabel(const std::string& label);  // the soft key's caption while another box is open
Items& sourceBox();  // the box that was opened last; items from it may still arrive after the panel has closed
}  // namespace GameScr
