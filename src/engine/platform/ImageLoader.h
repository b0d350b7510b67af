#pragma once
// Loads pictures on worker threads, so that no frame has to wait for them. Call load() once, then check isDone every
// tick. Until it is done, further calls with the same path return the same load. Main thread.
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
  Ref<Image> image;  // null after isDone: the picture is missing or damaged
};

namespace ImageLoader {
Ref<ImageLoad> load(std::string_view path, int priority = 0);  // higher priorities first
void decode(Ref<Image> image, Array<std::int8_t> file);        // decodes file and sets the texture of image
void update();                                                 // call every frame: completes the loads that are ready
void stop();                                                   // call before the program ends
}  // namespace ImageLoader
