// Only what has changed since the last frame is drawn: it has to look as if all of it had been.
#include "game/character/char_panel.h"
#include "game/panel/panels.h"
#include "practice.h"

namespace {
struct Frames : Practice {
  std::vector<port::Color> pixels() { return rig.machine.painter.screenshot().px; }
  void frame() {
    server.poll(0);
    std::this_thread::sleep_for(std::chrono::microseconds(200));
    rig.machine.frame(rig.program);
  }
};

TEST_F(Frames, LookAsIfAllOfThemHadBeenDrawn) {
  enter();
  say(0, "/map 3");
  until("the field", [] { return isIn(field); });
  say(0, "ts");
  int whole = 0;
  for (int i = 0; i < 400; i++) {
    if (i == 200) GameScr::openOwnCharPanel();
    if (i == 250) GameScr::closeAllPanels(), rig.hold('d');
    frame();
    const auto shown = pixels();
    whole += rig.machine.painter.changed().size() > 0;
    rig.machine.painter.forget();
    ASSERT_TRUE(shown == pixels()) << "frame " << i;
  }
}
}  // namespace
