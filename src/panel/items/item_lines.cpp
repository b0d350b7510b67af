/*
 * Writes the details of an item as lines of text and rows of icons, from top to bottom. ItemLines
 * keeps the position of the next line in y_, and whatever is written moves it down. write(const
 * Item&) sets the order of the sections; the helpers above it choose text and font, partly by
 * comparing the item with the player's own character. Empty texts take no room, so a section
 * without content simply returns or passes an empty string. priceText() and upgradeStars() don't
 * need an ItemLines and can be used alone.
 */
#include "panel/items/item_lines.h"

#include <algorithm>
#include <array>
#include <initializer_list>
#include <utility>

#include "base/text.h"
#include "panel/Panel.h"
#include "panel/panel_frame.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"
#include "world/NClass.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
namespace r = mResources;
using Font = Ref<mFont>;
constexpr int margin = 8, iconStep = 10, noStar = 633;
constexpr int machineMount = 485;  // a mount that is a machine; mountText() renames its options

// Changes every 5 ticks, which makes names and stars blink.
bool isBright() { return GameCanvas::gameTick / 5 % 2 == 0; }
bool isBetween(int value, int low, int high) { return value >= low && value <= high; }
bool isOneOf(int id, std::initializer_list<int> some) { return std::ranges::count(some, id) > 0; }

Font gradeFont(int grade) {
  if (grade <= 0) return mFont::style7;
  if (grade <= 3) return mFont::style14;
  if (grade <= 7) return mFont::style5;
  if (grade <= 11) return mFont::style4;
  return grade <= 14 ? mFont::style3 : mFont::style1;
}

Font requirementFont(bool isFitting) { return isFitting ? mFont::style10 : mFont::style13; }

// ---- Name and stars
void writeName(ItemLines& out, const Item& item) {
  const auto& kind = *item.template_;
  const std::string id = text(" (ID ", kind.templateId, ")");
  if (item.isKind29To33()) return out.write(gradeFont(item.tier), text(kind.name, " + ", item.tier + 1, id));
  // From upgrade 15 on, the name alternates between the font of its grade and the plain one.
  const bool isPlain = item.upgrade >= 15 && !isBright();
  out.write(isPlain ? mFont::style7 : gradeFont(item.upgrade),
            text(kind.name, item.upgrade > 0 ? text(" +", item.upgrade) : "", id));
}

void writeStars(ItemLines& out, const Item& item) {
  // The number of icons for kinds 29 to 33 matches the number after the name, tier + 1. A negative
  // count must not reach std::size_t, where it would become huge.
  if (item.isWearable()) out.writeIcons(upgradeStars(item.upgrade, isBright()));
  else if (item.isKind29To33()) out.writeIcons(std::vector<int>(std::size_t(std::max(0, item.tier + 1)), noStar));
}

// ---- Requirements
// The class that the item is for; 0: any. The weapons of a class have consecutive template ids.
int classOf(const ItemTemplate& kind) {
  constexpr int firstBlade = 40, bladesEach = 9, classCount = 6;
  // Weapon 58 is blade 18, and 18 / 9 + 1 gives class 3. In the other groups each class has one
  // item: 377 is the third from 375, so class 3 too.
  const int item = kind.templateId, blade = item - firstBlade;
  if (kind.type == ItemType::weapon && isBetween(blade, 0, bladesEach * classCount - 1)) return blade / bladesEach + 1;
  for (int first : {311, 375, 397, 552, 558})
    if (item >= first && item < first + classCount) return item - first + 1;
  return 0;
}

void writeRequirements(ItemLines& out, const Item& item) {
  constexpr int firstElement = 420, lastElement = 422;  // one item for each element; two classes share an element
  const auto& kind = *item.template_;
  const auto own = Char::ownChar();
  const int ownClass = own->nClass ? own->nClass->classId : 0;
  if (isBetween(kind.gender, 0, 1))
    out.write(requirementFont(kind.gender == own->gender), r::genderLabels[kind.gender]);
  out.write(requirementFont(own->level >= kind.level), text(r::requiresLevel, " ", kind.level));
  const int id = classOf(kind);
  if (id > 0 && id < GameScr::classes.size() && GameScr::classes[id])
    out.write(requirementFont(ownClass == id), text(r::classLabel, GameScr::classes[id]->name));
  if (!isBetween(kind.templateId, firstElement, lastElement)) return;
  // Items 420 to 422 stand for elements 1 to 3. Classes 1 and 2 give element 1, 3 and 4 give 2, 5
  // and 6 give 3. A character without a class gives 0, which fits none.
  const int element = kind.templateId - firstElement + 1;
  out.write(requirementFont((ownClass + 1) / 2 == element), r::elements[element]);
}

// ---- Power and expiry
// True for items that have a power score: those that the character or its mount wears, mounts, and relics. Of the types
// from 40 on, only relics have a score above 0.
bool hasPower(const Item& item) {
  constexpr int firstRelicType = 40;
  if (item.isWearable() || item.isKind29To33()) return true;
  // The mask reads the type as an unsigned byte, so a negative type counts as one from 128 on.
  return (item.template_->type & 0xFF) >= firstRelicType && item.getPower() > 0;
}

// Rewards, items in the clan's storage and the goods of most shops show how long they will last. Other items show the
// expiry date.
void writeExpiry(ItemLines& out, const Item& item) {
  if (item.expires <= 0) return;
  const bool isReward =
      Panel::isOverlayOpen() || std::ranges::any_of(Panel::opened(), [](auto p) { return p->row.showsTimeLeft; });
  const bool showsTimeLeft = item.hasExpiryDuration() || isReward;
  out.write(mFont::style11,
            text(r::expiryDate, ": ", showsTimeLeft ? item.getExpiryDurationText() : item.getExpiryDateText()));
}

// ---- Options
bool isLevelBonus(int kind) { return isBetween(kind, 3, 7); }

// Names the pieces that the character must also wear for the hidden bonus of the item, all of the same element.
std::string hiddenBonusNeeds(const Item& item) {
  constexpr int none = -1;
  // The row is the item's type, and its numbers are indexes into r::equipmentSlots. Type 0 names
  // slots 6 and 5; type 1 names just slot 1, because `none` ends its row. Other types get the
  // heading without any pieces.
  constexpr int partners[][2] = {{6, 5}, {1, none}, {8, 7}, {4, 9}, {3, 9}, {6, 0}, {0, 5}, {8, 2}, {2, 7}, {3, 4}};
  const int type = item.template_->type;
  std::string line = r::hiddenOptions[0];
  if (type < 0 || type >= int(std::size(partners))) return line;
  const auto element = isBetween(item.tier, 1, 3) ? r::elementNames[item.tier] : "";
  const char* separator = ": ";
  for (int slot : partners[type]) {
    if (slot == none) break;
    line += text(separator, r::equipmentSlots[slot], "(", element, ")");
    separator = ", ";
  }
  return line;
}

struct OptionLine {
  Font font;
  std::string text;
};

std::string mountText(const Item& item, const ItemOption& option, const std::string& name,
                      const std::string& machines) {
  const auto line = option.getText();
  return item.template_->templateId == machineMount ? replaceAll(line, name, machines) : line;
}

// The first matching test wins, so the order matters: ids 66 and 65 are tested before the kinds,
// and the special case of kind 8 before the general one. Anything left over gets style12.
OptionLine describeOption(const Item& item, const ItemOption& option) {
  constexpr int neededUpgrade[] = {4, 8, 12, 14, 16};  // for the option kinds 3 to 7
  const int kind = option.template_->kind, id = option.template_->id;
  const auto usual = [&] { return item.showsOptionRange() ? option.getRangeText() : option.getText(); };
  if (id == 66) return {mFont::style9, mountText(item, option, r::vitality, r::fuel)};
  if (id == 65) return {mFont::style14, mountText(item, option, r::experience, r::engine)};
  if (kind == 1) return {mFont::style15, usual()};
  if (kind == 0) return {mFont::style9, usual()};
  if (isBetween(id, 109, 112))
    return {mFont::style14, text(option.getText(), option.value > 0 ? text(" (Cấp ", option.value, ")") : "")};
  if (kind == 8 && id == OptionId::enhancement)
    return {mFont::style11, item.showsOptionRange() ? option.getRangeText() : option.getPlainText()};
  if (kind == 8) return {mFont::style2, option.getRangeText()};
  if (isOneOf(id, {156, 157, 170, 171, 172})) return {mFont::style11, usual()};
  const bool isSetComplete = kind == 2 && item.uiKind == Item::BODY && option.active == 1;
  // A level bonus is highlighted once the item has the upgrade for its kind: kind 5 uses entry 2
  // and needs upgrade 12.
  if (isSetComplete || (isLevelBonus(kind) && item.upgrade >= neededUpgrade[kind - 3]))
    return {mFont::style15, usual()};
  if (isBetween(id, 106, 108)) return {mFont::style14, text(option.template_->name, " [", option.value, "]")};
  return {mFont::style12, usual()};
}

void writeOptions(ItemLines& out, const Item& item) {
  if (!item.options) return;
  bool hasHidden = false, hasLevels = false;
  for (auto& option : *item.options) {
    if (!option || !option->template_) continue;
    const int kind = option->template_->kind;
    // std::exchange returns the old value and sets the flag, so the heading appears once, before
    // the first option of its sort.
    if (kind == 2 && !std::exchange(hasHidden, true)) out.write(mFont::style10, hiddenBonusNeeds(item));
    if (isLevelBonus(kind) && !std::exchange(hasLevels, true)) out.write(mFont::style10, r::hiddenOptions[1]);
    const auto line = describeOption(item, *option);
    out.write(line.font, line.text);
  }
}
}  // namespace

std::string priceText(const Item& item) {
  const auto formatPrice = [](const std::string& label, int price) {
    return r::format(label, KavroUtil::groupDigits(price));
  };
  // Tells a price of 0 from one that hasn't arrived: without details, 0 gives an empty text. For
  // items that take the buying branch below, the first price above 0 counts, in the order xu, yen,
  // luong.
  const bool isKnown = item.detailsLoaded || item.sellPrice > 0;
  if (item.isUiKind3To5Or39() || item.uiKind == Item::STALL)
    return isKnown ? formatPrice(r::sellPriceYen, item.sellPrice) : "";
  if (item.buyPriceXu > 0) return formatPrice(item.isUiKind34() ? r::buyPriceClanXu : r::buyPriceXu, item.buyPriceXu);
  if (item.buyPriceYen > 0) return formatPrice(r::buyPriceYen, item.buyPriceYen);
  return item.buyPriceLuong > 0 ? formatPrice(r::buyPriceLuong, item.buyPriceLuong) : "";
}

// There is a full star for every two levels plus one, and a half star for odd levels except 1.
// Level 9 gives 9 / 2 + 1 = 5 full stars and a half one, with icons 627 and 637. In the tiers that
// blink, the dim icon has the next number, here 628 and 638. Levels above 100 get as many full
// stars as 100.
std::vector<int> upgradeStars(int level, bool isBright) {
  struct Tier {
    int last, full, half;
    bool blinks;
  };
  constexpr Tier tiers[] = {
      {3, 625, 635, false}, {7, 626, 636, false}, {11, 627, 637, true}, {14, 629, 639, true}, {1000, 631, 641, true}};
  if (level <= 0) return {noStar};
  // The test for 1000 makes the last tier match any level, so the search finds a tier and its
  // result can be dereferenced.
  const auto& tier = *std::ranges::find_if(tiers, [&](auto& t) { return level <= t.last || t.last == 1000; });
  const int dim = tier.blinks && !isBright;
  std::vector<int> icons(std::size_t(std::min(level, 100) / 2 + 1), tier.full + dim);
  if (level % 2 == 1 && level != 1) icons.push_back(tier.half + dim);
  return icons;
}

// y_ starts as a copy of top_, so the class must declare top_ before y_.
ItemLines::ItemLines(mGraphics& g, const Area& box)
    : g_(g), x_(box.x + margin), top_(box.y + 3), width_(box.w - 2 * margin), y_(top_) {}

// paintLines() returns where the next line goes, so a text that is broken into several lines
// pushes the rest down.
void ItemLines::write(const Font& font, const std::string& line) {
  if (!line.empty()) y_ = GameScr::paintLines(g_, *font, line, x_, y_, width_);
}

// The icons stay in one row, however many there are, and take the height of one line.
void ItemLines::writeIcons(const std::vector<int>& icons) {
  for (int k = 0; k < int(icons.size()); k++)
    SmallImage::drawSmallImage(g_, icons[std::size_t(k)], x_ + 4 + iconStep * k, y_ + height / 2, 0, mGraphics::CENTER);
  if (!icons.empty()) y_ += height;
}

// Measures the height used so far in lines, so a broken text counts as several. paintItemInfo()
// sets its scroll range from this.
int ItemLines::count() const { return (y_ - top_) / height; }

void ItemLines::write(const Item& item) {
  writeName(*this, item);
  writeStars(*this, item);
  if (hasPower(item)) write(mFont::style9, text(r::powerLabel, item.getPowerText()));
  write(mFont::style10, item.getLockText());
  if (item.isWearable()) write(mFont::style10, item.getUpgradeText());
  writeRequirements(*this, item);
  writeExpiry(*this, item);
  write(mFont::style10, item.template_->description);
  write(mFont::style11, priceText(item));
  if (item.isWearable() && isBetween(item.tier, 1, 3)) write(mFont::style9, r::elements[item.tier]);
  writeOptions(*this, item);
}
