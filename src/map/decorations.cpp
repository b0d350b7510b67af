#include "map/decorations.h"

#include "tabs/tab.h"

namespace {
struct State {
  std::unordered_map<int, Ref<Image>> images;
};
}  // namespace

std::unordered_map<int, Ref<Image>>& TileMap::getTreeImages() { return tab<State>().images; }
