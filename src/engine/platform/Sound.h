#pragma once
// The 34 sounds and the background player. Only the TAB on screen is heard; nothing starts while sound is switched off.
// Main thread.
namespace Sound {
constexpr int count = 34;

inline bool isEnabled = false;  // the player's choice
inline bool isMuted = false;    // whoever changes isEnabled sets this to its opposite

void playSound(int id, float volume);  // once; sounds overlap
void click();                          // the player has touched a control
void stopSound(int id);                // ends every sound that playSound started
void muteAll();
void stopAll();

void playMusic(int id, float volume);  // in a loop
bool isMusicPlaying();
float getMusicVolume();
void setMusicVolume(float volume);
void stopMusic();

void stopWater();
void stopRun();
}  // namespace Sound
