// The settings tab of what the character picks up, sells and drops by itself.
#include <utility>

#include "app/questions.h"
#include "auto/bag/AutoLoot.h"
#include "auto/screens/loot_ids.h"
#include "base/text.h"
#include "game/settings/settings.h"

namespace {
constexpr int lines = 6;

std::string listCaption(int option) {
  const bool isBare = option == AutoLoot::Sell || option == AutoLoot::Drop || option == AutoLoot::Only;
  return isBare ? "Danh sách" : "DS ID";
}

void askValue(int option) {
  const auto label = AutoLoot::OptionLabels.at(std::size_t(option));
  const auto prompt = option == AutoLoot::Near ? "Phạm vi nhặt gần (pixel)" : text(label, " (cấp tối thiểu)");
  const auto take = [option](int value) { AutoLoot::SetValue(option, value); };
  GameCanvas::askNumber(prompt, {1, AutoLoot::highestValue}, take, AutoLoot::GetValue(option));
}

template <int option>
Settings::Row row() {
  Settings::Row row{.place = {Settings::Loot, option / lines},
                    .name = AutoLoot::OptionLabels[option],
                    .isOn = [] { return AutoLoot::IsOn(option); },
                    .toggle = [] { AutoLoot::ToggleOption(option); }};
  if (AutoLoot::HasIdList(option)) {
    row.value = [] { return listCaption(option); };
    row.change = [] { openLootIds(option); };
  } else if (AutoLoot::HasValue(option)) {
    row.value = [] { return text(AutoLoot::GetValue(option)); };
    row.change = [] { askValue(option); };
  }
  return row;
}

template <int... options>
Settings allRows(std::integer_sequence<int, options...>) {
  return {row<options>()...};
}
const Settings rows = allRows(std::make_integer_sequence<int, AutoLoot::OptionCount>());
}  // namespace
