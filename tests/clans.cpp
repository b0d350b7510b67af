// The player's clan and the list of clans as a player uses them, with the test as the server.
#include "buttons.h"
#include "game/clan/ClanList.h"
#include "game/clan/clan_panel.h"
#include "game/people/people.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "platform/mResources.h"
#include "rig.h"
#include "server_role.h"
#include "social/Clan.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "ui/area.h"
#include "world/Party.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/people.h"

namespace {
// Plays both sides of the clan panels: the test presses keys and buttons as the player, and sends
// the lists and replies as the server. send() lets the client handle a message before the test
// goes on, and askedFor(link) returns the client's requests as text and empties the record, so a
// bare call drops older ones. Several tests put a new list between a question and its answer,
// because the client must act on the name or item of the question and not on the row. The numbers
// of the roles are those used in the messages and in clanRole.
enum Role { Plain = 0, Elder = 2, Deputy = 3, Leader = 4 };

struct Clans : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();

  // The player's id is 1, which the expulsion test uses to tell a message about the player from
  // one about somebody else. The two templates are the items of the clan's storage.
  Clans() {
    Char::ownChar()->charId = 1;
    for (int id : {300, 301}) ItemTemplates::addTemplate(make<ItemTemplate>(id, 16, 2, "Bình", "", 1, 0, -1, true));
  }

  // Name and role are set directly, but the clan object appears only while the client handles
  // messages. The function returns once it is there.
  void join(int role) {
    Char::ownChar()->clanName = "Lá";
    Char::ownChar()->clanRole = role;
    send(Cmd::ClanLog, [](myWriter& w) { w.writeUTF(""); });
    rig.until([] { return bool(Char::getClan()); });
  }
  void send(Cmd command, const Peer::WriteBody& fill) {
    tell(link, command, fill);
    rig.tick(3);
  }
  struct Person {
    const char* name;
    int role;
  };
  // The message holds two lists in a row: first the record of each member, then one number for
  // each in the same order. A single loop over both would mix them up.
  void sendMembers(const std::vector<Person>& all) {
    send(Cmd::ClanMembers, [=](myWriter& w) {
      w.writeShort(std::int64_t(all.size()));
      for (auto& p : all)
        w.writeByte(1), w.writeByte(5), w.writeByte(p.role), w.writeUTF(p.name), w.writeInt(0), w.writeBoolean(true);
      for (auto& p : all) w.writeInt(p.role);
    });
  }
  // Items and beasts share one message. The default writes a zero, which means that no beasts
  // follow.
  void sendStorage(
      const std::vector<int>& items, const Peer::WriteBody& beasts = [](auto& w) { w.writeByte(0); }) {
    send(Cmd::ClanGoods, [=](myWriter& w) {
      w.writeByte(std::int64_t(items.size()));
      for (int id : items) w.writeShort(3), w.writeShort(id);
      beasts(w);
    });
  }
  // The key is null when no command is offered, so this is checked before the caption is read.
  static bool isOffered(const Ref<Command>& key, const char* caption) { return key && key->caption == caption; }
};

TEST_F(Clans, AnswerIsAboutTheMemberOfTheQuestion) {
  const std::vector<Person> before{{"Ninja", Leader}, {"An", Plain}, {"Binh", Plain}},
      moved{{"Ninja", Leader}, {"An", Plain}, {"Binh", Elder}}, gone{{"Ninja", Leader}, {"Binh", Plain}};
  // F1 opens the menu and Enter takes its first entry. Two steps to the right lead to the third
  // entry, which expels the member.
  const std::initializer_list<int> appoint{port::F1, port::Enter},
      expel{port::F1, port::Right, port::Right, port::Enter};
  // Each case asks about the second member, then sends the list called meanwhile, then agrees. If
  // that member is still there, the request must carry the name; if not, another one is now in the
  // row and nothing may be sent. A text in a request shows the two bytes of its length first, so
  // 0:2An is An, and the 3 behind it is Deputy.
  const struct {
    std::initializer_list<int> asked;
    int yes;
    std::vector<Person> meanwhile;
    const char* sent;
  } cases[] = {{appoint, port::Enter, moved, "ClanRole:0:2An:3"},
               {appoint, port::Enter, gone, ""},
               {expel, port::F1, moved, "ExpelFromClan:0:2An"},
               {expel, port::F1, gone, ""}};
  join(Leader);
  for (auto& c : cases) {
    clan::open(clan::Members);
    sendMembers(before);
    rig.keys({'s'});
    rig.keys(c.asked);
    sendMembers(c.meanwhile);
    rig.run(0.6);
    // Drops the requests made so far, so that only the effect of the agreement is compared.
    askedFor(link);
    rig.keys({c.yes});
    EXPECT_EQ(askedFor(link), c.sent) << &c - cases;
    // Where nothing was sent, a box may still be open, and it would take the keys of the next
    // case.
    GameCanvas::endDialog();
  }
}

TEST_F(Clans, NoMoreMoneyCanBeMovedThanThereIs) {
  Char::ownChar()->coins = 500;
  join(Leader);
  // One more than there is, a negative number, no number, and exactly all of it.
  for (const char* typed : {"501", "-3", "x", "500"}) {
    clan::open(clan::Information);
    press(mResources::clanMenu[3]);
    GameCanvas::getInputDlg()->field->setText(typed);
    askedFor(link);
    press(mResources::agree);
    // The amount is sent as four signed bytes: 500 is 1 * 256 + 244, and 244 appears as -12.
    EXPECT_EQ(askedFor(link), typed == std::string("500") ? "ClanXu:0:0:1:-12" : "") << typed;
  }
}

TEST_F(Clans, ClanFundIsSpentOnlyAfterAQuestion) {
  join(Leader);
  clan::open(clan::Information);
  clan::openOfficeMenu();
  askedFor(link);
  press(mResources::clanMenu[5]);
  // Choosing the entry must send nothing yet; the request belongs to the yes below.
  EXPECT_EQ(askedFor(link), "");
  press(mResources::yes);
  EXPECT_EQ(askedFor(link), "UpgradeClan");
}

TEST_F(Clans, SecondSkillIsNotBoughtBeforeTheReply) {
  // Opens the question for the next skill, waits a moment, agrees, and returns what was sent
  // because of it.
  const auto openSkill = [&] {
    askedFor(link);
    rig.keys({port::F1, port::Enter});
    rig.run(0.6);
    rig.keys({port::F1});
    return askedFor(link);
  };
  join(Leader);
  clan::open(clan::Information);
  rig.run(0.3);
  EXPECT_EQ(openSkill(), "ClanFeature");
  rig.machine.skip(6000);  // a slow connection may pause this long
  EXPECT_EQ(openSkill(), "") << "no second skill may be bought before the reply: it would cost five times as much";
  send(Cmd::ClanFeature, [](myWriter& w) { w.writeByte(1); });
  EXPECT_EQ(askedFor(link), "ClanInfo") << "after a purchase the client must ask what is left in the fund";
  send(Cmd::ClanBudget, [](myWriter& w) { w.writeInt(0), w.writeInt(7); });
  // Opens the question again. The reply below then changes the skill, and with it the price, while
  // the question is on the screen.
  rig.keys({port::F1, port::Enter});
  send(Cmd::ClanFeature, [](myWriter& w) { w.writeByte(2); });  // meanwhile another officer has bought the second skill
  // In openSkill these 0.6 seconds are enough before the agreement counts. After the price has
  // changed they are not; a further second is needed.
  rig.run(0.6);
  askedFor(link);
  rig.keys({port::F1});
  EXPECT_EQ(askedFor(link), "") << "a key press must not agree to a price that has changed just now";
  rig.run(1);
  rig.keys({port::F1});
  EXPECT_EQ(askedFor(link), "ClanFeature");
}

TEST_F(Clans, ExpulsionUpdatesTheListOrClosesTheOwnPanel) {
  join(Leader);
  clan::open(clan::Members);
  sendMembers({{"Ninja", Leader}, {"An", Plain}});
  askedFor(link);
  // Somebody else has left, so the list on the screen is out of date and must be requested again.
  send(Cmd::ExpelFromClan, [](myWriter& w) { w.writeInt(9); });
  EXPECT_EQ(askedFor(link), "ClanMembers");
  send(Cmd::ExpelFromClan, [](myWriter& w) { w.writeInt(1); });
  EXPECT_EQ(askedFor(link), "") << "when the player is expelled, the client must not request the list of members";
  EXPECT_FALSE(GameScr::getIsClanPanel());
}

TEST_F(Clans, EachRoleIsOfferedItsCommands) {
  // The row is the number of steps down from the first member. A leader can dismiss a deputy but
  // appoint a plain member, and is not offered to leave the clan.
  const struct {
    int role, row;
    const char* entries;
  } cases[] = {{Leader, 0, "Cấu hình"},
               {Leader, 1, "Bãi nhiệm, Mời vào lãnh địa, Trục xuất, Cấu hình"},
               {Leader, 2, "Bổ nhiệm, Mời vào lãnh địa, Trục xuất, Cấu hình"},
               {Deputy, 0, "Cấu hình, Rời khỏi"},  // the selected member is the leader
               {Deputy, 1, "Cấu hình, Rời khỏi"},  // the selected member is the player
               {Deputy, 2, "Trục xuất, Mời vào lãnh địa, Cấu hình, Rời khỏi"},
               {Plain, 1, "Cấu hình, Rời khỏi"}};
  join(Leader);
  for (auto& c : cases) {
    Char::ownChar()->clanRole = c.role;
    clan::open(clan::Members);
    // The player is Ninja in both lists, in the first row as the leader and in the second row
    // otherwise.
    c.role == Leader ? sendMembers({{"Ninja", Leader}, {"An", Deputy}, {"Binh", Plain}})
                     : sendMembers({{"An", Leader}, {"Ninja", Deputy}, {"Binh", Plain}});
    for (int i = 0; i < c.row; i++) rig.keys({'s'});
    rig.keys({port::F1});
    EXPECT_EQ(menuEntries(), split(c.entries, ", ")) << &c - cases;
    // Closes the menu by hand, so that F1 opens a new one for the next case.
    GameCanvas::getMenu()->isShowing = false;
  }
}

TEST_F(Clans, ItemIsNotGivenAwayIfItsSlotHasChanged) {
  join(Leader);
  // The question is about item 300 in the first slot. When the new list has 301 there, nothing may
  // be sent; when 300 is still there, the request names slot 0 and the receiver.
  for (int later : {301, 300}) {
    clan::open(clan::Storage);
    sendStorage({300, 301});
    rig.keys({port::F1, port::Enter});
    ASSERT_EQ(GameCanvas::getCurrentDialog(), GameCanvas::getInputDlg());
    GameCanvas::getInputDlg()->field->setText("An");
    sendStorage({later});
    askedFor(link);
    rig.keys({port::Enter});
    EXPECT_EQ(askedFor(link), later == 300 ? "GiveClanItem:0:0:2An ClanGoods" : "");
  }
}

TEST_F(Clans, NextItemIsGivenAwayAfterTheNewList) {
  join(Leader);
  clan::open(clan::Storage);
  sendStorage({300, 301});
  const auto give = [&] {
    rig.run(1);
    rig.keys({port::F1, port::Enter});
    GameCanvas::getInputDlg()->field->setText("An");
    askedFor(link);
    rig.keys({port::Enter});
    return askedFor(link);
  };
  // Directly after giving, the client asks for the new list, because the slots may have moved up.
  EXPECT_EQ(give(), "GiveClanItem:0:0:2An ClanGoods");
  // The reply to another request closes the waiting box.
  tell(link, Cmd::Buy, [](myWriter& w) { w.writeInt(1), w.writeInt(2), w.writeInt(3); });
  EXPECT_EQ(give(), "") << "before the new list has come, the slot may hold another item, so nothing may be given away";
  // Now the first slot is known again, so the next item can be given from it.
  sendStorage({301});
  EXPECT_EQ(give(), "GiveClanItem:0:0:2An ClanGoods");
}

TEST_F(Clans, HatchedEggRequestsTheListNowAndThen) {
  join(Plain);
  clan::open(clan::Beasts);
  sendStorage({}, [](myWriter& w) {
    w.writeByte(1), w.writeUTF("Rồng"), w.writeShort(1), w.writeShort(2), w.writeInt(3000), w.writeByte(0);
    w.writeUTF("Nở sau"), w.writeByte(0);
  });
  // The first call drops what opening the panel has caused; the second shows that nothing is
  // requested while the egg still has time left.
  askedFor(link);
  EXPECT_EQ(askedFor(link), "");
  rig.machine.skip(5000);
  // The 5000 exceed the 3000 of the egg, so it is due. In 150 ticks two requests are expected: the
  // client repeats the question, but not in each tick.
  rig.tick(150);
  EXPECT_EQ(askedFor(link), "ClanGoods ClanGoods");
}

TEST_F(Clans, ALongWayToTheNextLevelStillFillsTheBarOfABeast) {
  join(Plain);
  clan::open(clan::Beasts);
  sendStorage({}, [](myWriter& w) {
    w.writeByte(1), w.writeUTF("Rồng"), w.writeShort(1), w.writeShort(2), w.writeInt(-1), w.writeByte(0);
    // Half of the way is done. Multiplying 1,000,000,000 by 100 or by a width before the division
    // would not fit into 32 bits and could give an empty bar.
    w.writeInt(1'000'000'000), w.writeInt(2'000'000'000), w.writeByte(0);
  });
  rig.run(0.2);
  const auto isFilled = [&](int percent) {
    // The bar begins 25 units inside the popup and ends 25 before its other edge. The picture has
    // two pixels for each unit, so both coordinates are doubled.
    const int x = GameScr::getPopupX() + 25 + (GameScr::getPopupWidth() - 50) * percent / 100;
    return rig.machine.pixel(x * 2, (GameScr::getPopupY() + 131) * 2) == 0x05AD0D;
  };
  EXPECT_TRUE(isFilled(10));
  EXPECT_FALSE(isFilled(90));
}

// ---- The list of clans
struct ListedClan {
  const char* name;
  int members, most;
};
// The first byte tells what the list holds: 1 stands for clans here, while the list of applicants
// further down begins with 3.
void writeClans(myWriter& w, const std::vector<ListedClan>& all) {
  w.writeByte(1), w.writeInt(300), w.writeShort(std::int64_t(all.size()));
  for (auto& c : all)
    w.writeUTF(c.name), w.writeShort(3), w.writeUTF("Chi"), w.writeShort(c.members), w.writeShort(c.most);
}

TEST_F(Clans, OnlyAClanWithRoomIsAskedAndOnlyOnce) {
  ClanList::openClans();
  send(Cmd::ClanList, [](myWriter& w) { writeClans(w, {{"Day", 50, 50}, {"Trong", 49, 50}}); });
  // A reference to the field and not a copy, so the later checks see the key that is current then.
  const auto& key = GameScr::instance()->center;
  EXPECT_FALSE(key) << "a full clan must not be offered to join";
  // Moves on to the second clan, which has 49 of 50 members and so one place left.
  rig.keys({'s'});
  askedFor(link);
  ASSERT_TRUE(isOffered(key, "Xin vào"));
  rig.keys({port::Enter});
  EXPECT_EQ(askedFor(link), "") << "Enter must ask a question first, because it may have been meant for something else";
  EXPECT_NE(shownText().find("Trong"), std::string::npos);
  press(mResources::yes);
  EXPECT_EQ(askedFor(link), "ClanList:2:0:5Trong");
  rig.keys({port::Enter});
  EXPECT_EQ(askedFor(link), "ClanList:1") << "the clan must not be asked twice; Enter must only request the list again";
  EXPECT_FALSE(key);
  // A new list makes the clan available again, even though it was asked before and its name now
  // occurs twice.
  send(Cmd::ClanList, [](myWriter& w) { writeClans(w, {{"Trong", 49, 50}, {"Trong", 49, 50}}); });
  EXPECT_TRUE(isOffered(key, "Xin vào"));
  Char::ownChar()->clanName = "Lá";
  // The key is chosen anew when the selection moves, so this step makes the new clan name count.
  rig.keys({'w'});
  EXPECT_FALSE(key) << "a player who has a clan must not be offered another one";
}

TEST_F(Clans, QuestionNamesAClanThatWasScrolledOutOfView) {
  std::vector<ListedClan> all(30, {"Xa", 1, 50});
  all[0].name = "Dau";
  ClanList::openClans();
  send(Cmd::ClanList, [&](myWriter& w) { writeClans(w, all); });
  // Scrolls without changing the selection, which stays on the first row. That row is the one with
  // a different name, so a question about a visible row would be noticed.
  panel::rows().jumpTo(20);
  askedFor(link);
  rig.keys({port::Enter});
  EXPECT_EQ(askedFor(link), "");
  EXPECT_NE(shownText().find("Dau"), std::string::npos);
}

TEST_F(Clans, ApplicantIsAnsweredByNameAndLeavesTheList) {
  // Sends the applicants in the given order, with the same values for all except the name, so a
  // mix-up can only show in the name.
  const auto sendApplicants = [&](const std::vector<std::string>& names) {
    send(Cmd::ClanList, [=](myWriter& w) {
      w.writeByte(3), w.writeShort(std::int64_t(names.size()));
      for (auto& name : names) w.writeInt(7), w.writeByte(1), w.writeUTF(name), w.writeShort(12);
    });
  };
  ClanList::openApplicants();
  EXPECT_FALSE(GameScr::getIsClanListPanel()) << "a player without a role in a clan must not see who wants to join";
  join(Elder);
  ClanList::openApplicants();
  sendApplicants({"An", "Binh", "Chi"});
  rig.keys({'s', 's', port::Enter});
  // Chi moves from the third place to the first while the question is open. The row of the
  // question now holds another name.
  sendApplicants({"Chi", "Dung", "An"});
  askedFor(link);
  rig.keys({port::Enter});
  EXPECT_EQ(askedFor(link), "ClanList:5:0:3Chi:1");
  rig.run(0.2);
  // The client takes the answered name out by itself; no new list has been sent.
  EXPECT_EQ(panel::rows().count(), 2);
  EXPECT_EQ(panel::rows().selected(), 0) << "the next name must be selected after one was answered";

  sendApplicants({});
  // On an empty list this key must not leave a question behind that the next press would answer.
  rig.keys({port::F1});
  sendApplicants({"An"});
  askedFor(link);
  rig.keys({port::F1});
  EXPECT_EQ(askedFor(link), "") << "the list may only be cleared after a question";
  // The press before has opened the question, and this one agrees to it.
  rig.keys({port::F1});
  EXPECT_EQ(askedFor(link), "ClanList:4");
}
}  // namespace
