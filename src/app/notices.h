#pragma once
// Messages about this computer, such as a full disk. Each is shown once, in a dialog. Main thread.
#include <string>

namespace Notices {
void add(const std::string& text);
void update();  // each frame: shows the next message, unless the splash screen, a dialog or a menu is open
}  // namespace Notices
