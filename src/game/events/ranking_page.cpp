/*
 * Reads one ranking table from the server's message and paints its head and rows. The server's
 * strings stay as they came until painting, when cells picks, masks and formats them for the tab,
 * and layout supplies the matching positions. Head and rows compute the same layout from the page,
 * tab, sub-tab and width, so they line up only if the caller passes the same values to both.
 * Nothing is kept between calls.
 */
#include "game/events/ranking_page.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>

#include "base/text.h"
#include "panel/feature_panel.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/myReader.h"
#include "ui/pieces.h"
#include "world/Party.h"
#include "world/SmallImage.h"

namespace {
constexpr int idMagic = 0x524B0101, powerMagic = 0x50575231, mostColumns = 10;

void require(bool isSound, const std::string& fault) {
  if (!isSound) throw std::runtime_error(fault);
}

// ---- The columns
struct Column {
  int x, align, width;  // x: from the left edge of the table
};
struct Cell {
  std::string text;
  Ref<mFont> font;
};

bool isAllClasses(int tab, int subTab) { return tab == BestFighters && subTab == 0; }

// The table of the best fighters of all classes always has five columns, even if the server names only four. The fifth
// is the power.
int countColumns(const RankingPage& page, int tab, int subTab) {
  return isAllClasses(tab, subTab) ? 5 : int(page.columns.size());
}

// Widths are shares of the table's width less fixed margins. In the table of all classes at w =
// 300, the name starts at 36 and is 300 * 36 / 100 - 40 = 68 wide, so it ends at 104, before the
// next column at 111. For a centred column, x is its middle.
std::vector<Column> layout(int tab, int subTab, int count, int w) {
  constexpr int left = mFont::LEFT, middle = mFont::CENTER;
  const Column rank{16, middle, 30};
  if (isAllClasses(tab, subTab) && count == 5)
    return {rank,
            {36, left, w * 36 / 100 - 40},
            {w * 37 / 100, left, w * 16 / 100},
            {w * 54 / 100, left, w * 21 / 100},
            {w * 76 / 100, left, w * 24 / 100 - 4}};
  if (tab == GreatBattle && count == 5)
    return {rank,
            {52, left, w * 42 / 100 - 56},
            {w * 42 / 100, left, w * 20 / 100},
            {w * 73 / 100, middle, w * 19 / 100},
            {w * 90 / 100, middle, w * 17 / 100}};
  if (count == 3) return {rank, {52, left, w * 58 / 100 - 56}, {w * 77 / 100, middle, w * 42 / 100}};
  return {// only four columns are painted, even if the server names more
          rank,
          {52, left, w * 48 / 100 - 56},
          {w * 48 / 100, left, w * 27 / 100},
          {w * 87 / 100, middle, w * 24 / 100}};
}

// The order of the cells must match the columns of layout and the names of heads. Clans show text2
// before text1, and the other tabs don't all use text1.
std::vector<Cell> cells(const RankingPage& page, const RankingRow& row, int tab, int subTab) {
  const auto value = [&](const std::string& text) -> std::string {
    if (tab == Accumulated) return "*****";
    if (page.isHidden) return mResources::hiddenValue;
    // At most 18 digits always fit in 64 bits, so such text is grouped. Longer numbers, and text
    // with a sign or a letter, are shown as they came.
    const bool isNumber = text.size() < 19 && text.find_first_not_of("0123456789") == text.npos;
    return text.empty() ? "-" : isNumber ? KavroUtil::groupDigits(number(text).value_or(0)) : text;
  };
  const auto plain = [](const std::string& text) -> std::string { return text.empty() ? "-" : text; };
  const auto white = mFont::style10, yellow = mFont::style11;
  std::vector<Cell> all{{text(row.rank), row.rank < 4 ? yellow : white}, {plain(row.name), row.isOwn ? yellow : white}};
  const auto add = [&](const std::string& text, const Ref<mFont>& font) { all.push_back({text, font}); };
  if (isAllClasses(tab, subTab)) {
    add(value(row.text2), yellow), add(value(row.text3), white);
    // read has already grouped the digits of the power. It is empty if the message ended before
    // the power trailer.
    add(row.power.empty() ? "--" : row.power, white);
  } else if (tab == Clans) {
    add(value(row.text2), yellow), add(plain(row.text1), white);
  } else if (tab == GreatBattle) {
    add(plain(row.text1), white), add(value(row.text2), yellow), add(value(row.text3), yellow);
  } else {
    add(value(row.text2), yellow), add(value(row.text3), white);
  }
  return all;
}

std::vector<std::string> heads(const RankingPage& page, int tab, int subTab) {
  const auto of = [](const Array<std::string>& names) { return std::vector(names.begin(), names.end()); };
  if (isAllClasses(tab, subTab)) return of(mResources::bestPlayersHeads);
  // The server's names for these columns are too long.
  if (tab == GreatBattle && page.columns.size() == 5) return of(mResources::greatBattleHeads);
  return page.columns;
}

void write(mGraphics& g, const Cell& cell, const Column& column, int x, int y) {
  // In a narrow table a width can drop below zero: at w = 100 the name would get 36 - 40 = -4. The
  // text is then shortened to a width of 1.
  cell.font->drawString(g, hud::shortened(cell.text, *cell.font, std::max(1, column.width)), x + column.x, y,
                        column.align);
}
}  // namespace

RankingPage RankingPage::read(myReader& in) {
  RankingPage page;
  page.isHidden = in.readByte() == 1;
  in.readUTF();  // a title that the tab shows already
  const int columns = in.readUnsignedByte();
  require(columns >= 1 && columns <= mostColumns, text("Invalid ranking column count: ", columns));
  for (int i = 0; i < columns; i++) page.columns.push_back(in.readUTF());
  page.rows.resize(std::size_t(in.readUnsignedByte()));
  const int count = int(page.rows.size());
  for (auto& row : page.rows) {
    row.rank = in.readInt();
    row.classId = in.readByte();
    for (auto* text : {&row.name, &row.text1, &row.text2, &row.text3}) *text = in.readUTF();
  }
  // The two trailers are optional. Without the first, tab, subTab and the ids of the rows stay -1.
  if (in.available() == 0) return page;

  const int magic = in.readInt();
  require(magic == idMagic, text("Invalid ranking magic: ", magic));
  page.tab = in.readUnsignedByte();
  page.subTab = in.readUnsignedByte();
  const int ids = in.readUnsignedByte();
  // The ids come as a separate list and are matched to the rows by position, so a different count
  // would give rows the wrong ids.
  require(ids == count, text("Ranking ID count mismatch: ", ids, "/", count));
  for (auto& row : page.rows) row.id = in.readInt();
  // The power trailer needs at least five bytes, four for its magic and one for the count, so a
  // shorter rest is ignored.
  if (in.available() <= 4) return page;

  require(in.readInt() == powerMagic, "Invalid power trailer");
  require(in.readUnsignedByte() == count, "Power row count mismatch");
  for (auto& row : page.rows) row.power = KavroUtil::groupDigits(in.readLong());
  return page;
}

void paintRankingHead(mGraphics& g, const RankingPage& page, int tab, int subTab, const Area& table) {
  const auto columns = layout(tab, subTab, countColumns(page, tab, subTab), table.w);
  const auto names = heads(page, tab, subTab);
  for (std::size_t i = 0; i < std::min(columns.size(), names.size()); i++)
    write(g, {names[i], mFont::style11}, columns[i], table.x, table.y);
}

void paintRankingRow(mGraphics& g, const RankingPage& page, int index, int tab, int subTab, const Area& place) {
  const auto& row = page.rows.at(std::size_t(index));
  const auto columns = layout(tab, subTab, countColumns(page, tab, subTab), place.w);
  const auto texts = cells(page, row, tab, subTab);
  const int y = place.y + (place.h - mFont::style10->getHeight()) / 2;
  // The lists can differ in length. With four columns in GreatBattle, cells still returns five
  // texts and the last one isn't painted.
  for (std::size_t i = 0; i < std::min(columns.size(), texts.size()); i++) write(g, texts[i], columns[i], place.x, y);
  // The class icon goes 11 to the left of the name, at 41 if the name starts at 52. In the table
  // of all classes the name starts at 36, which leaves no room beside the rank.
  if (row.classId <= 0 || columns.size() < 2 || tab == Clans || isAllClasses(tab, subTab)) return;
  SmallImage::drawSmallImage(g, Party::classIcon(row.classId), place.x + columns[1].x - 11, place.y + place.h / 2, 0,
                             mGraphics::CENTER);
}
