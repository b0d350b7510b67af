// Automatic play: its modes, chat commands, loot and settings, also when replies are missing or unexpected.
#include "app/PelqFloatingButton.h"
#include "auto/ClientAutoFlow.h"
#include "auto/PlayerActive.h"
#include "auto/auto_attack.h"
#include "auto/bag/AutoLoot.h"
#include "auto/bag/auto_items.h"
#include "auto/bag/auto_sell.h"
#include "auto/bag/item_queue.h"
#include "auto/modes/AutoLatHinh.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/GoAuto.h"
#include "auto/modes/Hunt.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/travel.h"
#include "game/settings/settings.h"
#include "game/shop/open_shop.h"
#include "hunter.h"
#include "panel/Panel.h"
#include "panel/items/items.h"
#include "platform/RMS.h"
#include "requests/awaited.h"
#include "tabs/moments.h"
#include "tiles/tiles.h"
#include "ui/InfoMe.h"
#include "world/Effect.h"
#include "world/items/ItemOption.h"
#include "world/kinds.h"
#include "world/typed_values.h"

namespace {
using AutoModes = Hunter;

// The monsters get the ids 0 and 1 in the order in which they are added. The hunt must start with
// the nearer one, change to the other when the first is gone, and stay quiet without errors when
// none is left.
TEST_F(AutoModes, HuntGoesOnWhenItsMonsterVanishes) {
  const auto first = addMob(300);
  addMob(700);
  Handle::StartTanSat(-1, -1);
  pass(1);
  EXPECT_EQ(asked(attack).front(), 0);
  GameScr::getMobs().removeElement(first);
  // asked() also takes the requests out of the record. This call drops late attacks on the first
  // monster, which would otherwise be at the front of the next check.
  asked(attack);
  pass(1);
  EXPECT_EQ(asked(attack).front(), 1);
  GameScr::getMobs().removeAllElements();
  pass(1);
  EXPECT_TRUE(asked(attack).empty());
  EXPECT_EQ(rig.logged("FAIL") + rig.logged("null reference"), 0);
}

// The monster stands 20 pixels to one side while the character faces the other, so the final
// direction can only come from the attack.
TEST_F(AutoModes, CharacterTurnsToTheMonsterItAttacks) {
  const auto own = Char::ownChar();
  Handle::StartTanSat(-1, -1);
  for (int side : {-1, 1}) {
    GameScr::getMobs().removeAllElements();
    addMob(own->x + 20 * side);
    own->dir = -side;
    pass(1);
    EXPECT_FALSE(asked(attack).empty());
    EXPECT_EQ(own->dir, side);
  }
}

// Monster 0 is high up and monster 1 is near the ground; all attacks have to name monster 1.
TEST_F(AutoModes, MonstersThatFlyOutOfReachAreNotAttacked) {
  addMob(300, 24);
  addMob(700, 300);
  Handle::StartTanSat(-1, -1);
  pass(1);
  const auto struck = asked(attack);
  EXPECT_EQ(std::ranges::count(struck, 1), std::ssize(struck));
  // Without this check, a hunt that attacks nothing would pass too, because 0 equals 0 above.
  EXPECT_GT(struck.size(), 0);
}

TEST_F(AutoModes, PotionsAreDrunkInTimeAlsoWithoutAMode) {
  ClientSettings::getPreferences().isAHP = true;
  ClientSettings::getPreferences().aHpValue = 30;
  const int potion = item(16, ItemType::hpPotion, 3)->index;
  own->level = 10;
  // The product would be 3,000,000,000, above the limit of 2,147,483,647.
  own->maxHp = 100'000'000;  // maxHp * 30 doesn't fit into an int
  // Exactly 30 percent, which is not yet below the limit. One point less, further down, must
  // trigger the potion.
  own->hp = 30'000'000;
  pass(6);
  EXPECT_EQ(asked(useItem), std::vector<int>()) << "not below the limit yet";
  own->hp--;
  pass(0.2);
  EXPECT_EQ(asked(useItem), std::vector{potion}) << "only one potion may be used in five seconds";
}

// The bag has no potion and the character is nearly dead. Six seconds without an effect must bring
// no notice, and the same state with an effect must bring exactly one.
TEST_F(AutoModes, UsedUpHpPotionsAreReportedOnlyDuringAnEffect) {
  ClientSettings::getPreferences().isAHP = true;
  own->maxHp = 100;
  own->hp = 5;
  pass(6);
  EXPECT_TRUE(InfoMe::getRows().isEmpty());
  // The effect refers to its template by number, so entry 0 has to exist before the effect is
  // created.
  Effect::templates = Array<Ref<EffectTemplate>>(1, make<EffectTemplate>());
  Effect::templates[0]->type = EffectType::dodge;
  // Starts at the present time of the simulated clock and lasts far longer than the 0.2 seconds
  // that follow.
  own->effects.addElement(make<Effect>(0, int(rig.machine.host.utc / 1000), 60000, 0));
  pass(0.2);
  ASSERT_EQ(InfoMe::getRows().size(), 1);
  EXPECT_EQ(InfoMe::getRows().elementAt(0)->text, "Đã hết bình HP");
}

// A buff must be cast between the attacks without ending the hunt, whether HideSkill is on or off.
TEST_F(AutoModes, HuntGoesOnAfterABuff) {
  auto buff = make<Skill>();
  buff->template_ = make<SkillTemplate>();
  buff->template_->id = 3;
  buff->template_->type = SkillTemplate::ON_ONESELF;
  buff->coolDown = 45000;
  own->skills = MyVector<Skill>({own->selectedSkill, buff});
  own->body = Array<Ref<Item>>(16, make<Item>());
  own->hp = own->maxHp = 100;
  auto& settings = ClientSettings::getPreferences();
  settings.isABuff = true;
  settings.AutoFiveSkills = false;
  own->selectedSkill->template_->id = 6;  // the id of a buff on other servers; here the skill is an attack
  settings.isAutoBurnAndHide = true;
  addMob(300);
  Handle::StartTanSat(-1, -1);
  for (bool isHidden : {false, true}) {
    settings.HideSkill = isHidden;
    // Makes the buff ready again for the second round; otherwise its cooldown of 45 seconds would
    // still be running.
    buff->lastTimeUse = 0;
    pass(3);
    const auto all = asked();
    const auto count = [&](FirstByte command) {
      return std::ranges::count(all, int(command), [](auto& a) { return a.first; });
    };
    // The cooldown is longer than the three seconds of a round, so a second cast would be wrong.
    // Three or more attacks show that the hunt has resumed.
    EXPECT_EQ(count(Cmd::SkillOnSelf), 1) << isHidden;
    EXPECT_GE(count(attack), 3) << isHidden;
  }
}

// While the character travels, the hunt must send no attacks. After the arrival it has to adopt
// the new map instead of going back to the old one.
TEST_F(AutoModes, TravelCommandInterruptsTheHunt) {
  addMob(300);
  Handle::StartTanSat(-1, -1);
  Handle::MoveToMap(3);
  pass(0.5);
  EXPECT_TRUE(asked(attack).empty());
  enter({.id = 3}, link);
  pass(0.5);
  EXPECT_EQ(Handle::GetCurrentAuto()->mapId, 3) << "the hunt must go on where the player has sent the account";
  // Ending the automatic mode has to end a journey that is still going on, too.
  Handle::EndAuto();
  EXPECT_FALSE(TileMap::isTravelling());
}

// The journey has to be given up within 30 seconds, after which the hunt attacks again on its old
// map.
TEST_F(AutoModes, TravelCommandToAnUnreachableMapEnds) {
  addMob(300);
  Handle::StartTanSat(-1, -1);
  Handle::MoveToMap(134);  // a map that can only be reached with an item
  pass(30);
  EXPECT_FALSE(asked(attack).empty());
}

TEST_F(AutoModes, WalkToAPlaceOutsideTheMapEnds) {
  // The target x lies far beyond any map. The walk must end by itself within 0.2 seconds and
  // without a flood of steps.
  Handle::StartAuto(make<GoAuto>(2, -1, 2'000'000'000, 360));
  pass(0.2);
  EXPECT_FALSE(Handle::GetCurrentAuto());
  EXPECT_LT(asked(Cmd::Step).size(), 10);
}

// ---- Journeys and chat commands
TEST_F(AutoModes, WalkEndsIfTheServerKeepsMovingTheCharacterBack) {
  const int x = own->x;
  Handle::StartAuto(make<GoAuto>(2, -1, x + 200, 360));
  // Plays a server that refuses each movement: the character is back at x before each of the 1800
  // ticks.
  for (int i = 0; i < 60 * 30; i++) own->x = x, rig.tick();
  // Drops the steps of the attempts so far; what counts is that hardly any follow in the next 30
  // ticks.
  asked();
  for (int i = 0; i < 30; i++) own->x = x, rig.tick();
  EXPECT_LT(asked(Cmd::Step).size(), 10);
  EXPECT_FALSE(Handle::GetCurrentAuto());
}

TEST_F(AutoModes, TravelScrollPausesTheHuntAlsoOnASlowConnection) {
  Handle::StartTanSat(-1, -1);
  rig.key(port::Down);
  // From here on the hunt expects a change of map. It comes only after six seconds, and the hunt
  // must wait that long and then stay on the new map.
  Handle::WaitForServerMove();
  pass(6);
  enter({.id = 1}, link);
  pass(3);
  EXPECT_FALSE(TileMap::isTravelling()) << "after the scroll the hunt must not travel back to its old map";
}

TEST_F(AutoModes, OnlyExactChatCommandsAreRecognised) {
  const int x = own->x;
  struct Case {
    const char* line;
    bool isCommand;
    int dx = 0;
  };
  // Ordinary chat that merely begins with a command's letter must not count as a command. Case and
  // outer blanks don't matter, and "r" without a number moves by 50.
  for (auto& [line, isCommand, dx] : {Case{"xin chào", false},
                                      {"s", false},
                                      {"s ai biết", false},
                                      {"e oi", false},
                                      {"k biet nha", false},
                                      {"xin vao gt nha", false},
                                      {"Sakura oi", false},
                                      {"c ơi", false},
                                      {"r 20 nha", false},
                                      {"123", false},
                                      {" R20 ", true, 20},
                                      {"r", true, 50},
                                      {"l 20", true, -20},
                                      {"", false},
                                      {"END", true}}) {
    // Each command moves the character from where it stands, so every row starts at the same x.
    own->x = x;
    EXPECT_EQ(Handle::HandleChatCommand(line), isCommand) << line;
    EXPECT_EQ(own->x - x, dx) << line;
  }
  const int speed = TypedValues::runSpeed;
  EXPECT_TRUE(Handle::HandleChatCommand("s12"));
  // Reads the typed speed and puts the old one back in one go. The value is shared by all accounts
  // and would otherwise reach into later tests.
  EXPECT_EQ(std::exchange(TypedValues::runSpeed, speed), 12);
  // The order of the rows matters: "n40000" is accepted as a command but leaves the 100 of the row
  // before it. "n" alone gives 50, and "n0" returns to the server's range.
  for (auto [line, range] : {std::pair{"n100", 100}, {"n40000", 100}, {"n 30", 30}, {"n", 50}, {"n0", 0}}) {
    EXPECT_TRUE(Handle::HandleChatCommand(line)) << line;
    EXPECT_EQ(TypedValues::getRangeX(), range) << line;
  }
}

TEST_F(AutoModes, StepCommandPutsTheCharacterOntoAHill) {
  // The hill is a single ground tile 50 pixels to the right, with its top at a tile border above
  // the character's feet.
  const int below = own->y, top = TileMap::snapToTileY(below - 16);
  TileMap::setTileBitsAt(own->x + 50, top, TileMap::TILE_GROUND);
  Handle::HandleChatCommand("r 50");
  EXPECT_EQ(own->y, top);
  Handle::HandleChatCommand("d 30");  // puts the character inside the hill; "l 5" must not lift it out
  Handle::HandleChatCommand("l 5");
  // Still 30 pixels below the top, as "d 30" left it: the walk to the left has not changed the
  // height.
  EXPECT_EQ(own->y, top + 30);
}

// ---- Loot

std::string optionsOn() {
  // Gives the numbers of the options that are on, in ascending order, such as "4 5", so that a
  // test can compare the whole state as one text.
  std::string on;
  for (int i = 0; i < AutoLoot::OptionCount; i++)
    if (AutoLoot::IsOn(i)) on += text(on.empty() ? "" : " ", i);
  return on;
}

TEST_F(AutoModes, LootOptionsExcludeEachOther) {
  using namespace AutoLoot;
  EXPECT_EQ(optionsOn(), "4 5");
  for (auto [option, on] : {std::pair{int(Stones), "2 5"},
                            {int(Yen), "0 2 5"},
                            {int(Everything), "3 5"},
                            {int(Drop), "3 5 10"},
                            {int(Books), "5 10 12"},
                            {int(Only), "5 10 11"},
                            {int(Nothing), "4 5 10"},
                            {99, "4 5 10"}}) {
    // The rows build on each other. Stones (2) switches 4 off, Yen (0) joins it, and Everything
    // (3) replaces both. Options 5 and 10 stay on through the changes after them, and the unknown
    // number 99 changes nothing.
    ToggleOption(option);
    EXPECT_EQ(optionsOn(), on) << option;
  }
}

TEST_F(AutoModes, LootOptionsDecideWhatIsPickedUp) {
  using namespace AutoLoot;
  for (int option : {Stones, Weapons, RareEquipment, Drop}) ToggleOption(option);
  SetValue(Stones, 5);
  SetValue(Weapons, 20);
  // Commas, semicolons, blanks and line breaks all separate ids, and the repeated 71 is stored
  // once.
  EXPECT_TRUE(SetIdList(RareEquipment, "70, 71;71\n7") && SetIdList(Drop, "71"));
  // A list with an id that is too large or not a number is refused as a whole; the next check
  // shows that the former list stays.
  EXPECT_FALSE(SetIdList(RareEquipment, "70 40000") || SetIdList(RareEquipment, "70 x"));
  EXPECT_EQ(GetIdList(RareEquipment), (std::vector{70, 71, 7}));
  struct Case {
    ItemTemplate item;
    bool isPicked;
  };
  // The rows lie on both sides of each limit: weapons of level 19 and 20 around the 20 set above,
  // stones 3 and 4 around the 5. Item 71 is in both lists, and being in the Drop list decides.
  for (auto& [item, isPicked] : {Case{kind(3, 26), false},
                                 {kind(4, 26), true},
                                 {kind(50, 26, 5), true},
                                 {kind(60, 1, 19), false},
                                 {kind(61, 1, 20), true},
                                 {kind(62, 2, 50), false},
                                 {kind(70, 2), true},
                                 {kind(71, 2), false},
                                 {kind(90, 19), false}})
    EXPECT_EQ(ShouldPick(item), isPicked) << item.templateId;
}

// ---- Settings
TEST_F(AutoModes, SettingsSurviveARestartAndOldRecordsAreTakenOver) {
  // Resets the settings to their defaults before loading, so that whatever is found afterwards
  // must come from the stored records.
  const auto restart = [] {
    ClientSettings::getPreferences() = {};
    ClientSettings::load();
    return ClientSettings::getPreferences();
  };
  auto& p = ClientSettings::getPreferences();
  p.isAHP = p.AutoDungCoLenh = p.isAutoAcceptPartyRequest = true;
  p.aHpValue = 45, p.SoLuongCoLenh = 1, p.autoSkillMode = 11, p.gameSpeedValue = 7;
  p.sellIds = Array<int>(125);
  for (int id = 0; id < 125; id++) p.sellIds[id] = id;
  const auto check = [](const Preferences& after, const char* from) {
    EXPECT_TRUE(after.isAHP && after.AutoDungCoLenh && after.isAutoAcceptPartyRequest) << from;
    // Two settings are checked as one number: 45 * 100 + 11 = 4511. The next line does the same
    // with 1 and 7.
    EXPECT_EQ(after.aHpValue * 100 + after.autoSkillMode, 4511) << from;
    EXPECT_EQ(after.SoLuongCoLenh * 100 + after.gameSpeedValue, 107) << from;
    EXPECT_EQ(std::ranges::count_if(after.sellIds, [](int id) { return id >= 0; }), 125) << from;
  };
  ClientSettings::save();
  check(restart(), "the settings");
  // Without the new record, loading has to fall back on the older ones, which must yield the same
  // settings.
  RMS::deleteRecord("ClientSettingsV1");
  check(restart(), "the records of older versions");

  auto record = RMS::loadRecord("TirnAuto");
  // aHpValue lies within the first 30 bytes and must survive. isAutoAcceptPartyRequest lies behind
  // the cut and has to keep its default.
  RMS::saveRecord("TirnAuto", Bytes(record.begin(), record.begin() + 30));  // cuts the record off in the middle
  const auto after = restart();
  EXPECT_EQ(after.aHpValue, 45);
  EXPECT_FALSE(after.isAutoAcceptPartyRequest);
}

// ---- Items and help
TEST_F(AutoModes, EachItemOfAStackIsUsedAfterTheReplyToTheLastOne) {
  const auto potion = item(30, ItemType::hpPotion, 3);
  own->hp = 10, own->maxHp = 100;
  // Starts a sorting of the bag that stays unanswered until awaited::end() below plays the reply.
  Service::GetCurrent()->bagSort();
  ClientAutoFlow::QueueAutoUse(potion);
  pass(4);
  EXPECT_TRUE(asked(useItem).empty())
      << "while the bag is being sorted, the slot of an item may change, so no item may be used";
  awaited::end(awaited::SortedBag);
  pass(1);
  EXPECT_EQ(asked(useItem).size(), 1);
  // The smaller quantity is what a reply of the server would bring about; it allows the next use.
  potion->quantity--;
  pass(0.5);
  EXPECT_EQ(asked(useItem).size(), 1);
  pass(3.5);  // three seconds without a reply end the use of this stack
  // This reply comes too late: the use of the stack has already ended and must not start again.
  potion->quantity--;
  pass(1);
  EXPECT_TRUE(asked(useItem).empty());
  EXPECT_FALSE(ClientAutoFlow::IsItemUsePending());
}

TEST_F(AutoModes, MarkedItemsAreStillUsedAfterAReconnect) {
  // The mark holds the template id, not the item, so it also fits the object that is created after
  // the reset.
  GameScr::getMarkedToUse().addElement(30);
  ClientManager::currentContext().resetCharacterStates();
  item(30, 26, 1);
  pass(3);
  EXPECT_EQ(asked(useItem).size(), 1);
}

TEST_F(AutoModes, AMarkedPotionWaitsUntilItIsNeededAndIsDrunkAtOnce) {
  for (int type : {ItemType::hpPotion, ItemType::mpPotion}) {
    // Full values at the start of each round, which also undoes the 50 of the preceding one.
    own->hp = own->maxHp = own->mp = own->maxMp = 100;
    const auto potion = item(30 + type, type, 5);
    GameScr::getMarkedToUse().addElement(30 + type);
    // A whole minute at full values must not use up a potion, although it is marked. At half the
    // value it has to be drunk within half a second.
    pass(60);
    EXPECT_TRUE(asked(useItem).empty());
    (type == ItemType::hpPotion ? own->hp : own->mp) = 50;
    pass(0.5);
    EXPECT_EQ(asked(useItem), std::vector{potion->index});
  }
}

TEST_F(AutoModes, RefusedItemRestsAfterTenTries) {
  GameScr::getMarkedToUse().addElement(30);
  const auto stone = item(30, 26, 1);
  pass(3);
  EXPECT_EQ(asked(useItem).size(), 1);
  tell(link, Cmd::Toast, [](myWriter& w) { w.writeUTF("Lúc này chưa cần dùng."); });
  pass(80);
  // Nine more after the first make ten tries. Without the limit, 80 seconds would leave time for
  // more.
  EXPECT_EQ(asked(useItem).size(), 9);
  EXPECT_EQ(InfoMe::getRows().size(), 0) << "the player must not get a message about each refused try";
  skip(600);
  EXPECT_FALSE(asked(useItem).empty()) << "after ten minutes the item must be tried again";
}

TEST_F(AutoModes, PassIsUsedForTheAreaThatTheSettingsName) {
  constexpr int legend = 833, ancient = 490, forbidden = 1337;
  // Added to an empty bag in this order, the passes lie in slots 0, 1 and 2, which the column
  // "used" refers to.
  for (int id : {legend, ancient, forbidden}) item(id, 27, 5);
  auto& p = ClientSettings::getPreferences();
  struct Case {
    int map;
    bool legend, ancient, forbidden;
    int used;  // expected slot of the used item; -1: none is used
    bool isByHand = false;
  };
  // On map 4 the legend pass goes before the ancient one if both are allowed, and nothing is used
  // while the player fights by hand. The last three maps call for no pass, whatever is allowed.
  for (auto& c : {Case{4, true, true, false, 0},
                  {4, true, true, true, -1, true},
                  {4, false, true, false, 1},
                  {5, false, false, true, 2},
                  {135, true, true, false, -1},
                  {167, false, false, true, -1},
                  {120, true, true, true, -1}}) {
    p.AutoDungTruyenThuyetLenh = c.legend, p.AutoDungCoLenh = c.ancient, p.AutoDungCamDiaKhu = c.forbidden;
    TileMap::setMapId(c.map);
    GameScr::setIsTuDanh(!c.isByHand);
    asked(useItem);
    pass(1);
    EXPECT_EQ(asked(useItem), c.used < 0 ? std::vector<int>() : std::vector{c.used}) << c.map;
    // With everything off, the eight seconds let the waiting time after a use run out, so that the
    // rows don't influence each other.
    p.AutoDungTruyenThuyetLenh = p.AutoDungCoLenh = p.AutoDungCamDiaKhu = false;
    pass(8);
  }
}

TEST_F(AutoModes, CardGameEndsWhenTheTicketsRunOut) {
  constexpr int ticket = 340, flip = firstByte(Cmd::Cards);
  const int slot = item(ticket, 20, 1)->index;
  rig.key(port::Down);
  GameScr::openShop(ShopId::flipCards);  // the player is watching the cards
  AutoLatHinh::Start(50);
  // Turning cards has to go on in spite of this pause, which the next check shows.
  PauseForPlayer();  // as if the player had moved the character
  pass(0.3);
  EXPECT_FALSE(asked(flip).empty());
  GameScr::closeAllPanels();
  // The last ticket is gone. One or two flips may still be under way, but then the mode has to end
  // and say why.
  own->bag[slot] = nullptr;
  pass(2);
  EXPECT_LT(asked(flip).size(), 3);
  EXPECT_EQ(Handle::GetStatus(), "Hết phiếu lật hình");

  auto& settings = ClientSettings::getPreferences();
  settings.TrainMapEnabled = true, settings.TrainMapId = 5;
  AutoLatHinh::Start(50);
  pass(0.3);
  EXPECT_FALSE(TileMap::isTravelling()) << "only hunts go to the training map; turning cards must not travel there";
  // This time the server itself reports the missing tickets. Its text has to become the status,
  // and no further flip may be sent.
  link.send(Cmd::Alert, [](myWriter& w) { w.writeUTF("Không có phiếu"); });
  rig.until([] { return Handle::GetStatus() == "Không có phiếu"; });
  asked();
  pass(2);
  EXPECT_TRUE(asked(flip).empty());
}

TEST_F(AutoModes, BossSearchGoesThroughTheZonesAndFightsTheBoss) {
  Handle::StartTanSat(-1, -1);
  AutoTimBoss::Start();
  pass(0.1);
  EXPECT_EQ(asked(changeZone), std::vector{1});
  // Plays the server's consent to the change of zone, so that the search looks for the boss in
  // zone 1.
  TileMap::setZoneId(1);
  auto boss = addMob(500);
  boss->isBoss = true;
  pass(2);
  EXPECT_FALSE(AutoTimBoss::IsSearching());
  EXPECT_FALSE(asked(attack).empty());
  GameScr::getMobs().removeAllElements();
  boss = addMob(500);
  boss->isBoss = true;
  pass(2);
  EXPECT_TRUE(Handle::GetStatus().starts_with("Đánh Boss"))
      << "a boss that appears as a new object, as after a reconnect, must be fought on";
  // A boss without health counts as dead even though its object is still in the list.
  boss->currentHp = 0;
  pass(0.1);
  EXPECT_TRUE(Handle::GetRunning<Hunt>()) << "after the death of the boss the hunt must go on";

  AutoNVHN::Begin();
  AutoTimBoss::Start();  // this time the server doesn't answer
  AutoNVHN::Toggle();
  EXPECT_TRUE(AutoTimBoss::IsSearching()) << "ending the daily tasks must not end the search for the boss";
  // Without any answer the search must not wait forever; four minutes are enough for it to give
  // up.
  pass(240);
  EXPECT_FALSE(AutoTimBoss::IsSearching());
}

TEST_F(AutoModes, LootSettingsAreKeptForEachAccount) {
  using namespace AutoLoot;
  for (int option : {Stones, RareEquipment}) ToggleOption(option);
  SetValue(Stones, 5);
  EXPECT_TRUE(SetIdList(RareEquipment, "70 7"));
  const auto stored = RMS::loadString("LootPanelV1").value_or("");
  // 292 is 4 + 32 + 256, the bits of options 2, 5 and 8. The 5 is the value for Stones, and "70,7"
  // is the list for RareEquipment.
  EXPECT_EQ(stored, "1|292|10|5|1|1|48|||||||||70,7|||||||");
  struct Case {
    std::string stored, on;
    int stones;
  };
  int tab = 1;
  // The first record is complete; the others are empty, have an unreadable second field or stop
  // too early. Those three must give the defaults, not a part of the record: "4 5" and the value
  // 1.
  for (auto& c : {Case{stored, "2 5 8", 5}, {"", "4 5", 1}, {"1|x" + stored.substr(5), "4 5", 1}, {"1|4", "4 5", 1}})
    rig.in(tab++, [&] {
      RMS::saveString("LootPanelV1", c.stored);
      EXPECT_EQ(optionsOn(), c.on) << c.stored;
      EXPECT_EQ(GetValue(Stones), c.stones) << c.stored;
    });
}

TEST_F(AutoModes, ListedItemsAreSoldOrDroppedOneByOne) {
  constexpr int drop = firstByte(Cmd::Drop), sell = firstByte(Cmd::Sell);
  using namespace AutoLoot;
  ToggleOption(Sell), SetIdList(Sell, "1 2 3");
  ToggleOption(Drop), SetIdList(Drop, "4 5");
  // The items fill the slots from 0 on in the order of these calls. In the expected log, slots 1,
  // 3 and 6 are missing because an upgraded or locked item is kept even if its id is listed.
  item(1, 2, 1);
  item(2, 2, 1)->upgrade = 1;
  item(4, 2, 1);
  item(5, 2, 1)->isLock = true;
  item(300, 2, 1);
  const auto marked = item(9, 2, 2);
  item(3, 2, 1)->isLock = true;  // locked, because it was worn once
  item(3, 2, 1);
  // Marked first with false and then with true, which stands for selling; the log has to show a
  // sale of slot 5, not a drop.
  EXPECT_TRUE(ToggleMark(marked, false) && ToggleMark(marked, true));
  EXPECT_TRUE(ToggleMark(own->bag[4], false));
  GameScr::openSettings(Settings::General);
  rig.press(1, 1);
  pass(2.5);
  EXPECT_TRUE(asked(sell).empty())
      << "while the settings are open, nothing may be sold: the player may have ticked the wrong item";
  GameScr::closeAllPanels();
  pass(2.5);
  std::string log;
  for (auto& [command, slot] : asked())
    if (command == drop || command == sell) log += text(command == drop ? "drop " : "sell ", slot, "; ");
  EXPECT_EQ(log, "sell 0; drop 2; sell 5; sell 7; ");
  // Plays the reply to the first sale: one of the two is left and the slot is free for a new
  // request.
  marked->quantity = 1;
  awaited::slotReceived(5);
  pass(0.5);
  EXPECT_EQ(asked(sell), std::vector{5}) << "the next item of the stack must be sold when the first one is gone";
  own->bag[5] = nullptr;
  pass(0.1);
  EXPECT_FALSE(IsMarked(9, true)) << "an item that has left the bag must no longer be marked to be sold";
}
}  // namespace
