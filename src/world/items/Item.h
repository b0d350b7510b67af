#pragma once
// An item in a bag, box, shop, stall, letter or trade, or worn by a character.
#include <cstdint>
#include <string>

#include "base/MyVector.h"

class Image;
class ItemOption;
class ItemTemplate;

class Item : public Object {
 public:
  // The list that contains the item. For goods of a shop, uiKind is the number of the shop (see ShopId in kinds.h).
  enum UiKind { BAG = 3, BOX = 4, BODY = 5, TRADE_OFFER = 30, STALL = 37, CLAN_STORAGE = 39, MOUNT = 41, BEAST = 51 };

  int iconFrame = 0;  // frame of its animated icon, 0 to 2
  Ref<ItemTemplate> template_;
  Ref<MyVector<ItemOption>> options;  // null: none
  int itemId = 0;                     // identifies an item on the market
  int index = 0;                      // slot in its list
  int quantity = 0;
  // When the item expires, in ms since 1970, or how many ms it will last (see hasExpiryDuration). -1: never.
  // 0: never, or not known yet.
  std::int64_t expires = 0;
  bool isLock = false;
  int tier = 0;  // element of equipment; level of a mount and of what it wears
  int upgrade = 0;
  int buyPriceXu = 0, buyPriceYen = 0, buyPriceLuong = 0;
  int sellPrice = 0;  // yên
  int uiKind = 0;
  bool hasExpiry = false;
  Ref<Image> customImage;
  bool detailsLoaded = false;
  std::int64_t detailsRequestTime = 0;

  Ref<Item> clone() const;

  bool isWearable() const;
  bool isWeapon() const;
  bool isArmor() const;
  bool isJewelry() const;
  bool isKind29To33() const;  // a mount, or something that a mount wears
  bool isKind34() const;      // a gem
  bool isAlwaysKept() const;  // automatic play never sells it

  bool isUiKind3To5Or39() const;  // in the bag, the box or the clan's storage, or worn: has a selling price
  bool isUiKindSetB() const;      // sold by a shop other than 7, 9, 14, 15, 32 and 35
  bool isUiKind7Or9() const { return uiKind == 7 || uiKind == 9; }
  bool isUiKind34() const { return uiKind == 34; }  // in the clan's shop
  bool isUiKind39() const { return uiKind == CLAN_STORAGE; }
  bool showsOptionRange() const;
  // In a clan's storage or in most shops: the item shows how long it will last, not its expiry date.
  bool hasExpiryDuration() const { return showsOptionRange() || isUiKind7Or9() || isUiKind39(); }

  bool hasOption(int id) const;
  int countOption(int id) const;
  bool hasOption155() const { return hasOption(155); }  // true: the item's options are still hidden

  int maxUpgradeLevel() const;
  bool isMaxUpgrade() const { return upgrade == maxUpgradeLevel(); }
  void clearExpiry();
  Ref<Item> upgradePreview(int level) const;
  std::int64_t getPower() const;

  std::string getLockText() const;
  std::string getUpgradeText() const;
  std::string getExpiryDateText() const;
  std::string getExpiryDurationText() const;
  std::string getPowerText() const;
};

// An item for sale on the market.
class ItemStands : public Object {
 public:
  ItemStands() = default;
  ItemStands(Ref<Item> item, std::string sellerName, int price);

  Ref<Item> item;
  int price = 0;        // xu
  int seconds = 0;      // time left for sale when the item was received
  int secondsBase = 0;  // when the item was received, in seconds
  std::string sellerName;
};
