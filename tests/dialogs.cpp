// What lies over the game belongs to somebody: who may close it, and whose key or tap an answer is.
#include "app/ClientSettings.h"
#include "app/questions.h"
#include "asked.h"
#include "buttons.h"
#include "game/fight/revival.h"
#include "game/people/people_panels.h"
#include "login/LoginScr.h"
#include "login/RegisterScr.h"
#include "maps.h"
#include "platform/mResources.h"
#include "rig.h"
#include "ui/InfoDlg.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/Mob.h"

namespace {
struct Dialogs : testing::Test {
  Rig rig;
  Peer::Link& server = rig.play();

  void SetUp() override {
    rig.tick(3);
    requestsOf(server);
  }
  void say(const std::string& notice) {
    server.send(-26, [&](myWriter& w) { w.writeUTF(notice); });
    rig.until([&] { return shownText() == notice; });
  }
  void sendInvitation(const std::string& name, int id) {
    server.send(79, [&](myWriter& w) {
      w.writeInt(id);
      w.writeUTF(name);
    });
  }
  void invite(const std::string& name = "Lan", int id = 7) {
    sendInvitation(name, id);
    rig.until([&] { return shownText().starts_with(name); });
  }
  static Ref<TField> askAmount() {
    GameCanvas::getInputDlg()->setInfo("Bao nhiêu?", make<Command>("OK", GameCanvas::endDialog), TField::INPUT_NUMERIC);
    return GameCanvas::getInputDlg()->field;
  }
  int answered() {  // 80 yes, 81 no
    for (auto& r : requestsOf(server))
      if (r.command == 80 || r.command == 81) return r.command;
    return 0;
  }
};

TEST_F(Dialogs, WhatIsTypedOutlastsWhateverComes) {
  const struct {
    const char* what;
    std::function<void()> come;
    bool isCovered;
  } events[] = {{"money",
                 [&] {
                   server.send(13, [](myWriter& w) {
                     for (int i = 0; i < 3; i++) w.writeInt(9);
                   });
                 },
                 false},
                {"a notice", [&] { say("Túi đầy"); }, true},
                {"an invitation", [&] { invite(); }, true},
                {"a notice on an invitation", [&] { invite(), say("Túi đầy"); }, true},
                {"the server's question, again and again",
                 [&] {
                   for (int i = 0; i < 5; i++)
                     server.send(92, [](myWriter& w) {
                       w.writeUTF("Tên?");
                       w.writeShort(5);
                     });
                   rig.until([] { return GameCanvas::getInputDlg()->lines[0] == "Tên?"; });
                 },
                 true}};
  for (auto& event : events) {
    const auto field = askAmount();
    rig.tick(2);
    rig.type("16");
    event.come();
    rig.run(0.6);
    EXPECT_EQ(GameCanvas::getCurrentDialog() != GameCanvas::getInputDlg() || GameCanvas::getInputDlg()->field != field,
              event.isCovered)
        << event.what;
    for (int i = 0; i < 2 && event.isCovered && GameCanvas::getInputDlg()->field != field; i++) rig.key(port::Escape);
    while (as<MsgDlg>(GameCanvas::getCurrentDialog())) rig.key(port::Escape);
    rig.tick(2);
    rig.type("70");
    EXPECT_EQ(field->text, "1670") << event.what;
    rig.key(port::Enter);
    EXPECT_FALSE(GameCanvas::getCurrentDialog()) << event.what;
  }
}

TEST_F(Dialogs, AnAnswerEndsTheBoxThatWaitsForItAndNoOther) {
  GameCanvas::startWaitDlgNoCancel();
  GameCanvas::endWait();
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  GameCanvas::startWaitDlgNoCancel();
  tell(server, -24, [](myWriter& w) { w.writeUTF("Túi đầy"); });
  EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "it has no button";
  GameCanvas::startWaitDlg();
  tell(server, -24, [](myWriter& w) { w.writeUTF("Bạn đang xếp hàng"); });
  EXPECT_TRUE(GameCanvas::isWaiting()) << "a login goes on";
  GameCanvas::endDialogs();
  const auto own = GameCanvas::startOwnWait();
  GameCanvas::endWait();
  EXPECT_EQ(GameCanvas::getCurrentDialog(), own);
  GameCanvas::closeDialog(own);
  GameCanvas::startOKDlg("Túi đầy");
  GameCanvas::endWait();
  EXPECT_EQ(shownText(), "Túi đầy");
  GameCanvas::endDialogs();
  constexpr int input = 92, menu = 63, question = 107;
  for (const auto order : {+[] { GameCanvas::startWaitDlgNoCancel(); },
                           +[] { EXPECT_TRUE(GameCanvas::startWaitFor(Awaited::Purchase)); }}) {
    for (const int answer : {question, question, input, menu}) {
      order();
      tell(server, answer, [&](myWriter& w) {
        if (answer == question) w.writeByte(1);
        w.writeUTF("Mua thật chứ?");
        if (answer == input) w.writeShort(3);
      });
      EXPECT_EQ(GameCanvas::getMenu()->isShowing, answer == menu);
      rig.run(0.6);
      rig.key(port::Escape);
      EXPECT_FALSE(GameCanvas::getCurrentDialog()) << answer << ": the server has answered with a question";
      rig.run(1.1);
    }
  }
}

TEST_F(Dialogs, AnOrderWhoseAnswerIsLostIsNotWaitedForAfterALookAtAnotherAccount) {
  rig.play(1, "Naruto");
  for (const auto order : {+[] { GameCanvas::startWaitFor(Awaited::Purchase); }, GameCanvas::startWaitDlgNoCancel}) {
    order();
    EXPECT_TRUE(GameCanvas::isWaiting());
    rig.show(1);
    rig.run(18);
    rig.show(0);
    EXPECT_FALSE(GameCanvas::isWaiting());
  }
}

TEST_F(Dialogs, EitherEnterKeyAnswers) {
  for (const int key : {port::Enter, port::KeypadEnter}) {
    GameCanvas::startOKDlg("Túi đầy");
    rig.run(0.6);
    rig.key(key);
    EXPECT_FALSE(GameCanvas::getCurrentDialog()) << key;
  }
}

TEST_F(Dialogs, NobodyAcceptsWhatHeCannotHaveRead) {
  const struct {
    const char* what;
    std::function<void()> act;
    int sent;
  } cases[] = {
      {"Enter at once", [&] { rig.key(port::Enter); }, 0},
      {"Enter held down",
       [&] {
         for (int i = 0; i < 40; i++)
           rig.send({.type = port::Event::Type::KeyDown, .key = port::Enter, .repeat = true});
       },
       0},
      {"Enter again and again, as in a fight",
       [&] {
         for (int i = 0; i < 5; i++) rig.run(0.3), rig.key(port::Enter);
       },
       0},
      {"a tap at once", [&] { rig.tap(GameCanvas::halfWidth - 40, GameCanvas::height - 15); }, 0},
      {"a tap between the answers", [&] { rig.run(0.6), rig.tap(GameCanvas::halfWidth, GameCanvas::height - 15); }, 0},
      {"Enter that ends a line", [&] { rig.run(0.6), rig.key('n'), rig.key(port::Enter); }, 0},
      {"Enter as soon as the window is back",
       [&] { rig.run(5), rig.send({.type = port::Event::Type::Resume}), rig.key(port::Enter); }, 0},
      {"a press elsewhere, and the window changes its size under it",
       [&] {
         rig.run(0.6), rig.press(5, 5), rig.tick(), rig.release(GameCanvas::halfWidth - 40, GameCanvas::height - 15);
       },
       0},
      {"a tap after a look", [&] { rig.run(0.6), rig.tap(GameCanvas::halfWidth - 40, GameCanvas::height - 15); }, 80},
      {"Enter after a look", [&] { rig.run(0.6), rig.key(port::Enter); }, 80},
      {"Escape is no", [&] { rig.key(port::Escape); }, 81}};
  for (auto& c : cases) {
    invite();
    c.act();
    rig.tick(2);
    EXPECT_EQ(answered(), c.sent) << c.what;
    EXPECT_EQ(bool(GameCanvas::getCurrentDialog()), c.sent == 0) << c.what;
    GameCanvas::endDialogs();
  }
}

TEST_F(Dialogs, AYesWaitsUntilItCouldBeRead) {
  int agreed = 0;
  const auto ask = [&] { GameCanvas::askFirst("Bỏ ra đất?", [&] { agreed++; }); };
  ask();
  const int x = GameCanvas::getCurrentDialog()->left->x + 20, y = GameCanvas::getCurrentDialog()->left->y + 10;
  GameCanvas::endDialogs();
  rig.tap(x, y);  // the button that asks
  ask();
  for (const int expected : {0, 1}) {
    rig.run(0.4), rig.tap(x, y), rig.tick(2);
    EXPECT_EQ(agreed, expected);
  }
  ask();
  rig.run(0.3), rig.key(port::Enter);
  EXPECT_EQ(agreed, 1);
  rig.run(0.6), rig.key(port::Enter);
  EXPECT_EQ(agreed, 2);
  for (const double pause : {0.25, 0.4}) {
    agreed = 0;
    ask();
    for (int i = 0; i < 4 && agreed == 0; i++) rig.run(pause), rig.key(port::Enter);
    EXPECT_EQ(agreed, pause > 0.3) << "who only goes on pressing isn't reading, but a calm hand is heard";
    GameCanvas::endDialogs();
  }
  agreed = 2;
  for (const bool isAimed : {false, true}) {
    rig.tap(isAimed ? 5 : x - 20, y);  // the button that asks
    ask();
    rig.run(0.25), rig.tap(x, y), rig.tick(2);
    EXPECT_EQ(agreed, isAimed ? 3 : 2) << "who has moved the pointer to the answer means it";
    GameCanvas::endDialogs();
  }
}

TEST_F(Dialogs, AClickOnACardCountsBeforeAnImpatientOneOnTheTownsman) {
  constexpr int menu = 63;
  for (const bool isOnCard : {false, true}) {
    rig.tap(GameCanvas::halfWidth, 100);
    tell(server, menu, [](myWriter& w) { w.writeUTF("Mua thuốc"); });
    ASSERT_TRUE(GameCanvas::getMenu()->isShowing);
    rig.run(0.3);
    rig.tap(GameCanvas::halfWidth, isOnCard ? GameCanvas::height - 20 : 110);
    rig.run(0.5);
    EXPECT_EQ(GameCanvas::getMenu()->isShowing, !isOnCard);
  }
}

TEST_F(Dialogs, ASlowBlowInAFightAcceptsNobody) {
  const auto own = Char::ownChar();
  const auto mob = make<Mob>(MobStart{.currentHp = 100, .maxHp = 100, .x = own->x, .y = own->y, .status = 2});
  GameScr::getMobs().addElement(mob);
  own->mobFocus = mob;
  rig.key(port::Enter);
  rig.run(0.3);
  invite();
  for (int i = 0; i < 4; i++) rig.run(0.7), rig.key(port::Enter);
  EXPECT_EQ(answered(), 0);
  rig.run(1.3);
  rig.key(port::Enter);
  EXPECT_EQ(answered(), 80);
}

TEST_F(Dialogs, ANoticeOutlastsTheKeysOfAFight) {
  say("Túi đầy");
  for (int i = 0; i < 5; i++) rig.key(port::Enter), rig.run(0.2);
  EXPECT_EQ(shownText(), "Túi đầy");
  rig.run(0.4);
  rig.key(port::Enter);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

// While one account is watched, several people may ask something of another.
TEST_F(Dialogs, ARequestWaitsBehindTheNextOneAndIsForgottenInTheEnd) {
  const auto answer = [&](int key) {
    rig.run(0.6);
    rig.key(key);
    return answered();
  };
  invite("Lan", 7), sendInvitation("Minh", 8);
  for (int i = 0; i < 5; i++) rig.run(0.2), sendInvitation("Lan", 7), sendInvitation("Minh", 8);
  rig.key(port::Enter);
  EXPECT_EQ(answered(), 80) << "the question stays while others go on asking";
  EXPECT_TRUE(shownText().starts_with("Minh"));
  EXPECT_EQ(answer(port::Escape), 81);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());

  invite("Lan", 7), rig.pass(90), sendInvitation("Minh", 8), rig.pass(60);
  rig.tick(3);
  EXPECT_TRUE(shownText().starts_with("Minh")) << "who has asked two minutes ago has gone on";
  EXPECT_EQ(answer(port::Escape), 81);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

TEST_F(Dialogs, WhoIsRefusedAgainAndAgainIsNotHeardForAWhile) {
  const auto refuse = [&] { invite("Lan", 7), rig.run(0.6), rig.key(port::Escape); };
  refuse(), rig.pass(90), refuse();
  invite("Lan", 7), sendInvitation("Lan à", 7), sendInvitation("Minh", 8), rig.run(0.6);
  rig.key(port::Escape);
  EXPECT_TRUE(shownText().starts_with("Minh")) << "and nothing else that Lan has asked";
  rig.run(0.6), rig.key(port::Escape);
  sendInvitation("Lan", 7), rig.run(0.6);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  invite("Minh", 8), rig.run(0.6), rig.key(port::Enter);
  rig.pass(310);
  refuse(), rig.pass(310);
  sendInvitation("Lan", 7), rig.run(0.6);
  EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "who goes on asking is heard later each time";
  rig.pass(310), invite("Lan", 7);
  rig.run(0.6), rig.key(port::Enter);
  rig.play(1, "Lan");
  refuse(), refuse(), refuse();
  invite("Lan", 7);  // an account of the same window
}

TEST_F(Dialogs, WhoWalksMovesNothingInWhatOpensMeanwhile) {
  int chosen = -1;
  const auto goOn = [&] {
    for (int i = 0; i < 9; i++) rig.send({.type = port::Event::Type::KeyDown, .key = port::Right, .repeat = true});
  };
  rig.hold(port::Right), goOn();
  GameCanvas::showMenu({{"Bán 1", [&] { chosen = 0; }}, {"Bán hết", [&] { chosen = 1; }}});
  rig.run(1), goOn(), rig.letGo(port::Right);
  rig.key(port::Enter), rig.run(1);
  EXPECT_EQ(chosen, 0);
}

TEST_F(Dialogs, WhoPressesRequestsAwayChoosesNothingBelow) {
  int chosen = 0;
  GameCanvas::showMenu({{"Vào lớp", [&] { chosen++; }}});
  rig.run(1);
  const auto pressNo = [&] { rig.run(0.4), rig.tap(GameCanvas::halfWidth + 40, GameCanvas::height - 15); };
  invite("Lan", 7), sendInvitation("Minh", 8);
  for (int i = 0; i < 5 && GameCanvas::getCurrentDialog(); i++) pressNo();
  for (const int expected : {0, 1}) {
    rig.run(0.3), rig.tap(GameCanvas::halfWidth, GameCanvas::height - 15), rig.run(0.3);
    EXPECT_EQ(chosen, expected);
  }
}

TEST_F(Dialogs, ATextThatIsHalfWrittenWhenTheGameEndsComesBackWithItsQuestion) {
  const auto ask = [](const char* now) {
    GameCanvas::askText(
        "Thông báo", 100, [](auto&) {}, now);
    return GameCanvas::getInputDlg()->field;
  };
  ask("cũ");
  GameCanvas::endDialogs();
  EXPECT_EQ(ask("nay")->text, "nay") << "nobody has written that";
  rig.run(1.1), rig.type("moi ca");
  GameCanvas::endDialogs();
  EXPECT_EQ(ask("nay")->text, "moi ca");
}

// Some servers forget to say that it goes on.
TEST_F(Dialogs, AWaitThatTheServerHasOrderedEnds) {
  const auto order = [&] {
    tell(-30, [](myWriter& w) { w.writeByte(-74), w.writeUTF("Đang tải"); });
    rig.run(1);
    EXPECT_TRUE(InfoDlg::isWaiting());
  };
  GameScr::openFriendPanel();
  order(), rig.key(port::Escape);
  EXPECT_FALSE(InfoDlg::isWaiting());
  EXPECT_TRUE(GameScr::getIsFriendPanel());
  order(), rig.pass(30);
  EXPECT_FALSE(InfoDlg::isWaiting());
}

TEST_F(Dialogs, AKeyThatNobodyUsedIsNotForTheNextAccount) {
  rig.play(1, "Naruto");
  InfoDlg::showWaitMessage("");
  rig.key(port::F3);  // the menu
  InfoDlg::hide();
  rig.show(1);
  rig.tick(3);
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
}

TEST_F(Dialogs, AWaitForATalkEndsWithAnyAnswerAndAfterFiveSeconds) {
  const struct {
    const char* what;
    std::function<void()> answer;
  } cases[] = {{"a toast", [&] { server.send(-24, [](myWriter& w) { w.writeUTF("Chưa đủ cấp"); }); }},
               {"a notice", [&] { say("Chưa đủ cấp"); }},
               {"a panel", [&] { GameScr::setIsZonePanel(true); }},
               {"nothing", [&] { rig.run(5.5); }}};
  for (auto& c : cases) {
    InfoDlg::awaitTalk();
    rig.tick(3);
    ASSERT_TRUE(InfoDlg::isWaiting()) << c.what;
    c.answer();
    rig.until([] { return !InfoDlg::isWaiting(); });
    GameScr::setIsZonePanel(false);
    GameCanvas::endDialogs();
  }
  InfoDlg::awaitTalk();
  tell(server, 79, [](myWriter& w) { w.writeInt(7), w.writeUTF("Kappa"); });
  EXPECT_TRUE(GameCanvas::getCurrentDialog());
  EXPECT_TRUE(InfoDlg::isWaiting()) << "he wants something else";
}

TEST_F(Dialogs, WhoCannotPayForHisRevivalGoesHomeAtOnce) {
  constexpr int toVillage = -9, reviveHere = -10;
  const auto choose = [&](const std::string& way) {
    GameScr::openRevivalMenu();
    press(way);
    rig.run(0.3);
  };
  server.send(-11, [](myWriter& w) { w.writeByte(0), w.writeShort(200), w.writeShort(360); });
  rig.until(GameScr::isOwnCharDown);
  choose(mResources::deathMenu[3]);
  EXPECT_FALSE(requestsOf(server, reviveHere).empty());
  say("Bạn không đủ lượng");
  rig.run(0.7);
  rig.key(port::Enter);
  EXPECT_FALSE(InfoDlg::isWaiting());
  choose(mResources::deathMenu[2]);
  EXPECT_FALSE(requestsOf(server, toVillage).empty());
}

TEST_F(Dialogs, ATwoFieldDialogForgetsTheLimitOfTheOneBefore) {
  const auto dialog = GameCanvas::getInput2Dlg();
  dialog->setInfo("?", nullptr, 0, 0);
  dialog->firstField->maxLength = 6;
  rig.key(port::Escape);
  dialog->setInfo("?", nullptr, 0, 0);
  rig.tick(2);
  rig.tap(5, 5);  // beside both fields
  rig.tick(2);
  rig.type("Số 1234567890");
  EXPECT_EQ(dialog->firstField->text, "Số 1234567890");
}

TEST_F(Dialogs, ATopUpThatIsOfferedAgainAndAgainIsClosedOnce) {
  for (int i = 0; i < 3; i++) tell(-28, [](myWriter& w) { w.writeByte(-99), w.writeUTF("Nạp thẻ"); });
  rig.tick(2);
  rig.key(port::Escape);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

struct Journeys : Maps {};

TEST_F(Journeys, LeaveAloneWhatThePlayerHasOpen) {
  auto& link = rig.play();
  enter({.id = 2}, link);
  LoginScr::getInstance()->registerFromGame();
  GameCanvas::startOKDlg("Túi đầy");
  enter({.id = 3}, link);
  EXPECT_EQ(shownText(), "Túi đầy");
  EXPECT_TRUE(GameCanvas::getCurrentScreen() == LoginScr::getInstance());
}

// Whoever hunts by himself changes the map every few seconds.
TEST_F(Journeys, TakeNoPressFromWhatLiesOverTheGame) {
  auto& link = rig.play();
  enter({.id = 2}, link);
  GameCanvas::startOKDlg("Túi đầy");
  rig.run(0.6);
  tell(link, -18, Map{.id = 2}.entry());
  rig.program.event({.type = port::Event::Type::KeyDown, .key = port::Enter});
  tell(link, -28, Map{.id = 2}.allTiles());
  rig.tick();
  EXPECT_EQ(shownText(), "");

  const int x = GameCanvas::width - 60, top = GameCanvas::height / 3 + 12;  // the strip of accounts
  rig.play(1, "Naruto"), rig.show(0);
  rig.tap(x, top), rig.press(x, top + 28);
  tell(link, -18, Map{.id = 2}.entry());
  rig.program.event({.type = port::Event::Type::PointerUp, .x = float(x * 2), .y = float((top + 28) * 2)});
  tell(link, -28, Map{.id = 2}.allTiles());
  rig.tick();
  EXPECT_EQ(ClientManager::getActiveTab(), 1);
}

TEST_F(Dialogs, ALongNoticeStaysOnTheScreenAndScrolls) {
  std::string notice;
  for (int i = 0; i < 900; i++) notice += text(i, " ");
  GameCanvas::startOKDlg(notice);
  rig.tick(2);
  const auto box = GameCanvas::getMsgDlg();
  EXPECT_LT(box->boxHeight, GameCanvas::height);
  const auto middle = [&] {
    std::vector<int> row;
    for (int x = 0; x < 400; x++) row.push_back(rig.machine.pixel(GameCanvas::width - 200 + x, GameCanvas::height));
    return row;
  };
  const auto before = middle();
  rig.key(port::Down);
  rig.tick(20);
  EXPECT_NE(middle(), before);
}

TEST_F(Dialogs, APersonalFormWaitsUntilItsPlayerLooks) {
  rig.show(1);
  rig.in(0, [] { RegisterScr::setIsPersonalInfoRequired(true); });
  rig.tick(5);
  EXPECT_TRUE(rig.in(0, [] { return GameCanvas::getCurrentScreen() == GameScr::instance(); }));
  rig.show(0);
  rig.tick(2);
  EXPECT_TRUE(as<RegisterScr>(GameCanvas::getCurrentScreen()));
  rig.show(1);
  EXPECT_TRUE(rig.in(0, [] { return GameCanvas::getCurrentScreen() == GameScr::instance(); }));
}
}  // namespace
