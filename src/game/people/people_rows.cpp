/*
 * Paints a row about a person, with the picture centred in the first 24 pixels and the text after
 * it.
 */
#include "game/people/people_rows.h"

#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/pieces.h"
#include "world/SmallImage.h"

namespace {
constexpr int personIcon = 647, iconMiddle = 12, textLeft = 24;
}

void GameScr::paintPerson(mGraphics& g, const Area& row, mFont& font, const std::string& name,
                          const std::string& rest) {
  SmallImage::drawSmallImage(g, personIcon, row.x + iconMiddle, row.y + row.h / 2, 0, mGraphics::CENTER);
  // In a row 200 wide with a rest 60 wide, the name gets 200 - 24 - 4 - 60 = 112 pixels.
  const int room = row.w - textLeft - 4 - font.getWidth(rest);
  font.drawString(g, hud::shortened(name, font, room) + rest, row.x + textLeft, row.y + (row.h - font.getHeight()) / 2,
                  mFont::LEFT);
}
