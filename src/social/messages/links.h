#pragma once
// Links in chat messages: "<Kiếm sắt +5>" to an item that is sent with the message, "<Làng Tre - Khu 2: 340,216>" to a
// place in the world. Players can also type them, so a link to something that doesn't exist is shown as plain text.
#include <optional>
#include <string>
#include <string_view>

#include "base/ref.h"

class Item;

namespace TinNhan {
struct Place {
  int map = 0, zone = 0, x = 0, y = 0;
  bool isNamed = false;  // the link shows the real name of the map
};
std::string_view CutLink(std::string_view text);  // the link at the start of the text, with its brackets, or nothing
std::optional<Place> ParsePlace(std::string_view link);  // link: with its brackets
// Makes the character go to the place. auto/modes/GoAuto.cpp sets this function.
inline void (*GoTo)(const Place& place) = nullptr;
std::string GetOwnPlaceLink();
std::string GetItemLink(const Item& item);
}  // namespace TinNhan
