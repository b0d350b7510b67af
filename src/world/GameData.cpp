/*
 * Hands out a shared entry for each effect id at once, even while its image is null.
 * setImageData() later fills that same entry, so whoever holds it sees the image arrive.
 */
#include "world/GameData.h"

#include "app/GameCanvas.h"
#include "base/guard.h"
#include "base/text.h"
#include "net/Session_ME.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "world/ImageIcon.h"

namespace {
constexpr int askAgain = 11;  // seconds

std::int64_t now() { return mSystem::currentTimeMillis() / 1000; }

Ref<ImageIcon> entry(int id) {
  const std::string key = std::to_string(id);
  auto icon = GameData::images.getValue(key);
  if (!icon) GameData::images.putValue(key, icon = make<ImageIcon>());
  icon->id = id;
  return icon;
}

// Older versions kept it under another name.
Ref<Image> stored(int id) {
  const auto image = Image::fromBytes(RMS::loadRecord(text("ImgEffect ", id)));
  return image ? image : Image::fromBytes(RMS::loadRecord(text("effect ", id)));
}
}  // namespace

Ref<ImageIcon> GameData::getImage(int id) {
  const auto icon = entry(id);
  // A failed lookup at second 100 holds back the next until 111, records and resources included.
  if (icon->image || now() - icon->lastRequest < askAgain) return icon;
  icon->lastRequest = now();
  icon->image = stored(id);
  // With an idBase of 200, id 205 loads /eff_auto/5; lower ids have no resource.
  if (!icon->image && id >= idBase) icon->image = GameCanvas::loadImage(text("/eff_auto/", id - idBase));
  if (!icon->image && Session_ME::isCurrentConnected()) Service::GetCurrent()->requestEffectImage(id);
  return icon;
}

void GameData::setImageData(int id, const Array<std::int8_t>& file) {
  const auto icon = entry(id);
  // Restarts the wait from the answer; an image already there stays.
  if (file.empty()) icon->lastRequest = now();
  else icon->image = Image::fromBytes(file);
}
