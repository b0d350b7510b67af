#pragma once
// The properties that all monsters of one kind share. Pictures and frames are requested from the server when such a
// monster first appears.
#include <cstdint>
#include <string>

#include "base/array.h"
#include "world/ImageInfo.h"

class Image;

class MobTemplate : public Object {
 public:
  int rangeMove = 0;  // how far such a monster moves to each side of its home, in pixels
  int speed = 0;
  int kind = 0;  // 0 stands, 1 to 3 walk, 4 flies or follows its owner, 5 flies and lands, 7 always looks to the left
  int flyMode = 0;  // 1: as a companion, such a monster hovers over its owner
  int mobTemplateId = 0;
  int hp = 0;
  std::string name;
  std::int64_t imagesAskedAt = 0;  // time of the last request, in ms; 0: never
  // One picture for each frame. If `frames` isn't empty, images[0] has the parts from which all frames are put
  // together.
  Array<Ref<Image>> images;
  Array<ImageInfo> imageInfos;
  Array<Frame> frames;
  Array<int> moveSequence;
  // Sequence 0 is for attacks on a near target, 1 for a far target. For a shot, the server sends the index.
  Array<Array<int>> attackSequences;

  const ImageInfo& getImageInfo(int id) const { return imageInfos[id]; }
};
