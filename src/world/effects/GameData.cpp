/*
 * Keeps one entry for each image id and fills it when the image is first wanted. getImage() tries
 * the saved record, then the resources, then the server; setImageData() puts the reply into the
 * same entry, so whoever holds that entry sees the image arrive.
 */
#include "world/effects/GameData.h"

#include "base/guard.h"
#include "base/text.h"
#include "net/Session_ME.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"

namespace {
constexpr int askAgainMs = 11'000;

Ref<MyImage> entry(int id) {
  const std::string key = std::to_string(id);
  auto icon = GameData::images.getValue(key);
  if (!icon) GameData::images.putValue(key, icon = make<MyImage>(id));
  return icon;
}

std::string recordOf(int id) { return text("ImgEffect ", id); }

// The saved image; null if there is none. Older versions have saved it under another name.
Ref<Image> stored(int id) {
  const auto image = Image::fromBytes(RMS::loadRecord(recordOf(id)));
  return image ? image : Image::fromBytes(RMS::loadRecord(text("effect ", id)));
}
}  // namespace

Ref<MyImage> GameData::getImage(int id) {
  const auto icon = entry(id);
  const auto now = mSystem::currentTimeMillis();
  if (icon->image || now - icon->lastRequest < askAgainMs) return icon;
  // Set before loading, so that a failed search of records and resources isn't repeated at each
  // call either.
  icon->lastRequest = now;
  icon->image = stored(id);
  if (!icon->image && id >= idBase) icon->image = GameCanvas::loadImage(text("/eff_auto/", id - idBase));
  if (icon->image || !Session_ME::isCurrentConnected()) return icon;
  icon->askedBy = ClientManager::getCurrentTab();
  Service::GetCurrent()->requestEffectImage(id);
  return icon;
}

void GameData::setImageData(int id, const Array<std::int8_t>& file) {
  const auto icon = images.getValue(std::to_string(id));
  if (!icon || !icon->endRequest()) return;
  // An empty reply starts the wait of 11 seconds again.
  icon->lastRequest = mSystem::currentTimeMillis();
  icon->image = Image::fromBytes(file);
  // Only bytes that decode to an image are saved.
  if (icon->image) RMS::savePicture(recordOf(id), file);
}
