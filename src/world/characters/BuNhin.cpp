/*
 * Paints a training dummy, its name and a short flash after a hit.
 */
#include "world/characters/BuNhin.h"

#include <algorithm>

#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"
#include "world/view.h"

namespace {
constexpr int dummyIcon = 1180, flashIcon = 288;
constexpr int lowestName = 32;
}  // namespace

bool BuNhin::isInView() const { return isInWorldView(x, y); }

void BuNhin::paint(mGraphics& g) {
  if (!isInView()) return;
  // The icon's height is 0 until it is known; the minimum keeps the name above the dummy
  // meanwhile.
  const int nameHeight = std::max(lowestName, SmallImage::getHeightOf(dummyIcon) + mFont::style11->getHeight());
  mFont::style11->drawStringShadow(g, name, x, y - nameHeight, mFont::CENTER, mFont::style12);
  SmallImage::drawSmallImage(g, dummyIcon, x, y, 0, mGraphics::BOTTOM_CENTER);
  // A hit waits here until the dummy is next painted in view. Further frames of the same tick show
  // the flash too.
  if (hitPending) flashFrame = GameCanvas::gameTick;
  hitPending = false;
  if (flashFrame == GameCanvas::gameTick) SmallImage::drawSmallImage(g, flashIcon, x, y, 0, mGraphics::BOTTOM_CENTER);
}
