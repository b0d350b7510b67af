/*
 * Turns a touch in the lower left part of the screen into a held movement key. update() follows
 * the pointer, moves the knob and sets the key in the held keys of GameCanvas, and paint() draws
 * the stick from the same positions. isActive says whether a press has taken hold of the stick.
 */
#include "screen/hud/GamePad.h"

#include <algorithm>
#include <cstdlib>

#include "platform/Res.h"
#include "platform/mGraphics.h"
#include "screen/menu/quick_menu.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/hud_images.h"
#include "world/characters/own_action.h"

namespace {
constexpr int restX = 65, restFromBottom = 65;
constexpr int radius = 28, deadZone = 4;

// There is no movement key for down: pushed down, the stick moves the character left or right.
int keyFor(int angle) {
  if (angle <= 90 || angle > 340) return Key::D;
  if (angle <= 200) return Key::A;
  if (angle <= 250) return Key::Q;
  return angle <= 290 ? Key::W : Key::E;
}
}  // namespace

GamePad& GamePad::instance() { return tab<GamePad>(); }

// The knob copies the base, so the base must stay declared before it in the class.
GamePad::GamePad() : baseX(restX), baseY(GameCanvas::height - restFromBottom), knobX(baseX), knobY(baseY) {}

void GamePad::clearKeys() {
  for (int key : {Key::Q, Key::W, Key::E, Key::A, Key::D}) GameCanvas::heldKeys()[key] = false;
}

void GamePad::update() {
  if (GameScr::isQuickMenuOpen || !GameCanvas::isPointerDown() || GameCanvas::isPointerJustRelease()) {
    // Clears the keys once, on release. Doing so on each idle call would also drop movement keys
    // that other input holds down.
    if (std::exchange(isActive, false)) clearKeys();
    return;
  }
  if (!isActive) {
    const int x = GameCanvas::pxFirst(), y = GameCanvas::pyFirst();
    // The press itself must lie in the zone; a finger that slides in from elsewhere doesn't take
    // the stick. On a screen of 400 by 300, the zone is x 0 to 168 and y 165 to 299.
    const bool isInZone = x >= 0 && x <= GameCanvas::width * 42 / 100 && y >= GameCanvas::height * 55 / 100;
    if (!isInZone || y >= GameCanvas::height) return;
    baseX = knobX = x;
    baseY = knobY = y;
    isActive = true;
  }
  const int dx = GameCanvas::px() - baseX, dy = GameCanvas::py() - baseY;
  const int distance = Res::distance(0, 0, dx, dy);
  const bool isOutside = distance > radius;
  // Keeps the knob within the radius: dx 60 and dy 0 give 60 * 28 / 60 = 28. The division is
  // reached only when the distance is above 28, so never with zero.
  knobX = baseX + (isOutside ? dx * radius / distance : dx);
  knobY = baseY + (isOutside ? dy * radius / distance : dy);
  // Cleared before the dead zone is tested, so that bringing the stick back to the middle stops
  // the movement, and a new direction doesn't leave the old key held.
  clearKeys();
  if (std::abs(dx) <= deadZone && std::abs(dy) <= deadZone) return;
  GameScr::setAutoAttackState(0);
  GameCanvas::heldKeys()[keyFor(Res::angle(dx, dy) % 360)] = true;
}

void GamePad::paint(mGraphics& g) const {
  const int restY = GameCanvas::height - restFromBottom;
  g.drawImage(hud::stickBase, isActive ? baseX : restX, isActive ? baseY : restY, mGraphics::CENTER);
  g.drawImage(hud::stickKnob, isActive ? knobX : restX, isActive ? knobY : restY, mGraphics::CENTER);
}
