#pragma once
// The panel with the own character's main task and its side tasks.
namespace GameScr {
void openTaskPanel();
}
