/*
 * True if a character on the map has the same name but isn't a main body.
 */
#include "world/clone.h"

#include <algorithm>

#include "game/screen/GameScr.h"
#include "world/Char.h"

bool isCloneOnMap(const Char& own) {
  return std::ranges::any_of(GameScr::getCharsInMap(),
                             [&](auto& c) { return c && !c->isMainBody && c->name == own.name; });
}
