#pragma once
// Begins and ends the automatic play of the running TAB, and what the player can tell it. The order of its steps is in
// AutoStep.h, what the modes share in Auto.h, their pace in ClientAutoFlow.h.
#include <string>

#include "auto/auto_state.h"

class Hunt;

namespace Handle {
void StartAuto(const Ref<Auto>& mode);
void EndAuto();                       // and what it had set going: a search, a journey
void Finish(const std::string& why);  // the mode alone, by itself: the player finds the reason in the status
void GiveUp();                        // the same, with the last thing that the server has said
void Hear(const std::string& words);  // of the server
std::string GetLastWords();
Ref<Hunt> GetHunt();  // that runs, or goes on after the errand that does

// The mode that runs, if it is of this kind.
template <class Mode>
Ref<Mode> GetRunning() {
  return as<Mode>(GetCurrentAuto());
}

void StartTanSat(int mobTemplate, int mobId);  // slaughter; -1: all
void StartRemoteBuff(bool revives);            // the leader; else it is buffed

std::string GetStatus();                // what it is doing or why it has ended; "" when the player plays
void NoteWait(const std::string& why);  // in the status, as long as it is noted in every second
std::string GetWait();
std::string GetWord();  // for the round button, of a mode that has one

void Notify(const std::string& text);  // in a bubble over the own character, for three seconds

// Moves that the player orders in chat, and some steps too.
bool HandleChatCommand(const std::string& text);  // true: it was one, nobody else hears it
void MoveToMap(int map);                          // the automatic play rests until it is there
void MoveToNextMap(int door);
void AwaitMove();  // the same, where the server takes it at once or not at all
void Suicide();    // goes where it dies; once a second at most

void SaveSettings();  // all settings of the TAB, also for older versions of the program
}  // namespace Handle
