/*
 * Decides which items an account picks up, and keeps its loot options in one saved string. state()
 * fills in the defaults and reads the record on first use; every accepted change ends with save(),
 * which writes the whole record again. ShouldPick() lets the forbidding options speak first, then
 * Only, and then asks each picking option that is on whether its rule or its id list matches.
 * ToggleOption() keeps contradicting options from being on together, and ShouldPick() relies on
 * the same table of kinds.
 */
#include "auto/bag/AutoLoot.h"

#include <algorithm>
#include <optional>

#include "auto/glory/AutoGlory.h"
#include "base/text.h"
#include "platform/RMS.h"
#include "tabs/ClientManager.h"
#include "tabs/tab.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using namespace AutoLoot;
constexpr auto record = "LootPanelV1";
constexpr int rangeDefault = 48, potionDefault = 10;
constexpr int eventItem = 12, smallStones = 12;

enum Kind { OnOff, Number, Ids };
struct OptionKind {
  Kind kind;
  bool picks;  // the option chooses what to pick up
};
// One row for each Option, in the order of the enum. A missing row would compile and be filled
// with zeros, which means {OnOff, false}, so a new option needs its row at the same position.
constexpr std::array<OptionKind, OptionCount> kinds{{{OnOff, true},
                                                     {Number, true},
                                                     {Number, true},
                                                     {OnOff, true},
                                                     {OnOff, false},
                                                     {Number, false},
                                                     {Number, true},
                                                     {Number, true},
                                                     {Ids, true},
                                                     {Ids, false},
                                                     {Ids, false},
                                                     {Ids, true},
                                                     {Ids, true},
                                                     {OnOff, true},
                                                     {Ids, true},
                                                     {Ids, true}}};
// The order of the numbers in the saved record.
constexpr std::array valueOrder{Potions, Stones, Weapons, Equipment, Near};

struct State {
  enum { outlivesLogin };
  bool isLoaded = false;
  std::array<bool, OptionCount> isOn{};
  std::array<int, OptionCount> values{};
  std::array<std::vector<int>, OptionCount> lists;
};

int defaultOf(int option) { return option == Near ? rangeDefault : option == Potions ? potionDefault : 1; }
bool isOption(int option) { return option >= 0 && option < OptionCount; }
bool isOfKind(int option, Kind kind) { return isOption(option) && kinds.at(std::size_t(option)).kind == kind; }

// Gives nothing for text that isn't a number or lies outside low to highestValue, so the cast to
// int can't overflow.
std::optional<int> parseInRange(const std::string& typed, int low) {
  const auto value = number(trim(typed));
  if (!value || *value < low || *value > highestValue) return std::nullopt;
  return int(*value);
}

// Turns every separator into a comma and skips empty pieces: "5; 7 5" becomes "5,,7,5" and then
// {5, 7}. One bad piece rejects the whole text, while text without pieces gives an empty list,
// which is a valid result.
std::optional<std::vector<int>> parseIds(std::string typed) {
  for (auto separator : {";", " ", "\n", "\r", "\t"}) typed = replaceAll(typed, separator, ",");
  std::vector<int> ids;
  for (auto& piece : split(typed, ",")) {
    if (piece.empty()) continue;
    const auto id = parseInRange(piece, 0);
    if (!id) return std::nullopt;
    if (std::ranges::count(ids, *id) == 0) ids.push_back(*id);
  }
  return ids;
}

std::string join(const std::vector<int>& ids) {
  std::string joined;
  for (int id : ids) joined += text(joined.empty() ? "" : ",", id);
  return joined;
}

// ---- The record: version | options as bits | five numbers | a list for each option
constexpr std::size_t firstList = 2 + valueOrder.size(), fieldCount = firstList + OptionCount;

// Leaves the defaults untouched unless the version and the number of fields fit: 2 + 5 + 16 = 23
// fields for version 1, and 24 for version 2, whose last field is ignored. After that, one damaged
// field costs only itself: a list becomes empty, a number gets its default.
void read(State& s, const std::string& stored) {
  const auto fields = split(stored, "|");
  const bool isKnown =
      (fields.size() == fieldCount && fields[0] == "1") || (fields.size() == fieldCount + 1 && fields[0] == "2");
  const auto bits = isKnown ? number(fields[1]) : std::nullopt;
  if (!bits) return;
  for (std::size_t i = 0; i < OptionCount; i++) {
    // Bit i belongs to option i, so the order of the enum is part of the saved format. Nothing (4)
    // and Near (5) alone give 16 + 32 = 48.
    s.isOn[i] = *bits >> i & 1;
    s.lists[i] = parseIds(fields[firstList + i]).value_or(std::vector<int>());
  }
  for (std::size_t i = 0; i < valueOrder.size(); i++)
    s.values[valueOrder[i]] = parseInRange(fields[2 + i], 1).value_or(defaultOf(valueOrder[i]));
}

State& state() {
  auto& s = tab<State>();
  // Marks the state as loaded and returns at once if it already was, so defaults and record can't
  // overwrite later changes.
  if (std::exchange(s.isLoaded, true)) return s;
  s.isOn[Nothing] = s.isOn[Near] = true;
  for (int i = 0; i < OptionCount; i++) s.values.at(std::size_t(i)) = defaultOf(i);
  // The record under the old name counts only while this one is empty. The next save() writes its
  // contents under the new name.
  auto stored = RMS::loadString(record).value_or("");
  // Older versions had another name for the record.
  if (stored.empty()) stored = RMS::loadString(ClientManager::tabKey(record)).value_or("");
  read(s, stored);
  return s;
}

// Gets the options through state(), so the stored record is read before it is replaced. The result
// is in the version 1 layout, even if a version 2 record was loaded.
void save() {
  const auto& s = state();
  int bits = 0;
  for (std::size_t i = 0; i < OptionCount; i++) bits |= int(s.isOn[i]) << i;
  auto stored = text("1|", bits);
  for (auto option : valueOrder) stored += text("|", s.values[option]);
  for (auto& list : s.lists) stored += "|" + join(list);
  RMS::saveString(record, stored);
}

// ---- Choosing items
int stoneLevel(const ItemTemplate& t) { return t.templateId < smallStones ? t.templateId + 1 : std::max(1, t.level); }

// Tests only the built-in rule of an option. RareEquipment and UsefulItems have none and end in
// the default case, so they match through their id lists alone.
bool isOfOption(const State& s, int option, const ItemTemplate& t) {
  const int lowest = s.values.at(std::size_t(option));
  switch (option) {
    case Everything: return true;
    case Yen: return t.type == ItemType::yen;
    case Potions: return (t.type == ItemType::hpPotion || t.type == ItemType::mpPotion) && t.level >= lowest;
    case Stones: return t.type == ItemType::stone && stoneLevel(t) >= lowest;
    case Weapons: return t.type == ItemType::weapon && t.level >= lowest;
    case Equipment: return t.type >= 0 && t.type < ItemType::book && t.type != ItemType::weapon && t.level >= lowest;
    case Books: return t.type == ItemType::book;
    case TaskItems: return (t.type >= 23 && t.type <= 25) || t.type == 28;
    case EventItems: return t.type == 27 || t.templateId == eventItem;
    default: return false;
  }
}

}  // namespace

namespace AutoLoot {
const std::array<const char*, OptionCount> OptionLabels{
    "Nhặt yên",           "Nhặt HP/MP",           "Nhặt đá",
    "Nhặt tất cả",        "Không nhặt gì cả",     "Hút vật phẩm",
    "Nhặt vũ khí từ cấp", "Nhặt trang bị từ cấp", "Nhặt trang bị hiếm",
    "Auto xóa đồ",        "Auto bỏ đồ",           "Auto chỉ nhặt",
    "Nhặt sách võ công",  "Nhặt VP nhiệm vụ",     "Nhặt VP sự kiện",
    "Nhặt VP hữu ích"};

bool IsOn(int option) { return isOption(option) && state().isOn.at(std::size_t(option)); }

void ToggleOption(int option) {
  if (!isOption(option)) return;
  auto& on = state().isOn;
  const bool isOn = on.at(std::size_t(option)) = !on.at(std::size_t(option));
  const bool picks = kinds.at(std::size_t(option)).picks, isAlone = option == Everything || option == Only;
  // Nothing, Near, Sell and Drop don't count as picking, so they keep their state here.
  if (isOn && option == Nothing)
    for (std::size_t i = 0; i < OptionCount; i++) on[i] = on[i] && !kinds[i].picks;
  // Everything and Only each exclude all other picking options; the rest exclude just those two.
  // Switching on Yen therefore clears Everything but leaves Potions on, while switching on
  // Everything clears both Yen and Potions.
  if (isOn && picks) {
    on[Nothing] = false;
    for (std::size_t i = 0; i < OptionCount; i++)
      if (int(i) != option && (isAlone ? kinds[i].picks : i == Everything || i == Only)) on[i] = false;
  }
  save();
}

bool HasValue(int option) { return isOfKind(option, Number); }
int GetValue(int option) { return HasValue(option) ? state().values.at(std::size_t(option)) : 0; }

// The caller keeps the value within 1 to highestValue. It is stored as given, but read() replaces
// a number outside that range with the default.
void SetValue(int option, int value) {
  if (!HasValue(option)) return;
  state().values.at(std::size_t(option)) = value;
  save();
}

bool HasIdList(int option) { return isOfKind(option, Ids); }
// The option must be a valid index, because at() throws for others. An option without a list of
// its own gives an empty one.
const std::vector<int>& GetIdList(int option) { return state().lists.at(std::size_t(option)); }

// On failure the old list stays as it was. Text without any id is accepted and clears the list.
bool SetIdList(int option, const std::string& typed) {
  auto ids = parseIds(typed);
  if (!HasIdList(option) || !ids) return false;
  state().lists.at(std::size_t(option)) = std::move(*ids);
  save();
  return true;
}

void SetListed(int option, int id, bool on) {
  if (!HasIdList(option)) return;
  auto& ids = state().lists.at(std::size_t(option));
  // Removing the id first keeps the list free of duplicates when an id is added twice; it then
  // moves to the end.
  std::erase(ids, id);
  if (on) ids.push_back(id);
  save();
}

bool ShouldPick(const ItemTemplate& t) {
  const auto& s = state();
  const auto isListed = [&](int option) { return std::ranges::count(GetIdList(option), t.templateId) > 0; };
  // Comes before the other tests, so in this phase the small stones are picked up even if Nothing
  // is on or Drop lists them.
  if (AutoGlory::IsYenPickupPhase() && t.type == ItemType::stone && t.templateId < smallStones) return true;
  // Drop has to win over the picking options, otherwise a dropped item would be picked up again.
  if (s.isOn[Nothing] || (s.isOn[Drop] && isListed(Drop))) return false;
  // The answer is final: while Only is on, no other option can add an item.
  if (s.isOn[Only]) return isListed(Only);
  // Options that don't pick are passed over, so an id that is only in the list of Sell is no
  // reason to pick the item up.
  for (int option = 0; option < OptionCount; option++)
    if (IsOn(option) && kinds.at(std::size_t(option)).picks && (isOfOption(s, option, t) || isListed(option)))
      return true;
  return false;
}

}  // namespace AutoLoot
