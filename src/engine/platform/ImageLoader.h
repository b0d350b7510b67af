#pragma once
// Pictures read and decoded by worker threads, so that no frame waits for them. Ask once, look at isDone every tick;
// all who ask for one path share its load. Main thread.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "base/array.h"
#include "base/ref.h"

class Image;

struct ImageLoad : Object {
  std::string path;
  bool isDone = false;
  Ref<Image> image;  // null when done: there is no such picture
};

namespace ImageLoader {
Ref<ImageLoad> load(std::string_view path, int priority = 0);  // higher ones first
void decode(Ref<Image> image, Array<std::int8_t> file);        // gives it its texture; none for a damaged file
void update();  // takes in what the workers finished; the main loop calls it every frame
void stop();    // before the program ends
}  // namespace ImageLoader
