/*
 * Builds the game's Content from the text tables in one folder. Content::load() calls a reader for
 * each table, and the readers turn the cells of a row into fields by their column. For items,
 * skills, monsters and NPCs, the id is the position in the vector, so the order of rows matters
 * and gaps are filled with placeholders. Options, parts and effects name their id in the first
 * column instead. Maps come from a folder of their own and need the legend first.
 */
#include "content.h"

#include <filesystem>
#include <stdexcept>

#include "table.h"

namespace practice {
namespace {

// A text without a colon has no second part, so at(1) throws.
std::pair<int, int> pairOf(const std::string& text) {  // "27:5"
  const std::vector<std::string> parts = splitText(text, ':');
  return {wholeNumber(parts.at(0)), wholeNumber(parts.at(1))};
}

std::vector<std::pair<int, int>> pairsIn(const Row& row, std::size_t column) {
  std::vector<std::pair<int, int>> result;
  // The column may be missing at the end of a row; that means no pairs.
  if (row.cells.size() <= column) return result;
  for (const std::string& cell : row.list(column)) result.push_back(pairOf(cell));
  return result;
}

std::vector<ItemKind> readItems(const std::string& path) {
  const ItemKind unused{20, 1, 0, -1, 0, 0, "", "", {}};
  std::vector<ItemKind> items;
  for (const Row& r : readTable(path)) {
    // Sets the id of the next row: after five items, "@120" fills the ids 5 to 119 with `unused`,
    // and the next item gets 120. The numbers must rise, because resize() to a smaller one cuts
    // off items already read.
    if (r.text(0)[0] == '@') {
      items.resize(std::size_t(wholeNumber(r.text(0).substr(1))), unused);
      continue;
    }
    items.push_back({r.number(0), r.number(1), r.number(2), r.number(3), r.number(4), r.number(5), r.text(6), r.text(7),
                     pairsIn(r, 8)});
  }
  return items;
}

std::vector<std::string> readOptions(const std::string& path) {
  std::vector<std::string> options;
  for (const Row& r : readTable(path)) {
    const std::size_t id = std::size_t(r.number(0));
    // Rows may come in any order. If the first has the id 3, the ids 0 to 2 become "#" until their
    // own rows replace them.
    if (options.size() <= id) options.resize(id + 1, "#");
    options[id] = r.text(1);
  }
  return options;
}

// The client's table of skills has one row for each skill that is sent, and the skill ids are its indexes. So unused
// ids are sent, too, as skills of a class that can't be entered.
void readSkills(const std::string& path, Content& content) {
  const SkillKind unused{2, 2, 0, 1, 1, 0, 0, 0, 0, 1, 0, 0, -1, "-", ""};
  for (const Row& r : readTable(path)) {
    if (r.text(0)[0] == '@') {
      content.skills.resize(std::size_t(wholeNumber(r.text(0).substr(1))), unused);
      continue;
    }
    // Such a row names a class and adds no skill, so it doesn't shift the skill ids around it.
    if (r.text(0) == "class") {
      const std::size_t id = std::size_t(r.number(1));
      if (content.classes.size() <= id) content.classes.resize(id + 1);
      content.classes[id] = r.text(2);
      continue;
    }
    content.skills.push_back({r.number(0), r.number(1), r.number(2), r.number(3), r.number(4), r.number(5), r.number(6),
                              r.number(7), r.number(8), r.number(9), r.number(10), r.number(11), r.number(12),
                              r.text(13), r.text(14)});
  }
}

std::vector<StateKind> readStates(const std::string& path) {
  std::vector<StateKind> states;
  for (const Row& r : readTable(path)) {
    // A "-" in column 3 stands for 0. The text of column 2 goes last, as the fields of StateKind
    // are ordered differently from the columns.
    states.push_back({r.number(0), r.number(1), r.text(3) == "-" ? 0 : r.number(3), r.text(2)});
  }
  return states;
}

std::vector<MobKind> readMobs(const std::string& path) {
  const MobKind nothing{0, 0, 0, 1, 1, 0, 0, 0, false, "-", "dummy", {}, false};
  std::vector<MobKind> mobs;
  for (const Row& r : readTable(path)) {
    if (r.text(0)[0] == '@') {
      mobs.resize(std::size_t(wholeNumber(r.text(0).substr(1))), nothing);
      continue;
    }
    // Column 8 fills two flags: 0 sets neither, 1 only the first, and 2 both that one and the last
    // field. Columns 9 and 10 are swapped to fit the order of the fields.
    mobs.push_back({r.number(0), r.number(1), r.number(2), r.number(3), r.number(4), r.number(5), r.number(6),
                    r.number(7), r.number(8) != 0, r.text(10), r.text(9), pairsIn(r, 11), r.number(8) == 2});
  }
  return mobs;
}

std::vector<NpcKind> readNpcs(const std::string& path) {
  const NpcKind nobody{-1, -1, -1, "-", "", {}};
  std::vector<NpcKind> npcs;
  for (const Row& r : readTable(path)) {
    if (r.text(0)[0] == '@') {
      npcs.resize(std::size_t(wholeNumber(r.text(0).substr(1))), nobody);
      continue;
    }
    NpcKind npc{r.number(0), r.number(1), r.number(2), r.text(3), r.text(4), {}};
    for (const std::string& entry : splitText(r.text(5), ';')) {
      const std::vector<std::string> sides = splitText(entry, '=');
      npc.menu.emplace_back(sides.at(0), sides.at(1));
    }
    npcs.push_back(std::move(npc));
  }
  return npcs;
}

Frame frameOf(const std::string& text) {  // "150" or "150:2:-16"
  const std::vector<std::string> parts = splitText(text, ':');
  Frame frame{wholeNumber(parts.at(0)), 0, 0};
  // An offset needs both numbers; with fewer than three parts it stays 0, 0.
  if (parts.size() > 2) frame.dx = wholeNumber(parts[1]), frame.dy = wholeNumber(parts[2]);
  return frame;
}

std::vector<PartKind> readParts(const std::string& path) {
  // For each name, the type number and the exact number of frames that such a part must have.
  static const std::map<std::string, std::pair<int, std::size_t>> types = {
      {"head", {0, 8}}, {"body", {1, 18}}, {"leg", {2, 10}}, {"weapon", {3, 2}}};
  std::vector<PartKind> parts;
  for (const Row& r : readTable(path)) {
    const std::size_t id = std::size_t(r.number(0));
    while (parts.size() <= id) parts.push_back({3, {{}, {}}});  // unused ids are invisible weapons
    const auto [type, count] = types.at(r.text(1));
    PartKind part{type, {}};
    // A "*" repeats the frame before it until the part is full: for a leg, "150", "151", "*" gives
    // 150 once and 151 nine times. So it must follow a real frame and come last, since a further
    // frame would make the count wrong.
    for (const std::string& cell : r.list(2)) {
      while (cell == "*" && part.frames.size() < count) part.frames.push_back(part.frames.back());
      if (cell != "*") part.frames.push_back(frameOf(cell));
    }
    if (part.frames.size() != count) throw std::runtime_error(r.where + ": wrong number of frames");
    parts[id] = std::move(part);
  }
  return parts;
}

// The client uses fixed effect ids, so there are always 200 effects, most of them invisible.
std::vector<std::vector<Frame>> readEffects(const std::string& path) {
  std::vector<std::vector<Frame>> effects(200, {Frame{}});
  for (const Row& r : readTable(path)) {
    std::vector<Frame>& frames = effects.at(std::size_t(r.number(0)));
    // Removes the invisible placeholder frame, which would otherwise be shown first.
    frames.clear();
    for (const std::string& cell : r.list(1)) frames.push_back(frameOf(cell));
  }
  return effects;
}

TaskStep taskStep(const Row& row, const std::string& line) {  // "Text = kill 1 5 3"
  using Step = TaskStep;
  const std::vector<std::string> sides = splitText(line, '=');
  const std::vector<std::string> words = splitText(sides.at(1), ' '), texts = splitText(sides[0], '/');
  const auto number = [&](std::size_t i) { return wholeNumber(words.at(i)); };
  const std::string& action = words.at(0);
  Step step{texts.at(0)};
  // The last word is the map for every action. In "kill 1 5 3", `who` is 1, `count` is 5 and `map`
  // is 3.
  step.map = wholeNumber(words.back());
  if (action == "talk") return step.kind = Step::Talk, step.who = number(1), step;
  if (action == "kill") return step.kind = Step::Kill, step.who = number(1), step.count = number(2), step;
  if (action == "see") return step.kind = Step::See, step;
  if (action == "grow") return step.kind = Step::Grow, step;
  if (action == "use") return step.kind = Step::Use, step.item = number(1), step;
  if (action == "answer") {
    // The item comes before `who` here: "answer 2 7 4" gives item 2, who 7 and map 4.
    step.kind = Step::Answer, step.who = number(2), step.item = number(1);
    // The left side is split at "/": its first piece is the text of the step, the others are the
    // answers.
    step.answers.assign(texts.begin() + 1, texts.end());
    return step;
  }
  // The other actions have returned by now, so what remains is "buy", "fetch" or an error that
  // names the row.
  if (action != "buy" && action != "fetch") throw std::runtime_error(row.where + ": unknown step");
  step.kind = action == "buy" ? Step::Buy : Step::Fetch;
  step.item = number(1), step.count = number(2), step.who = number(3);
  return step;
}

std::vector<TaskKind> readTasks(const std::string& path) {
  std::vector<TaskKind> tasks;
  for (const Row& r : readTable(path)) {
    const auto [item, count] = pairOf(r.text(3));
    // The reference stays valid while the steps are added, because `tasks` itself doesn't grow
    // until the next row.
    TaskKind& task =
        tasks.emplace_back(TaskKind{r.number(0), r.number(1), r.number(2), item, count, r.text(4), r.text(5), {}});
    for (const std::string& line : splitText(r.text(6), ';')) task.steps.push_back(taskStep(r, line));
  }
  return tasks;
}

std::map<int, std::vector<int>> readShops(const std::string& path) {
  std::map<int, std::vector<int>> shops;
  for (const Row& r : readTable(path)) {
    // Several rows with the same number add to one shop, in the order of the file.
    for (const std::string& item : r.list(1)) shops[r.number(0)].push_back(wholeNumber(item));
  }
  return shops;
}

std::map<int, std::map<char, int>> readLegend(const std::string& path) {
  std::map<int, std::map<char, int>> legend;
  for (const Row& r : readTable(path)) {
    const std::vector<std::string> words = r.list(1);
    // The words form pairs of a character and its number: "a", "5", "b", "12" maps a to 5 and b to
    // 12. A last word without a partner is ignored.
    for (std::size_t i = 0; i + 1 < words.size(); i += 2) legend[r.number(0)][words[i][0]] = wholeNumber(words[i + 1]);
  }
  return legend;
}

std::map<int, MapKind> readMaps(const std::string& folder) {
  const std::map<int, std::map<char, int>> legend = readLegend(folder + "/legend.txt");
  std::map<int, MapKind> maps;
  for (const auto& file : std::filesystem::directory_iterator(folder + "/maps")) {
    if (file.path().extension() != ".txt") continue;
    // The file name is the id of the map: "22.txt" becomes map 22. The order in which the folder
    // lists its files is therefore of no importance.
    maps[wholeNumber(file.path().stem().string())] = readMap(file.path().string(), legend);
  }
  return maps;
}

}  // namespace

Content Content::load(const std::string& folder) {
  Content c;
  c.items = readItems(folder + "/items.txt");
  c.options = readOptions(folder + "/options.txt");
  // Gets the whole Content, because its one table fills both `skills` and `classes`.
  readSkills(folder + "/skills.txt", c);
  c.states = readStates(folder + "/states.txt");
  c.mobs = readMobs(folder + "/monsters.txt");
  c.npcs = readNpcs(folder + "/npcs.txt");
  c.tasks = readTasks(folder + "/tasks.txt");
  c.parts = readParts(folder + "/parts.txt");
  c.effects = readEffects(folder + "/effects.txt");
  c.shops = readShops(folder + "/shops.txt");
  c.maps = readMaps(folder);
  return c;
}

}  // namespace practice
