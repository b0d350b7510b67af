// Automatic play while the player is away or has a panel open: when it waits, what it uses, and what it shows.
#include "auto/bag/AutoLoot.h"
#include "auto/bag/auto_sell.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/Buff.h"
#include "auto/modes/GoAuto.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/steps/AutoPkRules.h"
#include "auto/steps/upkeep.h"
#include "auto/travel.h"
#include "buttons.h"
#include "game/character/char_panel.h"
#include "game/goods/trade.h"
#include "game/settings/settings.h"
#include "game/shop/open_shop.h"
#include "hunter.h"
#include "map/Passes.h"
#include "panel/Panel.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "social/ChatManager.h"
#include "ui/MsgDlg.h"
#include "world/NClass.h"
#include "world/kinds.h"

namespace {
// Shared ground of these tests. Most start a mode through Handle, let time go by with pass or
// skip, and then look at the requests that the character has sent.
struct UnattendedPlay : Hunter {
  static constexpr int pill = 275, legendPass = 833, ancientPass = 490, returnScroll = 36;
  // This is a reference, so what a test assigns here changes the very preferences that
  // getPreferences returns, not a copy of them.
  Preferences& settings = ClientSettings::getPreferences();
};

TEST_F(UnattendedPlay, FullZoneIsReportedWithoutADialog) {
  const auto& notices = ChatManager::channel(ChatTab::TYPE_SYSTEM)->messages;
  // Sends an alert and waits until it shows up, either as a dialog or as a new line in the system
  // channel, and returns true for a dialog. The line count must be taken before sending. A dialog
  // left open from before would end the wait at once and give true.
  const auto refuse = [&](const char* why) {
    const int before = notices.size();
    link.send(Cmd::Alert, [=](myWriter& w) { w.writeUTF(why); });
    rig.until([&] { return GameCanvas::getCurrentDialog() || notices.size() > before; });
    return bool(GameCanvas::getCurrentDialog());
  };
  Handle::StartTanSat(-1, -1);
  // The refusal comes once while the request for a place is still unanswered, and once after the
  // server has put the character back at its own position. Neither may open a dialog.
  for (const bool isPutBack : {false, true}) {
    awaited::begin(awaited::Place);
    if (isPutBack) tell(link, Cmd::Place, [&](myWriter& w) { w.writeShort(own->x), w.writeShort(own->y); });
    EXPECT_FALSE(refuse("Khu vực này đã đầy."));
  }
  EXPECT_FALSE(refuse("Khu vực này đã đầy."))
      << "the refusal of a second request for the same zone must not open a dialog either";
  // During the same hunt another text still opens a dialog, so it is the message that decides and
  // not the hunt alone.
  EXPECT_TRUE(refuse("Hành trang không đủ chỗ trống"));
  // Without this the dialog would still be open in the last check, which would then pass whatever
  // the refusal did.
  GameCanvas::endDialogs();
  Handle::EndAuto();
  EXPECT_TRUE(refuse("Khu vực này đã đầy."))
      << "without a hunt, the player has chosen the zone and must see the refusal";
}

TEST_F(UnattendedPlay, PassesAreUsedOneByOneForTheChosenArea) {
  item(legendPass, 27, 9), item(ancientPass, 27, 9);
  settings.AutoDungTruyenThuyetLenh = settings.AutoDungCoLenh = true;
  struct Case {
    const char* what;
    int trainingMap;
    std::function<void()> begin;
    std::vector<int> used;
  };
  // Both passes are in the bag and both settings are on, yet only the training map expects a use,
  // and exactly one. An empty list means that no item may be used.
  for (auto& c : {Case{"the training map", 134, [] { Handle::StartTanSat(-1, -1); }, {1}},
                  {"an ordinary map", 2, [] { Handle::StartTanSat(-1, -1); }, {}},
                  {"tasks", -1, AutoNVHN::Begin, {}},
                  {"a healer", -1, [] { Handle::StartRemoteBuff(true); }, {}}}) {
    settings.TrainMapEnabled = c.trainingMap >= 0;
    settings.TrainMapId = c.trainingMap;
    pass(6);
    // The result is dropped on purpose: requests made before this case must not count in the check
    // below.
    asked();
    c.begin();
    pass(3);
    EXPECT_EQ(asked(useItem), c.used) << c.what;
    Handle::EndAuto();
  }
}

TEST_F(UnattendedPlay, JourneyEndsWhenThePlayerOpensAShop) {
  Handle::StartTanSat(-1, -1);
  enter({.id = 1, .doors = {{0, 200, 30, 361}, {900, 200, 960, 361}, {400, 0, 430, 60}}}, link);
  pass(0.5);
  // Proves that a journey was under way before the shop opens; otherwise the last check would pass
  // without any journey to end.
  EXPECT_TRUE(TileMap::isTravelling());
  rig.key(port::Down);
  GameScr::openShop(ShopId::lockedFood);
  pass(0.5);
  EXPECT_FALSE(TileMap::isTravelling());
}

// While the player uses a shop or the settings, the character stays where it is, but still fights monsters within
// reach.
TEST_F(UnattendedPlay, CharacterStaysAndFightsBackWhileAPanelIsOpen) {
  settings.ChuyenMapHetBoss = true;
  addKeeper();
  const auto near = addMob(own->x + 20), far = addMob(own->x + 500);
  // With this much health the near monster outlives all four rounds, so there is always something
  // within reach to attack. The far one is there to tempt the character away.
  near->currentHp = near->maxHp = 1 << 30;
  Handle::StartTanSat(-1, -1);
  pass(1);
  const int x = own->x;
  const std::function<void()> ways[] = {[] { GameScr::openSettings(Settings::General); }, GameScr::openOwnCharPanel,
                                        [] { GameScr::openShop(6); }, GameScr::openTrade};
  for (auto& open : ways) {
    rig.key(port::Down);
    open();
    asked();
    pass(4);
    EXPECT_FALSE(asked(attack).empty());
    GameScr::closeAllPanels();
  }
  GameScr::openTrade();
  // Now only the monster 500 away is left, so an attack would mean walking off and breaking the
  // trade.
  near->currentHp = 0;
  pass(10), asked();
  skip(120), pass(5);
  EXPECT_TRUE(asked(attack).empty()) << "the character must not leave an open trade to hunt";
  EXPECT_EQ(own->x, x);
  GameScr::closeAllPanels();
  // Attacks begin again once the trade is closed, which shows that the open panel held the
  // character back.
  pass(4);
  EXPECT_FALSE(asked(attack).empty());
}

TEST_F(UnattendedPlay, HuntWaitsForThePlayerInAnArena) {
  // The comma lets the time pass first and reads the status afterwards, so each call moves the
  // clock on by 2.
  const auto isPausedByPlayer = [&] { return pass(2), Handle::GetStatus().ends_with("bạn đang điều khiển"); };
  Handle::StartTanSat(-1, -1);
  enter({.id = 111}, link);
  rig.key(port::Down);
  EXPECT_TRUE(isPausedByPlayer());
  skip(60);
  pass(2);
  EXPECT_FALSE(isPausedByPlayer());
}

TEST_F(UnattendedPlay, ScrollIsUsedOnlyForAJourney) {
  item(returnScroll, 27, 9);
  // Without monsters there is nothing to fight, and the scroll stays at hand for the whole wait.
  GameScr::getMobs().removeAllElements();
  AutoTimBoss::Start();
  pass(100);
  EXPECT_TRUE(asked(useItem).empty());
}

TEST_F(UnattendedPlay, PermanentCharmIsUsedAgainAndAgain) {
  item(ItemId::returnCharm, 27, 1);
  // There is one charm for fifteen uses, so counting it as used up would already fail in the
  // second round, and the message names the round.
  for (int i = 0; i < 15; i++) {
    TileMap::setMapId(2);
    EXPECT_TRUE(Passes::Use(ItemId::returnCharm, 5)) << i;
    pass(0.5);
    TileMap::setMapId(1);
    pass(0.1);
    skip(600);
  }
}

TEST_F(UnattendedPlay, APkModeSetByHandStays) {
  settings.PkRulesConfigured = true;
  // Rules are configured but the list is switched off, so nothing may send a request to change the
  // type set below.
  settings.AutoPkDanhSach = false;
  own->pkType = Char::PK_TYPE_3;
  pass(4);
  EXPECT_TRUE(asked(firstByte(Cmd::PkMode)).empty());
}

TEST_F(UnattendedPlay, ABuffLeavesThePlayersOwnAttackSelected) {
  const auto attackSkill = own->selectedSkill;
  auto buff = make<Skill>(*attackSkill);
  // The copy needs a template of its own, because setting the id and type through a shared one
  // would change the attack skill too.
  buff->template_ = make<SkillTemplate>();
  buff->template_->id = 51, buff->template_->type = SkillTemplate::ON_ONESELF;
  buff->manaUse = 50, buff->coolDown = 60000;
  own->skills.addElement(buff);
  own->mp = own->maxMp = 100;
  settings.isABuff = true;
  pass(2);  // the character has no weapon yet
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  own->body = Array<Ref<Item>>(16);
  own->body[1] = item(113, 1, 1);
  // A mana of 10 is below the cost of 50, so no skill may even be selected. With 100 the buff is
  // used once, and its long cooldown prevents a second use.
  own->mp = 10;
  pass(2);
  EXPECT_TRUE(asked(Cmd::SelectSkill).empty());
  own->mp = 100;
  pass(2);
  EXPECT_EQ(asked(Cmd::SkillOnSelf).size(), 1);
  EXPECT_EQ(own->selectedSkill, attackSkill);
}

TEST_F(UnattendedPlay, AnOpenBagHoldsUpOnlyTheShownAccount) {
  const auto isPausedByPlayer = [&] {
    pass(5);
    // The reason is read inside account 0 even while account 1 is shown.
    return rig.in(0, Handle::GetWaitReason) == "bạn đang điều khiển";
  };
  Handle::StartTanSat(-1, -1);
  rig.key(port::F1);
  EXPECT_TRUE(isPausedByPlayer());
  rig.show(1);
  EXPECT_FALSE(isPausedByPlayer());
}

TEST_F(UnattendedPlay, PotentialPointsAreKeptUntilTheCharacterJoinsAClass) {
  const auto& notices = ChatManager::channel(ChatTab::TYPE_SYSTEM)->messages;
  settings.isAutoPotential = true;
  own->potentialPoints = 5;
  pass(1);
  EXPECT_TRUE(requestsOf(link, Cmd::PotentialPoints).empty());
  EXPECT_EQ(notices.lastElement()->text, mResources::schoolFirst);
  const int told = notices.size();
  // The amount changes from 5 to 10 while there is still no class, which must not bring the notice
  // again.
  own->potentialPoints = 10;
  pass(10);
  EXPECT_EQ(notices.size(), told) << "the player must be told only once";
  own->nClass = make<NClass>();
  own->nClass->classId = 1;
  pass(1);
  EXPECT_EQ(requestsOf(link, Cmd::PotentialPoints).size(), 1u);
}

// Each further request for the same points would be refused with a notice, which would disturb the player again and
// again.
TEST_F(UnattendedPlay, SkillPointsAreSpentOnceWithALateReply) {
  const auto skill = attackSkill();
  skill->skillId = 7, skill->point = 1;
  skill->template_->maxPoint = 5;
  skill->template_->levels = Array<Ref<Skill>>(6);
  // Point n needs n times the first step, so a level of three steps allows point 3 but not 4.
  // Entry 0 stays empty.
  for (int point = 1; point <= 5; point++) {
    auto& level = skill->template_->levels[point] = make<Skill>();
    level->level = point * autoSkillLevels[0];
  }
  own->skills.addElement(skill);
  own->level = 3 * autoSkillLevels[0];
  own->skillPoints = 9;
  settings.isAutoSkill = true;
  const auto spent = [&] { return requestsOf(link, Cmd::SkillPoints).size(); };
  pass(6);
  EXPECT_EQ(spent(), 1u);
  // This is the late reply: the skill now has another id and point 3. One more step of level opens
  // point 4, so one new request is due.
  skill->skillId = 9, skill->point = 3;
  own->level += autoSkillLevels[0];
  pass(2);
  EXPECT_EQ(spent(), 1u) << "points that were gained since the last request must be spent";
}

TEST_F(UnattendedPlay, AccountWaitingForItemsStillFollowsCommands) {
  settings.AutoUpgradeEnabled = true;
  settings.UpgradeFarmMode = 1;
  enter({.id = 22}, link);
  const int x = own->x;
  // The target is on the current map, so the command only has to walk 200 to the side.
  Handle::StartAuto(make<GoAuto>(22, -1, x + 200, own->y));
  pass(2);
  EXPECT_EQ(own->x, x + 200);
  Handle::StartTanSat(-1, -1);
  pass(1);
  EXPECT_EQ(Handle::GetWaitReason(), "ở làng chờ nhận đồ");
  AutoLoot::ToggleMark(item(200, 27, 1), true);
  pass(1);
  EXPECT_EQ(asked(Cmd::Sell).size(), 1u) << "marked items must be sold also while the account waits in the village";
}
}  // namespace
