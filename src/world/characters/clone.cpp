/*
 * Searches the map's characters for a namesake that isn't a main body, skipping null entries.
 */
#include "world/characters/clone.h"

#include <algorithm>

#include "world/characters/Char.h"
#include "world/surroundings.h"

bool isCloneOnMap(const Char& own) {
  return std::ranges::any_of(GameScr::getCharsInMap(),
                             [&](auto& c) { return c && !c->isMainBody && c->name == own.name; });
}
