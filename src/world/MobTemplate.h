#pragma once
// What all monsters of one kind share. Pictures and frames come from the server when such a monster is first met.
#include <cstdint>
#include <string>

#include "base/array.h"
#include "world/ImageInfo.h"

class Image;

class MobTemplate : public Object {
 public:
  int rangeMove = 0;  // pixels on each side of the home point
  int speed = 0;
  int kind = 0;     // 0 stands, 1-3 walk, 4 flies and may follow, 5 flies, 7 keeps one facing
  int flyMode = 0;  // 1: as a companion it hovers over its owner
  int mobTemplateId = 0;
  int hp = 0;
  std::string name;
  std::int64_t imagesAskedAt = 0;  // ms; 0: never
  Array<Ref<Image>> images;        // one a frame; for a boss with frames, image 0 is the sheet they are cut from
  Array<ImageInfo> imageInfos;
  Array<Frame> frames;
  Array<int> moveSequence;
  Array<Array<int>> attackSequences;  // 0 near, 1 far

  const ImageInfo& getImageInfo(int id) const { return imageInfos[id]; }
};
