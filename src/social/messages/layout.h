#pragma once
// Places of all parts of the messages window, which fills the left side of the screen. Logical pixels.
#include "ui/area.h"

namespace TinNhan {
constexpr int columnWidth = 82, footerHeight = 40;

Area GetWindow();
int GetFreeLeft();  // where the free space beside the open window begins; 0: window closed, or too little space
Area GetPane();     // the content, right of the column
Area GetColumnPlace(int index, int count);
Area GetPictureButton(int width, int height);  // at the lower end of the left column
Area GetCloseButton();

struct Footer {
  Area band;
  Area toggle;  // button for voice messages; w is 0 if there is none
  Area line;    // text field, or the talk button
  Area plus, send;
};
Footer GetFooter();
Area GetFooterButton(int index, int count);  // for views that have buttons instead of a text field

Area GetPlusMenu();  // above the footer
}  // namespace TinNhan
