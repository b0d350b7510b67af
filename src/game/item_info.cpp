/*
 * Keeps one selected item per tab and describes it in a box beside the panel, or in the middle of
 * a narrow screen. showItemInfo() stores the item, opens the box and has askForDetails() request
 * what is still unknown. Each paint then writes whatever the item holds by now, so a late answer
 * needs no further call here. Layout happens during painting: Lines moves down with every text,
 * and the height reached at the end gives the scroll its range.
 */
#include "game/item_info.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

#include "app/GameCanvas.h"
#include "app/tab.h"
#include "base/text.h"
#include "game/area.h"
#include "game/camera.h"
#include "game/game_data.h"
#include "game/goods_state.h"
#include "game/panel_frame.h"
#include "game/panel_state.h"
#include "net/Service.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemOption.h"
#include "world/ItemTemplate.h"
#include "world/NClass.h"

namespace {
using namespace GameScr;
constexpr int narrowScreen = 320, lineHeight = 12, margin = 8;
constexpr int borderColor = 0xCF9F38;
constexpr int askAgainMs = 3000;

struct State {
  Ref<Item> item;
};

// ---- What it says
using Font = Ref<mFont>;

// Serves both upgrades and tiers. The bands are up to 0, 1 to 3, 4 to 7, 8 to 11, 12 to 14 and
// above, so an upgrade of 8 gets style4.
Font gradeFont(int grade) {
  if (grade <= 0) return mFont::style7;
  if (grade <= 3) return mFont::style2;
  if (grade <= 7) return mFont::style5;
  if (grade <= 11) return mFont::style4;
  return grade <= 14 ? mFont::style3 : mFont::style1;
}

Font fits(bool isFitting) { return isFitting ? mFont::style10 : mFont::style13; }

// Shows one price at most. The sell price goes first and is shown even if it is 0; otherwise the
// first price above 0 counts, in the order xu, yen, luong. An empty result leaves no line, as
// Lines::write() skips it.
std::string priceText(const Item& item) {
  const auto filled = [](const std::string& label, int price) {
    return mResources::format(label, KavroUtil::groupDigits(text(price)));
  };
  if (item.isUiKind3To5Or39() || item.uiKind == Item::STALL) return filled(mResources::sellPriceYen, item.sellPrice);
  if (item.buyPriceXu > 0)
    return filled(item.isUiKind34() ? mResources::buyPriceClanXu : mResources::buyPriceXu, item.buyPriceXu);
  if (item.buyPriceYen > 0) return filled(mResources::buyPriceYen, item.buyPriceYen);
  return item.buyPriceLuong > 0 ? filled(mResources::buyPriceLuong, item.buyPriceLuong) : "";
}

// Writes one line below the other in the box, long ones in several.
class Lines {
 public:
  Lines(mGraphics& g, const Area& box) : g_(g), x_(box.x + margin), top_(box.y + 3), width_(box.w - 2 * margin) {}
  void write(const Font& font, const std::string& line) {
    // paintLines() gives back where the next text starts, so a wrapped line pushes down all that
    // follows. Empty texts take no room, which lets callers pass optional ones unchecked.
    if (!line.empty()) y_ = paintLines(g_, *font, line, x_, y_, width_);
  }
  // Height used so far in rows: 60 pixels below top_ are 5.
  int count() const { return (y_ - top_) / lineHeight; }

 private:
  mGraphics& g_;
  int x_, top_, width_, y_ = top_;
};

void writeName(Lines& out, const Item& item) {
  const auto& name = item.template_->name;
  // The tier counts from 0 here but is shown from 1: tier 0 reads "+1". The font still goes by the
  // tier itself.
  if (item.isKind29To33()) return out.write(gradeFont(item.tier), text(name, " +", item.tier + 1));
  out.write(gradeFont(item.upgrade), item.upgrade > 0 ? text(name, " +", item.upgrade) : name);
}

// Weapons of the six classes, in runs of item templates.
int classOf(int item) {
  constexpr int firstBlade = 40, bladesEach = 9, classCount = 6;
  // Each class has nine templates in a row: 40 to 48 give 1, 49 gives (49 - 40) / 9 + 1 = 2, and
  // 93, the last one, gives 6.
  if (item >= firstBlade && item < firstBlade + bladesEach * classCount) return (item - firstBlade) / bladesEach + 1;
  // In these runs each class has a single template: 377 gives 377 - 375 + 1 = 3.
  for (int first : {311, 375, 397, 552, 558})
    if (item >= first && item < first + classCount) return item - first + 1;
  // 0 means that the item isn't bound to a class, and writeNeeds() then leaves out the class line.
  return 0;
}

void writeNeeds(Lines& out, const Item& item) {
  const auto& kind = *item.template_;
  const auto own = Char::ownChar();
  // Any other value means no demand, and would also reach beyond the two labels.
  if (kind.gender == 0 || kind.gender == 1)
    out.write(fits(kind.gender == own->gender), mResources::genderLabels[kind.gender]);
  out.write(fits(own->level >= kind.level), text(mResources::requiresLevel, " ", kind.level));
  const int id = classOf(kind.templateId);
  // The class list may be shorter than the id or have gaps, so both are checked before the name is
  // read. A character without a class gets the font for unmet needs.
  if (id > 0 && id < classes.size() && classes[id])
    out.write(fits(own->nClass && own->nClass->classId == id), text(mResources::classLabel, classes[id]->name));
}

// ---- Options
bool isLevelBonus(int kind) { return kind >= 3 && kind <= 7; }
bool isOneOf(int id, std::initializer_list<int> some) { return std::ranges::count(some, id) > 0; }

// Which two other pieces of the same element awaken the hidden bonus of equipment, by its type.
std::string hiddenBonusNeeds(const Item& item) {
  constexpr int none = -1;
  // The row is the item's type, the numbers in it are equipment slots. Type 0 names slots 6 and 5;
  // type 1 has one partner, and none ends its row.
  constexpr int partners[][2] = {{6, 5}, {1, none}, {8, 7}, {4, 9}, {3, 9}, {6, 0}, {0, 5}, {8, 2}, {2, 7}, {3, 4}};
  const int type = item.template_->type;
  std::string line = mResources::hiddenOptions[0];
  // A type beyond the table gets the heading without partners.
  if (type < 0 || type >= int(std::size(partners))) return line;
  const auto element = item.tier >= 1 && item.tier <= 3 ? mResources::elementNames[item.tier] : "";
  const char* separator = ": ";
  for (int slot : partners[type]) {
    if (slot == none) break;
    line += text(separator, mResources::equipmentSlots[slot], "(", element, ")");
    separator = ", ";
  }
  return line;
}

Font optionFont(const Item& item, const ItemOption& option) {
  // Indexed by kind - 3, so it needs one number for each kind that isLevelBonus() accepts. Kind 5
  // lights up from upgrade 12 on.
  constexpr int neededUpgrade[] = {4, 8, 12, 14, 16};  // of the level bonuses
  const int kind = option.template_->kind, id = option.template_->id;
  // The first match wins, so the order matters: ids 66 and 65 keep their fonts whatever their kind
  // is.
  if (id == 66) return mFont::style9;
  if (id == 65) return mFont::style14;
  if (kind == 0) return mFont::style9;
  if (kind == 1) return mFont::style15;
  if (id >= 109 && id <= 112) return mFont::style14;
  if (kind == 8) return id == 85 ? mFont::style11 : mFont::style2;
  if (isOneOf(id, {156, 157, 170, 171, 172})) return mFont::style11;
  // A bonus of kind 2 lights up only while the item's uiKind is BODY; the same piece elsewhere
  // keeps the plain font.
  const bool isSetComplete = kind == 2 && item.uiKind == Item::BODY && option.active == 1;
  if (isSetComplete || (isLevelBonus(kind) && item.upgrade >= neededUpgrade[kind - 3])) return mFont::style15;
  return id >= 106 && id <= 108 ? mFont::style14 : mFont::style12;
}

void writeOptions(Lines& out, const Item& item) {
  if (!item.options) return;
  bool hasHidden = false, hasLevels = false;
  for (auto& option : *item.options) {
    if (!option || !option->template_) continue;
    const int kind = option->template_->kind;
    // std::exchange() lets the heading through only once, before the first option of its sort. The
    // options themselves keep the order of the list.
    if (kind == 2 && !std::exchange(hasHidden, true)) out.write(mFont::style10, hiddenBonusNeeds(item));
    if (isLevelBonus(kind) && !std::exchange(hasLevels, true)) out.write(mFont::style10, mResources::hiddenOptions[1]);
    out.write(optionFont(item, *option), item.showsOptionRange() ? option->getRangeText() : option->getText());
  }
}

void write(Lines& out, const Item& item) {
  writeName(out, item);
  if (item.isWearable())
    out.write(mFont::style9, text(mResources::isEnglish() ? "Power: " : "Toàn năng: ", item.getPowerText()));
  out.write(mFont::style10, item.getLockText());
  if (item.isWearable()) out.write(mFont::style10, item.getUpgradeText());
  writeNeeds(out, item);
  if (item.expires > 0) {
    // The expiry of own items is shown as a date, that of others as a duration.
    const bool isOwn = item.isUiKind3To5Or39();
    out.write(mFont::style11,
              text(mResources::expiryDate, ": ", isOwn ? item.getExpiryDateText() : item.getExpiryDurationText()));
  }
  out.write(mFont::style10, item.template_->description);
  out.write(mFont::style11, priceText(item));
  if (item.isWearable() && item.tier >= 1 && item.tier <= 3) out.write(mFont::style9, mResources::elements[item.tier]);
  writeOptions(out, item);
}

// ---- Where it stands
bool isNarrow() { return GameCanvas::width < narrowScreen; }

Area boxArea() {
  if (!isNarrow()) return {getPopupX() + 175, getPopupY() + 33, getPopupWidth() - 179, 138};
  // At most 150 by 120, and at least 2 pixels from the left and upper edge. With a width of 240
  // and viewHalfWidth 120, the box starts at 120 - 75 = 45.
  const int w = std::min(150, GameCanvas::width - 4), h = std::min(120, GameCanvas::height - 4);
  return {std::max(2, viewHalfWidth - w / 2), std::max(2, viewHalfHeight - h / 2), w, h};
}

void paintBox(mGraphics& g, const Area& box) {
  g.setColor(0);
  g.fillRect(box.x - 2, box.y - 2, box.w + 5, box.h + 5);
  g.setColor(borderColor);
  g.drawRect(box.x - 1, box.y - 1, box.w + 2, box.h + 2);
  g.setColor(Paint::darkColor);  // red and grey lines can be read on it
  g.fillRect(box.x, box.y, box.w, box.h);
}
}  // namespace

namespace GameScr {
void askForDetails(Item& item) {
  const auto now = mSystem::currentTimeMillis();
  // An expiry other than 0 also counts as known. After a request at 10000 ms the next one passes
  // from 13000 ms on.
  if (item.detailsLoaded || item.expires != 0 || now - item.detailsRequestTime < askAgainMs) return;
  item.detailsRequestTime = now;
  // The source decides the request: another character's item needs that character's id, a stall
  // entry its itemId, and the rest go by uiKind and index.
  const auto viewed = getIsCharPanel() ? getViewedChar() : nullptr;
  if (viewed && viewed->charId != Char::ownChar()->charId)
    return Service::GetCurrent()->requestItemPlayer(viewed->charId, item.index);
  if (item.uiKind == Item::STALL) return Service::GetCurrent()->requestStallEntry(item.itemId);
  // Compares the objects, not their contents: only the very item in the partner's offer is asked
  // for as TRADE_OFFER.
  const bool isPartners =
      std::ranges::any_of(getTradeOtherItems(), [&](auto& offered) { return offered.shared().get() == &item; });
  Service::GetCurrent()->requestItemInfo(isPartners ? int(Item::TRADE_OFFER) : item.uiKind, item.index);
}

void showItemInfo(const Ref<Item>& item) {
  if (!item) return;
  // This has to come before the item is stored, or old and new could no longer be told apart.
  // Showing the same item again keeps the scroll position, unless the box was closed in between.
  if (getShownItem() != item) getDetailScroll().clear(), setListSelect(0);
  tab<State>().item = item;
  setIsItemInfoOpen(true);
  askForDetails(*item);
}

// The item stays stored when the box closes; the open flag alone decides whether it counts as
// shown.
Ref<Item> getShownItem() { return getIsItemInfoOpen() ? tab<State>().item : nullptr; }

void paintItemInfo(mGraphics& g) { paintItemInfo(g, boxArea()); }

void paintItemInfo(mGraphics& g, const Area& box) {
  const auto item = getShownItem();
  if (box.w < 60) return;  // the panel has no room for it
  // On a narrow screen the box lies over the middle, so it is left out while there is nothing to
  // tell.
  if (item || !isNarrow()) paintBox(g, box);
  if (!item) {
    if (!isNarrow())
      Lines(g, {box.x, box.y + box.h / 2 - 20, box.w, 0}).write(mFont::style10, mResources::selectItemForInfo);
    return;
  }
  auto& scroll = getDetailScroll();
  scroll.setClipRect(g, box.x, box.y + 2, box.w, box.h - 2);
  Lines lines(g, box);
  write(lines, *item);
  // The number of lines is known only after writing, so the count and the scroll range are set
  // here, from the text just painted.
  setListCount(lines.count());
  scroll.setStyle(lines.count() + 1, lineHeight, box.x, box.y + 2, box.w, box.h - 4);
  // Without this the clip of the box would also cut what is painted next.
  GameCanvas::resetTranslateClip(g);
}
}  // namespace GameScr
