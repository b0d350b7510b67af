#pragma once
// An item on the ground. It falls from the monster or player that dropped it, and flies to the character that picks it
// up.
#include <cstdint>

#include "base/ref.h"
#include "world/Moving.h"

class Image;
class ItemTemplate;
class mGraphics;

class ItemMap : public Object, public Moving {
 public:
  enum Status { DROPPED, LYING, PICKED };  // PICKED: flies to a character and disappears

  ItemMap(int itemMapId, int templateId, int fromX, int fromY, int x, int y);  // falls from fromX, fromY to x, y
  ItemMap(int itemMapId, int templateId, int x, int y);                        // lies at x, y

  void flyTo(int x, int y);
  void update();
  void paint(mGraphics& g);
  bool isDropOld() const;  // true 15 s after the item was dropped

  int xTo = 0, yTo = 0;
  int vx = 0, vy = 0;
  int itemMapId = 0;
  Ref<ItemTemplate> template_;
  Ref<Image> image;    // null: the icon of its template
  int status = LYING;  // a Status; negative while the item still rises
  int size = 24;
  std::int64_t dropTime = 0;
  bool pickRequested = false;
  bool isDroppedByOwnChar = false;  // dropped by the player's character, which doesn't pick it up again by itself
  bool isOthersLoot = false;        // from a monster that another player has probably killed
};
