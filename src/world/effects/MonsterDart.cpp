/*
 * Steers a projectile to its target and delivers the hit. The launch functions set the starting
 * angle and call aim() before the dart joins the world effects. For a character, update() makes
 * one step in homeIn() and another of its own; for a dummy, only its own. Angles grow clockwise on
 * the screen, since dy is passed as it is, and velocities are in 1024ths of a pixel.
 */
#include "world/effects/MonsterDart.h"

#include <cstdlib>

#include "base/guard.h"
#include "platform/Image.h"
#include "platform/Res.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/BuNhin.h"
#include "world/characters/Char.h"
#include "world/effects/Arrow.h"
#include "world/effects/Domsang.h"

namespace {
// Both steps count for a character, so such a flight ends in its 31st tick at the latest.
constexpr int longestFlight = 60;
constexpr int reach = 15;
constexpr int turnStep = 15;
constexpr int fullSpeed = 8192, acceleration = 1024;

void turnTowards(MonsterDart& d, int dx, int dy) {
  const int wanted = Res::angle(dx, dy), difference = wanted - d.angle;
  // Within 64 pixels a dart that would have to turn by 90 degrees or more keeps its angle, so it
  // doesn't circle around the target.
  if (std::abs(difference) >= 90 && dx * dx + dy * dy <= 4096) return;
  if (std::abs(difference) < turnStep) {
    d.angle = wanted;
    return;
  }
  // Picks the shorter way round: from 10 to 350 the difference is 340, so the angle goes down by
  // 15 to -5, which is 355.
  const bool isLeftTurn = difference >= 0 ? difference < 180 : difference < -180;
  d.angle = Res::fixAngle(d.angle + (isLeftTurn ? turnStep : -turnStep));
}

// advance() uses vx and vy, so a new angle or speed has an effect only after this.
void aim(MonsterDart& d) {
  d.vx = d.speed * Res::cosDeg(d.angle) >> 10;
  d.vy = d.speed * Res::sinDeg(d.angle) >> 10;
}

void advance(MonsterDart& d, int dx, int dy) {
  d.x += (dx + d.vx) >> 10;
  d.y += (dy + d.vy) >> 10;
}

void homeIn(MonsterDart& d, const Char& target) {
  const int dx = target.getX() - d.x, dy = target.getY() - target.height / 2 - d.y;
  d.steps++;
  if ((std::abs(dx) <= reach && std::abs(dy) <= reach) || d.steps > longestFlight) return;
  turnTowards(d, dx, dy);
  if (d.speed < fullSpeed) d.speed += acceleration;
  aim(d);
  advance(d, dx, dy);
  const int dir = Arrow::dirIndex(Res::angle((dx + d.vx) >> 10, -((dy + d.vy) >> 10)));
  d.frameSlot = Arrow::slotOfDir(dir);
  d.transform = Arrow::transformOfDir(dir);
}

int trailKind(int lookLevel) {
  if (lookLevel > 100) return 2;
  if (lookLevel > 50) return 5;
  return lookLevel > 30 ? 4 : 3;
}

// The icon of a boss's dart in this tick; -1: none.
int bossIcon(int templateId, int tick) {
  auto pick = [&](int cycle, std::initializer_list<int> icons) {
    // Four ticks for each icon. With a cycle of 20, ticks 16 to 19 give index 4, past the icons,
    // so there is none; a cycle of 17 leaves one such tick, a cycle of 7 leaves no gap.
    const auto i = std::size_t(tick % cycle / 4);
    return i < icons.size() ? icons.begin()[i] : -1;
  };
  switch (templateId) {
    case 114: return pick(7, {1299, 1307});
    case 115: return pick(20, {1379, 1380, 1379, 1382});
    case 116: return pick(17, {1399, 1400, 1401, 1402});
    case 139:
    case 144:
    case 163: return pick(20, {1459, 1380, 1461, 1382});
    default: return -1;
  }
}

Ref<Image> dartImage() {
  static Ref<Image> image;
  static int zoom = 0;
  if (zoom != mGraphics::zoomLevel) image = GameCanvas::loadImage("/eff/g132");
  zoom = mGraphics::zoomLevel;
  return image;
}
}  // namespace

void MonsterDart::launchAtChar(int x, int y, bool isBoss, int lookLevel, int templateId, int hpDamage, int mpDamage,
                               const Ref<Char>& target) {
  if (!target) return;
  auto d = make<MonsterDart>();
  d->x = x;
  d->y = y;
  d->isBoss = isBoss;
  d->lookLevel = lookLevel;
  d->templateId = templateId;
  d->hpDamage = hpDamage;
  d->mpDamage = mpDamage;
  d->target = target;
  d->angle = isBoss ? 90 : target->getX() < x ? 240 : 300;
  aim(*d);
  getWorldEffects().addElement(d);
}

void MonsterDart::launchAtDummy(int x, int y, const Ref<BuNhin>& dummy) {
  if (!dummy) return;
  auto d = make<MonsterDart>();
  d->x = x;
  d->y = y;
  d->dummy = dummy;
  d->lookLevel = 1;
  d->angle = dummy->x < x ? 240 : 300;
  aim(*d);
  getWorldEffects().addElement(d);
}

void MonsterDart::update() {
  auto c = target.get();
  auto trainingDummy = dummy.get();
  // A target that no longer exists ends the flight without a hit.
  if (!c && !trainingDummy) return getWorldEffects().removeElement(self(this));
  if (lookLevel > 0 && !isBoss) trail.addElement(make<Domsang>(x, y, trailKind(lookLevel)));
  if (c) homeIn(*this, *c);

  const int dx = (c ? c->getX() : trainingDummy->x) - x, dy = (c ? c->getY() : trainingDummy->y) - y - 10;
  steps++;
  // A dead target pulls the dart half the way at once. dx and dy above still hold the old
  // distance.
  if (c && c->isDead()) {
    x += (c->getX() - x) / 2;
    y += (c->getY() - y) / 2;
  }
  // A flight that runs out of steps hits too, so the damage is applied even if the dart never
  // arrives.
  if ((std::abs(dx) <= reach && std::abs(dy) <= reach) || steps > longestFlight) {
    getWorldEffects().removeElement(self(this));
    if (c) c->applyDamage(hpDamage, mpDamage, isBoss, templateId);
    else trainingDummy->onHit();
    return;
  }
  turnTowards(*this, dx, dy);
  advance(*this, dx, dy);
  each(trail, "trail", [&](Domsang& spot) {
    spot.update();
    if (spot.frame > 3) trail.removeElement(self(&spot));
  });
}

void MonsterDart::paint(mGraphics& g) {
  auto scope = ClientRender::Scope(this);
  const int px = paintedX(), py = paintedY();
  if (isBoss) {
    const int icon = bossIcon(templateId, GameCanvas::gameTick);
    return SmallImage::drawSmallImage(g, icon, px, py, 0, mGraphics::CENTER);
  }
  if (lookLevel > 100) g.drawRegion(dartImage(), 0, frameSlot * 23, 31, 23, transform, px, py, 0);
  else if (lookLevel > 0)
    g.drawRegion(dartImage(), 0, 0, lookLevel > 50 ? 14 : 8, lookLevel > 50 ? 14 : 8, transform, px, py, 0);
  for (auto& spot : trail) spot->paint(g);
}
