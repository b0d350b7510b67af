#pragma once
// The pace of the automatic play of the running TAB: pauses between the steps of a mode, a change of zone that takes
// its time, and one item of the bag that is used by itself. Times are milliseconds.
#include "base/ref.h"

class Auto;
class Item;
class ItemTemplate;

namespace ClientAutoFlow {
constexpr int answerMs = 3000;    // what the server hasn't answered by then it has refused, or lost
constexpr int itemMs = 350;       // from one use of an item to the next
constexpr int fullZoneMs = 1200;  // until it asks again for a zone that lets nobody in
constexpr int choiceMs = 5000;    // for the player, in a menu that it can't answer

void Delay(int ms);  // the current mode rests at least so long; another one doesn't have to
bool IsBusy();       // it rests, or changes the zone
bool IsReady(const Ref<Auto>& mode);
void ResetGate();

// Through the zone keeper, in later ticks; -1: a quiet zone. The mode stays in the zone it has reached.
void BeginZoneChange(const Ref<Auto>& mode, int zone);
void RequestZoneList();
bool OnZoneList();          // true: it was asked for here, the player needn't see it
void AskForZone(int zone);  // directly
bool IsZoneRefused();       // since then

// ---- Items
void QueueAutoUse(const Ref<Item>& item);  // once if its effect lasts, else the whole stack
bool IsItemUsePending();
void OnItemUsed(int itemTemplate);
bool CanAutoUse(const ItemTemplate& t);
bool HasActiveEffect(const ItemTemplate& t);
}  // namespace ClientAutoFlow
