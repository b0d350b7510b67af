// The companions of a character: its mount, its pet and its beast.
#include <algorithm>
#include <cstdlib>

#include "base/guard.h"
#include "platform/Res.h"
#include "platform/mSystem.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"
#include "world/characters/CharPartInfo.h"
#include "world/characters/Part.h"
#include "world/characters/char_look.h"
#include "world/characters/char_steps.h"
#include "world/effects/Domsang.h"
#include "world/effects/ServerEffect.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"

namespace {
// An item option with id 66 gives mountSpeedOption its value. A mount of kind A can be ridden only
// while that value is at least 500.
constexpr int speedOption = 66, leastSpeed = 500;
constexpr int restMs = 7000;
constexpr int mountEffect = 60;
// Flying pets with a higher monster template follow their owner by themselves, see monsters/mob_update.cpp.
constexpr int lastPetMovedHere = 235;
constexpr int farAway = 50;

int tick() { return GameCanvas::gameTick; }
bool areMountsHidden() { return ClientSettings::getPreferences().isHideMount; }

// ---- Companions

bool hovers(const Mob& m, bool isPet) {
  // Templates 70 and 122 hover only as pets. A beast with one of these templates trots, unless its
  // flyMode is 1.
  auto t = m.getTemplate();
  return (t && t->flyMode == 1) || (isPet && (m.templateId == 70 || m.templateId == 122));
}

// During a shot, monsters/mob_attack.cpp moves the companion.
bool isShooting(const Mob& m) { return m.shotTargetMob || m.shotTargetChar; }

// For companions on foot. The height follows the owner at once, but the x position catches up
// gradually. An attacking companion is left where it is.
void trot(Mob& m, const Char& owner) {
  if (m.status == Mob::ATTACKING) return;
  m.homeX = owner.x - 20 * owner.dir;
  m.homeY = owner.y;
  m.dir = owner.dir;
  m.y = owner.y - 20;
  const int dx = m.homeX - m.x;
  // More than 50 pixels away it covers a tenth of the distance: 80 pixels give a step of 8. From
  // 50 pixels on it snaps to its home, 20 pixels behind the owner.
  m.x = std::abs(dx) > farAway ? m.x + dx / 10 : m.homeX;
}

void setHoverHome(Mob& m, const Char& owner) {
  // The home swings with the tick, from 18 pixels right of the owner to 12 pixels left in steps of
  // 6, then jumps back.
  m.homeX = owner.x - tick() % 6 * 6 + 18;
  m.homeY = owner.y - 60;
}

void hover(Mob& m, const Char& owner) {
  setHoverHome(m, owner);
  const int dx = m.homeX - m.x, dy = m.homeY - m.y;
  // Each axis is treated by itself. Within 50 pixels the position stays as it is and only the home
  // has moved.
  if (std::abs(dx) > farAway) m.x += dx / 10;
  if (std::abs(dy) > farAway) m.y += dy / 10;
}

void followWithPet(Mob& m, Char& owner) {
  const bool isFollower = m.templateId > lastPetMovedHere;
  // Set before the returns below, so that the pet knows its owner even during a shot or an attack.
  if (isFollower) m.followChar = self(&owner);
  if (isShooting(m)) return;
  if (!hovers(m, true)) return trot(m, owner);
  if (m.status == Mob::ATTACKING) return;
  if (isFollower) setHoverHome(m, owner);
  else hover(m, owner);
}

void followWithBeast(Mob& m, Char& owner) {
  m.followChar = self(&owner);
  if (isShooting(m)) return;
  if (!hovers(m, false)) return trot(m, owner);
  // The template can't be null here, because hovers is true for a beast only if it has one. A
  // negative rangeMove counts as 0, so the beast may always stray 100 pixels before it is drawn
  // back.
  const int range = std::max(0, m.getTemplate()->rangeMove) + 100;
  if (Res::distance(m.getX(), m.getY(), owner.x, owner.y) > range) hover(m, owner);
}

// ---- Sparkles behind a mount

void spark(Char& c, int x, int y, int kind) { c.sparkles.addElement(make<Domsang>(x, y, kind)); }

void sparkBehindA(Char& c) {
  if (mountTemplate(c) != mountA1 || mountLevel(c) <= 1) return;
  // The lift adds up from call to call, so the sparkles climb until updateMountTrail places the
  // trail again.
  c.trailY -= 5;
  spark(c, c.trailX + 4 * c.dir, c.trailY, 0);
  spark(c, c.trailX + c.dir, c.trailY, 0);
}

void sparkBehindB(Char& c) {
  if (mountTemplate(c) != mountB2 || mountLevel(c) <= 1 || !isRunning(c) || tick() % 3 != 0) return;
  spark(c, c.trailX, c.trailY, 1);
  spark(c, c.trail2X, c.trail2Y, 1);
}

void stepSparkles(Char& c) {
  for (int i = 0; i < c.sparkles.size();) {
    auto spot = c.sparkles.elementAt(i);
    spot->update();
    // After a removal the index stays, because the next sparkle has moved into this place.
    if (spot->counter > 5 || spot->frame > 5) c.sparkles.removeElementAt(i);
    else i++;
  }
}

void getOnA(Char& c) {
  // The check of isRidingA comes first, so the effect plays once on mounting and not on each tick
  // of the ride.
  if (c.isRidingA || !c.isOnMountA() || c.mountSpeedOption < leastSpeed) return;
  c.isRidingA = true;
  ServerEffect::addOnChar(mountEffect, self(&c), 1);
}

void getOff(Char& c) { c.isRidingA = c.isRidingB = c.isRidingFramed = c.isMountResting = false; }

void placeTrail(Char& c, int right, int left, int up) {
  // Both distances count in the direction the character faces: 25 and 28 give x + 25 facing right
  // and x - 28 facing left.
  c.trailX = c.x + (c.dir > 0 ? right : -left);
  c.trailY = c.y - up;
}

void placeRunningTrails(Char& c) {
  if (c.isRidingB) {
    c.gallopTick++;
    // Only the first 20 ticks of a ride count as a gallop. updateMountTrail resets the count when
    // the run ends, so the next run starts with a gallop again.
    c.isGalloping = mountTemplate(c) == mountB1 && mountLevel(c) > 3 && c.gallopTick <= 20;
  }
  if (c.isRidingA) {
    static constexpr int highFrame = 1;  // the running frame in which the sparkles start higher
    placeTrail(c, 25, 28, c.mountAFrame == highFrame ? 19 : 16);
  } else if (c.isRidingB) {
    placeTrail(c, 15, 18, 0);
    c.trail2X = c.x - 25 * c.dir;
    c.trail2Y = c.y;
  }
}
}  // namespace

Ref<Item> mountItem(const Char& c) {
  // The slots may not be filled yet, hence the size check. An item without a template counts as no
  // mount, so callers may use template_ of any result that isn't null.
  auto item = c.mountSlots.size() > Char::mountSlot ? c.mountSlots[Char::mountSlot] : Ref<Item>();
  return item && item->template_ ? item : Ref<Item>();
}

int mountTemplate(const Char& c) {
  auto item = mountItem(c);
  return item ? item->template_->templateId : -1;
}

int mountLevel(const Char& c) {
  auto item = mountItem(c);
  return item ? item->tier : 0;
}

void dropMountCostume(Char& c) {
  // mountCostumeItem is the template whose costume hasMountPartInfo has put on. At -1 a costume in
  // the slot has another source and must stay.
  if (c.mountCostumeItem == -1) return;
  if (mountTemplate(c) == c.mountCostumeItem && !CharPartInfo::mountFrameTable.contains(c.mountCostumeItem)) return;
  c.mountCostumeItem = -1;
  c.costumes[Char::COSTUME_MOUNT].id = -1;
}

bool Char::isOnMountA() {
  // Must come first: a costume left from an earlier mount would otherwise make the check below
  // fail. A costume that is still valid takes precedence over the drawing code of kind A.
  dropMountCostume(*this);
  const int id = mountTemplate(*this);
  return costumes[COSTUME_MOUNT].id < 0 && (id == mountA1 || id == mountA2);
}

bool Char::isOnMountB() {
  dropMountCostume(*this);
  const int id = mountTemplate(*this);
  return costumes[COSTUME_MOUNT].id < 0 && (id == mountB1 || id == mountB2);
}

// Not a plain query. True means that frames exist for the mount. If there are none but the
// template has a partId, it puts that on as a costume and returns false. Once the frames arrive,
// dropMountCostume takes the costume off and the result becomes true.
bool Char::hasMountPartInfo() {
  dropMountCostume(*this);
  auto mount = mountItem(*this);
  if (!mount || costumes[COSTUME_MOUNT].id >= 0 || isOnMountA() || isOnMountB()) return false;
  const auto& t = *mount->template_;
  if (CharPartInfo::mountFrameTable.contains(t.templateId)) return true;
  if (t.partId >= 0) {
    costumes[COSTUME_MOUNT].id = t.partId;
    mountCostumeItem = t.templateId;
  }
  return false;
}

void followOwner(Char& c) {
  // Update companions twice a tick, because they couldn't keep up with a running character otherwise.
  if (c.pet) {
    followWithPet(*c.pet, c);
    c.pet->update();
    c.pet->update();
  }
  if (c.beast) {
    followWithBeast(*c.beast, c);
    c.beast->update();
    c.beast->update();
  }
}

void stepMount(Char& c) {
  auto mount = mountItem(c);
  if (mount && mount->options)
    for (auto& o : *mount->options)
      if (o && o->template_ && o->template_->id == speedOption) c.mountSpeedOption = o->value;
  // Uses the same limit as getOnA, so the character doesn't get straight back on. It comes before
  // the sparkles, which need a rider.
  if (c.isRidingA && c.mountSpeedOption < leastSpeed) c.isRidingA = false;
  if (c.isRidingA) sparkBehindA(c);
  else if (c.isRidingB) sparkBehindB(c);
  stepSparkles(c);
}

void updateMountTrail(Char& c) {
  const bool keepsPace = c.state == Char::STATE_RUN || c.state == Char::STATE_REMOVED;
  if (!keepsPace) {
    c.isGalloping = false;
    c.gallopTick = 0;
  }
  if (c.state == Char::STATE_RUN) return placeRunningTrails(c);
  // Outside a run only kind A has a trail to place.
  if (!c.isRidingA) return;
  if (c.state == Char::STATE_STAND) placeTrail(c, 25, 28, 15);
  if (c.state == Char::STATE_JUMP) placeTrail(c, 25, 27, 30);
  if (c.state == Char::STATE_FALL) placeTrail(c, 25, 24, c.dir > 0 ? 21 : 20);
}

void mountAtRest(Char& c) {
  // After more than seven seconds of standing, the kinds behave in opposite ways: a character gets
  // on a mount of kind A, but off one of kind B, which then rests beside it.
  if (mSystem::currentTimeMillis() - c.standSince <= restMs) return;
  if (areMountsHidden()) return getOff(c);
  getOnA(c);
  if (c.isRidingB && c.isOnMountB()) {
    c.isRidingB = false;
    c.isMountResting = true;
  }
}

void mountRunning(Char& c) {
  if (areMountsHidden()) return getOff(c);
  if (c.hasMountPartInfo()) {
    c.isRidingFramed = true;
    c.isMountResting = false;
  }
  if (c.isOnMountB()) {
    c.isRidingB = true;
    c.isMountResting = false;
  }
  // The distance from where stand last set the anchor, taken on the longer axis. Own character:
  // 120 pixels across and 160 down give 160, which is over 150, so it gets on kind A. The other
  // kinds are mounted at once.
  const int run = std::max(std::abs(c.x - c.anchorX), std::abs(c.y - c.anchorY));
  if (run > (c.isOwn ? 150 : 40)) getOnA(c);
}

void mountJumping(Char& c) {
  if (areMountsHidden()) {
    c.isRidingFramed = c.isRidingB = c.isMountResting = false;
    return;
  }
  // Kind A is missing here because nobody gets on it in mid-jump.
  const bool isFramed = c.hasMountPartInfo(), isB = c.isOnMountB();
  if (isFramed) c.isRidingFramed = true;
  if (isB) c.isRidingB = true;
  if (isFramed || isB) c.isMountResting = false;
}

void showMountClassEffect(const Char& c) {
  const int group = c.getClassGroup();
  if (!c.isRidingA || mountLevel(c) <= 3 || group == 0 || tick() % 8 != 0) return;
  // The class group selects the effect, for example 117 for group 2. Group 0 has none.
  ServerEffect::addAt(115 + group, c.x - c.dir * 16, c.y, 2);
}

void Char::loadMountFrames() {
  auto mount = mountSlots[mountSlot];
  auto it = CharPartInfo::mountFrameTable.find(mount ? mount->template_->templateId : -1);
  // A template that isn't in the table leaves mountFrames empty, and updateMountFrame then does
  // nothing.
  mountFrames = it == CharPartInfo::mountFrameTable.end() ? Array<Array<int>>() : it->second;
  for (auto& pose : mountFrames)
    for (const int icon : pose) SmallImage::isReady(icon);  // starts loading all icons together
}

void updateMountFrame(Char& c) {
  // The poses are 0 standing, 1 running, 2 jumping, 3 falling, 4 dead and 5 resting, so all six
  // must be there before one is used as an index.
  if (c.costumes[Char::COSTUME_MOUNT].id >= 0 || c.mountFrames.size() < 6) return;
  if (!c.isRidingFramed && !c.isMountResting) return;
  c.mountFrameIndex++;
  if (c.isMountResting) {
    c.mountPose = 5;
  } else if (isStanding(c)) {
    // With a costume on the back, the mount breathes in time with the character's own frame.
    // Otherwise it is raised for 7 of every 20 ticks.
    const bool isBreathing = c.costumes[Char::COSTUME_BACK].id >= 0 ? c.frame == 1 : tick() % 20 > 12;
    c.mountPose = 0;
    c.mountFrameIndex = c.mountLift = isBreathing;
  } else if (isRunning(c)) {
    c.mountPose = 1;
    const int length = c.mountFrames[1].size();
    // Splits the running cycle into thirds with lifts 0, 1 and 2. With 6 frames, frames 0 and 1
    // give 0, 2 and 3 give 1, 4 and 5 give 2. An empty pose would divide by zero.
    c.mountLift = length > 0 ? std::min(2, c.mountFrameIndex % length * 3 / length) : 0;
  } else if (c.state == Char::STATE_JUMP || c.state == Char::STATE_FALL) {
    c.mountPose = c.state == Char::STATE_JUMP ? 2 : 3;
  } else if (c.state == Char::STATE_DEAD) {
    c.mountPose = 4;
  }
  // Must come last, because the pose may just have changed to one with fewer frames.
  if (c.mountFrameIndex >= c.mountFrames[c.mountPose].size()) c.mountFrameIndex = 0;
}
