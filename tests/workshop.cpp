// The workshops: items that are put in come back exactly once, and each reply changes the right items.
#include <utility>

#include "base/random.h"
#include "buttons.h"
#include "game/character/bag_commands.h"
#include "game/character/char_panel.h"
#include "game/character/own_state.h"
#include "game/goods/trade.h"
#include "game/shop/open_shop.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "game_server.h"
#include "login/login_attempt.h"
#include "make_items.h"
#include "panel/Panel.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mResources.h"
#include "practice.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "server_role.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/game_tables.h"
#include "world/items/ItemOption.h"
#include "world/kinds.h"

namespace {
// Checks that items put into a workshop panel or a trade end up in the right place, with scripted
// replies in the Workshop tests and a practice server in the Smiths tests. The usual path is put()
// into the bag, openShop(), putIn() or putEverythingIn(), pressWorkKey(), then sent() for the
// request body and tell() for the reply; closeAllPanels() gives back what is still staged.
// Requests and replies name items by bag slot, so a staged item must keep its slot. Smiths
// compares the client's bag and money with what the server sends after a new login.
struct Workshop : testing::Test {
  // The values are template ids, as put() hands them to getTemplate(). Stones count from 0, so the
  // eleventh stone has id 10.
  enum Thing { Stone = 0, Stone11 = 10, Sword = 103, Letter = 269, TransferCrystal = 454, LowCrystal = 455, Gem = 652 };
  Rig rig;
  Peer::Link& link = rig.play();
  const Ref<Char> me = Char::ownChar();

  Workshop() {
    const auto add = [](int id, int type) {
      ItemTemplates::addTemplate(make<ItemTemplate>(id, type, 2, text("Món ", id), "", 12, 0, -1, false));
    };
    for (int id = 0; id < 12; id++) add(id, 26);
    add(Sword, 1), add(Letter, 27), add(TransferCrystal, 27), add(LowCrystal, 27), add(Gem, 34);
    // Each stone is worth four of the one before it, for the twelve ids from 0 to 11.
    GameScr::stoneValues = {1, 4, 16, 64, 256, 1024, 4096, 16384, 65536, 262144, 1048576, 4194304};
    GameScr::stoneRefineCosts = Array<int>(12, 50);
    // One value, 40, for costs, points and chances keeps the limits easy to check: 39 yen is too
    // little for an upgrade and 40 is enough.
    for (auto* table : {&GameScr::armorUpgradePoints, &GameScr::jewelryUpgradePoints, &GameScr::weaponUpgradePoints,
                        &GameScr::upgradeChances, &GameScr::carefulUpgradeGold, &GameScr::weaponUpgradeCosts})
      *table = Array<int>(17, 40);
    me->bag = Array<Ref<Item>>(30);
    me->coins = 0, me->yen = 1000, me->goldBars = 0;
  }
  // Items are locked unless the test says otherwise. Work on an unlocked sword first asks the
  // player whether it may be locked, which would add a dialog to the test.
  Ref<Item> put(int slot, Thing kind, int upgrade = 0, bool isLocked = true) {
    const auto item = makeItem(ItemTemplates::getTemplate(kind), slot);
    item->upgrade = upgrade, item->isLock = isLocked;
    return me->bag[slot] = item;
  }
  void putEverythingIn() {
    for (int slot = 0; slot < me->bag.size(); slot++) {
      if (const auto item = me->bag[slot]) putIn(item);
      GameCanvas::endDialog();
    }
  }
  static Ref<MyVector<ItemOption>> refinedOptions() {
    auto options = make<MyVector<ItemOption>>();
    options->addElement(make<ItemOption>(OptionId::enhancement, 3));
    return options;
  }
  int countInBag() const {
    return int(std::ranges::count_if(me->bag, [](auto& item) { return bool(item); }));
  }
  // The body of the last request with this command; empty if there was none.
  Bytes sent(FirstByte command) {
    // requestsOf() also takes the requests out of the link's list, so a second call sees just the
    // newer ones.
    const auto all = requestsOf(link, command);
    return all.empty() ? Bytes() : all.back().body;
  }
};

TEST_F(Workshop, ItemsInAWorkshopAreNeitherLostNorDuplicated) {
  const int panels[] = {10, 31, 12, 13, 33, 43, 44, 45, 46, 47, 48, 49, 50};
  enum Event { Close, Sort, OtherPanel };
  for (int panel : panels)
    for (Event event : {Close, Sort, OtherPanel}) {
      me->bag = Array<Ref<Item>>(30);
      std::vector<Ref<Item>> all;
      // The mixture has something for each of the panels. Items go into the slots 0, 2, 4 up to
      // 20, so the bag has gaps between them when it is sorted.
      for (auto& [kind, upgrade] : std::initializer_list<std::pair<Thing, int>>{{Stone, 0},
                                                                                {Stone, 0},
                                                                                {Stone11, 0},
                                                                                {Sword, 12},
                                                                                {Sword, 0},
                                                                                {Letter, 0},
                                                                                {TransferCrystal, 0},
                                                                                {LowCrystal, 0},
                                                                                {LowCrystal, 0},
                                                                                {Gem, 1},
                                                                                {Gem, 1}})
        all.push_back(put(2 * int(all.size()), kind, upgrade));
      GameScr::openShop(panel);
      putEverythingIn();
      EXPECT_LT(countInBag(), int(all.size())) << "panel " << panel << " takes nothing";

      if (event == Sort) tell(link, Cmd::SortBag);
      if (event == OtherPanel) GameScr::openShop(6);
      GameScr::closeAllPanels();
      // Compares the objects, not their kinds, so two equal stones can't stand in for each other.
      // The count after it excludes extra items.
      for (auto& item : all) EXPECT_EQ(std::ranges::count(me->bag, item), 1) << "panel " << panel << " event " << event;
      EXPECT_EQ(countInBag(), int(all.size()));
    }
}

TEST_F(Workshop, ItemsRemovedByATaskDoNotComeBack) {
  ItemTemplates::addTemplate(make<ItemTemplate>(212, 25, 2, "Thư", "", 1, 0, -1, false));
  me->bag[2] = makeItem(ItemTemplates::getTemplate(212), 2);
  GameScr::openShop(48);
  putEverythingIn();
  ASSERT_EQ(countInBag(), 0);
  // The letter is staged, not in the bag, when the task takes it. Closing the panel must not bring
  // it back.
  tell(link, Cmd::TaskFinished);
  GameScr::closeAllPanels();
  EXPECT_EQ(countInBag(), 0);
}

TEST_F(Workshop, NewBagReplacesTheItemsOfTheWorkshop) {
  link.send(Cmd::Versions, game_server::versions());
  for (Cmd kind : game_server::packageKinds) link.send(kind, game_server::package(kind));
  rig.until([] { return !GameScr::classes.empty(); });
  put(0, Sword), put(1, Stone);
  GameScr::openShop(10);
  putEverythingIn();
  ASSERT_EQ(countInBag(), 0);
  link.send(Cmd::OwnCharacter, game_server::ownCharacter({{Stone, 1}, {Stone, 1}}));
  // The workshop also holds two items, so a count of 4 after closing would mean that the old ones
  // came back. Slot 0 held the sword, and a stone there shows that the new bag stayed.
  rig.until([&] { return countInBag() == 2; });
  GameScr::closeAllPanels();
  EXPECT_EQ(countInBag(), 2);
  EXPECT_EQ(me->bag[0]->template_->templateId, Stone);
}

TEST_F(Workshop, ImpossibleWorkIsExplainedAndNotRequested) {
  namespace r = mResources;
  // The amounts sit at the limit: 39 of the 40 yen for an upgrade, 49 of the 50 for refining.
  // Panel 31 also needs gold bars and panel 11 needs coins, and the fixture gives 0 of both, so
  // yen doesn't help there.
  const struct {
    int panel;
    Cmd request;
    std::vector<Thing> things;
    int yen;
    const std::string& why;
  } cases[] = {{10, Cmd::Upgrade, {Sword, Stone}, 39, r::notEnoughMoneyToUpgrade},
               {31, Cmd::Upgrade, {Sword, Stone}, 40, r::notEnoughLuongToUpgrade},
               {12, Cmd::RefineForYen, {Stone}, 1000, r::twoStonesNeeded},
               {12, Cmd::RefineForYen, {Stone, Stone}, 49, r::notEnoughXuToRefine},
               {11, Cmd::RefineForXu, {Stone, Stone}, 1000, r::notEnoughXuToRefine},
               {43, Cmd::RefineHighStones, {LowCrystal, LowCrystal}, 1000, r::threeCrystalsNeeded},
               {47, Cmd::Gems, {Sword, Gem, Stone}, 39, r::notEnoughMoneyToUpgrade}};
  for (auto& c : cases) {
    GameScr::openShop(c.panel);
    // Opening the panel returns the items of the previous case to the bag. Replacing the bag
    // afterwards removes them, so countInBag() starts at 0 and gives the next free slot.
    me->bag = Array<Ref<Item>>(30);
    for (Thing thing : c.things) put(countInBag(), thing);
    putEverythingIn();
    me->yen = c.yen;
    GameScr::showPanelSide(0);
    pressWorkKey();
    // The reason may be a dialog or a row of the info line. Both are cleared at the end of the
    // round, so the next case can't read an old text.
    auto said = shownText();
    if (said.empty() && !InfoMe::getRows().isEmpty()) said = InfoMe::getRows().firstElement()->text;
    EXPECT_EQ(said, c.why) << c.panel;
    EXPECT_TRUE(sent(c.request).empty()) << c.panel;
    GameCanvas::endDialog();
    InfoMe::getRows().removeAllElements();
  }
}

// The panel may be closed before the reply comes, for example because the character dies.
TEST_F(Workshop, AnAnswerFindsItsItemsAfterThePanelWasClosed) {
  const auto sword = put(4, Sword);
  put(5, Stone), put(7, Stone);
  GameScr::openShop(10);
  putEverythingIn();
  pressWorkKey();
  EXPECT_EQ(sent(Cmd::Upgrade), (Bytes{0, 4, 5, 7}));
  GameScr::closeAllPanels();
  // Success, three amounts of money and the new level. The stones are back in the bag by now, so
  // the client must still know which slots the request used up.
  tell(link, Cmd::Upgrade,
       [](myWriter& w) { w.writeByte(1), w.writeInt(0), w.writeInt(0), w.writeInt(900), w.writeByte(1); });
  EXPECT_EQ(me->bag[4], sword);
  EXPECT_EQ(sword->upgrade, 1);
  EXPECT_EQ(countInBag(), 1) << "the stones must be gone from the bag";

  put(5, Stone), put(7, Stone);
  GameScr::openShop(12);
  putEverythingIn();
  pressWorkKey();
  EXPECT_EQ(sent(Cmd::RefineForYen), (Bytes{5, 7}));
  GameScr::closeAllPanels();
  // The new stone, of template 1, takes slot 5, and the one in slot 7 disappears. With the sword,
  // two items remain.
  tell(link, Cmd::RefineForYen, [](myWriter& w) {
    w.writeByte(1), w.writeByte(5), w.writeShort(1), w.writeBoolean(true), w.writeBoolean(false), w.writeInt(850);
  });
  ASSERT_TRUE(me->bag[5]);
  EXPECT_EQ(me->bag[5]->template_->templateId, 1);
  EXPECT_EQ(countInBag(), 2);

  GameScr::openShop(13);
  putIn(sword);
  pressWorkKey();
  GameCanvas::getCurrentDialog()->left->performAction();
  EXPECT_EQ(sent(Cmd::Split), Bytes{4});
  GameScr::closeAllPanels();
  tell(link, Cmd::Split, [](myWriter& w) { w.writeByte(1), w.writeByte(9), w.writeShort(2); });
  EXPECT_EQ(sword->upgrade, 0);
  EXPECT_EQ(me->bag[9]->template_->templateId, 2);
}

// The reply comes late, after the player has put another item into the next workshop.
TEST_F(Workshop, LateReplyDoesNotChangeTheNextWorkshop) {
  // Starts unlocked, so that a lock set by the reply would show.
  const auto sword = put(4, Sword, 1, false);
  const auto crystal = put(5, LowCrystal);
  GameScr::openShop(13);
  putIn(sword);
  pressWorkKey();
  press(mResources::yes);
  GameCanvas::endDialog();
  GameScr::openShop(44);
  putIn(crystal);
  // The reply belongs to the sword, but the crystal is in the workshop now.
  tell(link, Cmd::Split, [](myWriter& w) { w.writeByte(1), w.writeByte(9), w.writeShort(2); });
  GameScr::closeAllPanels();
  EXPECT_EQ(me->bag[5], crystal);
  EXPECT_FALSE(sword->isLock) << "a late reply must not lock an item that is not for it";
}

// On a slow connection, a player may close the waiting box and press the button again.
TEST_F(Workshop, EachItemIsRequestedOnceBeforeTheReply) {
  put(4, Gem, 1), put(5, Sword);
  me->coins = 20000;
  for (const auto& [shop, slot] : {std::pair{49, 4}, {50, 5}}) {
    GameScr::openShop(shop);
    putIn(me->bag[slot]);
    for (int time = 0; time < 2; time++) {
      for (int press = 0; press < 2; press++) {
        pressWorkKey();
        // The loop variable hides the function press(), hence the leading colons.
        if (offered(mResources::yes)) ::press(mResources::yes);
        GameCanvas::endDialog();
      }
      // Counts both presses of the round. The reply then ends the wait, and the second round shows
      // that the same item can be requested again.
      EXPECT_EQ(requestsOf(link, Cmd::Gems).size(), 1) << shop;
      tell(link, Cmd::Gems,
           [](myWriter& w) { w.writeByte(1), w.writeInt(0), w.writeInt(20000), w.writeInt(900), w.writeByte(1); });
    }
    GameScr::closeAllPanels();
  }
}

TEST_F(Workshop, WorkStartsWithOnePress) {
  // Cmd::Gems serves several kinds of work, told apart by the first byte: 1 for panel 46, 2 for 49
  // and 3 for 50. The other bytes are slots, which start at 0 because the bag is new in each
  // round.
  const struct {
    int panel;
    Cmd request;
    std::vector<Thing> things;
    Bytes body;
  } cases[] = {{44, Cmd::Enhance, {Sword, LowCrystal}, {0, 1}},
               {45, Cmd::Transfer, {Sword, TransferCrystal}, {0, 1}},
               {48, Cmd::GiveToClan, {Sword, Letter}, {0, 1}},
               {46, Cmd::Gems, {Gem, Gem}, {1, 0, 1}},
               {49, Cmd::Gems, {Gem}, {2, 0}},
               {50, Cmd::Gems, {Sword}, {3, 0}}};
  me->coins = 20000;
  for (auto& c : cases) {
    GameScr::openShop(c.panel);
    me->bag = Array<Ref<Item>>(30);
    for (Thing thing : c.things) {
      const auto item = put(countInBag(), thing, thing == Sword ? 12 : 1, false);
      item->quantity = 20, item->options = refinedOptions();
    }
    putEverythingIn();
    pressWorkKey();
    EXPECT_EQ(sent(c.request), c.body) << c.panel;
    // An alert ends the wait without a result, so the next round can send its request.
    tell(link, Cmd::Alert, [](myWriter& w) { w.writeUTF("Thợ rèn đang bận"); });
    GameCanvas::endDialogs();
  }
}

// Another message may close the waiting box, so the player may put in more items before the reply comes.
TEST_F(Workshop, ItemsAddedBeforeALateReplyStay) {
  put(5, Stone), put(7, Stone);
  GameScr::openShop(12);
  putEverythingIn();
  pressWorkKey();
  GameCanvas::endDialog();
  const auto third = put(8, Stone);
  putIn(third);
  tell(link, Cmd::RefineForYen, [](myWriter& w) {
    w.writeByte(1), w.writeByte(5), w.writeShort(1), w.writeBoolean(true), w.writeBoolean(false), w.writeInt(850);
  });
  // The new stone and the third one are both still with the workshop; they reach the bag when the
  // panel closes, the result in slot 5 and the third stone in slot 8.
  EXPECT_EQ(countInBag(), 0);
  GameScr::closeAllPanels();
  EXPECT_EQ(me->bag[8], third);
  EXPECT_TRUE(me->bag[5]);
  EXPECT_EQ(countInBag(), 2);
}

// For the server, an item that is offered in a trade is still in the bag, where its quantity may change.
TEST_F(Workshop, OfferedItemKeepsItsSlotForTheServer) {
  const auto potions = put(3, Letter);
  potions->quantity = 3;
  me->box = Array<Ref<Item>>(4);
  me->box[1] = potions->clone();
  me->box[1]->quantity = 2;
  me->coins = 1000;
  GameScr::openTrade();
  GameScr::putInto(GameScr::tradeSlots, potions);
  GameScr::setTradeMyXu(300);
  me->coins = 700;
  // Moves the 2 letters from box slot 1 to bag slot 3. The offered stack must take them in: 3 + 2
  // = 5.
  tell(link, Cmd::BoxToBag, [](myWriter& w) { w.writeByte(1), w.writeByte(3); });
  EXPECT_EQ(me->bag[3], potions);
  EXPECT_EQ(potions->quantity, 5);
  tell(link, Cmd::RefineForXu, [](myWriter& w) {
    w.writeByte(1), w.writeByte(9), w.writeShort(1), w.writeBoolean(true), w.writeBoolean(false), w.writeInt(950);
  });
  GameScr::closeAllPanels();
  // For the server the 300 offered coins still belong to the player, so its amount of 950 includes
  // them. Adding them again on closing would give 1250.
  EXPECT_EQ(me->coins, 950);
}

TEST_F(Workshop, RestOfAStackStaysInTheBag) {
  const auto sword = put(4, Sword, 12), crystals = put(6, TransferCrystal);
  crystals->quantity = 19;
  GameScr::openShop(45);
  putEverythingIn();
  pressWorkKey();
  EXPECT_TRUE(sent(Cmd::Transfer).empty()) << "19 crystals are too few to begin";
  crystals->quantity = 25;
  pressWorkKey();
  EXPECT_EQ(sent(Cmd::Transfer), (Bytes{4, 6}));
  // Uses 20 of the 25 crystals in slot 6. This comes before the reply with the result, so the rest
  // of 5 must survive both messages.
  tell(link, Cmd::ItemUsed, [](myWriter& w) { w.writeByte(6), w.writeShort(20); });
  tell(link, Cmd::Gems,
       [](myWriter& w) { w.writeByte(1), w.writeInt(0), w.writeInt(0), w.writeInt(0), w.writeByte(12); });
  GameScr::closeAllPanels();
  EXPECT_EQ(InfoMe::getRows().firstElement()->text, "Thành công: " + sword->template_->name);
  EXPECT_EQ(me->bag[6], crystals);
  EXPECT_EQ(crystals->quantity, 5);
  EXPECT_EQ(me->bag[4], sword);
}

TEST_F(Workshop, OneInsuranceOfAStackIsUsed) {
  ItemTemplates::addTemplate(make<ItemTemplate>(112, 28, 2, "Bảo hiểm", "", 12, 0, -1, true));
  const auto insurances = makeItem(ItemTemplates::getTemplate(112), 6);
  insurances->quantity = 3;
  me->bag[6] = insurances;
  put(4, Sword), put(5, Stone);
  GameScr::openShop(10);
  putEverythingIn();
  pressWorkKey();
  // After -1, slots and amounts alternate: one stone from slot 5 and one insurance of the three in
  // slot 6.
  EXPECT_EQ(sent(Cmd::Upgrade), (Bytes{0, 4, -1, 5, 1, 6, 1}));
  // The upgrade fails, and the level stays 0. The stone and one insurance are used up all the
  // same.
  tell(link, Cmd::Upgrade,
       [](myWriter& w) { w.writeByte(0), w.writeInt(0), w.writeInt(0), w.writeInt(900), w.writeByte(0); });
  GameScr::closeAllPanels();
  EXPECT_EQ(me->bag[6], insurances);
  EXPECT_EQ(insurances->quantity, 2);
  EXPECT_EQ(countInBag(), 2) << "the stone must be gone from the bag";

  put(5, Stone), put(7, Gem, 1);
  GameScr::openShop(47);
  putEverythingIn();
  pressWorkKey();
  EXPECT_TRUE(sent(Cmd::Gems).empty()) << "this work uses up the whole stack, so the player must be asked first";
  press(mResources::yes);
  // No amounts here, just slots: sword, gem, stone and insurances. So the whole stack in slot 6
  // goes.
  EXPECT_EQ(sent(Cmd::Gems), (Bytes{0, 4, 7, 5, 6}));
}

TEST_F(Workshop, ASwordIsUpgradedWithTapsAndKeys) {
  put(8, Sword, 0, false), put(9, Stone), put(10, Letter);
  GameScr::openShop(10);
  rig.run(0.3);
  const auto press = [&](std::initializer_list<int> keys) {
    for (int key : keys) rig.key(key), rig.run(0.6);
  };
  press({port::F1});  // there is nothing to upgrade yet, so this shows the bag
  // A row has 6 cells of 28 pixels, so slots 8, 9 and 10 are columns 2, 3 and 4 of the second row;
  // 14 more pixels reach the middle of a cell. The letter in column 4 is tried first.
  for (int column : {4, 2, 3}) {
    rig.tap(GameScr::getPopupContentX() + column * 28 + 14, GameScr::getPopupContentY() + 28 + 14);
    rig.tick(12);
    press({port::F1});
  }
  EXPECT_EQ(countInBag(), 1) << "the letter must stay in the bag, because it is of no use here";
  const auto title = GameScr::titleStrip();
  rig.tap(title.x + title.w / 2 - 50, title.y + 15);  // the arrow that leads back to the smith's side
  rig.run(0.3);
  press({port::F1});
  ASSERT_TRUE(GameCanvas::getCurrentDialog()) << "the upgrade locks the sword, so the player must be asked first";
  press({port::F1});
  EXPECT_EQ(sent(Cmd::Upgrade), (Bytes{0, 8, 9}));
}

TEST_F(Workshop, ThePreviewStaysWhileNothingChanges) {
  const auto sword = put(8, Sword);
  sword->expires = 0;  // its details haven't been requested yet
  GameScr::openShop(10);
  putIn(sword);
  GameScr::showPanelSide(0);
  GameScr::selectPanelCell(1);
  rig.tick(2);
  const auto shown = GameScr::getShownItem();
  ASSERT_TRUE(shown);
  EXPECT_EQ(shown->upgrade, 1);
  rig.run(2);
  EXPECT_EQ(GameScr::getShownItem(), shown)
      << "the preview must stay the same object; otherwise its details jump back to the top";
  // Counts the whole time since the panel opened, so showing the preview again must not ask for
  // the details again.
  EXPECT_EQ(requestsOf(link, Cmd::ItemDetails).size(), 1);
}

// ---- With the practice server
struct Smiths : Practice {
  using Slot = std::array<int, 5>;  // slot, template, quantity, upgrade, whether it is locked

  static std::vector<Slot> bag() {
    std::vector<Slot> all;
    for (auto& item : Char::ownChar()->bag)
      if (item) all.push_back({item->index, item->template_->templateId, item->quantity, item->upgrade, item->isLock});
    return all;
  }
  static int purse() { return Char::ownChar()->coins + Char::ownChar()->yen; }

  void receive(const std::string& command) {
    const auto before = bag();
    Service::GetCurrent()->chat(command);
    // Waits for a change, so the command must alter the bag; that also lets the next command start
    // from a bag that is up to date.
    until(command.c_str(), [&] { return bag() != before; });
  }
  void workWith(int panel, std::vector<int> kinds) {
    GameScr::openShop(panel);
    const auto items = Char::ownChar()->bag;
    for (auto& item : items) {
      if (!item) continue;
      const auto wanted = std::ranges::find(kinds, item->template_->templateId);
      if (wanted == kinds.end()) continue;
      // Each kind is crossed off once it is used, so {2, 2, 2, 2} takes four stones. Kinds left
      // over mean that the bag lacked an item.
      kinds.erase(wanted);
      putIn(item);
    }
    ASSERT_TRUE(kinds.empty()) << panel;
    pressWorkKey();
    while (const auto question = GameCanvas::getCurrentDialog()) {
      if (!question->left) break;  // a box without a left button: "please wait"
      question->left->performAction();
    }
    until("the answer", [] { return !GameCanvas::getCurrentDialog(); });
    for (int i = 0; i < 10; i++) tick();
    GameScr::closeAllPanels();
  }
  void enterAgain() {
    Session_ME::GetCurrent()->close();
    // Emptied so that the last wait below ends with the bag of the new login, not with the old
    // one.
    Char::ownChar()->bag = {};
    startConnecting();
    sendLogin({"player of Hattori", "secret"});
    until("the characters", [] { return bool(as<SelectCharScr>(GameCanvas::getCurrentScreen())); });
    SelectCharScr::getInstance()->selected = 0;
    SelectCharScr::getInstance()->selectCurrent();
    until("the bag", [] { return !Char::ownChar()->bag.empty(); });
  }
};

TEST_F(Smiths, LeaveTheSameBagOnBothSides) {
  enter("Hattori");
  Service::GetCurrent()->chat("/level 15");
  for (int item : {103, 2, 2, 2, 2, 2, 10, 104, 269, 455, 455, 455, 652, 653, 652, 40, 43})
    receive(text("/item ", item));
  const int before = purse();
  workWith(10, {103, 2});
  EXPECT_EQ(bag()[4], (Slot{4, 103, 1, 1, 1}));
  EXPECT_LT(purse(), before);
  workWith(12, {2, 2, 2, 2});
  workWith(33, {103, 104, 269});
  workWith(13, {104});
  workWith(43, {10, 455, 455, 455});
  workWith(46, {652, 653});
  const int gems = GameScr::countInBag(652);
  while (GameScr::countInBag(652) == gems) {  // setting a gem can fail, which uses up the stone but not the gem
    receive("/item 3");
    workWith(47, {103, 652, 3});
  }
  workWith(50, {103});
  workWith(48, {40, 43});
  receive("/upgrade 12");
  // A transfer takes 20 crystals; the twenty-first tests the rest of the stack.
  for (int i = 0; i < 21; i++) receive("/item 454");
  workWith(45, {103, 454});

  const auto bagBefore = bag();
  const int money = purse();
  enterAgain();
  EXPECT_EQ(bag(), bagBefore);
  EXPECT_EQ(purse(), money);
}

// Random input in shops, workshops and the bag, while the account hunts, dies and changes maps. Requests name an item
// by its slot, so client and server must agree on the bag.
TEST_F(Smiths, RandomOrdersLeaveTheSameBagOnBothSides) {
  enter("Hattori");
  const std::vector<std::string> events{"/die", "/map 1", "/map 3", "/upgrade 12", "/mail 2", "ts"};
  const std::vector things{103, 2, 2, 10, 104, 269, 455, 652, 653, 40, 43, 454, 13, 13, 23, 24, 26};
  const std::vector panels{4, 4, 6, 8, 10, 12, 13, 33, 36, 43, 44, 45, 46, 47, 48, 49, 50};
  const auto any = [](const auto& all) { return all[std::size_t(randomInt(0, int(all.size())))]; };
  // Collects panels and captions, and is printed on failure, so that a random run can be followed.
  std::string done;
  const auto run = [&](const Ref<Command>& command) {
    if (command) done += command->caption + ", ", command->performAction();
  };
  // Deals first with what covers the panel: an input box, another dialog, then a menu. Without
  // these, a key or a cell gets its turn.
  const auto step = [&] {
    const auto dialog = GameCanvas::getCurrentDialog();
    const auto menu = GameCanvas::getMenu();
    if (const auto input = as<InputDlg>(dialog)) {
      input->field->setText(text(randomInt(1, 4)));
      run(input->center);
      return GameCanvas::endDialogs();
    }
    if (dialog) return run(dialog->left ? dialog->left : dialog->center);
    // The menu is closed before its command runs, so a menu that the command opens stays open.
    if (std::exchange(menu->isShowing, false)) {
      menu->selected = randomInt(0, menu->commands.size());
      return run(menu->commands.elementAt(menu->selected));
    }
    // Of 20 numbers, 0 sorts the bag, 1 to 4 switch the side, 5 to 7 press the centre key, and 8
    // to 13 select a cell before the left key, which 14 to 19 press alone.
    const int choice = randomInt(0, 20);
    if (choice == 0) return GameScr::sortBag();
    if (choice < 5) return GameScr::showPanelSide(choice % 2);
    if (choice < 8) return run(GameScr::instance()->center);
    if (choice < 14) GameScr::selectPanelCell(randomInt(0, 26));
    run(GameScr::instance()->left);
  };
  say(0, "/level 40");
  for (int round = 0; round < 80; round++) {
    if (round < 20 || randomInt(0, 2) == 0) say(0, text("/item ", any(things)));
    if (randomInt(0, 4) == 0) say(0, any(events));
    const int panel = any(panels);
    done += text("\n", panel, ": ");
    panel == 8 ? GameScr::openOwnCharPanel() : GameScr::openShop(panel);
    for (int i = 0; i < 15; i++) {
      step();
      // Between two inputs lie 0 to 9 program steps of 33 milliseconds, and tick() follows about
      // one time in three. So orders meet replies at varying moments.
      for (int wait = randomInt(0, 10); wait > 0; wait--) rig.machine.skip(33), rig.program.fixedTick();
      if (randomInt(0, 3) == 0) tick();
    }
  }
  say(0, "end");
  GameCanvas::endDialogs();
  GameScr::closeAllPanels();
  // Replies that are still on their way must arrive before the bag is compared.
  for (int i = 0; i < 300; i++) tick();
  const auto bagBefore = bag();
  const int money = purse();
  enterAgain();
  EXPECT_EQ(bag(), bagBefore) << done;
  EXPECT_EQ(purse(), money) << done;
}
}  // namespace
