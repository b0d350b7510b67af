/*
 * Sizes a part's frame list by its type, and looks parts up by id in the game screen's table.
 */
#include "world/Part.h"

#include "game/game_data.h"

namespace {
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

// Negative ids also give null.
Ref<Part> Part::find(int id) {
  auto& parts = GameScr::parts;
  return id >= 0 && id < parts.size() ? parts[id] : Ref<Part>();
}
