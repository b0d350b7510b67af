// The options of an item: those of its kind, most of which grow with upgrades, and those that the workshops have added.
#include "rules.h"

namespace practice {
namespace {

int optionOf(const std::map<int, int>& options, int id) {
  const auto found = options.find(id);
  return found == options.end() ? 0 : found->second;
}

// A gem in equipment gives its own bonus, reduced by its flaws.
void addGems(const Game& game, const Item& item, std::map<int, int>& all) {
  int levels = 0;
  for (const GemKind& gem : gemKinds) {
    const int level = optionOf(item.extras, gem.level);
    const auto [bonus, value] = game.content.item(gem.item).options.at(0);
    if (level > 0) all[bonus] += value * level * (100 - optionOf(item.extras, gem.flaw)) / 100;
    levels += level;
  }
  if (levels > 0) all[GemRemovalPrice] = 200 * levels;
}

}  // namespace

std::map<int, int> optionsOf(const Game& game, const Item& item) {
  const ItemKind& kind = game.content.item(item.kind);
  std::map<int, int> all;
  const int gemLevel = std::max(1, item.upgrade);  // a gem in a shop has no level yet
  const int growth =
      kind.type == Gem ? 100 * (gemLevel - 1) : 10 * item.upgrade + 5 * optionOf(item.extras, Refinement);
  for (const auto& [option, value] : kind.options)
    all[option] = value + (option < Refinement ? value * growth / 100 : 0);
  for (const auto& [option, value] : item.extras) all[option] = value;
  if (kind.type == Gem) all[GemPrice] = 100 * gemLevel;
  if (kind.isWorn()) addGems(game, item, all);
  return all;
}

}  // namespace practice
