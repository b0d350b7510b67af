#pragma once
// The list of all clans, where the player can ask to join one, and the list of players who ask to join the own clan.
// Each list closes all other panels when it opens. Of the current account.
namespace ClanList {
void openClans();
void openApplicants();  // only for officers of a clan; other players get a message
}  // namespace ClanList
