#pragma once
// The notice box at the top centre: a title, an optional second line, or "please wait" with the loading icon. One for
// each TAB; it hides itself after its ticks.
#include <string>

class mGraphics;

namespace InfoDlg {
bool isShow();
bool isWaiting();  // nothing else is done meanwhile

void show(const std::string& title, const std::string& subtitle, int ticks);
void showWaitMessage(const std::string& text);                 // as the server says, until it hides it; 30 s at most
bool stopWaiting();                                            // the player has waited enough. False: not the server's
void waitWhile(bool (*isAwaited)(), const std::string& text);  // or until a dialog opens; 8 s at most
void awaitTalk();                                              // until something opens or is said; 5 s at most
void awaitTalk(const std::string& text);
void awaitQuestion();  // that may follow a choice: what is typed until then is meant for it, and said to nobody
void endWaitSoon();    // see GameCanvas::endWaitSoon
void hide();
void update();
void paint(mGraphics& g);
}  // namespace InfoDlg
