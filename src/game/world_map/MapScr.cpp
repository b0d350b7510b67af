/*
 * Shows a scrolling map with a cursor, either of the world or of the current map, while the game
 * keeps running behind it. layout sets the picture position, scroll limits, cursor and soft keys
 * for the chosen view, and must run again when the view or the picture changes. Keys and pointer
 * then move the cursor through moveCursor, which also picks the place under it, and travel acts on
 * that place. Cursor and places share one coordinate system; paint shifts it by the margin and the
 * scroll position.
 */
#include "game/world_map/MapScr.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

#include "map/map_image.h"
#include "map/minimap.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/soft_keys.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/direction_keys.h"
#include "ui/hud_images.h"
#include "world/Party.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/people.h"
#include "world/task_target.h"

namespace {
constexpr int margin = 10, tapReach = 9, keyStep = 4, cursorHeight = 16;
constexpr int worldWidth = 320, worldHeight = 300;
constexpr int blue = 0x0000FF, grey = 0xAAAAAA, red = 0xFF0000, yellow = 0xFFFF00, white = 0xFFFFFF;

HudImage world{"/wm"}, taskMark{"/u/x"}, cursor{"/u/wpt1"};

struct Point {
  int x, y;
};
// The position of each map on the picture of the world. A position in the top left corner means that the picture
// doesn't show the map.
constexpr std::array<Point, 74> places = {
    {{1, 1},     {156, 68},  {140, 75},  {174, 88},  {196, 80},  {195, 107}, {125, 87},  {148, 114}, {156, 136},
     {173, 160}, {199, 168}, {203, 196}, {222, 216}, {264, 219}, {283, 248}, {277, 265}, {298, 276}, {307, 260},
     {311, 232}, {315, 204}, {116, 111}, {90, 82},   {59, 79},   {31, 59},   {252, 168}, {55, 33},   {81, 28},
     {111, 34},  {148, 45},  {187, 20},  {219, 54},  {253, 44},  {278, 19},  {304, 40},  {311, 60},  {310, 100},
     {284, 175}, {309, 165}, {294, 134}, {62, 181},  {92, 199},  {117, 208}, {99, 221},  {134, 220}, {154, 219},
     {175, 221}, {34, 195},  {52, 217},  {40, 246},  {78, 244},  {59, 250},  {82, 263},  {114, 262}, {179, 241},
     {158, 252}, {142, 244}, {1, 2},     {215, 240}, {291, 197}, {242, 139}, {147, 16},  {301, 18},  {71, 208},
     {23, 223},  {116, 239}, {126, 186}, {305, 120}, {286, 119}, {264, 135}, {20, 107},  {46, 125},  {70, 126},
     {78, 148},  {2, 3}}};
// The limit on x leaves out the corner entries, which are maps 0, 56 and 73 in the table.
bool isPlace(int map) { return map >= 0 && map < int(places.size()) && places[std::size_t(map)].x > 2; }

// The position of the world picture on the screen. On a screen that is larger than the picture, the picture is near the
// middle.
Point worldOrigin() {
  // The height stands for both sides of the picture, with a fixed value until the image is there.
  // With a side of 300 on a 480 by 320 screen, the origin is 78, 10. A screen smaller than the
  // picture gives 0, and scrolling does the rest.
  const int side = world.get() ? world.get()->getHeight() : worldHeight;
  const auto middle = [&](int screen) { return side < screen ? screen / 2 - side / 2 : 0; };
  return {std::max(0, middle(GameCanvas::width) - 12), middle(GameCanvas::height)};
}
Point placeOnScreen(int map) {
  // at() throws for an id outside the table, so callers must pass an index within it. The result
  // doesn't include scrolling.
  const auto place = places.at(std::size_t(map));
  return {worldOrigin().x + place.x, worldOrigin().y + place.y};
}

// On for eight ticks out of ten.
bool isBlinkOn() { return GameCanvas::gameTick % 10 <= 7; }

void paintDot(mGraphics& g, int x, int y, int rgb) {
  g.setColor(rgb);
  g.fillRect(x - 1, y - 1, 3, 3);
}
void paintTaskMark(mGraphics& g, int x, int y) { g.drawImage(taskMark, x, y, mGraphics::CENTER); }

bool isForTask(const Npc& npc) { return npc.template_ && GameScr::getTaskMark(npc.template_->npcTemplateId) >= 0; }

// Within two levels of the player is yellow: for a player at level 50 that is 48 to 52, with grey
// below and red above.
int levelColor(int level) {
  const int own = Char::ownChar()->level;
  return level < own - 2 ? grey : level > own + 2 ? red : yellow;
}

// Paints the name of a map above its place, or below it if the other name on the picture is at about that height.
void paintName(mGraphics& g, int map, const Ref<mFont>& font, int otherNameY) {
  // The name table can be shorter than the table of places, so it is checked separately.
  if (map < 0 || map >= TileMap::mapNames.size()) return;
  // Names near the left or right edge run inwards, so that they don't leave the picture.
  const int x = places.at(std::size_t(map)).x, align = x < 100 ? mFont::LEFT : x > 200 ? mFont::RIGHT : mFont::CENTER;
  const auto at = placeOnScreen(map);
  int y = at.y - 20;
  // For a place at y 100 the name goes to 80. If the other name is at 70, that is too close, and
  // this one goes to 118, clear of the cursor. Callers pass -100 if there is no other name, which
  // is too far away to matter.
  if (std::abs(y - otherNameY) < 20) y = at.y + cursorHeight + 2;
  font->drawStringShadow(g, TileMap::mapNames[map], at.x, y, align, mFont::style8);
}

// The y of the legend. It is beside the soft keys; on a narrow screen there is no room, so it is above them.
int legendY() { return GameCanvas::height - (GameCanvas::width < 480 ? 44 : 17); }

void paintLegend(mGraphics& g) {
  paintTaskMark(g, 10, legendY() + 5);
  mFont::style10->drawString(g, mResources::task, 20, legendY(), mFont::LEFT);
}

struct State {
  Ref<MapScr> screen;
};

// Either state calls for the game screen; update leaves the map when this turns true.
bool needsPlayer() { return GameScr::isAnyPanelOpen() || GameScr::isOwnCharDown(); }
}  // namespace

Ref<MapScr> MapScr::getInstance() {
  // Created on first use and then kept, so the chosen view is remembered the next time this tab
  // opens the map.
  auto& screen = tab<State>().screen;
  if (!screen) screen = make<MapScr>();
  return screen;
}

void GameScr::openWorldMap() {
  if (TileMap::getMapType() != MapType::achievement) MapScr::getInstance()->switchToMe();
}

void MapScr::switchToMe() {
  mScreen::switchToMe();
  selectedPlace = -1;
  // Starting from the present state means that a panel already open doesn't close the map at the
  // first update; only a later change does.
  isPlayerNeeded_ = needsPlayer();
  layout();
}

// Also puts the cursor back on the character, or on its place in the world, and drops any
// scrolling.
void MapScr::layout() {
  const int w = GameCanvas::width, h = GameCanvas::height, map = TileMap::getMapId();
  const auto picture = laidOutPicture_ = TileMap::getMapImage();
  // Without a picture of the current map, the view falls back to the world.
  showsCurrentMap_ = showsCurrentMap_ && picture;
  const int pictureW = picture ? picture->getWidth() : 0, pictureH = picture ? picture->getHeight() : 0;
  pictureX_ = std::max(0, (w - pictureW) / 2);
  pictureY_ = std::max(0, (h - pictureH - 20) / 2);
  if (showsCurrentMap_) {
    // How far the view can scroll: a picture 400 wide on a screen 320 wide gives 400 + 20 - 320 =
    // 100. The 20 is the margin on both sides.
    viewMaxX_ = pictureW + 20 - w, viewMaxY_ = pictureH + 40 - h;
    cursorMaxX_ = std::max(pictureW + 20, w) - 10, cursorMaxY_ = std::max(pictureH + 40, h - 26) - 10;
    // World positions are divided by the minimap scale to get picture pixels.
    cursorX_ = pictureX_ + Char::ownChar()->getX() / TileMap::minimapScale;
    cursorY_ = pictureY_ + Char::ownChar()->getY() / TileMap::minimapScale;
  } else {
    // A map that the picture doesn't show has no place, so the cursor starts in the middle of the
    // screen.
    const auto at = isPlace(map) ? placeOnScreen(map) : Point{w / 2, h / 2};
    viewMaxX_ = worldWidth + 20 - w, viewMaxY_ = worldHeight + 40 - h;
    cursorMaxX_ = worldOrigin().x + worldWidth, cursorMaxY_ = worldOrigin().y + worldHeight;
    cursorX_ = at.x, cursorY_ = at.y;
  }
  // A picture smaller than the screen gives negative limits, and std::clamp needs an upper bound
  // that isn't below the lower one.
  viewMaxX_ = std::max(0, viewMaxX_), viewMaxY_ = std::max(0, viewMaxY_);
  viewX_ = viewY_ = {};
  scrollToCursor();
  // Travelling needs a place of the world, so the current map's view has no left key.
  left = showsCurrentMap_ ? nullptr : make<Command>(mResources::travelThere, Action(this, &MapScr::travel));
  center = make<Command>(mResources::changeMap, Action(this, &MapScr::toggleView));
  right = make<Command>(mResources::close, [] { GameScr::instance()->switchToMe(); });
  GameScr::placeKeys(left, center, right);
}

// Aims to keep the cursor in the middle of the screen until the view reaches an edge. This sets
// targets; updateKey moves the view.
void MapScr::scrollToCursor() {
  viewX_.target = std::clamp(cursorX_ - GameCanvas::halfWidth, 0, viewMaxX_);
  viewY_.target = std::clamp(cursorY_ - GameCanvas::halfHeight, 0, viewMaxY_);
}

// A place is selected if the point is within 9 pixels of it on both axes. The loop stops at the
// first hit, so where places overlap, the lower map id wins. On the current map nothing can be
// selected.
void MapScr::moveCursor(int x, int y) {
  cursorX_ = x, cursorY_ = y;
  selectedPlace = -1;
  if (showsCurrentMap_) return;
  for (int map = 0; map < int(places.size()) && selectedPlace < 0; map++) {
    const auto at = placeOnScreen(map);
    if (isPlace(map) && std::abs(x - at.x) <= tapReach && std::abs(y - at.y) <= tapReach) selectedPlace = map;
  }
}

void MapScr::update() {
  // The game goes first, so that a panel it opens or a death is noticed below in the same update.
  GameScr::instance()->update();
  // The picture can be replaced while the map is open, and sizes and limits from the old one would
  // no longer fit.
  if (const auto picture = TileMap::getMapImage(); showsCurrentMap_ && picture && picture != laidOutPicture_) layout();
  // exchange stores the new state and returns the old one, so the screen is left when the need
  // arises, not for as long as it lasts.
  if (!std::exchange(isPlayerNeeded_, needsPlayer()) && isPlayerNeeded_) GameScr::instance()->switchToMe();
}

void MapScr::updateKey() {
  mScreen::updateKey();
  // The base class handles the soft keys, which may have closed this screen or started a journey.
  // Input must then not move the map any more.
  if (GameCanvas::getCurrentScreen() != self(this)) return;
  viewX_.step(2);
  viewY_.step(2);
  moveByKeys();
  moveByPointer();
}

void MapScr::moveByKeys() {
  // Each difference is -1, 0 or 1, so opposite keys held together cancel out.
  const int right = keys::isRightHeld() - keys::isLeftHeld(), down = keys::isDownHeld() - keys::isUpHeld();
  if (right == 0 && down == 0) return;
  moveCursor(std::clamp(cursorX_ + right * keyStep, worldOrigin().x - margin, cursorMaxX_),
             std::clamp(cursorY_ + down * keyStep, worldOrigin().y - margin, cursorMaxY_));
  scrollToCursor();
}

// Dragging moves the view. A tap selects a place, and a second tap on the same place travels there.
void MapScr::moveByPointer() {
  using namespace GameCanvas;
  // Presses on the command bar are left for the soft keys. Clearing the flag marks the press as
  // handled, so that one press starts one drag.
  if (pointerBegan() && py() < height - commandBarHeight) {
    pointerBegan() = false;
    isDragging_ = true;
    dragX_ = px(), dragY_ = py();
  } else if (isPointerDown() && isDragging_) {
    // The view moves against the finger, so the picture follows it. Target and position are kept
    // equal, otherwise the next step would pull the view back to its old target.
    viewX_ = {.position = std::clamp(viewX_.position + dragX_ - px(), 0, viewMaxX_)};
    viewY_ = {.position = std::clamp(viewY_.position + dragY_ - py(), 0, viewMaxY_)};
    viewX_.target = viewX_.position, viewY_.target = viewY_.position;
    dragX_ = px(), dragY_ = py();
  }
  if (!isPointerJustRelease()) return;
  isPointerJustRelease() = false;
  // A tap must have begun on the map and ended within 9 pixels of where it started; a longer
  // movement was a drag and selects nothing.
  const bool wasTap = isDragging_ && std::abs(px() - pxFirst()) <= tapReach && std::abs(py() - pyFirst()) <= tapReach;
  isDragging_ = false;
  if (!wasTap) return;
  // Must be read before moveCursor, which clears the selection and chooses anew.
  const int before = selectedPlace;
  // Undoes the shift made in paint: a tap at x 100 with the view at 50 is 140 on the map.
  moveCursor(viewX_.position + pxFirst() - margin, viewY_.position + pyFirst() - margin);
  if (selectedPlace >= 0 && selectedPlace == before) travel();
}

void MapScr::toggleView() {
  showsCurrentMap_ = !showsCurrentMap_;
  layout();
}

// Reached from the soft key, where nothing may be selected, and from a second tap. Choosing the
// place where the character already is does nothing and leaves the map open.
void MapScr::travel() {
  if (selectedPlace < 0) return GameCanvas::startOKDlg(mResources::choosePlace);
  if (selectedPlace == TileMap::getMapId()) return;
  GameScr::travelToPlace(selectedPlace);
  GameScr::instance()->switchToMe();
}

void MapScr::paint(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  g.setColor(0);
  g.fillRect(0, 0, GameCanvas::width, GameCanvas::height);
  // From here on, positions are those of the map, as used by the cursor and placeOnScreen.
  g.translate(margin - viewX_.position, margin - viewY_.position);
  showsCurrentMap_ ? paintMap(g) : paintWorld(g);
  g.drawImage(cursor, cursorX_ - 2, cursorY_);
  mScreen::paint(g);
  const bool hasMarks = showsCurrentMap_
                            ? std::ranges::any_of(GameScr::getNpcs(), [](auto& npc) { return isForTask(*npc); })
                            : isPlace(GameScr::getTaskMapId());
  // The legend and the map's name use the same spot at the bottom, so the name appears only if
  // there is no mark to explain.
  if (hasMarks) paintLegend(g);
  else if (showsCurrentMap_) mFont::style10->drawString(g, TileMap::getMapName(), 10, legendY(), mFont::LEFT);
}

void MapScr::paintMap(mGraphics& g) {
  // Turns a world position into one on the picture, in the same way as layout does for the cursor.
  const auto onMap = [&](int x, int y) {
    return Point{x / TileMap::minimapScale + pictureX_, y / TileMap::minimapScale + pictureY_};
  };
  g.drawImage(TileMap::getMapImage(), pictureX_, pictureY_);
  for (auto& mob : GameScr::getMobs()) {
    const auto at = onMap(mob->getX(), mob->getY());
    paintDot(g, at.x, at.y, levelColor(mob->level));
  }
  const auto own = Char::ownChar();
  for (auto& entry : GameScr::getPartyMembers()) {
    const auto member = entry->member.get();
    // An entry may have no character to show. The player is left out because the own mark is
    // painted separately below.
    if (!member || member == own || !isBlinkOn()) continue;
    const auto at = onMap(member->getX(), member->getY());
    TileMap::paintMapMark(g, at.x, at.y, TileMap::peopleMark);
  }
  for (auto& npc : GameScr::getNpcs()) {
    const auto at = onMap(npc->getX(), npc->getY());
    TileMap::paintMapMark(g, at.x, at.y, TileMap::peopleMark);
    if (isForTask(*npc)) paintTaskMark(g, at.x, at.y);
  }
  for (auto& exit : TileMap::getWaypoints()) {
    // The mark goes in the middle of the exit's area.
    const auto at = onMap((exit->minX + exit->maxX) / 2, (exit->minY + exit->maxY) / 2);
    if (isBlinkOn()) TileMap::paintMapMark(g, at.x, at.y, 0);
  }
  // Painted last, so that no other mark covers the player. It is white for six ticks and blue for
  // four.
  const auto at = onMap(own->getX(), own->getY());
  TileMap::paintMapMark(g, at.x, at.y, GameCanvas::gameTick % 10 >= 6 ? blue : white);
}

void MapScr::paintWorld(mGraphics& g) {
  const int here = TileMap::getMapId(), task = GameScr::getTaskMapId();
  g.drawImage(world, worldOrigin().x + 2, worldOrigin().y);
  if (isPlace(here)) GameCanvas::paintLoadingIcon(placeOnScreen(here).x, placeOnScreen(here).y, g, false);
  for (auto& order : Char::ownChar()->taskOrders)
    if (isPlace(order->mapId)) paintTaskMark(g, placeOnScreen(order->mapId).x, placeOnScreen(order->mapId).y);

  // The task's place is named if the picture shows it, otherwise the place where the character is;
  // -1 means no name.
  const int namedPlace = isPlace(task) ? task : isPlace(here) ? here : -1;
  if (isPlace(task)) paintTaskMark(g, placeOnScreen(task).x, placeOnScreen(task).y);
  // The task's name uses the legend's font until the player selects that place, when it takes the
  // font of a selected one.
  const bool isOnlyTask = namedPlace == task && namedPlace != selectedPlace;
  if (namedPlace >= 0) paintName(g, namedPlace, isOnlyTask ? mFont::style10 : mFont::style11, -100);
  // The first name was painted with -100 and is therefore 20 above its place. Passing that height
  // moves the second name below its own place if the two would collide.
  if (selectedPlace >= 0 && selectedPlace != namedPlace)
    paintName(g, selectedPlace, mFont::style11, namedPlace >= 0 ? placeOnScreen(namedPlace).y - 20 : -100);
}
