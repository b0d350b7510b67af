#pragma once
// The list of all clans, with the way to ask to join one, and the list of those who ask to join the own clan. Of the
// running TAB; opening either closes other panels.
namespace ClanList {
void openClans();
void openApplicants();  // for the officers of a clan; others are told so
}  // namespace ClanList
