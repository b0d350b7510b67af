#pragma once
// Paints frames, buttons, the command bar, text boxes and check boxes, and has the colours of the interface.
#include <string>

#include "base/array.h"
#include "base/ref.h"

class Command;
class Image;
class mFont;
class mGraphics;

namespace Paint {
// Backgrounds
constexpr int frameColor = 0x642200;     // panels, and their rows, tabs and buttons
constexpr int panelColor = 0x923200;     // selected or held things; in settings also values, buttons and headings
constexpr int darkColor = 0x3C1400;      // pages and fields
constexpr int rowColor = 0x561B00;       // rows of settings and offers
constexpr int listBackColor = 0x001919;  // under lists and cells
// Borders and lines
constexpr int accentColor = 0xE84F00;   // fields and buttons
constexpr int lightColor = 0xFFFFFF;    // selected things
constexpr int markedBorder = 0xFFFF00;  // the player's own row; rewards that can be taken
constexpr int cellBorder = 0xBB6611, rowBorder = 0xD49960, boxBorder = 0xCF9F38;
constexpr int edgeColor = 0xC9820E;  // small boxes, and rows of packages and gift codes
constexpr int lineColor = 0x9C6531;  // lines between parts, and borders of what isn't selected
// Panels with colours of their own
constexpr int messagesColor = 0x4E342E, messagesTabColor = 0x4B250E, messagesFooterColor = 0x815243;
constexpr int messagesPaneColor = 0xFABE99, messagesRowColor = 0xBC8159, messagesEdgeColor = 0xC9C1B4;
constexpr int letterColor = 0x6E2300;
constexpr int partyLineColor = 0x796245, partyTickColor = 0xCDA16A;
constexpr int serverColor = 0x74300C, chosenServerColor = 0xA65C16;
constexpr int grayButtonColor = 0x6B5B35, litGrayButtonColor = 0xB8A86A;
// Bars and marks
constexpr int goldColor = 0xFFD321;  // the open tab and the lists of options in settings; horizontal scroll bars
constexpr int gainedColor = 0x60E500, grownColor = 0x05AD0D;

constexpr int lineHeight = 12;  // height of a line of small text
inline int frameBottom = 24;    // the distance from the menu to the bottom edge of the screen, plus 23

// Pictures that many panels use; loaded once, at start.
inline Ref<Image> buttonImage, buttonFocusImage;  // pictures of a command, and of a command that is pressed
inline Ref<Image> menuItemImage, menuItemFocusImage;
// From top to bottom: the left, middle and right piece of a text box, then the same three with focus.
inline Ref<Image> textBoxImage;
inline Ref<Image> checkBoxImage;  // from top to bottom: empty, ticked
inline Ref<Image> upArrowImage, downArrowImage;
void loadImages();

const Ref<mFont>& faintFont();  // for example for hints, players who are offline, and what can't be used yet

void paintFrame(int x, int y, int w, int h, mGraphics& g);
void paintFrameBorderOnly(int x, int y, int w, int h, mGraphics& g);
void fillFrameColor(int x, int y, int w, int h, mGraphics& g);
void fillPanelColor(int x, int y, int w, int h, mGraphics& g);
void paintMessageFrame(mGraphics& g, int x, int y, int w, int h, const Array<std::string>& lines);
void paintTextBox(mGraphics& g, bool focused, int x, int y, int w, int h, int textX, const std::string& text);
void paintTextBoxImage(mGraphics& g, bool focused, int x, int y, int w, int h);
void paintCheckBox(mGraphics& g, int x, int y, bool ticked);

// Draws text centred on x. If it is wider than w, it is drawn smaller.
void paintShrunkToFit(mGraphics& g, const Ref<mFont>& font, const std::string& text, int x, int y, int w);
void paintButton(mGraphics& g, const std::string& caption, int x, int y, bool focused);
void paintCmdBar(mGraphics& g, const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right);
void paintCmd(mGraphics& g, const Ref<Command>& command, int x, int y, int slot);
}  // namespace Paint
