// The panel of the market, where the player buys: the categories on top, and below them the items with seller and
// price.
#include <algorithm>

#include "base/text.h"
#include "game/goods/market.h"
#include "game/shop/open_shop.h"
#include "game/shop/selling.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/items/item_cells.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "ui/pieces.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void buy(const Value& param);
void listingMenu(const Value& listing);
void sortMenu();
constexpr int categoryHeight = 24, footer = 20;

// ---- Layout
int columns() { return std::clamp((getPopupWidth() - 10) / 55, 1, 6); }

// Fills the columns from left to right, then the next row. In a popup 390 wide there are 380 / 55
// = 6 columns of 63, so index 7 is in the second column of the second row, at x + 68 and y + 30.
// The box is 2 smaller than its place both ways, which leaves a gap.
Area categoryArea(int index) {
  const int w = (getPopupWidth() - 10) / columns();
  return {getPopupX() + 5 + index % columns() * w, getPopupY() + 6 + index / columns() * categoryHeight, w - 2,
          categoryHeight - 2};
}

// Starts below the rows of categories, with the number of rows rounded up: 8 categories in 6
// columns take 2 rows, so top is 58. A popup of 390 by 250 then leaves a list of 205 by 172. In a
// low popup the height stays at one cell at least.
Area listArea() {
  const int rows = (marketCategories().size() + columns() - 1) / columns(), top = rows * categoryHeight + 10;
  return {getPopupX() + 5, getPopupY() + top, getPopupWidth() / 2 + 10,
          std::max(cellSize, getPopupHeight() - top - footer)};
}

// Takes the width that the list leaves: in a popup 390 wide it starts at x + 216 and is 168 wide.
Area detailArea() {
  const auto list = listArea();
  const int x = list.x + list.w + 6;
  return {x, list.y + 1, getPopupX() + getPopupWidth() - x - 6, list.h - 2};
}

// ---- Painting
void paintCategory(mGraphics& g, int index, const std::string& name) {
  const auto place = categoryArea(index);
  const bool isSelected = index == getPanelTab();
  panel::paintRowBox(g, place, isSelected);
  Paint::paintShrunkToFit(g, mFont::style10, name, place.x + place.w / 2, place.y + 5, place.w - 4);
}

void paintTimeLeft(mGraphics& g, const ItemStands& listing, int right, int y) {
  // Counts down from the arrival of the list: with base 1000 and 300 seconds left, 200 remain at
  // 1100. The result goes below zero once the time is over, which the branch for less than a
  // minute covers with its fixed texts.
  const int seconds = listing.secondsBase + listing.seconds - int(mSystem::currentTimeMillis() / 1000);
  const bool isEnding = seconds < 60;
  const auto& font = isEnding ? mFont::style14 : mFont::style15;
  font->drawString(g, isEnding ? r::near : r::left, right, y, mFont::RIGHT);
  font->drawString(g, isEnding ? r::timeUp : KavroUtil::formatDuration(seconds), right, y + 11, mFont::RIGHT);
}

// Needs a listing with an item and a template; paintList() checks that before the call.
void paintListing(mGraphics& g, const ItemStands& listing, const Area& row, bool isSelected) {
  panel::paintRowBox(g, row, isSelected);
  const int cellY = row.y + (row.h - cellSize) / 2, textX = row.x + cellSize + 6;
  paintItemCell(g, listing.item, row.x + 1, cellY);
  g.setColor(isSelected ? Paint::lightColor : Paint::cellBorder);
  g.drawRect(row.x + 1, cellY, cellSize, cellSize);
  if (listing.item->quantity > 1)
    mFont::style17->drawString(g, text(listing.item->quantity), row.x + cellSize + 1,
                               cellY + cellSize - mFont::style17->getHeight(), mFont::RIGHT);
  const auto price = text(r::price, ": ", KavroUtil::groupDigits(listing.price), " ", r::xu);
  // The time left is drawn at the same height from the right, so the seller's name is cut to leave
  // room for it.
  const auto seller = hud::shortened(text(r::seller, ": ", listing.sellerName), *mFont::style10, row.w - cellSize - 30);
  mFont::style10->drawString(g, seller, textX, row.y + 3, mFont::LEFT);
  mFont::style11->drawString(g, price, textX, row.y + 14, mFont::LEFT);
  paintTimeLeft(g, listing, row.x + row.w - 4, row.y + 3);
}

// Gives the rows the present area and number of listings before they are used. Painting, selecting
// and tapping go through here, so they agree even when the list has just been replaced or the
// categories take another number of rows.
panel::RowList& placedRows() {
  auto& rows = panel::rows();
  rows.place(listArea(), getMarketItems().size(), cellSize + 4);
  return rows;
}

void paintList(mGraphics& g, const Area& place) {
  const auto listings = getMarketItems();
  g.setColor(Paint::listBackColor);
  g.fillRect(place.x, place.y, place.w, place.h);
  // Loading is tested first: a request empties the list, which would otherwise read as a category
  // without goods. A negative tab means that no category is chosen yet.
  if (isMarketLoading()) return panel::paintHint(g, place, r::pleaseWait);
  if (getPanelTab() < 0) return panel::paintHint(g, place, r::chooseGoods);
  if (listings.empty()) return panel::paintHint(g, place, r::noInformation);
  auto& rows = placedRows();
  rows.paint(g, [&](int row, const Area& all) {
    const Area box{all.x + 2, all.y + 1, all.w - 5, all.h - 3};
    const auto& listing = listings[row];
    // An incomplete listing leaves its row blank, so the other rows keep the index they have in
    // the list.
    if (listing && listing->item && listing->item->template_) paintListing(g, *listing, box, row == rows.selected());
  });
}

void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  const auto names = marketCategories();
  for (int i = 0; i < names.size(); i++) paintCategory(g, i, names[i]);
  paintList(g, listArea());
  paintListCounter(g, placedRows().selected(), panel::rows().count());
  paintItemInfo(g, detailArea());
}

// ---- Choosing
Ref<ItemStands> selected() {
  const int row = placedRows().selected();
  return row < 0 ? nullptr : getMarketItems()[row];
}

void setKeys() {
  const auto screen = instance();
  const auto listing = selected();
  // Without a complete listing there is nothing to select, so the details close and the left key
  // isn't set here.
  if (!listing || !listing->item || !listing->item->template_) return setIsItemInfoOpen(false);
  listing->item->uiKind = Item::STALL;  // so that askForDetails() requests the details with the item's id on the market
  // The command carries the listing itself, not the row, so sorting the list can't make it point
  // to another item.
  screen->left = make<Command>(r::select, listingMenu, listing);
  showItemInfo(listing->item);
}

void openCategory(int index) {
  const int count = marketCategories().size();
  // The index wraps around: of 6 categories, -1 gives 5 and 6 gives 0. If the request is refused,
  // the list keeps its scroll position and there is no sound.
  if (!requestMarketCategory((index + count) % count)) return;
  panel::rows().toTop();
  Sound::click();
}

bool tapCategory() {
  for (int i = 0; i < marketCategories().size(); i++) {
    if (!categoryArea(i).isTapped()) continue;
    // The tap is used up here, so that nothing else handles it too.
    GameCanvas::clearPointer();
    openCategory(i);
    return true;
  }
  return false;
}

void handle() {
  // With no category chosen the tab is -1. The left key then counts from 0 and wraps to the last
  // category, while the right key opens the first.
  if (keys::takeLeft()) openCategory(std::max(getPanelTab(), 0) - 1);
  if (keys::takeRight()) openCategory(getPanelTab() + 1);
  // After a tap on a category the rows of this frame are out of date, so the list isn't handled.
  if (tapCategory()) return;
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  placedRows().choose();
}

const Panel market{{.tag = "market",
                    .width = 390,
                    .height = 250,
                    .freeHeight = 0,
                    .isOfPlace = true,
                    .paint = paint,
                    .handle = handle,
                    .setKeys = setKeys}};

// The code that opens the shop has set the tab beforehand, either to a category or to none. It is
// put back after market.open(), so that the panel shows that category whatever opening does to the
// tab.
void open() {
  const int category = getPanelTab();
  market.open();
  setPanelTab(category);
}
const PanelNumber number{ShopId::market, open};

// ---- Buying
void askPurchase(const Value& param) {
  const auto listing = param.object<ItemStands>();
  if (!listing) return;
  const auto question = r::format(r::askBuyFor, KavroUtil::groupDigits(listing->price));
  GameCanvas::ask(text(question, "\n", goodsText(*listing->item, listing->item->quantity)),
                  make<Command>(r::yes, buy, listing));
}

void buy(const Value& param) {
  GameCanvas::endDialog();
  const auto listing = param.object<ItemStands>();
  const auto listings = getMarketItems();
  // A new list may have arrived while the question was open. The listing must still be in the
  // present one, or nothing is sent. Sorting doesn't matter here, since it only changes the order.
  if (!listing || std::ranges::count(listings, listing) == 0)
    return InfoMe::showSystemMessage(mResources::itemNotFound);
  // Wait for the reply: a second request would fail, because the item is sold by then.
  if (!GameCanvas::startWaitFor(awaited::Purchase)) return;
  Service::GetCurrent()->buyStallEntry(listing->item->itemId);
}

// ---- Sorting. Choosing the same order again reverses it
enum SortBy { Nothing, Price, Name, Level };
// The last order chosen on this tab. It starts as Nothing, so the first choice can't count as a
// repeat.
struct Order {
  SortBy by = Nothing;
  bool isReversed = false;
};

// Sorts Vietnamese letters like their base letter. The marks only decide between names that are equal without them.
std::string sortingKey(const std::string& name) { return withoutMarks(toLower(name)) + '\0' + toLower(name); }

// Prices and levels go from high to low, names from A to Z. The comparisons are strict, as sorting
// requires. Names and levels read the template, so sort() has to deal with missing ones first.
bool comesFirst(SortBy by, const ItemStands& a, const ItemStands& b) {
  if (by == Price) return a.price > b.price;
  const auto &kind = *a.item->template_, &other = *b.item->template_;
  return by == Name ? sortingKey(kind.name) < sortingKey(other.name) : kind.level > other.level;
}

template <SortBy by>
void sort() {
  auto& order = tab<Order>();
  // Both values come from the old order before it is overwritten: Price gives {Price, false},
  // Price again {Price, true}, and then Name {Name, false}.
  order = {by, order.by == by && !order.isReversed};
  auto listings = getMarketItems();
  // Being stable, the sort keeps equal listings in their earlier order: sorting by name and then
  // by price leaves equal prices in order of name.
  std::ranges::stable_sort(listings, [&](auto& a, auto& b) {
    // Listings without a template go to the end in either direction. This also keeps comesFirst()
    // from reading a null template.
    if (!a->item->template_ || !b->item->template_) return bool(a->item->template_) && !b->item->template_;
    // Reversing swaps the two sides. Negating the result instead would put equal listings before
    // each other, which a sort doesn't allow.
    return order.isReversed ? comesFirst(by, *b, *a) : comesFirst(by, *a, *b);
  });
  setMarketItems(listings);
  panel::rows().toTop();
}

// The listing goes along with the menu, because askPurchase() takes it from its parameter.
// sortMenu() needs none, since it is about the whole list.
void listingMenu(const Value& listing) { GameCanvas::showMenu({{r::sort, sortMenu}, {r::buy, askPurchase}}, listing); }
void sortMenu() {
  GameCanvas::showMenu({{r::sortByPrice, sort<Price>}, {r::sortByName, sort<Name>}, {r::sortByLevel, sort<Level>}});
}
}  // namespace

// market.cpp relies on this: it answers the keeper's menus only while the panel is open, and drops
// an awaited list if the panel has been closed.
bool GameScr::getIsShinwaMarketPanel() { return market.isOpen(); }
