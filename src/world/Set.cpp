/*
 * Shows a short-lived arc of two jagged lines. The constructor lays out the points, update moves
 * the two ends of the main line after the monster and the character, and paint draws both lines
 * with sparks. trackRender gives ClientRender each point under its address, and painting asks for
 * the position by the same address, so points must stay separate objects.
 */
#include "world/Set.h"

#include <cstdlib>

#include "base/random.h"
#include "game/screen/GameScr.h"
#include "platform/mGraphics.h"
#include "world/Char.h"
#include "world/ClientRender.h"
#include "world/Mob.h"

namespace {
constexpr int lastTick = 4;
constexpr int slack = 5;
constexpr int mainColor = 0x00A1FF, secondColor = 0xF684F6, sparkColor = 0xF5EDED;

Ref<Set::Point> pointAt(int x, int y) {
  auto p = make<Set::Point>();
  p->x = x;
  p->y = y;
  return p;
}

// Ignores shifts of up to 5 pixels on both axes; 6 on one axis is enough to take over both
// coordinates.
void follow(Set::Point& p, int x, int y) {
  if (std::abs(p.x - x) <= slack && std::abs(p.y - y) <= slack) return;
  p.x = x;
  p.y = y;
}

int drawnX(const Ref<Set::Point>& p) { return ClientRender::X(&*p, p->x); }
int drawnY(const Ref<Set::Point>& p) { return ClientRender::Y(&*p, p->y); }

void drawLine(mGraphics& g, const std::vector<Ref<Set::Point>>& line, int color, bool isLineShown) {
  // Each segment draws the spark of its first point, so the last point has none.
  for (std::size_t i = 0; i + 1 < line.size(); i++) {
    const int x = drawnX(line[i]), y = drawnY(line[i]);
    g.setColor(color);
    if (isLineShown) g.drawLine(x, y, drawnX(line[i + 1]), drawnY(line[i + 1]));
    g.setColor(sparkColor);
    g.drawLine(x, y, x + line[i]->sparkX, y + line[i]->sparkY);
  }
}
}  // namespace

Set::Set(int srcX, int srcY, int dstX, int dstY, int counter, int mobId, int charIndex)
    : counter(counter), mobId(mobId), charIndex(charIndex) {
  // With 5 segments there are 4 middle points between the two ends. Their steps don't depend on
  // the distance, so the last segment spans whatever is left.
  const int segments = randomInt(5, 10), dir = dstX > srcX ? 1 : -1;
  main.push_back(pointAt(srcX, srcY));
  second.push_back(pointAt(srcX, srcY));
  for (int i = 1; i < segments; i++) {
    // A reference into main: it is read for the new point before push_back can move the elements.
    const auto& last = main.back();
    main.push_back(pointAt(last->x + randomInt(5, 11) * dir, last->y + randomInt(-10, 11)));
    second.push_back(pointAt(main.back()->x + randomInt(2, 5) * dir, main.back()->y + randomInt(-4, 5)));
  }
  main.push_back(pointAt(dstX, dstY));
  second.push_back(pointAt(dstX, dstY));
}

void Set::trackRender() {
  for (auto* line : {&main, &second})
    for (auto& p : *line) ClientRender::Track(&*p, p->x, p->y);
}

void Set::update() {
  // Counting from 0, the fifth call finds 4 and takes the arc off the list. A start value above 4
  // would miss this.
  if (counter++ == lastTick) {
    counter = 0;
    GameScr::getSetEffects().removeElement(self(this));
  }
  auto own = Char::ownChar();
  auto mob = Mob::findById(mobId);
  auto c = charIndex == ownChar ? own : GameScr::getCharsInMap().elementAt(charIndex);
  // An end whose actor isn't found stays where it was.
  if (mob) follow(*main.front(), mob->getX(), mob->getY() - mob->height / 2);
  if (c) follow(*main.back(), c->getX(), c->getY() - own->midOffset);
}

void Set::paint(mGraphics& g) {
  // New sparks once a tick; the other frames of that tick reuse them.
  if (ClientRender::FirstPaintOfTick)
    for (auto* line : {&main, &second})
      for (auto& p : *line) {
        p->sparkX = randomInt(-5, 6);
        p->sparkY = randomInt(-5, 6);
      }
  // The lines blink, shown at even counts only, while the sparks stay.
  const bool isLineShown = counter % 2 == 0;
  drawLine(g, main, mainColor, isLineShown);
  drawLine(g, second, secondColor, isLineShown);
}
