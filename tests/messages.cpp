// The messages window: writing there, and reading what others have written, some of it to mislead the reader.
#include <algorithm>

#include "make_items.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "rig.h"
#include "screen/hud/chat_box.h"
#include "screen/hud/chat_summary.h"
#include "screen/hud/status_bar.h"
#include "server_role.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "social/TinNhan.h"
#include "social/chat_line.h"
#include "social/messages/bubbles.h"
#include "social/messages/item_detail.h"
#include "social/messages/layout.h"
#include "social/messages/message_input.h"
#include "social/messages/open_messages.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"

namespace {
using namespace TinNhan;

// The count becomes part of the link text: potion(0, 5) is linked as "Bình máu (x5)". Tests change
// it to make one item distinguishable from another.
Ref<Item> potion(int index, int count) {
  return makeItem(make<ItemTemplate>(26, 16, 2, "Bình máu", "", 1, 5026, -1, true), index, count);
}

// Members are initialised in the order of declaration: the rig first, then the link to the
// server's side that rig.play() returns, then the own character. Keep that order, because link is
// made from rig. The own character gets id 1, so a map chat line with speaker 1 counts as the
// player's own.
struct Messages : testing::Test {
  Rig rig{{}, 1, {800, 600}};
  Peer::Link& link = rig.play();
  const Ref<Char> own = Char::ownChar();

  Messages() {
    own->charId = 1;
    // The index in this list is the map number, so "Làng Tre" is map 1 and "Rừng Trúc" is map 2.
    // Map 0 has an empty name, which lets a test check that a link without a name doesn't match
    // it.
    TileMap::mapNames = {"", "Làng Tre", "Rừng Trúc"};
  }

  // The lambda copies both strings, so the body can still be written after the arguments are gone.
  // Private, world and party chat share this layout of sender and text.
  static Peer::WriteBody chatBody(const std::string& sender, const std::string& said) {
    return [=](myWriter& w) { w.writeUTF(sender), w.writeUTF(said); };
  }
  // Unlike the other channels, map chat names its speaker by character id and not by name.
  static Peer::WriteBody mapChatBody(int speaker, const std::string& words) {
    return [=](myWriter& w) { w.writeInt(speaker), w.writeUTF(words), w.writeByte(0); };
  }
  // Skips requests that aren't chat, so that other traffic doesn't disturb a test. The range check
  // relies on the chat commands lying between MapChat and ClanChat. The loop has no limit of its
  // own, so call this where a chat request is expected.
  Peer::Request nextChat() {
    for (;;)
      if (auto request = link.nextRequest();
          request.command >= firstByte(Cmd::MapChat) && request.command <= firstByte(Cmd::ClanChat))
        return request;
  }
};

// The pieces that a text is split into, one letter each: w words, n name, i link to an item, p link to a place, e
// picture.
std::string shapeOf(const std::string& text, const Ref<Item>& item = nullptr) {
  // The kind of a piece is used as an index into "wnipe", so the order of these letters must
  // follow the values of the kinds. The width of 2000 keeps these short texts on one line, since a
  // break would add pieces.
  std::string shape;
  for (auto& line : WrapText(text, 2000, item))
    for (auto& piece : line.pieces) shape += "wnipe"[piece.kind];
  return shape;
}

// The cases come in pairs of near misses. "#007" is still a picture, but a number too long to hold
// and a lone "#" stay words. A name counts at the start of the text, not after "gặp". A place
// needs a known map, a zone that isn't negative and two plausible coordinates. "(x6)" is no link,
// because the item that comes with the text has a count of 5.
TEST_F(Messages, OnlyLinksThatLeadSomewhereAreLinks) {
  const struct {
    const char* text;
    const char* shape;
  } cases[] = {
      {"xem #7 nhé", "wew"},
      {"#007#7", "ee"},
      {"#99999999999999999999 #", "w"},
      {"@Hanzo đi không", "nw"},
      {"gặp @Hanzo", "w"},
      {"ở <Làng Tre - Khu 2: 340,216>!", "wpw"},
      {"<LÀNG TRE [2] - Khu 2:340 , 216>", "p"},
      {"<Làng Tre[9] - Khu 2: 340,216>", "w"},
      {"<Nơi Nào - Khu 2: 340,216>", "w"},
      {"< - Khu 2: 340,216>", "w"},
      {"<Làng Tre - Khu 2: 2000000000,216>", "w"},
      {"<Làng Tre - Khu -1: 1,1>", "w"},
      {"<Làng Tre - Khu 2: 340>", "w"},
      {"bán <Bình máu (x5)>", "wi"},
      {"bán <Bình máu (x6)>", "w"},
  };
  for (auto& c : cases) EXPECT_EQ(shapeOf(c.text, potion(0, 5)), c.shape) << c.text;
  EXPECT_EQ(shapeOf("bán <Bình máu (x5)>"), "w") << "without an item in the message, its name must not be a link";
}

// In this table, "?" means that the link names one map and leads to another. The player is asked before following such
// a link.
TEST_F(Messages, EachLinkLeadsToItsOwnPlace) {
  // Each expected string lists the map numbers in the order of the links. In the last case the
  // name says "Làng Tre", which is map 1, but the number in brackets says 2. The bracket decides
  // the destination and isNamed is false, which gives "2?".
  const struct {
    const char* text;
    const char* maps;
  } cases[] = {{"<Làng Tre - Khu 2: 340,216> hay <Rừng Trúc - Khu 1: 30,216>", "12"},
               {"<RỪNG TRÚC [2] - Khu 2:340 , 216>", "2"},
               {"<Làng Tre [2] - Khu 2: 340,216>", "2?"}};
  for (auto& c : cases) {
    std::string maps;
    for (auto& line : WrapText(c.text, 2000))
      for (auto& piece : line.pieces)
        if (piece.place) maps += text(piece.place->map, piece.place->isNamed ? "" : "?");
    EXPECT_EQ(maps, c.maps) << c.text;
  }
}

TEST_F(Messages, LongTextsAreBrokenBetweenWordsAndNeverInALetter) {
  // The word has 28 accented letters of several bytes each and no space, so at a width of 60 it
  // has to be broken inside the word, yet between whole letters.
  const std::string letters = "ệễữộớẫậ", word = letters + letters + letters + letters;
  for (const auto& text :
       {word, "đi săn " + word + " nhé", std::string("một câu dài hơn chỗ có ở đây #3 <Làng Tre - Khu 2: 3,2>")}) {
    std::string all;
    for (auto& line : WrapText(text, 60)) {
      EXPECT_LE(line.width, 60) << text;
      for (auto& piece : line.pieces) {
        EXPECT_EQ(composed(piece.text), piece.text);
        all += piece.text;
      }
    }
    // A break may swallow the space at which it happens, so spaces are taken out of both sides.
    // All other characters must come back in their order.
    EXPECT_EQ(replaceAll(all, " ", ""), replaceAll(text, " ", ""));
  }
  // The width fits exactly seven letters, a space and "x". The fourteen letters therefore spill
  // into a second line, and the "x" still has room behind the rest of them.
  const auto link = WrapText(letters + letters + " x", mFont::style8->getWidth(letters + " x"));
  ASSERT_EQ(link.size(), 2U);
  EXPECT_TRUE(link.back().pieces.back().text.ends_with(" x"))
      << "the next word must follow a broken word on the same line, after a space";
}

TEST_F(Messages, OwnLineIsShownOnceAlsoIfTheServerRepeatsItLate) {
  // The own line is shown as soon as it is queued. Four seconds later the server repeats it under
  // the player's own id, and that copy must be dropped, while a different text under the same id
  // is a new line.
  const auto around = ChatManager::channel(ChatTab::TYPE_PUBLIC);
  GameScr::queueChatLine({around, "Chào", 0});
  rig.run(4);
  link.send(Cmd::MapChat, mapChatBody(1, "Chào"));
  link.send(Cmd::MapChat, mapChatBody(1, "Từ máy khác"));
  rig.until([&] { return around->messages.size() == 2; });
  // If the repeated line had been added, it would be the second element and the wait above would
  // have ended with it. Checking the text tells the two apart.
  EXPECT_EQ(around->messages.elementAt(1)->text, "Từ máy khác");
  EXPECT_FALSE(around->isUnread);
}

TEST_F(Messages, ServerReplyAboutAPartnerIsShownInTheConversation) {
  // With two conversations open, the notice has to be matched by the name in it. It joins the own
  // line in Hanzo's conversation, which makes two messages, and Kage's stays empty.
  const auto talk = ChatManager::addPrivateTab("Hanzo"), other = ChatManager::addPrivateTab("Kage");
  GameScr::queueChatLine({talk, "Còn đó không?", 0});
  InfoMe::showSystemMessage("Hanzo hiện không có mặt");
  EXPECT_EQ(talk->messages.size(), 2);
  EXPECT_EQ(talk->messages.lastElement()->text, "Hanzo hiện không có mặt");
  EXPECT_TRUE(other->messages.isEmpty());
  EXPECT_EQ(ChatSummary::getLines().firstElement()->sender, "Hanzo")
      << "the summary of the chat must name the player whom the answer is about";
}

TEST_F(Messages, ManyNoticesOfGainsKeepOtherNotices) {
  InfoMe::showSystemMessage("Mất nhóm");
  // Both loops send three times as many lines as a channel holds. Worn-off food goes through
  // showSystemMessage like the first notice, yet such lines must give way as gains do, so that
  // "Mất nhóm" is still the oldest line at the end.
  for (int i = 0; i < 3 * ChatManager::mostLines; i++) InfoMe::showSystemMessage(mResources::foodWornOff);
  for (int i = 0; i < 3 * ChatManager::mostLines; i++) InfoMe::showGain(text("Nhận ", i, " yên"));
  const auto& notices = ChatManager::channel(ChatTab::TYPE_SYSTEM)->messages;
  EXPECT_EQ(notices.size(), ChatManager::mostLines);
  EXPECT_EQ(notices.firstElement()->text, "Mất nhóm");
}

TEST_F(Messages, NewLinesAreShownAlsoAfterLinesWereRemoved) {
  // Once the channel holds mostLines, each new line pushes out another and the size stops
  // changing. Bubbles that compared sizes alone would miss the new line, so the test runs to twice
  // the limit and checks the last bubble after each update.
  const auto system = ChatManager::channel(ChatTab::TYPE_SYSTEM);
  InfoMe::showSystemMessage("Bạn đã lên cấp 20");
  Bubbles bubbles;
  for (int i = 0; i < 2 * ChatManager::mostLines; i++) {
    InfoMe::showGain(text("Nhận ", i, " yên"));
    bubbles.update(system, 200);
    ASSERT_EQ(int(bubbles.all().size()), system->messages.size());
    ASSERT_TRUE(bubbles.all().back().message == system->messages.lastElement()) << i;
  }
}

TEST_F(Messages, ManySendersNeitherFillTheMemoryNorHideFriends) {
  const auto friendly = ChatManager::addPrivateTab("Hanzo");
  // Hanzo's conversation is the oldest one, so removing conversations by age alone would drop it
  // first. It contains a line written by the player, unlike those of the 300 advertisers.
  ChatManager::addOwnMessage(friendly, "hẹn tối nay");
  for (int i = 0; i < 300; i++) link.send(Cmd::PrivateChat, chatBody(text("Quảng cáo ", i), "mua vàng"));
  // Messages are handled in the order sent, so once the last sender has a conversation, the others
  // have been dealt with too.
  rig.until([] { return bool(ChatManager::findPrivateTab("Quảng cáo 299")); });
  EXPECT_LT(ChatManager::getTabs().size(), 120);
  EXPECT_EQ(ChatManager::findPrivateTab("Hanzo"), friendly);
}

TEST_F(Messages, PlayerWithTheNameOfAChannelHasAConversation) {
  // The sender bears the label of the public channel. His message must open a private
  // conversation, and the answer must go out as private chat addressed to that name, without
  // leaving a line in the public channel.
  const std::string name = mResources::publicChat[0];
  link.send(Cmd::PrivateChat, chatBody(name, "Tôi là người"));
  rig.until([&] { return bool(ChatManager::findPrivateTab(name)); });
  Open(ChatManager::findPrivateTab(name));
  GetTextField().setText("Thế à");
  SendTyped();
  const auto request = nextChat();
  EXPECT_TRUE(request.is(Cmd::PrivateChat));
  EXPECT_EQ(request.reader().readUTF(), name);
  EXPECT_TRUE(ChatManager::channel(ChatTab::TYPE_PUBLIC)->messages.isEmpty());
}

TEST_F(Messages, BlockedMessagesAreReadableButNotAnnounced) {
  // The blocked round has to come first: new senders from the other round would still be counted,
  // and countNewSenders() could not be 0. In both rounds the message itself must be stored in
  // Lan's conversation.
  for (const bool isBlocked : {true, false}) {
    ChatManager::setPrivateBlocked(isBlocked);
    ChatManager::setWorldBlocked(isBlocked);
    const int before = ChatSummary::getLines().size();
    for (const Cmd channel : {Cmd::PrivateChat, Cmd::WorldChat})
      tell(link, channel, chatBody("Lan", text("mua không? ", isBlocked)));
    EXPECT_EQ(ChatManager::countNewSenders() > 0, !isBlocked);
    EXPECT_EQ(ChatSummary::getLines().size() == before, isBlocked);
    EXPECT_FALSE(ChatManager::findPrivateTab("Lan")->messages.isEmpty());
  }
}

TEST_F(Messages, AnotherAccountsMessagesStayItsOwn) {
  // Calls outside rig.in() look at the first account, and rig.in(1, ...) looks at the second. Both
  // have a conversation named "Hanzo", so a message stored for the wrong account would show up in
  // the first one, which must stay empty.
  auto& other = rig.play(1, "Kage");
  Open(ChatManager::addPrivateTab("Hanzo"));
  other.send(Cmd::PrivateChat, chatBody("Hanzo", "Chào Kage"));
  rig.until([&] { return rig.in(1, [] { return bool(ChatManager::findPrivateTab("Hanzo")); }); });
  EXPECT_TRUE(rig.in(1, [] { return ChatManager::findPrivateTab("Hanzo")->isUnread; }));
  EXPECT_TRUE(ChatManager::findPrivateTab("Hanzo")->messages.isEmpty());
  EXPECT_FALSE(rig.in(1, GameScr::getIsTinNhanPanel));
}

TEST_F(Messages, OnlyPrivateMessagesChangeTheConversationThatOpens) {
  Open(ChatManager::addPrivateTab("Hanzo"));
  rig.key(port::Escape);
  tell(link, Cmd::WorldChat, chatBody("Lan", "Bán nón"));
  tell(link, Cmd::MapChat, mapChatBody(2, "Chào"));
  GameScr::openMessages();
  EXPECT_EQ(GetShownTab()->name, "Hanzo");
  rig.key(port::Escape);
  // Both ways of opening the window must agree. Mai writes after Kage in each round, so hers is
  // the newest message, and the hint of the text field must follow the shown conversation.
  for (const auto open : {GameScr::openMessages, GameScr::readPrivateMessages}) {
    for (const auto* name : {"Kage", "Mai"}) tell(link, Cmd::PrivateChat, chatBody(name, "Đi săn không?"));
    open();
    EXPECT_EQ(GetShownTab()->name, "Mai") << "the conversation with the newest message must open";
    EXPECT_EQ(GetTextField().hint, "Mai");
    rig.key(port::Escape);
    rig.run(1);
  }
}

TEST_F(Messages, OldUnreadMessageDoesNotReplaceTheLastConversation) {
  // The second between the messages makes Mai's clearly the newer one. After the window was closed
  // and opened again, Kage's older message is still unread, but it must not pull the window away
  // from Mai.
  for (const auto* name : {"Kage", "Mai"}) {
    tell(link, Cmd::PrivateChat, chatBody(name, "Đi săn không?"));
    rig.run(1);
  }
  GameScr::openMessages();
  GameScr::queueChatLine({GetShownTab(), "Đi", 0});
  rig.key(port::Escape);
  GameScr::openMessages();
  EXPECT_EQ(GetShownTab()->name, "Mai");
  EXPECT_TRUE(ChatManager::findPrivateTab("Kage")->isUnread);
}

TEST_F(Messages, TappedLineOpensAConversationWithItsSender) {
  for (const auto* name : {"Kage", "Mai"}) tell(link, Cmd::PrivateChat, chatBody(name, "Ừ"));
  const auto box = GameScr::chatBox();
  // The two lines share the box, the older in the upper half and the newer in the lower. Kage's
  // line is tapped a second time to check that it still works after his conversation has been
  // opened and Mai's shown last.
  for (const auto& [y, name] : {std::pair{box.h / 4, "Kage"}, {box.h * 3 / 4, "Mai"}, {box.h / 4, "Kage"}}) {
    rig.run(1);
    rig.tap(box.x + 30, box.y + y);
    rig.tick();
    ASSERT_TRUE(GameScr::getIsTinNhanPanel());
    EXPECT_EQ(GetShownTab()->name, name);
    rig.key(port::Escape);
  }
}

TEST_F(Messages, TappedPartyLineOpensThePartyChat) {
  // The public chat is opened first so that the window would return there by itself. The tap has
  // to switch it to the party chat.
  Open(PUBLIC);
  rig.key(port::Escape);
  tell(link, Cmd::PartyChat, chatBody("Mai", "Gặp nhau ở hang"));
  rig.run(1);
  const auto box = GameScr::chatBox();
  rig.tap(box.x + 30, box.y + box.h / 4);
  rig.tick();
  ASSERT_TRUE(GameScr::getIsTinNhanPanel());
  EXPECT_EQ(GetShownTab()->type, ChatTab::TYPE_PARTY);
}

TEST_F(Messages, ClickBesideTheWindowKeepsAHalfWrittenLine) {
  Open(ChatManager::addPrivateTab("Hanzo"));
  rig.run(1);
  rig.type("Mật khẩu là");
  // The point lies 60 to the right of the window. While the field holds text, a click there must
  // neither close the window nor take the keyboard from the field. After Enter has emptied the
  // field, the same click closes the window.
  const auto clickBesideTheWindow = [&] { rig.tap(GetWindow().x + GetWindow().w + 60, 300), rig.tick(2); };
  clickBesideTheWindow();
  rig.type(" bốn bảy");
  EXPECT_EQ(GetTextField().text, "Mật khẩu là bốn bảy");
  EXPECT_TRUE(GameScr::getIsTinNhanPanel());
  rig.key(port::Enter);
  clickBesideTheWindow();
  EXPECT_FALSE(GameScr::getIsTinNhanPanel());
}

TEST_F(Messages, TypingInAListIsSentToNobody) {
  for (const auto* name : {"Hanzo", "Kage"}) ChatManager::addPrivateTab(name);
  // Opening Kage's conversation before the list makes it the one that Enter must return to. The
  // letters in between must not leave the list.
  Open(ChatManager::findPrivateTab("Kage"));
  Open(PRIVATE_LIST);
  rig.tick();
  for (const char letter : std::string("wadas")) {
    rig.key(letter);
    rig.tick(2);
  }
  EXPECT_EQ(GetView(), PRIVATE_LIST);
  rig.key(port::Enter);
  rig.tick(2);
  EXPECT_EQ(GetShownTab()->name, "Kage");
}

TEST_F(Messages, PaidWorldChatAsksOncePerVisit) {
  own->level = 30, own->goldBars = 10;
  Open(WORLD);
  rig.tick();
  rig.type("Bán đao");
  rig.key(port::Enter);
  // requestsOf() hands over what has arrived since it was last called, so the counts below are for
  // each step and not totals. The first Enter brings up the question and sends nothing, and the
  // second one confirms it.
  EXPECT_TRUE(requestsOf(link, Cmd::WorldChat).empty());
  rig.run(0.6);
  rig.key(port::Enter);
  EXPECT_EQ(requestsOf(link, Cmd::WorldChat).size(), 1U);
  // The wait gets past the three seconds between two lines, so that a missing request could only
  // be due to a question. The second line of the same visit must go out without one.
  rig.run(3.1);
  rig.type("Bán nón");
  rig.key(port::Enter);
  EXPECT_EQ(requestsOf(link, Cmd::WorldChat).size(), 1U);
  rig.key(port::Escape);
  rig.run(3.1);
  GameScr::openMessages();
  rig.tick();
  rig.type("Mật khẩu rương là");
  rig.key(port::Enter);
  EXPECT_TRUE(requestsOf(link, Cmd::WorldChat).empty())
      << "the first line in the world chat must not be sent without a question, also after the window was closed";
}

TEST_F(Messages, LinesGoToTheShownConversationThreeSecondsApart) {
  Open(PUBLIC);
  rig.tick();
  rig.type("Đi săn không?");
  rig.key(port::Enter);
  auto request = nextChat();
  EXPECT_TRUE(request.is(Cmd::MapChat));
  EXPECT_EQ(request.reader().readUTF(), "Đi săn không?");
  rig.type("Này");
  rig.key(port::Enter);
  rig.run(1);
  EXPECT_TRUE(requestsOf(link, Cmd::MapChat).empty()) << "a second line must wait until three seconds have passed";
  EXPECT_EQ(GetShownTab()->messages.lastElement()->text, "Này")
      << "a line that is waiting must be shown in the conversation";
  // This text is left in the public field without Enter. It must survive the sending of the
  // waiting line and the visits to two other conversations until the end of the test.
  rig.type("Chưa xong");
  rig.run(2.1);
  EXPECT_EQ(nextChat().reader().readUTF(), "Này") << "the waiting line must be sent after three seconds";
  rig.run(3.1);
  // Each conversation starts with an empty field and keeps its own unsent text. Kage's is typed
  // last, so pressing Enter in Hanzo's afterwards shows whether text and receiver still belong
  // together.
  for (auto& [name, typed] : {std::pair{"Hanzo", "Hẹn tối"}, {"Kage", "Mã số"}}) {
    Open(ChatManager::addPrivateTab(name));
    rig.tick();
    EXPECT_EQ(GetTextField().text, "");
    rig.type(typed);
  }
  Open(ChatManager::findPrivateTab("Hanzo"));
  rig.tick();
  rig.key(port::Enter);
  request = nextChat();
  EXPECT_TRUE(request.is(Cmd::PrivateChat));
  auto in = request.reader();
  EXPECT_EQ(in.readUTF(), "Hanzo");
  EXPECT_EQ(in.readUTF(), "Hẹn tối");
  Open(PUBLIC);
  EXPECT_EQ(GetTextField().text, "Chưa xong");
}

TEST_F(Messages, ItemIsSentWithItsLinkWhileItIsInItsSlot) {
  own->bag = Array<Ref<Item>>(30);
  const auto around = ChatManager::channel(ChatTab::TYPE_PUBLIC);
  // Queues a line with the item in slot 3 attached and reads the flag after the text in the
  // request. The item goes along only if the text contains its complete link, so "<Bình máu"
  // without its end sends none.
  const auto hasItem = [&](const std::string& said) {
    GameScr::queueChatLine({around, said, 0, {BAG, 3, own->bag[3]}});
    auto in = nextChat().reader();
    in.readUTF();
    return in.readBoolean();
  };
  own->bag[3] = potion(3, 5);
  EXPECT_TRUE(hasItem("bán <Bình máu (x5)> nhé"));
  EXPECT_FALSE(hasItem("bán <Bình máu"));
  // The link keeps a reference to the potion with a count of 5. The slot then gets another potion
  // with a count of 2, and CheckLink must notice that the two no longer agree.
  const LinkedItem linked{BAG, 3, own->bag[3]};
  own->bag[3] = potion(3, 2);
  EXPECT_FALSE(CheckLink(linked, "bán <Bình máu (x5)>").item)
      << "a link must not lead to an item whose number has changed";
}

TEST_F(Messages, ItemAtTheEndOfTheBagCanBeChosenFromTheMenu) {
  own->bag = Array<Ref<Item>>(117);
  own->bag[116] = potion(116, 5);
  Open(PUBLIC);
  rig.tick();
  const auto plus = GetFooter().plus, menu = GetPlusMenu();
  rig.tap(plus.x + 5, plus.y + 5);
  rig.tap(menu.x + 75, menu.y + 30);
  // The item lies in the last of 117 slots, far below the visible part of the menu. After
  // scrolling down, the taps move right in steps of 10 until one fills the field, so the test
  // doesn't depend on the column of that slot.
  for (int i = 0; i < 60; i++) rig.key(port::Down);
  rig.run(1);
  for (int x = menu.x + 165; x < menu.x + menu.w && GetTextField().text.empty(); x += 10) rig.tap(x, menu.y + 135);
  EXPECT_EQ(GetTextField().text, GetItemLink(*own->bag[116]));
}

TEST_F(Messages, TheMenuWorksByKeysAndKeepsWhatIsTyped) {
  own->bag = Array<Ref<Item>>(30);
  own->bag[1] = potion(1, 5);
  own->bag[2] = potion(2, 7);
  Open(PUBLIC);
  rig.tick();
  rig.type("Bán");
  // F1 opens the menu and closes it again at the end. The keys between them must reach the potion
  // in slot 2, whose count of 7 tells it from the one in slot 1.
  for (int key : {port::F1, port::Tab, port::Right, port::Enter, port::Right, port::Enter, port::F1}) {
    rig.key(key);
    rig.tick(2);
  }
  rig.type(" nhé");
  // No space was typed after "Bán", so the one before the link must come from inserting it.
  const auto typed = text("Bán ", GetItemLink(*own->bag[2]), " nhé");
  EXPECT_EQ(GetTextField().text, typed);
  rig.key(port::F1);
  rig.tick(2);
  // Each letter is pressed as a key and also typed as text. It must reach the line even where the
  // menu reads keys.
  for (const char letter : {'w', 's'}) {
    rig.hold(letter);
    rig.tick(2);
    rig.letGo(letter);
    rig.type(std::string(1, letter));
  }
  EXPECT_EQ(GetTextField().text, typed + "ws") << "letters typed while the menu is open must go into the line";
}

TEST_F(Messages, NoticesDoNotCoverTheOpenWindow) {
  // The toasts are clear of the window if their room starts at its right edge or beyond and ends
  // within the screen.
  const auto coversTheWindow = [&] {
    const auto window = GetWindow(), toast = GameScr::toastRoom();
    return toast.x < window.x + window.w || toast.x + toast.w > GameCanvas::width;
  };
  EXPECT_TRUE(coversTheWindow());  // while the window is closed, toasts use its place
  Open(TinNhan::PRIVATE_LIST);
  EXPECT_FALSE(coversTheWindow());
}

TEST_F(Messages, ALongConversationStaysWhereItIsRead) {
  const auto talk = ChatManager::addPrivateTab("Hanzo");
  const auto pane = GetPane();
  int count = 0;
  // The count of each potion is the number of its message, which makes a message recognisable by
  // the item that its link shows.
  const auto receiveLines = [&](int more) {
    while (more-- > 0) {
      const auto item = potion(0, ++count);
      ChatManager::addChatMessage(talk, "Hanzo", GetItemLink(*item), item);
    }
    rig.run(1);
  };
  // Returns the number of the message at this height, or 0 if the tap hits no link. An opened item
  // is closed again by a tap beside the pane, so that the next tap reaches the conversation.
  const auto countAt = [&](int y) {
    rig.tap(pane.x + 80, pane.y + y);
    const int shown = GetShownItem() ? GetShownItem()->quantity : 0;
    if (shown > 0) rig.tap(pane.x + pane.w + 200, pane.y + 10);
    return shown;
  };
  Open(talk);
  receiveLines(200);
  EXPECT_EQ(countAt(pane.h - 35), 200) << "the conversation must open at its newest message";

  // Dragging down by 300 brings older messages into view. The pointer rests before it is released,
  // and the range checked below allows for rows of different height.
  rig.press(pane.x + 80, pane.y + 100);
  for (int y = 110; y <= 400; y += 10) rig.drag(pane.x + 80, pane.y + y);
  rig.run(0.2);
  rig.release(pane.x + 80, pane.y + 400);
  rig.run(1);
  int y = 300;
  while (countAt(y) == 0 && y < 350) y += 5;  // finds a row that shows a message, not the gap between two
  const int seen = countAt(y);
  EXPECT_GT(seen, 175);
  EXPECT_LT(seen, 195);
  receiveLines(3);  // the conversation is full, so its three oldest messages are removed
  // Messages 201 to 203 arrive below while the oldest ones vanish above. Neither may move the text
  // being read, so the same height must still show the same message.
  EXPECT_EQ(countAt(y), seen);
}
}  // namespace
