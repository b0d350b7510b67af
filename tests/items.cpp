// Items: their texts and values, and how messages of the server move them.
#include <gtest/gtest.h>

#include <set>

#include "game/character/gem_row.h"
#include "game/character/item_moves.h"
#include "panel/items/item_info.h"
#include "panel/items/item_lines.h"
#include "stage.h"
#include "world/items/ItemOption.h"

namespace {
// Builds items by hand, lets the message handlers of GameScr move, sort or wear them, and compares
// the slots of the player's character afterwards. It also covers what is computed from an item
// alone, such as its worth, texts, stars and gems. A test makes a template with kind, an item from
// it and options for it. Since the character's lists are filled directly, a test must give them
// their sizes first.
class Items : public testing::Test {
 protected:
  Stage stage;
  const Ref<Char> me = stage.own();

  // The counter is static and runs on through all tests, so ids are never reused and stay clear of
  // the fixed ids 7 and 652 to 655 used below. The type also sets the picture part, 40 + type, so
  // a worn sword of type 1 gives part 41.
  static Ref<ItemTemplate> kind(int type, bool stacks = false, int level = 1) {
    static int id = 1000;
    auto t = make<ItemTemplate>(id++, type, 2, "Đồ", "", level, 1, 40 + type, stacks);
    ItemTemplates::addTemplate(t);
    return t;
  }
  static Ref<Item> item(const Ref<ItemTemplate>& t, int quantity = 1) {
    auto i = make<Item>();
    i->template_ = t;
    i->quantity = quantity;
    return i;
  }
  // The option gets a template of its own that isn't registered anywhere. The # in its name marks
  // the place where the value is shown.
  static Ref<ItemOption> option(int id, int value, int kind = 0) {
    auto o = make<ItemOption>();
    o->template_ = make<ItemOptionTemplate>();
    o->template_->id = id;
    o->template_->kind = kind;
    o->template_->name = "Tấn công +#";
    o->value = value;
    return o;
  }
  // All items of the character with their counts. An item that is in two places is listed twice.
  std::multiset<std::pair<int, int>> allItems() const {
    std::multiset<std::pair<int, int>> all;
    for (auto* list : {&me->bag, &me->box, &me->body, &me->mountSlots})
      for (auto& i : *list)
        if (i) all.emplace(i->template_->templateId, i->quantity);
    return all;
  }
};

// The server may name any slots, even ones that don't exist. No item may get lost or be doubled.
TEST_F(Items, NoMoveLosesOrDuplicatesItems) {
  me->bag = Array<Ref<Item>>(6);
  me->box = Array<Ref<Item>>(6);
  me->body = Array<Ref<Item>>(16);
  me->bag[0] = item(kind(1));
  me->bag[2] = item(kind(2));
  me->bag[3] = item(kind(33));
  me->box[1] = item(kind(16), 5);
  me->body[1] = item(kind(1));
  me->body[6] = item(kind(6));
  me->mountSlots[4] = item(kind(33));
  // The slots were filled directly, so the index that an item keeps of its own slot has to be set
  // by hand. The end of the loop checks that the moves keep it right.
  for (int i = 0; i < me->bag.size(); i++)
    if (me->bag[i]) me->bag[i]->index = i;
  const auto before = allItems();
  // These values stand before the slots in the messages for taking off worn items and mounts. With
  // a different length here, the handlers would read the slots from the wrong bytes.
  const auto writeStats = [](myWriter& w) {
    w.writeByte(4);
    w.writeInt(100);
    w.writeInt(100);
    w.writeShort(1);
    w.writeShort(1);
  };
  // Bag and box have six slots, so 6 is the first place beyond them; 15 is the last slot of the
  // body, and 255, the largest byte, lies outside every list.
  const std::array<int, 9> places{0, 1, 2, 3, 4, 5, 6, 15, 255};
  for (int from : places)
    for (int to : places) {
      // Skip these two slots: their items would be merged into one stack.
      if (me->box.size() > to && me->box[to] && me->bag.size() > from && me->bag[from]) continue;
      auto writeSlots = [&](myWriter& w) {
        w.writeByte(from);
        w.writeByte(to);
      };
      auto worn = Stage::message([&](myWriter& w) {
        writeStats(w);
        writeSlots(w);
        w.writeShort(2);
      });
      auto mount = Stage::message([&](myWriter& w) {
        writeStats(w);
        writeSlots(w);
      });
      // The short message breaks off after one byte, long before the slots that itemBodyToBag
      // needs. It must leave the items where they are.
      auto toBox = Stage::message(writeSlots), shortMessage = Stage::message([&](myWriter&w) { w.writeByte(from); });
      GameScr::itemBodyToBag(worn);
      GameScr::itemMonToBag(mount);
      GameScr::itemBagToBox(toBox);
      GameScr::itemBodyToBag(shortMessage);
      guard("use", [&] { GameScr::equipFromBag(from); });
      // The items aren't put back between the rounds, so later pairs of slots meet whatever
      // arrangement the earlier moves have left. The check stops at the first pair that loses or
      // doubles something.
      ASSERT_EQ(allItems(), before) << "from " << from << " to " << to;
      for (int i = 0; i < me->bag.size(); i++)
        if (me->bag[i]) {
          ASSERT_EQ(me->bag[i]->index, i);
        }
    }
}

TEST_F(Items, PriceIsRequestedForAMountThatWasTakenOff) {
  me->bag = Array<Ref<Item>>(3);
  const auto horse = me->mountSlots[4] = item(kind(33));
  // The horse's details count as loaded while it is worn. Once it lies in the bag its price isn't
  // known, so the move must make the details requestable again, or askForDetails would have no
  // reason to note a request time.
  horse->uiKind = Item::MOUNT, horse->expires = -1, horse->detailsLoaded = true;
  auto off = Stage::message([](myWriter& w) {
    // The block has 13 bytes: one for speed, four each for the maximum of health and mana, and two
    // each for their regeneration. The slots, from mount place 4 to bag place 2, follow it.
    for (int i = 0; i < 13; i++) w.writeByte(1);  // speed, health, mana and their regeneration
    for (int place : {4, 2}) w.writeByte(place);
  });
  GameScr::itemMonToBag(off);
  ASSERT_EQ(me->bag[2], horse);
  EXPECT_EQ(priceText(*horse), "");
  GameScr::askForDetails(*horse);
  EXPECT_GT(horse->detailsRequestTime, 0);
}

TEST_F(Items, NewSwordSwapsSlotsWithTheOldOne) {
  me->bag = Array<Ref<Item>>(3);
  me->body = Array<Ref<Item>>(16);
  const auto old = item(kind(1)), better = item(kind(1));
  me->body[1] = old;
  me->bag[2] = better;
  // The sword's type, 1, decides the body slot it goes to. The old sword takes over bag slot 2, so
  // its index and uiKind must change along with its place, and wearing the new one locks it.
  GameScr::equipFromBag(2);
  EXPECT_EQ(me->body[1], better);
  EXPECT_EQ(me->bag[2], old);
  EXPECT_EQ(old->uiKind, Item::BAG);
  EXPECT_EQ(old->index, 2);
  EXPECT_TRUE(better->isLock);
  EXPECT_EQ(me->weaponPart, 41);
}

TEST_F(Items, SortingLosesNoItemAndKeepsLockedStacksApart) {
  const auto potion = kind(16, true), cake = kind(18, true), sword = kind(1);
  auto locked = item(potion, 7);
  locked->isLock = true;
  auto expiring = item(potion, 9);
  expiring->hasExpiry = true;
  // The free potions 3 and 2 become one stack of 5 at the place of the first. The locked 7 and the
  // expiring 9 stay apart, because merging would change what the player may do with them. The
  // cakes, 1 and 4, stay apart because the message names their kind. Empty slots move to the end.
  me->bag = {nullptr,         item(potion, 3), item(sword),   locked,       nullptr,
             item(potion, 2), expiring,        item(cake, 1), item(cake, 4)};
  auto message = Stage::message([&](myWriter& w) { w.writeShort(cake->templateId); });  // cakes aren't merged
  GameScr::bagSort(message);
  std::string sorted;
  for (auto& i : me->bag)
    sorted += i ? text(i->template_ == potion ? "potion"
                       : i->template_ == cake ? "cake"
                                              : "sword",
                       i->quantity, " ")
                : "- ";
  EXPECT_EQ(sorted, "potion5 sword1 potion7 potion9 cake1 cake4 - - - ");
  // The item in slot 5 is the stack of 4 cakes, which came from slot 8; its index must have
  // followed.
  EXPECT_EQ(me->bag[5]->index, 5);
}

TEST_F(Items, SetBonusDependsOnTheWornPieces) {
  me->body = Array<Ref<Item>>(16);
  auto worn = [&](int slot) {
    auto i = item(kind(slot));
    i->options = make<MyVector<ItemOption>>();
    // The three options of kind 2 belong to the set: option n needs n + 2 worn pieces, so one
    // piece activates none, two the first, three the first two.
    for (int n = 0; n < 3; n++) i->options->addElement(option(n, 1, 2));
    i->options->addElement(option(9, 1, 4));  // active from upgrade 8 on
    me->body[slot] = i;
    return i;
  };
  auto activeOptions = [](const Ref<Item>& i) {
    std::string marks;
    for (auto& o : *i->options) marks += char('0' + o->active);
    return marks;
  };
  auto first = worn(0);
  me->updateItemOptionMarks();
  EXPECT_EQ(activeOptions(first), "0000");
  auto second = worn(6);
  second->upgrade = 8;
  me->updateItemOptionMarks();
  // Two pieces switch on the first option of both items. The last 1 belongs to the second item
  // alone, whose upgrade has reached 8.
  EXPECT_EQ(activeOptions(first) + activeOptions(second), "10001001");
  worn(5);
  me->updateItemOptionMarks();
  EXPECT_EQ(activeOptions(first), "1100");

  me->bag = Array<Ref<Item>>(1);
  auto takenOff = Stage::message([](myWriter& w) {
    w.writeByte(4);
    for (int maximum : {100, 100}) w.writeInt(maximum);
    for (int regeneration : {1, 1}) w.writeShort(regeneration);
    for (int place : {6, 0}) w.writeByte(place);
    w.writeShort(2);
  });
  // The handler moves the piece from body slot 6 to bag slot 0 and must refresh the marks itself;
  // the test doesn't call updateItemOptionMarks this time.
  GameScr::itemBodyToBag(takenOff);
  EXPECT_EQ(activeOptions(first), "1000") << "with one piece less, an option of the set must be switched off";
}

TEST_F(Items, DurationsAndValuesAreShownAsText) {
  auto i = item(kind(2, false, 10));
  // Zero means that the item never expires, and less than a full minute gives an empty text.
  const std::pair<std::int64_t, const char*> durations[] = {
      {0, "vĩnh viễn"}, {59'999, ""}, {60'000, "1 phút"}, {7 * 86'400'000ll, "1 tuần"}, {30 * 86'400'000ll, "1 tháng"}};
  for (auto& [ms, shown] : durations) {
    i->expires = ms;
    EXPECT_EQ(i->getExpiryDurationText(), shown);
  }
  // Trailing zeros are dropped, as in 150, but zeros right after the point are kept: 5 must give
  // 0.05 and not 0.5.
  const std::pair<int, const char*> hundredths[] = {
      {200, "2"}, {150, "1.5"}, {125, "1.25"}, {5, "0.05"}, {1005, "10.05"}};
  for (auto& [value, shown] : hundredths) EXPECT_EQ(ItemOption::formatHundredths(value), shown);
  EXPECT_EQ(option(21, 100)->getRangeText(), "Tấn công +100 (51-100)");
  EXPECT_EQ(i->getUpgradeText(), "Chưa nâng cấp");
}

TEST_F(Items, WorthGrowsWithOptionsWithoutOverflow) {
  auto i = item(kind(2, false, 10));
  i->options = make<MyVector<ItemOption>>();
  EXPECT_EQ(i->getPower(), 200);
  i->options->addElement(option(85, 2));
  i->options->addElement(option(85, 5));  // of several options 85, only the last one counts
  // The last option 85 has value 5 and adds (40 * 5 + 600) * 5 = 4000, so the worth is 4200. If
  // the first one counted too, it would add another 680 * 2 = 1360.
  EXPECT_EQ(i->getPower(), 200 + (40 * 5 + 600) * 5);
  i->options->addElement(option(87, 3000));
  EXPECT_EQ(i->getPowerText(), "~11,000");
  i->options->addElement(option(157, 2'000'000'000));
  // The result is a round ceiling, without the 4200 and more from the earlier options. The huge
  // value must be limited to it rather than wrap round into a small or negative number.
  EXPECT_EQ(i->getPower(), 9'000'000'000'000'000);
  i->expires = 1;
  EXPECT_EQ(i->getPower(), 0);
}

TEST_F(Items, APreviewOfAnUpgradeLeavesTheItemAlone) {
  auto i = item(kind(2));
  i->upgrade = 3;
  i->options = make<MyVector<ItemOption>>();
  i->options->addElement(option(21, 100));
  const auto better = i->upgradePreview(5);
  EXPECT_EQ(better->options->elementAt(0)->value, 400);
  EXPECT_EQ(better->upgrade, 5);
  // The preview needs its own copies of the options. If it shared them with the item, the 400
  // would show up here as well.
  EXPECT_EQ(i->options->elementAt(0)->value, 100);
  EXPECT_FALSE(i->isLock);
}

// A dropped item falls to its place on the ground. When it is picked up, it flies to the player who takes it and
// disappears.
TEST_F(Items, DroppedItemFallsAndFliesToThePlayerWhoPicksItUp) {
  // The dropped item refers to its template by id 7, so the template must be registered before the
  // item is made.
  ItemTemplates::addTemplate(make<ItemTemplate>(7, 1, 2, "Kiếm", "", 1, 1, 1, false));
  auto dropped = make<ItemMap>(1, 7, 100, 180, 141, Stage::ground);
  GameScr::getItemMaps().addElement(dropped);
  me->itemFocus = dropped;
  stage.tick(12);
  EXPECT_EQ(dropped->x, 141);
  EXPECT_EQ(dropped->y, Stage::ground);
  dropped->flyTo(103, 180);
  stage.tick(7);
  EXPECT_TRUE(GameScr::getItemMaps().isEmpty());
  // The focus must go together with the item, otherwise the character would keep aiming at
  // something that is no longer on the map.
  EXPECT_FALSE(me->itemFocus);
}

TEST_F(Items, StarsTellTheLevelOfEquipment) {
  // Levels 4 and 16 give level / 2 + 1 equal numbers, so 3 and 9. Levels 3 and 9 give (level + 1)
  // / 2 equal ones, so 2 and 5, and then a different last one.
  const std::pair<int, std::vector<int>> cases[] = {{0, {633}},
                                                    {1, {625}},
                                                    {3, {625, 625, 635}},
                                                    {4, {626, 626, 626}},
                                                    {9, {628, 628, 628, 628, 628, 638}},
                                                    {16, std::vector<int>(9, 632)}};
  for (auto& [level, stars] : cases) EXPECT_EQ(upgradeStars(level, false), stars) << level;
}

// The option of a socket names its gem. Up to two options after it belong to the gem; the next socket ends them.
TEST_F(Items, GemsAreReadFromTheEquipmentTheySitIn) {
  for (int id = 652; id <= 655; id++)
    ItemTemplates::addTemplate(make<ItemTemplate>(id, 34, 2, "Ngọc", "", 1, 1, -1, false));
  auto blade = item(kind(1));
  blade->options = make<MyVector<ItemOption>>();
  // Options 109 and 112 are the sockets, and their values 3 and 7 become the upgrades of gems 0
  // and 3. Option 27 comes before any socket and belongs to the blade. Gem 0 gets just option 28,
  // because the next socket follows; gem 3 gets 29 and 30, while 31 would be a third and is left
  // out.
  for (auto [id, value] : {std::pair{27, 5}, {109, 3}, {28, 10}, {112, 7}, {29, 1}, {30, 2}, {31, 3}})
    blade->options->addElement(option(id, value));
  const auto gems = gemsIn(*blade);
  // Sockets 110 and 111 don't occur, so the places between the two gems must stay empty rather
  // than close up. The later lines read gems 0 and 3, so the test has to stop here if one is
  // missing.
  ASSERT_TRUE(gems[0] && !gems[1] && !gems[2] && gems[3]);
  EXPECT_EQ(gems[0]->template_->templateId, 652);
  EXPECT_EQ(gems[0]->upgrade, 3);
  EXPECT_EQ(gems[0]->options->size(), 1);
  EXPECT_EQ(gems[3]->upgrade, 7);
  EXPECT_EQ(gems[3]->options->size(), 2);
}
}  // namespace
