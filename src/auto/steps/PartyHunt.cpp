#include "auto/steps/PartyHunt.h"

#include <algorithm>

#include "auto/AdvancedAuto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/chat/ChatCommand.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/modes/Buff.h"
#include "auto/steps/HuntAuto.h"
#include "auto/steps/full_zone.h"
#include "auto/steps/hunt_order.h"
#include "auto/steps/hunt_place.h"
#include "base/guard.h"
#include "base/text.h"
#include "game/people/party_commands.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Party.h"
#include "world/player_name.h"

namespace {
constexpr int movedMs = 500, remindMs = 5000, blowMs = 150;

struct State {
  HuntOrder last;           // of the leader; his own, where it hunts with the others
  std::int64_t joined = 0;  // session
  std::int64_t announcedAt = 0, nextZoneRequest = 0;
};

Ref<HuntAuto> running() { return Handle::GetRunning<HuntAuto>(); }
bool isLeader() { return tab<State>().last.leader == Char::ownChar()->charId; }

// ---- Going where the hunt is
void join(State& s) {
  s.joined = s.last.session;
  Handle::StartAuto(make<HuntAuto>(s.last.map, s.last.zone));
  InfoMe::showSystemMessage(text(Buff::IsLeaderAuto() ? "Auto buff" : "Tàn sát nhóm", ": theo map ", s.last.map,
                                 ", khu ", s.last.zone, " của trưởng nhóm."));
}

void follow(const HuntOrder& order) {
  auto& s = tab<State>();
  const bool isNew = s.last.session != order.session || s.last.map != order.map || s.last.zone != order.zone;
  s.last = order;
  if (isNew)
    log(text("[TSN TARGET] tab=", ClientManager::getCurrentTab() + 1, " sourceMap=", TileMap::getMapId(),
             " targetMap=", order.map, " targetZone=", order.zone));
  if (s.joined != order.session && !isAtTasks()) join(s);
}

// Without a way there it fights where it can.
AutoStep::Result goThere() {
  auto& s = tab<State>();
  const auto hunt = running();
  if (!hunt || AutoStoneRefine::IsBusy() || ClientAutoFlow::IsBusy()) return AutoStep::GoOn;
  if (!isLeader()) hunt->mapId = s.last.map, hunt->zoneId = s.last.zone;
  const Place place{hunt->mapId, hunt->zoneId};
  if (place.isHere()) return AutoStep::GoOn;
  const int here = TileMap::getMapId();
  if (place.map != here) {
    const auto own = Char::ownChar();
    own->itemFocus = nullptr;
    own->mobFocus = nullptr;
    own->charFocus = nullptr;
    if (TileMap::travelTo(place.map) != TileMap::Travel::NoWay) return AutoStep::Hold;
    Handle::NoteWait(text("không có đường tới đó", AdvancedAuto::MissingPassTo(place.map)));
    if (isHuntingGround(here)) return AutoStep::GoOn;
    TileMap::travelTo(TileMap::nearestMap(here, isHuntingGround));
    return AutoStep::Hold;
  }
  if (!isWorthWaitingFor(place.map, place.zone)) return AutoStep::GoOn;
  if (steadyMs() >= s.nextZoneRequest) {
    s.nextZoneRequest = steadyMs() + ClientAutoFlow::fullZoneMs;
    Service::GetCurrent()->changeZone(place.zone);
  }
  return AutoStep::Hold;
}

// ---- Leading
void announce() {
  auto& s = tab<State>();
  s.announcedAt = steadyMs();
  const auto line = s.last.toText(), name = Char::ownChar()->name;
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    const auto* other = ClientManager::contextAt(tab);
    if (tab == ClientManager::getCurrentTab() || !other->isLoggedIn || !as<GameScr::Screen>(other->currentScreen))
      continue;
    ClientManager::runInTab(tab, [&] { guard("group hunt", [&] { PartyHunt::Hear(name, line); }); });
  }
  Service::GetCurrent()->chatParty(line);
}

AutoStep::Result lead() {
  auto& s = tab<State>();
  const auto hunt = running();
  if (!hunt || !isLeader() || !GameScr::leadsParty()) return AutoStep::GoOn;
  const bool hasMoved = s.last.map != hunt->mapId || s.last.zone != hunt->zoneId;
  if (steadyMs() < s.announcedAt + (hasMoved ? movedMs : remindMs)) return AutoStep::GoOn;
  s.last.map = hunt->mapId;
  s.last.zone = hunt->zoneId;
  if (s.last.map <= HuntOrder::lastMap) announce();
  else if (hasMoved) InfoMe::showSystemMessage("Nhóm không theo được tới map này.");
  return AutoStep::GoOn;
}

const AutoStep steps[] = {{AutoStep::PartyHunt, "group hunt", lead},
                          {AutoStep::FollowLeader, "to the group's hunt", goThere}};
const ChatCommand word{"tsn", PartyHunt::Start};
}  // namespace

std::string HuntAuto::ToString() const { return text("Tàn sát nhóm - map ", mapId, " khu ", zoneId); }

void HuntAuto::Run() {
  if (steadyMs() < next_) return;
  next_ = steadyMs() + blowMs;
  if (!Buff::HasLeaderHere()) AttackStep(-1, -1);
  if (!isHuntingGround(TileMap::getMapId())) Handle::NoteWait(onlyDummies);
}

void HuntAuto::ChangeZoneWhenNoMob(int mobTemplate, int mobId) {
  if (isLeader()) Auto::ChangeZoneWhenNoMob(mobTemplate, mobId);
}

namespace PartyHunt {
bool Hear(const std::string& sender, const std::string& line) {
  const auto order = HuntOrder::read(line);
  const auto leader = GameScr::getPartyMembers().elementAt(0);
  if (!order || !leader || order->leader != leader->charId || !isSameName(sender, leader->name)) return false;
  const auto& last = tab<State>().last;
  const bool isOld = order->leader == last.leader && order->session < last.session;
  if (order->isOn && !isOld && !GameScr::leadsParty()) follow(*order);
  return true;
}

void Start() {
  auto& s = tab<State>();
  const auto leader = GameScr::getPartyMembers().elementAt(0);
  if (!leader) return InfoMe::showSystemMessage("Chưa có nhóm.");
  if (GameScr::leadsParty()) {
    const auto place = groundLeft().value_or(Place::here());
    const auto next = s.last.session == INT64_MAX ? INT64_MAX : s.last.session + 1;
    s.last = {leader->charId, std::max(mSystem::currentTimeMillis(), next), true, place.map, std::max(place.zone, 0)};
    s.announcedAt = 0;
  } else if (leader->charId != s.last.leader) {
    return InfoMe::showSystemMessage("Chờ trưởng nhóm gọi tsn trước.");
  }
  if (isAtTasks()) Handle::EndAuto();
  join(s);
}

bool IsActive() { return bool(running()); }
bool IsFollowing() { return running() && !isLeader(); }

bool NeedsEntryItem(int itemTemplate) {
  const auto hunt = running();
  return hunt && itemTemplate != AdvancedAuto::ForbiddenPass && AdvancedAuto::OpensMap(itemTemplate, hunt->mapId) &&
         !AdvancedAuto::OpensMap(itemTemplate, TileMap::getMapId());
}
}  // namespace PartyHunt
