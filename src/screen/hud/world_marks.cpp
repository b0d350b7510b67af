// Paints the parts of the world that are no actors: names, arrows at the gates, lanterns, texts and splashes of a
// fight, the sequence of keys over the own character, and the mark over the player in focus.
#include <array>
#include <optional>

#include "base/guard.h"
#include "panel/GameScr.h"
#include "platform/Image.h"
#include "platform/Sprite.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "screen/hud/hud.h"
#include "screen/key_sequence.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"
#include "world/ClientRender.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/characters/char_look.h"
#include "world/characters/name_places.h"
#include "world/effects/Lanterns.h"
#include "world/effects/hit_effects.h"
#include "world/monsters/Mob.h"
#include "world/view.h"

namespace {
constexpr int gateIcon = 1213, keyIcon = 989;
constexpr int keyDistance = 10;

struct Arrow {
  int x, y, transform;
};
// An arrow that points into a gate to another map; none if the gate crosses the middle of the map.
std::optional<Arrow> arrowOf(const Waypoint& gate) {
  const int width = TileMap::getPixelWidth(), height = TileMap::getPixelHeight();
  const int bob = GameCanvas::gameTick % 4, middle = gate.minX + (gate.maxX - gate.minX) / 2;
  const bool isAtSide = gate.minY != 0 && gate.maxY < height - TileMap::tileSize;
  if (isAtSide) {
    if (gate.maxX <= width / 2) return Arrow{gate.maxX + bob + 12, gate.maxY - 32, Sprite::TRANS_MIRROR};
    if (gate.minX >= width / 2) return Arrow{gate.minX - bob - 12, gate.maxY - 32, Sprite::TRANS_NONE};
    return {};
  }
  if (gate.maxY <= height / 2) return Arrow{middle, 2 * gate.maxY - gate.minY + bob + 10, Sprite::TRANS_ROT270};
  if (gate.minY >= height / 2) return Arrow{middle, gate.minY - bob - 12, Sprite::TRANS_MIRROR_ROT270};
  return {};
}

// The look of a text that flies up in a fight. The style of the text is an index of flyLooks.
struct FlyLook {
  const Ref<mFont>& font;
  const Ref<mFont>* shadow = nullptr;
  const char* text = nullptr;  // a fixed text that replaces the given one
};
constexpr const char* missed = "Né";
const std::array<FlyLook, 9> flyLooks{{{mFont::style28},
                                       {mFont::style30},
                                       {mFont::style31},
                                       {mFont::style28},
                                       {mFont::style33, nullptr, missed},
                                       {mFont::style32},
                                       {mFont::style11, &mFont::style13},
                                       {mFont::style28, nullptr, missed},
                                       {mFont::style29, &mFont::style23}}};

void paintFlyText(mGraphics& g, const GameScr::FlyText& t) {
  const auto& look = flyLooks[std::size_t(t.style)];
  const std::string_view text = look.text ? std::string_view(look.text) : t.text;
  if (look.shadow) look.font->drawStringShadow(g, text, t.x, t.y, mFont::CENTER, *look.shadow);
  else look.font->drawString(g, text, t.x, t.y, mFont::CENTER);
}
}  // namespace

namespace GameScr {
// Paints health bars and names, then the marks above them. The health bars of the player in focus, the own character
// and the monster in focus come after the others, so that they are on top. The own name is painted before other names,
// so that it gets the best place: each name takes one that is still free.
void paintNames(mGraphics& g) {
  names::begin();
  const bool isHidden = ClientSettings::getPreferences().isHidePlayer;
  each(getCharsInMap(), "health bar of a player", [&](Char& c) {
    c.hpBarTick = -1;
    if (!isHidden || c.isClone) paintHpBar(g, c);
  });
  guard("health bar in focus", [&] {  // once more, so that it is on top in a crowd
    const auto focus = Char::ownChar()->charFocus.get();
    if (focus && focus->hpBarTick == GameCanvas::gameTick && getCharsInMap().contains(focus)) paintHpBar(g, *focus);
  });
  guard("own name", [&] {
    paintHpBar(g, *Char::ownChar());
    Char::ownChar()->paintNameBlock(g);
  });
  guard("health bar of the monster in focus", [&] {  // on top of the players who stand around the monster
    if (const auto mob = Char::ownChar()->mobFocus.get()) mob->paintHpBar(g);
  });
  each(getCharsInMap(), "name of a player", [&](Char& c) {
    if (!isHidden || c.isClone) c.paintNameBlock(g);
  });
  each(getNpcs(), "name of an NPC", [&](Npc& npc) { npc.paintName(g); });
  guard("own mark", [&] { paintAboveName(g, *Char::ownChar()); });
  each(getCharsInMap(), "mark of a player", [&](Char& c) {
    if (!isHidden || c.isClone) paintAboveName(g, c);
  });
  each(getNpcs(), "mark of an NPC", [&](Npc& npc) {
    if (npc.pkType != Char::PK_NONE) paintAboveName(g, npc);
  });
}

void paintWaypointArrows(mGraphics& g) {
  for (auto& gate : TileMap::getWaypoints())
    if (const auto arrow = arrowOf(*gate))
      SmallImage::drawSmallImage(g, gateIcon, arrow->x, arrow->y, arrow->transform, mGraphics::CENTER);
}

void paintFlyTexts(mGraphics& g) {
  for (auto& t : getFlyTexts()) {
    const bool isKnown = t.style >= 0 && t.style < int(flyLooks.size());
    if (t.age != -1 && isKnown && isInWorldView(t.x, t.y)) paintFlyText(g, t);
  }
}

void paintLanterns(mGraphics& g) {
  each(getLanterns(), "lantern", [&](Lanterns& l) { l.paint(g); });
}

void paintHitSplashes(mGraphics& g) {
  for (auto& s : getHitSplashes()) {
    if (s.age == -1) continue;
    const auto& image = hud::hitSplashes[s.age / 2 % 3].get();
    const int transform = s.dir == 1 ? Sprite::TRANS_NONE : Sprite::TRANS_MIRROR;
    if (image) g.drawRegion(image, 0, 0, image->getWidth(), image->getHeight(), transform, s.x, s.y, mGraphics::CENTER);
  }
}

void paintKeySequence(mGraphics& g) {
  const auto own = Char::ownChar();
  if (!own->isHudHidden) return;
  const auto& keys = getKeySequence();
  int x = own->paintedX() - int(keys.size() - 1) * keyDistance / 2;
  for (int key : keys) {
    constexpr std::array turns{Sprite::TRANS_MIRROR, Sprite::TRANS_ROT270, Sprite::TRANS_NONE};  // left, up, right
    const int transform = key == 0 || key == 1 ? turns[std::size_t(key)] : turns[2];
    if (key != -1) SmallImage::drawSmallImage(g, keyIcon, x, own->paintedY() - 40, transform, mGraphics::CENTER);
    x += keyDistance;
  }
}

void paintFocusMarker(mGraphics& g) {
  const auto target = Char::ownChar()->charFocus.get();
  if (!target || target->hpBarTick != GameCanvas::gameTick || !getCharsInMap().contains(target)) return;
  const auto scope = ClientRender::Scope(&*target);
  SmallImage::drawSmallImage(g, SmallImage::focusMark, target->hpBarX, target->hpBarY - 4, 0, mGraphics::BOTTOM_CENTER);
}
}  // namespace GameScr
