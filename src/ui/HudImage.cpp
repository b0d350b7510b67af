#include "ui/HudImage.h"

#include "ui/GameCanvas.h"

const Ref<Image>& HudImage::get() {
  // Marked as loaded even if loading fails, so a missing file isn't tried again.
  if (!std::exchange(isLoaded_, true)) image_ = GameCanvas::loadImage(path_);
  return image_;
}
