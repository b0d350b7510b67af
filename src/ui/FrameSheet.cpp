/*
 * Loads the frames of an animation and paints the one that is due. The frame follows from the
 * clock alone, so sheets with the same timing and number of frames run in step, and nothing has to
 * be updated between paints.
 */
#include "ui/FrameSheet.h"

#include <algorithm>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "port/port.h"
#include "ui/GameCanvas.h"

void FrameSheet::load() {
  // The zoom level is stored before loading, so a missing file isn't tried again at every paint.
  if (std::exchange(zoom_, mGraphics::zoomLevel) == mGraphics::zoomLevel) return;
  image_ = GameCanvas::loadImage(text(folder_, "/img"));
  frames_.clear();
  const auto file = port::get().store.resource(text("res/x", zoom_, folder_, "/data"));
  if (!file) return;
  for (auto& line : split(std::string(file->begin(), file->end()), "\n")) {
    const auto fields = split(trim(line), ";");
    // Skips empty and incomplete lines. The name in fields[0] isn't used.
    if (fields.size() < 5) continue;
    const auto x = number(fields[1]), y = number(fields[2]), w = number(fields[3]), h = number(fields[4]);
    const auto logical = [&](std::int64_t pixels) { return int(pixels / zoom_); };
    // Division can give 0 for a narrow frame, such as 1 pixel at zoom level 2, so sizes are at
    // least 1.
    if (x && y && w && h)
      frames_.push_back({logical(*x), logical(*y), std::max(1, logical(*w)), std::max(1, logical(*h))});
  }
}

void FrameSheet::paint(mGraphics& g, int x, int y) {
  load();
  if (!image_ || frames_.empty()) return;
  // With 100 ms a frame and 4 frames, the time 1250 gives 12 % 4, the first frame.
  const auto& f = frames_[std::size_t(mSystem::currentTimeMillis() / frameMs_) % frames_.size()];
  g.drawRegion(image_, f.x, f.y, f.w, f.h, 0, x, y, mGraphics::CENTER);
}
