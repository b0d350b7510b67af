// The character panel on another player (GameScr::getViewedChar).
#include "game/GameScr.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/soft_keys.h"
#include "world/Char.h"

namespace {
constexpr int mountSlot = 4, informationTab = 3, closeAction = 11021;

bool hasMount(const Char& c) { return c.mountSlots.size() > mountSlot && c.mountSlots[mountSlot]; }

// The server's answer leaves out the mount of who stands here.
void takeMount(Char& viewed, const Char& here) {
  if (!hasMount(viewed) && hasMount(here)) {
    viewed.mountSlots = here.mountSlots;
    viewed.isRidingA = here.isRidingA;
    viewed.isRidingB = here.isRidingB;
    viewed.isRidingFramed = here.isRidingFramed;
  }
  if (const int costume = here.costumes[Char::COSTUME_MOUNT].id; costume >= 0)
    viewed.costumes[Char::COSTUME_MOUNT].id = costume;
}
}  // namespace

void GameScr::openViewedCharPanel() {
  updateCharPanelCommands();
  setPanelTab(informationTab);
  setIsCharPanel(true);
  setPopupSize(350, 220);
  instance()->right = softKey(closeAction);
  const auto viewed = getViewedChar();
  if (!viewed || viewed == Char::ownChar()) return;
  if (const auto here = findCharInMap(viewed->charId)) takeMount(*viewed, *here);
}
