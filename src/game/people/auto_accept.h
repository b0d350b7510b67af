#pragma once
// Accepts requests to join the party by rules that the player has set: class, level, clan. For the current account.
#include <string>

class Party;

namespace GameScr {
bool acceptsByRules(const Party& request);  // true: the request was accepted
void openAutoAcceptMenu();                  // the menu to set the rules
void toggleAutoAccept();
std::string autoAcceptSummaryText();
}  // namespace GameScr

// Players whom a feature wants in the party are accepted whatever the rules say. The feature adds a row beside its
// code:
//   const WantedInParty row(isWanted);
class WantedInParty {
 public:
  WantedInParty(bool (*isWanted)(const std::string& name));
};
