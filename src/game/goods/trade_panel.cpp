// The panel of a trade with another player: both offer up to twelve items and xu, lock their offers, and then agree.
#include <algorithm>

#include "base/text.h"
#include "game/goods/trade.h"
#include "game/workshop/staging.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "panel/soft_keys.h"
#include "platform/KavroUtil.h"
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
#include "ui/pieces.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void askForXu(const Value&);
void lockOffer(const Value&);
void agreeToAll(const Value&);
void offeredMenu(const Value& item);
void bagMenu(const Value& item);
void offer(const Value& param);
// The order counts: canAgree() compares with >=, backColors is indexed by these values, and
// paintSide() highlights the step with the same number.
enum State { Choosing, Locked, Agreed };
constexpr int columns = 3, gridRows = 4, gridTop = 45, ownLeft = 3, otherLeft = 88;
constexpr int stepPitch = 20;
// Background of a player's side of the panel, by State.
constexpr int backColors[] = {Paint::listBackColor, 0x03382A, 0x0C4B3A};

std::int64_t nowSeconds() { return mSystem::currentTimeMillis() / 1000; }
bool isChoosing() { return getIsTradePanel() && getTradeMyState() == Choosing; }
// A partner who has already agreed passes too, because Agreed is greater than Locked. The deadline
// is compared in whole seconds: with a deadline of 1005, agreeing becomes possible when
// nowSeconds() returns 1005.
bool canAgree() {
  return getIsTradePanel() && getTradeMyState() == Locked && getTradeOtherState() >= Locked &&
         nowSeconds() >= getTradeDeadline();
}

// ---- The soft keys
Ref<Command> stepKey() {
  // Locking comes first, then agreeing. In between, while the partner is still choosing or the
  // deadline is ahead, there is no key at all.
  if (isChoosing()) return make<Command>(r::lockTrade, lockOffer);
  return canAgree() ? make<Command>(r::agree, agreeToAll) : nullptr;
}

Ref<Command> key(const Ref<Item>& item) {
  // Focus 1 is treated as the own side. An item elsewhere, an empty cell or a locked offer gets
  // the key for the next step of the trade instead.
  const bool isOwn = getPanelFocus() == 1;
  return isOwn && item && isChoosing() ? chooseKey(offeredMenu, item) : stepKey();
}

Ref<Command> bagKey(const Ref<Item>& item) {
  // Once the offer is locked, the bag has no key, so neither items nor xu can be added from here.
  if (!isChoosing()) return nullptr;
  return item ? chooseKey(bagMenu, item) : make<Command>(r::transferXu, askForXu);
}

// ---- Changing the offer
void putOnTable(const Ref<Item>& item) {
  // Checked again because the menu that leads here was built earlier, and the trade may have moved
  // on or closed since.
  if (!isChoosing()) return;
  if (item->isLock) return GameCanvas::startOKDlg(r::unlockedItemsOnly);
  // The staged items are counted against the number of slots, so a full table is refused before
  // putInto() is called.
  if (countStaged(tradeSlots) == tradeSlots.get().size()) return GameCanvas::startOKDlg(r::tradeFull);
  putInto(tradeSlots, item);
  updateSoftKeys();
}

void takeFromTable(const Value& param) {
  if (isChoosing()) takeOut(param.object<Item>());
  updateSoftKeys();
}

// Adds xu to the offer; 0 takes all offered xu back.
void putXu(int amount) {
  // A reference, so the subtraction below changes the character's coins directly. Coins and
  // offered xu always change by opposite amounts, which keeps their sum constant.
  int& purse = Char::ownChar()->coins;
  if (!isChoosing() || amount > purse) return;  // the trade may have ended while the player typed
  // A positive amount is added to what is already offered. With 1000 coins and 300 offered, 200
  // gives 800 and 500, while 0 gives 1300 and 0.
  const int added = amount > 0 ? amount : -getTradeMyXu();
  purse -= added;
  setTradeMyXu(getTradeMyXu() + added);
}

void askForXu(const Value&) {
  // The upper limit is the purse at the moment the question opens; putXu() compares with the
  // current purse again when the answer arrives.
  GameCanvas::askNumber(r::enterXu, {0, Char::ownChar()->coins, r::notEnoughXuToTransfer}, putXu);
}

// ---- Locking the offer, and agreeing
void lock() {
  if (!isChoosing()) return;
  // Empty slots count as ready. If awaited reports the slot of even one offered item as not free,
  // lock() returns without sending anything, and the player stays in Choosing and can try again.
  const auto isReady = [](auto& item) { return !item || awaited::isSlotFree(item->index); };
  if (!std::ranges::all_of(getTradeMyItems(), isReady)) return;
  Service::GetCurrent()->lockTradeOffer(getTradeMyXu(), getTradeMyItems());
  setTradeMyState(Locked);
  // Applies when the partner locked first, so this lock completes the pair. Locking at second 1000
  // sets the deadline to 1005.
  if (getTradeOtherState() == Locked) setTradeDeadline(nowSeconds() + agreeAfter);
  updateSoftKeys();
}

bool isTableEmpty() {
  const auto theirs = getTradeOtherItems();
  return countStaged(tradeSlots) == 0 && getTradeMyXu() == 0 && getTradeOtherXu() == 0 &&
         std::ranges::none_of(theirs, [](auto& item) { return bool(item); });
}

// A locked offer can't be changed. Ask first if nothing is offered on either side, because that is probably a mistake.
void lockOffer(const Value&) { isTableEmpty() ? GameCanvas::askFirst(r::askLockNothing, lock) : lock(); }

void agreeToAll(const Value&) {
  // The key may have been made earlier, so the conditions are tested again before the confirmation
  // goes out.
  if (!canAgree()) return;
  Service::GetCurrent()->confirmTrade();
  // Keeps the offer as it stood at the moment of agreeing. The state must be set before
  // showExchangeWait(), which depends on both players having agreed.
  setTradeAgreedItems(getTradeMyItems());
  setTradeMyState(Agreed);
  showExchangeWait();
  updateSoftKeys();
}

// ---- Painting
int backColor(int state) { return backColors[std::clamp(state, 0, 2)]; }

std::vector<ServicePanel::Block> blocks() {
  const auto side = [](int left, const Items& items, int state) {
    return ServicePanel::Block{
        .x = left, .y = gridTop, .columns = columns, .rows = gridRows, .items = items, .backColor = backColor(state)};
  };
  // The own side comes first. Each block takes its background from its own player's state, so the
  // two sides can differ in colour.
  return {side(ownLeft, getTradeMyItems(), getTradeMyState()),
          side(otherLeft, getTradeOtherItems(), getTradeOtherState())};
}

void paintSide(mGraphics& g, int left, const std::string& name, int xu, int state) {
  const int x = getPopupX() + left, top = getPopupY() + gridTop, below = top + gridRows * cellSize + 3;
  // The three step numbers are centred as a group: two pitches of 20 plus 6 for the last digit
  // make 46. With cells of 28 the width is 84, so they start 19 pixels from the left.
  const int width = columns * cellSize, stepsLeft = x + (width - 2 * stepPitch - 6) / 2;
  mFont::style11->drawString(g, hud::shortened(name, *mFont::style11, width - 4), x + width / 2, top - 14,
                             mFont::CENTER);
  mFont::style10->drawString(g, text(KavroUtil::groupDigits(xu), " ", r::xu), x + width / 2, below, mFont::CENTER);
  for (int step = 0; step < 3; step++) {
    const int stepX = stepsLeft + step * stepPitch, y = below + 13;
    (step == state ? mFont::style9 : mFont::style10)->drawString(g, text(step + 1), stepX, y, mFont::LEFT);
    if (step < 2) SmallImage::drawSmallImage(g, SmallImage::arrow, stepX + 13, y + 7, 0, mGraphics::CENTER);
  }
}

// Requests the details of an item that the partner offers.
bool requestOffered(const Item& item) {
  const auto offered = getTradeOtherItems();
  // Compares addresses, not contents: only the very object in the partner's offer counts. An equal
  // item from elsewhere returns false, and its index isn't sent as a position in the trade.
  const bool isOffered = std::ranges::any_of(offered, [&](auto& other) { return other.shared().get() == &item; });
  if (isOffered) Service::GetCurrent()->requestItemInfo(Item::TRADE_OFFER, item.index);
  return isOffered;
}

// The order of the tests matters, since the countdown only has a meaning once both have locked and
// this player hasn't agreed. With a deadline of 1005 it shows 3 at 1002 and nothing from 1005 on,
// when canAgree() turns true.
std::string hint() {
  const auto wait = getTradeDeadline() - nowSeconds();
  if (getTradeMyState() == Choosing) return r::chooseInBag;
  if (getTradeMyState() == Agreed || getTradeOtherState() == Choosing) return r::waitForPartner;
  return wait >= 1 ? text(r::wait, " ", wait, " ", r::second) : "";
}

void paint(mGraphics& g) {
  paintPanelCells(g);
  paintSide(g, ownLeft, Char::ownChar()->name, getTradeMyXu(), getTradeMyState());
  paintSide(g, otherLeft, getTradePartnerName(), getTradeOtherXu(), getTradeOtherState());
  mFont::style10->drawString(g, hint(), getPopupX() + otherLeft, getPopupY() + getPopupHeight() - 17, mFont::CENTER);
}

}  // namespace

// Designated initialisers have to follow the order in which the members are declared, so a new
// entry can't simply go at the end.
const ServicePanel GameScr::tradePanel{{.tag = "trade",
                                        .height = 214,
                                        .titles = titlesOf<&r::tradeTabs>,
                                        .blocks = blocks,
                                        .key = key,
                                        .bagKey = bagKey,
                                        .paint = paint,
                                        .closing = cancelTrade,
                                        .requestDetails = requestOffered,
                                        .hint = &r::selectItemsAndXuToTrade}};
bool GameScr::getIsTradePanel() { return tradePanel.isOpen(); }

namespace {
void offeredMenu(const Value& item) {
  // stepKey() is evaluated while the menu is being built. key() opens this menu only during
  // choosing, so the second entry is then the one that locks the offer.
  GameCanvas::showMenu({make<Command>(r::putBack, takeFromTable, item), stepKey()});
}
void bagMenu(const Value& item) {
  GameCanvas::showMenu({make<Command>(r::select, offer, item), make<Command>(r::transferXu, askForXu)});
}
void offer(const Value& param) { putFromBag<putOnTable>(param); }
}  // namespace
