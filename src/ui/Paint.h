#pragma once
// The look of the boxes: frames, the command bar, text boxes, check boxes and the colours that panels share.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class Command;
class Image;
class mFont;
class mGraphics;

namespace Paint {
constexpr int frameColor = 0x642200, panelColor = 0x923200, darkColor = 0x3C1400;
constexpr int accentColor = 0xE84F00, lightColor = 0xFFFFFF;
inline int frameBottom = 24;  // from the menu row to the bottom edge; 15 on screens up to 160 px high
inline int lastCaptionWidth = 0;
inline Ref<Image> checkBoxImage;  // two rows: empty, ticked

void paintFrame(int x, int y, int w, int h, mGraphics& g);
void paintFrameBorderOnly(int x, int y, int w, int h, mGraphics& g);
void paintFrameFill(int x, int y, int w, int h, mGraphics& g);
void fillFrameColor(int x, int y, int w, int h, mGraphics& g);
void fillPanelColor(int x, int y, int w, int h, mGraphics& g);
void paintMessageFrame(mGraphics& g, int x, int y, int w, int h, const Array<std::string>& lines);
void paintTextBox(mGraphics& g, bool focused, int x, int y, int w, int h, int textX, const std::string& text);
void paintTextBoxImage(mGraphics& g, bool focused, int x, int y, int w, int h);
void paintCheckBox(mGraphics& g, int x, int y, bool ticked);

void paintCmdBar(mGraphics& g, const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right);
void paintCmd(mGraphics& g, mFont& font, const Ref<Command>& command, int x, int y, int captionDy, int captionX,
              int align, int slot);
}  // namespace Paint
