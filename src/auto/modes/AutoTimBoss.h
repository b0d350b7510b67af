#pragma once
// Looks for a boss in one zone of the map after another, and fights the boss it finds.
#include "auto/Auto.h"

namespace AutoTimBoss {
void Start();  // searches the map where the current account's character is
void Stop();
void Toggle();
bool IsSearching();
}  // namespace AutoTimBoss

class AutoFoundBoss : public Auto {
 public:
  AutoFoundBoss(int map, int zone);
  std::string ToString() const override;
  void Run() override;
  bool IsValidTarget(const Ref<Mob>& mob, int mobTemplate, int mobId) const override;

 protected:
  bool IsBossHunt() const override { return true; }
};
