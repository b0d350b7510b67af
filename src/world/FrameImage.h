#pragma once
// A picture with frames of equal size, one below the other.
#include "base/ref.h"

class Image;
class mGraphics;

class FrameImage : public Object {
 public:
  FrameImage(Ref<Image> image, int frameWidth, int frameHeight);
  void paintFrame(int frame, int x, int y, int transform, int anchor, mGraphics& g);

  Ref<Image> image;
  int frameWidth = 0, frameHeight = 0;
  int frameCount = 0;
};
