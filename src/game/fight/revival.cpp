#include "game/fight/revival.h"

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/screen/GameScr.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/InfoDlg.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
struct State {
  Weak<Command> offered;  // the first entry of the menu
};

void await() { InfoDlg::waitWhile(GameScr::isOwnCharDown, mResources::pleaseWait); }
void goHome() { Service::GetCurrent()->returnToVillage(), await(); }
void reviveHere() { Service::GetCurrent()->reviveInPlace(), await(); }

// Somebody has healed the character, or the way home was chosen already.
void closeMenu() {
  const auto menu = GameCanvas::getMenu();
  const auto offered = tab<State>().offered.get();
  if (offered && !GameScr::isOwnCharDown() && menu->commands.elementAt(0) == offered) menu->isShowing = false;
}
const At tick(Moment::TabTick, "revival", closeMenu);
}  // namespace

namespace GameScr {
bool isOwnCharDown() {
  const auto own = Char::peekOwnChar();
  return own && (own->hp <= 0 || own->isDead());
}

bool isDownCommand(const Ref<Command>& command) { return command && command->run == openRevivalMenu; }

void openRevivalMenu() {
  GameCanvas::isPointerJustRelease() = false;
  const auto watch = [] {};
  const auto& captions = mResources::deathMenu;
  GameCanvas::showMenu({{captions[1], watch}, {captions[2], goHome}, {captions[3], reviveHere}});
  tab<State>().offered = GameCanvas::getMenu()->commands.elementAt(0);
}
}  // namespace GameScr
