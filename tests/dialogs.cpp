// Notices, questions and waiting boxes: who may close them, and which key or tap counts as an answer.
#include "buttons.h"
#include "game/fight/revival.h"
#include "game/people/people_panels.h"
#include "login/LoginScr.h"
#include "login/RegisterScr.h"
#include "maps.h"
#include "panel/InfoDlg.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "rig.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/characters/own_action.h"
#include "world/monsters/Mob.h"

namespace {
// Plays the server through a link and the player through keys, taps and passing time, then checks
// which box is shown and which requests were sent. say and invite wait until their text is on the
// screen, whereas sendInvitation returns at once and can pile up invitations behind an open box.
// Reading the requests also removes them, so a check sees just what was sent since the last one.
// Pauses before a key matter, because an Enter that comes too early is not taken as an answer.
struct Dialogs : testing::Test {
  Rig rig;
  Peer::Link& server = rig.play();

  void SetUp() override {
    rig.tick(3);
    // Discards what was sent during the start, so that the tests see only later requests.
    requestsOf(server);
  }
  void say(const std::string& notice) {
    server.send(Cmd::Alert, [&](myWriter& w) { w.writeUTF(notice); });
    rig.until([&] { return shownText() == notice; });
  }
  void sendInvitation(const std::string& name, int id) {
    server.send(Cmd::InviteToParty, [&](myWriter& w) {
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
  // The player's answer to a party invitation; empty if there is none yet.
  std::string_view sentAnswer() {
    for (auto& r : requestsOf(server))
      if (r.is(Cmd::AcceptParty) || r.is(Cmd::DeclineParty)) return nameOf(Cmd(r.command));
    return "";
  }
};

// A box that waits for the reply to a request also closes when the server shows any text, question or menu, because
// that may be the refusal. The box of a login stays open after a toast.
TEST_F(Dialogs, WaitingBoxClosesOnItsReplyOrAnyText) {
  const auto buy = [] { return GameCanvas::startWaitFor(awaited::Purchase); };
  for (const Cmd answer : {Cmd::Buy, Cmd::Toast, Cmd::Alert, Cmd::Input, Cmd::ServerMenu, Cmd::Question}) {
    EXPECT_TRUE(buy());
    EXPECT_FALSE(buy()) << "a second purchase must wait for the reply to the first one";
    EXPECT_TRUE(awaited::tryBegin(awaited::Sale)) << "a sale must not wait for the reply to a purchase";
    // The layouts differ: Buy carries three numbers and no text, Question has a byte before its
    // text, and Input has a short after it.
    tell(server, answer, [&](myWriter& w) {
      if (answer == Cmd::Buy) return w.writeInt(1), w.writeInt(2), w.writeInt(3);
      if (answer == Cmd::Question) w.writeByte(1);
      w.writeUTF("Mua thật chứ?");
      if (answer == Cmd::Input) w.writeShort(3);
    });
    rig.run(answer == Cmd::Toast ? 0.6 : 0.1);
    EXPECT_FALSE(GameCanvas::isWaiting()) << nameOf(answer);
    // Ends the sale that was begun above, so that the next round can begin one again.
    awaited::end(awaited::Sale);
    GameCanvas::endDialogs();
    GameCanvas::getMenu()->isShowing = false;
  }
  GameCanvas::startWaitDlg();
  tell(server, Cmd::Toast, [](myWriter& w) { w.writeUTF("Bạn đang xếp hàng"); });
  rig.tick(2);
  EXPECT_TRUE(GameCanvas::isWaiting());
}

TEST_F(Dialogs, MissingReplyIsReportedAfterEightSecondsAlsoInTheBackground) {
  rig.play(1, "Naruto");
  GameCanvas::startWaitFor(awaited::Purchase);
  rig.run(7);
  EXPECT_TRUE(GameCanvas::isWaiting());
  rig.show(1);
  // Together with the 7 seconds before, this makes 8.5, so the limit of eight seconds passes while
  // the other account is shown.
  rig.run(1.5);
  rig.show(0);
  EXPECT_FALSE(GameCanvas::isWaiting());
  ASSERT_FALSE(InfoMe::isEmpty());
  EXPECT_EQ(InfoMe::getRows().firstElement()->text, "Máy chủ chưa trả lời.");
}

TEST_F(Dialogs, EitherEnterKeyAnswers) {
  for (const int key : {port::Enter, port::KeypadEnter}) {
    GameCanvas::startOKDlg("Túi đầy");
    // Gives the box time to accept Enter. Without the pause the key could be ignored as a
    // repetition.
    rig.run(0.6);
    rig.key(key);
    EXPECT_FALSE(GameCanvas::getCurrentDialog()) << key;
  }
}

// Several players invite the character again and again, and the player answers late.
TEST_F(Dialogs, InvitationsWaitForEachOtherAndExpire) {
  const auto answer = [&](int key) {
    rig.run(0.6);
    rig.key(key);
    return sentAnswer();
  };
  invite("Lan", 7), sendInvitation("Minh", 8);
  // Ten more invitations arrive from the same two players. They must not add questions, so no
  // dialog may be left once Lan and Minh have each been answered.
  for (int i = 0; i < 5; i++) rig.run(0.2), sendInvitation("Lan", 7), sendInvitation("Minh", 8);
  rig.key(port::Enter);
  EXPECT_EQ(sentAnswer(), "AcceptParty") << "repeated invitations must not replace the question that is shown";
  EXPECT_TRUE(shownText().starts_with("Minh"));
  EXPECT_EQ(answer(port::Escape), "DeclineParty");
  EXPECT_FALSE(GameCanvas::getCurrentDialog());

  // At the end Lan's invitation is 150 seconds old and Minh's is 60. Only the first has passed the
  // limit of 120 seconds, so it must vanish although it was already on the screen.
  invite("Lan", 7), rig.pass(90), sendInvitation("Minh", 8), rig.pass(60);
  rig.tick(3);
  EXPECT_TRUE(shownText().starts_with("Minh")) << "an invitation that has waited for two minutes must be dropped";
  EXPECT_EQ(answer(port::Escape), "DeclineParty");
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

TEST_F(Dialogs, DeclinedPlayerCanInviteAgainAtOnce) {
  // An answered invitation must not make the next one from the same player count as a repetition,
  // so each round has to show a new question.
  for (int i = 0; i < 4; i++) {
    invite("Lan", 7);
    rig.key(port::Escape);
    EXPECT_EQ(sentAnswer(), "DeclineParty");
  }
}

TEST_F(Dialogs, RepeatedEnterDoesNotCancelWhatTheFirstHasStarted) {
  int cancelled = 0;
  GameCanvas::startCancelDlg("Xin chờ", [&] { cancelled++; });
  // The fifth press comes a full second after the box was opened and still must not cancel. Only
  // the press after a pause of 1.1 seconds counts.
  for (int i = 0; i < 5; i++) rig.run(0.2), rig.key(port::Enter);
  EXPECT_EQ(cancelled, 0);
  rig.run(1.1), rig.key(port::Enter);
  EXPECT_EQ(cancelled, 1);
}

TEST_F(Dialogs, WaitMessageOfTheServerDoesNotBlockInput) {
  tell(Cmd::Wait, [](myWriter& w) { w.writeUTF("Đang tải"); });
  rig.run(1);
  // The message is still visible after a second, but it must not be the kind of box that holds
  // back input.
  EXPECT_TRUE(InfoDlg::isShow());
  EXPECT_FALSE(InfoDlg::isWaiting());
}

TEST_F(Dialogs, UnusedKeyDoesNotReachTheNextAccount) {
  rig.play(1, "Naruto");
  // While this box waits, the key is not used. It must then be dropped, because otherwise it would
  // open the menu of the account that is shown next.
  InfoDlg::showWait("");
  rig.key(port::F3);  // the key of the main menu
  InfoDlg::hide();
  rig.show(1);
  rig.tick(3);
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
}

TEST_F(Dialogs, PlayerWithoutGoldCanReturnToTheVillageAtOnce) {
  const auto choose = [&](const std::string& way) {
    GameScr::openRevivalMenu();
    press(way);
    rig.run(0.3);
  };
  server.send(Cmd::OwnDeath, [](myWriter& w) { w.writeByte(0), w.writeShort(200), w.writeShort(360); });
  rig.until(GameScr::isOwnCharDown);
  choose(mResources::deathMenu[3]);
  EXPECT_FALSE(requestsOf(server, Cmd::Revive).empty());
  // The server refuses the revival with a plain notice. This must also end the wait for the first
  // request, or the second choice could not be sent.
  say("Bạn không đủ lượng");
  rig.run(0.7);
  rig.key(port::Enter);
  EXPECT_FALSE(InfoDlg::isWaiting());
  choose(mResources::deathMenu[2]);
  EXPECT_FALSE(requestsOf(server, Cmd::ReturnToVillage).empty());
}

TEST_F(Dialogs, DialogWithTwoFieldsDoesNotKeepTheLimitOfTheLastOne) {
  const auto dialog = GameCanvas::getInput2Dlg();
  dialog->setInfo("?", nullptr, 0, 0);
  // Stands for an earlier use of the dialog with a short limit. The text typed later has 13
  // characters and must arrive complete, so setInfo has to lift this limit.
  dialog->firstField->maxLength = 6;
  rig.key(port::Escape);
  dialog->setInfo("?", nullptr, 0, 0);
  rig.tick(2);
  rig.tap(5, 5);  // taps beside both fields
  rig.tick(2);
  rig.type("Số 1234567890");
  EXPECT_EQ(dialog->firstField->text, "Số 1234567890");
}

TEST_F(Dialogs, RepeatedTopUpDialogClosesWithOneKey) {
  // Each repetition must take the place of the open dialog. If they were stacked, a single Escape
  // would leave two of them.
  for (int i = 0; i < 3; i++) tell(Cmd::TopUpCard, [](myWriter& w) { w.writeUTF("Nạp thẻ"); });
  rig.tick(2);
  rig.key(port::Escape);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

struct Journeys : Maps {};

TEST_F(Journeys, LeaveAloneWhatThePlayerHasOpen) {
  auto& link = rig.play();
  enter({.id = 2}, link);
  LoginScr::getInstance()->openRegistration();
  GameCanvas::startOKDlg("Túi đầy");
  // This second map arrives while the registration and a notice are open. Neither may be closed by
  // it.
  enter({.id = 3}, link);
  EXPECT_EQ(shownText(), "Túi đầy");
  EXPECT_TRUE(GameCanvas::getCurrentScreen() == LoginScr::getInstance());
}

// During automatic play the map may change every few seconds. If that happens during a key press or a click, the notice
// or button must still react.
TEST_F(Journeys, MapChangeDuringAPressDoesNotCancelIt) {
  auto& link = rig.play();
  enter({.id = 2}, link);
  GameCanvas::startOKDlg("Túi đầy");
  rig.run(0.6);
  // A map change comes in two messages, and the key goes down between them. The raw event is used
  // because rig.key would send a whole key press.
  tell(link, Cmd::MapEntry, Map{.id = 2}.entry());
  rig.program.event({.type = port::Event::Type::KeyDown, .key = port::Enter});
  tell(link, Cmd::MapTemplate, Map{.id = 2}.allTiles());
  rig.tick();
  EXPECT_EQ(shownText(), "");

  const int x = GameCanvas::width - 60, top = GameCanvas::height / 3 + 12;  // the strip of accounts
  rig.play(1, "Naruto"), rig.show(0);
  rig.tap(x, top), rig.press(x, top + 28);
  tell(link, Cmd::MapEntry, Map{.id = 2}.entry());
  // The button was pressed before the map change and is released in the middle of it. Raw events
  // count in window pixels, two for each canvas unit here, hence the doubled coordinates.
  rig.program.event({.type = port::Event::Type::PointerUp, .x = float(x * 2), .y = float((top + 28) * 2)});
  tell(link, Cmd::MapTemplate, Map{.id = 2}.allTiles());
  rig.tick();
  EXPECT_EQ(ClientManager::getShownTab(), 1);
}

TEST_F(Dialogs, ALongNoticeStaysOnTheScreenAndScrolls) {
  std::string notice;
  // The numbers and spaces make 3490 characters, far more than fit on the screen.
  for (int i = 0; i < 900; i++) notice += text(i, " ");
  GameCanvas::startOKDlg(notice);
  rig.tick(2);
  const auto box = GameCanvas::getMsgDlg();
  EXPECT_LT(box->boxHeight, GameCanvas::height);
  const auto middle = [&] {
    std::vector<int> row;
    // Reads 400 pixels around the centre of the window. As the window has twice the canvas size,
    // its centre lies at x = width and y = height in pixels.
    for (int x = 0; x < 400; x++) row.push_back(rig.machine.pixel(GameCanvas::width - 200 + x, GameCanvas::height));
    return row;
  };
  const auto before = middle();
  rig.key(port::Down);
  rig.tick(20);
  EXPECT_NE(middle(), before);
}

TEST_F(Dialogs, PersonalInfoFormOpensWhenItsAccountIsShown) {
  rig.show(1);
  rig.in(0, [] { RegisterScr::setIsPersonalInfoRequired(true); });
  // The hidden account has time to react, but the form must not open until that account is shown.
  rig.tick(5);
  EXPECT_TRUE(rig.in(0, [] { return GameCanvas::getCurrentScreen() == GameScr::instance(); }));
  rig.show(0);
  rig.tick(2);
  EXPECT_TRUE(as<RegisterScr>(GameCanvas::getCurrentScreen()));
  rig.show(1);
  // Hiding the account again must also bring it back from the form to the game.
  EXPECT_TRUE(rig.in(0, [] { return GameCanvas::getCurrentScreen() == GameScr::instance(); }));
}
}  // namespace
