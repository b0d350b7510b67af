#include "platform/Image.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <utility>

#include "platform/ArrayCast.h"
#include "platform/ImageLoader.h"
#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "port/port.h"
#include "tabs/ClientManager.h"

namespace {
// The pictures that were loaded from resources, by path. The cache doesn't keep them alive. It also remembers missing
// files, so that they aren't looked for again.
struct CachedImage {
  bool isMissing = false;
  Weak<Image> image;
};
std::mutex lock;
std::map<std::string, CachedImage, std::less<>> cache;

constexpr int maxWebSide = 1024, maxResourceSide = 8192;  // pixels
// The main thread decodes at most this many pixels of server pictures in one frame. That takes a few milliseconds.
constexpr int maxPixelsPerFrame = 256 * 256;

Ref<Image> decoded(port::View file, int maxSide) {
  const auto bitmap = port::decodeImage(file, maxSide);
  return bitmap ? Image::fromPixels(*bitmap) : nullptr;
}

// The memory for pictures that servers have sent, in bytes. All accounts share it. One account may use at most half of
// what the others leave free; otherwise one server could fill it.
constexpr int serverPictureLimit = 128 << 20, lowPictureMemory = 16 << 20;
std::array<std::atomic<int>, ClientManager::tabCount> usedBytes;

int memoryLeft() {
  int left = serverPictureLimit - usedBytes.at(std::size_t(ClientManager::getCurrentTab()));
  for (auto& bytes : usedBytes) left -= bytes;
  return left;
}

int bytesOf(port::Size size) { return 4 * size.w * size.h; }

struct ServerImage : Image {
  explicit ServerImage(port::Size size) : bytes(bytesOf(size)) {
    widthPx = size.w;
    heightPx = size.h;
    used += bytes;
  }
  ~ServerImage() override { used -= bytes; }
  const int bytes;
  std::atomic<int>& used = usedBytes.at(std::size_t(ClientManager::getCurrentTab()));
};

bool hasTimeFor(port::Size size) {
  static int frame = -1, left = 0;
  if (const int now = port::get().host.frame(); std::exchange(frame, now) != now) left = maxPixelsPerFrame;
  const int pixels = size.w * size.h;
  if (pixels > left) return false;
  left -= pixels;
  return true;
}
}  // namespace

int Image::getWidth() const { return widthPx / mGraphics::zoomLevel; }
int Image::getHeight() const { return heightPx / mGraphics::zoomLevel; }
int Image::heightOf(const Ref<Image>& image) { return image ? image->getHeight() : 0; }

Ref<Image> Image::createImage(std::string_view path) {
  {
    std::lock_guard hold(lock);
    if (auto it = cache.find(path); it != cache.end()) {
      if (it->second.isMissing) return nullptr;
      if (auto image = it->second.image.get()) return image;
    }
  }
  const auto file = port::get().store.resource(path);
  const auto image = file ? decoded(*file, maxResourceSide) : nullptr;
  std::lock_guard hold(lock);
  cache[std::string(path)] = {!image, image};
  return image;
}

Ref<Image> Image::fromBytes(const Array<std::int8_t>& file) {
  const auto size = port::imageSize(ArrayCast::view(file));
  const int longest = 512 * std::max(2, mGraphics::zoomLevel);
  if (size.w < 1 || size.h < 1 || size.w > longest || size.h > longest) return nullptr;
  if (bytesOf(size) > memoryLeft()) return nullptr;
  const auto image = make<ServerImage>(size);
  if (!hasTimeFor(size)) return ImageLoader::decode(image, file), image;
  const auto bitmap = port::decodeImage(ArrayCast::view(file));
  if (!bitmap) return nullptr;
  image->texture = port::get().painter.upload(*bitmap);
  return image;
}

bool Image::isPictureMemoryLow() { return memoryLeft() < lowPictureMemory; }

Ref<Image> Image::fromWeb(const Array<std::int8_t>& file) { return decoded(ArrayCast::view(file), maxWebSide); }

Ref<Image> Image::fromTexture(std::shared_ptr<port::Texture> texture) {
  if (!texture) return nullptr;
  auto image = make<Image>();
  image->widthPx = texture->size().w;
  image->heightPx = texture->size().h;
  image->texture = std::move(texture);
  return image;
}

Ref<Image> Image::fromPixels(const port::Bitmap& pixels) { return fromTexture(port::get().painter.upload(pixels)); }

port::Bitmap Image::pixels() const { return texture ? texture->pixels() : port::Bitmap(); }
