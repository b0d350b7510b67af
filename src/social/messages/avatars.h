#pragma once
// The pictures of those who write, by the head they wear. Shared by all TABs.
#include "base/ref.h"

class Image;
class mGraphics;

namespace TinNhan {
Ref<Image> GetAvatar(int headPart);  // a common one for a head without a picture, and for -1
void PaintAvatar(mGraphics& g, const Ref<Image>& avatar, int level, int middleX, int middleY);
}  // namespace TinNhan
