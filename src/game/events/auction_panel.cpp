// The auction panel: shows the items, each with its price and the time left. The player can bid, raise a bid or buy at
// once.
#include <algorithm>

#include "base/text.h"
#include "game/events/auction.h"
#include "game/events/auction_panel.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/items/item_cells.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/Sound.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/pieces.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
void showMenu(const Value& id);
void askAmount(const Value& id);
void checkAmount(const Value& id);
void askBid(const Lot& lot, int amount);
void sendBid(const Value& param);
void askPurchase(const Value& id);
void sendPurchase(const Value& id);
void toggleDetails(const Value&);
// Declared ahead of its definition, because handle() asks whether the panel is open and the
// definition in turn needs handle().
extern const Panel auction;
constexpr int worldList = 0, rowHeight = 43;
constexpr int redBelow = 11;  // if fewer seconds are left, the time is red
constexpr int ownBorder = 0x4BE7DF;

struct State {
  bool isOwnOnly = false;   // shows only items on which the player has the highest bid
  // Starts at 0, so the first request after an auction's end isn't held back.
  int nextListRequest = 0;  // earliest time for another request, in s since 1970
};
State& state() { return tab<State>(); }

// Builds the visible lots anew at each call, in the order of the list. A row number is an index
// into this vector, so it holds only as long as neither the list nor the filter changes.
std::vector<Ref<Lot>> shownLots() {
  std::vector<Ref<Lot>> shown;
  for (auto& lot : Auction::getLots(worldList))
    if (lot->isMine || !state().isOwnOnly) shown.push_back(lot);
  return shown;
}

// Takes 64 bits because askBid passes the sum of a price and an amount.
std::string gold(std::int64_t amount) { return text(KavroUtil::groupDigits(amount), " ", mResources::luong); }

// ---- Layout
Area listArea() { return {getPopupX() + 5, getPopupY() + 34, getPopupWidth() - 10, getPopupHeight() - 56}; }
// The right half of the list, with a small margin. For a list 380 wide, the details start 190 from
// its left edge and are 184 wide.
Area detailArea() {
  const auto list = listArea();
  return {list.x + list.w / 2, list.y + 4, list.w / 2 - 6, list.h - 8};
}
// Fits the shared rows to the lots of this moment. Call it before reading the selection: lots come
// and go with messages from the server, and an older selection could point past the end. Each row
// is identified by the id of its lot, so that the selection can follow the lot and not the row
// number.
panel::RowList& placedRows() {
  const auto lots = shownLots();
  auto& rows = panel::rows();
  rows.place(listArea(), int(lots.size()), rowHeight);
  rows.keepSelection([&](int row) { return text(lots.at(std::size_t(row))->id); });
  return rows;
}

// The row is a valid index into shownLots() because placedRows() has just counted the same lots.
// Returns null if no row is selected.
Ref<Lot> selectedLot() {
  const int row = placedRows().selected();
  return row < 0 ? nullptr : shownLots().at(std::size_t(row));
}

Area filterArea() { return {getPopupX() + 8, getPopupY() + getPopupHeight() - 20, 140, 16}; }

// ---- Painting
std::string timeText(int seconds) {
  using KavroUtil::twoDigits;
  if (seconds <= 0) return "0s";
  if (seconds < 60) return twoDigits(seconds) + "s";
  if (seconds < 3600) return text(seconds / 60, "'");
  return text(seconds / 3600, ":", twoDigits(seconds / 60 % 60), "'");
}

struct Status {
  Ref<mFont> font;
  std::string text;
};
// The server's word comes first, then the clock. A lot whose end time has passed without a message
// from the server already counts as over, but can't yet be shown as won.
Status statusOf(const Lot& lot) {
  const int now = Auction::now();
  if (lot.hasEnded && lot.isMine) return {mFont::style15, bilingual("Thành công", "Won")};
  if (lot.hasEnded) return {mFont::style13, bilingual("Kết thúc", "Over")};
  if (now >= lot.endTime) return {mFont::style13, bilingual("Kết Thúc", "Over")};
  // Before the start, this is the time until bidding begins, told apart from the time left by its
  // font.
  if (now < lot.startTime) return {mFont::style14, timeText(lot.startTime - now)};
  return {lot.endTime - now < redBelow ? mFont::style1 : mFont::style15, timeText(lot.endTime - now)};
}

struct Look {
  int fill, border;
};
// An ended lot has its own colours, whether or not it is selected. On the others the fill shows
// the selection, and the border shows first of all whether the player leads, so a selected lot of
// the player's keeps its own border.
Look lookOf(const Lot& lot, bool isSelected) {
  if (lot.hasEnded) return lot.isMine ? Look{0x006600, 0x00CC00} : Look{0x4D0000, 0xCC0000};
  return {isSelected ? Paint::panelColor : Paint::frameColor, lot.isMine   ? ownBorder
                                                              : isSelected ? Paint::lightColor
                                                                           : Paint::rowBorder};
}

std::string leaderText(const Lot& lot) {
  return text(bilingual("Cao nhất: ", "Highest: "), !lot.hasBid  ? bilingual("Chưa có", "none yet")
                                                    : lot.isMine ? bilingual("Bạn", "you")
                                                                 : bilingual("Người chơi khác", "another player"));
}

void paintCell(mGraphics& g, const Lot& lot, int x, int y) {
  paintEmptyCell(g, x, y);
  paintItemCell(g, lot.item, x, y);
  if (lot.item->quantity > 1)
    mFont::style17->drawString(g, text(lot.item->quantity), x + cellSize, y + cellSize - mFont::style17->getHeight(),
                               mFont::RIGHT);
  if (lot.isRunning()) mFont::style19->drawString(g, bilingual("Đấu", "Bid"), x + cellSize / 2, y, mFont::CENTER);
}

// mFont paints style20 higher and further left than the fonts beside it. Move the text into line with them.
void paintDetail(mGraphics& g, const std::string& detail, int x, int y) {
  mFont::style20->drawString(g, detail, x + 2, y + 3, mFont::LEFT);
}

void paintLot(mGraphics& g, const Lot& lot, const Area& row, bool isSelected) {
  const auto look = lookOf(lot, isSelected);
  const Area box{row.x + 2, row.y + 1, row.w - 8, row.h - 3};
  g.setColor(look.fill);
  g.fillRect(box.x, box.y, box.w, box.h);
  g.setColor(look.border);
  g.drawRect(box.x, box.y, box.w, box.h);
  paintCell(g, lot, box.x + 4, box.y + (box.h - cellSize) / 2);

  const auto status = statusOf(lot);
  const int x = box.x + cellSize + 12, right = box.x + box.w - 6, y = box.y + 2, middle = box.x + box.w / 2;
  status.font->drawString(g, status.text, right, y, mFont::RIGHT);
  // The name gets the width that the time leaves over, less a gap of 8. The time is measured in
  // its own font, which differs with the status.
  const int room = right - x - status.font->getWidth(status.text) - 8;
  mFont::style10->drawString(g, hud::shortened(lot.item->template_->name, *mFont::style10, room, "…"), x, y,
                             mFont::LEFT);
  // The prices and the leader no longer matter after the end, so only the name and the result
  // remain.
  if (lot.hasEnded) return;
  mFont::style11->drawString(g, gold(lot.price), x, y + Paint::lineHeight, mFont::LEFT);
  if (lot.step > 0) paintDetail(g, bilingual("Giá bước: ", "Step: ") + gold(lot.step), middle, y + Paint::lineHeight);
  paintDetail(g, leaderText(lot), x, y + 2 * Paint::lineHeight);
  if (lot.canBuyOut())
    paintDetail(g, bilingual("Mua đứt: ", "Buy now: ") + gold(lot.buyoutPrice), middle, y + 2 * Paint::lineHeight);
}

void paintFooter(mGraphics& g, int count) {
  const auto filter = filterArea();
  // Reads the selection without placing the rows, so paint() must have called placedRows() before.
  // Rows count from 0: row 2 of 5 lots shows as "3/5".
  const int y = filter.y + 2, row = panel::rows().selected();
  Paint::paintCheckBox(g, filter.x + 2, filter.y + 2, state().isOwnOnly);
  mFont::style10->drawString(g, bilingual("Vật phẩm đang đấu giá", "Only my bids"), filter.x + 18, y, mFont::LEFT);
  if (count > 0)
    mFont::style11->drawStringShadow(g, text(row + 1, "/", count), getPopupX() + getPopupWidth() / 2, y, mFont::CENTER,
                                     mFont::style12);
  const auto balance = text(mResources::luong, ": ", KavroUtil::groupDigits(Char::ownChar()->goldBars));
  mFont::style11->drawString(g, balance, getPopupX() + getPopupWidth() - 8, y, mFont::RIGHT);
}

void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  paintPanelTabs(g, Array<std::string>{bilingual("Thế Giới", "World")}, 0);
  const auto list = listArea();
  g.setColor(Paint::listBackColor);
  g.fillRect(list.x, list.y, list.w, list.h);
  const auto lots = shownLots();
  auto& rows = placedRows();
  // The loading sign appears only while there is nothing to show. When requestNewItems() refreshes
  // the list, the old lots stay visible until the reply replaces them.
  if (Auction::isLoading() && lots.empty()) panel::paintLoading(g, list);
  else if (lots.empty()) panel::paintHint(g, list, mResources::noInformation);
  else
    rows.paint(
        g, [&](int row, const Area& place) { paintLot(g, *lots.at(std::size_t(row)), place, row == rows.selected()); });
  // The footer lies below the list, so the clip and the translation used for the rows must be gone
  // before it is painted.
  GameCanvas::resetTranslateClip(g);
  paintFooter(g, int(lots.size()));
  // The details cover the right half of the list, so they have to be painted after it.
  if (getShownItem()) paintItemInfo(g, detailArea());
}

// ---- Keys and taps
// Sets a soft key. If the caption and the item are still the same, keeps the old command: a new one can't be tapped
// before it has been painted.
void keepKey(Ref<Command>& key, bool isOffered, const std::string& caption, Action run, int lot) {
  // The id is compared too, because the caption is the same for each lot: a kept command would
  // otherwise act on the lot selected before.
  if (!isOffered) key = nullptr;
  else if (!key || key->caption != caption || key->param.get<int>() != lot)
    key = make<Command>(caption, std::move(run), lot);
}

void updateKeys() {
  const auto screen = instance();
  const auto lot = selectedLot();
  // The 0 for a missing lot is never used as an id, because without a lot neither key is offered.
  const int id = lot ? lot->id : 0;
  keepKey(screen->left, lot && lot->isRunning(), mResources::select, showMenu, id);
  keepKey(screen->center, lot && !getIsItemInfoOpen(), mResources::view, toggleDetails, id);
}

void choose() {
  if (filterArea().isTapped()) {
    state().isOwnOnly = !state().isOwnOnly;
    panel::rows().toTop();
    // Uses up the tap, so that nothing else reacts to it after the filter has changed the rows.
    GameCanvas::clearPointer();
    return Sound::click();
  }
  placedRows().choose();
}

// After an auction has ended, requests the list again, because the server doesn't announce new items. Waits a little
// first, so that the player can see the result.
void requestNewItems() {
  constexpr int shownFor = 15, pause = 30;
  const int now = Auction::now();
  // Goes by the end time and not by hasEnded, so it also works if the message about the end never
  // came. A lot that ends at 1000 leads to a request at 1015; if it is still listed after that,
  // the next request goes out at 1045 at the earliest.
  const auto isOld = [=](auto& lot) { return now >= lot->endTime + shownFor; };
  if (now < state().nextListRequest || !std::ranges::any_of(Auction::getLots(worldList), isOld)) return;
  state().nextListRequest = now + pause;
  Auction::requestList(worldList);
}

// Handles taps on the soft keys before it updates them, because a new key gets its position only when it is painted.
void handle() {
  requestNewItems();
  if (panel::closeDetailsOnEscape()) return;
  // Names the base class to run its version of updateKey() directly, whatever the screen
  // overrides.
  instance()->mScreen::updateKey();
  // The soft key handled just before may have closed the panel or opened the menu. Stop then, or
  // the same input could also act on the list.
  if (!auction.isOpen() || GameCanvas::getMenu()->isShowing) return;
  // The list gets the input only if the details haven't taken it.
  if (!panel::updateDetails()) choose();
  updateKeys();
  GameCanvas::clearKeyPressed();
}

const Panel auction{{.tag = "auction",
                     .width = 390,
                     .height = 250,
                     .freeHeight = 0,
                     .getsAllInput = true,
                     .paint = paint,
                     .handle = handle}};

// ---- Bidding. The commands carry the id of the item, because a new list may arrive before the player answers.
struct Offer : Object {
  // Remembers the price that the question showed, so that sendBid() can tell whether it still
  // holds when the player answers.
  Offer(const Lot& lot, int amount) : lot(lot.id), price(lot.price), amount(amount) {}
  int lot, price, amount;  // amount: what the player adds to the price
};

// Looks the lot up again and tells the player if it is gone, so callers just return on null.
Ref<Lot> lotOf(const Value& id) {
  const auto lot = Auction::find(id.get<int>());
  if (!lot) GameCanvas::startOKDlg(bilingual("Hãy chọn vật phẩm.", "Choose an item."));
  return lot;
}

void ask(const std::string& question, Action yes, const Value& param) {
  GameCanvas::ask(question, make<Command>(mResources::yes, std::move(yes), param));
}

void showMenu(const Value& id) {
  const auto lot = lotOf(id);
  // The auction can end between the painting of the key and the tap on it.
  if (!lot || !lot->isRunning()) return;
  GameCanvas::showMenu(
      {make<Command>(lot->isMine ? bilingual("Tăng giá", "Raise") : bilingual("Đấu giá", "Bid"), askAmount, id),
       lot->canBuyOut() ? make<Command>(bilingual("Mua đứt", "Buy now"), askPurchase, id) : nullptr});
}

void askAmount(const Value& id) {
  const auto lot = lotOf(id);
  if (!lot) return;
  // isRunning() is false both before the start and after the end, so the start is tested first to
  // give the right message.
  if (Auction::now() < lot->startTime)
    return GameCanvas::startOKDlg(bilingual("Phiên đấu giá chưa bắt đầu.", "This auction has not begun yet."));
  if (!lot->isRunning())
    return GameCanvas::startOKDlg(bilingual("Phiên đấu giá đã kết thúc.", "This auction is over."));
  GameCanvas::getInputDlg()->setInfo(bilingual("Nhập số Lượng muốn thêm", "Gold to add to the price"),
                                     make<Command>(mResources::agree, checkAmount, id), TField::INPUT_NUMERIC);
}

void checkAmount(const Value& id) {
  // The largest int. Prices and amounts are kept as int, so neither the amount nor the new price
  // may exceed it.
  constexpr std::int64_t highest = 2'147'483'647;
  const auto amount = number(GameCanvas::getInputDlg()->field->text);
  const auto lot = lotOf(id);
  const int balance = Char::ownChar()->goldBars;
  if (!lot) return;
  if (!amount || amount < 1 || amount > highest)
    return GameCanvas::startOKDlg(bilingual("Số Lượng thêm không hợp lệ.", "That is no amount of gold."));
  if (balance < amount)
    return GameCanvas::startOKDlg(text(bilingual("Bạn không đủ Lượng.\nCần: ", "You don't have enough gold.\nNeeded: "),
                                       gold(*amount), bilingual("\nHiện có: ", "\nYou have: "), gold(balance)));
  // The sum is made in 64 bits: 2,000,000,000 plus 200,000,000 is refused here, where an int would
  // overflow.
  if (lot->price + *amount > highest)
    return GameCanvas::startOKDlg(bilingual("Giá đấu vượt quá giới hạn.", "The price is above the limit."));
  GameCanvas::endDialog();
  // The cast loses nothing, because the amount has been checked to lie between 1 and the largest
  // int.
  askBid(*lot, int(*amount));
}

// Each call stores the current price in a new offer. Say the player adds 50 at a price of 100 and
// is asked about 150. If the price has risen to 120 by the time of the answer, sendBid() comes
// back here and the question names 170.
void askBid(const Lot& lot, int amount) {
  ask(text(bilingual("Bạn muốn thêm ", "Add "), gold(amount), bilingual(" để đấu giá ", " to the price of "),
           lot.item->template_->name, bilingual("?\nGiá sau khi thêm: ", "?\nThe price will be: "),
           gold(std::int64_t(lot.price) + amount)),
      sendBid, make<Offer>(lot, amount));
}

void sendBid(const Value& param) {
  // Closes the answered question first, because a new question or the wait may open below and must
  // stay open.
  GameCanvas::endDialog();
  const auto offer = param.object<Offer>();
  const auto lot = offer ? lotOf(offer->lot) : nullptr;
  if (!lot) return;
  // If another player has bid meanwhile, ask again: the bid would cost more than the player has agreed to.
  if (lot->price != offer->price) return askBid(*lot, offer->amount);
  // Nothing is sent unless the wait could begin. It ends when the server's reply is read.
  if (GameCanvas::startWaitFor(awaited::Purchase)) Service::GetCurrent()->sendAuctionBid(offer->lot, offer->amount);
}

void askPurchase(const Value& id) {
  const auto lot = lotOf(id);
  // The lot is tested again, because it may have ended while the menu was open.
  if (!lot || !lot->isRunning() || !lot->canBuyOut()) return;
  ask(text(bilingual("Bạn có muốn mua đứt ", "Buy "), lot->item->template_->name, bilingual(" với giá ", " for "),
           gold(lot->buyoutPrice), bilingual(" không ?", " now?")),
      sendPurchase, id);
}

void sendPurchase(const Value& id) {
  GameCanvas::endDialog();
  // The lot is looked up first, so that no wait begins for one that has vanished.
  if (lotOf(id) && GameCanvas::startWaitFor(awaited::Purchase)) Service::GetCurrent()->buyOutAuction(id.get<int>());
}

// Shows the lot selected now and ignores the id in the command.
void toggleDetails(const Value&) {
  if (getIsItemInfoOpen()) return setIsItemInfoOpen(false);
  if (const auto lot = selectedLot()) panel::showDetails(lot->item, detailArea());
}
}  // namespace

void GameScr::openAuction() {
  auction.open();
  // Lots from an earlier visit are removed, so that the panel shows it is loading and not outdated
  // prices.
  Auction::getLots(worldList).removeAllElements();
  Auction::requestList(worldList);
}
