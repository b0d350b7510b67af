/*
 * Collects the rows that static objects register at the start and looks them up for the messages
 * window. Each Row type has its own table. Views and overlays are sorted after every addition, by
 * view and by layer; kinds stay in the order of registration. Keep no pointer or reference to a
 * row while rows are still being added, because a new row can move the others.
 */
#include "social/messages/views.h"

#include <algorithm>
#include <ranges>

#include "base/guard.h"
#include "base/ref.h"
#include "ui/GameCanvas.h"

// Static objects in other files fill these tables at the start, in no fixed order, so each table is made when it is
// first used.
namespace {
template <class Row>
std::vector<Row>& table() {
  static std::vector<Row> all;
  return all;
}
template <class Row>
void add(std::initializer_list<Row> rows) {
  table<Row>().insert(table<Row>().end(), rows);
}
}  // namespace

MessageViews::MessageViews(std::initializer_list<Row> rows) {
  add(rows);
  std::ranges::sort(table<Row>(), {}, &Row::view);
}
const std::vector<MessageViews::Row>& MessageViews::all() { return table<Row>(); }
const MessageViews::Row& MessageViews::find(int view) {
  const auto it = std::ranges::find(all(), view, [](auto& row) { return int(row.view); });
  return it == all().end() ? throw OutOfRange() : *it;
}

MessageOverlays::MessageOverlays(std::initializer_list<Row> rows) {
  add(rows);
  std::ranges::sort(table<Row>(), {}, &Row::layer);
}
void MessageOverlays::paint(mGraphics& g) {
  for (auto& row : table<Row>()) {
    if (!row.isOpen()) continue;
    GameCanvas::resetTranslateClip(g);
    guard(row.tag, [&] { row.paint(g); });
  }
}
bool MessageOverlays::handle() {
  // Goes from the top layer down, the reverse of paint(), so the box on top gets the input first.
  for (auto& row : std::views::reverse(table<Row>())) {
    if (!row.isOpen()) continue;
    bool isTaken = false;
    guard(row.tag, [&] { isTaken = row.handle(); });
    if (isTaken) return true;
  }
  return false;
}

MessageKinds::MessageKinds(std::initializer_list<Row> rows) { add(rows); }
const MessageKinds::Row* MessageKinds::find(const ChatMessage& message) {
  // The first row that fits wins, so two kinds from different files shouldn't fit the same
  // message.
  for (auto& row : table<Row>())
    if (row.fits(message)) return &row;
  return nullptr;
}
