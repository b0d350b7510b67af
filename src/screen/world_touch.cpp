#include "screen/world_touch.h"

#include <algorithm>

#include "game/fight/focus.h"
#include "game/fight/skill_use.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "ui/GameCanvas.h"
#include "ui/area.h"
#include "world/camera.h"
#include "world/characters/Npc.h"
#include "world/items/ItemMap.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int leastWidth = 24, leastHeight = 32;
constexpr int mobWidth = 64, mobHeight = 80, bossSize = 96;

// True if the pointer is on the object. Uses the positions in the last painted frame, because the player has aimed at
// what was painted.
template <class T>
bool isPointerOn(const T& o, int w, int h, int below = 0) {
  const auto& camera = GameScr::getCamera();
  const int x = GameCanvas::px() + camera.lastPaintedX(), y = GameCanvas::py() + camera.lastPaintedY();
  return Area{o.lastPaintedX() - w / 2, o.lastPaintedY() + below - h, w, h}.holds(x, y);
}

bool isPointerOnChar(const Char& c) {
  return isPointerOn(c, std::max(leastWidth, c.width), std::max(leastHeight, c.height));
}
bool isPointerOnMob(const Mob& m) {
  int x = 0, y = 0, w = 0, h = 0;
  m.getBounds(x, y, w, h);
  const int bobbing = y + h - m.getY();
  return isPointerOn(m, std::min(w, m.isBoss ? bossSize : mobWidth), std::min(h, m.isBoss ? bossSize : mobHeight),
                     bobbing);
}

template <class T, class F>
Ref<T> findUnderPointer(const MyVector<T>& list, F isIt) {
  const auto it = std::ranges::find_if(list, [&](auto& o) { return o && isIt(*o); });
  return it == list.end() ? nullptr : *it;
}

// Puts the target into focus and locks the focus, so that nothing nearer replaces it. If the target was in focus
// already, attacks it, talks to it or picks it up.
template <class T>
bool focusOrUse(Weak<T> Char::*link, const Ref<T>& target) {
  if (!target) return false;
  auto& focus = (*Char::ownChar()).*link;
  const bool wasFocused = focus.get() == target;
  GameScr::clearFocus();
  focus = target;
  GameScr::setFocusLocked(true);
  if (wasFocused) GameScr::attackWithCurrentSkill(false);
  return true;
}

bool isPointerOnNpc(const Npc& n) { return n.state != Char::STATE_REMOVED && isPointerOnChar(n); }

// Tests the NPC in focus first: otherwise the player couldn't talk to an NPC with another player in front of it.
bool touchAnything() {
  using namespace GameScr;
  const auto focusedNpc = Char::ownChar()->npcFocus.get();
  if (focusedNpc && isPointerOnNpc(*focusedNpc)) return focusOrUse(&Char::npcFocus, focusedNpc);
  const auto isTouched = [](auto& c) { return !c.isInvisible && !isHidden(c) && c.isInView() && isPointerOnChar(c); };
  return focusOrUse(&Char::charFocus, findUnderPointer(getCharsInMap(), isTouched)) ||
         focusOrUse(&Char::mobFocus,
                    findUnderPointer(getMobs(), [](auto& m) { return m.isAlive() && isPointerOnMob(m); })) ||
         focusOrUse(&Char::npcFocus, findUnderPointer(getNpcs(), isPointerOnNpc)) ||
         focusOrUse(&Char::itemFocus,
                    findUnderPointer(getItemMaps(), [](auto& i) { return isPointerOn(i, i.size, i.size); }));
}
}  // namespace

namespace GameScr {
void touchWorld() {
  if (!GameCanvas::isPointerClick() || !GameCanvas::isPointerJustRelease() || isAnyPanelOpen()) return;
  if (!touchAnything()) return;
  setRememberedCharId(-1);
  GameCanvas::isPointerClick() = GameCanvas::isPointerJustRelease() = false;
}
}  // namespace GameScr
