#pragma once
// Gems gain levels when they are fed with other gems. This file tells the points of each level, and chooses gems of the
// bag to feed.
#include "game/items/items.h"

namespace GameScr {
constexpr int highestGemLevel = 10;
constexpr int gemRemovalOption = 122;  // option of equipment with gems: the price for taking them out

struct GemLevel {
  int toNext, gives;  // points needed for the next level; points that another gem gains from this one
};
GemLevel gemLevel(const Item& gem);
int gemPoints(const Item& gem);  // points that the gem has towards its next level

// The gems of the bag to feed: no more than the next level needs, and none above the level bestFed.
Items gemsToFeed(const Ref<Item>& gem, int bestFed);
}  // namespace GameScr
