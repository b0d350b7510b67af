// Accounts that upgrade their equipment, refine their stones and work for fame by themselves on the practice server.
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/glory/AutoGlory.h"
#include "game/character/char_panel.h"
#include "game/character/own_state.h"
#include "login/account.h"
#include "panel/GameScr.h"
#include "practice.h"
#include "settings/ClientSettings.h"
#include "world/characters/clone.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
// Plays whole sessions on the practice server and waits until the automatic upgrade, the refining
// of stones or the fame tasks have reached a result. The tests log in, set up level, items and
// money by chat commands and sales, switch the automation on and then watch the game state. That
// state belongs to a tab: rig.in and untilIn work on the given tab, while a direct call such as
// swordLevel() concerns the shown one. prepare must be finished before upgrade starts, because its
// waits expect exact counts in a bag that nothing else changes.
struct Crafting : Practice {
  static constexpr int sword = 113, insurance = 242, weapon = 1, stone = 3;

  static Preferences& preferences() { return ClientSettings::getPreferences(); }
  static int itemsInBag() {
    return int(std::ranges::count_if(Char::ownChar()->bag, [](auto& item) { return bool(item); }));
  }
  // Waits for an exact number of filled bag slots: with 4 filled and 8 items given, for 12. This
  // needs items that take a slot each, and a bag that does not change otherwise in the meantime.
  void give(int tab, int item, int count = 1) {
    const int before = rig.in(tab, itemsInBag);
    for (int i = 0; i < count; i++) say(tab, text("/item ", item));
    untilIn(tab, "the gifts", [=] { return itemsInBag() == before + count; });
  }
  // Returns -1 both for an empty weapon slot and for another weapon, because 0 is a possible level
  // of a worn sword.
  static int swordLevel() {
    const auto& body = Char::ownChar()->body;
    const auto worn = weapon < body.size() ? body[weapon] : nullptr;
    return worn && worn->template_->templateId == sword ? worn->upgrade : -1;
  }
  // Gives the character a sword of this upgrade level, stones, and the money from selling some more swords.
  void prepare(int tab, int level, int stones, int sales = 4) {
    say(tab, "/level 40");
    untilIn(tab, "the level", [] { return Char::ownChar()->level == 40; });
    give(tab, sword, sales + 1);
    // Sells one sword at a time and looks up its index anew after each sale has arrived. With four
    // sales, five swords are given, left runs from 4 down to 1, and one sword remains to be worn.
    for (int left = sales; left > 0; left--) {
      rig.in(tab, [] { Service::GetCurrent()->sellItem(Char::indexOfItemInBag(sword)); });
      untilIn(tab, "the sale", [=] { return GameScr::countInBag(sword) == left; });
    }
    say(tab, text("/upgrade ", level));
    rig.in(tab, [] { Service::GetCurrent()->useItem(Char::indexOfItemInBag(sword)); });
    // The sword must have left the bag before the stones are given. Otherwise give would count it
    // as a filled slot and then wait for a number that is one too high.
    untilIn(tab, "the sword", [=] { return swordLevel() == level; });
    give(tab, stone, stones);
  }
  void upgrade(int tab, int level) {
    rig.in(tab, [=] {
      preferences().UpgradeTarget = level;
      preferences().UpgradeUseXu = preferences().UpgradeWaste = preferences().AutoUpgradeEnabled = true;
      Handle::StartTanSat(-1, -1);
    });
  }
};

TEST_F(Crafting, TwoAccountsUpgradeAtOnceAndTheHiddenOneBuysInsurance) {
  rig.show(1);
  enter("Hattori");
  rig.show(0);
  enter("Momochi");
  prepare(1, 5, 20, 8);  // eight sales pay for enough attempts
  prepare(0, 1, 8);
  upgrade(1, 6);
  upgrade(0, 2);
  untilIn(
      1, "the smith", [] { return isIn(22); }, 120);
  // The target level alone is not enough: the account must also have come back from the smith.
  const auto isDone = [](int level) { return swordLevel() == level && isIn(village); };
  untilIn(
      1, "the upgrade by the hidden account", [=] { return isDone(6); }, 300);
  untilIn(
      0, "the upgrade by the shown account", [=] { return isDone(2); }, 300);
  const auto stones = [&](int tab) { return rig.in(tab, [] { return GameScr::countInBag(stone); }); };
  const int left[] = {stones(0), stones(1)};
  EXPECT_LT(left[0], 8);
  EXPECT_LT(left[1], 20);
  // Lets time pass after both targets are reached. Levels and stones must then be unchanged, which
  // shows that no further attempt was made.
  until("a while", [n = 0]() mutable { return ++n > 300; });
  EXPECT_EQ(rig.in(1, swordLevel), 6);
  EXPECT_EQ(swordLevel(), 2);
  EXPECT_EQ(stones(0), left[0]);
  EXPECT_EQ(stones(1), left[1]);
}

// An automatic upgrade opens a panel of its own, which closes all others. So it waits while the player uses the bag,
// but not while the bag is only left open.
TEST_F(Crafting, TheBagStaysOpenWhileItIsUsed) {
  enter();
  prepare(0, 1, 8);
  rig.key(port::F1);
  upgrade(0, 2);
  for (int i = 0; i < 30; i++) {
    // This key counts as using the bag. It is pressed again after every 31 checks, so the upgrade
    // has to keep waiting. After the last round the bag is still open but untouched, and the
    // upgrade must go ahead.
    rig.key(port::F5);
    until("a second", [n = 0]() mutable { return ++n > 30; });
    ASSERT_TRUE(GameScr::getIsCharPanel());
  }
  EXPECT_EQ(swordLevel(), 1);
  until(
      "the upgrade", [] { return swordLevel() == 2; }, 300);
}

TEST_F(Crafting, NoItemIsLostWhenTheConnectionIsLostAtTheSmith) {
  enter("Hattori");
  // The test does not log in again after the connection is lost, so the account is kept and
  // reconnecting is switched on.
  Account::keep({"player of Hattori"});
  preferences().autoReconnect = true;
  prepare(0, 2, 6);
  upgrade(0, 3);
  until(
      "the panel", [] { return AutoEquipmentUpgrade::IsPanelStaged(); }, 120);
  // A staged sword is no longer worn. The connection is therefore cut at the moment when the sword
  // could get lost.
  EXPECT_EQ(swordLevel(), -1);
  say(0, "/bye");
  until("the lost connection", [] { return !Session_ME::isCurrentConnected(); });
  until(
      "the sword in hand again", [] { return swordLevel() >= 1; }, 300);
  until(
      "the upgrade", [] { return swordLevel() == 3 && isIn(village); }, 300);
  EXPECT_LE(GameScr::countInBag(stone), 6);
}

TEST_F(Crafting, FameTasksAndCloneHuntsPauseForUpgrades) {
  constexpr int keeper = 12, cloneEntry = 1;
  enter("Hattori");
  rig.show(1);
  enter("Momochi");
  prepare(0, 1, 8);
  prepare(1, 1, 8);
  rig.in(0, [] { preferences().AutoGloryEnabled = true; });
  say(1, "/map 22");
  untilIn(1, "the keeper", [] { return isIn(22); });
  say(1, "/clone 12");
  untilIn(1, "the clone", [] { return isCloneOnMap(*Char::ownChar()); });
  rig.in(1, [] { Service::GetCurrent()->selectNpcMenu(0, keeper, cloneEntry, 0); });
  untilIn(1, "control of the clone", [] { return !Char::ownChar()->isMainBody; });
  rig.in(1, [] { preferences().AutoCloneFarm = true; });
  say(1, "/map 3");
  untilIn(1, "the field", [] { return isIn(field); });
  // Both upgrades are started before either is awaited, so that they run side by side.
  for (int tab : {0, 1}) rig.in(tab, [=, this] { upgrade(tab, 2); });
  for (int tab : {0, 1})
    untilIn(
        tab, "the upgrade", [] { return swordLevel() == 2; }, 300);
  // The upgraded sword does not prove that the hunt was resumed. For that, the character must
  // control the clone and stand in the field again.
  untilIn(
      1, "the clone again", [] { return !Char::ownChar()->isMainBody && isIn(field); }, 120);
  EXPECT_TRUE(rig.in(0, AutoGlory::IsRunning));
}

TEST_F(Crafting, UpgradingStopsWithoutMoney) {
  enter();
  prepare(0, 5, 12, 1);
  preferences().UpgradeInsuranceSteps = 0;
  preferences().UpgradeUseXu = false;
  upgrade(0, 8);
  // upgrade has just switched this on, so it must be switched off once more. Otherwise xu could
  // pay for what the yen no longer covers.
  preferences().UpgradeUseXu = false;
  until(
      "the stop for lack of money", [] { return AutoEquipmentUpgrade::StatusText().starts_with("Dừng: thiếu yên"); },
      300);
  until(
      "the sword in hand again", [] { return swordLevel() >= 0 && isIn(village); }, 120);
  const int yen = Char::ownChar()->yen, xu = Char::ownChar()->coins, stones = GameScr::countInBag(stone);
  until("a while", [n = 0]() mutable { return ++n > 300; });
  EXPECT_EQ(Char::ownChar()->yen, yen);
  EXPECT_EQ(Char::ownChar()->coins, xu);
  // The xu is still complete, so the missing yen was not replaced by it.
  EXPECT_EQ(xu, 20000);
  EXPECT_EQ(GameScr::countInBag(stone), stones);
}

TEST_F(Crafting, HuntGoesOnAfterStonesAreRefined) {
  enter();
  say(0, "/level 8");
  untilIn(0, "the level", [] { return Char::ownChar()->level == 8; });
  // Sixteen of these stones go into a single stone of item 2 and one is left over, which is the
  // state awaited below.
  give(0, 0, 17);
  say(0, "/map 3");
  until("the field", [] { return isIn(field); });
  preferences().AutoLuyenDaCap = true;
  Handle::StartTanSat(-1, -1);
  until(
      "better stones", [] { return GameScr::countInBag(0) == 1 && GameScr::countInBag(2) == 1; }, 300);
  untilItHunts(0, field, "after the stones were refined");
}

TEST_F(Crafting, NoPassIsSpentForTheWayToTheSmith) {
  constexpr int area = 162, pass = 833;
  enter();
  prepare(0, 5, 20);
  give(0, 0, 4);
  give(0, pass);
  say(0, text("/map ", area));
  until("the area", [] { return isIn(area); });
  preferences().AutoLuyenDaCap = true;
  upgrade(0, 6);
  // Nothing is supposed to happen here, so there is no event to wait for. The test lets 900 ticks
  // pass and then checks that place, sword and pass are unchanged.
  for (int ticks = 0; ticks < 30 * 30; ticks++) tick();
  EXPECT_TRUE(isIn(area) && swordLevel() == 5 && GameScr::countInBag(pass) == 1);
}

TEST_F(Crafting, ATaskOfFameIsTakenDoneAndPaid) {
  enter();
  say(0, "/level 5");
  untilIn(0, "the level", [] { return Char::ownChar()->level == 5; });
  Handle::StartTanSat(-1, -1);
  AutoGlory::SetEnabled(true);
  const int yen = Char::ownChar()->yen;
  until(
      "the reward", [=] { return Char::ownChar()->yen >= yen + 300; }, 300);
  AutoGlory::SetEnabled(false);
  EXPECT_FALSE(AutoGlory::IsRunning());
  // Switching fame off must leave the automatic play running that was started before it.
  EXPECT_TRUE(Handle::GetCurrentAuto());
}
}  // namespace
