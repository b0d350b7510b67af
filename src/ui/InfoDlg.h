#pragma once
// The notice box at the top centre: a title, an optional second line, or "please wait" with the loading icon. One for
// each TAB; it hides itself after its ticks, or when nothing is awaited any more.
#include <string>

class mGraphics;

namespace InfoDlg {
bool isShow();
bool isWaiting();  // nothing else is done meanwhile

void show(const std::string& title, const std::string& subtitle, int ticks);
void showWait(const std::string& text);  // until an answer has come
void hide();
void update();
void paint(mGraphics& g);
}  // namespace InfoDlg
