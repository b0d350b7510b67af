// Handles taps on the HUD, and the digit keys for skills. Once a tick, the pieces of the HUD are asked in turn until
// one uses the pointer. The world comes last.
#include "screen/hud/hud_touch.h"

#include <algorithm>

#include "game/fight/digit_keys.h"
#include "game/fight/revival.h"
#include "game/fight/skill_use.h"
#include "game/shop/open_shop.h"
#include "game/world_map/MapScr.h"
#include "map/minimap.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "screen/hud/GamePad.h"
#include "screen/hud/chat_box.h"
#include "screen/hud/combat_hud.h"
#include "screen/hud/features.h"
#include "screen/hud/hud.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_layout.h"
#include "screen/hud/info_block.h"
#include "screen/hud/player_list.h"
#include "screen/hud/status_bar.h"
#include "screen/hud/tracker.h"
#include "screen/key_sequence.h"
#include "screen/menu/quick_menu.h"
#include "screen/own_control.h"
#include "screen/world_touch.h"
#include "settings/ClientSettings.h"
#include "social/ChatPopup.h"
#include "social/ChatTextField.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Menu.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/kinds.h"

namespace {
// True if the area was tapped; clears the tap then. While the pointer is down on the area, the control with that code
// is painted as pressed.
bool isTapped(const Area& area, int code) {
  if (!GameCanvas::isPointerClick() || !area.isHeld()) return false;
  mScreen::touchedButton = code;
  if (!GameCanvas::isPointerJustRelease()) return false;
  GameCanvas::consumeTap();
  return true;
}

// True while the pointer is down, if the press began on the area. Nothing else may use the pointer then.
bool holdsPointer(const Area& area) {
  return GameCanvas::isPointerDown() && area.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst());
}

// True if the pointer is on an open panel. The minimap can be tapped beside a panel, but not through one.
bool isUnderPanel() {
  const Area panel{GameScr::getPopupX(), GameScr::getPopupY(), GameScr::getPopupWidth(), GameScr::getPopupHeight()};
  return GameScr::isAnyPanelOpen() && panel.holds(GameCanvas::px(), GameCanvas::py());
}

// False while the interface is hidden, and while the server asks for a sequence of keys. The tracker, the lines about
// new messages and the minimap aren't shown then.
bool areCornersShown() { return !Char::ownChar()->isHudHidden && !GameScr::isInterfaceHidden(); }

bool touchMinimap() {
  if (!areCornersShown() || isUnderPanel() || !TileMap::takeMinimapTap()) return false;
  GameScr::openWorldMap();
  return true;
}

bool touchLevelBadge() {
  if (!isTapped(GameScr::levelBadge(), GameScr::MenuKey)) return false;
  GameScr::openShop(ShopId::settings);
  return true;
}

bool touchTracker() {
  using namespace GameScr;
  if (isTapped(trackerArrow(), -1)) {
    isTrackerExpanded = !isTrackerExpanded;
    return true;
  }
  for (int tab = 0; isTrackerExpanded && tab < 2; tab++) {
    if (!isTapped(trackerTabButton(tab), -1)) continue;
    trackerTab = tab;
    return true;
  }
  return isTrackerExpanded && trackerTab == 1 && touchPartyBox();
}

bool touchFeatures(std::span<const GameScr::HudFeature> features, Area (*place)(const GameScr::HudFeature&)) {
  for (auto& feature : features) {
    if (isTapped(place(feature), -1)) {
      feature.open();
      return true;
    }
    if (holdsPointer(place(feature))) return true;
  }
  return false;
}

bool touchGrid() {
  using namespace GameScr;
  if (!getIsPaintGridMenu()) return false;
  if (isTapped(gridHandle(), -1)) {
    setFeatureBarExpanded(!isFeatureBarExpanded());
    return true;
  }
  if (holdsPointer(gridHandle())) return true;
  return isFeatureBarExpanded() && touchFeatures(gridFeatures(), gridButton);
}

bool isQuickMenuShown() { return GameScr::isQuickMenuOpen && areCornersShown() && !GameScr::isHudInputBlocked(); }

bool touchQuickMenuEntries() {
  using namespace GameScr;
  const auto items = getQuickMenuItems();
  for (int i = 0; i < int(items.size()); i++) {
    if (!isTapped(quickMenuEntry(i), -1)) continue;
    onQuickMenuItem(items[std::size_t(i)]);
    return true;
  }
  return false;
}

bool touchQuickMenu() {
  using namespace GameScr;
  if (isTapped(quickMenuButton(), MenuKey)) {
    isQuickMenuOpen = !isQuickMenuOpen;
    return true;
  }
  if (GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease()) isQuickMenuOpen = false;
  return false;
}

bool touchStepButton() {
  if (GameScr::hasScreenKeys()) return false;
  if (!isTapped(GameScr::stepButton(), GameScr::StepKey)) return holdsPointer(GameScr::stepButton());
  GameScr::stepToFocus();
  return true;
}

// Handles taps on the page button, and on the feature buttons if they are shown.
bool touchSideMenu() {
  using namespace GameScr;
  if (isTapped(pageButton(), PageKey)) {
    isSideMenuOpen = !isSideMenuOpen;
    return true;
  }
  if (holdsPointer(pageButton())) return true;
  return isSideMenuOpen && touchFeatures(sideFeatures(), sideButton);
}

// ---- The keys on the screen
struct ScreenKey {
  Area area;
  int key, code;
};
std::array<ScreenKey, 5> screenKeys() {
  using namespace GameScr;
  return {{{{upKeyX, upKeyY, moveKeySize, moveKeySize}, Key::W, JumpKey},
           {{upKeyX - 30, upKeyY, 30, moveKeySize}, Key::Q, -1},
           {{upKeyX + moveKeySize, upKeyY, 30, moveKeySize}, Key::E, -1},
           {{leftKeyX, leftKeyY, moveKeySize, moveKeySize}, Key::A, LeftKey},
           {{rightKeyX - 5, rightKeyY, 40, moveKeySize}, Key::D, RightKey}}};
}

// The movement key that the player holds on the screen; -1: none. When the player releases it, only this key is
// cleared, because another one may be held on the keyboard.
struct State {
  int heldKey = -1;
};

void releaseScreenKey() {
  if (const int key = std::exchange(tab<State>().heldKey, -1); key >= 0) GameCanvas::heldKeys()[key] = false;
}

bool touchScreenKeys() {
  for (auto& key : screenKeys()) {
    if (!GameCanvas::isPointerDown() || !key.area.isHeld()) continue;
    if (tab<State>().heldKey != key.key) releaseScreenKey();
    GameCanvas::heldKeys()[key.key] = true;
    tab<State>().heldKey = key.key;
    mScreen::touchedButton = key.code;
    GameScr::setAutoAttackState(0);
    return true;
  }
  releaseScreenKey();
  return false;
}

bool touchStick() {
  if (GameScr::hasScreenKeys()) return false;
  auto& pad = GamePad::instance();
  if (!pad.isActive && GameScr::isStickCovered()) return false;
  pad.update();
  return pad.isActive;
}

// Handles taps on the movement keys while the server asks for a sequence of directions.
bool touchDirectionCodes() {
  const auto keys = screenKeys();
  for (auto [index, code] : {std::pair{3, 0}, {0, 1}, {4, 2}}) {
    if (!isTapped(keys.at(std::size_t(index)).area, -1)) continue;
    GameScr::pushKeySequence(code);
    GameCanvas::clearKeyHold();
    return true;
  }
  return false;
}

bool isCovered() {
  return GameCanvas::getCurrentDialog() || ChatPopup::getCurrent() || GameCanvas::getMenu()->isShowing ||
         GameScr::isAnyPanelOpen();
}

bool touchCombat() { return GameScr::isCombatHudActive() && (touchSideMenu() || GameScr::dragCombatHud()); }

bool always() { return true; }

bool areControlsShown() { return !Char::ownChar()->isHudHidden && !GameScr::isHudInputBlocked(); }
bool areKeysShown() { return areControlsShown() && GameScr::hasScreenKeys(); }

// Most pieces of the HUD, in the order in which they are asked. Pieces that cover others come first, such as the
// entries of the quick menu. Only pieces that are shown can be tapped. The stick is asked after all of these, because
// its zone lies under them.
struct Piece {
  bool (*isShown)();
  bool (*touch)();
};
constexpr Piece pieces[] = {{isQuickMenuShown, touchQuickMenuEntries},
                            {areControlsShown, touchQuickMenu},
                            {areControlsShown, GameScr::touchChatBox},
                            {areKeysShown, touchScreenKeys},
                            {areControlsShown, touchStepButton},
                            {always, touchLevelBadge},
                            {always, touchGrid},
                            {areCornersShown, touchTracker},
                            {areCornersShown, GameScr::touchNotices},
                            {always, GameScr::touchPlayerList}};

bool touchControls() {
  if (Char::ownChar()->isHudHidden) return touchDirectionCodes();
  if (GameScr::isHudInputBlocked()) return false;
  const bool isMoving = touchStick();
  return touchSideMenu() || isMoving;
}

// ---- The digits
void pressSkillKeys() {
  const auto keys = DigitKeys::current();
  for (std::size_t slot = 0; slot < keys.skills.size(); slot++)
    if (DigitKeys::take(keys.skills[slot])) GameScr::useSkillSlot(int(slot));
  for (std::size_t slot = 0; slot < keys.keySkills.size(); slot++)
    if (DigitKeys::take(keys.keySkills[slot])) GameScr::useKeySkill(int(slot));
}
}  // namespace

namespace GameScr {
bool hasScreenKeys() { return ClientSettings::getPreferences().isTouchKey || Char::ownChar()->isHudHidden; }

bool isHudInputBlocked() {
  return Char::isMapChangeRequested() || ChatTextField::instance()->isShown() || isRevivalCommand(instance()->center) ||
         isCovered();
}

void updateHudTouch() {
  mScreen::touchedButton = -1;
  if (touchCombat()) return;
  if (touchMinimap() || isCovered()) return;
  const bool isTaken =
      !isInterfaceHidden() &&
      (std::ranges::any_of(pieces, [](auto& p) { return p.isShown() && p.touch(); }) || touchControls());
  pressSkillKeys();
  if (!GameCanvas::isPointerDown()) releaseScreenKey();
  if (!isTaken) touchWorld();
}
}  // namespace GameScr
