#pragma once
// Short effects of a fight, for the current account: texts that rise above a head, splashes of a hit, and a shaking
// camera. The start functions begin them; the game screen updates and paints them.
#include <array>
#include <string>

namespace GameScr {
struct FlyText {
  std::string text;
  int x = 0, y = 0;
  int dx = 0, dy = 0;  // movement in each tick
  int style = 0;       // mFont::FLY_TEXT_0 ...
  int age = -1;        // -1: not in use
};
std::array<FlyText, 5>& getFlyTexts();
// Does nothing if five texts are shown already.
void startFlyText(const std::string& text, int x, int y, int dx, int dy, int style);
void updateFlyTexts();

struct HitSplash {
  int x = 0, y = 0;
  int dir = 1;
  int age = -1;  // -1: not in use
};
std::array<HitSplash, 2>& getHitSplashes();
bool startHitSplash(int x, int y, int dir);  // false: two splashes are shown already
void updateHitSplashes();

struct CameraShake {
  bool isOn = false;
  int ticks = 0;
};
CameraShake& getCameraShake();
void startCameraShake();
}  // namespace GameScr
