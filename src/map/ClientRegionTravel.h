#pragma once
// Finds the way through the region maps and the clan-war area. No table says where their doors lead. Each account
// learns that when its character goes through them, and saves what it has learned.
#include <optional>

namespace TileMap {
struct RouteStep;
}

namespace ClientRegionTravel {
bool isClanWarMap(int map);
bool leadsTo(int map);  // true for the maps of these areas

void begin();  // call it when a journey begins: tries closed doors again
// The next step of the way. Nothing: no door is open now, or an item is missing; then the journey tries again later.
std::optional<TileMap::RouteStep> nextStep(int from, int to);
void noteClosed(int map, int door);
}  // namespace ClientRegionTravel
