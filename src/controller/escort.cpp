// NPCs that walk with the own character.
#include <algorithm>

#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "ui/InfoMe.h"
#include "world/characters/Npc.h"
#include "world/effects/Lanterns.h"
#include "world/kinds.h"

namespace {
// Follows the state of NPCs under escort: onNpcState() stores what the server sends and adds a
// lantern effect for an escorted lantern NPC, and onFailed() ends an escort and tells the reason.
constexpr int normal = 1, escorted = 15;

void onNpcState(Message& m) {
  const int number = m.reader().readByte();  // index on the server, which also counts unknown NPCs
  const auto& npcs = GameScr::getNpcs();
  const auto found = std::ranges::find_if(npcs, [&](auto& npc) { return npc->charId == number; });
  if (found == npcs.end()) return;
  const auto npc = *found;
  npc->state = m.reader().readByte();
  if (npc->state == escorted && npc->template_ && npc->template_->npcTemplateId == NpcId::lantern)
    GameScr::getLanterns().addElement(make<Lanterns>(npc->getX(), npc->getY()));
}

void onFailed(Message& m) {
  // The message names no NPC, so the first escorted one in the list goes back to normal; the break
  // leaves others as they are. This happens for an unknown reason too, which only suppresses the
  // text.
  for (auto& npc : GameScr::getNpcs()) {
    if (npc->state != escorted) continue;
    npc->state = normal;
    break;
  }
  const int reason = m.reader().readByte();
  if (reason != 1 && reason != 2) return;
  InfoMe::showSystemMessageStyled(reason == 1 ? mResources::escortTooFar : mResources::escortWounded, mFont::style11);
}

const Incoming rows({{Cmd::EscortState, onNpcState}, {Cmd::EscortFailed, onFailed}});
}  // namespace
