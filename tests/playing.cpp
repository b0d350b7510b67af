// Playing by keyboard, mouse and touch: the whole program, with a flat map and monsters to fight.
#include "auto/auto_attack.h"
#include "auto/bag/AutoLoot.h"
#include "auto/npc_menu.h"
#include "buttons.h"
#include "game/character/char_panel.h"
#include "game/fight/attack_rules.h"
#include "game/fight/focus.h"
#include "game/fight/skill_slots.h"
#include "game/fight/skill_use.h"
#include "game/people/player_menu.h"
#include "game/world_map/MapScr.h"
#include "game_server.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "platform/Image.h"
#include "platform/RMS.h"
#include "rig.h"
#include "screen/hud/combat_hud.h"
#include "screen/hud/hud.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_touch.h"
#include "screen/menu/quick_menu.h"
#include "screen/own_control.h"
#include "server_role.h"
#include "settings/ClientSettings.h"
#include "social/ChatTextField.h"
#include "social/chat_line.h"
#include "social/messages/open_messages.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "ui/MsgDlg.h"
#include "world/Effect.h"
#include "world/NClass.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/camera.h"
#include "world/characters/MovePoint.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"
#include "world/effects/SkillPaint.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"

namespace {
// Account 0 enters the game while the members are set up, and me is its character. Tests put
// monsters, items or people near x = 300, use keys or taps, let time pass, and then count the
// requests that have reached the server. Further accounts join through enter() and stay in the
// background until they are shown.
struct Playing : testing::Test {
  static constexpr int ground = 192, width = 1440;
  Rig rig;
  const Ref<Char> me = enter(0);

  Playing() {
    GameScr::isSideMenuOpen = false;
    GameCanvas::altKeyMap = false;
  }

  // Puts the account into the game, with an armed character on flat ground.
  Ref<Char> enter(int tab) {
    rig.play(tab);
    // The map, the lists and the character belong to an account, so they must be set while that
    // account is the current one.
    return rig.in(tab, [&] {
      TileMap::setMapId(2);
      TileMap::setColumns(width / 24), TileMap::setRows(12);
      TileMap::setPixelWidth(width), TileMap::setPixelHeight(12 * 24);
      // The map has 60 x 12 empty tiles. The loop below makes one row of them solid, the one at
      // 192 / 24 = 8, and takes its positions in pixels.
      TileMap::getTiles() = TileMap::getTileBitsArray() = Array<int>(width / 24 * 12);
      for (int x = 0; x < width; x += 24) TileMap::setTileBitsAt(x, ground, TileMap::TILE_GROUND);
      auto own = Char::ownChar();
      own->x = 300, own->y = ground;
      own->state = Char::STATE_STAND;
      own->speed = 4, own->level = 10, own->taskId = 5;
      own->charId = 1;
      own->body = Array<Ref<Item>>(32);
      own->body[1] = make<Item>();
      own->bag = Array<Ref<Item>>(4);
      own->selectedSkill = skill(0);
      own->skills.addElement(own->selectedSkill);
      GameScr::getOnscreenSkills()[0] = own->selectedSkill;
      return own;
    });
  }
  // A skill that reaches 60 pixels, hits one target and can be used every 500 ms. The tests rely
  // on these numbers for their distances and waits. Each call also replaces the table of looks
  // with eight entries that share one look.
  static Ref<Skill> skill(int id, int type = SkillTemplate::ATTACK) {
    auto s = make<Skill>();
    s->template_ = make<SkillTemplate>();
    s->template_->id = id;
    s->template_->type = type;
    s->dx = s->dy = 60;
    s->maxTargets = 1;
    s->coolDown = 500;
    auto look = make<SkillPaint>();
    look->groundSteps.resize(9, SkillInfoPaint{.frame = 13});
    GameScr::skillPaints = Array<Ref<SkillPaint>>(8, look);
    return s;
  }
  static Ref<Mob> addMob(int x) {
    Mob::arrMobTemplate = Array<Ref<MobTemplate>>(1, make<MobTemplate>());
    Mob::arrMobTemplate[0]->images = Array<Ref<Image>>(4, Image::fromPixels({{30, 30}, std::vector<port::Color>(900)}));
    // The id is the monster's index in the list, which holds as long as a test doesn't remove
    // single monsters.
    auto mob = make<Mob>(MobStart{.mobId = GameScr::getMobs().size(),
                                  .currentHp = 100,
                                  .maxHp = 100,
                                  .x = x,
                                  .y = ground,
                                  .status = Mob::STANDING});
    mob->width = mob->height = 30;
    GameScr::getMobs().addElement(mob);
    return mob;
  }
  // The type also serves as the id of the template. The level is the lowest one at which a
  // character can drink the potion, and the character here has level 10.
  static Ref<Item> potion(int type, int level) {
    auto item = make<Item>();
    item->template_ = make<ItemTemplate>(type, type, 2, "Bình", "", level, 1, -1, true);
    item->quantity = 1;
    return item;
  }

  void pass(double seconds) { rig.pass(seconds); }

  // The number of requests with this command since the last call.
  int count(int tab, Cmd command) {
    // Tests also call this without using the result, to forget earlier requests before the part
    // that they measure.
    return int(rig.in(tab, [&] { return requestsOf(rig.play(tab), command); }).size());
  }
  // An empty text is found in any row, so hasToast("") tells whether there is a notice at all.
  bool hasToast(const std::string& part) {
    for (auto& row : InfoMe::getRows())
      if (row->text.find(part) != std::string::npos) return true;
    return false;
  }
};

TEST_F(Playing, AKeyMovesTheCharacterOnTheNextTick) {
  struct Case {
    int key, dx, dy;
  };
  for (auto [key, dx, dy] : {Case{'d', 1, 0}, {port::Right, 1, 0}, {'w', 0, -1}, {port::Up, 0, -1}, {'e', 1, -1}}) {
    // Each case starts from the same place on the ground. The two seconds at the end of the loop
    // give a jump the time to land.
    me->x = 300, me->y = ground, me->vx = me->vy = 0, me->dir = 1, me->state = Char::STATE_STAND;
    rig.hold(key);
    EXPECT_EQ(me->x > 300, dx > 0) << key;
    EXPECT_EQ(me->y < ground, dy < 0) << key;
    rig.letGo(key);
    pass(2);
    EXPECT_EQ(me->state, Char::STATE_STAND) << key;
  }
}

TEST_F(Playing, CastSendsOneAttackAtAnyFrameRate) {
  enter(1);
  for (const int tab : {0, 1})  // account 1 is in the background
    for (const double rate : {5, 120}) {
      rig.in(tab, [&] {
        auto own = Char::ownChar();
        own->mobFocus = addMob(own->x + 40);
        GameScr::attackWithCurrentSkill(false);
        EXPECT_TRUE(own->skillPaint);
      });
      // The attack goes out while the cast is running and not when it starts, so the count begins
      // here.
      count(tab, Cmd::AttackMobs);
      // At 5 frames per second this makes 4 frames, or 0.8 seconds; at 120 it makes 84, or 0.7
      // seconds. Both are long enough for the whole cast, and the attack must be neither skipped
      // by long frames nor repeated by short ones.
      for (int i = 0; i < std::max(3.0, rate * 0.7); i++) rig.frame(1 / rate);
      EXPECT_EQ(count(tab, Cmd::AttackMobs), 1) << "TAB " << tab << " at " << rate;
      EXPECT_FALSE(rig.in(tab, [] { return bool(Char::ownChar()->skillPaint); }));
    }
}

TEST_F(Playing, AttackUsesTheSkillThatWasCast) {
  auto& bar = GameScr::getOnscreenSkills();
  bar[1] = skill(3);
  me->skills.addElement(bar[1]);
  me->hp = me->maxHp = me->mp = me->maxMp = 100;
  me->mobFocus = addMob(340);
  requestsOf(rig.play());
  GameScr::attackWithCurrentSkill(false);
  ASSERT_TRUE(me->skillPaint);
  // The player chooses another skill while the first one is still being cast.
  GameScr::useSkillSlot(1);
  pass(1);
  std::string told;
  for (auto& r : requestsOf(rig.play()))
    if (r.is(Cmd::SelectSkill) || r.is(Cmd::AttackMobs))
      told += text(nameOf(Cmd(r.command)), r.is(Cmd::SelectSkill) ? text(":", int(r.body[1])) : "", " ");
  // The server uses the skill that it was told last. So the client must name skill 0 again right
  // before the attack, and then go back to skill 3, which the player has chosen.
  EXPECT_EQ(told, "SelectSkill:3 SelectSkill:0 AttackMobs SelectSkill:3 ");
  EXPECT_EQ(me->selectedSkill, bar[1]);
}

TEST_F(Playing, AutomaticAttackSendsEachAttackOnce) {
  me->mobFocus = addMob(340);
  GameScr::setIsTuDanh(true);
  count(0, Cmd::AttackMobs);
  // Shorter than the cooldown of 500 ms, so a second attack could only be a repetition of the
  // first.
  rig.run(0.45);
  EXPECT_EQ(count(0, Cmd::AttackMobs), 1);
}

TEST_F(Playing, DoublePressOfTheFireKeyAttacksUntilTheCharacterMoves) {
  addMob(340);
  rig.tick(3);
  rig.key(port::Enter);
  rig.key(port::Enter);
  pass(3);
  // In three seconds, a cooldown of 500 ms allows about six attacks. Four leave some room for the
  // time of the casts.
  EXPECT_GE(count(0, Cmd::AttackMobs), 4);
  rig.key('a');
  EXPECT_EQ(GameScr::getAutoAttackState(), 0);
}

TEST_F(Playing, CharacterCanWalkAgainWhenAFightEnds) {
  addMob(340);
  rig.tick(3);
  // Two presses start the automatic attack, and the third makes the character fight in place.
  // Ending the fight by other means than the key must lift this ban on walking too.
  for (int i = 0; i < 3; i++) rig.key(port::Enter);
  EXPECT_FALSE(GameScr::canWalk());
  GameScr::setAutoAttackState(0);
  EXPECT_TRUE(GameScr::canWalk());
}

TEST_F(Playing, FightInPlaceAllowsAWalkToASelectedNpcOrItem) {
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(1, make<NpcTemplate>());
  const auto townsman = make<Npc>(0, 1, 430, ground, 0);
  GameScr::getNpcs().addElement(townsman);
  ItemTemplates::addTemplate(make<ItemTemplate>(5, ItemType::food, 2, "Cơm", "", 1, 1, -1, true));
  const auto meal = make<ItemMap>(1, 5, 430, ground);
  GameScr::getItemMaps().addElement(meal);
  for (const bool talks : {false, true}) {
    me->x = 300;
    GameScr::clearNpcFocus(), me->itemFocus = nullptr;
    GameScr::setAutoAttackState(1);
    rig.key(port::Enter);
    ASSERT_FALSE(GameScr::canWalk());
    // Selects the NPC or the item. Locking the focus marks it as the player's own choice, as
    // opposed to one made by the automatic fight.
    const auto selectTarget = [&] {
      talks ? GameScr::selectNpc(townsman) : void(me->itemFocus = meal);
      GameScr::setFocusLocked(true);
    };
    selectTarget();
    pass(1);
    EXPECT_EQ(me->x, 300) << "selecting something while standing still must not make the character walk";
    selectTarget();
    // Only the attack key sends the character to the target, which is 130 pixels away, even though
    // fighting in place forbids it to walk after monsters.
    GameScr::attackWithCurrentSkill(false);
    pass(2);
    EXPECT_GT(me->x, 350) << talks;
  }
}

TEST_F(Playing, AMonsterThatEatsCandyIsFedAndNotFought) {
  TileMap::setMapId(130);
  me->mobFocus = addMob(340);
  // The monster gets its new template after addMob(), whose own template table has just one entry.
  me->mobFocus.get()->templateId = 144;
  GameScr::attackWithCurrentSkill(false);
  ASSERT_TRUE(GameCanvas::getMenu()->isShowing);
  pass(0.2);
  // The attack has opened a menu instead of starting a cast, and Enter takes its first entry.
  rig.key(port::Enter);
  pass(0.5);
  EXPECT_EQ(count(0, Cmd::GiveCandy), 1);
}

TEST_F(Playing, BossPreferenceAppliesToFightsByHand) {
  // Both monsters are within the reach of 60 pixels, and the common one is nearer. So a change to
  // the boss can only come from the preference.
  const auto common = addMob(340), boss = addMob(360);
  boss->isBoss = true;
  GameScr::setAutoAttackState(1);
  for (const bool isWanted : {false, true}) {
    rig.in(0, [&] { ClientSettings::getPreferences().PriorityBoss = isWanted; });
    me->mobFocus = common;
    pass(0.1);
    EXPECT_EQ(me->mobFocus.get(), isWanted ? boss : common);
  }
}

TEST_F(Playing, MissingManaIsReportedNowAndThen) {
  addMob(340);
  me->selectedSkill->manaUse = 10;
  GameScr::setAutoAttackState(1);
  // The listener stays registered after this function has returned, so its counter must not be a
  // local variable that ends with the test.
  static int notices = 0;
  InfoMe::listeners.push_back([](auto&, bool) { notices++; });
  pass(9);
  // The fight tries to attack all the time, but nine seconds may bring only two notices.
  EXPECT_EQ(notices, 2);
}

TEST_F(Playing, BackgroundCharacterFightsAndIgnoresKeys) {
  enter(1);
  rig.in(1, [] {
    addMob(340);
    GameScr::setAutoAttackState(1);
  });
  // The key belongs to account 0, which is in front. It must walk while account 1 stays at 300 and
  // goes on fighting.
  rig.hold('d');
  pass(3);
  EXPECT_GE(count(1, Cmd::AttackMobs), 4);
  EXPECT_EQ(rig.in(1, [] { return Char::ownChar()->x; }), 300);
  EXPECT_GT(me->x, 400);
}

TEST_F(Playing, FightGoesOnBehindDialogsAndPanels) {
  addMob(340);
  GameScr::setAutoAttackState(1);
  // Each entry covers the world with something that takes keys or taps. The first one covers
  // nothing and shows that the fight itself works.
  const std::pair<const char*, std::function<void()>> covers[] = {
      {"nothing", [] {}},
      {"a request",
       [] { GameCanvas::showQuestion(Asker::Others, "Kết bạn?", make<Command>("Có"), make<Command>("Không")); }},
      {"a menu", GameScr::openQuickMenu},
      {"a chat line", GameScr::openChat},
      {"the messages", GameScr::openMessages},
      {"the bag and its keys", [this] { GameScr::openOwnCharPanelFromMenu(), rig.key(port::Right); }},
      {"the map", GameScr::openWorldMap}};
  for (auto& [name, cover] : covers) {
    cover();
    // The attacks from before the cover and from its first half second don't count.
    pass(0.5), count(0, Cmd::AttackMobs);
    pass(3);
    EXPECT_GE(count(0, Cmd::AttackMobs), 4) << name;
    // Closes whatever the entry has opened, so that the next one is tested alone.
    GameCanvas::endDialogs();
    GameCanvas::getMenu()->isShowing = false;
    ChatTextField::instance()->closeAndKeepDraft();
    GameScr::closeAllPanels();
  }
}

TEST_F(Playing, KeysWorkBetweenTwoAttacks) {
  const auto first = addMob(340), second = addMob(350);
  me->mobFocus = first;
  // With three seconds between two blows, the keys below are pressed during the wait after the
  // first one.
  me->selectedSkill->coolDown = 3000;
  me->bag[2] = potion(ItemType::hpPotion, 1);
  GameScr::loadCamera();
  GameScr::setAutoAttackState(1);
  pass(1.5), count(0, Cmd::UseItem);
  me->hp = 10;
  rig.key('6');
  EXPECT_EQ(count(0, Cmd::UseItem), 1) << "a potion key must work between two blows";
  rig.key(port::F2);
  EXPECT_EQ(me->mobFocus.get(), second);
  // The first Enter changes the running fight to one in place, and the second one ends it.
  rig.key(port::Enter);
  EXPECT_TRUE(GameScr::isFireHold());
  rig.key(port::Enter);
  EXPECT_EQ(GameScr::getAutoAttackState(), 0);
}

TEST_F(Playing, NextTargetIsSelectedAfterTheCurrentAttack) {
  const auto first = addMob(340), second = addMob(350);
  me->mobFocus = first;
  GameScr::loadCamera();
  GameScr::setAutoAttackState(1);
  // Goes on frame by frame until a cast has begun, so that F2 is pressed in the middle of it. The
  // limit of 100 keeps a fight that doesn't start from hanging the test.
  for (int i = 0; i < 100 && !me->skillPaint; i++) rig.frame();
  ASSERT_TRUE(me->skillPaint);
  rig.key(port::F2);
  pass(1);
  EXPECT_EQ(me->mobFocus.get(), second);
}

// A tap on a button must not reach what lies behind the button, and must not count again in the next tick.
TEST_F(Playing, TapCountsOnce) {
  const auto button = GameScr::quickMenuButton();
  const int x = button.x + button.w / 2, y = button.y + button.h / 2;
  const auto mob = addMob(GameScr::getCameraX() + x);
  // Puts the monster right behind the button: its position is the button's place on the screen
  // plus that of the camera. Its y is at its feet, so 10 pixels more bring its body under the
  // finger.
  mob->y = GameScr::getCameraY() + y + 10;
  me->mobFocus = nullptr;
  const auto tap = [&] {
    rig.frame(0.2);
    // Press and release both come between two frames. The next frame then runs six ticks, and if
    // more than one of them saw the tap, the menu would open and close again.
    GameCanvas::pointerPressed(x, y);
    GameCanvas::pointerReleased(x, y);
    rig.frame(0.2);  // six ticks
  };
  tap();
  EXPECT_TRUE(GameScr::isQuickMenuOpen);
  EXPECT_FALSE(GameScr::isFocusLocked());
  tap();
  EXPECT_FALSE(GameScr::isQuickMenuOpen);
  tap();
  rig.key(port::Escape);
  EXPECT_FALSE(GameScr::isQuickMenuOpen);
}

TEST_F(Playing, PressOnAPanelClosedByEscapeDoesNotTapWhatIsBelow) {
  const auto button = GameScr::quickMenuButton();
  const int x = button.x + button.w / 2, y = button.y + button.h / 2;
  // One opens a menu, the other the panel of the F1 key. Both must behave in the same way.
  const std::function<void()> openers[] = {[] {
                                             MyVector<Command> list;
                                             list.addElement(make<Command>("Mục", [] {}));
                                             GameCanvas::getMenu()->startAt(list);
                                           },
                                           [&] { rig.key(port::F1); }};
  for (auto& open : openers) {
    open();
    rig.run(2);  // the player reads what has opened
    rig.press(x, y);
    // Escape closes what is open while the finger is still down. The release then comes over the
    // button of the quick menu, but the press wasn't meant for it.
    rig.key(port::Escape), rig.tick(3);
    EXPECT_TRUE(GameCanvas::isInWorld());
    rig.release(x, y), rig.tick(3);
    // Checks the menu and closes it in one step, so that a failure of the first case doesn't spoil
    // the second.
    EXPECT_FALSE(std::exchange(GameScr::isQuickMenuOpen, false));
  }
}

TEST_F(Playing, BrokenCharacterStopsNeitherMonstersNorNotices) {
  Effect::templates = Array<Ref<EffectTemplate>>(1, make<EffectTemplate>());
  auto broken = make<Char>();
  broken->effects.addElement(make<Effect>(0, 0, 60000, 0));
  // An effect without its template can't be updated like the others. This must not end the tick
  // for the rest: within five seconds the monster must leave HURT and the notice must go.
  broken->effects.elementAt(0)->template_ = nullptr;
  broken->hp = 1;
  GameScr::getCharsInMap().addElement(broken);
  const auto mob = addMob(340);
  mob->startHurt();
  InfoMe::showSystemMessage("Xin chào");
  pass(5);
  EXPECT_NE(mob->status, Mob::HURT);
  EXPECT_TRUE(InfoMe::isEmpty()) << "the notice must have been shown and removed, although a character has broken data";
}

TEST_F(Playing, TheAutomaticPkModeOfOneAccountIsSentOnce) {
  enter(1);
  // The preferences belong to an account, so only account 1 may send the mode, though it is in the
  // background.
  rig.in(1, [] {
    ClientSettings::getPreferences().isAutoPK = true;
    ClientSettings::getPreferences().autoPkMode = 2;
  });
  pass(2);
  EXPECT_EQ(count(1, Cmd::PkMode), 1);
  EXPECT_EQ(count(0, Cmd::PkMode), 0);
  // The server doesn't know the mode of a new connection, so this event must cause a second
  // request.
  rig.in(1, [] { runEvent(Moment::Reconnected); });
  pass(2);
  EXPECT_EQ(count(1, Cmd::PkMode), 1) << "after a reconnect the PK mode must be sent again";
}

TEST_F(Playing, PlayerChosenFromTheListIsTheOnlyTarget) {
  ClientSettings::getPreferences().nhanvat = true;
  GameScr::loadCamera();
  // The monsters stand close to the player, where they could easily become the target instead.
  addMob(410), addMob(420);
  const auto player = make<Char>();
  player->charId = 7, player->name = "Naruto", player->x = 400, player->y = ground;
  GameScr::getCharsInMap().addElement(player);
  rig.tick(2);
  // The list of players is at the right edge of the screen, just below the countdowns, and this is
  // its first row.
  rig.tap(GameCanvas::width - 60, GameScr::countdownsBottom() + 5);
  EXPECT_EQ(me->charFocus.get(), player);
  EXPECT_FALSE(me->mobFocus) << "a monster must not stay selected when a player is chosen from the list";

  // The player is now 80 pixels above the ground. The character may take over his x but not his y,
  // or it would stand in the air.
  player->y = player->serverY = ground - 80;  // the other player jumps
  player->serverX = player->x;
  rig.tap(GameCanvas::width - 60, GameScr::countdownsBottom() + 5);
  pass(2);
  EXPECT_EQ(me->y, ground) << "a character that goes to a jumping player must stand on the ground";

  me->startDying(300, ground);
  pass(2);
  rig.tap(GameCanvas::width - 60, GameScr::countdownsBottom() + 5);
  EXPECT_EQ(me->x, 300) << "a dead character must not go to another player";
}

TEST_F(Playing, HeldKeyMovesOnlyTheAccountWhereItWasPressed) {
  const auto other = enter(1);
  rig.hold('d');
  // The key is still down when the other account comes to the front. That account has not seen the
  // press and must not walk.
  rig.show(1);
  pass(1);
  EXPECT_EQ(other->x, 300);
}

TEST_F(Playing, APotionThatCannotBeDrunkSaysWhy) {
  struct Case {
    Ref<Item> potion;
    int hp, drunk;
    std::string notice;
  };
  // The level of the character is 10, so the potion for level 11 is refused. An empty place in the
  // bag gives a notice of its own.
  for (auto& c : {Case{potion(16, 10), 50, 1, ""},
                  {potion(16, 10), 100, 1, ""},  // also with full health, because its effect may last for a while
                  {potion(16, 11), 50, 0, "Level"},
                  {nullptr, 50, 0, "Đã hết"}}) {
    InfoMe::getRows().removeAllElements();
    count(0, Cmd::UseItem);
    pass(0.5);
    me->bag[2] = c.potion, me->hp = c.hp;
    rig.key('6');
    EXPECT_EQ(count(0, Cmd::UseItem), c.drunk) << c.notice;
    // The cases without a text expect no notice of any kind.
    EXPECT_EQ(hasToast(c.notice), !c.notice.empty()) << c.notice;
  }
  // At 10 hit points, five presses that are 0.2 seconds apart must all drink, and the nine potions
  // are more than enough for them.
  me->bag[2] = potion(16, 10), me->hp = 10;
  me->bag[2]->quantity = 9;
  for (int i = 0; i < 5; i++) rig.key('6'), pass(0.2);
  EXPECT_EQ(count(0, Cmd::UseItem), 5) << "with few hit points, every press must drink a potion";
}

TEST_F(Playing, PotionKeysWorkDuringAWaitAndAWalk) {
  me->bag[2] = potion(16, 10);
  count(0, Cmd::UseItem);
  me->hp = 50;
  InfoDlg::showWait("");
  rig.key('6');
  // The key must neither be lost nor end the wait.
  EXPECT_TRUE(InfoDlg::isWaiting());
  EXPECT_EQ(count(0, Cmd::UseItem), 1) << "a potion key must work while the client waits for a reply";
  InfoDlg::hide();
  pass(0.5);
  me->hp = 50;
  me->currentMove = make<MovePoint>(900, ground);
  // The potion key and the key for the next skill leave the walk alone. Only a key that moves the
  // character, such as the one below, ends it.
  for (char key : {'6', 'p'}) rig.key(key);
  EXPECT_EQ(count(0, Cmd::UseItem), 1);
  EXPECT_TRUE(me->currentMove) << "drinking must not stop a walk";
  rig.key('d');
  EXPECT_FALSE(me->currentMove);
}

// ---- Distance to the target

TEST_F(Playing, CharacterWalksToATargetOutOfReach) {
  struct Case {
    const char* what;
    int dx, dy;  // position of the monster, from the character
    bool isHit;
  };
  // The cases lie on both sides of the limits: 60 pixels to the side are within reach and 61 are
  // not, and a monster may be 10 pixels lower but not 11.
  for (auto& [what, dx, dy, isHit] : {Case{"beside", 40, 0, true},
                                      {"at the end of the reach", 60, 0, true},
                                      {"a pixel out of reach", 61, 0, false},
                                      {"a step below", 30, 10, true},
                                      {"far below", 30, 11, false}}) {
    const auto mob = addMob(me->x + dx);
    mob->y += dy;
    me->currentMove = nullptr;
    me->mobFocus = mob;
    // This call does more than its name says: if the target is out of reach, it also starts a walk
    // there. That is why currentMove is cleared before each case.
    EXPECT_EQ(GameScr::canAttackFocus(), isHit) << what;
    EXPECT_EQ(bool(me->currentMove), !isHit) << what;
  }
}

// ToggleOption() reverses an option, so each one is asked first. The result is the same whatever
// was switched on before: everything is picked up, from any distance.
void pickEverythingUp() {
  for (int option : {AutoLoot::Nothing, AutoLoot::Near})
    if (AutoLoot::IsOn(option)) AutoLoot::ToggleOption(option);
  if (!AutoLoot::IsOn(AutoLoot::Everything)) AutoLoot::ToggleOption(AutoLoot::Everything);
}

TEST_F(Playing, UnreachableItemIsGivenUpForAWhile) {
  pickEverythingUp();
  ItemTemplates::addTemplate(make<ItemTemplate>(7, 1, 2, "Kiếm", "", 1, 1, 1, false));
  const auto mob = addMob(330);
  me->mobFocus = mob;
  GameScr::getItemMaps().addElement(make<ItemMap>(5, 7, 900, ground));
  count(0, Cmd::PickUp);
  pass(0.1);
  // The item is 600 pixels away, but the character is there after 0.1 seconds, as it is moved at
  // once and doesn't walk.
  EXPECT_EQ(me->x, 900);
  EXPECT_FALSE(Char::stepTo(100, -1)) << "while the character fetches an item, nothing else may move it";
  pass(2);
  // After some vain requests the character must be back where it was, with the same target, so
  // that its fight can go on.
  EXPECT_EQ(me->x, 300);
  EXPECT_EQ(me->mobFocus.get(), mob);
  EXPECT_LE(count(0, Cmd::PickUp), 6) << "an item must be requested every 300 ms at most";
  pass(3);
  // The item rests for these three seconds and is tried again within the next three.
  EXPECT_EQ(count(0, Cmd::PickUp), 0);
  pass(3);
  EXPECT_GT(count(0, Cmd::PickUp), 0);
}

TEST_F(Playing, WalkingPlayerIsNotPulledBackByItems) {
  pickEverythingUp();
  ItemTemplates::addTemplate(make<ItemTemplate>(7, 1, 2, "Kiếm", "", 1, 1, 1, false));
  GameScr::getItemMaps().addElement(make<ItemMap>(5, 7, 900, ground));
  pass(0.1);
  ASSERT_EQ(me->x, 900);
  rig.hold('d');
  // Eight seconds are longer than the rest of an item that couldn't be picked up. So it would be
  // tried again during this walk, and the character would be back at 900.
  pass(8);
  EXPECT_GT(me->x, 1000) << "a character that the player moves must not go back for an item";
}

// The character often walks to items that it picks up automatically. If the player chooses another target meanwhile, it
// must go there instead.
TEST_F(Playing, TargetChosenByThePlayerComesBeforeAnItem) {
  pickEverythingUp();
  ItemTemplates::addTemplate(make<ItemTemplate>(7, 1, 2, "Kiếm", "", 1, 1, 1, false));
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(1, make<NpcTemplate>());
  Npc::npcTemplates[0]->name = "Lái đò";
  GameScr::getNpcs().addElement(make<Npc>(0, 1, 860, ground, 0));
  const auto npc = GameScr::getNpcs().elementAt(0);
  // The player can choose the NPC in the menu of all NPCs, or select him with the keyboard while
  // the character is on its way.
  const std::function<void()> ways[] = {[] { openNpcMenu(), press("Lái đò"); },
                                        [&] { rig.key(port::Down), GameScr::selectNpc(npc); }};
  for (auto& choose : ways) {
    me->x = 300, GameScr::clearNpcFocus();
    GameScr::getItemMaps().removeAllElements();
    GameScr::getItemMaps().addElement(make<ItemMap>(5, 7, 900, ground));
    // The choice must come while the character is fetching the item, or there would be nothing to
    // interrupt.
    rig.until([] { return GameScr::isHutPickActive(); });
    choose();
    pass(0.5);
    EXPECT_FALSE(GameScr::isHutPickActive());
    EXPECT_EQ(me->npcFocus.get(), npc);
  }
}

TEST_F(Playing, ItemOfAnotherPlayerIsRequestedOnce) {
  pickEverythingUp();
  ItemTemplates::addTemplate(make<ItemTemplate>(7, 1, 2, "Kiếm", "", 1, 1, 1, false));
  GameScr::getItemMaps().addElement(make<ItemMap>(5, 7, 900, ground));
  pass(0.1);
  InfoMe::showSystemMessage("Lan muốn xin vào nhóm");
  pass(0.1);
  EXPECT_EQ(me->x, 900) << "a message about something else must not count as a refusal of the item";
  // This message from the server does refuse the item, so the character goes back at once instead
  // of asking again.
  tell(Cmd::Toast, [](myWriter& w) { w.writeUTF("Vật phẩm của người khác"); });
  pass(0.1);
  EXPECT_EQ(me->x, 300);
  // An item that is merely out of reach would be tried again after a few seconds. This one must
  // not be, so the first request stays the only one.
  pass(14);
  EXPECT_EQ(count(0, Cmd::PickUp), 1);
}

TEST_F(Playing, TapOnTheSelectedMonsterAttacksIt) {
  const auto mob = addMob(me->x + 40);
  GameScr::loadCamera();
  pass(1);  // until monster and camera stand still
  const auto tap = [&] {
    // A tap is given in screen coordinates, so the camera's position is subtracted. Ten pixels
    // above the feet is inside the monster's body.
    rig.tap(mob->getX() - GameScr::getCameraX(), mob->getY() - 10 - GameScr::getCameraY());
    // Longer than the cooldown, so that the second tap isn't refused because of the first.
    pass(0.6);
    return count(0, Cmd::AttackMobs);
  };
  EXPECT_EQ(tap() + tap(), 2) << "each tap must attack, because the nearest monster is selected already";
}

TEST_F(Playing, PlayerInFrontOfAnNpcDoesNotBlockIt) {
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(1, make<NpcTemplate>());
  const auto townsman = make<Npc>(0, 1, me->x + 40, ground, 0);
  GameScr::getNpcs().addElement(townsman);
  const auto stranger = make<Char>();
  // The stranger stands exactly where the NPC is, so the tap hits both. The NPC is selected
  // already and must get it.
  stranger->charId = 7, stranger->x = townsman->x, stranger->y = ground, stranger->hp = 1;
  GameScr::getCharsInMap().addElement(stranger);
  GameScr::loadCamera();
  pass(1);
  me->charFocus = nullptr;
  me->npcFocus = townsman;
  rig.tap(townsman->x - GameScr::getCameraX(), ground - 10 - GameScr::getCameraY());
  pass(0.6);
  EXPECT_EQ(count(0, Cmd::NpcMenu), 1);
}

TEST_F(Playing, NpcLandsOnTheGroundAlsoOutOfView) {
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(1, make<NpcTemplate>());
  enter(1);
  for (const int tab : {0, 1}) {
    // He starts 60 pixels above the ground and must fall in the account that isn't shown, too.
    const auto townsman = make<Npc>(0, 1, 400, ground - 60, 0);
    rig.in(tab, [&] { GameScr::getNpcs().addElement(townsman); });
    pass(1);
    EXPECT_NEAR(townsman->y, ground, 5) << tab;
  }
}

TEST_F(Playing, TaskItemIsPickedUpBeforeNearerItems) {
  for (const int option : {AutoLoot::Yen, AutoLoot::TaskItems, AutoLoot::Near}) AutoLoot::ToggleOption(option);
  ItemTemplates::addTemplate(make<ItemTemplate>(12, 19, 2, "Yên", "", 1, 1, 1, true));
  ItemTemplates::addTemplate(make<ItemTemplate>(23, 24, 2, "Nấm", "", 1, 1, 1, true));
  // The money is 5 pixels away and the task item 30. The first request must still be for item 6,
  // the task item.
  GameScr::getItemMaps().addElement(make<ItemMap>(5, 12, me->x + 5, ground));
  GameScr::getItemMaps().addElement(make<ItemMap>(6, 23, me->x + 30, ground));
  pass(0.2);
  EXPECT_EQ(rig.play().next(Cmd::PickUp).reader().readShort(), 6);
}

TEST_F(Playing, RepeatedAttackKeyStartsNoTalk) {
  Npc::npcTemplates = Array<Ref<NpcTemplate>>(1, make<NpcTemplate>());
  GameScr::getNpcs().addElement(make<Npc>(0, 1, me->x + 10, ground, 0));
  const auto mob = addMob(me->x + 40);
  // Waits, presses the attack key and returns how many talks this has started.
  const auto talksAfterEnter = [&](double pause) {
    pass(pause);
    rig.key(port::Enter);
    return count(0, Cmd::NpcMenu);
  };
  me->mobFocus = mob;
  EXPECT_EQ(talksAfterEnter(0), 0);
  GameScr::getMobs().removeAllElements();
  me->mobFocus = nullptr;
  me->npcFocus = GameScr::getNpcs().elementAt(0);
  // The four presses take 1.2 seconds in all, yet none of them starts a talk, since each one comes
  // 0.3 seconds after the one before. What counts is the pause since the last press, and a full
  // second is enough.
  for (int i = 0; i < 4; i++) EXPECT_EQ(talksAfterEnter(0.3), 0);
  EXPECT_EQ(talksAfterEnter(1), 1);
}

TEST_F(Playing, RepeatedAttackKeyOpensNoRevivalMenu) {
  me->mobFocus = addMob(me->x + 40);
  rig.key(port::Enter);
  // The character dies in the middle of a fight, while the player is still pressing the key. A
  // menu that opened now would take the next press as a choice.
  me->hp = 0;
  for (int i = 0; i < 4; i++) {
    pass(0.3);
    rig.key(port::Enter);
    EXPECT_FALSE(GameCanvas::getMenu()->isShowing);
  }
  pass(1);
  rig.key(port::Enter);
  EXPECT_TRUE(GameCanvas::getMenu()->isShowing);
}

// ---- The buttons of a fight

TEST_F(Playing, RevivalSkillIsOfferedForADeadPlayer) {
  const auto other = make<Char>();
  other->charId = 8, other->name = "Lan", other->x = me->x + 20, other->y = ground;
  GameScr::getCharsInMap().addElement(other);
  // The same skill goes on button 1 and into the list of shortcuts.
  me->shortcutSkills.addElement(GameScr::getOnscreenSkills()[1] = skill(1, SkillTemplate::REVIVE));
  me->hp = 100;
  for (const bool isDead : {false, true}) {
    other->state = isDead ? Char::STATE_DEAD : Char::STATE_STAND;
    me->charFocus = other;
    GameScr::openPlayerActionMenu();
    auto& menu = *GameCanvas::getMenu();
    const bool isOffered = std::ranges::any_of(menu.commands, [](auto& row) { return row->caption == "Phục hồi"; });
    EXPECT_EQ(isOffered, isDead);
    menu.isShowing = false;
    GameScr::useSkillSlot(1);
    // One request if the other player is dead, none if he is alive, although the button is pressed
    // both times.
    EXPECT_EQ(count(0, Cmd::SkillOnPlayer), isDead);
  }
}

TEST_F(Playing, MenuChoiceAppliesOnlyToThePlayerOfTheMenu) {
  const auto addPlayer = [](int id) {
    const auto other = make<Char>();
    other->charId = id, other->x = 300, other->y = ground;
    GameScr::getCharsInMap().addElement(other);
    return other;
  };
  me->charFocus = addPlayer(8);
  GameScr::openPlayerActionMenu();
  // The menu was opened for player 8 and must keep him, whoever is in focus when a row is chosen.
  me->charFocus = addPlayer(9);  // as automatic fighting may do
  for (auto& row : GameCanvas::getMenu()->commands.copy())
    if (row->caption == "Giao dịch") row->performAction();
  EXPECT_EQ(rig.play().next(Cmd::AskTrade).reader().readInt(), 8);
}

TEST_F(Playing, AutomaticRevivalIsForThePlayerChosenLast) {
  me->nClass = make<NClass>();
  me->nClass->classId = ClassId::healer;
  // Opens the menu for a player with this id, uses the row for automatic revival and returns the
  // caption that it had before.
  const auto press = [&](int id) {
    const auto other = make<Char>();
    other->charId = id;
    GameScr::getCharsInMap().addElement(other);
    me->charFocus = other;
    GameScr::openPlayerActionMenu();
    std::string caption;
    for (auto& row : GameCanvas::getMenu()->commands.copy())
      if (row->caption.starts_with("Tự Hồi Sinh")) caption = row->caption, row->performAction();
    GameCanvas::getMenu()->isShowing = false;
    return caption;
  };
  for (const int id : {8, 9}) {  // player 9 replaces player 8
    // Revival is already on for player 8 when the menu opens for player 9. The row must still
    // offer to switch it on, because it is about this player, and the choice replaces the old one.
    EXPECT_EQ(press(id), "Tự Hồi Sinh: Bật");
    EXPECT_EQ(Char::getReviveTargetId(), id);
    EXPECT_TRUE(ClientSettings::getPreferences().isAResuscitate);
  }
  EXPECT_EQ(press(9), "Tự Hồi Sinh: Tắt");
  EXPECT_FALSE(ClientSettings::getPreferences().isAResuscitate);
}

TEST_F(Playing, EnterAttacksAgainAfterABuff) {
  me->hp = me->maxHp = me->mp = me->maxMp = 100;
  auto& bar = GameScr::getOnscreenSkills();
  // Each of these three buttons has a reason not to work: the first has a cooldown of 45 seconds,
  // the second needs 1000 mana out of 100, and the third needs a dead player.
  bar[1] = skill(1, SkillTemplate::ON_ONESELF), bar[2] = skill(2, SkillTemplate::ON_ONESELF);
  bar[3] = skill(3, SkillTemplate::REVIVE);
  bar[1]->coolDown = 45000, bar[2]->manaUse = 1000;
  struct Case {
    const char* what;
    int key, casts;
  };
  // The order matters: the second case relies on the cooldown that the first one has started. Key
  // 2 is button 1 of the bar, and so on.
  for (auto [what, key, casts] : {Case{"a shield", '2', 1},
                                  {"while it cools down", '2', 0},
                                  {"without the mana for it", '3', 0},
                                  {"nobody is dead", '4', 0},
                                  {"the next skill", 'p', 0}}) {
    me->mobFocus = addMob(me->x + 40);
    count(0, Cmd::AttackMobs), count(0, Cmd::SkillOnSelf);
    rig.key(key);
    EXPECT_EQ(count(0, Cmd::SkillOnSelf), casts) << what;
    pass(1);
    rig.key(port::Enter);
    pass(0.6);
    // Whatever the key has done or failed to do, Enter must attack the monster and not repeat the
    // other skill.
    EXPECT_EQ(count(0, Cmd::AttackMobs), 1) << what;
  }
}

TEST_F(Playing, ButtonsKeepTheirPlaceInsideTheScreen) {
  // Saves a position in the record of this account and returns where the buttons then are. Each
  // record below is given to another account, so that no earlier layout plays a part.
  const auto placeIn = [&](int tab, const std::string& record) {
    return rig.in(tab, [&] {
      RMS::saveString("combatHudPosition", record);
      return GameScr::layoutCombatHud().bounds;
    });
  };
  const auto usual = placeIn(0, "");
  EXPECT_EQ(placeIn(1, "-40,-10").x, usual.x - 39)
      << "the buttons must stop at the edge of the screen, a pixel from their usual place";
  EXPECT_EQ(placeIn(2, "-4000,0").x, 0);
  int tab = 3;
  // A record with one number, with three, or with something that isn't a number is ignored as a
  // whole.
  for (auto damaged : {"-40", "-40,10,5", "a,5"}) EXPECT_EQ(placeIn(tab++, damaged), usual) << damaged;
}

TEST_F(Playing, TheButtonsAreDraggedOnlyAfterAStillPress) {
  const auto attackButton = [] { return GameScr::layoutCombatHud().buttons[GameScr::AttackButton]; };
  // Holds the button still for this time, drags it 30 pixels to the left, from x + 20 to x - 10,
  // and returns how far it has moved.
  const auto pressAndDrag = [&](double still) {
    const auto at = attackButton();
    GameCanvas::pointerPressed(at.x + 20, at.y + 20);
    pass(still);
    GameCanvas::pointerDragged(at.x - 10, at.y + 20);
    pass(0.1);
    GameCanvas::pointerReleased(at.x - 10, at.y + 20);
    pass(0.1);
    return at.x - attackButton().x;
  };
  EXPECT_EQ(pressAndDrag(1), 0);
  // A press of one second is not enough to drag, but one of 3.2 seconds is. The new place is saved
  // as the distance from the usual one, hence the -30 below.
  EXPECT_NEAR(pressAndDrag(3.2), 30, 1);
  EXPECT_TRUE(RMS::loadString("combatHudPosition")->starts_with("-30,"));
}

TEST_F(Playing, TapBetweenTheButtonsReachesTheWorld) {
  pass(1);  // until the camera stands still
  const auto bounds = GameScr::layoutCombatHud().bounds;
  const int x = bounds.x + 12, y = bounds.y + 12;
  // The point is inside the rectangle around the buttons but on none of them.
  ASSERT_EQ(GameScr::hitCombatHudButton(x, y), -1);
  // The item lies behind this point, so the tap can select it only if the gap lets it through to
  // the world.
  const auto item = make<ItemMap>(6, 23, x + GameScr::getCameraX(), y + GameScr::getCameraY() + 8);
  GameScr::getItemMaps().addElement(item);
  rig.tap(x, y);
  EXPECT_EQ(me->itemFocus.get(), item);
}
}  // namespace
