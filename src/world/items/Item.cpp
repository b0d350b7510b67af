/*
 * Answers questions about an item from its template, its uiKind and its options, and makes the
 * texts that describe it. The kind of an item follows from number ranges of the template's type,
 * and the list or shop that shows it from uiKind. clone() is the base of upgradePreview(), which
 * changes the copy to show the item at another level.
 */
#include "world/items/Item.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "platform/KavroUtil.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
bool isIn(int v, int from, int to) { return v >= from && v <= to; }

// The type as an unsigned byte: the server's types above 127 arrive as negative numbers.
int unsignedType(const ItemTemplate& t) { return t.type & 0xFF; }

// The constants have 64 bits because 30 days are 2592000000 ms, too many for an int of 32 bits.
constexpr std::int64_t minuteMs = 60000, hourMs = 60 * minuteMs, dayMs = 24 * hourMs;

// The value of an option grows by this much with each upgrade level; 0: it doesn't grow.
int gainPerUpgrade(int optionId) {
  // This test comes first so that the ones below need just one bound. Options 10 to 15, 17, 18 and
  // 20 are left for the final 5.
  if (!isIn(optionId, 6, 26)) return 0;
  if (optionId >= 21) return 150;
  if (optionId <= 7) return 15;
  if (isIn(optionId, 8, 9) || optionId == 19) return 10;
  return optionId == 16 ? 3 : 5;
}
}  // namespace

// Copies the options one by one, so that a change of their values doesn't reach the original; the
// templates stay shared. Empty options are dropped. iconFrame and customImage aren't copied. A new
// field has to be added here by hand.
Ref<Item> Item::clone() const {
  auto c = make<Item>();
  c->template_ = template_;
  if (options) {
    c->options = make<MyVector<ItemOption>>();
    for (auto& o : *options) {
      if (!o) continue;
      auto copy = make<ItemOption>();
      copy->template_ = o->template_;
      copy->value = o->value;
      c->options->addElement(copy);
    }
  }
  c->itemId = itemId;
  c->index = index;
  c->quantity = quantity;
  c->expires = expires;
  c->isLock = isLock;
  c->tier = tier;
  c->upgrade = upgrade;
  c->buyPriceXu = buyPriceXu;
  c->buyPriceYen = buyPriceYen;
  c->buyPriceLuong = buyPriceLuong;
  c->sellPrice = sellPrice;
  c->uiKind = uiKind;
  c->hasExpiry = hasExpiry;
  c->detailsLoaded = detailsLoaded;
  c->detailsRequestTime = detailsRequestTime;
  return c;
}

// Without the conversion, a type such as 200, which arrives as -56, would count as wearable.
bool Item::isWearable() const { return unsignedType(*template_) < 16; }
bool Item::isWeapon() const { return template_->type == ItemType::weapon; }
// Up to type 9, even numbers are armor and odd ones from 3 are jewelry. Type 1 belongs to neither.
bool Item::isArmor() const { return isIn(template_->type, 0, 8) && template_->type % 2 == 0; }
bool Item::isJewelry() const { return isIn(template_->type, 3, 9) && template_->type % 2 == 1; }
bool Item::isKind29To33() const { return isIn(template_->type, 29, 33); }
bool Item::isKind34() const { return template_->type == 34; }

bool Item::isAlwaysKept() const {
  static constexpr std::array kept{795, 796, 799, 800, 805, 806, 849};
  const int type = template_->type;
  return type == 12 || type == 24 || type == 25 || std::ranges::count(kept, template_->templateId) > 0;
}

// Relies on BAG, BOX and BODY being consecutive numbers.
bool Item::isUiKind3To5Or39() const { return isIn(uiKind, BAG, BODY) || uiKind == CLAN_STORAGE; }

bool Item::isUiKindSetB() const {
  return uiKind == 2 || uiKind == 6 || uiKind == 8 || isIn(uiKind, 16, 29) || uiKind == 34;
}

bool Item::showsOptionRange() const { return isUiKindSetB() || uiKind == 14 || uiKind == 15 || uiKind == 32; }

int Item::countOption(int id) const {
  if (!options) return 0;
  return int(std::ranges::count_if(*options, [&](auto& o) { return o && o->template_ && o->template_->id == id; }));
}

bool Item::hasOption(int id) const { return countOption(id) > 0; }

// The limit depends on the level that the template requires: 45 gives 12. A level outside 1 to 59
// gives 16.
int Item::maxUpgradeLevel() const {
  const int level = template_->level;
  if (isIn(level, 1, 19)) return 4;
  if (isIn(level, 20, 39)) return 8;
  if (isIn(level, 40, 49)) return 12;
  return isIn(level, 50, 59) ? 14 : 16;
}

// Forgets the details of an item that has changed, so that they are requested again. Mounts and what they wear keep
// their details.
void Item::clearExpiry() {
  if (isKind29To33()) return;
  expires = detailsRequestTime = 0;
  detailsLoaded = false;
}

Ref<Item> Item::upgradePreview(int level) const {
  auto c = clone();
  c->isLock = true;
  // Negative for a lower level, so the values shrink then. From upgrade 4 to level 8, option 6
  // gains 4 * 15 = 60. The loop needs no null check, because clone() leaves out empty options.
  const int difference = level - c->upgrade;
  c->upgrade = level;
  if (c->options)
    for (auto& o : *c->options) o->value += difference * gainPerUpgrade(o->template_->id);
  return c;
}

std::string Item::getLockText() const { return isLock ? mResources::locked : mResources::notLocked; }

std::string Item::getUpgradeText() const {
  // Must come before the next test, which would also catch type 12 and give the wrong text.
  if (template_->type == 12) return mResources::useSpecialItemToUpgrade;
  if (template_->type > 9 || template_->level <= 9) return mResources::cannotUpgrade;
  return upgrade == 0 ? mResources::notUpgraded : "";
}

std::string Item::getExpiryDateText() const {
  if (expires <= 0) return mResources::forever;
  const auto t = mSystem::toLocalTime(expires);
  // tm_mon counts from 0 and tm_year from 1900.
  return text(t.tm_mday, "/", t.tm_mon + 1, "/", t.tm_year + 1900, " ", t.tm_hour, "h", t.tm_min, "'");
}

std::string Item::getExpiryDurationText() const {
  if (expires <= 0) return mResources::forever;
  // Here expires is a duration, not a date. The units go from long to short, and the first that
  // fits is used, rounded down: 10 days are shown as 1 week. Less than a minute gives an empty
  // text.
  const std::pair<std::int64_t, const std::string&> units[] = {{30 * dayMs, mResources::month},
                                                               {7 * dayMs, mResources::week},
                                                               {dayMs, mResources::day},
                                                               {hourMs, mResources::hour},
                                                               {minuteMs, mResources::minute}};
  for (auto& [length, name] : units)
    if (expires >= length) return text(expires / length, " ", name);
  return "";
}

std::string Item::getPowerText() const { return "~" + KavroUtil::powerText(getPower()); }

ItemStands::ItemStands(Ref<Item> item, std::string sellerName, int price)
    : item(std::move(item)), price(price), sellerName(std::move(sellerName)) {}
