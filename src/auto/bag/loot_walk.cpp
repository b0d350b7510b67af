/*
 * Picks up one item at a time in a cycle that is spread over many ticks. tick() lets findBest
 * choose an item, beginPick sends the first request, with a step to the item if this is a loot
 * walk, and continuePick repeats the request until the item is gone, refused or out of time.
 * endPick then clears the target and, after a walk, can bring the character back. Both registered
 * steps share this cycle and its state; the flag behind isHutPickActive() tells other code that a
 * walk is under way.
 */
#include "auto/bag/loot_walk.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/bag/AutoLoot.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/glory/AutoGlory.h"
#include "auto/travel.h"
#include "game/fight/focus.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/MovePoint.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"
#include "world/effects/SkillPaint.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int giveUpMs = 1800, askMs = 300, restMs = 300;
// An item is ignored for this time after a failure. Each further failure with the same item at least doubles the time.
constexpr int outOfReachMs = 5000, refusedMs = 15000;
// A loot walk sends repeated requests only if the character is at most this far from the item on
// each axis.
constexpr int walkRange = 48;
// As the lowest status for findBest, this lets items pass that don't lie on the ground yet.
constexpr int stillFalling = INT_MIN;

struct Skip {
  // Weak, so that a skipped item isn't kept alive by this list. Entries stay after their pause has
  // ended, since skip() needs the old pause to double it.
  Weak<ItemMap> item;
  int pauseMs;
  std::int64_t until;
};

// Valid for one character, map and zone. Only leavesOthers is kept when the character changes the map or zone.
struct State {
  Weak<Char> owner;
  int mapId = 0, zoneId = 0;
  Ref<ItemMap> target;
  bool isWithoutWalk = false;
  bool isRefused = false;  // the server has refused the last request, usually because the item is another player's
  // True after the server has refused an item from another player's monster. Such items are then left alone until they
  // have lain there for 15 seconds and anybody may take them.
  bool leavesOthers = false;
  // What a loot walk has to restore: the monster in focus and the place where the character stood.
  Weak<Mob> savedMobFocus;
  int savedX = 0, savedY = 0;
  std::int64_t startedAt = 0, askedAt = 0, resumeAt = 0;
  std::vector<Skip> skipped;
};

std::int64_t now() { return mSystem::currentTimeMillis(); }

bool isReady(const Char& own) {
  return own.hp > 0 && GameScr::canAct() && own.bag.size() > 0 && !Char::isMapChangeRequested() &&
         !TileMap::isTravelling() && !AutoStoneRefine::IsBusy() &&
         GameCanvas::getCurrentScreen() == GameScr::instance() && Session_ME::isCurrentConnected();
}

bool isSamePlace(const State& s, const Ref<Char>& own) {
  return s.owner.get() == own && s.mapId == TileMap::getMapId() && s.zoneId == TileMap::getZoneId();
}

// The yen phase of AutoGlory overrides the setting: the character then makes loot walks even if
// picking nearby is on.
bool picksNear() { return AutoLoot::IsOn(AutoLoot::Near) && !AutoGlory::IsYenPickupPhase(); }

// Measures each axis by itself, so the area is a square. With range 48, an item 40 to the side and
// 45 up is within reach, although it is about 60 away in a straight line.
bool isWithin(const Char& own, const ItemMap& item, int range) {
  return std::abs(own.getX() - item.getX()) <= range && std::abs(own.getY() - item.getY()) <= range;
}

void standStill(Char& own) {
  own.currentMove = nullptr;
  own.vx = own.vy = 0;
  if (own.state >= Char::STATE_RUN && own.state <= Char::STATE_FALL) own.state = Char::STATE_STAND;
}

void focus(Char& own, const Ref<ItemMap>& item) {
  GameScr::clearFocus();
  own.itemFocus = item;
}

// ---- The end of a pick
void goBack(State& s, Char& own) {
  standStill(own);
  GameScr::stepToAsHutPick(s.savedX, s.savedY);
  // The monster may have died or left the map during the walk. The character then gets no monster
  // focus instead of an outdated one.
  const auto mob = s.savedMobFocus.get();
  const bool isAlive = mob && mob->isAlive() && GameScr::getMobs().contains(mob);
  own.mobFocus = isAlive ? mob : Ref<Mob>();
}

// Ends a pick on any path. The destructor of End does the clean-up last, because goBack still
// needs the saved monster and the flag. A pick without a walk has changed neither focus nor
// movement, so these are left alone, and so they are if the character is no longer the one that
// began the pick. With returns false, the character stays where it is.
void endPick(State& s, Char& own, bool returns) {
  struct End {
    State& s;
    ~End() {
      s.target = nullptr;
      GameScr::setHutPickActive(false);
      s.savedMobFocus = nullptr;
      s.resumeAt = now() + restMs;
    }
  } end{s};
  if (s.isWithoutWalk || s.owner.get() != self(&own)) return;
  own.itemFocus = nullptr;
  own.currentMove = nullptr;
  own.vx = own.vy = 0;
  if (returns) goBack(s, own);
}

// Call this before endPick, which clears the target. An item out of reach pauses for 5000 ms, then
// 10000, then 20000. If it is refused after the first 5000, the larger of 15000 and 10000 counts,
// and the next failure gives at least 30000.
void skip(State& s, int pauseMs) {
  const auto known = std::ranges::find_if(s.skipped, [&](auto& one) { return one.item.get() == s.target; });
  if (known != s.skipped.end()) {
    pauseMs = std::max(pauseMs, 2 * known->pauseMs);
    s.skipped.erase(known);
  }
  s.skipped.push_back({s.target, pauseMs, now() + pauseMs});
}

// ---- Choosing an item
bool hasSameInBag(const Char& own, const ItemTemplate& t) {
  return std::ranges::any_of(own.bag, [&](auto& item) { return item && item->template_->templateId == t.templateId; });
}

// A lower rank is picked first: the item already in focus, then the listed types if their option
// is on, then the rest.
int rankOf(const Char& own, const Ref<ItemMap>& item) {
  if (own.itemFocus.get() == item) return 0;
  const int type = item->template_->type;
  const bool isForTask = type == 23 || type == 24 || type == 25 || type == 28;
  return isForTask && AutoLoot::IsOn(AutoLoot::TaskItems) ? 1 : 2;
}

// Chooses by rank and then by distance, the sum of both axes. An item of rank 1 that is 300 away
// has the key {1, 300} and beats one of rank 2 at distance 10. The start key {3, 0} is above each
// possible key, so the first candidate always wins against it.
Ref<ItemMap> findBest(const State& s, const Char& own, int lowest = ItemMap::LYING) {
  const bool isFull = GameScr::isBagFull();
  bool leavesAny = false;
  const auto isCandidate = [&](const Ref<ItemMap>& item) {
    if (!item || !item->template_ || item->status < lowest || item->status > ItemMap::LYING) return false;
    if (item == s.target || (item->pickRequested && !item->isDropOld())) return false;
    if (item->isDroppedByOwnChar) return false;
    if (s.leavesOthers && item->isOthersLoot && now() < item->dropTime + refusedMs) return false;
    if (std::ranges::any_of(s.skipped, [&](auto& one) { return one.item.get() == item && one.until > now(); }))
      return false;
    const auto& t = *item->template_;
    if (!AutoLoot::ShouldPick(t)) return false;
    if (picksNear() && !isWithin(own, *item, AutoLoot::GetValue(AutoLoot::Near))) return false;
    // A full bag still takes yen, and stackable items of which it already holds some. This test
    // comes last, so the notice about the full bag appears just for items that would otherwise be
    // picked.
    const bool hasRoom = !isFull || t.type == ItemType::yen || (t.isStackable && hasSameInBag(own, t));
    leavesAny |= !hasRoom;
    return hasRoom;
  };
  Ref<ItemMap> best;
  std::pair bestKey{3, 0};
  for (auto& item : GameScr::getItemMaps()) {
    if (!isCandidate(item)) continue;
    const int distance = std::abs(own.getX() - item->getX()) + std::abs(own.getY() - item->getY());
    const std::pair sortKey{rankOf(own, item), distance};
    if (sortKey >= bestKey) continue;
    best = item;
    bestKey = sortKey;
  }
  if (leavesAny) Handle::ShowMinorWaitReason("hành trang đầy");
  return best;
}

// ---- A pick
// True if a target was selected during a loot walk, for example by the player. The walk then ends.
bool hasSelectedTarget(const State& s, const Char& own) {
  return !s.isWithoutWalk && (own.npcFocus || own.charFocus || own.mobFocus);
}

void requestItem(State& s) {
  s.askedAt = now();
  // The toast listener below also reacts to server texts that have nothing to do with a pick.
  // Clearing the flag here makes only texts after this request count as its refusal.
  s.isRefused = false;
  Service::GetCurrent()->pickItem(s.target->itemMapId);
}

void walkThere(State& s, Char& own) {
  s.savedX = own.x;
  s.savedY = own.y;
  s.savedMobFocus = own.mobFocus;
  // Covers an exception on the way: the item is then skipped and the pick ended, so the flag of
  // the loot walk can't stay set. The last line of the function switches this off.
  struct Undo {
    State& s;
    Char& own;
    bool isDue = true;
    ~Undo() {
      if (!isDue) return;
      skip(s, outOfReachMs);
      endPick(s, own, false);
    }
  } undo{s, own};
  standStill(own);
  focus(own, s.target);
  GameScr::stepToAsHutPick(s.target->getX(), s.target->getY());
  requestItem(s);
  undo.isDue = false;
}

void beginPick(State& s, Char& own, const Ref<ItemMap>& item) {
  s.target = item;
  s.startedAt = now();
  GameScr::setHutPickActive(!s.isWithoutWalk);
  if (s.isWithoutWalk) requestItem(s);
  else walkThere(s, own);
}

// The order of the tests matters. A vanished item ends the pick without a pause, a target selected
// meanwhile keeps the character where it is, and only then do refusal and time count as failures.
// With 300 ms between requests and 1800 ms in all, an item gets at most six requests.
void continuePick(State& s, Char& own) {
  const bool isThere = GameScr::getItemMaps().contains(s.target) && s.target->status != ItemMap::PICKED;
  if (picksNear() != s.isWithoutWalk || !isThere || !AutoLoot::ShouldPick(*s.target->template_))
    return endPick(s, own, true);
  if (hasSelectedTarget(s, own)) return endPick(s, own, false);
  if (s.isRefused || now() - s.startedAt >= giveUpMs) {
    s.leavesOthers |= s.isRefused && s.target->isOthersLoot;
    skip(s, s.isRefused ? refusedMs : outOfReachMs);
    return endPick(s, own, true);
  }
  if (!s.isWithoutWalk) {
    own.currentMove = nullptr;
    own.vx = 0;
    focus(own, s.target);
  }
  if (now() - s.askedAt < askMs) return;
  if (isWithin(own, *s.target, s.isWithoutWalk ? AutoLoot::GetValue(AutoLoot::Near) : walkRange)) requestItem(s);
  else s.askedAt = now();
}

// A focused monster doesn't count, so a loot walk can begin during a hunt, between two skills.
bool isOccupied(const Char& own) { return own.skillPaint || own.charFocus || own.npcFocus; }

// A toast or alert counts as a refusal if its text comes from the server, not from the program itself.
const bool watchesRefusalToasts = (InfoMe::listeners.push_back([](const std::string& toast, bool) {
  if (toast == Handle::GetLastServerText()) tab<State>().isRefused = true;
}),
                                   true);

void tick() {
  auto& s = tab<State>();
  const auto own = Char::ownChar();
  const bool isHere = isSamePlace(s, own), canPick = isReady(*own);
  if (s.target) {
    // If the character has changed the map or zone or can't act, the saved place is of no use. The
    // pick ends without a return, and the skipped items are forgotten.
    if (isHere && canPick) return continuePick(s, *own);
    endPick(s, *own, false);
    return s.skipped.clear();
  }
  // The new state is built completely before it replaces the old one, so leavesOthers can still be
  // read from s here.
  if (!isHere)
    s = State{.owner = own,
              .mapId = TileMap::getMapId(),
              .zoneId = TileMap::getZoneId(),
              .leavesOthers = s.leavesOthers && s.owner.get() == own};
  if (!canPick || now() < s.resumeAt || (AutoLoot::IsOn(AutoLoot::Nothing) && !AutoGlory::IsYenPickupPhase())) return;
  if (!AutoLoot::IsOn(AutoLoot::Near) && !AutoGlory::IsYenPickupPhase() && isOccupied(*own)) return;
  std::erase_if(s.skipped, [](auto& one) { return !GameScr::getItemMaps().contains(one.item.get()); });
  // Fixed for the whole pick. If the setting changes meanwhile, continuePick notices the
  // difference and ends the pick.
  s.isWithoutWalk = picksNear();
  if (auto item = findBest(s, *own)) beginPick(s, *own, item);
}

// Begins or continues a loot walk. Meanwhile no other step may move the character.
AutoStep::Result tickWalk() {
  if (!picksNear() || GameScr::isHutPickActive()) tick();
  return GameScr::isHutPickActive() ? AutoStep::Items : AutoStep::GoOn;
}
AutoStep::Result tickNearby() {
  if (picksNear() && !GameScr::isHutPickActive()) tick();
  return AutoStep::GoOn;
}
const AutoStep steps[] = {{AutoStep::LootWalk, "loot walk", tickWalk},
                          {AutoStep::Inventory, "pick up nearby", tickNearby}};
const At playerActive{Moment::PlayerActive, "loot walk", GameScr::endHutPick};
}  // namespace

namespace GameScr {
// Doesn't test resumeAt, so the hunt also keeps waiting during the short rest between two picks.
bool isHutPickDue() {
  const auto& s = tab<State>();
  const auto own = Char::ownChar();
  const bool isHeldUp = !picksNear() && (own->charFocus || own->npcFocus);
  return !isHeldUp && isSamePlace(s, own) && isReady(*own) && findBest(s, *own, stillFalling);
}
void endHutPick() {
  if (isHutPickActive()) endPick(tab<State>(), *Char::ownChar(), false);
}

// Lowers the flag for this one step, since it marks the character as not to be moved, and then
// restores its former value. On the way back the flag thus stays set until endPick clears it.
void stepToAsHutPick(int x, int y) {
  const bool isActive = isHutPickActive();
  setHutPickActive(false);
  Char::stepTo(x, y);
  setHutPickActive(isActive);
}

bool isBagFull() { return Char::countFreeBagSlots() == 0; }
}  // namespace GameScr
