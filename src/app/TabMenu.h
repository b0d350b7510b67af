#pragma once
// Other ways to the TABs than the strip: a pop-up menu of all six, a word to the desktop's controller, and a line in
// the log about what a TAB is doing. No screen opens them yet.
#include <string_view>

namespace TabMenu {
void show();
}

namespace TabBridge {
void sendSwitch(int tab);  // tells the controller that listens on this machine; a notice when there is none
}

namespace PelqDiagnostics {
void log(int tab, std::string_view tag);
}
