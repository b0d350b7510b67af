#include "auto/Handle.h"

#include <typeinfo>
#include <vector>

#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/PlayerActive.h"
#include "auto/glory/AutoGlory.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/Buff.h"
#include "auto/modes/GoAuto.h"
#include "auto/modes/Hunt.h"
#include "auto/steps/PartyHunt.h"
#include "auto/travel.h"
#include "base/environment.h"
#include "base/text.h"
#include "map/ClientRegionTravel.h"
#include "platform/mSystem.h"
#include "social/ChatPopup.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"

namespace {
constexpr int noticeTicks = 100, reportMs = 5000, waitMs = 2000;

struct State {
  std::int64_t nextReport = 0;
  std::string ending;  // why the last mode has ended; cleared when the player walks or a new mode starts
  std::int64_t endedAt = 0;
  std::vector<Ref<Auto>> paused;  // interrupted modes; Finish() lets the last of them go on
  std::string wait;
  std::int64_t waitUntil = 0;
};

struct Heard {
  enum { endsWithCharacter };
  std::string words = "máy chủ không trả lời";
};

// Hunts and healers run until the player ends them.
bool hasNoEnd(const Ref<Auto>& mode) { return as<Hunt>(mode) || as<Buff>(mode); }

// True if this mode goes on after the one that has interrupted it. A walk (GoAuto) doesn't. Neither does the fame mode:
// when the paused hunt goes on, a new fame mode starts.
bool isResumedLater(const Ref<Auto>& mode) { return !as<GoAuto>(mode) && !as<AutoGlory>(mode); }

bool isSameKind(const Ref<Auto>& one, const Ref<Auto>& other) { return typeid(*one) == typeid(*other); }

// The reason why the last mode has ended, with the date if that was on another day. Otherwise it would look as if
// today's tasks were done.
std::string getEnding() {
  const auto& s = tab<State>();
  if (s.ending.empty()) return "";
  const auto then = mSystem::toLocalTime(s.endedAt), now = mSystem::toLocalTime(mSystem::currentTimeMillisUtc());
  if (then.tm_yday == now.tm_yday) return s.ending;
  return text(s.ending, " (", then.tm_mday, '/', then.tm_mon + 1, ')');
}

std::string logHead() { return text("[AUTO DIAG TAB ", ClientManager::getCurrentTab() + 1, "] "); }

void report(const Auto& mode, bool isReady) {
  auto& next = tab<State>().nextReport;
  if (steadyMs() < next) return;
  next = steadyMs() + reportMs;
  log(text(logHead(), "GATE ", mode.ToString(), " ready=", isReady, " map=", TileMap::getMapId(),
           " zone=", TileMap::getZoneId()));
}

// ---- Steps of automatic play
AutoStep::Result holdOnRegionTravel() {
  const bool isOnTheWay = TileMap::isTravelling() && ClientRegionTravel::covers(TileMap::getTravelTarget());
  return isOnTheWay ? AutoStep::Hold : AutoStep::GoOn;
}

AutoStep::Result askGate() {
  const auto mode = Handle::GetCurrentAuto();
  if (!mode) {
    ClientAutoFlow::ResetGate();
    return AutoStep::End;
  }
  const bool isReady = ClientAutoFlow::IsReady(mode);
  report(*mode, isReady);
  return isReady ? AutoStep::GoOn : AutoStep::End;
}

AutoStep::Result runMode() {
  // `mode` keeps the object alive, because Run() may end the mode.
  if (const auto mode = Handle::GetCurrentAuto()) mode->Run();
  return AutoStep::End;
}

const AutoStep steps[] = {{AutoStep::RegionTravel, "region travel", holdOnRegionTravel},
                          {AutoStep::Gate, "automatic play", askGate},
                          {AutoStep::Mode, "current auto", runMode}};
const At playerActive{Moment::PlayerActive, "ending", [] {
                        if (TileMap::isPlayerWalking()) tab<State>().ending.clear();
                      }};

void endMode() {
  if (const auto mode = Handle::GetCurrentAuto()) mode->onStopped();
  Handle::SetCurrentAuto(nullptr);
  ClientAutoFlow::ResetGate();
  TileMap::stopTravel();
  tab<State>().ending.clear();
  tab<State>().paused.clear();
}
}  // namespace

namespace Handle {
std::string GetStatus() {
  const auto mode = GetCurrentAuto();
  std::string status;
  for (auto& part : {mode ? mode->ToString() : "", getEnding(), GetWaitReason()})
    if (!part.empty()) status += text(status.empty() ? "" : " - ", part);
  return status;
}
void ShowWaitReason(const std::string& why) {
  tab<State>().wait = why;
  tab<State>().waitUntil = steadyMs() + waitMs;
}
void ShowMinorWaitReason(const std::string& why) {
  if (const auto shown = GetWaitReason(); shown.empty() || shown == why) ShowWaitReason(why);
}
std::string GetWaitReason() { return steadyMs() < tab<State>().waitUntil ? tab<State>().wait : ""; }
std::string GetButtonCaption() {
  const auto mode = GetCurrentAuto();
  return mode ? mode->GetButtonCaption() : "";
}

void StartAuto(const Ref<Auto>& mode) {
  if (!mode) return;
  const auto before = GetCurrentAuto();
  auto& paused = tab<State>().paused;
  if (hasNoEnd(mode)) paused.clear();
  else if (before && isResumedLater(before) && !isSameKind(before, mode)) paused.push_back(before);
  std::erase_if(paused, [&](auto& one) { return isSameKind(one, mode); });  // replaced by the new mode
  SetCurrentAuto(mode);
  ResumeAutoPlay();
  tab<Heard>() = {};
  tab<State>().ending.clear();
  log(text(logHead(), "START ", mode->ToString()));
}

void EndAuto() {
  AutoTimBoss::Stop();
  PartyHunt::Stop();
  endMode();
}

void Finish(const std::string& why) {
  auto before = tab<State>().paused;
  endMode();  // not EndAuto(), because a search for a boss goes on
  if (!why.empty()) InfoMe::showSystemMessage(why);
  if (!before.empty()) {
    const auto next = before.back();
    before.pop_back();
    tab<State>().paused = before;
    StartAuto(next);
  }
  tab<State>().ending = why;
  tab<State>().endedAt = mSystem::currentTimeMillisUtc();
}

Ref<Hunt> GetHunt() {
  if (const auto hunt = GetRunning<Hunt>()) return hunt;
  for (auto& one : tab<State>().paused)
    if (const auto hunt = as<Hunt>(one)) return hunt;
  return nullptr;
}

void NoteServerText(const std::string& words) { tab<Heard>() = {words}; }
std::string GetLastServerText() { return tab<Heard>().words; }
void GiveUp() {
  if (const auto mode = GetCurrentAuto()) Finish(text(mode->ToString(), " - ", GetLastServerText()));
}

void Notify(const std::string& text) { ChatPopup::addPagedChatPopup(text, noticeTicks, Char::ownChar()); }
}  // namespace Handle
