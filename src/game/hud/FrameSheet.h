#pragma once
// An animation whose frames lie in one picture, cut by a text beside it: a line for each frame, "name;x;y;w;h" in
// pixels of the zoom level. Loaded when it is first drawn.
#include <vector>

#include "base/ref.h"

class Image;
class mGraphics;

class FrameSheet {
 public:
  FrameSheet(const char* folder, int frameMs) : folder_(folder), frameMs_(frameMs) {}
  void paint(mGraphics& g, int x, int y);  // its middle there; nothing without frames

 private:
  struct Frame {
    int x, y, w, h;
  };
  void load();

  const char* folder_;
  int frameMs_;
  int zoom_ = 0;
  Ref<Image> image_;
  std::vector<Frame> frames_;
};
