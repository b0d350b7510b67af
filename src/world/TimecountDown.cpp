/*
 * Keeps the end of a countdown as a clock time and derives the remaining seconds from it at each
 * paint, so nothing is counted down per tick. update() only marks a countdown as finished once
 * that time has come. Texts have no end of their own, so isActive() is false for them, and the
 * handler for a lost connection uses this to pick out what to remove.
 */
#include "world/TimecountDown.h"

#include "base/text.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "tabs/moments.h"
#include "world/SmallImage.h"
#include "world/surroundings.h"

namespace {
void drawWithShadow(mGraphics& g, const std::string& s, int x, int y, int align, int shadowDx) {
  mFont::style8->drawString(g, s, x + shadowDx, y + 1, align);
  mFont::style10->drawString(g, s, x, y, align);
}

// Countdowns end by themselves, but texts stay until the server removes them. Drop the texts when the connection ends:
// the server may remove them before the reconnect, and its message about that wouldn't arrive.
const At linkEnded(Moment::ConnectionEnded, "pinned texts", [] {
  auto& all = GameScr::getTimeCountdowns();
  // The loop runs over a copy because removeElement() changes the list.
  for (auto& each : all.copy())
    if (!each->isActive()) all.removeElement(each);
});
}  // namespace

TimecountDown::TimecountDown(int id, int iconId, int seconds, std::string text, int mode)
    : id(id), iconId(iconId), text(std::move(text)), mode(mode) {
  setSeconds(seconds);
}

// The cast comes before the multiplication because the product would overflow an int from 2147484
// seconds on.
void TimecountDown::setSeconds(int seconds) { endTime = mSystem::currentTimeMillis() + std::int64_t(seconds) * 1000; }

void TimecountDown::update() {
  if (mode == COUNTDOWN && mSystem::currentTimeMillis() >= endTime) finished = true;
}

bool TimecountDown::isActive() const {
  return mode == COUNTDOWN && !finished && mSystem::currentTimeMillis() < endTime;
}

void TimecountDown::paint(mGraphics& g, int x, int y) {
  // The division drops fractions: with 1999 ms left this is 1, with 999 ms it is 0, and a
  // countdown without an icon is then no longer drawn.
  const int left = int((endTime - mSystem::currentTimeMillis()) / 1000);
  const std::string time = KavroUtil::formatDuration(left);
  if (iconId == -1) {
    if (mode != COUNTDOWN) drawWithShadow(g, text, x, y, mFont::RIGHT, 1);
    else if (left > 0) drawWithShadow(g, ::text(text, " : ", time), x - 4, y, mFont::RIGHT, -1);
    return;
  }
  if (mode != COUNTDOWN && mode != TEXT) return;
  const auto icon = SmallImage::getEntry(id)->image;
  if (!icon) return;
  const int width = icon->getWidth(), top = y + icon->getHeight() / 4;
  const std::string line = mode == COUNTDOWN ? " : " + time : text;
  const int textX = x - mFont::style8->getWidth(mode == COUNTDOWN ? time + ":" : text + " : ");
  g.drawImageTopLeft(icon, textX - 2 * width, top);
  drawWithShadow(g, line, textX - width, top, mFont::LEFT, 1);
}
