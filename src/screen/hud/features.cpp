/*
 * Holds the tables of the buttons that open something, and paints them. Each row of a table gives
 * a picture, the function to call and a cell; the painting here and the tap handling both go
 * through these rows and get the places from gridButton() and sideButton(), so what is seen and
 * what can be tapped agree. Whether the grid is unfolded is kept for each tab, while the setting
 * that hides it altogether comes from the preferences.
 */
#include "screen/hud/features.h"

#include <algorithm>

#include "game/character/UiNotice.h"
#include "game/character/char_panel.h"
#include "game/clan/ClanList.h"
#include "game/clan/clan_panel.h"
#include "game/events/Ranking.h"
#include "game/events/activities.h"
#include "game/events/auction_panel.h"
#include "game/events/gift_codes.h"
#include "game/events/welfare.h"
#include "game/goods/lucky_wheel.h"
#include "game/people/people_panels.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop_groups.h"
#include "game/workshop/workshop_menu.h"
#include "platform/Image.h"
#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/hud_touch.h"
#include "screen/menu/game_menu.h"
#include "settings/ClientSettings.h"
#include "social/ChatManager.h"
#include "social/chat_line.h"
#include "social/mail/mailbox.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"
#include "ui/mScreen.h"
#include "ui/pieces.h"
#include "world/characters/Char.h"
#include "world/kinds.h"

namespace {
struct State {
  // Evaluated when the state is created, so a later change of the width alone neither folds nor
  // unfolds the grid.
  bool isExpanded = GameCanvas::width >= 560;
};

using namespace GameScr;

bool hasNewMessages() { return ChatManager::countNewSenders() > 0 || TinNhanMail::HasUnread(); }
void openClan() { Char::ownChar()->clanName.empty() ? ClanList::openClans() : openClanPanel(); }

// The highest column and row in this table set the extent of the grid. A cell without a row here,
// such as column 0 of row 1, stays empty.
constexpr HudFeature grid[] = {
    {hud::welfare, openWelfare, 0, 0},
    {hud::activities, openActivities, 1, 0},
    {hud::auction, openAuction, 2, 0},
    {hud::chest, [] { openShop(ShopId::chest); }, 3, 0},
    {hud::bag, openOwnCharPanel, 4, 0, nullptr, UiNotice::hasNotice},
    {.picture = hud::giftCode, .open = openGiftCode, .column = 1, .row = 1, .isFitted = true},
    {hud::luckyWheel, [] { openLuckyWheel(0); }, 2, 1},
    {hud::chat, openChat, 3, 1, nullptr, hasNewMessages},
    {hud::menu, openMainMenu, 4, 1}};

// The picture of the first row sets the size of all side buttons, so changing the order can change
// their size.
constexpr HudFeature side[] = {{hud::ranking, Ranking::Open, 0, 2, &hud::rankingHeld},
                               {hud::store, openStoreMenu, 0, 1, &hud::storeHeld},
                               {hud::clan, openClan, 2, 0, &hud::clanHeld},
                               {hud::friends, openFriendPanel, 1, 0, &hud::friendsHeld},
                               {hud::forge, openWorkshopMenu, 0, 0, &hud::forgeHeld}};

// The part of a button that its picture covers: a square in the middle.
Area pictureIn(const Area& button, const Ref<Image>& picture) {
  // A picture of 60 by 40 in a button of 60 by 60 gives a square of 40 that begins 10 pixels
  // further right and down. Without this, the dot would sit on the empty border of the button.
  const int size = picture ? std::min(picture->getWidth(), picture->getHeight()) : button.w;
  return {button.x + (button.w - size) / 2, button.y + (button.h - size) / 2, size, size};
}

void paintFeature(mGraphics& g, const HudFeature& feature, const Area& place) {
  const bool isHeld = GameCanvas::isPointerDown() && place.isHeld();
  auto& picture = feature.picture;
  // A fitted picture has no pressed look; isHeld and the held picture matter only in the other
  // case.
  if (feature.isFitted) hud::paintFitted(g, picture, place);
  else hud::paintButton(g, picture, feature.held ? *feature.held : picture, isHeld, place);
  if (feature.hasNews && feature.hasNews()) hud::paintNoticeDot(g, pictureIn(place, picture), true);
}
}  // namespace

namespace GameScr {
bool getIsPaintGridMenu() { return ClientSettings::getPreferences().isPaintGridMenu; }
bool isFeatureBarExpanded() { return tab<State>().isExpanded; }
void setFeatureBarExpanded(bool isExpanded) { tab<State>().isExpanded = isExpanded; }

std::span<const HudFeature> gridFeatures() { return grid; }
std::span<const HudFeature> sideFeatures() { return side; }

void paintFeatureBar(mGraphics& g) {
  if (!getIsPaintGridMenu()) return;
  const bool isOpen = isFeatureBarExpanded();
  // Comes before the check for a folded grid, because the handle is needed to unfold it again.
  hud::paintPiece(g, isOpen ? hud::upArrow : hud::downArrow, gridHandle());
  if (!isOpen) return;
  for (auto& feature : grid) paintFeature(g, feature, gridButton(feature));
}

void paintSideFeatures(mGraphics& g) {
  for (auto& feature : side) paintFeature(g, feature, sideButton(feature));
}

void paintPageButton(mGraphics& g) {
  const auto place = pageButton();
  const bool isHeld = mScreen::touchedButton == PageKey;
  // Without a picture for the pressed state, the normal one is used; if that is absent too, the
  // next line paints a plain button.
  const auto& picture = isHeld && hud::pageHeld.get() ? hud::pageHeld.get() : hud::page.get();
  if (!picture) return hud::paintButton(g, hud::button, hud::buttonHeld, isHeld, place);
  g.drawRegionScaled(picture, 0, 0, picture->getWidth(), picture->getHeight(),
                     isSideMenuOpen ? Sprite::TRANS_ROT180 : Sprite::TRANS_NONE, place.x, place.y, 0, place.w, place.h);
}

}  // namespace GameScr
