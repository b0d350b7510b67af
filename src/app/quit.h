#pragma once
// The way out: sockets closed at once, one TAB saved each frame, one write, then the window goes. Main thread; any
// thread may ask hasBegun().
namespace Quit {
void request();
bool hasBegun();
void finish();  // whatever is still to do, in one go: the window is going now
}  // namespace Quit
