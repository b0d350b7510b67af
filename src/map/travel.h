#pragma once
// The running TAB's character goes to another map by itself, through doors and with people who know the way; where one
// is closed, it takes the next best way. The journey goes on with the TAB's ticks, on screen or not, until it is there
// or finds no way, which it says once; until somebody stops it, or the player takes a step of their own.
namespace TileMap {
constexpr int longestPauseMs = 5000;             // on each map, as the player sets it
enum class Travel { Arrived, UnderWay, NoWay };  // no way: for a minute it doesn't try again
Travel travelTo(int mapId);                      // begins; asked again and again, it tells how the journey goes
void forgetClosedWays();                         // the player wants them tried
void goToWaypoint(int door);                     // only through this door of the map
void stopTravel();
bool isTravelling();
int getTravelTarget();  // -1: none
bool isWalkedByHand();  // the player goes where they want
}  // namespace TileMap
