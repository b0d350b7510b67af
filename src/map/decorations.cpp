/*
 * Looks up the picture by treeId at each paint, so one that is added to the tab's table later
 * appears without touching the tree.
 */
#include "map/decorations.h"

#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"

namespace {
struct State {
  std::unordered_map<int, Ref<Image>> images;
};
}  // namespace

std::unordered_map<int, Ref<Image>>& TileMap::getTreeImages() { return tab<State>().images; }

Ref<Image> ItemTree::getImage() const {
  auto& images = TileMap::getTreeImages();
  // find() adds no empty entry for an unknown id.
  auto it = images.find(treeId);
  return it == images.end() ? Ref<Image>() : it->second;
}

void ItemTree::paint(mGraphics& g) { g.drawImage(getImage(), x, y, mGraphics::BOTTOM_CENTER); }
