/*
 * Holds the contents of the map in one World for each TAB. The getters look up the running TAB's
 * World at each call and return references into it, so changes by a caller act on the list itself.
 * clearWorldLists() empties most of it together with the effects.
 */
#include "world/surroundings.h"

#include "tabs/tab.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/effects/Effect2.h"

namespace {
struct World {
  MyVector<Char> chars;
  MyVector<Mob> mobs;
  MyVector<Npc> npcs;
  MyVector<ItemMap> itemMaps;
  MyVector<MobSoul> mobSouls;
  MyVector<BuNhin> buNhins;
  MyVector<Lanterns> lanterns;
  MyVector<ItemTree> treesBack, treesMid, treesTop;
  MyVector<TimecountDown> countdowns;
  Ref<ChatPopup> pagedSpeech;
};
}  // namespace

namespace GameScr {
MyVector<Char>& getCharsInMap() { return tab<World>().chars; }
MyVector<Mob>& getMobs() { return tab<World>().mobs; }
MyVector<Npc>& getNpcs() { return tab<World>().npcs; }
MyVector<ItemMap>& getItemMaps() { return tab<World>().itemMaps; }
MyVector<MobSoul>& getMobSouls() { return tab<World>().mobSouls; }
MyVector<BuNhin>& getBuNhins() { return tab<World>().buNhins; }
MyVector<Lanterns>& getLanterns() { return tab<World>().lanterns; }
MyVector<ItemTree>& getTreesBack() { return tab<World>().treesBack; }
MyVector<ItemTree>& getTreesMid() { return tab<World>().treesMid; }
MyVector<ItemTree>& getTreesTop() { return tab<World>().treesTop; }
MyVector<TimecountDown>& getTimeCountdowns() { return tab<World>().countdowns; }
Ref<ChatPopup>& getPagedSpeech() { return tab<World>().pagedSpeech; }

Ref<Char> findCharInMap(int charId) {
  // The lists may contain empty Refs, so each entry is checked before its id is read.
  for (auto& c : getCharsInMap())
    if (c && c->charId == charId) return c;
  return nullptr;
}
Ref<BuNhin> buNhinAt(int index) { return getBuNhins().elementAt(index); }

void clearWorldLists() {
  // Has to come first, while the characters and monsters are still in their lists.
  applyPendingDamage();
  // Trees, lanterns and countdowns are not emptied here.
  auto& world = tab<World>();
  world.chars.removeAllElements();
  world.mobs.removeAllElements();
  world.npcs.removeAllElements();
  world.itemMaps.removeAllElements();
  world.mobSouls.removeAllElements();
  world.buNhins.removeAllElements();
  for (auto* effects : {&Effect2::getWorldEffects(), &Effect2::getWeatherEffects(), &Effect2::getHudEffects()})
    effects->removeAllElements();
  world.pagedSpeech = nullptr;  // it was one of these effects
  // The own character outlives the clearing and loses just its effectPaints. There may be no
  // character yet, hence the check.
  if (auto own = Char::peekOwnChar()) own->effectPaints.removeAllElements();
}
}  // namespace GameScr
