#pragma once
// The ways to mirror and rotate an image when it is drawn.
namespace Sprite {
constexpr int TRANS_NONE = 0;
constexpr int TRANS_MIRROR_ROT180 = 1;
constexpr int TRANS_MIRROR = 2;
constexpr int TRANS_ROT180 = 3;
constexpr int TRANS_MIRROR_ROT270 = 4;
constexpr int TRANS_ROT90 = 5;
constexpr int TRANS_ROT270 = 6;
constexpr int TRANS_MIRROR_ROT90 = 7;
}  // namespace Sprite
