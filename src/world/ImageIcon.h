#pragma once
// The image of one effect in the shared cache (platform/GameData.h).
#include <cstdint>

#include "base/ref.h"

class Image;

class ImageIcon : public Object {
 public:
  Ref<Image> image;  // null until it was found
  int id = 0;
  std::int64_t lastRequest = 0;  // seconds since 1970; 0: never
};
