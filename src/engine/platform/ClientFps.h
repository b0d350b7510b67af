#pragma once
// The frame rate: the one that the player has chosen, and the measured one. The speed of the game doesn't depend on it.
// Main thread.
namespace ClientFps {
inline int TargetFps = 60;  // 30, 60 or 120
// Frames, painted frames and ticks per second, measured every two seconds.
inline float ActualFps = 0, RenderFps = 0, LogicFps = 0;

void Init();
void Next();   // changes to the next of the three rates and saves it
void Apply();  // makes the main loop use TargetFps

void Tick();  // call at the beginning of each frame
void CountRender();
void CountLogic();
}  // namespace ClientFps
