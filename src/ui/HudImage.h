#pragma once
// A picture of the HUD, a panel or the map. It is loaded when it is first used and kept for the whole run.
#include "base/ref.h"

class Image;

class HudImage {
 public:
  explicit HudImage(const char* path) : path_(path) {}
  const Ref<Image>& get();  // null if the file is missing
  operator const Ref<Image>&() { return get(); }

 private:
  const char* path_;
  bool isLoaded_ = false;
  Ref<Image> image_;
};
