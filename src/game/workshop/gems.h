#pragma once
// Gems gain levels when they are fed with other gems. This file tells the points of each level, and chooses gems of the
// bag to feed.
#include "panel/items/items.h"

namespace GameScr {
constexpr int highestGemLevel = 10;
constexpr int gemRemovalOption = 122;  // the option of equipment that tells the price for taking out its gems

// The points that a gem needs for its next level, and those that it gives when it is fed to another gem.
struct GemLevel {
  int pointsToNext, pointsWhenFed;
};
GemLevel gemLevel(const Item& gem);
int gemPoints(const Item& gem);  // points that the gem has towards its next level

// The gems of the bag to feed: no more than the next level needs, and none above the level bestFed.
Items gemsToFeed(const Ref<Item>& gem, int bestFed);
}  // namespace GameScr
