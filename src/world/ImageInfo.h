#pragma once
// ImageInfo is one rectangle of a picture that holds several. Frame is a picture put together from such rectangles.
#include <vector>

struct ImageInfo {
  int id = 0;
  int x = 0, y = 0, w = 0, h = 0;
};

struct Frame {
  struct Piece {
    int dx = 0, dy = 0;
    int rectId = 0;
    int flip = 0;   // 1: mirrored
    int layer = 0;  // 0: in front
  };
  std::vector<Piece> pieces;
};
