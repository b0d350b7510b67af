// Two accounts of one program on the practice server: they talk to NPCs and to each other, buy and trade.
#include "auto/Handle.h"
#include "auto/steps/home.h"
#include "buttons.h"
#include "game/character/char_panel.h"
#include "game/character/own_state.h"
#include "game/goods/market.h"
#include "game/goods/trade.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop_goods.h"
#include "game/workshop/staged_items.h"
#include "panel/soft_keys.h"
#include "platform/mResources.h"
#include "practice.h"
#include "screen/hud/chat_summary.h"
#include "social/ChatManager.h"
#include "social/ChatPopup.h"
#include "social/TinNhan.h"
#include "social/chat_line.h"
#include "social/messages/open_messages.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/Party.h"
#include "world/characters/Npc.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
constexpr int medicineSeller = 2, medicine = 6, smallPotion = 26;

// Adds steps that name the account by its tab. Code outside rig.in acts for the shown account,
// which is normally tab 0, while rig.in runs a step for the other one.
struct Village : Practice {
  // The default argument is evaluated where until is called, so a wait that fails can be traced to
  // the line of the test.
  template <class F>
  void until(int tab, F condition, Caller caller = Caller::current()) {
    untilIn(tab, "the awaited state", condition, 60, caller);
  }
  // Entering works on the shown account, so the tab is shown first. Tab 0 is shown again
  // afterwards, because the tests go on from there.
  void enter(int tab, const std::string& name) {
    rig.show(tab);
    Practice::enter(name);
    rig.show(0);
  }
  // Gives an empty text while no NPC is in focus or it has no bubble, so it can be polled before
  // the answer arrives.
  static std::string npcSpeech() {
    const auto npc = Char::ownChar()->npcFocus.get();
    const auto bubble = npc ? npc->chatPopup.get() : nullptr;
    return bubble ? bubble->text : "";
  }
  // The menu is hidden before the action runs. The other way round, a menu opened by the action
  // itself would be hidden again. The entry must exist in the menu.
  static void choose(int entry) {
    auto menu = GameCanvas::getMenu();
    menu->selected = entry;
    menu->isShowing = false;
    menu->commands.elementAt(entry)->performAction();
  }
};

TEST_F(Village, AnNpcSellsWhatItsMenuLeadsTo) {
  enter(0, "Hattori");
  const auto own = Char::ownChar();
  own->npcFocus = Char::findNearestNpc(medicineSeller);
  own->x = own->npcFocus.get()->x;
  // The character is moved by hand, so its new position has to be sent before the NPC is asked for
  // its menu.
  own->syncPosition();
  Service::GetCurrent()->requestNpcMenu(medicineSeller);
  until(0, [] { return GameCanvas::getMenu()->isShowing && !npcSpeech().empty(); });
  choose(0);
  until(0, [] { return GameScr::openedShop() && !GameScr::shopItems(medicine).empty(); });

  const int before = own->coins, had = GameScr::hpPotionCount();
  Service::GetCurrent()->buyItem(medicine, 0, 3);
  // Waits for the payment and for any dialog to be gone. Three potions at 10 each then make the
  // difference of 30.
  until(0, [=] { return own->coins < before && !GameCanvas::getCurrentDialog(); });
  EXPECT_EQ(own->coins, before - 30);
  EXPECT_EQ(GameScr::hpPotionCount(), had + 3);
  EXPECT_TRUE(Char::hasItemInBag(smallPotion));
}

TEST_F(Village, NearestNpcOfSeveralIsChosen) {
  enter(0, "Hattori");
  constexpr int master = 9;
  const auto own = Char::ownChar();
  // Only the position is set here, so the game itself has to choose the focus. In the second round
  // it must also let go of the first NPC.
  for (const int npc : {master, medicineSeller}) {
    own->x = Char::findNearestNpc(npc)->x;
    own->syncPosition();
    rig.run(0.3);
    ASSERT_TRUE(own->npcFocus);
    EXPECT_EQ(own->npcFocus.get()->template_->npcTemplateId, npc);
  }
}

TEST_F(Village, LostBookOfATaskIsReplaced) {
  enter(0, "Hattori");
  say(0, "/tasks 9");
  say(0, "/class 1");
  until(0, [] { return Char::ownChar()->getClassId() == 1; });
  constexpr int master = 9, book = 40;
  const auto own = Char::ownChar();
  own->npcFocus = Char::findNearestNpc(master);
  own->x = own->npcFocus.get()->x;
  own->syncPosition();
  // Asks the master for his menu and takes the first entry. What follows depends on the state of
  // the task: the first talk leads to another menu, the second one to the book.
  const auto askForFirst = [&] {
    Service::GetCurrent()->requestNpcMenu(master);
    until(0, [] { return GameCanvas::getMenu()->isShowing; });
    choose(0);
  };
  for (auto& item : own->bag)
    if (item && item->template_->templateId == book) Service::GetCurrent()->dropItem(item->index);
  until(0, [] { return !Char::hasItemInBag(book); });
  askForFirst();
  until(0, [] { return GameCanvas::getMenu()->isShowing; });
  choose(0);
  until(0, [=] { return bool(own->task); });
  // The task came without the book, so the book that arrives below can only come from the second
  // talk.
  EXPECT_FALSE(Char::hasItemInBag(book));
  askForFirst();
  until(0, [] { return Char::hasItemInBag(book); });
}

TEST_F(Village, MissingWeaponIsReported) {
  enter(0, "Hattori");
  Service::GetCurrent()->itemBodyToBag(ItemType::weapon);
  until(0, [] { return !Char::ownChar()->body[ItemType::weapon]; });
  say(0, "ts");
  const auto& toasts = InfoMe::getRows();
  EXPECT_TRUE(std::ranges::any_of(toasts, [](auto& row) { return row->text == mResources::noWeapon; }));
  say(0, "/map 3");
  // The map id alone is not enough, as the hunt should start only when loading is over.
  until(0, [] { return TileMap::getMapId() == 3 && !GameCanvas::isLoading(); });
  say(0, "ts");  // starts a new hunt here; the first one would go back to the village
  until(0, [] { return Handle::GetStatus().ends_with("không có vũ khí"); });
}

TEST_F(Village, AShopTakesTheMoneyThatItsPriceNames) {
  enter(0, "Hattori");
  const auto own = Char::ownChar();
  constexpr struct {
    int shop, count;
    bool takesXu;
  } shops[] = {{6, 2, true}, {7, 2, false}, {8, 2, true}, {9, 2, false}, {35, 3, false}};
  for (auto [shop, count, takesXu] : shops) {
    SCOPED_TRACE(shop);
    Service::GetCurrent()->openUI(shop);
    until(0, [=] { return !GameScr::shopItems(shop).empty(); });
    const auto goods = GameScr::shopItems(shop)[0];
    Service::GetCurrent()->requestItemInfo(shop, 0);
    // The prices are compared below, so the details of the goods must have arrived before anything
    // is bought.
    until(0, [=] { return goods->detailsLoaded; });
    // Adds up all stacks of the same template, because the bought goods may join a stack or take
    // new slots. Empty slots count as zero.
    const auto countHeld = [&] {
      int all = 0;
      for (auto& item : own->bag) all += item && item->template_ == goods->template_ ? item->quantity : 0;
      return all;
    };
    const int xu = own->coins, yen = own->yen, before = countHeld();
    Service::GetCurrent()->buyItem(shop, 0, count);
    // The sum of both kinds of money falls whichever one the shop takes, so one condition fits all
    // five shops.
    until(0, [=] { return own->coins + own->yen < xu + yen; });
    EXPECT_EQ(goods->buyPriceXu > 0, takesXu);
    // Both purses are checked. Where a price is 0, the expected difference is 0 too, so paying
    // from the wrong purse fails.
    EXPECT_EQ(xu - own->coins, count * goods->buyPriceXu);
    EXPECT_EQ(yen - own->yen, count * goods->buyPriceYen);
    EXPECT_EQ(countHeld() - before, count);
  }
}

TEST_F(Village, TwoAccountsTalkInEveryChannel) {
  enter(0, "Hattori");
  enter(1, "Momochi");
  const int host = Char::ownChar()->charId;
  Service::GetCurrent()->inviteToParty("Momochi");
  until(1, [] { return bool(GameCanvas::getCurrentDialog()); });
  rig.in(1, [=] { Service::GetCurrent()->acceptPartyInvitation(host); });
  for (int tab : {0, 1}) until(tab, [] { return GameScr::getPartyMembers().size() == 2; });

  for (auto type : {ChatTab::TYPE_PUBLIC, ChatTab::TYPE_PARTY, ChatTab::TYPE_WORLD, ChatTab::TYPE_PRIVATE}) {
    const bool isPrivate = type == ChatTab::TYPE_PRIVATE;
    // The text contains the number of the channel, so a line from an earlier round cannot be taken
    // for this one.
    const auto words = text("Kênh ", int(type));
    rig.in(1, [&] {
      GameScr::queueChatLine(
          {isPrivate ? ChatManager::addPrivateTab("Hattori") : ChatManager::channel(type), words, 0});
    });
    until(0, [&] {
      // The private tab may not exist before the first message arrives, so the null check below
      // must come first.
      const auto heard = isPrivate ? ChatManager::findPrivateTab("Momochi") : ChatManager::channel(type);
      return heard && !heard->messages.isEmpty() && heard->messages.lastElement()->text == words;
    });
  }
  // Four lines were heard, but only the private one counts as a new sender, until it is read.
  EXPECT_EQ(ChatManager::countNewSenders(), 1);
  GameScr::readPrivateMessages();
  rig.tick();
  EXPECT_EQ(TinNhan::GetPrivateTab()->name, "Momochi");
  EXPECT_EQ(ChatManager::countNewSenders(), 0);
}

TEST_F(Village, TwoAccountsChatAndTrade) {
  enter(0, "Hattori");
  enter(1, "Momochi");
  // The list leaves out the account's own character, so with two accounts one entry means that
  // they see each other.
  until(0, [] { return GameScr::getCharsInMap().size() == 1; });
  const int other = rig.in(1, [] { return Char::ownChar()->charId; });

  rig.in(1, [] { Service::GetCurrent()->chat("Đi săn không?"); });
  until(0, [] { return !ChatManager::channel(ChatTab::TYPE_PUBLIC)->messages.isEmpty(); });
  EXPECT_EQ(ChatSummary::getLines().lastElement()->sender, "Momochi");
  EXPECT_TRUE(GameScr::findCharInMap(other)->chatPopup);
  rig.in(1, [] { Service::GetCurrent()->chatPrivate("Hattori", "Ra cổng đông nhé"); });
  until(0, [] { return bool(ChatManager::findPrivateTab("Momochi")); });

  constexpr int gem = 652;
  say(1, text("/item ", gem));
  until(1, [=] { return Char::hasItemInBag(gem); });
  const int purse = Char::ownChar()->coins;
  Service::GetCurrent()->requestTrade(other);
  until(1, [] { return bool(GameCanvas::getCurrentDialog()); });
  rig.in(1, [] {
    GameCanvas::endDialog();
    Service::GetCurrent()->acceptTrade(GameScr::getCharsInMap().elementAt(0)->charId);
  });
  for (int tab : {0, 1}) until(tab, GameScr::getIsTradePanel);
  // Automatic play must not go to another map while the player trades, because that would end the trade.
  rig.show(1), rig.key(port::Down), rig.show(0);
  rig.in(1, [] { Handle::StartTanSat(-1, -1), setHomeMap(2); });
  rig.run(20);
  ASSERT_TRUE(GameScr::getIsTradePanel());
  putIn(Char::ownChar()->bag[0]);
  press(mResources::transferXu);
  // Coins are typed into a dialog of their own and confirmed, before the item from the bag is
  // offered.
  GameCanvas::getInputDlg()->field->setText("300");
  press(mResources::agree);
  putIn(Char::ownChar()->bag[0]);
  press(mResources::select);
  rig.in(1, [=] { putIn(Char::ownChar()->findItemInBag(gem)), press(mResources::select); });
  // Both sides have to lock, and each must see the lock of the other, before either can agree.
  for (int tab : {0, 1}) rig.in(tab, [] { GameScr::showPanelSide(0), press(mResources::lockTrade); });
  for (int tab : {0, 1}) until(tab, [] { return GameScr::getTradeOtherState() == 1; });
  EXPECT_EQ(GameScr::getTradeOtherItems()[0]->template_->templateId, gem);
  rig.run(6);  // the player can agree only after some seconds
  // Counted before the agreement, because afterwards the goods have already changed hands.
  const int potions = rig.in(1, [] { return GameScr::hpPotionCount(); });
  for (int tab : {0, 1}) rig.in(tab, [] { GameScr::updateSoftKeys(), press(mResources::agree); });
  for (int tab : {0, 1}) until(tab, [] { return !GameScr::getIsTradePanel(); });
  EXPECT_EQ(Char::ownChar()->coins, purse - 300);
  EXPECT_EQ(rig.in(1, [] { return Char::ownChar()->coins; }), purse + 300);
  EXPECT_GT(rig.in(1, [] { return GameScr::hpPotionCount(); }), potions);
}

TEST_F(Village, OthersSeeTheMountOfAPlayer) {
  constexpr int horse = 38;
  enter(0, "Hattori");
  enter(1, "Momochi");
  say(1, "/level 5");
  say(1, text("/item ", horse));
  until(1, [=] { return Char::hasItemInBag(horse); });
  for (int map : {field, village}) {  // mounts the horse in the field, then comes back to the other player
    say(1, text("/map ", map));
    until(1, [=] { return isIn(map); });
    if (map == field) rig.in(1, [=] { Service::GetCurrent()->useItem(Char::ownChar()->findItemInBag(horse)->index); });
    until(1, [] { return bool(Char::ownChar()->mountSlots[Char::mountSlot]); });
    // Clears the answer of the first round, or the wait below would end at once with old data.
    GameScr::setViewedChar(nullptr);
    Service::GetCurrent()->requestPlayerInfo("Momochi");
    until(0, [] { return bool(GameScr::getViewedChar()); });
    const auto& rider = *GameScr::getViewedChar();
    ASSERT_TRUE(rider.mountSlots[Char::mountSlot]) << map;
    EXPECT_EQ(rider.mountSlots[Char::mountSlot]->template_->templateId, horse);
    // The mount belongs in its own slot only and must not appear among the beasts as well.
    EXPECT_TRUE(std::ranges::none_of(rider.beastSlots, [](auto& thing) { return bool(thing); }));
  }
}

TEST_F(Village, ItemIsSoldToAnotherAccountOnTheMarket) {
  enter(0, "Hattori");
  enter(1, "Momochi");
  const auto item = Char::ownChar()->bag[0];
  const int purse = Char::ownChar()->coins, fee = 5000;
  GameScr::openShop(36);
  putIn(item);
  Service::GetCurrent()->sellOnStall(item, 1000);
  // Putting the item up costs 5000 at once, whether or not it is sold later.
  until(0, [=] { return Char::ownChar()->coins == purse - fee; });
  EXPECT_FALSE(Char::ownChar()->bag[0]);

  constexpr int keeper = 28, others = 11;
  const int potions = rig.in(1, [] {
    const auto own = Char::ownChar();
    own->npcFocus = Char::findNearestNpc(keeper);
    own->x = own->npcFocus.get()->x;
    own->syncPosition();
    Service::GetCurrent()->requestNpcMenu(keeper);
    return GameScr::hpPotionCount();
  });
  until(1, [] { return GameCanvas::getMenu()->isShowing; });
  rig.in(1, [] { choose(0); });
  until(1, GameScr::getIsShinwaMarketPanel);
  rig.in(1, [] { GameScr::requestMarketCategory(others); });
  until(1, [] { return GameScr::getMarketItems().size() == 1; });
  rig.show(1);
  rig.key(port::Down);
  rig.run(0.2);
  GameScr::instance()->left->performAction();
  press(mResources::buy), press(mResources::yes);
  rig.show(0);
  until(1, [=] { return GameScr::hpPotionCount() > potions; });
  // The seller gets 950 of the price of 1000, so 50 are kept back, and the fee of 5000 is not
  // returned.
  until(0, [=] { return Char::ownChar()->coins == purse - fee + 950; });
}

// While the chat line is open, the letters that also move the character must only be typed.
TEST_F(Village, TypedLineReachesBothAccountsAndMovesNoCharacter) {
  enter(0, "Hattori");
  enter(1, "Momochi");
  until(0, [] { return GameScr::getCharsInMap().size() == 1; });
  const int speaker = rig.in(1, [] { return Char::ownChar()->charId; });
  rig.show(1);
  rig.tick(30);  // until the character has landed
  const auto x = [&] { return rig.in(1, [] { return Char::ownChar()->x; }); };
  // A real key both counts as held and types its letter, so both are done here. It stays down for
  // three ticks, long enough for a step to show.
  const auto press = [&](char letter) {
    rig.hold(letter);
    rig.type(std::string(1, letter));
    rig.tick(3);
    rig.letGo(letter);
  };
  const int before = x();
  rig.key('m');
  // The line has four d and two a, so if the letters did move the character, the steps would not
  // cancel out.
  for (char letter : std::string("dad wadd")) press(letter);
  rig.key(port::Enter);
  EXPECT_EQ(x(), before);

  // Gives an empty text unless there is exactly one line, so a line shown twice fails as well.
  const auto onlyChatLine = [] {
    const auto& all = ChatManager::channel(ChatTab::TYPE_PUBLIC)->messages;
    return all.size() == 1 ? text(all.firstElement()->sender, ": ", all.firstElement()->text) : "";
  };
  until(0, [=] { return onlyChatLine() == "Momochi: dad wadd"; });
  EXPECT_TRUE(rig.in(0, [=] { return bool(GameScr::findCharInMap(speaker)->chatPopup); }));
  until(1, [] { return bool(Char::ownChar()->chatPopup); });
  EXPECT_EQ(rig.in(1, onlyChatLine), "Momochi: dad wadd");  // shown only once, although the server sends it back

  // The same key moves the character once the line is sent, which shows that the check above was
  // not passed by a dead key.
  press('d');
  EXPECT_NE(x(), before);
}
}  // namespace
