#pragma once
// The game screen's message box: a title and a text with a scroll bar. Of the running TAB.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class Command;

namespace GameScr {
void showInfoBox(const std::string& title, const std::string& text, bool isLow, const Ref<Command>& offer = nullptr);
void closeInfoBox();  // and every panel
std::string getInfoBoxTitle();
const std::string& getInfoBoxText();
const Array<std::string>& getInfoBoxLines();  // as much of it as each has room for
Ref<Command> getInfoBoxOffer();               // its left key
}  // namespace GameScr
