/*
 * Lets the player pick an NPC of the map from a menu, or chooses an option of an NPC directly.
 * Both ways walk there and select the NPC before they send the request.
 */
#include <algorithm>
#include <cstdlib>

#include "auto/PlayerActive.h"
#include "auto/npc_menu.h"
#include "auto/quests/AutoDeduvevQuest.h"
#include "auto/steps/MoveNextTo.h"
#include "game/fight/focus.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/characters/Npc.h"

namespace {
void talkTo(const Ref<Npc>& npc) {
  const auto own = Char::ownChar();
  PauseForPlayer();
  // Only the horizontal distance counts; within talkReach the character stays where it is.
  if (std::abs(npc->x - own->x) > talkReach) Char::stepTo(npc->x, npc->y);
  GameScr::selectNpc(npc);
  const int kind = npc->template_->npcTemplateId;
  // While automatic play is using the quest master, no menu is requested, because AutoDeduvevQuest
  // would take the reply for its own.
  if (!AutoDeduvevQuest::holdsNpcMenu(kind)) Service::GetCurrent()->requestNpcMenu(kind);
}
}  // namespace

void openNpcMenu() {
  MyVector<Command> entries;
  for (auto& npc : GameScr::getNpcs()) {
    if (!npc || !npc->template_) continue;
    const auto& name = npc->template_->name;
    // Of several NPCs with the same name, only the first in the list gets an entry.
    if (std::ranges::none_of(entries, [&](auto& entry) { return entry->caption == name; }))
      entries.addElement(make<Command>(name, [npc] { talkTo(npc); }));
  }
  GameCanvas::getMenu()->startAt(entries);
}

void gotoNpcMenu(int templateId, int menu, int option) {
  const auto npc = Char::findNearestNpc(templateId);
  if (!npc) return;
  Char::stepTo(npc->getX(), npc->getY());
  GameScr::selectNpc(npc);
  Service::GetCurrent()->selectNpcMenu(255, templateId, menu, option);
}
