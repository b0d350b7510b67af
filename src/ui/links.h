#pragma once
// Opens links, and shows the text and number of an SMS, which a desktop can't send. Part of GameMidlet. Main thread.
#include <string>

namespace GameMidlet {
bool platformRequest(const std::string& url);  // opens a http or https address; false if nothing was opened
void openLink(const std::string& link);        // if the page can't be opened, shows its address
void showSmsInstruction(std::string text, std::string number);
}  // namespace GameMidlet
