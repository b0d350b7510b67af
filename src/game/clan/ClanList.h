#pragma once
// The list of all clans, where the player can ask to join one, and the list of players who ask to join the own clan.
// Opening one calls closeAllPanels() first. Of the current account.
namespace ClanList {
void openClans();
void openApplicants();  // only for officers of a clan; other players get a message
}  // namespace ClanList

namespace GameScr {
bool getIsClanListPanel();
}
