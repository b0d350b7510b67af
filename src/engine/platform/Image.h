#pragma once
// A picture in the size of its zoom level. One path is read and decoded once and shared by all TABs while somebody
// holds it; a missing one is looked for once. Any thread may make pictures; drawing is the main thread's.
#include <cstdint>
#include <memory>
#include <string_view>

#include "base/array.h"
#include "base/ref.h"

namespace port {
struct Bitmap;
struct Texture;
}  // namespace port

class Image : public Object {
 public:
  std::shared_ptr<port::Texture> texture;
  int widthPx = 0, heightPx = 0;

  int getWidth() const;  // logical pixels
  int getHeight() const;
  static int heightOf(const Ref<Image>& image);  // 0 for a missing one

  // A path as it lies under the resources, with or without its ending: "res/x2/hd/btnl". Null: there is none.
  static Ref<Image> createImage(std::string_view path);
  static Ref<Image> fromBytes(const Array<std::int8_t>& file);  // BMP, GIF, PNG, JPEG; null when it can't be read
  static Ref<Image> fromByteRange(const Array<std::int8_t>& bytes, int offset, int length);
  static Ref<Image> fromTexture(std::shared_ptr<port::Texture> texture);
  static Ref<Image> fromPixels(const port::Bitmap& pixels);
  static Ref<Image> createBlankImage(int widthPx, int heightPx);

  port::Bitmap pixels() const;
};
