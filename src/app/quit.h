#pragma once
// Quits in steps, so that the window keeps reacting: sends the last chat lines, closes the connections, saves one
// account each frame, writes the files and closes the window. Main thread; hasBegun() from any thread.
namespace Quit {
void request();
bool hasBegun();
// Does all remaining steps at once, because the window is closing. Chat lines that haven't been sent yet are lost.
void finish();
}  // namespace Quit
