/*
 * Plays an animation whose frames are put together from rectangles of one image. load() takes the
 * description from the shared cache or has it requested, and parse() turns it into rectangles,
 * frames and the sequence in which they are shown. update() steps through the sequence and picks
 * the frame; the paint methods draw its front or back parts, so that a body can be drawn between
 * them. Until the description is loaded, a paint call only tries load() again.
 */
#include "world/effects/DataSkillEff.h"

#include <algorithm>

#include "base/base.h"
#include "platform/DataInputStream.h"
#include "platform/Image.h"
#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "world/SmallImage.h"
#include "world/effects/GameData.h"

namespace {
constexpr int askAgainSeconds = 11;
constexpr int longestPass = 127;
constexpr int segmentEnd = -1;

std::int64_t now() { return mSystem::currentTimeMillis(); }

// Returns the description of an effect. If the server hasn't sent it yet, requests it and returns nothing.
Bytes descriptionOf(int effectId) {
  const auto key = text(effectId);
  auto entry = GameData::effectData.getValue(key);
  if (!entry) {
    entry = make<EffectData>();
    GameData::effectData.putValue(key, entry);
  }
  if (!entry->data.empty()) return entry->data;
  // The entry stays in the cache while it is empty and carries the time of the request, so
  // repeated paint calls don't ask again within 11 seconds.
  if (entry->requestedAt != 0 && now() / 1000 - entry->requestedAt < askAgainSeconds) return {};
  entry->requestedAt = now() / 1000;
  if (auto service = Service::GetCurrent()) service->requestSkillEffectData(effectId);
  return {};
}

FrameEff readFrame(DataInputStream& in) {
  FrameEff frame;
  for (int parts = in.readByte(); parts > 0; parts--) {
    PartFrame p;
    p.dx = in.readShort();
    p.dy = in.readShort();
    p.rectIndex = in.readByte();
    p.flip = in.readByte();
    p.layer = in.readByte();
    (p.layer == 0 ? frame.frontParts : frame.backParts).push_back(p);
  }
  return frame;
}

// Splits the sequence of a mount's costume into its lists of numbers. Each list ends with -1.
std::vector<Array<int>> segments(const std::vector<std::int8_t>& sequence) {
  // The sequence 5, -1, 7, 8, -1 gives the lists {5} and {7, 8}; two ends in a row give an empty
  // list. The result is filled up to 9 lists, because parse() reads lists 2 to 8 without a check.
  std::vector<Array<int>> result;
  auto from = sequence.begin();
  for (auto end = from; end != sequence.end(); from = end + 1) {
    end = std::find(from, sequence.end(), segmentEnd);
    result.emplace_back(from, end);
    // The last list may lack its -1; then end + 1 would go past the end of the sequence.
    if (end == sequence.end()) break;
  }
  result.resize(std::max<std::size_t>(result.size(), 9));
  return result;
}
}  // namespace

void EffectData::setData(const Bytes& bytes) {
  // An empty answer changes nothing, so descriptionOf() can still ask again.
  if (!bytes.empty()) data = bytes;
}

DataSkillEff::DataSkillEff(int effectId, bool partMode) : effectId(effectId), partMode(partMode) { load(); }

DataSkillEff::DataSkillEff(int effectId, std::int64_t durationMs, int pauseMs, bool overHead)
    : effectId(effectId), endTime(now() + durationMs), pauseMs(pauseMs), overHead(overHead) {
  // Only the timed mode looks at endTime, so its value doesn't matter for the durations -1 and 0.
  setPlayMode(durationMs);
  load();
}

void DataSkillEff::load(const Bytes& bytes) {
  const Bytes description = bytes.empty() ? descriptionOf(effectId) : bytes;
  if (!description.empty()) loaded = guard("effect description", [&] { parse(description); });
}

void DataSkillEff::parse(const Bytes& bytes) {
  DataInputStream in(bytes);
  // Cleared first and filled last: if parsing throws midway, there are no frames, and nothing is
  // stepped or painted.
  frames.clear();
  rects = Array<ImageInfo>(in.readByte());
  if (rects.empty()) throw OutOfRange();
  for (auto& r : rects)
    r = {in.readUnsignedByte(), in.readUnsignedByte(), in.readUnsignedByte(), in.readUnsignedByte(),
         in.readUnsignedByte()};

  std::vector<FrameEff> read;
  for (int count = in.readShort(); count > 0; count--) read.push_back(readFrame(in));
  sequence.resize(std::size_t(in.readUnsignedByte()));
  for (auto& entry : sequence) entry = std::int8_t(in.readShort());

  if (partMode) {
    if (sequence.size() < 4) throw OutOfRange();
    // For 4, -1, 10, 20, -1, 0, 1, -1 the stride is 4, the rider's place is 10, 20, and
    // bodyFrames, which is list 2, becomes {0, 1}.
    frameStride = sequence[0];
    baseX = sequence[2];
    baseY = sequence[3];
    auto lists = segments(sequence);
    bodyFrames = lists[2];
    stateSeqDefault = lists[3];
    stateSeqRun = lists[4];
    stateSeqJump = lists[5];
    stateSeqFall = lists[6];
    offsetsX = lists[7].empty() ? Array<int>(frameStride) : lists[7];
    offsetsY = lists[8].empty() ? Array<int>(frameStride) : lists[8];
  }
  frames = std::move(read);
}

void DataSkillEff::setPlayMode(std::int64_t durationMs) {
  playMode = durationMs == -1 ? MODE_ENDLESS : durationMs == 0 ? MODE_ONCE : MODE_TIMED;
}

void DataSkillEff::setPaused(bool on) {
  // Without a pause length, an endless animation starts its next pass at once.
  paused = on && pauseMs > 0;
  if (paused) pauseEnd = now() + pauseMs;
}

void DataSkillEff::update() {
  if (frames.empty()) return;
  if (paused) {
    if (now() > pauseEnd) paused = false;
    return;
  }
  const int length = std::min(int(sequence.size()), longestPass);
  // A sequence of 4 entries runs through steps 1, 2, 3, 0, so an animation that plays once
  // finishes on its return to 0.
  const bool isPassOver = ++step >= length;
  if (isPassOver) step = 0;
  if (playMode == MODE_TIMED) finished = finished || now() > endTime;
  else if (playMode == MODE_ENDLESS) setPaused(isPassOver);
  else if (isPassOver) finished = true;
  frame = length > 0 ? sequence[std::size_t(step)] : 0;
}

void DataSkillEff::paintFront(mGraphics& g, int x, int y) {
  if (!loaded) return load();
  if (!paused && isFrame(frame)) paintParts(g, x, y, frames[std::size_t(frame)].frontParts, false);
}

void DataSkillEff::paintBack(mGraphics& g, int x, int y) {
  if (!loaded) return load();
  if (!paused && isFrame(frame)) paintParts(g, x, y, frames[std::size_t(frame)].backParts, false);
}

void DataSkillEff::paintFrameFront(mGraphics& g, int x, int y, int frameNo, int mirrorMode) {
  if (!loaded) return load();
  // Modes 2 and 6 both give 6 here and mirror the frame; mode 0 gives 4 and mode 3 gives 7.
  if (isFrame(frameNo)) paintParts(g, x, y, frames[std::size_t(frameNo)].frontParts, (mirrorMode | 4) == 6);
}

void DataSkillEff::paintFrameBack(mGraphics& g, int x, int y, int frameNo, int mirrorMode) {
  if (!loaded) return load();
  if (isFrame(frameNo)) paintParts(g, x, y, frames[std::size_t(frameNo)].backParts, (mirrorMode | 4) == 6);
}

void DataSkillEff::paintParts(mGraphics& g, int x, int y, const std::vector<PartFrame>& parts, bool isMirrored) {
  if (parts.empty()) return;
  // Tried again at each call until the image is there.
  if (!image_ || !image_->image) image_ = GameData::getImage(effectId + GameData::idBase);
  if (!image_ || !image_->image) return;
  const int width = image_->image->getWidth(), height = image_->image->getHeight();
  for (auto& p : parts) {
    // A bad index also ends the drawing of the parts after it.
    if (p.rectIndex < 0 || p.rectIndex >= rects.size()) return;
    const auto& r = rects[p.rectIndex];
    // Cuts the rectangle to the image: x 50 and width 20 in an image 60 wide leave a width of 10.
    const int sx = width < r.x ? 0 : r.x, sy = height < r.y ? 0 : r.y;
    const int sw = std::min(r.w, width - sx), sh = std::min(r.h, height - sy);
    // A flipped part in a mirrored frame is turned twice, so it is drawn unflipped.
    const bool isFlipped = (p.flip == 1) != isMirrored;
    // Mirrors around x: at x 100, a part with dx 5 and width 20 covers 75 to 95 instead of 105 to
    // 125.
    g.drawRegion(image_->image, sx, sy, sw, sh, isFlipped ? Sprite::TRANS_MIRROR : Sprite::TRANS_NONE,
                 isMirrored ? x - p.dx - sw : x + p.dx, y + p.dy, 0);
  }
}
