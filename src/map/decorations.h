#pragma once
// Trees and other pictures that the server has put on the current account's map.
#include <unordered_map>

#include "base/ref.h"

class Image;
class mGraphics;

class ItemTree : public Object {
 public:
  ItemTree(int tileX, int tileY) : x(tileX * 24 + 12), y(tileY * 24 + 26) {}
  Ref<Image> getImage() const;
  void paint(mGraphics& g);

  int treeId = 0;
  int x = 0, y = 0;
};

namespace TileMap {
std::unordered_map<int, Ref<Image>>& getTreeImages();  // by treeId
}
