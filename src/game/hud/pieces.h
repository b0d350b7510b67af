#pragma once
// Paints controls of the HUD: the picture, or the one for "pressed" while the pointer is down on it. If the picture is
// missing, a plain box is painted, so that the game can be played without pictures.
#include <string>
#include <string_view>

#include "ui/area.h"

class HudImage;
class mFont;
class mGraphics;

namespace hud {
constexpr int plainSize = 34, plainBorder = 0xB57830;  // of a button without a picture

void paintPiece(mGraphics& g, HudImage& picture, const Area& place);  // in the middle, not enlarged
void paintButton(mGraphics& g, HudImage& normal, HudImage& held, bool isHeld, const Area& place);
void paintSmallButton(mGraphics& g, std::string_view caption, const Area& place);
void paintCaption(mGraphics& g, std::string_view text, mFont& font, const Area& place);  // in its middle
void paintFitted(mGraphics& g, HudImage& picture, const Area& place);                    // stretched to that place

// The text if it fits into that width; otherwise its beginning, followed by `more`.
std::string shortened(std::string_view text, mFont& font, int width, std::string_view more = "...");
}  // namespace hud
