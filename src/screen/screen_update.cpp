// Updates the game screen of the current account once a tick, also in the background. The table below has the steps in
// their order; steps with OnScreen only run for the shown account. An exception ends only its own step.
#include "auto/area_hunt.h"
#include "auto/auto_attack.h"
#include "base/guard.h"
#include "game/character/UiNotice.h"
#include "game/character/char_panel.h"
#include "game/fight/focus.h"
#include "map/ambience.h"
#include "map/canvas_background.h"
#include "map/minimap.h"
#include "panel/panel_state.h"
#include "panel/soft_keys.h"
#include "screen/Screen.h"
#include "screen/hud/BossNotice.h"
#include "screen/hud/Info.h"
#include "screen/hud/chat_box.h"
#include "screen/hud/info_block.h"
#include "screen/hud/status_bar.h"
#include "screen/returned_players.h"
#include "social/ChatTextField.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Scroll.h"
#include "world/SmallImage.h"
#include "world/TimecountDown.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/effects/Effect2.h"
#include "world/effects/EffectAuto.h"
#include "world/effects/Lanterns.h"
#include "world/effects/MobSoul.h"
#include "world/effects/dust.h"
#include "world/effects/hit_effects.h"
#include "world/items/ItemMap.h"
#include "world/monsters/EggMonters.h"
#include "world/monsters/Mob.h"

namespace {
// Caches are cleaned once in cacheTicks ticks; an egg whose frame is hatchedEgg is taken off the
// map.
constexpr int cacheTicks = 200, hatchedEgg = 6;

void updateEach(auto& list, std::string_view tag) {
  each(list, tag, [](auto& e) { e.update(); });
}

// Updates come first, so an element that finishes in this tick is also removed in this tick and
// isn't painted again.
void updateUntilFinished(auto& list, std::string_view tag) {
  updateEach(list, tag);
  // Goes through a copy, because removeElement changes the list itself.
  for (auto& e : list.copy())
    if (e->finished) list.removeElement(e);
}

void updateEggs() {
  auto& eggs = Mob::getEggList();
  updateEach(eggs, "egg");
  for (auto& egg : eggs.copy()) {
    // An egg on any other frame stays in the list and is looked at again in the next tick.
    if (egg->frame != hatchedEgg) continue;
    // There may be no monster for the egg; the egg is removed all the same.
    if (auto mob = EggMonters::getEggMob()) mob->status = Mob::MOVING;
    eggs.removeElement(egg);
  }
}

// Updates the character that the character panel shows, unless it is in the map and was updated already.
void updateViewedChar() {
  const auto viewed = GameScr::getViewedChar();
  // The steps for players and for the own character ran earlier in this tick, so another update
  // would move the same character on twice. The own character is recognized by its id, so a second
  // object with that id is left out as well.
  if (!viewed || viewed->charId == Char::ownChar()->charId || GameScr::getCharsInMap().contains(viewed)) return;
  viewed->update();
}

void forgetOldCaches() {
  // Runs at ticks 200, 400 and so on; at tick 201 the remainder is 1 and nothing happens.
  if (GameCanvas::gameTick % cacheTicks != 0) return;
  Char::evictEffectPartCache();
  EffectAuto::expireImages();
  EffectAuto::expireFrameData();
  SmallImage::purgeUnused();
}

enum Where { Everywhere, OnScreen };
// A step takes no arguments and works on the account that is current when update() is called.
struct Step {
  std::string_view tag;
  void (*run)();
  // A row without a third value also runs for accounts in the background. Mark a step OnScreen if
  // it should only work for the account that the player sees.
  Where where = Everywhere;
};
// The order matters where steps share data: the viewed character has to come after the players and
// the own character, because it relies on their updates being done.
constexpr Step steps[] = {
    {"auto fight",
     [] {
       // The flag is tested in every tick, so turning it off stops the fight steps from the next
       // tick on.
       if (GameScr::getIsTuDanh()) GameScr::autoFightStep();
     }},
    {"auto attack", GameScr::continueAutoAttack},
    {"PK mode", GameScr::sendAutoPkMode},
    {"countdowns", [] { updateUntilFinished(GameScr::getTimeCountdowns(), "countdown"); }},
    {"camera", GameScr::followCamera},
    {"panel scrolling",
     [] {
       GameScr::getPanelScroll().updatePos();
       GameScr::getDetailScroll().updatePos();
     }},
    {"minimap", TileMap::easeMinimap},
    {"top of the screen", GameScr::placeMinimap},
    {"flash", GameCanvas::updateFlash},

    {"players", [] { updateEach(GameScr::getCharsInMap(), "player"); }},
    {"players in view", GameScr::requestReturnedPlayers},
    {"own character", [] { Char::ownChar()->update(); }},
    {"focus",
     [] {
       // Hunt targets are only scanned when updateAutoFocus() returns true. Both run after the
       // players' step but before the monsters' step, so they see monsters as the last tick left
       // them.
       if (GameScr::updateAutoFocus()) GameScr::scanHuntTargets();
     }},
    {"monsters", [] { updateEach(GameScr::getMobs(), "monster"); }},
    {"NPCs", [] { updateEach(GameScr::getNpcs(), "NPC"); }},

    {"dust", GameCanvas::updateDust},
    {"fly texts", GameScr::updateFlyTexts},
    {"lanterns", [] { updateUntilFinished(GameScr::getLanterns(), "lantern"); }},
    {"hit splashes", GameScr::updateHitSplashes},
    {"clouds", GameCanvas::updateClouds},
    {"ground items", [] { updateEach(GameScr::getItemMaps(), "ground item"); }},
    {"souls", [] { updateEach(GameScr::getMobSouls(), "soul"); }},
    {"minimap target", TileMap::updateMinimapTarget},
    {"effects", Effect2::updateAll},
    {"eggs", updateEggs},

    {"chosen player", GameScr::applyCharFocus},
    {"soft keys", GameScr::updateSoftKeys, OnScreen},
    {"boss notice", BossNotice::update},
    {"bag notice", UiNotice::update},
    {"information", GameScr::updateInfoBlock, OnScreen},
    {"chat box", GameScr::updateChatBox, OnScreen},
    {"chat line", [] { ChatTextField::instance()->update(); }, OnScreen},
    {"ticker", Info::update},
    {"toasts", [] { InfoMe::update(GameScr::toastRoom()); }},
    {"viewed character", updateViewedChar},
    {"caches", forgetOldCaches, OnScreen},
};
}  // namespace

void GameScr::Screen::update() {
  // Read once, so that all steps of a tick agree on whether this account is shown, even if a step
  // changes that.
  const bool isOnScreen = ClientManager::isOnScreen();
  // Each step gets its own guard inside the loop; a single one around the loop would let one
  // exception drop all later steps of the tick.
  for (auto& step : steps)
    if (isOnScreen || step.where == Everywhere) guard(step.tag, step.run);
}
