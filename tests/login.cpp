// From the login to a character that plays: what the server sends, leaves out or sends damaged.
#include <map>

#include "../server/practice_server.h"
#include "app/ClientSettings.h"
#include "app/questions.h"
#include "asked.h"
#include "game/character/game_data.h"
#include "game/character/own_state.h"
#include "game/fight/skill_slots.h"
#include "game/panel/panel_state.h"
#include "game/people/social_state.h"
#include "game_server.h"
#include "login/CreateCharScr.h"
#include "login/LoginScr.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/login_wait.h"
#include "platform/RMS.h"
#include "requests/Service.h"
#include "rig.h"
#include "social/ChatManager.h"
#include "social/chat_line.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"
#include "world/NClass.h"
#include "world/Party.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"

namespace {
using namespace game_server;

void login(const std::string& account) {
  SelectServerScr::startConnecting();
  sendLogin(account, "secret");
}

template <class Screen>
bool isAt() {
  return bool(as<Screen>(GameCanvas::getCurrentScreen()));
}
bool isPlaying() { return isAt<GameScr::Screen>() && !GameCanvas::isLoading(); }
bool isNoticeShown() {
  auto dialog = as<MsgDlg>(GameCanvas::getCurrentDialog());
  return dialog && !dialog->isWait && dialog->center;
}

// Ticks without a picture: quick enough to wait for a network, or for minutes.
void tick(Rig& rig, int ms = 33) {
  rig.machine.skip(ms);
  rig.program.fixedTick();
}
void pass(Rig& rig, int seconds) {
  for (int i = 0; i < seconds * 2; i++) tick(rig, 500);
}
template <class F>
void waitUntil(Rig& rig, F condition) {
  for (int i = 0; i < 3000 && !condition(); i++) {
    rig.machine.settle();
    tick(rig);
  }
  ASSERT_TRUE(condition()) << "it never came true";
}

// The server of one TAB. It answers every request as it should, unless a test has put something else in its place.
class Server {
 public:
  using Answer = std::function<void(Peer::Link&)>;
  using What = std::pair<int, int>;  // a command and its first byte

  Server(Rig& rig, int tab) : rig_(rig), tab_(tab) {
    rig.connect(0);  // is connected from the start
    rig.show(tab);
    link_ = &rig.connect(tab);
    rig.in(tab, [] { login("an"); });
    answers[{-29, -127}] = reply(-28, versions());
    for (int sub : {-122, -121, -120, -119}) answers[{-28, sub}] = reply(-28, package(sub));
    answers[{-28, -101}] = reply(-28, characters({"Naruto1"}));
    answers[{-28, -109}] = reply(-28, Map().allTiles());
  }

  static Answer reply(int command, Fill body) {
    return [=](Peer::Link& link) { link.send(command, body); };
  }
  static Answer firstThen(Answer first, Answer then) {
    auto count = std::make_shared<int>(0);
    return [=](Peer::Link& link) { ((*count)++ == 0 ? first : then)(link); };
  }

  std::map<What, Answer> answers;
  std::map<What, int> asked;

  void serve() {
    while (isOpen_ && !link_->isSilent()) {
      const auto request = take();
      const What what{request.command, request.reader().readByte()};
      asked[what]++;
      if (auto it = answers.find(what); it != answers.end() && it->second) it->second(*link_);
    }
  }
  template <class F>
  void until(F condition) {
    waitUntil(rig_, [&] {
      serve();
      return rig_.in(tab_, condition);
    });
  }
  void send(int command, const Fill& body) { link_->send(command, body); }
  bool isConnected() const { return Session_ME::Get(tab_)->isConnected(); }
  void cut() {
    pass(rig_, 1);  // a link that ends sooner counts as none
    isOpen_ = false;
    link_->cut();
    waitUntil(rig_, [&] { return !isConnected(); });
    pass(rig_, 1);
  }

 private:
  Peer::Request take() {
    try {
      return link_->take();
    } catch (const std::runtime_error&) {  // the client has gone
      isOpen_ = false;
      return {};
    }
  }
  Rig& rig_;
  int tab_;
  Peer::Link* link_;
  bool isOpen_ = true;
};

TEST(Login, TwoAccountsMakeACharacterEachAndPlaySideBySide) {
  practice::PracticeServer server({.data = "server/data"});
  Rig rig;
  const auto until = [&](int tab, auto condition) {
    waitUntil(rig, [&] {
      server.poll(0);
      return rig.in(tab, condition);
    });
  };
  const std::pair<int, std::string> players[] = {{0, "Naruto1"}, {3, "Sakura1"}};
  for (auto& [tab, name] : players) {
    rig.show(tab);
    rig.in(tab, [&] {
      Session_ME::GetCurrent()->close();
      ClientManager::currentContext().setValue("serverPort", server.port());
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

// Everybody asks before anybody has an answer, so that each fetches all four; and each is ready once.
TEST(Login, AfterANewVersionEachTabFetchesAndIsReadyOnce) {
  Rig rig;
  Server first(rig, 0), second(rig, 1);
  for (auto* server : {&first, &second}) {
    server->answers[{-29, -127}] = Server::reply(-28, versions({9, 9, 9, 9}));
    for (int sub : {-122, -121, -120, -119}) server->answers[{-28, sub}] = nullptr;
  }
  const auto hasAskedForAll = [](Server& s) { return s.asked[{-28, -119}] == 1; };
  first.until([&] {
    second.serve();
    return hasAskedForAll(first) && hasAskedForAll(second);
  });
  for (int sub : {-119, -122, -120, -121})
    for (auto* server : {&first, &second}) server->send(-28, package(sub, 9));
  first.until(isAt<SelectCharScr>);
  second.until(isAt<SelectCharScr>);
  pass(rig, 1);
  for (auto* server : {&first, &second}) {
    server->serve();
    EXPECT_EQ((server->asked[{-28, -101}]), 1);
  }
}

// A server of its own for one TAB: what it knows is fetched there, and the other one still gets in.
TEST(Login, TabsOnServersWithOtherDataBothReachTheirCharacters) {
  Rig rig;
  Server first(rig, 0);
  first.until(isAt<SelectCharScr>);
  Server second(rig, 1);
  second.answers[{-29, -127}] = Server::reply(-28, versions({3, 4, 5, 6}));
  int version = 3;
  for (int sub : {-122, -121, -120, -119}) second.answers[{-28, sub}] = Server::reply(-28, package(sub, version++));
  second.until(isAt<SelectCharScr>);
  first.send(-28, versions());
  first.until([&] { return first.asked[{-28, -101}] == 2; });
  EXPECT_EQ((first.asked[{-28, -122}]), 2);
}

// The same versions, but other things.
TEST(Login, EachTabHasTheGameDataOfItsOwnServer) {
  Rig rig;
  Server first(rig, 0);
  first.until(isAt<SelectCharScr>);
  rig.show(1);
  rig.in(1, [] { ClientManager::currentContext().setValue("serverHost", std::string("localhost")); });
  auto elsewhere = content();
  elsewhere.items[0].name = "Chổi";
  auto items = bytes(practice::Blobs::of(elsewhere).item);
  items[0] = packages().item[0];
  Server second(rig, 1);
  second.answers[{-28, -119}] = Server::reply(-28, [&](myWriter& w) {
    w.writeByte(-119);
    w.writeBytes(items);
  });
  second.until(isAt<SelectCharScr>);
  const auto nameOfFirst = [] { return ItemTemplates::getTemplate(0)->name; };
  for (int times = 0; times < 2; times++) {
    EXPECT_EQ(rig.in(0, nameOfFirst), content().items[0].name);
    EXPECT_EQ(rig.in(1, nameOfFirst), "Chổi");
  }
}

struct Stored {
  const char* what;
  std::function<void()> change;
  int fetched;  // packages
};
class StoredData : public testing::TestWithParam<Stored> {};

TEST_P(StoredData, IsUsedAsFarAsItIsWholeAndOfTheServersVersion) {
  Rig rig;
  const auto& p = packages();
  for (auto& [name, blob] : {std::pair{"data", p.data}, {"map", p.map}, {"skillnhanban", p.skill}, {"item", p.item}})
    RMS::saveRecord(name, bytes(blob));
  for (auto& [name, blob] : {std::pair{"data", p.data}, {"map", p.map}, {"skill", p.skill}, {"item", p.item}})
    RMS::saveInt8(text(name, "Version"), blob[0]);
  GetParam().change();
  Server server(rig, 2);  // which has no skill data of its own
  server.until(isAt<SelectCharScr>);
  int fetched = 0;
  for (int sub : {-122, -121, -120, -119}) fetched += server.asked[{-28, sub}];
  EXPECT_EQ(fetched, GetParam().fetched);
  EXPECT_EQ(GameScr::effectPaints.size(), int(content().effects.size()));
}

void cut(const char* record) {
  const auto whole = RMS::loadRecord(record);
  RMS::saveRecord(record, Bytes(whole.begin(), whole.begin() + whole.size() / 2));
}
INSTANTIATE_TEST_SUITE_P(Login, StoredData,
                         testing::Values(Stored{"Whole", [] {}, 0}, Stored{"Cut", [] { cut("data"); }, 1},
                                         Stored{"Missing", [] { RMS::deleteRecord("item"); }, 1},
                                         Stored{"OfAnOlderVersion",
                                                [] { RMS::saveRecord("skillnhanban", bytes("\1old")); }, 1},
                                         Stored{"Cleared", RMS::clearDataCache, 4}),
                         [](auto& info) { return info.param.what; });

TEST(Login, ADamagedPackageIsAskedForOnceMore) {
  Rig rig;
  Server server(rig, 0);
  const auto cutPackage = Server::reply(-28, shortened(package(-120), 40));
  server.answers[{-28, -120}] = Server::firstThen(cutPackage, Server::reply(-28, package(-120)));
  server.until(isAt<SelectCharScr>);

  Server worse(rig, 1);
  worse.answers[{-29, -127}] = Server::reply(-28, versions({9, 9, 9, 9}));
  worse.answers[{-28, -120}] = cutPackage;
  worse.until(isNoticeShown);
  EXPECT_FALSE(worse.isConnected());
  rig.in(1, [] { EXPECT_TRUE(isAt<SelectServerScr>()); });
}

// Whatever does not come, the player is told and can try again.
class SilentServer : public testing::TestWithParam<std::pair<int, int>> {};
TEST_P(SilentServer, EndsTheLoginAtANotice) {
  Rig rig;
  Server server(rig, 0);
  server.answers[GetParam()] = nullptr;
  server.until([&] { return server.asked[GetParam()] == 1; });
  pass(rig, 20);
  EXPECT_FALSE(isNoticeShown());
  pass(rig, 110);
  EXPECT_TRUE(isNoticeShown());
  EXPECT_FALSE(server.isConnected());
  EXPECT_TRUE(isAt<SelectServerScr>());
}
INSTANTIATE_TEST_SUITE_P(Login, SilentServer,
                         testing::Values(std::pair(-29, -127), std::pair(-28, -121), std::pair(-28, -101)));

TEST(Login, MoreCharactersThanSlotsAndLooksThatDoNotExistAreShownAsFarAsTheyGo) {
  Rig rig;
  Server server(rig, 0);
  server.answers[{-28, -101}] =
      Server::reply(-28, characters({"Mot001", "Hai002", "Ba0003", "Bon004", "Nam005"}, 9999));
  server.until(isAt<SelectCharScr>);
  rig.run(0.5);
  EXPECT_EQ(SelectCharScr::getInstance()->names, (Array<std::string>{"Mot001", "Hai002", "Ba0003"}));
  EXPECT_EQ(rig.logged("paint"), 0);
}

TEST(Login, ARefusedCharacterLeadsBackToTheSlots) {
  Rig rig;
  Server server(rig, 0);
  server.answers[{-28, -126}] = Server::reply(-26, [](myWriter& w) { w.writeUTF("Nhân vật đang bị khóa"); });
  server.until(isAt<SelectCharScr>);
  SelectCharScr::getInstance()->selected = 0;
  SelectCharScr::getInstance()->selectCurrent();
  EXPECT_TRUE(GameCanvas::isLoading());
  server.until(isNoticeShown);
  EXPECT_FALSE(GameCanvas::isLoading());
  EXPECT_TRUE(isAt<SelectCharScr>());
}

TEST(Login, AnAccountThatHasToStayAwayIsBackAtTheStartScreen) {
  Rig rig;
  Server server(rig, 0);
  server.until(isAt<SelectCharScr>);
  server.send(-26, [](myWriter& w) { w.writeUTF("Bạn chỉ có thể vào lại game sau một lát giây nữa"); });
  server.until(isNoticeShown);
  EXPECT_TRUE(isAt<SelectServerScr>());
  EXPECT_FALSE(server.isConnected());
}

TEST(Login, ALostLinkIsExplainedAndLeavesAFormAsItIs) {
  Rig rig;
  Server server(rig, 0);
  server.until(isAt<SelectCharScr>);
  server.send(-26, [](myWriter& w) { w.writeUTF("Bảo trì"); });
  server.until(isNoticeShown);
  server.cut();
  EXPECT_TRUE(isAt<SelectServerScr>());
  ASSERT_TRUE(isNoticeShown());
  EXPECT_EQ(GameCanvas::getMsgDlg()->lines[0], "Bảo trì");
  EXPECT_GT(GameCanvas::getMsgDlg()->lines.size(), 1);

  Server other(rig, 1);
  other.until(isAt<SelectCharScr>);
  LoginScr::getInstance()->openRegistration();
  LoginScr::getInstance()->accountField->setText("hanzo");
  other.cut();
  EXPECT_TRUE(isAt<LoginScr>());
  EXPECT_FALSE(isNoticeShown());
  EXPECT_EQ(LoginScr::getInstance()->accountField->text, "hanzo");
}

TEST(Login, WhatALostLinkLeavesIsOnlyForWhoeverHadIt) {
  Rig rig;
  auto& link = rig.play();
  SelectServerScr::setAccount("an");
  SelectServerScr::saveAccount();
  ChatManager::addPrivateTab("Hanzo");
  pass(rig, 1);
  link.cut();
  waitUntil(rig, isAt<SelectServerScr>);
  for (const std::string account : {"an", "binh"}) {
    SelectServerScr::setPendingAccount(account);
    SelectServerScr::getInstance()->selectedRow = 0;
    rig.key(port::Enter);
    rig.tick(2);
    EXPECT_EQ(bool(ChatManager::findPrivateTab("Hanzo")), account == "an");
    EXPECT_TRUE(isAt<SelectServerScr>());
  }
}

TEST(Login, ALostLinkEndsTheGameBelowARegistration) {
  Rig rig;
  auto& link = rig.play();
  LoginScr::getInstance()->registerFromGame();
  pass(rig, 1);
  link.cut();
  waitUntil(rig, isAt<SelectServerScr>);
}

TEST(Login, AfterALostLinkTheStartScreenHasItsOwnKeys) {
  Rig rig;
  auto& link = rig.play();
  GameScr::openChat();
  GameCanvas::showMenu({{"Nhận", [] {}}, {"Để sau", [] {}}});
  pass(rig, 1);
  link.cut();
  waitUntil(rig, isAt<SelectServerScr>);
  GameCanvas::endDialogs();
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
  rig.tick(2);
  rig.tap(20, GameCanvas::height - 10);
  rig.tick(2);
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing) << "the settings";
}

TEST(Login, ThePlayerTakesOverFromAReconnect) {
  Rig rig;
  auto& link = rig.play();
  ClientSettings::getPreferences().autoReconnect = true;
  SelectServerScr::setAccount("an");
  SelectServerScr::saveAccount();
  pass(rig, 1);
  link.cut();
  waitUntil(rig, [] { return Session_ME::GetCurrent()->isAutoReconnect(); });
  SelectServerScr::setPendingAccount("binh");
  SelectServerScr::getInstance()->selectedRow = 0;
  rig.key(port::Enter);
  rig.tick(2);
  auto next = rig.peer.accept();
  next.next(-29, -127);
  pass(rig, 10);
  EXPECT_TRUE(Session_ME::GetCurrent()->isConnected());
  EXPECT_TRUE(requestsOf(next, -29).empty()) << "nobody else logs in";
}

// Without tiles nobody can play: the second bad answer ends the link.
TEST(Login, AMapThatComesDamagedIsAskedForOnceMore) {
  Rig rig;
  Server server(rig, 0);
  server.until(isAt<SelectCharScr>);
  server.answers[{-28, -109}] =
      Server::firstThen(Server::reply(-28, shortened(Map().allTiles(), 3)), Server::reply(-28, Map().allTiles()));
  server.send(-18, Map{.id = 5}.entry());
  server.until(isPlaying);
  EXPECT_EQ(Char::ownChar()->y, Map().y);
  EXPECT_EQ((server.asked[{-28, -109}]), 2);

  server.answers[{-28, -109}] = Server::reply(-28, Map{.columns = 0}.allTiles());
  server.send(-18, Map{.id = 6}.entry());
  server.until(isAt<SelectServerScr>);
  EXPECT_FALSE(server.isConnected());
}

struct OwnCharacter : testing::Test {
  Rig rig;
  Server server{rig, 0};
  static constexpr int hpPotion = 26, flipCard = 340;

  void SetUp() override {
    server.until(isAt<SelectCharScr>);
    ItemTemplates::addTemplate(make<ItemTemplate>(flipCard, 27, 2, "Thẻ", "", 1, 0, -1, true));
  }
  void load(int sub) {
    Char::ownChar()->name = "";
    server.send(-30, ownCharacter(sub, {{hpPotion, 40}, {flipCard, 6}, {hpPotion, 2}}));
    server.until([] { return !Char::ownChar()->name.empty(); });
  }
};

TEST_F(OwnCharacter, AReloadCountsNothingTwice) {
  for (int sub : {-127, 115, 115}) {
    load(sub);
    EXPECT_EQ(GameScr::hpPotionCount(), 42);
    EXPECT_EQ(GameScr::getFlipsLeft(), 6);
    EXPECT_EQ(Char::ownChar()->skills.size(), 1);
    EXPECT_EQ(Char::ownChar()->coins, 10);
  }
}

// Another TAB's server may bring tables of its own.
TEST_F(OwnCharacter, KnowsItsSkillsInNewTablesToo) {
  load(-127);
  const auto before = GameScr::classes[0];
  server.send(-28, package(-120, 9));
  server.until([&] { return GameScr::classes[0] != before; });
  EXPECT_TRUE(Char::ownChar()->findSkill(GameScr::classes[0]->skillTemplates[0]));
}

TEST_F(OwnCharacter, AShortMessageKeepsWhatCameAndTheGameGoesOn) {
  server.send(-30, shortened(ownCharacter(), 190));
  server.send(-18, Map{.id = 1}.entry());
  server.until(isPlaying);
  EXPECT_EQ(Char::ownChar()->name, "Naruto1");
  EXPECT_EQ(Char::ownChar()->hp, 100);
}

TEST_F(OwnCharacter, SkillSlotsComeFromTheServerOrAreFilledAndStoredThere) {
  load(-127);
  const auto sendLayout = [&](const char* name, const Bytes& slots) {
    server.send(-30, [&](myWriter& w) {
      w.writeByte(-65), w.writeUTF(name), w.writeInt(slots.size()), w.writeBytes(slots), w.writeByte(0);
    });
  };
  sendLayout("OSkill", {-1, 0, 99, 0});
  server.until([] { return bool(GameScr::getOnscreenSkills()[1]); });
  const auto skill = Char::ownChar()->skills.elementAt(0);
  EXPECT_EQ(GameScr::getOnscreenSkills(), (GameScr::Skills{nullptr, skill, nullptr, skill, nullptr}));
  EXPECT_EQ((server.asked[{-30, -67}]), 0);

  sendLayout("KSkill", {});
  server.until([&] { return server.asked[{-30, -67}] == 1; });
  EXPECT_EQ(GameScr::getKeySkills(), (GameScr::Skills{skill, nullptr, nullptr}));

  GameScr::showKeySlotMenu(skill->template_);  // the player chooses the third
  GameCanvas::getMenu()->commands.elementAt(2)->performAction();
  server.until([&] { return server.asked[{-30, -67}] == 2; });
  EXPECT_EQ(GameScr::getKeySkills(), (GameScr::Skills{skill, nullptr, skill}));
}

TEST(Login, TheClanOfOneTabOutlastsThatOfAnotherWhoLeaves) {
  Rig rig;
  for (int tab : {0, 2}) {
    rig.play(tab);
    rig.in(tab, [] {
      Char::ownChar()->clanName = "Lá";
      GameScr::getClanMembers().addElement(make<Member>(1, 5, 4, "An", 0, true));
    });
  }
  rig.in(0, GameCanvas::resetToLoginTab);
  EXPECT_EQ(rig.in(0, [] { return GameScr::getClanMembers().size(); }), 0);
  rig.in(2, [] {
    EXPECT_EQ(GameScr::getClanMembers().size(), 1);
    EXPECT_EQ(Char::ownChar()->clanName, "Lá");
  });
}
}  // namespace
