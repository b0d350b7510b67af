#include "auto/AutoRecovery.h"

#include <algorithm>
#include <cstdlib>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/bag/Passes.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/glory/AutoGlory.h"
#include "auto/steps/AutoEntryReturn.h"
#include "auto/steps/hunt_place.h"
#include "base/text.h"
#include "game/fight/auto_rules.h"
#include "game/fight/loot_walk.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "map/ClientRegionTravel.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "net/Session_ME.h"
#include "requests/Service.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Mob.h"
#include "world/Party.h"
#include "world/kinds.h"

namespace {
constexpr int reviveMs = 1500, paidTries = 2, wakeMs = 3000;
constexpr int shortLifeMs = 15000, shortLives = 3;  // paid for beside its killer: then none for a while, ever longer
constexpr int suicideMs = 3000;                     // until the server knows of it
constexpr int mostDeaths = 5, deadlyMs = 25000;     // each so soon after it came there: somebody waits for it
constexpr int restMs = 300000, mostRests = 6;       // ever longer
constexpr int healerMs = 6000;                      // a healer of the party has so long, before anything is paid
constexpr int stuckMs = 30000, noItemMs = 5000, aStep = 24;
constexpr int returnItems[] = {36, 34};
constexpr int monstersMs = 1500;

struct State {
  Weak<Char> owner;
  bool isDead = false, isOnPurpose = false;
  std::int64_t suicideUntil = 0;
  int tries = 0;              // in this death
  int deaths = 0, rests = 0;  // in a row
  int lifeMap = -1;
  std::int64_t cameAt = 0;  // there, or to life
  std::int64_t restUntil = 0;
  Weak<Auto> resting;  // another one is begun at once
  int livesInVain = 0;
  std::int64_t paidAt = -1, nextPaid = 0;  // -1: this life was free
  int deathMap = -1;
  std::int64_t diedAt = 0, nextRevive = 0, awakeAt = 0, nextMonsters = 0;
  int x = 0, y = 0, map = -1, zone = -1;  // where it last moved
  std::int64_t stuckAt = 0;               // when it will have stood there for too long
};

bool hasHealer(const Char& own) {
  return std::ranges::any_of(GameScr::getPartyMembers(), [&](auto& one) {
    const auto other = one->member.get();
    return one->classId == ClassId::healer && one->charId != own.charId && other && !Auto::IsCharDead(*other);
  });
}

// Behind a pass it would take another one.
bool hasFreeWayBackTo(int map) {
  return !TileMap::isLeftForGood(map) && !ClientRegionTravel::leadsTo(map) &&
         !AdvancedAuto::OpensMap(AdvancedAuto::ForbiddenPass, map);
}

void countLifeInVain(State& s) {
  const auto paidAt = std::exchange(s.paidAt, -1);
  if (paidAt < 0) return;
  s.livesInVain = steadyMs() < paidAt + shortLifeMs ? s.livesInVain + 1 : 0;
  if (s.livesInVain < shortLives) return;
  s.nextPaid = steadyMs() + std::int64_t{ClientAutoFlow::retryMs} * (s.livesInVain - shortLives + 1);
  InfoMe::showSystemMessage("Bị giết liên tục: tạm ngừng hồi sinh lượng.");
}

void countDeath(State& s) {
  if (s.isOnPurpose || AutoGlory::IsRunning() || TileMap::isArenaMap(s.deathMap)) return;
  if (++s.deaths < mostDeaths) return;
  s.deaths = 0;
  s.rests = std::min(s.rests + 1, mostRests);
  s.restUntil = steadyMs() + std::int64_t{restMs} * s.rests;
  s.resting = Handle::GetRunning<Auto>();
}

void revive(State& s, const Char& own) {
  if (!std::exchange(s.isDead, true)) {
    s.tries = 0;
    s.nextRevive = 0;
    s.diedAt = steadyMs();
    s.deathMap = TileMap::getMapId();
    s.isOnPurpose = steadyMs() < s.suicideUntil;
    AutoEntryReturn::NoteDeath();
    countLifeInVain(s);
    countDeath(s);
  }
  if (steadyMs() < s.nextRevive) return;
  s.nextRevive = steadyMs() + reviveMs;
  ClientAutoFlow::ResetGate();
  const auto mode = Handle::GetRunning<Auto>();
  const auto& settings = ClientSettings::getPreferences();
  const bool wantsVillage = AutoStoneRefine::IsBusy() || (mode && mode->WakesInVillage());
  const bool walksBack = s.isOnPurpose && settings.ReMap && hasFreeWayBackTo(s.deathMap);
  const bool mayStay = !wantsVillage && !walksBack && settings.HoiSinhLuong;
  if (mayStay && !settings.AttackParty && steadyMs() < s.diedAt + healerMs && hasHealer(own))
    return Handle::NoteWait("chờ hồi sinh");
  const bool pays = mayStay && own.goldBars > 0 && steadyMs() >= s.nextPaid && s.tries++ < paidTries;
  if (!pays) return Service::GetCurrent()->returnToVillage();
  s.paidAt = steadyMs();
  Service::GetCurrent()->reviveInPlace();
}

bool hasMoved(const State& s, const Char& own) {
  return s.map != TileMap::getMapId() || s.zone != TileMap::getZoneId() || std::abs(own.x - s.x) > aStep ||
         std::abs(own.y - s.y) > aStep;
}

void goHome(State& s) {
  s.stuckAt = steadyMs() + noItemMs;
  for (int kind : returnItems) {
    if (!Passes::Use(kind)) continue;
    TileMap::stopTravel();
    ClientAutoFlow::ResetGate();
    s.stuckAt = steadyMs() + stuckMs;
    return;
  }
}

void watch(State& s, const Char& own) {
  if (!TileMap::isTravelling() || hasMoved(s, own)) {
    s.x = own.x, s.y = own.y, s.map = TileMap::getMapId(), s.zone = TileMap::getZoneId();
    s.stuckAt = steadyMs() + stuckMs;
  } else if (steadyMs() >= s.stuckAt) {
    goHome(s);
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
  if (Auto::IsCharDead(*own)) {
    revive(s, *own);
  } else {
    const bool isRisen = std::exchange(s.isDead, false);
    if (isRisen) s.awakeAt = steadyMs() + wakeMs;
    if (isRisen || s.lifeMap != TileMap::getMapId()) s.lifeMap = TileMap::getMapId(), s.cameAt = steadyMs();
    if (steadyMs() >= s.cameAt + deadlyMs && isHuntingGround(s.lifeMap)) s.deaths = s.rests = 0;
    if (s.deathMap != TileMap::getMapId()) s.awakeAt = 0;
    watch(s, *own);
  }
  return AutoStep::GoOn;
}

AutoStep::Result rest() {
  const auto& s = tab<State>();
  const auto left = s.restUntil - steadyMs();
  const bool isResting = left > 0 && AdvancedAuto::IsAnyAutoActive() && s.resting.get() == Handle::GetRunning<Auto>();
  if (!isResting || isHuntingGround(TileMap::getMapId())) return AutoStep::GoOn;
  Handle::NoteWait(text("bị giết liên tục, nghỉ ", left / 1000 + 1, " giây"));
  return AutoStep::Stay;
}

// Special areas get new monsters when somebody asks for them.
AutoStep::Result askForMonsters() {
  auto& next = tab<State>().nextMonsters;
  const bool isWanted = TileMap::isSpecialAreaMap(TileMap::getMapId()) && AdvancedAuto::IsAnyAutoActive() &&
                        ClientSettings::getPreferences().ChuyenMapHetBoss;
  if (!isWanted || steadyMs() < next || GameScr::isHutPickActive() || Char::isMapChangeRequested() ||
      !Session_ME::isCurrentConnected() || Char::ownChar()->skillPaint)
    return AutoStep::GoOn;
  for (auto& mob : GameScr::getMobs())
    if (mob && mob->isAlive()) return AutoStep::GoOn;
  next = steadyMs() + monstersMs;
  Service::GetCurrent()->reportNoMobsLeft(TileMap::getMapId());
  return AutoStep::GoOn;
}

const AutoStep steps[] = {{AutoStep::Recovery, "recovery", tick},
                          {AutoStep::FirstTasks, "rest after many deaths", rest},
                          {AutoStep::AreaMonsters, "monsters of the area", askForMonsters}};
}  // namespace

bool AutoRecovery::IsWakingUp() { return steadyMs() < tab<State>().awakeAt; }
void AutoRecovery::EndRest() { tab<State>().restUntil = 0; }
void AutoRecovery::NoteSuicide() { tab<State>().suicideUntil = steadyMs() + suicideMs; }
