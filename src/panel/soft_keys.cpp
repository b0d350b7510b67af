/*
 * Fills the screen's left and centre soft keys from the first opened panel that has a setKeys
 * function, and lays out keys along the lower edge. keepButton then decides for each key whether
 * the old command object or the new one stays. The same update is registered for the ItemLost
 * moment.
 */
#include "panel/soft_keys.h"

#include <algorithm>
#include <utility>

#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/pinned_panel.h"
#include "platform/mResources.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/mScreen.h"

namespace {
// If the caption is the same, keeps the old command object, because the player may be pressing its button.
void keepButton(Ref<Command>& key, const Ref<Command>& before) {
  if (!key || !before || key == before || key->caption != before->caption) return;
  // The old object takes over the new action and parameter, so a press already begun runs what the
  // panel wants now.
  before->run = key->run;
  before->param = key->param;
  key = before;
}
}  // namespace

namespace GameScr {
Ref<Command> closeKey() { return make<Command>(mResources::close, closePinnedPanel); }

void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  constexpr int accountStripWidth = 64;
  // On a narrow screen the right key moves left, so that it ends 64 pixels before the edge.
  const int w = mScreen::commandWidth, rightX = std::min(88, GameCanvas::halfWidth - accountStripWidth - w);
  const auto place = [](const Ref<Command>& key, int x) {
    if (key) key->setPos(GameCanvas::halfWidth + x, GameCanvas::height - 26);
  };
  place(left, -160);
  place(center, std::min(-35, rightX - w - 2));
  place(right, rightX);
}

void updateSoftKeys() {
  const auto screen = instance();
  if (!isAnyPanelOpen()) return screen->showWorldKeys();
  const auto& panels = Panel::opened();
  const auto panel = std::ranges::find_if(panels, [](auto each) { return each->row.setKeys != nullptr; });
  if (panel == panels.end()) return;
  // Emptied first, so that a key which setKeys doesn't set disappears.
  const auto left = std::exchange(screen->left, nullptr), center = std::exchange(screen->center, nullptr);
  (*panel)->row.setKeys();
  keepButton(screen->left, left);
  keepButton(screen->center, center);
}

const At itemLost(Moment::ItemLost, "item keys", updateSoftKeys);
}  // namespace GameScr
