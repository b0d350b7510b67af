#include "platform/Image.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <string>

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

Ref<Image> decoded(port::View file) {
  const auto bitmap = port::decodeImage(file);
  return bitmap ? Image::fromPixels(*bitmap) : nullptr;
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
  const auto image = file ? decoded(*file) : nullptr;
  std::lock_guard hold(lock);
  known[std::string(path)] = {!image, image};
  return image;
}

Ref<Image> Image::fromBytes(const Array<std::int8_t>& file) { return fromByteRange(file, 0, file.size()); }

Ref<Image> Image::fromByteRange(const Array<std::int8_t>& bytes, int offset, int length) {
  if (offset < 0 || length < 4 || offset > bytes.size() || length > bytes.size() - offset) return nullptr;
  return decoded({reinterpret_cast<const std::uint8_t*>(bytes.data()) + offset, std::size_t(length)});
}

Ref<Image> Image::fromTexture(std::shared_ptr<port::Texture> texture) {
  if (!texture) return nullptr;
  auto image = make<Image>();
  image->widthPx = texture->size().w;
  image->heightPx = texture->size().h;
  image->texture = std::move(texture);
  return image;
}

Ref<Image> Image::fromPixels(const port::Bitmap& pixels) { return fromTexture(port::get().painter.upload(pixels)); }

Ref<Image> Image::createBlankImage(int widthPx, int heightPx) {
  if (widthPx < 0 || heightPx < 0) throw OutOfRange();
  return fromPixels({{widthPx, heightPx}, std::vector<port::Color>(std::size_t(widthPx) * heightPx, {0, 0, 0, 0})});
}

port::Bitmap Image::pixels() const { return texture ? texture->pixels() : port::Bitmap(); }

