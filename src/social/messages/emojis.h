#pragma once
// The animated emojis: #7 in a text. They are loaded when the first one is needed, and shared by all TABs.
#include <vector>

#include "base/ref.h"

class mGraphics;

namespace TinNhan {
constexpr int emojiSize = 14;  // in a line of text

struct Emoji {
  int id = 0;
  std::vector<int> frames;  // numbers on the sheet
  int ticks = 5;            // that each is shown; 0: only the first
};
const std::vector<Emoji>& GetEmojis();
const Emoji* FindEmoji(int id);
void PaintEmoji(mGraphics& g, const Emoji& emoji, int middleX, int middleY, int size);
}  // namespace TinNhan
