#pragma once
// Timing of the current account's automatic play: pauses between the steps of a mode, and changes of the zone. Times
// are milliseconds.
#include "base/ref.h"

class Auto;

namespace ClientAutoFlow {
constexpr int answerMs = 3000;       // longest wait for a reply
constexpr int itemMs = 350;          // pause between two requests to use, sell or drop an item
constexpr int zoneRequestMs = 1200;  // pause before the home zone is requested again
constexpr int choiceMs = 5000;       // time for the player to answer a menu that automatic play can't answer

// Pauses the current mode for at least this long, but not during a fame task. A new mode starts at once.
void Delay(int ms);
bool IsBusy();  // true during a pause or a change of zone
// True: the mode may do its next step. Call it in each tick: it also continues a change of the zone.
bool IsReady(const Ref<Auto>& mode);
void ResetGate();  // ends the pause and the change of zone

// Starts a change of the zone, which goes on in later ticks: the character goes to the zone keeper and requests the
// zone. Zone -1: one with few players. The new zone becomes the mode's zone, unless the mode works on another map. Does
// nothing during a pause, or on a map without a zone keeper.
void BeginZoneChange(const Ref<Auto>& mode, int zone);
void AskForZone(int zone);  // only sends the request; the character doesn't go to a zone keeper
bool IsZoneAwaited();       // true: a request for another zone or map has no reply yet
}  // namespace ClientAutoFlow
