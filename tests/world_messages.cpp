// Messages about the world: monsters, characters and items on the ground.
#include <gtest/gtest.h>

#include "game/fight/focus.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "screen/own_control.h"
#include "social/ChatPopup.h"
#include "stage.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/Effect.h"
#include "world/NClass.h"
#include "world/TimecountDown.h"
#include "world/effects/hit_effects.h"
#include "world/kinds.h"

namespace {
using WriteBody = std::function<void(myWriter&)>;

// Commands whose body begins with the id of a monster, or of a player.
constexpr Cmd aboutMobs[] = {Cmd::MobReturn, Cmd::MobDeath,    Cmd::MobStrikesOwn, Cmd::MobStrikesPlayer,
                             Cmd::MobHit,    Cmd::StrikeDummy, Cmd::MobVanishes,   Cmd::MobHeadIcon,
                             Cmd::MobHeld,   Cmd::MobBurning,  Cmd::MobFrozen,     Cmd::MobDazed};
// clang-format off
constexpr Cmd aboutPlayers[] = {
    Cmd::PlayerDeath, Cmd::Step, Cmd::PlayerLeaves, Cmd::AttackBoth, Cmd::AttackMobs, Cmd::AttackPlayers,
    Cmd::PlayerVitals, Cmd::Leap, Cmd::HuntPlayer, Cmd::HuntOver, Cmd::PetAttack, Cmd::PlayerRevival,
    Cmd::DroppedByPlayer, Cmd::PlayerLevel, Cmd::PlayerLife, Cmd::PlayerHp, Cmd::PlayerRegeneration, Cmd::PlayerHead,
    Cmd::PlayerWeapon, Cmd::PlayerBody, Cmd::PlayerLegs, Cmd::PlayerWings, Cmd::PlayerBack, Cmd::PlayerLook,
    Cmd::PlayerRevived, Cmd::PlayerPkMode, Cmd::AcceptClanInvitation, Cmd::PlayerValues, Cmd::PlayerPet,
    Cmd::BeginPlayerEffect, Cmd::ReplacePlayerEffect, Cmd::EndPlayerEffect};
// clang-format on

struct WorldMessages : testing::Test {
  // Members are set up in the order of declaration, and `me` is taken from `stage`, so `stage` has
  // to stay above it.
  Stage stage;
  const Ref<Char> me = stage.own();

  // Takes plain ints so that a test can also pass values above 32767. For example, 50000 keeps its
  // 16 bits on the way and counts as 50000 if the reader takes the short as unsigned.
  static void writeShorts(myWriter& w, std::initializer_list<int> values) {
    for (int v : values) w.writeShort(v);
  }
  static void writeInts(myWriter& w, std::initializer_list<int> values) {
    for (int v : values) w.writeInt(v);
  }
  // Brings a player into the map by sending the same message that the server would send, so the
  // order and width of the fields must match what the handler reads. The maximum of the hit points
  // is fixed at 100. `looks` is the number of trailing shorts; a smaller number gives a message
  // that ends early but is still acceptable.
  static void enter(int id, int hp, int x, const std::string& name = "Sakura", int looks = 15) {
    GameScr::classes = {make<NClass>()};
    tell(Cmd::PlayerEnters, [&](myWriter& w) {
      w.writeInt(id);
      w.writeUTF("");
      for (int b : {0, 0, 0, 0}) w.writeByte(b);
      w.writeShort(2);
      w.writeUTF(name);
      writeInts(w, {hp, 100});
      w.writeByte(5);
      writeShorts(w, {-1, -1, -1});
      w.writeByte(-1);
      writeShorts(w, {x, Stage::ground, 0, 0});
      for (int b : {0, 1, 0}) w.writeByte(b);
      for (int i = 0; i < looks; i++) w.writeShort(-1);
    });
  }
  // Texts that have lived through a tick have a greater age and are passed over, so call this
  // right after the message, before the stage ticks. If several texts are new, the last one wins;
  // if none is, the result is empty.
  static std::string lastFlyText() {
    std::string last;
    for (auto& t : GameScr::getFlyTexts())
      if (t.age == 0) last = t.text;
    return last;
  }
  // Errors in handling a message don't reach the test as exceptions; they are counted by their
  // label in the host's log.
  int failures() const { return stage.machine.host.logged("[Controller]"); }
};

TEST_F(WorldMessages, AMonsterIsHitDiesDropsAndComesBack) {
  auto mob = stage.addMob(300);
  tell(Cmd::MobHit, [](myWriter& w) { w.writeByte(0), writeInts(w, {40, -1}), w.writeByte(1); });
  EXPECT_EQ(mob->currentHp, 40);
  EXPECT_EQ(lastFlyText(), "-32768");  // -1 stands for 32768, which a short can't hold

  // The four shorts at the end describe the dropped item, and the last two of them are its place.
  // This part is optional: the same command without it, further down, leaves the ground as it was.
  const auto die = [](myWriter& w) {
    w.writeByte(0), w.writeInt(40), w.writeByte(0);
    writeShorts(w, {7, 3, 320, Stage::ground});
  };
  tell(Cmd::MobDeath, die);
  ASSERT_EQ(GameScr::getItemMaps().size(), 1);
  // The item lies there at once, but the monster needs some ticks of dying before its status
  // becomes GONE.
  stage.tick(60);
  EXPECT_EQ(mob->status, Mob::GONE);
  const auto item = GameScr::getItemMaps().elementAt(0);
  EXPECT_EQ(item->x, 320);
  EXPECT_EQ(item->y, Stage::ground);
  tell(Cmd::MobDeath, die);  // the monster is dead already
  EXPECT_EQ(GameScr::getItemMaps().size(), 1);

  tell(Cmd::MobReturn, [](myWriter& w) { w.writeByte(0), w.writeByte(1), w.writeByte(0), w.writeInt(90); });
  stage.tick(10);
  // A monster that has come back may already be doing something, so the test accepts every status
  // above DYING instead of one fixed value. For the same reason the place below has a tolerance of
  // 30.
  EXPECT_GT(mob->status, Mob::DYING);
  EXPECT_EQ(mob->maxHp, 90);
  EXPECT_NEAR(mob->x, 300, 30);

  tell(Cmd::MobDeath, [](myWriter& w) { w.writeByte(0), w.writeInt(40), w.writeByte(0); });  // drops nothing
  // The message carries the number 40, yet the monster had up to 90 hit points: a death sets them
  // to 0 whatever that number is.
  EXPECT_EQ(mob->currentHp, 0);
  // The one item is still the one from the first death.
  EXPECT_EQ(GameScr::getItemMaps().size(), 1);
  EXPECT_EQ(failures(), 0);
}

TEST_F(WorldMessages, AttackCountsAlsoIfItsMonsterVanishes) {
  stage.addMob(300);
  stage.tick(2);
  // Starts an attack of 30 that is still under way when the next message comes, as no tick lies
  // between the two.
  tell(Cmd::MobStrikesOwn, [](myWriter& w) {
    w.writeByte(0), writeInts(w, {30, 0}), w.writeShort(-1), w.writeByte(0), w.writeByte(0);
  });
  tell(Cmd::MobVanishes, [](myWriter& w) { w.writeByte(0), writeShorts(w, {7, 3, 320, Stage::ground}); });
  // 100 - 30 = 70. There has been no tick since the attack began, so the removal of the monster
  // itself must settle the damage that was still pending.
  EXPECT_EQ(me->hp, 70);
}

// The damage of each attack must be subtracted exactly once, even if the server sends the hit points or the character
// leaves the map before the attack hits.
TEST_F(WorldMessages, PendingDamageIsAppliedOnce) {
  // Lets monster 0 begin an attack that costs `hp` hit points. The loss comes later, when the
  // attack hits.
  const auto strike = [](int hp) {
    tell(Cmd::MobStrikesOwn, [=](myWriter& w) {
      w.writeByte(0), writeInts(w, {hp, 0}), w.writeShort(-1), w.writeByte(0), w.writeByte(0);
    });
  };
  stage.addMob(300);
  stage.tick(2);
  strike(30);
  EXPECT_EQ(me->hp, 100) << "a hit must count only when the monster has reached the character";
  // The 90 from the server replaces the calculated value and makes the pending 30 void. Then only
  // the next attack counts: 90 - 5 = 85. If the 30 were still subtracted, the result would be 55.
  tell(Cmd::OwnHp, [](myWriter& w) { w.writeInt(90); });
  strike(5);
  stage.tick(60);
  EXPECT_EQ(me->hp, 85);
  strike(20);
  // Clearing the lists takes away the attacking monster, so the pending 20 must be subtracted
  // here, without a tick: 85 - 20 = 65.
  GameScr::clearWorldLists();
  EXPECT_EQ(me->hp, 65);
}

// Messages about a player, a monster or an item that has just gone must not count as errors.
TEST_F(WorldMessages, MessagesAboutAbsentPlayersAreNoErrors) {
  stage.addMob(300);
  // The only monster has the id 0, so 200 finds none. The bodies stop right after the id, which is
  // enough for a handler that gives up when it finds no target.
  for (Cmd c : aboutMobs) tell(c, [](myWriter& w) { w.writeByte(200); });
  for (Cmd c : aboutPlayers) tell(c, [](myWriter& w) { w.writeInt(4711); });
  for (Cmd c : {Cmd::ThingGone, Cmd::PickUp, Cmd::PickedUpByPlayer}) tell(c, [](myWriter& w) { w.writeShort(99); });
  EXPECT_EQ(failures(), 0);
  // No command about an unknown player may create one as a side effect.
  EXPECT_EQ(GameScr::getCharsInMap().size(), 0);
}

// Sends each command of the two lists above in 40 lengths, also too short ones. Monster 0 and player 5 exist, so that
// each message has a target.
TEST_F(WorldMessages, ShortMessageDoesNoHarm) {
  // The attack commands need skills, and the effect commands need a template at position 0,
  // because the first byte after the head is 0. Without them the handlers would have nothing to
  // work on.
  stage.learn(3);
  Effect::templates = {make<EffectTemplate>()};
  // `head` holds the bytes of the target's id: one byte for a monster, four for a player, where
  // {0, 0, 0, 5} is the int 5. The lengths 0 to 39 count only the bytes after it.
  const auto sendInEveryLength = [&](Cmd command, std::initializer_list<int> head) {
    for (int length = 0; length < 40; length++) {
      // Some commands remove their target, such as PlayerLeaves, so both targets are restored
      // before each message. Otherwise the remaining lengths would only test the case of an absent
      // target.
      if (GameScr::getMobs().isEmpty()) stage.addMob(300);
      if (!GameScr::findCharInMap(5)) enter(5, 100, 200);
      tell(command, [&](myWriter& w) {
        for (int b : head) w.writeByte(b);
        // The bytes repeat 0, 1, 2, so that counts and ids of one byte stay small and often refer
        // to something that exists.
        for (int i = 0; i < length; i++) w.writeByte(i % 3);
      });
      // A message may leave behind a state that does harm only when the world is updated, so each
      // one is followed by a tick.
      stage.tick();
    }
  };
  for (Cmd c : aboutMobs) sendInEveryLength(c, {0});
  for (Cmd c : aboutPlayers) sendInEveryLength(c, {0, 0, 0, 5});
  for (const char* who : {"[character]", "[own character]", "[monster]"})
    EXPECT_EQ(stage.machine.host.logged(who), 0) << who;
}

TEST_F(WorldMessages, MonsterFromALaterMessageReplacesTheOldOne) {
  auto old = stage.addMob(300);
  // The old monster is made the target to show that the focus doesn't outlive the list it came
  // from.
  me->mobFocus = old;
  tell(Cmd::WorldData, [](myWriter& w) {
    w.writeByte(0), w.writeByte(1);
    for (int b : {0, 0, 0, 0, 0, 0}) w.writeByte(b);
    w.writeShort(1), w.writeByte(1), w.writeInt(70), w.writeByte(3), w.writeInt(80);
    writeShorts(w, {400, Stage::ground});
    for (int b : {5, 0, 0}) w.writeByte(b);
  });
  ASSERT_EQ(GameScr::getMobs().size(), 1);
  // The new monster takes over the id 0, so a search by id must find the one with 70 hit points.
  EXPECT_EQ(Mob::findById(0)->currentHp, 70);
  EXPECT_FALSE(me->mobFocus);
}

TEST_F(WorldMessages, APlayerWhoEntersTwiceStandsThereOnce) {
  enter(5, 100, 200);
  // The same id with another name and place must update the list entry, not add a second one.
  enter(5, 60, 240, "Ino");
  ASSERT_EQ(GameScr::getCharsInMap().size(), 1);
  const auto player = GameScr::findCharInMap(5);
  EXPECT_EQ(player->name, "Ino");
  EXPECT_EQ(player->x, 240);
  // The message gives -1 for the parts of the look, and the weapon then falls back to part 15.
  EXPECT_EQ(player->weaponPart, 15);

  // The player may join the list only after the whole message has been read. Otherwise a
  // half-filled player 6 would stay in the map.
  tell(Cmd::PlayerEnters, [](myWriter& w) { w.writeInt(6), w.writeUTF(""); });  // ends too early
  EXPECT_EQ(GameScr::getCharsInMap().size(), 1);
  tell(Cmd::PlayerLeaves, [](myWriter& w) { w.writeInt(5); });
  EXPECT_TRUE(GameScr::getCharsInMap().isEmpty());
}

TEST_F(WorldMessages, APlayerWalksFightsDiesAndLivesAgain) {
  stage.learn(3);
  auto mob = stage.addMob(160);
  enter(5, 100, 200);
  const auto player = GameScr::findCharInMap(5);
  tell(Cmd::Step, [](myWriter& w) { w.writeInt(5), writeShorts(w, {260, Stage::ground}); });
  // A step is walked, not jumped, so the player needs ticks to get from 200 to 260.
  stage.tick(60);
  EXPECT_EQ(player->x, 260);

  // The targets are the monsters 77 and 0. There is no monster 77, and it must be skipped without
  // losing the target that exists. The player at 260 then turns left, towards the monster near
  // 160.
  tell(Cmd::AttackMobs, [](myWriter& w) { w.writeInt(5), w.writeByte(0), w.writeByte(77), w.writeByte(0); });
  EXPECT_EQ(player->dir, -1);
  EXPECT_EQ(player->mobFocus.get(), mob);
  EXPECT_TRUE(player->skillPaint);

  me->charFocus = player;
  tell(Cmd::PlayerDeath, [](myWriter& w) { w.writeInt(5), w.writeByte(0), writeShorts(w, {250, Stage::ground}); });
  // The focus is checked before any tick: the death message itself must release a dead target.
  EXPECT_FALSE(me->charFocus);
  stage.tick(60);
  EXPECT_EQ(player->state, Char::STATE_DEAD);
  EXPECT_EQ(player->x, 250);

  const auto prompt = GameScr::instance()->center = make<Command>("Hồi sinh");
  // This message has no field for hit points, so the player comes back with the maximum of 100, at
  // the place that it names.
  tell(Cmd::PlayerRevival, [](myWriter& w) { w.writeInt(5), writeShorts(w, {280, Stage::ground}); });
  stage.tick(5);
  EXPECT_FALSE(player->isDead());
  EXPECT_EQ(player->hp, 100);
  EXPECT_EQ(player->x, 280);
  EXPECT_EQ(GameScr::instance()->center, prompt);  // this soft key revives the own character, so it stays
}

TEST_F(WorldMessages, PlayerStandsWhereTheServerSays) {
  enter(5, 100, 200);
  const auto player = GameScr::findCharInMap(5);
  tell(Cmd::PlayerPlaces, [](myWriter& w) {
    w.writeByte(1), w.writeInt(5), writeShorts(w, {260, Stage::ground}), w.writeInt(90);
  });
  // Five ticks are enough here, unlike for the walk in the test above: this message sets the place
  // at once.
  stage.tick(5);
  EXPECT_EQ(player->x, 260);

  tell(Cmd::Step, [](myWriter& w) { w.writeInt(5), writeShorts(w, {260, Stage::ground - 72}); });  // a place in the air
  stage.tick(60);
  // Any height will do, as long as it is the same 7 ticks later. A player who fell or was
  // corrected again and again would have another y by then.
  const int y = player->y;
  stage.tick(7);
  EXPECT_EQ(player->y, y);
}

// A player must appear even if the server leaves out the effects of costumes. The list of a player's worn items must
// not change the look.
TEST_F(WorldMessages, APlayerLooksAsTheServerHasSaid) {
  // Sends 4 trailing shorts instead of 15, so the message ends before the costumes, which must
  // then keep the id -1.
  enter(5, 100, 200, "Sakura", 4);
  const auto player = GameScr::findCharInMap(5);
  for (auto& costume : player->costumes) EXPECT_EQ(costume.id, -1);
  // No message in this test contains 77, so the value survives only if ViewPlayer leaves the look
  // alone.
  player->legPart = 77;
  tell(Cmd::ViewPlayer, [](myWriter& w) {
    w.writeInt(5), w.writeUTF("Sakura"), w.writeShort(0);
    for (int b : {0, 0, 0}) w.writeByte(b);
    writeInts(w, {100, 100, 100, 100});
    w.writeByte(4), writeShorts(w, {0, 0, 0}), writeInts(w, {0, 0}), writeShorts(w, {0, 0, 0, 0, 0, 0}), w.writeByte(5);
    w.writeShort(0), w.writeUTF("");
    for (int i = 0; i < 11; i++) w.writeShort(0);
    for (int i = 0; i < 5; i++) w.writeByte(0);
    // One short for each of the 32 places for worn items. -1 marks an empty place, which still
    // counts in the size of the list.
    for (int i = 0; i < 32; i++) w.writeShort(-1);
    w.writeByte(0);
  });
  EXPECT_EQ(player->body.size(), 32);
  EXPECT_EQ(player->legPart, 77);
}

TEST_F(WorldMessages, OwnDeathCostsOnlyTheExperienceThatTheServerNames) {
  me->totalExp = 500;
  // This form of the message lacks the experience at its end, so the 500 must stay.
  tell(Cmd::OwnDeath, [](myWriter& w) { w.writeByte(0), writeShorts(w, {130, Stage::ground}); });
  stage.tick(60);
  EXPECT_EQ(me->state, Char::STATE_DEAD);
  EXPECT_EQ(me->totalExp, 500);
  // Now the message ends with the new total of 450, which replaces the 500, although the character
  // is already dead. The next message adds to it: 450 + 10 = 460.
  tell(Cmd::OwnDeath, [](myWriter& w) { w.writeByte(0), writeShorts(w, {130, Stage::ground}), w.writeLong(450); });
  tell(Cmd::Exp, [](myWriter& w) { w.writeLong(10); });
  EXPECT_EQ(me->totalExp, 460);
  tell(Cmd::Revive);
  stage.tick();
  EXPECT_EQ(me->hp, me->maxHp);
  EXPECT_TRUE(GameScr::canWalk());
}

TEST_F(WorldMessages, WhicheverMessageRevivesTheCharacterCanWalk) {
  const auto place = [](myWriter& w) { writeShorts(w, {130, Stage::ground}); };
  for (const Cmd command : {Cmd::PlayerRevival, Cmd::OwnHp}) {
    tell(Cmd::OwnDeath, [&](myWriter& w) { w.writeByte(0), place(w); });
    stage.tick(60);
    EXPECT_FALSE(GameScr::canWalk());
    // PlayerRevival can also name the own character, and then it must unlock the controls just as
    // Revive does. In the other case, hit points above 0 are the only sign of life.
    if (command == Cmd::PlayerRevival) tell(Cmd::PlayerRevival, [&](myWriter& w) { w.writeInt(me->charId), place(w); });
    else tell(Cmd::OwnHp, [](myWriter& w) { w.writeInt(50); });
    stage.tick();
    EXPECT_GT(me->hp, 0) << nameOf(command);
    EXPECT_TRUE(GameScr::canWalk()) << nameOf(command);
  }
}

// A player with hit points stands, and one without lies on the ground, whatever messages have come before.
TEST_F(WorldMessages, HitPointsDecideWhetherAPlayerLies) {
  // This effect is needed only at the end of the test, where it hits characters who are already
  // dead.
  auto kind = make<EffectTemplate>();
  kind->type = EffectType::stunned;
  Effect::templates = {kind};
  const auto die = [](int x) {
    tell(Cmd::PlayerDeath, [=](myWriter& w) { w.writeInt(5), w.writeByte(0), writeShorts(w, {x, Stage::ground}); });
  };
  // Returns a function instead of sending at once, so that the message can be one of the revivals
  // below. The body holds the id, the hit points and their maximum, in the same order for both
  // commands.
  const auto sendHitPoints = [](Cmd command) {
    return [=] { tell(command, [](myWriter& w) { writeInts(w, {5, 50, 100}); }); };
  };
  enter(5, 100, 200);
  const auto player = GameScr::findCharInMap(5);
  const std::function<void()> revivals[] = {sendHitPoints(Cmd::PlayerHp), sendHitPoints(Cmd::PlayerLook),
                                            [] { enter(5, 50, 250); }};
  // With 0 ticks the revival comes while the player is still falling, with 60 when the player
  // already lies there. Each pair starts from the player whom the previous one revived.
  for (auto& revive : revivals)
    for (const int ticksBetween : {0, 60}) {
      // Leaves an unfinished walk to 400 behind, so that the death has to break off a movement.
      tell(Cmd::Step, [](myWriter& w) { w.writeInt(5), writeShorts(w, {400, Stage::ground}); });
      die(250);
      stage.tick(ticksBetween);
      EXPECT_TRUE(player->isDead());
      revive();
      stage.tick(30);
      EXPECT_FALSE(player->isDead()) << ticksBetween;
      EXPECT_EQ(player->hp, 50);
    }
  die(250);
  tell(Cmd::OwnDeath, [](myWriter& w) { w.writeByte(0), writeShorts(w, {130, Stage::ground}); });
  stage.tick(60);
  const auto stun = [](myWriter& w) {
    w.writeByte(0), writeInts(w, {0, 3000}), writeShorts(w, {0, 200, Stage::ground});
  };
  tell(Cmd::BeginPlayerEffect, [&](myWriter& w) { w.writeInt(5), stun(w); });
  tell(Cmd::BeginEffect, stun);
  // 200 ticks are more than 6 seconds, so the stun of 3000 ms both begins and ends in this time.
  // Neither may make a dead character stand up.
  stage.tick(200);
  EXPECT_TRUE(player->isDead());
  EXPECT_TRUE(me->isDead());
}

TEST_F(WorldMessages, PlayerWhoLeftIsForgotten) {
  stage.learn(3);
  enter(5, 100, 200), enter(6, 100, 240);
  // Weak references, because strong ones in the test would themselves keep the players alive and
  // hide what is tested.
  const Weak<Char> first = GameScr::findCharInMap(5), second = GameScr::findCharInMap(6);
  // Each player becomes the target of the other. If both held strong references, the two would
  // keep each other alive for good.
  tell(Cmd::AttackPlayers, [](myWriter& w) { w.writeInt(5), w.writeByte(0), w.writeInt(6); });
  tell(Cmd::AttackPlayers, [](myWriter& w) { w.writeInt(6), w.writeByte(0), w.writeInt(5); });
  for (int id : {5, 6}) tell(Cmd::PlayerLeaves, [&](myWriter& w) { w.writeInt(id); });
  EXPECT_FALSE(first || second) << "players who have attacked each other must be freed when they leave";
}

TEST_F(WorldMessages, MapChangeEndsASpeech) {
  ChatPopup::addPagedChatPopup("Chào cháu.\nĐi đâu đấy?", 1000, stage.addChar(120));
  ASSERT_TRUE(ChatPopup::getCurrent());
  tell(Cmd::MapChange);
  EXPECT_FALSE(ChatPopup::getCurrent())
      << "a speech must close on a map change; otherwise the controls would wait for its end";
}

TEST_F(WorldMessages, CountdownThatIsRestartedAtOnceRuns) {
  // The last byte of the message decides what happens to the countdown. All three messages come
  // without a tick between them, so the finished countdown has had no time to go away when the new
  // one starts.
  constexpr int finish = -2, running = 1;
  for (int mode : {running, finish, running})
    tell(Cmd::Decorations, [&](myWriter& w) {
      for (int b : {-1, 2}) w.writeByte(b);
      w.writeShort(9), w.writeUTF("Còn lại"), w.writeInt(60), w.writeShort(-1), w.writeByte(mode);
    });
  ASSERT_EQ(GameScr::getTimeCountdowns().size(), 1);
  EXPECT_TRUE(GameScr::getTimeCountdowns().firstElement()->isActive());
}

TEST_F(WorldMessages, ItemsFlyToThePlayerWhoPicksThemUp) {
  ItemTemplates::addTemplate(make<ItemTemplate>(900, 19, 2, "Yên", "", 1, 1, -1, true));
  GameCanvas::setCurrentScreen(GameScr::instance());
  enter(5, 100, 300);
  for (int id : {1, 2, 3}) GameScr::getItemMaps().addElement(make<ItemMap>(id, 900, 200, Stage::ground));
  // Two times 50000 makes 100000. 50000 doesn't fit into a signed short and would arrive as
  // -15536, so this also checks that the amount is read as unsigned.
  for (int id : {1, 2}) tell(Cmd::PickUp, [&](myWriter& w) { writeShorts(w, {id, 50000}); });
  EXPECT_EQ(me->yen, 100000);
  EXPECT_EQ(InfoMe::getRows().size(), 1);  // the second item comes too soon for another toast
  tell(Cmd::PickedUpByPlayer, [](myWriter& w) { w.writeShort(3), w.writeInt(5); });
  // The player stands at 300 and the item lies at 200, so the player must look left.
  EXPECT_EQ(GameScr::findCharInMap(5)->dir, -1);

  // A new item gets the id 3, while the item that had this id is still flying to the other player.
  GameScr::getItemMaps().addElement(make<ItemMap>(3, 900, 120, Stage::ground));
  GameScr::nextFocus();
  EXPECT_TRUE(me->itemFocus);
  // Two items have the id 3 at this moment. The message must take away the one that lies on the
  // ground and is in focus, not the one in flight.
  tell(Cmd::ThingGone, [](myWriter& w) { w.writeShort(3); });
  EXPECT_FALSE(me->itemFocus);
  // Items that have been picked up stay in the list until their flight is over, so it becomes
  // empty only after some ticks.
  stage.tick(20);
  EXPECT_TRUE(GameScr::getItemMaps().isEmpty());
}

TEST_F(WorldMessages, DodgeBonusEndsWithItsEffect) {
  auto kind = make<EffectTemplate>();
  kind->id = 9;
  kind->type = 7;
  Effect::templates = {kind};
  me->dodge = 10;
  // The two ints are the seconds that have already passed and the whole duration in milliseconds:
  // 60000 ms - 30 s leaves the 30 seconds expected below.
  const auto effect = [](int param) {
    return [=](myWriter& w) { w.writeByte(0), writeInts(w, {30, 60000}), w.writeShort(param); };
  };
  tell(Cmd::BeginEffect, effect(5));
  EXPECT_EQ(me->dodge, 15);
  EXPECT_EQ(me->effects.elementAt(0)->secondsLeft(), 30);
  tell(Cmd::ReplaceEffect, effect(8));
  // The old bonus must go before the new one comes: 10 + 8 = 18. Adding to the old one would give
  // 23.
  EXPECT_EQ(me->dodge, 18);
  EXPECT_EQ(me->effects.size(), 1);
  // An effect begins with the position of its template, here 0, but ends with the template's id,
  // here 9. The two differ on purpose in this test.
  tell(Cmd::EndEffect, [](myWriter& w) { w.writeByte(9); });
  EXPECT_EQ(me->dodge, 10);
  EXPECT_TRUE(me->effects.isEmpty());
}

// The server may never report the end of an effect that holds the character, for example after a map change. So the
// effect must also end when its time is over.
TEST_F(WorldMessages, HeldCharacterWalksAgainAfterItsTime) {
  GameCanvas::setCurrentScreen(GameScr::instance());
  for (int type : {2, 3, 14}) {
    auto kind = make<EffectTemplate>();
    kind->type = type;
    Effect::templates = {kind};
    tell(Cmd::BeginEffect, [](myWriter& w) {
      w.writeByte(0), writeInts(w, {0, 3000}), writeShorts(w, {0, 100, Stage::ground});
    });
    EXPECT_FALSE(GameScr::canWalk()) << type;
    // Moves the clock past the 3000 ms of the effect without any EndEffect message.
    stage.machine.skip(5000);
    EXPECT_TRUE(GameScr::canWalk()) << type;
    EXPECT_FALSE(me->hasEffect(type));
  }
}

TEST_F(WorldMessages, KindOfMountDecidesHowItIsRidden) {
  const struct {
    int kind;
    bool a, b, framed;
  } cases[] = {{443, 1, 0, 0}, {523, 1, 0, 0}, {485, 0, 1, 0}, {524, 0, 1, 0}, {600, 0, 0, 1}, {-1, 0, 0, 0}};
  // All cases use the same character, so each one also checks that the flags of the previous mount
  // are reset. The last case, without a mount, must clear all three.
  for (auto& c : cases) {
    if (c.kind >= 0) ItemTemplates::addTemplate(make<ItemTemplate>(c.kind, 33, 2, "", "", 1, 1, -1, false));
    tell(Cmd::Mount, [&](myWriter& w) {
      w.writeInt(me->charId);
      writeShorts(w, {-1, -1, -1, -1, c.kind});
      // Only an occupied place is followed by the details of its item. If they were also sent for
      // -1, they would be surplus.
      if (c.kind >= 0) w.writeByte(0), w.writeLong(0), w.writeByte(0), w.writeByte(0);
    });
    EXPECT_EQ(me->isRidingA, c.a) << c.kind;
    EXPECT_EQ(me->isRidingB, c.b) << c.kind;
    EXPECT_EQ(me->isRidingFramed, c.framed) << c.kind;
  }
  EXPECT_EQ(failures(), 0);
}

TEST_F(WorldMessages, ADuelEndsForBoth) {
  enter(5, 100, 300);
  const auto other = GameScr::findCharInMap(5);
  tell(Cmd::AcceptDuel, [](myWriter& w) { writeInts(w, {5, 1}); });
  EXPECT_EQ(me->duelCharId, 5);
  EXPECT_EQ(me->charFocus.get(), other);
  // The ids are those of the loser and the winner, followed by the hit points that the loser has
  // left.
  tell(Cmd::DuelEnd, [](myWriter& w) { writeInts(w, {1, 5, 12}); });
  EXPECT_EQ(me->hp, 12);
  EXPECT_LT(me->fightMark, other->fightMark);
  // During the duel the own character held the id 5. Equal values show that neither of the two
  // still points to the other.
  EXPECT_EQ(me->duelCharId, other->duelCharId);
  EXPECT_FALSE(me->charFocus);
  EXPECT_EQ(InfoMe::getRows().elementAt(0)->text, "Bạn đã thua Sakura.");
}

TEST_F(WorldMessages, ADuelEndsWithTheConnection) {
  enter(5, 100, 300);
  tell(Cmd::AcceptDuel, [](myWriter& w) { writeInts(w, {5, 1}); });
  EXPECT_TRUE(GameScr::isFocusLocked());
  // Stands for the loss of the connection: no DuelEnd comes, so the reset itself must release the
  // locked focus.
  Char::resetForLogin();
  EXPECT_FALSE(GameScr::isFocusLocked())
      << "after the connection is lost, the player must be able to select other targets again";
  // A negative id means that no character is remembered, so the old opponent isn't selected again
  // after the next login.
  EXPECT_LT(GameScr::getRememberedCharId(), 0);
}

TEST_F(WorldMessages, BadPicturesAreAskedForAgainAfterAWhile) {
  stage.connect();
  // Without pictures the monster has to ask the server for them, which is why the test needs a
  // connection.
  Mob::arrMobTemplate[2]->images = {};
  stage.addMob(300, {.templateId = 2});
  for (int i = 0; i < 85; i++) {  // 2.8 seconds
    tell(Cmd::MobPictures, [](myWriter& w) { w.writeShort(2), w.writeByte(0), w.writeByte(1), writeInts(w, {3, 0}); });
    stage.tick();
  }
  EXPECT_EQ(stage.machine.host.logged("[MOB IMAGE REQUEST]"), 1);
  // Makes 95 ticks in all, a little over 3 seconds. The pause between two requests is thus longer
  // than 2.8 seconds, but over by now, however many bad answers have come in.
  stage.tick(10);
  EXPECT_EQ(stage.machine.host.logged("[MOB IMAGE REQUEST]"), 2);
}

TEST_F(WorldMessages, CharacterPlacedInTheAirFalls) {
  auto kind = make<EffectTemplate>();
  kind->type = EffectType::stunned;
  Effect::templates = {kind};
  // y grows downwards, so this place is 72 above the ground.
  const auto place = [](myWriter& w) { writeShorts(w, {130, Stage::ground - 72}); };
  const std::function<void()> cases[] = {
      [&] {
        tell(Cmd::OwnDeath, [&](myWriter& w) { w.writeByte(0), place(w); });
        stage.tick(60);
        tell(Cmd::Revive);
      },
      [&] { tell(Cmd::PlayerRevival, [&](myWriter& w) { w.writeInt(me->charId), place(w); }); },
      [&] { tell(Cmd::Place, place); },
      [&] {
        // The stun lasts 3000 ms and the 60 ticks below only about 2 seconds, so the character
        // must fall while still unable to walk.
        tell(Cmd::BeginEffect, [&](myWriter& w) {
          w.writeByte(0), writeInts(w, {0, 3000}), w.writeShort(0), place(w);
        });
      }};
  for (auto& happens : cases) {
    happens();
    // Checked before the next tick: the message puts the character in the air, and only the ticks
    // bring it down.
    EXPECT_LT(me->y, Stage::ground);
    stage.tick(60);
    EXPECT_EQ(me->y, Stage::ground) << &happens - cases;
  }
}
}  // namespace
