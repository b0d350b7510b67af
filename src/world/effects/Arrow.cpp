/*
 * Flies a projectile towards whatever its owner has in focus and lets the owner strike at the end.
 * Each update() looks up the target again, so the arrow follows it. Arrival, the last step and a
 * lost target all lead to finish(), which detaches the arrow from its owner before the strike.
 * paint() turns the flight angle into one of 16 directions, which share three icons.
 */
#include "world/effects/Arrow.h"

#include <cstdlib>

#include "platform/Res.h"
#include "platform/mGraphics.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/monsters/Mob.h"

namespace {
struct Target {
  int x, y, width, height;
};

bool findTarget(const Char& owner, Target& t) {
  // A monster in focus goes before a character.
  if (auto m = owner.mobFocus.get()) {
    t = {m->getX(), m->getY(), m->width, m->height};
    return true;
  }
  if (auto c = owner.charFocus.get()) {
    t = {c->getX(), c->getY(), c->width, c->height};
    return true;
  }
  return false;
}

// Moves v a part of the way to its target. `rest` keeps the remainder of the division for the next step.
void approach(Coordinate& v, int& rest, int to, int shift) {
  // Shift 3 covers about half of the way, shift 4 a quarter: 75 pixels with shift 4 give 300 >> 4
  // = 18 and leave 12 in `rest`.
  if (v == to) return;
  if (std::abs(to - v) <= 4) {
    v = to;
    return;
  }
  rest += 4 * (to - v);
  v += rest >> shift;
  rest &= 15;
}
}  // namespace

Ref<Arrowpaint> Arrowpaint::find(int number) {
  auto& table = GameScr::arrowPaints;
  return number >= 0 && number < table.size() ? table[number] : Ref<Arrowpaint>();
}

Arrow::Arrow(const Ref<Char>& owner, Ref<Arrowpaint> look, int x, int y)
    : Moving(x, y), owner(owner), look(std::move(look)) {}

void Arrow::update() {
  auto shooter = owner.get();
  Target t{};
  if (!shooter || !findTarget(*shooter, t)) return finish();
  targetX = t.x;
  targetY = t.y - t.height / 4;
  const int shift = targetX - x + targetY - y > 59 ? 4 : 3;
  approach(x, restX_, targetX, shift);
  approach(y, restY_, targetY, shift);
  if (stepsLeft > 0) stepsLeft--;
  const bool isThere = std::abs(x - targetX) <= t.width / 4 && std::abs(y - targetY) <= t.height / 4;
  if (stepsLeft == 0 || isThere) finish();
}

void Arrow::finish() {
  auto shooter = owner.get();
  if (!shooter) return;
  // Clearing shooter->arrow may drop the last other reference to this arrow, so this one keeps it
  // alive until the method ends.
  auto keep = self(this);
  shooter->arrow = nullptr;
  shooter->strike();
}

void Arrow::paint(mGraphics& g) {
  auto scope = ClientRender::Scope(this);
  const int dir = dirIndex(Res::angle(targetX - paintedX(), paintedY() - targetY));
  SmallImage::drawSmallImage(g, look->imageIds[std::size_t(slotOfDir(dir))], paintedX(), paintedY(),
                             transformOfDir(dir), mGraphics::CENTER);
}

int Arrow::dirIndex(int angle) {
  static constexpr std::array bounds{0,   15,  37,  52,  75,  105, 127, 142, 165,
                                     195, 217, 232, 255, 285, 307, 322, 345, 370};
  // Angles above 345 match no range here and fall through to 0, the direction that also covers 0
  // to 15.
  for (int i = 0; i < 16; i++)
    if (angle >= bounds[std::size_t(i)] && angle <= bounds[std::size_t(i) + 1]) return i;
  return 0;
}

int Arrow::slotOfDir(int dir) {
  // Directions 4 and 12 reuse the flat icon, which transformOfDir() turns upright.
  static constexpr std::array slots{0, 1, 2, 1};
  return slots[std::size_t(dir) % 4];
}

int Arrow::transformOfDir(int dir) {
  static constexpr std::array transforms{0, 0, 0, 7, 6, 6, 6, 2, 2, 3, 3, 4, 5, 5, 5, 1};
  return transforms[std::size_t(dir) % 16];
}
