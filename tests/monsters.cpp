// Monsters: whatever the server sends, they move, fight and die without breaking anything else.
#include <gtest/gtest.h>

#include "net/Message.h"
#include "net/incoming.h"
#include "requests/commands.h"
#include "settings/ClientSettings.h"
#include "stage.h"
#include "world/characters/BuNhin.h"
#include "world/effects/ServerEffect.h"
#include "world/monsters/EggMonters.h"

namespace {
class Monsters : public testing::Test {
 protected:
  Stage stage;
  const Ref<Char> me = stage.own();

  // Makes the monster template with this id, with the four pictures of the snail.
  static void makeMobTemplate(int id, int kind, bool isBoss = false) {
    // Growing the array replaces all templates by blank ones that share the pictures of template
    // 1, so values set earlier are lost. Tests that need several templates therefore make the one
    // with the highest id first.
    if (Mob::arrMobTemplate.size() <= id) {
      const auto images = Mob::arrMobTemplate[1]->images;
      Mob::arrMobTemplate = Array<Ref<MobTemplate>>(id + 1);
      for (auto& t : Mob::arrMobTemplate) {
        t = make<MobTemplate>();
        t->images = images;
      }
    }
    auto& t = *Mob::arrMobTemplate[id];
    t.mobTemplateId = id;
    t.kind = kind;
    t.speed = 3;
    t.rangeMove = 60;
    t.hp = 100;
    // Here isBoss means that the template has sequences for moving and attacking. Whether a
    // monster itself is a boss is set separately in add(), so tests can combine a boss with a
    // template that lacks them.
    t.moveSequence = isBoss ? Array<int>{0, 1} : Array<int>();
    t.attackSequences = isBoss ? Array<Array<int>>{{0, 1, 2, 3}, {0, 3, 2, 1}} : Array<Array<int>>();
  }
  Ref<Mob> add(int templateId, int x, bool isBoss = false) {
    return stage.addMob(x, {.templateId = templateId, .isBoss = isBoss});
  }
  int failures() const { return stage.machine.host.logged("[monster]"); }
};

// All templates that exist and some more, also with impossible values.
TEST_F(Monsters, AnyTemplateLivesAndDies) {
  // Makes room for all ids at once. Otherwise the array would be replaced again and again in the
  // loop.
  makeMobTemplate(320, 1);
  for (int id = 0; id <= 320; id++) {
    makeMobTemplate(id, id % 8, id % 3 == 0);
    auto& t = *Mob::arrMobTemplate[id];
    // Mixes the odd values: id 5 has no range, id 7 has a negative one and id 35 gets 0, because
    // the first test wins. Id 6 is a boss with attack sequences but without a move sequence.
    t.rangeMove = id % 5 == 0 ? 0 : id % 7 == 0 ? -20 : 60;
    if (id % 6 == 0) t.moveSequence = {};
    auto m = add(id, 200, id % 3 == 0);
    stage.tick(30);
    m->setAttack(me);
    stage.tick(20);
    // A monster that is frozen by the settings must still fall when it dies.
    ClientSettings::getPreferences().DongBang = id % 2 == 1;
    m->startHurt();
    m->hurtBy = me;
    stage.tick(5);
    stage.paint();
    EXPECT_LT(std::abs(m->x - 200), 160) << "template " << id << " must stay near its place";
    m->startDie();
    stage.tick(60);
    // Passes for DYING and for the states with lower values, so it relies on the order of these
    // constants.
    EXPECT_LE(m->status, Mob::DYING) << "template " << id;
    // The setting is shared, so it must be reset before the next template is added. This comes
    // ahead of the ASSERT, which would leave the test at once.
    ClientSettings::getPreferences().DongBang = false;
    GameScr::getMobs().removeAllElements();
    ASSERT_EQ(failures(), 0) << "template " << id;
  }
}

// Every attack ends and hurts exactly once: from near and far, with or without a projectile, also if animations are
// missing.
TEST_F(Monsters, EveryAttackEndsAndHurtsOnce) {
  // A shotEffect of -1 stands for an attack without a projectile. isBoss belongs to the monster
  // and hasSequences to its template; {220, 1, true, false, 150} is a boss whose animations are
  // missing.
  struct Case {
    int templateId, kind;
    bool isBoss, hasSequences;
    int distance;
    int shotEffect = -1;
  };
  const Case cases[] = {{1, 1, false, false, 20},     {1, 1, false, false, 150},   {1, 5, false, false, 100},
                        {1, 0, false, false, 150},    {115, 1, true, true, 20},    {116, 1, true, true, 150},
                        {114, 1, true, true, 150},    {166, 1, true, true, 150},   {220, 1, true, true, 20},
                        {220, 1, true, false, 150},   {1, 1, false, false, 50, 2}, {115, 1, true, true, 50, 2},
                        {115, 1, true, false, 50, 2}, {8, 1, true, true, 150}};
  makeMobTemplate(320, 1);
  for (auto& c : cases) {
    makeMobTemplate(c.templateId, c.kind, c.hasSequences);
    me->hp = me->maxHp = 1000;
    auto m = add(c.templateId, me->x + c.distance, c.isBoss);
    m->damage = 10;
    m->setAttack(me);
    m->setShotEffect(c.shotEffect, 0, 0);
    int hits = 0;
    // Counts the ticks in which the health changed. Two hits in one tick would count once, but the
    // health would then be 980 and not 990, so both checks are needed.
    for (int i = 0, hp = me->hp; i < 250; i++) {
      stage.tick();
      hits += me->hp != hp;
      hp = me->hp;
    }
    const auto what = text("template ", c.templateId, " at ", c.distance);
    EXPECT_NE(m->status, Mob::ATTACKING) << what;
    EXPECT_EQ(hits, 1) << what;
    EXPECT_EQ(me->hp, 990) << what;
    GameScr::getMobs().removeAllElements();
  }
  EXPECT_EQ(failures(), 0);
}

// A shot must arrive even if the monster is too far away to strike. A pet that attacks must reach its target before it
// follows its owner again.
TEST_F(Monsters, AShotArrivesFromAnyDistance) {
  constexpr int shot = 2;
  const auto isShown = [] {
    return std::ranges::any_of(Effect2::getWorldEffects(), [](auto& e) { return bool(as<ServerEffect>(e)); });
  };
  EffectCharPaint::find(shot)->frames.resize(20);
  makeMobTemplate(115, 1, true);
  for (const int distance : {20, 60, 150}) {
    auto boss = add(115, me->x + distance, true);
    boss->setAttack(me);
    boss->setShotEffect(shot, 0, 0);
    bool hasShown = false;
    // Looks after each tick, because the shot may already be gone when the thirty ticks are over.
    for (int i = 0; i < 30; i++) stage.tick(), hasShown |= isShown();
    EXPECT_TRUE(hasShown) << distance;

    // The pet starts at its owner's place with the boss up to 150 away. Its target is cleared when
    // the attack is finished, so a target still set after 60 ticks means that the pet never got
    // there.
    me->pet = add(1, me->x);
    me->pet->setShotTargetMob(boss);
    me->pet->setShotEffect(shot, 0, 0);
    stage.tick(60);
    EXPECT_FALSE(me->pet->shotTargetMob) << distance;
    GameScr::getMobs().removeAllElements();
  }
}

TEST_F(Monsters, ATargetMayLeaveDuringTheAttack) {
  // The target is taken away at different moments, from just after the start of the attack to well
  // into it.
  for (const int ticks : {1, 3, 8, 14}) {
    auto victim = stage.addChar(250);
    auto m = add(1, 400), shooter = add(1, 300);
    m->setAttack(victim);
    shooter->shotTargetChar = victim;
    stage.tick(ticks);
    GameScr::getCharsInMap().removeAllElements();
    // Gives up the test's own reference, so that the character lives on only if something else
    // still holds him.
    victim = nullptr;
    stage.tick(60);
    EXPECT_NE(m->status, Mob::ATTACKING);
    EXPECT_EQ(failures() + stage.machine.host.logged("[effect]"), 0);
    GameScr::getMobs().removeAllElements();
  }
}

// A dummy is attacked through its own call and has no health to compare, so hitPending shows that
// the blow arrived.
TEST_F(Monsters, AStrawDummyIsHitFromNearAndFar) {
  for (const int distance : {10, 120}) {
    auto dummy = make<BuNhin>("Bù nhìn", 200, Stage::ground);
    auto m = add(1, 200 + distance);
    m->setAttackDummy(dummy);
    stage.tick(100);
    EXPECT_TRUE(dummy->hitPending) << distance;
    EXPECT_NE(m->status, Mob::ATTACKING);
  }
}

TEST_F(Monsters, OneRequestForThePicturesOfATemplateServesAllTabs) {
  stage.connect();
  Mob::arrMobTemplate[2]->images = {};
  // Adds a monster with the same template in two tabs. The template has no pictures, so either tab
  // alone would have reason to ask for them.
  const auto ask = [&] {
    add(2, 100);
    ClientManager::runInTab(1, [&] { add(2, 100); });
    stage.tick(10);
  };
  ask();
  EXPECT_TRUE(stage.requests().front().is(Cmd::MobPictures));
  EXPECT_EQ(stage.machine.host.logged("[MOB IMAGE REQUEST]"), 1);
  Mob::onImagesReply(2);  // a reply without pictures must not cause another request at once
  stage.tick(10);
  EXPECT_EQ(stage.machine.host.logged("[MOB IMAGE REQUEST]"), 1);
  stage.pass(3000);
  ask();
  // The log counts from the start of the test, so 2 means one more request after the pause, again
  // for both tabs together.
  EXPECT_EQ(stage.machine.host.logged("[MOB IMAGE REQUEST]"), 2);
}

// Newer templates have two more values for each piece of a frame. Template 98 gets one picture for all of its frames.
TEST_F(Monsters, PicturesAndFramesComeFromTheServer) {
  // Id 320 comes first and sets the size of the array, which makes 321 the first id outside it.
  for (const int id : {320, 98, 235, 236}) makeMobTemplate(id, 1);
  myReader file("res/x1/mob/" + practice::Content::load("server/data").mobs[1].picture + "_0.png");
  const Bytes picture = file.readBytes(file.available());
  // Writes an answer as the server does. Each piece has an x of -5, its own index as y, and then
  // as many bytes as length says, counting up from 0: one byte for older templates and three for
  // newer ones.
  const auto answer = [&](int id, int pictures, int pieces, int length) {
    auto m = Stage::message([&](myWriter& w) {
      w.writeShort(id);
      for (int b : {1, 3}) w.writeByte(b);
      for (int i = 0; i < pictures; i++) {
        w.writeInt(picture.size());
        w.writeBytes(picture);
      }
      for (int b : {1, 2, 7, 8, 1, 1, 9}) w.writeByte(b);
      w.writeInt(1);
      // The width of 200 checks that bytes are read without a sign; otherwise it would come out as
      // -56.
      for (int b : {1, 0, 0, 0, 200, 10}) w.writeByte(b);
      w.writeShort(1);
      w.writeByte(pieces);
      for (int i = 0; i < pieces; i++) {
        w.writeShort(-5);
        w.writeShort(i);
        for (int b = 0; b < length; b++) w.writeByte(b);
      }
    });
    Incoming::find(Cmd::MobPictures)(m);
  };
  for (const auto& [id, pictures, length] : {std::array{98, 1, 1}, {235, 3, 1}, {236, 3, 3}}) {
    Mob::arrMobTemplate[id]->images = {};
    Mob::requestImages(id);
    answer(id, pictures, 2, length);
    auto& t = *Mob::arrMobTemplate[id];
    ASSERT_EQ(t.images.size(), 3) << id;
    EXPECT_TRUE(t.images[2]) << id;
    EXPECT_EQ(t.attackSequences[0], Array<int>{9});
    EXPECT_EQ(t.imageInfos[0].w, 200);
    EXPECT_EQ(t.frames[0].pieces.at(1).dy, 1) << id;
    // With three bytes, 0, 1 and 2, the last one is the layer, so 2 is expected. With a single
    // byte the layer must stay 0.
    EXPECT_EQ(t.frames[0].pieces[1].layer, length - 1) << id;
  }
  // Template 321 doesn't exist, and the pictures of 236 are complete.
  for (const int id : {321, 236}) answer(id, 1, 2, 3);
  // The late answer brought one picture and must not replace the three that are there.
  EXPECT_EQ(Mob::arrMobTemplate[236]->images.size(), 3);
}

TEST_F(Monsters, HpBarsTakeAnyAmount) {
  auto m = add(1, 100);
  // Measures the bar on the screen: a column counts once if it has any pure red pixel in the strip
  // above the ground, so the height of the bar doesn't matter.
  const auto filled = [&](std::int64_t hp, std::int64_t maxHp) {
    m->currentHp = int(hp);
    m->maxHp = int(maxHp);
    stage.paint();
    int width = 0;
    for (int x = 60; x < 140; x++) {
      int red = 0;
      for (int y = Stage::ground - 45; y < Stage::ground - 20; y++) red += stage.machine.pixel(x, y) == 0xFF0000;
      width += red > 0;
    }
    return width;
  };
  const int full = filled(100, 100);
  EXPECT_GT(full, 10);
  // Two thousand million still fits into an int, but multiplying it by the width of the bar would
  // not. The bar must be as long as with 100 of 100, and half as long for half the health, give or
  // take a pixel for rounding.
  EXPECT_EQ(filled(2'000'000'000, 2'000'000'000), full);
  EXPECT_NEAR(filled(1'000'000'000, 2'000'000'000), full / 2, 1);
}

// Adding a monster of template 202 also creates its egg, and the monster stays hidden at first.
// The egg is updated directly here, and its last frame must come with the monster starting to
// move.
TEST_F(Monsters, AnEggFallsHatchesAndWakesItsMonster) {
  makeMobTemplate(202, 1);
  auto m = add(202, 100);
  EXPECT_EQ(m->status, Mob::HIDDEN);
  auto egg = Mob::getEggList().elementAt(0);
  m->status = Mob::STANDING;  // the egg falls only when its monster is no longer hidden
  for (int i = 0; i < 60; i++) egg->update();
  EXPECT_EQ(egg->frame, 6);
  EXPECT_EQ(egg->state, 1);
  EXPECT_EQ(m->status, Mob::MOVING);
}
}  // namespace
