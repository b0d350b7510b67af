#pragma once
// Opens the panels with lists of people and parties. Each first closes the other panels, except the messages window.
namespace GameScr {
void openPartyPanel();
void openPartyFinder();
void openEnemyPanel();
void openCharsInMapPanel();  // the other players in this map
void openDunItemPanel();     // duels to watch or join
void openChallengePanel();   // ranked players to challenge
void openFriendPanel();
}  // namespace GameScr
