/*
 * Paints the buttons that lead to other features: the foldable grid, the feature buttons, the page
 * button and the quick menu. The tables here supply the pictures, and the places come from
 * functions that take the same index, so the position of a row in a table decides where its button
 * stands. Pressed buttons are recognised by comparing mScreen::touchedButton with the button's
 * key. Nothing here changes what is unfolded; it only reads that state.
 */
#include "game/hud/features.h"

#include <array>

#include "app/GameCanvas.h"
#include "game/hud/UiNotice.h"
#include "game/hud/hud_images.h"
#include "game/hud/hud_touch.h"
#include "game/hud/pieces.h"
#include "game/panel/panel_state.h"
#include "platform/Image.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "social/ChatManager.h"
#include "ui/mScreen.h"

namespace {
// Positions in gridIcons, counted from 0. Moving a picture in that table means changing these too,
// or the dots and the fitted picture land on the wrong button.
constexpr int bagCell = 4, giftCell = 5, chatCell = 7;
HudImage* const gridIcons[] = {&hud::welfare,  &hud::activities, &hud::auction, &hud::chest, &hud::bag,
                               &hud::giftCode, &hud::luckyWheel, &hud::chat,    &hud::menu};
struct Feature {
  HudImage &normal, &held;
};
// The same order as the cases of featureButton(), the keys from FeatureKey on and the functions in
// openFeature(); change them together.
const Feature features[] = {{hud::ranking, hud::rankingHeld},
                            {hud::store, hud::storeHeld},
                            {hud::clan, hud::clanHeld},
                            {hud::friends, hud::friendsHeld},
                            {hud::forge, hud::forgeHeld}};

// The square in the middle of a button that its picture really takes.
Area pictureIn(const Area& button, const Ref<Image>& picture) {
  // The shorter side counts, so a 40 x 30 picture in a 48 x 48 button gives a square of 30, inset
  // by 9. The dot then sits at the picture rather than at the corner of the button.
  const int size = picture ? std::min(picture->getWidth(), picture->getHeight()) : button.w;
  return {button.x + (button.w - size) / 2, button.y + (button.h - size) / 2, size, size};
}

void paintGridButton(mGraphics& g, int index) {
  const auto place = GameScr::gridButton(index);
  auto& icon = *gridIcons[index];
  index == giftCell ? hud::paintFitted(g, icon, place) : hud::paintPiece(g, icon, place);
  const bool isNew =
      (index == chatCell && ChatManager::isAnythingUnread()) || (index == bagCell && UiNotice::hasNotice());
  if (isNew) UiNotice::paintDot(g, pictureIn(place, icon), true);
}
}  // namespace

namespace GameScr {
void paintFeatureBar(mGraphics& g) {
  if (!getIsPaintGridMenu()) return;
  const bool isOpen = isFeatureBarExpanded();
  hud::paintPiece(g, isOpen ? hud::upArrow : hud::downArrow, gridHandle());
  // isOpen is part of the loop condition, so a folded grid paints just its handle.
  for (int i = 0; isOpen && i < int(std::size(gridIcons)); i++) paintGridButton(g, i);
}

void paintFeatureButtons(mGraphics& g) {
  for (int i = 0; i < int(std::size(features)); i++)
    hud::paintButton(g, features[i].normal, features[i].held, mScreen::touchedButton == FeatureKey + i,
                     featureButton(i));
}

void paintPageButton(mGraphics& g) {
  const auto place = pageButton();
  const bool isHeld = mScreen::touchedButton == PageKey;
  // Falls back to the normal picture if the pressed one is missing; if that is missing too, an
  // ordinary button is painted below.
  const auto& picture = isHeld && hud::pageHeld.get() ? hud::pageHeld.get() : hud::page.get();
  if (!picture) return hud::paintButton(g, hud::button, hud::buttonHeld, isHeld, place);
  g.drawRegionScaled(picture, 0, 0, picture->getWidth(), picture->getHeight(),
                     isSideMenuOpen ? Sprite::TRANS_ROT180 : Sprite::TRANS_NONE, place.x, place.y, 0, place.w, place.h);
}

void paintQuickMenu(mGraphics& g) {
  hud::paintSmallButton(g, "Menu", quickMenuButton());
  if (!isQuickMenuOpen) return;
  // Counts along with the entries, because quickMenuEntry() finds a place by position, not by
  // text.
  int index = 0;
  for (auto& entry : getQuickMenuItems()) hud::paintSmallButton(g, entry, quickMenuEntry(index++));
}
}  // namespace GameScr
