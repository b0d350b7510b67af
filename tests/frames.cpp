// Only what has changed since the last frame is drawn: it has to look as if all of it had been.
#include "game/character/char_panel.h"
#include "game/panel/panels.h"
#include "practice.h"

namespace {
struct Frames : Practice {
  std::vector<raster::Pixel> pixels() {
    const auto frame = rig.machine.painter.finish();
    const auto size = rig.machine.host.size;
    return {frame.first, frame.first + std::ptrdiff_t(size.h) * frame.pitch};
  }
  void frame() {
    rig.machine.settle();
    server.poll(0);
    rig.frame();
  }
};

TEST_F(Frames, LookAsIfAllOfThemHadBeenDrawn) {
  enter();
  say(0, "/map 3");
  until("the field", [] { return isIn(field); });
  say(0, "ts");
  for (int i = 0; i < 300; i++) {
    if (i == 100) GameScr::openOwnCharPanel();
    if (i == 200) GameScr::closeAllPanels(), rig.hold('d');
    frame();
    const auto shown = pixels();
    rig.machine.painter.forget();
    ASSERT_TRUE(shown == pixels()) << "frame " << i;
  }
}
}  // namespace
