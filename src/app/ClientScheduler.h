#pragma once
// Makes six TABs play at once: every fixed tick delivers their messages, runs the one on screen in full and gives each
// other one that is in the game a tick of its own.
namespace ClientScheduler {
void tick();
}
