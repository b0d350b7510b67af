// From the login until the character is in the game, also when messages are missing or damaged.
#include "../server/practice_server.h"
#include "game/character/own_state.h"
#include "game/fight/skill_slots.h"
#include "login/CreateCharScr.h"
#include "login/Reconnect.h"
#include "login/SelectCharScr.h"
#include "login_server.h"
#include "panel/InfoDlg.h"
#include "requests/Service.h"
#include "screen/hud/chat_summary.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "ui/Menu.h"
#include "world/NClass.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace game_server;

// Takes the client from the login to the map, first against the practice server with two accounts,
// then against LoginServer, which replies from a table of answers. The usual path is Login, the
// game data packages, DataReady, the choice of a character, the map entry and the map's tiles. A
// test changes or removes one answer before the client asks for it, runs the rig until a screen or
// a request count is reached, and checks what the player sees. The OwnCharacter tests stop at the
// character choice and send the character's data from there.
TEST(Login, TwoAccountsMakeACharacterEachAndPlaySideBySide) {
  practice::PracticeServer server({.data = "server/data"});
  Rig rig;
  const auto until = [&](int tab, auto condition) {
    rig.until([&] {
      server.poll(0);
      return rig.in(tab, condition);
    });
  };
  const std::pair<int, std::string> players[] = {{0, "Naruto1"}, {3, "Sakura1"}};
  for (auto& [tab, name] : players) {
    rig.show(tab);
    rig.in(tab, [&] {
      Session_ME::GetCurrent()->close();
      ServerAddress::setServerPort(server.port());
      login("player of " + name);
    });
  }
  for (auto& [tab, name] : players) {
    until(tab, isAt<CreateCharScr>);
    rig.in(tab, [&] { Service::GetCurrent()->createCharacter(name, 1, 2); });
    until(tab, isAt<SelectCharScr>);
    rig.in(tab, [] {
      SelectCharScr::getInstance()->selected = 0;
      SelectCharScr::getInstance()->selectCurrent();
    });
    until(tab, isPlaying);
    until(tab, [] { return bool(GameScr::getKeySkills()[0]); });
  }
  for (auto& [tab, name] : players)
    rig.in(tab, [&] {
      const auto own = Char::ownChar();
      EXPECT_EQ(own->name, name);
      EXPECT_EQ(own->bag[0]->quantity, 5);
      EXPECT_EQ(own->bag.size(), 30);
      EXPECT_TRUE(own->body[1]->isWeapon());
      EXPECT_GT(own->hp, 50);
      EXPECT_EQ(own->level, 1);
      EXPECT_EQ(own->yen, 500);
      EXPECT_EQ(own->selectedSkill, own->skills.elementAt(0));
    });
  EXPECT_EQ(rig.logged("ERROR [Controller]"), 0);
}

// Whichever message is missing, the player gets a notice and can try again.
class SilentServer : public testing::TestWithParam<Cmd> {};
// A null answer means that the request is counted but gets no reply. The notice must be missing
// after 20 seconds and present after 130 in all, so the client's patience has to end between the
// two.
TEST_P(SilentServer, EndsTheLoginWithANotice) {
  Rig rig;
  LoginServer server(rig, 0);
  server.answers[GetParam()] = nullptr;
  server.until([&] { return server.requestCounts[GetParam()] == 1; });
  rig.pass(20);
  EXPECT_FALSE(isNoticeShown());
  rig.pass(110);
  EXPECT_TRUE(isNoticeShown());
  EXPECT_FALSE(server.isConnected());
  EXPECT_TRUE(isAt<SelectServerScr>());
}
// Runs the test once for each of three stages: the account, a package of game data, and the end of
// loading.
INSTANTIATE_TEST_SUITE_P(Login, SilentServer, testing::Values(Cmd::Login, Cmd::MapData, Cmd::DataReady));

TEST(Login, LoginWaitsWhileTheServerReportsAQueue) {
  Rig rig;
  LoginServer server(rig, 0);
  server.answers[Cmd::Login] = nullptr;
  server.until([&] { return server.requestCounts[Cmd::Login] == 1; });
  // Nine messages 20 seconds apart make 180 seconds, more than the 130 after which a silent server
  // has lost the player. The login survives only if each message starts the waiting time anew.
  for (int place = 9; place > 0; place--) {
    server.send(Cmd::Wait, [&](myWriter& w) { w.writeUTF(text("Hàng chờ: ", place)); });
    rig.pass(20);
  }
  EXPECT_TRUE(server.isConnected());
  EXPECT_TRUE(InfoDlg::isShow());
  server.cut();
  EXPECT_FALSE(InfoDlg::isShow());
}

TEST(Login, TooManyCharactersOrUnknownLooksAreShownAsFarAsPossible) {
  Rig rig;
  LoginServer server(rig, 0);
  // Five characters come with looks that the client doesn't have. The first three names fill the
  // slots and the rest are dropped.
  server.answers[Cmd::DataReady] =
      LoginServer::reply(Cmd::SelectCharacter, characters({"Mot001", "Hai002", "Ba0003", "Bon004", "Nam005"}, 9999));
  server.until(isAt<SelectCharScr>);
  // Gives the screen time to be drawn, since trouble with the unknown looks would show up in the
  // log only then.
  rig.run(0.5);
  EXPECT_EQ(SelectCharScr::getInstance()->names, (Array<std::string>{"Mot001", "Hai002", "Ba0003"}));
  EXPECT_EQ(rig.logged("paint"), 0);
}

TEST(Login, ARefusedCharacterLeadsBackToTheSlots) {
  Rig rig;
  LoginServer server(rig, 0);
  server.answers[Cmd::SelectCharacter] =
      LoginServer::reply(Cmd::Alert, [](myWriter& w) { w.writeUTF("Nhân vật đang bị khóa"); });
  server.until(isAt<SelectCharScr>);
  SelectCharScr::getInstance()->selected = 0;
  SelectCharScr::getInstance()->selectCurrent();
  // Choosing starts the loading screen, and the refusal has to end it, or the player couldn't
  // choose again.
  EXPECT_TRUE(GameCanvas::isLoading());
  server.until(isNoticeShown);
  EXPECT_FALSE(GameCanvas::isLoading());
  EXPECT_TRUE(isAt<SelectCharScr>());
  // The second choice uses the same connection, without a new login. The answer now sends a map
  // entry, and the tiles follow from the usual MapTemplate answer.
  server.answers[Cmd::SelectCharacter] = [&](Peer::Link&) { server.send(Cmd::MapEntry, Map().entry()); };
  SelectCharScr::getInstance()->selectCurrent();
  server.until(isPlaying);
  EXPECT_TRUE(ChatSummary::getLines().isEmpty());
}

TEST(Login, LockedOutAccountReturnsToTheStartScreen) {
  Rig rig;
  LoginServer server(rig, 0);
  server.until(isAt<SelectCharScr>);
  // Unlike the refusal of a chosen character, this Alert also ends the connection and leaves the
  // character screen.
  server.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Bạn chỉ có thể vào lại game sau một lát giây nữa"); });
  server.until(isNoticeShown);
  EXPECT_TRUE(isAt<SelectServerScr>());
  EXPECT_FALSE(server.isConnected());
}

// The game can't show a map without its tiles, so a second damaged reply ends the connection.
TEST(Login, AMapThatComesDamagedIsAskedForOnceMore) {
  Rig rig;
  LoginServer server(rig, 0);
  server.until(isAt<SelectCharScr>);
  // The first request gets tiles that are cut short and the next one gets them whole, which makes
  // the two requests counted below.
  server.answers[Cmd::MapTemplate] =
      LoginServer::replyOnceThen(LoginServer::reply(Cmd::MapTemplate, shortened(Map().allTiles(), 3)),
                                 LoginServer::reply(Cmd::MapTemplate, Map().allTiles()));
  server.send(Cmd::MapEntry, Map{.id = 5}.entry());
  server.until(isPlaying);
  EXPECT_EQ(Char::ownChar()->y, Map().y);
  EXPECT_EQ(server.requestCounts[Cmd::MapTemplate], 2);

  // A map without columns can't be used either. This answer stays in place, so the repeated
  // request fails as well.
  server.answers[Cmd::MapTemplate] = LoginServer::reply(Cmd::MapTemplate, Map{.columns = 0}.allTiles());
  server.send(Cmd::MapEntry, Map{.id = 6}.entry());
  server.until(isAt<SelectServerScr>);
  EXPECT_FALSE(server.isConnected());
}

// Messages that arrive before the map's tiles are kept until then, but only up to a limit.
TEST(Login, MissingMapDoesNotFillTheMemory) {
  Rig rig;
  LoginServer server(rig, 0);
  server.until(isAt<SelectCharScr>);
  server.answers[Cmd::MapTemplate] = nullptr;
  server.send(Cmd::MapEntry, Map{.id = 5}.entry());
  // The messages below must arrive while the client is waiting for the tiles, so the request for
  // them has to be seen first.
  server.until([&] { return server.requestCounts[Cmd::MapTemplate] == 1; });
  constexpr int count = 20;
  // Each message adds 1 xu, so the coins count the messages handled. Each is 4 bytes longer than 1
  // MB, so three fit into 4 MB and a fourth goes just beyond it.
  for (int i = 0; i < count; i++)
    server.send(Cmd::GainedXu, [](myWriter& w) { w.writeInt(1), w.writeBytes(Bytes(1 << 20)); });
  server.until([] { return Char::ownChar()->coins > 0; });
  // The first coin shows only that handling has begun; this gives the other messages time to
  // follow.
  rig.pass(1);
  EXPECT_GE(Char::ownChar()->coins, count - 4)
      << "at most 4 MB of messages may wait for the tiles of the map; the others must be handled";
  server.send(Cmd::MapTemplate, Map().allTiles());
  server.until(isPlaying);
  // The messages that were kept are handled once the tiles are there, so none of the 20 is lost or
  // counted twice.
  EXPECT_EQ(Char::ownChar()->coins, count);
}

TEST(Login, AnAcceptedAccountIsNotInTheGameBeforeItsFirstMap) {
  Rig rig;
  ClientSettings::getPreferences().autoReconnect = true;
  LoginServer server(rig, 0);
  // Sends the account's data ahead of the versions, which takes a function of its own because
  // reply() sends a single message.
  server.answers[Cmd::Login] = [](Peer::Link& link) {
    link.send(Cmd::Account, [](myWriter& w) { w.writeUTF("an"), w.writeUTF("secret"); });
    link.send(Cmd::Versions, versions());
  };
  server.until(isAt<SelectCharScr>);
  // Leaving the tab and coming back must not take the account away from its character choice.
  rig.show(1);
  rig.show(0);
  EXPECT_TRUE(isAt<SelectCharScr>());
  server.cut();
  EXPECT_TRUE(isAt<SelectServerScr>());
  EXPECT_FALSE(Reconnect::of(0).isOn()) << "without a chosen character there is nothing to reconnect to";
}

// Logs in as far as the character choice and adds the card's template once the login's game data
// has arrived. The tests then send the character's data themselves, without choosing a slot.
struct OwnCharacter : testing::Test {
  Rig rig;
  LoginServer server{rig, 0};
  static constexpr int hpPotion = 26, flipCard = 340;

  void SetUp() override {
    server.until(isAt<SelectCharScr>);
    ItemTemplates::addTemplate(make<ItemTemplate>(flipCard, 27, 2, "Thẻ", "", 1, 0, -1, true));
  }
  // Empties the name first, so that a name can only come from the new message and shows that it
  // has been read. The bag holds two stacks of potions and one of cards.
  void reloadCharacter(Cmd command) {
    Char::ownChar()->name = "";
    server.send(command, ownCharacter({{hpPotion, 40}, {flipCard, 6}, {hpPotion, 2}}));
    server.until([] { return !Char::ownChar()->name.empty(); });
  }
};

TEST_F(OwnCharacter, ReloadDoesNotCountValuesTwice) {
  for (Cmd command : {Cmd::OwnCharacter, Cmd::CloneCharacter, Cmd::CloneCharacter}) {
    reloadCharacter(command);
    // The stacks of 40 and 2 make 42. If a reload added to the old count, the second round would
    // give 84.
    EXPECT_EQ(GameScr::hpPotionCount(), 42);
    EXPECT_EQ(GameScr::getFlipsLeft(), 6);
    EXPECT_EQ(Char::ownChar()->skills.size(), 1);
    EXPECT_EQ(Char::ownChar()->coins, 10);
  }
}

// All accounts on a server share the game data, so the login of another account may replace it.
TEST_F(OwnCharacter, KnowsItsSkillsInNewTablesToo) {
  reloadCharacter(Cmd::OwnCharacter);
  // Remembers the old class, so that a different one shows that the new skill data is in use.
  const auto before = GameScr::classes[0];
  server.send(Cmd::Versions, versions({.skill = 9}));
  server.send(Cmd::SkillData, package(Cmd::SkillData, 9));
  server.until([&] { return GameScr::classes[0] != before; });
  // The skill was read with the old tables but is looked up with a template from the new ones, so
  // the search can't rely on both being the same object.
  EXPECT_TRUE(Char::ownChar()->findSkill(GameScr::classes[0]->skillTemplates[0]));
}

TEST_F(OwnCharacter, ShortMessageIsUsedAsFarAsItGoes) {
  // The message breaks off early, but the name and the hp that come before the break are kept, and
  // the map entry behind it is still handled.
  server.send(Cmd::OwnCharacter, shortened(ownCharacter(), 190));
  server.send(Cmd::MapEntry, Map{.id = 1}.entry());
  server.until(isPlaying);
  EXPECT_EQ(Char::ownChar()->name, "Naruto1");
  EXPECT_EQ(Char::ownChar()->hp, 100);
}

TEST_F(OwnCharacter, SkillSlotsComeFromTheServerOrAreFilledAndStoredThere) {
  reloadCharacter(Cmd::OwnCharacter);
  const auto sendLayout = [&](const char* name, const Bytes& slots) {
    server.send(Cmd::LoadRecord,
                [&](myWriter& w) { w.writeUTF(name), w.writeInt(slots.size()), w.writeBytes(slots), w.writeByte(0); });
  };
  // Each byte is a skill id for one slot. Skill 0 fills slots 1 and 3, while -1 and the unknown 99
  // leave theirs empty, as does the fifth slot, for which no byte is sent.
  sendLayout("OSkill", {-1, 0, 99, 0});
  server.until([] { return bool(GameScr::getOnscreenSkills()[1]); });
  const auto skill = Char::ownChar()->skills.elementAt(0);
  EXPECT_EQ(GameScr::getOnscreenSkills(), (GameScr::Skills{nullptr, skill, nullptr, skill, nullptr}));
  EXPECT_EQ(server.requestCounts[Cmd::SaveRecord], 0);

  // An empty layout makes the client put its skill on the first key and store the result, which is
  // the first SaveRecord.
  sendLayout("KSkill", {});
  server.until([&] { return server.requestCounts[Cmd::SaveRecord] == 1; });
  EXPECT_EQ(GameScr::getKeySkills(), (GameScr::Skills{skill, nullptr, nullptr}));

  GameScr::showKeySlotMenu(skill->template_);  // the player puts the skill on the third key
  GameCanvas::getMenu()->commands.elementAt(2)->performAction();
  server.until([&] { return server.requestCounts[Cmd::SaveRecord] == 2; });
  EXPECT_EQ(GameScr::getKeySkills(), (GameScr::Skills{skill, nullptr, skill}));

  // Skill 99 doesn't exist, so the client selects another skill and tells the server.
  for (const int selectedId : {0, 99}) {
    server.requestCounts.clear();
    sendLayout("CSkill", {std::int8_t(selectedId)});
    // The empty key layout serves as a marker: its SaveRecord shows that the CSkill message before
    // it has been handled, so the count of SelectSkill can be checked.
    sendLayout("KSkill", {});
    server.until([&] { return server.requestCounts[Cmd::SaveRecord] > 0; });
    EXPECT_EQ(server.requestCounts[Cmd::SelectSkill], selectedId == 99);
    EXPECT_EQ(Char::ownChar()->selectedSkill, skill);
  }
}
}  // namespace
