// Clones on the practice server: hunting as a clone, the next clone when the time is over, the clone's own skill bar,
// and the items that clones need.
#include "game/fight/skill_slots.h"
#include "practice.h"
#include "settings/ClientSettings.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/characters/clone.h"

namespace {
// Plays clones through against the practice server: chat commands set level, map and items,
// until() waits for the state that follows, and then the automatic hunt, the skill slots or the
// settings are checked. playAsClone() is the way into a clone for the first two tests, and
// isMainBody of the own character tells which body is played. The last test needs no clone and
// only feeds system messages to the client.
constexpr int keeperMap = 22, keeper = 12, cloneEntry = 1;

struct Clones : Practice {
  void playAsClone(int seconds) {
    const auto own = Char::ownChar();
    say(0, text("/map ", keeperMap));
    until("the keeper", [] { return isIn(keeperMap); });
    say(0, text("/clone ", seconds));
    until("the clone", [&] { return isCloneOnMap(*own); });
    Service::GetCurrent()->selectNpcMenu(0, keeper, cloneEntry, 0);
    until("control of the clone", [&] { return !own->isMainBody; });
  }
};

TEST_F(Clones, CloneIsCalledAgainAndReturnsToTheHunt) {
  enter();
  const auto own = Char::ownChar();
  const auto isPlayed = [&] { return !own->isMainBody; };
  say(0, "/level 12");
  until("the skill", [&] { return own->level >= 12; });
  playAsClone(12);

  ClientSettings::getPreferences().AutoCloneFarm = true;
  say(0, "/map 3");
  until("the field", [] { return isIn(field); });
  say(0, "ts");
  untilItHunts(0, field, "as the clone");
  // The end of the first clone is awaited separately, because until then isPlayed() is still true
  // and the wait for the next clone would succeed at once.
  until("the end of its time", [&] { return !isPlayed(); });
  until("control of the next clone", isPlayed, 120);
  untilItHunts(0, field, "back in the field");
  EXPECT_TRUE(isPlayed());
}

TEST_F(Clones, SkillBarOfTheCloneDoesNotChangeThatOfTheMainBody) {
  enter();
  say(0, "/level 12");
  say(0, "/class 1");
  auto& slots = GameScr::getOnscreenSkills();
  until("the skills", [&] { return slots[1]; });
  const auto first = slots[0], second = slots[1];
  const auto whenLoaded = [&] {
    // Emptying the slot first means that the value returned can only come from a later load, not
    // from the bar that was there before.
    slots[0] = nullptr;
    until("the slots", [&] { return slots[0]; });
    return slots[0];
  };
  playAsClone(5);
  EXPECT_EQ(whenLoaded(), first);
  // The clone's bar now differs in slot 0 and is saved. The main body must still load the old
  // skill there.
  slots[0] = second;
  GameScr::saveOnscreenSkills();
  until("the main body", [] { return Char::ownChar()->isMainBody; });
  EXPECT_EQ(whenLoaded(), first);
}

TEST_F(Clones, CloneUsesAPassOnlyIfPassesAreUsedAutomatically) {
  constexpr int valley = 134, pass = 490;
  enter();
  const auto own = Char::ownChar();
  say(0, "/level 40");
  until("the skill", [&] { return own->level >= 40; });
  say(0, text("/item ", pass));
  say(0, text("/map ", valley));
  until("the valley", [] { return isIn(valley); });
  auto& settings = ClientSettings::getPreferences();
  settings.AutoCloneFarm = true;
  say(0, "ts");
  untilItHunts(0, valley, "in its body");
  EXPECT_NE(Handle::GetStatus().find("tốn lệnh"), std::string::npos) << Handle::GetStatus();
  settings.AutoDungCoLenh = true;
  until(
      "the clone", [&] { return !own->isMainBody; }, 120);
  untilItHunts(0, valley, "as the clone");
}

TEST_F(Clones, AutomaticCloneIsSwitchedOffWithoutItsItem) {
  enter();
  ClientSettings::getPreferences().isAutoClone = true;
  // This message names another item, so the setting must survive it.
  InfoMe::showSystemMessage("Cần có vật phẩm khác để thực hiện.");
  EXPECT_TRUE(ClientSettings::getPreferences().isAutoClone);
  InfoMe::showSystemMessage("Cần có Phân thân lệnh để thực hiện.");
  EXPECT_FALSE(ClientSettings::getPreferences().isAutoClone);
}
}  // namespace
