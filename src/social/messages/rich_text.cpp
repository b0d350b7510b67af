/*
 * Turns a chat text into lines of pieces and paints them. A Reader cuts each paragraph into
 * pieces, and Lines measures them and fills lines up to the width. ToSingleLine takes the same
 * path with a width that no real text reaches. PaintText and TextLine::at both walk the stored
 * widths from left to right, so the painting font must be as wide as the measuring one.
 */
#include "social/messages/rich_text.h"

#include <algorithm>

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "social/messages/emojis.h"
#include "social/messages/links.h"
#include "world/SmallImage.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace TinNhan;
constexpr int itemPicture = 25, emojiRoom = emojiSize + 1;

bool isDigit(char c) { return c >= '0' && c <= '9'; }

// ---- Splitting a paragraph into pieces. A word includes the space after it.
class Reader {
 public:
  Reader(std::string_view paragraph, std::string itemLink) : text_(paragraph), itemLink_(std::move(itemLink)) {}

  // Plain text ends after a space or where a special piece starts: "hi#7 you" gives "hi", "#7", "
  // " and "you" if emoji 7 exists. Returns false at the end of the paragraph.
  bool next(Piece& piece) {
    if (at_ >= text_.size()) return false;
    piece = special();
    if (!piece.text.empty()) return true;
    const auto start = at_;
    do at_++;
    while (at_ < text_.size() && text_[at_ - 1] != ' ' && special(false).text.empty());
    piece = {.text = std::string(text_.substr(start, at_ - start))};
    return true;
  }

 private:
  // Empty text means that nothing special starts here. With isTaken false it only looks ahead, so
  // next() can find the end of a word.
  Piece special(bool isTaken = true) {
    const auto rest = text_.substr(at_);
    Piece piece;
    if (at_ == 0 && rest.starts_with('@')) piece = name(rest);
    else if (!itemLink_.empty() && rest.starts_with(itemLink_)) piece = {.kind = Piece::ItemLink, .text = itemLink_};
    else if (rest.starts_with('<')) piece = place(rest);
    else if (rest.starts_with('#')) piece = emoji(rest);
    if (isTaken) at_ += piece.text.size();
    return piece;
  }

  static Piece name(std::string_view rest) {
    const auto word = rest.substr(0, rest.find(' '));
    return word.size() > 1 ? Piece{.kind = Piece::Name, .text = std::string(word)} : Piece();
  }
  static Piece place(std::string_view rest) {
    const auto link = CutLink(rest);
    const auto place = ParsePlace(link);
    return place ? Piece{.kind = Piece::PlaceLink, .text = std::string(link), .place = place} : Piece();
  }
  static Piece emoji(std::string_view rest) {
    std::size_t end = 1;
    while (end < rest.size() && isDigit(rest[end])) end++;
    // All the digits count, so #12 is never read as 1 with a 2 after it. The limit keeps the cast
    // to int in range.
    const auto id = number(rest.substr(1, end - 1));
    const auto* found = id && *id <= 1 << 30 ? FindEmoji(int(*id)) : nullptr;
    return found ? Piece{Piece::Picture, std::string(rest.substr(0, end)), found, emojiRoom} : Piece();
  }

  std::string_view text_;
  std::string itemLink_;
  std::size_t at_ = 0;
};

// ---- Arranging the pieces in lines
class Lines {
 public:
  Lines(const Ref<mFont>& font, int width, int firstWidth)
      : font_(font), width_(width), room_(firstWidth > 0 ? firstWidth : width) {}

  void add(Piece piece) {
    // Without the space after it, a word may end right at the edge.
    if (piece.kind != Piece::Picture) piece.width = widthOf(trimmed(piece.text));
    if (piece.kind == Piece::ItemLink) piece.width += itemPicture;
    // With firstWidth 30 and width 100, a word of 50 leaves the first line empty and goes to the
    // second. An empty line of full width isn't ended, as a new one would have no more room.
    if (used_ + piece.width > room_ && (used_ > 0 || room_ < width_)) end();
    if (piece.width > room_) return cut(piece);
    append(std::move(piece));
  }

  // Also closes a line without pieces, which keeps blank paragraphs. Words are measured here
  // because append() joins them without updating the width.
  void end() {
    if (auto& pieces = line_.pieces; !pieces.empty()) pieces.back().text.resize(trimmed(pieces.back().text).size());
    for (auto& piece : line_.pieces) {
      if (piece.kind == Piece::Words) piece.width = widthOf(piece.text);
      line_.width += piece.width;
    }
    lines.push_back(std::move(line_));
    line_ = {};
    used_ = 0;
    room_ = width_;
  }

  std::vector<TextLine> lines;

 private:
  int widthOf(std::string_view text) const { return font_->getWidth(text); }
  static std::string_view trimmed(std::string_view s) { return s.substr(0, s.find_last_not_of(' ') + 1); }

  void append(Piece piece) {
    line_.isTall |= piece.kind == Piece::ItemLink;
    auto& pieces = line_.pieces;
    // Here the space after a word counts, so that the next piece is measured from where it starts.
    used_ += piece.kind == Piece::Words ? widthOf(piece.text) : piece.width;
    if (!pieces.empty() && piece.kind == Piece::Words && pieces.back().kind == Piece::Words)
      pieces.back().text += piece.text;
    else pieces.push_back(std::move(piece));
  }

  // Splits a piece that is wider than a line.
  void cut(const Piece& piece) {
    const int room = room_ - (piece.kind == Piece::ItemLink ? itemPicture : 0);
    const auto word = trimmed(piece.text);
    const auto parts = font_->splitToList(word, std::max(1, room));
    const auto kind = piece.kind == Piece::ItemLink ? Piece::Words : piece.kind;
    // The last part's line stays open for the pieces that follow. Each part keeps the place, so a
    // cut link has its target on every line.
    for (int i = 0; i < parts.size(); i++) {
      if (i > 0) end();
      const auto part = parts.elementAt(i);
      append({.kind = kind, .text = part, .width = widthOf(part), .place = piece.place});
    }
    // Keep the space after the word; otherwise the next word sticks to it.
    if (word != piece.text) append({.text = piece.text.substr(word.size())});
  }

  const Ref<mFont>& font_;
  int width_, room_, used_ = 0;
  TextLine line_;
};
}  // namespace

namespace TinNhan {
const Piece* TextLine::at(int x) const {
  for (auto& piece : pieces) {
    if (x >= 0 && x < piece.width) return &piece;
    x -= piece.width;
  }
  return nullptr;
}

std::vector<TextLine> WrapText(std::string_view text, int width, const Ref<Item>& item, int firstWidth) {
  Lines lines(mFont::style8, width, firstWidth);
  const auto link = item ? GetItemLink(*item) : "";
  for (auto& paragraph : split(text, "\n")) {
    Reader reader(paragraph, link);
    for (Piece piece; reader.next(piece);) lines.add(std::move(piece));
    lines.end();
  }
  return std::move(lines.lines);
}

TextLine ToSingleLine(std::string_view text, const Ref<mFont>& font) {
  Lines lines(font, 1 << 30, 0);
  Reader reader(text, "");
  for (Piece piece; reader.next(piece);) lines.add(std::move(piece));
  // Adds the line even for an empty text, so front() is valid.
  lines.end();
  return std::move(lines.lines.front());
}

Ink InkOnLight(const Ref<mFont>& words) { return {words, mFont::style37, mFont::style13, mFont::style27}; }
Ink InkOnDark(const Ref<mFont>& words) { return {words, words, mFont::style11, mFont::style34}; }
Ink InkOfOneColour(const Ref<mFont>& words) { return {words, words, words, words}; }

void PaintText(mGraphics& g, const TextLine& line, int x, int y, const Ink& ink, const Item* item) {
  // Indexed by Piece::Kind, so the order must follow that enum.
  const Ref<mFont>* const fonts[] = {&ink.words, &ink.name, &ink.itemLink, &ink.placeLink, &ink.words};
  const int middle = y + ink.words->getHeight() / 2;
  for (auto& piece : line.pieces) {
    if (piece.kind == Piece::Picture) PaintEmoji(g, *piece.emoji, x + emojiRoom / 2, middle, emojiSize);
    else (*fonts[piece.kind])->drawString(g, piece.text, x, y, mFont::LEFT);
    x += piece.width;
    // x is already past the link, whose width includes itemPicture; without an item that room
    // stays blank.
    if (piece.kind == Piece::ItemLink && item && item->template_)
      SmallImage::drawSmallImage(g, item->template_->iconId, x - itemPicture / 2, middle, 0, mGraphics::CENTER);
  }
}

// The added line break lets the first line match like the others, and substr(1) removes it: "c0Hi"
// becomes "\nc0Hi", "\nHi" and "Hi".
std::string WithoutColour(const std::string& text) {
  return replaceAll(replaceAll("\n" + text, "\nc0", "\n"), "\nc3@", "\n@").substr(1);
}

// Halves the range between a count that fits and one that doesn't. With letters 6 wide, dots 2
// wide and a width of 30, eight letters are too wide; 4 fit (24 + 6), 6 and 5 don't, so 4 stay. If
// even the dots are too wide, they are still returned.
std::string FitWithEllipsis(const std::string& text, mFont& font, int width) {
  if (width <= 0) return "";
  if (font.getWidth(text) <= width) return text;
  const auto cut = [&](int letters) { return sub(text, 0, letters) + "..."; };
  int fits = 0, tooLong = std::min(length(text), width);
  while (tooLong - fits > 1) {
    const int middle = (fits + tooLong) / 2;
    (font.getWidth(cut(middle)) <= width ? fits : tooLong) = middle;
  }
  return cut(fits);
}
}  // namespace TinNhan
