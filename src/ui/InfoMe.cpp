/*
 * Keeps a list of toast rows for each tab and animates them. addRow() puts a new row at index 0,
 * and the place of a row follows from its index, so code that changes the list also shifts offsetY
 * to keep the other rows from jumping. update() counts the timers down and takes a row through
 * SlideIn, Main and SlideOut; paint() only reads the result.
 */
#include "ui/InfoMe.h"

#include <algorithm>
#include <cmath>

#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/InfoItem.h"

namespace {
using InfoMe::ActiveRow;
using RowState = ActiveRow::State;

struct State {
  MyVector<ActiveRow> rows;
};
constexpr int pitch = InfoMe::rowHeight + InfoMe::rowGap;
constexpr int padding = 2;
constexpr int waitBeforeScroll = 12;
constexpr float minAlpha = 0.4f;  // fainter rows aren't painted, because their text can't fade

int excessWidth(const ActiveRow& row, const Area& room) { return row.textWidth + 2 * padding - room.w; }

void setState(ActiveRow& row, RowState state, int ticks) {
  row.state = state;
  row.timer = row.timerTotal = ticks;
}

void slideIn(ActiveRow& row, float t, int tooWide) {
  const float gone = (1 - t) * (1 - t);
  row.alpha = 1 - gone;
  row.offsetY = gone * pitch;
  if (row.timer > 0) return;
  row.alpha = 1;
  row.offsetY = 0;
  // A text 30 too wide stays 50 + 30 + 24 = 104 ticks: 12 of waiting, 30 of scrolling, and 62 with
  // its end in view.
  setState(row, RowState::Main, InfoMe::showTicks + (tooWide > 0 ? tooWide + 24 : 0));
}

void updateShown(ActiveRow& row, bool isCrowded) {
  // Closes about a third of the distance per tick: 16, 10.4, 6.8 and so on; below 0.1 it snaps to
  // 0.
  row.offsetY *= 0.65f;
  if (std::abs(row.offsetY) < 0.1f) row.offsetY = 0;
  row.alpha = 1;
  if (isCrowded) row.timer = std::min(row.timer, InfoMe::slideOutTicks);
  if (row.timer <= 0) setState(row, RowState::SlideOut, InfoMe::slideOutTicks);
}

void slideOut(ActiveRow& row, float t) {
  // Eases in and out. Both halves give 0.5 at t = 0.5, and the second reaches 1 at t = 1, where
  // the row is 24 above its place.
  const float e = t < 0.5f ? 2 * t * t : t * (4 - 2 * t) - 1;
  row.alpha = 1 - e;
  row.offsetY = -1.5f * pitch * e;
}

// The rows above the removed one stay where they are at first, and then move down smoothly.
void remove(MyVector<ActiveRow>& rows, int index) {
  rows.removeElementAt(index);
  for (int i = index; i < rows.size(); i++) rows.elementAt(i)->offsetY -= pitch;
}

int scrolled(const ActiveRow& row, int tooWide) {
  if (row.state == RowState::SlideIn) return 0;
  if (row.state == RowState::SlideOut) return tooWide;  // keeps the end of the text in view
  return std::min(tooWide, std::max(0, row.timerTotal - row.timer - waitBeforeScroll));
}

void paintRow(mGraphics& g, const ActiveRow& row, const Area& slot) {
  const int x = slot.x, y = slot.y + int(row.offsetY), boxWidth = slot.w;
  if (row.alpha < minAlpha || y + InfoMe::rowHeight < 0 || y > GameCanvas::height) return;
  g.setColorAlpha(0, 0.7f * row.alpha);  // dark enough to read red text
  g.fillRect(x, y, boxWidth, InfoMe::rowHeight);
  ClipScope inside(g, x, y - 1, boxWidth, pitch);
  const int tooWide = excessWidth(row, slot);
  const int textX = tooWide > 0 ? x + padding - scrolled(row, tooWide) : x + (boxWidth - row.textWidth) / 2;
  row.font->drawString(g, row.text, textX, y + (InfoMe::rowHeight - row.font->getHeight()) / 2, mFont::LEFT);
}
}  // namespace

namespace InfoMe {
// Copies the text and font but not holdTicks, so a toast has its own timing. The font must not be
// null, as it measures the text.
ActiveRow::ActiveRow(const InfoItem& item)
    : text(item.text), font(item.font), textWidth(item.font->getWidth(item.text)) {}

MyVector<ActiveRow>& getRows() { return tab<State>().rows; }
bool isEmpty() { return getRows().isEmpty(); }
bool covers(const Area& place, const Area& room) {
  const int top = room.y - (std::min(maxVisible, getRows().size()) - 1) * pitch;
  const bool isBeside = room.x >= place.x + place.w || place.x >= room.x + room.w;
  return !isEmpty() && !isBeside && top < place.y + place.h;
}

void showSystemMessage(const std::string& text) { addRow(make<InfoItem>(text)); }
void showSystemMessageStyled(const std::string& text, Ref<mFont> font) {
  addRow(make<InfoItem>(text, std::move(font), 0));
}

void showGain(const std::string& text, Ref<mFont> font) {
  addRow(font ? make<InfoItem>(text, std::move(font), 0) : make<InfoItem>(text), true);
}

void addRow(const Ref<InfoItem>& item, bool isGain) {
  for (auto listener : listeners) listener(item->text, isGain);
  auto& rows = getRows();
  // Rows from index 3 on are about to become the fifth and later, so they begin to leave now.
  for (int i = maxVisible - 1; i < rows.size(); i++)
    if (auto row = rows.elementAt(i); row->state != RowState::SlideOut)
      setState(*row, RowState::SlideOut, slideOutTicks);
  while (rows.size() > maxVisible + 2) rows.removeElementAt(rows.size() - 1);
  // Each older row is about to move one slot up; the offset keeps it at its old place for the
  // moment.
  for (auto& row : rows) row->offsetY += pitch;
  rows.insertElementAt(make<ActiveRow>(*item), 0);
}

void update(const Area& room) {
  auto& rows = getRows();
  // Runs backwards, because remove() shifts only rows that have had their turn.
  for (int i = rows.size() - 1; i >= 0; i--) {
    auto& row = *rows.elementAt(i);
    const bool isCrowded = rows.size() > maxVisible;
    row.timer -= isCrowded ? 2 : 1;
    // A crowded list counts by 2, so the timer may pass 0, for example from 1 to -1; the clamp
    // keeps t at 1 then.
    const float t = std::clamp(1 - float(row.timer) / float(row.timerTotal), 0.f, 1.f);
    switch (row.state) {
      case RowState::SlideIn: slideIn(row, t, excessWidth(row, room)); break;
      case RowState::Main: updateShown(row, isCrowded); break;
      case RowState::SlideOut:
        slideOut(row, t);
        if (row.timer <= 0) remove(rows, i);
        break;
    }
  }
}

void paint(mGraphics& g, const Area& room) {
  if (isEmpty()) return;
  GameCanvas::resetTranslateClip(g);
  const auto& rows = getRows();
  auto slot = room;
  for (int i = 0; i < std::min(maxVisible, rows.size()); i++, slot.y -= pitch) paintRow(g, *rows.elementAt(i), slot);
}
}  // namespace InfoMe
