// The column of switches over the HUD's menu button.
#include <algorithm>

#include "auto/modes/AutoLatHinh.h"
#include "base/text.h"
#include "game/fight/auto_rules.h"
#include "game/hud/hud_touch.h"
#include "game/panel/panels.h"
#include "game/screen/GameScr.h"
#include "platform/mResources.h"
#include "world/Char.h"
#include "world/kinds.h"

namespace {
constexpr int settingsShop = 40;

struct Entry {
  std::string caption;
  void (*run)();
};

// Built afresh on every call, so each caption tells the state of its switch at that moment. A
// switch without an isOn function is left out.
std::vector<Entry> entries() {
  using namespace GameScr;
  const auto& s = autoSwitches;
  std::vector<Entry> all;
  const auto add = [&](const AutoSwitch& one) {
    if (one.isOn) all.push_back({text(one.caption, one.isOn() ? mResources::on : mResources::off), one.toggle});
  };
  // While isGlory() holds, this entry takes the place of the slaughter switch, and tapping it
  // changes nothing.
  if (s.isGlory()) all.push_back({text("Danh vọng: ", mResources::on), [] {}});
  else add(s.slaughter);
  if (s.isTaskRun()) all.push_back({"NV10", s.end});
  for (auto* one : {&s.dailyTasks, &s.beastHunt, &s.bossSearch}) add(*one);
  if (Char::ownChar()->getClassId() == ClassId::healer) add(s.leaderBuff);
  if (s.openNpcMenu) all.push_back({"NPC", s.openNpcMenu});
  all.push_back({mResources::flipCard, AutoLatHinh::OpenMenu});
  all.push_back({mResources::settingsCaption, [] { openShop(settingsShop); }});
  return all;
}
}  // namespace

namespace GameScr {
std::vector<std::string> getQuickMenuItems() {
  std::vector<std::string> captions;
  for (auto& entry : entries()) captions.push_back(entry.caption);
  return captions;
}

// The entry is found by its whole caption, on or off included. If a switch has changed since the
// captions were read, the old one matches nothing and nothing runs, though the menu is closed.
// With equal captions the first entry wins.
void onQuickMenuItem(const std::string& caption) {
  isQuickMenuOpen = false;
  for (auto& entry : entries())
    if (entry.caption == caption) return entry.run();
}
}  // namespace GameScr
