#pragma once
// Gems gain levels when they are fed with other gems. This file tells the points of each level, and chooses gems of the
// bag to feed.
#include "game/items/items.h"

namespace GameScr {
constexpr int highestGemLevel = 10;
constexpr int gemRemovalOption = 122;  // option of equipment with gems: the price for taking them out

struct GemLevel {
  int toNext, gives;  // points needed for the next level; points that a gem gains when it is fed this one
};
GemLevel gemLevel(const Item& gem);
int gemPoints(const Item& gem);  // points that the gem has towards its next level

// The gems of the bag to feed: as many as needed for the next level, or all if there are fewer. Gems above the level
// bestFed are kept.
Items gemsToFeed(const Ref<Item>& gem, int bestFed);
}  // namespace GameScr
