/*
 * Paints controls from pictures that may be missing. The functions ask the HudImage for its
 * picture on each call and fall back to paintPlain(), so layout and input don't depend on whether
 * it exists. Text is centred in the same Area, and shortened() cuts it by measured width
 * beforehand.
 */
#include "ui/pieces.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/hud_images.h"

namespace {
void paintPlain(mGraphics& g, const Area& place, int rgb) {
  g.setColorAlpha(rgb, 0.7f);
  g.fillRect(place.x, place.y, place.w, place.h);
  g.setColor(hud::plainBorder);
  g.drawRect(place.x, place.y, place.w - 1, place.h - 1);
}

// The distance of a red dot's middle from the right and upper edge of its control. On a round control, the dot is at 45
// degrees, a little inside the edge.
int dotInset(int size, bool isRound) {
  // A round control of size 34 gives ceil(4.98 + 4.60) = 10, a square one 7. The limit below keeps
  // the dot's middle from passing the middle of a tiny control.
  const int wanted = isRound ? int(std::ceil(size * 0.5 * 0.29289317 + 4.5961943)) : 7;
  return std::min(wanted, size / 2);
}
}  // namespace

namespace hud {
void paintPiece(mGraphics& g, HudImage& picture, const Area& place) {
  const auto& image = picture.get();
  if (!image) return paintPlain(g, place, Paint::frameColor);
  // Only the width is compared: a narrow picture that is too high stays unscaled and sticks out
  // equally above and below.
  if (image->getWidth() > place.w) return g.drawImageStretched(image, place.x, place.y, place.w, place.h);
  g.drawImage(image, place.x + (place.w - image->getWidth()) / 2, place.y + (place.h - image->getHeight()) / 2);
}

void paintButton(mGraphics& g, HudImage& normal, HudImage& held, bool isHeld, const Area& place) {
  // The accent box needs both pictures to be missing. If only the held one is missing, the normal
  // picture is painted for the pressed button too.
  if (isHeld && !held.get() && !normal.get()) return paintPlain(g, place, Paint::accentColor);
  paintPiece(g, isHeld && held.get() ? held : normal, place);
}

void paintSmallButton(mGraphics& g, std::string_view caption, const Area& place) {
  paintButton(g, smallButton, smallButtonHeld, GameCanvas::isPointerDown() && place.isHeld(), place);
  paintCaption(g, caption, *mFont::style10, place);
}

void paintCaption(mGraphics& g, std::string_view text, mFont& font, const Area& place) {
  font.drawString(g, text, place.x + place.w / 2, place.y + (place.h - font.getHeight()) / 2, mFont::CENTER);
}

void paintFitted(mGraphics& g, HudImage& picture, const Area& place) {
  if (const auto& image = picture.get()) g.drawImageStretched(image, place.x, place.y, place.w, place.h);
  else paintPlain(g, place, Paint::frameColor);
}

void paintNoticeDot(mGraphics& g, const Area& control, bool isRound) {
  constexpr int dotSize = 9;
  if (control.w <= dotSize || control.h <= dotSize) return;
  const int inset = dotInset(std::min(control.w, control.h), isRound);
  g.drawImage(noticeDot, control.x + control.w - inset, control.y + inset, mGraphics::CENTER);
}

std::string shortened(std::string_view text, mFont& font, int width, std::string_view more) {
  constexpr int longest = 200;
  // Limits the text that has to be measured. A text beyond this length gets `more` even if its
  // start fits.
  const std::string start = sub(text, 0, longest);
  if (start.size() == text.size() && font.getWidth(start) <= width) return start;
  // Can be negative in a narrow place; then no character fits and `more` alone is returned.
  const int room = width - font.getWidth(more);
  int fits = 0;
  // Binary search: `fits` characters fit, `tooLong` don't. With 10 characters and room for 6, the
  // pair goes 0/11, 5/11, 5/8, 6/8, 6/7 and stops at 6.
  for (int tooLong = length(start) + 1; tooLong - fits > 1;) {
    const int middle = (fits + tooLong) / 2;
    (font.getWidth(sub(start, 0, middle)) <= room ? fits : tooLong) = middle;
  }
  return sub(start, 0, fits) += more;
}
}  // namespace hud
