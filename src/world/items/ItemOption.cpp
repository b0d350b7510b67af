/*
 * Makes the text of an item option by putting its value in place of the # in the template's name.
 * The template comes from the shared table by index, and the id in it decides the width of the
 * range.
 */
#include "world/items/ItemOption.h"

#include "base/text.h"
#include "world/game_tables.h"

namespace {
constexpr int kindHundredths = 9;

// The lowest value of an option minus its highest value.
int rangeOffset(int id) {
  if (id <= 1 || id >= 21) return -49;
  if ((id >= 6 && id <= 9) || id == 19) return -9;
  return id == 16 ? -2 : -4;
}
}  // namespace

// Never returns null: an unknown index such as 300 gets a new template, whose text shows the index
// and the value.
Ref<ItemOptionTemplate> ItemOptionTemplate::at(int index) {
  auto& table = GameScr::optionTemplates;
  if (index >= 0 && index < table.size() && table[index]) return table[index];
  auto unknown = make<ItemOptionTemplate>();
  unknown->id = index;
  unknown->name = text("Chỉ số [", index, "]: #");
  return unknown;
}

ItemOption::ItemOption(int optionTemplateIndex, int value)
    : value(value), template_(ItemOptionTemplate::at(optionTemplateIndex)) {}

std::string ItemOption::getText() const {
  if (template_->kind != kindHundredths) return getPlainText();
  return replaceAll(template_->name, "#", formatHundredths(value));
}

std::string ItemOption::getPlainText() const { return replaceAll(template_->name, "#", text(value)); }

std::string ItemOption::getRangeText() const {
  const int id = template_->id;
  if (id < 0 || id > 26) return getPlainText();
  // The value is the upper end: option 6 with 50 shows 41-50.
  return text(getPlainText(), " (", value + rangeOffset(id), "-", value, ")");
}

// Leaves out zeros at the end: 1200 gives 12, 1250 gives 12.5 and 1205 gives 12.05.
std::string ItemOption::formatHundredths(int v) {
  const int rest = v % 100;
  if (rest == 0) return text(v / 100);
  if (rest % 10 == 0) return text(v / 100, ".", rest / 10);
  return text(v / 100, ".", rest / 10, rest % 10);
}
