#pragma once
// Portraits for the chat, chosen by the head that a character wears. Shared by all accounts.
#include "base/ref.h"

class Image;
class mGraphics;

namespace TinNhan {
Ref<Image> GetAvatar(int headPart);  // a default portrait if headPart is -1 or has no picture
void PaintAvatar(mGraphics& g, const Ref<Image>& avatar, int level, int middleX, int middleY);
}  // namespace TinNhan
