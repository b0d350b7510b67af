#include "platform/Image.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <string>
#include <utility>

#include "platform/ArrayCast.h"
#include "platform/ImageLoader.h"
#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "port/port.h"

namespace {
// By path. A missing picture stays here as one; the others only while somebody holds them.
struct Known {
  bool isMissing = false;
  Weak<Image> image;
};
std::mutex lock;
std::map<std::string, Known, std::less<>> known;

constexpr int largestSide = 1024, ownLargestSide = 8192;  // of pictures from others, and of the program's
constexpr int pixelsInAFrame = 256 * 256;                 // decoded at once; a few milliseconds

Ref<Image> decoded(port::View file, int maxSide) {
  const auto bitmap = port::decodeImage(file, maxSide);
  return bitmap ? Image::fromPixels(*bitmap) : nullptr;
}

bool hasTimeFor(port::Size size) {
  static int frame = -1, left = 0;
  if (const int now = port::get().host.frame(); std::exchange(frame, now) != now) left = pixelsInAFrame;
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
    if (auto it = known.find(path); it != known.end()) {
      if (it->second.isMissing) return nullptr;
      if (auto image = it->second.image.get()) return image;
    }
  }
  const auto file = port::get().store.resource(path);
  const auto image = file ? decoded(*file, ownLargestSide) : nullptr;
  std::lock_guard hold(lock);
  known[std::string(path)] = {!image, image};
  return image;
}

Ref<Image> Image::fromBytes(const Array<std::int8_t>& file) {
  const auto size = port::pngSize(ArrayCast::view(file));
  if (size.w < 1 || size.h < 1 || size.w > largestSide || size.h > largestSide) return nullptr;
  if (hasTimeFor(size)) return decoded(ArrayCast::view(file), largestSide);
  auto image = make<Image>();
  image->widthPx = size.w;
  image->heightPx = size.h;
  ImageLoader::decode(image, file);
  return image;
}

Ref<Image> Image::fromWeb(const Array<std::int8_t>& file) { return decoded(ArrayCast::view(file), largestSide); }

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
