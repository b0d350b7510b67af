// The panels of people, tasks and zones as a player uses them, with the test as the server.
#include "game/people/people.h"

#include "buttons.h"
#include "game/fight/focus.h"
#include "game/people/party_commands.h"
#include "game/people/people_panels.h"
#include "game/people/zone_list.h"
#include "game/tasks/task_panel.h"
#include "net/Message.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "rig.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/Menu.h"
#include "world/Party.h"
#include "world/Task.h"
#include "world/characters/Npc.h"
#include "world/game_tables.h"
#include "world/people.h"

namespace {
// Friends with the state online pass the filter of the friend list. Those with the state asking,
// or with 0, don't.
constexpr int ownId = 1, online = 3, asking = 4;

// Each test opens a panel, works it with keys or taps, and then compares the requests that the
// client has sent with a line of text. The lists are filled either directly or by messages through
// link.
struct People : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();

  People() { Char::ownChar()->charId = ownId; }

  // Returns the requests since the last call, so a call whose result isn't used just forgets what
  // came before.
  std::string requests() { return askedFor(link); }
  void sendParty(const std::vector<std::pair<int, const char*>>& all) {
    // The old list must go first. If it ended with the same name as the new one, the wait below
    // would be over before the message has come. The list to send must not be empty, because the
    // wait looks at its last row.
    GameScr::getPartyMembers().removeAllElements();
    link.send(Cmd::PartyMembers, [=](myWriter& w) {
      w.writeBoolean(false);
      for (auto& [id, name] : all) w.writeInt(id), w.writeByte(0), w.writeUTF(name);
    });
    rig.until([&] {
      const auto last = GameScr::getPartyMembers().elementAt(int(all.size()) - 1);
      return last && last->name == all.back().second;
    });
  }
  void tapTab(int tab, int count) {
    rig.tap(GameScr::panelTabArea(tab, count));
    rig.tick(2);
  }
};

TEST_F(People, OnlyThePlayerOfTheMenuIsExpelled) {
  // The menu is opened for Binh in row 2. While it is open, the list stays the same, or Binh moves
  // to row 1, or he leaves. The request must then name row 2, name row 1 or not be sent at all.
  const std::vector<std::pair<int, const char*>> before{{ownId, "Ninja"}, {2, "An"}, {3, "Binh"}};
  const struct {
    std::vector<std::pair<int, const char*>> meanwhile;
    const char* sent;
  } cases[] = {{before, "ExpelFromParty:2"},
               {{{ownId, "Ninja"}, {3, "Binh"}, {2, "An"}}, "ExpelFromParty:1"},
               {{{ownId, "Ninja"}, {2, "An"}}, ""}};
  for (auto& c : cases) {
    GameScr::openPartyPanel();
    sendParty(before);
    rig.keys({'s', 's', port::Enter});
    ASSERT_TRUE(GameCanvas::getMenu()->isShowing);
    requests();
    sendParty(c.meanwhile);
    // Enter takes the menu's first entry, which asks a question. F1 below answers it with yes.
    rig.keys({port::Enter});
    EXPECT_EQ(requests(), "") << "a member may only be expelled after a question";
    rig.run(0.6);
    rig.keys({port::F1});
    EXPECT_EQ(requests(), c.sent);
  }
}

// The request to expel a member names a row of the list, and each expulsion moves the rows up. A second request
// before the new list has come would expel the wrong member.
TEST_F(People, SecondMemberIsExpelledOnlyAfterTheNewList) {
  sendParty({{ownId, "Ninja"}, {2, "An"}, {3, "Binh"}, {4, "Chi"}});
  // Goes the whole way of an expulsion: the member's menu, its first entry, then the left button
  // of the question.
  const auto expel = [&](const char* name) {
    GameScr::openMemberMenu(std::string(name));
    press(mResources::partyMemberMenu[0]);
    GameCanvas::getCurrentDialog()->left->performAction();
    return requests();
  };
  requests();
  EXPECT_EQ(expel("An"), "ExpelFromParty:1");
  // Binh is still in row 2 of the client's list, but in row 1 for a server that has removed An.
  // Neither row may be sent until the new list shows which one is right.
  EXPECT_EQ(expel("Binh"), "");
  sendParty({{ownId, "Ninja"}, {3, "Binh"}, {4, "Chi"}});
  EXPECT_EQ(expel("Binh"), "ExpelFromParty:1");
}

TEST_F(People, TheOnlineFilterLeavesOnlyRowsThatCanBeChosen) {
  auto& friends = GameScr::getFriends();
  GameScr::openFriendPanel();
  friends.addElement(make<Friend>("Moi", asking));
  // The odd numbers are online, which makes 10 of 20. Moi, who is still asking, must be filtered
  // out too.
  for (int i = 0; i < 20; i++) friends.addElement(make<Friend>(text("Ban", i), i % 2 ? online : 0));
  rig.keys({port::F1, port::Right, port::Enter});
  EXPECT_EQ(panel::rows().count(), 10);
  rig.keys({'w', port::Enter, port::Right, port::Right});  // 'w' moves up from the first row to the last one
  requests();
  rig.keys({port::Enter});
  // A name is sent as its length in two bytes and then its letters, hence 0:5 before Ban19.
  EXPECT_EQ(requests(), "InviteToParty:0:5Ban19");
}

TEST_F(People, SelectionFollowsAPlayerWhoseRowMoves) {
  auto& players = GameScr::getCharsInMap();
  for (int i = 0; i < 5; i++) {
    auto c = make<Char>();
    c->charId = 10 + i;
    c->name = text("Nguoi", i);
    c->hp = c->maxHp = 1;
    players.addElement(c);
  }
  GameScr::openCharsInMapPanel();
  // Selects row 2, which is Nguoi2. When row 0 is removed, the same player is in row 1, and the
  // selection must move there.
  rig.keys({'s', 's'});
  players.removeElementAt(0);
  rig.run(0.2);
  EXPECT_EQ(panel::rows().selected(), 1);
  players.removeElementAt(1);  // the selected player leaves, so the next one is selected
  rig.run(0.2);
  EXPECT_EQ(GameScr::instance()->left->param.get<std::string>(), "Nguoi3");
  const auto copy = make<Char>();
  // The clone comes first in the list, so a search by name alone would find it instead of player
  // 13.
  copy->charId = 1000013, copy->name = "Nguoi3", copy->isClone = true;
  players.insertElementAt(copy, 0);
  GameScr::instance()->left->performAction();
  EXPECT_EQ(GameScr::getRememberedCharId(), 13)
      << "the menu must be about the player, not about the clone with the same name";
  GameScr::openCharsInMapPanel();
  // With nobody left to select, the left command must disappear, as it would have no player to act
  // on.
  players.removeAllElements();
  rig.run(0.2);
  EXPECT_FALSE(GameScr::instance()->left);
}

TEST_F(People, ThePlayerInFocusIsInViewWhenTheListOpens) {
  for (int i = 0; i < 30; i++) {
    auto c = make<Char>();
    c->charId = 10 + i;
    c->name = text("Nguoi", i);
    c->hp = c->maxHp = 1;
    GameScr::getCharsInMap().addElement(c);
  }
  // The ids start at 10, so id 35 is in row 25. The list must scroll until this row is visible,
  // and a tap on the first visible row then selects row 23.
  GameScr::setRememberedCharId(35);
  GameScr::openCharsInMapPanel();
  rig.run(1);
  EXPECT_EQ(panel::rows().selected(), 25);
  rig.tap(GameScr::getPopupX() + 60, GameScr::getPopupY() + 50);  // the first visible row
  rig.tick(2);
  EXPECT_EQ(panel::rows().selected(), 23);
}

TEST_F(People, PartyRulesDecideWhoCanJoin) {
  auto& s = ClientSettings::getPreferences();
  // This player is on the map, so his level 40 and his clan come from there and not from his
  // request. A limit of 39 refuses him although the request says level 0.
  auto near = make<Char>();
  near->name = "Gan";
  near->level = 40;
  near->clanName = "Rong";
  GameScr::getCharsInMap().addElement(near);
  Char::ownChar()->clanName = "Rong";
  // A wanted class of -1 admits all classes. A request with level 0 from somebody who isn't on the
  // map passes the limits 21 to 30, because his level isn't known. With the clan rule, a missing
  // clan is refused just like another one.
  const struct {
    const char* name;
    int classId, level;
    const char* clan;
    int wantedClass, lowest, highest;
    bool sameClan, isAccepted;
  } cases[] = {
      {"Xa", 1, 20, "", -1, 1, 200, false, true},   {"Xa", 1, 20, "", 2, 1, 200, false, false},
      {"Xa", 255, 20, "", 2, 1, 200, false, false}, {"Xa", 1, 20, "", -1, 21, 200, false, false},
      {"Xa", 1, 0, "", -1, 21, 30, false, true},    {"Gan", 1, 0, "", -1, 1, 39, false, false},
      {"Xa", 1, 20, "", -1, 1, 200, true, false},   {"Gan", 1, 20, "", -1, 1, 200, true, true},
      {"Xa", 1, 20, "Ho", -1, 1, 200, true, false}, {"Xa", 1, 20, "Rong", -1, 1, 200, true, true},
  };
  s.isAutoAcceptPartyRequest = true;
  for (auto& c : cases) {
    s.autoAcceptPartyClass = c.wantedClass;
    s.autoAcceptPartyMinLevel = c.lowest;
    s.autoAcceptPartyMaxLevel = c.highest;
    s.autoAcceptPartySameClan = c.sameClan;
    auto request = make<Party>(c.classId, c.level, c.name, 0);
    request->clanName = c.clan;
    // Empties the list and the requests, so that each case sees only its own result. An accepted
    // player leaves no row and causes an answer; a refused one stays in the list and causes none.
    GameScr::getPartyRequests().removeAllElements();
    requests();
    GameScr::addPartyRequest(request);
    EXPECT_EQ(GameScr::getPartyRequests().isEmpty(), c.isAccepted) << &c - cases;
    EXPECT_EQ(!requests().empty(), c.isAccepted) << &c - cases;
  }
}

TEST_F(People, SwitchingOnTheRulesAcceptsWaitingPlayers) {
  for (auto* name : {"An", "Binh", "Chi"}) GameScr::addPartyRequest(make<Party>(1, 10, name, 0));
  GameScr::openPartyPanel();
  tapTab(1, 2);
  requests();
  // The tap at the lower edge of the panel switches the rules on. They must also apply to the
  // three players who asked before that, and the answers go out in the reverse order of their
  // arrival.
  rig.tap(GameScr::getPopupX() + 40, GameScr::getPopupY() + GameScr::getPopupHeight() - 10);
  EXPECT_TRUE(GameScr::getPartyRequests().isEmpty());
  EXPECT_EQ(requests(), "AnswerForParty:0:3Chi:1 AnswerForParty:0:4Binh:1 AnswerForParty:0:2An:1");
}

TEST_F(People, EscapeFromAMenuDoesNotCountAsALongPress) {
  MyVector<Command> menu;
  menu.addElement(make<Command>("Chào"));
  GameCanvas::getMenu()->startAt(menu);
  rig.keys({port::Escape});
  ASSERT_FALSE(GameCanvas::getMenu()->isShowing);
  // Long enough for a key that still counted as held to become a long press.
  rig.run(1.5);
  EXPECT_FALSE(GameScr::getIsCharsInMapPanel());  // a long press on the soft key would open this panel
}

TEST_F(People, BackgroundAccountGetsNoTaps) {
  rig.play(1, "Hai");
  // Both accounts have an open list with three rows, so a tap or key that reached the wrong
  // account would change its selection or open its menu.
  rig.in(1, [] {
    GameScr::openFriendPanel();
    for (auto* name : {"An", "Binh", "Chi"}) GameScr::getFriends().addElement(make<Friend>(name, 0));
  });
  GameScr::openEnemyPanel();
  for (auto* name : {"Dao", "Em", "Gia"}) GameScr::getEnemies().addElement(make<Friend>(name, 0));
  rig.run(0.2);
  // The rows begin 38 pixels below the top of the panel and are 28 high. Two rows and half of the
  // next one lead to the middle of row 2.
  rig.tap(GameScr::getPopupX() + 60, GameScr::getPopupY() + 38 + 2 * 28 + 14);
  rig.keys({port::Enter});
  EXPECT_EQ(panel::rows().selected(), 2);
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing);
  rig.in(1, [] {
    EXPECT_LE(panel::rows().selected(), 0);
    EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
    EXPECT_TRUE(GameScr::getIsFriendPanel());
  });
}

TEST_F(People, TaskPanelShowsFinishedCurrentAndAvailableTasks) {
  const auto own = Char::ownChar();
  // Turns the panel's lines into text. The font tells the state of a step: style11 is the current
  // one, style10 a finished one, and other fonts mean that it comes later. Empty lines and lines
  // at x = 0 are left out.
  const auto shownSteps = [] {
    std::string all;
    for (auto& line : GameScr::mainTaskLines(400)) {
      const bool isNow = line.font == mFont::style11, isOver = line.font == mFont::style10;
      if (!line.text.empty() && line.x > 0) all += text(line.text, isNow ? " now" : isOver ? "" : " later", "; ");
    }
    return all;
  };
  const struct {
    int step, count;
    const char* shown;
  } cases[] = {
      {0, -1, "- A now; - B 0/10 later; - C later; "},
      {1, 4, "- A; - B 4/10 now; - C later; "},
      {1, 10, "- A; - B 10/10 now; - C later; "},
      {2, 3, "- A; - B 3/5 now; - C later; "},
      {2, 5, "- A; - B 5/5; - C now; "},
      {3, 0, "- A; - B 5/5; - C now; "},
  };
  for (auto& c : cases) {
    // The step without a name continues B with a count of its own, so step 2 shows B again, now
    // out of 5. When that count is full, or step 3 begins, B is finished and C is the current
    // step.
    own->task =
        make<Task>(0, c.step, "", "", Array<std::string>{"A", "B", "", "C"}, Array<int>{-1, 10, 5, -1}, c.count);
    EXPECT_EQ(shownSteps(), c.shown) << &c - cases;
  }

  own->task = nullptr;
  GameScr::taskMaps = {{0}, {-1}};
  GameScr::taskNpcs = {{0}, {-1}};
  TileMap::mapNames = {"Làng"};
  Npc::npcTemplates = {make<NpcTemplate>()};
  Npc::npcTemplates[0]->name = "Thầy";
  const char* const hints[] = {
      "Hãy đi tìm Thầy ở Làng để nhận nhiệm vụ.; ", "",
      "Bạn đã hoàn thành hết nhiệm vụ phiên bản này, vui lòng chờ cho đến khi ra phiên bản tiếp theo.; "};
  // Task 0 has a map and an NPC, so the hint names both. Task 1 has -1 in both tables and gets no
  // hint. Task 2 is past their end, which means that there are no more tasks.
  for (own->taskId = 0; own->taskId < 3; own->taskId++) {
    std::string all;
    for (auto& line : GameScr::mainTaskLines(2000)) all += line.text + "; ";
    EXPECT_EQ(all, hints[own->taskId]);
  }
}

TEST_F(People, OnlyAnotherZoneIsRequested) {
  link.send(Cmd::ZoneList, [](myWriter& w) {
    w.writeByte(8);
    for (int i = 0; i < 8; i++) w.writeByte(i), w.writeByte(0);
  });
  rig.until([] { return GameScr::getIsZonePanel(); });
  rig.run(0.2);
  requests();
  // The selection starts at the zone where the player is already, so no request may go out.
  rig.keys({port::Enter});
  EXPECT_EQ(requests(), "");
  // A row has six zones, so one row down and one to the right leads from zone 0 to zone 7.
  rig.keys({'s', 'd', port::Enter});  // one row down, one to the right
  EXPECT_EQ(requests(), "ChangeZone:7:-1");
}
}  // namespace
