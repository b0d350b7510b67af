#pragma once
// Two lists for the current account: all clans, which the player can ask to join, and the players who ask to join the
// clan of the player's character. Opening a list calls closeAllPanels() first.
namespace ClanList {
void openClans();
void openApplicants();  // only for officers of a clan; other players get a message
}  // namespace ClanList

namespace GameScr {
bool getIsClanListPanel();
}
