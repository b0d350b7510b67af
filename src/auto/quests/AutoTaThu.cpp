/*
 * Hunts the beast of the current order and otherwise brings the character to the quest master. Run
 * calls Hunt while an unfinished order names the current map; in other cases it takes a step every
 * 1.5 seconds, either AskQuestMaster at a school or GoToSchool elsewhere. Hunt and ChangeBeastZone
 * share the misses and the time of the last beast to decide when a zone is empty. AskQuestMaster
 * remembers the school, so that later returns lead to the same one.
 */
#include "auto/quests/AutoTaThu.h"

#include <algorithm>
#include <array>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/quests/AutoDeduvevQuest.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/travel.h"
#include "base/text.h"
#include "map/route.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "requests/Service.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int strikingDistance = 30;
constexpr int stepMs = 1500, hitMs = 400, walkMs = 2000;
constexpr int noBeastMs = 5000, mostMisses = 9;
constexpr std::array zones{0, 5, 10, 15, 20, 25};

bool isDone(const TaskOrder& order) { return order.count >= order.maxCount; }

// A first guess until the quest master has been seen: classes 0 to 2 give map 1, 3 and 4 give map
// 72, and 5 upwards give map 27.
int schoolOf(int classId) { return classId >= 5 ? 27 : classId < 3 ? 1 : 72; }

}  // namespace

void AutoTaThu::Toggle() {
  if (AutoTaThu::IsRunning()) {
    AutoTaThu::Stop();
    return InfoMe::showSystemMessageStyled("Đã tắt Auto NVTT", mFont::style10);
  }
  AutoTaThu::Start();
  InfoMe::showSystemMessageStyled("Đã bật Auto bắt tà thú", mFont::style11);
}

void AutoTaThu::Start() {
  if (!IsRunning()) Handle::StartAuto(make<AutoTaThu>());
}
void AutoTaThu::Stop() {
  if (!IsRunning()) return;
  Handle::Finish("");
  Char::ownChar()->mobFocus = nullptr;
}
bool AutoTaThu::IsRunning() { return bool(Handle::GetRunning<AutoTaThu>()); }

std::string AutoTaThu::ToString() const {
  const auto order = Char::findTaskOrder(AutoDeduvevQuest::BeastHunt);
  return order ? text("Auto bắt tà thú: ", order->count, "/", order->maxCount) : "Auto bắt tà thú";
}

void AutoTaThu::Run() {
  if (GameCanvas::isLoading() || Char::isMapChangeRequested()) return;
  const auto order = Char::findTaskOrder(AutoDeduvevQuest::BeastHunt);
  const int map = TileMap::getMapId();
  if (order && !isDone(*order) && order->mapId == map) return Hunt(*order);
  if (steadyMs() < nextStep_) return;
  nextStep_ = steadyMs() + stepMs;
  // Renewed while the character isn't hunting, so that the time spent on talking and travelling
  // doesn't count as a search for the beast.
  lastBeast_ = steadyMs();
  Char::ownChar()->mobFocus = nullptr;
  if (TileMap::isSchoolMap(map) && Char::findNearestNpc(NpcId::questMaster)) AskQuestMaster(order);
  else GoToSchool();
}

void AutoTaThu::AskQuestMaster(const Ref<TaskOrder>& order) {
  using namespace AutoDeduvevQuest;
  school_ = TileMap::getMapId();
  // Forgets the last teleport, so that the next trip home can ask for one again even from the same
  // map. Travel is stopped only if a teleport had been asked for.
  if (std::exchange(teleportFrom_, -1) >= 0) TileMap::stopTravel();
  Request(BeastHunt, !order ? Take : isDone(*order) ? Finish : GoToTask);
}

void AutoTaThu::GoToSchool() {
  const int school = school_ >= 0 ? school_ : schoolOf(Char::ownChar()->getClassId()), map = TileMap::getMapId();
  if (map == school) return Handle::Finish("Không tìm thấy NPC nhiệm vụ");
  // Asks for one teleport per map and gives it two seconds before walking. When the walk reaches
  // another map, teleportFrom_ no longer matches and the teleport is tried again there.
  if (teleportFrom_ != map) {
    teleportFrom_ = map;
    walkAt_ = steadyMs() + walkMs;
    TileMap::stopTravel();
    Service::GetCurrent()->teleportToMap(school);
  } else if (steadyMs() >= walkAt_ && !way_.goTo(school)) {
    Handle::Finish("Auto NVTT: không có đường về trường");
  }
}

void AutoTaThu::Hunt(const TaskOrder& order) {
  const auto own = Char::ownChar();
  const auto& mobs = GameScr::getMobs();
  const auto found = std::ranges::find_if(mobs, [&](auto& mob) {
    return mob && mob->isAlive() && mob->rank == MobRank::beast && mob->templateId == order.mobTemplateId;
  });
  if (found == mobs.end()) {
    own->mobFocus = nullptr;
    Handle::ShowWaitReason("chờ tà thú");
    // Both limits must be met: the tenth tick in a row without a beast, and five seconds since one
    // was last seen. Fast ticks alone therefore can't cause a zone change.
    if (++misses_ > mostMisses && steadyMs() - lastBeast_ >= noBeastMs) ChangeBeastZone();
    return;
  }
  const auto target = *found;
  misses_ = 0;
  lastBeast_ = steadyMs();
  own->mobFocus = target;
  own->charFocus = nullptr;
  own->npcFocus = nullptr;
  own->itemFocus = nullptr;
  // The move is evaluated before the pause between hits, so the character keeps following the
  // beast while it waits for the next hit.
  if (!MoveNextTo(target->getX(), target->getY(), strikingDistance) || steadyMs() < nextHit_) return;
  nextHit_ = steadyMs() + hitMs;
  AttackSpecialMob(target);
}

void AutoTaThu::ChangeBeastZone() {
  // The new zone gets the full number of misses and the full time before the next change.
  misses_ = 0;
  lastBeast_ = steadyMs();
  // Skips the zone where the character already is. In zone 0 with zone_ at 0, the index moves to
  // 1, zone 5 is requested and zone_ ends at 2. After zone 25 the list starts again.
  if (zones[zone_] == TileMap::getZoneId()) zone_ = (zone_ + 1) % zones.size();
  Service::GetCurrent()->changeZone(zones[zone_]);
  zone_ = (zone_ + 1) % zones.size();
}
