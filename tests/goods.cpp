// Trade, stall, market, chest, auction, lucky wheel, card game and message box, with the test as the server.
#include "buttons.h"
#include "game/events/auction.h"
#include "game/events/auction_panel.h"
#include "game/goods/box_panel.h"
#include "game/goods/flip_cards.h"
#include "game/goods/lucky_wheel.h"
#include "game/goods/market.h"
#include "game/goods/stall_panel.h"
#include "game/goods/trade.h"
#include "game/people/zone_list.h"
#include "game/shop/open_shop.h"
#include "game/shop/selling.h"
#include "game/workshop/order.h"
#include "game/workshop/staged_items.h"
#include "make_items.h"
#include "net/Message.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/info_box.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "panel/soft_keys.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "rig.h"
#include "server_role.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"

namespace {
// Ids of the two templates that the constructor adds. Lists from the test server refer to items by
// these ids.
constexpr int potion = 300, sword = 301;

// The player is in the game with an empty bag of 30 slots and 10000 xu. The tests work the panels
// through keys, taps and soft keys, send the replies of the server themselves and compare the
// bytes of the requests.
struct Goods : testing::Test {
  Rig rig{{}, 1, {800, 600}};
  Peer::Link& link = rig.play();

  Goods() {
    ItemTemplates::addTemplate(make<ItemTemplate>(potion, 16, 2, "Bình máu", "", 1, 0, -1, true));
    ItemTemplates::addTemplate(make<ItemTemplate>(sword, 1, 2, "Kiếm", "", 1, 0, -1, false));
    Char::ownChar()->bag = Array<Ref<Item>>(30);
    Char::ownChar()->coins = 10000;
  }

  // Returns the same object that lies in the bag, so a test can check later whether exactly this
  // item has come back.
  Ref<Item> putInBag(int slot, bool isLocked = false) {
    const auto item = makeItem(ItemTemplates::getTemplate(potion), slot, 3);
    item->isLock = isLocked;
    item->detailsLoaded = true;
    return Char::ownChar()->bag[slot] = item;
  }
  static void offer(const Ref<Item>& item) {
    putIn(item);
    press(mResources::select);
  }
  // Opens the question for an amount; type() answers it. The two are separate because some tests
  // let the trade end while the question is open.
  static void askXu() {
    GameScr::showPanelSide(1);
    press(mResources::transferXu);
  }

  // The bodies of the requests with this command since the last call.
  std::vector<Bytes> sent(FirstByte command) {
    // The requests are taken from the link, so each call returns only new ones. Some tests call it
    // just to drop what was sent before.
    std::vector<Bytes> all;
    for (auto& r : requestsOf(link, command)) all.push_back(r.body);
    return all;
  }
  // Fills in the open question and confirms it. A failed ASSERT here leaves only this function,
  // and the test itself goes on.
  void type(const char* typed) {
    ASSERT_EQ(GameCanvas::getCurrentDialog(), GameCanvas::getInputDlg()) << typed;
    GameCanvas::getInputDlg()->field->setText(typed);
    GameCanvas::getInputDlg()->center->performAction();
  }
  static void sayYes() {
    const auto question = GameCanvas::getCurrentDialog();
    ASSERT_TRUE(question && question->left);
    question->left->performAction();
  }
  void startTrade() {
    link.send(Cmd::TradeStart, [](myWriter& w) { w.writeUTF("Hattori"); });
    rig.until(GameScr::getIsTradePanel);
  }
  // The quantities are 1, 2, 3 and so on, so a test can tell from the quantity which entry it
  // sees. Returns when the client has taken in the offer.
  void partnerOffers(int items, int xu) {
    link.send(Cmd::TradeOffer, [=](myWriter& w) {
      w.writeInt(xu);
      w.writeByte(items);
      for (int i = 0; i < items; i++) w.writeShort(potion), w.writeByte(0), w.writeShort(i + 1);
    });
    rig.until([] { return GameScr::getTradeOtherState() == 1; });
  }
};

TEST_F(Goods, EnterForAFightDoesNotLockANewTrade) {
  TinNhan::Open(ChatManager::addPrivateTab("Hattori"));
  startTrade();
  EXPECT_FALSE(GameScr::getIsTinNhanPanel()) << "a trade must close the messages, which would cover half of it";
  // The player is still pressing Enter for a fight when the trade opens. These presses must not
  // bring up the question about locking.
  for (int i = 0; i < 6; i++) rig.key(port::Enter), rig.run(0.2);
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
  rig.run(1);
  // After a pause the arrow keys show that the player now means the trade. Right and Left cancel
  // each other out, so the selection is back where it was.
  for (const int key : {port::Right, port::Left, port::Enter}) rig.key(key);
  EXPECT_EQ(shownText(), mResources::askLockNothing) << "Enter counts right after an arrow key";
  rig.key(port::Enter);
  EXPECT_FALSE(sent(Cmd::TradeOffer).empty());
}

// The delay for Enter belongs to the trade panel. A zone list that opens later must accept the key
// without a pause.
TEST_F(Goods, PanelOpenedAfterATradeTakesEnterAtOnce) {
  startTrade();
  link.send(Cmd::Close);
  rig.until([] { return !GameScr::getIsTradePanel(); });
  rig.run(2);
  link.send(Cmd::ZoneList, [](myWriter& w) {
    w.writeByte(2);
    for (int i = 0; i < 2; i++) w.writeByte(i), w.writeByte(0);
  });
  rig.until(GameScr::getIsZonePanel);
  rig.keys({port::Right, port::Enter});
  EXPECT_EQ(sent(Cmd::ChangeZone).size(), 1u);
}

TEST_F(Goods, ATradeRunsToItsEnd) {
  const auto item = putInBag(4), locked = putInBag(5, true);
  startTrade();
  offer(item);
  offer(locked);
  // The locked item is refused with a dialog, which has to go before the question for an amount
  // can be answered.
  GameCanvas::endDialog();
  askXu();
  type("3000");
  EXPECT_EQ(Char::ownChar()->coins, 7000);
  askXu();
  type("0");  // an amount of 0 takes the offered money back
  EXPECT_EQ(Char::ownChar()->coins, 10000);
  // Amounts add up: twice 150 makes 300, so 9700 of the 10000 xu are left.
  for (int time = 0; time < 2; time++) askXu(), type("150");
  EXPECT_EQ(Char::ownChar()->coins, 9700);
  GameScr::showPanelSide(0);
  press(mResources::lockTrade);
  // The first four bytes are the 300 xu, as 1 * 256 + 44. Then come the number of items, 1, and
  // the slot of the item, 4. The locked item from slot 5 is missing.
  EXPECT_EQ(sent(Cmd::TradeOffer), (std::vector<Bytes>{{0, 0, 1, 44, 1, 4}}));

  partnerOffers(40, 50);  // 40 items; the trade has room for only twelve
  // Entry 11 of the offer has quantity 12, so the first twelve entries were kept in their order.
  EXPECT_EQ(GameScr::getTradeOtherItems()[11]->quantity, 12);
  EXPECT_FALSE(offered(mResources::agree)) << "the player must have some seconds to look at the offer before agreeing";
  rig.run(6);
  GameScr::updateSoftKeys();
  press(mResources::agree);
  EXPECT_EQ(sent(Cmd::TradeAgreed).size(), 1u);

  link.send(Cmd::TradeDone, [](myWriter& w) { w.writeInt(9750); });
  rig.until([] { return !GameScr::getIsTradePanel(); });
  EXPECT_EQ(sent(Cmd::Close).size(), 1u)
      << "the client must confirm the end of the trade, because some servers wait for that";
  // The server has named the new balance: 9700 and the partner's 50. Only the item that was
  // offered has left the bag.
  EXPECT_EQ(Char::ownChar()->coins, 9750);
  EXPECT_FALSE(Char::ownChar()->bag[4]);
  EXPECT_TRUE(Char::ownChar()->bag[5]);
}

TEST_F(Goods, AnOfferIsLockedOnceItsSlotsAreKnown) {
  startTrade();
  offer(putInBag(4));
  // A request to sort the bag is under way. The offer names its items by slot, and until the reply
  // nobody knows which slots these will be.
  Service::GetCurrent()->bagSort();
  GameScr::showPanelSide(0);
  press(mResources::lockTrade);
  EXPECT_TRUE(sent(Cmd::TradeOffer).empty());
  EXPECT_TRUE(offered(mResources::lockTrade))
      << "while the bag is being sorted, the key that locks the offer must stay";
}

TEST_F(Goods, ClosingAnAgreedTradeDoesNotReturnTheItems) {
  const auto item = putInBag(4);
  startTrade();
  offer(item);
  GameScr::showPanelSide(0);
  press(mResources::lockTrade);
  partnerOffers(0, 50);
  rig.run(6);
  GameScr::updateSoftKeys();
  press(mResources::agree);
  press(mResources::close);
  // Closing puts the item back for the moment. The client must still remember that it was offered,
  // because TradeDone below has to remove it.
  EXPECT_EQ(Char::ownChar()->bag[4], item);
  link.send(Cmd::TradeDone, [](myWriter& w) { w.writeInt(10050); });  // the partner had already agreed
  rig.until([] { return Char::ownChar()->coins == 10050; });
  EXPECT_FALSE(Char::ownChar()->bag[4]);
}

// Leaving a trade or a stall must undo everything that was put in: the items go back to their
// slots and the money back to the purse.
TEST_F(Goods, NothingIsLostWhenATradeEndsEarly) {
  const auto item = putInBag(7);
  startTrade();
  offer(item);
  askXu();
  type("300");
  askXu();  // the amount hasn't been typed yet when the partner leaves
  link.send(Cmd::Close);
  rig.until([] { return !GameScr::getIsTradePanel(); });
  rig.run(0.1);
  EXPECT_FALSE(GameCanvas::getCurrentDialog()) << "the question for an amount must close with its trade";
  EXPECT_EQ(Char::ownChar()->coins, 10000);
  EXPECT_EQ(Char::ownChar()->bag[7], item);

  GameScr::openShop(36);
  // An item in the stall is no longer in the bag, so closing the panel has to put it back.
  putIn(item);
  EXPECT_FALSE(Char::ownChar()->bag[7]);
  press(mResources::close);
  EXPECT_EQ(Char::ownChar()->bag[7], item);
}

TEST_F(Goods, OfferedItemsStayInTheTradeWhenTheBagChanges) {
  const auto item = putInBag(7);
  startTrade();
  offer(item);
  askXu();
  type("300");
  GameScr::showPanelSide(0);
  press(mResources::lockTrade);
  // The player has picked up one more of the offered item.
  tell(link, Cmd::MoreOfItem, [](myWriter& w) { w.writeByte(7), w.writeShort(1); });
  EXPECT_EQ(GameScr::getTradeMyItems()[0], item);
  tell(link, Cmd::SortBag);
  EXPECT_EQ(GameScr::getTradeMyItems()[0], item);
  EXPECT_EQ(GameScr::getTradeMyXu(), 300);
  EXPECT_EQ(Char::ownChar()->coins, 9700);
  // Slot 0 is where sorting would put the item if it were still counted as part of the bag.
  EXPECT_FALSE(Char::ownChar()->bag[0]);
}

// The second trade starts right after the first. The open question belongs to the first one and
// must close with it, or its amount would go to Momochi.
TEST_F(Goods, TypedAmountIsNotOfferedToAnotherPartner) {
  startTrade();
  askXu();
  GameCanvas::getInputDlg()->field->setText("300");
  tell(link, Cmd::Close);
  tell(link, Cmd::TradeStart, [](myWriter& w) { w.writeUTF("Momochi"); });
  rig.run(0.2);
  EXPECT_EQ(GameScr::getTradePartnerName(), "Momochi");
  EXPECT_FALSE(GameCanvas::getCurrentDialog());
}

TEST_F(Goods, TheStallSellsForThePriceThatWasConfirmed) {
  GameScr::openShop(36);
  putIn(putInBag(2));
  GameScr::showPanelSide(0);
  rig.run(0.2);
  const int x = GameScr::getPopupX() + 88, y = GameScr::getPopupY() + 130;
  // Kept outside the loop, because the test changes the field again after the question has been
  // asked.
  Ref<TField> field;
  for (const char* price : {"0", "2500"}) {
    rig.tap(x, y);
    field = TField::getFocusedField();
    ASSERT_TRUE(field);
    rig.type(price);
    rig.key(port::Enter);
    rig.run(0.2);
    // The price 0 is refused with a dialog that must be closed before the next try. The question
    // about 2500 stays open for the steps below.
    if (std::string(price) == "0") GameCanvas::endDialog();
  }
  // The player has picked up one more of the item that is for sale.
  tell(link, Cmd::MoreOfItem, [](myWriter& w) { w.writeByte(2), w.writeShort(1); });
  sayYes();
  EXPECT_EQ(sent(Cmd::SellOnStall), std::vector<Bytes>())
      << "the stack has grown since the question, so it must not be sold without another one";
  rig.run(2);
  // The field now says 1, but the open question is about 2500, and that price must be the one
  // sent.
  field->setText("1");
  sayYes();
  // Slot 2, then the price: 2500 is 9 * 256 + 196, and 196 as a signed byte is -60.
  EXPECT_EQ(sent(Cmd::SellOnStall), (std::vector<Bytes>{{2, 0, 0, 9, -60}}));
  rig.key(port::Escape);  // the player closes the waiting box before the answer comes
  rig.run(1);
  rig.key(port::Enter);
  rig.run(1);
  sayYes();
  EXPECT_TRUE(sent(Cmd::SellOnStall).empty())
      << "no second sale may be requested before the reply, because the slot may hold another item";
  EXPECT_TRUE(awaited::mayChange(2)) << "the slot must stay blocked until the reply, also for using the item";
  link.send(Cmd::SellOnStall, [](myWriter& w) { w.writeByte(2), w.writeInt(5000); });
  rig.until([] { return !GameScr::getIsStallPanel(); });
  EXPECT_FALSE(Char::ownChar()->bag[2]);
  EXPECT_EQ(Char::ownChar()->coins, 5000);
}

// The reply names slot 2, while the item from slot 3 lies in the open stall. The client must go by
// the slot in the message, not by what the panel shows.
TEST_F(Goods, LateReplyOfTheStallRemovesOnlyTheSoldItem) {
  putInBag(2);
  const auto next = putInBag(3);
  GameScr::openShop(36);
  putIn(next);
  tell(link, Cmd::SellOnStall, [](myWriter& w) { w.writeByte(2), w.writeInt(5000); });
  EXPECT_TRUE(GameScr::getIsStallPanel());
  GameScr::closeAllPanels();
  EXPECT_FALSE(Char::ownChar()->bag[2]);
  EXPECT_EQ(Char::ownChar()->bag[3], next);
}

TEST_F(Goods, AListingThatIsGoneWhenTheQuestionIsAnsweredIsNotBought) {
  const auto list = [&](std::vector<int> ids) {
    link.send(Cmd::Market, [=](myWriter& w) {
      w.writeByte(2);
      w.writeInt(std::int64_t(ids.size()));
      for (int id : ids) {
        w.writeInt(id), w.writeInt(3600), w.writeShort(1), w.writeUTF("Momochi");
        w.writeInt(id * 100), w.writeShort(sword);
      }
    });
    // Waits for the number of listings to change. So each list in this test must have another
    // length than the one before, as here with 3, 2 and 1.
    rig.until([&] { return GameScr::getMarketItems().size() == int(ids.size()); });
    rig.run(0.2);
  };
  // Moves the selection to the row with the arrow keys and opens the question whether to buy. The
  // row must exist, because the loop ends only there.
  const auto buyRow = [&](int row) {
    while (panel::rows().selected() != row)
      rig.key(panel::rows().selected() < row ? port::Down : port::Up), rig.run(0.1);
    GameScr::instance()->left->performAction();
    press(mResources::buy);
    return GameScr::getMarketItems()[row]->item->itemId;
  };
  list({11, 12, 13});
  buyRow(1);
  EXPECT_TRUE(shownText().ends_with("Kiếm")) << shownText();
  // Listing 12, which the open question is about, is gone, and 13 has moved into its row. Yes must
  // not buy 13 instead.
  list({11, 13});
  sayYes();
  EXPECT_TRUE(sent(Cmd::BuyStallEntry).empty());
  buyRow(1);
  GameScr::instance()->left->performAction();
  press(mResources::sort);
  press(mResources::sortByPrice);  // sorting puts another listing into the selected row
  sayYes();
  // The question was about listing 13 and keeps to it by its id, although the selected row now
  // holds another one.
  EXPECT_EQ(sent(Cmd::BuyStallEntry), (std::vector<Bytes>{{0, 0, 0, 13}}));
  EXPECT_TRUE(GameCanvas::isWaiting())
      << "the player must wait for the reply; otherwise the item could be bought twice";
  // The new list no longer has the listing that was being bought, so there is nothing left to wait
  // for.
  list({11});
  EXPECT_FALSE(GameCanvas::isWaiting());
}

// The player asks for a list, and a trade starts before it arrives. The late list must not bring
// the market back in place of the trade.
TEST_F(Goods, LateMarketListDoesNotEndATrade) {
  GameScr::openShop(37);
  ASSERT_TRUE(GameScr::getIsShinwaMarketPanel());
  EXPECT_TRUE(GameScr::requestMarketCategory(2));
  startTrade();
  tell(link, Cmd::Market, [](myWriter& w) { w.writeByte(2), w.writeInt(0); });
  EXPECT_TRUE(GameScr::getIsTradePanel());
}

// There are 10000 xu in the purse and 700 in the chest. Amounts up to exactly these are sent; one
// more, a negative number or one too large for an int is not.
TEST_F(Goods, TheChestMovesOnlyMoneyThatIsThere) {
  Char::ownChar()->storedCoins = 700;
  const struct {
    const std::string& ask;
    const char* typed;
    // The amount follows the second byte of the command: 10000 is 39 * 256 + 16, and 700 is 2 *
    // 256 + 188, where 188 as a signed byte is -68.
    Bytes request;  // empty: no request is sent
  } cases[] = {{mResources::depositXu, "10001", {}},
               {mResources::depositXu, "10000", {secondByte(Cmd::XuToBox), 0, 0, 39, 16}},
               {mResources::depositXu, "-5", {}},
               {mResources::withdrawXu, "99999999999", {}},
               {mResources::withdrawXu, "700", {secondByte(Cmd::XuFromBox), 0, 0, 2, -68}}};
  for (auto& c : cases) {
    GameScr::openShop(4);
    // Compares the addresses of the captions, which is why the table holds references. Deposits
    // are made on side 1 and withdrawals on side 0.
    GameScr::showPanelSide(&c.ask == &mResources::depositXu);
    GameScr::instance()->left->performAction();
    press(c.ask);
    sent(firstByte(Cmd::XuToBox));
    type(c.typed);
    GameCanvas::endDialog();
    // Both directions have the same first byte, so this also catches a request that goes the wrong
    // way.
    const auto requests = sent(firstByte(Cmd::XuToBox));
    EXPECT_EQ(requests, c.request.empty() ? std::vector<Bytes>() : std::vector<Bytes>{c.request}) << c.typed;
  }
}

TEST_F(Goods, BoxOfAnEventIsNotShownAsTheChest) {
  link.send(Cmd::Box, [](myWriter& w) {
    w.writeInt(0), w.writeByte(1);
    w.writeShort(potion), w.writeByte(0), w.writeByte(0), w.writeShort(1);
  });
  // This message comes after the list of items and turns the box into one of an event, with its
  // own title and caption for the soft key.
  link.send(Cmd::TitledPanel, [](myWriter& w) { w.writeByte(4), w.writeUTF("Quà sự kiện"), w.writeUTF("Nhận"); });
  rig.until(GameScr::getIsItemBoxPanel);
  GameScr::selectPanelCell(0);
  EXPECT_EQ(GameScr::instance()->left->caption, "Nhận");

  GameScr::instance()->left->performAction();
  GameScr::closeAllPanels();
  tell(link, Cmd::BoxToBag, [](myWriter& w) { w.writeByte(0), w.writeByte(3); });
  EXPECT_TRUE(Char::ownChar()->bag[3])
      << "the item must go into the bag also after its panel was closed, as it does on the server";
  sent(Cmd::PlayerDeath);
  GameScr::openShop(4);
  // The title of the event must not remain when the real chest is opened afterwards.
  EXPECT_EQ(GameScr::getCustomPanelTitle(), "");
  EXPECT_EQ(sent(firstByte(Cmd::OpenPanel)), (std::vector<Bytes>{{secondByte(Cmd::OpenPanel), 4}}))
      << "the chest must request its own list instead of showing the items of the event box";
}

// Adds auctions to the fixture. Times are relative to Auction::now(): each lot began ten seconds
// ago and runs for ten more minutes, so none ends by itself during a test.
struct Auctions : Goods {
  static void write(myWriter& w, int id, int kind, int price) {
    w.writeInt(id), w.writeShort(kind), w.writeByte(0), w.writeByte(0), w.writeLong(-1), w.writeByte(0);
    w.writeByte(1), w.writeByte(200), w.writeInt(5), w.writeShort(1);
    const int now = Auction::now();
    w.writeInt(price), w.writeInt(now - 10), w.writeInt(now + 600), w.writeInt(0), w.writeInt(1);
    for (int i = 0; i < 4; i++) w.writeByte(0);
  }
  void open(std::vector<std::array<int, 3>> lots) {
    GameScr::openAuction();
    link.send(Cmd::Auction, [=](myWriter& w) {
      w.writeByte(2), w.writeByte(0), w.writeByte(std::int64_t(lots.size()));
      for (auto [id, kind, price] : lots) write(w, id, kind, price);
    });
    // Waits until the first list has a lot, so at least one of the given lots must have a known
    // item.
    rig.until([] { return !Auction::getLots(0).isEmpty(); });
  }
};

TEST_F(Auctions, UnknownItemDoesNotHideTheOthers) {
  // No template has the id 4000. The lot must be left out, but its bytes must still be read in
  // full, or the price of lot 3 would come from the wrong place.
  open({{1, sword, 10}, {2, 4000, 20}, {3, potion, 30}});
  ASSERT_EQ(Auction::getLots(0).size(), 2);
  EXPECT_EQ(Auction::find(3)->price, 30);
}

TEST_F(Auctions, ListIsRequestedAgainAfterAnAuctionHasEnded) {
  open({{7, sword, 50}, {8, sword, 50}});
  rig.run(20);
  EXPECT_EQ(sent(Cmd::Auction).size(), 1u);
  // Ends lot 7 by moving its end to now. The new request has to come between 14 and 34 seconds
  // later.
  Auction::find(7)->endTime = Auction::now();
  rig.run(14);
  EXPECT_TRUE(sent(Cmd::Auction).empty())
      << "an ended auction must be shown for a while before the list is requested again";
  rig.run(20);
  EXPECT_EQ(sent(Cmd::Auction), (std::vector<Bytes>{{1, 0}}));
}

TEST_F(Auctions, ABidCanBeMadeWithTheMouseAlone) {
  open({{7, sword, 50}});
  rig.run(0.3);
  rig.tap(GameScr::getPopupX() + 60, GameScr::getPopupY() + 50);
  rig.run(0.3);
  const auto select = GameScr::instance()->left;
  ASSERT_TRUE(select);
  // The tap goes to the middle of the soft key, so the test doesn't depend on where the bar is
  // drawn.
  rig.tap(select->x + mScreen::commandWidth / 2, select->y + mScreen::commandBarHeight / 2);
  rig.tick(2);
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing);
}

// A typed bid is added to the current price. The sum must fit into an int, and the typed amount
// must be above 0 and within the player's gold.
TEST_F(Auctions, BidsAreLimitedByGoldAndTheHighestPrice) {
  open({{7, sword, 2'147'483'600}, {8, sword, 50}});
  Char::ownChar()->goldBars = 1000;
  sent(Cmd::Auction);
  const struct {
    int lot;
    const char* typed;
    bool isSent;
  } cases[] = {{7, "48", false},         {8, "0", false}, {8, "", false},  {8, "1001", false},
               {8, "4294967297", false}, {7, "47", true}, {8, "900", true}};
  for (auto& c : cases) {
    GameCanvas::getMenu()->isShowing = false;
    // There are two lots, so one key press is enough to reach either of them.
    rig.key(c.lot == 7 ? port::Up : port::Down);
    rig.run(0.1);
    GameScr::instance()->left->performAction();
    press("Đấu giá");
    type(c.typed);
    if (c.isSent) sayYes();
    EXPECT_EQ(sent(Cmd::Auction).size(), std::size_t(c.isSent)) << c.lot << " " << c.typed;
    if (c.isSent) {
      // The reply to the bid. The next bid has to wait until the purchase is no longer pending.
      link.send(Cmd::Auction, [](myWriter& w) { w.writeByte(4), w.writeByte(1), w.writeInt(1000); });
      rig.until([] { return !awaited::isPending(awaited::Purchase); });
    }
    GameCanvas::endDialogs();  // closes the refusal and, under it, the question for the amount
  }

  link.send(Cmd::Auction, [](myWriter& w) { w.writeByte(8), w.writeInt(8), w.writeByte(0); });
  rig.until([] { return Auction::find(8)->hasEnded; });
  // A bid that arrives after the end gives the lot a new end time. The lot must then count as
  // running again.
  link.send(Cmd::Auction, [](myWriter& w) {
    w.writeByte(7), w.writeInt(8), w.writeInt(99), w.writeInt(Auction::now() + 60), w.writeByte(1);
  });
  rig.until([] { return Auction::find(8)->isMine; });
  EXPECT_TRUE(Auction::find(8)->isRunning());
}

TEST_F(Auctions, ConfirmationIsAskedAgainIfThePriceHasRisen) {
  open({{8, sword, 50}});
  Char::ownChar()->goldBars = 1000;
  rig.key(port::Down);
  rig.run(0.1);
  GameScr::instance()->left->performAction();
  press("Đấu giá");
  type("10");
  link.send(Cmd::Auction, [](myWriter& w) {
    // The price rises from 50 to 400 while the question is open, so the same 10 on top would now
    // make 410.
    w.writeByte(7), w.writeInt(8), w.writeInt(400), w.writeInt(Auction::now() + 60), w.writeByte(0);
  });
  rig.until([] { return Auction::find(8)->price == 400; });
  sent(Cmd::Auction);
  sayYes();
  EXPECT_EQ(sent(Cmd::Auction).size(), 0u) << "the player has agreed to 60, so a bid of more needs another question";
  // The first yes led to a new question about the higher price. This one answers it.
  sayYes();
  EXPECT_EQ(sent(Cmd::Auction).size(), 1u);
}

TEST_F(Goods, LuckyWheelUpdatesRegularlyAndStaysClosed) {
  // Sends the state of a wheel with the time left until the draw. It hides the function of the
  // same name that other tests use. The kind near the end says which wheel is meant; here 1 fits
  // the open one.
  const auto tell = [&](int kind, int seconds) {
    link.send(Cmd::TitledText, [=](myWriter& w) {
      w.writeUTF("typemoi"), w.writeUTF("Vòng xoay"), w.writeShort(seconds), w.writeUTF("Giải"), w.writeShort(12);
      w.writeUTF("5"), w.writeShort(3), w.writeUTF("Chưa có"), w.writeByte(kind), w.writeUTF("");
    });
    rig.run(0.3);
  };
  GameScr::openLuckyWheel(0);
  EXPECT_EQ(sent(Cmd::Input).size(), 1u);
  tell(0, 60);  // a message about the other wheel
  rig.run(3.5);
  EXPECT_EQ(sent(Cmd::Input).size(), 1u) << "without a reply the state of the wheel must be requested again";
  // The client requests the state of the wheel at certain times, for example 30 seconds before the draw. Many replies
  // that say "30 seconds left" must not each cause a new request.
  for (int i = 0; i < 20; i++) tell(1, 30);
  // Twenty replies with 0.3 seconds each take six seconds, so this allows about one request per
  // second.
  EXPECT_LE(sent(Cmd::Input).size(), 6u);

  const auto stakes = [&] {  // types a stake and returns how many were sent
    type("20000");
    // Requests for the state use the same command, so the stakes are told apart by their second
    // byte.
    return std::ranges::count_if(sent(Cmd::Input), [](auto& body) { return body[1] == 100; });
  };
  rig.key(port::Enter), rig.run(0.3);
  EXPECT_EQ(stakes(), 1);
  // The question stays open for 31 seconds, longer than the 30 that were left. The message below
  // then belongs to the next draw.
  rig.key(port::Enter), rig.run(31);
  tell(1, 55);
  EXPECT_EQ(stakes(), 0) << "a stake that was typed during the old draw must not count for the next one";
  GameCanvas::endDialogs();

  rig.key(port::F2);
  rig.run(0.1);
  // A late reply must only update the wheel, not open its panel again.
  tell(1, 30);
  EXPECT_FALSE(GameScr::getIsLuckyWheelPanel());
}

TEST_F(Goods, ChosenCardIsShownAtOnceAndTheOthersLater) {
  GameScr::openShop(38);
  rig.run(0.2);
  const auto tap = [&](int column, int row) {
    // The cards are 40 pixels apart, in rows of three. Column 2 in row 1 is card 1 * 3 + 2 = 5,
    // the number in the request below.
    rig.tap(GameScr::getPopupX() + 47 + 40 * column, GameScr::getPopupY() + 56 + 40 * row);
    rig.tick(2);
  };
  tap(2, 1);
  rig.key(port::F1);
  EXPECT_EQ(sent(firstByte(Cmd::Cards)), (std::vector<Bytes>{{secondByte(Cmd::Cards), 5}}));
  link.send(Cmd::Cards, [](myWriter& w) {
    for (int i = 0; i < 9; i++) w.writeShort(i == 5 ? sword : potion);
  });
  rig.until([] { return !GameScr::getFlipCardItems().empty(); });
  rig.tick(2);
  ASSERT_TRUE(GameScr::getShownItem());
  EXPECT_EQ(GameScr::getShownItem()->template_->name, "Kiếm");
  EXPECT_TRUE(offered(mResources::continueCaption));
  // Another card doesn't show its item at once. It follows about a second later, after the player
  // has seen the chosen one.
  tap(0, 0);
  EXPECT_FALSE(GameScr::getShownItem());
  rig.run(1.2);
  EXPECT_EQ(GameScr::getShownItem()->template_->name, "Bình máu");
}

// Other messages may arrive before the reply, and the player may close the waiting box. The next order must still wait
// until the reply or a refusal has come, or eight seconds have passed.
TEST_F(Goods, NextOrderWaitsForTheReplyToTheLastOne) {
  putInBag(0), putInBag(1);
  GameScr::openShop(38);
  rig.run(0.2);
  // Selects the first card, because turnCard() in the table below is called without one.
  rig.tap(GameScr::getPopupX() + 47, GameScr::getPopupY() + 56);
  rig.tick(2);

  const struct {
    Cmd command;
    std::function<void()> order;
    std::function<void(myWriter&)> answer;
  } cases[] = {
      {Cmd::Cards,
       [] {
         // Puts the cards face down again; otherwise the game would be over after the first reply,
         // and no second order could follow.
         GameScr::setFlipCardItems({});
         GameScr::turnCard();
       },
       [](myWriter& w) {
         for (int i = 0; i < 9; i++) w.writeShort(potion);
       }},
      {Cmd::Sell, [&] { GameScr::sell(Char::ownChar()->bag[0], 1); },
       [](myWriter& w) { w.writeByte(0), w.writeInt(5), w.writeShort(1); }},
  };
  for (auto& c : cases) {
    // Each call takes the requests away, so every check below is about the last order alone.
    const auto count = [&] { return int(requestsOf(link, c.command).size()); };
    const auto name = nameOf(c.command);
    c.order();
    EXPECT_EQ(count(), 1) << name;
    // Neither of these messages is a reply: one adds to a stack in another slot, the other is news
    // about the group. The wait must outlast both.
    tell(link, Cmd::MoreOfItem, [](myWriter& w) { w.writeByte(1), w.writeShort(1); });
    tell(link, Cmd::Toast, [](myWriter& w) { w.writeUTF("Lan đã vào nhóm"); });
    EXPECT_TRUE(GameCanvas::isWaiting()) << name;
    // Escape closes only the box. The order behind it is still open, so the next one must be held
    // back.
    rig.key(port::Escape), rig.run(0.3);
    c.order();
    EXPECT_EQ(count(), 0) << name;
    tell(link, c.command, c.answer);
    c.order();
    EXPECT_EQ(count(), 1) << name;
    tell(link, Cmd::Alert, [](myWriter& w) { w.writeUTF("Không được"); });
    GameCanvas::endDialogs();
    rig.run(1.6);
    c.order();
    EXPECT_EQ(count(), 1) << name << " must be allowed again after a refusal";
    tell(link, Cmd::Toast, [](myWriter& w) { w.writeUTF("Không được"); });
    rig.run(0.6);
    c.order();
    EXPECT_EQ(count(), 1) << name << " must be allowed again after a refusal by a toast";
    rig.run(8.2);
    EXPECT_FALSE(GameCanvas::isWaiting()) << name << " must not block the player for more than eight seconds";
    c.order();
    EXPECT_EQ(count(), 1) << name;
    // Answers the last order, so that the next case starts with nothing pending.
    tell(link, c.command, c.answer);
  }
}

TEST_F(Goods, ALineOfTheMessageBoxLeadsToThePlayerOrLinkItNames) {
  // The player's own name appears in the text too. A line that names the player must not get a
  // soft key.
  Char::ownChar()->name = "Naruto1";
  GameScr::showInfoBox(
      "Tin", "c1Chào mừng\n@Hattori đã thắng\nc2@Naruto1 đã thua\nhttps://pelq.example/tin/su-kien-mua-he-nam-nay xem",
      false);
  const struct {
    int key;
    const char* named;  // the link or player that the soft key of the line opens; null: there is no soft key
  } cases[] = {{port::Down, "Hattori"},
               {port::Down, nullptr},
               {port::Down, "https://pelq.example/tin/su-kien-mua-he-nam-nay"},  // this link takes more than one line
               {port::Down, nullptr}};
  for (auto& c : cases) {
    rig.key(c.key);
    // The soft key follows the selected line only after a tick.
    rig.tick(2);
    const auto key = GameScr::instance()->center;
    ASSERT_EQ(bool(key), c.named != nullptr) << panel::rows().selected();
    if (!key) continue;
    EXPECT_EQ(key->param.get<std::string>(), c.named);
  }
}

// The reward of a cave or an event stays with the server until the player claims it.
TEST_F(Goods, TheRewardOfARatingOrResultCanBeClaimedHoweverLongItIsRead) {
  // Each case names the request that claims the reward, the message that announces it and the body
  // of that message.
  const struct {
    Cmd claim, told;
    Peer::WriteBody body;
  } cases[] = {{Cmd::ClaimRating, Cmd::Rating,
                [](myWriter& w) { w.writeShort(50), w.writeShort(90), w.writeByte(3), w.writeShort(2); }},
               {Cmd::ClaimResult, Cmd::Result, [](myWriter& w) { w.writeUTF("Thắng"), w.writeBoolean(true); }}};
  for (auto& c : cases) {
    tell(link, c.told, c.body);
    rig.run(3);
    press(mResources::claimReward);
    EXPECT_EQ(requestsOf(link, c.claim).size(), 1u);
    EXPECT_FALSE(GameScr::getIsInfoBoxPanel());
    // The soft key is gone after the next tick, so a second press can't claim the same reward
    // again.
    rig.tick();
    EXPECT_FALSE(offered(mResources::claimReward));
  }
}
}  // namespace
