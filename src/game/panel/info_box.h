#pragma once
// The message box of the current account's game screen: a title, and a text that can be scrolled.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class Command;

namespace GameScr {
void showInfoBox(const std::string& title, const std::string& text, bool isLow, const Ref<Command>& offer = nullptr);
void closeInfoBox();  // also closes the other panels, except the messages window
std::string getInfoBoxTitle();
const std::string& getInfoBoxText();
const Array<std::string>& getInfoBoxLines();  // the text, broken into lines
Ref<Command> getInfoBoxOffer();               // the command on the left soft key; null: none
}  // namespace GameScr
