#pragma once
// An item on the ground: falls from who dropped it, flies to who picks it up. ItemTree: a decoration of the map.
#include <cstdint>

#include "base/ref.h"

class Image;
class ItemTemplate;
class mGraphics;

class ItemMap : public Object {
 public:
  enum Status { DROPPED, LYING, PICKED };  // picked: it flies to a character

  ItemMap(int itemMapId, int templateId, int fromX, int fromY, int x, int y);  // dropped
  ItemMap(int itemMapId, int templateId, int x, int y);                        // lying there already

  int getX() const;
  int getY() const;
  void flyTo(int x, int y);
  void update();
  void paint(mGraphics& g);
  bool isDropOld() const;

  int x = 0, y = 0;
  int xTo = 0, yTo = 0;
  int vx = 0, vy = 0;
  int itemMapId = 0;
  Ref<ItemTemplate> template_;
  Ref<Image> image;    // its own; null: the icon of its template
  int status = LYING;  // below DROPPED it rises
  int size = 24;
  std::int64_t dropTime = 0;
  bool pickRequested = false;
  bool isThrownAway = false;  // by the running TAB's character: it doesn't take that up again by itself
  bool isOthers = false;      // left by a monster that somebody else has killed
};

class ItemTree : public Object {
 public:
  ItemTree(int tileX, int tileY) : x(tileX * 24 + 12), y(tileY * 24 + 26) {}
  Ref<Image> getImage() const;
  void paint(mGraphics& g);

  int treeId = 0;
  int x = 0, y = 0;
};
