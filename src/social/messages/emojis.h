#pragma once
// Animated emojis, written as #7 in a text. Loaded when first needed, and shared by all accounts.
#include <vector>

#include "base/ref.h"

class mGraphics;

namespace TinNhan {
constexpr int emojiSize = 14;  // width and height in a line of text

struct Emoji {
  int id = 0;
  std::vector<int> frames;  // numbers of the frames in the picture of all emojis
  int ticks = 5;            // how long each frame is shown; 0: only the first one
};
const std::vector<Emoji>& GetEmojis();
const Emoji* FindEmoji(int id);
void PaintEmoji(mGraphics& g, const Emoji& emoji, int middleX, int middleY, int size);
}  // namespace TinNhan
