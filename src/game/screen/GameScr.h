#pragma once
// The game screen: one for each TAB, reached through Get or instance. GameScr is a namespace over many features; what
// stands here is what all of them share: the screen object, the camera and the lists of what is in the map. All state
// is that of the running TAB. Positions are map pixels.
#include "base/MyVector.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class BuNhin;
class Char;
class ItemMap;
class ItemTree;
class Lanterns;
class Mob;
class MobSoul;
class Npc;
class TimecountDown;

namespace GameScr {

// Forwards to the features: each adds its own rows, see panel_input.h, panel_paint.h and soft_keys.h.
class Screen : public mScreen {
 public:
  Screen();
  void switchToMe() override;
  void escape() override;
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool playsInBackground() const override { return true; }
};

Ref<Screen> Get(int tab);  // made on first use inside that TAB; TAB 0's for a number outside 0-5
Ref<Screen> instance();    // of the running TAB
void setCurrentInstance(Ref<Screen> screen);
void focusNext();  // the next one around that can be talked to, fought or picked up
void leave();      // to the start screen

// What is in the map. clearWorldLists empties the map's lists together.
MyVector<Char>& getCharsInMap();  // the other players
MyVector<Mob>& getMobs();
MyVector<Npc>& getNpcs();
MyVector<ItemMap>& getItemMaps();
MyVector<MobSoul>& getMobSouls();
MyVector<BuNhin>& getBuNhins();
MyVector<Lanterns>& getLanterns();
MyVector<ItemTree>& getTreesBack();  // behind the tiles
MyVector<ItemTree>& getTreesMid();   // over the tiles
MyVector<ItemTree>& getTreesTop();   // over the top layer
MyVector<TimecountDown>& getTimeCountdowns();
Ref<Char> findCharInMap(int charId);
Ref<BuNhin> buNhinAt(int index);
void clearWorldLists();

#define CAMERA_STATE(ROW)                                                      \
  ROW(int, getCameraTargetX, setCameraTargetX, targetX, 0)                     \
  ROW(int, getCameraTargetY, setCameraTargetY, targetY, 0)                     \
  ROW(int, getCameraMaxX, setCameraMaxX, maxX, 0)                              \
  ROW(int, getCameraMaxY, setCameraMaxY, maxY, 0)                              \
  ROW(int, getCameraYRemainder, setCameraYRemainder, yRemainder, 0) /* 1/16 */ \
  ROW(int, getCameraYSpeed, setCameraYSpeed, ySpeed, 0)                        \
  ROW(int, getTileStartX, setTileStartX, tileStartX, 0)                        \
  ROW(int, getTileStartY, setTileStartY, tileStartY, 0)                        \
  ROW(int, getTileEndX, setTileEndX, tileEndX, 0)                              \
  ROW(int, getTileEndY, setTileEndY, tileEndY, 0)
CAMERA_STATE(TAB_DECLARE)
int getCameraX();  // between two ticks while a frame is painted
int getCameraY();
void setCameraX(int x);
void setCameraY(int y);
}  // namespace GameScr
