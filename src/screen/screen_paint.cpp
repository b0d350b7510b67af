// Paints a frame of the game screen. The tables below have all layers in their order: later ones cover earlier ones. To
// add something to the screen, add a row; its function paints nothing while there is nothing to show. An exception ends
// only its own layer.
#include <algorithm>
#include <span>

#include "base/guard.h"
#include "game/events/bank_topup.h"
#include "game/events/gift_codes.h"
#include "game/fight/focus.h"
#include "game/fight/revival.h"
#include "map/canvas_background.h"
#include "map/decorations.h"
#include "map/minimap.h"
#include "map/painting.h"
#include "panel/Panel.h"
#include "panel/soft_keys.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "port/port.h"
#include "screen/Screen.h"
#include "screen/hud/BossNotice.h"
#include "screen/hud/Info.h"
#include "screen/hud/hud.h"
#include "screen/hud/player_list.h"
#include "screen/hud/status_bar.h"
#include "settings/ClientSettings.h"
#include "social/ChatTextField.h"
#include "social/TinNhan.h"
#include "tiles/TileMap.h"
#include "ui/Dialog.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "ui/Paint.h"
#include "world/ClientRender.h"
#include "world/camera.h"
#include "world/characters/BuNhin.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/effects/Effect2.h"
#include "world/effects/MobSoul.h"
#include "world/effects/dust.h"
#include "world/items/ItemMap.h"
#include "world/kinds.h"
#include "world/monsters/EggMonters.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int playersInFull = 20;  // in a clan war, only the names of further players are painted
// Only the top edge moves up: paintAll adds the margin to the height too, so the clip area still
// ends at the bottom of the screen.
constexpr int clipMargin = 200;    // the clip area begins this far above the screen

// The list can be of any type that each() accepts; its elements only need a paint(g) method. That
// lets one helper serve decorations, monsters, NPCs, items and effects.
void paintEach(mGraphics& g, auto& list, std::string_view tag) {
  each(list, tag, [&](auto& e) { e.paint(g); });
}

// ---- The world
void paintMobs(mGraphics& g) { paintEach(g, GameScr::getMobs(), "monster"); }

void paintPlayers(mGraphics& g) {
  const bool isHidden = ClientSettings::getPreferences().isHidePlayer;
  const bool isCrowd = TileMap::getMapId() == MapId::clanWar;
  int index = 0;
  each(GameScr::getCharsInMap(), "paint player", [&](Char& c) {
    // The short circuit means that players are counted only in a clan war. The count starts at 0,
    // so indexes 0 to 19 are painted in full and the 21st player, with index 20, is the first to
    // be left out. Players hidden by the setting below use up places as well.
    const bool isNameOnly = isCrowd && index++ >= playersInFull;
    // Clones are still painted while other players are hidden, but the limit for a crowd applies
    // to them too.
    if (!isNameOnly && (!isHidden || c.isClone)) c.paint(g);
  });
}

// Runs as a layer of the world, so the height of 100 and the positions in x are map pixels and the
// clouds move with the camera.
void paintClouds(mGraphics& g) {
  const auto cloud = GameCanvas::getBgFogCloud(), strip = GameCanvas::getBgCloudStrip();
  const auto x = GameCanvas::getBgCloudX();
  // Both images have to be there, and the loop below reads x[0] and x[1], so a shorter list paints
  // nothing.
  if (!cloud || !strip || x.size() < 2) return;
  for (int i = 0; i < 2; i++) g.drawImage(cloud, x[i], 100, mGraphics::CENTER);
  // Repeats the strip along the bottom edge of the map: with a strip 100 wide and a map 250 wide
  // it is drawn at 0, 100 and 200. The step is at least 1, because a width of 0 would never end
  // the loop.
  for (int left = 0; left < TileMap::getPixelWidth(); left += std::max(1, strip->getWidth()))
    g.drawImage(strip, left, TileMap::getPixelHeight(), mGraphics::CENTER);
}

void paintWeather(mGraphics& g) {
  if (!GameCanvas::isReduced()) paintEach(g, Effect2::getWeatherEffects(), "weather");
}

// ---- Over the world
void placeSoftKeys(mGraphics&) {
  // Paints nothing itself. It is a row of the panels table so that the keys are placed after the
  // open panels have been painted, and only in frames that paint that table.
  const auto screen = GameScr::instance();
  const auto& right = screen->right;
  // A right command that runs nextFocus is passed on as null, so it gets no soft key here. The
  // check for null comes first because there may be no right command.
  GameScr::placeKeys(screen->left, screen->center, right && right->run != GameScr::nextFocus ? right : nullptr);
}

void paintCommands(mGraphics& g) {
  if (GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing || GameScr::getIsTinNhanPanel()) return;
  const auto screen = GameScr::instance();
  const auto shown = screen->shownCommands();
  // shownCommands() can put another command in the center than the screen's own. That difference
  // is what marks a speech, and then the center command is painted alone, without left and right.
  const bool isSpeech = !(shown.center == screen->center), isChat = ChatTextField::instance()->isShown();
  // While the chat line is open, the center command is left out and the other two stay.
  if (isSpeech) Paint::paintCmdBar(g, nullptr, shown.center, nullptr);
  else Paint::paintCmdBar(g, shown.left, isChat ? nullptr : shown.center, shown.right);
}

void paintRevivalKey(mGraphics& g) {
  const auto revivalKey = GameScr::instance()->center;
  if (!GameScr::isRevivalCommand(revivalKey) || !Char::ownChar()->isDead()) return;
  // Unlike paintCommands, this doesn't test getIsTinNhanPanel(), so a dead player still gets the
  // revival key while that panel keeps the command bar away.
  if (!GameCanvas::getCurrentDialog() && !GameCanvas::getMenu()->isShowing)
    Paint::paintCmdBar(g, nullptr, revivalKey, nullptr);
}

// The function is a plain pointer, so the tables can be constexpr and a lambda in a row can't
// capture anything. A layer has to fetch its data itself when it is called.
struct Layer {
  std::string_view tag;
  void (*paint)(mGraphics& g);
};

constexpr Layer background[] = {{"background", GameCanvas::paintBackground}};

// The layers of the world are in map pixels.
constexpr Layer world[] = {
    {"back decorations", [](auto& g) { paintEach(g, GameScr::getTreesBack(), "decoration"); }},
    {"tiles", TileMap::paintTiles},
    {"decorations", [](auto& g) { paintEach(g, GameScr::getTreesMid(), "decoration"); }},
    {"monsters", paintMobs},
    {"eggs", [](auto& g) { paintEach(g, Mob::getEggList(), "egg"); }},
    {"dummies", [](auto& g) { paintEach(g, GameScr::getBuNhins(), "dummy"); }},
    {"NPCs", [](auto& g) { paintEach(g, GameScr::getNpcs(), "NPC"); }},
    {"gates", GameScr::paintWaypointArrows},
    {"dust", GameCanvas::paintDust},
    {"players", paintPlayers},
    {"lanterns", GameScr::paintLanterns},
    {"hit splashes", GameScr::paintHitSplashes},
    {"own character", [](auto& g) { Char::ownChar()->paint(g); }},
    {"key sequence", GameScr::paintKeySequence},
    {"ground items", [](auto& g) { paintEach(g, GameScr::getItemMaps(), "ground item"); }},
    {"souls", [](auto& g) { paintEach(g, GameScr::getMobSouls(), "soul"); }},
    {"front tiles", TileMap::paintFront},
    {"front decorations", [](auto& g) { paintEach(g, GameScr::getTreesTop(), "decoration"); }},
    {"clouds", paintClouds},
    {"weather", paintWeather},
    {"names", GameScr::paintNames},
    {"effects", [](auto& g) { paintEach(g, Effect2::getWorldEffects(), "effect"); }},
    {"fly texts", GameScr::paintFlyTexts},
};

// These layers, and those in the tables below, are in pixels of the screen.
constexpr Layer bars[] = {
    {"focus", GameScr::paintFocusMarker},       {"status bar", GameScr::paintStatusBar},
    {"boss notice", BossNotice::paint},         {"logo", GameScr::paintLogo},
    {"players here", GameScr::paintPlayerList},
};

// These layers are hidden while the server asks for a sequence of keys.
constexpr Layer corners[] = {
    {"information", GameScr::paintInfoBlock},
    {"minimap", TileMap::paintMinimap},
    {"map border", GameScr::paintMapBorder},
    {"HUD effects", [](auto& g) { paintEach(g, Effect2::getHudEffects(), "HUD effect"); }},
};

// panelsAndKeys copies these rows by index. A row added here doesn't appear there by itself, and
// changing the order here changes it there too.
constexpr Layer panels[] = {
    {"open panels", Panel::paintOpened},
    {"soft keys", placeSoftKeys},
};

// Has a name of its own because two tables use it. Each table holds a copy with its own address,
// which paintAll passes to the painter.
constexpr Layer commandBar{"command bar", paintCommands};
constexpr Layer chatLine{"chat line", [](auto& g) { ChatTextField::instance()->paint(g); }};

// These layers are also painted while a map loads or the interface is hidden, because the player may be using them.
constexpr Layer panelsAndKeys[] = {panels[0], panels[1], commandBar, chatLine};

constexpr Layer top[] = {
    {"countdowns", GameScr::paintTimeCountdowns},
    commandBar,
    {"controls", GameScr::paintTouchControls},
    {"ticker", Info::paint},
    {"toasts", [](auto& g) { InfoMe::paint(g, GameScr::toastRoom()); }},
    {"revival", paintRevivalKey},
    chatLine,
};

// Paints the layers in order with their origin at (x, y) on the screen. Layers in screen pixels
// use the default of 0, 0; the world gets the negative camera position.
void paintAll(mGraphics& g, std::span<const Layer> layers, int x = 0, int y = 0) {
  for (auto& layer : layers) {
    // A layer is skipped when the painter can reuse its piece. The address of the row identifies
    // the piece, so pass tables that stay in place between frames, not temporary ones. For weather
    // the second argument is false even in a still frame.
    if (port::get().painter.reusePiece(&layer, ClientRender::IsStill && layer.paint != paintWeather)) continue;
    // translate() adds to the current translation, so the old one is subtracted first. If the last
    // layer left -300 and x is 0, this moves by 300 and ends at 0. Doing it for each layer keeps
    // one that threw halfway from shifting the next.
    g.translate(x - g.getTranslateX(), y - g.getTranslateY());
    // The clip area is given in translated coordinates. With the camera at (300, 500), x is -300
    // and y is -500, so it starts at (300, 300) and ends at 500 plus the screen height.
    g.setClip(-x, -y - clipMargin, GameCanvas::width, GameCanvas::height + clipMargin);
    guard(layer.tag, [&] { layer.paint(g); });
  }
}

// Paints the black screen that is shown between two maps.
void paintLoading(mGraphics& g) {
  g.setColor(0);
  g.fillRect(0, 0, GameCanvas::width, GameCanvas::height);
  const int x = GameCanvas::halfWidth, y = GameCanvas::halfHeight;
  mFont::style4->drawString(g, mResources::loading, x, y + 20, mFont::CENTER);
  GameCanvas::paintLoadingIcon(x, y, g, false);
}
}  // namespace

void GameScr::Screen::paint(mGraphics& g) {
  // Stands before the first return, so it runs in every still frame, also while a map loads.
  if (ClientRender::IsStill) NativeTextInput::KeepActive();
  // The comma keeps the order: first the black screen, then the panels and keys on top of it.
  // Nothing of the world is painted during a map change.
  if (Char::isMapChangeRequested()) return paintLoading(g), paintAll(g, panelsAndKeys);
  paintAll(g, background);
  updateVisibleTiles();
  // With the camera at (300, 500), an object at (310, 520) on the map appears at (10, 20) on the
  // screen.
  paintAll(g, world, -getCameraX(), -getCameraY());
  const bool isUnderOtherScreen = !(GameCanvas::getCurrentScreen() == instance());
  // Under another screen, a hidden interface leaves only the background and the world.
  if (isInterfaceHidden()) return isUnderOtherScreen ? void() : paintAll(g, panelsAndKeys);
  if (isUnderOtherScreen) return paintAll(g, bars);
  const bool areBarsHidden = GiftCodePanel::IsOpen() || BankTopupPanel::IsOpen();
  if (!areBarsHidden) paintAll(g, bars);
  if (!areBarsHidden && !Char::ownChar()->isHudHidden) paintAll(g, corners);
  // Open panels are painted even while the HUD is hidden. If none is open then, the whole table is
  // skipped, including the placing of the soft keys.
  if (!Char::ownChar()->isHudHidden || isAnyPanelOpen()) paintAll(g, panels);
  paintAll(g, top);
}

// Sets no translation or clip area, unlike the toasts row in the table, so g must already be in
// screen pixels.
void GameScr::Screen::paintToasts(mGraphics& g) { InfoMe::paint(g, toastRoom()); }
