// The power score of an item: one number for its level, upgrade and options.
#include <algorithm>
#include <array>

#include "platform/mSystem.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"

namespace {
using Score = __int128;  // values of options can be a billion, and their squares are added up
constexpr std::int64_t highestPower = 9'000'000'000'000'000;
// Both ends count as relics. These 12 ids match the 12 entries of `goals` in relicScore(), so a
// wider range needs a longer array too.
constexpr int relicFirst = 1279, relicLast = 1290;

// Points that an option adds: its value times `factor`, divided by `divisor`.
struct Weight {
  int id, factor, divisor = 1;
};
constexpr Weight weights[] = {
    {8, 15},     {9, 15},      {63, 15},     {98, 15},     {101, 15},   {136, 15}, {16, 6},   {28, 6},
    {46, 6},     {60, 6},      {100, 6},     {134, 6},     {135, 6},    {160, 6},  {176, 6},  {31, 12},
    {61, 12},    {128, 12},    {39, 10},     {54, 10},     {55, 10},    {56, 10},  {67, 10},  {79, 10},
    {121, 10},   {127, 10},    {130, 10},    {131, 10},    {58, 25},    {94, 20},  {169, 20}, {87, 1, 10},
    {92, 1, 10}, {118, 1, 10}, {162, 1, 10}, {166, 1, 10}, {168, 1, 10}};

// Option 8 with value 100 gives 100 * 15 / 1 = 1500, and option 87 with value 250 gives 250 * 1 /
// 10 = 25. An option without a weight gives a twentieth of its value but at least 1, so even a
// value of 0 adds a point.
Score weighted(int id, Score value) {
  for (auto& w : weights)
    if (w.id == id) return value * w.factor / w.divisor;
  return std::max<Score>(1, value / 20);
}

// Kinds outside the array need no upgrade, just like kinds 0 to 2.
int requiredUpgrade(int optionKind) {
  static constexpr std::array<int, 8> byKind{0, 0, 0, 4, 8, 12, 14, 16};
  return optionKind >= 0 && optionKind < int(byKind.size()) ? byKind[std::size_t(optionKind)] : 0;
}

Score valueOf(const ItemOption& o) { return std::clamp(o.value, 0, 1'000'000'000); }

// Call it only for relic templates: at() throws for an index outside the array. `bonuses` is
// indexed by the goal itself, so a goal of 7 gives 7000.
Score relicScore(const Item& item) {
  static constexpr std::array<int, 12> goals{3, 5, 7, 10, 3, 5, 7, 10, 3, 5, 7, 10};
  static constexpr std::array<int, 11> bonuses{0, 0, 0, 2000, 0, 4000, 0, 7000, 0, 0, 12000};
  const int goal = goals.at(std::size_t(item.template_->templateId - relicFirst));
  int current = 0;
  if (item.options) {
    auto it = std::ranges::find_if(*item.options, [](auto& o) { return o && o->template_ && o->template_->id == 226; });
    if (it != item.options->end()) current = std::max(0, (*it)->value);
  }
  const Score missing = std::max(0, goal - current), upgrade = item.upgrade;
  return (50 * missing + 800) * missing + bonuses.at(std::size_t(goal)) + (15 * upgrade + 300) * upgrade + 5000;
}

// The options must not be null. Options 85, 87, 156 and 157 are remembered during the loop and
// scored after it; if one occurs twice, the last value counts.
Score optionScore(const Item& item, bool isRelic) {
  Score sum = 0, value85 = 0, value87 = 0, value156 = 0, value157 = 0;
  bool hasRare = false;
  for (auto& o : *item.options) {
    if (!o || !o->template_) continue;
    const int id = o->template_->id, kind = o->template_->kind;
    const Score h = valueOf(*o);
    switch (id) {
      case 85: value85 = h; continue;
      case 156: value156 = h; continue;
      case 157: value157 = h; continue;
      case 122:
      // Adds nothing here, because relicScore() already reads option 226.
      case 226: continue;
      case 170:
      case 171:
      case 172: sum += 2000; continue;
      case 109:
      case 110:
      case 111:
      case 112: sum += (15 * h + 200) * h; continue;
      default: break;
    }
    if (id == 87) value87 = h;
    if (id == 87 || (kind == 8 && id >= 88 && id <= 90)) hasRare = true;
    // An option of kind 5 counts from upgrade 12 on, but on a relic it counts at any upgrade.
    if (isRelic || item.upgrade >= requiredUpgrade(kind)) sum += weighted(id, h);
  }
  // A value of 10 gives (400 + 600) * 10 = 10000.
  sum += (40 * value85 + 600) * value85;
  if (!isRelic && hasRare) sum += value87 / 2 + 5000;
  if (value157 > 0) sum += (200 * value157 + 2500) * value157;
  return sum + 500 * value156;
}
}  // namespace

std::int64_t Item::getPower() const {
  if (!template_) return 0;
  const bool isRelic = template_->templateId >= relicFirst && template_->templateId <= relicLast;
  const int type = template_->type & 0xFF;
  if (!isRelic && type >= 40) return 0;
  // The time is compared only if `expires` is positive, so 0 means that the item doesn't run out.
  if (!hasExpiryDuration() && expires > 0 && expires < mSystem::currentTimeMillisUtc()) return 0;

  Score sum = Score(template_->level) * 20;
  // Upgrade 10 gives (100 + 150) * 10 = 2500.
  if (upgrade >= 1) sum += (Score(10) * upgrade + 150) * upgrade;
  if (type >= 29 && type <= 33) sum += Score(150) * upgrade + Score(800) * tier;
  if (type == 12 || (type >= 16 && type <= 31)) sum += 3000;
  if (isRelic) sum += relicScore(*this);
  if (options) sum += optionScore(*this, isRelic);
  // The cap comes before the conversion, so that a huge sum can't overflow 64 bits.
  return std::int64_t(std::min<Score>(sum, highestPower));
}
