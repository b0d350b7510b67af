// The settings of the automatic play that are typed or chosen from lists, and the party that forms itself.
#include <cctype>

#include "asked.h"
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "auto/modes/TanSat.h"
#include "auto/screens/AutoPartyPanel.h"
#include "auto/screens/TrainMapDialog.h"
#include "auto/steps/party_bonds.h"
#include "game/hud/hud_touch.h"
#include "game/panel/panels.h"
#include "game/people/party_commands.h"
#include "game/people/social_state.h"
#include "login/SelectServerScr.h"
#include "map/TileMap.h"
#include "platform/played_server.h"
#include "settings_panel.h"
#include "tabs/moments.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/Party.h"

namespace {
using P = Preferences;

struct AutoScreens : SettingsPanel {
  void choose(int index) {
    const auto menu = GameCanvas::getMenu();
    ASSERT_TRUE(menu->isShowing);
    menu->commands.elementAt(index)->performAction();
    menu->close();
    rig.tick();
  }
  void add(const Ref<Command>& key, const std::string& name) {
    key->performAction();
    answer(name);
  }
  static std::string list(const MyVector<std::string>& names) {
    std::string all;
    for (auto& name : names) all += name + ";";
    return all;
  }
};

TEST_F(AutoScreens, AnImpossibleNumberChangesNothingAndCanBeTypedAgain) {
  struct Case {
    Settings::Tab tab;
    int column, row;
    int P::*field;
    std::vector<std::string> refused;
    std::string taken;
  };
  const Case cases[] = {{Settings::Battle, 0, 0, &P::AutoOfflineHours, {"0", "73", ""}, "72"},
                        {Settings::Battle, 0, 4, &P::TrainZoneId, {"30", "-1"}, "0"},
                        {Settings::Battle, 0, 6, &P::AvoidDistanceX, {"2001", "12x"}, "2000"},
                        {Settings::Advanced, 0, 7, &P::HlctPkThreshold, {"128", "-1"}, "127"},
                        {Settings::Advanced, 2, 1, &P::SoLuongCoLenh, {"0", "1000", "99999999999"}, " 5 "}};
  for (auto& c : cases) {
    open(c.tab);
    tap(c.column, c.row, true);
    const int before = wanted().*c.field;
    for (auto& typed : c.refused) {
      answer(typed);
      EXPECT_EQ(wanted().*c.field, before) << typed;
      GameCanvas::endDialog();  // the word why
    }
    answer(c.taken);
    EXPECT_EQ(wanted().*c.field, *number(trim(c.taken)));
    EXPECT_FALSE(GameCanvas::getCurrentDialog());
  }
}

// The rule for players and the switch go together, and peace is told to the server at once.
TEST_F(AutoScreens, WhomToFightIsChosenFromMenus) {
  constexpr int targets = 1, people = 2;
  const std::string peace = "-30:-93:0";
  struct Case {
    int row, choice;
    bool isOn;
    int targets;
    bool tellsPeace;
  };
  for (auto& c : {Case{people, 2, true, 2, false}, Case{targets, 1, false, 0, false}, Case{targets, 2, true, 1, false},
                  Case{people, 0, false, 1, true}}) {
    open(Settings::Advanced);
    tap(0, c.row, true);
    askedFor(link);
    choose(c.choice);
    EXPECT_EQ(wanted().AutoPkDanhSach, c.isOn) << c.row << ", " << c.choice;
    EXPECT_EQ(wanted().PkTargetMode, c.targets) << c.row << ", " << c.choice;
    EXPECT_EQ(askedFor(link).find(peace) != std::string::npos, c.tellsPeace) << c.row << ", " << c.choice;
  }
}

TEST_F(AutoScreens, ASlaughterUnderWayTakesTheZoneThatIsSet) {
  Handle::StartTanSat(-1, -1);
  const auto hunt = Handle::GetRunning<TanSat>();
  EXPECT_EQ(hunt->zoneId, -1);
  open(Settings::Battle);
  tap(0, 4, true);
  answer("5");
  EXPECT_EQ(hunt->zoneId, 5);
  tap(0, 3);
  EXPECT_EQ(hunt->zoneId, -1);
}

TEST_F(AutoScreens, TrainingWithoutAMapAsksForOne) {
  open(Settings::Battle);
  tap(0, 1);
  EXPECT_FALSE(wanted().TrainMapEnabled);
  const auto question = as<TrainMapDialog>(GameCanvas::getCurrentDialog());
  ASSERT_TRUE(question);
  question->center->performAction();
  EXPECT_TRUE(wanted().TrainMapEnabled);
  tap(0, 1);
  EXPECT_FALSE(wanted().TrainMapEnabled) << "with a map it is an ordinary switch";
}

TEST_F(AutoScreens, TheTrainingMapIsTypedOrTapped) {
  struct Case {
    const char* typed;
    int map;
    bool staysOpen;
  };
  for (auto& c : {Case{"187", 187, false}, Case{"180", 187, true}}) {
    TrainMapDialog::Open();
    rig.tick();
    rig.type(c.typed);
    rig.run(0.5);
    EXPECT_TRUE(GameCanvas::getCurrentDialog()) << "more digits may follow";
    rig.run(0.8);
    EXPECT_EQ(wanted().TrainMapId, c.map) << c.typed;
    EXPECT_EQ(bool(GameCanvas::getCurrentDialog()), c.staysOpen) << c.typed;
  }
  const int firstRow = (GameCanvas::height - 320 - mScreen::commandBarHeight) / 2 + 68 + 10;
  GameCanvas::endDialog();
  wanted().TrainMapId = 3;
  TrainMapDialog::Open();
  rig.tick();
  rig.tap(GameCanvas::halfWidth, firstRow + 24);
  EXPECT_EQ(wanted().TrainMapId, 1);
}

TEST_F(AutoScreens, AnEnterAfterTheTypedMapHasBeenTakenSwitchesNothingOff) {
  open(Settings::Battle);
  tap(0, 1, true);
  rig.type("5");
  rig.run(1.3);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  rig.key(port::Enter);
  EXPECT_TRUE(wanted().TrainMapEnabled);
  rig.run(2);
  rig.key(port::Enter);
  EXPECT_FALSE(wanted().TrainMapEnabled);
}

// Names keep their letters, and nobody stands in a list twice.
TEST_F(AutoScreens, PlayersAreListedByName) {
  open(Settings::Advanced);
  tap(0, 5, true);
  const auto screen = GameCanvas::getCurrentScreen();
  ASSERT_NE(screen, GameScr::instance());
  for (auto* name : {"  Ninja Số BA ", "ninja số ba", " ", "Bo\u0302ng", "Bông", "A|n"}) add(screen->left, name);
  EXPECT_EQ(list(wanted().pkNames), "Ninja Số BA;Bông;A|n;");
  for (int i = 0; i < 15; i++) add(screen->center, text("Ban ", i));
  const int left = GameCanvas::halfWidth + 40, top = (GameCanvas::height - 300 - mScreen::commandBarHeight) / 2 + 35;
  rig.tap(left, top + 2 * 22 + 10);
  EXPECT_EQ(wanted().noPkNames.size(), 15) << "not without a question";
  rig.key(port::Enter);
  EXPECT_EQ(wanted().noPkNames.size(), 15) << "nobody has read it so soon";
  rig.run(0.6);
  rig.key(port::Enter);
  EXPECT_EQ(wanted().noPkNames.size(), 14);
  EXPECT_EQ(wanted().noPkNames.elementAt(2), "Ban 3");
  screen->right->performAction();
  EXPECT_EQ(GameCanvas::getCurrentScreen(), GameScr::instance());

  RMS::saveString("ClientSettingsV1", "");  // an older version knows only the lists
  wanted() = {};
  ClientSettings::load();
  EXPECT_EQ(list(wanted().pkNames), "Ninja Số BA;Bông;An;");
  EXPECT_EQ(wanted().noPkNames.size(), 14);
}

TEST_F(AutoScreens, ItemsAreListedByTickOrNumber) {
  const auto& ids = AutoLoot::GetIdList(AutoLoot::Sell);
  open(Settings::Loot);
  tap(1, 3, true);
  const int width = std::min(440, GameCanvas::width - 8), x = GameCanvas::halfWidth;
  const int room = GameCanvas::height - mScreen::commandBarHeight - 4, height = std::min(440, room - 12);
  const int top = (room - height) / 2, buttons = top + height - 35;
  rig.tap(x, top + 30 + 26 + 10);
  EXPECT_EQ(ids, std::vector{450});
  rig.tap(x + width / 2 - 20, buttons);  // the next page begins after as many as there is room for
  rig.tap(x, top + 40);
  EXPECT_EQ(ids, (std::vector{450, 449 + (height - 76) / 26 + (height - 76 >= 9 * 26 ? 198 : 0)}));
  rig.tap(x, buttons);
  for (auto* typed : {"40000", "-1", "1 2"}) answer(typed), GameCanvas::endDialog();
  EXPECT_EQ(ids.size(), 2u);
  answer("1234");
  EXPECT_EQ(ids.back(), 1234);
  rig.run(0.3);          // longer than a double press
  rig.tap(x, top + 40);  // the listed ones come first now
  EXPECT_EQ(ids.size(), 2u);
  rig.key(port::Down), rig.key(port::Enter);  // the next one, without the mouse
  EXPECT_EQ(ids.size(), 1u);
  rig.tap(2, 2);
  tap(0, 0);
  EXPECT_TRUE(AutoLoot::IsOn(AutoLoot::Yen)) << "the list is closed";
}

// ---- The party
struct AutoParty : AutoScreens {
  static constexpr int invitation = 79, joinRequest = 23;
  std::string asked() {  // without the steps of the character
    std::string all;
    for (auto& request : split(askedFor(link), " "))
      if (!request.starts_with("1:")) all += (all.empty() ? "" : " ") + request;
    return all;
  }
  static void join(std::initializer_list<std::pair<int, std::string>> members) {
    GameScr::getPartyMembers().removeAllElements();
    for (auto& [id, name] : members) GameScr::getPartyMembers().addElement(make<Party>(id, 1, name, false));
  }
  void findKappa(int size) {  // in the list of parties
    constexpr int parties = -77;
    tell(link, -30, [=](myWriter& w) {
      w.writeByte(parties), w.writeByte(1), w.writeByte(30), w.writeUTF("Kappa"), w.writeByte(size);
    });
    rig.run(1.1);
  }
  void expectItFindsKappa() {  // whose new party is full at first
    asked();
    join({{1, "Ninja"}});
    rig.run(1.1);
    EXPECT_EQ(asked(), "-30:-77");
    for (const int size : {6, 5}) {
      findKappa(size);
      EXPECT_EQ(asked(), size == 6 ? "" : "83");
    }
    join({});
    rig.run(1.1);
    EXPECT_EQ(asked(), "23:0:5Kappa");
  }
  std::string afterInvitation(int from, const std::string& name) {
    asked();
    tell(link, invitation, [&](myWriter& w) { w.writeInt(from), w.writeUTF(name); });
    return asked();
  }
};

TEST_F(AutoParty, AMemberFollowsOnlyItsLeader) {
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Trưởng Nhóm";
  EXPECT_EQ(afterInvitation(7, "Trưởng Nhóm"), "") << "it isn't switched on";
  GameCanvas::endDialog();
  wanted().PartyRequestEnabled = true;
  rig.run(0.1);
  EXPECT_EQ(afterInvitation(8, "Kappa"), "");
  EXPECT_TRUE(GameCanvas::getCurrentDialog()) << "the player is asked";
  GameCanvas::endDialog();
  EXPECT_EQ(afterInvitation(7, "[VIP]Trưởng Nhóm"), "80:0:0:0:7");
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  join({{7, "Trưởng Nhóm"}});
  EXPECT_EQ(afterInvitation(7, "Trưởng Nhóm"), "") << "it has come in";
  EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "a no to this would part them";
  join({});
  afterInvitation(8, "Kappa");
  EXPECT_TRUE(GameCanvas::getCurrentDialog());
  join({{7, "Trưởng Nhóm"}, {8, "Kappa"}, {1, "Ninja"}});
  rig.run(0.1);
  EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "nor is one left open";
}

TEST_F(AutoParty, ALeaderInvitesInTurnAndLetsThemIn) {
  Char::ownChar()->charId = 1;
  wanted().PartyInviteNames = {"An", "Binh", "Ninja", "", "", "Chi"};
  wanted().PartyInviteEnabled = {true, true, true, true, true, false};
  asked();
  rig.run(0.1);
  EXPECT_EQ(asked(), "-30:-77 -30:-88") << "one of them may have a party";
  join({{1, "Ninja"}});
  rig.run(20);
  EXPECT_EQ(asked(), "79:0:2An 79:0:4Binh");
  rig.run(13);
  EXPECT_EQ(asked(), "79:0:2An 79:0:4Binh");
  for (auto* name : {"Chi", "An"}) tell(link, joinRequest, [&](myWriter& w) { w.writeUTF(name); });
  EXPECT_EQ(asked(), "24:0:2An:1");
  rig.run(35);
  EXPECT_EQ(asked(), "-30:-77") << "twice is enough";
  join({{1, "Ninja"}, {9, "Dan"}});
  rig.run(3);
  EXPECT_EQ(asked(), "79:0:2An 79:0:4Binh") << "but somebody has come since then";
  rig.play(1, "An");
  for (bool isBack : {false, true}) {
    rig.in(1, [&] { ClientManager::currentContext().isLoggedIn = isBack; });
    if (!isBack) join({{1, "Ninja"}});
    rig.run(isBack ? 3 : 35);
    EXPECT_EQ(asked(), isBack ? "79:0:2An" : "79:0:4Binh") << "an account of this window is asked when it is there";
  }
  rig.in(1, [] { join({{8, "Tengu"}, {2, "An"}}); });
  asked();
  rig.run(35);
  EXPECT_EQ(asked().find("2An"), std::string::npos) << "and in no other party";
}

TEST_F(AutoParty, WhoIsLeftBehindGoesAfterTheLeaderWhenHeIsBack) {
  rig.play(1, "Kappa");
  rig.play(2, "Momochi");
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  const std::pair own{1, "Ninja"}, friendly{2, "Momochi"}, stranger{3, "Tengu"}, leader{4, "[VIP]Kappa"};
  Char::ownChar()->name = own.second;
  using Members = std::initializer_list<std::pair<int, std::string>>;
  struct Case {
    const char* what;
    bool isBack;
    Members party, his;
    const char* asked;
  };
  for (auto& c : {Case{"his link is still lost", false, {own, friendly}, {}, ""},
                  {"he has no party yet", true, {own, friendly}, {}, ""},
                  {"with strangers", true, {own, stranger}, {leader}, ""},
                  {"with him", true, {leader, own}, {leader, own}, ""},
                  {"with accounts of this window", true, {friendly, own}, {leader}, "83"},
                  {"alone", true, {own}, {leader}, "83"},
                  {"it has left, and he changes the zone, which ends a party of one", true, {}, {}, ""},
                  {"he has one again", true, {}, {leader}, "23:0:5Kappa"}}) {
    rig.in(1, [&] {
      ClientManager::currentContext().isLoggedIn = c.isBack;
      Char::ownChar()->charId = leader.first;
      join(c.his);
    });
    join(c.party);
    asked();
    rig.run(1.1);
    EXPECT_EQ(asked(), c.asked) << c.what;
  }
}

TEST_F(AutoParty, ALeaderFromAnotherWindowIsFoundInHisNewParty) {
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  Char::ownChar()->charId = 1;
  expectItFindsKappa();
}

// A party of one ends with each change of place, and is made anew.
TEST_F(AutoParty, ALeaderInAnotherWindowWhoDoesntAnswerIsAskedRarely) {
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  Char::ownChar()->charId = 1;
  int requests = 0;
  for (int i = 0; i < 8; i++) {
    join({{1, "Ninja"}});
    rig.run(1.1);
    join({});
    rig.machine.skip(31000);
    asked();
    rig.run(1.1);
    requests += asked().find("23:0:5Kappa") != std::string::npos;
  }
  EXPECT_GE(requests, 2);
  EXPECT_LE(requests, 3);
}

TEST_F(AutoParty, WhoseLeaderDoesntAnswerGoesToItsPlayersOthersMeanwhile) {
  rig.play(1, "Momochi");
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  const std::pair own{1, "Ninja"}, other{2, "Momochi"};
  Char::ownChar()->charId = own.first;
  rig.in(1, [&] { Char::ownChar()->charId = other.first, join({other, own}); });
  join({other, own});
  rig.run(1.1);
  rig.in(1, [&] { join({other}); });
  join({});
  asked();
  rig.run(70);
  const auto all = asked();
  EXPECT_NE(all.find("23:0:5Kappa"), std::string::npos) << all;
  EXPECT_NE(all.find("23:0:7Momochi"), std::string::npos) << all;
}

// Each has the other's name in his list, and nobody can invite who has a party.
TEST_F(AutoParty, ALeaderWhoInvitesAnotherInVainAsksHimForAPlaceOnce) {
  Char::ownChar()->charId = 1;
  wanted().PartyInviteNames[0] = "Kappa";
  wanted().PartyInviteEnabled[0] = true;
  AutoPartyPanel::Create();
  join({{1, "Ninja"}});
  rig.run(1.1);
  findKappa(1);
  int seconds = 0;
  while (seconds < 60 && asked().find("83") == std::string::npos) rig.run(1), seconds++;
  EXPECT_GT(seconds, 30) << "he may come by himself";
  EXPECT_LT(seconds, 60);
  join({});
  rig.run(1.1);
  EXPECT_EQ(asked(), "23:0:5Kappa");
  rig.run(1.1);
  EXPECT_EQ(asked(), "-30:-88") << "he doesn't want it";
  join({{1, "Ninja"}});
  for (int i = 0; i < 10; i++) rig.run(15), findKappa(1);
  EXPECT_EQ(asked().find("83"), std::string::npos);
}

TEST_F(AutoParty, OnlyWhoPlaysOnItsServerTakesItsLeadersPlace) {
  rig.play(1, "Tsunade");
  rig.in(1, [] {
    SelectServerScr::setCharacter("Kappa");  // before her
    setPlayedServer("elsewhere:1");
  });
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  asked();
  rig.run(1.1);
  EXPECT_EQ(asked(), "-30:-77 23:0:5Kappa") << "a stranger may have her name here";
}

TEST_F(AutoParty, AFriendWhoseInvitationWasAcceptedIsFoundInHisNewParty) {
  Char::ownChar()->charId = 1;
  ClientManager::runInTab(2, [] { SelectServerScr::setCharacter("Kappa"); });  // two windows know the same accounts
  AutoPartyPanel::Join(7, "Kappa");
  join({{7, "Kappa"}, {1, "Ninja"}});
  rig.tick();
  expectItFindsKappa();
}

TEST_F(AutoParty, AnInvitationInVainKeepsNobodyFromLookingForAFriend) {
  Char::ownChar()->charId = 1;
  AutoPartyPanel::Join(7, "Kappa");
  join({{7, "Kappa"}, {1, "Ninja"}});
  rig.tick();
  join({});
  rig.run(1.1);
  AutoPartyPanel::Invite("Tengu");  // who has a party
  asked();
  rig.run(61);
  EXPECT_EQ(asked(), "-30:-77");
}

TEST_F(AutoParty, AFriendWhoseInvitationWasAcceptedLeadsAgainWhenHeIsBack) {
  Char::ownChar()->charId = 1;
  AutoPartyPanel::Join(7, "Kappa");
  join({{7, "Kappa"}, {1, "Ninja"}, {8, "Tengu"}});
  rig.run(1.1);
  join({{1, "Ninja"}, {8, "Tengu"}});
  rig.run(1.1);
  asked();
  join({{1, "Ninja"}, {8, "Tengu"}, {7, "Kappa"}});
  rig.run(1.1);
  EXPECT_EQ(asked(), "-30:-87:2");
}

TEST_F(AutoParty, AFriendIsNotForgottenWhereTheLeadHasFallenToAnotherOwnAccount) {
  rig.play(1, "Tengu");
  Char::ownChar()->charId = 1;
  AutoPartyPanel::Join(7, "Kappa");
  join({{7, "Kappa"}, {8, "Tengu"}, {1, "Ninja"}});
  rig.run(1.1);
  join({{8, "Tengu"}, {1, "Ninja"}});
  rig.run(1.1);
  EXPECT_FALSE(wanted().PartyRequestEnabled) << "it would follow that one for good";
}

TEST_F(AutoParty, WhoLeavesAPartyFollowsNobodyWhomALostLinkKeepsAway) {
  rig.play(1, "Kappa");
  rig.in(1, [] {
    wanted().PartyInviteNames[0] = "Ninja";
    wanted().PartyInviteEnabled[0] = true;
    party::companions().names = {"Ninja", "Kappa"};
  });
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  Char::ownChar()->charId = 1;
  join({{4, "Kappa"}, {1, "Ninja"}, {8, "Tengu"}});
  rig.run(1.1);
  join({{1, "Ninja"}, {8, "Tengu"}});
  rig.run(1.1);
  rig.in(1, [] { Char::ownChar()->name = ""; });
  AutoPartyPanel::Leave();
  EXPECT_FALSE(wanted().PartyRequestEnabled);
  EXPECT_FALSE(rig.in(1, [] { return wanted().PartyInviteEnabled[0]; })) << "he invited it back";
}

TEST_F(AutoParty, WhoLeavesAPartyToWhichNobodyHasComeMakesNoOtherAtOnce) {
  rig.play(1, "Momochi");
  rig.in(1, [] {
    wanted().PartyPanelRole = 1;
    wanted().PartyLeaderName = "Ninja";
    wanted().PartyRequestEnabled = true;
    join({{2, "Momochi"}, {8, "Tengu"}});  // he plays with others
  });
  wanted().PartyInviteNames[0] = "Kappa";
  wanted().PartyInviteEnabled[0] = true;
  Char::ownChar()->charId = 1;
  join({{1, "Ninja"}});
  rig.run(1.1);
  AutoPartyPanel::Leave();
  join({});
  asked();
  rig.run(10);
  EXPECT_EQ(asked(), "");
}

TEST_F(AutoParty, OfTwoOwnAccountsThatInviteOneAnotherOneMakesTheParty) {
  const auto invites = [](const char* name) {
    wanted().PartyInviteNames[0] = name;
    wanted().PartyInviteEnabled[0] = true;
  };
  invites("Kappa");
  rig.play(1, "Kappa");
  rig.in(1, [&] {
    invites("Ninja");
    Char::ownChar()->charId = 4;
    join({{4, "Kappa"}});
  });
  asked();
  rig.run(1.1);
  EXPECT_EQ(asked(), "23:0:5Kappa");
}

TEST_F(AutoParty, AFriendWhoLeavesIsNotInvitedBackButOneWhoseLinkIsLost) {
  wanted().PartyInviteNames[0] = "kappa";
  Char::ownChar()->charId = 1;
  const auto kappa = make<Char>();
  kappa->name = "Kappa";
  for (const bool hasLeft : {false, true}) {
    wanted().PartyInviteEnabled[0] = true;
    join({{1, "Ninja"}, {7, "Kappa"}, {8, "Tengu"}});
    rig.run(5);
    if (hasLeft) GameScr::getCharsInMap().addElement(kappa);  // he stays where he was
    join({{1, "Ninja"}, {8, "Tengu"}});
    asked();
    rig.run(5);
    EXPECT_EQ(asked().find("79:0:5kappa") == std::string::npos, hasLeft);
    EXPECT_EQ(wanted().PartyInviteEnabled[0], !hasLeft);
  }
}

// One whose link was lost in that moment had forgotten his friends.
TEST_F(AutoParty, WhoLeavesAPartyPartsNobodyElseFromIt) {
  rig.play(1, "Momochi");
  for (int tab : {0, 1}) {
    rig.in(tab, [&] { join({{7, "Kappa"}, {1, "Ninja"}, {2, "Momochi"}}); });
    rig.run(1.1);
  }
  rig.in(1, AutoPartyPanel::Leave);
  join({});
  rig.run(1.1);
  EXPECT_EQ(afterInvitation(7, "Kappa"), "80:0:0:0:7");
}

TEST_F(AutoParty, AFriendIsMissedAlsoWhenOwnAccountsAreBackFirst) {
  rig.play(1, "Momochi");
  Char::ownChar()->charId = 1;
  join({{7, "Kappa"}, {1, "Ninja"}, {2, "Momochi"}});
  rig.tick();
  runSteps(Moment::LinkEnded);
  join({{1, "Ninja"}, {2, "Momochi"}});
  rig.tick();
  expectItFindsKappa();
}

// After a restart of the server at night nobody is there to say yes again.
TEST_F(AutoParty, WhoWasPartedFromAFriendByALostLinkGoesBackToHim) {
  Char::ownChar()->charId = 1;
  join({{7, "Kappa"}, {1, "Ninja"}});
  rig.tick();
  join({});
  EXPECT_EQ(afterInvitation(8, "Tengu"), "") << "a stranger";
  EXPECT_TRUE(GameCanvas::getCurrentDialog());
  GameCanvas::endDialog();
  for (const auto end : {AutoPartyPanel::Leave, +[] { AutoPartyPanel::Part("[VIP]Kappa"); },
                         +[] { tell(-30, [](myWriter& w) { w.writeByte(-86); }); }}) {
    EXPECT_EQ(afterInvitation(7, "[VIP]Kappa"), "80:0:0:0:7");
    join({{7, "Kappa"}, {1, "Ninja"}});
    rig.tick();
    end();
    join({});
    rig.tick();
    EXPECT_EQ(afterInvitation(7, "Kappa"), "") << "one of them has sent the other away, or left";
    GameCanvas::endDialog();
    join({{7, "Kappa"}, {1, "Ninja"}});
    rig.tick();
    join({});
    rig.tick();
  }
}

TEST_F(AutoParty, APartyThatThePlayerMakesHimselfStaysHisBesideTheFriendWhomHeFollows) {
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  Char::ownChar()->charId = 1;
  const auto leader = make<Char>();
  leader->name = "Kappa";
  GameScr::getCharsInMap().addElement(leader);
  rig.run(1.1);
  asked();
  GameScr::openNoPartyMenu();
  GameCanvas::getMenu()->commands.firstElement()->performAction();
  join({{1, "Ninja"}});
  rig.run(1.1);
  EXPECT_EQ(asked(), "-30:-88");
  join({{1, "Ninja"}, {7, "Kappa"}});
  rig.run(1.1);
  EXPECT_EQ(asked(), "") << "nor does it give him the lead";
  join({{1, "Ninja"}, {8, "Tengu"}});
  tell(link, -30, [](myWriter& w) { w.writeByte(-76), w.writeBoolean(true); });
  rig.pass(40);
  EXPECT_EQ(asked(), "") << "nor is he called into it when it is locked";
  join({{7, "Kappa"}, {1, "Ninja"}});
  rig.run(60);
  expectItFindsKappa();  // the lead of his party has fallen to it
}

// Who has a party can be invited by nobody.
TEST_F(AutoParty, WhoHasLedAFriendMakesNoPartyForHimWhileItsPlayerIsThereUnlessALostLinkHasPartedThem) {
  Char::ownChar()->charId = 1;
  struct Case {
    bool isThere, isLost, makesOne;
  };
  for (auto& c : {Case{true, false, false}, Case{false, false, true}, Case{true, true, true}}) {
    join({{1, "Ninja"}, {7, "Kappa"}});
    rig.run(c.isThere ? 6 : 60);
    if (c.isLost) runSteps(Moment::LinkEnded);
    join({});
    if (c.isThere) rig.tap(2, 2);
    rig.tick();
    asked();
    rig.run(4);
    EXPECT_EQ(asked().ends_with("-30:-88"), c.makesOne) << c.isThere << c.isLost;
  }
}

TEST_F(AutoParty, WithAnAccountThatAStrangerSendsAwayTheOthersGoButTheOneThatIsPlayed) {
  rig.play(1, "Momochi");
  Char::ownChar()->charId = 1;
  for (const bool isThere : {true, false}) {
    for (int tab : {0, 1}) rig.in(tab, [&] { join({{7, "Tengu"}, {1, "Ninja"}, {2, "Momochi"}}); });
    rig.run(isThere ? 1.1 : 60);
    if (isThere) rig.tap(2, 2);
    asked();
    rig.in(1, AutoPartyPanel::BeExpelled);
    EXPECT_EQ(asked(), isThere ? "" : "83");
  }
}

// He was let in again by the party box of whoever led next.
TEST_F(AutoParty, WhoIsExpelledStopsFollowingEverybodyOfThatParty) {
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  Char::ownChar()->charId = 1;
  for (auto* leader : {"Tengu", "Kappa", ""}) {
    join({});
    rig.run(1.1);
    wanted().PartyRequestEnabled = true;
    join({{8, leader}, {7, "Kappa"}, {1, "Ninja"}});
    rig.run(1.1);
    if (!*leader) join({{8, "Tengu"}, {1, "Ninja"}});  // a lost link keeps him away
    rig.run(1.1);
    tell(link, -30, [](myWriter& w) { w.writeByte(-86); });
    EXPECT_EQ(afterInvitation(7, "Kappa"), "") << leader;
    GameCanvas::endDialog();
  }
}

TEST_F(AutoParty, TheLeadThatALostLinkHasMovedGoesBackAndOneThatWasGivenStays) {
  rig.play(1, "Kappa");
  wanted().PartyPanelRole = 1;
  wanted().PartyLeaderName = "Kappa";
  wanted().PartyRequestEnabled = true;
  Char::ownChar()->charId = 1;
  struct Case {
    bool isLost, isLostLater, goesBack;
  };
  for (auto& c : {Case{false, false, false}, {false, true, false}, {true, true, true}}) {
    const auto setLost = [this](bool isLost) {
      rig.in(1, [=] { ClientManager::currentContext().isLoggedIn = !isLost; });
    };
    setLost(c.isLost);
    join({{7, "Kappa"}, {1, "Ninja"}});
    tell(link, -30, [](myWriter& w) { w.writeByte(-87), w.writeByte(1); });
    rig.run(2);
    setLost(c.isLostLater);
    rig.run(4);
    setLost(false);
    asked();
    rig.run(35);
    EXPECT_EQ(asked(), c.goesBack ? "-30:-87:1" : "") << c.isLostLater;
  }
}

// Who has lost his link can't ask a locked one for his place.
TEST_F(AutoParty, ALockedPartyStandsOpenWhileSomebodyIsMissingWhomALostLinkHasCostHisPlace) {
  Char::ownChar()->charId = 1;
  const std::pair own{1, "Ninja"}, friendly{7, "Kappa"}, other{8, "Tengu"};
  bool isLocked = false;
  const auto play = [&](std::initializer_list<std::pair<int, std::string>> members) {  // the server answers
    join(members);
    for (auto& member : GameScr::getPartyMembers()) member->isLock = isLocked;
    asked();
    rig.run(7);
    const auto all = asked(), lock = std::string("-30:-76:");
    if (all.find(lock) == std::string::npos) return "";
    isLocked = all.find(lock + "1") != std::string::npos;
    return isLocked ? "locks it" : "opens it";
  };
  EXPECT_STREQ(play({own, friendly, other}), "");
  isLocked = true;
  EXPECT_STREQ(play({own, other}), "opens it") << "lost in the moment in which it was locked";
  EXPECT_STREQ(play({own, other}), "");
  EXPECT_STREQ(play({own}), "") << "one link after the other";
  EXPECT_STREQ(play({}), "");
  EXPECT_STREQ(play({own, friendly}), "") << "one is still to come";
  EXPECT_STREQ(play({own, friendly, other}), "locks it");
  EXPECT_STREQ(play({own, friendly, other}), "");
  isLocked = false;
  EXPECT_STREQ(play({own, friendly, other}), "") << "its player has opened it";
  isLocked = true;
  EXPECT_STREQ(play({own, friendly, other}), "");
  EXPECT_STREQ(play({own, other}), "opens it");
  rig.machine.skip(590000);
  EXPECT_STREQ(play({own, other}), "locks it") << "he has left it, and is elsewhere";
  EXPECT_STREQ(play({own, friendly, other}), "");
  const auto kappa = make<Char>();
  kappa->name = friendly.second;
  GameScr::getCharsInMap().addElement(kappa);
  EXPECT_STREQ(play({own, other}), "") << "he has left it, and stands here";
}

// The server takes its time: he is still in the party when it is looked at next.
TEST_F(AutoParty, WhoIsSentAwayFromALockedPartyIsNotInvitedBack) {
  Char::ownChar()->charId = 1;
  const auto lock = [&] { tell(link, -30, [](myWriter& w) { w.writeByte(-76), w.writeBoolean(true); }); };
  join({{1, "Ninja"}, {7, "Kappa"}, {8, "Tengu"}});
  lock();
  rig.run(1.1);
  AutoPartyPanel::Part("Kappa");
  rig.run(1.1);
  join({{1, "Ninja"}, {8, "Tengu"}});
  lock();
  asked();
  rig.pass(40);
  EXPECT_EQ(asked(), "");
  join({});
  rig.run(1.1);
  join({{1, "Ninja"}, {9, "Oni"}});
  rig.run(1.1);
  lock();
  asked();
  rig.pass(40);
  EXPECT_EQ(asked(), "") << "nor is anybody of the one before into the next";
}

// On a slow line an answer can be lost.
TEST_F(AutoParty, ALeaderAsksUntilHisOwnAccountsTakeHimInAgain) {
  rig.play(1, "Kappa");
  rig.in(1, [&] {
    Char::ownChar()->charId = 4;
    join({{4, "Kappa"}, {3, "Tengu"}});
  });
  wanted().PartyInviteNames = {"Kappa"};
  wanted().PartyInviteEnabled = {true};
  asked();
  rig.run(65);
  EXPECT_EQ(asked(), "23:0:5Kappa 23:0:5Kappa 23:0:5Kappa");
}

// Half a name may be that of somebody else: it invites nobody.
TEST_F(AutoParty, NamesAreTypedInThePartyBox) {
  wanted().PartyInviteNames[1] = "Sasuke";
  Char::ownChar()->charId = 1;
  join({{1, "Ninja"}});
  GameScr::trackerTab = 1;
  GameScr::isTrackerExpanded = true;
  rig.tick(2);
  const auto box = GameScr::trackerBox(200, 100);
  rig.tap(box.x + 7, box.y + 30);
  EXPECT_TRUE(wanted().PartyInviteEnabled[0]);
  rig.tap(box.x + 7, box.y + 30);
  EXPECT_FALSE(wanted().PartyInviteEnabled[0]) << "what is written there switches it on again";
  rig.tap(box.x + 40, box.y + 46);
  EXPECT_EQ(TField::getFocusedField()->text, "Sasuke");
  EXPECT_EQ(TField::getFocusedField()->offsetX, 0) << "it is seen from its first letter";
  rig.key(port::Tab, true);
  rig.tick();
  asked();
  const auto write = [&](const std::string& typed) {  // each letter behind its key, which isn't for the chat
    for (char c : typed) rig.key(std::tolower(c)), rig.type({c});
  };
  write("Ban T");
  rig.run(3);
  for (int tab : {1, 0}) rig.show(tab), rig.run(3);  // how is it spelt?
  EXPECT_EQ(asked(), "");
  write("o");
  rig.key(port::Enter);
  rig.run(1.5);
  EXPECT_EQ(asked(), "-30:-77 79:0:6Ban:32To");
  wanted() = {};
  ClientSettings::load();
  EXPECT_EQ(wanted().PartyInviteNames[0], "Ban To");
}
}  // namespace
