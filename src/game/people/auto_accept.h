#pragma once
// Accepts requests to join the party by rules that the player has set: class, level, clan. For the current account.
#include <string>

class Party;

namespace GameScr {
bool acceptsByRules(const Party& request);  // true: the request was accepted
void openAutoAcceptMenu();                  // the menu to set the rules
void toggleAutoAccept();
std::string autoAcceptSummaryText();
// True for players whom automatic play wants in the party, whatever the rules say. auto/steps/AutoParty.cpp sets this
// function.
inline bool (*isWantedInParty)(const std::string& name) = nullptr;
}  // namespace GameScr
