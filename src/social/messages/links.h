#pragma once
// Links in what players write: "<Kiếm sắt +5>" to an item that goes with the message, "<Làng Tre - Khu 2: 340,216>" to
// a place in the world. Anybody can write them: what names nothing that exists is a text like any other.
#include <optional>
#include <string>
#include <string_view>

#include "base/ref.h"

class Item;

namespace TinNhan {
struct Place {
  int map = 0, zone = 0, x = 0, y = 0;
  bool isNamed = false;  // the link says which map it is, and no other's name
};
std::string_view CutLink(std::string_view text);         // the brackets that it begins with, or nothing
std::optional<Place> ParsePlace(std::string_view link);  // with its brackets
std::string GetOwnPlaceLink();
std::string GetItemLink(const Item& item);
}  // namespace TinNhan
