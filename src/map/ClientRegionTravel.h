#pragma once
// The region maps and the clan-war area: no table says where their doors lead. Each account learns it, by whatever way
// it goes through them, and remembers it in a record.
#include <optional>

namespace TileMap {
struct RouteStep;
}

namespace ClientRegionTravel {
bool isClanWarMap(int map);
bool leadsTo(int map);  // such a map

void begin();  // a journey: doors may have opened since the last one
// The next step there; nothing: no door is open now, or an item is missing. Travel goes on trying.
std::optional<TileMap::RouteStep> nextStep(int from, int to);
void noteClosed(int map, int door);
}  // namespace ClientRegionTravel
