// Automatic upgrading and refining, with a server that refuses, doesn't answer or answers late.
#include "auto/Handle.h"
#include "auto/auto_attack.h"
#include "auto/craft/AutoEquipmentUpgrade.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/craft/item_refining.h"
#include "auto/modes/AutoTimBoss.h"
#include "buttons.h"
#include "game/character/item_moves.h"
#include "game/goods/trade.h"
#include "game/shop/open_shop.h"
#include "game/workshop/order.h"
#include "game/workshop/workshop_panels.h"
#include "make_items.h"
#include "maps.h"
#include "panel/Panel.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "social/ChatTextField.h"
#include "social/chat_line.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/characters/Npc.h"
#include "world/game_tables.h"
#include "world/items/ItemOption.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
// Runs automatic upgrading and refining against a scripted server and checks when requests go out,
// what happens to the items, and when the work stops or gives way to the player. SetUp() puts the
// character next to a smith with small, even costs; put() fills the bag, the preferences or
// upgradeFromBag() start the work, and pass() or skip() move the time on. asked() takes the
// requests sent since the last look, so an empty result means that nothing new was sent. answer()
// plays the server's reply.
struct WorkshopAutomatics : Maps {
  static constexpr int upgrade = firstByte(Cmd::Upgrade), refineStones = firstByte(Cmd::RefineForYen),
                       gems = firstByte(Cmd::Gems), smith = 6;
  static constexpr int sword = 100, insurance = 242, gem = 652;
  Peer::Link& link = rig.play();
  Ref<Char> own = Char::ownChar();

  void SetUp() override {
    enter({.id = 22}, link);
    own->isMainBody = true;
    own->yen = own->coins = 1000;
    own->bag = Array<Ref<Item>>(12);
    own->body = Array<Ref<Item>>(16);
    GameScr::stoneValues = {1, 4, 16, 64, 256, 1024, 4096, 1 << 14, 1 << 16, 1 << 18, 1 << 20, 1 << 22};
    // Four points per level equal the value of stone 1, so a level takes exactly one such stone
    // and the stack counts below are easy to follow.
    GameScr::weaponUpgradePoints = GameScr::armorUpgradePoints = GameScr::jewelryUpgradePoints = Array<int>(17, 4);
    GameScr::weaponUpgradeCosts = GameScr::stoneRefineCosts = Array<int>(17, 10);
    GameScr::upgradeChances = Array<int>(17, 94);
    Npc::npcTemplates = Array<Ref<NpcTemplate>>(smith + 1, make<NpcTemplate>());
    Npc::npcTemplates[smith]->npcTemplateId = smith;
    // The smith stands where the character stands, so no walk delays the requests.
    GameScr::getNpcs().addElement(make<Npc>(0, 1, own->x, own->y, smith));
  }
  Ref<Item> put(int id, int type, int quantity = 1, int level = 30) {
    // Takes the first empty slot; the bag must still have one. The template is made for this one
    // item, so the template table needn't be filled.
    const int slot = int(std::ranges::find(own->bag, nullptr) - own->bag.begin());
    const auto kind = make<ItemTemplate>(id, type, 2, text("item ", id), "", level, 0, -1, quantity > 1);
    return own->bag[slot] = makeItem(kind, slot, quantity);
  }
  static constexpr int refine = firstByte(Cmd::Enhance), lowCrystal = 455;
  Ref<Item> putRefined() {  // an item that is refined to the first level, and money for the next levels
    // The value of option 85 is the level of refining, 1 at first.
    constexpr int level = 85;
    const auto blade = put(sword, 1);
    auto option = make<ItemOption>();
    option->template_ = make<ItemOptionTemplate>();
    option->template_->id = level;
    option->value = 1;
    blade->options = make<MyVector<ItemOption>>();
    blade->options->addElement(option);
    blade->detailsLoaded = true;
    own->coins = 1000000;
    return blade;
  }
  std::vector<Peer::Request> asked(FirstByte command) { return requestsOf(link, command); }
  void answer(int command, std::initializer_list<int> bytes) {
    // The first byte goes before the money, the rest after it: {1, 2} becomes 1, the amounts 0,
    // 1000 and 1000, then 2. So each answer also sets the player's money back to 1000.
    tell(link, command, [&](myWriter& w) {
      w.writeByte(*bytes.begin());
      for (int money : {0, 1000, 1000}) w.writeInt(money);
      for (auto it = bytes.begin() + 1; it != bytes.end(); ++it) w.writeByte(*it);
    });
    pass(0.6);
  }
  static Preferences& preferences() { return ClientSettings::getPreferences(); }
  void upgradeFromBag(int target) {
    preferences().AutoUpgradeEnabled = true;
    preferences().UpgradeTarget = target;
    preferences().UpgradeFarmMode = 1;
    preferences().UpgradeBagIds.addElement(sword);
    Handle::StartTanSat(-1, -1);
  }
};

TEST_F(WorkshopAutomatics, ASilentServerIsAskedOnceAndNothingIsLost) {
  const auto blade = put(sword, 1), stones = put(1, 26, 5);
  upgradeFromBag(3);
  pass(3);
  EXPECT_EQ(asked(upgrade).size(), 1);
  EXPECT_TRUE(AutoEquipmentUpgrade::IsPanelStaged());
  GameScr::showPanelSide(0);
  EXPECT_FALSE(offered(mResources::start)) << "the player must not be able to start the work of automatic play";
  // Longer than the work waits for a reply: it gives up, returns the items and says why it
  // stopped, without asking again.
  pass(100);
  EXPECT_TRUE(asked(upgrade).empty());
  EXPECT_TRUE(AutoEquipmentUpgrade::StatusText().starts_with("Dừng: "));
  EXPECT_EQ(own->bag[blade->index], blade);
  EXPECT_EQ(own->bag[stones->index], stones);
  EXPECT_EQ(stones->quantity, 5);
  GameScr::openShop(10);
  putIn(blade), putIn(stones);
  pressWorkKey();
  // One stone would do and five are in, hence this question; the second one follows because the
  // sword is unlocked. A request after both shows that the lost one no longer blocks the player.
  EXPECT_EQ(shownText(), mResources::askTooManyStones);
  press(mResources::yes);
  EXPECT_EQ(shownText(), mResources::askUpgradeLocks);
  press(mResources::yes);
  EXPECT_EQ(asked(upgrade).size(), 1);
}

TEST_F(WorkshopAutomatics, UpgradingWaitsWhileThePlayerWrites) {
  put(sword, 1), put(1, 26, 5);
  GameScr::openChat();
  rig.type("chờ ");
  upgradeFromBag(3);
  pass(3);
  rig.type("tôi");
  // The words were typed partly before and partly after the work was started, so automatic play
  // must leave the text field alone.
  EXPECT_EQ(ChatTextField::instance()->field->text, "chờ tôi");
  EXPECT_TRUE(asked(upgrade).empty());
  rig.key(port::Enter);
  pass(3);
  EXPECT_EQ(asked(upgrade).size(), 1);
}

TEST_F(WorkshopAutomatics, LoginFormDoesNotBlockUpgradingInTheGame) {
  put(sword, 1), put(1, 26, 5);
  // The field has the focus but isn't part of a chat in the game, so it must not hold up the work
  // as the chat does.
  const auto password = make<TField>();
  password->setFocus(true);
  upgradeFromBag(3);
  rig.key(port::Down);
  pass(3);
  EXPECT_EQ(asked(upgrade).size(), 1);
}

TEST_F(WorkshopAutomatics, AStackLosesOnlyWhatWasTakenAndTheLevelIsKept) {
  const auto blade = put(sword, 1), stones = put(1, 26, 5);
  // The sort is requested before the upgrade, and its reply comes three seconds later, when
  // automatic play is already running.
  Service::GetCurrent()->bagSort();
  upgradeFromBag(2);
  pass(3);
  tell(link, Cmd::SortBag);  // the bag is sorted only now
  for (int level = 1; level <= 2; level++) {
    pass(3);
    ASSERT_EQ(asked(upgrade).size(), 1);
    answer(upgrade, {1, level});
    EXPECT_EQ(blade->upgrade, level);
  }
  pass(10);
  EXPECT_TRUE(asked(upgrade).empty());
  EXPECT_EQ(own->bag[stones->index], stones);
  // Two levels used two of the five stones.
  EXPECT_EQ(stones->quantity, 3);
  EXPECT_EQ(own->bag[blade->index], blade);
  EXPECT_FALSE(GameScr::getIsUpgradePanel());
}

TEST_F(WorkshopAutomatics, WeaponIsPutOnAgainIfTheServerMissesTheRequest) {
  const auto blade = put(sword, 1);
  put(1, 26);
  GameScr::equipFromBag(blade->index);
  preferences().AutoUpgradeEnabled = true;
  preferences().UpgradeTarget = 1;
  Handle::StartTanSat(-1, -1);
  pass(3);
  // Takes the sword from the body into slot 0, in place of the server.
  own->bag[0] = std::exchange(own->body[ItemType::weapon], nullptr);
  blade->index = 0;
  pass(3);
  ASSERT_EQ(asked(upgrade).size(), 1);
  answer(upgrade, {1, 1});
  pass(3);
  EXPECT_EQ(asked(Cmd::UseItem).size(), 1);
  pass(20);
  EXPECT_EQ(asked(Cmd::UseItem).size(), 1) << "the sword must be put on again, because the first request may be lost";
  skip(100);
  pass(3);
  asked(Cmd::UseItem);
  skip(600);
  pass(3);
  EXPECT_EQ(asked(Cmd::UseItem).size(), 1) << "after ten minutes the sword must be put on once more";
  // Now the sword really is on the body, which ends the work.
  GameScr::equipFromBag(blade->index);
  pass(20);
  EXPECT_FALSE(AutoEquipmentUpgrade::IsActive());
}

TEST_F(WorkshopAutomatics, LargeStoneIsUsedForALowLevelOnlyIfAllowed) {
  // Stone 7 is worth 16384 and the level needs 4 points.
  put(sword, 1), put(7, 26);
  upgradeFromBag(1);
  pass(3);
  EXPECT_TRUE(asked(upgrade).empty());
  EXPECT_EQ(AutoEquipmentUpgrade::StatusText(), "Đá quá lớn cho món tới lượt, sẽ lãng phí");
  preferences().UpgradeWaste = true;
  pass(3);
  EXPECT_EQ(asked(upgrade).size(), 1);
}

TEST_F(WorkshopAutomatics, TooSmallStonesAreReported) {
  GameScr::weaponUpgradePoints = Array<int>(17, 40);
  put(sword, 1), put(0, 26, 1);
  upgradeFromBag(1);
  pass(3);
  EXPECT_EQ(AutoEquipmentUpgrade::StatusText(), "Chờ bật auto và đủ đá");
  // Together the stones now give 1000 points where 40 are needed, so their number isn't the
  // trouble but their size.
  put(0, 26, 999);
  EXPECT_TRUE(AutoEquipmentUpgrade::StatusText().starts_with("Đá quá nhỏ: 4 viên"));
  pass(3);
  EXPECT_TRUE(asked(upgrade).empty());
}

TEST_F(WorkshopAutomatics, UnansweredRefiningFreesTheCharacter) {
  for (int i = 0; i < 4; i++) put(0, 26);
  preferences().AutoLuyenDaCap = true;
  Handle::StartTanSat(-1, -1);
  pass(5);
  EXPECT_EQ(asked(refineStones).size(), 1);
  EXPECT_TRUE(AutoStoneRefine::IsBusy());
  pass(100);
  EXPECT_TRUE(asked(refineStones).empty());
  // After the wait the stones are back in the bag unchanged, and the character is free.
  EXPECT_FALSE(AutoStoneRefine::IsBusy());
  EXPECT_EQ(own->bag[3]->template_->templateId, 0);

  // Lifts the pause that follows the failure, so that refining can begin again at once.
  AutoStoneRefine::ClearPause();
  pass(5);
  EXPECT_EQ(asked(refineStones).size(), 1);
  // Stopping automatic play must also free the character while a request is open.
  Handle::EndAuto();
  pass(20);
  EXPECT_FALSE(AutoStoneRefine::IsBusy());
}

// A character that leaves a cave, a territory or a war can't come back by itself.
TEST_F(WorkshopAutomatics, UpgradesDoNotLeaveACaveATerritoryOrAWar) {
  for (int i = 0; i < 4; i++) put(0, 26);
  preferences().AutoLuyenDaCap = true;
  // Map 3 is the opposite case: it shows that the same stones and settings do make the character
  // busy elsewhere.
  for (auto [map, leaves] : {std::pair{92, false}, {85, false}, {120, false}, {3, true}}) {
    enter({.id = map}, link);
    AutoStoneRefine::ClearPause();
    Handle::StartTanSat(-1, -1);
    pass(3);
    EXPECT_EQ(AutoStoneRefine::IsBusy(), leaves) << map;
    Handle::EndAuto();
  }
}

TEST_F(WorkshopAutomatics, TheAnswerToThePlayersOwnOrderComesFirst) {
  const auto other = put(gem, 34);
  put(sword, 1), put(1, 26, 5);
  for (const bool refinesStones : {false, true}) {
    if (refinesStones)
      for (int i = 0; i < 4; i++) put(0, 26);
    preferences().AutoLuyenDaCap = refinesStones;
    // Stands for an order of the player whose reply is still open. Until endOrder() takes it away,
    // the automatic work must hold back, or a reply could be taken for the wrong order.
    GameScr::placeOrder({.item = other, .materials = {}, .gem = nullptr});
    refinesStones ? Handle::StartTanSat(-1, -1) : upgradeFromBag(3);
    // Turns upgrading off in the second round, where upgradeFromBag() of the first round has left
    // it on.
    preferences().AutoUpgradeEnabled = !refinesStones;
    pass(5);
    EXPECT_TRUE(asked(refinesStones ? refineStones : upgrade).empty()) << refinesStones;
    EXPECT_EQ(GameScr::endOrder()->item, other);
    pass(5);
    EXPECT_EQ(asked(refinesStones ? refineStones : upgrade).size(), 1) << refinesStones;
    answer(upgrade, {1, 3});
    pass(3);
  }
}

TEST_F(WorkshopAutomatics, ThePlayersOwnOrderWaitsForTheAnswerToAnother) {
  put(sword, 1), put(1, 26, 5);
  upgradeFromBag(3);
  pass(3);
  ASSERT_EQ(asked(upgrade).size(), 1);
  GameScr::openShop(12);
  for (int i = 0; i < 2; i++) putIn(put(0, 26));
  pressWorkKey();
  // The automatic upgrade is still open, so the key must not lead to a question. After the answer
  // the same two stones can be refined.
  EXPECT_FALSE(offered(mResources::yes));
  answer(upgrade, {1, 1});
  pressWorkKey();
  press(mResources::yes);
  EXPECT_EQ(asked(refineStones).size(), 1);
}

TEST_F(WorkshopAutomatics, UpgradingGoesOnWhenThereIsMoneyAgain) {
  put(sword, 1), put(1, 26, 5);
  for (int i = 0; i < 4; i++) put(0, 26);
  own->yen = own->coins = 0;
  preferences().AutoLuyenDaCap = true;
  upgradeFromBag(3);
  pass(3);
  EXPECT_TRUE(AutoEquipmentUpgrade::StatusText().starts_with("Dừng: thiếu yên"));
  // Nothing restarts the work by hand; the money alone must be enough.
  own->yen = own->coins = 1000;
  pass(3);
  EXPECT_EQ(asked(upgrade).size(), 1);
  // Level 3 is the target, so upgrading is finished and refining gets its turn.
  answer(upgrade, {1, 3});
  pass(3);
  EXPECT_EQ(asked(refineStones).size(), 1);
}

TEST_F(WorkshopAutomatics, GemIsRefinedOnceAndThenLeftToThePlayer) {
  const auto best = put(gem, 34), other = put(gem, 34);
  best->upgrade = 3;
  other->upgrade = 1;
  preferences().AutoGemRefine = true;
  preferences().GemRefineLevel = 4;
  GameScr::setIsTuDanh(true);
  const auto refineByHand = [&] {
    GameScr::openShop(46);
    putIn(best), putIn(other);
    pressWorkKey();
    GameScr::closeAllPanels();
  };
  pass(1);
  EXPECT_TRUE(asked(gems).empty()) << "the gem must not be fed before its points are known";
  best->detailsLoaded = true;
  pass(1);
  EXPECT_EQ(asked(gems).size(), 1);
  // The automatic request is still open, so the player's own order with the same gems must not go
  // out.
  refineByHand();
  EXPECT_TRUE(asked(gems).empty());
  // Without a reply the setting turns itself off, and the player can refine the gems by hand.
  pass(10);
  EXPECT_FALSE(preferences().AutoGemRefine);
  refineByHand();
  EXPECT_EQ(asked(gems).size(), 1);
}

TEST_F(WorkshopAutomatics, RefiningGoesOnAfterAPanelWasLeftOpen) {
  const auto best = put(gem, 34), other = put(gem, 34);
  best->upgrade = 3;
  other->upgrade = 1;
  best->detailsLoaded = true;
  preferences().AutoGemRefine = true;
  preferences().GemRefineLevel = 4;
  GameScr::setIsTuDanh(true);
  GameScr::openTrade();
  rig.key(port::Down);
  pass(1);
  EXPECT_TRUE(asked(gems).empty());
  GameScr::openShop(46);
  rig.key(port::Down);
  pass(1);
  EXPECT_TRUE(asked(gems).empty());
  // A workshop panel left alone for a minute no longer holds the work back.
  skip(60);
  pass(1);
  EXPECT_EQ(asked(gems).size(), 1);

  GameScr::openTrade();
  for (int i = 0; i < 4; i++) put(0, 26);
  preferences().AutoLuyenDaCap = true;
  Handle::StartTanSat(-1, -1);
  rig.key(port::Down);
  rig.show(1);
  pass(3);
  EXPECT_FALSE(rig.in(0, AutoStoneRefine::IsBusy))
      << "the account must not go away from an open trade while the player looks at another account";
  // Two skips of 300 seconds make the ten minutes since the last key.
  skip(300);
  pass(3);
  EXPECT_FALSE(rig.in(0, AutoStoneRefine::IsBusy)) << "an open trade must keep the account for the first ten minutes";
  skip(300);
  pass(3);
  EXPECT_TRUE(rig.in(0, AutoStoneRefine::IsBusy));
}

TEST_F(WorkshopAutomatics, EquipmentIsRefinedUntilTheStonesOfItsLevelRunOut) {
  const auto blade = putRefined(), crystals = put(lowCrystal, 27, 20);
  GameScr::setAutoRefineSlot(blade->index);
  for (int next = 2; next <= 3; next++) {
    pass(2);
    EXPECT_EQ(asked(refine).size(), 1);
    // Ends the wait and changes the items by hand, in place of a reply. Of 20 crystals 10 remain
    // after two levels, so refining stops at level 3 because they don't fit, not because they ran
    // out.
    awaited::end(awaited::Work);
    blade->options->elementAt(0)->value = next;
    crystals->quantity -= 5;
  }
  pass(2);
  EXPECT_TRUE(asked(refine).empty());
  EXPECT_EQ(GameScr::getAutoRefineSlot(), -1);
}

TEST_F(WorkshopAutomatics, RefiningEndsWhenItsEquipmentIsPutOn) {
  const auto worn = putRefined(), blade = putRefined();
  put(lowCrystal, 27, 20);
  GameScr::equipFromBag(worn->index);
  GameScr::setAutoRefineSlot(blade->index);
  pass(2);
  EXPECT_EQ(asked(refine).size(), 1);
  // The target is remembered by its slot, where the other sword may now lie. That one has the same
  // kind and level, so refining must end rather than go on with it.
  GameScr::equipFromBag(blade->index);
  pass(2);
  EXPECT_TRUE(asked(refine).empty());
  EXPECT_EQ(GameScr::getAutoRefineSlot(), -1);
}

// A reply doesn't name its item, so the second item must wait until the first is done.
TEST_F(WorkshopAutomatics, AGemAndASwordAreRefinedOneAfterTheOther) {
  const auto target = put(gem, 34), food = put(gem, 34), blade = putRefined();
  put(lowCrystal, 27, 20);
  target->upgrade = 2, food->upgrade = 1;
  GameScr::toggleGemRefine(target);
  press(mResources::yes);
  GameScr::setAutoRefineSlot(blade->index);
  pass(1);
  EXPECT_TRUE(asked(refine).empty());
  answer(gems, {1, 3});
  EXPECT_EQ(target->upgrade, 3);
  EXPECT_EQ(blade->upgrade, 0);
  own->coins = 1000000;
  GameScr::setAutoRefineSlot(blade->index);  // refining had stopped, because the reply left too little money
  pass(1);
  EXPECT_EQ(asked(refine).size(), 1);
}

TEST_F(WorkshopAutomatics, UpgradesDoNotLeaveABoss) {
  for (int i = 0; i < 4; i++) put(0, 26);
  preferences().AutoLuyenDaCap = true;
  const auto boss = make<Mob>(MobStart{.currentHp = 100, .maxHp = 100, .x = own->x, .y = own->y, .status = 2});
  boss->isBoss = true;
  GameScr::getMobs().addElement(boss);
  Handle::StartTanSat(-1, -1);
  Handle::StartAuto(make<AutoFoundBoss>(22, TileMap::getZoneId()));
  pass(3);
  EXPECT_TRUE(asked(refineStones).empty());
  // A dead boss no longer keeps the character, so refining begins.
  boss->currentHp = 0;
  pass(3);
  EXPECT_FALSE(asked(refineStones).empty());
}

TEST_F(WorkshopAutomatics, GemIsRefinedWithLesserOnesUntilItGainsALevel) {
  const auto target = put(gem, 34), food = put(gem, 34), rest = put(gem, 34);
  target->upgrade = 2;
  food->upgrade = 1;
  // Level 7 is above the target's level 2, so this gem must not be fed; the gem of level 1 is the
  // food.
  rest->upgrade = 7;
  GameScr::toggleGemRefine(target);
  EXPECT_TRUE(asked(gems).empty()) << "feeding destroys the other gem, so the player must be asked first";
  press(mResources::yes);
  EXPECT_EQ(asked(gems).size(), 1);
  answer(gems, {1, 3});
  pass(5);
  EXPECT_TRUE(asked(gems).empty());
  EXPECT_EQ(target->upgrade, 3);
  EXPECT_FALSE(own->bag[1]);
  EXPECT_EQ(own->bag[2], rest);
  EXPECT_EQ(GameScr::getAutoGemSlot(), -1);
}
}  // namespace
