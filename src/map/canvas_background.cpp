#include "map/canvas_background.h"

#include <algorithm>
#include <array>
#include <functional>
#include <vector>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/ImageLoader.h"
#include "platform/mGraphics.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/mScreen.h"
#include "world/camera.h"

namespace {
constexpr int types = 17, maxType = types - 1;
constexpr int backgroundPriority = 1;  // loaded before icons

// For each type, the picture numbers of its four layers; -1: no layer. The file is "/bg/bg" + layer + number.
// loadLayers() adds layers to types 10 and 12.
constexpr std::array<std::array<int, 4>, types> layerPictures = {{
    {0, 0, 0, 0},
    {1, 1, 1, 1},
    {-1, -1, -1, -1},  // night: nothing but the sky
    {2, 2, 2, 2},
    {3, 3, 3, 3},
    {4, -1, -1, 4},
    {5, 5, 5, -1},
    {6, 6, 6, 5},
    {7, 7, -1, -1},
    {8, 8, 8, 7},
    {9, -1, -1, 8},
    {10, -1, -1, 9},
    {11, -1, -1, -1},
    {13, 13, -1, -1},
    {14, 14, 14, -1},
    {15, 15, -1, -1},
    {16, 16, 16, -1},
}};

constexpr std::array<int, types> skyColors = {0x5AB2EF, 0x4880F8, 0x101010, 0x28C7F7, 0x31C7F7, 0x000000,
                                              0xBDFFFF, 0x3192C6, 0x171808, 0xFFBFBC, 0x000000, 0x139CAA,
                                              0x139CAA, 0x000000, 0x4A7EB5, 0x2E100A, 0x426A84};

struct State {
  enum { outlivesLogin };
  BACKGROUND_STATE(TAB_FIELD)
  Array<Ref<Image>> layers = {};
  Array<int> layerWidths = {};
  Array<int> layerShifts = {};
  int groundLine = -1;  // the groundLine() for which the layers were placed; -1: not placed
  int bottom = 0;       // lower edge of the landscape
  int fillHeight = 0;
  // The tops of the four layers. From type 2 on, farY0 and farY1 are used instead of y0 and y1.
  int y0 = 0;
  int y1 = 0;
  int y2 = 0;
  int y3 = 0;
  int farY0 = 0;
  int farY1 = 0;
  Ref<Image> sun = nullptr;
  int sunX = 0;
  int sunY = 0;
  Ref<Image> cloud = nullptr;
  Array<int> cloudY = {};
  std::vector<Ref<ImageLoad>> loads;  // pictures that are still loading
};

// Gets a picture by its name. loadBackground() passes startLoading(), which only starts to load the picture and returns
// null. When all pictures are loaded, finishLoadingBackground() passes loadImage(), which returns them.
using Load = std::function<Ref<Image>(const std::string& name)>;
Ref<Image> startLoading(State& s, const std::string& name) {
  s.loads.push_back(ImageLoader::load(text("res/x", mGraphics::zoomLevel, name), backgroundPriority));
  return nullptr;
}
int heightOf(const State& s, int layer) { return Image::heightOf(s.layers[layer]); }

// The pixels by which layers 1, 2 and 3 of a type overlap the layer below them.
struct Overlap {
  int layer1 = 0, layer2 = 0, layer3 = 0;
};
Overlap overlapOf(int type) {
  switch (type) {
    case 4: return {9, 6, 0};
    case 6: return {12, 0, 0};
    case 9: return {16, 10, 6};
    case 13: return {60, 0, 0};
    default: return {};
  }
}

void loadLayers(State& s, const Load& load) {
  s.layers = Array<Ref<Image>>(4);
  s.layerWidths = Array<int>(4);
  for (int i = 0; i < 4; i++) {
    const int number = layerPictures.at(std::size_t(s.type))[std::size_t(i)];
    if (number >= 0) s.layers[i] = load(text("/bg/bg", i, number));
  }
  if (s.type == 10) s.layers[1] = s.layers[2] = load("/bg/bg09");
  if (s.type == 12) s.layers[3] = load("/bg/bg39");
  for (int i = 0; i < 4; i++) s.layerWidths[i] = s.layers[i] ? s.layers[i]->getWidth() : 0;
}

void loadSky(State& s, const Load& load) {
  s.cloud = s.sun = nullptr;
  switch (s.type) {
    case 0:
    case 1:
      s.cloud = load("/bg/cl0");
      s.sun = load("/bg/sun0");
      return;
    case 2:
      s.cloud = load("/bg/cl1");
      s.sun = load("/bg/sun1");
      return;
    case 7:
    case 11:
    case 12:
      if (TileMap::getMapId() != 20) s.cloud = load("/bg/cl0");
      if (s.type != 12) return;
      s.cloudStrip = load("/bg/cloud0");
      s.fogCloud = load("/bg/cloud1");
      return;
    case 13:
    case 15: s.cloud = load("/bg/cl2"); return;
  }
}

void placeLayers(State& s) {
  if (s.layers[0] && s.layers[1] && s.layers[2])
    s.fillHeight = s.bottom - heightOf(s, 0) - heightOf(s, 1) - heightOf(s, 2) + 11;
  s.y0 = s.farY0 = s.bottom - heightOf(s, 0);
  s.y1 = s.y0 - heightOf(s, 1);
  s.y2 = s.y1 - heightOf(s, 2);
  s.y3 = s.y1 - heightOf(s, 3) - 10;
  if (s.type > 13) s.farY1 = s.farY0 - heightOf(s, 1) + (s.type == 14 ? 0 : 100);
  if (s.type < 2 || s.type > 13) return;
  const auto overlap = overlapOf(s.type);
  int y = s.farY0;
  if (s.layers[1]) y += overlap.layer1 - heightOf(s, 1);
  s.farY1 = y;
  if (s.layers[3]) y += overlap.layer3 - heightOf(s, 3);
  s.y3 = s.fillHeight = y;
  if (s.layers[2]) s.y2 = overlap.layer2 + s.farY1 - heightOf(s, 2);
  if (s.type == 2) s.fillHeight = GameCanvas::height;
}

// Moves the layers down if the top of layer 1 is above the ground line. Layer 0, the nearest, stays from type 2 on, and
// layer 1 from type 7 on.
void lowerLayers(State& s) {
  const int topOfLayer1 = s.type < 2 || s.type > 12 ? s.y1 : s.farY1;
  const int by = std::max(0, s.groundLine - topOfLayer1);
  if (s.type >= 2 && s.type <= 6) s.farY1 += by;
  for (int* y : {&s.fillHeight, &s.y0, &s.y1, &s.y2, &s.y3}) *y += by;
}

void placeSky(State& s) {
  const int w = GameScr::viewWidth, h = s.fillHeight;
  s.sunX = w * 3 / 4;
  s.sunY = h / (s.type == 2 ? 5 : 3);
  if (s.type == 2) {
    s.cloudX = {w / 3, w * 3 / 4, w / 3 - 15, w / 15, 2 * w / 3 + 25};
    s.cloudY = {h / 3 - 35, h / 3 + 12, h / 3 + 12, h / 2 + 12, h / 3 + 12};
  } else {
    s.cloudX = {w / 3, 2 * w / 3};
    s.cloudY = {h / 2 - 8, h / 2 + 8};
  }
}

// The landscape reaches this many pixels below the ground line.
constexpr int behindGround = 108;
// The landscape stands on the ground of the map, whatever the height of the window. Outside the game there is no map,
// so it stands at the bottom of the window.
int groundLine() {
  const auto screen = GameCanvas::getCurrentScreen();
  if (screen && screen->playsInBackground()) return GameScr::groundLine();
  return std::max(GameScr::viewTwoThirdsHeight, GameScr::viewHeight - behindGround);
}

void place(State& s, int groundLine) {
  constexpr int caveTop = 104;
  s.groundLine = groundLine;
  s.bottom = std::min(GameScr::viewHeight, groundLine + behindGround);
  placeLayers(s);
  lowerLayers(s);
  placeSky(s);
  if (s.type == 8) s.farY0 = s.farY1 = groundLine - caveTop;
  if (s.type == 10 && s.layers[3]) s.y3 = s.y2 - heightOf(s, 3);
  if (s.type == 11 || s.type == 12) s.y3 = s.bottom - heightOf(s, 3);
}

void paintLayer(mGraphics& g, const State& s, int i, int y) {
  const int width = s.layerWidths[i];
  if (width <= 0) return;
  const int moved = (GameScr::getCameraX() >> s.layerShifts[i]) % width;
  for (int x = moved < 0 ? -moved - width : -moved; x < GameScr::viewWidth; x += width) g.drawImage(s.layers[i], x, y);
}

// Paints the nearest layer and fills the space below it with the colour of its lowest row.
void paintNearest(mGraphics& g, const State& s, int y) {
  const int height = heightOf(s, 0), missing = GameScr::viewHeight - y - height;
  paintLayer(g, s, 0, y);
  if (s.layers[0] && missing > 0)
    g.drawRegionScaled(s.layers[0], 0, height - 1, 1, 1, 0, 0, y + height, 0, GameScr::viewWidth, missing);
}

void drawCentred(mGraphics& g, const Ref<Image>& image, int x, int y) { g.drawImage(image, x, y, mGraphics::CENTER); }
void drawClouds(mGraphics& g, const State& s, int count, int lift = 0) {
  for (int i = 0; i < std::min(count, s.cloudX.size()); i++) drawCentred(g, s.cloud, s.cloudX[i], s.cloudY[i] - lift);
}

void paintVillage(mGraphics& g, const State& s) {
  paintNearest(g, s, s.y0);
  paintLayer(g, s, 1, s.y1);
  paintLayer(g, s, 3, s.y3);
  drawCentred(g, s.sun, s.sunX, s.sunY);
  drawClouds(g, s, 2);
  paintLayer(g, s, 2, s.y2);
}

void paintHills(mGraphics& g, const State& s) {
  drawCentred(g, s.sun, s.sunX, s.sunY);
  drawClouds(g, s, s.cloudX.size());
  paintLayer(g, s, 3, s.y3);
  paintLayer(g, s, 2, s.y2);
  paintLayer(g, s, 1, s.farY1);
  paintNearest(g, s, s.farY0);
}

void paintFar(mGraphics& g, const State& s) {
  const int map = TileMap::getMapId();
  const bool isIce = s.type == 11 || s.type == 12;
  g.setColor(s.fillColor);
  g.fillRect(0, 0, GameScr::viewWidth, GameScr::viewHeight);
  if (s.type != 8) paintLayer(g, s, 3, s.y3);
  if (s.type != 8 && !isIce) {
    const int y = s.y2 + (s.type == 14 ? 12 : 0);
    if (map == 45) g.drawImage(s.layers[2], GameScr::viewWidth, y, mGraphics::TOP | mGraphics::LEFT);
    else paintLayer(g, s, 2, y);
  }
  if (!isIce && map != 52) paintLayer(g, s, 1, s.farY1);
  if (map == 45 || map == 55) {
    g.setColor(0x110000);
    g.fillRect(0, s.farY0 + 20, GameScr::viewWidth, GameScr::viewHeight);
  }
  paintNearest(g, s, s.farY0);
  drawClouds(g, s, 2, s.type == 13 || s.type == 15 ? 130 : 0);
}
}  // namespace

namespace GameCanvas {
BACKGROUND_STATE(TAB_DEFINE)

void loadBackground(int type) {
  auto& s = tab<State>();
  if (ClientSettings::getPreferences().isNightMode) type = 2;
  if (type < 0 || type > maxType) type = 0;
  if (type == s.loadedType && (s.ready || !s.loads.empty() || lowGraphic)) return;
  s.loadedType = s.type = type;
  s.layerShifts = type == 5 || type == 10 ? Array<int>{1, 1, 1, 1} : Array<int>{1, 2, 3, 4};
  s.fillColor = skyColors.at(std::size_t(type));
  s.ready = false;
  s.loads.clear();
  const Load ask = [&](auto& name) { return startLoading(s, name); };
  if (!lowGraphic) loadLayers(s, ask);
  loadSky(s, ask);
  finishLoadingBackground();
}

void finishLoadingBackground() {
  auto& s = tab<State>();
  if (s.loads.empty() || !std::ranges::all_of(
                             s.loads, &ImageLoad::isDone, [](auto& load) -> auto& { return *load; }))
    return;
  s.ready = !lowGraphic;
  if (s.ready) loadLayers(s, loadImage);
  loadSky(s, loadImage);
  s.loads.clear();
  s.groundLine = -1;
}

void paintBackground(mGraphics& g) {
  const int w = GameScr::viewWidth, h = GameScr::viewHeight;
  if (isFlashing()) {
    g.setColor(gameTick % 10 < 8 ? 0 : 0xFFFFFF);
    g.fillRect(0, 0, w, h);
    return;
  }
  auto& s = tab<State>();
  if (!s.loads.empty()) finishLoadingBackground();
  else if (s.type >= 0 && !s.ready) loadBackground(s.type);  // the player may have switched reduced graphics off
  const bool isPlain = !s.ready || lowGraphic || s.layers.empty();
  if (const int line = groundLine(); !isPlain && s.groundLine != line) place(s, line);
  g.setColor(s.fillColor);
  g.fillRect(0, 0, w, isPlain ? h : s.fillHeight);
  if (isPlain) return;
  if (s.type < 2) paintVillage(g, s);
  else if (s.type < 7) paintHills(g, s);
  else paintFar(g, s);
}

void updateFlash() {
  if (!isFlashing()) return;
  setFlashTicks(getFlashTicks() - 1);
  if (getFlashTicks() < 0) setFlashing(false);
}

void updateClouds() {
  auto& s = tab<State>();
  if (lowGraphic || !s.cloud) return;
  for (int i = 0; i < s.cloudX.size(); i++) {
    if (gameTick % (16 + 8 * i) != 0) continue;
    const int half = s.cloud->getWidth() / 2;
    if (++s.cloudX[i] > GameScr::viewWidth + half) s.cloudX[i] = -half;
  }
}
}  // namespace GameCanvas
