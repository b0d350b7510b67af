// Welfare, activities, gift codes, coin bets and the bank transfer.
#include "buttons.h"
#include "game/events/activities.h"
#include "game/events/bank_topup.h"
#include "game/events/coin_bets.h"
#include "game/events/gift_codes.h"
#include "game/events/welfare.h"
#include "game/goods/lucky_wheel.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "practice.h"
#include "server_role.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
// Requests are collected by the first byte of their command, and welfare, activities and bets
// share one. Their bodies therefore begin with a byte that tells them apart: 1 for welfare, 2 for
// activities, 5 for bets.
constexpr int events = firstByte(Cmd::Welfare), panelAction = firstByte(Cmd::Input);
constexpr Cmd welfare = Cmd::Welfare, activities = Cmd::Activities, bets = Cmd::Bets, giftCodes = Cmd::GiftCodes,
              topup = Cmd::BankTopUp;

// Plays the client against a scripted server: a test opens a panel, writes the server's message
// with answer(), taps or presses keys, and compares the bytes that the client has sent. The
// helpers let the game run for a moment after each step, because messages and input take effect
// only while it runs.
struct EventPanels : testing::Test {
  Rig rig{{}, 1, {800, 600}};
  Peer::Link& link = rig.play();

  // Returns the bodies sent since the last call, so a test also calls it just to drop earlier
  // requests before the step it wants to observe.
  std::vector<Bytes> asked(FirstByte command) {
    rig.run(0.2);
    std::vector<Bytes> all;
    for (auto& r : requestsOf(link, command)) all.push_back(r.body);
    return all;
  }
  // Without `to` the message goes to the first account, the one that the fixture has logged in.
  void answer(Cmd feature, const Peer::WriteBody& fill, Peer::Link* to = nullptr) {
    tell(to ? *to : link, feature, fill);
    rig.run(0.2);
  }
  void tap(const Area& place) {
    rig.tap(place);
    rig.run(0.2);
  }
  void answerYes() { rig.run(0.6), rig.key(port::F1), rig.run(0.3); }
};

// The defaults describe a free gift that can be taken at once, so a test names only what differs.
// Kind 0 is bought with coins. For the other kinds the value decides how a refusal is worded and
// whether `shortfall` is read as milliseconds or as coins.
struct Pack {
  int kind = 1, price = 0;
  bool isDone = false, isEligible = true;
  std::int64_t shortfall = 0;
};
// The first of the four numbers is the balance that PhucLoi::GetCoinBalance returns; the tests
// leave the others at 0.
void writeFigures(myWriter& w, std::int64_t coins) {
  for (std::int64_t v : {coins, std::int64_t{0}, std::int64_t{0}, std::int64_t{0}}) w.writeLong(v);
}
// Nothing in the message labels these values, so their order and widths must match what the client
// reads. A change here shifts everything that follows in the message.
void writeTerms(myWriter& w, const Pack& p) {
  w.writeUTF("Tân thủ"), w.writeUTF("chưa"), w.writeUTF("rồi");
  w.writeInt(p.price), w.writeInt(5), w.writeBoolean(p.isDone);
  w.writeInt(0), w.writeInt(0), w.writeBoolean(p.isEligible), w.writeLong(p.shortfall);
}
// Builds a whole welfare list with one tab, one level in it and one package. The leading 2 marks a
// list, while a 4 in the tests below marks the result of a request. Everything is captured by
// value because the returned function runs after the arguments are gone.
Peer::WriteBody packages(const Pack& p, int coins = 70) {
  return [=](myWriter& w) {
    w.writeByte(2);
    writeFigures(w, coins);
    w.writeByte(1), w.writeUTF("Quà"), w.writeByte(1), w.writeUTF("Cấp"), w.writeByte(p.kind), w.writeInt(493);
    w.writeByte(1);
    writeTerms(w, p);
    w.writeByte(0), w.writeByte(0);
  };
}
// The only package is the first row of the page, so its button is found from a row of height 51 at
// the top of the page.
Area firstButton() {
  const auto page = panel::TabColumn::page();
  return panel::rowButtonArea({page.x, page.y, page.w, 51});
}

TEST_F(EventPanels, AWelfareGiftIsAskedForOnceAndWaitsForTheAnswer) {
  GameScr::openWelfare();
  answer(welfare, packages({}));
  tap(firstButton());
  EXPECT_EQ(shownText(), "Bạn có muốn nhận gói Tân thủ này không ?");
  rig.key(port::F1), rig.key(port::F1);  // presses "yes" twice before the server replies
  // The first request is still unanswered, so these three further attempts must not send anything
  // either.
  for (int i = 0; i < 3; i++) tap(firstButton()), answerYes();
  std::vector<Bytes> claims;
  // The panel's own list requests are just the two bytes 1 1. The length leaves them out, so that
  // only claims are compared.
  for (auto& body : asked(events))
    if (body.size() > 2) claims.push_back(body);
  EXPECT_EQ(claims, (std::vector<Bytes>{{1, 3, 0, 0, 0}}));

  answer(welfare, [](myWriter& w) { w.writeByte(4), w.writeByte(0), w.writeUTF("Hành trang đầy"); });
  EXPECT_EQ(shownText(), "Hành trang đầy");
}

// The panel requests its list every few seconds. A list that was requested before a purchase is no reply to the
// purchase.
TEST_F(EventPanels, ListRequestedBeforeAPurchaseIsNoReplyToIt) {
  GameScr::openWelfare();
  answer(welfare, packages({.kind = 0, .price = 5}));
  rig.run(6);  // meanwhile the panel has requested its list again
  tap(firstButton());
  asked(events);
  answerYes();
  // This answers the request from the six seconds before the purchase, so its contents can't tell
  // whether the purchase went through.
  answer(welfare, packages({.kind = 0, .price = 5}));
  EXPECT_TRUE(GameCanvas::isWaiting())
      << "a list that was requested before the purchase must not end the wait for its reply";
  answer(welfare, packages({.kind = 0, .price = 5}));
  EXPECT_FALSE(GameCanvas::isWaiting()) << "the next list must end the wait, because some servers send no other reply";
  tap(firstButton());
  answerYes();
  asked(events);
  // Slightly more than five seconds without any reply. The requests were dropped just before, so
  // the repeated list request is the only one that can show up.
  rig.run(5.1);
  EXPECT_EQ(askedFor(link), "Welfare:1") << "without a reply the list must be requested again";
  answer(welfare, packages({.kind = 0, .price = 5}));
  EXPECT_FALSE(GameCanvas::isWaiting());
}

// While the player is asked about buying a package, the server replaces the package by another one, as it does daily.
TEST_F(EventPanels, APackageIsNotBoughtAfterAnotherHasComeInItsPlace) {
  GameScr::openWelfare();
  answer(welfare, packages({.kind = 0, .price = 5}));
  tap(firstButton());
  EXPECT_EQ(shownText(), "Bạn có đồng ý mua gói Tân thủ này không ?");
  asked(events);
  rig.run(6);
  // The list is still requested while the question is open.
  EXPECT_EQ(std::ranges::count(asked(events), Bytes{1, 1}), 1);
  // The new package has the same name, kind and place as the old one and differs only in its
  // price, 50 instead of 5. The client must notice this, or the player would agree to 5 and pay
  // 50.
  answer(welfare, packages({.kind = 0, .price = 50}));
  answerYes();
  EXPECT_EQ(asked(events), std::vector<Bytes>{});
  EXPECT_EQ(shownText(), "Không tìm thấy vật phẩm.");
}

TEST_F(EventPanels, UnavailableGiftIsRefusedWithTheReason) {
  constexpr std::int64_t hour = 3600000;
  // A missing time is given in milliseconds and rounded up to full hours: 1 ms is reported as 1
  // hour, 2 * 3600000 ms as 2 hours. For kind 4 the same field is an amount of coins and is shown
  // as it is. A package that is already done gives no message at all.
  const struct {
    Pack pack;
    const char* said;
  } cases[] = {{{.kind = 1, .isEligible = false}, "Chưa đủ điều kiện để mua gói này."},
               {{.kind = 2, .price = 5, .isEligible = false, .shortfall = 1}, "Chưa đủ điều kiện. Còn thiếu 1 giờ."},
               {{.kind = 3, .isEligible = false, .shortfall = 2 * hour}, "Chưa đủ giờ chơi. Còn thiếu 2 giờ."},
               {{.kind = 4, .isEligible = false, .shortfall = 1500}, "Chưa đủ điều kiện. Còn thiếu 1500 Coin."},
               {{.kind = 1, .isDone = true}, ""}};
  GameScr::openWelfare();
  for (auto& c : cases) {
    answer(welfare, packages(c.pack));
    tap(firstButton());
    EXPECT_EQ(shownText(), c.said);
    // Without this the text of one case would still be open in the next, and the last case expects
    // none.
    GameCanvas::endDialog();
  }
}

// Each damaged message announces a wrong number of entries. The next undamaged message must still be shown.
TEST_F(EventPanels, DamagedAnswersLeaveThePanelsUsable) {
  const Peer::WriteBody damaged[] = {
      [](myWriter& w) { w.writeByte(2), writeFigures(w, 5), w.writeByte(127); },
      [](myWriter& w) { w.writeByte(2), writeFigures(w, 5), w.writeByte(-1); },
      [](myWriter& w) {
        // Here the tab and the level are whole, but 127 packages are announced, and the name of
        // the first one starts with the length -1.
        w.writeByte(2), writeFigures(w, 5), w.writeByte(1), w.writeUTF("Quà"), w.writeByte(1), w.writeUTF("Cấp");
        w.writeByte(1), w.writeInt(0), w.writeByte(127), w.writeShort(-1);
      },
  };
  GameScr::openWelfare();
  for (auto& message : damaged) answer(welfare, message);
  // The damaged messages carry a balance of 5, so 1234 can come only from this one.
  answer(welfare, packages({}, 1234));
  EXPECT_EQ(PhucLoi::GetCoinBalance(), 1234);
  tap(firstButton());
  EXPECT_NE(shownText(), "");
}

TEST_F(EventPanels, AnAnswerForAnotherAccountChangesNothingHere) {
  auto& other = rig.play(1, "Sasuke");
  rig.show(0);
  GameScr::openWelfare();
  answer(welfare, packages({}, 10));
  // The message arrives on the second connection while the first account is on screen. Each
  // account must keep its own balance, and the refusal sent next must not open a dialog here.
  answer(welfare, packages({}, 99), &other);
  EXPECT_EQ(PhucLoi::GetCoinBalance(), 10);
  EXPECT_EQ(rig.in(1, PhucLoi::GetCoinBalance), 99);
  answer(
      welfare, [](myWriter& w) { w.writeByte(4), w.writeByte(0), w.writeUTF("Không đủ coin"); }, &other);
  EXPECT_EQ(shownText(), "");
}

// ---- Activities
TEST_F(EventPanels, OnlyTodayCanBeCheckedIn) {
  const auto calendar = [](myWriter& w) {
    w.writeByte(1), w.writeByte(1), w.writeByte(1), w.writeByte(3), w.writeInt(2), w.writeByte(3);
    // The last byte is the state of the day: 3 for a missed day, 1 for today, 0 for a coming day.
    for (int state : {3, 1, 0}) w.writeByte(2), w.writeInt(500), w.writeByte(state);
  };
  GameScr::openActivities();
  const auto column = panel::popupArea();
  rig.tap(column.x + 30, column.y + 88), rig.run(0.2);  // the second tab, below the first tab and its two pages
  rig.tap(column.x + 40, column.y + 86), rig.run(0.2);  // the second page of this tab
  answer(activities, calendar);
  asked(events);
  const auto page = panel::TabColumn::page();
  // The calendar has seven columns of 35, centred in the page. Day 3, for example, starts at left
  // + 70. tapDay reaches only the first row, days 1 to 7.
  const int left = page.x + (page.w - 7 * 35) / 2;
  const auto tapDay = [&](int day) { tap({left + (day - 1) * 35, page.y + 3, 28, 28}); };
  tapDay(1);
  EXPECT_EQ(shownText(), "Đã bỏ lỡ ngày 1, không thể điểm danh bù.");
  GameCanvas::endDialog();
  tapDay(3);
  EXPECT_EQ(asked(events), (std::vector<Bytes>{{2, 1, 1, 1}}))
      << "a tap on a coming day must request the page again, because the day may have begun";
  // The second tap comes before any reply, so both together must send one request.
  tapDay(2), tapDay(2);
  EXPECT_EQ(asked(events), (std::vector<Bytes>{{2, 3, 1}}));
  answer(activities, [](myWriter& w) { w.writeByte(2), w.writeUTF("Điểm danh thành công."); });
  EXPECT_EQ(shownText(), "Điểm danh thành công.");
  EXPECT_EQ(asked(events), (std::vector<Bytes>{{2, 1, 1, 1}}));  // the panel requests the page again
}

TEST_F(EventPanels, TheFirstReachedMilestoneIsOfferedOnTheSoftKey) {
  const auto page = [](int points, bool isClaimed) {
    return [=](myWriter& w) {
      w.writeByte(1), w.writeByte(0), w.writeByte(0), w.writeByte(2), w.writeInt(points);
      w.writeByte(0), w.writeByte(0), w.writeByte(6);
      for (int i = 0; i < 6; i++) w.writeBoolean(i == 1 && isClaimed);
      w.writeByte(0);
    };
  };
  GameScr::openActivities();
  answer(activities, [](myWriter& w) {  // announces 127 days, but has none
    for (int v : {1, 0, 0, 3, 0, 0, 0, 1, 127}) w.writeByte(v);
  });
  // This page follows a damaged one, so it also shows that the panel still takes messages. At 15
  // points the left soft key must stay empty; at 45 points it offers the milestone of 40.
  answer(activities, page(15, false));
  EXPECT_FALSE(GameScr::instance()->left);
  answer(activities, page(45, true));
  rig.key(port::F1), rig.run(0.2);
  EXPECT_EQ(shownText(), "Bạn có muốn nhận mốc 40 điểm này không ?");
  asked(events);
  answerYes();
  EXPECT_EQ(asked(events), (std::vector<Bytes>{{2, 2, 2}}));
}

// ---- Gift codes
std::string textOf(const Bytes& request) {
  // The body starts with a short, which is skipped here. The text after it has fields separated by
  // "|": the number of the request, which rises by one each time, then the page, then the code if
  // one is claimed.
  myReader in(request);
  in.readShort();
  return in.readUTF();
}
// `sequence` must repeat the number of the request that is being answered; the client ignores a
// page with another number. With status 0 the code can be claimed, with status 1 it can't.
Peer::WriteBody codePage(int sequence, int page, int status, const char* message = "") {
  return [=](myWriter& w) {
    w.writeByte(2), w.writeInt(sequence), w.writeBoolean(true), w.writeUTF(message), w.writeInt(page);
    w.writeBoolean(false), w.writeShort(1);
    w.writeUTF("XINCHAO"), w.writeByte(status), w.writeUTF("Nhận"), w.writeShort(1);
    w.writeInt(300), w.writeInt(1), w.writeLong(1), w.writeUTF("Dao"), w.writeUTF("Sắc");
  };
}

TEST_F(EventPanels, AGiftCodeIsTakenOnceAndLateAnswersAreIgnored) {
  GameScr::openGiftCode();
  EXPECT_EQ(textOf(asked(panelAction).at(0)), "1|0");
  const auto tapFirst = [&] { rig.tap(680, 220), rig.run(0.2); };
  answer(giftCodes, codePage(7, 0, 0));  // the reply to another request
  tapFirst();
  EXPECT_TRUE(asked(panelAction).empty());
  answer(giftCodes, codePage(1, 0, 0));
  tapFirst(), tapFirst();
  const auto claims = asked(panelAction);
  // Two taps, but one claim: the second tap falls into the wait for the reply to request 2.
  ASSERT_EQ(claims.size(), 1u);
  EXPECT_EQ(textOf(claims[0]), "2|0|XINCHAO");
  answer(giftCodes, codePage(2, 0, 1));
  tapFirst();
  EXPECT_TRUE(asked(panelAction).empty());

  rig.key(port::Escape), rig.run(0.2);
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
  // The number 2 fits the last request, but the panel has been closed meanwhile, so the reply must
  // not open it again.
  answer(giftCodes, codePage(2, 0, 0, "Muộn rồi"));
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
}

TEST_F(EventPanels, AServerThatNeverAnswersCanBeAskedAgain) {
  GameScr::openGiftCode();
  asked(panelAction);
  const auto refresh = [&] { rig.tap(705, 437), rig.run(0.2); };
  // Request 1 is still waiting for its reply, so this tap sends nothing. Only after the 15 seconds
  // below may request 2 go out.
  refresh();
  EXPECT_TRUE(asked(panelAction).empty());
  rig.run(15);
  refresh();
  EXPECT_EQ(textOf(asked(panelAction).at(0)), "2|0");
  answer(giftCodes, [](myWriter& w) {  // announces more rows than a page can have
    w.writeByte(2), w.writeInt(2), w.writeBoolean(true), w.writeUTF(""), w.writeInt(0), w.writeBoolean(true);
    w.writeShort(7);
  });
  // The damaged reply has the right number and must end the wait although it can't be shown.
  // Otherwise this tap, which comes without another 15 seconds, would send nothing.
  refresh();
  EXPECT_EQ(textOf(asked(panelAction).at(0)), "3|0");
}

// ---- Coin bets
TEST_F(EventPanels, OnlyAnAmountThatFitsIsBet) {
  GameScr::openCoinBets(1);
  const auto popup = panel::popupArea();
  // 4294967297 is 2^32 + 1 and would turn into a bet of 1 if it were cut to 32 bits. 300 is sent
  // as the four bytes 0 0 1 44, because 1 * 256 + 44 = 300.
  const struct {
    const char* typed;
    int sent;  // 0: no request is sent
  } cases[] = {{"0", 0}, {"", 0}, {"abc", 0}, {"4294967297", 0}, {"300", 300}};
  for (auto& c : cases) {
    asked(events);
    rig.tap(popup.x + 25, popup.y + popup.h - 47), rig.run(0.2);
    ASSERT_EQ(GameCanvas::getCurrentDialog(), GameCanvas::getInputDlg());
    GameCanvas::getInputDlg()->field->setText(c.typed);
    rig.key(port::Enter), rig.run(0.2);
    GameCanvas::endDialogs();
    std::vector<Bytes> placed;
    for (auto& body : asked(events))
      if (body.size() > 3 && body[1] == 2) placed.push_back(body);
    if (c.sent == 0) EXPECT_TRUE(placed.empty()) << c.typed;
    else EXPECT_EQ(placed, (std::vector<Bytes>{{5, 2, 1, 2, 0, 0, 1, 44}}));
  }
}

TEST_F(EventPanels, AmountTypedTooLateIsNotBetInTheNextRound) {
  const auto betRound = [](int number, bool isRunning) {
    return [=](myWriter& w) {
      w.writeByte(1), w.writeByte(0), w.writeInt(number), w.writeShort(20), w.writeLong(isRunning);
      w.writeInt(0), w.writeLong(0);
      for (int i = 0; i < 4; i++) w.writeLong(0);
      for (int i = 0; i < 4; i++) w.writeInt(0);
      for (int i = 0; i < 4; i++) w.writeLong(0);
      w.writeByte(0);
    };
  };
  // An amount belongs to the round for which its input was opened: round 7 while that is running,
  // round 8 during the pause after it. It is sent only if this round is the current one when Enter
  // is pressed; otherwise the message names the round that was missed.
  const struct {
    bool wasRunning;
    int sentIn;
    const char* said;
  } cases[] = {{true, 8, "Phiên 7 đã kết thúc. Xu chưa được đặt."},
               {false, 8, ""},  // a bet that was typed during the pause is for the next round
               {false, 9, "Phiên 8 đã kết thúc. Xu chưa được đặt."}};
  GameScr::openCoinBets(0);
  for (auto& c : cases) {
    answer(bets, betRound(7, c.wasRunning));
    rig.keys({port::Down, port::Enter});
    GameCanvas::getInputDlg()->field->setText("300");
    answer(bets, betRound(c.sentIn, true));
    // Dropped after the new round has come and before Enter, so that the count below sees only
    // what Enter has sent.
    asked(events);
    rig.keys({port::Enter});
    EXPECT_EQ(shownText(), c.said);
    // Compares a count with a truth value: exactly one bet if no message is shown, none if there
    // is one.
    EXPECT_EQ(std::ranges::count(asked(events), Bytes{5, 2, 0, 2, 0, 0, 1, 44}), shownText().empty());
    GameCanvas::endDialogs();
  }
}

TEST_F(EventPanels, EachListIsUsedByKeysAlone) {
  GameScr::openWelfare();
  answer(welfare, packages({}));
  rig.keys({port::Enter});
  EXPECT_EQ(shownText(), "Bạn có muốn nhận gói Tân thủ này không ?");
  // The first Escape closes the question, the second the panel.
  rig.keys({port::Escape, port::Escape});
  EXPECT_FALSE(GameScr::isAnyPanelOpen());

  GameScr::openGiftCode();
  answer(giftCodes, codePage(1, 0, 0));
  asked(panelAction);
  rig.keys({port::Enter});
  EXPECT_EQ(textOf(asked(panelAction).at(0)), "2|0|XINCHAO");

  GameScr::openCoinBets(0);
  rig.keys({port::Right, port::Down, port::Right, port::Enter});  // the other room, and its second bet
  GameCanvas::getInputDlg()->field->setText("7");
  asked(events);
  rig.keys({port::Enter});
  // Room 1, bet 3, amount 7. The two bets of a room have the numbers 2 and 3.
  EXPECT_EQ(asked(events).at(0), (Bytes{5, 2, 1, 3, 0, 0, 0, 7}));
}

// ---- Bank transfer
std::string config(const char* tier, const char* prefix = "NAP", bool isEnabled = true) {
  // `tier` is inserted as raw JSON so that a case can leave out fields or use numbers that are too
  // large. The "&", the space and the accented letter in the names are there to test how the
  // picture's address is encoded.
  return text("{\"version\":1,\"userId\":42,\"enabled\":", isEnabled ? "true" : "false",
              ",\"bankName\":\"NH&A\",\"accountName\":\"LÀNG TRE\",\"accountNumber\":\"0123\",\"prefix\":\"", prefix,
              "\",\"tiers\":[", tier, "]}");
}

TEST_F(EventPanels, ATransferIsShownWithItsPictureOnlyForAWholeConfiguration) {
  constexpr auto tier = "{\"amount\":50000,\"bonus\":0,\"received\":50}";
  rig.machine.store.set("pelq.qr.host", "http://qr");
  GameScr::openWelfare();
  // One thing is wrong in each case but the last: cut-off JSON, nothing received, an amount above
  // the 32-bit limit of 2147483647, an empty prefix, transfers switched off. The valid case must
  // stay last, because the list of requested pictures is never cleared between cases.
  const struct {
    std::string json;
    bool isShown;
  } cases[] = {{"{", false},
               {config("{\"amount\":50000,\"received\":0}"), false},
               {config("{\"amount\":3000000000,\"received\":5}"), false},
               {config(tier, ""), false},
               {config(tier, "NAP", false), false},
               {config(tier), true}};
  int sequence = 0;
  for (auto& c : cases) {
    BankTopupPanel::Open();
    // Each opening of the panel is a new request, so the number in the reply counts along with the
    // cases.
    answer(topup,
           [&](myWriter& w) { w.writeByte(1), w.writeInt(++sequence), w.writeBoolean(true), w.writeUTF(c.json); });
    const auto box = panel::overlayArea(520, 300);
    rig.tap(box.x + 40, box.y + 60), rig.run(0.2);
    EXPECT_EQ(!rig.machine.net.requested.empty(), c.isShown) << c.json;
    rig.key(port::Escape), rig.run(0.2);
    EXPECT_EQ(BankTopupPanel::IsOpen(), c.isShown)
        << "Escape must first lead from the transfer back to the list of amounts";
    if (c.isShown) rig.key(port::Escape), rig.run(0.2);
    EXPECT_FALSE(BankTopupPanel::IsOpen());
    EXPECT_TRUE(GameScr::getIsPhucLoiPanel());
  }
  // The transfer text joins the prefix and the user id, NAP and 42. In the names "&" becomes %26,
  // the space %20 and "À" its two UTF-8 bytes.
  EXPECT_EQ(rig.machine.net.requested.at(0),
            "http://qr/image/NH%26A-0123-qr_only.jpg?amount=50000&addInfo=NAP42&accountName=L%C3%80NG%20TRE");
  BankTopupPanel::Open();
  GameScr::closeAllPanels();
  rig.tick(2);
  EXPECT_FALSE(GameScr::isAnyPanelOpen());
}

// ---- With the practice server
struct EventsPlayed : Practice {
  static constexpr int potion = 26, codeDialog = 7;
  static int countInBag(int kind) {
    int count = 0;
    // Slots of the bag can be empty, and one slot can hold several pieces, so quantities are added
    // instead of slots.
    for (auto& item : Char::ownChar()->bag)
      if (item && item->template_->templateId == kind) count += item->quantity;
    return count;
  }
};

TEST_F(EventsPlayed, EveryGiftIsGivenOnceAndLiesInTheBag) {
  enter();
  const struct {
    void (*claim)(Service&);
    int potions;
    const char* refusal;
  } cases[] = {
      {[](Service& s) { s.buyWelfarePackage(3, 0, 0, 0); }, 10, "Bạn đã nhận gói này rồi."},
      {[](Service& s) { s.replyInput(codeDialog, "xinchao"); }, 10, "Bạn đã dùng mã này rồi."},
      {[](Service& s) { s.replyInput(codeDialog, "saibet"); }, 0, "Mã quà tặng không đúng."},
      {[](Service& s) { s.buyWelfarePackage(3, 0, 0, 4); }, 0, "Bạn chưa đủ điều kiện nhận gói này."},
  };
  for (auto& c : cases) {
    const int before = countInBag(potion);
    // Both claims are sent without waiting in between. For the first two cases the refusal answers
    // the second claim, so once it is shown the first has been handled and the bag can be counted.
    for (int times = 0; times < 2; times++) c.claim(*Service::GetCurrent());
    until(c.refusal, [&] { return shownText() == c.refusal; });
    EXPECT_EQ(countInBag(potion), before + c.potions) << c.refusal;
    GameCanvas::endDialog();
  }
}

TEST_F(EventsPlayed, ABetOnBothSidesGetsBackWhatItCost) {
  enter();
  const int coins = Char::ownChar()->coins;
  Service::GetCurrent()->placeBet(0, 2, 100);
  Service::GetCurrent()->placeBet(0, 3, 100);
  // This wait has to come first. The coins have their old value until the stakes are taken, so the
  // wait for the draw alone would end at once.
  until("the payment of the stakes", [&] { return Char::ownChar()->coins == coins - 200; });
  // The winning side must pay 200 for its stake of 100, which makes up for both stakes whichever
  // side wins.
  until("the draw", [&] { return Char::ownChar()->coins == coins; });
}
}  // namespace
