// Group hunts: whose orders count, and who follows them.
#include "auto/craft/AutoStoneRefine.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/GoAuto.h"
#include "auto/modes/Hunt.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/steps/PartyHunt.h"
#include "hunter.h"
#include "screen/menu/quick_menu.h"
#include "world/Party.h"
#include "world/game_tables.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
// Gives one account party chat orders, chat commands and errands, then checks which automatic mode
// runs. The tests fill the party list by hand: its first entry is the leader, and own->charId
// decides whether the account leads or follows. A test gives an order, lets time go by with
// pass(), and then reads the current mode or the requests that the client has sent. The hunt
// number inside an order matters throughout, because an account that has left a hunt must not join
// it again under the same number.
struct GroupHunt : Hunter {
  static bool isInGroup() {
    const auto hunt = Handle::GetRunning<Hunt>();
    return hunt && hunt->isInGroup();
  }
};

TEST_F(GroupHunt, OnlyOrdersOfTheLeaderAreFollowed) {
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "[VIP] Kappa", false));
  GameScr::getPartyMembers().addElement(make<Party>(1, 1, "Hattori", false));
  own->charId = 1;
  struct Case {
    const char *sender, *line;
    bool isOrder, isFollowed = false;
  };
  // After the tag come the leader's id, the hunt number, a flag, the map and the zone. A foreign
  // id, map 166, a flag of 2, a missing field or a letter makes the result false; a flag of 0 is a
  // valid order that starts nothing. One bracketed tag is ignored in a name, so "[V]  Kappa"
  // matches "[VIP] Kappa", but two tags don't. The followed order must stay last, or the mode it
  // starts would still be there in the cases after it.
  for (auto& c : {Case{"Kappa", "xin chào", false},
                  {"Hattori", "[TSN1]77|5|1|3|0", false},
                  {"Kappa", "[TSN1]78|5|1|3|0", false},
                  {"Kappa", "[TSN1]77|5|1|166|0", false},
                  {"Kappa", "[TSN1]77|5|2|3|0", false},
                  {"Kappa", "[TSN1]77|5|1|3", false},
                  {"Kappa", "[TSN1]77|5|1|3|x", false},
                  {"[VIP][V]Kappa", "[TSN1]77|5|1|3|0", false},
                  {"Kappa", "[TSN1]77|5|0|3|0", true},
                  {"[V]  Kappa", "[TSN1]77|5|1|3|0", true, true}}) {
    EXPECT_EQ(PartyHunt::HandleOrder(c.sender, c.line), c.isOrder) << c.sender << c.line;
    EXPECT_EQ(bool(Handle::GetCurrentAuto()), c.isFollowed) << c.line;
  }
  EXPECT_TRUE(PartyHunt::HandleOrder("Kappa", "[TSN1]77|4|1|5|0"));  // a late order of an older hunt
  pass(0.1);
  // Recognising an order doesn't mean obeying it: hunt 4 is older than the running hunt 5, so its
  // map 5 is dropped and map 3 stays.
  EXPECT_EQ(Handle::GetCurrentAuto()->mapId, 3);
}

TEST_F(GroupHunt, AccountThatLeftTheGroupHuntWaitsForTheNextCall) {
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Kappa", false));
  own->charId = 1;
  const auto call = [](int session) { PartyHunt::HandleOrder("Kappa", text("[TSN1]77|", session, "|1|2|0")); };
  // The unary plus turns each lambda into a plain function pointer. Without it the two would have
  // different types and the list could not be deduced.
  for (auto end : {+[] { Handle::HandleChatCommand("end"); }, +[] { GameScr::onQuickMenuItem("Tàn sát nhóm: Bật"); }}) {
    // Being static, the number goes on from round to round (6, then 7), so the second round starts
    // with a hunt that the account hasn't left yet.
    static int session = 5;
    call(++session);
    EXPECT_TRUE(isInGroup());
    end();
    call(session);
    EXPECT_FALSE(Handle::GetCurrentAuto());
  }
  Handle::HandleChatCommand("tsn");
  EXPECT_TRUE(isInGroup());
  Handle::StartTanSat(-1, -1);
  // Hunt 7 was left in the second round above, so this call changes nothing, while 8 is new and
  // takes the account out of its lone hunt.
  call(7);
  EXPECT_FALSE(isInGroup());
  call(8);
  EXPECT_TRUE(isInGroup());
  AutoNVHN::Begin();
  call(9);
  Handle::HandleChatCommand("end");
  call(9);
  EXPECT_FALSE(Handle::GetCurrentAuto()) << "a hunt that was called during the tasks must not begin after \"end\"";
}

TEST_F(GroupHunt, ErrandOnlyPausesAHunt) {
  const auto runErrand = [&] {
    // own->x is read at each call, so the errand leads 100 units away from wherever the character
    // stands by then.
    Handle::StartAuto(make<GoAuto>(2, -1, own->x + 100, own->y));
    pass(0.1);
    EXPECT_TRUE(Handle::GetRunning<GoAuto>());
    pass(3);
  };
  Handle::StartTanSat(-1, -1);
  runErrand();
  EXPECT_TRUE(Handle::GetRunning<Hunt>());
  AutoNVHN::Begin();
  runErrand();
  EXPECT_TRUE(AutoNVHN::IsRunning()) << "the daily tasks must go on after the errand";
  AutoNVHN::Toggle();
  EXPECT_TRUE(Handle::GetRunning<Hunt>()) << "ending the tasks must bring back the hunt that they have interrupted";
  // No time passes before the tasks begin, so they interrupt the errand and not the hunt itself.
  Handle::StartAuto(make<GoAuto>(2, -1, 900, 360));
  AutoNVHN::Begin();
  AutoNVHN::Toggle();
  EXPECT_TRUE(Handle::GetRunning<Hunt>()) << "ending the tasks must bring back the hunt, not the errand";
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Kappa", false));
  own->charId = 1;
  PartyHunt::HandleOrder("Kappa", "[TSN1]77|5|1|2|0");
  runErrand();
  EXPECT_TRUE(isInGroup());
  AutoNVHN::Begin();
  // The same number 5 moves the existing hunt instead of calling a new one. The order comes while
  // the tasks are in front, so it has to reach the hunt that waits behind them.
  PartyHunt::HandleOrder("Kappa", "[TSN1]77|5|1|4|1");
  AutoNVHN::Toggle();
  EXPECT_EQ(Handle::GetHunt()->mapId, 4)
      << "the account must follow its group to the map that the leader has named meanwhile";
  Handle::StartAuto(make<GoAuto>(2, -1, 900, 360));
  Handle::EndAuto();
  pass(1);
  EXPECT_FALSE(Handle::GetCurrentAuto()) << "when the player ends the errand, no hunt may begin by itself";
}

TEST_F(GroupHunt, AMemberOfAGroupHuntFightsBesideAFullZone) {
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Kappa", false));
  own->charId = 1;
  addMob(300);
  // No step of the test confirms the change to zone 4, just as if it were full. For the first 15
  // seconds the account must not attack; within the next 15 it has to give up waiting and fight
  // where it is.
  PartyHunt::HandleOrder("Kappa", "[TSN1]77|5|1|2|4");
  pass(15);
  EXPECT_TRUE(asked(attack).empty());
  pass(15);
  EXPECT_FALSE(asked(attack).empty());
}

// While the player searches for a boss with this account, it must not follow its leader to another zone.
TEST_F(GroupHunt, NothingElseChangesTheZoneWhileABossIsLookedFor) {
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Kappa", false));
  own->charId = 1;
  PartyHunt::HandleOrder("Kappa", "[TSN1]77|5|1|2|0");
  pass(0.1);
  AutoTimBoss::Start();
  // Drops the requests made so far, so that the loop sees only those of the search.
  asked();
  for (int zone : {1, 2, 3}) {
    pass(0.1);
    // The list must hold just the next zone; a request to go back to the leader's zone 0 would
    // make it differ. setZoneId() then stands in for the server's answer.
    EXPECT_EQ(asked(changeZone), std::vector{zone});
    TileMap::setZoneId(zone);
    // Pins down the pace: no request within 0.7 seconds of the arrival, but the next one by 1.0
    // (0.7 + 0.2 + the 0.1 of the next round).
    pass(0.7);
    EXPECT_TRUE(asked(changeZone).empty()) << zone;
    pass(0.2);
  }
}

// Sometimes the leader has to walk to the smith. Its group must not follow it there.
TEST_F(GroupHunt, GroupDoesNotFollowItsLeaderToTheSmith) {
  GameScr::getPartyMembers().addElement(make<Party>(1, 1, "Ninja", false));
  own->charId = 1;
  Handle::HandleChatCommand("tsn");
  GameScr::stoneRefineCosts = Array<int>(17, 0);
  for (int i = 0; i < 4; i++) item(0, ItemType::stone, 1);
  ClientSettings::getPreferences().AutoLuyenDaCap = true;
  pass(0.1);
  // The loop below proves something only while the refining is under way, so the test stops here
  // if it isn't.
  ASSERT_TRUE(AutoStoneRefine::IsBusy());
  for (int map : {3, 4, 22}) {
    TileMap::setMapId(map);
    pass(0.1);
    EXPECT_EQ(Handle::GetCurrentAuto()->mapId, 2) << map;
  }
}

TEST_F(GroupHunt, GroupOrdersForMapsThatMembersRejectAreNotSent) {
  GameScr::getPartyMembers().addElement(make<Party>(1, 1, "Ninja", false));
  own->charId = 1;
  rig.play(1, "Kappa");
  rig.in(1, [] { GameScr::getPartyMembers().addElement(make<Party>(1, 1, "Ninja", false)); });
  // The rejected map comes first, so that no order for map 2 can be mistaken for one about map
  // 167.
  for (const int map : {167, 2}) {
    TileMap::setMapId(map);
    Handle::HandleChatCommand("tsn");
    pass(6);
    EXPECT_EQ(asked(Cmd::PartyChat).empty(), map == 167) << map;
  }
}
}  // namespace
