/*
 * Draws parts of the interface from pictures, which are repeated, turned or stretched to the size
 * asked for, and from plain rectangles and lines. loadImages() must run before buttons, text boxes
 * and check boxes are painted, and it also sets the command width that the command bar uses for
 * its layout; the border pictures come from GameCanvas. Larger parts build on smaller ones: the
 * command bar goes through paintCmd() to paintButton(), and a message frame is a filled frame with
 * text on top.
 */
#include "ui/Paint.h"

#include <algorithm>

#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/mScreen.h"

namespace {
constexpr int border = 2;  // a frame's border reaches this far beyond its rectangle
constexpr int boxPieceW = 29, boxPieceH = 27;
constexpr int checkSize = 14;
constexpr int ornateHeight = 70;  // boxes with less height have no ornament
constexpr int captionMargin = 5;

enum Turn { Plain = 0, FlipY = 1, FlipX = 2, Half = 3 };

void fill(int rgb, int x, int y, int w, int h, mGraphics& g) {
  g.setColor(rgb);
  g.fillRect(x, y, w, h);
}

// Repeats the tile until the length is filled. The last tile may be cut off.
void tileAcross(mGraphics& g, const Ref<Image>& tile, int turn, int x, int y, int length) {
  // A tile with no width draws nothing; without the test of step the loop would never end. A tile
  // of 10 fills a length of 25 with parts of 10, 10 and 5.
  const int step = mGraphics::getImageWidth(tile), h = mGraphics::getImageHeight(tile);
  for (int done = 0; step > 0 && done < length; done += step)
    g.drawRegion(tile, 0, 0, std::min(step, length - done), h, turn, x + done, y, 0);
}
void tileDown(mGraphics& g, const Ref<Image>& tile, int x, int y, int length) {
  const int step = mGraphics::getImageHeight(tile), w = mGraphics::getImageWidth(tile);
  for (int done = 0; step > 0 && done < length; done += step)
    g.drawRegion(tile, 0, 0, w, std::min(step, length - done), Plain, x, y + done, 0);
}

// The border of boxes that are too small for the pictures of the corners.
void paintThinBorder(int x, int y, int w, int h, mGraphics& g) {
  g.setColor(Paint::darkColor);
  g.drawRect(x - 1, y - 1, w + 1, h + 1);
  g.setColor(Paint::edgeColor);
  g.drawRect(x, y, w - 1, h - 1);
}

// Stretches one piece of the picture to w by h. A box can be too narrow for a middle piece, hence
// the test of w.
void paintBoxPiece(mGraphics& g, int row, int x, int y, int w, int h) {
  if (w > 0) g.drawRegionScaled(Paint::textBoxImage, 0, row * boxPieceH, boxPieceW, boxPieceH, 0, x, y, 0, w, h);
}
}  // namespace

namespace Paint {
void loadImages() {
  using GameCanvas::loadImage;
  buttonImage = loadImage("/hd/btnl");
  buttonFocusImage = loadImage("/hd/btnlf");
  menuItemImage = loadImage("/hd/btnlBig0");
  menuItemFocusImage = loadImage("/hd/btnlBig1");
  textBoxImage = loadImage("/hd/tf");
  checkBoxImage = loadImage("/hd/check");
  upArrowImage = loadImage("/hd/up-arrow-f");
  downArrowImage = loadImage("/hd/down-arrow-f");
  // If the picture is missing, the command width keeps the value it had.
  if (buttonImage) mScreen::commandWidth = buttonImage->getWidth();
}

const Ref<mFont>& faintFont() {
  static const auto font = make<mFont>(38);
  return font;
}

void fillFrameColor(int x, int y, int w, int h, mGraphics& g) { fill(frameColor, x, y, w, h, g); }
void fillPanelColor(int x, int y, int w, int h, mGraphics& g) { fill(panelColor, x, y, w, h, g); }

void paintFrame(int x, int y, int w, int h, mGraphics& g) {
  fillFrameColor(x, y, w, h, g);
  paintFrameBorderOnly(x, y, w, h, g);
}

void paintFrameBorderOnly(int x, int y, int w, int h, mGraphics& g) {
  const auto& image = GameCanvas::borderImages;  // corner, top, ornament, right, left
  const int left = x - border, top = y - border, right = x + w + border, bottom = y + h + border;
  const int cornerW = mGraphics::getImageWidth(image[0]), cornerH = mGraphics::getImageHeight(image[0]);
  // The length left between the corners. With corners 16 wide, w = 20 gives 20 + 4 - 32 = -8, too
  // little for the pictures, so the frame gets the thin border.
  const int edgeW = right - left - 2 * cornerW, edgeH = bottom - top - 2 * cornerH;
  if (edgeW < 0 || edgeH < 0) return paintThinBorder(x, y, w, h, g);
  tileAcross(g, image[1], Plain, left + cornerW, top, edgeW);
  // The bottom edge is the top picture turned by half. Its height is subtracted so that it ends at
  // the outer edge.
  tileAcross(g, image[1], Half, left + cornerW, bottom - mGraphics::getImageHeight(image[1]), edgeW);
  tileDown(g, image[4], left, top + cornerH, edgeH);
  tileDown(g, image[3], right - mGraphics::getImageWidth(image[3]), top + cornerH, edgeH);

  auto corner = [&](int turn, int cx, int cy, int anchor) {
    g.drawRegion(image[0], 0, 0, cornerW, cornerH, turn, cx, cy, anchor);
  };
  // The anchor names the corner of the picture that lies on the outer corner of the frame, so no
  // picture size has to be subtracted.
  corner(Plain, left, top, mGraphics::TOP | mGraphics::LEFT);
  corner(FlipX, right, top, mGraphics::TOP_RIGHT);
  corner(FlipY, left, bottom, mGraphics::BOTTOM | mGraphics::LEFT);
  corner(Half, right, bottom, mGraphics::BOTTOM | mGraphics::RIGHT);
  if (h >= ornateHeight) g.drawImage(image[2], x + w / 2, y - 7, mGraphics::TOP_CENTER);
}

void paintMessageFrame(mGraphics& g, int x, int y, int w, int h, const Array<std::string>& lines) {
  paintFrame(x, y, w, h, g);
  const int step = mFont::style16->getHeight();
  // The first line starts one line height above y + 20, so n lines end at y + 20 + (n - 1) * step.
  // The caller has to choose h to suit, as nothing is wrapped here.
  int lineY = y + 20 - step;
  for (auto& line : lines) {
    mFont::style16->drawString(g, line, x + w / 2, lineY, mFont::CENTER);
    lineY += step;
  }
}

void paintTextBoxImage(mGraphics& g, bool focused, int x, int y, int w, int h) {
  if (w <= 0 || h <= 0) return;
  // Below a width of 58 the two ends share the box: w = 41 gives ends of 20 and a middle of 1,
  // while w = 100 gives 29, 42 and 29.
  const int row = focused ? 3 : 0, cap = std::min(boxPieceW, w / 2);
  paintBoxPiece(g, row + 1, x + cap, y, w - 2 * cap, h);
  paintBoxPiece(g, row, x, y, cap, h);
  paintBoxPiece(g, row + 2, x + w - cap, y, cap, h);
}

void paintTextBox(mGraphics& g, bool focused, int x, int y, int w, int h, int textX, const std::string& text) {
  paintTextBoxImage(g, focused, x, y, w, h);
  // Keeps text that is too long, or that starts left of the box, off the border. In tiny boxes the
  // clip size stops at 0 instead of becoming negative.
  ClipScope inside(g, x + 3, y + 1, std::max(0, w - 6), std::max(0, h - 2));
  mFont::style16->drawString(g, text, textX, y + (h - mFont::style16->getHeight()) / 2, mFont::LEFT);
}

void paintCheckBox(mGraphics& g, int x, int y, bool ticked) {
  // The picture starts 2 pixels up and left, so its 14 pixels are centred on a square of 10 at (x,
  // y).
  g.drawRegion(checkBoxImage, 0, ticked ? checkSize : 0, checkSize, checkSize, Plain, x - 2, y - 2, 0);
}

void paintShrunkToFit(mGraphics& g, const Ref<mFont>& font, const std::string& text, int x, int y, int w) {
  if (font->getWidth(text) <= w) return font->drawString(g, text, x, y, mFont::CENTER);
  font->drawStringInBox(g, text, float(x - w / 2), float(y), float(w), float(font->getHeight()));
}

void paintButton(mGraphics& g, const std::string& caption, int x, int y, bool focused) {
  const int w = mScreen::commandWidth, captionY = y + (mScreen::commandBarHeight - mFont::style4->getHeight()) / 2;
  g.drawImage(focused ? buttonFocusImage : buttonImage, x, y);
  paintShrunkToFit(g, mFont::style4, caption, x + w / 2, captionY, w - 2 * captionMargin);
}

void paintCmdBar(mGraphics& g, const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right) {
  const int y = GameCanvas::height - mScreen::commandBarHeight - 4, w = mScreen::commandWidth;
  // The last argument is the slot number that paintCmd() compares with the touched button.
  paintCmd(g, left, 2, y, 0);
  paintCmd(g, center, (GameCanvas::width - w) / 2, y, 1);
  paintCmd(g, right, GameCanvas::width - w - 4, y, 2);
}

void paintCmd(mGraphics& g, const Ref<Command>& command, int x, int y, int slot) {
  if (!command || command->caption.empty()) return;
  // A command with its own place paints itself there and ignores x, y and slot. Both coordinates
  // must be above 0 for that.
  if (command->x > 0 && command->y > 0) command->paint(g);
  else paintButton(g, command->caption, x, y, mScreen::touchedButton == slot);
}
}  // namespace Paint
