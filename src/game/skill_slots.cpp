/*
 * Keeps 3 key slots and 5 skill bar slots in the state of a tab and hands them out by reference,
 * so callers change the slots themselves.
 */
#include "game/skill_slots.h"

#include "app/tab.h"

namespace {
struct State {
  GameScr::Skills key = GameScr::Skills(3);
  GameScr::Skills onscreen = GameScr::Skills(5);
};
}  // namespace

namespace GameScr {
Skills& getKeySkills() { return tab<State>().key; }
Skills& getOnscreenSkills() { return tab<State>().onscreen; }
}  // namespace GameScr
