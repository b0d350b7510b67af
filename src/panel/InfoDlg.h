#pragma once
// A box at the top of the screen, with a title and a second line, or with "please wait" and the loading icon. It
// disappears after the given ticks, when the reply has come or is overdue (see requests/awaited.h), or when a menu
// opens or closes. For the current account.
#include <string>

class mGraphics;

namespace InfoDlg {
bool isShow();
bool isWaiting();  // true while the box waits for a reply; the game ignores most keys and taps then

void show(const std::string& title, const std::string& subtitle, int ticks);
void showWait(const std::string& text);  // shows the loading icon until the reply has come or is overdue
void hide();
void update();
void paint(mGraphics& g);
}  // namespace InfoDlg
