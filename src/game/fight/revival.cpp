#include "game/fight/revival.h"

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/screen/GameScr.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
// Somebody may have healed the character while the menu was open.
template <void (Service::*request)()>
void whileDown() {
  if (GameScr::isOwnCharDown()) (*Service::GetCurrent().*request)();
}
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
  GameCanvas::showMenu({{captions[1], watch},
                        {captions[2], whileDown<&Service::returnToVillage>},
                        {captions[3], whileDown<&Service::reviveInPlace>}});
}
}  // namespace GameScr
