/*
 * Plays a puff of dust in five frames on either side of a character, with one slot for each side
 * in the state of the tab. startDust fills a free slot, updateDust moves the puff outwards and up
 * by a pixel and frees it after frame 4, and paintDust draws it with images that the tabs share.
 */
#include "world/effects/dust.h"

#include <array>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "world/view.h"

namespace {
struct Puff {
  int x = 0, y = 0, frame = -1;  // -1: free
};
struct Dust {
  std::array<Puff, 2> puffs;  // left and right of a character
};
std::array<std::array<Ref<Image>, 5>, 2> dustFrames;
}  // namespace

namespace GameCanvas {
void loadPuffImages() {
  if (lowGraphic) return;
  for (std::size_t side = 0; side < dustFrames.size(); side++)
    for (std::size_t frame = 0; frame < dustFrames[side].size(); frame++)
      dustFrames[side][frame] = loadImage(text("/e/d", side, frame));
}

bool startDust(int side, int x, int y) {
  // Slot 0 is the left side. updateDust and paintDust go through the slots in this order to choose
  // the drift and the images.
  auto& puff = tab<Dust>().puffs[side == 1 ? 0 : 1];
  if (lowGraphic || puff.frame != -1) return false;
  puff = {x, y, 0};
  return true;
}

void updateDust() {
  int drift = -1;
  for (auto& puff : tab<Dust>().puffs) {
    if (puff.frame != -1) {
      puff.frame = puff.frame >= 4 ? -1 : puff.frame + 1;
      puff.x += drift;
      puff.y--;
    }
    drift = 1;
  }
}

void paintDust(mGraphics& g) {
  if (lowGraphic) return;
  auto* frames = dustFrames.data();
  for (auto& puff : tab<Dust>().puffs) {
    if (puff.frame != -1 && isInWorldView(puff.x, puff.y))
      g.drawImage((*frames)[std::size_t(puff.frame)], puff.x, puff.y, mGraphics::CENTER);
    frames++;
  }
}
}  // namespace GameCanvas
