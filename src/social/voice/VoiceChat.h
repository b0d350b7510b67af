#pragma once
// Records and plays voice messages. The talk button of the messages window records while it is held, then sends the
// recording to the shown conversation. Received messages are played by a tap, or at once if the settings say so. Only
// the shown account records and plays.
#include "base/ref.h"

class VoiceChatData;

namespace VoiceChat {
constexpr int shortestMs = 1000, longestMs = 3000;

// Size of the largest recording that is sent, in bytes. This value switches voice messages off, because even the
// shortest allowed recording has 4004 bytes.
inline int mostBytes = 3000;

// ---- recorder.cpp
enum class Phase { Idle, Pressed, Recording, Blocked };  // Blocked: waits until the pointer is released
Phase GetPhase();
int GetLevel();        // volume of the recording, 0 to 6
int GetSecondsLeft();  // until the recording ends by itself
void Press();
void CancelWithNotice();
void CancelRecording();

// ---- player.cpp
void Play(const Ref<VoiceChatData>& voice);
void TogglePlay(const Ref<VoiceChatData>& voice);
bool IsPlaying(const VoiceChatData& voice);
}  // namespace VoiceChat
