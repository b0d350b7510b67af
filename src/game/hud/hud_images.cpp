/*
 * Loads a HUD picture on first use and asks for it only once, whatever comes back.
 */
#include "game/hud/hud_images.h"

#include "app/GameCanvas.h"

const Ref<Image>& HudImage::get() {
  if (!std::exchange(isLoaded_, true)) image_ = GameCanvas::loadImage(path_);
  return image_;
}
