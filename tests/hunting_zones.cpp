// Automatic play looks for a good zone, and goes on hunting if no zone lets the character in.
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/GoAuto.h"
#include "game/people/zone_list.h"
#include "hunter.h"

namespace {
using HuntingZones = Hunter;

// Zone 2 is requested although it isn't the quietest: the list gives 5, 3 and 9 players for zones
// 0, 1 and 2, but GoAuto was started with zone 2. The hunter must use the answer to its own
// request silently, so the zone panel stays closed.
TEST_F(HuntingZones, TheQuietestZoneIsTakenWithoutShowingTheList) {
  addKeeper();
  Handle::StartAuto(make<GoAuto>(2, 2, 300, 360));
  pass(0.1);
  EXPECT_EQ(asked(zoneList).size(), 1);
  sendZones({5, 3, 9});
  EXPECT_EQ(asked(changeZone), std::vector{2});
  EXPECT_FALSE(GameScr::getIsZonePanel());
}

TEST_F(HuntingZones, WalkToAFullZoneDoesNotBeginInAnotherZone) {
  const int x = own->x;
  // The target is 100 to the right at the same height, so a walk that began in the wrong zone
  // would show up in x.
  Handle::StartAuto(make<GoAuto>(2, 2, x + 100, own->y));
  pass(30);
  EXPECT_EQ(own->x, x);
  EXPECT_EQ(Handle::GetStatus(), "Khu 2 đã đầy.");
}

TEST_F(HuntingZones, AZoneKeeperWhoNeverAnswersIsAskedAgainLater) {
  addKeeper();
  Handle::StartAuto(make<GoAuto>(2, 2, 300, 360));
  pass(6.5);
  EXPECT_EQ(asked(zoneList).size(), 1);
  // Reading the requests also removes them, as later tests rely on too. A size of 1 here therefore
  // means a second request, sent between 6.5 and 8 seconds after the start.
  pass(1.5);
  EXPECT_EQ(asked(zoneList).size(), 1);
  Handle::EndAuto();
  // Six seconds after the end of automatic play, an arriving list no longer counts as the answer
  // to its request, so it must open the panel.
  pass(6);
  sendZones({5, 3, 9});  // as if the player had requested the list
  EXPECT_TRUE(GameScr::getIsZonePanel());
}

TEST_F(HuntingZones, FullZoneIsGivenUpAfterAWhile) {
  addMob(300);
  ClientSettings::getPreferences().TanSatMapTrong = false;
  // The hunt begins in zone 3. The character then has no health for a moment and is in zone 0 when
  // it recovers, so the hunter first tries to get back. For 10 seconds it must not attack; after
  // that it has to settle for the zone it is in, without endless zone requests.
  TileMap::setZoneId(3);
  Handle::StartTanSat(-1, -1);
  own->hp = 0;
  pass(0.1);
  own->hp = 100;
  TileMap::setZoneId(0);
  pass(10);
  EXPECT_TRUE(asked(attack).empty());
  pass(15);
  const auto all = asked();
  EXPECT_GT(std::ranges::count(all, attack, &std::pair<int, int>::first), 0);
  EXPECT_LE(std::ranges::count(all, changeZone, &std::pair<int, int>::first), 18);
}

// Some servers refuse a zone with a text, others by sending the character's position.
TEST_F(HuntingZones, HuntGoesOnSoonAfterARefusedZone) {
  addKeeper();
  TileMap::setZoneId(0);
  for (bool isByText : {true, false}) {
    Handle::StartTanSat(-1, -1);
    pass(0.3);
    sendZones({1, 1, 1});
    EXPECT_EQ(asked(changeZone).size(), 1);
    const auto mob = addMob(300);
    if (isByText) tell(link, Cmd::Alert, [](myWriter& w) { w.writeUTF("Khu vực này đã đầy."); });
    else tell(link, Cmd::Place, [](myWriter& w) { w.writeShort(210), w.writeShort(360); });
    pass(3);
    EXPECT_FALSE(asked(attack).empty()) << isByText;
    // The next round must also begin without a monster, since its monster is added after the zone
    // request has been checked.
    GameScr::getMobs().removeAllElements();
    Handle::EndAuto();
  }
}

TEST_F(HuntingZones, HuntGoesOnOnMapsWithoutAZoneKeeper) {
  addMob(300);
  Handle::StartTanSat(-1, -1);
  // This makes the hunter want a zone other than the current one. Nothing here ever moves the
  // character to zone 3, so the hunter must in the end attack where it stands, which the last
  // check allows it 30 seconds for.
  Handle::GetCurrentAuto()->zoneId = 3;
  pass(10);
  auto all = asked();
  EXPECT_EQ(std::ranges::count(all, std::pair{changeZone, 3}), 9)
      << "without a zone keeper, the zone must be requested again about once a second";
  EXPECT_NE(Handle::GetStatus().find("khu 3"), std::string::npos);
  pass(20);
  EXPECT_FALSE(asked(attack).empty());
}

TEST_F(HuntingZones, AHunterStaysInTheZoneThatItsPlayerChooses) {
  for (bool isQuiet : {true, false}) {
    ClientSettings::getPreferences().TanSatMapTrong = isQuiet;
    addMob(300);
    TileMap::setZoneId(3);
    Handle::StartTanSat(-1, -1);
    Handle::GetCurrentAuto()->zoneId = 3;  // as if the account had changed to this zone by itself
    pass(0.3);
    EXPECT_TRUE(Handle::HandleChatCommand("k5"));
    EXPECT_EQ(asked(changeZone), std::vector{5});
    // The test plays the server's part and carries out the change. From then on zone 5 must have
    // replaced zone 3 as the hunter's goal, otherwise it would request zone 3 again instead of
    // attacking.
    TileMap::setZoneId(5);
    pass(5);
    const auto all = asked();
    EXPECT_GT(std::ranges::count(all, attack, &std::pair<int, int>::first), 0) << isQuiet;
    EXPECT_EQ(std::ranges::count(all, changeZone, &std::pair<int, int>::first), 0) << isQuiet;
  }
}

TEST_F(HuntingZones, AZoneWithoutMonstersIsLeftUnlessThePlayerHasFixedIt) {
  auto& settings = ClientSettings::getPreferences();
  addKeeper();
  ClientSettings::getPreferences().TanSatMapTrong = false;
  // TrainZoneId is the player's fixed zone. While it is 2, three seconds without a monster must
  // not lead to a zone request; with -1 the hunter asks for the list within 0.3 seconds.
  settings.TrainZoneId = 2;
  TileMap::setZoneId(2);
  Handle::StartTanSat(-1, -1);
  pass(3);
  EXPECT_TRUE(asked(zoneList).empty());
  settings.TrainZoneId = -1;
  pass(0.3);
  EXPECT_EQ(asked(zoneList).size(), 1);
  // Zone 2 has 0 players but is the current zone, so zone 0 with 1 player wins against zone 1 with
  // 2.
  sendZones({1, 2, 0});
  EXPECT_EQ(asked(changeZone), std::vector{0})
      << "the zone with the fewest players must be chosen, apart from the current one";
}

TEST_F(HuntingZones, BossSearchSkipsFullZones) {
  for (bool isHunting : {true, false}) {
    if (isHunting) Handle::StartTanSat(-1, -1);
    AutoTimBoss::Start();
    pass(0.1);
    for (int zone : {1, 2, 3}) {
      EXPECT_EQ(asked(changeZone), std::vector{zone}) << isHunting;
      // Each refusal must send the search to the next zone within a second, and its text must not
      // stay on the screen as a dialog.
      tell(link, Cmd::Alert, [](myWriter& w) { w.writeUTF("Khu vực này đã đầy."); });
      pass(1);
      EXPECT_FALSE(GameCanvas::getCurrentDialog()) << isHunting;
    }
    Handle::EndAuto();
    // This empties the recorded requests, so that leftovers of this round aren't counted in the
    // next one.
    asked();
  }
}
}  // namespace
