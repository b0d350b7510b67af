// Automatic hunting: which skills it uses, whom it attacks, and what it buys and uses meanwhile.
#include <set>
#include <tuple>

#include "auto/Auto.h"
#include "auto/bag/AutoLoot.h"
#include "auto/modes/GoAuto.h"
#include "auto/modes/Hunt.h"
#include "auto/quests/AutoNVHN.h"
#include "auto/quests/AutoTaThu.h"
#include "auto/steps/AutoPkRules.h"
#include "auto/travel.h"
#include "buttons.h"
#include "game/character/char_panel.h"
#include "game/fight/skill_slots.h"
#include "game/shop/shop_goods.h"
#include "game/workshop/order.h"
#include "hunter.h"
#include "platform/connected_server.h"
#include "social/ChatManager.h"
#include "ui/Menu.h"
#include "world/Effect.h"
#include "world/Party.h"
#include "world/Task.h"
#include "world/game_tables.h"
#include "world/items/ItemMap.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
// The fixture for the tests in this file. A test changes settings or the world, lets the clock run
// and compares the requests of the account with what it expects. Every call of asked() uses up the
// requests so far, so a bare asked() marks the start of a new measurement. The first value of a
// strike is the id of the monster, which addMob() takes from the length of the list: the first
// monster added is 0, the next one 1.
struct HuntingRules : Hunter {
  static constexpr int selectSkill = firstByte(Cmd::SelectSkill), buy = firstByte(Cmd::Buy),
                       panel = firstByte(Cmd::OpenPanel);
  // A reference, so that an assignment in the middle of a test reaches the running automatic play
  // without a further call.
  Preferences& settings = ClientSettings::getPreferences();

  // Joins the numbers with single spaces, so {0, 2, 3} becomes "0 2 3" and an empty list an empty
  // string. This lets a test compare a whole sequence at once and show it when it fails.
  std::string list(const std::vector<int>& all) {
    std::string s;
    for (int one : all) s += text(s.empty() ? "" : " ", one);
    return s;
  }
  // Puts five attack skills into the first places of the bar. They are copies of the selected
  // skill, but each gets a template of its own, because an id written to a shared template would
  // change the others too. The mana is filled up so that it doesn't limit the first casts.
  void fillSkillBar() {
    own->mp = own->maxMp = 100;
    for (int slot = 0; slot < 5; slot++) {
      auto skill = make<Skill>(*own->selectedSkill);
      skill->template_ = make<SkillTemplate>();
      // Place 0 gets 256, whose higher byte is 1, and place 4 gets 1280 with 5. That is why the
      // tests see the skills as 1 to 5.
      skill->template_->id = (slot + 1) << 8;  // the test compares only the first byte of the id
      skill->template_->type = SkillTemplate::ATTACK;
      // After one second a skill is ready again, so five skills can fill each second with one
      // round.
      skill->coolDown = 1000;
      GameScr::getOnscreenSkills()[slot] = skill;
    }
  }
};

TEST_F(HuntingRules, ElitesAndMonstersBesideThemAreNotAttacked) {
  // The elite becomes monster 0, the one 90 pixels beside it monster 1, and the one at 700 monster
  // 2. The character starts 20 pixels from the elite.
  addMob(300)->rank = 1;
  addMob(390);
  const auto safe = addMob(700);
  own->x = 280;
  settings.AvoidEliteBoss = true;
  Handle::StartTanSat(-1, -1);
  pass(2);
  const auto struck = asked(attack);
  EXPECT_GT(struck.size(), 1);
  // The count of strikes at monster 2 must equal the count of all strikes, so a single blow at 0
  // or 1 fails the test. The check before it makes sure that there were strikes at all.
  EXPECT_EQ(std::ranges::count(struck, 2), std::ssize(struck)) << list(struck);
  own->x = 280;  // as if the elite monster had come to the character
  pass(0.2);
  EXPECT_GT(std::abs(own->x - 300), settings.AvoidDistanceX);
  settings.AvoidEliteBoss = false;
  // With the distant monster dead and the avoidance off, the elite must become a target. The
  // asked() below drops the earlier strikes, so that the count covers the new situation alone.
  safe->currentHp = 0;
  asked();
  pass(2);
  EXPECT_GT(std::ranges::count(asked(attack), 0), 0);
}

TEST_F(HuntingRules, PlayerWalksPastAnElite) {
  addMob(600)->rank = 1;
  settings.AvoidEliteBoss = true;
  own->x = 300;
  Handle::HandleChatCommand("ak");
  rig.hold(port::Right);
  // The limit of 100 steps is ten seconds of play. A character that gets stuck thus fails the last
  // check instead of keeping the loop running.
  for (int i = 0; i < 100 && own->x < 800; i++) {
    const int before = own->x;
    pass(0.1);
    // Checked after each tenth of a second, because a character that is pulled back and walks on
    // again could still reach 800 in the end. Standing still for a step is allowed.
    ASSERT_GE(own->x, before) << "the character was taken back from the elite monster";
  }
  rig.letGo(port::Right);
  EXPECT_GE(own->x, 800);
}

TEST_F(HuntingRules, CharacterLeavesAnEliteWhileTheBagIsOpen) {
  addMob(600)->rank = 1;
  settings.AvoidEliteBoss = true;
  own->x = 560;
  Handle::HandleChatCommand("ak");
  // The character is 40 pixels from the elite when the key opens the panel. The check for the open
  // panel is needed: without it, the test could pass with the bag closed.
  rig.key(port::F1);
  pass(1);
  EXPECT_TRUE(GameScr::getIsCharPanel());
  EXPECT_GT(std::abs(own->x - 600), settings.AvoidDistanceX);
}

// Adds looting to the hunt: a bag with one item, and automatic looting of everything. Items get to
// the ground in two ways, directly by drop() or by the server's message about a monster's death,
// in killMob(). The difference matters to the tests about who owns an item.
struct Loot : HuntingRules {
  static constexpr int pick = firstByte(Cmd::PickUp);
  void SetUp() override {
    // This has to come first, since it enters the map and sets up the character whose bag is
    // filled next.
    HuntingRules::SetUp();
    item(1, 27, 1);
    AutoLoot::ToggleOption(AutoLoot::Everything);
  }
  // Puts an item straight into the list of the map. No message tells the client where it came
  // from.
  void drop(int id, int x) {
    auto thing = make<ItemMap>(id, 0, x, 360, x, 360);
    thing->template_ = make<ItemTemplate>(kind(2, 27));
    GameScr::getItemMaps().addElement(thing);
  }
  void killMob(const Ref<Mob>& mob, int droppedId) {
    // tell() has the message handled before it returns. The dropped item is therefore already the
    // last one in the list when its template is replaced below.
    tell(link, Cmd::MobDeath, [&](myWriter& w) {
      w.writeByte(mob->mobId), w.writeInt(100), w.writeBoolean(false);
      for (int value : {droppedId, 0, mob->getX(), 360}) w.writeShort(value);
    });
    GameScr::getItemMaps().lastElement()->template_ = make<ItemTemplate>(kind(2, 27));
  }
};

TEST_F(Loot, DropsArePickedUpBeforeTheNextMonster) {
  const auto isFor = [](FirstByte command) { return [=](auto& one) { return one.first == command; }; };
  fillSkillBar();
  const int start = own->x;
  // The same scene runs once with the selected skill and once with the skills of the bar.
  for (const bool hasManySkills : {false, true}) {
    own->x = start;
    settings.AutoFiveSkills = hasManySkills;
    const auto prey = addMob(own->x + 20);
    addMob(own->x + 500);
    Handle::StartTanSat(-1, -1);
    pass(0.1);
    // Exactly one blow at the near monster may have been sent by now. The second monster, 500
    // pixels away, stays alive so that after the kill the account has to choose between the item
    // and the next fight.
    EXPECT_EQ(asked(attack), std::vector{prey->mobId});
    killMob(prey, 5);
    pass(1.2);
    const auto all = asked();
    // Both searches run over one list, so the iterators can be compared by position. If nothing
    // was picked up, the first is the end of the list, which is not less than the other, and the
    // comparison fails as it should. So just the strike needs a check of its own.
    const auto picked = std::ranges::find_if(all, isFor(pick)), struck = std::ranges::find_if(all, isFor(attack));
    ASSERT_NE(struck, all.end());
    EXPECT_LT(picked, struck) << hasManySkills;
    // With an empty list, the monsters of the second round get the ids 0 and 1 again, and no old
    // item can be mistaken for the new one.
    GameScr::getMobs().removeAllElements();
    GameScr::getItemMaps().removeAllElements();
  }
}

TEST_F(Loot, ItemsDroppedByThePlayerAreNotPickedUp) {
  // Here the item comes with the server's message about a drop, by which the client can tell that
  // the player has thrown it away. The second item, placed by drop() at the character's feet, must
  // be requested. It shows that the looting works and that the first item was left for its origin.
  tell(link, Cmd::Drop, [&](myWriter& w) {
    w.writeByte(0);
    for (int value : {5, own->getX(), 360}) w.writeShort(value);
  });
  GameScr::getItemMaps().lastElement()->template_ = make<ItemTemplate>(kind(2, 27));
  pass(3);
  EXPECT_TRUE(asked(pick).empty()) << "an item that the player has dropped must not be picked up again";
  drop(6, own->x);
  pass(1);
  EXPECT_FALSE(asked(pick).empty());
}

TEST_F(Loot, FullBagIsReportedWhileItemsAreLeftBehind) {
  while (std::ranges::count(own->bag, nullptr) > 0) item(1, 27, 1);
  // A full bag alone is no reason for a message. The status must stay empty until there is an item
  // that can't be taken.
  pass(1);
  EXPECT_EQ(Handle::GetStatus(), "");
  drop(5, own->x + 20);
  pass(1);
  EXPECT_EQ(Handle::GetStatus(), "hành trang đầy");
}

TEST_F(Loot, DropsOfOthersAreRequestedOnlyOnce) {
  AutoLoot::ToggleOption(AutoLoot::Near);  // switches off the limit, so that items on the whole map are picked up
  const auto prey = addMob(own->x + 20);
  std::vector<Ref<Mob>> others;
  for (int i = 0; i < 5; i++) others.push_back(addMob(own->x + 500));
  killMob(others[0], 5);
  pass(1);
  EXPECT_FALSE(asked(pick).empty());
  // The server's refusal says that the item belongs to someone else. The client must learn from
  // it: the drops 6 to 9 of the other monsters, which this account has not struck, may not be
  // requested any more.
  tell(link, Cmd::Toast, [](myWriter& w) { w.writeUTF("Vật phẩm của người khác"); });
  Handle::StartTanSat(-1, -1);
  for (int i = 1; i < 5; i++) killMob(others[i], 5 + i), pass(1);
  EXPECT_TRUE(asked(pick).empty());
  const auto strikeAsKappa = [&] {
    tell(link, Cmd::AttackMobs, [&](myWriter& w) { w.writeInt(77), w.writeByte(0), w.writeByte(0); });
  };
  auto kappa = make<Char>();
  kappa->charId = 77;
  GameScr::getCharsInMap().addElement(kappa);
  GameScr::skillPaints = Array<Ref<SkillPaint>>(1);
  // The order of the two messages decides who owns the drop. Kappa strikes first and the hit
  // reported next counts for the running hunt, so the last blow is the account's own. Kappa must
  // already be in the list of characters, so that the id 77 can be found.
  strikeAsKappa();
  tell(link, Cmd::MobHit, [](myWriter& w) { w.writeByte(0), w.writeInt(10), w.writeInt(90), w.writeBoolean(false); });
  killMob(prey, 20);
  pass(1);
  EXPECT_FALSE(asked(pick).empty())
      << "the item belongs to this account, which struck the monster last, so it must be picked up";
  TileMap::setZoneId(TileMap::getZoneId() + 1);
  GameScr::getItemMaps().removeAllElements();
  // The same monster is used again, so it needs hit points and a standing state. The check for a
  // strike below makes sure that the account has hit it before Kappa does, which reverses the
  // order of the first case.
  prey->currentHp = 100, prey->status = Mob::STANDING;
  pass(1);
  EXPECT_FALSE(asked(attack).empty());
  strikeAsKappa();
  killMob(prey, 21);
  pass(1);
  EXPECT_TRUE(asked(pick).empty()) << "the item belongs to the other player, who struck the monster last";
  // The hunt ends before the wait, so the item must be picked up by the looting alone.
  Handle::EndAuto();
  pass(15);
  EXPECT_FALSE(asked(pick).empty()) << "after some seconds the items belong to nobody and must be picked up";
}

TEST_F(HuntingRules, TheSkillsOfTheBarTakeTurns) {
  // 1 << 30 is more than a billion hit points, so the monster outlasts the test. The bar is still
  // empty at this point, which is what the first check of the status needs.
  addMob(own->x + 20)->currentHp = 1 << 30;
  settings.AutoFiveSkills = true;
  Handle::StartTanSat(-1, -1);
  pass(0.2);
  EXPECT_TRUE(Handle::GetStatus().ends_with("không có chiêu đánh"))
      << "the status must say that there is no skill to attack with";
  fillSkillBar();
  const auto second = GameScr::getOnscreenSkills()[1];
  pass(2.05);
  // Two rounds of five fit into the 2.05 seconds. The answer is cut to the expected length,
  // because an eleventh cast may just have begun.
  const auto first = list({1, 2, 3, 4, 5, 1, 2, 3, 4, 5});
  EXPECT_EQ(list(asked(selectSkill)).substr(0, first.size()), first);
  // The character has at most 100 points, so 101 can't be paid even with full mana.
  second->manaUse = 101;
  pass(2);
  EXPECT_EQ(std::ranges::count(asked(selectSkill), 2), 0)
      << "a skill that costs more mana than there is must be left out";
}

TEST_F(HuntingRules, FailedPurchaseIsNotRepeatedForAWhile) {
  constexpr int shop = 14, pass1 = 833, pass2 = 1337;
  item(1, 27, 1);
  settings.AutoMuaTruyenThuyetLenh = settings.AutoMuaCamDiaKhu = true;
  settings.SoLuongTruyenThuyetLenh = 3;
  pass(60);  // the shop doesn't answer
  EXPECT_EQ(asked(panel).size(), 2);

  // Place 1 of the goods stays null, so the purchase has to cope with a gap in the list.
  GameScr::Items goods(3);
  for (int i : {0, 2}) {
    goods[i] = make<Item>();
    goods[i]->index = i;
    goods[i]->template_ = make<ItemTemplate>(kind(i == 0 ? pass1 : pass2, 27));
  }
  GameScr::shopItems(shop) = goods;
  // This contradicts the purchase on purpose: the pass that is to be kept in stock is also on the
  // list of things to sell. The conflict is tested as soon as the pass is in the bag.
  AutoLoot::ToggleOption(AutoLoot::Sell);
  AutoLoot::SetIdList(AutoLoot::Sell, text(pass1));
  pass(60);  // the shop has sent its goods, but doesn't answer the purchases
  EXPECT_EQ(asked(buy).size(), 4) << "each pass must be ordered only twice while the shop does not answer";

  // Three is just the wanted stock, as if the order had been delivered at last.
  const auto bought = item(pass1, 27, 3);
  pass(1);
  EXPECT_TRUE(asked(Cmd::Sell).empty()) << "a pass that is bought by itself must not be sold by itself";
  // The stock is empty again. The single order expected below shows that the delivery has ended
  // the pause for this pass, while the other pass, which was not delivered, is still held back.
  own->bag[bought->index] = nullptr;  // the passes are used up
  pass(1);
  EXPECT_EQ(asked(buy).size(), 1);

  // A bag with one place, which is taken. The setting is then switched off for a second and on
  // again, so that the purchase starts afresh with the full bag.
  own->bag = Array<Ref<Item>>(1, item(1, 27, 1));  // the bag is full
  settings.AutoMuaTruyenThuyetLenh = false;
  pass(1);
  settings.AutoMuaTruyenThuyetLenh = true;
  pass(60);
  EXPECT_TRUE(asked(buy).empty());
  const auto isBagFull = [](auto& message) { return message->text == "Tự mua: hành trang đầy."; };
  // None would mean that the purchase was not even tried, and then the missing orders would prove
  // nothing. More than one would mean that the message is repeated during the minute.
  EXPECT_EQ(std::ranges::count_if(ChatManager::channel(ChatTab::TYPE_SYSTEM)->messages, isBagFull), 1);
}

TEST_F(HuntingRules, PillsAndListedItemsTakeTurns) {
  constexpr int firstPill = 275;
  Effect::templates = Array<Ref<EffectTemplate>>(1, make<EffectTemplate>());
  // The pills 275 to 278 get the places 0 to 3 and the icons 50 to 53, and the two other items the
  // places 4 and 5. The effect below has icon 51, like the pill in place 1, and the icon is what
  // links them. So the expected order is 0, 2, 3.
  for (int i = 0; i < 4; i++) item(firstPill + i, 22, 9)->template_->iconId = 50 + i;
  item(10, 27, 9), item(20, 27, 9);
  Effect::templates[0]->iconId = 51;
  // The effect starts now, in seconds, and its length of 600000 is far beyond the end of the test.
  own->effects.addElement(make<Effect>(0, int(rig.machine.host.utc / 1000), 600000, 0));
  settings.AutoUseDan = true;
  pass(1.5);
  EXPECT_EQ(list(asked(useItem)), "0 2 3") << "a pill whose effect still works must not be taken again";
  pass(5);
  EXPECT_EQ(list(asked(useItem)), "") << "nothing more may be used before the reply to the last request";
  settings.AutoUseDan = false;
  settings.isAutoUseItem = true;
  settings.autoUseIds = MyVector<int>({10, 20});
  std::string used;
  for (int i = 0; i < 4; i++) {
    pass(0.5);
    // slotFromServer() plays the reply that each use waits for, and the count goes down as it
    // would on the server. Without the reply, the next item would not be used. Six characters, "4
    // 5 4 ", cover three uses; a fourth may follow.
    for (int slot : asked(useItem)) used += text(slot, " "), GameScr::slotFromServer(slot)->quantity--;
  }
  EXPECT_EQ(used.substr(0, 6), "4 5 4 ");
  // With the effect gone, the pill in place 1 may be taken again.
  own->effects.removeAllElements();
  settings.autoUseIds = MyVector<int>({firstPill + 1});
  pass(6);
  EXPECT_EQ(list(asked(useItem)), "1") << "an item with a lasting effect must be used once";
}

// One full round: the hunt starts as the clone on map 2, the clone ends, and the main body finds
// itself in another map and zone. It must cast the skill beside the NPC, choose the clone in the
// NPC's menu and, as the clone again, return to the zone of the hunt. The test plays each answer
// of the server, so the steps can't be reordered.
TEST_F(HuntingRules, EndedCloneIsCalledAgainAndReturns) {
  constexpr int npc = 12, home = 22;
  own->name = "Hattori";
  own->isMainBody = false;  // the character is the clone
  settings.AutoCloneFarm = true;
  settings.TanSatMapTrong = false;
  Handle::StartTanSat(-1, -1);
  pass(0.2);
  own->isMainBody = true;
  TileMap::setMapId(home), TileMap::setZoneId(1);
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(npc + 1, make<NpcTemplate>());
  Npc::npcTemplates[npc]->npcTemplateId = npc;
  GameScr::getNpcs().addElement(make<Npc>(0, 1, 600, 360, npc));
  auto skill = make<Skill>(*own->selectedSkill);
  skill->template_ = make<SkillTemplate>();
  skill->template_->id = 67, skill->template_->type = SkillTemplate::ON_ONESELF;
  own->skills.addElement(skill);
  pass(1.5);
  EXPECT_EQ(own->x, 600);
  EXPECT_EQ(asked(Cmd::SkillOnSelf).size(), 1);

  auto clone = make<Char>();
  // The called clone appears as another character with the same name and an id of its own. Only
  // then may the menu of the NPC be requested.
  clone->charId = 78, clone->name = own->name, clone->hp = 1;
  GameScr::getCharsInMap().addElement(clone);
  pass(0.5);
  EXPECT_EQ(asked(Cmd::NpcMenu).size(), 1);
  // The wanted option has spaces around it and comes second, so the choice has to ignore the
  // spaces and can't just take the first option. The menu must be answered without staying on the
  // screen.
  link.send(Cmd::NpcMenu, [](myWriter& w) { w.writeUTF("Nói chuyện"), w.writeUTF(" Thứ thân "); });
  rig.run(0.3);
  EXPECT_EQ(asked(Cmd::NpcChoice).size(), 1);
  EXPECT_FALSE(GameCanvas::getMenu()->isShowing);

  own->isMainBody = false;  // the character is the clone again
  TileMap::setMapId(2);
  addMob(300);
  asked();
  pass(0.1);
  // The zone is still 1 from the time in the village, but the hunt began in zone 0. The change
  // must be requested before any fight, and setZoneId() then plays the move.
  EXPECT_EQ(asked(changeZone), std::vector{0});
  TileMap::setZoneId(0);
  pass(1);
  EXPECT_FALSE(asked(attack).empty());
}

TEST_F(HuntingRules, CloneLostInAWarIsCalledAgainAfterwards) {
  constexpr int war = 120, village = 22;
  own->isMainBody = false;
  auto skill = make<Skill>(*own->selectedSkill);
  skill->template_ = make<SkillTemplate>();
  skill->template_->id = 67, skill->template_->type = SkillTemplate::ON_ONESELF;
  own->skills.addElement(skill);
  settings.AutoCloneFarm = true;
  TileMap::setMapId(war);
  Handle::StartTanSat(-1, -1);
  pass(0.2);
  own->isMainBody = true;
  for (const int map : {war, village}) {
    TileMap::setMapId(map);
    pass(0.2);
    // Both sides are conditions: in the war the account must not wait for its clone, and in the
    // village it must. The loop keeps this order, since the loss happens in the war and is made
    // good afterwards.
    EXPECT_EQ(Handle::GetWaitReason() == "gọi lại phân thân", map == village) << Handle::GetWaitReason();
  }
}

TEST_F(HuntingRules, HuntGoesOnWithoutACloneThatCantBeCalled) {
  constexpr int npc = 12;
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(npc + 1, make<NpcTemplate>());
  Npc::npcTemplates[npc]->npcTemplateId = npc;
  GameScr::getNpcs().addElement(make<Npc>(0, 1, 600, 360, npc));
  addMob(300);
  auto skill = make<Skill>(*own->selectedSkill);
  skill->template_ = make<SkillTemplate>();
  skill->template_->id = 67, skill->template_->type = SkillTemplate::ON_ONESELF;
  skill->manaUse = 1000;  // more than the character ever has
  own->skills.addElement(skill);
  own->isMainBody = true;
  settings.AutoCloneFarm = true;
  Handle::StartTanSat(-1, -1);
  pass(1);
  // Together with the passes around it, this makes 176 seconds in which the account still waits
  // for its clone and does not fight. After 20 more seconds it must have struck more than ten
  // times, so it gives up at some point between 176 and 196 seconds.
  rig.machine.skip(170000);
  pass(5);
  EXPECT_TRUE(asked(attack).empty());
  pass(20);
  EXPECT_GT(asked(attack).size(), 10u);
  // At the check, 787 seconds have passed since the start. That is more than ten minutes after the
  // hunt gave up, if this happened at about 180 seconds.
  rig.machine.skip(590000);
  pass(1);
  EXPECT_NE(Handle::GetStatus().find("phân thân"), std::string::npos)
      << "after ten minutes the account must try again to get its clone";
}

// A selected skill that is no attack is cast only once. Otherwise the account would cast it all night and never fight.
TEST_F(HuntingRules, SelectedBuffIsCastOnce) {
  constexpr int cast = firstByte(Cmd::SkillOnSelf);
  addMob(300);
  auto buff = make<Skill>(*own->selectedSkill);
  buff->template_ = make<SkillTemplate>();
  buff->template_->id = 5, buff->template_->type = SkillTemplate::ON_ONESELF;
  // The list must be filled before the next line. At this point selectedSkill is still the attack;
  // afterwards the list would hold the buff twice and there would be nothing to fight with.
  own->skills = MyVector<Skill>({buff, own->selectedSkill});
  own->selectedSkill = own->lastSkill = buff;  // the server has saved the buff as the selected skill
  Handle::StartTanSat(-1, -1);
  pass(10);
  // Read once and counted twice, because asked(command) drops all requests with other commands.
  // The same holds wherever a test compares two kinds of requests.
  const auto all = asked();
  EXPECT_EQ(std::ranges::count(all, cast, &std::pair<int, int>::first), 1);
  EXPECT_GT(std::ranges::count(all, attack, &std::pair<int, int>::first), 10);
}

TEST_F(HuntingRules, MonsterThatCantBeHurtIsGivenUp) {
  addMob(300), addMob(500);
  // With one target per blow, a strike names a single monster, so it is clear which one the
  // account has chosen.
  own->selectedSkill->maxTargets = 1;
  Handle::StartTanSat(-1, -1);
  // The test reports no hits, so the monsters keep their hit points. Three stages follow: up to 9
  // seconds the first monster stays the target, up to 12 the position is sent once, and by 17 the
  // last strike must be at the second monster.
  pass(9);
  auto all = asked();
  EXPECT_EQ(std::ranges::count(all, std::pair{attack, 1}), 0)
      << "a monster must not be given up after a few blows without effect";
  pass(3);
  EXPECT_EQ(asked(Cmd::Step).size(), 1) << "blows without effect must make the client send its position again";
  pass(5);
  EXPECT_EQ(asked(attack).back(), 1);
}

TEST_F(HuntingRules, AccountsOfOneWindowEachTakeAMonsterOfTheirOwn) {
  const auto near = addMob(500), far = addMob(800);
  own->selectedSkill->maxTargets = 1;
  const auto other = make<Char>();
  other->name = "Kenji";
  GameScr::getCharsInMap().addElement(other);
  // The block runs as a second account with a character of its own. The server is read in the
  // capture, before the switch to that account, so that both count as connected to the same one.
  rig.in(1, [&, server = connectedServer()] {
    setConnectedServer(server);
    Char::ownChar()->name = "Kenji";
    Char::ownChar()->mobFocus = near;
  });
  Handle::StartTanSat(-1, -1);
  pass(2);
  EXPECT_EQ(own->mobFocus.get(), far);
  far->currentHp = 0;
  pass(2);
  EXPECT_EQ(own->mobFocus.get(), near) << "without a free monster, the account must help the other one";
  // A weak character has to join the other account. The new monster at 500 is free, so the choice
  // of the distant one shows that the account seeks company and doesn't just look for an unclaimed
  // target.
  own->hp = own->maxHp / 4;
  near->currentHp = 0;
  far->currentHp = 100;
  addMob(500);
  rig.in(1, [&] { Char::ownChar()->mobFocus = far; });
  pass(2);
  EXPECT_EQ(own->mobFocus.get(), far)
      << "with few hit points, the account must attack the same monster as the other one";
}

TEST_F(HuntingRules, FlyingMonsterWithinReachIsPreferredToAFarOne) {
  addMob(700);
  const auto flying = addMob(own->x + 20, own->y - 30);
  // The monster hovers 30 pixels above the character, and the skill reaches 40. The other monster
  // stands on the ground, but much farther away.
  own->selectedSkill->dy = 40;
  Handle::StartTanSat(-1, -1);
  pass(1);
  EXPECT_EQ(own->mobFocus.get(), flying);
}

TEST_F(HuntingRules, HuntWaitsForMana) {
  addMob(300);
  own->selectedSkill->manaUse = 40;
  own->mp = own->maxMp = 100;
  Handle::StartTanSat(-1, -1);
  pass(5);
  // Two blows take the mana from 100 to 60 and then to 20. A third would need 40, so the hunt has
  // to wait.
  EXPECT_EQ(asked(attack).size(), 2);
  EXPECT_EQ(own->mp, 20);
  EXPECT_NE(Handle::GetStatus().find("MP"), std::string::npos);
}

TEST_F(HuntingRules, BeastHuntUsesPotionsAndSearchesAllZones) {
  // The last two values are the kind of monster and the map. They fit the beast below, whose kind
  // is 0, and the map of the test, 2.
  own->taskOrders.addElement(make<TaskOrder>(1, 0, 1, "", "", 0, 2));
  const auto beast = addMob(own->x + 20);
  beast->rank = 3;
  own->selectedSkill->manaUse = 40;
  own->level = 1, own->mp = 0, own->maxMp = 100;
  item(5, ItemType::mpPotion, 1);
  // The limit for potions is 0, yet a blow costs 40 and the character has no mana, so the potion
  // must be used all the same.
  settings.isAMP = true, settings.aMpValue = 0;
  AutoTaThu::Start();
  pass(1);
  EXPECT_EQ(asked(useItem).size(), 1);
  beast->status = Mob::GONE;
  // These are 400 seconds without the beast. asked() then clears the list, so the zone changes of
  // the next 30 seconds must be new ones, made after the first round.
  for (int i = 0; i < 80; i++) skip(5);
  EXPECT_GE(asked(changeZone).size(), 6);
  for (int i = 0; i < 6; i++) skip(5);
  EXPECT_FALSE(asked(changeZone).empty()) << "after a round through all zones, the search must begin again";
  EXPECT_NE(Handle::GetStatus().find("chờ tà thú"), std::string::npos);
}

TEST_F(HuntingRules, PlayerCanSteerTheCharacterDuringAHunt) {
  const auto isWaiting = [] { return Handle::GetStatus().find("chờ quái") != std::string::npos; };
  Handle::StartTanSat(-1, -1);
  pass(1);
  EXPECT_TRUE(isWaiting());
  addMob(300);
  pass(1);
  EXPECT_FALSE(isWaiting());
  const int x = own->x;
  rig.hold(port::Right);
  asked();
  pass(2);
  // The character must obey the key and not attack at the same time, although the monster at 300
  // is still there.
  EXPECT_GT(own->x, x + 100);
  EXPECT_TRUE(asked(attack).empty());
  rig.letGo(port::Right);
  // The position is kept to show that the hunt doesn't pull the character back at once. The 30
  // pixels leave room for coming to a halt. One second after the release the hunt must still be
  // paused, and after four it must have struck.
  const int reached = own->x;
  pass(1);
  EXPECT_TRUE(asked(attack).empty()) << "right after the key was released, the hunt must still wait for the player";
  EXPECT_NEAR(own->x, reached, 30);
  pass(3);
  EXPECT_FALSE(asked(attack).empty());
  EXPECT_TRUE(Handle::HandleChatCommand("r300"));
  // Read right after the command, so it is the place where the player has sent the character. It
  // must stay there for three seconds, and the hunt may go on in the four after that.
  const int sentTo = own->x;
  pass(3);
  EXPECT_EQ(own->x, sentTo);
  asked();
  pass(4);
  EXPECT_FALSE(asked(attack).empty());
}

TEST_F(HuntingRules, AttackByThePlayerDoesNotPauseTheHunt) {
  const auto mob = addMob(300);
  own->selectedSkill->coolDown = 1000;
  own->body = Array<Ref<Item>>(32);
  own->body[ItemType::weapon] = make<Item>();
  Handle::StartTanSat(-1, -1);
  // Runs in single ticks up to the first blow, so that the key below comes while the skill is
  // still cooling down. The monster then moves 150 pixels away, which leaves the character a
  // distance to cover.
  for (int i = 0; i < 60 && asked(attack).empty(); i++) rig.tick();
  mob->x += 150;
  own->mobFocus = mob;
  rig.key(' ');
  pass(3);
  EXPECT_FALSE(asked(attack).empty()) << "an attack by the player must not pause the hunt as a walk does";
}

TEST_F(HuntingRules, HuntGoesOnWhenThePlayerSelectsAMonsterAfterAnItem) {
  addMob(300);
  GameScr::getItemMaps().addElement(make<ItemMap>(7, 0, 330, 360, 330, 360));
  Handle::StartTanSat(-1, -1);
  for (int i = 0; i < 60 && asked(attack).empty(); i++) rig.tick();
  // The first press must select the item and the second one the monster. Both are asserted,
  // because the rest means nothing if the key selects something else. The strikes up to the second
  // press are dropped.
  rig.key(port::F2);
  ASSERT_TRUE(own->itemFocus);
  pass(0.5), asked();
  rig.key(port::F2);
  ASSERT_TRUE(own->mobFocus);
  pass(2);
  EXPECT_FALSE(asked(attack).empty())
      << "when the player has selected a monster instead of the item, the hunt must go on";
}

TEST_F(HuntingRules, PlayerCanPickUpAnItemDuringAHunt) {
  constexpr int pick = firstByte(Cmd::PickUp);
  addMob(300);
  const auto thing = make<ItemMap>(7, 0, 500, 360, 500, 360);
  thing->template_ = make<ItemTemplate>(kind(2, 27));
  GameScr::getItemMaps().addElement(thing);
  Handle::StartTanSat(-1, -1);
  pass(1);
  for (int taps = 0; taps < 2; taps++) {
    // Turns the place on the map into one on the screen, a little above the ground, where the item
    // is drawn. It is worked out anew for each tap, since the camera may have moved with the
    // character.
    rig.tap(thing->getX() - GameScr::getCameraX(), thing->getY() - 8 - GameScr::getCameraY());
    pass(0.5);
  }
  asked();
  pass(2);
  EXPECT_NEAR(own->x, 500, 40);
  rig.key(port::Enter);
  EXPECT_EQ(asked(pick).size(), 1);
  pass(7);
  EXPECT_FALSE(asked(attack).empty()) << "the hunt must go on after the player has picked up the item";
}

TEST_F(HuntingRules, EmptyListOfMonstersForbidsNone) {
  addMob(300)->templateId = 7;
  settings.DanhQuaiTheoId = true;
  Handle::StartTanSat(-1, -1);
  pass(1);
  EXPECT_FALSE(asked(attack).empty());
  settings.mobIds[2] = 8;
  // Gives the hunt a moment to notice the new list. A strike from before is dropped by the asked()
  // below.
  pass(0.1);
  asked();
  pass(2);
  EXPECT_TRUE(asked(attack).empty());
  EXPECT_TRUE(Handle::GetStatus().ends_with("Đánh theo ID"))
      << "the status must name the setting that forbids these monsters";
}

// The player's settings for monsters to hunt don't apply to the monsters of a task, and a task doesn't change these
// settings. A new hunt includes ordinary monsters again: it switches IsDanhQuai on and SanBoss off.
TEST_F(HuntingRules, MonsterSettingsDoNotApplyToTasks) {
  addMob(300)->templateId = 7;
  // Everything here stands against the monster of kind 7: the list names 8, ordinary monsters are
  // off and the target is players. A task and a hunt for kind 7 must strike it anyway, while a
  // plain hunt must obey the list.
  settings.DanhQuaiTheoId = settings.SanBoss = settings.PriorityBoss = true;
  settings.IsDanhQuai = false;
  settings.PkTargetMode = 1;  // fight players only
  settings.mobIds[0] = 8;
  own->taskOrders.addElement(make<TaskOrder>(0, 0, 5, "", "", 7, TileMap::getMapId()));
  // The order matters. A hunt changes IsDanhQuai and SanBoss for good, so the daily task has to
  // come first: it is expected to leave them at false and true, and both hunts at true and false.
  const std::tuple<const char*, void (*)(), bool> modes[] = {
      {"daily task", AutoNVHN::Toggle, true},
      {"hunt", [] { Handle::StartTanSat(-1, -1); }, false},
      {"hunt for this kind", [] { Handle::StartTanSat(7, -1); }, true}};
  for (auto& [name, start, strikes] : modes) {
    start();
    pass(0.5);
    asked();
    pass(2);
    EXPECT_NE(asked(attack).empty(), strikes) << name;
    const bool isHunt = bool(Handle::GetRunning<Hunt>());
    EXPECT_EQ(std::pair(settings.IsDanhQuai, settings.SanBoss), std::pair(isHunt, !isHunt)) << name;
    EXPECT_TRUE(settings.PriorityBoss && settings.IsTinhAnh) << name;
  }
}

TEST_F(HuntingRules, HuntKeepsItsMapAfterARevivalInTheVillage) {
  own->charId = 1;
  // The character itself is a member of the party, under its own id 1.
  GameScr::getPartyMembers().addElement(make<Party>(1, 1, "Ninja", false));
  for (const char* how : {"ts", "tsn"}) {
    TileMap::setMapId(2);
    Handle::HandleChatCommand(how);
    own->hp = 0;
    pass(0.1);
    // The character lives again while it is still on map 2, and the change of map follows 0.3
    // seconds later. In this gap the hunt must not take the village for its new place.
    own->hp = 100;
    pass(0.3);
    TileMap::setMapId(1);  // the change to the village comes shortly after the revival
    pass(0.3);
    EXPECT_EQ(Handle::GetCurrentAuto()->mapId, 2) << how;
    EXPECT_EQ(TileMap::getTravelTarget(), 2) << how;
  }
}

TEST_F(HuntingRules, PotionsAndFoodAreUsedDuringAJourney) {
  settings.isAHP = settings.isAMP = settings.isAFood = true;
  settings.aFoodValue = own->level = 20;
  own->maxMp = 100;
  const auto addToBag = [&](int type, int level) {
    const auto one = item(level, type, 3);
    // item() makes a template of level 1, so it is replaced by one with the wanted level.
    one->template_ = make<ItemTemplate>(kind(level, type, level));
    return one->index;
  };
  own->hp = 10;
  Handle::StartAuto(make<GoAuto>(1, 0, 0, 0));
  pass(0.1);
  EXPECT_TRUE(Handle::GetStatus().ends_with("hết bình HP")) << Handle::GetStatus();
  // Both foods suit a character of level 20. The better one must be eaten once and the weaker one
  // left alone.
  const int potion = addToBag(ItemType::hpPotion, 1), otherFood = addToBag(ItemType::food, 10),
            bestFood = addToBag(ItemType::food, 20);
  const int manaPotion = addToBag(ItemType::mpPotion, 1);
  pass(0.9);
  const auto used = asked(useItem);
  EXPECT_EQ(std::ranges::count(used, potion), 1) << list(used);
  EXPECT_EQ(std::ranges::count(used, bestFood), 1) << list(used);
  EXPECT_EQ(std::ranges::count(used, otherFood), 0) << list(used);
  // The server still hasn't answered. The limit must hold during automatic play and after its end,
  // so both are tried.
  for (const bool isPlaying : {true, false}) {
    if (!isPlaying) Handle::EndAuto();
    pass(5);
    const auto usedUnanswered = asked(useItem);
    for (int slot : {bestFood, manaPotion})
      EXPECT_LE(std::ranges::count(usedUnanswered, slot), 1)
          << "nothing more may be used before the reply to the last request";
  }
  // Without the best food, the account must turn to the weaker one. The expired effect may not
  // keep it from eating.
  own->bag[bestFood] = nullptr;
  Effect::templates = {make<EffectTemplate>()};
  // The time of this effect is over, but the server hasn't ended it.
  own->effects.addElement(make<Effect>(0, 0, 1000, 0));
  Handle::StartAuto(make<GoAuto>(1, 0, 0, 0));
  pass(9);
  EXPECT_GE(std::ranges::count(asked(useItem), otherFood), 1);
}

// Automatic play sometimes lets the character die on purpose, for example to get to a village quickly. If the character
// can walk back from there, it returns to the village for free. Otherwise it is revived for gold.
TEST_F(HuntingRules, ADeathOnPurposeCostsNoGold) {
  constexpr int reviveHere = firstByte(Cmd::Revive), toVillage = firstByte(Cmd::ReturnToVillage);
  settings.HoiSinhLuong = true;
  own->goldBars = 9;
  for (auto [map, isFree] : {std::pair(2, true), {134, false}}) {  // map 134 can only be reached with a pass
    TileMap::setMapId(map);
    Handle::StartTanSat(-1, -1);
    // This must come before the hit points drop, because it is what tells the account that the
    // next death is intended. The requests it sends are dropped below, so that the test sees just
    // the answer to the death.
    Handle::Suicide();
    own->hp = 0;
    asked();
    pass(1);
    const auto all = asked();
    EXPECT_EQ(std::ranges::count(all, toVillage, &std::pair<int, int>::first) > 0, isFree) << map;
    EXPECT_EQ(std::ranges::count(all, reviveHere, &std::pair<int, int>::first) > 0, !isFree) << map;
    own->hp = 100;
    pass(4);
  }
}

TEST_F(HuntingRules, DieCommandNeedsAConfirmation) {
  // Drops the requests of the start, so that the empty list below speaks for the command alone.
  asked();
  Handle::HandleChatCommand("die");
  EXPECT_TRUE(asked().empty());
  press("Có");
  EXPECT_FALSE(asked().empty());
}

// Another player may kill the character again and again. Automatic play must not spend all gold on revivals.
TEST_F(HuntingRules, RepeatedDeathsStopRevivalsForGold) {
  settings.HoiSinhLuong = true;
  own->goldBars = 99;
  Handle::StartTanSat(-1, -1);
  // Plays the given number of deaths, five seconds each: one second dead, then four alive. It
  // returns how many revivals were requested for gold. With 99 bars, the gold itself can't be what
  // limits them.
  const auto paidRevivals = [&](int deaths) {
    asked();
    for (int i = 0; i < deaths; i++) own->hp = 0, pass(1), own->hp = 100, pass(4);
    return asked(Cmd::Revive).size();
  };
  EXPECT_EQ(paidRevivals(10), 5u);
  // After ten minutes the account may pay for another five revivals.
  skip(600);
  EXPECT_EQ(paidRevivals(10), 5u);
}

TEST_F(HuntingRules, HuntWaitsForABeastThatAnotherPlayerHasKilled) {
  own->taskOrders.addElement(make<TaskOrder>(1, 0, 1, "", "", 0, 2));
  const auto beast = addMob(0, 0);
  beast->rank = 3;
  // A beast that is gone still stands in the list, here at 0, 0. The hunt must not walk to that
  // place but wait until the beast stands again, with its real position.
  beast->status = Mob::GONE;
  AutoTaThu::Start();
  const int x = own->x;
  pass(1);
  EXPECT_EQ(own->x, x);
  beast->status = Mob::STANDING;
  beast->x = beast->homeX = x + 100, beast->y = beast->homeY = own->y;
  pass(1);
  EXPECT_FALSE(asked(attack).empty());
}

TEST_F(HuntingRules, HuntAttacksMonstersWhileFightsWithPlayersAreOff) {
  addMob(own->x + 20);
  settings.PkRulesConfigured = true;
  settings.PkTargetMode = 1;  // fight players only
  settings.AutoPkDanhSach = false;
  Handle::StartTanSat(-1, -1);
  pass(2);
  EXPECT_FALSE(asked(attack).empty());
  // The same target setting now takes effect. As there is no player on the map, the hunt waits
  // instead of striking the monster beside it.
  settings.AutoPkDanhSach = true;
  pass(2);
  EXPECT_EQ(Handle::GetWaitReason(), "chờ người để đánh");
}

TEST_F(HuntingRules, PkRulesDecideWhichPlayersAreAttacked) {
  auto other = make<Char>();
  other->charId = 77, other->name = "Kappa", other->x = own->x + 20, other->y = own->y, other->hp = other->maxHp = 100;
  other->state = Char::STATE_STAND;
  GameScr::getCharsInMap().addElement(other);
  own->charId = 1;
  settings.PkRulesConfigured = settings.AutoPkDanhSach = true;
  settings.PkTargetMode = 1;
  // One row is one set of rules and one state of Kappa. hunts is the id of the character that
  // Kappa hunts: 1 is the own character, and -1 stands for none. In the third row Kappa is on both
  // lists, so sparing must win, and upper and lower case must not matter.
  struct Case {
    const char* what;
    int rule, otherMode, hunts;
    const char *listed, *spared;
    bool isFought;
  };
  for (auto& c : {Case{"nobody", 0, 3, -1, "", "", false},
                  {"everybody", 2, 0, -1, "", "", true},
                  {"everybody except listed players", 2, 0, -1, "Kappa", "kappa", false},
                  {"everybody except listed players, whose tags don't count", 2, 0, -1, "", "[VIP]kappa", false},
                  {"hostile players; this one is peaceful", 3, 0, -1, "", "", false},
                  {"hostile players; this one is hostile", 3, 3, -1, "", "", true},
                  {"hostile players; this one hunts the own character", 3, 0, 1, "", "", true},
                  {"players in the willing PK mode", 5, 1, -1, "", "", true},
                  {"only listed players; this one isn't listed", 2, 0, -1, "Tengu", "", false}}) {
    settings.PkPeopleRule = c.rule;
    settings.PkOnlyListed = c.listed[0] != 0;
    settings.pkNames = MyVector<std::string>({c.listed}), settings.noPkNames = MyVector<std::string>({c.spared});
    other->pkType = c.otherMode, other->huntCharId = c.hunts;
    EXPECT_EQ(AutoPkRules::CanAttack(other), c.isFought) << c.what;
  }
  asked();
  settings.PkPeopleRule = 2;
  // Requests after 1, 2 and 3 seconds fit into the time; the extra 0.2 keeps the third from
  // falling on the edge.
  pass(3.2);
  EXPECT_EQ(asked(panel).size(), 3) << "the PK mode must be requested once a second while the server refuses it";
  own->pkType = Char::FACTION_5;
  pass(3);
  EXPECT_TRUE(asked(panel).empty()) << "no PK mode may be requested in a war, where the server chooses it";
  // The last row has left this on with another name, which would forbid the attack by itself. It
  // has to be off, so that the answers below depend on the party and on the accounts of the
  // window.
  settings.PkOnlyListed = false;
  GameScr::getPartyMembers().addElement(make<Party>(77, 1, "Kappa", false));
  EXPECT_FALSE(AutoPkRules::CanAttack(other)) << "members of the party must not be attacked";
  GameScr::getPartyMembers().removeAllElements();
  EXPECT_TRUE(AutoPkRules::CanAttack(other));
  rig.play(3, "Kappa");
  EXPECT_FALSE(AutoPkRules::CanAttack(other)) << "accounts of the same window must not be attacked";
}

TEST_F(HuntingRules, PlayersBesideAnEliteAreNotAttacked) {
  addMob(own->x + 500)->rank = 1;
  const auto other = make<Char>();
  // Kappa stands 20 pixels from the elite, and both are far from the character.
  other->charId = 77, other->name = "Kappa", other->x = own->x + 480, other->y = own->y, other->hp = other->maxHp = 100;
  other->state = Char::STATE_STAND;
  GameScr::getCharsInMap().addElement(other);
  own->charId = 1;
  own->pkType = Char::PK_TYPE_3;
  settings.PkRulesConfigured = settings.AutoPkDanhSach = settings.AvoidEliteBoss = true;
  settings.PkTargetMode = 1, settings.PkPeopleRule = 2;
  const int x = own->x;
  Handle::StartTanSat(-1, -1);
  int farthestX = x;
  // The farthest point is followed in small steps, since a walk towards Kappa and back would not
  // show in the final position.
  for (int i = 0; i < 30; i++) pass(0.1), farthestX = std::max(farthestX, own->getX());
  EXPECT_EQ(farthestX, x);
  settings.AvoidEliteBoss = false;
  pass(1);
  EXPECT_FALSE(asked(Cmd::AttackPlayers).empty());
}

TEST_F(HuntingRules, PlayerWhoCantBeAttackedDoesNotStopTheHunt) {
  const auto other = make<Char>();
  other->charId = 77, other->name = "Kappa", other->hp = other->maxHp = 100, other->state = Char::STATE_STAND;
  GameScr::getCharsInMap().addElement(other);
  const auto mob = addMob(own->x + 300);
  const auto hunt = [&](int seconds) {
    // The monster loses one hit point per second, so that it doesn't count as one that can't be
    // hurt. Both cases take 60 seconds together, which leaves it 40 of its 100.
    for (int i = 0; i < seconds; i++) mob->currentHp--, pass(1);
  };
  own->charId = 1;
  own->pkType = Char::PK_TYPE_3;
  settings.PkRulesConfigured = settings.AutoPkDanhSach = true;
  settings.PkTargetMode = 2, settings.PkPeopleRule = 2;
  Handle::StartTanSat(-1, -1);
  struct Case {
    const char* what;
    int x, y;
  };
  for (auto& c :
       {Case{"the player stands too high", own->x + 300, 200}, {"the player can't be hurt", own->x + 20, 360}}) {
    other->x = c.x, other->y = c.y;
    // The account gets 25 seconds to find out that it can't harm the player. The next five are
    // measured: blows at the monster, none at the player, and few steps, so that it doesn't run to
    // and fro between them.
    hunt(25);
    asked();
    hunt(5);
    const auto all = asked();
    const auto count = [&](FirstByte command) {
      return std::ranges::count(all, int(command), &std::pair<int, int>::first);
    };
    EXPECT_GT(count(attack), 3) << c.what;
    EXPECT_EQ(count(Cmd::AttackPlayers), 0) << c.what;
    EXPECT_LT(count(Cmd::Step), 10) << c.what;
  }
}

TEST_F(HuntingRules, PlayerIsHuntedAlsoIfThePkModeIsRefused) {
  // The PK mode is one of several requests with the panel command, so it is told apart by the
  // first byte of its body.
  constexpr int setMode = secondByte(Cmd::PkMode), declare = firstByte(Cmd::HuntPlayer);
  const auto other = make<Char>();
  other->charId = 77, other->name = "Kappa", other->x = own->x + 20, other->y = own->y, other->hp = other->maxHp = 100;
  other->state = Char::STATE_STAND;
  GameScr::getCharsInMap().addElement(other);
  own->charId = 1;
  own->pkType = Char::PK_TYPE_1;
  settings.PkRulesConfigured = settings.AutoPkDanhSach = true;
  settings.PkTargetMode = 1, settings.PkPeopleRule = 1;
  Handle::StartTanSat(-1, -1);
  pass(60);
  const auto all = asked();
  const auto count = [&](std::pair<int, int> what) { return std::ranges::count(all, what); };
  // The mode stays refused for the whole minute. The hunt for the player must still be declared
  // again and again, and the requests for the mode must not pile up.
  EXPECT_GT(count({declare, 0}), 3);
  EXPECT_LE(count({panel, setMode}), 10);
}

TEST_F(HuntingRules, ZoneIsChangedIfAllMonstersAreBesideAnElite) {
  addKeeper();
  addMob(500)->rank = 1;
  settings.AvoidEliteBoss = true;
  // 2000 pixels is more than the distance between the two doors, so no place on the map is far
  // enough from the elite. The keeper is needed for the change of zone.
  settings.AvoidDistanceX = settings.AvoidDistanceY = 2000;
  Handle::StartTanSat(-1, -1);
  pass(3);
  EXPECT_FALSE(asked(zoneList).empty());
}

TEST_F(HuntingRules, PkPointsAreRemovedOneByOneDownToTheLimit) {
  item(257, 27, 9);
  settings.AutoHlct = true;
  settings.HlctPkThreshold = 4;
  own->pkPoints = 5;
  pass(5);
  EXPECT_EQ(asked(useItem).size(), 1) << "no second herb may be used before the reply to the first one";
  // At 4, the limit itself, one more herb is still used; at 3 the account must stop. The reply
  // played below is what allows the second use.
  own->pkPoints = 4;
  GameScr::slotFromServer(0);  // as if the server had answered
  pass(0.2);
  EXPECT_EQ(asked(useItem).size(), 1);
  own->pkPoints = 3;
  pass(2);
  EXPECT_TRUE(asked(useItem).empty());
}

}  // namespace
