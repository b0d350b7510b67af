/*
 * Shows the servers as a grid with pages and reports the index of the chosen one. The owner calls
 * open() once, then update() and paint() while isOpen is true. Both build their Layout from
 * index_, and the page is derived from it too, so turning a page just means moving index_ to
 * another server. The number of servers can change while the list is open, for example after a
 * reload, so update() checks index_ against it first.
 */
#include "login/ServerList.h"

#include <algorithm>

#include "base/environment.h"
#include "login/GameMidlet.h"
#include "login/servers.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"

namespace {
constexpr int gap = 6;

struct Box {
  int x = 0, y = 0, w = 0, h = 0;
  bool isHit() const { return GameCanvas::isPointerHoldIn(x, y, w, h); }
};

void fill(mGraphics& g, const Box& b, int rgb) {
  g.setColor(rgb);
  g.fillRect(b.x, b.y, b.w, b.h);
  Paint::paintFrameBorderOnly(b.x, b.y, b.w, b.h, g);
}

void paintCell(mGraphics& g, const Box& b, const std::string& caption, bool isChosen) {
  fill(g, b, isChosen ? Paint::chosenServerColor : Paint::serverColor);
  auto& font = *mFont::style7;
  const auto lines = font.splitToArray(caption, b.w - 8);
  // Centres the block of wrapped lines vertically in the cell.
  int y = b.y + (b.h - lines.size() * font.getHeight()) / 2;
  for (auto& line : lines) {
    font.drawString(g, line, b.x + b.w / 2, y, mFont::CENTER);
    y += font.getHeight();
  }
}

// In C++ the remainder of a negative number isn't positive, hence the second step: -1 of 10 gives
// -1, then 9. It also handles steps larger than the list; count must not be 0.
int wrapped(int index, int count) { return (index % count + count) % count; }
}  // namespace

struct ServerList::Layout {
  explicit Layout(int index) : count(servers::count()) {
    const int screenW = GameCanvas::width, screenH = GameCanvas::height;
    panel.w = std::min(520, screenW - 12);
    panel.h = std::min(300, screenH - 48);
    panel.x = (screenW - panel.w) / 2;
    panel.y = (screenH - panel.h) / 2 - 8;
    constexpr int side = 90;
    grid = {panel.x + side + 16, panel.y + 34, panel.w - side - 28, panel.h - 46};
    constexpr int cellH = 54;
    // On a screen of 1024 x 600 the grid is 402 x 254. That gives (402 - 12) / 110 = 3 columns,
    // with cells (402 - 24) / 3 = 126 wide.
    columns = (grid.w - 2 * gap) / 110;
    cell = {0, 0, (grid.w - gap * (columns + 1)) / columns, cellH};
    // The lowest 30 pixels are kept free for the page buttons. In the same example (254 - 30) / 60
    // gives 3 rows, so a page has 9 servers.
    const int rows = (grid.h - 30) / (cellH + gap);
    pageSize = rows * columns;
    // The integer division rounds down to the start of a page: with 9 on a page, index 13 gives 9.
    pageStart = index / pageSize * pageSize;
    reload = {panel.x + 8, grid.y + grid.h - 34, side - 4, 28};
    group = {panel.x + 8, grid.y + gap, side - 4, 28};
    back = {grid.x + gap, grid.y + grid.h - 22, 24, 18};
    forward = {grid.x + grid.w - 30, back.y, 24, 18};
    const int buttonY = screenH - mScreen::commandBarHeight - 4, w = mScreen::commandWidth;
    select = {(screenW - w) / 2, buttonY, w, mScreen::commandBarHeight};
    close = {screenW - w - 4, buttonY, w, mScreen::commandBarHeight};
  }

  int pageEnd() const { return std::min(pageStart + pageSize, count); }
  bool hasPages() const { return pageSize < count; }
  Box cellOf(int index) const {
    // Counts from the start of the page. Index 13 on the page from 9 is k = 4, which with 3
    // columns is column 1, row 1.
    const int k = index - pageStart;
    return {grid.x + k % columns * (cell.w + gap) + gap, grid.y + k / columns * (cell.h + gap) + gap, cell.w, cell.h};
  }

  int count, columns = 1, pageSize = 1, pageStart = 0;
  Box panel, grid, cell, reload, group, back, forward, select, close;
};

void ServerList::open(int selected) {
  const int count = servers::count();
  if (count == 0) return logError("Khong co danh sach server!");
  // An index outside the list falls back to the first server.
  index_ = selected >= 0 && selected < count ? selected : 0;
  isOpen = true;
}

int ServerList::choose(int index) {
  isOpen = false;
  return index;
}

int ServerList::update() {
  const int count = servers::count();
  // Sets isOpen from the count alone, so call update() only while the list is open; otherwise it
  // would open it.
  isOpen = count > 0;
  if (!isOpen) return -1;
  index_ = std::min(index_, count - 1);
  // Built before the keys move index_, so a click is tested against the page that index_ was on
  // before.
  const Layout l(index_);
  int chosen = updateKeys(l);
  if (chosen < 0 && GameCanvas::isPointerJustRelease() && GameCanvas::isPointerClick()) {
    chosen = click(l);
    GameCanvas::clearPointer();
  }
  GameCanvas::clearKeyPressed();
  return chosen;
}

int ServerList::updateKeys(const Layout& l) {
  if (keys::takeLeft()) index_ = wrapped(index_ - 1, l.count);
  if (keys::takeRight()) index_ = wrapped(index_ + 1, l.count);
  // Moves by one row and wraps over the whole list, not the page. With 10 servers and 3 columns,
  // up from 1 gives -2, which becomes 8.
  if (keys::takeUp()) index_ = wrapped(index_ - l.columns, l.count);
  if (keys::takeDown()) index_ = wrapped(index_ + l.columns, l.count);
  if (keys::takeFire()) return choose(index_);
  // Closes without a choice, so the caller gets -1 and keeps its server.
  if (GameCanvas::pressedKeys()[Key::RIGHT_SOFT]) isOpen = false;
  return -1;
}

int ServerList::click(const Layout& l) {
  if (l.hasPages() && (l.back.isHit() || l.forward.isHit())) {
    // Goes from the first page back to the last one: with 20 servers and 9 on a page, 19 / 9 * 9 =
    // 18. Forward from the last page returns to 0.
    if (l.back.isHit()) index_ = l.pageStart > 0 ? l.pageStart - l.pageSize : (l.count - 1) / l.pageSize * l.pageSize;
    else index_ = l.pageStart + l.pageSize < l.count ? l.pageStart + l.pageSize : 0;
    return -1;
  }
  // A click on a cell chooses that server at once; the select button takes the highlighted one.
  for (int i = l.pageStart; i < l.pageEnd(); i++)
    if (l.cellOf(i).isHit()) return choose(i);
  if (l.select.isHit()) return choose(index_);
  if (l.close.isHit()) isOpen = false;
  // The list stays open, and the next update() fits index_ to the new count.
  if (l.reload.isHit()) GameMidlet::loadDefaultServerList();
  return -1;
}

void ServerList::paint(mGraphics& g) {
  const Layout l(index_);
  fill(g, l.panel, Paint::frameColor);
  mFont::style4->drawString(g, mResources::chooseServer, l.panel.x + l.panel.w / 2, l.panel.y + 12, mFont::CENTER);
  fill(g, l.grid, Paint::darkColor);
  // On a low panel the group label would reach the reload button, so it is left out.
  if (l.group.y + l.group.h < l.reload.y) paintCell(g, l.group, mResources::serverGroup, true);
  paintCell(g, l.reload, mResources::reload, false);
  for (int i = l.pageStart; i < l.pageEnd(); i++) paintCell(g, l.cellOf(i), GameMidlet::serverNames[i], i == index_);
  if (l.hasPages()) {
    paintCell(g, l.back, "<", false);
    paintCell(g, l.forward, ">", false);
  }
  Paint::paintButton(g, mResources::select, l.select.x, l.select.y, false);
  Paint::paintButton(g, mResources::close, l.close.x, l.close.y, false);
}
