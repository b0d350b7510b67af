// The chat line: which lines are sent, when, and to whom.
#include "social/chat_line.h"

#include <algorithm>
#include <cctype>

#include "app/Main.h"
#include "app/PelqFloatingButton.h"
#include "auto/auto_attack.h"
#include "buttons.h"
#include "platform/mResources.h"
#include "rig.h"
#include "screen/Screen.h"
#include "screen/hud/features.h"
#include "screen/hud/info_block.h"
#include "screen/menu/game_menu.h"
#include "server_role.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "social/TinNhan.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "ui/hud_images.h"
#include "world/Party.h"
#include "world/people.h"

namespace {
// Types into the running program as a player would and reads, at the server's end of the
// connection, what arrives there. Letters go from key and text events into the chat field, on
// Enter into a queue of lines, and from there one by one to the server, where next() takes them in
// the order of sending. Other tests put lines straight into the queue, to see what happens to them
// when an account closes. The rig must be created before the link and the chat field, because both
// belong to the account that it starts.
struct ChatLine : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();
  const Ref<ChatTextField> line = ChatTextField::instance();

  // Waits for the next chat request. Returns its command and its texts.
  std::string next(int texts = 1) { return next(link, texts); }
  // Steps and other requests are skipped, since only the commands from MapChat to ClanChat count.
  // The caller must know how many texts the request holds: one for the map, two for a private
  // line, which begins with the friend's name. The function returns only with a chat request, so
  // it can't show that none was sent.
  static std::string next(Peer::Link& link, int texts = 1) {
    for (;;) {
      const auto request = link.nextRequest();
      if (request.command < firstByte(Cmd::MapChat) || request.command > firstByte(Cmd::ClanChat)) continue;
      auto in = request.reader();
      std::string all(nameOf(Cmd(request.command)));
      while (texts-- > 0) all += " " + in.readUTF();
      return all;
    }
  }

  // Begins a line in the map's chat. Then a friend's message arrives, and the player taps its notice.
  void openFriendWhileTyping() {
    GameScr::openChat();
    rig.type("bán");
    rig.run(1.1);
    tell(link, Cmd::PrivateChat, [](myWriter& w) { w.writeUTF("Hanzo"), w.writeUTF("Mật khẩu?"); });
    rig.tick(2);
    // A point a little inside the first notice, measured from its left upper corner.
    rig.tap(GameScr::noticeRowX[0] + 10, GameScr::noticeRowY[0] + 5);
    rig.run(1.1);
  }
};

TEST_F(ChatLine, ChatButtonOpensTheMapChatAlsoWithUnreadMessages) {
  const auto buttons = GameScr::gridFeatures();
  // Finds the button by the address of its picture, so its place in the grid doesn't matter. The
  // result points into the local list, which must live as long as it is used.
  const auto chat = std::ranges::find(buttons, &hud::chat, [](auto& button) { return &button.picture; });
  tell(link, Cmd::WorldChat, [](myWriter& w) { w.writeUTF("Hanzo"), w.writeUTF("Ai đi săn không?"); });
  EXPECT_FALSE(chat->hasNews()) << "a line for the whole world must not mark the chat button";
  tell(link, Cmd::PrivateChat, [](myWriter& w) { w.writeUTF("Hanzo"), w.writeUTF("Đi săn không?"); });
  EXPECT_TRUE(chat->hasNews());
  chat->open();
  rig.type("xin chao");
  rig.key(port::Enter);
  EXPECT_EQ(next(), "MapChat xin chao");
}

// The events of a fast typist: each letter comes after its key, and several letters come in one frame.
TEST_F(ChatLine, NoLetterOfALineIsLostAndNoneMovesTheCharacter) {
  // All letters are delivered before the single tick at the end, so the first one, which opens the
  // line, and the rest arrive in the same frame. The key is the small letter even when the text is
  // a capital.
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
  // The same keys alone, without a text that follows, must stay commands of the game.
  for (const char* playing : {"a", "s", "d", "w", "q", "e", "p", "1", " "}) {
    write(playing);
    EXPECT_FALSE(line->isShown()) << playing;
  }
  // Covers both orders: the map change begins after Tab has opened the line, or it is already
  // under way when Tab is pressed.
  for (const auto& [typed, isAtDoor] : {std::pair("as10", false), std::pair("end", true)}) {
    GameCanvas::setLoading(isAtDoor);
    rig.key(port::Tab);
    GameCanvas::setLoading(true);  // the map is changing while the player types
    rig.tick(4);
    write(typed);
    GameCanvas::setLoading(false);
    // The end of the loading must neither clear the text nor close the line.
    rig.tick(2);
    EXPECT_EQ(line->field->text, typed);
    rig.key(port::Escape);
  }
}

// The first letters of the text are also keys of the game, and Space opens the menu of the selected player.
TEST_F(ChatLine, LineCanBeginWithAShortWordBesideAnotherPlayer) {
  const auto own = Char::ownChar(), friendHere = make<Char>();
  friendHere->charId = 7, friendHere->x = own->x + 10, friendHere->y = own->y, friendHere->hp = 1;
  GameScr::getCharsInMap().addElement(friendHere);
  for (const std::string typed : {"a oi", "e moi", "da em"}) {
    // The focus is set again for each text, so that the menu of this player could open each time.
    own->charFocus = friendHere;
    for (const char letter : typed) {
      rig.program.event({.type = port::Event::Type::KeyDown, .key = letter});
      rig.type({letter});
      rig.letGo(letter);
      // Unlike a fast typist, this one leaves 0.1 seconds after each letter, so the game has
      // several frames in which it could take the letter as a command.
      rig.run(0.1);
    }
    EXPECT_FALSE(GameCanvas::getMenu()->isShowing) << typed;
    EXPECT_EQ(line->field->text, typed);
    rig.key(port::Escape);
    rig.run(1.1);
  }
  rig.key(' ');
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing) << "Space alone must open the menu of the player beside the character";
}

TEST_F(ChatLine, LinesAreSentASecondApartAndCancelledOnesAreNot) {
  const auto write = [&](const std::string& typed) {
    GameScr::openChat();
    rig.tick();
    rig.type(typed);
  };
  // The three lines are entered faster than they may be sent. The field closes at once each time,
  // although two of them still wait.
  for (const char* typed : {"một", "hai", "hai rưỡi"}) {
    write(typed);
    rig.key(port::Enter);
    EXPECT_FALSE(line->isShown());
  }
  write("ak");
  rig.key(port::Enter);
  EXPECT_TRUE(GameScr::getIsTuDanh()) << "a chat command must run at once, also while lines are waiting";
  EXPECT_EQ(next(), "MapChat một");
  rig.run(1);
  EXPECT_EQ(next(), "MapChat hai");
  rig.run(2);
  write("bỏ");
  rig.key(port::Escape);
  EXPECT_FALSE(line->isShown());
  write("ba");
  // This key deletes the last letter while there is one: \"ba\" becomes \"b\", then nothing, and
  // the third press closes the empty line.
  rig.key(port::F2);
  EXPECT_EQ(line->field->text, "b");
  rig.key(port::F2);
  rig.key(port::F2);
  EXPECT_FALSE(line->isShown());
  write("bốn");
  rig.key(port::Enter);
  // Neither the line closed with Escape nor the deleted one may appear between these two, and the
  // one that waited longest comes first.
  for (auto said : {"MapChat hai rưỡi", "MapChat bốn"}) EXPECT_EQ(next(), said);
}

TEST_F(ChatLine, QueuedLinesAreSentBeforeALogout) {
  for (const char* words : {"một", "hai", "ngủ ngon"})
    GameScr::queueChatLine({ChatManager::channel(ChatTab::TYPE_PUBLIC), words, 1000});
  const auto leave = [] {
    GameScr::openMainMenu();
    press(mResources::gameMenu[4]);
    press(mResources::yes);
  };
  // With lines in the queue, the logout waits and offers a button to cancel it. The second call
  // below goes through.
  leave();
  press(mResources::cancel);
  // Five seconds are enough for the three lines, so a logout that was merely delayed would have
  // happened by now.
  rig.run(5);
  EXPECT_TRUE(as<GameScr::Screen>(GameCanvas::getCurrentScreen()))
      << "after the logout was cancelled, the player must still be in the game";
  GameScr::queueChatLine({ChatManager::channel(ChatTab::TYPE_PUBLIC), "giờ thì đi", 1000});
  leave();
  for (int i = 0; i < 150; i++) rig.tick(), FakeMachine::settle();
  // All four lines must arrive: those from before the cancelled logout and the one added after it.
  for (auto said : {"MapChat một", "MapChat hai", "MapChat ngủ ngon", "MapChat giờ thì đi"}) EXPECT_EQ(next(), said);
  EXPECT_FALSE(as<GameScr::Screen>(GameCanvas::getCurrentScreen()));
}

TEST_F(ChatLine, QueuedLinesAreSentBeforeAnAccountOrTheWindowCloses) {
  const auto closeFromAnother = [] {
    PelqFloatingButton::Select(1);
    PelqFloatingButton::Close(0);
  };
  // The plus turns the lambda into a plain function pointer. Without it the two entries would have
  // different types and the list would not compile.
  for (const auto close : {+closeFromAnother, &Main::quitApplication}) {
    // Each round needs a connection of its own, because the one before was closed. It hides the
    // link of the fixture.
    auto& link = rig.play();
    rig.show(0);
    for (const char* words : {"một", "hai", "ngủ ngon"})
      GameScr::queueChatLine({ChatManager::channel(ChatTab::TYPE_PUBLIC), words, 1000});
    close();
    for (int i = 0; i < 150; i++) rig.tick(), FakeMachine::settle();
    for (auto said : {"MapChat một", "MapChat hai", "MapChat ngủ ngon"}) EXPECT_EQ(next(link), said);
    // The connection may close after the last line, but it must close.
    EXPECT_TRUE(link.isClosed());
  }
}

// An account that is about to close stays open if the player comes back to it. Otherwise another account would get the
// rest of the player's line.
TEST_F(ChatLine, ClosingIsCancelledWhenThePlayerReturnsToTheAccount) {
  for (const char* words : {"một", "hai"})
    GameScr::queueChatLine({ChatManager::channel(ChatTab::TYPE_PUBLIC), words, 1000});
  PelqFloatingButton::Select(1);
  PelqFloatingButton::Close(0);
  rig.show(0);
  // Long enough for both lines to go out; a close that was still pending would follow them within
  // this time.
  rig.run(5);
  EXPECT_EQ(ClientManager::getShownTab(), 0);
  EXPECT_TRUE(GameCanvas::isInWorld());
}

TEST_F(ChatLine, ReplyFromAnOpenLineGoesToTheFriend) {
  openFriendWhileTyping();
  rig.type("bốn bảy");
  rig.key(port::Enter);
  // The friend's name comes first and then the line, so the text went to the friend and not to the
  // map, where the typing had begun.
  EXPECT_EQ(next(2), "PrivateChat Hanzo bốn bảy");
  rig.key(port::Escape);
  rig.tick(2);
  EXPECT_FALSE(line->isShown())
      << "closing the friend's chat must not open the unfinished line again, which would get the next keys";
  // The unfinished line is not lost: it is kept as the draft of the map's channel.
  EXPECT_EQ(ChatManager::channel(ChatTab::TYPE_PUBLIC)->draft, "bán");
}

TEST_F(ChatLine, RemovedConversationIsNotOpenedAgain) {
  TinNhan::Open(ChatManager::addPrivateTab("Hanzo"));
  rig.tick(2);
  rig.type("nửa");
  TinNhan::Open(TinNhan::PRIVATE_LIST);
  rig.run(1.1);
  // The conversation is removed while the list is open, after a text was begun in it. What the
  // chat line remembers of it now refers to something that is gone.
  ChatManager::removeAllPrivateTabs();
  TinNhan::Close();
  rig.tick(2);
  rig.key(port::Left);  // the player walks on
  rig.key('t');
  EXPECT_TRUE(line->isShown());
  // Opening the line again must not bring the removed conversation back with its half-written
  // text.
  EXPECT_FALSE(ChatManager::findPrivateTab("Hanzo"));
}

TEST_F(ChatLine, CommandTypedDuringAMapChangeIsNotSentToAFriend) {
  TinNhan::Open(ChatManager::addPrivateTab("Lan"));
  rig.tick(2);
  rig.type("đợi");
  GameCanvas::setLoading(true);
  rig.run(1);
  // Leaves the friend's conversation during the map change. The line that the next key opens must
  // not belong to the friend again.
  rig.key(port::Escape);
  rig.key('t');
  rig.type("ts");
  GameCanvas::setLoading(false);
  rig.tick(2);
  EXPECT_EQ(line->field->text, "ts");
  // For a name that already has a conversation, addPrivateTab() returns that one, so its draft can
  // be checked here. The command must not have been mixed into it.
  EXPECT_EQ(ChatManager::addPrivateTab("Lan")->draft, "đợi");
}

// The player begins to type before the server's next question has arrived. These letters must not go to the chat.
TEST_F(ChatLine, TextTypedBeforeTheNextQuestionIsNotSentToTheChat) {
  // Plays the server, which asks for a text; the ticks let the client open its box.
  const auto ask = [&](const char* question) {
    tell(link, Cmd::Input, [=](myWriter& w) { w.writeUTF(question), w.writeShort(5); });
    rig.tick(2);
  };
  const auto write = [&](const std::string& words) {
    for (const char letter : words) {
      rig.program.event({.type = port::Event::Type::KeyDown, .key = letter});
      rig.type({letter});
      rig.letGo(letter);
    }
  };
  ask("Tài khoản?");
  const auto answer = [&](const char* words) {
    write(words);
    rig.run(1.1);
    rig.key(port::Enter);
  };
  answer("lan");
  // These letters come before their question and the rest after it, so the answer is put together
  // from both parts.
  write("mat ");
  ask("Mật khẩu?");
  answer("khau");
  write("150");  // the amount for the next question; outside of a text, these keys drink potions and cast skills
  ask("Bao nhiêu?");
  EXPECT_EQ(GameCanvas::getInputDlg()->field->text, "150");
  // The box already holds 150, so the digit is added to it.
  answer("0");
  // No question is open now. Enter doesn't send the text yet, because the next question may still
  // come.
  answer("ma bi mat");
  EXPECT_EQ(line->field->text, "ma bi mat")
      << "the text must stay in the line while it may be the answer to the next question";
  ask("Mã?");
  EXPECT_EQ(GameCanvas::getInputDlg()->field->text, "ma bi mat");
  rig.key(port::Enter);
  // Up to here, nothing may have gone to the map's chat. Each request that is found counts as an
  // error and is reported with its text.
  for (auto& request : requestsOf(link, Cmd::MapChat)) ADD_FAILURE() << request.reader().readUTF();
  answer("ts");
  EXPECT_FALSE(line->isShown()) << "a chat command must run at once instead of waiting for the next question";
  rig.run(2);
  answer("chao");
  EXPECT_EQ(next(), "MapChat chao") << "without another question the text must go to the chat";
}

TEST_F(ChatLine, EveryChannelHasItsRequestAndSomeNeedAPartyOrClan) {
  const auto party = ChatManager::channel(ChatTab::TYPE_PARTY), clan = ChatManager::channel(ChatTab::TYPE_CLAN);
  // The player has neither party nor clan yet, so both lines must be dropped. If they were kept,
  // next() would return them before the others.
  GameScr::queueChatLine({party, "lạc", 0});
  GameScr::queueChatLine({clan, "lạc", 0});
  GameScr::getPartyMembers().addElement(make<Party>(1, 1, "Ninja", false));
  Char::ownChar()->clanName = "Lá";
  // The lines go out in the order of the queue, although each takes another channel.
  for (auto& to : {ChatManager::channel(ChatTab::TYPE_WORLD), party, clan, ChatManager::addPrivateTab("Hanzo")})
    GameScr::queueChatLine({to, "chào", 0});
  for (auto said : {"WorldChat chào", "PartyChat chào", "ClanChat chào"}) EXPECT_EQ(next(), said);
  EXPECT_EQ(next(2), "PrivateChat Hanzo chào");
}
}  // namespace
