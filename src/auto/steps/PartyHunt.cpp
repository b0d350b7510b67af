#include "auto/steps/PartyHunt.h"

#include <algorithm>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/AutoRecovery.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/PlayerAsked.h"
#include "auto/chat/ChatCommand.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/modes/Buff.h"
#include "auto/own_accounts.h"
#include "auto/screens/AutoPartyPanel.h"
#include "auto/steps/HuntAuto.h"
#include "auto/steps/full_zone.h"
#include "auto/steps/hunt_order.h"
#include "auto/steps/hunt_place.h"
#include "auto/steps/party_bonds.h"
#include "base/guard.h"
#include "base/text.h"
#include "game/fight/auto_rules.h"
#include "game/people/party_commands.h"
#include "game/people/people.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Party.h"
#include "world/player_name.h"

namespace {
constexpr int movedMs = 500, remindMs = 5000, blowMs = 150;

struct State {
  bool isActive = false;
  bool isStopped = false;    // by the player: lines of the leader only say where it is
  bool isPaused = false;     // by an errand
  bool isPlaceHeld = false;  // the leader is away and comes back there
  int leader = 0;
  int chosen = 0;  // by its player, who has sent it after him
  std::int64_t session = 0;
  HuntOrder offered;  // by a leader whom nobody has told it to follow
  Place target, announced;
  std::int64_t announcedAt = 0, nextZoneRequest = 0;
  int ownMap = -1;  // where it hunts while no way leads to the target
  Ref<HuntAuto> mode;
};

bool isLeader(const State& s) { return s.leader == Char::ownChar()->charId; }

Ref<Party> partyLeader() { return GameScr::getPartyMembers().elementAt(0); }

// Who says where the hunt is. Where a stranger has come to lead whom nobody follows, the first account of this window.
Ref<Party> caller(const State& s) {
  const auto leader = partyLeader();
  if (!leader || leader->charId == s.leader || tabOf(leader->name) >= 0) return leader;
  for (auto& member : GameScr::getPartyMembers())
    if (member && tabOf(member->name) >= 0) return member;
  return leader;
}

// Nobody tells it where to go: it leads, or its leader has gone or leads no more.
bool isOnItsOwn(const State& s) {
  const auto leader = caller(s);
  return isLeader(s) || !leader || leader->charId != s.leader;
}

// Another account of this window has gone after him: those that hunt together stay together.
bool isFollowedByOthers(const State& s, int leader) {
  bool isFollowed = false;
  for (auto& member : GameScr::getPartyMembers())
    if (s.isActive && member)
      ClientManager::runInTab(tabOf(member->name), [&] {
        const auto& other = tab<State>();
        isFollowed |= other.isActive && other.leader == leader;
      });
  return isFollowed;
}

// A stranger who leads a party takes nobody anywhere: his call is followed once the player has said so.
bool isTrusted(const State& s, const Party& leader) {
  const auto name = AutoPartyPanel::Name(leader.name);
  return leader.charId == s.leader || leader.charId == s.chosen || tabOf(name) >= 0 || Buff::IsLeaderAuto() ||
         isFollowedByOthers(s, leader.charId) ||
         isSameName(name, AutoPartyPanel::Name(ClientSettings::getPreferences().PartyLeaderName));
}

// Another hunt, or none: that is the player's wish as well. An errand is a pause, and a boss is fought in between.
void noticeEnd(State& s) {
  if (Handle::GetRunning<HuntAuto>()) {
    if (std::exchange(s.isPaused, false)) s.isActive = s.isPlaceHeld = true;
    return;
  }
  if ((!s.isActive && !s.isPaused) || Handle::GetRunning<AutoFoundBoss>()) return;
  s.isActive = false;
  s.isPaused = isAtTasks();
  s.isStopped = !s.isPaused;
}

// ---- Going after the leader
void report(Place target) {
  log(text("[TSN TARGET] tab=", ClientManager::getCurrentTab() + 1, " sourceMap=", TileMap::getMapId(),
           " targetMap=", target.map, " targetZone=", target.zone));
}

void begin(State& s) {
  if (isHuntingGround(TileMap::getMapId())) s.ownMap = TileMap::getMapId();
  if (!s.mode) s.mode = make<HuntAuto>();
  s.mode->mapId = s.target.map;
  s.mode->zoneId = s.target.zone;
  Handle::StartAuto(s.mode);
  InfoMe::showSystemMessage(text(Buff::IsLeaderAuto() ? "Auto buff" : "Tàn sát nhóm", ": theo map ", s.target.map,
                                 ", khu ", s.target.zone, " của trưởng nhóm."));
}

void tellOfCall() { InfoMe::showSystemMessage("Trưởng nhóm gọi tsn. Gõ tsn để theo."); }

void follow(State& s, const HuntOrder& order) {
  const Place target{order.map, order.zone};
  const bool isNew = !s.isActive || order.session != s.session || !(target == s.target);
  const bool isCalledAgain = order.session != s.session;
  if (isCalledAgain) s.isPlaceHeld = false;
  s.leader = order.leader;
  s.session = order.session;
  s.target = target;
  if (s.isStopped && isCalledAgain) tellOfCall();
  if (s.isStopped || isAtTasks()) return;
  s.isActive = true;
  if (isNew) report(target);
  if (!Handle::GetRunning<HuntAuto>()) begin(s);
}

AutoStep::Result goToTarget() {
  auto& s = tab<State>();
  if (!s.isActive || !Handle::GetRunning<HuntAuto>() || AutoStoneRefine::IsBusy() || s.target.isHere())
    return AutoStep::GoOn;
  const auto own = Char::ownChar();
  if (s.target.map != TileMap::getMapId()) {
    own->itemFocus = nullptr;
    own->mobFocus = nullptr;
    own->charFocus = nullptr;
    if (TileMap::travelTo(s.target.map) != TileMap::Travel::NoWay) return AutoStep::Hold;
    Handle::NoteWait(text("không có đường tới đó", AdvancedAuto::MissingPassTo(s.target.map)));
    const int here = TileMap::getMapId();
    if (isHuntingGround(here)) return s.ownMap = here, AutoStep::GoOn;
    const auto isOnWayTo = [](int map) { return map >= 0 && TileMap::travelTo(map) == TileMap::Travel::UnderWay; };
    const bool isLeaving = isOnWayTo(s.ownMap) || isOnWayTo(TileMap::nearestMap(here, isHuntingGround));
    return isLeaving ? AutoStep::Hold : AutoStep::GoOn;
  }
  if (!isWorthWaitingFor(s.target.map, s.target.zone)) return AutoStep::GoOn;
  if (steadyMs() >= s.nextZoneRequest) {
    s.nextZoneRequest = steadyMs() + ClientAutoFlow::fullZoneMs;
    Service::GetCurrent()->changeZone(s.target.zone);
  }
  return AutoStep::Hold;
}

// ---- Leading
void tellOwnAccounts(const std::string& name, const std::string& line) {
  for (int tab : party::otherAccounts()) {
    const auto* other = ClientManager::contextAt(tab);
    if (!other->isLoggedIn || !as<GameScr::Screen>(other->currentScreen)) continue;
    ClientManager::runInTab(tab, [&] { guard("group hunt", [&] { PartyHunt::Hear(name, line); }); });
  }
}

void announce(State& s) {
  const bool isNew = !(s.announced == s.target);
  s.announced = s.target;
  s.announcedAt = steadyMs();
  if (s.target.map > HuntOrder::lastMap) {
    if (isNew) InfoMe::showSystemMessage("Nhóm không theo được tới map này.");
    return;
  }
  const auto line = HuntOrder{s.leader, s.session, true, s.target.map, s.target.zone}.toText();
  tellOwnAccounts(Char::ownChar()->name, line);
  if (GameScr::leadsParty()) Service::GetCurrent()->chatParty(line);
}

std::int64_t nextSession(const State& s) {
  const auto next = s.session == INT64_MAX ? s.session : s.session + 1;
  return std::max(mSystem::currentTimeMillis(), next);
}

// The party has come to this account, its leader has gone or handed it over: its player's others hunt on with it.
void takeOver(State& s) {
  const int own = Char::ownChar()->charId;
  const auto leader = caller(s);
  if (isLeader(s) || !leader || leader->charId != own) return;
  const auto isOwnAccount = [&](auto& member) { return member->charId != own && tabOf(member->name) >= 0; };
  if (std::ranges::none_of(GameScr::getPartyMembers(), isOwnAccount)) return;
  s.session = nextSession(s);
  s.leader = own;
}

// Another account of this window leads the hunt on a map to which it can call nobody.
void noteLeaderOutOfReach(const State& s) {
  const auto leader = partyLeader();
  if (s.isStopped || !leader || Handle::GetRunning<Auto>()) return;
  int map = -1;
  ClientManager::runInTab(tabOf(leader->name), [&] {
    const auto& hunt = tab<State>();
    if (hunt.isActive && isLeader(hunt)) map = hunt.target.map;
  });
  if (map > HuntOrder::lastMap) Handle::NoteWait(text("không theo được trưởng nhóm tới map ", map));
}

AutoStep::Result lead() {
  auto& s = tab<State>();
  noticeEnd(s);
  noteLeaderOutOfReach(s);
  if (!s.isActive) return AutoStep::GoOn;
  takeOver(s);
  if (!isOnItsOwn(s)) {
    s.isPlaceHeld = true;  // that is where it begins alone
  } else {
    const bool isThrownOut = isHuntingGround(s.target.map) && !isHuntingGround(TileMap::getMapId());
    const bool isLeaving = AutoRecovery::IsWakingUp() || AutoStoneRefine::IsBusy();
    s.isPlaceHeld = s.isPlaceHeld ? isLeaving || !s.target.isHere() : isThrownOut;
    if (!s.isPlaceHeld) s.target = Place::here();
    const auto leader = caller(s);
    const int pause = s.announced == s.target ? remindMs : movedMs;
    if (isLeader(s) && leader && leader->charId == s.leader && steadyMs() >= s.announcedAt + pause) announce(s);
  }
  s.mode->mapId = s.target.map;
  s.mode->zoneId = s.target.zone;
  return AutoStep::GoOn;
}

const AutoStep steps[] = {{AutoStep::PartyHunt, "group hunt", lead},
                          {AutoStep::FollowLeader, "after the leader", goToTarget}};
const At linkEnded(Moment::LinkEnded, "group hunt", PartyHunt::HoldPlace);
const ChatCommand words[] = {
    {"tsn", PartyHunt::Start}, {"end", PartyHunt::Stop}, {"e", PartyHunt::Stop}, {"pe", PartyHunt::Stop}};
}  // namespace

// True: the line was for the program.
bool PartyHunt::Hear(const std::string& sender, const std::string& line) {
  auto& s = tab<State>();
  const auto order = HuntOrder::read(line);
  auto leader = partyLeader();
  if (order && leader && order->leader != leader->charId) leader = caller(s);
  if (!order || !leader || order->leader != leader->charId || !isSameName(sender, leader->name)) return false;
  noticeEnd(s);
  if (!order->isOn || order->leader == Char::ownChar()->charId) return true;
  if (order->leader == s.leader && order->session < s.session) return true;
  if (isTrusted(s, *leader)) return follow(s, *order), true;
  const auto before = std::exchange(s.offered, *order);
  if (before.leader != order->leader || before.session != order->session) tellOfCall();
  return true;
}

std::string HuntAuto::ToString() const { return text("Tàn sát nhóm - map ", mapId, " khu ", zoneId); }

void HuntAuto::Run() {
  if (steadyMs() < next_) return;
  next_ = steadyMs() + blowMs;
  if (!Buff::HasLeaderHere()) AttackStep(-1, -1);
  if (!isHuntingGround(TileMap::getMapId())) Handle::NoteWait(onlyDummies);
}

void HuntAuto::ChangeZoneWhenNoMob(int mobTemplate, int mobId) {
  if (isOnItsOwn(tab<State>())) Auto::ChangeZoneWhenNoMob(mobTemplate, mobId);
}

namespace PartyHunt {
void Start() {
  auto& s = tab<State>();
  const auto leader = partyLeader();
  const int own = Char::ownChar()->charId;
  if (!leader) return InfoMe::showSystemMessage("Chưa có nhóm.");
  noticeEnd(s);
  s.isStopped = false;
  const bool leads = leader->charId == own;
  const auto offered = std::exchange(s.offered, {});
  if (offered.leader == leader->charId)
    s.leader = offered.leader, s.session = offered.session, s.target = {offered.map, offered.zone};
  if (!leads && (leader->charId != s.leader || s.session == 0))
    return InfoMe::showSystemMessage("Chờ trưởng nhóm gọi tsn trước.");
  s.chosen = leader->charId;
  const auto left = groundLeft();
  if (isAtTasks()) Handle::EndAuto();
  EndErrand();
  AutoRecovery::EndRest();
  if (!leads) return follow(s, {s.leader, s.session, true, s.target.map, s.target.zone});
  for (auto& member : GameScr::getPartyMembers())
    if (member) ClientManager::runInTab(tabOf(member->name), AutoRecovery::EndRest);
  const auto [map, zone] = left.value_or(Place::here());
  follow(s, {own, nextSession(s), true, map, std::max(zone, 0)});
  announce(s);
}

void Stop() {
  auto& s = tab<State>();
  s.isStopped |= s.isActive || partyLeader();  // who hunted alone has left no group
  s.isActive = false;
  if (Handle::GetRunning<HuntAuto>()) Handle::EndAuto();
}

bool IsActive() { return tab<State>().isActive; }

bool IsFollowing() { return Handle::GetRunning<HuntAuto>() && !isOnItsOwn(tab<State>()); }

void HoldPlace() { tab<State>().isPlaceHeld = tab<State>().isActive; }

void TakePlace(Place place) {
  auto& s = tab<State>();
  if (!isLeader(s)) return;
  s.isPlaceHeld = !place.isHere();
  s.target = place;
}

bool NeedsEntryItem(int itemTemplate) {
  const auto& s = tab<State>();
  return s.isActive && itemTemplate != AdvancedAuto::ForbiddenPass &&
         AdvancedAuto::OpensMap(itemTemplate, s.target.map) &&
         !AdvancedAuto::OpensMap(itemTemplate, TileMap::getMapId());
}
}  // namespace PartyHunt
