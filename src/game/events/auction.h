#pragma once
// The items on auction, as the server has sent them to the current account. Prices and steps are in gold, times in
// seconds since 1970.
#include <array>

#include "base/MyVector.h"

class Item;

struct Lot : Object {
  Ref<Item> item;
  int id = 0;
  int price = 0, step = 0, buyoutPrice = 0;  // price: the highest bid, or where bidding starts
  int startTime = 0, endTime = 0;
  bool hasFixedPrice = false, hasBid = false, isMine = false;  // isMine: the highest bid is the player's
  bool hasEnded = false;  // the server has ended the auction; isMine then tells whether the player has won

  bool isRunning() const;
  bool canBuyOut() const { return buyoutPrice > 0 && !hasFixedPrice; }
};

namespace Auction {
MyVector<Lot>& getLots(int list);
Ref<Lot> find(int id);  // searches all lists; null if none of them has it any more
bool isLoading();
void requestList(int list);
int now();
}  // namespace Auction
