#pragma once
// Gems gain levels by being fed others: what each level takes and gives, and which ones of the bag to feed.
#include "game/goods/goods_state.h"

namespace GameScr {
constexpr int highestGemLevel = 10;
constexpr int gemRemovalOption = 122;  // of equipment that holds gems: what taking them out costs

struct GemLevel {
  int toNext, gives;  // points
};
GemLevel gemLevel(const Item& gem);
int gemPoints(const Item& gem);  // towards its next level

// As many of the other gems in the bag as it takes for the next level, or all there are; no better ones than that.
Items gemsToFeed(const Ref<Item>& gem, int bestFed);
}  // namespace GameScr
