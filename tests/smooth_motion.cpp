// Smooth motion: between two ticks, a moving object is painted between its last two positions, unless they are too far
// apart.
#include <gtest/gtest.h>

#include "panel/GameScr.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "port/fake/machine.h"
#include "tabs/ClientManager.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/characters/Char.h"

namespace {
// The fixture drives one moving object through the same three calls that a real frame needs:
// capture at the tick, begin of painting, end of painting. The fake clock decides how far between
// two ticks a frame lies.
struct SmoothMotion : testing::Test {
  FakeMachine machine;
  Moving mover;

  SmoothMotion() {
    ClientManager::initTabs();
    mResources::setLanguage(mResources::VIETNAMESE);
    Char::setOwnChar(make<Char>());
    GameCanvas::setCurrentScreen(GameScr::instance());
  }
  // The zoom is static and outlives the test, so a test that raises it to 4 would otherwise change
  // those after it.
  ~SmoothMotion() override { mGraphics::zoomLevel = 1; }

  // The position is set before CaptureFrame, which then takes it as the newest of the last two
  // positions.
  void tick(int x) {
    mover.x = x;
    machine.host.clock.advance(Clock::tickSeconds, [] {});
    ClientRender::CaptureFrame();
  }
  template <class F>
  void paint(double ticksLater, F look) {
    // Time moves on by this fraction of a tick and is not turned back, so repeated calls add up.
    machine.host.clock.advance(Clock::tickSeconds * ticksLater, [] {});
    ClientRender::BeginPaint(true);
    look();
    ClientRender::EndPaint();
  }
};

TEST_F(SmoothMotion, HalfwayBetweenTwoTicks) {
  // Halves are rounded to the even number: 10 to 13 gives 11.5 and is drawn at 12, while 10 to 15
  // gives 12.5 and is also drawn at 12. A distance of 96 is still smoothed to 48, but 97 and 98
  // jump straight to the new place.
  const struct {
    int from, to, drawn;
  } cases[] = {{10, 13, 12}, {10, 15, 12}, {0, 96, 48}, {0, 97, 97}, {50, -48, -48}};
  for (auto& c : cases) {
    // Two ticks at the start make both remembered positions equal, so that the end of the previous
    // case has no influence.
    tick(c.from);
    tick(c.from);
    tick(c.to);
    EXPECT_EQ(mover.paintedX(), c.to) << "outside of painting, the position must be that of the last tick";
    paint(0.5, [&] { EXPECT_EQ(mover.paintedX(), c.drawn) << c.from << " to " << c.to; });
    machine.host.clock.advance(Clock::tickSeconds / 2, [] {});
  }
}

TEST_F(SmoothMotion, WhatHasStoppedStaysAtItsPlace) {
  tick(10);
  tick(20);
  // Both remembered positions are now 20. Without this capture the object would be drawn again on
  // its way from 10.
  ClientRender::CaptureFrame();  // a tick without a move
  paint(0.5, [&] { EXPECT_EQ(mover.paintedX(), 20); });
}

TEST_F(SmoothMotion, DrawsPartsOfALogicalPixelWhereTheScreenHasThem) {
  mGraphics::zoomLevel = 4;
  machine.host.size = {64, 4};
  machine.painter.begin(machine.host.size);
  mGraphics g;
  g.setColor(0xFFFFFF);
  tick(10);
  tick(11);
  // Halfway is 10.5, which at zoom 4 is device pixel 42. One logical pixel is four wide, so 42 to
  // 45 are white and their neighbours stay black.
  paint(0.5, [&] {
    auto scope = ClientRender::Scope(&mover);
    g.fillRect(mover.paintedX(), 0, 1, 1);
  });
  EXPECT_EQ(machine.pixel(41, 0), 0);
  EXPECT_EQ(machine.pixel(42, 0), 0xFFFFFF);
  EXPECT_EQ(machine.pixel(45, 0), 0xFFFFFF);
  EXPECT_EQ(machine.pixel(46, 0), 0);
  EXPECT_EQ(mover.lastPaintedX(), 10);  // the position that taps are compared with
}

TEST_F(SmoothMotion, NoMotionIsDrawnBetweenMapsOrCharacters) {
  tick(10);
  Char::setOwnChar(make<Char>());
  tick(20);
  paint(0.5, [&] { EXPECT_EQ(mover.paintedX(), 20); });
  Char::ownChar()->state = Char::STATE_DEAD;
  tick(30);
  // No time has passed since the tick, so a smoothed object would still stand at 20. A dead
  // character turns the smoothing off.
  paint(0.0, [&] { EXPECT_EQ(mover.paintedX(), 30); });
}

TEST_F(SmoothMotion, AnimationsStepOncePerTickHoweverManyFramesArePainted) {
  tick(0);
  int steps = 0;
  // The tick counter rises at frames 0 and 3, and FirstPaintOfTick must be true in just one of the
  // three frames that follow each rise.
  for (int frame = 0; frame < 6; frame++) {
    if (frame % 3 == 0) GameCanvas::gameTick++;
    paint(0.3, [&] { steps += ClientRender::FirstPaintOfTick; });
  }
  EXPECT_EQ(steps, 2);
}
}  // namespace
