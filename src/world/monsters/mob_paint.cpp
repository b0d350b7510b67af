// Paints a monster with its HP bar, title and marks. Ordinary monsters have one picture for each frame; bosses are put
// together from parts of a sheet.
#include <array>
#include <map>
#include <set>
#include <tuple>

#include "base/base.h"
#include "platform/Image.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/camera.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"

namespace {
constexpr int bossSize = 40;
constexpr int lastWithOneLayer = 235;  // bosses with a higher template have parts in two layers
constexpr int headIcon = 494, frozenIcon = 290;
constexpr int errorEveryMs = 3000;

int tick() { return GameCanvas::gameTick; }

void drawIcon(mGraphics& g, int id, int x, int y, int anchor) { SmallImage::drawSmallImage(g, id, x, y, 0, anchor); }

// True the first time that `what` is logged for this template and the current account.
bool isFirstLog(int templateId, std::string_view what) {
  // The views stay valid, because all texts are literals.
  static std::set<std::tuple<int, int, std::string_view>> logged;
  // emplace() reports whether the key was new, so testing and remembering are one step.
  return logged.emplace(ClientManager::getCurrentTab(), templateId, what).second;
}

std::string placeText(const Mob& m) {
  return text(" STATUS=", m.status, " FRAME=", m.frame, " POS=", m.paintedX(), ",", m.paintedY(),
              " CAMERA=", GameScr::getCameraX(), ",", GameScr::getCameraY());
}

// Logs why a monster isn't painted, once for each reason. Returns false.
bool logSkipped(const Mob& m, std::string_view reason) {
  if (!isFirstLog(m.templateId, reason)) return false;
  auto t = m.getTemplate();
  log(text("[Pelq][MOB PAINT SKIP] TAB=", ClientManager::getCurrentTab() + 1, " TEMPLATE=", m.templateId,
           " REASON=", reason, placeText(m), " VIEW=", GameCanvas::width, "x", GameCanvas::height,
           " IMAGES=", t ? t->images.size() : 0));
  return false;
}

Ref<Image> frameImage(const Mob& m, const MobTemplate& t) {
  return m.frame >= 0 && m.frame < t.images.size() ? t.images[m.frame] : Ref<Image>();
}

void logEnter(const Mob& m, const Ref<Image>& image) {
  if (!isFirstLog(m.templateId, "PAINT")) return;
  const std::string sizes =
      image ? text(image->getWidth(), "x", image->getHeight(), " TEXTURE=", image->widthPx, "x", image->heightPx)
            : "NULL TEXTURE=NULL";
  log(text("[Pelq][MOB PAINT ENTER] TAB=", ClientManager::getCurrentTab() + 1, " TEMPLATE=", m.templateId, placeText(m),
           " LOGICAL=", sizes));
}

// ---- Bodies

// Templates 98 and 99 sink into the ground when they die.
void paintSinking(mGraphics& g, const Mob& m, const Ref<Image>& image, int transform, int x, int y) {
  const auto since = mSystem::currentTimeMillis() - m.dieTime;
  const int height = image->getHeight();
  // A body 50 high shows 50, 30, 16 and then 0 rows from its top. They stay anchored at the
  // ground, so it seems to sink in.
  const int shown = since < 400 ? height : since < 800 ? height * 3 / 5 : since < 1200 ? height / 3 : 0;
  g.drawRegion(image, 0, 0, image->getWidth(), shown, transform, x, y, mGraphics::BOTTOM_CENTER);
  if (const int phase = tick() % 8 / 2; phase < 3) drawIcon(g, 457 + phase, x, y, mGraphics::BOTTOM_CENTER);
}

// Null if the frame is out of range or the sheet, the first image, isn't there; then no piece is
// drawn.
const Frame* atlasFrame(const Mob& m, const MobTemplate& t) {
  const bool exists = m.frame >= 0 && m.frame < t.frames.size() && !t.images.empty() && t.images[0];
  return exists ? &t.frames[m.frame] : nullptr;
}

void paintSheet(mGraphics& g, const Mob& m, const MobTemplate& t, int x, int y) {
  const auto* frame = atlasFrame(m, t);
  if (!frame) return;
  // A dir of 0 counts as mirrored too. A piece with dx -10 and width 8 covers x-10 to x-2
  // unmirrored; mirrored, its right edge is anchored at x+10, so it covers x+2 to x+10.
  const bool isMirrored = m.dir < 1;
  for (auto& p : frame->pieces) {
    const auto& r = t.getImageInfo(p.rectId);
    g.drawRegion(t.images[0], r.x, r.y, r.w, r.h, isMirrored ? Sprite::TRANS_MIRROR : Sprite::TRANS_NONE,
                 isMirrored ? x - p.dx : x + p.dx, y + p.dy - 1,
                 mGraphics::TOP | (isMirrored ? mGraphics::RIGHT : mGraphics::LEFT));
  }
}

enum Layer { BACK, FRONT };
enum Facing { AS_IT_FACES, MIRRORED };

// Draws the pieces of one layer, so that the caller decides what comes between back and front.
// MIRRORED ignores the monster's dir and the flip of the pieces.
void paintLayer(mGraphics& g, const Mob& m, const MobTemplate& t, Layer layer, Facing facing, int x, int y) {
  const auto* frame = atlasFrame(m, t);
  if (!frame) return;
  const int width = t.images[0]->getWidth(), height = t.images[0]->getHeight();
  for (auto& p : frame->pieces) {
    // Layer 0 is the front; any other number belongs to the back.
    if ((p.layer == 0) != (layer == FRONT)) continue;
    const auto& r = t.getImageInfo(p.rectId);
    // Keeps the source inside the sheet: on a sheet 100 wide, a piece at 90 with width 20 is cut
    // to 10.
    const int sx = r.x > width ? 0 : r.x, sy = r.y > height ? 0 : r.y;
    const int sw = std::min(r.w, width - sx), sh = std::min(r.h, height - sy);
    const bool isFlipped = p.flip == 1;
    bool isMirrored = true;
    int px = x - p.dx - sw;
    if (facing == AS_IT_FACES && m.dir == 1) {
      isMirrored = !isFlipped;
      if (isFlipped) px = x + p.dx + sw;
    } else if (facing == AS_IT_FACES) {
      // Pieces without a flip are drawn as they are on the sheet when dir isn't 1, the reverse of
      // paintSheet().
      isMirrored = isFlipped;
      px = x + p.dx;
    }
    g.drawRegion(t.images[0], sx, sy, sw, sh, isMirrored ? Sprite::TRANS_MIRROR : Sprite::TRANS_NONE, px, y + p.dy, 0);
  }
}

// Moves on to the next frame of the sequence on even ticks. The body and the portrait share
// atlasSeqTick, and a monster can be painted several times in a tick, so only the first paint may
// step. During an attack the frame is left alone.
void stepAtlas(Mob& m, const MobTemplate& t) {
  if (!ClientRender::FirstPaintOfTick || tick() % 2 != 0 || m.status == Mob::ATTACKING || t.moveSequence.empty())
    return;
  m.atlasSeqTick = (m.atlasSeqTick + 1) % t.moveSequence.size();
  m.frame = t.moveSequence[m.atlasSeqTick];
}

void paintBody(mGraphics& g, Mob& m, const MobTemplate& t, int x, int y) {
  const int transform = m.templateId == 219 || m.dir > 0 ? Sprite::TRANS_NONE : Sprite::TRANS_MIRROR;
  const bool sinks = MobId::sinks(m.templateId) && m.status == Mob::DYING;
  if (m.isBoss && !sinks) {
    if (m.templateId <= lastWithOneLayer) return paintSheet(g, m, t, x, y);
    stepAtlas(m, t);
    // Back before front, or the wrong parts would cover each other. The height comes without the
    // bobbing that y includes.
    paintLayer(g, m, t, BACK, AS_IT_FACES, x, m.paintedY());
    return paintLayer(g, m, t, FRONT, AS_IT_FACES, x, m.paintedY());
  }
  auto image = frameImage(m, t);
  if (!image) return;
  if (sinks) return paintSinking(g, m, image, transform, x, y);
  g.drawRegion(image, 0, 0, image->getWidth(), image->getHeight(), transform, x, y, mGraphics::BOTTOM_CENTER);
}

// If the body can't be painted, the bars and marks are still shown.
void tryPaintBody(mGraphics& g, Mob& m, const MobTemplate& t, int x, int y) {
  static std::map<int, std::int64_t> lastErrors;
  try {
    paintBody(g, m, t, x, y);
    m.paintEffectsFront(g, x, y, 0);
  } catch (const std::exception& e) {
    // 0 stands for no error yet. After that a template logs at most one error in three seconds, as
    // a broken one could fail in paint after paint.
    auto& last = lastErrors[m.templateId];
    const auto now = mSystem::currentTimeMillis();
    if (last != 0 && now - last < errorEveryMs) return;
    last = now;
    logError(text("[Pelq][MOB PAINT ERROR] TAB=", ClientManager::getCurrentTab() + 1, " TEMPLATE=", m.templateId,
                  " FRAME=", m.frame, " IMAGE_COUNT=", t.images.size(), " ERROR=", e.what()));
  }
}

// ---- Bars and marks

void paintTitle(mGraphics& g, const Mob& m, int x, int titleY, int plainY) {
  const bool hasRank = m.rank > MobRank::none && m.rank <= MobRank::beast;
  if (hasRank)
    (m.rank == MobRank::beast ? mFont::style9 : mFont::style11)
        ->drawStringShadow(g, mResources::mobRanks[m.rank], x, titleY, mFont::CENTER, mFont::style12);
  // With a rank the icon goes above the text, else it moves down into the free place.
  if (m.hasHeadIcon) drawIcon(g, headIcon, x, hasRank ? titleY - 2 : plainY, mGraphics::BOTTOM_CENTER);
}

// Relies on the order of the states: those up to DYING show no bar.
bool hasHpBar(const Mob& m) { return m.status > Mob::DYING && m.maxHp > 0; }
int barBase(const Mob& m, int y) { return m.templateId == 140 || m.templateId == 160 ? y - 20 : y; }

// Stacks the marks upwards from the head: the top of the bar 12 pixels above the body, the focus
// mark at 16, the rank at 26. Without a bar the rank comes down to 20. This needs the height that
// Mob::paint() fills in beforehand.
void paintBars(mGraphics& g, Mob& m, int x, int y) {
  const int h = m.height;
  if (!hasHpBar(m)) return paintTitle(g, m, x, y - h - 20, y - h - 5);
  const int base = barBase(m, y);
  m.paintHpBar(g);
  auto own = Char::peekOwnChar();
  if (own && own->mobFocus && &*own->mobFocus.get() == &m)
    drawIcon(g, SmallImage::focusMark, x, base - h - 16, mGraphics::BOTTOM_CENTER);
  paintTitle(g, m, x, base - h - 26, base - h - 15);
}

void paintFlames(mGraphics& g, const Mob& m, int x, int y) {
  // Four ticks in each of four places: tick 6 gives the second place and icon 1015.
  const int phase = tick() % 16, w = m.width, h = m.height;
  const std::array<std::array<int, 2>, 4> places{
      {{x - w / 2, y + h / 4 - h}, {x + w / 2, y - h}, {x - w / 2, y}, {x + w / 2, y - h / 4}}};
  const auto& [px, py] = places[std::size_t(phase / 4)];
  drawIcon(g, 1013 + phase % 4, px, py, mGraphics::CENTER);
}

void paintStates(mGraphics& g, const Mob& m, int x, int y) {
  if (m.isHeld) drawIcon(g, tick() % 2 == 1 ? 1084 : 1082, x, y - m.height / 2, mGraphics::CENTER);
  if (m.isFrozen) drawIcon(g, frozenIcon, x, y, mGraphics::BOTTOM_CENTER);
  if (m.isDazed) drawIcon(g, 998 + tick() % 6 / 2, x, y - m.height - 5, mGraphics::CENTER);
  if (m.isBurning) paintFlames(g, m, x, y);
}
}  // namespace

// Not a pure test: it may ask for images and replace the frame. The template is checked before its
// images, and the images before the frame, because each step uses the result of the one before.
bool Mob::isPaintable() {
  if (templateId < 0 || templateId >= arrMobTemplate.size()) return logSkipped(*this, "TEMPLATE_RANGE");
  auto t = arrMobTemplate[templateId];
  if (!t) return logSkipped(*this, "TEMPLATE_NULL");
  const int first = firstImageIndex(t);
  if (first < 0) {
    requestImages(templateId);
    return logSkipped(*this, "IMAGE_MISSING");
  }
  const int left = GameScr::getCameraX(), top = GameScr::getCameraY(), px = paintedX(), py = paintedY();
  const int width = GameCanvas::width > 0 ? GameCanvas::width : GameScr::viewWidth;
  const int height = GameCanvas::height > 0 ? GameCanvas::height : GameScr::viewHeight;
  // The body stands upwards from y, so one whose feet are up to 30 pixels below the view can still
  // reach into it.
  if (px < left || px > left + width || py < top || py > top + height + 30) return logSkipped(*this, "OUTSIDE_CAMERA");
  if (!isBoss) {
    // An ordinary monster whose frame has no usable image shows the first usable one instead of
    // vanishing. Bosses are put together from a sheet, so a frame number isn't an image number for
    // them.
    if (!isImageUsable(frameImage(*this, *t))) frame = first;
    const bool hidesInGround = templateId == MobId::burrower || templateId == MobId::digger || templateId == MobId::egg;
    if (hidesInGround && status == HIDDEN) return logSkipped(*this, "SPECIAL_HIDDEN");
    if (templateId == MobId::hider && frame <= 1) return logSkipped(*this, "SPECIAL_FRAME_HIDDEN");
  }
  return status != GONE || logSkipped(*this, "STATUS_ZERO");
}

void Mob::paint(mGraphics& g) {
  auto scope = ClientRender::Scope(this);
  if (!isPaintable()) return;
  auto t = getTemplate();
  // A dir of 0 fixes these to one side, whichever way they faced.
  if (t->kind == 7) dir = 0;
  if (templateId >= 205 && templateId <= 208 && ClientRender::FirstPaintOfTick)
    bobIndex = (bobIndex + 1) % int(Char::bobOffsets.size());
  const int x = paintedX(), y = paintedY() + bob();

  auto image = frameImage(*this, *t);
  if (!isImageUsable(image)) image = t->images[firstImageIndex(t)];
  logEnter(*this, image);
  // The image of a boss is a whole sheet and says nothing of its size.
  if (isBoss) width = height = bossSize;
  // 0 means not measured yet. The size is then kept, so the bars don't jump when later frames
  // differ in height.
  if (width == 0) width = image->getWidth();
  if (height == 0) height = image->getHeight();

  paintEffectsBack(g, x, y, getEffectBaseHeight());
  tryPaintBody(g, *this, *t, x, y);
  paintBars(g, *this, x, y);
  paintStates(g, *this, x, y);
}

void Mob::paintHpBar(mGraphics& g) {
  const auto scope = ClientRender::Scope(this);
  if (!hasHpBar(*this) || !isPaintable()) return;
  const bool hasRank = rank > MobRank::none && rank <= MobRank::beast, isLarge = isBoss || hasRank;
  // A body 30 wide, of a template with a frame table, gets 15 + 2 = 17, and with a rank 15 + 7 + 2
  // = 24. A boss 40 wide gets 40 + 20 + 2 = 62.
  int w = isBoss || templateId < MobId::firstWithFrameTable ? width : width / 2;
  if (isLarge) w += w / 2;
  w += 2;
  const int h = isLarge ? 6 : 4;
  const int left = paintedX() - w / 2 - 1, top = barBase(*this, paintedY() + bob()) - height - 12;
  g.setColor(0xFFFFFF);
  g.fillRect(left, top, w, h);
  g.setColor(hpBarColor());
  g.fillRect(left, top, scaled(currentHp, maxHp, w), h);
  g.setColor(0);
  g.drawRect(left, top, w, h);
}

void Mob::paintAtlasBackAt(mGraphics& g, int x, int y) {
  guard("monster portrait", [&] {
    auto t = getTemplate();
    // Only the back steps the animation, so it has to be painted before the front; otherwise the
    // two layers could show different frames.
    stepAtlas(*this, *t);
    paintLayer(g, *this, *t, BACK, MIRRORED, x, y);
  });
}

void Mob::paintAtlasFrontAt(mGraphics& g, int x, int y) {
  guard("monster portrait", [&] { paintLayer(g, *this, *getTemplate(), FRONT, MIRRORED, x, y); });
}
