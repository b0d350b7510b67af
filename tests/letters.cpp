// Letters: attachments are taken only once, and damaged or late messages take nothing away.
#include <algorithm>

#include "panel/Panel.h"
#include "practice.h"
#include "requests/Service.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "social/TinNhan.h"
#include "social/mail/mailbox.h"
#include "social/mail/open_mail.h"
#include "social/messages/layout.h"
#include "social/messages/open_messages.h"
#include "ui/MsgDlg.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace TinNhanMail;
// Plays the server's side of the mailbox: letters are written field by field into Mail messages,
// and the client's list, its open letter and its requests are checked. In the fixture, receive()
// has to come before openFirst(), which needs a letter to tap and then clears the recorded
// requests, so that later checks see just what the taps cause. Letters expire by the rig's own
// clock, which moves as the test lets it run. The last test uses the practice server instead,
// where one account writes to another.
constexpr int medicine = 26;
constexpr std::int64_t hour = 3600 * 1000;

struct MoneyGift {
  int kind, amount;
};
struct ItemGift {
  int kind, upgrade, isLocked, quantity;
};
struct SentLetter {
  int id;
  std::int64_t expiresAt;
  std::vector<MoneyGift> money = {};
  std::vector<ItemGift> things = {};
};

// Nothing in the message names its fields, so their order and widths must match what the client
// reads. DamagedListDoesNotRemoveLetters depends on them too, because it picks the bytes to damage
// by position.
void write(myWriter& w, const SentLetter& letter) {
  w.writeInt(letter.id);
  w.writeUTF(text("Thư ", letter.id));
  for (int i = 0; i < 3; i++) w.writeByte(0);
  w.writeLong(0), w.writeLong(letter.expiresAt);
  w.writeUTF("Hanzo"), w.writeUTF("Chào");
  w.writeByte(std::int64_t(letter.money.size()));
  for (auto& m : letter.money) w.writeInt(m.kind), w.writeInt(m.amount);
  w.writeByte(std::int64_t(letter.things.size()));
  for (auto& t : letter.things) {
    w.writeShort(t.kind), w.writeByte(t.upgrade), w.writeByte(t.isLocked), w.writeLong(0), w.writeByte(0);
    w.writeByte(1), w.writeByte(250), w.writeInt(7);  // an option that the client doesn't know
    w.writeShort(t.quantity);
  }
}
// Copies the letters, so the returned body doesn't depend on the caller's list, which is often a
// temporary. The count is one byte, so 255 letters are the most that fit.
Peer::WriteBody listOf(const std::vector<SentLetter>& letters) {
  return [=](myWriter& w) {
    w.writeByte(1), w.writeByte(std::int64_t(letters.size()));
    for (auto& letter : letters) write(w, letter);
  };
}
Peer::WriteBody confirmation(int operation, int id) {
  return [=](myWriter& w) { w.writeByte(operation), w.writeInt(id); };
}

struct Letters : testing::Test {
  // The link is initialised from the rig and must stay declared below it. The button taps use
  // fixed pixels that belong to this window size.
  Rig rig{{}, 1, {800, 600}};
  Peer::Link& link = rig.play();

  Letters() { ItemTemplates::addTemplate(make<ItemTemplate>(medicine, 16, 2, "Bình máu", "", 1, 5026, -1, true)); }
  std::int64_t fromNow(std::int64_t ms) { return rig.machine.host.utc + ms; }
  // Waits for the number of letters only; their contents aren't compared.
  void receive(const std::vector<SentLetter>& letters) {
    link.send(Cmd::Mail, listOf(letters));
    rig.until([&] { return GetMails().size() == int(letters.size()); });
  }
  // The ASSERT leaves just this function if no letter opens, not the test that called it. The
  // final askedFor() discards the requests made by opening the letter.
  void openFirst() {
    GameScr::openMail();
    rig.run(0.5);
    rig.tap(TinNhan::GetPane().x + 80, 30);
    ASSERT_TRUE(TinNhan::GetOpenMail());
    askedFor(link);
  }
  void tapClaim() { rig.tap(330, 415); }
  void tapDelete() { rig.tap(470, 415); }
};

TEST_F(Letters, LetterListsItsGifts) {
  receive({{1, fromNow(hour), {{492, 1500}, {77, 5}, {493, 0}}, {{medicine, 2, 1, 3}, {900, 0, 0, 1}}}});
  const auto& letter = *GetMails().firstElement();
  EXPECT_EQ(letter.content,
            "Chào\n\nVật phẩm đính kèm bao gồm:\n- 1.500 xu\n- 5 (Loại: 77)\n- x3 Bình máu +2 (Khóa)\n"
            "- x Vật phẩm (ID: 900)\n\nHãy nhận vật phẩm trong thư này!");
  // Two of the three sums count, because the one with amount 0 is dropped, and both items: 2 + 2 =
  // 4. Item 900 has no template and is listed by its ID.
  EXPECT_EQ(letter.attachments.size(), 4);
  // Index 2 is the medicine, after the two sums. Its one option is unknown to the client, so no
  // options remain.
  EXPECT_FALSE(letter.attachments.elementAt(2)->item->options);
}

TEST_F(Letters, DamagedListDoesNotRemoveLetters) {
  const std::vector<SentLetter> known{{1, fromNow(hour)}, {2, fromNow(hour)}};
  receive(known);
  myWriter whole;
  listOf({{3, fromNow(hour), {{492, 5}}, {{medicine, 0, 0, 2}}}})(whole);
  const auto body = whole.toByteArray();
  const auto send = [&](Bytes damaged) { link.send(Cmd::Mail, [&](myWriter& w) { w.writeBytes(damaged); }); };
  // Byte 0 is the operation, byte 1 the count and bytes 2 to 5 the id, so the title's length
  // begins at byte 6. Counted from the end, 2 bytes of quantity, 4 of option value, 1 of option id
  // and 1 of option count put that last count at size - 8.
  constexpr int countAt = 1, titleAt = 6;
  for (auto [at, value] : {std::pair{countAt, 200}, {titleAt, 127}, {titleAt, 255}, {int(body.size()) - 8, 255}}) {
    auto damaged = body;
    damaged[at] = std::int8_t(value);
    send(damaged);
  }
  send(Bytes(body.begin(), body.begin() + 30));
  send(Bytes(body.begin(), body.end() - 1));
  // Messages on a link are handled in order, so once letter 2 is marked as read, the damaged lists
  // before it have been dealt with and the size can be checked.
  link.send(Cmd::Mail, confirmation(2, 2));
  rig.until([] { return GetMails().elementAt(1) && GetMails().elementAt(1)->isRead; });
  EXPECT_EQ(GetMails().size(), 2);
}

TEST_F(Letters, AClaimIsSentOnceUntilItIsAnsweredOrRefused) {
  receive({{7, fromNow(hour), {{492, 5}}}});
  openFirst();
  tapClaim();
  receive({{7, fromNow(hour), {{492, 5}}}});  // the list is sent again, as for a new letter
  tapClaim();
  // One request for two taps: the repeated list must not make the client forget that a claim is
  // pending. The id 7 appears as its four bytes, 0:0:0:7.
  EXPECT_EQ(askedFor(link), "Mail:3:0:0:0:7");
  rig.run(3.1);  // without a reply, the gift can be claimed again after three seconds
  tapClaim();
  EXPECT_EQ(askedFor(link), "Mail:3:0:0:0:7");
  tapDelete();
  EXPECT_EQ(askedFor(link), "") << "a letter with a gift must not be deleted";
  GameCanvas::endDialog();
  EXPECT_TRUE(TinNhanMail::HasUnread());
  link.send(Cmd::Mail, confirmation(3, 7));
  rig.until([] { return !TinNhanMail::HasUnread(); });
  EXPECT_TRUE(TinNhan::GetOpenMail()->content.ends_with("Đã nhận đính kèm. Nội dung thư vẫn được lưu."));
  // Lets the three seconds pass again, so that the silence after the next claim comes from the
  // gift being taken and not from the waiting time.
  rig.run(3.1);
  tapClaim();
  tapDelete();
  EXPECT_EQ(askedFor(link), "Mail:4:0:0:0:7");
  EXPECT_FALSE(TinNhan::GetOpenMail());
}

TEST_F(Letters, TheLastDayIsCountedInHoursAndMinutes) {
  MailData letter;
  // Days are rounded up, so 6 days and 1 ms give 7. Hours are rounded down, so 1 ms less than a
  // day gives 23. A third of an hour is 20 minutes.
  for (auto [left, told] : {std::pair{6 * 24 * hour + 1, "7 ngày"}, {24 * hour - 1, "23 giờ"}, {hour / 3, "20 phút"}}) {
    letter.expiresAt = fromNow(left);
    EXPECT_EQ(GetTimeLeft(letter), told);
  }
}

TEST_F(Letters, ExpiredLetterStaysOpenButGivesNoGift) {
  receive({{7, fromNow(2000), {{492, 5}}}});
  openFirst();
  EXPECT_EQ(GetDaysLeft(*TinNhan::GetOpenMail()), 1);
  // Passes the 2000 ms that the letter had left. It goes from the list, while the open copy can
  // still be read and deleted.
  rig.run(2.1);
  EXPECT_TRUE(GetMails().isEmpty());
  EXPECT_FALSE(TinNhanMail::HasUnread());
  tapClaim();
  EXPECT_EQ(askedFor(link), "");
  EXPECT_TRUE(TinNhan::GetOpenMail());
  tapDelete();
  EXPECT_EQ(askedFor(link), "Mail:4:0:0:0:7");
}

TEST_F(Letters, KeysChooseALetterReadItAndLeaveItStepByStep) {
  receive({{1, fromNow(hour)}, {2, fromNow(hour)}, {3, fromNow(hour)}});
  GameScr::openMail();
  rig.run(0.2);
  rig.keys({port::Down});
  // Down has chosen letter 2 at index 1. With letter 9 in front, index 1 holds letter 1, so the
  // choice must follow the letter and not its position.
  receive({{9, fromNow(hour)},
           {1, fromNow(hour)},
           {2, fromNow(hour)},
           {3, fromNow(hour)}});  // a new letter is now the first one
  rig.keys({port::Enter});
  ASSERT_TRUE(TinNhan::GetOpenMail());
  EXPECT_EQ(TinNhan::GetOpenMail()->id, 2);
  rig.keys({port::Escape});
  EXPECT_FALSE(TinNhan::GetOpenMail());
  rig.keys({port::Left});
  EXPECT_EQ(TinNhan::GetView(), TinNhan::PRIVATE_LIST);
  rig.keys({port::Escape});
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
}

TEST_F(Letters, TheLastOfManyCanBeReachedAndRead) {
  std::vector<SentLetter> many;
  // 255 is the highest count that fits in the list's byte; read as a signed value it would be -1.
  for (int id = 1; id <= 255; id++) many.push_back({id, fromNow(hour)});
  receive(many);
  GameScr::openMail();
  rig.run(0.5);
  const auto pane = TinNhan::GetPane();
  // Each swipe drags from 500 to 50, which is 450 pixels, so 25 swipes make 11250.
  for (int swipe = 0; swipe < 25; swipe++) {
    rig.press(pane.x + 80, pane.y + 500);
    for (int y = 450; y >= 50; y -= 50) rig.drag(pane.x + 80, pane.y + y);
    rig.release(pane.x + 80, pane.y + 50);
  }
  rig.run(1);
  rig.tap(pane.x + 80, pane.y + pane.h - 30);
  ASSERT_TRUE(TinNhan::GetOpenMail());
  EXPECT_EQ(TinNhan::GetOpenMail()->id, 255);
}

TEST_F(Practice, FullBagRefusesItemsOfALetterButTakesMoney) {
  enter("Naruto1");
  // Char::ownChar() depends on the tab shown, so this keeps the first account's character at hand
  // while the second one plays.
  const auto own = Char::ownChar();
  const int coins = own->coins;
  for (int i = 0; i < 30; i++) Service::GetCurrent()->chat("/item 18");
  until("a full bag", [&] { return bool(own->bag[29]); });

  rig.show(1);
  enter("Sasuke1");
  const int others = Char::ownChar()->coins;
  for (auto [question, answer] : {std::pair{31, "Naruto1"}, {32, "Chào bạn"}, {33, "150"}})
    Service::GetCurrent()->replyInput(question, answer);
  until("the price of the letter", [&] { return Char::ownChar()->coins == others - 150; });

  rig.show(0);
  until("two letters", [] { return GetMails().size() == 2; });
  const auto written = GetMails().elementAt(0), welcome = GetMails().elementAt(1);
  EXPECT_EQ(written->sender, "Sasuke1");
  EXPECT_TRUE(written->content.starts_with("Chào bạn\n"));
  // The refused claim comes first, so the test also shows that it doesn't block the claim for the
  // money.
  Claim(*welcome);
  until("the refusal", [] { return bool(GameCanvas::getCurrentDialog()); });
  Claim(*written);
  until("the money", [&] { return written->attachmentTaken; });
  EXPECT_EQ(own->coins, coins + 150);
  EXPECT_FALSE(welcome->attachmentTaken);
}
}  // namespace
