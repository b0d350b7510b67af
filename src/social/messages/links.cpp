/*
 * Writes links to items and places, and reads the place links back. CutLink finds the link at the
 * start of a text, and ParsePlace splits it from the right into coordinates, zone and map. It
 * gives a place only if each part is valid, so half a link leads nowhere. GetOwnPlaceLink writes
 * the same form that ParsePlace reads, so separators must be changed in both.
 */
#include "social/messages/links.h"

#include <algorithm>

#include "base/text.h"
#include "tiles/TileMap.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using TinNhan::Place;
constexpr std::string_view zoneMark = " - Khu ";
constexpr std::size_t longestLink = 200;
constexpr int longestCoordinate = 32767, mostZones = 127;

std::optional<int> numberUpTo(std::string_view typed, int most) {
  const auto n = number(trim(typed));
  return n && *n >= 0 && *n <= most ? std::optional(int(*n)) : std::nullopt;
}

// Finds a map by its number in square brackets, or else by its name.
std::optional<int> findMap(std::string_view written) {
  const auto& names = TileMap::mapNames;
  const auto open = written.rfind('['), close = written.rfind(']');
  // Once there is a pair of brackets, only the number counts. A wrong number fails and the name is
  // not tried instead, so the link can't lead to a map other than the one written.
  if (open != written.npos && close != written.npos && open < close) {
    const auto id = numberUpTo(written.substr(open + 1, close - open - 1), names.size() - 1);
    return id && !names[*id].empty() ? id : std::nullopt;
  }
  const auto name = toLower(trim(written));
  // Unused numbers have an empty name and are skipped, or a link without a name would match them.
  // If several maps share a name, the first one wins; only a number in brackets reaches the
  // others.
  const auto found = std::ranges::find_if(names, [&](auto& map) { return !map.empty() && toLower(map) == name; });
  return found == names.end() ? std::nullopt : std::optional(int(found - names.begin()));
}
}  // namespace

namespace TinNhan {
std::string_view CutLink(std::string_view text) {
  // The closing bracket must be within the first 200 bytes, the opening one included. A lone "<"
  // in a long text thus gives no link.
  const auto end = text.starts_with('<') ? text.substr(0, longestLink).find('>') : text.npos;
  return end == text.npos ? std::string_view() : text.substr(0, end + 1);
}

std::optional<Place> ParsePlace(std::string_view link) {
  if (!link.starts_with('<') || !link.ends_with('>')) return {};
  const auto inside = link.substr(1, link.size() - 2);
  // The last mark counts, so a map name that contains the mark itself stays whole.
  const auto mark = inside.rfind(zoneMark);
  if (mark == inside.npos) return {};
  const auto rest = inside.substr(mark + zoneMark.size());
  // The comma is searched from the colon on. In "<Làng Tre - Khu 2: 340,216>" the rest is "2:
  // 340,216", which gives zone 2, x 340 and y 216; numberUpTo trims the space.
  const auto colon = rest.find(':'), comma = rest.find(',', colon == rest.npos ? 0 : colon);
  if (colon == rest.npos || comma == rest.npos) return {};
  const auto map = findMap(inside.substr(0, mark));
  const auto zone = numberUpTo(rest.substr(0, colon), mostZones);
  const auto x = numberUpTo(rest.substr(colon + 1, comma - colon - 1), longestCoordinate);
  const auto y = numberUpTo(rest.substr(comma + 1), longestCoordinate);
  if (!map || !zone || !x || !y) return {};
  // The name ends at the bracket, if there is one, or else at the mark. A link may carry a valid
  // number next to a false name: it still parses, but isNamed is false, so a caller can tell that
  // the text misleads.
  const auto name = toLower(trim(inside.substr(0, std::min(mark, inside.rfind('[', mark)))));
  return Place{*map, *zone, *x, *y, name == toLower(TileMap::mapNames[*map])};
}

std::string GetOwnPlaceLink() {
  const auto own = Char::ownChar();
  return text("<", TileMap::getMapName(), zoneMark, TileMap::getZoneId(), ": ", own->getX(), ",", own->getY(), ">");
}

std::string GetItemLink(const Item& item) {
  if (!item.template_) return "";
  const auto& name = item.template_->name;
  // These kinds are told apart by their upgrade, the others by lock and quantity: a locked stack
  // of 3 ends in "(Khóa x3)". CheckLink compares these texts, so a changed quantity or upgrade
  // breaks an older link.
  if (item.isWearable() || item.isKind29To33() || item.isKind34())
    return item.upgrade > 0 ? text("<", name, " +", item.upgrade, ">") : text("<", name, ">");
  return text("<", name, item.isLock ? " (Khóa x" : " (x", item.quantity, ")>");
}
}  // namespace TinNhan
