/*
 * Updates and paints NPCs, which take one of three ways to the screen: with a PK type they are
 * painted like other characters, some templates are a single picture, and the rest are put
 * together from head, legs and body. The name and the task mark come from paintName, a separate
 * call. update starts the mark's animation in charEffectB, and paintTaskMark moves it on.
 */
#include "world/characters/Npc.h"

#include "base/text.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/server_tables.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/Task.h"
#include "world/characters/Part.h"
#include "world/characters/char_look.h"
#include "world/characters/name_places.h"
#include "world/effects/EffectCharPaint.h"
#include "world/kinds.h"
#include "world/surroundings.h"
#include "world/task_target.h"

namespace {
const ServerTables shared{Npc::npcTemplates};

// The icon of an NPC that is only a picture, without a name. -1: it is drawn like a character.
int pictureOf(int templateId) {
  switch (templateId) {
    case 31: return 1291;
    case 27: return 1224;
    case NpcId::zoneKeeper: return 1060;
    default: return -1;
  }
}

void paintParts(mGraphics& g, const Npc& npc, int x, int y) {
  const auto& t = *npc.template_;
  // The order must match the rows of partFrames: 0 head, 1 leg, 2 body. No weapon is painted.
  const std::array ids{t.headId, t.legId, t.bodyId};
  const bool isRight = npc.dir == 1;
  for (std::size_t row = 0; row < ids.size(); row++) {
    const auto& [frame, dx, dy] = Char::partFrames[npc.frame][row];
    auto part = Part::find(ids[row]);
    if (!part || frame >= part->images.size()) continue;
    const auto& image = part->images[frame];
    // The offsets are for a character that looks right. Facing left, their sum is subtracted and
    // the picture hangs by its right corner: an offset of 5 with a width of 10 covers x+5 to x+15,
    // or mirrored x-15 to x-5.
    SmallImage::drawSmallImage(g, image.iconId, x + npc.dir * (dx + image.dx), y + image.dy - dy,
                               isRight ? Sprite::TRANS_NONE : Sprite::TRANS_MIRROR, isRight ? 0 : mGraphics::TOP_RIGHT);
  }
}

void paintTaskMark(mGraphics& g, Npc& npc, int x, int y) {
  if (!npc.charEffectB || npc.charEffectFrameB < 0) return;
  const auto& frames = npc.charEffectB->frames;
  if (npc.charEffectFrameB >= int(frames.size())) return;
  const auto& f = frames[std::size_t(npc.charEffectFrameB)];
  SmallImage::drawSmallImage(g, f.iconId, x + f.dx, y + f.dy, 0, mGraphics::CENTER);
  // Moves on in every second tick, and only in the tick's first paint, so that the speed doesn't
  // depend on how often the map is painted.
  if (GameCanvas::gameTick % 2 == 0 && ClientRender::FirstPaintOfTick)
    npc.charEffectFrameB = (npc.charEffectFrameB + 1) % int(frames.size());
}
}  // namespace

Npc::Npc(int npcId, int state, int x, int y, int templateId) : template_(npcTemplates[templateId]) {
  charId = npcId;
  this->state = state;
  this->x = x;
  this->y = y;
  // An empty template slot is refused here, because update and the painting use template_ without
  // a check.
  if (!template_) throw NullReference();
}

void Npc::hide() {
  chatPopup = nullptr;
  state = STATE_REMOVED;
}

void Npc::resetTaskMarkers() {
  for (auto& npc : GameScr::getNpcs()) {
    if (!npc) continue;
    npc->charEffectB = nullptr;
    npc->charEffectFrameB = -1;
  }
}

void Npc::update() {
  const bool isAtRest = state == STATE_STAND && TileMap::hasTileBits(x, y, TileMap::TILE_GROUND);
  if (isAtRest && !ClientManager::isOnScreen()) return;  // in the background nobody sees its breathing
  // The mark is looked up only while no effect is set, so resetTaskMarkers has to clear the old
  // one before a changed mark can appear.
  if (!charEffectB)
    if (const int mark = GameScr::getTaskMark(template_->npcTemplateId); mark >= 0) playCharEffectB(mark);
  Char::update();
}

bool Npc::isFocused() const {
  const auto focus = ownChar()->npcFocus.get();
  return focus && &*focus == this;
}

void Npc::paint(mGraphics& g) {
  if (pkType != PK_NONE) return Char::paint(g);
  auto scope = ClientRender::Scope(this);
  if (!isInView() || state == STATE_REMOVED) return;
  const int px = paintedX(), py = paintedY();
  const int picture = pictureOf(template_->npcTemplateId);
  if (isFocused())
    SmallImage::drawSmallImage(g, SmallImage::focusMark, px, py - height - (picture >= 0 ? 1 : 2), 0,
                               mGraphics::BOTTOM_CENTER);
  if (picture >= 0) {
    SmallImage::drawSmallImage(g, picture, px, py, 0, mGraphics::BOTTOM_CENTER);
    if (template_->npcTemplateId == NpcId::zoneKeeper)
      mFont::style10->drawString(g, text(TileMap::getZoneId()), px + 1, py - mFont::style10->getHeight() - 14,
                                 mFont::CENTER);
    return;
  }
  paintParts(g, *this, px, py);
}

void Npc::paintName(mGraphics& g) {
  if (pkType != PK_NONE) return paintHpBar(g, *this), paintNameBlock(g);
  auto scope = ClientRender::Scope(this);
  if (!isInView() || state == STATE_REMOVED || pictureOf(template_->npcTemplateId) >= 0) return;
  const auto name = text(template_->name, " [", template_->npcTemplateId, "]");
  auto& font = *mFont::style11;
  // In focus, four more pixels leave room for the focus mark between head and name.
  const int w = font.getWidth(name), y = paintedY() - height - font.getHeight() - (isFocused() ? 7 : 3);
  // The task mark takes over only the upward shift, so it keeps its x when the name moves
  // sideways.
  const auto shift = names::findRoom({paintedX() - w / 2, y, w, font.getHeight()});
  font.drawStringShadow(g, name, paintedX() + shift.x, y - shift.up, mFont::CENTER, mFont::style8);
  paintTaskMark(g, *this, paintedX(), paintedY() - shift.up);
}
