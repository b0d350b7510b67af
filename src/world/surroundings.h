#pragma once
// The contents of the current account's map: players, monsters, NPCs, items and decorations. Positions are in map
// pixels.
#include "base/MyVector.h"

class BuNhin;
class Char;
class ChatPopup;
class ItemMap;
class ItemTree;
class Lanterns;
class Mob;
class MobSoul;
class Npc;
class TimecountDown;

namespace GameScr {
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
Ref<ChatPopup>& getPagedSpeech();  // see ChatPopup::getCurrent()
Ref<Char> findCharInMap(int charId);
Ref<BuNhin> buNhinAt(int index);
void clearWorldLists();  // the lists of players, monsters, NPCs, items, souls, dummies and effects
}  // namespace GameScr
