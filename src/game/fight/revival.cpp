#include "game/fight/revival.h"

#include "app/GameCanvas.h"
#include "game/panel/actions.h"
#include "game/screen/GameScr.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
enum Action { Watch = 110381, GoHome, ReviveHere };  // watching is doing nothing

const Actions rows{{GameScr::downAction, [](auto&) { GameScr::openRevivalMenu(); }},
                   {GoHome, [](auto&) { Service::GetCurrent()->returnToVillage(); }},
                   {ReviveHere, [](auto&) { Service::GetCurrent()->reviveInPlace(); }}};
}  // namespace

namespace GameScr {
bool isOwnCharDown() {
  const auto own = Char::peekOwnChar();
  return own && (own->hp <= 0 || own->isDead());
}

bool isDownCommand(const Ref<Command>& command) { return command && command->action == downAction; }

void openRevivalMenu() {
  MyVector<Command> choices;
  for (int i = 1; i < mResources::deathMenu.size(); i++)
    choices.addElement(make<Command>(mResources::deathMenu[i], Watch + i - 1));
  GameCanvas::isPointerJustRelease() = false;
  GameCanvas::getMenu()->startAt(choices);
}
}  // namespace GameScr
