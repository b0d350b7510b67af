#include "world/characters/Part.h"

#include "ui/GameCanvas.h"
#include "world/SmallImage.h"
#include "world/game_tables.h"

namespace {
constexpr int checkEvery = 64;  // in ticks; isReady() asks for all icons this often, so that none is dropped as unused

int frameCount(int type) {
  switch (type) {
    case Part::HEAD: return 8;
    case Part::BODY: return 18;
    case Part::LEG: return 10;
    case Part::WEAPON: return 2;
    default: return 0;
  }
}
}  // namespace

Part::Part(int type) : type(type), images(frameCount(type)) {}

bool Part::isReady() {
  if (isReady_ && GameCanvas::gameTick % checkEvery != 0) return true;
  isReady_ = true;
  for (auto& image : images)
    if (!SmallImage::isReady(image.iconId)) isReady_ = false;
  return isReady_;
}

Ref<Part> Part::find(int id) {
  auto& parts = GameScr::parts;
  return id >= 0 && id < parts.size() ? parts[id] : Ref<Part>();
}
