#pragma once
// Short-lived marks of a fight in the running TAB: texts that rise over a head, splashes of a hit, the shaking camera.
// These start them; the game screen's update moves them, its painting draws them.
#include <array>
#include <string>

namespace GameScr {
struct FlyText {
  std::string text;
  int x = 0, y = 0;
  int dx = 0, dy = 0;  // a tick
  int style = 0;       // mFont::FLY_TEXT_0 ...
  int age = -1;        // -1: free
};
std::array<FlyText, 5>& getFlyTexts();
void startFlyText(const std::string& text, int x, int y, int dx, int dy, int style);  // dropped when all are busy
void updateFlyTexts();

struct HitSplash {
  int x = 0, y = 0;
  int dir = 1;
  int age = -1;  // -1: free
};
std::array<HitSplash, 2>& getHitSplashes();
bool startHitSplash(int x, int y, int dir);  // false: both are busy
void updateHitSplashes();

struct CameraShake {
  bool isOn = false;
  int ticks = 0;
};
CameraShake& getCameraShake();
void startCameraShake();
}  // namespace GameScr
