// Visual effects: each stays in its list until it is over, whatever data the server has sent.
#include <gtest/gtest.h>

#include "stage.h"
#include "world/effects/AnimateEffect.h"
#include "world/effects/DataSkillEff.h"
#include "world/effects/EffectAuto.h"
#include "world/effects/GameData.h"
#include "world/effects/Lightning.h"
#include "world/effects/ServerEffect.h"

namespace {
// Each test works on a Stage of its own and, through `world`, on the list that Effect2 itself
// uses. It moves the game on with stage.tick() or stage.pass(); an effect counts as over once it
// has left its list.
class Effects : public testing::Test {
 protected:
  Stage stage;
  const Ref<Char> me = stage.own();
  MyVector<Effect2>& world = Effect2::getWorldEffects();

  static Bytes bytes(const std::function<void(myWriter&)>& fill) {
    myWriter w;
    fill(w);
    return w.toByteArray();
  }
  // Makes an aura with three frames that are shown in the order 0 1 2.
  static void makeAura(int id) {
    // The bytes must come in the order in which setData reads them. Unlike the animation in
    // ServerAnimationsLoopAsOftenAsTheySay, a frame here ends in three bytes instead of one, and
    // the length of the play order is a byte instead of a short.
    auto data = make<EffectData>();
    data->setData(bytes([](myWriter& w) {
      for (const int byte : {1, 0, 0, 0, 8, 8}) w.writeByte(byte);
      w.writeShort(3);
      for (int i = 0; i < 3; i++) {
        w.writeByte(1);
        w.writeShort(-4);
        w.writeShort(-8);
        for (int b = 0; b < 3; b++) w.writeByte(0);
      }
      w.writeByte(3);
      for (int i = 0; i < 3; i++) w.writeShort(i);
    }));
    GameData::effectData.putValue(text(id), data);
  }
};

// Each effect leaves the list inside its own update, so the list shrinks while updateAll goes
// through it. `all` keeps the effects alive so that their counters can still be read; an update
// after the removal would raise a counter to 3.
TEST_F(Effects, RemovedEffectDoesNotMakeTheNextOneMissATick) {
  struct Once : Effect2 {
    int ticks = 0;
    void update() override {
      if (++ticks == 2) getWorldEffects().removeElement(self(this));
    }
  };
  std::vector<Ref<Once>> all;
  for (int i = 0; i < 5; i++) world.addElement(all.emplace_back(make<Once>()));
  for (int i = 0; i < 4; i++) Effect2::updateAll();
  for (auto& e : all) EXPECT_EQ(e->ticks, 2);
  EXPECT_TRUE(world.isEmpty());
}

TEST_F(Effects, AurasPlayOnceForATimeOrForever) {
  makeAura(30);
  const auto lengthOf = [&](int durationMs, int limit) {
    me->addEffect(30, durationMs, 0, false);
    int ticks = 0;
    while (!me->effectAnims.isEmpty() && ticks < limit) stage.tick(), ticks++;
    return ticks;
  };
  // Duration 0 plays one round, three ticks for three frames, 330 ms last about 11 ticks, and -1
  // runs until the limit stops the loop. This last aura is still playing when the next step
  // begins.
  EXPECT_EQ(lengthOf(0, 100), 3);
  EXPECT_NEAR(lengthOf(330, 100), 11, 1);
  EXPECT_EQ(lengthOf(-1, 100), 100);
  me->addEffect(30, 0, 0, false);  // duration 0 ends the endless aura after its current round
  EXPECT_EQ(me->effectAnims.size(), 1);
  stage.tick(3);
  EXPECT_TRUE(me->effectAnims.isEmpty());
}

TEST_F(Effects, ADescriptionIsAskedForAgainWhenNoAnswerCame) {
  stage.connect();
  // makeAura is not called for 31, so painting it finds no description and has to request one.
  me->addEffect(31, -1, 0, false);
  stage.paint();
  const auto requestCount = [&] {
    int count = 0;
    for (auto& r : stage.requests()) count += r.is(Cmd::EffectData);
    return count;
  };
  EXPECT_EQ(requestCount(), 1);
  stage.pass(12000);
  stage.paint();
  EXPECT_EQ(requestCount(), 1);
}

TEST_F(Effects, ServerAnimationsLoopAsOftenAsTheySay) {
  stage.connect();
  EffectAuto::add(3, 100, 100, 2, 0, 1);
  EffectAuto::add(25, 100, 100, 2, 0, 1);
  EXPECT_EQ(world.size(), 1) << "animation 25 does not exist and must show nothing";
  stage.tick();
  EffectAuto::setFrameData(3, bytes([](myWriter& w) {
                             for (const int byte : {1, 0, 0, 0, 8, 8}) w.writeByte(byte);
                             w.writeShort(1);
                             w.writeByte(1);
                             w.writeShort(0);
                             w.writeShort(0);
                             w.writeByte(9);  // the number of a rectangle that doesn't exist
                             w.writeShort(4);
                             // Only frame 0 exists, so 7 and -1 name no frame. They still take a
                             // tick each: two loops of four entries last 8 ticks.
                             for (const int frame : {0, 7, -1, 0}) w.writeShort(frame);
                           }));
  const auto file = stage.machine.store.resource("res/x1/Small31");
  ASSERT_TRUE(file);
  stage.tick();  // requests the picture
  EffectAuto::setImage(3, Bytes(file->begin(), file->end()));
  int ticks = 0;
  while (!world.isEmpty() && ticks < 100) {
    stage.tick();
    stage.paint();
    ticks++;
  }
  EXPECT_EQ(ticks, 8);
  EXPECT_EQ(stage.machine.host.logged("[effect]"), 0);
}

TEST_F(Effects, AnimationsThatTheServerNeverSendsDontPileUp) {
  for (int i = 0; i < 100; i++) {
    EffectAuto::add(3, 100, 100, 1, -1, 1);
    stage.pass(1000);
    stage.tick();
  }
  // One animation is added per second for 100 seconds, so fewer than 30 left means that old ones
  // stop waiting for their data.
  EXPECT_LT(world.size(), 30);
}

TEST_F(Effects, AnimationEndsWhenItsCharacterLeaves) {
  auto other = stage.addChar(150);
  ServerEffect::addOnCharTimed(1, other, 600);
  ServerEffect::addOnChar(1, me, 1);
  ServerEffect::addAt(9999, 1, 1, 1);
  EXPECT_EQ(world.size(), 2) << "an unknown effect must show nothing";
  stage.tick(30);
  EXPECT_EQ(world.size(), 1);
  // The timed effect is still running here. It must end because its character is gone, not because
  // its time is up.
  GameScr::getCharsInMap().removeAllElements();
  stage.tick(12);
  EXPECT_TRUE(world.isEmpty());
}

TEST_F(Effects, LightningConnectsNearbyTargetsAndEnds) {
  Lightning::spawn({{150, 100}, {190, 110}, {400, 100}, {500, 100}}, {100, 100}, true, 0xFF0000);
  Lightning::spawn({{400, 100}}, {100, 100}, true, 0xFF0000);
  auto first = as<Lightning>(world.elementAt(0));
  // Seen from (100, 100), the targets at distances of 50 and about 91 are kept, those at 300 and
  // 400 are not.
  EXPECT_EQ(first->targets.size(), 2u);
  for (int i = 0; i < 12; i++) {
    stage.tick();
    stage.paint();
  }
  EXPECT_TRUE(world.isEmpty());
}

TEST_F(Effects, WeatherStaysAroundTheCamera) {
  for (const int kind : {AnimateEffect::KIND_SNOW, AnimateEffect::KIND_LEAVES}) {
    auto weather = make<AnimateEffect>(kind, 50);
    Effect2::getWeatherEffects().addElement(weather);
    for (int i = 0; i < 600; i++) {
      GameScr::setCameraX(i / 2);
      stage.tick();
    }
    EXPECT_EQ(weather->particles.size(), kind == AnimateEffect::KIND_SNOW ? 50u : 10u);
    int near = 0;
    // Particle positions are in tenths, hence the division. There is no lower limit for y, so a
    // particle above the view counts as near too.
    for (auto& p : weather->particles) near += std::abs(p.x / 10 - 500) < 500 && p.y / 10 < 500;
    EXPECT_EQ(near, int(weather->particles.size()));
  }
}
}  // namespace
