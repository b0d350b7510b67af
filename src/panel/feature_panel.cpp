/*
 * Supplies the shared parts of feature panels: frames, buttons, hints, the details of an item, a
 * column of tabs and the wait for a reply. The column computes its buttons anew in forEachButton()
 * for measuring, painting, scrolling and taps, so these agree on every position. Its tab and
 * sub-tab must fit the given tabs; keepWithin() sees to that after the tabs have changed. Details
 * and the wait for rows are kept per running tab.
 */
#include "panel/feature_panel.h"

#include <algorithm>
#include <utility>

#include "base/text.h"
#include "panel/GameScr.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/MsgDlg.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/hud_images.h"
#include "ui/mScreen.h"
#include "ui/pieces.h"
#include "world/SmallImage.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
constexpr int subTabIndent = 8;
constexpr int arrowSide = 8;

HudImage foldIn{"/up-arrow-f"}, foldOut{"/down-arrow"};

int tabWidth() { return Paint::buttonImage ? Paint::buttonImage->getWidth() : 70; }
int tabHeight() { return Paint::buttonImage ? Paint::buttonImage->getHeight() : 26; }
// Sub-tabs are a little smaller than tabs, in proportion to the button image: a width of 70 gives
// 63, and a height of 26 gives 24.
int subTabWidth() { return std::max(1, tabWidth() * 126 / 138); }
int subTabHeight() { return std::max(1, tabHeight() * 39 / 42); }

void paintDivider(mGraphics& g, int x, int y, int h) {
  int column = 0;
  for (int rgb : {0x444A4F, 0x939596, 0xAEAFB1, 0x4B6172}) {
    g.setColor(rgb);
    g.fillRectRawWidth(x, y, 1, h, column++);
  }
}

// What showDetails() opened last: the cell tells where the box goes, and the item tells whether
// the details on screen came from here.
struct Details {
  Area cell;
  Ref<Item> item;
};
}  // namespace

namespace panel {
Area popupArea() {
  return {GameScr::getPopupX(), GameScr::getPopupY(), GameScr::getPopupWidth(), GameScr::getPopupHeight()};
}

void paintFrame(mGraphics& g, const std::string& title) {
  const auto place = popupArea();
  Paint::paintFrame(place.x, place.y, place.w, place.h, g);
  GameScr::paintTextTag(g, title, place.x + place.w / 2, place.y);
}

Area overlayArea(int width, int height) {
  const int room = GameCanvas::height - GameScr::softKeysHeight;
  const int w = std::clamp(width, 1, std::max(1, GameCanvas::width - 16)),
            h = std::clamp(height, 1, std::max(1, room - 24));
  // Centred, unless that would bring the box closer than 4 pixels to the soft keys. With a screen
  // height of 240 and 24 for the keys, room is 216: a wanted height of 200 shrinks to 192, and the
  // top is the smaller of 24 and 20.
  return {(GameCanvas::width - w) / 2, std::min((GameCanvas::height - h) / 2, room - h - 4), w, h};
}

void paintOverlay(mGraphics& g, const Area& place, const std::string& title) {
  Paint::paintFrame(place.x, place.y, place.w, place.h, g);
  GameScr::paintTextTag(g, title, place.x + place.w / 2, place.y);
}

bool takeCloseKey() {
  const bool isKey = keys::take(Key::RIGHT_SOFT);
  if (!isKey && !mScreen::isCommandTapped(GameScr::instance()->right)) return false;
  // Drops the rest of the input too, so that the same press doesn't also work on what appears once
  // the panel is closed.
  GameCanvas::clearInput();
  return true;
}

void paintLoading(mGraphics& g, const Area& place) {
  GameCanvas::paintLoadingIcon(place.x + place.w / 2, place.y + std::min(40, place.h / 2), g, false);
}

void paintHint(mGraphics& g, const Area& place, const std::string& text) {
  // The text begins 24 pixels down, or a third of the way in a low area: at 20 for a height of 60.
  int y = place.y + std::min(24, place.h / 3);
  for (auto& line : mFont::style10->splitToArray(text, place.w - 12)) {
    mFont::style10->drawString(g, line, place.x + place.w / 2, y, mFont::CENTER);
    y += 12;
  }
}

void beginLoadingRows() { tab<AwaitedReply>().await(); }
void endLoadingRows() { tab<AwaitedReply>().arrived(); }
// Ends an overdue wait before asking, so the loading icon gives way to the hint even if no reply
// comes. Painting alone is enough for this, as paintNoRows() asks here.
bool areRowsLoading() { return !tab<AwaitedReply>().endIfOverdue() && tab<AwaitedReply>().isAwaited(); }
void paintNoRows(mGraphics& g, const Area& place, const std::string& why) {
  areRowsLoading() ? paintLoading(g, place) : paintHint(g, place, why);
}

void paintButton(mGraphics& g, const Area& place, const std::string& caption, Look look) {
  // Only a Normal button lights up under the pointer; a Faint one shows no reaction.
  const bool isHeld = look == Look::Normal && GameCanvas::isPointerDown() && place.isHeld();
  const bool isLit = isHeld || look == Look::Lit;
  // Without the image, a plain rectangle takes its place, so the button can be used in any case.
  if (const auto& image = isLit ? Paint::buttonFocusImage : Paint::buttonImage) {
    g.drawImageStretched(image, place.x, place.y, place.w, place.h);
  } else {
    g.setColor(isLit ? Paint::litGrayButtonColor : Paint::grayButtonColor);
    g.fillRect(place.x, place.y, place.w, place.h);
  }
  const auto& font = look == Look::Faint ? Paint::faintFont() : mFont::style10;
  Paint::paintShrunkToFit(g, font, caption, place.x + place.w / 2, place.y + (place.h - font->getHeight()) / 2,
                          place.w - 8);
}

void paintRowBox(mGraphics& g, const Area& box, bool isSelected) {
  g.setColor(isSelected ? Paint::panelColor : Paint::frameColor);
  g.fillRect(box.x, box.y, box.w, box.h);
  g.setColor(isSelected ? Paint::lightColor : Paint::rowBorder);
  g.drawRect(box.x, box.y, box.w, box.h);
}

Area rowButtonArea(const Area& row) {
  return {row.x + row.w - subTabWidth() - 6, row.y + (row.h - subTabHeight()) / 2, subTabWidth(), subTabHeight()};
}

void paintReward(mGraphics& g, const Area& cell, int icon, const std::string& caption) {
  g.setColor(Paint::listBackColor);
  g.fillRect(cell.x, cell.y, cell.w, cell.h);
  {
    // The clip keeps a large icon inside the cell. It ends before the border and the caption are
    // drawn, because the caption reaches 2 pixels beyond the right edge.
    ClipScope inside(g, cell.x, cell.y, cell.w, cell.h);
    if (icon > 0) SmallImage::drawSmallImage(g, icon, cell.x + cell.w / 2, cell.y + cell.h / 2, 0, mGraphics::CENTER);
  }
  g.setColor(Paint::cellBorder);
  g.drawRect(cell.x, cell.y, cell.w, cell.h);
  const auto& font = mFont::style17;
  font->drawString(g, caption, cell.x + cell.w + 2, cell.y + cell.h - font->getHeight() + 2, mFont::RIGHT);
}

// ---- Details
void showDetails(const Ref<Item>& item, const Area& cell) {
  // Without an item or its template nothing changes, and details that are already shown stay.
  if (!item || !item->template_) return;
  tab<Details>() = {cell, item};
  GameScr::showItemInfo(item);
}

void paintDetails(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  if (GameScr::getShownItem()) GameScr::paintItemInfo(g, GameScr::infoBoxBeside(tab<Details>().cell));
}

bool closeDetailsOnEscape() {
  const auto shown = GameScr::getShownItem();
  // Details that were opened in another way are left alone. This is checked before the key is
  // taken, so the key remains for whoever handles them.
  if (!shown || shown != tab<Details>().item) return false;
  if (!keys::take(Key::RIGHT_SOFT)) return false;
  GameScr::setIsItemInfoOpen(false);
  return true;
}

// Returns true in the tick that closes the details as well, so the caller can tell that this
// tick's input belonged to them.
bool updateDetails() {
  if (!GameScr::getIsItemInfoOpen()) return false;
  auto& scroll = GameScr::getDetailScroll();
  const Area box{scroll.viewX, scroll.viewY, scroll.viewW, scroll.viewH};
  const bool isTap = GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease();
  if (isTap && !box.isHeld()) {
    GameScr::setIsItemInfoOpen(false);
    scroll.clear();
    // Otherwise the tap that closes the box could also press what lies under it.
    GameCanvas::clearPointer();
  }
  scroll.updateKey();
  return true;
}

// ---- Tabs
void TabColumn::keepWithin(const Tabs& tabs) {
  // If the list shrinks from 5 tabs to 3, tab 4 becomes 2. Without tabs both numbers become 0, and
  // tabs[tab] isn't read.
  tab = std::clamp(tab, 0, std::max(0, tabs.size() - 1));
  subTab = tabs.empty() ? 0 : std::clamp(subTab, 0, std::max(0, tabs[tab].subTabs.size() - 1));
}

Area TabColumn::page() {
  const auto all = popupArea();
  const int column = tabWidth() + 15;
  // The page takes what the column leaves free; in a very small popup its size is 0, not negative.
  return {all.x + column, all.y + 13, std::max(0, all.w - column - 4), std::max(0, all.h - 18)};
}

// Calls f(place, name, tab, sub-tab or -1) for each button, from the top.
template <class F>
void TabColumn::forEachButton(const Tabs& tabs, F f) const {
  const int x = popupArea().x + 6;
  int y = popupArea().y + 12 - scroll_.offsetY;
  for (int i = 0; i < tabs.size(); i++) {
    f(Area{x, y, tabWidth(), tabHeight()}, tabs[i].name, i, -1);
    y += tabHeight() + 2;
    const auto& subTabs = tabs[i].subTabs;
    // Only the chosen tab can show its sub-tabs, so at most one group is unfolded at a time.
    if (i != tab || !isExpanded || subTabs.empty()) continue;
    for (int s = 0; s < subTabs.size(); s++) {
      f(Area{x + subTabIndent, y, subTabWidth(), subTabHeight()}, subTabs[s], i, s);
      y += subTabHeight() + 1;
    }
  }
}

void TabColumn::place(const Tabs& tabs) {
  int end = 0;
  const int top = popupArea().y + 12;
  // The places already contain the scroll offset. Adding it again gives the height of the content
  // wherever the column stands: two folded tabs 26 high give 26 + 2 + 26 = 54. The last button
  // called sets the result.
  forEachButton(tabs, [&](const Area& place, auto&, int, int) { end = place.y + place.h + scroll_.offsetY - top; });
  scroll_.setStyle(end, 1, popupArea().x + 6, top, tabWidth() + 4, std::max(0, popupArea().h - 18));
}

void TabColumn::paint(mGraphics& g, const Tabs& tabs) {
  const auto all = popupArea();
  paintDivider(g, all.x + tabWidth() + 12, all.y, all.h - 1);
  place(tabs);
  ClipScope inside(g, scroll_.viewX, scroll_.viewY, scroll_.viewW + 1, scroll_.viewH);
  forEachButton(tabs, [&](const Area& place, const std::string& name, int i, int s) {
    // One button is lit: the chosen sub-tab while the group is unfolded, otherwise the tab itself.
    // Comparing s alone is enough, since no other tab shows sub-tabs.
    const bool isSelected = s < 0 ? i == tab && (!isExpanded || tabs[i].subTabs.empty()) : s == subTab;
    const auto look = isSelected ? Look::Lit : Look::Normal;
    if (s >= 0 || tabs[i].subTabs.empty()) return paintButton(g, place, name, look);
    // The button is painted without its caption, which then goes further left to make room for the
    // arrow.
    paintButton(g, place, "", look);
    Paint::paintShrunkToFit(g, mFont::style10, name, place.x + (place.w - arrowSide) / 2,
                            place.y + (place.h - mFont::style10->getHeight()) / 2, place.w - arrowSide - 8);
    auto& arrow = i == tab && isExpanded ? foldIn : foldOut;
    g.drawImageStretched(arrow, place.x + place.w - arrowSide - 4, place.y + (place.h - arrowSide) / 2, arrowSide,
                         arrowSide);
  });
}

// A negative newSubTab means a tap on a tab that has sub-tabs. On the chosen tab this only folds
// or unfolds the group and returns false, as the page stays the same. Another tab opens unfolded
// at its first sub-tab.
bool TabColumn::choose(int newTab, int newSubTab) {
  Sound::click();
  const bool isFolding = newTab == tab && newSubTab < 0;
  if (newSubTab < 0) isExpanded = newTab != tab || !isExpanded;
  if (isFolding) return false;
  tab = newTab;
  subTab = std::max(0, newSubTab);
  return true;
}

// The keys left and right lead to the page before or after the shown one, through all tabs and their sub-tabs.
bool TabColumn::turn(const Tabs& tabs) {
  const int step = int(keys::takeRight()) - int(keys::takeLeft()), count = tabs.size();
  if (step == 0 || count == 0) return false;
  // A tab without sub-tabs counts as one page with the number 0, so any step leaves it.
  const auto lastOf = [&](int i) { return std::max(0, tabs[i].subTabs.size() - 1); };
  subTab += step;
  if (subTab < 0 || subTab > lastOf(tab)) {
    // Adding count keeps the remainder from being negative: with 3 tabs, left from the first page
    // gives (0 - 1 + 3) % 3 = 2, and there the last sub-tab is chosen.
    tab = (tab + step + count) % count;
    subTab = step > 0 ? 0 : lastOf(tab);
  }
  isExpanded = true;
  // Unfolding may have made the column longer, so it is measured again before it scrolls.
  place(tabs);
  // Subtracting this turns a place on the screen into one in the content, which is what moveTo()
  // gets.
  const int top = scroll_.viewY - scroll_.offsetY;
  forEachButton(tabs, [&](const Area& button, auto&, int i, int s) {
    // This also matches the tab and the sub-tabs before the chosen one. Buttons come from the top,
    // so the last call is for the chosen one, or for the tab if it has no sub-tabs.
    if (i == tab && s <= subTab) scroll_.moveTo(button.y + button.h / 2 - top);
  });
  Sound::click();
  return true;
}

bool TabColumn::update(const Tabs& tabs) {
  if (turn(tabs)) return true;
  // The scroll area must fit the current tabs before it looks at the touch.
  place(tabs);
  const bool isTap = scroll_.updateKey().isFinish;
  scroll_.updatePos();
  if (!isTap) return false;
  int tappedTab = -1, tappedSubTab = -1;
  forEachButton(tabs, [&](const Area& place, auto&, int i, int s) {
    if (place.holds(GameCanvas::px(), GameCanvas::py())) tappedTab = i, tappedSubTab = s;
  });
  // The tap fell into a gap between buttons or below the last one.
  if (tappedTab < 0) return false;
  // A tab without sub-tabs passes 0 instead of -1, so choose() opens its page and doesn't take the
  // tap for folding.
  return choose(tappedTab, tabs[tappedTab].subTabs.empty() ? 0 : tappedSubTab);
}

// ---- Replies
void AwaitedReply::await(int ms) { until_ = mSystem::currentTimeMillis() + ms; }

void AwaitedReply::awaitInDialog(int ms) {
  await(ms);
  box_ = GameCanvas::startWaitDlgNoCancel();
}

void AwaitedReply::arrived() {
  until_ = 0;
  // box_ is emptied before the dialog closes, so a later call doesn't hand over the same box
  // again.
  GameCanvas::closeDialog(std::exchange(box_, nullptr));
}

// Returns true only in the call that ends the wait, so a caller can react to the missing reply
// once. It has to be asked regularly, because nothing here ends the wait by itself.
bool AwaitedReply::endIfOverdue() {
  if (!isAwaited() || mSystem::currentTimeMillis() < until_) return false;
  arrived();
  return true;
}
}  // namespace panel
