#pragma once
// A picture. Those that come with the program are cached by their path: all accounts share them while they are in use.
// Any thread may create pictures, except with fromBytes(); only the main thread draws them.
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
  static int heightOf(const Ref<Image>& image);  // 0 if image is null

  // Loads a resource such as "res/x2/hd/btnl", with or without its file extension. Null if it is missing.
  static Ref<Image> createImage(std::string_view path);
  // Reads a picture that a game server has sent, now or in an earlier session. Null if it is damaged or too large, or
  // if the memory for such pictures is full. After the first few pictures of a frame, the others are decoded in the
  // background. Such an image has its size at once, but it stays blank until it is decoded, and for good if the picture
  // is damaged. Main thread.
  static Ref<Image> fromBytes(const Array<std::int8_t>& file);
  static bool isPictureMemoryLow();  // the current account has little memory left for server pictures
  static Ref<Image> fromWeb(const Array<std::int8_t>& file);  // from a web service; decoded at once
  static Ref<Image> fromTexture(std::shared_ptr<port::Texture> texture);
  static Ref<Image> fromPixels(const port::Bitmap& pixels);

  port::Bitmap pixels() const;
};
