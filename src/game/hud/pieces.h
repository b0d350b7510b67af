#pragma once
// How the painters of the HUD draw a control: its picture, the held one while the finger is on it, or a plain box when
// there is none, so that the game can be played without any picture.
#include <string>
#include <string_view>

#include "ui/area.h"

class HudImage;
class mFont;
class mGraphics;

namespace hud {
constexpr int plainSize = 34, plainBorder = 0xB57830;  // of a button without a picture

void paintPiece(mGraphics& g, HudImage& picture, const Area& place);  // in its own size, in the middle
void paintButton(mGraphics& g, HudImage& normal, HudImage& held, bool isHeld, const Area& place);
void paintSmallButton(mGraphics& g, std::string_view caption, const Area& place);
void paintCaption(mGraphics& g, std::string_view text, mFont& font, const Area& place);  // in its middle
void paintFitted(mGraphics& g, HudImage& picture, const Area& place);                    // stretched

// As much of a text as has room, with what tells that there is more.
std::string shortened(std::string_view text, mFont& font, int width, std::string_view more = "...");
}  // namespace hud
