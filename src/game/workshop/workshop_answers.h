#pragma once
// Results that an automatic upgrade or refining of the running TAB waits for: the panels are then left alone. Each puts
// its own answers here.
class myReader;

namespace GameScr {
struct WorkshopAnswers {
  bool (*takesUpgrade)(int result, myReader& level) = [](int, auto&) { return false; };
  bool (*awaitsGem)() = [] { return false; };
  void (*takeGem)(int level) = [](int) {};
};
inline WorkshopAnswers workshopAnswers;
}  // namespace GameScr
