#pragma once
// Finds the way through the region maps and the clan-war area. For most of their doors, no table says where they lead.
// An account learns where a door leads when its character goes through it, and saves that.
#include <optional>

namespace TileMap {
struct RouteStep;
}

namespace ClientRegionTravel {
bool isClanWarMap(int map);
bool leadsTo(int map);  // true for region maps and the clan-war area

void begin();  // call it when a journey begins: tries closed doors again
// The next step of the way. Nothing: no door is open now, an item is missing, or the clan war can't be entered from
// here.
std::optional<TileMap::RouteStep> nextStep(int from, int to);
void noteClosed(int map, int door);
}  // namespace ClientRegionTravel
