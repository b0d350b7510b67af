/*
 * Chooses what to do on a tick from the character's current task order and map, so no phase is
 * stored and the mode can start at any point of a task. Run fights while the unfinished order
 * belongs to the current map. Otherwise Step goes back to a school and asks for a task, for the
 * journey to its map or for its completion through AutoDeduvevQuest. The number of tasks taken
 * comes from the quest master's speech by way of ReadTaskCount, and Step ends the mode once it
 * exceeds the daily limit.
 */
#include "auto/quests/AutoNVHN.h"

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/quests/AutoDeduvevQuest.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "base/text.h"
#include "map/route.h"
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
constexpr int perDay = 20, stepMs = 1500;
constexpr int homeSchool = 1;
constexpr int mostQuickReturns = 3;  // after so many deaths or teleports in vain, the character walks to the school

// False for a missing order and for one whose kills are complete, so a finished task sends Run on
// to Step even while the character still stands on the hunting map.
bool canHuntHere(const Ref<TaskOrder>& order) {
  return order && order->mapId == TileMap::getMapId() && order->count < order->maxCount;
}
}  // namespace

void AutoNVHN::Toggle() {
  if (AutoNVHN::IsRunning()) {
    AutoNVHN::End();
    return InfoMe::showSystemMessageStyled("Đã tắt Auto NVHN", mFont::style10);
  }
  AutoNVHN::Begin();
  InfoMe::showSystemMessageStyled("Đã bật Auto NVHN", mFont::style11);
}

void AutoNVHN::Begin() { Handle::StartAuto(make<AutoNVHN>()); }
void AutoNVHN::End() {
  if (IsRunning()) Handle::Finish("");
}
bool AutoNVHN::IsRunning() { return bool(Handle::GetRunning<AutoNVHN>()); }

std::string AutoNVHN::ToString() const { return text("Auto NVHN: ", std::min(count_, perDay), "/", perDay); }

bool AutoNVHN::IsValidTarget(const Ref<Mob>& mob, int mobTemplate, int mobId) const {
  return mob && !mob->isSpecial() && Auto::IsValidTarget(mob, mobTemplate, mobId);
}

// Stays false while the task can be hunted on this map. On a hunting ground without such a task it
// turns true, which makes dying in ReturnToSchool a way to a village.
bool AutoNVHN::RevivesInVillage() const {
  return !canHuntHere(Char::findTaskOrder(AutoDeduvevQuest::Daily)) && isHuntingGround(TileMap::getMapId());
}

void AutoNVHN::ReadTaskCount(const std::string& speech) {
  if (speech.find("Hôm nay con đã làm hết nhiệm vụ") != std::string::npos) {
    // One above the limit, because at 20 the twentieth task has been taken but must still be done.
    // ToString caps the number, so it shows 20/20.
    count_ = perDay + 1;
    return;
  }
  const std::string before = "Đây là lần nhận nhiệm vụ thứ ", after = " trong ngày hôm nay";
  const auto from = speech.find(before);
  if (from == std::string::npos) return;
  const auto start = from + before.size(), end = speech.find(after, start);
  if (end == std::string::npos) return;
  // A number that can't be read or lies outside 0 to 21 leaves the last known count in place.
  if (const auto count = number(trim(speech.substr(start, end - start))); count && *count >= 0 && *count <= perDay + 1)
    count_ = int(*count);
}

void AutoNVHN::Run() {
  if (GameCanvas::isLoading() || Char::isMapChangeRequested()) return;
  const auto order = Char::findTaskOrder(AutoDeduvevQuest::Daily);
  // The quick returns start afresh for the next trip. This must precede the early return for the
  // fight below.
  if (canHuntHere(order) || TileMap::isSchoolMap(TileMap::getMapId())) returns_ = 0;
  if (canHuntHere(order)) return AttackStep(order->mobTemplateId, -1);
  // The pause applies to talking and travelling; the attack above runs without it.
  if (steadyMs() < nextStep_) return;
  nextStep_ = steadyMs() + stepMs;
  Step(order);
}

void AutoNVHN::Step(const Ref<TaskOrder>& order) {
  using namespace AutoDeduvevQuest;
  if (count_ > perDay) return Handle::Finish(text("Hoàn thành ", perDay, "/", perDay, " NVHN"));
  if (!TileMap::isSchoolMap(TileMap::getMapId())) return ReturnToSchool();
  if (!Char::findNearestNpc(NpcId::questMaster)) return Handle::Finish("Không tìm thấy NPC nhiệm vụ");
  if (!order) Request(Daily, Take);
  else if (order->count < order->maxCount) Request(Daily, GoToTask);
  else if (Char::countFreeBagSlots() == 0) Handle::Finish(ToString() + " - Hành trang đầy");
  else Request(Daily, Finish);
}

// From a village, asks the server to move the character to the school. From other maps, dying is the quickest way to a
// village. After three such tries, the character walks.
void AutoNVHN::ReturnToSchool() {
  const bool isVillage = TileMap::isVillageMap(TileMap::getMapId());
  if (returns_ >= mostQuickReturns) {
    if (!way_.goTo(homeSchool)) Handle::Finish("Auto NVHN: không có đường về trường");
    return;
  }
  // Counted before the request, as no result comes back here. Values 0, 1 and 2 allow a quick try;
  // at 3 the character walks until Run resets the counter.
  returns_++;
  TileMap::stopTravel();
  if (isVillage) Service::GetCurrent()->teleportToMap(homeSchool);
  else Handle::Suicide();
}
