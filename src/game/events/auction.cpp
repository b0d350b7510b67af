/*
 * Keeps the lots that the server sends, in three lists held in the tab's state, and changes them
 * as auction messages arrive. The first byte of a message picks the function that reads the rest:
 * a list replaces the stored one, while an update or an end changes one lot, found by its id.
 * requestList starts a wait that onList ends, and isLoading reports it to the panel.
 */
#include "game/events/auction.h"

#include <utility>

#include "net/Message.h"
#include "net/incoming.h"
#include "panel/feature_panel.h"
#include "platform/bilingual.h"
#include "platform/mFont.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/readers.h"

namespace {
constexpr int listCount = 3, listTimeoutMs = 4000, fixedPrice = 1;
enum Reply { List = 2, Bid = 4, Buyout = 6, Update = 7, End = 8 };

struct State {
  std::array<MyVector<Lot>, listCount> lists;
  panel::AwaitedReply list;
};

Ref<Lot> readLot(myReader& in) {
  auto lot = make<Lot>();
  lot->id = in.readInt();
  lot->item = readDetailedItem(in);
  lot->price = in.readInt();
  lot->startTime = in.readInt();
  lot->endTime = in.readInt();
  lot->buyoutPrice = in.readInt();
  lot->step = in.readInt();
  lot->hasFixedPrice = in.readUnsignedByte() == fixedPrice;
  in.readByte();  // a value that isn't needed
  lot->hasBid = in.readBoolean();
  lot->isMine = in.readBoolean();
  if (lot->hasFixedPrice && lot->step < 1) lot->step = 1;
  // A lot without an item is dropped only here, after its fields have been read, so that the next
  // lot in the message starts at the right byte.
  return lot->item ? lot : nullptr;
}

void onList(myReader& in) {
  tab<State>().list.arrived();
  auto& lots = Auction::getLots(in.readUnsignedByte());
  lots.removeAllElements();
  for (int count = in.readUnsignedByte(); count > 0; count--)
    if (const auto lot = readLot(in)) lots.addElement(lot);
}

void showToast(const std::string& news) { InfoMe::showSystemMessageStyled(news, mFont::style11); }

// Reads the reply to a bid or a purchase, and how much gold is left. If the server has refused, tells the player why
// and returns false.
bool readResult(myReader& in) {
  // The wait ends before the result is read, so a refusal also lets the player try again.
  awaited::end(awaited::Purchase);
  if (in.readUnsignedByte() == 0) {
    GameCanvas::startOKDlg(in.readUTF());
    return false;
  }
  Char::ownChar()->goldBars = in.readInt();
  return true;
}

void onUpdate(myReader& in) {
  const auto lot = Auction::find(in.readInt());
  if (!lot) return;
  lot->price = in.readInt();
  lot->endTime = in.readInt();
  lot->isMine = in.readBoolean();
  lot->hasBid = true;
  // An update also revives a lot that was marked as ended; whether it runs then depends on the new
  // end time.
  lot->hasEnded = false;
}

void onEnd(myReader& in) {
  const int id = in.readInt();
  const bool hasWon = in.readBoolean();
  // The win is announced before the lookup, because the lot may no longer be in a list.
  if (hasWon)
    showToast(bilingual("Bạn đã thắng đấu giá! Vật phẩm đã được gửi vào hộp thư.",
                        "You have won the auction! The item is in your mailbox."));
  const auto lot = Auction::find(id);
  if (!lot) return;
  lot->hasEnded = true;
  lot->isMine = hasWon;
  // Moves the end to the present, so that the panel counts the time for showing the result from
  // here.
  lot->endTime = Auction::now();
}

void onAuction(Message& m) {
  auto& in = m.reader();
  switch (in.readUnsignedByte()) {
    case List: return onList(in);
    case Bid: return void(readResult(in));
    case Buyout:
      if (readResult(in))
        showToast(bilingual("Bạn đã mua đứt thành công! Vật phẩm sẽ được gửi vào hộp thư.",
                            "You have bought it! The item will be sent to your mailbox."));
      return;
    case Update: return onUpdate(in);
    case End: return onEnd(in);
  }
}
const Incoming rows({{Cmd::Auction, onAuction}});
}  // namespace

bool Lot::isRunning() const { return !hasEnded && Auction::now() >= startTime && Auction::now() < endTime; }

namespace Auction {
// Numbers outside 0 to 2 fall back to the last list: both -1 and 7 give list 2.
MyVector<Lot>& getLots(int list) {
  return tab<State>().lists.at(std::size_t(list >= 0 && list < listCount ? list : listCount - 1));
}

Ref<Lot> find(int id) {
  for (auto& lots : tab<State>().lists)
    for (auto& lot : lots)
      if (lot->id == id) return lot;
  return nullptr;
}

bool isLoading() {
  // Asking also ends a wait that has lasted too long, so a lost reply doesn't leave the panel
  // loading.
  auto& list = tab<State>().list;
  return !list.endIfOverdue() && list.isAwaited();
}

void requestList(int list) {
  tab<State>().list.await(listTimeoutMs);
  Service::GetCurrent()->requestAuctionList(list);
}

int now() { return int(mSystem::currentTimeMillisUtc() / 1000); }
}  // namespace Auction
