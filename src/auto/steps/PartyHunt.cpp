/*
 * Keeps a party hunting at the same place. The leader's lead() step sends its map and zone as an
 * order, directly to the other tabs of this window and as party chat to everybody else.
 * HandleOrder() checks such an order and passes it to follow(), which starts a hunt or moves the
 * home of the running one. HuntOrder::session tells one hunt from the next: an account joins a
 * session by itself only once, so a member who has stopped isn't pulled back by the repeated
 * orders.
 */
#include "auto/steps/PartyHunt.h"

#include <algorithm>

#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/chat/ChatCommand.h"
#include "auto/modes/Buff.h"
#include "auto/modes/Hunt.h"
#include "auto/own_accounts.h"
#include "auto/steps/home.h"
#include "auto/steps/hunt_order.h"
#include "base/guard.h"
#include "base/text.h"
#include "game/people/party_commands.h"
#include "panel/GameScr.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"
#include "world/player_name.h"

namespace {
// A move is announced after 500 ms at the earliest, an unchanged place every 5 seconds.
constexpr int movedMs = 500, remindMs = 5000;
constexpr int silentMs = 30000;  // longer than a leader needs to revive or travel

struct State {
  HuntOrder last;           // the leader's last order, or the account's own if it leads
  std::int64_t joined = 0;  // HuntOrder::session of the last hunt that the account has joined
  std::int64_t saidAt = 0;  // when `last` was received or sent
};

// ---- Following
void join(State& s) {
  const Place place{s.last.map, s.last.zone};
  // Noted before the hunt starts, so that follow() doesn't start it again when the same order is
  // repeated.
  s.joined = s.last.session;
  Handle::StartAuto(make<Hunt>(s.last.leader, place));
  InfoMe::showSystemMessage(text(Buff::IsLeaderAuto() ? "Auto buff" : "Tàn sát nhóm", ": theo map ", place.map,
                                 ", khu ", place.zone, " của trưởng nhóm."));
}

void follow(const HuntOrder& order) {
  auto& s = tab<State>();
  // Only decides about the log line. The same order can come both directly and by chat.
  const bool isNew = s.last.session != order.session || s.last.map != order.map || s.last.zone != order.zone;
  s.last = order;
  s.saidAt = steadyMs();
  if (isNew)
    log(text("[TSN TARGET] tab=", ClientManager::getCurrentTab() + 1, " sourceMap=", TileMap::getMapId(),
             " targetMap=", order.map, " targetZone=", order.zone));
  const auto hunt = Handle::GetHunt();
  // An account that is doing tasks doesn't join, but as `joined` stays unchanged, a repeated order
  // brings it in once the tasks are over.
  if (s.joined != order.session && !isDoingTasks()) join(s);
  else if (hunt && hunt->leader == order.leader) hunt->setHome({order.map, order.zone});
}

// ---- Leading
void announce() {
  auto& s = tab<State>();
  s.saidAt = steadyMs();
  // Read before switching tabs: inside runInTab(), ownChar() would be the other account's
  // character.
  const auto line = s.last.toText(), name = Char::ownChar()->name;
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    const auto* other = ClientManager::contextAt(tab);
    const bool isInGame = other->isLoggedIn && other->currentScreen && other->currentScreen->isGame();
    if (tab == ClientManager::getCurrentTab() || !isInGame) continue;
    ClientManager::runInTab(tab, [&] { guard("group hunt", [&] { PartyHunt::HandleOrder(name, line); }); });
  }
  Service::GetCurrent()->chatParty(line);
}

AutoStep::Result lead() {
  auto& s = tab<State>();
  const auto hunt = Handle::GetRunning<Hunt>();
  // Only the party's leader with its own running group hunt sends orders; a member's hunt follows
  // somebody.
  if (!hunt || !hunt->isInGroup() || hunt->followsLeader() || !GameScr::isPartyLeader()) return AutoStep::GoOn;
  const bool hasMoved = s.last.map != hunt->mapId || s.last.zone != hunt->zoneId;
  if (steadyMs() < s.saidAt + (hasMoved ? movedMs : remindMs)) return AutoStep::GoOn;
  // Start() sets saidAt to 0, so the first order of a hunt goes out even from a village.
  const bool isNewOrder = hasMoved || s.saidAt == 0;
  // Repeat the order only from a hunting map, so that members don't wait for a leader who is shopping.
  if (!isNewOrder && !isHuntingGround(TileMap::getMapId())) return AutoStep::GoOn;
  s.last.map = hunt->mapId;
  s.last.zone = hunt->zoneId;
  // A map above lastMap isn't sent. It is already stored in `last`, so hasMoved is false in the
  // next tick and the message appears once for each move.
  if (s.last.map <= HuntOrder::lastMap) announce();
  else if (hasMoved) InfoMe::showSystemMessage("Nhóm không theo được tới map này.");
  return AutoStep::GoOn;
}

// This step runs before PlayerActive, so that the leader also sends the order while the player acts.
const AutoStep step(AutoStep::Party, "group hunt", lead);
const ChatCommand word{"tsn", PartyHunt::Start};
}  // namespace

namespace PartyHunt {
bool HandleOrder(const std::string& sender, const std::string& line) {
  const auto order = HuntOrder::read(line);
  const auto leader = GameScr::getPartyMembers().elementAt(0);
  // The order must name the party's first member as leader and also come from that player;
  // otherwise any member could redirect the group.
  if (!order || !leader || order->leader != leader->charId || !isSameName(sender, leader->name)) return false;
  const auto& last = tab<State>().last;
  // Sessions are only compared for the same leader, since each leader counts its own.
  const bool isOld = order->leader == last.leader && order->session < last.session;
  if (order->isOn && !isOld && !GameScr::isPartyLeader()) follow(*order);
  // True for every genuine order, even if it is old, switched off or the account leads itself.
  return true;
}

void Start() {
  auto& s = tab<State>();
  const auto leader = GameScr::getPartyMembers().elementAt(0);
  if (!leader) return InfoMe::showSystemMessage("Chưa có nhóm.");
  if (GameScr::isPartyLeader()) {
    auto place = homeForNewHunt();
    // A village has only straw dummies, so go back to where the group hunted before.
    const bool hasHunted = s.last.leader == leader->charId;
    if (hasHunted && !isHuntingGround(place.map)) place = {s.last.map, s.last.zone};
    // The session must grow even if the clock was set back: after 1000, a clock at 900 gives 1001.
    // The test for INT64_MAX prevents an overflow.
    const auto next = s.last.session == INT64_MAX ? INT64_MAX : s.last.session + 1;
    s.last = {leader->charId, std::max(mSystem::currentTimeMillis(), next), true, place.map,
              place.zone >= 0 ? place.zone : TileMap::getZoneId()};
    // Makes lead() treat the order as new and send it without waiting for the reminder.
    s.saidAt = 0;
  } else if (leader->charId != s.last.leader) {
    return InfoMe::showSystemMessage("Chờ trưởng nhóm gọi tsn trước.");
  }
  // The player has asked for the hunt, so it replaces the tasks, unlike an order that merely
  // arrives.
  if (isDoingTasks()) Handle::EndAuto();
  join(s);
}

void Leave() {
  // Without a leader the hunt no longer follows anybody. Clearing `joined` lets the same session
  // be joined again after a return to the party.
  if (const auto hunt = Handle::GetHunt()) hunt->leader = 0;
  tab<State>().joined = 0;
}

void Stop() {
  auto& s = tab<State>();
  // Marks the current session as joined, so repeated orders don't restart the hunt. A newer
  // session or Start() does.
  s.joined = s.last.session;
}

bool IsWithLeader() {
  const auto hunt = Handle::GetHunt();
  // With a reminder every 5 seconds, several can be missed before the leader counts as silent
  // after 30 seconds.
  return hunt && hunt->followsLeader() && Place{hunt->mapId, hunt->zoneId}.isHere() &&
         steadyMs() < tab<State>().saidAt + silentMs;
}

int FindLeaderTab() {
  const auto hunt = Handle::GetHunt();
  if (!hunt || !hunt->followsLeader()) return -1;
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    const auto owner = ClientManager::contextAt(tab)->ownChar;
    // Skips a tab that still holds the character but isn't the one that tabOf() finds for its
    // name.
    if (!owner || owner->charId != hunt->leader || tabOf(owner->name) != tab) continue;
    bool leads = false;
    // GetHunt() reads the current tab, so the leader's hunt must be looked up inside its own tab.
    // It only counts if that hunt is led by the same character.
    ClientManager::runInTab(tab, [&] {
      const auto own = Handle::GetHunt();
      leads = own && own->leader == hunt->leader;
    });
    return leads ? tab : -1;
  }
  return -1;
}
}  // namespace PartyHunt
