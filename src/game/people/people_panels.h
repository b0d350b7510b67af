#pragma once
// The panels that list people and parties. Each closes whatever is open and asks the server for its list. The friends,
// the players here, the versus and the challenge list are opened through game/panels.h.
namespace GameScr {
void openPartyPanel();
void openPartyFinder();
void openEnemyPanel();
void openCharsInMapPanel();  // the other players here
void openDunItemPanel();     // the versus list
void openChallengePanel();   // the ranked one
void openFriendPanel();
}  // namespace GameScr
