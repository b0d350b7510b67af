// A frame paints only what has changed since the last one. It must look as if everything had been painted again.
#include "game/character/char_panel.h"
#include "panel/Panel.h"
#include "practice.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/tracker.h"
#include "ui/TField.h"

namespace {
struct Frames : Practice {
  std::vector<raster::Pixel> pixels() {
    const auto frame = rig.machine.painter.finish();
    const auto& host = rig.machine.host;
    return {frame.first, frame.first + std::ptrdiff_t(host.window.h ? host.window.h : host.size.h) * frame.pitch};
  }
  void frame() {
    rig.machine.settle();
    server.poll(0);
    rig.frame();
  }
};

TEST_F(Frames, PartialRedrawLooksLikeAFullRedraw) {
  enter();
  say(0, "/map 3");
  until("the field", [] { return isIn(field); });
  say(0, "ts");
  constexpr port::Size windows[]{{}, {1367, 769}, {601, 338}};
  for (int i = 0; i < 300; i++) {
    rig.machine.host.window = windows[i / 20 % std::size(windows)];
    if (i == 100) GameScr::openOwnCharPanel();
    if (i == 200) GameScr::closeAllPanels(), rig.hold('d');
    frame();
    const auto shown = pixels();
    rig.machine.painter.redrawAll();
    ASSERT_TRUE(shown == pixels()) << "drawing only what has changed must look like drawing everything; frame " << i;
  }
}

// While the character stands in a village, only the falling leaves move between two ticks. So a frame redraws them and
// keeps the rest of the last picture.
TEST_F(Frames, FramesBetweenTicksReuseTheLastPicture) {
  enter();
  rig.run(2);
  auto& painter = rig.machine.painter;
  for (int i = 0; i < 30; i++) {
    const auto before = pixels();
    frame();
    const auto shown = pixels();
    EXPECT_TRUE(shown != before) << "no leaf has moved in frame " << i;
    painter.begin(rig.machine.host.size);
    rig.program.paint(painter);
    pixels();
    painter.redrawAll();
    ASSERT_TRUE(shown == pixels()) << "drawing only what has changed must look like drawing everything; frame " << i;
  }
}

TEST_F(Frames, LoseNoLetterWhileNothingIsRedrawn) {
  enter();
  GameScr::trackerTab = 1;
  GameScr::isTrackerExpanded = true;
  rig.run(2);
  const auto box = GameScr::trackerBox(200, 100);
  rig.tap(box.x + 40, box.y + 30);
  for (int i = 0; i < 24; i++) {
    for (int n = 0; n <= i % 4; n++) rig.frame(1 / 120.), pixels();
    rig.program.event({.type = port::Event::Type::Text, .text = "x"});
  }
  EXPECT_EQ(TField::getFocusedField()->text, std::string(24, 'x'));
}
}  // namespace
