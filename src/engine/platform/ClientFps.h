#pragma once
// The player's frame rate and what is reached of it. The game itself always runs on the fixed tick. Main thread.
namespace ClientFps {
inline int TargetFps = 60;  // 30, 60 or 120
// Per second, over the last window of two seconds.
inline float ActualFps = 0, RenderFps = 0, LogicFps = 0;

void Init();
void Next();   // the next of the three rates, kept for the next start
void Apply();  // puts TargetFps into force

void Tick();  // first thing in every frame
void CountRender();
void CountLogic();
}  // namespace ClientFps
