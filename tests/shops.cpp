// Shops as a player uses them, with the test as the server.
#include "auto/bag/AutoLoot.h"
#include "buttons.h"
#include "game/shop/buying.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop_goods.h"
#include "game/shop/shop_groups.h"
#include "make_items.h"
#include "net/incoming.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "panel/soft_keys.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "rig.h"
#include "server_role.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"

namespace {
// Each test plays both sides: the rig taps and presses keys as the player, and the link reads the
// requests and sends the replies of the server. Replies take effect only while the rig runs, so
// tests wait for the result with until() before they go on.
struct Shops : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();

  // Opens a shop whose goods have the templates 300, 301 and so on.
  void open(int type, int goods) {
    // The templates must exist before the goods arrive, since the message names goods just by cell
    // and template id.
    for (int i = 0; i < goods; i++)
      ItemTemplates::addTemplate(make<ItemTemplate>(300 + i, 16, 2, text("Bình ", i), "", 1, 0, -1, true));
    GameScr::openShop(type);
    link.send(Cmd::Shop, [=](myWriter& w) {
      w.writeByte(type);
      w.writeByte(goods);
      for (int i = 0; i < goods; i++) w.writeByte(i), w.writeShort(300 + i);
    });
    rig.until([=] { return GameScr::shopItems(type).size() == goods; });
    // A known price lets a purchase go through without a question. Tests about unknown prices set
    // it back to 0.
    for (auto& item : GameScr::shopItems(type)) item->buyPriceYen = 5;
    rig.run(0.2);
  }
  void tapCell(int column, int row) {
    // Cells are 28 pixels wide and high, and 14 leads to the middle. Column 1, row 1 is 42 pixels
    // right of and below the corner of the content.
    rig.tap(GameScr::getPopupContentX() + column * 28 + 14, GameScr::getPopupContentY() + row * 28 + 14);
    rig.tick(3);
  }
};

TEST_F(Shops, ATappedItemIsShownAndBoughtEvenIfTheSelectionMovesOn) {
  open(6, 8);
  tapCell(1, 1);
  // A row has six cells, so column 1 in row 1 is cell 1 * 6 + 1 = 7. The requests name it as {6,
  // 7}, the type of the shop and the cell.
  ASSERT_EQ(GameScr::getShownItem()->template_->name, "Bình 7");
  EXPECT_EQ(link.next(Cmd::ItemDetails).body, (Bytes{6, 7}));

  rig.keys({port::F1});
  ASSERT_TRUE(GameCanvas::getMenu()->isShowing);
  // Moves the selection while the menu is open. The purchase must still name cell 7, for which the
  // menu was opened, and not cell 0.
  GameScr::setItemSelect(0);
  rig.keys({port::Enter});
  EXPECT_EQ(link.next(Cmd::Buy).body, (Bytes{6, 7}));
}

TEST_F(Shops, PurchaseWithoutAKnownPriceNeedsAQuestion) {
  open(6, 1);
  // A price of 0 means that it isn't known yet. Enter in the menu then leads to a question with
  // the item's name, and a second Enter sends the request.
  GameScr::shopItems(6)[0]->buyPriceYen = 0;
  tapCell(0, 0);
  rig.keys({port::F1, port::Enter});
  EXPECT_NE(shownText().find("Bình 0"), std::string::npos);
  EXPECT_TRUE(requestsOf(link, Cmd::Buy).empty());
  rig.keys({port::Enter});
  EXPECT_EQ(link.next(Cmd::Buy).body, (Bytes{6, 0}));
}

TEST_F(Shops, PurchaseOfAnItemThatIsSoldAutomaticallyWarns) {
  open(6, 1);
  // The unlisted pass comes first, when no warning may appear. The second pass lists template 300
  // and turns automatic selling on, and exactly one line must be added.
  for (bool isListed : {false, true}) {
    tapCell(0, 0);
    AutoLoot::SetIdList(AutoLoot::Sell, isListed ? "300" : "");
    if (isListed) AutoLoot::ToggleOption(AutoLoot::Sell);
    rig.keys({port::F1, port::Enter});
    link.next(Cmd::Buy);
    // The server of this test doesn't answer the purchase, so the wait for its reply is ended by
    // hand before the next pass buys again.
    awaited::end(awaited::Purchase);
    ASSERT_EQ(InfoMe::getRows().size(), int(isListed));
    rig.run(1);
  }
  EXPECT_EQ(InfoMe::getRows().elementAt(0)->text, "Bình 0: đang tự bán loại này.");
  // The purchase only warns. The item stays on the list of those to be sold.
  EXPECT_EQ(AutoLoot::GetIdList(AutoLoot::Sell), std::vector{300});
}

TEST_F(Shops, ItemIsNotBoughtIfItsPlaceInTheShopHasChanged) {
  open(6, 8);
  const auto old = GameScr::shopItems(6)[7];
  // The shop now has a single item, in cell 7. With template 303 there, buying the old item must
  // send nothing, as the request would get something else. With 307 back in its cell, the purchase
  // goes through.
  for (const int now : {303, 307}) {
    link.send(Cmd::Shop, [=](myWriter& w) { w.writeByte(6), w.writeByte(1), w.writeByte(7), w.writeShort(now); });
    // The size alone isn't enough to wait for, because it is already 1 when the second list
    // arrives.
    rig.until(
        [=] { return GameScr::shopItems(6).size() == 1 && GameScr::shopItems(6)[0]->template_->templateId == now; });
    GameScr::openBuyMenu(old);
    press(mResources::buy);
    rig.run(0.2);
    EXPECT_EQ(requestsOf(link, Cmd::Buy).size(), now == 307) << now;
  }
}

// The server may list the goods in any order. The reply with a price names the item's cell in the shop, not its
// position in this list.
TEST_F(Shops, PriceBelongsToTheItemOfItsRequest) {
  open(6, 8);
  link.send(Cmd::Shop, [](myWriter& w) {
    w.writeByte(6), w.writeByte(2);
    for (const int cell : {1, 0}) w.writeByte(cell), w.writeShort(300 + cell);
  });
  rig.until([] { return GameScr::shopItems(6).size() == 2; });
  // The reply names shop 6 and cell 1, and the first of its three prices is the one in xu. Cell 1
  // is at position 0 of the list, so using the cell as a position would give the 50 to the wrong
  // item.
  tell(link, Cmd::ItemDetails, [](myWriter& w) {
    w.writeByte(6), w.writeByte(1), w.writeLong(-1);
    for (const int price : {50, 0, 0}) w.writeInt(price);
  });
  for (auto& item : GameScr::shopItems(6)) EXPECT_EQ(item->buyPriceXu, item->index == 1 ? 50 : 0);
}

TEST_F(Shops, PurchaseOfSeveralIsLimitedByTheFormatOfTheRequest) {
  open(8, 3);
  const struct {
    const char* typed;
    // The request holds the number in two signed bytes, so 32767 is the most it can name. 40000 is
    // above that, 65537 would be cut down to 1, and the twenty digits don't even fit an int.
    int sent;  // 0: no request is sent
  } cases[] = {{"0", 0}, {"40000", 0}, {"65537", 0}, {"99999999999999999999", 0}, {"12", 12}};
  for (auto& c : cases) {
    rig.keys({'s', port::F1, port::Right, port::Enter});
    ASSERT_EQ(GameCanvas::getCurrentDialog(), GameCanvas::getInputDlg()) << c.typed;
    GameCanvas::getInputDlg()->field->setText(c.typed);
    rig.keys({port::Enter});
    GameCanvas::endDialogs();
    // Puts the focus back on the title, so that the 's' of the next pass leads to the first cell
    // again.
    GameScr::setPanelFocus(0);
    if (c.sent == 0) continue;
    EXPECT_EQ(link.next(Cmd::Buy).body, (Bytes{8, 0, 0, std::int8_t(c.sent)}));  // a purchase of the first item
  }
}

TEST_F(Shops, QuestionForTheNumberNamesThePriceAndTheLimit) {
  const auto own = Char::ownChar();
  own->coins = 1000, own->yen = 220, own->goldBars = 7;
  own->bag = Array<Ref<Item>>(2);
  struct Case {
    // Selects the currency of the case: the price is written to this member, and the other prices
    // keep their initial values.
    int Item::*price;
    int each;
    const char *most, *shown;
    bool isStackable = true;
  };
  // The limit is the money divided by the price, rounded down: 1000 / 300 gives 3, 220 / 50 gives
  // 4 and 7 / 7 gives 1. In the last case the money is enough for 4, but items that don't stack
  // need a slot each, and the bag has 2.
  for (auto& c : {Case{&Item::buyPriceXu, 300, "3", "300 xu"}, Case{&Item::buyPriceYen, 50, "4", "50 yên"},
                  Case{&Item::buyPriceLuong, 7, "1", "7 lượng"}, Case{&Item::buyPriceYen, 50, "2", "50 yên", false}}) {
    const auto item = make<Item>();
    item->template_ = make<ItemTemplate>(300, 16, 2, "", "", 1, 0, -1, c.isStackable);
    (*item).*c.price = c.each;
    GameScr::openBuyMenu(item);
    press(mResources::buyMany);
    std::string asked;
    // The dialog holds its text in separate lines. Joining them with spaces lets the search find a
    // price even where the text was wrapped.
    for (auto& line : GameCanvas::getInputDlg()->lines) asked += line + " ";
    EXPECT_TRUE(asked.starts_with(mResources::format(mResources::enterQuantityUpTo, c.most) + ". ")) << asked;
    EXPECT_NE(asked.find(c.shown), asked.npos) << asked;
    GameCanvas::endDialogs();
  }
}

TEST_F(Shops, KeysLeadToEveryCellAndBackToTheTitle) {
  open(2, 3);
  // With three goods the grid still has 30 cells in rows of six: 'a' on cell 0 wraps to 29, and
  // 's' goes from 0 to 6. 'w' in the top row leads to the title, where 'a' and 'd' change the side
  // instead of the cell.
  const struct {
    int key, focus, cell, side;
  } steps[] = {{'s', 1, 0, 0}, {'a', 1, 29, 0}, {'d', 1, 0, 0}, {'s', 1, 6, 0},
               {'w', 1, 0, 0}, {'w', 0, 0, 0},  {'a', 0, 0, 1}, {'d', 0, 0, 0}};
  for (auto& step : steps) {
    rig.keys({step.key});
    EXPECT_EQ(GameScr::getPanelFocus(), step.focus) << &step - steps;
    EXPECT_EQ(GameScr::getItemSelect(), step.cell) << &step - steps;
    EXPECT_EQ(GameScr::getPanelTab(), step.side) << &step - steps;
  }
}

TEST_F(Shops, ItemIsNotSoldIfItsSlotHasChanged) {
  open(6, 2);
  const auto stack = [](int id) { return makeItem(ItemTemplates::getTemplate(id), 0, 5); };
  auto& bag = Char::ownChar()->bag;
  bag = Array<Ref<Item>>(30);
  bag[0] = stack(300);
  rig.keys({'d', 's', port::F1});
  ASSERT_TRUE(GameCanvas::getMenu()->isShowing);
  // The open menu was made for template 300, but the slot now holds 301. Enter must not sell the
  // new item.
  bag[0] = stack(301);
  rig.keys({port::Enter});

  // Sells the whole stack, or as much of it as one request can name.
  const struct {
    int had;
    Bytes sent;
  } cases[] = {{5, {0, 0, 5}}, {40000, {0, 127, -1}}};
  // The body is the slot and then the quantity in two bytes. 40000 doesn't fit, so the request
  // names 32767, which is 127 and -1.
  for (auto& [had, sent] : cases) {
    bag[0]->quantity = had;
    GameScr::updateSoftKeys();
    rig.keys({port::F1, port::Right, port::Right, port::Enter});
    EXPECT_EQ(link.next(Cmd::Sell).body, sent);
    awaited::onMessage(Cmd::Alert);  // as if the server had refused
    GameCanvas::endDialogs();
  }
}

TEST_F(Shops, TheRowOfTabsLeadsToTheNeighbouringShop) {
  const struct {
    // The same tab can lead to different shops: tab 4 of group 2 opens 28 for gender 1 and 29 for
    // gender 0.
    int group, gender, tab, tabs, shop;
  } cases[] = {{1, 1, 2, 5, 8}, {2, 1, 4, 6, 28}, {2, 0, 4, 6, 29}, {3, 1, 1, 6, 16}};
  for (auto& c : cases) {
    Char::ownChar()->gender = c.gender;
    GameScr::openShopGroup(c.group, 0);
    rig.run(0.2);
    rig.tap(GameScr::panelTabArea(c.tab, c.tabs));
    ASSERT_TRUE(GameScr::openedShop());
    EXPECT_EQ(GameScr::openedShop()->type, c.shop);
  }
}

TEST_F(Shops, KeysGoThroughTheSameTabsAndTheBagIsTheLast) {
  constexpr int bag = 0;
  // The row is a ring with the bag between its last and first shop. From 19, 'd' leads to the bag
  // and then to 2, and 'a' takes the same way back.
  const struct { int key, shop; } steps[] = {{'d', 19}, {'d', bag}, {'d', 2}, {'a', bag}, {'a', 19}, {'a', 18}};
  GameScr::openShopGroup(GameScr::Equipment, 3);
  for (auto& step : steps) {
    rig.keys({step.key});
    EXPECT_EQ(GameScr::isBagSide() ? bag : GameScr::openedShop()->type, step.shop) << &step - steps;
  }
}

TEST_F(Shops, TheStoreAsksForTheGoodsOfEachTabAndMayHaveNone) {
  open(14, 2);
  rig.tap(GameScr::panelTabArea(3, 4));
  EXPECT_EQ(GameScr::openedShop()->type, 34);
  // Skips requests for the goods of other tabs until the one for shop 34 comes.
  while (link.next(Cmd::OpenPanel).body[1] != 34) {
  }
  link.send(Cmd::Shop, [](myWriter& w) { w.writeByte(34), w.writeByte(0); });
  // Even a reply without goods must make this list non-empty, which tells it apart from no reply
  // yet. Its cells hold no items, so the tap below shows nothing.
  rig.until([] { return !GameScr::shopItems(34).empty(); });
  tapCell(0, 0);
  EXPECT_FALSE(GameScr::getShownItem());
}

TEST_F(Shops, FashionOfTheStoreHasItsOwnShop) {
  constexpr int fashion = 32, alone = 52;
  open(fashion, 2);
  GameScr::openShop(alone);
  rig.run(0.2);
  tapCell(1, 0);
  ASSERT_TRUE(GameScr::getShownItem());
  // Shop 52 shows the goods that were sent for shop 32, and they keep 32 as their kind.
  EXPECT_EQ(GameScr::getShownItem()->uiKind, fashion);
}

// A purchase names an item by its place in the shop, so the goods of an earlier connection must not be used.
TEST_F(Shops, GoodsAreForgottenWithTheirSession) {
  open(6, 2);
  rig.pass(1);
  link.cut();
  // The client notices the cut only while it runs, so the test waits for the goods to go instead
  // of checking once.
  rig.until([] { return GameScr::shopItems(6).empty(); });
}
}  // namespace
