#pragma once
// The pictures of tiles: read in the background, one after another, and shared by all TABs for the whole run. What has
// not come yet, or is missing, draws nothing.
#include <array>
#include <string>

#include "base/ref.h"

class Image;
struct ImageLoad;

namespace TileMap {
constexpr int tileImageCount = 150;

// Those of one tileset, counted from 0: the one of tile id 1.
class TileImages {
 public:
  TileImages(std::string folder, int firstNumber) : folder_(std::move(folder)), firstNumber_(firstNumber) {}
  void load(int index, int priority);  // higher ones come first
  bool isDone(int index) const;        // it is there, or will never be
  const Ref<Image>& get(int index) const;
  std::string path(int index) const;

 private:
  const ImageLoad* find(int index) const;
  std::string folder_;
  int firstNumber_;
  std::array<Ref<ImageLoad>, tileImageCount> loads_;
};
TileImages& tileImages(int tileset);
TileImages& minimapCells(int tileset);  // 2 x 2 logical pixels for each tile

std::array<bool, tileImageCount> usedTiles();  // in the running TAB's map
void loadTileImages();                         // of that map, those in sight first
}  // namespace TileMap
