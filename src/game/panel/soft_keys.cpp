/*
 * Builds the soft-key commands of the game screen and positions them. The key functions make a new
 * command at each call, so captions come from the strings mResources holds at that moment.
 * showWorldKeys puts the keys of the bare world on the screen object, while placeKeys just sets
 * positions and accepts null for a key that isn't shown.
 */
#include "game/panel/soft_keys.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/clan/clan_panel.h"
#include "game/fight/revival.h"
#include "game/goods/lucky_wheel.h"
#include "game/hud/hud_images.h"
#include "game/menu/game_menu.h"
#include "game/panel/pinned_panel.h"
#include "game/screen/GameScr.h"
#include "game/tasks/task_panel.h"
#include "login/LoginScr.h"
#include "map/MapScr.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "ui/mScreen.h"

namespace GameScr {
Ref<Command> closeKey() { return make<Command>(mResources::close, closePinnedPanel); }
Ref<Command> nextFocusKey() { return make<Command>("", focusNext); }
Ref<Command> menuKey() {
  auto command = make<Command>(mResources::menu, openMainMenu);
  command->icon = hud::menu;
  return command;
}

// Works from the right key inwards, so that on a narrow screen the centre key gives way to it. If
// w were 70 and halfWidth 160, rightX would be min(88, 26) = 26 and the centre min(-35, -46) =
// -46, which leaves 2 pixels between them.
void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  constexpr int accounts = 64;  // their strip has the corner
  const int w = mScreen::commandWidth, rightX = std::min(88, GameCanvas::halfWidth - accounts - w);
  const auto place = [](const Ref<Command>& key, int x) {
    if (key) key->setPos(GameCanvas::halfWidth + x, GameCanvas::height - 26);
  };
  place(left, -160);
  place(center, std::min(-35, rightX - w - 2));
  place(right, rightX);
}

void showWorldKeys() {
  const auto screen = instance();
  screen->left = GameCanvas::isTouch ? nullptr : menuKey();
  screen->center = isOwnCharDown() ? make<Command>(mResources::deathMenu[0], openRevivalMenu) : nullptr;
  screen->right = nextFocusKey();
}

void openGeneralMenu() {
  GameCanvas::showMenu({{mResources::mapMenu[0], openWorldMap},
                        {mResources::mapMenu[1], openTaskPanel},
                        {mResources::mapMenu[2], openClanMenu},
                        {mResources::luckyWheel, [] { openLuckyWheel(0); }},
                        {mResources::configuration, LoginScr::showOptionsMenu}});
}
}  // namespace GameScr
