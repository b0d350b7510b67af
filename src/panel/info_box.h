#pragma once
// The message box of the current account's game screen: a title, and a text that can be scrolled.
#include <string>

#include "base/ref.h"

class Command;

namespace GameScr {
// offer: the command on the left soft key; null: none
void showInfoBox(const std::string& title, const std::string& text, bool isLow, const Ref<Command>& offer = nullptr);
bool getIsInfoBoxPanel();
void closeInfoBox();  // also closes the other panels, except the messages window
}  // namespace GameScr
