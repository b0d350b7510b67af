/*
 * Paints one character in layers from back to front: what is drawn later covers what was drawn
 * before, so the order of the calls decides the picture. paint picks a grave, the marker of an
 * invisible character or the full body, which lies between the rear and the front layers of the
 * costumes. Of the helpers, iconAt takes a finished position, icon mirrors its offset with the
 * character's direction, and part does so with the offsets from the tables.
 */
#include <algorithm>

#include "base/guard.h"
#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"
#include "world/characters/BodyPainter.h"
#include "world/kinds.h"

namespace {
constexpr int graveIcon = 1040, asleepIcon = 290;
constexpr int invisibleIcon = 1195;
enum Row { HEAD, LEG, BODY, WEAPON };
}  // namespace

// Position, direction and lift are taken once, here. A painter kept for a later tick would draw
// the character at its old place.
BodyPainter::BodyPainter(mGraphics& g, Char& c)
    : g_(g),
      c_(c),
      parts_(bodyPartsOf(c)),
      x_(c.paintedX()),
      y_(c.paintedY()),
      dir_(c.dir),
      lift_(effectLift(c)),
      mirror_(c.dir > 0 ? Sprite::TRANS_NONE : Sprite::TRANS_MIRROR) {}

void BodyPainter::paint() {
  // If several flags are set, kinds A and B go before the server's frames, and B before A.
  const bool isFramed = c_.isRidingFramed && !c_.isRidingA && !c_.isRidingB;
  if (c_.state == Char::STATE_DEAD) {
    paintDead();
  } else if (c_.isInvisible) {
    paintInvisible();
  } else {
    // The back aura is missing from the front list below, so both of its layers are painted here.
    for (auto slot : {Char::COSTUME_AURA, Char::COSTUME_WEAPON, Char::COSTUME_BACK_AURA, Char::COSTUME_MOUNT,
                      Char::COSTUME_EFFECT7, Char::COSTUME_EFFECT5, Char::COSTUME_BACK})
      costume(slot, slot == Char::COSTUME_BACK_AURA ? BOTH : REAR);
    if (c_.isRidingB) paintRiderB();
    else if (c_.isRidingA) paintRiderA();
    else if (isFramed) paintFramedRider();
    else paintOnFoot();
    // Comes right after the rider, so that the mount's front layer covers the rider but lies under
    // the other front layers.
    if (!isFramed) costume(Char::COSTUME_MOUNT, FRONT);
    for (auto slot :
         {Char::COSTUME_AURA, Char::COSTUME_BACK, Char::COSTUME_EFFECT5, Char::COSTUME_EFFECT7, Char::COSTUME_WEAPON})
      costume(slot, FRONT);
  }
  if (c_.hasEffect(EffectType::asleep)) iconAt(asleepIcon, x_, y_, mGraphics::BOTTOM_CENTER, false);
}

void BodyPainter::paintDead() {
  if (c_.hasMountPartInfo()) paintMountFrame();
  else if (c_.isOnMountB()) iconAt(deadMountIcon(c_), c_.anchorX, c_.anchorY, mGraphics::BOTTOM_CENTER, true);
  iconAt(graveIcon, x_, y_, mGraphics::BOTTOM_CENTER, false);
}

// An invisible character is seen only by its own player, as a small marker.
void BodyPainter::paintInvisible() {
  // At remainder 48 of every 50 ticks, isBlink adds 1 and the next icon is shown for a single
  // tick.
  const bool isBlink = GameCanvas::gameTick % 50 == 48;
  if (c_.isOwn) iconAt(invisibleIcon + isBlink, x_, y_ - 18, mGraphics::CENTER, false);
}

void BodyPainter::iconAt(int id, int px, int py, int anchor, bool isMirrored) {
  SmallImage::drawSmallImage(g_, id, px, py, isMirrored ? Sprite::TRANS_MIRROR : Sprite::TRANS_NONE, anchor);
}

void BodyPainter::icon(int id, int dx, int dy, int anchor) {
  SmallImage::drawSmallImage(g_, id, x_ + dir_ * dx, y_ + dy, mirror_, anchor);
}

void BodyPainter::part(const Ref<Part>& p, int row, int dx, int dy) {
  // dx and dy are added as they are; only the offsets from the tables are mirrored. py counts
  // upwards: 20 puts the picture 20 pixels higher.
  const auto& [frame, px, py] = Char::partFrames[c_.frame][std::size_t(row)];
  if (!p || frame >= p->images.size()) return;
  const auto& image = p->images[frame];
  SmallImage::drawSmallImage(g_, image.iconId, x_ + dx + dir_ * (px + image.dx), y_ + dy + image.dy - py, mirror_,
                             dir_ > 0 ? 0 : mGraphics::TOP_RIGHT);
}

void BodyPainter::paintOnFoot() {
  // Shifts the weapon, wings, head and body, but not the legs. mountDrawDy counts upwards, hence
  // the minus.
  const int dx = c_.mountDrawDx, dy = -c_.mountDrawDy;
  paintParkedMount();
  if (!shownCostume(c_, Char::COSTUME_BACK)) paintWings(x_ + dx - dir_ * 7, y_ + dy - 18);
  part(parts_.weapon, WEAPON, dx, dy);
  // With a mount costume, neither the legs nor a leg costume are painted here.
  if (c_.costumes[Char::COSTUME_MOUNT].id < 0) {
    if (shownCostume(c_, Char::COSTUME_LEGS))
      effect(Char::COSTUME_LEGS, BOTH, costumeFrame(c_, Char::COSTUME_LEGS), x_, y_, mirror_);
    else part(parts_.leg, LEG, 0, 0);
  }
  const bool runs = isRunning(c_);
  // A character that doesn't run has two auras, one 7 pixels ahead and under the body, one 7
  // behind and over it. A running one has just the one 14 pixels behind.
  if (!runs) paintFootAura(7, false);
  paintHeadAndBody();
  paintFootAura(runs ? -14 : -7, runs);
  if (const int aura = footAura(c_); aura >= 0)
    iconAt(aura + 4, x_ + dir_ * (runs ? 7 : 11) - 2, y_ - lift_ - 2, mGraphics::BOTTOM_CENTER, false);
}

// The head of a standing character is painted over the body, the head of a moving one behind it.
void BodyPainter::paintHeadAndBody() {
  const int dx = c_.mountDrawDx, dy = -c_.mountDrawDy;
  auto paintOne = [&](Slot slot, const Ref<Part>& p, int row) {
    if (shownCostume(c_, slot)) effect(slot, BOTH, costumeFrame(c_, slot), x_ + dx, y_ + dy, mirror_);
    else part(p, row, dx, dy);
  };
  if (!isStanding(c_)) paintOne(Char::COSTUME_HEAD, parts_.head, HEAD);
  paintOne(Char::COSTUME_BODY, parts_.body, BODY);
  if (isStanding(c_)) paintOne(Char::COSTUME_HEAD, parts_.head, HEAD);
  if (shownCostume(c_, Char::COSTUME_MASK))
    effect(Char::COSTUME_MASK, BOTH, costumeFrame(c_, Char::COSTUME_MASK), x_ + dx, y_ + dy, mirror_);
}

void BodyPainter::paintParkedMount() {
  if (!c_.isMountResting || ClientSettings::getPreferences().isHideMount) return;
  if (c_.hasMountPartInfo()) paintMountFrame();
  else iconAt(parkedMountIcon(c_), c_.anchorX, c_.anchorY, mGraphics::BOTTOM_CENTER, true);
}

void BodyPainter::paintWings(int px, int py) {
  const auto* frames = wingFrames(c_);
  if (!frames || !parts_.head) return;
  const int headFrame = Char::partFrames[c_.frame][HEAD][0];
  if (parts_.head->images[headFrame].iconId < 5) return;
  // wingFrame may run past the end of the set: 7 with four icons gives index 3.
  iconAt((*frames)[std::size_t(c_.wingFrame) % frames->size()], px, py, mGraphics::TOP_CENTER, dir_ < 0);
}

// Paints the aura at one foot; its first four icons take turns. Behind a running character, the aura lies on its side.
void BodyPainter::paintFootAura(int dx, bool isRunningBehind) {
  const int aura = footAura(c_);
  if (aura < 0) return;
  // In 13 ticks the phase falls from 3 to 0: phase 3 for remainders 0 to 3, then 2, 1 and 0 for
  // three ticks each. Remainder 5 gives aura + 2.
  const int t = GameCanvas::gameTick % 13, phase = t > 9 ? 0 : t > 6 ? 1 : t > 3 ? 2 : 3;
  const int px = x_ + dir_ * dx, py = y_ - lift_ - 2;
  const int onItsSide = dir_ > 0 ? Sprite::TRANS_ROT270 : Sprite::TRANS_ROT90;
  if (isRunningBehind)
    SmallImage::drawSmallImage(g_, aura + phase, px, py, onItsSide,
                               mGraphics::BOTTOM | (dir_ > 0 ? mGraphics::LEFT : mGraphics::RIGHT));
  else SmallImage::drawSmallImage(g_, aura + phase, phase >= 2 ? px - 2 : px, py, 0, mGraphics::BOTTOM_CENTER);
}
