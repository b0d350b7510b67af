// The bag and the equipment, as the player sees and uses them.
#include "auto/craft/item_refining.h"
#include "buttons.h"
#include "game/character/bag_commands.h"
#include "game/character/char_panel.h"
#include "game/character/item_moves.h"
#include "game/people/people_panels.h"
#include "game/people/zone_list.h"
#include "game/shop/selling.h"
#include "game/workshop/order.h"
#include "make_items.h"
#include "panel/Panel.h"
#include "panel/items/item_info.h"
#include "panel/panel_state.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "rig.h"
#include "server_role.h"
#include "tiles/TileMap.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/MsgDlg.h"
#include "ui/TField.h"
#include "world/NClass.h"
#include "world/kinds.h"

namespace {
struct Bag : testing::Test {
  static constexpr int use = firstByte(Cmd::UseItem), takeOff = firstByte(Cmd::BodyToBag), drop = firstByte(Cmd::Drop);
  static constexpr int bladePart = 12, woodPart = 15;
  Rig rig;
  Peer::Link& link = rig.play();
  const Ref<Char> me = Char::ownChar();

  Bag() {
    me->charId = 7, me->level = 10, me->state = Char::STATE_STAND, me->weaponPart = woodPart;
    me->body = Array<Ref<Item>>(16);
    me->bag = Array<Ref<Item>>(30);
    put(8, make<ItemTemplate>(1, 1, 2, "Kiếm sắt", "", 5, 1, bladePart, false));
    GameScr::openOwnCharPanel();
    rig.tick();
  }
  Ref<Item> put(int slot, const Ref<ItemTemplate>& kind) { return me->bag[slot] = makeItem(kind, slot); }
  void tapCell(int slot) {
    rig.tap(GameScr::getPopupContentX() + slot % 6 * 28 + 14, GameScr::getPopupContentY() + slot / 6 * 28 + 14);
    rig.tick(12);
  }
  void choose(const Ref<Command>& command) {
    ASSERT_TRUE(command);
    command->performAction();
    rig.tick();
  }
  // Requests to use, take off or drop an item: the command and the slot of each.
  using Slots = std::vector<std::pair<int, int>>;
  Slots asked() {
    Slots all;
    for (auto& r : requestsOf(link))
      if (r.command == use || r.command == takeOff || r.command == drop)
        all.emplace_back(r.command, r.reader().readByte());
    return all;
  }
};

TEST_F(Bag, ASwordIsPutOnAndTakenOff) {
  tapCell(8);
  EXPECT_TRUE(GameScr::getIsItemInfoOpen());
  choose(GameScr::instance()->center);  // the key "use"
  ASSERT_TRUE(GameCanvas::getCurrentDialog()) << "wearing locks the sword, so the player must be asked first";
  choose(GameCanvas::getCurrentDialog()->left);
  EXPECT_EQ(asked(), (Slots{{use, 8}}));
  link.send(use, [](myWriter& w) {
    w.writeByte(8), w.writeByte(4);
    w.writeInt(100), w.writeInt(50);
    w.writeShort(0), w.writeShort(0);
  });
  rig.until([&] { return me->weaponPart == bladePart; });
  EXPECT_FALSE(me->bag[8]);

  // On the equipment tab, the sword is in the first slot of the right column.
  rig.key(port::Up), rig.key(port::Up);
  while (GameScr::getPanelTab() != 4) rig.key(port::Right);
  rig.tap(GameScr::getPopupX() + 3 + 5 * 28 + 14, GameScr::getPopupY() + 32 + 14);
  choose(GameScr::instance()->center);
  EXPECT_EQ(asked(), (Slots{{takeOff, 1}}));
}

TEST_F(Bag, UpgradedThingsAndTypedQuantitiesAreSoldAfterAQuestion) {
  const auto sellFrom = [&](int slot, const std::string& howMany) {
    tapCell(slot);
    choose(GameScr::instance()->left);
    press(mResources::sell);
    press(howMany);
    return requestsOf(link, Cmd::Sell).size();
  };
  const auto one = text(mResources::sell, " 1");
  me->bag[8]->upgrade = 4;
  EXPECT_EQ(sellFrom(8, one), 0u);
  EXPECT_NE(shownText().find("Kiếm sắt +4"), std::string::npos);
  press(mResources::no);
  me->bag[8]->upgrade = 0;
  EXPECT_EQ(sellFrom(8, one), 1u);
  tell(link, Cmd::Sell, [](myWriter& w) { w.writeByte(8), w.writeInt(1000), w.writeShort(1); });
  rig.run(0.3);
  put(3, make<ItemTemplate>(2, 16, 2, "Hộp quà", "", 1, 1, -1, true))->quantity = 1200;
  GameScr::askSellCount(me->bag[3]);
  GameCanvas::getInputDlg()->field->setText("120");
  choose(GameCanvas::getInputDlg()->center);
  EXPECT_NE(shownText().find("Hộp quà x120"), std::string::npos);
  press(mResources::no);
  EXPECT_EQ(sellFrom(3, mResources::sellAll), 1u);
}

TEST_F(Bag, EquipmentOfAnotherPlayerOpensAtItsFirstSet) {
  const auto other = make<Char>();
  me->body = other->body = Array<Ref<Item>>(32);
  GameScr::openOwnCharPanelAt(CharTab::Equipment);
  rig.tick();
  press(mResources::equipmentSet2);
  rig.tick();
  EXPECT_TRUE(offered(mResources::equipmentSet1));
  GameScr::setViewedChar(other);
  GameScr::openViewedCharPanel();
  GameScr::showCharTab(CharTab::Equipment);
  rig.tick();
  EXPECT_TRUE(offered(mResources::equipmentSet2));
}

// Automatic play may sort the bag after the player has selected an item. Enter must still use the selected one.
TEST_F(Bag, EnterUsesTheSelectedItemAlsoAfterSorting) {
  for (int slot : {1, 3}) put(slot, make<ItemTemplate>(slot, 16, 2, "Bình", "", 1, 1, -1, true));
  const auto potion = me->bag[3];
  const auto sort = [&] {
    link.send(Cmd::SortBag);
    rig.until([&] { return me->bag[0] && me->bag[1]; });
    rig.tick();
  };
  tapCell(3);
  GameScr::setAutoGemSlot(3);  // automatic refining must follow its gem to the new slot
  GameScr::setAutoGemNextTime(INT64_MAX);
  sort();
  EXPECT_EQ(GameScr::getAutoGemSlot(), 1);
  GameScr::setAutoGemSlot(-1);
  EXPECT_EQ(GameScr::getShownItem(), potion);
  choose(GameScr::instance()->center);
  EXPECT_EQ(asked(), (Slots{{use, 1}}));

  me->bag[1] = nullptr;  // the last potion is used up, and the player presses Enter again
  sort();
  rig.key(port::Enter);
  rig.tick();
  EXPECT_EQ(asked(), Slots{});
}

// Requests name an item by its slot. While the bag is being sorted or an item is being put on, another item may be in
// that slot when a second request arrives.
TEST_F(Bag, SlotGetsNoSecondRequestBeforeTheReply) {
  const auto blade = me->bag[8];
  blade->isLock = true;
  tapCell(8);
  GameScr::sortBag();
  rig.pass(6);  // the reply takes long
  rig.key(port::Enter);
  Service::GetCurrent()->dropItem(8);  // automatic play must not send a request either
  EXPECT_EQ(asked(), Slots{});
  link.send(Cmd::SortBag);
  rig.until([&] { return me->bag[0] == blade; });

  rig.key(port::Enter), rig.key(port::Enter);
  EXPECT_EQ(asked(), (Slots{{use, 0}}));
  rig.pass(8.5);  // after eight seconds without a reply, the item can be used again
  rig.key(port::Enter);
  EXPECT_EQ(asked(), (Slots{{use, 0}}));
  tell(link, Cmd::Alert, [](myWriter& w) { w.writeUTF("Chưa đủ cấp"); });
  GameCanvas::endDialog();
  rig.pass(1);
  rig.key(port::Enter);
  EXPECT_EQ(asked(), (Slots{{use, 0}}))
      << "after a refusal the sword is still in its slot, so it must be possible to use it again";
}

// While the question about a gem is open, another gem comes into its slot. "Yes" must not refine the new gem.
TEST_F(Bag, OnlyTheGemOfTheQuestionIsRefined) {
  const auto gem = make<ItemTemplate>(652, 34, 2, "Ngọc", "", 1, 1, -1, false);
  for (int slot : {1, 2}) put(slot, gem)->upgrade = 3 - slot;
  GameScr::toggleGemRefine(me->bag[1]);
  put(1, gem)->upgrade = 2;
  GameScr::placeOrderInBackground({});
  press(mResources::yes);
  awaited::end(awaited::Work);
  rig.run(1);
  EXPECT_TRUE(requestsOf(link, Cmd::Gems).empty());
}

// When an item is gone, a new one may take its slot. A second request for that slot would then sell, wear or drop the
// new item.
TEST_F(Bag, RepeatedRequestForOneItemIsSentOnce) {
  const auto meal = make<ItemTemplate>(23, ItemType::food, 2, "Cơm nắm", "", 1, 1, -1, true);
  const auto sword = me->bag[8]->template_;
  const struct {
    const char* what;
    Ref<ItemTemplate> kind;
    int quantity;
    void (*ask)(Service& service);
  } cases[] = {{"thrown away", sword, 1, [](auto& s) { s.dropItem(8); }},
               {"worn", sword, 1, [](auto& s) { s.useItem(8); }},
               {"put into the chest", sword, 1, [](auto& s) { s.itemBagToBox(8); }},
               {"the last one sold", meal, 1, [](auto& s) { s.sellItem(8); }},
               {"the last one eaten", meal, 1, [](auto& s) { s.useItem(8); }},
               {"some sold", meal, 5, [](auto& s) { s.sellItem(8, 2); }},
               {"one of many eaten", meal, 5, [](auto& s) { s.useItem(8); }}};
  for (auto& c : cases) {
    put(8, c.kind)->quantity = c.quantity;
    awaited::slotReceived(8);
    requestsOf(link);
    for (int i = 0; i < 2; i++) c.ask(*Service::GetCurrent());
    EXPECT_EQ(requestsOf(link).size(), 1u) << c.what;
    put(8, c.kind);
    awaited::slotReceived(8);  // the first item is gone, and the slot holds a new one
    c.ask(*Service::GetCurrent());
    EXPECT_EQ(requestsOf(link).size(), 1u) << c.what;
  }
}

// During an upgrade, the smith may already have used up the item or its stones, so their slots may hold something else.
// If the server doesn't reply to the upgrade, the player is told.
TEST_F(Bag, ItemsInAnUpgradeCannotBeSoldAndAnUnansweredUpgradeIsReported) {
  const auto blade = me->bag[8], stone = put(9, blade->template_), other = put(10, blade->template_);
  GameScr::placeOrderInBackground({.item = blade, .materials = {stone}, .gem = nullptr});
  for (auto& item : {blade, stone, other}) GameScr::sell(item, 1);
  EXPECT_EQ(requestsOf(link, Cmd::Sell).size(), 1u);
  tell(Cmd::Sell, [](myWriter& w) { w.writeByte(10), w.writeInt(5); });
  InfoMe::getRows().removeAllElements();
  rig.run(8.5);
  ASSERT_FALSE(InfoMe::isEmpty());
  EXPECT_EQ(InfoMe::getRows().firstElement()->text, "Máy chủ chưa trả lời.");
}

TEST_F(Bag, PointsAreSpentOnceOnASlowConnection) {
  me->nClass = make<NClass>();
  me->potentialPoints = 9;
  GameScr::showCharTab(CharTab::Skills);
  GameScr::selectCharCell(0);
  requestsOf(link);
  const auto addOne = [&] {
    rig.key(port::F1), rig.run(0.3);
    rig.key(port::Enter), rig.run(0.3);
  };
  addOne(), addOne();
  EXPECT_EQ(requestsOf(link, firstByte(Cmd::SkillPoints)).size(), 1u);
  tell(Cmd::Toast, [](myWriter& w) { w.writeUTF("Chưa vào lớp"); });
  rig.run(0.6);
  addOne();
  EXPECT_EQ(requestsOf(link, firstByte(Cmd::SkillPoints)).size(), 1u);
}

// The last potion in the selected cell is used up, a new item comes into that cell, and the player presses Enter once
// more. The new item must not be used.
TEST_F(Bag, EnterDoesNotUseANewItemInTheSelectedCell) {
  ItemTemplates::addTemplate(make<ItemTemplate>(40, 16, 2, "Bình", "", 1, 1, -1, true));
  for (const int free : {3, 0}) {  // empty cells besides the selected one
    for (int slot = 0; slot < me->bag.size(); slot++)
      if (slot >= free) put(slot, make<ItemTemplate>(slot, 16, 2, "Bình", "", 1, 1, -1, true));
    tapCell(4);
    me->bag[4] = nullptr;
    rig.tick();
    link.send(Cmd::NewItem, [](myWriter& w) {
      w.writeByte(4), w.writeShort(40);
      w.writeBoolean(false), w.writeBoolean(false), w.writeShort(1);
    });
    rig.until([&] { return bool(me->bag[4]); });
    rig.key(port::Enter);
    rig.tick();
    EXPECT_EQ(asked(), Slots{}) << free;
  }
}

TEST_F(Bag, AZoneIsReachedWithTheScrollThatWasChosenForIt) {
  const auto scroll = put(9, make<ItemTemplate>(ItemId::returnScroll, 21, 2, "Lệnh bài", "", 1, 1, -1, false));
  GameScr::useFromBag(scroll);
  press(mResources::zone);
  link.send(Cmd::ZoneList, [](myWriter& w) {
    for (int value : {2, 1, 0, 1, 0}) w.writeByte(value);
  });
  rig.until(GameScr::getIsZonePanel);
  link.send(Cmd::SortBag);
  rig.until([&] { return me->bag[1] == scroll; });
  rig.key(port::Right);
  choose(GameScr::instance()->left);
  const auto sent = requestsOf(link, Cmd::ChangeZone);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].body, (Bytes{1, 1}));
}

TEST_F(Bag, JourneyUsesOneScrollOnASlowConnection) {
  GameScr::useFromBag(put(9, make<ItemTemplate>(ItemId::returnScroll, 21, 2, "Lệnh bài", "", 1, 1, -1, true)));
  rig.pass(1);
  for (int press = 0; press < 4; press++) rig.key(port::Enter), rig.pass(1);
  EXPECT_EQ(requestsOf(link, Cmd::UseItemChoice).size(), 1u);
}

TEST_F(Bag, FoodIsUsedOnceOnASlowConnection) {
  const auto meal = put(9, make<ItemTemplate>(23, ItemType::food, 2, "Cơm nắm", "", 1, 1, -1, true));
  meal->quantity = 5;
  const auto pressThrice = [&] {
    for (int times = 0; times < 3; times++) GameScr::useFromBag(meal), rig.pass(2);
    return asked();
  };
  EXPECT_EQ(pressThrice(), (Slots{{use, 9}}));
  tell(link, Cmd::ItemUsed, [](myWriter& w) { w.writeByte(9), w.writeShort(1); });
  EXPECT_EQ(pressThrice(), (Slots{{use, 9}}));
  tell(link, Cmd::Toast, [](myWriter& w) { w.writeUTF("Chưa đói"); });
  EXPECT_EQ(pressThrice(), (Slots{{use, 9}}));
}

// Using an item may open a question of the server. If the player cancels it, the item can be used again at once.
TEST_F(Bag, ItemCanBeUsedAgainAfterItsQuestionWasDeclined) {
  const auto order = put(9, make<ItemTemplate>(279, 27, 2, "Vạn biến lệnh", "", 1, 1, -1, false));
  const struct {
    Cmd command;
    Peer::WriteBody question;
  } cases[] = {{Cmd::Input, [](myWriter& w) { w.writeUTF("Đến chỗ ai?"), w.writeShort(1); }},
               {Cmd::Question, [](myWriter& w) { w.writeByte(3), w.writeUTF("Dùng chứ?"); }},
               {Cmd::ServerMenu, [](myWriter& w) { w.writeUTF("Làng"), w.writeUTF("Trường"); }}};
  for (auto& c : cases) {
    GameScr::useFromBag(order);
    EXPECT_EQ(asked(), (Slots{{use, 9}})) << nameOf(c.command);
    tell(link, c.command, c.question);
    EXPECT_TRUE(GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing) << nameOf(c.command);
    rig.run(1);
    rig.key(port::Escape), rig.key(port::Escape);
  }
  GameScr::useFromBag(order);
  EXPECT_EQ(asked(), (Slots{{use, 9}}));
}

TEST_F(Bag, ItemThatOnlyShowsATextCanBeUsedAgainAtOnce) {
  const auto book = put(9, make<ItemTemplate>(279, 27, 2, "Sách", "", 1, 1, -1, false));
  const auto isUsed = [&] { return GameScr::useFromBag(book), asked() == Slots{{use, 9}}; };
  EXPECT_TRUE(isUsed());
  tell(link, Cmd::TitledText, [](myWriter& w) { w.writeUTF("Sách"), w.writeUTF("Ngày xưa"); });
  rig.pass(1);
  EXPECT_TRUE(isUsed()) << "a text with a title is a reply, so it must be possible to use the book again";
  tell(link, Cmd::SystemMessage, [](myWriter& w) { w.writeUTF("Chưa đủ cấp"); });
  rig.pass(1);
  EXPECT_TRUE(isUsed()) << "a toast is a reply, so it must be possible to use the book again";
}

TEST_F(Bag, EnterUsesNoItemWhileAMapLoads) {
  me->bag[8]->isLock = true;  // otherwise a question would be asked before it is worn
  tapCell(8);
  GameCanvas::setLoading(true);
  rig.key(port::Enter);
  EXPECT_EQ(asked(), Slots{});
  GameCanvas::setLoading(false);
  rig.key(port::Enter);
  EXPECT_EQ(asked(), (Slots{{use, 8}}));
}

// The player is asked before an item is dropped. If the server meanwhile puts another item into the slot, the other
// item must not be dropped.
TEST_F(Bag, OnlyTheItemOfTheQuestionIsDropped) {
  const auto wanted = me->bag[8];
  for (const bool isStillThere : {false, true}) {
    GameScr::openItemMenu(wanted);
    press(mResources::dropOnGround);
    ASSERT_TRUE(GameCanvas::getCurrentDialog()) << isStillThere;
    const auto agree = GameCanvas::getCurrentDialog()->left;
    if (!isStillThere) put(8, make<ItemTemplate>(2, 16, 2, "Bình", "", 1, 1, -1, true));
    choose(agree);
    me->bag[8] = wanted;
    EXPECT_EQ(asked(), (isStillThere ? Slots{{drop, 8}} : Slots{}));
  }
}

TEST_F(Bag, StackThatHasGrownIsNotDroppedWithoutANewQuestion) {
  const auto shells = put(3, make<ItemTemplate>(2, 20, 2, "Vỏ ốc", "", 1, 1, -1, true));
  for (const int now : {3, 5}) {
    shells->quantity = 3;
    GameScr::openItemMenu(shells);
    press(mResources::dropOnGround);
    shells->quantity = now;
    press(mResources::yes);
    EXPECT_EQ(asked(), (now == 3 ? Slots{{drop, 3}} : Slots{}));
    awaited::slotReceived(3);
  }
  EXPECT_NE(shownText().find("Vỏ ốc x5"), std::string::npos);
}

// While the menu of an item is open, automatic play may sell, use or move it. No entry of the menu may then act on
// another item.
TEST_F(Bag, ItemMenuActsOnlyOnTheItemItWasOpenedFor) {
  const auto item = me->bag[8];
  item->quantity = 5;
  GameScr::openItemMenu(item);
  const auto entries = GameCanvas::getMenu()->commands.copy();
  press(mResources::split);
  const auto split = GameCanvas::getInputDlg()->center;
  GameCanvas::endDialog();
  me->bag[8] = nullptr;
  put(8, make<ItemTemplate>(2, 16, 2, "Bình", "", 1, 1, -1, true));
  for (auto& entry : entries) {
    if (entry->caption == mResources::sort) continue;
    entry->performAction();
    EXPECT_FALSE(GameCanvas::getCurrentDialog()) << entry->caption;
  }
  GameCanvas::getInputDlg()->field->setText("2");
  split->performAction();
  for (auto& r : requestsOf(link))
    EXPECT_FALSE(r.command == use || r.is(Cmd::Sell) || r.is(Cmd::Transfer) || r.is(Cmd::ZoneList)) << r.command;
}

TEST_F(Bag, SoldItemHasNoCommandsLeft) {
  const auto sell = [&] {
    link.send(Cmd::Sell, [](myWriter& w) { w.writeByte(8), w.writeInt(1000), w.writeShort(1); });
    rig.until([&] { return !me->bag[8]; });
  };
  const auto kind = me->bag[8]->template_;
  tapCell(8);
  sell();
  EXPECT_FALSE(GameScr::getIsItemInfoOpen());
  ASSERT_TRUE(GameScr::instance()->left);
  EXPECT_EQ(GameScr::instance()->left->caption, mResources::sort);

  put(8, kind);
  GameScr::openFriendPanel();
  sell();
  EXPECT_TRUE(GameScr::instance()->left)
      << "a sale by automatic play must not take the soft key of the panel that is open";
}

// "Tự dùng" marks a kind of item that is then used automatically. Several marked kinds are used in turn.
TEST_F(Bag, MarkedItemsAreUsedByThemselves) {
  me->hp = 10, me->maxHp = 100;
  for (int slot : {3, 4}) {
    const auto item = put(slot, make<ItemTemplate>(20 + slot, 16, 2, "Bình", "", 1, slot, -1, true));
    item->quantity = 5;
    GameScr::openItemMenu(item);
    press("Tự dùng");
  }
  rig.run(1);
  EXPECT_EQ(asked(), (Slots{{use, 3}}));
  me->bag[3]->quantity = 4;  // the server's answer
  rig.run(1);
  EXPECT_EQ(asked(), (Slots{{use, 4}}));
}

// Equipment that was worn once can't be dropped or traded any more, so the player must agree before it is put on.
TEST_F(Bag, EquipmentIsNotPutOnAutomaticallyWithoutAQuestion) {
  GameScr::openItemMenu(put(3, make<ItemTemplate>(20, 1, 2, "Kiếm", "", 1, 3, -1, false)));
  press("Tự dùng");
  rig.run(1);
  EXPECT_EQ(asked(), Slots{});
  ASSERT_TRUE(GameCanvas::getCurrentDialog());
  rig.key(port::F1);
  rig.run(1);
  EXPECT_EQ(asked(), (Slots{{use, 3}}));
  GameScr::equipFromBag(3);
  rig.run(3);
  me->bag[3] = std::exchange(me->body[1], nullptr);  // as if the player had taken the sword off
  me->bag[3]->index = 3;
  rig.run(20);
  EXPECT_EQ(asked(), Slots{}) << "a sword that the player has taken off must not be put on again by itself";
  put(3, me->bag[3]->template_)->isLock = true;
  rig.run(20);
  EXPECT_EQ(asked(), Slots{}) << "a sword that was worn before must not be put on by itself after a reconnect";
}

// An item can be taken off only from the player's own mount or beast, and only while the animal still wears it.
TEST_F(Bag, EquipmentOfAMountCanBeTakenOff) {
  constexpr int mountTab = 5, beastTab = 6;
  const auto saddle = makeItem(me->bag[8]->template_), claw = makeItem(me->bag[8]->template_);
  me->mountSlots = me->beastSlots = Array<Ref<Item>>(5);
  me->mountSlots[2] = saddle, me->beastSlots[3] = claw;
  const auto takeOffKey = [](int tab, int cell) {
    GameScr::showCharTab(tab);
    GameScr::selectCharCell(cell);
    return GameScr::instance()->left;
  };
  const auto requests = [&](const Ref<Command>& key) {
    key->performAction();
    return std::ranges::count_if(requestsOf(link),
                                 [](auto& r) { return r.is(Cmd::MountToBag) || r.is(Cmd::Decorations); });
  };
  for (const auto& [tab, cell] : {std::pair(mountTab, 2), {beastTab, 3}}) EXPECT_EQ(requests(takeOffKey(tab, cell)), 1);
  const auto key = takeOffKey(mountTab, 2);
  me->mountSlots[2] = nullptr;
  EXPECT_EQ(requests(key), 0) << "no request may be sent for an item that the mount no longer wears";
  me->mountSlots[2] = saddle;
  const auto other = make<Char>();
  other->charId = 8;
  GameScr::setViewedChar(other);
  EXPECT_EQ(requests(key), 0) << "no request may be sent while another player is shown";
  GameScr::setViewedChar(me);
  for (int slot = 0; slot < me->bag.size(); slot++) put(slot, claw->template_);
  EXPECT_EQ(requests(key), 0) << "no request may be sent while the bag is full";
}

// The skills that make a clone (67 to 72) grow by themselves and take no skill points.
TEST_F(Bag, NoPointsGoIntoTheSkillsOfAClone) {
  constexpr int skillsTab = 1;
  for (const int id : {66, 67, 72, 73}) {
    const auto kind = make<SkillTemplate>();
    kind->id = id, kind->maxPoint = 10;
    const auto skill = make<Skill>();
    skill->template_ = kind, skill->point = 1;
    me->nClass = make<NClass>();
    me->nClass->skillTemplates = {kind};
    me->skills = {};
    me->skills.addElement(skill);
    me->skillPoints = 5;
    GameScr::showCharTab(skillsTab);
    GameScr::selectCharCell(0);
    press(mResources::addPoint);
    press(mResources::addPoint);
    const auto sent = requestsOf(link, Cmd::SkillPoints).size();
    EXPECT_EQ(sent, id == 66 || id == 73 ? 1u : 0u) << id;
    awaited::end(awaited::Points);
  }
}

TEST_F(Bag, ScrollBarIsShownOnlyIfNotAllSkillsFit) {
  for (const int count : {4, 9}) {
    me->nClass = make<NClass>();
    me->nClass->skillTemplates = Array<Ref<SkillTemplate>>(count, make<SkillTemplate>());
    GameScr::showCharTab(1);
    rig.tick(2);
    const int x = GameScr::getPopupX() + 9, y = GameScr::getPopupY() + 45 + 28;
    int gold = 0;
    for (int row = -8; row < 8; row++) gold += rig.machine.pixel(x * 2, y * 2 + row) == 0xFFD321;
    EXPECT_EQ(gold > 0, count == 9) << count;
  }
}

// The player can look at the items that another player wears, but can't take them off.
TEST_F(Bag, EquipmentOfOthersCanOnlyBeViewed) {
  auto other = make<Char>();
  other->charId = 8;
  other->body = Array<Ref<Item>>(16);
  other->body[1] = makeItem(me->bag[8]->template_, 1);
  other->body[1]->uiKind = Item::BODY;
  GameScr::closeAllPanels();
  GameScr::setViewedChar(other);
  GameScr::openViewedCharPanel();
  while (GameScr::getPanelTab() != 4) rig.key(port::Right);
  rig.tap(GameScr::getPopupX() + 3 + 5 * 28 + 14, GameScr::getPopupY() + 32 + 14);
  EXPECT_TRUE(GameScr::getIsItemInfoOpen());
  EXPECT_FALSE(GameScr::instance()->left);
  EXPECT_FALSE(GameScr::instance()->center);
  EXPECT_EQ(link.next(Cmd::ViewedItem).reader().readInt(), 8)
      << "the request must be about the other player's item, not the own one in that slot";

  me->body = Array<Ref<Item>>(16);
  me->body[1] = makeItem(me->bag[8]->template_, 1);
  me->body[1]->sellPrice = 5;
  GameScr::openOwnCharPanelAt(CharTab::Equipment);
  tell(link, Cmd::ViewedItem, [](myWriter& w) { w.writeByte(1), w.writeLong(0), w.writeInt(900), w.writeByte(3); });
  EXPECT_EQ(me->body[1]->sellPrice, 5)
      << "details of another player's item must not change the own item in the same slot";
}
}  // namespace
