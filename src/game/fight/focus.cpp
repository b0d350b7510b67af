/*
 * Chooses what the current account's character has selected. When the player asks for the next
 * target, nextFocus() lists what is on the screen and takes the entry after the present one;
 * otherwise updateAutoFocus() lets focusNearest() keep a fitting selection or take the nearest. A
 * choice by the player sets a lock, and the automatic search waits until the locked target is off
 * the screen. The selection consists of weak references on the character, one for each kind of
 * target, so a new choice has to clear the other kinds.
 */
#include "game/fight/focus.h"

#include <algorithm>
#include <cstdlib>

#include "panel/GameScr.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/camera.h"
#include "world/characters/Npc.h"
#include "world/characters/own_action.h"
#include "world/effects/Arrow.h"
#include "world/effects/SkillPaint.h"
#include "world/items/ItemMap.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
struct State {
  enum { endsWithCharacter };
  FOCUS_STATE(TAB_FIELD)
  bool isNextWanted = false;  // the player asked for the next target during an attack; it is selected afterwards
};

struct Box {
  int left, top, right, bottom;
  bool holds(int x, int y) const { return x >= left && x <= right && y >= top && y <= bottom; }
  template <class T>
  bool holds(const T& o) const {
    return holds(o.getX(), o.getY());
  }
};

// True if the monster fights for the faction pkType.
bool isOwnFaction(const Mob& m, int pkType) {
  auto isOneOf = [&](std::initializer_list<int> list) { return std::ranges::count(list, m.templateId) > 0; };
  if (pkType == Char::FACTION_4) return isOneOf({97, 98, 167, 200});
  if (pkType == Char::FACTION_5) return isOneOf({96, 99, 166, 199});
  return pkType == Char::FACTION_6 && m.templateId == 198;
}

bool isHiddenEgg(Mob& m) { return m.templateId == MobId::egg && m.status == Mob::HIDDEN && !m.isPaintable(); }

// ---- The player selects the next target

class NextFocus {
 public:
  explicit NextFocus(Char& own) : own_(own) {
    const int x = GameScr::getCameraX() + 10, y = GameScr::getCameraY() + 10;
    // The margin is 10 pixels at the left, right and top, but none at the bottom. With the camera
    // at x 100 and a width of 320, the box goes from 110 to 410.
    view_ = {x, y, x + GameCanvas::width - 20, y - 10 + GameScr::viewHeight};
    auto& settings = ClientSettings::getPreferences();
    preferPlayers_ = settings.PriorityPlayer;
    preferBoss_ = settings.PriorityBoss;
  }

  void collect() {
    // The order of the lists is the order in which repeated presses go through the targets. In a
    // war map players come first, elsewhere items do.
    if (GameScr::isWarMap()) {
      add(GameScr::getCharsInMap(), own_.charFocus);
      add(GameScr::getItemMaps(), own_.itemFocus);
      add(GameScr::getMobs(), own_.mobFocus);
      add(GameScr::getNpcs(), own_.npcFocus);
    } else {
      add(GameScr::getItemMaps(), own_.itemFocus);
      add(GameScr::getMobs(), own_.mobFocus);
      add(GameScr::getNpcs(), own_.npcFocus);
      add(GameScr::getCharsInMap(), own_.charFocus);
    }
  }

  // next_ is the index after the selected object. If the third of 5 is selected, next_ is 3 and
  // the fourth is taken; if the last is, next_ is 5 and the choice wraps round to index 0. It is 0
  // too if nothing in the list was selected.
  Ref<Object> choose() const { return candidates_.elementAt(next_ < candidates_.size() ? next_ : 0); }

 private:
  template <class T>
  void add(const MyVector<T>& list, const Weak<T>& focus) {
    const auto current = focus.get();
    for (auto& o : list) {
      if (!o || !isCandidate(*o)) continue;
      candidates_.addElement(o);
      // The object has just been added, so the size is the index of the one that follows it.
      if (o == current) next_ = candidates_.size();
    }
  }

  bool isCandidate(const ItemMap& i) const {
    // Either preference leaves out items and NPCs altogether.
    return !preferPlayers_ && !preferBoss_ && i.status != ItemMap::PICKED && view_.holds(i);
  }

  bool isCandidate(const Npc& n) const {
    return !preferPlayers_ && !preferBoss_ && n.state != Char::STATE_REMOVED && view_.holds(n);
  }

  bool isCandidate(Mob& m) const {
    // With both preferences on, players and bosses are candidates. With only the one for players,
    // no monster is; with only the one for bosses, no player is.
    if (preferPlayers_ && !preferBoss_) return false;
    if (preferBoss_ && !m.isBoss && m.rank != MobRank::beast) return false;
    return m.isAlive() && !isOwnFaction(m, own_.pkType) && view_.holds(m) && !isHiddenEgg(m);
  }

  bool isCandidate(Char& c) const {
    const bool isClosedFight = own_.pkType == Char::PK_CLOSED || c.pkType == Char::PK_CLOSED;
    // If either side is PK_CLOSED, only those who can be attacked may be selected. Otherwise
    // peaceful players are candidates too.
    if (isClosedFight && !Char::isTargetable(self(&c))) return false;
    if (preferBoss_ && !preferPlayers_) return false;
    if (c.isClone || c.state == Char::STATE_REMOVED || c.isInvisible || GameScr::isHidden(c) || !view_.holds(c))
      return false;
    const int map = TileMap::getMapId();
    // Outside of war maps all who passed the tests above are candidates, and the maps 98 and 104
    // are treated in the same way.
    if (!GameScr::isWarMap() || map == 98 || map == 104) return true;
    return map == MapId::clanWar ? isWarCandidate(c) : c.pkType != own_.pkType && !c.isDead();
  }

  bool isWarCandidate(const Char& c) const {
    if (own_.pkType == Char::PK_NONE) return true;
    // For a healer, members of the own side are candidates only when dead; all other classes need
    // living targets.
    if (own_.getClassId() == ClassId::healer && c.pkType == own_.pkType && c.pkType != Char::PK_CLOSED)
      return c.isDead();
    const bool isFactionFight = own_.pkType >= Char::FACTION_4;
    return !c.isDead() && (!isFactionFight || (c.pkType >= Char::FACTION_4 && c.pkType != own_.pkType));
  }

  Char& own_;
  Box view_{};
  MyVector<Object> candidates_;
  bool preferPlayers_ = false, preferBoss_ = false;
  int next_ = 0;
};

// ---- The nearest target is selected automatically

// keepSelection() returns true if the selected object may stay selected; otherwise it deselects the object.
template <class T>
struct Search {
  // Refers to the field of the character itself, so each search changes the selection directly.
  // That is why focusNearest() has to clear the losing kinds at the end.
  Weak<T>& focus;
  Box box;
  int distance = -1;  // -1: none found

  template <class F>
  bool keepSelection(F isAllowed) {
    auto current = focus.get();
    if (current && box.holds(*current) && isAllowed(*current)) return true;
    focus = nullptr;
    return false;
  }

  // Among objects at the same distance the first in the list wins, because a later one must be
  // strictly nearer.
  template <class F>
  void selectNearest(const Char& own, const MyVector<T>& list, F isAllowed) {
    for (auto& o : list) {
      if (!o || !isAllowed(*o) || !box.holds(*o)) continue;
      // The larger of the two differences counts: 30 pixels across and 12 down are a distance of
      // 30.
      const int d = std::max(std::abs(own.x - o->getX()), std::abs(own.y - o->getY()));
      if (distance >= 0 && d >= distance) continue;
      distance = d;
      focus = o;
    }
  }
};

Box around(const Char& c, int dx, int dy) { return {c.x - dx, c.y - dy, c.x + dx, c.y + dy}; }

Box mobBox(const Char& own, bool isWar) {
  const int id = own.getClassId(), extra = isWar ? 0 : 10;
  const bool isMelee = id == 0 || id == 1 || id == 3 || id == 5;
  const int up = isMelee && GameScr::getAutoAttackState() != 1 ? 40 : 0;
  const int rx = own.skillRangeX() + extra, ry = own.skillRangeY();
  // The box reaches further up than down. With a vertical range of 60, a close combat class finds
  // monsters up to 100 pixels above it, but only 30 below. The extra 40 pixels are dropped while
  // automatic attack is fully on.
  return {own.x - rx, own.y - ry - up, own.x + rx, own.y + std::min(ry, 30)};
}

bool isSmallNpc(const Npc& n) { return n.template_ && n.template_->npcTemplateId == 13; }

bool isFocusOnScreen(const Char& own) {
  const Box view{GameScr::getCameraX() - 10, GameScr::getCameraY(), GameScr::getCameraX() + GameCanvas::width + 10,
                 GameScr::getCameraY() + GameCanvas::height - GameScr::hudBarHeight + 10};
  auto isShown = [&](const auto& focus) {
    auto o = focus.get();
    return o && view.holds(*o);
  };
  auto mob = own.mobFocus.get();
  // A monster must also be alive, so the lock ends with its death. For the other kinds being on
  // the screen is enough.
  return (mob && mob->isAlive() && view.holds(*mob)) || isShown(own.npcFocus) || isShown(own.charFocus) ||
         isShown(own.itemFocus);
}

// True if the character may be selected automatically. Outside of war maps, its id must be highestId or less.
bool isFocusChar(const Char& own, Char& c, bool isWar, int highestId) {
  if (c.isClone || c.state == Char::STATE_REMOVED || c.isInvisible || c.isDead() || own.isDead()) return false;
  const bool isClosedFight = own.pkType == Char::PK_CLOSED || c.pkType == Char::PK_CLOSED;
  if (isClosedFight && !Char::isTargetable(self(&c))) return false;
  // In a war map the id doesn't matter: the other side is selected, or anyone who passed the tests
  // above if the own type is PK_CLOSED.
  return isWar ? c.pkType != own.pkType || own.pkType == Char::PK_CLOSED : c.charId <= highestId;
}

// kind: what stays selected. 0 monster, 1 NPC, 2 player, -1 nothing.
void clearFocusExcept(int kind) {
  const auto own = Char::ownChar();
  if (kind != 0) own->mobFocus = nullptr;
  // NPCs are deselected through clearNpcFocus(), because their chat popup has to close as well.
  if (kind != 1) GameScr::clearNpcFocus();
  if (kind != 2) own->charFocus = nullptr;
  // Items have no kind here, so every call deselects them.
  own->itemFocus = nullptr;
}

void focusNearest(Char& own) {
  const bool isWar = GameScr::isWarMap(), isHunt = GameScr::getIsAreaHunt();
  auto isMob = [&](Mob& m) {
    if (!m.isAlive() || isOwnFaction(m, own.pkType) || (isHunt && m.rank == MobRank::beast)) return false;
    return isWar ? !isHiddenEgg(m) : m.templateId != MobId::egg;
  };
  auto isNpc = [&](const Npc& n) {
    if (n.state == Char::STATE_REMOVED || (!isWar && TileMap::getMapType() == MapType::achievement)) return false;
    // During an area hunt with automatic attack fully on, NPCs are ignored, so that they don't
    // take the selection away from monsters.
    if (isHunt && GameScr::getAutoAttackState() == 1) return false;
    return !isSmallNpc(n) || around(own, 20, 10).holds(n);
  };
  // An NPC stays selected while the character is in its range. If the character stands right in front of another NPC,
  // the player wants to talk to that one.
  auto isBeside = [&](const Npc& n) { return around(own, 15, 15).holds(n); };
  auto isNpcKept = [&](const Npc& n) {
    auto isOther = [&](auto& other) { return other && isNpc(*other) && isBeside(*other); };
    return isNpc(n) && (isBeside(n) || std::ranges::none_of(GameScr::getNpcs(), isOther));
  };
  // Players have ids from 0 on, so outside of war maps none of them is selected automatically.
  const int highestId = own.charFocus ? -1 : -2;
  auto isKept = [&](const Char& c) {
    return c.state != Char::STATE_REMOVED && !c.isInvisible && (!isWar || !c.isDead());
  };
  auto isChar = [&](Char& c) { return isFocusChar(own, c, isWar, highestId); };

  Search<Mob> mobs{own.mobFocus, mobBox(own, isWar)};
  // The present selection is tested in the order monster, NPC, player, and the first that may stay
  // ends the search. No distances are compared then, so a nearer object doesn't take over. A kind
  // that fails has been deselected already.
  if (mobs.keepSelection(isMob)) return clearFocusExcept(0);
  Search<Npc> npcs{own.npcFocus, around(own, 80, 30)};
  if (npcs.keepSelection(isNpcKept)) return clearFocusExcept(1);
  Search<Char> chars{own.charFocus, isWar ? around(own, 40, 30) : around(own, 80, 30)};
  if (chars.keepSelection(isKept)) return clearFocusExcept(2);
  mobs.selectNearest(own, GameScr::getMobs(), isMob);
  npcs.selectNearest(own, GameScr::getNpcs(), isNpc);
  chars.selectNearest(own, GameScr::getCharsInMap(), isChar);

  int best = -1, kind = -1;
  // Finds the kind with the smallest distance, skipping -1. Distances of -1, 40 and 25 give kind
  // 2, the player. On a tie the earlier kind wins, so a monster goes before an NPC. If nothing was
  // found, kind stays -1 and everything is deselected.
  for (int i = 0; const int d : {mobs.distance, npcs.distance, chars.distance}) {
    if (d >= 0 && (best < 0 || d < best)) {
      best = d;
      kind = i;
    }
    i++;
  }
  // Each search has selected its own nearest object, so up to three are selected here; only the
  // winner stays.
  clearFocusExcept(kind);
}

void lockFocusOn(const Ref<Char>& player) {
  Char::ownChar()->charFocus = player;
  clearFocusExcept(2);
  GameScr::setFocusLocked(true);
}
}  // namespace

namespace GameScr {
FOCUS_STATE(TAB_DEFINE)

void nextFocus() {
  const auto own = Char::ownChar();
  if (auto c = own->charFocus.get(); c && c->isClone) own->charFocus = nullptr;
  // The targets of a running attack are read from the selection when it hits, so the change waits
  // until both the cast and its arrow are over.
  tab<State>().isNextWanted = own->skillPaint || own->arrow;
  if (tab<State>().isNextWanted) return;
  NextFocus next(*own);
  // The list has to be built before anything is deselected, because it finds the next entry by
  // comparing with the present selection.
  next.collect();
  auto chosen = next.choose();
  clearNpcFocus();
  own->mobFocus = as<Mob>(chosen);
  own->npcFocus = as<Npc>(chosen);
  // An NPC can also be cast to Char, so without this test it would be selected a second time, as a
  // player.
  own->charFocus = own->npcFocus ? Ref<Char>() : as<Char>(chosen);
  own->itemFocus = as<ItemMap>(chosen);
  // If there was nothing to choose, the lock is released and the automatic search may select
  // again.
  setFocusLocked(bool(chosen));
}

bool updateAutoFocus() {
  const auto own = Char::ownChar();
  // Tries the postponed change again. If the attack is still going on, nextFocus() just sets the
  // wish once more.
  if (tab<State>().isNextWanted) nextFocus();
  if (isHutPickActive()) return false;
  if (auto c = own->charFocus.get()) {
    // A locked player who has left or become invisible is let go here, because the test for the
    // screen looks only at positions.
    const bool isLost = isFocusLocked() && (c->state == Char::STATE_REMOVED || c->isInvisible);
    if (c->isClone || isLost) own->charFocus = nullptr;
  }
  // The search runs in every second tick, and not at all while the selected player can be
  // attacked.
  if (GameCanvas::gameTick % 2 == 0 || Char::isTargetable(own->charFocus.get())) return false;
  if (isFocusLocked()) {
    if (isFocusOnScreen(*own)) return false;
    setFocusLocked(false);
  }
  own->itemFocus = nullptr;
  focusNearest(*own);
  return true;
}

bool isWarMap() { return TileMap::getMapType() == MapType::faction || TileMap::getMapId() == MapId::clanWar; }

void clearNpcFocus() {
  const auto own = Char::ownChar();
  if (auto npc = own->npcFocus.get()) npc->chatPopup = nullptr;
  own->npcFocus = nullptr;
}

void clearFocus() { clearFocusExcept(-1); }

void selectNpc(const Ref<Npc>& npc) {
  Char::ownChar()->npcFocus = npc;
  clearFocusExcept(1);
}

bool isHidden(Char& player) {
  // Players who can be attacked stay visible even if the setting hides the others.
  return ClientSettings::getPreferences().isHidePlayer && !player.isClone && !Char::isTargetable(self(&player));
}

void focusPlayer(const Ref<Char>& player) {
  // Forgets the remembered player even if the argument is null; otherwise applyCharFocus() would
  // bring the old selection back.
  setRememberedCharId(-1);
  if (player) lockFocusOn(player);
}

void applyCharFocus() {
  const int id = getRememberedCharId();
  if (id < 0) return;
  const auto c = findCharInMap(id);
  // A player who is no longer in the map is forgotten and deselected. One who is there but out of
  // view or invisible stays remembered, so a later call can still select them.
  if (!c) {
    setRememberedCharId(-1);
    Char::ownChar()->charFocus = nullptr;
  } else if (c->isInView() && c->state != Char::STATE_REMOVED && !c->isInvisible) {
    lockFocusOn(c);
  }
}
}  // namespace GameScr
