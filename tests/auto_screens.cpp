// Settings of automatic play that are typed or chosen from lists, and the automatic party.
#include <cctype>

#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "auto/modes/Hunt.h"
#include "auto/screens/TrainMapDialog.h"
#include "auto/steps/AutoParty.h"
#include "login/SelectServerScr.h"
#include "platform/connected_server.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/tracker.h"
#include "server_role.h"
#include "settings_panel.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/Party.h"
#include "world/people.h"

namespace {
using P = Preferences;

// Works the settings by taps, keys and typed text, then checks the stored preferences, the running
// hunt and the requests sent to the server. AutoScreens adds steps for menus and lists of names to
// the settings fixture. PartyBoxes builds on it and plays the server's part: it fills the list of
// party members by hand, sends invitations and reads what the client asks for. Reading the
// requests also empties their record, so a test first reads once to drop older ones. Automatic
// party requests come as time passes, so these tests let the rig run before they look.
struct AutoScreens : SettingsPanel {
  // Runs the command of the entry directly instead of tapping it, so the menu has to be hidden by
  // hand. A failed assertion leaves only this method; the calling test goes on.
  void choose(int index) {
    const auto menu = GameCanvas::getMenu();
    ASSERT_TRUE(menu->isShowing);
    menu->commands.elementAt(index)->performAction();
    menu->isShowing = false;
    rig.tick();
  }
  void add(const Ref<Command>& key, const std::string& name) {
    key->performAction();
    answer(name);
  }
  // Puts a semicolon after each name, so order and number can be compared at once: "An" and "Binh"
  // give "An;Binh;", an empty list gives an empty text.
  static std::string list(const MyVector<std::string>& names) {
    std::string all;
    for (auto& name : names) all += name + ";";
    return all;
  }
};

TEST_F(AutoScreens, AnImpossibleNumberChangesNothingAndCanBeTypedAgain) {
  struct Case {
    Settings::Tab tab;
    const char* title;
    // A pointer to a member lets one loop check different settings.
    int P::*field;
    std::vector<std::string> refused;
    std::string accepted;
  };
  // Refused numbers lie outside the range, often by one: 73 after 72, 2001 after 2000, 128 after
  // 127. Others are no numbers, like "12x", or don't fit into 32 bits, like 99999999999. The
  // accepted " 5 " shows that blanks around a number do no harm.
  const Case cases[] = {
      {Settings::Battle, "Treo tự động", &P::AutoOfflineHours, {"0", "73", ""}, "72"},
      {Settings::Battle, "Khu vực:", &P::TrainZoneId, {"30", "-1"}, "0"},
      {Settings::Battle, "Khoảng cách né X", &P::AvoidDistanceX, {"2001", "12x"}, "2000"},
      {Settings::Advanced, "Hiếu chiến:", &P::HlctPkThreshold, {"128", "-1"}, "127"},
      {Settings::Advanced, "Auto mua Cổ Lệnh", &P::SoLuongCoLenh, {"0", "1000", "99999999999"}, " 5 "}};
  for (auto& c : cases) {
    open(c.tab);
    tap(c.title, true);
    const int before = preferences().*c.field;
    // The title is tapped only once, before this loop. Each further text is typed into the same
    // question, which must therefore survive a refusal.
    for (auto& typed : c.refused) {
      answer(typed);
      EXPECT_EQ(preferences().*c.field, before) << typed;
      GameCanvas::endDialog();  // closes the notice that refuses the value
    }
    answer(c.accepted);
    EXPECT_EQ(preferences().*c.field, *number(trim(c.accepted)));
    EXPECT_FALSE(GameCanvas::getCurrentDialog());
  }
}

// The menu of targets and the menu of PK modes both switch fights with players on or off. The PK mode "peace" is also
// sent to the server at once.
TEST_F(AutoScreens, WhomToFightIsChosenFromMenus) {
  constexpr auto targets = "Tàn sát", people = "Kiểu đánh người";
  const std::string peace = "PkMode:0";
  struct Case {
    const char* title;
    int choice;
    bool isOn;
    int targets;
    bool tellsPeace;
  };
  // The cases share their preferences, so their order counts. The first three set the targets to
  // 2, 0 and 1; the last one switches fights off but still expects the 1 of the third.
  for (auto& c : {Case{people, 2, true, 2, false}, Case{targets, 1, false, 0, false}, Case{targets, 2, true, 1, false},
                  Case{people, 0, false, 1, true}}) {
    open(Settings::Advanced);
    tap(c.title, true);
    // Drops earlier requests, so that the check for the peace mode sees only what this choice has
    // sent.
    askedFor(link);
    choose(c.choice);
    EXPECT_EQ(preferences().AutoPkDanhSach, c.isOn) << c.title << ", " << c.choice;
    EXPECT_EQ(preferences().PkTargetMode, c.targets) << c.title << ", " << c.choice;
    EXPECT_EQ(askedFor(link).find(peace) != std::string::npos, c.tellsPeace) << c.title << ", " << c.choice;
  }
}

TEST_F(AutoScreens, RunningHuntUsesAChangedZoneSetting) {
  Handle::StartTanSat(-1, -1);
  // The same hunt is kept to the end, so the checks fail if a changed setting only reaches a hunt
  // that is started later.
  const auto hunt = Handle::GetRunning<Hunt>();
  EXPECT_EQ(hunt->zoneId, -1);
  open(Settings::Battle);
  tap("Khu vực:", true);
  answer("5");
  EXPECT_EQ(hunt->zoneId, 5);
  // Switching this on takes the zone back to -1, although 5 was typed before.
  tap("Tàn sát map trống");
  EXPECT_EQ(hunt->zoneId, -1);
}

TEST_F(AutoScreens, ChoosingATrainingMapSwitchesNothing) {
  open(Settings::Battle);
  // A tap without the second argument switches the setting, a tap with true opens the dialog. The
  // second round switches it on first, so both states must outlast the dialog.
  for (const bool isOn : {false, true}) {
    if (isOn) tap("Map train");
    tap("Map train", true);
    ASSERT_TRUE(as<TrainMapDialog>(GameCanvas::getCurrentDialog()));
    GameCanvas::getCurrentDialog()->center->performAction();
    EXPECT_EQ(preferences().TrainMapEnabled, isOn);
  }
}

TEST_F(AutoScreens, TheTrainingMapIsTypedOrTapped) {
  struct Case {
    const char* typed;
    int map;
    bool staysOpen;
  };
  // The order counts: 187 is accepted and closes the dialog. 180 is not accepted, so the map is
  // still the 187 of the first case and the dialog stays open.
  for (auto& c : {Case{"187", 187, false}, Case{"180", 187, true}}) {
    TrainMapDialog::Open();
    rig.tick();
    rig.type(c.typed);
    rig.run(0.5);
    EXPECT_TRUE(GameCanvas::getCurrentDialog())
        << "the dialog must stay open for a moment, because more digits may follow";
    rig.run(0.8);
    EXPECT_EQ(preferences().TrainMapId, c.map) << c.typed;
    EXPECT_EQ(bool(GameCanvas::getCurrentDialog()), c.staysOpen) << c.typed;
  }
  // Repeats the layout of the dialog, which is 320 high and centred above the command bar. If that
  // layout changes, this sum must change too.
  const int firstRow = (GameCanvas::height - 320 - mScreen::commandBarHeight) / 2 + 68 + 10;
  // The refused 180 has left its dialog open.
  GameCanvas::endDialog();
  // Starts from a map other than the expected 1, so that the tap has to change it.
  preferences().TrainMapId = 3;
  TrainMapDialog::Open();
  rig.tick();
  rig.tap(GameCanvas::halfWidth, firstRow + 24);
  EXPECT_EQ(preferences().TrainMapId, 1);
}

TEST_F(AutoScreens, EnterAfterATypedMapDoesNotSwitchTheSetting) {
  open(Settings::Battle);
  tap("Map train");
  tap("Map train", true);
  rig.type("5");
  // Long enough for the dialog to accept the 5 and close by itself. The Enter below then reaches
  // the settings, where it must not switch "Map train" off again.
  rig.run(1.3);
  EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "the typed map must have been accepted, which closes the dialog";
  rig.key(port::Enter);
  EXPECT_TRUE(preferences().TrainMapEnabled);
}

// A name keeps its capital letters and loses the blanks around it. No name is added twice.
TEST_F(AutoScreens, PlayersAreListedByName) {
  open(Settings::Advanced);
  tap("Danh sách PK / Không PK", true);
  const auto screen = GameCanvas::getCurrentScreen();
  ASSERT_NE(screen, GameScr::instance());
  // Three of the six are not added: the second differs from the first only in its capitals, the
  // third is blank, and "Bông" is already there, written with a separate accent.
  for (auto* name : {"  Ninja Số BA ", "ninja số ba", " ", "Bo\u0302ng", "Bông", "A|n"}) add(screen->left, name);
  EXPECT_EQ(list(preferences().pkNames), "Ninja Số BA;Bông;A|n;");
  for (int i = 0; i < 15; i++) add(screen->center, text("Ban ", i));
  // The rows are 22 high, so the tap at 2 * 22 + 10 hits the third one, "Ban 2". Once it is
  // removed, "Ban 3" stands at index 2.
  const int left = GameCanvas::halfWidth + 40, top = (GameCanvas::height - 300 - mScreen::commandBarHeight) / 2 + 35;
  rig.tap(left, top + 2 * 22 + 10);
  EXPECT_EQ(preferences().noPkNames.size(), 15) << "a name may only be removed after a question";
  rig.key(port::Enter);
  EXPECT_EQ(preferences().noPkNames.size(), 14);
  EXPECT_EQ(preferences().noPkNames.elementAt(2), "Ban 3");
  screen->right->performAction();
  EXPECT_EQ(GameCanvas::getCurrentScreen(), GameScr::instance());

  RMS::saveString("ClientSettingsV1", "");  // older versions don't have this record; they save the lists separately
  // Cleared first, so that the names can only come from the saved lists. There "A|n" loses its bar
  // and comes back as "An".
  preferences() = {};
  ClientSettings::load();
  EXPECT_EQ(list(preferences().pkNames), "Ninja Số BA;Bông;An;");
  EXPECT_EQ(preferences().noPkNames.size(), 14);
}

TEST_F(AutoScreens, ItemsAreListedByTickOrNumber) {
  // A reference, so each later check sees the current list without asking for it again.
  const auto& ids = AutoLoot::GetIdList(AutoLoot::Sell);
  open(Settings::Loot);
  tap(AutoLoot::OptionLabels[AutoLoot::Sell], true);
  // Repeats the layout of the window: at most 440 wide and high, with its buttons 35 above the
  // lower edge.
  const int width = std::min(440, GameCanvas::width - 8), x = GameCanvas::halfWidth;
  const int room = GameCanvas::height - mScreen::commandBarHeight - 4, height = std::min(440, room - 12);
  const int top = (room - height) / 2, buttons = top + height - 35;
  rig.tap(x, top + 30 + 26 + 10);
  EXPECT_EQ(ids, std::vector{450});
  rig.tap(x + width / 2 - 20, buttons);  // shows the next page; its first item depends on the height of the window
  rig.tap(x, top + 40);
  // The page holds (height - 76) / 26 rows, and the numbers start at 449. After the first nine
  // items they jump by 198. A height of 440 gives 14 rows, so the next page starts with 449 + 14 +
  // 198 = 661; a height of 300 gives 8 rows and 457.
  EXPECT_EQ(ids, (std::vector{450, 449 + (height - 76) / 26 + (height - 76 >= 9 * 26 ? 198 : 0)}));
  rig.tap(x, buttons);
  // One bad part refuses the whole text: "1, x" must not add the 1 either.
  for (auto* typed : {"40000", "-1", "1, x"}) {
    answer(typed);
    EXPECT_EQ(ids.size(), 2u) << typed;
    GameCanvas::endDialog();
    rig.tap(x, buttons);
  }
  answer("1234");
  EXPECT_EQ(ids.back(), 1234);
  rig.run(0.3);          // the next tap must not count as a double click
  rig.tap(x, top + 40);  // the chosen items now stand first; this tap removes one of them
  EXPECT_EQ(ids.size(), 2u);
  rig.key(port::Down), rig.key(port::Enter);  // removes the next one by keyboard
  EXPECT_EQ(ids.size(), 1u);
  rig.tap(2, 2);
  tap(AutoLoot::OptionLabels[AutoLoot::Yen]);
  EXPECT_TRUE(AutoLoot::IsOn(AutoLoot::Yen))
      << "the tap beside the list must have closed it, so that the setting below can be switched on";
}

// ---- The party
struct PartyBoxes : AutoScreens {
  // Joins the requests with blanks, so that a test can compare their number and order in one text.
  // Steps are left out because the character may walk at any time.
  std::string asked() {  // the requests since the last call, without the character's steps
    std::string all;
    for (auto& request : split(askedFor(link), " "))
      if (!request.starts_with("Step:")) all += (all.empty() ? "" : " ") + request;
    return all;
  }
  // Replaces the whole party, as if the server had sent a new list. An empty list means that the
  // player is in no party.
  static void join(std::initializer_list<std::pair<int, std::string>> members) {
    GameScr::getPartyMembers().removeAllElements();
    for (auto& [id, name] : members) GameScr::getPartyMembers().addElement(make<Party>(id, 1, name, false));
  }
  // Reads once before the invitation, so that the result holds only the client's reaction to it.
  std::string requestsAfterInvitation(int from, const std::string& name) {
    asked();
    tell(link, Cmd::InviteToParty, [&](myWriter& w) { w.writeInt(from), w.writeUTF(name); });
    return asked();
  }
  // Sets all three preferences that a member needs to follow its leader.
  static void follow(const char* leader) {
    preferences().PartyPanelRole = AutoParty::Member;
    preferences().PartyLeaderName = leader;
    preferences().PartyRequestEnabled = true;
  }
};

TEST_F(PartyBoxes, AMemberFollowsOnlyItsLeader) {
  follow("An");
  preferences().PartyRequestEnabled = false;
  EXPECT_EQ(requestsAfterInvitation(7, "An"), "")
      << "an invitation must not be accepted while automatic parties are switched off";
  GameCanvas::endDialog();
  preferences().PartyRequestEnabled = true;
  EXPECT_EQ(requestsAfterInvitation(8, "Kappa"), "");
  EXPECT_TRUE(GameCanvas::getCurrentDialog())
      << "an invitation from somebody who is not the leader must be shown to the player";
  GameCanvas::endDialog();
  // The name matches although a tag stands before it. The reply ends with the id of the sender:
  // 0:0:0:7 is the number 7 in four bytes.
  EXPECT_EQ(requestsAfterInvitation(7, "[VIP]An"), "AcceptParty:0:0:0:7");
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  rig.run(30);
  // A text is sent as two bytes of length and its letters, so "An" appears as 0:2An. Exactly one
  // request may come in this time, and another in the short run below.
  EXPECT_EQ(asked(), "AskForParty:0:2An");
  rig.run(2);
  EXPECT_EQ(asked(), "AskForParty:0:2An");
}

TEST_F(PartyBoxes, ALeaderInvitesInTurnAndLetsThemIn) {
  Char::ownChar()->charId = 1;
  // Only the first two may be invited: "Ninja" is the player's own character, two names are empty,
  // and "Chi" is not ticked.
  preferences().PartyInviteNames = {"An", "Binh", "Ninja", "", "", "Chi"};
  preferences().PartyInviteEnabled = {true, true, true, true, true, false};
  asked();
  rig.run(0.1);
  EXPECT_EQ(asked(), "CreateParty");
  // Stands for the server's reply. Until then the leader asks only for a party and invites nobody.
  join({{1, "Ninja"}});
  for (int i = 0; i < 2; i++) {
    rig.run(20);
    EXPECT_EQ(asked(), "InviteToParty:0:2An InviteToParty:0:4Binh");
    // Completes the round. An invitation sent too early, in this part, would show up in the next
    // check.
    rig.run(11);
  }
  asked();
  // "Chi" is not ticked and gets no answer, so the only one is for "An".
  for (auto* name : {"Chi", "An"}) tell(link, Cmd::AskForParty, [&](myWriter& w) { w.writeUTF(name); });
  EXPECT_EQ(asked(), "AnswerForParty:0:2An:1");
}

TEST_F(PartyBoxes, OneTickedNameIsEnoughForAccountsOfOneWindow) {
  rig.play(1, "Kappa");
  // Only the other account has ticked a name, and it is written without the capital letter. That
  // must be enough for this account to ask and to accept, in both roles.
  rig.in(1, [] { preferences().PartyInviteNames[0] = "ninja", preferences().PartyInviteEnabled[0] = true; });
  Char::ownChar()->name = "Ninja";
  for (int role : {AutoParty::Leader, AutoParty::Member}) {
    preferences().PartyPanelRole = role;
    asked();
    rig.run(30);
    EXPECT_EQ(asked(), "AskForParty:0:5Kappa");
    EXPECT_EQ(requestsAfterInvitation(7, "Kappa"), "AcceptParty:0:0:0:7");
  }
}

// After a reconnect, the leader makes a new party. The members leave the old one, so that they can join the new one.
TEST_F(PartyBoxes, MembersLeaveTheOldPartyWhenTheLeaderHasANewOne) {
  rig.play(1, "Kappa");
  follow("Kappa");
  const std::pair own{1, "Ninja"}, other{2, "Momochi"}, leader{4, "[VIP]Kappa"};
  using Members = std::initializer_list<std::pair<int, std::string>>;
  struct Case {
    const char* what;
    bool isBack;
    Members party;
    const char* asked;
  };
  // The cases follow each other as one story. Only after the leader's party in the third case does
  // a party without the leader count as an old one, and it is left only once the leader is back.
  for (auto& c : {Case{"a party with a friend that the player has made", true, {other, own}, ""},
                  {"a party of one that the player has made", true, {own}, ""},
                  {"the leader's party", true, {leader, own, other}, ""},
                  {"the leader has lost the connection", false, {own, other}, ""},
                  {"the leader is back, without a party", true, {own, other}, "LeaveParty"},
                  {"the member has left the old party", true, {}, "AskForParty:0:5Kappa"}}) {
    // Sets the state of the leader's account directly, without really cutting its connection.
    rig.in(1, [&] { ClientManager::currentContext().isLoggedIn = c.isBack; });
    join(c.party);
    asked();
    rig.run(1.1);
    EXPECT_EQ(asked(), c.asked) << c.what;
  }
}

// A leader from another window counts as being back once its character is on the same map.
TEST_F(PartyBoxes, MemberLeavesItsPartyWhenItsOldLeaderIsOnTheSameMap) {
  follow("Kappa");
  // The member must first have been in its leader's party; the run lets the client notice this
  // before the party changes.
  join({{7, "Kappa"}, {1, "Ninja"}});
  rig.run(1.1);
  join({{1, "Ninja"}, {8, "Tengu"}});
  asked();
  // The leader is missing from the party but not yet seen on the map, so the member has to stay.
  rig.run(5);
  EXPECT_EQ(asked(), "");
  const auto kappa = make<Char>();
  kappa->name = "[VIP]Kappa";
  GameScr::getCharsInMap().addElement(kappa);
  rig.run(1.1);
  EXPECT_EQ(asked(), "LeaveParty");
}

// No invitation is sent while a name is being typed, because half a name may be that of another player.
TEST_F(PartyBoxes, NamesAreTypedInThePartyBox) {
  preferences().PartyInviteNames[1] = "Sasuke";
  Char::ownChar()->charId = 1;
  join({{1, "Ninja"}});
  GameScr::trackerTab = 1;
  GameScr::isTrackerExpanded = true;
  rig.tick(2);
  const auto box = GameScr::trackerBox(200, 100);
  rig.tap(box.x + 7, box.y + 30);
  EXPECT_TRUE(preferences().PartyInviteEnabled[0]);
  // The names are 16 apart: this tap hits the tick of the first row, the one at box.y + 46 the
  // second name.
  rig.tap(box.x + 7, box.y + 30);
  EXPECT_FALSE(preferences().PartyInviteEnabled[0]) << "the second tap must switch the invitation off";
  rig.tap(box.x + 40, box.y + 46);
  EXPECT_EQ(TField::getFocusedField()->text, "Sasuke");
  EXPECT_EQ(TField::getFocusedField()->offsetX, 0) << "the field must show the name from its first letter";
  // Goes back from the second name to the first, so the letters below end up in
  // PartyInviteNames[0].
  rig.key(port::Tab, true);
  rig.tick();
  asked();
  // Types as a keyboard does: a key event and a text event for each letter. The key events must not open the chat line.
  const auto write = [&](const std::string& typed) {
    // Sends one byte at a time, so it is only fit for plain letters without accents.
    for (char c : typed) rig.key(std::tolower(c)), rig.type({c});
  };
  write("Ban T");
  rig.run(3);
  // Changing the account must not count as the end of typing, or "Ban T" would be invited.
  for (int tab : {1, 0}) rig.show(tab), rig.run(3);  // the player looks at another account in between
  EXPECT_EQ(asked(), "");
  write("o");
  rig.key(port::Enter);
  rig.run(1.5);
  // The name has six letters with its blank, which is shown as 32. The first tick was switched off
  // above, so typing a name must have switched it on.
  EXPECT_EQ(asked(), "InviteToParty:0:6Ban:32To");
  // Cleared and loaded again, to show that the typed name was saved and not just kept in memory.
  preferences() = {};
  ClientSettings::load();
  EXPECT_EQ(preferences().PartyInviteNames[0], "Ban To");
}
}  // namespace
