// Experience, levels, classes, skill points and potential points, and the values that depend on them, such as the
// attack.
#include <algorithm>

#include "rules.h"

namespace practice {
namespace {

// Turns experience into levels, and levels, potential points, items and effects into the values
// used in play. Levels and maximums are computed anew at each call and not stored, so the handlers
// change the points and then send the results. gainExp hands out points, and the two handlers
// spend them. The enumerators index Character::potentials and are also the stat numbers that the
// client sends.
enum Potential { Strength, Quickness, Health, Chakra };

// Sums through optionsOf, so growth from upgrades and set gems are included. The mount is kept
// apart from the worn items and is added separately.
int bonusFromItems(const Game& game, const Character& c, int bonus) {
  int sum = 0;
  const auto add = [&](const Item& item) {
    if (!item) return;
    for (const auto& [option, value] : optionsOf(game, item)) {
      if (option == bonus) sum += value;
    }
  };
  for (const Item& item : c.worn) add(item);
  add(c.mount);
  return sum;
}

int bonusFromStates(const Game& game, const Player& player, int bonus) {
  int sum = 0;
  for (const State& state : player.states) {
    if (game.content.states.at(std::size_t(state.kind)).bonus == bonus) sum += state.power;
  }
  return sum;
}

// Several messages share this run of fields. It returns the stream so that callers can go on
// writing in the order the client reads.
Out& levelValues(Out& out, const Game& game, const Character& c) {
  return out.s8(speedOf(game, c)).s32(maxHp(game, c)).s32(maxMp(game, c));
}

Out& potentials(Out& out, const Character& c) {
  return out.s16(c.potentials[0]).s16(c.potentials[1]).s32(c.potentials[2]).s32(c.potentials[3]);
}

void restoreAll(const Game& game, Character& c) {  // the client does the same when the new values arrive
  c.hp = maxHp(game, c);
  c.mp = maxMp(game, c);
}

void sendSkills(Game& game, Player& player) {
  Character& c = player.self;
  Out out(Cmd::Skills);
  levelValues(out, game, c).s16(c.skillPoints).s8(int(c.skills.size()));
  for (const auto& [skill, point] : c.skills) out.s16(skillId(skill, point));
  // A dead player must stay at 0 HP until revive.
  if (!player.dead) restoreAll(game, c);
  player.session.send(out);
}

// Gives the character the new skills of its class and level, with one point in each. False: there are none.
bool learnSkills(const Game& game, Character& c) {
  const std::size_t before = c.skills.size();
  for (std::size_t id = 0; id < game.content.skills.size(); id++) {
    const SkillKind& skill = game.content.skills[id];
    // try_emplace leaves a known skill as it is, so points already spent on it survive.
    if (skill.belongsTo(c.classId) && levelOf(c) >= skill.level) c.skills.try_emplace(int(id), 1);
  }
  return c.skills.size() > before;
}

void onAddPotential(Game& game, Player& player, Reader& in) {
  Character& c = player.self;
  const int stat = in.u8(), amount = in.s16();
  // The amount is signed on the wire. Without the lower bound a negative one would turn spent
  // points back into free ones.
  if (stat > Chakra || amount < 1 || amount > c.potentialPoints) return;
  if (c.classId == 0) return alert(player.session, "Bạn phải vào trường để tăng điểm");
  c.potentials[std::size_t(stat)] += amount;
  c.potentialPoints -= amount;
  Out out(Cmd::PotentialPoints);
  // Written after the points have moved, so the message carries the new maximums.
  potentials(levelValues(out, game, c).s16(c.potentialPoints), c);
  if (!player.dead) restoreAll(game, c);
  player.session.send(out);
  countSpentPoints(game, player);
}

void onAddSkillPoints(Game& game, Player& player, Reader& in) {
  Character& c = player.self;
  const int id = in.s16(), amount = in.u8();
  const auto known = c.skills.find(id);
  if (known == c.skills.end() || amount < 1 || amount > c.skillPoints) return;
  const SkillKind& skill = game.content.skill(id);
  // With 3 points of 10, left is 7: adding 7 passes, and adding 8 is refused. The level check
  // below uses the point that would be reached, not the present one.
  const int point = known->second + amount, left = skill.maxPoint - known->second;
  if (left == 0) return alert(player.session, "Kỹ năng đã đạt cấp tối đa");
  if (amount > left) return alert(player.session, "Kỹ năng chỉ còn nâng được " + std::to_string(left) + " cấp");
  if (levelOf(c) < skill.levelFor(point)) return alert(player.session, "Level của bạn không đủ");
  known->second = point;
  c.skillPoints -= amount;
  sendSkills(game, player);
}

const InGameHandlers rows{{Cmd::PotentialPoints, onAddPotential}, {Cmd::SkillPoints, onAddSkillPoints}};

}  // namespace

// Experience is a running total, and the cost of each level is subtracted in turn. If the first
// two levels cost 100 and 200, a total of 350 gives level 2 with 50 left over. The level stops at
// levelCount however much is left.
int levelOf(const Character& c) {
  std::int64_t left = c.exp;
  int level = 0;
  while (level < levelCount && left >= expForLevel(level)) left -= expForLevel(level++);
  return level;
}

// Level 10 with 20 points in Health and no bonuses gives 50 + 250 + 120 = 420.
int maxHp(const Game& game, const Character& c) {
  return 50 + 25 * levelOf(c) + 6 * c.potentials[Health] + bonusFromItems(game, c, MaxHp);
}

int maxMp(const Game& game, const Character& c) {
  return 30 + 12 * levelOf(c) + 5 * c.potentials[Chakra] + bonusFromItems(game, c, MaxMp);
}

int speedOf(const Game& game, const Character& c) { return 4 + bonusFromItems(game, c, Speed); }

// Takes the Player, not just the Character, because temporary effects belong to the player.
int attackOf(const Game& game, const Player& player) {
  const Character& c = player.self;
  return 6 + 3 * levelOf(c) + c.potentials[Strength] + bonusFromItems(game, c, Attack) +
         bonusFromStates(game, player, Attack);
}

int defenceOf(const Game& game, const Player& player) {
  const Character& c = player.self;
  // Integer division: 14 points of Quickness give 2, and fewer than 5 give nothing.
  return c.potentials[Quickness] / 5 + bonusFromItems(game, c, Defence) + bonusFromStates(game, player, Defence);
}

void gainExp(Game& game, Player& player, int amount) {
  Character& c = player.self;
  const int before = levelOf(c);
  c.exp += amount;
  player.session.send(Out(Cmd::Exp).s64(amount));
  // One reward can span several levels. Two levels at once give 10 potential points and 2 skill
  // points.
  const int gained = levelOf(c) - before;
  if (gained < 1) return;

  c.potentialPoints += 5 * gained;
  c.skillPoints += gained;
  // Must follow the change of experience, because it compares the new level with what each skill
  // requires.
  const bool learned = learnSkills(game, c);
  Out out(Cmd::LevelChange);
  potentials(levelValues(out, game, c).s64(c.exp).s16(c.skillPoints).s16(c.potentialPoints), c);
  player.session.send(out);
  toAll(*player.place, Out(Cmd::PlayerLevel).s32(c.id).s32(c.hp).s32(maxHp(game, c)).u8(levelOf(c)), &player);
  // sendSkills restores HP and MP itself, so the steps below are for a level without new skills.
  if (learned) return sendSkills(game, player);
  if (player.dead) return;
  setHp(game, player, maxHp(game, c));
  setMp(game, player, maxMp(game, c));
}

void changeClass(Game& game, Player& player, int classId) {
  Character& c = player.self;
  for (auto skill = c.skills.begin(); skill != c.skills.end();) {
    const bool stays = game.content.skill(skill->first).belongsTo(classId);
    // The first point of a skill came free from learnSkills, so it isn't refunded: a skill at 4
    // returns 3 points.
    if (!stays) c.skillPoints += skill->second - 1;
    // erase returns the next element, which is why the loop header has no step of its own.
    skill = stays ? std::next(skill) : c.skills.erase(skill);
  }
  // Set before learnSkills, which picks the skills by this class.
  c.classId = classId;
  learnSkills(game, c);
  Out out(Cmd::ClassChange);
  potentials(levelValues(out, game, c), c).s8(classId).s16(c.skillPoints).s16(c.potentialPoints);
  player.session.send(out);
  sendSkills(game, player);
}

}  // namespace practice
