/*
 * Computes where a popup and its parts lie and paints the parts that panels share. The popup's
 * area is kept in the panel state: setPopupSize() writes it, and the painting functions read it
 * again on each call, so it has to be set before they run. A whole frame is painted from back to
 * front: border, money, title or tabs, then the grid's background, which also stores where the
 * content begins. Details that differ between service panels come from the kind of the open one.
 */
#include "panel/panel_frame.h"

#include <algorithm>

#include "base/text.h"
#include "panel/GameScr.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "world/SmallImage.h"
#include "world/camera.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;
constexpr int titleHeight = 24, titleTop = 5, titleMargin = 44, contentTop = 32;
constexpr int margin = 2;  // least distance of a popup from the edges of the screen
constexpr int arrowIcon = 989;

int popupRight() { return getPopupX() + getPopupWidth(); }
int popupBottom() { return getPopupY() + getPopupHeight(); }
int popupMiddle() { return getPopupX() + getPopupWidth() / 2; }

std::string amountText(const std::string& name, std::int64_t value) {
  return text(name, ": ", KavroUtil::groupDigits(value));
}

// The row of the open ServicePanel. If none is open, a row with the default values.
ServicePanel::Kind openKind() {
  const auto service = Panel::opened<ServicePanel>();
  return service ? service->kind : ServicePanel::Kind{};
}

void paintTab(mGraphics& g, const Area& tab, std::string_view name, bool isSelected) {
  g.setColor(isSelected ? Paint::darkColor : Paint::frameColor);
  g.fillRect(tab.x, tab.y, tab.w, tab.h);
  g.setColor(isSelected ? Paint::lightColor : Paint::accentColor);
  g.drawRect(tab.x, tab.y, tab.w, tab.h);
  Paint::paintShrunkToFit(g, mFont::style10, std::string(name), tab.x + tab.w / 2, tab.y + 5, tab.w - 4);
}

void paintTabs(mGraphics& g, const auto& names, int count, int selected) {
  // The area comes from panelTabArea(), which tappedPanelTab() also uses, so what is painted and
  // what can be tapped stay the same.
  for (int i = 0; i < count; i++) paintTab(g, panelTabArea(i, count), names[std::size_t(i)], i == selected);
}

// Paints the title of the shown side, or tabs for all of them.
void paintTitles(mGraphics& g, const Array<std::string>& titles) {
  const auto kind = openKind();
  // A panel can paint its own tabs; if its function returns false, the usual title or tabs are
  // painted after all.
  if (kind.paintTabs && kind.paintTabs(g)) return;
  // Up to two sides share one title with arrows, unless the panel asks for tabs. With three or
  // more, arrows would no longer show which sides there are.
  if (kind.hasTabs || titles.size() > 2) return paintPanelTabs(g, titles, getPanelTab());
  paintPanelTitle(g, titles[getPanelTab()], titles.size() > 1);
}

void paintFrame(mGraphics& g, bool withMoney) {
  // Popup coordinates count from the corner of the screen, so a translation or clip left over from
  // earlier painting has to go first.
  GameCanvas::resetTranslateClip(g);
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  if (withMoney && !openKind().isTall) paintMoneyFooter(g);
}
}  // namespace

namespace GameScr {
void setPopupSize(int width, int height) {
  const int bottom = GameCanvas::height - softKeysHeight;
  width = std::min(width, GameCanvas::width - 4);
  // This limit also keeps the clamp below valid: with height <= bottom - margin, its upper bound
  // bottom - height can't fall below margin.
  height = std::min(height, bottom - margin);
  setPopupWidth(width);
  setPopupHeight(height);
  // Uses the reduced width. The asked one would move the popup off centre on a narrow screen.
  setPopupX(viewHalfWidth - width / 2);
  setPopupY(std::clamp(viewHalfHeight - height / 2, margin, bottom - height));
}

int visibleGridRows() {
  const bool isTall = openKind().isTall;
  // Rounds down to whole rows: a popup 160 high has (160 - 48) / 28 = 4. A very low popup still
  // gets one row.
  const int rows = (getPopupHeight() - (isTall ? 60 : contentTop + 16)) / cellSize;
  return isTall ? std::max(1, rows) : std::clamp(rows, 1, 5);
}

void paintTabbedPanelFrame(mGraphics& g, const Array<std::string>& tabNames, bool withMoney) {
  paintFrame(g, withMoney);
  paintTitles(g, tabNames);
  paintGridBack(g);
}

void paintTitledPanelFrame(mGraphics& g, const std::string& title, bool withMoney) {
  paintFrame(g, withMoney);
  paintPanelTitle(g, title, false);
  paintGridBack(g);
}

void paintPanelTitle(mGraphics& g, const std::string& title, bool hasArrows) {
  const auto custom = getCustomPanelTitle();
  const auto& caption = custom.empty() ? title : custom;
  // The caption may take the popup's width less 44, so 96 in a popup 140 wide. A longer one is
  // shrunk to that width below, which leaves room for the box and the arrows at its sides.
  const int width = std::min(mFont::style7->getWidth(caption), getPopupWidth() - titleMargin);
  const int left = popupMiddle() - width / 2, top = getPopupY() + titleTop;
  g.setColor(Paint::darkColor);
  g.fillRect(left - 12, top, width + 22, titleHeight);
  if (hasArrows) {
    // Moves both arrows outwards by 2 px for four ticks of every eight.
    const int apart = GameCanvas::gameTick % 8 < 4 ? 2 : 0;
    SmallImage::drawSmallImage(g, arrowIcon, left - apart - 22, top + 12, 2, mGraphics::CENTER);
    SmallImage::drawSmallImage(g, arrowIcon, left + width + apart + 20, top + 12, 0, mGraphics::CENTER);
  }
  // The bright border shows that the keys act on the title (focus 0) and not on the content.
  g.setColor(getPanelFocus() == 0 ? Paint::lightColor : Paint::accentColor);
  g.drawRect(left - 12, top, width + 22, titleHeight);
  Paint::paintShrunkToFit(g, mFont::style7, caption, popupMiddle(), top + 5, width);
}

void paintMoneyFooter(mGraphics& g) {
  const auto me = Char::ownChar();
  const int y = popupBottom() - 16;
  mFont::style10->drawString(g, amountText(mResources::xu, me->coins), getPopupX() + 6, y, mFont::LEFT);
  mFont::style10->drawString(g, amountText(mResources::yen, me->yen), popupRight() - 6, y, mFont::RIGHT);
  // A hint takes the place of the gold bars in the middle and blinks, five ticks off and five on.
  // It is tested as a pointer or optional, so no hint means that the amount is shown.
  const auto hint = openKind().hint;
  if (!hint)
    mFont::style11->drawString(g, amountText(mResources::luong, me->goldBars), popupMiddle(), y, mFont::CENTER);
  else if (GameCanvas::gameTick % 10 >= 5) mFont::style11->drawString(g, *hint, popupMiddle(), y + 2, mFont::CENTER);
}

void paintGridBack(mGraphics& g) {
  const int width = getGridColumns() * cellSize;
  const int rows = visibleGridRows();
  // A tall panel has its grid centred; others have it 3 px from the left edge. The content
  // position is stored here, during painting, so code that reads it gets the place from the last
  // paint.
  setPopupContentX(getPopupX() + (openKind().isTall ? (getPopupWidth() - width) / 2 : 3));
  setPopupContentY(getPopupY() + contentTop);
  g.setColor(Paint::listBackColor);
  // Reaches 1 px beyond the cells at the left and top and 2 px at the right and bottom.
  g.fillRect(getPopupContentX() - 1, getPopupContentY() - 1, width + 3, rows * cellSize + 3);
}

void paintPanelWait(mGraphics& g) {
  GameCanvas::paintLoadingIcon(getPopupX() + 90, getPopupY() + 75, g, false);
  mFont::style7->drawString(g, mResources::pleaseWait, getPopupX() + 90, getPopupY() + 90, mFont::CENTER);
}

void paintTextTag(mGraphics& g, const std::string& title, int x, int y) {
  const auto custom = getCustomPanelTitle();
  const auto& caption = custom.empty() ? title : custom;
  // Leaves 11 px on each side of the caption. The tag is centred on x and begins 14 px above y.
  const int width = mFont::style16->getWidth(caption) + 22, top = y - 14;
  g.setColor(Paint::darkColor);
  g.fillRect(x - width / 2, top, width, titleHeight);
  g.setColor(Paint::lightColor);
  g.drawRect(x - width / 2, top, width, titleHeight);
  mFont::style16->drawString(g, caption, x, top + (titleHeight - mFont::style16->getHeight()) / 2, mFont::CENTER);
}

void paintListCounter(mGraphics& g, int selected, int count) {
  // Done even if no counter follows, so a caller gets the translation and clip reset in either
  // case.
  GameCanvas::resetTranslateClip(g);
  if (selected < 0 || count == 0) return;
  // The selection may lie behind the end of the list, for instance after it got shorter: selected
  // 9 of 5 rows shows "5/5".
  mFont::style11->drawStringShadow(g, text(std::min(selected + 1, count), "/", count), popupMiddle(),
                                   popupBottom() - 14, mFont::CENTER, mFont::style12);
}

// Ends 1 px above contentTop, so a tap on the first row of cells doesn't count as a tap on the
// title.
Area titleStrip() { return {getPopupX(), getPopupY(), getPopupWidth(), 31}; }

Area panelTabArea(int index, int count) {
  // Shares out what is left after the gaps of 3 px and the side margins. For two tabs in a popup
  // 140 wide, each is (140 - 6 - 9) / 2 = 62 wide, at x + 6 and x + 71. The count must be at least
  // 1, because it is the divisor.
  const int width = (getPopupWidth() - 3 * count - 9) / count;
  return {getPopupX() + 6 + index * (width + 3), getPopupY() + 6, width, 22};
}

void paintPanelTabs(mGraphics& g, std::span<const std::string_view> names, int selected) {
  paintTabs(g, names, int(names.size()), selected);
}

int tappedPanelTab(int count) {
  // A tap in the gap between two tabs hits neither and gives -1.
  for (int i = 0; i < count; i++)
    if (panelTabArea(i, count).isTapped()) return i;
  return -1;
}

void paintPanelTabs(mGraphics& g, std::span<const std::string> names, int selected) {
  paintTabs(g, names, int(names.size()), selected);
}

int paintLines(mGraphics& g, mFont& font, std::string_view text, int x, int y, int width) {
  for (auto& line : font.splitToArray(text, width)) {
    font.drawString(g, line, x, y, mFont::LEFT);
    y += Paint::lineHeight;
  }
  return y;
}
}  // namespace GameScr
