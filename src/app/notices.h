#pragma once
// What the player has to know about this computer, told once in the window. Main thread.
#include <string>

namespace Notices {
void add(const std::string& text);
void update();  // shows the next one as soon as nothing lies over the screen; the main loop calls it every frame
}  // namespace Notices
