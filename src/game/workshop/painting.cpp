/*
 * Builds the blocks of cells for the workshops and paints what belongs around them: money, the
 * sign between a pair, level labels, a result's animation and notes. The blocks hold positions
 * relative to the popup, while the paint functions add getPopupX() and getPopupY() themselves, so
 * both rely on the same constants. Painting also changes state: paintResult() moves the animation
 * on, and previewAtLevel() replaces its stored copy and may request details.
 */
#include "game/workshop/painting.h"

#include "base/text.h"
#include "game/workshop/staged_items.h"
#include "panel/items/item_effect.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/effects/EffectCharPaint.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
constexpr int mainTop = 31, gridLeft = 3, noteWidth = 170, noteGap = 4;
constexpr int pairLeft = 45, pairGap = 27, singleLeft = 74;
// The position of the money, below the item's details. Narrow panels have no room for it.
constexpr int moneyLeft = 178, moneyTop = 173, moneyLineHeight = 12, leastWidthForMoney = 300;

// Holds a single copy, so asking for another item or level replaces it.
struct Preview {
  Ref<Item> source, shown;
  int from = 0;  // the level of source when `shown` was made
};

// True if there is no room below the details. The money is then painted beside the title.
bool isMoneyBesideTitle() { return getPopupHeight() < moneyTop + 3 * moneyLineHeight; }

// The middle of the gap in screen coordinates. Half of 27 is rounded down, so this is 45 +
// cellSize + 13 from the popup's left edge.
int betweenPair() { return getPopupX() + pairLeft + cellSize + pairGap / 2; }

void paintMoney(mGraphics& g) {
  if (getPopupWidth() < leastWidthForMoney) return;
  const auto me = Char::ownChar();
  const auto amount = [](const std::string& name, int value) {
    return text(name, ": ", KavroUtil::groupDigits(value));
  };
  // The limit is 173 + 3 * 12 = 209: in a lower popup the text starts 8 to the right and 5 below
  // the popup's corner.
  const int left = getPopupX() + (isMoneyBesideTitle() ? 8 : moneyLeft), right = getPopupX() + getPopupWidth() - 6;
  const int y = getPopupY() + (isMoneyBesideTitle() ? 5 : moneyTop);
  mFont::style10->drawString(g, amount(mResources::yen, me->yen), left, y, mFont::LEFT);
  mFont::style10->drawString(g, amount(mResources::xu, me->coins), left, y + moneyLineHeight, mFont::LEFT);
  const auto luong = amount(mResources::luong, me->goldBars);
  // Beside the title there are two lines instead of three, so this amount shares the first line
  // with the yên and is aligned to the right edge.
  if (isMoneyBesideTitle()) mFont::style11->drawString(g, luong, right, y, mFont::RIGHT);
  else mFont::style11->drawString(g, luong, left, y + 2 * moneyLineHeight, mFont::LEFT);
}
}  // namespace

namespace GameScr {
ServicePanel::Block workItemCell(const Ref<Item>& item) {
  return {.x = singleLeft, .y = mainTop, .columns = 1, .items = {item}};
}

ServicePanel::Block workItemPair(const Ref<Item>& first, const Ref<Item>& second) {
  return {.x = pairLeft, .y = mainTop, .columns = 2, .items = {first, second}, .gap = pairGap};
}

// Starts below the row of the work item: one cell and 3 pixels under mainTop.
ServicePanel::Block stagedGrid(const Items& staged, int rows, bool hasCounts) {
  return {.x = gridLeft, .y = mainTop + cellSize + 3, .rows = rows, .items = staged, .hasCounts = hasCounts};
}

// These panels have no cell for a work item, so the grid begins almost at mainTop.
ServicePanel::Block refineGrid() {
  return {.x = gridLeft, .y = mainTop + 2, .rows = 4, .items = getStoneRefineSlots(), .hasCounts = false};
}

// The item must not be null. `source` and `shown` are assigned together, so once `source` matches,
// `shown` can be read. The item may change in place, which is why its level is compared too. When
// its details arrive after the copy was made, detailsLoaded differs and the copy is made again.
Ref<Item> previewAtLevel(const Ref<Item>& item, int level) {
  auto& p = tab<Preview>();
  if (p.source == item && p.from == item->upgrade && p.shown->upgrade == level &&
      p.shown->detailsLoaded == item->detailsLoaded)
    return p.shown;
  // Reached only when the copy is made anew, so repainting an unchanged preview doesn't ask again.
  askForDetails(*item);
  p = {item, item->upgradePreview(level), item->upgrade};
  return p.shown;
}

void paintWorkshop(mGraphics& g) {
  paintPanelCells(g);
  paintMoney(g);
}

void paintArrow(mGraphics& g) {
  SmallImage::drawSmallImage(g, SmallImage::arrow, betweenPair(), getPopupY() + mainTop + cellSize / 2, 0,
                             mGraphics::CENTER);
}

void paintPlus(mGraphics& g) {
  mFont::style4->drawString(g, "+", betweenPair(), getPopupY() + mainTop + cellSize / 2 - 6, mFont::CENTER);
}

void paintLevel(mGraphics& g, int level, bool isSecond) {
  // The labels stand outside the pair and are aligned towards it, so a longer number such as (+16)
  // grows away from the cells.
  const int x = getPopupX() + pairLeft + (isSecond ? 2 * cellSize + pairGap + 6 : -5);
  mFont::style11->drawString(g, text("(+", level, ")"), x, getPopupY() + mainTop + cellSize / 2 - 5,
                             isSecond ? mFont::LEFT : mFont::RIGHT);
}

void paintResult(mGraphics& g, int x, int y) {
  const auto effect = getItemEffect();
  if (!effect) return;
  const int frame = getItemEffectFrame(), count = int(effect->frames.size());
  // Also skips effects without frames; the code below then ends them.
  if (frame < count) {
    const auto& part = effect->frames[std::size_t(frame)];
    SmallImage::drawSmallImage(g, part.iconId, getPopupX() + x + cellSize / 2 + part.dx,
                               getPopupY() + y + cellSize / 2 + part.dy, 0, mGraphics::CENTER);
  }
  // Moves on only at even ticks and at the first paint of a tick, so a frame lasts two ticks
  // however often the screen is painted.
  if (GameCanvas::gameTick % 2 != 0 || !ClientRender::FirstPaintOfTick) return;
  setItemEffectFrame(frame + 1);
  // With 5 frames, painting frame 4 stores 5 and ends the effect.
  if (frame + 1 >= count) setItemEffect(nullptr);
}

// In a popup lower than 170 the notes overlap the grid's lower edge by 3 pixels, which gains 7
// pixels for text.
int notesTop(const ServicePanel::Block& grid) {
  return getPopupY() + grid.y + grid.rows * cellSize + (getPopupHeight() < 170 ? -3 : noteGap);
}

void Notes::write(const Ref<mFont>& font, const std::string& line) {
  // paintLines() returns the y for the next text, so the order of the calls is the order on the
  // screen.
  y_ = paintLines(g_, *font, line, getPopupX() + gridLeft + 2, y_, noteWidth);
}
void Notes::writeHint(const std::string& line) { write(mFont::style10, line); }
void Notes::writeFact(const std::string& line) { write(mFont::style11, line); }
// canPay only chooses the font; the caller has to compare the price with the money.
void Notes::writePrice(const std::string& pattern, std::int64_t amount, bool canPay) {
  write(canPay ? mFont::style11 : mFont::style13, mResources::format(pattern, KavroUtil::groupDigits(amount)));
}
void Notes::writeChance(std::int64_t percent) { writeFact(text(mResources::successChance, ": ", percent, "%")); }
}  // namespace GameScr
