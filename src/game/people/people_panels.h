#pragma once
// Opens the panels with lists of people and parties. Each closes all other panels first.
namespace GameScr {
void openPartyPanel();
void openPartyFinder();
void openEnemyPanel();
void openCharsInMapPanel();  // the other players in this map
void openDunItemPanel();     // duels to watch or join
void openChallengePanel();   // ranked players to challenge
void openFriendPanel();
}  // namespace GameScr
