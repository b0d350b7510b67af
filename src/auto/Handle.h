#pragma once
// Starts and ends the current account's automatic play, and runs the player's orders to it. AutoStep.h has the order of
// its steps, Auto.h what the modes share, ClientAutoFlow.h the pauses.
#include <string>

#include "world/auto_state.h"

class Hunt;

namespace Handle {
void StartAuto(const Ref<Auto>& mode);
// Ends the current mode, the paused ones and a search for a boss. No group hunt is joined until the next "tsn".
void EndAuto();
void Finish(const std::string& why);  // ends the current mode; a paused one goes on. The status shows the reason.
void GiveUp();                        // like Finish(), with the last words of the server as the reason
void NoteServerText(const std::string& words);  // remembers the last words of the server
std::string GetLastServerText();
Ref<Hunt> GetHunt();  // the running hunt, or a paused one; null: none

// The current mode if it is of this class, otherwise null.
template <class Mode>
Ref<Mode> GetRunning() {
  return as<Mode>(GetCurrentAuto());
}

void StartTanSat(int mobTemplate, int mobId);  // starts a hunt, or the fame mode if that is on; -1: all monsters
void StartRemoteBuff(bool revives);            // a healer helps the party leader: true revives, false buffs

std::string GetStatus();  // for the HUD: what automatic play does, why it waits or has ended; "": nothing to say
void ShowWaitReason(const std::string& why);       // shows a reason for waiting in the status, for two seconds
void ShowMinorWaitReason(const std::string& why);  // shows it only if there is no other reason
std::string GetWaitReason();
std::string GetButtonCaption();  // the mode's caption for the HUD's auto button, or ""

void Notify(const std::string& text);  // shows a bubble over the character for three seconds

// Orders that the player gives in chat, in a menu or on the world map. Automatic play uses some of them, too.
bool HandleChatCommand(const std::string& text);  // true: it was a command, so don't send it as chat
void MoveToMap(int map);                          // sends the character to this map; automatic play waits
void MoveToNextMap(int door);
// Call it just before a request that makes the server move the character to another map: automatic play waits for that.
void WaitForServerMove();
void Suicide();     // moves the character to where it dies; at most once a second
void AskSuicide();  // the same, if the player confirms it
}  // namespace Handle
