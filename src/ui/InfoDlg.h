#pragma once
// The notice box at the top centre: a title, an optional second line, or "please wait" with the loading icon. One for
// each TAB; it hides itself after its ticks.
#include <string>

#include "tabs/tab.h"

class mGraphics;

#define INFO_DLG_STATE(ROW) \
  ROW(bool, isShow, setShow, shown, false) \
  ROW(bool, isWaiting, setIsWaiting, waiting, false)

namespace InfoDlg {
INFO_DLG_STATE(TAB_DECLARE)

void show(const std::string& title, const std::string& subtitle, int ticks);
void showWait();
void showWaitMessage(const std::string& text);
void hide();
void update();
void paint(mGraphics& g);
}  // namespace InfoDlg
