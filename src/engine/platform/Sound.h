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

// Call both every tick with what should be heard now. A call with the same value as before changes nothing, so a theme
// that has ended doesn't start again.
void setTheme(int id, float volume);  // played once; none: stops the theme
void setWater(float volume);          // repeated until volume is 0
}  // namespace Sound
