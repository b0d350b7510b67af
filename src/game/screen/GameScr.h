#pragma once
// The game screen. Each account has its own: Get(tab) or instance(). GameScr is a namespace that many features share;
// this header has what all of them need: the screen object, the camera, and the lists of what is in the map. The camera
// and the lists are those of the current account. Positions are in map pixels.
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

// Runs the tables in screen_update.cpp, screen_input.cpp and screen_paint.cpp. Panels add rows of their own: see
// panel_input.h, panel_paint.h and soft_keys.h.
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

Ref<Screen> Get(int tab);  // created on first use; for a number that isn't 0 to 5, the screen of tab 0
Ref<Screen> instance();    // the screen of the current account
void setCurrentInstance(Ref<Screen> screen);
void focusNext();  // puts the next player, monster, NPC or item nearby into focus
void leave();      // returns to the start screen

// What is in the map. clearWorldLists() empties the lists of players, monsters, NPCs, items, souls and dummies, and all
// effects.
MyVector<Char>& getCharsInMap();  // the other players, and all clones
MyVector<Mob>& getMobs();
MyVector<Npc>& getNpcs();
MyVector<ItemMap>& getItemMaps();
MyVector<MobSoul>& getMobSouls();
MyVector<BuNhin>& getBuNhins();
MyVector<Lanterns>& getLanterns();
MyVector<ItemTree>& getTreesBack();  // behind the tiles
MyVector<ItemTree>& getTreesMid();   // over the tiles
MyVector<ItemTree>& getTreesTop();   // over the front tiles
MyVector<TimecountDown>& getTimeCountdowns();
Ref<Char> findCharInMap(int charId);
Ref<BuNhin> buNhinAt(int index);
void clearWorldLists();

#define CAMERA_STATE(ROW)                                                               \
  ROW(int, getCameraTargetX, setCameraTargetX, targetX, 0)                              \
  ROW(int, getCameraTargetY, setCameraTargetY, targetY, 0)                              \
  ROW(int, getCameraMaxX, setCameraMaxX, maxX, 0)                                       \
  ROW(int, getCameraMaxY, setCameraMaxY, maxY, 0)                                       \
  ROW(int, getCameraYRemainder, setCameraYRemainder, yRemainder, 0) /* in 1/16 pixel */ \
  ROW(int, getCameraYSpeed, setCameraYSpeed, ySpeed, 0)                                 \
  ROW(int, getTileStartX, setTileStartX, tileStartX, 0)                                 \
  ROW(int, getTileStartY, setTileStartY, tileStartY, 0)                                 \
  ROW(int, getTileEndX, setTileEndX, tileEndX, 0)                                       \
  ROW(int, getTileEndY, setTileEndY, tileEndY, 0)
CAMERA_STATE(TAB_DECLARE)
int getCameraX();  // while a frame is painted, a position between those of the last two ticks
int getCameraY();
void setCameraX(int x);
void setCameraY(int y);
}  // namespace GameScr
