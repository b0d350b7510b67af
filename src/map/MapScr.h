#pragma once
// The map screen: the world with its places, or the map the character is in. A place that is chosen becomes the target
// of a journey. Each TAB has its own; the game goes on behind it.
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

  int selectedPlace = -1;  // a map; -1: none

 private:
  void layout();
  void moveCursor(int x, int y);
  void moveByKeys();
  void moveByPointer();
  void look();
  void travel();
  void turnOver();  // from the world to the area, and back
  void paintMap(mGraphics& g);
  void paintWorld(mGraphics& g);

  bool showsMap_ = false;  // the one the character is in, not the world
  Ref<Image> laidOut_;     // the picture for which the view was set up
  bool isGameWanted_ = false;
  int cursorX_ = 0, cursorY_ = 0, cursorMaxX_ = 0, cursorMaxY_ = 0;
  Eased viewX_, viewY_;
  int viewMaxX_ = 0, viewMaxY_ = 0;
  int pictureX_ = 0, pictureY_ = 0;
  bool isDragging_ = false;
  int dragX_ = 0, dragY_ = 0;
};

namespace GameScr {
void openWorldMap();  // not from the maps of events
}
