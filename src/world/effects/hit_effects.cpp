/*
 * Keeps the flying texts, hit splashes and camera shake of a fight in the state of the tab. Texts
 * and splashes have fixed slots: a start function takes one whose age is -1, and the update
 * function moves it and sets the age back to -1 at the end.
 */
#include "world/effects/hit_effects.h"

#include <algorithm>
#include <cstdlib>

#include "tabs/tab.h"

namespace {
constexpr int textAge = 30, splashTicks = 5;
constexpr int textWidth = 30, textHeight = 12;

struct State {
  std::array<GameScr::FlyText, 5> texts;
  std::array<GameScr::HitSplash, 2> splashes;
  GameScr::CameraShake shake;
};
}  // namespace

namespace GameScr {
std::array<FlyText, 5>& getFlyTexts() { return tab<State>().texts; }

void startFlyText(const std::string& text, int x, int y, int dx, int dy, int style) {
  const auto covers = [&](auto& t) {
    return t.age != -1 && std::abs(t.x - x) < textWidth && std::abs(t.y - y) < textHeight;
  };
  auto& texts = getFlyTexts();
  // Moving down can bring the text onto another one, so the search starts again. It ends because y
  // grows each time: near a text at y 100, the new one goes to 112, which is just far enough.
  for (auto other = std::ranges::find_if(texts, covers); other != texts.end();
       other = std::ranges::find_if(texts, covers))
    y = other->y + textHeight;  // below the text that covers this place
  for (auto& slot : texts) {
    if (slot.age != -1) continue;
    slot = {text, x, y, dx, dy, style, 0};
    return;
  }
}

void updateFlyTexts() {
  for (auto& t : getFlyTexts()) {
    if (t.age == -1) continue;
    // A fast text disappears sooner: with dy -2 it goes at the 16th update, with dy 0 at the 31st.
    t.age += std::max(1, std::abs(t.dy));
    if (t.age > textAge) t.age = -1;
    t.x += t.dx;
    t.y += t.dy;
  }
}

std::array<HitSplash, 2>& getHitSplashes() { return tab<State>().splashes; }

bool startHitSplash(int x, int y, int dir) {
  for (auto& slot : getHitSplashes()) {
    if (slot.age != -1) continue;
    slot = {x, y, dir, 0};
    return true;
  }
  return false;
}

void updateHitSplashes() {
  for (auto& s : getHitSplashes()) {
    if (s.age == -1) continue;
    s.x += s.dir * 4;
    s.y--;
    if (++s.age > splashTicks) s.age = -1;
  }
}

CameraShake& getCameraShake() { return tab<State>().shake; }
void startCameraShake() { getCameraShake() = {true, 0}; }
}  // namespace GameScr
