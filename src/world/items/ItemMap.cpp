/*
 * Moves an item on the ground and paints it. A dropped item first rises, then falls to xTo, yTo
 * and lies there; flyTo() gives it a new target, and update() removes it after it arrives. While
 * it rises, status is also the counter: it goes below zero, and paint() uses it as the height.
 */
#include "world/items/ItemMap.h"

#include "base/text.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/items/ItemTemplate.h"
#include "world/surroundings.h"

namespace {
constexpr int riseStep = 4, riseHeight = 12;
constexpr int oldMs = 14999;

// Moves v towards its target without passing it. Speeds are a quarter of the distance, rounded
// down: 10 gives 2 and takes five steps, while 3 gives 0, so v jumps there at once.
void step(Coordinate& v, int to, int speed) {
  if (speed == 0) v = to;
  if (v == to) return;
  v += speed;
  if (speed > 0 ? v > to : v < to) v = to;
}
}  // namespace

ItemMap::ItemMap(int itemMapId, int templateId, int fromX, int fromY, int x, int y)
    : Moving(fromX, fromY),
      xTo(x),
      yTo(y),
      vx((x - fromX) >> 2),
      vy(5),
      itemMapId(itemMapId),
      template_(ItemTemplates::getTemplate(templateId)),
      status(DROPPED),
      dropTime(mSystem::currentTimeMillis()) {}

ItemMap::ItemMap(int itemMapId, int templateId, int x, int y)
    : Moving(x, y), xTo(x), yTo(y), itemMapId(itemMapId), template_(ItemTemplates::getTemplate(templateId)) {}

void ItemMap::flyTo(int toX, int toY) {
  xTo = toX;
  yTo = toY;
  vx = (toX - x) >> 2;
  vy = (toY - y) >> 2;
  status = PICKED;
}

void ItemMap::update() {
  if (status == PICKED && x == xTo && y == yTo) {
    // This reference keeps the item alive after the list has let go of it.
    auto me = self(this);
    GameScr::getItemMaps().removeElement(me);
    auto own = Char::ownChar();
    if (own->itemFocus.get() == me) own->itemFocus = nullptr;
    return;
  }
  // status goes through -4, -8 and -12, and the fourth update ends the rise. y takes over the
  // painted height then, so that the item doesn't jump.
  if (status <= DROPPED) {
    status -= riseStep;
    if (status >= -riseHeight) return;
    y -= riseHeight;
    status = LYING;
    return;
  }
  step(x, xTo, vx);
  step(y, yTo, vy);
}

void ItemMap::paint(mGraphics& g) {
  auto scope = ClientRender::Scope(this);
  const int px = paintedX(), py = paintedY(), bottom = status < 0 ? py + status : py;
  if (image) g.drawImage(image, px, bottom, mGraphics::BOTTOM_CENTER);
  else SmallImage::drawSmallImage(g, template_->iconId, px, bottom, 0, mGraphics::BOTTOM_CENTER);
  auto own = Char::peekOwnChar();
  const bool isFocused = own && own->itemFocus && &*own->itemFocus.get() == this;
  if (isFocused && status != PICKED)
    SmallImage::drawSmallImage(g, SmallImage::focusMark, px, py - 20, 0, mGraphics::CENTER);
}

// An item created without a fall has dropTime 0, so it counts as old at once.
bool ItemMap::isDropOld() const { return mSystem::currentTimeMillis() - dropTime > oldMs; }
