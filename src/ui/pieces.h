#pragma once
// Paints controls of the HUD and the panels. A pressed button can have a picture of its own. If a picture is missing, a
// plain box is painted, so that the game can be played without pictures.
#include <string>
#include <string_view>

#include "ui/area.h"

class HudImage;
class mFont;
class mGraphics;

namespace hud {
constexpr int plainSize = 34, plainBorder = 0xB57830;  // size and border colour of a button without a picture

// Paints the picture in the middle of the place. A picture that is wider than the place is stretched to it.
void paintPiece(mGraphics& g, HudImage& picture, const Area& place);
void paintButton(mGraphics& g, HudImage& normal, HudImage& held, bool isHeld, const Area& place);
void paintSmallButton(mGraphics& g, std::string_view caption, const Area& place);
void paintCaption(mGraphics& g, std::string_view text, mFont& font, const Area& place);  // in the middle of the place
void paintFitted(mGraphics& g, HudImage& picture, const Area& place);                    // stretched to the place
// The red dot at the upper right corner of a control that leads to something new
void paintNoticeDot(mGraphics& g, const Area& control, bool isRound);

// The whole text if it fits into the width; otherwise its beginning, followed by `more`.
std::string shortened(std::string_view text, mFont& font, int width, std::string_view more = "...");
}  // namespace hud
