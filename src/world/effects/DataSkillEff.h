#pragma once
// A small animation, whose frames are put together from parts of one image: auras, glows, marks and costumes. The
// server sends the description of each effect once; all accounts share it.
#include <cstdint>
#include <vector>

#include "base/MyVector.h"
#include "platform/myReader.h"
#include "world/ImageInfo.h"

struct MyImage;
class mGraphics;

// The description of one effect as the server sent it.
class EffectData : public Object {
 public:
  Bytes data;                    // empty until the server answers
  std::int64_t requestedAt = 0;  // seconds

  void setData(const Bytes& bytes);
};

struct PartFrame {
  int rectIndex = 0;
  int dx = 0, dy = 0;
  int flip = 0;   // 1: mirrored
  int layer = 0;  // 0: in front of the body
};

struct FrameEff {
  std::vector<PartFrame> frontParts, backParts;
};

class DataSkillEff : public Object {
 public:
  enum PlayMode { MODE_DEFAULT, MODE_ONCE, MODE_TIMED, MODE_ENDLESS };

  DataSkillEff(int effectId, bool partMode);
  DataSkillEff(int effectId, std::int64_t durationMs, int pauseMs, bool overHead);

  int effectId = 0;
  bool partMode = false;
  bool loaded = false;
  Array<ImageInfo> rects;
  std::vector<FrameEff> frames;
  std::vector<std::int8_t> sequence;
  int step = 0;
  int frame = 0;
  int playMode = MODE_DEFAULT;
  std::int64_t endTime = 0;  // ms
  int pauseMs = 0;
  bool paused = false;
  std::int64_t pauseEnd = 0;  // ms
  bool finished = false;
  bool overHead = false;
  std::int64_t cachedAt = 0;  // time of the last use as a costume, in seconds

  // Only for the costumes of mounts (partMode): the number of frames in a set, the place of the rider, the frames of
  // the rider's body, the frames of the mount in each state, and how the rider moves in each frame.
  int frameStride = 0;
  int baseX = 0, baseY = 0;
  Array<int> bodyFrames;
  Array<int> stateSeqDefault, stateSeqRun, stateSeqJump, stateSeqFall;
  Array<int> offsetsX, offsetsY;

  void load(const Bytes& bytes = {});  // without bytes: uses the description that the server has sent, or requests it
  void setPlayMode(std::int64_t durationMs);
  void setPaused(bool on);
  void update();
  void paintFront(mGraphics& g, int x, int y);
  void paintBack(mGraphics& g, int x, int y);
  void paintFrameFront(mGraphics& g, int x, int y, int frameNo, int mirrorMode);  // mirrorMode 2: mirrored
  void paintFrameBack(mGraphics& g, int x, int y, int frameNo, int mirrorMode);

 private:
  void parse(const Bytes& bytes);
  void paintParts(mGraphics& g, int x, int y, const std::vector<PartFrame>& parts, bool isMirrored);
  bool isFrame(int frameNo) const { return loaded && frameNo >= 0 && frameNo < int(frames.size()); }
  Ref<MyImage> image_;
};
