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
  // What a game server sent, now or in an earlier session: a picture of sensible size for which there is room, null for
  // anything else. A large one has its size at once and is seen when the loader has decoded it. Main thread.
  static Ref<Image> fromBytes(const Array<std::int8_t>& file);
  static bool isRoomShort();                                  // for more of them in this TAB
  static Ref<Image> fromWeb(const Array<std::int8_t>& file);  // the same from a web service
  static Ref<Image> fromTexture(std::shared_ptr<port::Texture> texture);
  static Ref<Image> fromPixels(const port::Bitmap& pixels);

  port::Bitmap pixels() const;
};
