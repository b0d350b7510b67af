/*
 * Cuts one frame out of a vertical strip and draws it.
 */
#include "world/FrameImage.h"

#include "platform/Image.h"
#include "platform/mGraphics.h"

FrameImage::FrameImage(Ref<Image> image, int frameWidth, int frameHeight)
    : image(std::move(image)), frameWidth(frameWidth), frameHeight(frameHeight) {
  // Needs this->image, as the parameter has been moved from. A height of 100 with frames of 32
  // gives 3.
  if (frameHeight > 0) frameCount = Image::heightOf(this->image) / frameHeight;
}

void FrameImage::paintFrame(int frame, int x, int y, int transform, int anchor, mGraphics& g) {
  if (frame < 0 || frame >= frameCount) return;
  g.drawRegion(image, 0, frame * frameHeight, frameWidth, frameHeight, transform, x, y, anchor);
}
