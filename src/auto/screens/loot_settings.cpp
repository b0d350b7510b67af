// The settings tab of what the character picks up, sells and drops by itself.
#include <array>
#include <utility>

#include "auto/bag/AutoLoot.h"
#include "auto/screens/loot_list.h"
#include "base/hook.h"
#include "base/text.h"
#include "game/settings/settings.h"
#include "platform/bilingual.h"
#include "ui/canvas_dialogs.h"

namespace {
// Divides the options into groups of six in row(): options 0 to 5 get group 0, 6 to 11 group 1.
constexpr int lines = 6;

// Indexed by option number, so the order must follow AutoLoot's numbering. A surplus text doesn't
// compile, but a missing one silently leaves a null pointer at the end.
constexpr std::array<const char*, AutoLoot::OptionCount> hints{
    "Nhặt yên rơi trên đất.",
    "Nhặt bình HP và MP từ cấp này trở lên.",
    "Nhặt đá nâng cấp từ cấp này trở lên.",
    "Nhặt mọi thứ rơi trên đất.",
    "Không nhặt gì, trừ những gì bạn tự nhặt.",
    "Chỉ nhặt đồ trong phạm vi này (pixel); khi tắt, nhân vật đi khắp bản đồ để nhặt.",
    "Nhặt vũ khí từ cấp này trở lên.",
    "Nhặt trang bị khác từ cấp này trở lên.",
    "Nhặt những trang bị hiếm trong danh sách.",
    "Tự bán mọi món có trong danh sách, kể cả món đã có trong hành trang.",
    "Tự bỏ ra đất mọi món có trong danh sách, và không nhặt lại.",
    "Chỉ nhặt những món trong danh sách, không nhặt gì khác.",
    "Nhặt sách võ công, và những món trong danh sách.",
    "Nhặt vật phẩm mà nhiệm vụ cần.",
    "Nhặt vật phẩm của sự kiện, và những món trong danh sách.",
    "Nhặt những món hữu ích trong danh sách."};

std::string listCaption(int option) {
  const bool isBare = option == AutoLoot::Sell || option == AutoLoot::Drop || option == AutoLoot::Only;
  return isBare ? "Danh sách" : "DS ID";
}

// Near takes a distance, the other options a minimum level. The error text spells out 32767, so a
// change of AutoLoot::highestValue needs a change here too.
void askValue(int option) {
  const auto label = AutoLoot::OptionLabels.at(std::size_t(option));
  const auto prompt = option == AutoLoot::Near ? "Phạm vi nhặt gần (pixel)" : text(label, " (cấp tối thiểu)");
  const auto take = [option](int value) { AutoLoot::SetValue(option, value); };
  GameCanvas::askNumber(prompt, {1, AutoLoot::highestValue, "", "Nhập số từ 1 đến 32767."}, take,
                        AutoLoot::GetValue(option));
}

// The option is a template parameter, so the lambdas can use it without capturing anything.
template <int option>
Settings::Row row() {
  Settings::Row row{.place = {Settings::Loot, option / lines},
                    .title = AutoLoot::OptionLabels[option],
                    .hint = hints[option],
                    .isOn = [] { return AutoLoot::IsOn(option); },
                    .toggle = [] { AutoLoot::ToggleOption(option); }};
  // An id list wins over a number. An option with neither keeps the default value and change, and
  // can only be toggled.
  if (AutoLoot::HasIdList(option)) {
    row.value = [] { return listCaption(option); };
    row.change = [] { openLootList(option); };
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
// Built during static initialization, when objects of other files may not exist yet. row() only
// stores the lambdas that read or change settings and calls none of them.
const Settings rows = allRows(std::make_integer_sequence<int, AutoLoot::OptionCount>());

std::string hint() {
  return AutoLoot::IsOn(AutoLoot::Near) ? bilingual("Nhặt trong phạm vi | Chạm ô số hoặc Danh sách để sửa",
                                                    "Picks up near things | Touch to change")
                                        : bilingual("Nhặt toàn map, quay lại đánh | Chạm ô số hoặc Danh sách để sửa",
                                                    "Picks up on the whole map, fights on | Touch to change");
}
// Passes the function instead of a finished text, because the wording depends on whether Near is
// on.
const SetHook hook{GameScr::lootHint, hint};
}  // namespace
