#pragma once
// Selects an NPC to talk to, and nothing else. Replies of the server are shown for the selected NPC.
#include "base/ref.h"

class Npc;

void turnTo(const Ref<Npc>& npc);
