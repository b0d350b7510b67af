// Paints a character with everything around it: name and HP bar above it, effects behind it and in front.
#include <algorithm>

#include "base/base.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/BodyPainter.h"
#include "world/characters/name_places.h"
#include "world/characters/own_action.h"
#include "world/effects/Arrow.h"
#include "world/effects/Domsang.h"
#include "world/effects/EffectCharPaint.h"
#include "world/effects/SkillPaint.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int barWidth = 30, barHeight = 6, barRise = 11, markHeight = 14, markWidth = 12, badgeWidth = 14;
constexpr int faceHeight = 30;  // height of the head and HP bar of the player's own character, which no name may cover
// The frames of a costume lie in sets of 30, one for each cycle: frame 4 in cycle 2 is frame 64.
constexpr int framesInSet = 30;

int tick() { return GameCanvas::gameTick; }

void drawIcon(mGraphics& g, int id, int x, int y, int anchor) { SmallImage::drawSmallImage(g, id, x, y, 0, anchor); }

int mountHeight(const Char& c) {
  auto mount = costumeData(c, Char::COSTUME_MOUNT);
  return mount ? mount->baseY : 0;
}

// Compares addresses, so it is true only for the very object that the player's character has in
// focus.
bool isOwnFocus(const Char& c) {
  auto own = Char::peekOwnChar();
  return own && own->charFocus && &*own->charFocus.get() == &c;
}

// ---- Above the head. nameBlockHeight grows with each line, and if a line must make room for another name.

int hpBarHeight(const Char& c) { return c.height + 5 + (isRiding(c) ? 15 : 0) + mountHeight(c) + barRise; }

// Only characters that stay in their place make names move aside; otherwise names would jump when somebody runs past.
bool isStaying(const Char& c) { return isStanding(c) || c.isDead(); }

// Finds a free place for a line that should be centred at x. Returns the new x.
int findRoom(Char& c, int x, int width, int height) {
  // A moving character keeps its lines centred, even where they overlap others.
  if (!isStaying(c)) return x;
  const auto shift = names::findRoom({x - width / 2, c.paintedY() - c.nameBlockHeight, width, height});
  // The upward shift stays in nameBlockHeight, so the lines that follow start above this one. The
  // sideways shift applies to this line alone.
  c.nameBlockHeight += shift.up;
  return x + shift.x;
}

// The caller must first add the height of the line to nameBlockHeight, which gives the top edge of
// the text. The pixel added at the end is the gap to the next line.
void paintLine(mGraphics& g, Char& c, mFont& font, const std::string& text, int x) {
  x = findRoom(c, x, font.getWidth(text), font.getHeight());
  font.drawStringShadow(g, text, x, c.paintedY() - c.nameBlockHeight, mFont::CENTER, mFont::style8);
  c.nameBlockHeight++;
}

void paintClan(mGraphics& g, Char& c) {
  const int lineHeight = mFont::style8->getHeight(), width = mFont::style10->getWidth(c.clanName);
  c.nameBlockHeight += lineHeight - 1;
  const int badge = ClanRole::isOfficer(c.clanRole) ? badgeWidth : 0;
  const int middle = c.paintedX() + (c.clanRole >= ClanRole::elite ? 5 : 0);
  // Finds room for badge and name together, yet keeps the name itself centred on middle. With a
  // name 40 wide and middle at 100, the block is centred at 93 and covers 66 to 120; the name
  // takes 80 to 120 and the badge the 14 pixels before it.
  const int x = findRoom(c, middle - badge / 2, width + badge, lineHeight) + badge / 2;
  const int y = c.paintedY() - c.nameBlockHeight;
  mFont::style10->drawStringShadow(g, c.clanName, x, y, mFont::CENTER, mFont::style27);
  if (badge > 0) {
    static constexpr std::array badges{1217, 1215, 1216};
    // The index is valid only because a badge is shown for officers alone. Their roles must stay
    // the three consecutive values from ClanRole::elder on.
    drawIcon(g, badges[std::size_t(c.clanRole - ClanRole::elder)], x - width / 2 - 7, y + 1, mGraphics::TOP_CENTER);
  }
  c.nameBlockHeight++;
}

struct Mark {
  int icon = -1;
  int heightOf = -1;  // an icon whose height is kept free for the mark
};

// The order of the checks is the order of precedence: a running fightMark hides every other mark,
// and a hunt hides the one for pkType.
Mark fightMark(const Char& c) {
  // The values 30 and 60 lie between the ranges and fall through to the checks below.
  if (c.fightMark >= 1 && c.fightMark <= 29) return {1117, 1117};
  if (c.fightMark >= 31 && c.fightMark <= 59) return {1126, 1117};
  if (c.fightMark >= 61 && c.fightMark <= 89) return {1118, 1117};
  // Characters with a negative id get no mark except the three above.
  if (c.charId < 0) return {};
  if (c.pkType == Char::PK_CLOSED) return {1124, 1124};
  if (c.huntCharId >= 0) return {1122, 1122};
  switch (c.pkType) {
    case Char::PK_TYPE_3: return {1121, 1121};
    case Char::PK_TYPE_1: return {1123, 1123};
    case Char::FACTION_4: return {1240, 1240};
    case Char::FACTION_5: return {1241, 1241};
    case Char::FACTION_6: return {1123, 1241};
    case Char::FACTION_7: return {3410, 1241};
    default: return c.duelCharId >= 1 ? Mark{1116, 1116} : Mark{};
  }
}

void paintMark(mGraphics& g, Char& c) {
  const auto mark = fightMark(c);
  if (mark.icon < 0) return;
  const int height = SmallImage::getHeightOf(mark.heightOf);
  c.nameBlockHeight += height;
  const int x = findRoom(c, c.paintedX(), markWidth, height);
  drawIcon(g, mark.icon, x, c.paintedY() - c.nameBlockHeight, mGraphics::TOP_CENTER);
  c.nameBlockHeight++;
}

// ---- Effects

// The distance that the current frame reaches below the position of the effect.
int lowestPart(const DataSkillEff& e) {
  if (e.frame < 0 || e.frame >= int(e.frames.size())) return 0;
  int lowest = 0;
  const auto& frame = e.frames[std::size_t(e.frame)];
  for (const auto* parts : {&frame.frontParts, &frame.backParts})
    for (auto& p : *parts)
      if (p.rectIndex >= 0 && p.rectIndex < e.rects.size()) lowest = std::max(lowest, p.dy + e.rects[p.rectIndex].h);
  return lowest;
}

// paintEffectLayer and paintOverHead both decide by this test, so an effect is painted by exactly
// one of them.
bool isOverHead(const DataSkillEff& e) { return e.overHead || Char::isOverheadEffect(e.effectId); }

void paintEffectLayer(mGraphics& g, const Char& c, bool isFront) {
  for (auto& e : c.effectAnims)
    if (!isOverHead(*e))
      isFront ? e->paintFront(g, c.paintedX(), c.paintedY()) : e->paintBack(g, c.paintedX(), c.paintedY());
}

void paintOverHead(mGraphics& g, const Char& c) {
  for (auto& e : c.effectAnims) {
    if (!isOverHead(*e)) continue;
    const bool isTitle = Char::isOverheadEffect(e->effectId);
    // A title sits 6 pixels above nameBlockTop, whatever lines were added later. Other effects go
    // 8 pixels above the whole block, including the mark.
    const int y = (isTitle ? c.nameBlockTop - 6 : c.paintedY() - c.nameBlockHeight - 8) - lowestPart(*e);
    e->paintBack(g, c.paintedX(), y);
    e->paintFront(g, c.paintedX(), y);
  }
}

void paintCastEffects(mGraphics& g, const Char& c) {
  for (auto& e : c.castEffects) {
    if (!e.anim || e.frame >= int(e.anim->frames.size())) continue;
    const auto& f = e.anim->frames[std::size_t(e.frame)];
    // The offsets are meant for a character facing right. Multiplying by dir mirrors them along
    // with the picture: 5 + 3 becomes 8 pixels to the left.
    SmallImage::drawSmallImage(g, f.iconId, c.paintedX() + c.dir * (e.dx + f.dx), c.paintedY() + e.dy + f.dy,
                               c.dir > 0 ? Sprite::TRANS_NONE : Sprite::TRANS_MIRROR, mGraphics::CENTER);
  }
}

void paintHits(mGraphics& g, const Char& c) {
  // Hits are painted on the monster or character that is struck, not on the one that strikes.
  // Either target may be null.
  for (auto& hit : c.effectPaints) {
    if (!hit) continue;
    if (auto m = hit->mob.get()) drawIcon(g, hit->getIconId(), m->paintedX(), m->paintedY(), mGraphics::BOTTOM_CENTER);
    if (auto t = hit->target.get())
      drawIcon(g, hit->getIconId(), t->paintedX(), t->paintedY(), mGraphics::BOTTOM_CENTER);
  }
}

void paintStun(mGraphics& g, const Char& c) {
  const int t = c.stunTick;
  // The first three pictures last 2, 2 and 4 ticks. From tick 8 on, the last two alternate every
  // tick.
  const int icon = t < 2 ? 1366 : t < 4 ? 1367 : t < 8 ? 1368 : tick() % 2 == 1 ? 1370 : 1369;
  drawIcon(g, icon, c.paintedX(), c.paintedY() - c.midOffset, mGraphics::CENTER);
}

void paintPreview(mGraphics& g, Char& c, Char::CostumeSlot slot, int x, int y, int frame, bool rear, bool front) {
  auto data = costumeData(c, slot);
  if (!data) return;
  const int shown = frame + framesInSet * c.costumes[slot].cycle;
  if (rear) data->paintFrameBack(g, x, y, shown, 0);
  if (front) data->paintFrameFront(g, x, y, shown, 0);
}
}  // namespace

// Paints charEffectA or charEffectB. Every second tick shows the next frame.
void paintCharEffect(mGraphics& g, const Char& c, Ref<EffectCharPaint>& anim, int& frame) {
  if (!anim || frame < 0 || frame >= int(anim->frames.size())) return;
  const auto& f = anim->frames[std::size_t(frame)];
  drawIcon(g, f.iconId, c.paintedX() + f.dx, c.paintedY() + f.dy, mGraphics::CENTER);
  // A character may be painted more than once in a tick, so only the first painting advances the
  // frame. The increment stands last in the condition, because it must happen only if the other
  // checks let it through.
  if (tick() % 2 != 0 || !ClientRender::FirstPaintOfTick || ++frame < int(anim->frames.size())) return;
  frame = -1;
  anim = nullptr;
}

// Starts the effect from its first frame, even if one is still playing. If the id isn't found,
// nothing plays and the frame is -1.
void Char::playCharEffectA(int id) {
  charEffectA = EffectCharPaint::find(id);
  charEffectFrameA = charEffectA ? 0 : -1;
}

void Char::playCharEffectB(int id) {
  charEffectB = EffectCharPaint::find(id);
  charEffectFrameB = charEffectB ? 0 : -1;
}

// The order of the calls is the order of the layers, from back to front. The effect layer is
// therefore painted twice: its back parts before the body, its front parts after everything else.
void Char::paint(mGraphics& g) {
  auto scope = ClientRender::Scope(this);
  if (!isInView() || state == STATE_REMOVED) return;
  paintEffectLayer(g, *this, false);
  guard("body", [&] { BodyPainter(g, *this).paint(); });
  paintCastEffects(g, *this);
  if (arrow) arrow->paint(g);
  paintHits(g, *this);
  paintCharEffect(g, *this, charEffectA, charEffectFrameA);
  paintCharEffect(g, *this, charEffectB, charEffectFrameB);
  if (hasStunEffect) paintStun(g, *this);
  if (pet) pet->paint(g);
  if (beast) beast->paint(g);
  // Sparkles belong to a moving mount and are not shown while the character stands.
  if (!isStanding(*this))
    for (auto& spot : sparkles) spot->paint(g);
  paintEffectLayer(g, *this, true);
}

void paintHpBar(mGraphics& g, Char& c) {
  const auto scope = ClientRender::Scope(&c);
  const bool isHidden = (c.isInvisible && !c.isOwn) || c.state == Char::STATE_REMOVED;
  // Leaving when maxHp is 0 also keeps the scaling below from dividing by it.
  if (isHidden || c.maxHp <= 0 || !c.isInView()) return;
  const int x = c.paintedX() - barWidth / 2, y = c.paintedY() - hpBarHeight(c);
  g.setColor(0x404040);
  g.fillRect(x, y, barWidth, 4);
  g.setColor(c.getClassColor());
  g.fillRect(x, y, c.isDead() ? 0 : scaled(c.hp, c.maxHp, barWidth), 4);
  g.setColor(0);
  g.drawRect(x - 1, y - 1, barWidth + 1, 5);
  // Adding the translation turns map coordinates into screen coordinates. hpBarTick tells how
  // recent they are.
  c.hpBarX = c.paintedX() + g.getTranslateX();
  c.hpBarY = y + g.getTranslateY();
  c.hpBarTick = tick();
  if (!isStaying(c)) return;
  // The area grows upwards for the focus mark and downwards for the player's own head. For another
  // character in focus it starts 14 pixels above the bar and is 20 high. Names placed before this
  // call can't take it into account.
  const int mark = isOwnFocus(c) ? markHeight : 0, height = c.isOwn ? faceHeight : barHeight;
  names::reserve({x, y - mark, barWidth, height + mark});
}

void Char::paintNameBlock(mGraphics& g) {
  auto scope = ClientRender::Scope(this);
  if (!isInView() || state == STATE_REMOVED) return;
  const int lineHeight = mFont::style8->getHeight(), px = paintedX(), py = paintedY();
  // An alias, not a copy: paintLine and paintClan change the same value while this method runs.
  int& h = nameBlockHeight;
  nameBlockTop = py - height - 5 - lineHeight;
  // Both heights are set before an invisible character is skipped, because paintOverHead still
  // needs them for its effects.
  h = hpBarHeight(*this) - barRise;
  if (isInvisible && !isOwn) return;

  const bool isFocused = isOwnFocus(*this);
  // With an HP bar, the lines start 13 pixels above the base height, or 24 if the focus mark needs
  // room. Without a bar, 5 pixels are enough.
  h += maxHp <= 0 ? 5 : barRise + (isFocused ? markHeight - 1 : 2);
  if (isOwn && GameScr::getAutoAttackState() == 1) {
    h += lineHeight;
    paintLine(g, *this, *mFont::style11, GameScr::isFireHold() ? mResources::standStill : mResources::autoAttack, px);
  }
  const bool showsName = isOwn || isFocused || alwaysShowName || isInParty(*this);
  if (showsName) {
    h += lineHeight;
    paintLine(g, *this, isMainBody ? nameFont(nameStyle) : *mFont::style9, name, px);
    // Taken after paintLine, so it includes any move upwards to find room. The clan line no longer
    // changes it.
    nameBlockTop = py - h;
  }
  auto own = ownChar();
  // The escort of a player has the player's id negated: the escort of character 57 is -57.
  if (charId < 0 && charId + own->charId == 0) {
    h += nameFont(nameStyle).getHeight();
    paintLine(g, *this, nameFont(nameStyle), text(mResources::by, " ", own->name, " ", mResources::escort), px);
  }
  if (showsName && !clanName.empty()) paintClan(g, *this);
}

void paintAboveName(mGraphics& g, Char& c) {
  const auto scope = ClientRender::Scope(&c);
  if (!c.isInView() || c.state == Char::STATE_REMOVED) return;
  // Invisibility hides the mark of others, but not their effects. The mark comes first, because it
  // raises nameBlockHeight, from which paintOverHead measures.
  if (!c.isInvisible || c.isOwn) paintMark(g, c);
  paintOverHead(g, c);
}

// Back and weapon costumes have separate calls for rear and front, so that the caller can paint
// the figure between them. The previews for head, legs and body paint both parts at once.
void Char::paintCostumeBackPreviewRear(mGraphics& g, int px, int py, int f) {
  paintPreview(g, *this, COSTUME_BACK, px, py, f, true, false);
}
void Char::paintCostumeBackPreviewFront(mGraphics& g, int px, int py, int f) {
  paintPreview(g, *this, COSTUME_BACK, px, py, f, false, true);
}
void Char::paintCostumeWeaponPreviewRear(mGraphics& g, int px, int py, int f) {
  paintPreview(g, *this, COSTUME_WEAPON, px, py, f, true, false);
}
void Char::paintCostumeWeaponPreviewFront(mGraphics& g, int px, int py, int f) {
  paintPreview(g, *this, COSTUME_WEAPON, px, py, f, false, true);
}
void Char::paintCostumeHeadPreview(mGraphics& g, int px, int py, int f) {
  paintPreview(g, *this, COSTUME_HEAD, px, py, f, true, true);
}
void Char::paintCostumeLegPreview(mGraphics& g, int px, int py, int f) {
  paintPreview(g, *this, COSTUME_LEGS, px, py, f, true, true);
}
void Char::paintCostumeBodyPreview(mGraphics& g, int px, int py, int f) {
  paintPreview(g, *this, COSTUME_BODY, px, py, f, true, true);
}

void Char::paintEffectMountPreview(mGraphics& g, int px, int py) {
  auto data = costumeData(*this, COSTUME_MOUNT);
  const auto& costume = costumes[COSTUME_MOUNT];
  // mapStep may lie beyond the end of this costume's sequence, for example if the sequence is
  // empty. Nothing is painted then.
  if (!data || costume.mapStep >= data->stateSeqDefault.size()) return;
  const int frame = data->stateSeqDefault[costume.mapStep] + framesInSet * costume.cycle;
  data->paintFrameBack(g, px, py, frame, Sprite::TRANS_MIRROR);
  data->paintFrameFront(g, px, py, frame, Sprite::TRANS_MIRROR);
}
