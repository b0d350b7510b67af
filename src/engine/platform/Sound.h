#pragma once
// Plays the 34 sounds of the game. Only the shown account is heard, and nothing while the player has switched the sound
// off. Main thread.
namespace Sound {
constexpr int count = 34, none = -1;

bool isEnabled();
void setEnabled(bool isOn);  // also saves the setting

void playSound(int id, float volume);  // once; sounds overlap
void click();                          // the sound of a pressed button
void stopSounds();                     // stops all sounds that playSound() has started

// Call setTheme() and setWater() every tick with what should be heard now. The same theme as in the last call changes
// nothing, so a theme that has ended doesn't start again.
void setTheme(int id, float volume);  // plays it once; none stops it
void setWater(float volume);          // plays the sound of falling water until volume is 0
}  // namespace Sound
