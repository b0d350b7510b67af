// While automatic play is on, keeps the current account's character away from bosses, elites, chiefs and beasts, except
// in the modes AutoFoundBoss and AutoTaThu, which hunt them. The character attacks neither them nor monsters near them.
// Preferences: AvoidEliteBoss, AvoidDistanceX and AvoidDistanceY (1 to 2000 pixels to each side).
#include <algorithm>
#include <cstdlib>
#include <optional>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/auto_busy.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/quests/AutoTaThu.h"
#include "auto/steps/AutoMobAvoid.h"
#include "game/fight/focus.h"
#include "panel/GameScr.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/monsters/Mob.h"
#include "world/vetoes.h"

namespace {
using namespace AutoMobAvoid;
constexpr int searchMs = 500, settleMs = 300;
// A refuge is sought 48 pixels beyond the distance to keep, and at least 24 pixels inside the
// map's edges.
constexpr int beyond = 48, fromEdge = 24;
constexpr int widest = 2000;

// Until holdUntil, the character stays put and attacks are vetoed, even if it already stands on
// safe ground.
struct State {
  std::int64_t nextSearch = 0, holdUntil = 0;
  bool isTrapped = false;  // found no safe place, so the character goes on as before
};
struct Point {
  int x, y;
};

// Forces the settings into range: 0 becomes 1, and 5000 becomes 2000.
Point distanceToKeep() {
  const auto& settings = ClientSettings::getPreferences();
  return {std::clamp(settings.AvoidDistanceX, 1, widest), std::clamp(settings.AvoidDistanceY, 1, widest)};
}

bool isDangerous(const Mob& mob) { return mob.isAlive() && mob.isSpecial(); }

bool isEnabled() {
  const bool isAfterThem = Handle::GetRunning<AutoFoundBoss>() || Handle::GetRunning<AutoTaThu>();
  return ClientSettings::getPreferences().AvoidEliteBoss && !isAfterThem && AdvancedAuto::IsAnyAutoActive();
}

bool isInside(int x, int y) {
  return x >= fromEdge && y >= fromEdge && x <= TileMap::getPixelWidth() - fromEdge &&
         y <= TileMap::getPixelHeight() - fromEdge;
}

// The ground found can differ from the point asked for, so the edge and the monsters are checked
// for the ground itself.
std::optional<Point> safeGroundAt(int x, int y) {
  Point p{};
  const bool isSafe =
      isInside(x, y) && TileMap::findStandPoint(x, y, p.x, p.y) && isInside(p.x, p.y) && IsSafePoint(p.x, p.y);
  return isSafe ? std::optional(p) : std::nullopt;
}

// The nearest safe ground beside, above or below one of the dangerous monsters.
std::optional<Point> findRefuge(const Char& own) {
  std::optional<Point> best;
  std::int64_t bestDistance = 0;
  const auto [reachX, reachY] = distanceToKeep();
  // With a distance of 200 and a monster at x = 1000, the candidates lie at x = 752 and 1248.
  const int dx = reachX + beyond, dy = reachY + beyond;
  for (auto& mob : GameScr::getMobs()) {
    if (!mob || !isDangerous(*mob)) continue;
    const int left = mob->getX() - dx, right = mob->getX() + dx, top = mob->getY() - dy, bottom = mob->getY() + dy;
    // The first four points keep one of the character's own coordinates; the corners change both.
    // Each must be safe from all dangerous monsters, not just this one.
    for (auto [x, y] : {Point{left, own.y},
                        {right, own.y},
                        {own.x, top},
                        {own.x, bottom},
                        {left, top},
                        {left, bottom},
                        {right, top},
                        {right, bottom}}) {
      const auto ground = safeGroundAt(x, y);
      if (!ground) continue;
      const std::int64_t ax = ground->x - own.x, ay = ground->y - own.y, distance = ax * ax + ay * ay;
      // Ground where the character already stands is no escape. On equal distances the first one
      // found stays.
      if (distance == 0 || (best && distance >= bestDistance)) continue;
      best = ground;
      bestDistance = distance;
    }
  }
  return best;
}

void flee(State& s, Char& own) {
  const bool isDue = steadyMs() >= s.nextSearch;
  const auto refuge = isDue ? findRefuge(own) : std::nullopt;
  // Both assignments belong to the if. Between searches, isTrapped therefore keeps the last
  // result, although refuge is empty then.
  if (isDue) s.nextSearch = steadyMs() + searchMs, s.isTrapped = !refuge;
  if (s.isTrapped) return;  // the character can't get away, so it keeps its target
  GameScr::clearFocus();
  // Reached between two searches: the target is dropped, but there is no new place to go to.
  if (!refuge) return;
  own.currentMove = nullptr;
  if (Char::stepToStandPoint(refuge->x, refuge->y)) s.holdUntil = steadyMs() + settleMs;
}

const AutoStep step{AutoStep::KeepAway, "keep away", [] { return KeepAway() ? AutoStep::End : AutoStep::GoOn; }};
// The first veto stops all attacks during an escape. The second concerns the focused monster only,
// and also applies when none is focused while avoidance is on.
const Veto vetoes[] = {{Act::Attack, MustKeepAway},
                       {Act::AttackMob, [] { return !IsSafeTarget(Char::ownChar()->mobFocus.get()); }}};
}  // namespace

bool AutoMobAvoid::KeepAway() {
  if (!isEnabled() || ClientAutoFlow::IsBusy() || GameScr::isAutoBusy() || GameScr::isHutPickActive()) return false;
  auto& s = tab<State>();
  const auto own = Char::ownChar();
  // On safe ground, still reports true until the pause after the last step is over.
  if (IsSafePoint(own->x, own->y)) return steadyMs() < s.holdUntil;
  flee(s, *own);
  return !s.isTrapped;
}

// The danger zone is a rectangle including its border: with both distances 200, a monster 200
// pixels away on both axes is too near, but 201 on either axis is enough.
bool AutoMobAvoid::IsSafePoint(int x, int y) {
  if (!isEnabled()) return true;
  const auto [reachX, reachY] = distanceToKeep();
  return std::ranges::none_of(GameScr::getMobs(), [&](auto& mob) {
    return mob && isDangerous(*mob) && std::abs(mob->getX() - x) <= reachX && std::abs(mob->getY() - y) <= reachY;
  });
}

bool AutoMobAvoid::IsSafeTarget(const Ref<Mob>& mob) {
  if (!isEnabled()) return true;
  // Both the monster's present place and its home must be clear of dangerous monsters. A null
  // target is refused here, but accepted above when avoidance is off.
  return mob && !isDangerous(*mob) && IsSafePoint(mob->getX(), mob->getY()) && IsSafePoint(mob->homeX, mob->homeY);
}

// Answers for the veto without moving the character or changing the state. A trapped character may
// attack once the pause is over, since it can't get away.
bool AutoMobAvoid::MustKeepAway() {
  if (!isEnabled() || GameScr::isAutoBusy()) return false;
  const auto own = Char::ownChar();
  const auto& s = tab<State>();
  return steadyMs() < s.holdUntil || (!s.isTrapped && !IsSafePoint(own->x, own->y));
}
