#include "auto/AutoRecovery.h"

#include <cstdlib>
#include <utility>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "map/ClientRegionTravel.h"
#include "map/Passes.h"
#include "map/route.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "world/characters/Char.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int reviveMs = 1500, paidTries = 2, wakeMs = 3000;
// After several deaths in a row, each soon after arriving or being revived, the character rests in the village: another
// player is probably waiting for it, and each death may cost experience.
constexpr int shortLifeMs = 20000, shortLives = 5;
constexpr int suicideMs = 3000;  // a death within this time after NoteSuicide() counts as on purpose
constexpr int stuckMs = 30000, noItemMs = 5000, leastMove = 24;
constexpr int returnItems[] = {36, 34};
constexpr int monstersMs = 1500;

struct State {
  Weak<Char> owner;
  bool isDead = false, isPaid = false;  // isPaid: gold is paid to revive the character in place
  std::int64_t suicideUntil = 0;
  int tries = 0;  // paid attempts to revive the character since it died
  RetryLimit lives{shortLives};
  Weak<Auto> mode;  // the mode in which `lives` has counted the deaths
  int lifeMap = -1, deathMap = -1;
  std::int64_t cameAt = 0;  // when the character came to lifeMap or was revived there
  std::int64_t nextRevive = 0, awakeAt = 0, nextMonsters = 0;
  int x = 0, y = 0, map = -1, zone = -1;  // the character's last position, to see if it is stuck
  std::int64_t stuckAt = 0;               // when the character will count as stuck
};

// True if gold should be paid to revive the character in place. Not after a death on purpose if the character can walk
// back, and not after too many deaths in a row.
bool isWorthGold(State& s, const Char& own) {
  const auto& settings = ClientSettings::getPreferences();
  const auto mode = Handle::GetCurrentAuto();
  const bool wantsVillage = AutoStoneRefine::IsBusy() || (mode && mode->RevivesInVillage());
  const bool isOnPurpose = steadyMs() < s.suicideUntil;
  const bool walksBack = isOnPurpose && !ClientRegionTravel::covers(s.deathMap);
  if (steadyMs() >= s.cameAt + shortLifeMs) s.lives = RetryLimit(shortLives);
  const bool isInVain = !isOnPurpose && s.lives.next(0) != RetryLimit::Ask;
  return settings.HoiSinhLuong && own.goldBars > 0 && !wantsVillage && !walksBack && !isInVain;
}

void revive(State& s, const Char& own) {
  if (!std::exchange(s.isDead, true)) {
    s.tries = 0;
    s.nextRevive = 0;
    s.deathMap = TileMap::getMapId();
    onLeavingHome();
    s.isPaid = isWorthGold(s, own);
  }
  if (steadyMs() < s.nextRevive) return;
  s.nextRevive = steadyMs() + reviveMs;
  ClientAutoFlow::ResetGate();
  if (!s.isPaid || s.tries++ >= paidTries) return Service::GetCurrent()->returnToVillage();
  Service::GetCurrent()->reviveInPlace();
}

bool hasMoved(const State& s, const Char& own) {
  return s.map != TileMap::getMapId() || s.zone != TileMap::getZoneId() || std::abs(own.x - s.x) > leastMove ||
         std::abs(own.y - s.y) > leastMove;
}

// Frees a stuck character with an item that takes it to a village.
void useReturnItem(State& s) {
  s.stuckAt = steadyMs() + noItemMs;
  for (int kind : returnItems) {
    if (!Passes::Use(kind)) continue;
    TileMap::stopTravel();
    ClientAutoFlow::ResetGate();
    s.stuckAt = steadyMs() + stuckMs;
    return;
  }
}

// A character counts as stuck if it hasn't moved for 30 s on a journey.
void freeWhenStuck(State& s, const Char& own) {
  if (!TileMap::isTravelling() || hasMoved(s, own)) {
    s.x = own.x, s.y = own.y, s.map = TileMap::getMapId(), s.zone = TileMap::getZoneId();
    s.stuckAt = steadyMs() + stuckMs;
  } else if (steadyMs() >= s.stuckAt) {
    useReturnItem(s);
  }
}

AutoStep::Result tick() {
  const auto own = Char::ownChar();
  auto& s = tab<State>();
  if (!(s.owner.get() == own) || !AdvancedAuto::IsAnyAutoActive()) {
    s = {};
    s.owner = own;
    s.stuckAt = steadyMs() + stuckMs;
  }
  if (!AdvancedAuto::IsAnyAutoActive()) return AutoStep::GoOn;
  const auto mode = Handle::GetCurrentAuto();
  if (!(s.mode.get() == mode)) s.mode = mode, s.lives = RetryLimit(shortLives);
  if (Auto::IsCharDead(*own)) {
    revive(s, *own);
  } else {
    const bool isRevived = std::exchange(s.isDead, false);
    if (isRevived) s.awakeAt = steadyMs() + wakeMs;
    if (isRevived || s.lifeMap != TileMap::getMapId()) s.lifeMap = TileMap::getMapId(), s.cameAt = steadyMs();
    if (s.deathMap != TileMap::getMapId()) s.awakeAt = 0;
    freeWhenStuck(s, *own);
  }
  return AutoStep::GoOn;
}

// After too many deaths, the character rests in the village for ten minutes, or until the player acts or a mode starts.
AutoStep::Result rest() {
  const bool isResting = tab<State>().lives.isResting() && AdvancedAuto::IsAnyAutoActive();
  if (!isResting || isHuntingGround(TileMap::getMapId())) return AutoStep::GoOn;
  Handle::ShowWaitReason("bị giết liên tục, nghỉ ở làng");
  return AutoStep::Items;
}
const At playerActive{Moment::PlayerActive, "rest after many deaths",
                      [] { tab<State>().lives = RetryLimit(shortLives); }};

// On the maps of isSpecialAreaMap(), new monsters only appear on request.
AutoStep::Result askForMonsters() {
  auto& next = tab<State>().nextMonsters;
  const bool isWanted = TileMap::isSpecialAreaMap(TileMap::getMapId()) && AdvancedAuto::IsAnyAutoActive() &&
                        ClientSettings::getPreferences().ChuyenMapHetBoss;
  if (!isWanted || steadyMs() < next || Char::isMapChangeRequested() || !Session_ME::isCurrentConnected() ||
      Char::ownChar()->skillPaint)
    return AutoStep::GoOn;
  for (auto& mob : GameScr::getMobs())
    if (mob && mob->isAlive()) return AutoStep::GoOn;
  next = steadyMs() + monstersMs;
  Service::GetCurrent()->reportNoMobsLeft(TileMap::getMapId());
  return AutoStep::GoOn;
}

const AutoStep steps[] = {{AutoStep::Recovery, "recovery", tick},
                          {AutoStep::RestAfterDeaths, "rest after many deaths", rest},
                          {AutoStep::AreaMonsters, "monsters of the area", askForMonsters}};
}  // namespace

bool AutoRecovery::IsWakingUp() { return steadyMs() < tab<State>().awakeAt; }
void AutoRecovery::NoteSuicide() { tab<State>().suicideUntil = steadyMs() + suicideMs; }
