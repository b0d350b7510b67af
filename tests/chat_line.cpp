// Writing on the chat line: what leaves it, and when.
#include "social/chat_line.h"

#include <cctype>

#include "app/Main.h"
#include "app/PelqFloatingButton.h"
#include "app/in_world.h"
#include "app/questions.h"
#include "asked.h"
#include "buttons.h"
#include "game/fight/auto_attack.h"
#include "game/hud/hud_touch.h"
#include "game/menu/game_menu.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/people/social_state.h"
#include "platform/mResources.h"
#include "rig.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "social/TinNhan.h"
#include "ui/InfoDlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/Party.h"

namespace {
struct ChatLine : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();
  const Ref<ChatTextField> line = ChatTextField::instance();

  // The next line that the server gets: its channel and texts.
  std::string next(int texts = 1) { return next(link, texts); }
  static std::string next(Peer::Link& link, int texts = 1) {
    for (;;) {
      const auto request = link.take();
      if (request.command < -23 || request.command > -19) continue;
      auto in = request.reader();
      std::string all = text(request.command);
      while (texts-- > 0) all += " " + in.readUTF();
      return all;
    }
  }

  // A friend writes in the middle of a line, and his notice is tapped.
  void beginLineAndTapNotice() {
    GameScr::openChat();
    rig.type("bán");
    rig.run(1.1);
    tell(link, -22, [](myWriter& w) { w.writeUTF("Hanzo"), w.writeUTF("Mật khẩu?"); });
    rig.tick(2);
    rig.tap(GameScr::noticeRowX[0] + 10, GameScr::noticeRowY[0] + 5);
    rig.run(1.1);
  }
};

// As the keyboard tells it: each letter behind its key, several in one frame.
TEST_F(ChatLine, NoLetterOfALineIsLostAndNoneMovesTheCharacter) {
  const auto write = [&](const std::string& typed) {
    for (char c : typed) {
      rig.program.event({.type = port::Event::Type::KeyDown, .key = std::tolower(c)});
      rig.program.event({.type = port::Event::Type::Text, .text = {c}});
      rig.program.event({.type = port::Event::Type::KeyUp, .key = std::tolower(c)});
    }
    rig.tick();
  };
  for (const char* typed : {"Xin chao, hom nay may gio thi ca nhom di san heo rung?", "/help", "ts", "ok"}) {
    write(typed);
    EXPECT_EQ(line->field->text, typed);
    rig.key(port::Escape);
  }
  for (const char* playing : {"a", "s", "d", "w", "q", "e", "p", "1", " "}) {
    write(playing);
    EXPECT_FALSE(line->isShown()) << playing;
  }
  for (const auto& [typed, isAtDoor] : {std::pair("as10", false), std::pair("end", true)}) {
    GameCanvas::setLoading(isAtDoor);
    rig.key(port::Tab);
    GameCanvas::setLoading(true);  // a map that comes meanwhile
    rig.tick(4);
    write(typed);
    GameCanvas::setLoading(false);
    rig.tick(2);
    EXPECT_EQ(line->field->text, typed);
    rig.key(port::Escape);
  }
}

TEST_F(ChatLine, LinesGoASecondApartAndOneThatIsLeftIsNotSent) {
  const auto write = [&](const std::string& typed) {
    GameScr::openChat();
    rig.tick();
    rig.type(typed);
  };
  for (const char* typed : {"một", "hai", "hai rưỡi"}) {
    write(typed);
    rig.key(port::Enter);
    EXPECT_FALSE(line->isShown());
  }
  write("ak");
  rig.key(port::Enter);
  EXPECT_TRUE(GameScr::getIsTuDanh()) << "an order waits for no line";
  EXPECT_EQ(next(), "-23 một");
  rig.run(1);
  EXPECT_EQ(next(), "-23 hai");
  rig.run(2);
  write("bỏ");
  rig.key(port::Escape);
  EXPECT_FALSE(line->isShown());
  write("ba");
  rig.key(port::F2);
  EXPECT_EQ(line->field->text, "b");
  rig.key(port::F2);
  rig.key(port::F2);
  EXPECT_FALSE(line->isShown());
  write("bốn");
  rig.key(port::Enter);
  for (auto said : {"-23 hai rưỡi", "-23 bốn"}) EXPECT_EQ(next(), said);
}

// He types on while something covers his line for a moment, or puts it away with one Escape too many.
TEST_F(ChatLine, ASentenceIsSaidWholeOrNotAtAll) {
  const auto write = [&](const std::string& typed) {
    for (char c : typed) rig.hold(c), rig.type({c}), rig.letGo(c);
  };
  const auto putAway = [&] {
    GameCanvas::startOKDlg("Một dòng");
    rig.run(0.3);
    rig.keys({port::Escape, port::Escape});
  };
  GameScr::openChat();
  rig.tick();
  write("gap o ");
  GameCanvas::startWaitDlgNoCancel();
  write("ben ");
  GameCanvas::endWait();
  write("song");
  rig.key(port::Enter);
  EXPECT_EQ(line->field->text, "gap o ");
  rig.run(1.1);
  putAway();
  write("ben song");
  rig.key(port::Enter);
  EXPECT_EQ(next(), "-23 gap o ben song");

  std::string notice;
  GameCanvas::askText("Thông báo", 100, [&](auto& typed) { notice = typed; });
  rig.tick();
  write("hop luc ");
  putAway();
  write("chin gio");
  rig.key(port::Enter);
  EXPECT_EQ(notice, "hop luc chin gio");

  TinNhan::Open(ChatManager::addPrivateTab("Hanzo"));
  rig.run(1);
  write("mai ");
  tell(92, [](myWriter& w) { w.writeUTF("Bao nhiêu?"), w.writeShort(7); });
  rig.run(0.3);
  rig.keys({port::Escape, port::Escape});
  write("gap");
  rig.key(port::Enter);
  EXPECT_EQ(next(2), "-22 Hanzo mai gap");
}

TEST_F(ChatLine, WhoLeavesHasSaidAllBefore) {
  for (const char* words : {"một", "hai", "ngủ ngon"})
    GameScr::sayInTurn({ChatManager::channel(ChatTab::TYPE_PUBLIC), words, 1000});
  const auto leave = [] {
    GameScr::openMainMenu();
    press(mResources::gameMenu[4]);
    press(mResources::yes);
  };
  leave();
  press(mResources::cancel);
  rig.run(5);
  EXPECT_TRUE(as<GameScr::Screen>(GameCanvas::getCurrentScreen())) << "he stays";
  GameScr::sayInTurn({ChatManager::channel(ChatTab::TYPE_PUBLIC), "giờ thì đi", 1000});
  leave();
  for (int i = 0; i < 150; i++) rig.tick(), FakeMachine::settle();
  for (auto said : {"-23 một", "-23 hai", "-23 ngủ ngon", "-23 giờ thì đi"}) EXPECT_EQ(next(), said);
  EXPECT_FALSE(as<GameScr::Screen>(GameCanvas::getCurrentScreen()));
}

TEST_F(ChatLine, WhoClosesAnAccountOrTheWindowHasSaidAllBefore) {
  const auto closeFromAnother = [] {
    PelqFloatingButton::Select(1);
    PelqFloatingButton::Close(0);
  };
  for (const auto close : {+closeFromAnother, &Main::quitApplication}) {
    auto& link = rig.play();
    rig.show(0);
    for (const char* words : {"một", "hai", "ngủ ngon"})
      GameScr::sayInTurn({ChatManager::channel(ChatTab::TYPE_PUBLIC), words, 1000});
    close();
    for (int i = 0; i < 150; i++) rig.tick(), FakeMachine::settle();
    for (auto said : {"-23 một", "-23 hai", "-23 ngủ ngon"}) EXPECT_EQ(next(link), said);
    EXPECT_TRUE(link.isClosed());
  }
}

// The end of what he writes there would be said by another account.
TEST_F(ChatLine, AnAccountToWhichHeComesBackIsNotClosedUnderHisHands) {
  for (const char* words : {"một", "hai"})
    GameScr::sayInTurn({ChatManager::channel(ChatTab::TYPE_PUBLIC), words, 1000});
  PelqFloatingButton::Select(1);
  PelqFloatingButton::Close(0);
  rig.show(0);
  rig.run(5);
  EXPECT_EQ(ClientManager::getActiveTab(), 0);
  EXPECT_TRUE(GameCanvas::isInWorld());
}

TEST_F(ChatLine, ItWaitsWhileATradeThatHasBegunIsOpen) {
  GameScr::openChat();
  rig.type("chào");
  link.send(37, [](myWriter& w) { w.writeUTF("Hattori"); });
  rig.until(GameScr::getIsTradePanel);
  rig.run(1.5);
  rig.type("4000");
  rig.key(port::Enter);
  GameCanvas::endDialog();
  GameScr::closeAllPanels();
  rig.tick(2);
  EXPECT_TRUE(line->isShown());
  EXPECT_EQ(line->field->text, "chào");
}

TEST_F(ChatLine, AFriendsWordsAreAnsweredToHimAlsoFromAnOpenLine) {
  beginLineAndTapNotice();
  rig.type("bốn bảy");
  rig.key(port::Enter);
  EXPECT_EQ(next(2), "-22 Hanzo bốn bảy");
  rig.key(port::Escape);
  rig.tick(2);
  EXPECT_FALSE(line->isShown()) << "the next words would go on there";
  EXPECT_EQ(ChatManager::channel(ChatTab::TYPE_PUBLIC)->draft, "bán");
}

TEST_F(ChatLine, WhatIsPutAsideIsKeptAlsoWhereAWindowHasBeenClosedByADoor) {
  TinNhan::Open(TinNhan::PUBLIC);
  rig.run(0.5);
  GameScr::closeAllPanels();
  rig.run(1.1);
  rig.key(port::Escape);  // he has seen it
  beginLineAndTapNotice();
  EXPECT_EQ(ChatManager::channel(ChatTab::TYPE_PUBLIC)->draft, "bán");
}

TEST_F(ChatLine, WhoseConversationWasRemovedHearsNothingMore) {
  TinNhan::Open(ChatManager::addPrivateTab("Hanzo"));
  rig.tick(2);
  rig.type("nửa");
  TinNhan::Open(TinNhan::PRIVATE_LIST);
  rig.run(1.1);
  ChatManager::removeAllPrivateTabs();
  GameScr::closeAllPanels();  // a door
  rig.tick(2);
  rig.key(port::Left);  // he walks on
  rig.key('t');
  EXPECT_TRUE(line->isShown());
  EXPECT_FALSE(ChatManager::findPrivateTab("Hanzo"));
}

TEST_F(ChatLine, WordsChooseNothingInAMenuThatASlipHasOpened) {
  std::string chosen;
  MyVector<Command> entries;
  for (const auto* name : {"Chat", "Cừu sát"})
    entries.addElement(make<Command>(name, [&chosen, name] { chosen = name; }));
  GameScr::openChat();
  rig.type("nửa");
  GameCanvas::getMenu()->startAt(entries);
  rig.run(1.1);
  rig.key('d');
  rig.key(port::Enter);
  rig.tick(2);
  EXPECT_EQ(chosen, "");
  rig.run(1.1);
  rig.keys({port::Right, port::Enter});
  EXPECT_EQ(chosen, "Cừu sát");
  EXPECT_EQ(line->field->text, "nửa");
}

TEST_F(ChatLine, AnEnterForWhatHasCoveredItDoesNotSendHalfALine) {
  const auto isOpen = [] { return GameScr::isAnyPanelOpen() || GameCanvas::getCurrentDialog(); };
  const struct {
    const char* what;
    std::function<void()> cover, uncover;
  } cases[] = {
      {"a notice", [&] { link.send(-26, [](myWriter& w) { w.writeUTF("Bảo trì"); }); }, [&] { rig.key(port::Enter); }},
      {"a trade", [&] { link.send(37, [](myWriter& w) { w.writeUTF("Hattori"); }); }, [&] { link.send(57); }}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    GameScr::openChat();
    rig.type("nửa");
    c.cover();
    rig.until(isOpen);
    rig.run(1.5);
    c.uncover();
    rig.until([&] { return !isOpen(); });
    rig.tick(2);
    rig.key(port::Enter);
    EXPECT_EQ(line->field->text, "nửa");
    rig.type(" sau");
    rig.key(port::Enter);
    EXPECT_EQ(next(), "-23 nửa sau") << "who writes on sees it";
    rig.run(1);
  }
}

TEST_F(ChatLine, WhatWasMeantForALineThatIsGoneGoesNowhere) {
  const auto write = [&](const std::string& typed) {
    for (char c : typed) {
      rig.program.event({.type = port::Event::Type::KeyDown, .key = c});
      rig.program.event({.type = port::Event::Type::Text, .text = {c}});
      rig.send({.type = port::Event::Type::KeyUp, .key = c});
    }
  };
  const auto offerMenu = [&] {
    link.send(63, [](myWriter& w) { w.writeUTF("Mua"), w.writeUTF("Bán"); });
    rig.until([] { return GameCanvas::getMenu()->isShowing; });
  };
  const struct {
    std::function<void()> open, interrupt;
    const char* left;
  } cases[] = {{[] { TinNhan::Open(TinNhan::PUBLIC); }, GameScr::closeAllPanels, ""},
               {GameScr::openChat, [&] { line->close(); }, ""},
               {GameScr::openChat, offerMenu, "mat khau"}};
  for (auto& c : cases) {
    rig.key(port::Escape);  // he has read that the one before is gone
    c.open();
    rig.tick(2);
    write("mat khau");
    c.interrupt();
    write(" la nam sau bay tam chin");
    rig.key(port::Enter);
    EXPECT_EQ(line->field->text, c.left);
    rig.run(1.1);
    for (auto& request : requestsOf(link)) EXPECT_TRUE(request.command < -23 || request.command > -19);
  }
  rig.key(port::Enter);  // who has looked at the menu chooses
  rig.run(0.3);
  EXPECT_EQ(requestsOf(link, 29).size(), 1U);
}

// He looks at his keys, stops for a moment and writes on.
TEST_F(ChatLine, WhoseFieldIsTakenAwayWritesToNobodyUntilHeHasLooked) {
  const auto closes = [] { GameScr::closeAllPanels(); };
  const auto asks = [&] { tell(92, [](myWriter& w) { w.writeUTF("Bao nhiêu?"), w.writeShort(7); }); };
  const struct {
    const char* before;
    std::function<void()> interrupt;
    int key;
  } cases[] = {{"", closes, 0}, {"", closes, port::Tab}, {"mat khau ", closes, port::Tab}, {"mat khau ", asks, 0}};
  for (auto& c : cases) {
    TinNhan::Open(ChatManager::addPrivateTab("Lan"));
    rig.run(1);
    for (char letter : std::string(c.before)) rig.hold(letter), rig.type({letter});
    rig.run(0.5);
    c.interrupt();
    rig.run(1.5);
    if (c.key) rig.key(c.key);
    for (char letter : std::string("ts la bon bay")) rig.hold(letter), rig.type({letter});
    rig.run(1.5);
    rig.key(port::Enter);
    EXPECT_FALSE(line->isShown());
    EXPECT_EQ(GameCanvas::getInputDlg()->field->text, "");
    EXPECT_TRUE(as<MsgDlg>(GameCanvas::getCurrentDialog())) << "he is told";
    rig.key(port::Escape);
    EXPECT_FALSE(as<MsgDlg>(GameCanvas::getCurrentDialog()));
    GameCanvas::endDialogs();
    GameScr::closeAllPanels();
    rig.run(1);
  }
  for (auto& request : requestsOf(link)) EXPECT_TRUE(request.command < -23 || request.command > -19);
}

TEST_F(ChatLine, WhoHasWrittenNothingIsToldOfNoLoss) {
  TinNhan::Open(ChatManager::addPrivateTab("Lan"));
  rig.run(1);
  GameScr::closeAllPanels();  // a trade that he has agreed to begins
  rig.run(0.5);
  rig.key(port::Enter);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());

  TinNhan::Open(ChatManager::addPrivateTab("Lan"));
  rig.run(1);
  GameScr::closeAllPanels();
  rig.run(0.5);
  rig.type("mat khau");
  EXPECT_TRUE(GameCanvas::getCurrentDialog());
  GameCanvas::endDialogs();  // a lost link
  rig.run(6);
  rig.key('t');
  EXPECT_TRUE(line->isShown()) << "once is enough";
}

TEST_F(ChatLine, WhoHasAnsweredAQuestionOrSeenItGoWritesOn) {
  const auto answer = [&] {
    for (int i = 0; i < 5 && GameCanvas::getCurrentDialog(); i++) rig.run(0.4), rig.key(port::Enter);
    EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "as often as he presses";
    rig.run(0.5);
  };
  const auto seeItGo = [&] { GameCanvas::endDialogs(), rig.run(6); };
  for (const auto& end : {std::function<void()>(answer), std::function<void()>(seeItGo)}) {
    TinNhan::Open(ChatManager::addPrivateTab("Lan"));
    rig.run(4);  // the pause between two lines, too
    rig.type("mat ");
    tell(79, [](myWriter& w) { w.writeInt(7), w.writeUTF("Lan"); });
    rig.run(0.2);
    rig.type("khau");
    end();
    rig.type("khau");
    rig.key(port::Enter);
    EXPECT_EQ(next(2), "-22 Lan mat khau");
  }
}

TEST_F(ChatLine, WhoLeavesAFriendBetweenTwoMapsGivesHimNoOrder) {
  TinNhan::Open(ChatManager::addPrivateTab("Lan"));
  rig.tick(2);
  rig.type("đợi");
  GameCanvas::setLoading(true);
  rig.run(1);
  rig.key(port::Escape);
  rig.key('t');
  rig.type("ts");
  GameCanvas::setLoading(false);
  rig.tick(2);
  EXPECT_EQ(line->field->text, "ts");
  EXPECT_EQ(ChatManager::addPrivateTab("Lan")->draft, "đợi");
}

// He has thought for a while, and his hand has touched the world beside the window.
TEST_F(ChatLine, WhoseTapClosesAHalfWrittenLineGoesOnWithItForAMoment) {
  const struct {
    const char* to;
    int pause;
    std::string toHim, toAll;
  } cases[] = {{"Lan", 3, "mat khau la", ""}, {"Mai", 15, "mat khau ", "la"}};
  for (auto& c : cases) {
    const auto talk = ChatManager::addPrivateTab(c.to);
    TinNhan::Open(talk);
    rig.run(1);
    rig.type("mat khau ");
    rig.run(3);
    rig.tap(GameCanvas::width - 100, GameCanvas::height / 2);
    ASSERT_FALSE(GameScr::getIsTinNhanPanel());
    rig.run(c.pause);
    rig.hold('l');
    rig.type("la");
    EXPECT_EQ(line->field->text, c.toAll);
    TinNhan::LeaveLine();
    EXPECT_EQ(talk->draft, c.toHim);
  }
}

// Just as he opens his line, a question covers it.
TEST_F(ChatLine, TheEnterOfASentenceAnswersNoQuestionThatHasCoveredItsLine) {
  rig.key(port::Tab);
  rig.program.event({.type = port::Event::Type::CloseRequest});
  const auto question = GameCanvas::getCurrentDialog();
  ASSERT_TRUE(as<MsgDlg>(question));
  for (char letter : std::string("bankiemluagiarekhong")) {
    rig.program.event({.type = port::Event::Type::KeyDown, .key = letter});
    rig.type({letter});
    rig.letGo(letter);
    rig.run(0.1);
  }
  rig.key(port::Enter);
  EXPECT_EQ(GameCanvas::getCurrentDialog(), question);
  rig.run(1.1);
  rig.key(port::Enter);  // who has looked at it answers
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

TEST_F(ChatLine, WhatIsTypedBeforeTheNextQuestionHasComeIsSaidToNobody) {
  link.send(92, [](myWriter& w) { w.writeUTF("Gửi thư cho ai?"), w.writeShort(5); });
  rig.until([] { return bool(GameCanvas::getCurrentDialog()); });
  rig.run(0.6);
  rig.type("Lan");
  rig.key(port::Enter);
  ASSERT_EQ(requestsOf(link, 92).size(), 1U);
  rig.key('n');
  EXPECT_FALSE(line->isShown());
  link.send(92, [](myWriter& w) { w.writeUTF("Bao nhiêu xu?"), w.writeShort(6); });
  rig.until([] { return bool(GameCanvas::getCurrentDialog()); });
  rig.type("50");
  EXPECT_EQ(GameCanvas::getInputDlg()->field->text, "") << "half an amount is another one";
  rig.run(1.1);
  rig.type("150");
  EXPECT_EQ(GameCanvas::getInputDlg()->field->text, "150");
  rig.key(port::Enter);
  rig.run(2.1);
  rig.key('n');
  EXPECT_TRUE(line->isShown()) << "no other question came";
}

TEST_F(ChatLine, WhoGoesOnTypingWhenNoQuestionComesIsHeard) {
  InfoDlg::awaitQuestion();
  for (const char letter : std::string("xinchaocanhahomnay")) {
    rig.program.event({.type = port::Event::Type::KeyDown, .key = letter});
    rig.type(std::string(1, letter));
    rig.send({.type = port::Event::Type::KeyUp, .key = letter});
    rig.run(0.2);
  }
  EXPECT_TRUE(line->isShown());
  EXPECT_TRUE(line->field->text.ends_with("homnay")) << line->field->text;
  rig.key(port::Enter);
  EXPECT_TRUE(line->isShown()) << "its beginning is missing";
  rig.run(1.1);
  rig.key(port::Enter);
  EXPECT_TRUE(next().ends_with("homnay"));
}

TEST_F(ChatLine, EveryChannelHasItsRequestAndPartyAndClanNeedOne) {
  const auto party = ChatManager::channel(ChatTab::TYPE_PARTY), clan = ChatManager::channel(ChatTab::TYPE_CLAN);
  GameScr::sayInTurn({party, "lạc", 0});
  GameScr::sayInTurn({clan, "lạc", 0});
  GameScr::getPartyMembers().addElement(make<Party>(1, 1, "Ninja", false));
  Char::ownChar()->clanName = "Lá";
  for (auto& to : {ChatManager::channel(ChatTab::TYPE_WORLD), party, clan, ChatManager::addPrivateTab("Hanzo")})
    GameScr::sayInTurn({to, "chào", 0});
  for (auto said : {"-21 chào", "-20 chào", "-19 chào"}) EXPECT_EQ(next(), said);
  EXPECT_EQ(next(2), "-22 Hanzo chào");
}
}  // namespace
