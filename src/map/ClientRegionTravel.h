#pragma once
// Finds the way through the region maps and the clan-war area. No table says where most of their doors lead: an
// account learns it when its character goes through a door, and saves it.
#include <optional>

namespace TileMap {
struct RouteStep;
}

namespace ClientRegionTravel {
bool isClanWarMap(int map);
bool covers(int map);  // true for region maps and the clan-war area

void beginJourney();  // forgets which doors were closed
// The next step of the way. std::nullopt: no door is open now, an item is missing, or the clan war can't be entered
// from here.
std::optional<TileMap::RouteStep> nextStep(int from, int to);
void noteClosed(int map, int door);
}  // namespace ClientRegionTravel
