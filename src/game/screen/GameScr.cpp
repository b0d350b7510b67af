#include "game/screen/GameScr.h"

#include <array>

#include "social/ChatPopup.h"
#include "tabs/moments.h"
#include "world/Char.h"
#include "world/ClientRender.h"
#include "world/Effect2.h"
#include "world/pending_damage.h"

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
};
struct State {
  CAMERA_STATE(TAB_FIELD)
  int x = 0, y = 0;
};
std::array<Ref<GameScr::Screen>, ClientManager::tabCount> screens;
const At end[] = {{Moment::TabClosing, "game screen", [] { GameScr::setCurrentInstance(nullptr); }}};
}  // namespace

namespace GameScr {
Ref<Screen> Get(int tab) {
  if (!ClientManager::isValidTab(tab)) tab = 0;
  auto& slot = screens[std::size_t(tab)];
  if (!slot) ClientManager::runInTab(tab, [&] { slot = make<Screen>(); });
  return slot;
}
Ref<Screen> instance() { return Get(ClientManager::getCurrentTab()); }
void setCurrentInstance(Ref<Screen> screen) { screens[std::size_t(ClientManager::getCurrentTab())] = screen; }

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

Ref<Char> findCharInMap(int charId) {
  for (auto& c : getCharsInMap())
    if (c && c->charId == charId) return c;
  return nullptr;
}
Ref<BuNhin> buNhinAt(int index) { return getBuNhins().elementAt(index); }

void clearWorldLists() {
  applyPendingDamage();
  auto& world = tab<World>();
  world.chars.removeAllElements();
  world.mobs.removeAllElements();
  world.npcs.removeAllElements();
  world.itemMaps.removeAllElements();
  world.mobSouls.removeAllElements();
  world.buNhins.removeAllElements();
  for (auto* effects : {&Effect2::getWorldEffects(), &Effect2::getWeatherEffects(), &Effect2::getHudEffects()})
    effects->removeAllElements();
  ChatPopup::setCurrent(nullptr);  // the paged speech bubble was one of these effects
  if (auto own = Char::peekOwnChar()) own->effectPaints.removeAllElements();
}

CAMERA_STATE(TAB_DEFINE)
int getCameraX() { return ClientRender::LerpCameraX(tab<State>().x); }
int getCameraY() { return ClientRender::LerpCameraY(tab<State>().y); }
void setCameraX(int x) { tab<State>().x = x; }
void setCameraY(int y) { tab<State>().y = y; }
}  // namespace GameScr
