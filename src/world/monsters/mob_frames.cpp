/*
 * Picks picture numbers from fixed tables by template and tick, without changing the monster.
 * Animated poses go through frameAt(), which looks for the first range that holds the template and
 * cycles through its row. Fixed poses go through choose(), which searches lists of templates and
 * takes a default from its caller. Attack frames are computed from a cycle of five ticks instead.
 * A new template needs an entry wherever the default doesn't suit it.
 */
#include "world/monsters/mob_frames.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <vector>

#include "world/monsters/MobTemplate.h"

namespace {
using Row = std::vector<int>;

struct Rule {
  int from, to;  // range of monster templates
  Row frames;
};

// Holds each frame for two ticks. It must stay above the rule tables, which copy it during static
// initialization, in the order of definition.
const Row doubled{0, 0, 1, 1, 2, 2, 3, 3};

const std::vector<Rule> moveRules{
    {168, 168, {3, 4, 5, 6}},
    {170, 170, {2, 2, 2, 2, 3, 3, 3, 3}},
    {171, 172, {0, 1}},
    {173, 173, {3, 4, 5}},
    {175, 175, {3, 3, 4, 4, 5, 5}},
    {177, 177, {3, 4, 5}},
    {178, 178, {0, 1, 2, 3, 4}},
    {179, 179, {3, 4, 5}},
    {180, 180, {4, 5, 6}},
    {182, 183, {0, 1}},
    {184, 184, {3, 3, 4, 4, 5, 5}},
    {185, 186, {0, 1, 2}},
    {187, 187, {5, 6, 7, 8}},
    {188, 190, {0, 1, 2}},
    {191, 191, {3, 4, 5, 6}},
    {192, 192, {0, 1, 2}},
    {193, 193, {0, 1, 2, 3}},
    {194, 197, {0, 1, 2}},
    {202, 202, {0, 1, 2}},
    {205, 205, {0, 0, 1, 1, 2, 2}},
    {206, 206, {0, 0, 1, 1, 2, 2, 3, 3, 4, 4}},
    {207, 218, doubled},
    {219, 220, {0, 1}},
};
const std::vector<Rule> idleRules{{168, 218, doubled}};
// An empty row gives -1. The other rows all contain frame 1, the one on which updateHiding() ends
// the hiding.
const std::vector<Rule> riseRules{
    {168, 168, {5, 4, 3, 2, 1}}, {169, 174, {}}, {175, 177, {5, 4, 3, 2, 1}}, {178, 178, {}},
    {179, 179, {5, 4, 3, 2, 1}}, {180, 212, {}}, {213, 222, doubled},
};

// Templates without a rule show frame 0.
int frameAt(const std::vector<Rule>& rules, int templateId, int tick) {
  for (auto& r : rules) {
    if (templateId < r.from || templateId > r.to) continue;
    // Tick 7 in a row of three gives index 1. The test for an empty row has to come first, or this
    // would divide by zero.
    return r.frames.empty() ? -1 : r.frames[std::size_t(tick) % r.frames.size()];
  }
  return 0;
}

struct Choice {
  std::vector<int> templates;
  int frame;
};

int choose(const std::vector<Choice>& choices, int templateId, int otherwise) {
  for (auto& c : choices)
    if (std::ranges::count(c.templates, templateId) > 0) return c.frame;
  return otherwise;
}
}  // namespace

int moveFrame(const Mob& m, int tick) { return frameAt(moveRules, m.templateId, tick); }
int idleFrame(const Mob& m, int tick) { return frameAt(idleRules, m.templateId, tick); }
int riseFrame(const Mob& m, int tick) { return frameAt(riseRules, m.templateId, tick); }

int attackFrame(const Mob& m, int tick) {
  static constexpr std::array skipping{0, 2, 3, 4, 5};
  const int a = tick % 5;
  switch (m.templateId) {
    case 168:
    case 177: return a + 1;
    case 174: return a + 5;
    case 175:
    case 179: return skipping[std::size_t(a)];
    case 176: return a + 2;
    // Frames 5 to 8, then frame 0 in the fifth tick.
    case 178: return a < 4 ? a + 5 : 0;
    default: return 0;
  }
}

int hurtFrame(const Mob& m) {
  static const std::vector<Choice> bosses{{{203, 204}, 9}, {{139}, 4}, {{160}, 12}};
  static const std::vector<Choice> any{{{169, 170, 171, 172, 182, 209, 210}, 3},
                                       {{141}, 13},
                                       {{168, 176, 177, 179, 180}, 7},
                                       {{173, 184}, 6},
                                       {{178, 181, 185, 202}, 4},
                                       {{174}, 10},
                                       {{183}, 5},
                                       {{175}, 8}};
  // The list for any monster wins over the boss default: a boss of template 168 gets 7, one of 203
  // gets 9, an unlisted boss 10.
  return choose(any, m.templateId, m.isBoss ? choose(bosses, m.templateId, 10) : 2);
}

int deathFrame(const Mob& m) {
  static constexpr std::array byTemplate{3, 7, 7, 6, 10, 8, 7, 7, 4, 7, 7, 4, 7, 4,
                                         6, 4, 3, 9, 4,  3, 3, 7, 4, 5, 4, 3, 3, 3};
  static const std::vector<Choice> choices{{{168, 176, 177, 179}, 7}, {{209, 210}, 6}};
  const int id = m.templateId, otherwise = m.isBoss ? 10 : 2;
  // The table covers 170 to 197, so 174 reads index 4, which is 10. Its entries for 171, 172 and
  // 182 aren't read; they keep the later ones in step.
  const bool isListed = id >= 170 && id <= 197 && id != 171 && id != 172 && id != 182;
  return choose(choices, id, isListed ? byTemplate[std::size_t(id - 170)] : otherwise);
}

int standFrame(const Mob& m) {
  static const std::vector<Choice> choices{
      {{173, 175, 176, 177, 179, 180, 181, 183, 184, 185, 209, 210}, 1}, {{168}, 6}, {{174}, 4}};
  return choose(choices, m.templateId, 0);
}

int attackStartIndex(const Mob& m, int tick) {
  static const std::vector<Choice> choices{{{168, 176, 177, 179}, 6},
                                           {{169, 171, 172, 182}, 2},
                                           {{170, 183, 193}, 4},
                                           {{175}, 7},
                                           {{181, 185, 188, 192, 194}, 3}};
  if (m.templateId == 174 || m.templateId == 187) return attackFrame(m, tick);
  return choose(choices, m.templateId, 0);
}

int sequenceFrame(const Mob& m, const Array<int>& sequence) {
  return m.seqIndex >= 0 && m.seqIndex < sequence.size() ? sequence[m.seqIndex] : m.frame;
}
