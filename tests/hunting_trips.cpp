// Hunting far from the village on the practice server: accounts return after their death, go where the player sends
// them, and hunt in groups.
#include <tuple>

#include "auto/modes/GoAuto.h"
#include "auto/own_accounts.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTaThu.h"
#include "auto/quests/AutoTask.h"
#include "auto/steps/AutoParty.h"
#include "auto/steps/PartyHunt.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "buttons.h"
#include "game/character/bag_commands.h"
#include "game/character/own_state.h"
#include "game/fight/attack_rules.h"
#include "game/fight/skill_slots.h"
#include "game/goods/trade.h"
#include "game/people/party_commands.h"
#include "game/people/people_panels.h"
#include "game/world_map/MapScr.h"
#include "game_server.h"
#include "login/account.h"
#include "map/route.h"
#include "panel/Panel.h"
#include "platform/mResources.h"
#include "practice.h"
#include "settings/ClientSettings.h"
#include "ui/Command.h"
#include "ui/Dialog.h"
#include "ui/InfoMe.h"
#include "world/Party.h"
#include "world/Skill.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
// Plays whole hunting scenarios against the practice server: chat lines move, kill, disconnect or
// command an account, and the test then waits until the game state shows the expected result. Tabs
// 0 to 2 hold up to three accounts, each with its own settings, and a call for a tab that isn't
// shown goes through `rig.in` or `untilIn`. Group tests log in all three accounts first, then form
// the party with account 0 as leader, then start the hunt. A simulated key press stands for a
// player who is present, so its place before or after a journey decides whether the hunt has to
// wait.
struct HuntingTrips : Practice {
  static constexpr int oldValley = 134, oldPass = 490;
  static constexpr const char* names[] = {"Hattori", "Momochi", "Ishikawa"};

  // The lambda returns a pointer, so the caller gets a reference to the settings of that tab's
  // account and can change them while another tab is shown.
  Preferences& settings(int tab) {
    return *rig.in(tab, [] { return &ClientSettings::getPreferences(); });
  }
  // Leaves account 0 at level 12 with a hunt begun on map 3. The wait comes before "ts" because
  // the map where a hunt begins becomes the one it returns to.
  void huntInTheField() {
    enter();
    say(0, "/level 12");
    say(0, "/map 3");
    until("the field", [] { return isIn(field); });
    say(0, "ts");
  }
  static int zone() { return TileMap::getZoneId(); }
  // The returned lambda captures both numbers by value, since it is called after this function has
  // ended.
  static auto isAt(int map, int zone) {
    return [=] { return isIn(map) && TileMap::getZoneId() == zone; };
  }
  // Brings three accounts into the game, able to come back by themselves after "/bye": each keeps
  // its login, its character name and the reconnect setting. The tab must be shown first, because
  // `enter` and the `Account` calls name no tab.
  void enterAll() {
    for (int tab = 0; tab < 3; tab++) {
      rig.show(tab);
      enter(names[tab]);
      Account::keep({text("player of ", names[tab])});
      Account::setCharacter(names[tab]);
      say(tab, "/level 6");
      settings(tab).autoReconnect = true;
      settings(tab).ChuyenMapHetBoss = false;  // stay in the zone when it has no monsters left
    }
  }
  // Lets the saved party settings build the party. Account 0 invites by name: slot 0 holds
  // names[1] and slot 1 holds names[2]. The other two are members that ask names[0]. It returns
  // only when all three accounts see three members, so callers can give group commands at once.
  void formParty() {
    enterAll();
    for (int i : {0, 1}) settings(0).PartyInviteNames[i] = names[i + 1], settings(0).PartyInviteEnabled[i] = true;
    for (int tab : {1, 2}) {
      settings(tab).PartyPanelRole = AutoParty::Member;
      settings(tab).PartyLeaderName = names[0];
      settings(tab).PartyRequestEnabled = true;
    }
    for (int tab : {0, 1, 2}) untilIn(tab, "the party", isPartyComplete);
  }
  // Switches off both ways in which the settings can build a party, the member's request and the
  // leader's invitations. The saved names stay.
  void clearPartyBox(int tab) {
    settings(tab).PartyRequestEnabled = false;
    settings(tab).PartyInviteEnabled = Array<bool>(AutoParty::places);
  }
  static bool isPartyComplete() { return GameScr::getPartyMembers().size() == 3; }
  void changeZone(int tab, int zone) {
    say(tab, text("k", zone));
    untilIn(tab, "another zone", [=] { return TileMap::getZoneId() == zone; });
  }
};

TEST_F(HuntingTrips, HuntReturnsHomeAfterADeathOnAnotherMap) {
  huntInTheField();
  untilItHunts(0, field, "the first kill");
  // Map 4 is neither the home map nor the village. So the last wait can tell a return to the map
  // where the hunt began from a return to the map of the death.
  say(0, "/map 4");
  until("the detour", [] { return isIn(4); });
  say(0, "/die");
  until("the village", [] { return isIn(village); });
  untilItHunts(0, field, "at home");
}

TEST_F(HuntingTrips, JourneyToAnotherMapGoesOnAfterADeathOrAReconnect) {
  huntInTheField();
  // The "/bye" round needs a kept login, a character name and the reconnect setting to get back
  // into the game.
  Account::keep({"player of Naruto1"});
  Account::setCharacter("Naruto1");
  ClientSettings::getPreferences().autoReconnect = true;
  // The swap at the end of each round turns the journey round: field to map 5 with a death on the
  // way, then map 5 to the field with a lost connection.
  int from = field, to = 5;
  for (const char* stop : {"/die", "/bye"}) {
    untilItHunts(0, from, stop);
    say(0, text("gm", to));
    // The interruption has to hit the middle of the journey. The account must have left its map
    // and finished loading, and the assertion below makes sure that it hasn't arrived yet.
    until("the way there", [=] { return !isIn(from) && !GameCanvas::isLoading(); });
    ASSERT_NE(TileMap::getMapId(), to);
    say(0, stop);
    // Arriving isn't enough: the hunt must also go on at the destination, which has become its new
    // home.
    untilItHunts(0, to, stop);
    std::swap(from, to);
  }
}

TEST_F(HuntingTrips, HuntReturnsSoonAfterADeath) {
  huntInTheField();
  // The player has used the keys just before the death. That must not delay the way home, hence
  // the short limit of 20 below.
  rig.hold(port::Right);
  for (int i = 0; i < 10; i++) tick();
  rig.letGo(port::Right);
  say(0, "/die");
  until("the village", [] { return isIn(village); });
  until(
      "the way home", [] { return isIn(field); }, 20);
}

TEST_F(HuntingTrips, HuntWaitsForThePlayerInAVillage) {
  enter();
  // This position is read before "/map 3" moves the character, so that the link below leads to a
  // spot in the village.
  const int x = Char::ownChar()->x, y = Char::ownChar()->y;
  say(0, "/level 12");
  say(0, "/map 3");
  until("the field", [] { return isIn(field); });
  say(0, "ts");
  // Each entry starts one way of travelling to the village. The loop expects the same from all of
  // them: the hunt must take the journey as the player's wish and not turn back at once.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"a link to a place in the chat", [=] { Handle::StartAuto(make<GoAuto>(village, -1, x, y)); }},
      {"the world map",
       [] {
         GameScr::openWorldMap();
         MapScr::getInstance()->selectedPlace = village;
         MapScr::getInstance()->left->performAction();
       }},
      {"a scroll",
       [] {
         GameScr::useFromBag(Char::findItemInBag(ItemId::returnScroll));
         // Using the scroll leads to two choices in turn, so two entries are pressed.
         press(mResources::worldMapNames[3][0]);
         press(mResources::worldMapNames[3][1]);
       }},
      {"a chat command", [] { Handle::MoveToMap(village); }},
      {"on foot", [&] {
         // The character is put near the left edge and keeps walking left until it leaves the
         // field. The loop releases the key after the arrival.
         Char::ownChar()->x = 60;
         rig.hold(port::Left);
       }}};
  for (auto& [way, travelTo] : ways) {
    // From the second round on, this also checks that the hunt returns by itself once the player
    // has been idle long enough.
    untilItHunts(0, field, way);
    rig.key(port::Down);
    travelTo();
    until(way, [] { return isIn(village); });
    rig.letGo(port::Left);
    // No key is pressed during these ticks, so the hunt must still be waiting some time after the
    // last sign of the player.
    for (int i = 0; i < 300; i++) tick();
    EXPECT_TRUE(isIn(village)) << way;
  }
  untilItHunts(0, field, "at home");
  rig.key(port::Down);
  Handle::MoveToMap(village);
  until("the village", [] { return isIn(village); });
  // An explicit command ends the wait. The character is in the village, yet the hunt must go to
  // its old field, and within 20 instead of the usual limit.
  say(0, "ts");
  until(
      "the field at once", [] { return isIn(field); }, 20);
  // With a training map set, the hunt goes there even though the player has chosen map 4, so a
  // message has to tell the player why.
  ClientSettings::getPreferences().TrainMapEnabled = true;
  ClientSettings::getPreferences().TrainMapId = field;
  // Static, so that the lambdas can use it without a capture and the listener still has a valid
  // string if it is called after the test body.
  static std::string told;
  InfoMe::listeners.push_back([](const std::string& line, bool) { told += line; });
  Handle::MoveToMap(4);
  until("the toast that names the training map as the reason", [] { return told.find("\"Map train\"") != told.npos; });
}

TEST_F(HuntingTrips, TasksWaitWhereThePlayerHasSentTheCharacter) {
  enter();
  say(0, "/level 12");
  AutoTask::Start(AutoTask::FirstTasks);
  for (int i = 0; i < 100; i++) tick();
  rig.key(port::Down);
  Handle::MoveToMap(field);
  until("the field", [] { return isIn(field); });
  // The task must not pull the character away during this time. Afterwards it has to go on without
  // a new command.
  for (int i = 0; i < 600; i++) tick();
  EXPECT_TRUE(isIn(field)) << "the player is still there";
  until(
      "the task again", [] { return !isIn(field); }, 120);
}

TEST_F(HuntingTrips, HuntWaitsWhereThePlayerHasTravelledByCoach) {
  constexpr int coachman = 8, windSchool = 27;
  huntInTheField();
  untilItHunts(0, field, "at home");
  rig.key(port::Down);
  Handle::MoveToMap(village);
  until("the village", [] { return isIn(village); });
  for (int i = 0; i < 30; i++) tick();
  const auto npc = Char::findNearestNpc(coachman);
  const auto own = Char::ownChar();
  // `approachNpc` takes no argument, so the character must stand at the coachman and have him in
  // focus before the call.
  Char::stepTo(npc->x, npc->y);
  own->npcFocus = npc;
  GameScr::approachNpc();
  until("the coachman's menu", [] { return !menuEntries().empty(); });
  for (int i = 0; i < 300; i++) tick();  // the player reads the menu
  GameCanvas::getMenu()->selected = 1;
  press("Tới Trường Gió");
  until("the school", [] { return isIn(windSchool); });
  // The journey was chosen in a menu and not by a travel command, but the hunt must respect it in
  // the same way.
  for (int i = 0; i < 300; i++) tick();
  EXPECT_TRUE(isIn(windSchool));
  untilItHunts(0, field, "at home");
}

TEST_F(HuntingTrips, HuntStartedOnAnotherMapStaysThere) {
  huntInTheField();
  untilItHunts(0, field, "at home");
  // Walking out over the right edge changes the map without any command that names a destination.
  Char::ownChar()->x = TileMap::getPixelWidth() - 60;
  rig.hold(port::Right);
  until("the next field", [] { return TileMap::getMapId() != field && isIn(TileMap::getMapId()); });
  const int next = TileMap::getMapId();
  rig.letGo(port::Right);
  for (int i = 0; i < 90; i++) tick();  // the player types the command
  say(0, "ts");
  // A hunt that still took the first field as its home would have time to walk back there. The
  // last check therefore shows that "ts" has moved the home to this map.
  for (int i = 0; i < 300; i++) tick();
  untilItHunts(0, next, "there");
}

TEST_F(HuntingTrips, WithoutReturnSettingTheHuntStaysWhereItIsMovedTo) {
  huntInTheField();
  // With this setting off, a hunt that is moved elsewhere stays there. A death is different: the
  // account still leaves the village and returns to map 4, where it died.
  ClientSettings::getPreferences().ReMap = false;
  untilItHunts(0, field, "the first kill");
  say(0, "/map 4");
  untilItHunts(0, 4, "where it was taken");
  say(0, "/die");
  until("the village", [] { return isIn(village); });
  untilItHunts(0, 4, "where it died");
  // Without monsters to attack, the hunt only reports that it is waiting. This gives a known
  // status before the move to the village.
  settings(0).IsDanhQuai = false;
  until("the wait for monsters", [] { return Handle::GetStatus().find("chờ quái") != std::string::npos; });
  say(0, "/map 1");
  const auto isReasonShown = [] { return Handle::GetStatus().ends_with("\"Quay lại map\" đang tắt"); };
  until("the reason", isReasonShown);
  // The reason must stay on display for all 900 ticks. A status that alternated with another text
  // would fail here.
  for (int i = 0; i < 900; i++) {
    tick();
    ASSERT_TRUE(isReasonShown()) << Handle::GetStatus();
  }
}

// Each death may cost experience. So after several deaths in a row the account rests in the village for ten minutes.
// Starting a hunt ends the rest.
TEST_F(HuntingTrips, HuntStopsInTheVillageAfterRepeatedDeaths) {
  huntInTheField();
  // Each step moves the clock on by one second and runs a single tick, so wait(500) takes 500
  // ticks.
  const auto wait = [&](int seconds) {
    for (int i = 0; i < seconds; i++) rig.machine.skip(1000), tick();
  };
  // The wait for the field at the start of each round proves that the first five deaths still lead
  // to a return. Only the sixth is followed by the rest.
  for (int death = 1; death <= 6; death++) {
    until("the field", [] { return isIn(field) && !Char::ownChar()->isDead(); });
    wait(12);
    say(0, "/die");
    until("the village", [] { return isIn(village) && !Char::ownChar()->isDead(); });
  }
  // 500 seconds here and 5 below make 505, which is less than the 600 seconds of the rest. So the
  // account must still be in the village.
  wait(500);
  rig.key(port::Down);  // a key press alone doesn't end the rest
  wait(5);
  EXPECT_TRUE(isIn(village));
  EXPECT_TRUE(Handle::GetStatus().ends_with("nghỉ ở làng"));
  say(0, "ts");
  until("the field again", [] { return isIn(field); });
}

TEST_F(HuntingTrips, EveryMapHasAWayToTheSmithAndBack) {
  constexpr int smithVillage = 22, road = 21;
  enter();
  say(0, "/level 40");
  until("the level", [] { return Char::ownChar()->level == 40; });
  // `moveTo` lets the server put the character on a map, while `travelTo` makes it find its own
  // way there. Only the second one tests the routes.
  const auto moveTo = [&](int map) {
    say(0, text("/map ", map));
    until("the map", [=] { return isIn(map); });
  };
  const auto travelTo = [&](int map) {
    Handle::MoveToMap(map);
    until(text("the way to ", map).c_str(), [=] { return isIn(map); });
  };
  for (auto& [map, kind] : game_server::content().maps) {
    moveTo(map);
    travelTo(smithVillage);
    // Maps from 134 on are left on foot but not entered again in this loop. Map 134, for example,
    // is tested only as a start.
    const bool isBehindPass = map >= oldValley;
    if (!isBehindPass) travelTo(map);
  }
  // The practice server has neither map 135 nor the stone area.
  for (auto [from, missing] : {std::pair(oldValley, 135), {field, int(MapId::stoneArea)}}) {
    moveTo(from);
    Handle::MoveToMap(missing);
    until("the end of that journey", [] { return !TileMap::isTravelling(); });
    EXPECT_TRUE(isIn(from)) << "the account must stay where it is, because no way leads to map " << missing;
  }
  // The journey starts in the field, where the last round ended. With map 21 closed, the route
  // must go round it.
  say(0, text("/shut ", road));
  travelTo(smithVillage);
}

TEST_F(HuntingTrips, HuntStaysNearTheVillageIfTheWayBackNeedsAHigherLevel) {
  constexpr int rainForest = 8, wood = 2;
  enter();
  say(0, "/level 5");
  // "/map" puts the account on a map that it couldn't reach on foot at level 5. That is how its
  // way back comes to be blocked after the death.
  say(0, text("/map ", rainForest));
  until("the forest", [] { return isIn(rainForest); });
  say(0, "ts");
  say(0, "/die");
  until("the village", [] { return isIn(village); });
  untilItHunts(0, wood, "with easier monsters");
}

TEST_F(HuntingTrips, HuntGoesOnElsewhereWhileTheDoorIsClosed) {
  constexpr int reeds = 20, fall = 6;  // the only door of map 20 leads to map 6
  enter();
  say(0, "/level 20");
  say(0, text("/map ", reeds));
  until("the reeds", [] { return isIn(reeds); });
  say(0, "ts");
  untilItHunts(0, reeds, "at home");
  // "/shut" is a switch: the first call closes the map and the second one, below, opens it again.
  // The account is moved out only after the closing, so it can't slip back in.
  say(0, text("/shut ", reeds));
  say(0, text("/map ", fall));
  untilItHunts(0, fall, "meanwhile");
  say(0, text("/shut ", reeds));
  untilItHunts(0, reeds, "at home again");
}

TEST_F(HuntingTrips, HuntLeavesTheVillageWhenItsDoorsOpen) {
  constexpr int smithVillage = 22, roads[] = {21, 23};
  enter();
  say(0, "/level 20");
  say(0, text("/map ", field));
  until("the field", [] { return isIn(field); });
  say(0, "ts");
  // Both roads must be closed, since one open road would be enough for the way home.
  for (int map : roads) say(0, text("/shut ", map));
  say(0, text("/map ", smithVillage));
  until("the report of the closed doors",
        [] { return Handle::GetStatus().find("chưa có đường về") != std::string::npos; });
  // The hunt has already reported that there is no way. It must notice the opened doors by itself,
  // because no further command is given.
  for (int i = 0; i < 30; i++) tick();
  for (int map : roads) say(0, text("/shut ", map));
  untilItHunts(0, field, "at home again");
}

// The way back needs a pass, which the account has to buy first.
TEST_F(HuntingTrips, BackgroundHuntReturnsAfterADeathAndBuysAPass) {
  enter("Hattori");
  rig.show(1);
  enter("Momochi");
  rig.show(0);
  say(1, "/level 12");
  say(1, "/map 134");
  untilIn(1, "the valley", [] { return isIn(oldValley); });
  // Zone 2 differs from zone 0 of the shown account. If the background account changed the state
  // of the wrong tab, the last check would notice it.
  changeZone(1, 2);
  settings(1).AutoMuaCoLenh = true;
  settings(1).SoLuongCoLenh = 1;
  say(1, "ts");
  untilItHunts(1, oldValley, "the first kill");
  // Read before the death, so that the price of the pass lies between the two readings.
  const auto yen = rig.in(1, [] { return Char::ownChar()->yen; });
  say(1, "/die");
  untilIn(1, "the village", [] { return isIn(village); });
  untilItHunts(1, oldValley, "after its death");
  EXPECT_LT(rig.in(1, [] { return Char::ownChar()->yen; }), yen)
      << "the account must have bought the pass for the way back";
  EXPECT_EQ(zone(), 0) << "the shown account must still be in its zone";
}

TEST_F(HuntingTrips, HuntTravelsToTheTrainingMapWhileItIsSwitchedOn) {
  enter();
  auto& s = ClientSettings::getPreferences();
  s.TrainMapEnabled = true;
  s.TrainMapId = 4;
  // Hunt dummies (kind 0). The field and map 4 have none, so the hunt attacks all monsters there.
  Handle::StartTanSat(0, -1);
  // The field lies on the way to map 4. Switching the training map off here must end a journey
  // that is still under way.
  until("the way", [] { return isIn(field); });
  s.TrainMapEnabled = false;
  setHomeMap(field);  // as the settings do when the player switches the training map off
  untilItHunts(0, field, "here");
  EXPECT_FALSE(TileMap::isTravelling());
  s.TrainMapEnabled = true;
  untilItHunts(0, 4, "there");
  // No way leads to map 99. The hunt must say so and still go on where it is, so the map is read
  // at that moment instead of being fixed in advance.
  s.TrainMapId = 99;
  until("the reason", [] { return Handle::GetStatus().find("chưa có đường về map 99") != std::string::npos; });
  untilItHunts(0, TileMap::getMapId(), "where it is");
}

TEST_F(HuntingTrips, HuntUsesOnePassAndGoesOnInItsArea) {
  enter();
  say(0, "/level 12");
  struct Case {
    int pass, area;
    bool Preferences::*use;
  };
  auto& s = ClientSettings::getPreferences();
  // The list holds pass 833 in all three rounds, but the pass is used from it only while
  // `isAutoUseItem` is on.
  s.autoUseIds.addElement(833);
  for (auto [pass, area, use] :
       {Case{833, 162, &Preferences::AutoDungTruyenThuyetLenh},
        {833, 162, &Preferences::isAutoUseItem},            // the pass is in the list of items to use
        {490, oldValley, &Preferences::AutoDungCoLenh}}) {  // this pass leads only to the gate of the area
    say(0, "/map 1");
    until("the village", [] { return isIn(village); });
    say(0, "ts");
    s.*use = true;
    // Counted before the two new passes arrive, because each round leaves one behind. With 1 left
    // from an earlier round, the bag holds 3, and after one use 2, which is before + 1.
    const int before = GameScr::countInBag(pass);
    for (int i = 0; i < 2; i++) say(0, text("/item ", pass));
    untilItHunts(0, area, "there");
    EXPECT_EQ(GameScr::countInBag(pass), before + 1) << "only one pass may be used";
    // Switched off so that the next round depends on its own setting alone.
    s.*use = false;
    Handle::EndAuto();
  }
}

TEST_F(HuntingTrips, NoPassIsUsedWhileAShopIsOpen) {
  constexpr int pass = 833;
  enter();
  say(0, "/level 12");
  say(0, "f14");
  until("the shop", GameScr::isPlacePanelOpen);
  rig.key(port::Down);
  ClientSettings::getPreferences().AutoDungTruyenThuyetLenh = true;
  say(0, text("/item ", pass));
  // The ticks below count only once the pass is in the bag. Before that, nothing could be used
  // anyway.
  until("the pass", [] { return bool(Char::ownChar()->findItemInBag(pass)); });
  for (int i = 0; i < 300; i++) tick();
  EXPECT_TRUE(isIn(village) && GameScr::isPlacePanelOpen());
  EXPECT_TRUE(Char::ownChar()->findItemInBag(pass));
}

TEST_F(HuntingTrips, HuntReturnsWhenThePassesAreUsedUp) {
  constexpr int area = 162, pass = 833, wood = 2;
  enter();
  say(0, "/level 12");
  auto& s = ClientSettings::getPreferences();
  s.TrainMapId = area;
  // A hunt begun in the field goes back there. One begun in the village has no hunting ground to
  // return to and ends up on map 2, also when the training map is the area that can't be reached
  // without a pass.
  for (auto [begun, home, isTraining] :
       {std::tuple(field, field, false), {village, wood, false}, {village, wood, true}}) {
    say(0, text("/map ", begun));
    until("the map where the hunt begins", [=] { return isIn(begun); });
    say(0, "ts");
    s.AutoDungTruyenThuyetLenh = true;
    s.TrainMapEnabled = isTraining;
    // One pass per round: it is spent on the way to the area, so none is left after the death.
    say(0, text("/item ", pass));
    untilItHunts(0, area, "there");
    say(0, "/die");
    until("the village", [] { return isIn(village); });
    untilItHunts(0, home, "without passes");
    s.AutoDungTruyenThuyetLenh = s.TrainMapEnabled = false;
    Handle::EndAuto();
  }
}

TEST_F(HuntingTrips, NoPassIsUsedForAClosedDoorToTheTrainingMap) {
  constexpr int area = 162, pass = 833, reeds = 20;
  enter();
  say(0, "/level 20");
  // The account owns a pass from the start and is put into the area by "/map", which doesn't use
  // it up. So a missing pass at the end would mean that the hunt has spent it.
  say(0, text("/item ", pass));
  say(0, text("/map ", area));
  until("the area", [] { return isIn(area); });
  auto& s = ClientSettings::getPreferences();
  s.TrainMapEnabled = true;
  s.TrainMapId = reeds;
  say(0, "ts");
  untilItHunts(0, reeds, "there");
  say(0, text("/shut ", reeds));
  say(0, "/die");
  until("the village", [] { return isIn(village); });
  // The map of the substitute hunt doesn't matter here. Rising experience shows that the account
  // fights somewhere.
  const auto before = Char::ownChar()->totalExp;
  until(
      "a hunt", [=] { return Char::ownChar()->totalExp > before; }, 120);
  EXPECT_TRUE(Char::hasItemInBag(pass));
}

TEST_F(HuntingTrips, TasksReachTheSchoolAlsoFromMapsWithoutAWayOut) {
  enter();
  say(0, "/level 20");
  // Two maps and two kinds of task give four rounds. `EndAuto` stops one task before the next
  // begins.
  for (int map : {134, 138}) {
    for (auto* begin : {AutoNVHN::Begin, AutoTaThu::Start}) {
      say(0, text("/map ", map));
      until("the valley", [=] { return isIn(map); });
      begin();
      until(
          "the school", [] { return TileMap::isSchoolMap(TileMap::getMapId()); }, 120);
      Handle::EndAuto();
    }
  }
}

TEST_F(HuntingTrips, BackgroundHuntUsesAllSkillsOfTheBar) {
  rig.show(1);
  enter();
  say(1, "/level 6");
  // The loop below reads elements 0 to 3, so all four skills must have arrived.
  until("the skills", [] { return Char::ownChar()->skills.size() == 4; });
  // The reference is taken while account 1 is shown. It still means that account's bar after the
  // switch to account 0.
  auto& bar = GameScr::getOnscreenSkills();
  for (int i = 0; i < 4; i++) bar[i] = Char::ownChar()->skills.elementAt(i);
  ClientSettings::getPreferences().AutoFiveSkills = true;
  say(1, "/map 3");
  until("the field", [] { return isIn(field); });
  say(1, "ts");
  rig.show(0);
  // The skills may be used in any order, since each wait passes at once if its skill already has a
  // time of use.
  for (int i = 0; i < 4; i++) untilIn(1, "the next skill", [&] { return bar[i]->lastTimeUse > 0; });
  untilItHunts(1, field, "after all skills were used");
}

TEST_F(HuntingTrips, APartyFollowsItsLeaderAndHuntsOnWithoutIt) {
  for (int tab = 0; tab < 3; tab++) {
    rig.show(tab);
    enter(names[tab]);
    say(tab, "/level 6");
  }
  for (int tab : {1, 2}) {
    rig.in(0, [&] { Service::GetCurrent()->inviteToParty(names[tab]); });
    untilIn(tab, "the invitation", [] { return bool(GameCanvas::getCurrentDialog()); });
    // The acceptance is sent by the invited account but needs the character id of account 0, hence
    // the inner call for tab 0.
    rig.in(tab,
           [&] { Service::GetCurrent()->acceptPartyInvitation(rig.in(0, [] { return Char::ownChar()->charId; })); });
    // The party grows by one each time: account 1 sees 2 members, and account 2 then sees 3.
    untilIn(tab, "the party", [&] { return GameScr::getPartyMembers().size() == tab + 1; });
  }
  say(1, "tsn");  // a member can't start a group hunt
  EXPECT_FALSE(rig.in(1, Handle::GetCurrentAuto));
  say(0, "/map 3");
  untilIn(0, "the field", [] { return isIn(field); });
  changeZone(0, 1);
  say(0, "tsn");
  // Only the leader was moved to the field. The members must find their own way there after its
  // command.
  for (int tab : {0, 1, 2}) untilItHunts(tab, field, names[tab]);
  changeZone(0, 3);
  for (int tab : {1, 2}) untilIn(tab, "the leader's new zone", isAt(field, 3));
  say(0, "/die");
  untilIn(0, "the leader's death", [] { return isIn(village); });
  untilIn(0, "the leader's return", isAt(field, 3));

  say(1, "end");
  changeZone(0, 2);
  // Waiting for account 2 first gives account 1 the same time to follow. Only then does its old
  // zone 3 prove that it stayed.
  untilIn(2, "the leader's new zone", isAt(field, 2));
  EXPECT_EQ(rig.in(1, zone), 3) << "an account that the player has stopped must not follow its leader";
  // The leader's group hunt is running now, so the same word that did nothing before lets the
  // member join in.
  say(1, "tsn");
  untilIn(1, "the zone of the others", isAt(field, 2));

  for (int tab : {0, 1, 2}) rig.in(tab, [] { Service::GetCurrent()->leaveParty(); });
  untilIn(2, "the end of the party", [] { return GameScr::getPartyMembers().isEmpty(); });
  // The party is over, but none of the hunts was stopped. All three accounts must go on hunting by
  // themselves.
  changeZone(0, 4);
  for (int tab : {0, 1, 2}) untilItHunts(tab, field, names[tab]);
  say(2, "end");
  EXPECT_FALSE(rig.in(2, Handle::GetCurrentAuto));
}

TEST_F(HuntingTrips, MemberSentToAnotherMapWaitsForTheNextCommand) {
  formParty();
  say(0, "/map 3");
  untilIn(0, "the field", [] { return isIn(field); });
  say(0, "tsn");
  for (int tab : {1, 2}) untilItHunts(tab, field, names[tab]);
  // Sends a member to map 4 as its player would, then leaves it alone for 150 ticks. What comes
  // next depends on whether a command follows: account 1 gets "ts" and hunts there, account 2 gets
  // none and returns to its leader.
  const auto send = [&](int tab) {
    rig.show(tab);
    rig.key(port::Down);
    say(tab, "gm4");
    untilIn(tab, "the hill", [] { return isIn(4); });
    for (int i = 0; i < 150; i++) tick();  // the player looks around
  };
  send(1);
  say(1, "ts");
  untilItHunts(1, 4, "where it was sent");
  send(2);
  EXPECT_TRUE(rig.in(2, [] { return isIn(4); }));
  untilIn(
      2, "the return to the leader, because no command has come", [] { return isIn(field); }, 120);
  untilItHunts(2, field, "beside its leader");
}

TEST_F(HuntingTrips, GroupHuntStartedInAVillageReturnsToItsOldMap) {
  formParty();
  say(0, "/map 3");
  untilIn(0, "the field", [] { return isIn(field); });
  const auto buy = [&] {
    say(0, "gm1");
    until("the village", [] { return isIn(village); });
    for (int i = 0; i < 150; i++) tick();
  };
  const auto endAndBuy = [&] {
    say(0, "end");
    buy();
  };
  const auto takeTask = [&] {
    AutoNVHN::Begin();
    until("the school", [] { return isIn(village); });
  };
  const auto die = [&] {
    say(0, "/die");
    // The command that follows must reach a living character, so arriving in the village isn't
    // enough.
    until("the village", [] { return isIn(village) && !Char::ownChar()->isDead(); });
  };
  // Pairs the command that resumes the hunt with the errand before it. Even when "end" or a task
  // has replaced the group hunt, the command given in the village must lead back to the field.
  const std::pair<const char*, std::function<void()>> calls[] = {
      {"tsn", buy}, {"ts", buy}, {"tsn", endAndBuy}, {"tsn", takeTask}, {"ts", takeTask}, {"tsn", die}, {"ts", die}};
  for (auto& [word, errand] : calls) {
    // Starts the group hunt anew in each round, because the round before may have ended with "ts".
    say(0, "tsn");
    for (int tab : {0, 1, 2}) untilItHunts(tab, field, word);
    rig.show(0);
    rig.key(port::Down);
    errand();
    say(0, word);
    until(
        word, [] { return isIn(field); }, 20);
    EXPECT_TRUE(rig.in(1, [] { return isIn(field); }))
        << "the members must stay in the field while their leader is in the village";
  }
}

TEST_F(HuntingTrips, AGroupThatCannotPayForItsPassHuntsNearTheVillage) {
  constexpr int area = 162;
  formParty();
  for (int tab : {0, 1, 2}) {
    say(tab, text("/map ", area));
    untilIn(tab, "the area", [] { return isIn(area); });
  }
  say(0, "tsn");
  for (int tab : {0, 1, 2}) untilItHunts(tab, area, "together");
  // No account has enough money for 999 passes, so each must hunt somewhere else after its death.
  for (int tab : {0, 1}) settings(tab).SoLuongTruyenThuyetLenh = 999, say(tab, "/die");
  for (int tab : {0, 1}) {
    const auto isElsewhere = [] { return TileMap::getMapId() != area && isHuntingGround(TileMap::getMapId()); };
    untilIn(tab, "a field", isElsewhere);
    // The map is read once, so the account must hunt on the very map that it has reached.
    untilItHunts(tab, rig.in(tab, TileMap::getMapId), "without a pass");
  }
}

TEST_F(HuntingTrips, PartyFormsAgainAfterReconnects) {
  formParty();
  for (int tab : {0, 1, 2}) clearPartyBox(tab);  // as if the party had been made by hand
  // Three members aren't enough: account 0 must be the first in the list again, also after it was
  // the one that lost its connection.
  const auto isTogether = [&] {
    return isPartyComplete() && GameScr::getPartyMembers().firstElement()->name == names[0];
  };
  say(0, "/map 3");
  untilIn(0, "the field", [] { return isIn(field); });
  changeZone(0, 3);
  say(0, "tsn");
  for (int tab : {0, 1, 2}) {
    untilItHunts(tab, field, "together");
    untilIn(tab, "the zone", isAt(field, 3));
  }
  for (int lost : {0, 1}) {
    say(lost, "/bye");
    // Without this wait, the old party could pass for the new one before the connection is lost.
    untilIn(lost, "the lost connection", [] { return !Session_ME::isCurrentConnected(); });
    for (int tab : {0, 1, 2}) {
      untilIn(tab, "the party again", isTogether, 120);
      untilIn(tab, "the old zone", isAt(field, 3));
    }
  }
}

// If the leader stops hunting, the others hunt without it. Otherwise they would wait for it all night.
TEST_F(HuntingTrips, MembersHuntAloneWhenTheLeaderStops) {
  formParty();
  // Overrides the choice made in `enterAll`: here the accounts may change the zone when no
  // monsters are left, which is how a member's hunt without its leader shows.
  for (int tab : {0, 1, 2}) settings(tab).ChuyenMapHetBoss = true, say(tab, "/level 40");
  say(0, "/map 3");
  untilIn(0, "the field", [] { return isIn(field); });
  say(0, "tsn");
  for (int tab : {1, 2}) untilItHunts(tab, field, "together");
  say(0, "end");
  // The leader has stopped, so its zone stays a fixed point to compare the members with.
  const int left = rig.in(0, zone);
  untilIn(
      1, "another zone", [=] { return isIn(field) && zone() != left; }, 120);
  const auto comeTogether = [&] {
    for (int tab : {1, 2})
      untilIn(
          tab, "the leader's zone", [=] { return isIn(field) && zone() == left; }, 120);
  };
  say(0, "tsn");
  comeTogether();
  rig.show(0);
  rig.key(port::Down);
  say(0, "gm1");
  untilIn(0, "the village", [] { return isIn(village); });
  until(
      "another zone, while the player is in the village",
      [&] {
        // The condition itself presses a key each time it is checked. This keeps the player
        // present in the village, so the leader's hunt doesn't return while the members are
        // watched.
        rig.key(port::Down);
        return rig.in(1, [=] { return isIn(field) && zone() != left; });
      },
      120);
  // No more keys are pressed and no command is given. The leader must return by itself, and the
  // members must join it again.
  comeTogether();
}

TEST_F(HuntingTrips, ForgottenTradeDoesNotStopTheHuntForever) {
  huntInTheField();
  untilItHunts(0, field, "at home");
  rig.key(port::Down);
  Handle::MoveToMap(village);
  until("the village", [] { return isIn(village); });
  GameScr::openTrade();
  const auto wait = [&](int minutes) {
    // One minute is 30 steps of 2000 ms, so wait(5) runs 150 ticks.
    for (int i = 0; i < minutes * 30; i++) rig.machine.skip(2000), tick();
  };
  wait(5);
  EXPECT_TRUE(isIn(village)) << "an open trade must keep the account in the village for the first minutes";
  rig.show(1);
  // The keys go to account 1, which is shown now. They must not count as a sign that the player of
  // account 0 is still busy with the trade.
  for (int minute = 0; minute < 12; minute++) rig.key(port::Down), wait(1);
  EXPECT_TRUE(rig.in(0, [] { return isIn(field); }));
}

TEST_F(HuntingTrips, TwoAccountsThatInviteEachOtherFormAParty) {
  enterAll();
  for (int tab : {0, 1}) {
    // 1 - tab is the other account: 0 names account 1, and 1 names account 0. Account 2 is in the
    // game as well but belongs to neither list.
    settings(tab).PartyInviteNames[0] = names[1 - tab];
    settings(tab).PartyInviteEnabled[0] = true;
  }
  const auto isPair = [] { return GameScr::getPartyMembers().size() == 2; };
  untilIn(0, "the party", isPair);
  say(0, "/bye");
  // Checked on account 1, which stays connected and sees the party end. Without this step, the old
  // party could satisfy the last wait.
  untilIn(1, "the lost connection", [&] { return !isPair(); });
  untilIn(0, "the party again", isPair);
}

TEST_F(HuntingTrips, MemberWhoLeftOrWasExpelledIsNotInvitedAgain) {
  formParty();
  for (int tab : {0, 1}) settings(tab).PartyPanelRole = AutoParty::Leader;  // account 1 is set to be a leader, too
  say(0, "/map 3");
  untilIn(0, "the field", [] { return isIn(field); });
  say(0, "tsn");
  for (int tab : {1, 2}) untilItHunts(tab, field, "together");
  // Presses the left button of the open dialog, so the action that asks for confirmation must come
  // first.
  const auto agree = [&](int tab) {
    rig.show(tab);
    GameCanvas::getCurrentDialog()->left->performAction();
  };
  rig.show(1);
  GameScr::leaveParty();
  agree(1);
  untilIn(1, "the way out of the party", [] { return GameScr::getPartyMembers().isEmpty(); });
  const auto wait = [&] {
    // 3000 ticks leave plenty of time for a repeated invitation, which would show as a party or as
    // an open dialog.
    for (int i = 0; i < 100 * 30; i++) tick();
  };
  wait();
  EXPECT_TRUE(rig.in(1, [] { return GameScr::getPartyMembers().isEmpty() && !GameCanvas::getCurrentDialog(); }));
  EXPECT_TRUE(settings(0).PartyInviteEnabled[0] && settings(1).PartyRequestEnabled)
      << "leaving the party by hand must not change the saved settings of the party";
  untilItHunts(1, field, "alone");
  // The player joins again by hand. From then on the automatic party must work for this account
  // too, which the lost connection below puts to the test.
  rig.in(1, [] { Service::GetCurrent()->requestJoinParty(names[0]); });
  untilIn(1, "the party that the player has joined again", [] { return !GameScr::getPartyMembers().isEmpty(); });
  untilIn(1, "the leader's group hunt", PartyHunt::IsWithLeader);
  say(1, "/bye");
  untilIn(1, "the lost connection", [] { return GameScr::getPartyMembers().isEmpty(); });
  untilIn(1, "the party again", [] { return !GameScr::getPartyMembers().isEmpty(); });
  rig.show(0);
  GameScr::openMemberMenu(names[2]);
  press(mResources::partyMemberMenu[0]);
  agree(0);
  untilIn(2, "the expulsion", [] { return GameScr::getPartyMembers().isEmpty(); });
  wait();
  EXPECT_TRUE(rig.in(2, [] { return GameScr::getPartyMembers().isEmpty(); }));
  // Slot 1 holds names[2], the expelled member. Unlike leaving, an expulsion does change the
  // leader's saved settings, while the member's own request stays switched on.
  EXPECT_FALSE(settings(0).PartyInviteEnabled[1]);
  EXPECT_TRUE(settings(2).PartyRequestEnabled);
}
}  // namespace
