#pragma once
// The map screen. It shows the world with its places, or the map that the character is on. The player can select a
// place of the world and travel there. The game goes on behind the screen. Each account has its own map screen.
#include "map/eased.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class Image;

class MapScr : public mScreen, public Actor {
 public:
  static Ref<MapScr> getInstance();

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool playsInBackground() const override { return true; }

  int selectedPlace = -1;  // a map id; -1: none

 private:
  void layout();
  void moveCursor(int x, int y);
  void moveByKeys();
  void moveByPointer();
  void scrollToCursor();
  void travel();
  void toggleView();  // switches between the world and the current map
  void paintMap(mGraphics& g);
  void paintWorld(mGraphics& g);

  bool showsCurrentMap_ = false;  // false: the world
  Ref<Image> laidOutPicture_;     // the map's picture at the last layout(); a new picture needs a new layout
  bool isPlayerNeeded_ = false;   // true: a panel has opened in the game behind the map, or the character has died
  int cursorX_ = 0, cursorY_ = 0, cursorMaxX_ = 0, cursorMaxY_ = 0;
  Eased viewX_, viewY_;
  int viewMaxX_ = 0, viewMaxY_ = 0;
  int pictureX_ = 0, pictureY_ = 0;
  bool isDragging_ = false;
  int dragX_ = 0, dragY_ = 0;
};

namespace GameScr {
void openWorldMap();  // does nothing on maps with an achievement counter
// Takes the character to a place of the world map. auto/steps/ordered_moves.cpp sets this function.
inline void (*travelToPlace)(int map) = nullptr;
}  // namespace GameScr
