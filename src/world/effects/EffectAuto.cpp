/*
 * Plays effects on the map whose frames and images come from the server by id. add() puts an
 * effect into the world list; its update() gets the frames, then the image, and starts stepping
 * when both are there. The answers arrive through setFrameData() and setImage(), which fill only
 * entries that are already in the caches. Images are also kept in a record, frames aren't. After
 * the expire methods have dropped an entry, an effect that still needs it fetches it anew.
 */
#include "world/effects/EffectAuto.h"

#include <array>
#include <unordered_map>

#include "base/base.h"
#include "platform/DataInputStream.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"
#include "world/ImageInfo.h"
#include "world/SmallImage.h"

namespace {
constexpr int templateCount = 20;
constexpr int askFramesAgainMs = 3000, askImageAgainMs = 6000;
constexpr int longestWaitMs = 20000;
constexpr int unusedImageMs = 60000, oldFramesMs = 600000;
enum Request { IMAGE, FRAMES };

struct FrameData {
  std::vector<ImageInfo> rects;
  std::vector<Frame> frames;
  std::vector<int> sequence;
  bool hasArrived = false;
  std::int64_t requestedAt = 0;
  std::int64_t createdAt = 0;
};

// All accounts share the frames and the images of effects.
std::unordered_map<int, FrameData>& frameDataCache() {
  static std::unordered_map<int, FrameData> cache;
  return cache;
}
std::unordered_map<int, Ref<MyImage>>& imageCache() {
  static std::unordered_map<int, Ref<MyImage>> cache;
  return cache;
}

std::int64_t now() { return mSystem::currentTimeMillis(); }
std::string recordOf(int id) { return text("effauto ", id); }

void request(Request kind, int id) {
  if (auto service = Service::GetCurrent()) service->requestEffectAutoData(kind, id);
}

// Returns the frames of an effect. If the server hasn't sent them yet, requests them and returns null.
const FrameData* framesOf(int id) {
  auto [it, isNew] = frameDataCache().try_emplace(id);
  auto& data = it->second;
  if (isNew) data.createdAt = now();
  if (data.hasArrived) return &data;
  // 0 means that the frames were never requested; without an answer, the request is repeated after
  // 3 seconds.
  if (data.requestedAt == 0 || now() - data.requestedAt > askFramesAgainMs) {
    data.requestedAt = now();
    request(FRAMES, id);
  }
  return nullptr;
}

Ref<MyImage> imageOf(int id) {
  auto& entry = imageCache()[id];
  if (!entry) {
    entry = make<MyImage>(id);
    // The stored picture goes first; the server is asked only if this gives no image.
    entry->image = Image::fromBytes(RMS::loadRecord(recordOf(id)));
  }
  if (!entry->image && (entry->lastRequest == 0 || now() - entry->lastRequest > askImageAgainMs)) {
    entry->lastRequest = now();
    entry->askedBy = ClientManager::getCurrentTab();
    request(IMAGE, id);
  }
  // update() comes here on each tick once it has frames, so the image of a running effect doesn't
  // expire.
  entry->lastUse = now();
  return entry;
}

FrameData parse(const Bytes& bytes) {
  DataInputStream in(bytes);
  FrameData data;
  data.rects.resize(std::size_t(std::max(0, in.readByte())));
  // Braces evaluate the reads from left to right, so the fields keep the order of the stream. The
  // arguments of a plain function call wouldn't guarantee this.
  for (auto& r : data.rects)
    r = {in.readByte(), in.readUnsignedByte(), in.readUnsignedByte(), in.readUnsignedByte(), in.readUnsignedByte()};
  for (int frames = in.readShort(); frames > 0; frames--) {
    auto& frame = data.frames.emplace_back();
    for (int pieces = in.readByte(); pieces > 0; pieces--) {
      const int dx = in.readShort(), dy = in.readShort();
      frame.pieces.push_back({dx, dy, in.readByte()});
    }
  }
  for (int length = in.readShort(); length > 0; length--) data.sequence.push_back(in.readShort());
  return data;
}
}  // namespace

void EffectAuto::add(int id, int x, int y, int loopByte, int seconds, int dir) {
  if (id < 0 || id >= templateCount) return;
  auto e = make<EffectAuto>();
  e->id = id;
  e->x = x;
  e->y = y;
  e->dir = dir;
  // The highest bit means endless; otherwise the byte counts the passes: 3 plays three times, 0
  // and 1 both play once.
  e->loops = std::int8_t(loopByte);
  e->endless = loopByte & 0x80;
  e->awaitedUntil = now() + longestWaitMs;
  e->endTime = seconds > 0 ? now() + std::int64_t(seconds) * 1000 : -1;
  getWorldEffects().addElement(e);
}

void EffectAuto::setFrameData(int id, const Bytes& bytes) {
  auto it = frameDataCache().find(id);
  if (it == frameDataCache().end() || it->second.hasArrived) return;
  guard("effect frames", [&] {
    // Parsed into a separate object, so that bad data leave the entry as it was and the frames can
    // be requested again.
    auto data = parse(bytes);
    data.hasArrived = true;
    // Keeps the time when the entry was made, because expireFrameData() goes by this age and not
    // by the last use.
    data.createdAt = it->second.createdAt;
    data.requestedAt = it->second.requestedAt;
    it->second = std::move(data);
  });
}

void EffectAuto::setImage(int id, const Bytes& bytes) {
  const auto it = imageCache().find(id);
  if (it == imageCache().end() || !it->second->endRequest()) return;
  it->second->image = Image::fromBytes(bytes);
  // Only bytes that gave an image are stored, or imageOf() would find a useless record next time.
  if (it->second->image) RMS::savePicture(recordOf(id), bytes);
}

void EffectAuto::expireImages() {
  const auto limit = now() - unusedImageMs;
  std::erase_if(imageCache(), [&](auto& e) { return e.second->lastUse < limit; });
}

void EffectAuto::expireFrameData() {
  const auto limit = now() - oldFramesMs;
  std::erase_if(frameDataCache(), [&](auto& e) { return e.second.createdAt < limit; });
}

void EffectAuto::update() {
  const auto* data = framesOf(id);
  const bool isEmpty = data && data->sequence.empty();
  const bool isThere = data && !isEmpty && imageOf(id)->image;
  // An effect gives up after 20 seconds without its data, but an endless one keeps waiting. An
  // empty sequence has nothing to play and ends both kinds at once.
  if (isEmpty || (!isThere && !endless && now() >= awaitedUntil)) return getWorldEffects().removeElement(self(this));
  if (!isThere) return;
  if (++step < int(data->sequence.size())) return;
  step = 0;
  // Checked only at the end of a pass, so the time limit doesn't cut a pass short. If there is a
  // limit, the endless bit and the number of passes don't count.
  const bool isOver = endTime != -1 ? now() >= endTime : !endless && --loops <= 0;
  if (isOver) getWorldEffects().removeElement(self(this));
}

void EffectAuto::paint(mGraphics& g) {
  auto frames = frameDataCache().find(id);
  auto image = imageCache().find(id);
  if (frames == frameDataCache().end() || image == imageCache().end() || !image->second->image) return;
  auto& data = frames->second;
  // Also true while the frames are still awaited, since their sequence is empty then.
  if (step >= int(data.sequence.size())) return;
  const int frameNo = data.sequence[std::size_t(step)];
  if (frameNo < 0 || frameNo >= int(data.frames.size())) return;
  const bool isMirrored = dir <= 0;
  for (auto& p : data.frames[std::size_t(frameNo)].pieces) {
    if (p.rectId < 0 || p.rectId >= int(data.rects.size())) continue;
    const auto& r = data.rects[std::size_t(p.rectId)];
    // Mirrors around x by anchoring the piece at its right edge: at x 200, a piece with dx 8 and
    // width 10 covers 182 to 192 instead of 208 to 218.
    g.drawRegion(image->second->image, r.x, r.y, r.w, r.h, isMirrored ? Sprite::TRANS_MIRROR : Sprite::TRANS_NONE,
                 isMirrored ? x - p.dx : x + p.dx, y + p.dy - 1,
                 mGraphics::TOP | (isMirrored ? mGraphics::RIGHT : mGraphics::LEFT));
  }
}
