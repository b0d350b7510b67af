#pragma once
// The main menu of the game, for the current account.
#include "ui/Action.h"

namespace GameScr {
void openMainMenu();
// Returns the action of the row "account verification", with which a guest registers, or null if the player is no
// guest or the level is too low. login/registration.cpp sets this function.
inline Action (*registration)() = nullptr;
}  // namespace GameScr
