#pragma once
// The 34 sounds. Only the TAB on screen is heard, and nothing while sound is switched off. Main thread.
namespace Sound {
constexpr int count = 34, none = -1;

bool isEnabled();
void setEnabled(bool isOn);  // remembered

void playSound(int id, float volume);  // once; sounds overlap
void click();                          // the player has touched a control
void stopSounds();                     // all that playSound has started

// To be called each tick with what is wanted here: what plays already, or has played to its end, isn't disturbed.
void setTheme(int id, float volume);  // once
void setWater(float volume);          // on and on
}  // namespace Sound
