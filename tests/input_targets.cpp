// Keys, letters and clicks: each must reach the right text field, dialog or account. ui/canvas_dialogs.h has the rules
// for dialogs.
#include <cctype>

#include "buttons.h"
#include "game/fight/revival.h"
#include "game/people/people_panels.h"
#include "maps.h"
#include "panel/Panel.h"
#include "platform/mResources.h"
#include "server_role.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "social/TinNhan.h"
#include "social/chat_line.h"
#include "social/messages/message_input.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/monsters/Mob.h"

namespace {
// Plays one account on a map with two other players and sends it keys, letters, clicks and
// messages of the server. Tests disturb the player at a chosen moment with disturb, type with
// write, and then compare what said returns with what the player meant to send. Since said reads
// the requests off the connection, each call covers just the time since the previous one.
struct InputTargets : Maps {
  Peer::Link& link = rig.play();

  void SetUp() override {
    enter({.id = 2}, link);
    // AskTrade carries an id without a name, so player 7 has to be on the map for the question to
    // be able to name Lan.
    for (const int id : {7, 8}) {
      const auto other = make<Char>();
      other->charId = id;
      other->name = id == 7 ? "Lan" : "Minh";
      GameScr::getCharsInMap().addElement(other);
    }
    // Entering the map may have caused requests. They are dropped here so that the first said of a
    // test starts from nothing.
    requestsOf(link);
  }
  // Types like a keyboard: each letter comes after its key.
  void write(const std::string& words) {
    // A letter is a single byte here, so the words must be ASCII; an accented letter would be torn
    // into invalid pieces. With 0.1 seconds a letter, ten letters take a second, which matters for
    // questions that wait for a pause.
    for (const char letter : words) {
      rig.program.event({.type = port::Event::Type::KeyDown, .key = letter});
      rig.program.event({.type = port::Event::Type::Text, .text = {letter}});
      rig.program.event({.type = port::Event::Type::KeyUp, .key = letter});
      rig.run(0.1);
    }
  }
  // The words that the player has sent since the last call: chat lines as "to: words", answers to questions by their
  // command.
  std::vector<std::string> said() {
    std::vector<std::string> all;
    for (auto& request : requestsOf(link)) {
      auto in = request.reader();
      // In a private line the receiver stands before the words, so it must be read first; the
      // other chat commands carry no name and are listed as "all".
      const auto to = request.is(Cmd::PrivateChat) ? in.readUTF() : "all";
      // The chat commands are recognised as a range of command numbers from MapChat to ClanChat.
      // Requests that are neither chat nor an answer are left out, so walking or attacking doesn't
      // disturb the comparisons.
      if (request.command <= firstByte(Cmd::ClanChat) && request.command >= firstByte(Cmd::MapChat))
        all.push_back(to + ": " + in.readUTF());
      else if (isAnswer(Cmd(request.command))) all.emplace_back(nameOf(Cmd(request.command)));
    }
    return all;
  }
  // An answer that is missing from this list would go unnoticed by said, and a test that expects
  // silence would pass wrongly. A new kind of question needs its command here.
  static bool isAnswer(Cmd command) {
    constexpr Cmd answers[] = {Cmd::NpcChoice,  Cmd::DeclineParty, Cmd::AcceptTrade, Cmd::RefuseInvitation,
                               Cmd::AcceptDuel, Cmd::AcceptParty,  Cmd::Input,       Cmd::Versus,
                               Cmd::Question,   Cmd::TradeOffer};
    return std::ranges::count(answers, command) > 0;
  }
  // Disturbs the player: each number is another request, question or event.
  void disturb(int what) {
    switch (what % 10) {
      case 0: return tell(link, Cmd::AskTrade, [](myWriter& w) { w.writeInt(7); });
      case 1: return tell(link, Cmd::InviteToParty, [](myWriter& w) { w.writeInt(7), w.writeUTF("Lan"); });
      case 2: return tell(link, Cmd::Question, [](myWriter& w) { w.writeByte(1), w.writeUTF("Vào chứ?"); });
      case 3: return tell(link, Cmd::Alert, [](myWriter& w) { w.writeUTF("Túi đầy"); });
      case 4: return tell(link, Cmd::Input, [](myWriter& w) { w.writeUTF("Bao nhiêu?"), w.writeShort(7); });
      case 5: return tell(link, Cmd::ServerMenu, [](myWriter& w) { w.writeUTF("Mua"), w.writeUTF("Bán"); });
      case 6: return enter({.id = 3}, link);
      case 7:
        return tell(link, Cmd::OwnDeath, [](myWriter& w) { w.writeByte(0), w.writeShort(200), w.writeShort(360); });
      case 8: return tell(link, Cmd::TradeStart, [](myWriter& w) { w.writeUTF("Minh"); });
      case 9: return tell(link, Cmd::Close);  // cancels the trade
    }
  }
};

TEST_F(InputTargets, PrivateLinesArriveCompleteDespiteInterruptions) {
  TinNhan::Open(ChatManager::addPrivateTab("Lan"));
  rig.run(1);
  std::vector<std::string> letter;
  for (const char* line : {"toi nay tam gio", "mat khau la nam sau", "dung noi ai", "gap o ben song", "ngu ngon"}) {
    const auto half = std::string(line).size() / 2;
    const int number = int(letter.size());
    write(std::string(line).substr(0, half));
    // Line number n is interrupted by disturbance 2n in its middle and 2n + 1 after Enter. The
    // five lines thus meet all ten kinds: 0 and 1 for the first, 8 and 9 for the last.
    disturb(2 * number);
    write(std::string(line).substr(half));
    rig.key(port::Enter);
    disturb(2 * number + 1);  // before the player begins the next line
    letter.push_back(std::string("Lan: ") + line);
  }
  // The lines may leave with some delay, so the test waits before it compares. Comparing the whole
  // list also catches an answer sent by accident and a wrong order.
  rig.run(15);
  EXPECT_EQ(said(), letter);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  rig.key(port::Escape), rig.run(1.1);
  EXPECT_FALSE(shownText().empty()) << "questions that have waited must be shown when the player has closed the chat";
}

TEST_F(InputTargets, RepeatedAttackKeyAnswersNoQuestion) {
  const auto own = Char::ownChar();
  const auto mob = make<Mob>(MobStart{.currentHp = 100, .maxHp = 100, .x = own->x, .y = own->y, .status = 2});
  GameScr::getMobs().addElement(mob);
  // All four pauses are shorter than the second after which Enter may answer a question. The
  // slowest, 0.9, comes close to that limit on purpose.
  for (const double pause : {0.1, 0.3, 0.6, 0.9}) {  // seconds between two attacks; the last is that of a slow skill
    own->mobFocus = mob;
    for (int i = 0; i < 12; i++) {
      // Disturbances 0 and 1 come at i = 1 and i = 5; i = 9 is excluded. At least seven more
      // presses therefore follow the second question, the first of them one pause after it has
      // arrived.
      if (i % 4 == 1 && i < 9) disturb(i / 4);
      rig.run(pause), rig.key(port::Enter);
    }
    EXPECT_EQ(said(), std::vector<std::string>()) << pause;
    // Questions left open must not carry over to the next pace.
    GameCanvas::endDialogs();
  }
  disturb(1);
  rig.run(1.1), rig.key(port::Enter);
  EXPECT_EQ(said(), std::vector<std::string>{"AcceptParty"})
      << "after a pause of a second, Enter must answer the question";
}

TEST_F(InputTargets, EnterAnswersAtOnceAfterAnAccountWasShown) {
  rig.play(1, "Naruto"), rig.show(1);
  link.send(Cmd::AskTrade, [](myWriter& w) { w.writeInt(7); });
  // The question arrived while account 1 was on the screen. Showing account 0 again must not start
  // a new waiting time, so Enter works after 0.1 seconds.
  rig.run(3), rig.show(0);
  rig.run(0.1), rig.key(port::Enter);
  EXPECT_EQ(said(), std::vector<std::string>{"AcceptTrade"});
}

TEST_F(InputTargets, EnterThatSendsALineAnswersNoQuestion) {
  disturb(0);
  // The 19 letters take 1.9 seconds, so the question has been open for longer than a second when
  // Enter comes. It must be the typing that keeps Enter from answering. The words aren't sent as a
  // chat line either, and the question stays open.
  write("ban kiem lua gia re");
  rig.key(port::Enter);
  EXPECT_EQ(said(), std::vector<std::string>());
  EXPECT_TRUE(shownText().starts_with("Lan"));
  rig.key(port::Escape);
  EXPECT_EQ(said(), std::vector<std::string>{"RefuseInvitation"}) << "Escape must refuse a question at once";
}

TEST_F(InputTargets, QuestionsOfThePlayersOwnCommandsAcceptEnterAtOnce) {
  int agreed = 0;
  // Enter and F1 both agree, without any pause after the question opens, because the player has
  // just caused it. Each adds one, hence 2 below.
  for (const int key : {port::Enter, port::F1}) {
    GameCanvas::askFirst("Bỏ ra đất?", [&] { agreed++; });
    rig.key(key);
  }
  EXPECT_EQ(agreed, 2);
  GameCanvas::showMenu({{"Bán", [&] { agreed++; }}});
  rig.key(port::Enter), rig.tick(4);
  EXPECT_EQ(agreed, 3);
  GameCanvas::askNumber("Bao nhiêu?", {1, 999}, [&](int amount) { agreed = amount; });
  // The two messages of the server arrive between "15" and "0". They must neither clear the field
  // nor take the last digit, so the result is 150 and not 15 or 0.
  rig.tick(2), write("15"), disturb(1), disturb(4), write("0");
  rig.key(port::Enter);
  EXPECT_EQ(agreed, 150);
}

TEST_F(InputTargets, ClickDoesNotAnswerAQuestionThatOpensDuringIt) {
  const int x = GameCanvas::halfWidth - 40, y = GameCanvas::height - 15;  // the place of the "yes" button
  rig.press(x, y);
  // The question opens between press and release, exactly under the pointer. A click counts for it
  // only if it also began on it, which the full tap 0.6 seconds later does.
  disturb(0);
  rig.release(x, y), rig.tick(2);
  EXPECT_EQ(said(), std::vector<std::string>());
  rig.run(0.6);
  rig.tap(x, y), rig.tick(2);
  EXPECT_EQ(said(), std::vector<std::string>{"AcceptTrade"});
}

// The button that opens the messages is behind the "yes" button. Impatient clicks must not reach it.
TEST_F(InputTargets, RepeatedClicksOnAnAnswerReachNothingBelowIt) {
  const int x = GameCanvas::halfWidth - 40, y = GameCanvas::height - 15;
  disturb(0), rig.run(1);
  // The first tap answers the question and closes it. The other five hit the same place, where the
  // message button now lies open, and must be swallowed.
  for (int i = 0; i < 6; i++) rig.tap(x, y), rig.run(0.1);
  EXPECT_EQ(said(), std::vector<std::string>{"AcceptTrade"});
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
  // This tap comes 0.7 seconds after the last of the six and still counts as impatient. After a
  // further full second the same tap opens the messages, so the button isn't blocked for good.
  rig.run(0.6), rig.tap(x, y);
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
  rig.run(1), rig.tap(x, y);
  EXPECT_TRUE(GameScr::getIsTinNhanPanel());
}

TEST_F(InputTargets, ServerMenuWaitsUntilThePlayerHasFinishedWriting) {
  GameScr::openChat();
  rig.tick(2), write("ban kiem"), disturb(5);
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
  // Half a second after a sent line, the menu must still hold back. If it opened here, the Enter
  // that ends "ban ao" would choose its first entry.
  rig.key(port::Enter), rig.run(0.5);
  write("ban ao"), rig.key(port::Enter);
  rig.run(5);
  EXPECT_EQ(said(), (std::vector<std::string>{"all: ban kiem", "all: ban ao"}))
      << "both lines must be sent to the chat, and none may answer the menu";
  EXPECT_EQ(menuEntries(), (std::vector<std::string>{"Mua", "Bán"}));
}

TEST_F(InputTargets, ChatLineKeepsTheLettersThatOpenedIt) {
  for (const char* words : {"danh con nay di", "em oi", "Anh dau"}) {
    for (const char letter : std::string(words)) {
      // A key is named by its small letter and the shift flag tells the capitals apart: 'A'
      // arrives as key 'a' with shift, followed by the text "A". The first letter of a line both
      // opens the chat and has to appear in it.
      const int key = std::tolower(letter);
      rig.program.event({.type = port::Event::Type::KeyDown, .key = key, .shift = key != letter});
      rig.type({letter}), rig.letGo(key);
    }
    rig.key(port::Enter), rig.run(1.1);
    EXPECT_EQ(said(), std::vector<std::string>{std::string("all: ") + words});
  }
  // Held for 0.6 seconds, the key means walking. Were its letter kept, the field would hold "dxin
  // chao".
  rig.hold('d'), rig.run(0.6), rig.letGo('d');  // walking must not begin a chat line
  write("xin chao");
  EXPECT_EQ(ChatTextField::instance()->field->text, "xin chao");
}

TEST_F(InputTargets, HalfWrittenLineStaysWithItsAccount) {
  rig.play(1, "Naruto");
  TinNhan::Open(ChatManager::addPrivateTab("Lan"));
  rig.run(1);
  write("mat khau ");
  rig.show(1);
  write("bon");  // typed as Naruto, but never sent
  rig.key(port::Escape);
  // Both messages go to the hidden account, whose half line must survive them as well as the
  // change of accounts and the Escape pressed by the other one.
  link.send(Cmd::InviteToParty, [](myWriter& w) { w.writeInt(7), w.writeUTF("Minh"); });
  link.send(Cmd::TradeStart, [](myWriter& w) { w.writeUTF("Minh"); });
  rig.run(1);
  rig.show(0);
  write("la nam");
  rig.key(port::Enter);
  EXPECT_EQ(said(), std::vector<std::string>{"Lan: mat khau la nam"});
}

TEST_F(InputTargets, ClickOnCloseClosesAPanelDuringAMapChange) {
  GameScr::openCharsInMapPanel();
  rig.tick();
  const auto close = offered(mResources::close);
  // Without this check the next lines would read the place of a button that isn't offered.
  ASSERT_TRUE(close);
  // The panel is opened before loading begins, so the test covers a panel that the map change
  // finds already open. It must still react to its close button, and to nothing beside it.
  GameCanvas::setLoading(true);
  rig.tap(GameCanvas::halfWidth, GameCanvas::halfHeight);
  EXPECT_TRUE(GameScr::isAnyPanelOpen()) << "the click was beside the button";
  rig.tap(Area{close->x, close->y, close->w, close->h});
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
}
}  // namespace
