/*
 * Searches the zones of a map for a living boss and then hands over to a fight. The search is a
 * coroutine kept for each tab: Start creates it, the registered step resumes it once per tick, and
 * Stop or its end destroys it. When it finds a boss, it starts AutoFoundBoss for that map and
 * zone, which ends by itself when the boss is gone or the character is elsewhere.
 */
#include "auto/modes/AutoTimBoss.h"

#include <algorithm>

#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/steps/home.h"
#include "base/guard.h"
#include "base/text.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/people.h"

namespace {
// changeMs is the longest wait for one change of zone.
constexpr int changeMs = 8000, lookMs = 800;  // lookMs: time for the monsters of a new zone to appear

struct State {
  // Empty while no search is running.
  std::optional<Routine> search;
};

Ref<Mob> findBoss() {
  for (auto& mob : GameScr::getMobs())
    if (mob && mob->isBoss && mob->isAlive()) return mob;
  return nullptr;
}

void say(const std::string& news) {
  log("[AutoTimBoss] " + news);
  InfoMe::showSystemMessage(news);
}

void attackBoss() {
  const int map = TileMap::getMapId(), zone = TileMap::getZoneId();
  Handle::StartAuto(make<AutoFoundBoss>(map, zone));
  say(text("Tìm thấy Boss tại map ", map, ", khu ", zone));
  if (!GameScr::getPartyMembers().isEmpty()) Service::GetCurrent()->chatParty(text("boss ", map, " ", zone));
}

Routine search(int map) {
  // Becomes false when a zone couldn't be entered, so that the last message doesn't claim a
  // complete search.
  bool hasSeenAll = true;
  // A start in zone 5 looks in 5, then in 0, 1 and so on, and in 5 once more when its turn comes.
  for (int zone = -1; zone < Rules::zones; zone++) {  // -1: looks in the current zone first
    // Checked again for each zone, because the character can leave the map during the waits.
    if (TileMap::getMapId() != map) {
      say(text("Hãy đến map ", map, " trước khi tìm Boss."));
      co_return;
    }
    if (zone >= 0 && zone != TileMap::getZoneId()) {
      ClientAutoFlow::AskForZone(zone);
      // Also ends the wait when the request is no longer pending without a change of zone, so a
      // refusal doesn't cost the full 8 seconds. The zone must therefore be compared again
      // afterwards.
      const auto isAnswered = [&] { return TileMap::getZoneId() == zone || !ClientAutoFlow::IsZoneAwaited(); };
      co_await until(isAnswered, changeMs);
      if (TileMap::getZoneId() != zone) {
        hasSeenAll = false;
        continue;
      }
      co_await ms(lookMs);
    }
    if (findBoss()) {
      attackBoss();
      co_return;
    }
  }
  say(hasSeenAll ? "Đã tìm hết khu 0-29, không tìm thấy Boss. Đã dừng chức năng tìm Boss."
                 : "Không thấy Boss; có khu không vào được.");
}

// Returns Hold during the search, so that a hunt doesn't change the zone meanwhile.
AutoStep::Result tick() {
  auto& running = tab<State>().search;
  if (!running) return AutoStep::GoOn;
  Handle::ShowWaitReason("tìm Boss");
  // A step that fails ends the search just as a finished one does; otherwise the hunt would be
  // held up by a search that can't continue.
  const bool isGoingWell = guard("[AutoTimBoss] Lỗi: ", [&] { running->step(); });
  if (isGoingWell && !running->done()) return AutoStep::Hold;
  running.reset();
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::BossSearch, "boss search", tick);
}  // namespace

void AutoTimBoss::Toggle() {
  if (AutoTimBoss::IsSearching()) {
    AutoTimBoss::Stop();
    return InfoMe::showSystemMessage("Đã tắt tìm Boss.");
  }
  // Checked just for switching on, so a search can be stopped on any map. Start itself doesn't
  // check the map.
  if (!isHuntingGround(TileMap::getMapId()))
    return InfoMe::showSystemMessage("Ở đây không có Boss: hãy đến map của Boss trước.");
  AutoTimBoss::Start();
  InfoMe::showSystemMessage("Đã bật tìm Boss.");
}

// Replaces a search that is already running, which then begins again from the current zone.
void AutoTimBoss::Start() { tab<State>().search = search(TileMap::getMapId()); }
void AutoTimBoss::Stop() { tab<State>().search.reset(); }
bool AutoTimBoss::IsSearching() { return tab<State>().search.has_value(); }

AutoFoundBoss::AutoFoundBoss(int map, int zone) {
  mapId = map;
  zoneId = zone;
}

std::string AutoFoundBoss::ToString() const { return "Đánh Boss"; }

bool AutoFoundBoss::IsValidTarget(const Ref<Mob>& mob, int, int mobId) const {
  // A mobId of -1 accepts any living boss. The template is ignored.
  return mob && mob->isBoss && mob->isAlive() && (mobId == -1 || mobId == mob->mobId);
}

void AutoFoundBoss::Run() {
  const bool isHere = TileMap::getMapId() == mapId && TileMap::getZoneId() == zoneId;
  const auto boss = isHere ? findBoss() : nullptr;  // looked up each time, because a reconnect replaces the object
  if (!boss) return Handle::Finish("");
  const auto own = Char::ownChar();
  own->charFocus = nullptr;
  own->mobFocus = boss;
  AttackStep(boss->templateId, boss->mobId);
}
