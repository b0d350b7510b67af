#pragma once
// An animation whose frames are parts of one picture. A text file beside the picture has a line for each frame:
// "name;x;y;w;h", in pixels of the zoom level. paint() loads both files when it is first called, and again after a
// change of the zoom level.
#include <vector>

#include "base/ref.h"

class Image;
class mGraphics;

class FrameSheet {
 public:
  FrameSheet(const char* folder, int frameMs) : folder_(folder), frameMs_(frameMs) {}
  void paint(mGraphics& g, int x, int y);  // x, y: the middle. Paints nothing if a file is missing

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
