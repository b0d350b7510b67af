/*
 * Reads the emoji picture with its description and paints single frames out of it. load() combines
 * both sources into a Sheet, and sheet() keeps that one result, so the first call that needs an
 * emoji does the loading. The sheet is constant afterwards, which is why GetEmojis and FindEmoji
 * can hand out references and pointers into it. If the picture or the data can't be used, the list
 * is empty and FindEmoji returns null.
 */
#include "social/messages/emojis.h"

#include <algorithm>
#include <cstdlib>

#include "base/json.h"
#include "base/text.h"
#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "port/port.h"
#include "ui/GameCanvas.h"

namespace {
using TinNhan::Emoji;
constexpr int defaultFps = 6, ticksPerSecond = 30;
constexpr std::string_view prefix = "effect_";

struct Sheet {
  Ref<Image> image;
  int w = 0, h = 0, columns = 0;  // w, h: size of a frame in pixels of the picture; columns: frames in a row
  std::vector<Emoji> emojis;
};

// The name must start with the prefix, which load() checks. If no number follows it, the id is -1.
Emoji read(std::string_view name, const Json& data) {
  Emoji emoji{.id = int(number(name.substr(prefix.size())).value_or(-1))};
  const auto fps = data["fps"].integer(defaultFps);
  // Turns frames per second into ticks per frame: 6 gives 30 / 6 = 5 ticks. A rate above 30 gives
  // 0, which holds the first frame, and a rate of 0 or less keeps the default of Emoji.
  if (fps > 0) emoji.ticks = int(ticksPerSecond / fps);
  for (auto& frame : data["frames"].list()) emoji.frames.push_back(int(frame.integer()));
  return emoji;
}

Sheet load() {
  Sheet sheet;
  const auto file = port::get().store.resource(text("res/x", mGraphics::zoomLevel, "/hd/icon/data"));
  const auto data = Json::parse(file ? std::string(file->begin(), file->end()) : "");
  sheet.image = GameCanvas::loadImage("/hd/icon/emoji-0");
  if (!data || !sheet.image) return sheet;
  sheet.w = int((*data)["w"].integer());
  sheet.h = int((*data)["h"].integer());
  sheet.columns = sheet.w > 0 ? sheet.image->widthPx / sheet.w : 0;
  // PaintEmoji divides by the number of columns. Without a usable frame size the list stays empty,
  // so no emoji from it gets that far.
  if (sheet.h < 1 || sheet.columns < 1) return sheet;
  for (auto& [name, value] : data->members())
    if (name.starts_with(prefix)) sheet.emojis.push_back(read(name, value));
  return sheet;
}

const Sheet& sheet() {
  // Runs load() once. An empty result of a failed load is kept too and not tried again.
  static const Sheet loaded = load();
  return loaded;
}
}  // namespace

namespace TinNhan {
const std::vector<Emoji>& GetEmojis() { return sheet().emojis; }

const Emoji* FindEmoji(int id) {
  const auto& all = GetEmojis();
  const auto it = std::ranges::find(all, id, &Emoji::id);
  return it == all.end() ? nullptr : &*it;
}

void PaintEmoji(mGraphics& g, const Emoji& emoji, int middleX, int middleY, int size) {
  if (emoji.frames.empty()) return;
  const auto& s = sheet();
  // All emojis run on the shared game tick, so equal ones move in step. At tick 23 with 5 ticks
  // per frame, steps is 4, and with three frames the second one is shown.
  const int zoom = mGraphics::zoomLevel, steps = emoji.ticks > 0 ? GameCanvas::gameTick / emoji.ticks : 0;
  const int frame = emoji.frames[std::size_t(steps) % emoji.frames.size()];
  // The frame number counts along the rows of the sheet: with 8 columns, frame 10 is in column 2
  // of row 1, both counted from 0. Offsets and sizes are in pixels of the picture and are divided
  // by the zoom for drawing.
  g.drawRegionScaled(s.image, frame % s.columns * s.w / zoom, frame / s.columns * s.h / zoom, s.w / zoom, s.h / zoom, 0,
                     middleX, middleY, mGraphics::CENTER, size, size);
}
}  // namespace TinNhan
