// The screens on which the player sets the automatic upgrade and the fame mode, by keys and taps.
#include "auto/craft/upgrade_settings.h"
#include "game/settings/settings_screen.h"
#include "settings_panel.h"

namespace {
// Changes settings by keys and taps on a rig and then compares the preferences. Controls are
// reached by counting Down presses, so the numbers in the tests follow the order of the controls
// on the screen. pressControl clears the selection before it counts, while choose counts from the
// entry that an opened list has selected.
struct CraftSettings : SettingsPanel {
  // Presses Enter on the control that is reached by pressing Down this many times.
  void pressControl(int number) {
    showTab(1), showTab(0);  // switching tabs clears the selection
    for (int i = 0; i < number; i++) rig.key(port::Down);
    rig.key(port::Enter);
    rig.tick(2);
  }
  void showTab(int tab) {
    const int left = (GameCanvas::width - 560) / 2 + 8;
    rig.tap(left + tab * 181 + 90, 6 + 38);
    rig.tick();
  }
  void choose(int stepsDown) {
    for (int i = 0; i < stepsDown; i++) rig.key(port::Down);
    rig.key(port::Enter);
    rig.tick(2);
  }
};

TEST_F(CraftSettings, UpgradeSettingsAreChosenInTheirPanel) {
  openUpgradeSettings();
  rig.tick();
  pressControl(1);
  EXPECT_TRUE(preferences().AutoUpgradeEnabled);
  // The list opens at the current value, so two steps down from 5 must give 7.
  preferences().UpgradeTarget = 5;
  pressControl(11);
  choose(2);
  EXPECT_EQ(preferences().UpgradeTarget, 7);

  constexpr int left = 0x155, right = 0x2A8;
  // One slot of the left group is set already. The first press must fill that group, the second
  // must empty it, and neither may touch the right group.
  preferences().UpgradeSlots = 1 | right;
  pressControl(14);
  EXPECT_EQ(preferences().UpgradeSlots, left | right);
  pressControl(14);
  EXPECT_EQ(preferences().UpgradeSlots, right);
}

TEST_F(CraftSettings, ItemListHasNoDuplicatesAndIsClearedWhenItsKindChanges) {
  openUpgradeSettings();
  rig.tick();
  rig.key(port::Right);
  const auto add = [&](const std::string& typed) {
    rig.key(port::Down), rig.key(port::Down), rig.key(port::Enter);
    answer(typed);
    GameCanvas::endDialogs();
    // Clears the selection, so that the next call counts its two Down presses from the top again.
    showTab(0), showTab(1);
  };
  // The second 113 is a duplicate, 32768 is one more than a signed 16-bit number holds, and x is
  // no number.
  for (auto* typed : {"113", "113", "32768", "x", "7"}) add(typed);
  EXPECT_EQ(preferences().UpgradeBagIds.copy(), (std::vector{113, 7}));
  rig.key(port::Down), rig.key(port::Enter);
  choose(1);
  EXPECT_TRUE(preferences().UpgradeBagByIndex);
  EXPECT_TRUE(preferences().UpgradeBagIds.isEmpty());
}

TEST_F(CraftSettings, FameRefusesImpossibleZones) {
  open(Settings::Advanced);
  tap("Auto danh vọng", true);
  ASSERT_TRUE(as<SettingsScreen>(GameCanvas::getCurrentScreen()));
  for (int i = 0; i < 3; i++) rig.key(port::Down);
  rig.key(port::Enter);
  // Since 29 is accepted below, 30 is the first zone that is too high. No key reopens the input
  // between attempts, so it must outlast each refusal.
  for (auto* typed : {"30", "-2", ""}) {
    answer(typed);
    EXPECT_EQ(preferences().GloryConfig[1], -1) << typed;
    GameCanvas::endDialog();  // closes the notice that refuses the value
  }
  answer("29");
  EXPECT_EQ(preferences().GloryConfig[1], 29);
  rig.key(port::Escape);
  rig.tick(2);
  EXPECT_EQ(GameCanvas::getCurrentScreen(), GameScr::instance());
}
}  // namespace
