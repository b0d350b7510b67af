#pragma once
// The pictures of tiles. They are loaded in the background, and all accounts share them until the program ends. A
// picture that is missing or not loaded yet isn't painted.
#include <array>
#include <string>

#include "base/ref.h"
#include "base/routine.h"

class Image;
struct ImageLoad;

namespace TileMap {
constexpr int tileImageCount = 150;

// The pictures of one tileset. Index 0 belongs to tile id 1.
class TileImages {
 public:
  TileImages(std::string folder, int firstNumber) : folder_(std::move(folder)), firstNumber_(firstNumber) {}
  void load(int index, int priority);  // higher priorities are loaded first
  bool isDone(int index) const;        // loaded, or known to be missing
  const Ref<Image>& get(int index) const;
  std::string path(int index) const;

 private:
  const ImageLoad* find(int index) const;
  std::string folder_;
  int firstNumber_;
  std::array<Ref<ImageLoad>, tileImageCount> loads_;
};
TileImages& tileImages(int tileset);
TileImages& minimapCells(int tileset);  // for the minimap: 2 x 2 logical pixels for each tile

std::array<bool, tileImageCount> usedTiles();  // for each picture: true if the current account's map needs it
void loadTileImages();  // loads the pictures that the current account's map needs, those in sight first
// Reads all tile pictures once. The operating system then has the files in its cache, and the tiles of a new map appear
// sooner.
Routine readTileImages();
}  // namespace TileMap
