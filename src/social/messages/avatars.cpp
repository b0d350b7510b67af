/*
 * Finds the portrait for a head and paints it with its frame and level. GetAvatar loads a picture
 * at its first use and keeps the result, including the default portrait that stands in for a
 * missing one.
 */
#include "social/messages/avatars.h"

#include <unordered_map>

#include "base/text.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"
#include "world/characters/Part.h"

namespace {
constexpr int commonAvatar = 2;

int keyOf(int headPart) {
  if (headPart < 0) return commonAvatar;
  const auto part = Part::find(headPart);
  // Pictures are named after the icon of the part's first image. Without such an image, the part's
  // own number is tried.
  return part && !part->images.empty() ? part->images[0].iconId : headPart;
}
}  // namespace

namespace TinNhan {
Ref<Image> GetAvatar(int headPart) {
  static std::unordered_map<int, Ref<Image>> known;  // never cleared, because there are only a few heads
  const int key = keyOf(headPart);
  const auto it = known.find(key);
  if (it != known.end()) return it->second;
  auto picture = GameCanvas::loadImage(text("/hd/avt_chat/", key));
  // Ends after one step: -1 leads to commonAvatar, which isn't replaced again.
  if (!picture && key != commonAvatar) picture = GetAvatar(-1);
  return known[key] = picture;
}

void PaintAvatar(mGraphics& g, const Ref<Image>& avatar, int level, int middleX, int middleY) {
  g.drawImage(avatar, middleX, middleY, mGraphics::CENTER);
  g.drawImage(hud::portraitFrame, middleX, middleY, mGraphics::CENTER);
  if (level > 0)
    mFont::style20->drawString(g, text(level), middleX + 17, middleY + 17 - mFont::style20->getHeight(), mFont::RIGHT);
}
}  // namespace TinNhan
