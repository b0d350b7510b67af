// Fights between players: duels that both players have accepted, hunts that one player declares, and the PK modes.
// Killing a player who is at peace brings a PK point.
#include <algorithm>
#include <cstdlib>

#include "rules.h"

namespace practice {
namespace {

// The numbers travel in the client's messages, and 2 is not accepted. Two Willing players may
// fight each other, while Everybody on one side is enough, even against a Peaceful player.
enum Mode { Peaceful = 0, Willing = 1, Everybody = 3 };
constexpr const char* pkPointsMark = "aggression";
constexpr int mostPkPoints = 100;

// Hunts and fight modes have no effect on these maps; only an accepted duel goes on there.
bool isVillage(const Place& place) {
  constexpr int villages[] = {1, 10, 17, 22, 27, 32, 38, 43, 48, 72};
  return std::count(std::begin(villages), std::end(villages), place.map) > 0;
}

// The order of the checks decides. A duel comes first, so it works in villages and between members
// of a party. A hunt counts for both sides, so the prey may strike back, and it also overrides the
// party. The modes are compared last: Willing against Peaceful gives false, Everybody against
// Peaceful gives true.
bool mayFight(const Player& one, const Player& other) {
  const Fight &a = one.fight, &b = other.fight;
  if (a.opponent == other.self.id) return true;
  if (isVillage(*one.place)) return false;
  if (a.prey == other.self.id || b.prey == one.self.id) return true;
  if (one.party > 0 && one.party == other.party) return false;
  return a.mode == Everybody || b.mode == Everybody || (a.mode == Willing && b.mode == Willing);
}

// Stores the points in the character's marks and tells only this player. Callers keep the value
// from 0 to mostPkPoints, which also fits the signed byte of the message.
void setPkPoints(Player& player, int points) {
  player.self.marks[pkPointsMark] = points;
  player.session.send(Out(Cmd::ClanPkPoints).s8(points));
}

// A Peaceful player who hunts the other one is not at peace with that player, so killing such a
// hunter costs the prey no PK point.
bool isAtPeace(const Player& player, const Player& with) {
  return player.fight.mode == Peaceful && player.fight.prey != with.self.id;
}

// Ends a duel, if there is one. hp: the HP that the loser has left, or 0 if the duel ends without a winner.
void endDuel(Game& game, Player& loser, int hp) {
  // Both players hold the other's id, so both sides must be cleared. If the opponent is no longer
  // online, only the loser's side is left to clear and no message goes out.
  Player* winner = game.online(loser.fight.opponent);
  loser.fight.opponent = 0;
  if (!winner) return;
  winner->fight.opponent = 0;
  toAll(*loser.place, Out(Cmd::DuelEnd).s32(loser.self.id).s32(winner->self.id).s32(hp));
}

// Does nothing without a hunt, so callers need not check first and the zone gets no needless
// message.
void endHunt(Player& hunter) {
  if (hunter.fight.prey == 0) return;
  hunter.fight.prey = 0;
  toAll(*hunter.place, Out(Cmd::HuntOver).s32(hunter.self.id));
}

// Ids come from the client, so everything is checked again here: the other player must be online,
// in the same zone and not the player himself, and both must be alive. Otherwise the result is
// null.
Player* findOpponent(Game& game, const Player& player, int id) {
  Player* other = game.online(id);
  return other && other != &player && other->place == player.place && !other->dead && !player.dead ? other : nullptr;
}

// Only the invitation is stored here; the duel starts in onAccept. The invited player remembers
// one challenger, so a later challenge replaces an earlier one, which can then no longer be
// accepted.
void challenge(Player& player, Player& other) {
  if (player.fight.opponent > 0 || other.fight.opponent > 0)
    return notice(player, other.self.name + " đang bận tỷ thí");
  other.fight.asked = player.self.id;
  other.session.send(Out(Cmd::AskDuel).s32(player.self.id));
}

// Returns the player who was chosen in the menu. Null, with a message, if one of the two players is dead or has left
// the zone.
Player* chosenOpponent(Game& game, Player& player, int id) {
  Player* other = findOpponent(game, player, id);
  if (!other) notice(player, "Không thể giao đấu với người này lúc này");
  return other;
}

void onChallenge(Game& game, Player& player, Reader& in) {
  if (Player* other = chosenOpponent(game, player, in.s32())) challenge(player, *other);
}

void onAccept(Game& game, Player& player, Reader& in) {
  // The challenger may have died, left or begun another duel since asking, so his state is checked
  // anew. The comparison with asked stops a client from starting a duel to which it was not
  // invited.
  Player* other = findOpponent(game, player, in.s32());
  if (player.fight.opponent > 0) return;
  if (!other || player.fight.asked != other->self.id || other->fight.opponent > 0)
    return notice(player, invitationOver);
  // The invitation is used up, and the opponents are set on both sides, as mayFight and endDuel
  // rely on the pair being symmetric.
  player.fight.asked = 0;
  player.fight.opponent = other->self.id;
  other->fight.opponent = player.self.id;
  toAll(*player.place, Out(Cmd::AcceptDuel).s32(other->self.id).s32(player.self.id));
}

// Needs no consent from the prey. A hunter has one prey at a time, so an earlier hunt is ended,
// and announced as over, before the new one is set.
void hunt(Player& hunter, Player& prey) {
  if (isVillage(*hunter.place)) return notice(hunter, "Không thể cừu sát trong làng");
  endHunt(hunter);
  hunter.fight.prey = prey.self.id;
  hunter.session.send(Out(Cmd::HuntBegins).s32(prey.self.id));
  prey.session.send(Out(Cmd::HuntPlayer).s32(hunter.self.id));
  auto& enemies = prey.self.enemies;
  // Erasing the name first keeps it unique and moves it to the end: with enemies A, B, a new hunt
  // by A gives B, A.
  std::erase(enemies, hunter.self.name);
  enemies.push_back(hunter.self.name);
}

void onHunt(Game& game, Player& player, Reader& in) {
  if (Player* other = chosenOpponent(game, player, in.s32())) hunt(player, *other);
}

void onMode(Game& game, Player& player, Reader& in) { setFightMode(game, player, in.s8()); }

// Compares only the horizontal distance; at equal distance the player who comes first in the
// zone's list stays chosen. findOpponent leaves out the player himself and the dead.
Player* nearestPlayer(Game& game, Player& player) {
  Player* found = nullptr;
  for (Player* other : player.place->players) {
    const bool isNearer = !found || std::abs(other->x - player.x) < std::abs(found->x - player.x);
    if (findOpponent(game, player, other->self.id) && isNearer) found = other;
  }
  if (!found) notice(player, "Ở đây không có ai khác");
  return found;
}

const InGameHandlers rows{
    {Cmd::AskDuel, onChallenge}, {Cmd::AcceptDuel, onAccept}, {Cmd::HuntPlayer, onHunt}, {Cmd::PkMode, onMode}};

}  // namespace

// A character without the mark has 0 points; looking it up with find adds no entry.
int pkPointsOf(const Character& c) {
  const auto mark = c.marks.find(pkPointsMark);
  return mark == c.marks.end() ? 0 : int(mark->second);
}

// Returns false, and sends nothing, if there was no point to remove.
bool removePkPoint(Player& player) {
  const int points = pkPointsOf(player.self);
  if (points > 0) setPkPoints(player, points - 1);
  return points > 0;
}

// A blow takes at least 1 HP, even if the defence is higher. In a duel the HP stop at 1: with 30
// HP and 40 damage, left is -10, the HP become 1 and the duel ends. Outside a duel the same blow
// leaves 0 and kills. The message still reports the full damage of 40.
void hurtPlayer(Game& game, Player& player, Player& other, int blow) {
  if (other.dead || &other == &player || !mayFight(player, other)) return;
  const bool isDuel = player.fight.opponent == other.self.id;
  const int damage = std::max(1, blow - defenceOf(game, other));
  const int left = other.self.hp - damage, least = isDuel ? 1 : 0;  // a duel doesn't kill
  other.lastHurt = game.now;
  other.self.hp = std::max(least, left);
  toAll(*other.place,
        Out(Cmd::PlayerVitals).s32(other.self.id).s32(other.self.hp).s32(damage).s32(other.self.mp).s32(0));
  if (left > least) return;
  if (isDuel) return endDuel(game, other, other.self.hp);
  // Judged before kill, while the victim's mode and prey are still those at the time of the blow.
  if (isAtPeace(other, player)) setPkPoints(player, std::min(pkPointsOf(player.self) + 1, mostPkPoints));
  kill(game, other);
}

// Ends the player's own duel without a winner, his hunt, and the hunts for him by others in the
// zone. It goes through player.place, so that must still be the zone where they are.
void stopFighting(Game& game, Player& player) {
  endDuel(game, player, 0);
  endHunt(player);
  for (Player* other : player.place->players) {
    if (other->fight.prey == player.self.id) endHunt(*other);
  }
}

// The mode may come straight from a client, so unknown numbers are ignored. Going back to Peaceful
// also ends the player's hunt, which would otherwise still let him attack the prey.
void setFightMode(Game&, Player& player, int mode) {
  if (mode != Peaceful && mode != Willing && mode != Everybody) return;
  if (mode == Peaceful) endHunt(player);
  player.fight.mode = mode;
  toAll(*player.place, Out(Cmd::PlayerPkMode).s32(player.self.id).s8(mode));
}

// The roles are swapped here and in beHunted: the nearest player becomes the challenger or hunter,
// and the player who asked for it is the target.
void beChallenged(Game& game, Player& player, int) {
  if (Player* other = nearestPlayer(game, player)) challenge(*other, player);
}

void beHunted(Game& game, Player& player, int) {
  if (Player* other = nearestPlayer(game, player)) hunt(*other, player);
}

}  // namespace practice
