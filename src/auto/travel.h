#pragma once
// Lets the current account's character travel to another map by itself: through doors, with the help of NPCs and with
// passes. If a way is closed, the journey takes the next best one. It goes on in a background account as well. It ends
// on arrival, with stopTravel(), when the player moves the character, or when it fails. The player is told once that a
// map can't be reached.
namespace TileMap {
constexpr int longestPauseMs = 5000;  // the highest value of the player's setting for the pause on each map
// After a journey has failed, travelTo() returns NoWay for the same target for up to five minutes while the character
// is on the map where the journey ended.
enum class Travel { Arrived, UnderWay, NoWay };
Travel travelTo(int mapId);   // starts a journey; call it again to know how it goes
void forgetClosedWays();      // call it before a journey that the player orders: tries closed ways again
void goToWaypoint(int door);  // goes only through this door of the map
void continueTravel();        // call once a tick
void stopTravel();
bool isTravelling();
int getTravelTarget();   // -1: none
bool isPlayerWalking();  // the player moves the character with the keys
}  // namespace TileMap
