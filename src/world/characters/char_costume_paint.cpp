// Paints costumes: which layer, which frame, and where.
#include "platform/Sprite.h"
#include "world/characters/BodyPainter.h"

namespace {
constexpr int ridingFrame = 5;  // frame of a rider's costume while the mount moves
}

// Moves a costume along with a standing body: with factor 2, frame 0 gives 0 and frame 1 gives 2.
// Later frames and other states give 0.
int BodyPainter::bodyBob(int factor) const { return isStanding(c_) && c_.frame <= 1 ? factor * c_.frame : 0; }

void BodyPainter::effect(Slot slot, Layer layer, int frame, int px, int py, int mirrorMode) {
  auto data = shownCostume(c_, slot);
  if (!data) return;
  // The back goes first, so that with BOTH the front covers it.
  if (layer != FRONT) data->paintFrameBack(g_, px, py, frame, mirrorMode);
  if (layer != REAR) data->paintFrameFront(g_, px, py, frame, mirrorMode);
}

void BodyPainter::costume(Slot slot, Layer layer) {
  if (c_.costumes[slot].id < 0) return;
  switch (slot) {
    case Char::COSTUME_WEAPON: return weaponCostume(layer);
    case Char::COSTUME_BACK: return backCostume(layer);
    case Char::COSTUME_BACK_AURA: return effect(slot, layer, costumeFrame(c_, slot), x_, y_, mirror_);
    case Char::COSTUME_MOUNT:  // the picture of a mount looks to the left
      return effect(slot, layer, mountEffectFrame(c_), x_, y_, dir_ > 0 ? Sprite::TRANS_MIRROR : Sprite::TRANS_NONE);
    case Char::COSTUME_EFFECT5: return effect(slot, layer, c_.costumes[slot].frame, x_, y_ - lift_, 0);
    default: return effect(slot, layer, c_.costumes[slot].frame, x_, y_ - lift_, mirror_);
  }
}

void BodyPainter::weaponCostume(Layer layer) {
  const int shift = riderShiftX(c_), up = lift_ + riderLiftY(c_);
  int px = x_, py = y_;
  if (c_.isRidingFramed) {
    // Facing right this is 4 - 1 - 2 = 1, facing left 0 + 1 - 2 = -1, so the weapon sits one pixel
    // forward both ways.
    px += (dir_ > 0 ? 4 : 0) + shift - 2;
    py += bodyBob(1) + c_.mountLift - up;
  } else if (isRiding(c_)) {
    px += shift;
    py += bodyBob(2) - up;
  } else if (c_.costumes[Char::COSTUME_MOUNT].id >= 0) {
    px += c_.mountDrawDx;
    py -= up;
  }
  const auto& costume = c_.costumes[Char::COSTUME_WEAPON];
  // A rider on a moving mount holds one pose: with cycle 2 it is frame 60 + 5 = 65.
  const bool isCarried = isRiding(c_) && !isStanding(c_);
  effect(Char::COSTUME_WEAPON, layer,
         isCarried ? 30 * costume.cycle + ridingFrame : costumeFrame(c_, Char::COSTUME_WEAPON), px, py, mirror_);
}

void BodyPainter::backCostume(Layer layer) {
  const int mount = mountTemplate(c_);
  int px = x_ + riderShiftX(c_), py = y_ - riderLiftY(c_);
  if (c_.isRidingB) {
    px += mount == mountB2 ? -2 * dir_ : 0;
    py += bodyBob(2) - (mount == mountB2 ? 12 : 9);
  } else if (c_.isRidingA) {
    px -= 2 * dir_;
    py += bodyBob(2) - 15;
  } else if (c_.isRidingFramed) {
    px += 4 * dir_;
    py += bodyBob(1) - 18 + c_.mountLift;
  } else {
    // Without a mount costume, updateMountEffectPart() sets both values to 0, so the costume stays
    // with the body.
    px += c_.mountDrawDx;
    py -= c_.mountDrawDy;
  }
  effect(Char::COSTUME_BACK, layer, costumeFrame(c_, Char::COSTUME_BACK), px, py, mirror_);
}

// False means that nothing was painted, because the costume is absent, hidden or not loaded yet,
// so that the caller can paint something else.
bool BodyPainter::riderCostume(Slot slot, int px, int py, int bobFactor) {
  if (!shownCostume(c_, slot)) return false;
  const int frame = isStanding(c_) ? costumeFrame(c_, slot) : 30 * c_.costumes[slot].cycle + ridingFrame;
  effect(slot, BOTH, frame, px + riderShiftX(c_), py + bodyBob(bobFactor) - riderLiftY(c_), mirror_);
  return true;
}
