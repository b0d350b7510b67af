#pragma once
// Texts of players, with what stands in them besides words: emojis (#7), the name of who is meant (@Momochi), links to
// an item or to a place in the world. A text is cut into lines once and painted from them. Logical pixels.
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
  std::optional<Place> place = {};  // that it leads to
};
struct TextLine {
  std::vector<Piece> pieces;
  int width = 0;
  bool isTall = false;           // it shows an item
  const Piece* at(int x) const;  // null: nothing there
};

// In the font of the chat. item: what the text links to. firstWidth: when something stands before the first line.
std::vector<TextLine> WrapText(std::string_view text, int width, const Ref<Item>& item = nullptr, int firstWidth = 0);

TextLine LayText(std::string_view text, const Ref<mFont>& font);  // all of it in one line

// The colours, by what lies below the text.
struct Ink {
  Ref<mFont> words, name, itemLink, placeLink;
};
Ink InkOnLight();
Ink InkOnDark(const Ref<mFont>& words);
Ink InkOfOneColour(const Ref<mFont>& words);
void PaintText(mGraphics& g, const TextLine& line, int x, int y, const Ink& ink, const Item* item = nullptr);

std::string WithoutColour(const std::string& text);  // servers write "c0" or "c3" in front of their lines

// The text cut to the width, with "..." where letters are missing.
std::string FitWithEllipsis(const std::string& text, mFont& font, int width);
}  // namespace TinNhan
