/*
 * Draws a character from up to four parts, placed by the first entry of Char::partFrames. Only the
 * head has a fallback while its images load.
 */
#include "world/characters/standing_figure.h"

#include <algorithm>

#include "platform/mGraphics.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/characters/Part.h"

namespace {
constexpr int headImages = 8;
enum Row { Head, Leg, Body, Weapon };

bool isReady(const Part& part) {
  return part.images.size() >= headImages &&
         std::all_of(part.images.begin(), part.images.end(), [](auto& i) { return SmallImage::isReady(i.iconId); });
}

void paintPart(mGraphics& g, const Ref<Part>& part, Row row, int x, int feetY) {
  const auto [frame, dx, dy] = Char::partFrames[0][std::size_t(row)];
  // A part that isn't there or has too few images is left out.
  if (!part || frame >= part->images.size()) return;
  const auto& image = part->images[frame];
  SmallImage::drawSmallImage(g, image.iconId, x + dx + image.dx, feetY - dy + image.dy, 0, 0);
}
}  // namespace

void StandingFigure::paint(mGraphics& g, int x, int feetY) const {
  auto face = Part::find(head);
  // The default head stands in until the right one has at least 8 images and all of them are
  // loaded.
  if (!face || !isReady(*face)) face = Char::getDefaultPart(gender);
  // Later parts cover earlier ones, so the weapon is behind the body and the head is on top.
  paintPart(g, Part::find(weapon), Weapon, x, feetY);
  paintPart(g, Part::find(leg), Leg, x, feetY);
  paintPart(g, Part::find(body), Body, x, feetY);
  paintPart(g, face, Head, x, feetY);
}
