#pragma once
// Voice messages. The talk button of the messages window records while it is held and sends what was said to the shown
// conversation; those of others are played by a tap on them, or by themselves where the settings say so. Only the TAB
// on screen records and plays.
#include "base/ref.h"

class VoiceChatData;

namespace VoiceChat {
constexpr int shortestMs = 1000, longestMs = 3000;

// More isn't sent. A second of speech is 4004 bytes: with this limit the servers' operators keep voices switched off.
inline int mostBytes = 3000;

// ---- recorder.cpp
enum class Phase { Idle, Pressed, Recording, Blocked };  // Blocked: until the pointer is lifted
Phase GetPhase();
int GetLevel();        // how loud it is, 0 to 6
int GetSecondsLeft();  // of the recording
void Press();
void SlideOff();         // the recording is given up
void CancelRecording();  // the same without a word

// ---- player.cpp
void Play(const Ref<VoiceChatData>& voice);
void TogglePlay(const Ref<VoiceChatData>& voice);
bool IsPlaying(const VoiceChatData& voice);
}  // namespace VoiceChat
