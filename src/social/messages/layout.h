#pragma once
// Where the pieces of the messages window stand: it keeps to the left edge of the screen, as high as that. Logical
// pixels.
#include "ui/area.h"

namespace TinNhan {
constexpr int columnWidth = 82, footerHeight = 40;

Area GetWindow();
int GetFreeLeft();  // where notices have room beside the open window; 0: from the left edge on
Area GetPane();     // the content, right of the column
Area GetColumnPlace(int index, int count);
Area GetPictureButton(int width, int height);  // below the column
Area GetCloseButton();

struct Footer {
  Area band;
  Area toggle;  // the voice messages' button, w 0: there is none
  Area line;    // to write on, or to talk
  Area plus, send;
};
Footer GetFooter();
Area GetFooterButton(int index, int count);  // in place of the line

Area GetPlusMenu();  // over the footer
}  // namespace TinNhan
