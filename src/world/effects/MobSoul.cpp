/*
 * Moves and draws the glowing orbs. A soul with a target first rises to riseToY, then flies until
 * fly() reports its arrival; a burst has no phases and lets its five particles rise. update()
 * takes a finished soul, or one whose target no longer exists, out of GameScr::getMobSouls().
 */
#include "world/effects/MobSoul.h"

#include <cstdlib>

#include "base/random.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/surroundings.h"

namespace {
enum Kind { TO_TARGET = 1, BURST = 2 };
enum Phase { RISING = 1, FLYING = 2 };
constexpr int flightTicks = 100, restTicks = -5;
constexpr int sway = 20;

int tick() { return GameCanvas::gameTick; }

void paintOrb(mGraphics& g, int x, int y) {
  SmallImage::drawSmallImage(g, tick() % 5 > 2 ? 1433 : 1434, x, y, 0, mGraphics::CENTER);
}

// Moves the soul to its target. True when it has arrived or the time is up.
bool fly(MobSoul& s, const Char& target) {
  s.ticks--;
  const int dx = target.getX() - s.x, dy = target.getY() - s.y;
  // A tenth of the way each tick, or a quarter once either distance is below 50: with dx 200 and
  // dy 100 it moves by 20 and 10.
  const int part = std::abs(dx) < 50 || std::abs(dy) < 50 ? 4 : 10;
  s.x += dx / part;
  s.y += dy / part;
  if (s.ticks >= 0) return std::abs(target.getX() - s.x) <= 9 && std::abs(target.getY() - s.y) <= 9;
  // After 100 ticks the soul is put on the middle of the target and stays there until ticks
  // reaches -6.
  s.x = target.getX();
  s.y = target.getY() - target.height / 2;
  return s.ticks < restTicks;
}

// Moves the five orbs up. True once one of them has left the map at the top.
bool rise(MobSoul& s) {
  bool isAbove = false;
  for (auto& p : s.particles) {
    p.y -= tick() % 5;
    p.x += p.dir;
    if (p.x <= s.originX - sway || p.x >= s.originX + sway) p.dir = -p.dir;
    isAbove = isAbove || p.y < 0;
  }
  return isAbove;
}
}  // namespace

MobSoul::MobSoul(int x, int y, const Ref<Char>& target)
    : Moving(x, y), kind(TO_TARGET), originX(x), riseToY(y - 20 - randomInt(0, 40)), target(target) {}

MobSoul::MobSoul(int x, int y) : Moving(x, y), kind(BURST), originX(x), riseToY(y) {
  int dir = 1;
  for (auto& p : particles) {
    p.x = randomInt(x - sway, x + sway);
    p.y = y - 10;
    p.dir = dir;
    dir = -dir;
  }
}

void MobSoul::update() {
  bool isOver = false;
  if (kind == BURST) {
    isOver = rise(*this);
  } else if (auto c = target.get(); !c) {
    isOver = true;
  } else if (phase == FLYING) {
    isOver = fly(*this, *c);
  } else {
    // Kept full while rising, so that the flight starts with all its ticks.
    ticks = flightTicks;
    if (riseToY < y) {
      y -= 2;
      // Sways by 1, 0 and -1, which cancel out over three ticks.
      x += 1 - tick() % 3;
    } else {
      phase = FLYING;
    }
  }
  if (isOver) GameScr::getMobSouls().removeElement(self(this));
}

void MobSoul::paint(mGraphics& g) {
  if (kind == TO_TARGET) {
    auto scope = ClientRender::Scope(this);
    return paintOrb(g, paintedX(), paintedY());
  }
  for (auto& p : particles) {
    auto scope = ClientRender::Scope(&p);
    paintOrb(g, p.paintedX(), p.paintedY());
  }
}
