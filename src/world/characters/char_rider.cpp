// Paints a mount and the visible parts of its rider.
#include <array>

#include "platform/Sprite.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"
#include "world/characters/BodyPainter.h"

namespace {
constexpr int weaponRow = 3;
constexpr int bottom = mGraphics::BOTTOM_CENTER, top = mGraphics::TOP_CENTER;
constexpr int headHeight = 32;

// Icons of the mounts of kind B (mountB1 and mountB2, see char_look.h). fromLevel: the lowest level of the mount that
// has this look.
struct LookB {
  int mount, fromLevel;
  std::array<int, 2> standing;  // two icons, for moving up and down
  int jumping, falling;         // falling -1: like standing
  // -1: no icon of its own, so iconB() goes on to the falling or standing one.
  int galloping;
  int parked, dead;
};
// For each mount, the row with the higher fromLevel has to come first, because find() takes the
// first row that fits. The rows with -1 catch the lower levels.
constexpr std::array looksB{LookB{mountB1, 2, {2056, 2055}, 2057, -1, 2057, 2063, 2063},
                            LookB{mountB1, -1, {1709, 1710}, 1711, -1, -1, 1800, 1800},
                            LookB{mountB2, 2, {2068, 2069}, 2070, 2068, -1, 2071, 2068},
                            LookB{mountB2, -1, {2064, 2065}, 2066, -1, -1, 2067, 2064}};

struct LookA {
  int mount, fromLevel;
  std::array<int, 2> standing;
  std::array<int, 4> running;
  int jumping, falling;
};
constexpr std::array looksA{LookA{mountA1, 3, {2073, 2072}, {2075, 2078, 2074, 2079}, 2077, 2076},
                            LookA{mountA1, -1, {1712, 1713}, {1715, 1737, 1714, 1738}, 1716, 1717},
                            LookA{mountA2, -1, {2047, 2048}, {2050, 2053, 2049, 2052}, 2051, 2052}};

// Returns null if no row fits; the callers then paint nothing or return -1. Example: mountB1 at
// level 1 fails the first row, which needs 2, and gets the second.
template <class L, std::size_t N>
const L* find(const Char& c, const std::array<L, N>& looks) {
  const int mount = mountTemplate(c), level = mountLevel(c);
  for (auto& look : looks)
    if (look.mount == mount && level >= look.fromLevel) return &look;
  return nullptr;
}

// The order decides when several conditions hold: a jump hides the gallop, and a gallop hides the
// fall. riderBob() has to be 0 or 1 here, as it picks one of two icons.
int iconB(const Char& c, const LookB& look) {
  if (c.state == Char::STATE_JUMP) return look.jumping;
  if (c.isGalloping && look.galloping >= 0) return look.galloping;
  if (c.state == Char::STATE_FALL && look.falling >= 0) return look.falling;
  return look.standing[std::size_t(riderBob(c))];
}

// Gives -1 in a state that has no icon. The remainders keep the index inside the arrays, whatever
// mountAFrame has counted up to.
int iconA(const Char& c, const LookA& look) {
  if (isRunning(c)) return look.running[std::size_t(c.mountAFrame) % 4];
  if (isStanding(c)) return look.standing[std::size_t(c.mountAFrame) % 2];
  if (c.state == Char::STATE_JUMP) return look.jumping;
  return c.state == Char::STATE_FALL ? look.falling : -1;
}

// Paints the blinking eyes that mountA1 has from level 3 on. The image has six frames.
void paintEyes(mGraphics& g, const Char& c, int x, int y) {
  // All riders share one image. It is loaded again only when the zoom level differs from that of
  // the last load.
  static Ref<Image> eyes;
  static int zoom = 0;
  if (zoom != mGraphics::zoomLevel) eyes = GameCanvas::loadImage("/hd/mat");
  zoom = mGraphics::zoomLevel;
  const bool isRight = c.dir > 0;
  int dx = isRight ? 21 : -24, dy = isRight ? -19 : -20;
  if (c.state == Char::STATE_JUMP) {
    dx = isRight ? 21 : -23;
    dy = -30;
  } else if (isRunning(c)) {
    // The eyes go up one more pixel in some steps of the run: facing right in frames 1 and 3,
    // facing left only in frame 1.
    dy = c.mountAFrame == 1 || (isRight && c.mountAFrame == 3) ? -23 : -22;
  }
  // Char::update() runs blinkTick from 0 to 5, so the source row goes from 0 to 15 in steps of 3.
  g.drawRegion(eyes, 0, c.blinkTick * 3, 3, 3, 0, x + dx, y + dy, 0);
}
}  // namespace

int parkedMountIcon(const Char& c) {
  const auto* look = find(c, looksB);
  return look ? look->parked : -1;
}

int deadMountIcon(const Char& c) {
  const auto* look = find(c, looksB);
  return look ? look->dead : -1;
}

// Falls back to 0 while the head has no images, so the riders can still be placed.
int BodyPainter::headTop() const { return parts_.head && !parts_.head->images.empty() ? parts_.head->images[0].dy : 0; }

// Paints from back to front: the mount, its flames or trail, the head, the body and at last the
// mask. If riderCostume() returns true, the costume takes the place of the plain icon.
void BodyPainter::paintRiderB() {
  const auto* look = find(c_, looksB);
  if (!look) return;
  const bool isJumping = c_.state == Char::STATE_JUMP, isSecond = look->mount == mountB2;
  const int level = mountLevel(c_), bob = riderBob(c_);
  icon(iconB(c_, *look), 0, isJumping ? 2 : 0, bottom);
  if (isSecond && level >= 4) {
    // Each entry appears twice in a row to hold the icon for two steps. Step 7 shows 2089, and
    // step 12 starts again with 2082.
    static constexpr std::array flames{2082, 2082, 2083, 2083, 2084, 2084, 2089, 2089, 2082, 2082, 2083, 2083};
    const int flame = flames[std::size_t(c_.mountTrailFrame) % flames.size()];
    icon(flame, isJumping ? (dir_ > 0 ? 13 : 12) : 15, isJumping ? -17 : 0, bottom);
    icon(flame, isJumping ? (dir_ > 0 ? -24 : -25) : -27, isJumping ? (dir_ > 0 ? 2 : 3) : 0, bottom);
  }
  if (!isSecond && level >= 3 && c_.state == Char::STATE_RUN) icon(2094 + c_.mountTrailFrame % 3, -25, -2, bottom);

  // From level 2 on, mountB1 has a galloping icon of its own; the rider is shifted to fit it only
  // when facing right.
  const bool leans = !isSecond && level >= 2 && c_.isGalloping && dir_ > 0;
  const int leanX = leans ? -3 : 0, leanY = leans ? -1 : 0;
  if (!riderCostume(Char::COSTUME_HEAD, x_, y_ - 8, 2)) {
    const auto head = riderHead(c_);
    // With no bob, lean or offsets from the head itself, the top of the icon is 32 + 12 = 44
    // pixels above y_.
    icon(head.icon, head.dx + leanX - (isJumping ? 5 : 0), bob + headTop() + head.dy + leanY - headHeight - 12, top);
  }
  if (!riderCostume(Char::COSTUME_BODY, x_, y_ - 8, 2)) {
    const auto body = riderBody(c_);
    icon(body.icon, body.dx + leanX, bob + body.dy + leanY - riderLegHeight(c_) - 8, bottom);
  }
  paintMask(x_, y_ - 8);
}

void BodyPainter::paintRiderA() {
  const auto* look = find(c_, looksA);
  if (!look) return;
  // Only the mountA1 row from level 3 has a positive fromLevel, so this also tells whether the
  // mount has eyes.
  const bool isUpgraded = look->mount == mountA1 && look->fromLevel > 0;
  const int shift = c_.state == Char::STATE_JUMP ? -5 : -3, lift = c_.mountLift;
  part(parts_.weapon, weaponRow, 0, -10);
  // The lift moves the mount only while it runs, but the icons of the head and body below use it
  // in every state.
  icon(iconA(c_, *look), 0, isRunning(c_) ? -lift : 0, bottom);
  if (isUpgraded) paintEyes(g_, c_, x_, y_);

  const int px = x_ - 2 * dir_, py = y_ - (look->mount == mountA1 && !isUpgraded ? 14 : 15);
  if (!riderCostume(Char::COSTUME_HEAD, px, py, 2)) {
    const auto head = riderHead(c_);
    icon(head.icon, shift + head.dx, headTop() + head.dy - headHeight - lift - 12, top);
  }
  if (!riderCostume(Char::COSTUME_BODY, px, py, 2)) {
    const auto body = riderBody(c_);
    icon(body.icon, shift + body.dx, body.dy - riderLegHeight(c_) - lift - 9, bottom);
  }
  paintMask(px, py);
}

// Here mountLift is added, so a positive value moves the rider down, while paintRiderA() subtracts
// it. The weapon and wings come before the mount frame and lie behind it; the body and head come
// after it.
void BodyPainter::paintFramedRider() {
  const int sink = c_.mountLift;
  part(parts_.weapon, weaponRow, 0, sink - 10);
  const auto body = riderBody(c_);
  const int legs = riderLegHeight(c_);
  if (!shownCostume(c_, Char::COSTUME_BACK)) paintWings(x_ + dir_ * (body.dx - 7), y_ + body.dy + sink - legs - 19);
  paintMountFrame();
  const int px = x_ + 4 * dir_ + riderShiftX(c_), py = y_ + sink - 18 - riderLiftY(c_);
  if (!riderCostume(Char::COSTUME_BODY, px, py, 1)) icon(body.icon, body.dx, body.dy + sink - legs - 9, bottom);
  // Nothing but the plain head icon is left to paint, so a head costume ends the method.
  if (riderCostume(Char::COSTUME_HEAD, px, py, 1)) return;
  const auto head = riderHead(c_);
  icon(head.icon, head.dx, headTop() + head.dy + sink - headHeight - 12, top);
}

void BodyPainter::paintMountFrame() {
  if (c_.mountPose < 0 || c_.mountPose >= c_.mountFrames.size()) return;
  const auto& pose = c_.mountFrames[c_.mountPose];
  // Poses may differ in their number of frames, so the index is checked against the chosen pose.
  // An index past its end paints nothing.
  if (c_.mountFrameIndex < pose.size()) icon(pose[c_.mountFrameIndex], 0, 0, bottom);
}

// Only mounts of kind A move the mask: riderShiftX() is taken off, and unless the mount stands,
// the mask also goes 2 pixels to the left and, for a gender other than 0, 3 up.
void BodyPainter::paintMask(int px, int py) {
  if (c_.isRidingA && !isStanding(c_)) {
    px += -2 - riderShiftX(c_);
    py += c_.gender != 0 ? -3 : 0;
  } else if (c_.isRidingA) {
    px -= riderShiftX(c_);
  }
  riderCostume(Char::COSTUME_MASK, px, py, 2);
}
