/*
 * Offers a dead character the choice to wait, go home or revive on the spot, and takes the menu
 * away once the character is up again. The functions behind the commands also serve as marks by
 * which the soft key and the menu are recognised.
 */
#include "game/fight/revival.h"

#include "panel/GameScr.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/characters/own_action.h"

namespace {
void stayDead() {}
void goHome() { Service::GetCurrent()->returnToVillage(); }
void reviveHere() { Service::GetCurrent()->reviveInPlace(); }

// Closes the menu of the dead character when the character is alive again.
void closeMenu() {
  const auto menu = GameCanvas::getMenu();
  // stayDead must remain the first command in openRevivalMenu(), or this menu is no longer
  // recognised and stays open.
  const bool isRevivalMenu = menu->isShowing && menu->commands.elementAt(0)->run == stayDead;
  if (isRevivalMenu && !GameScr::isOwnCharDown()) menu->isShowing = false;
}
const At tick(Moment::TabTick, "revival", closeMenu);
}  // namespace

namespace GameScr {
bool isRevivalCommand(const Ref<Command>& command) { return command && command->run == openRevivalMenu; }

void openRevivalMenu() {
  GameCanvas::isPointerJustRelease() = false;
  const auto& captions = mResources::deathMenu;
  GameCanvas::showMenu({{captions[1], stayDead}, {captions[2], goHome}, {captions[3], reviveHere}});
}
}  // namespace GameScr
