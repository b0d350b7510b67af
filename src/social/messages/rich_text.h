#pragma once
// Chat texts. They can begin with the name of a player (@Momochi) and contain emojis (#7) and links to an item or a
// place. A text is first broken into lines; then the lines are painted. Logical pixels.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/ref.h"
#include "social/messages/links.h"

class Item;
class mFont;
class mGraphics;

namespace TinNhan {
struct Emoji;

struct Piece {
  enum Kind { Words, Name, ItemLink, PlaceLink, Picture };
  Kind kind = Words;
  std::string text;
  const Emoji* emoji = nullptr;
  int width = 0;
  std::optional<Place> place = {};  // target of a PlaceLink
};
struct TextLine {
  std::vector<Piece> pieces;
  int width = 0;
  bool isTall = false;           // contains the picture of an item
  const Piece* at(int x) const;  // null: nothing there
};

// Breaks a text into lines, in the font of the chat. item: the item that the text links to. firstWidth: width of the
// first line if other text stands before it.
std::vector<TextLine> WrapText(std::string_view text, int width, const Ref<Item>& item = nullptr, int firstWidth = 0);

TextLine ToSingleLine(std::string_view text, const Ref<mFont>& font);

// The font of each kind of piece, for light or dark backgrounds.
struct Ink {
  Ref<mFont> words, name, itemLink, placeLink;
};
Ink InkOnLight(const Ref<mFont>& words);
Ink InkOnDark(const Ref<mFont>& words);
Ink InkOfOneColour(const Ref<mFont>& words);
void PaintText(mGraphics& g, const TextLine& line, int x, int y, const Ink& ink, const Item* item = nullptr);

// Removes the colour that servers write at the start of a line: "c0", and "c3" if a name follows.
std::string WithoutColour(const std::string& text);

// Shortens a text to this width; "..." stands for the missing letters.
std::string FitWithEllipsis(const std::string& text, mFont& font, int width);
}  // namespace TinNhan
