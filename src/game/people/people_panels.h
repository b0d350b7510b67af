#pragma once
// The panels with lists of people and parties. Of the current account.
namespace GameScr {
bool getIsPartyPanel();
bool getIsFriendPanel();
bool getIsCharsInMapPanel();
void openPartyPanel();
void openPartyFinder();
void openEnemyPanel();
void openCharsInMapPanel();  // the other players in this map
void openDunItemPanel();     // duels to watch or join
void openChallengePanel();   // ranked players to challenge
void openFriendPanel();
}  // namespace GameScr
