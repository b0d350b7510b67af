// Operations whose features are still to come, so that what calls them runs already. The real definition of each takes
// the place of the one here.
#include "game/auto_attack.h"
#include "game/camera.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/skill_use.h"

namespace GameScr {
__attribute__((weak)) void closeAllPanels() {}
__attribute__((weak)) void setPopupSize(int width, int height) {
  setPopupWidth(width);
  setPopupHeight(height);
  setPopupX(viewHalfWidth - width / 2);
  setPopupY(viewHalfHeight - height / 2);
}
__attribute__((weak)) void updateCharPanelCommands() {}
__attribute__((weak)) void updateKeyShopPanels() {}
__attribute__((weak)) void updateItemCommands() {}
__attribute__((weak)) void scanHuntTargets() {}
__attribute__((weak)) void useSkill(const Ref<Skill>&, bool, bool, bool) {}
}  // namespace GameScr
