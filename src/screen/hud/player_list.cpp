/*
 * Lists the players on the map in rows at the right, and turns a tap on a row into focusing and
 * approaching that player. Painting and touch each walk the map's characters and compute the rows
 * anew, so both must skip the same entries and count alike, or a tap would pick the wrong player.
 */
#include "screen/hud/player_list.h"

#include "auto/Handle.h"
#include "base/text.h"
#include "game/fight/focus.h"
#include "game/fight/skill_use.h"
#include "panel/GameScr.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "screen/hud/hud.h"
#include "screen/hud/hud_layout.h"
#include "screen/hud/hud_touch.h"
#include "screen/own_control.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "ui/area.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"

namespace {
constexpr int width = 130, colorWidth = 128, focusColor = 0xD80000;

Area rowOf(int index) {
  // Rows are one pixel apart. The right end is asked for each row, so rows may start at different
  // x. The row is 2 pixels narrower than the space reserved for it.
  const int height = mFont::style7->getHeight(), y = GameScr::countdownsBottom() + index * (height + 1);
  return {GameScr::rightEndOfRow(y, height) - width, y, colorWidth, height};
}

// True if the row ends above the usual place of the potion buttons.
bool hasRoom(int index) { return rowOf(index).y + rowOf(index).h < GameScr::hpButtonY; }

bool isShown() { return ClientSettings::getPreferences().nhanvat && !GameScr::isSideMenuOpen; }

void paintRow(mGraphics& g, const Char& player, int index, bool isFocused) {
  const auto row = rowOf(index);
  g.setColorAlpha(player.getClassColor(), 0.5f);
  g.fillRect(row.x, row.y + 2, row.w, row.h);
  const auto line =
      text(index + 1, ". ", player.name, " [", KavroUtil::formatThousands(player.hp), "]-[lv: ", player.level, "]");
  auto& font = *(isFocused ? mFont::style11 : mFont::style10);
  font.drawStringShadow(g, line, row.x + 2, row.y, mFont::LEFT, mFont::style8);
}

void paintLineTo(mGraphics& g, const Char& player) {
  const auto own = Char::ownChar();
  const int cameraX = GameScr::getCameraX(), cameraY = GameScr::getCameraY();
  g.setColor(focusColor);
  // Subtracting the camera turns map positions into screen positions.
  g.drawLine(own->paintedX() - cameraX, own->paintedY() - cameraY + 1, player.paintedX() - cameraX,
             player.paintedY() - cameraY);
}
}  // namespace

namespace GameScr {
void paintPlayerList(mGraphics& g) {
  if (!isShown()) return;
  const auto focused = Char::ownChar()->charFocus.get();
  int index = 0;
  for (auto& player : getCharsInMap()) {
    // The index grows only for painted rows, so once one has no room, the remaining players are
    // skipped too.
    if (!player || !hasRoom(index)) continue;
    const bool isFocused = focused && focused->name == player->name;
    if (isFocused) paintLineTo(g, *player);
    paintRow(g, *player, index++, isFocused);
  }
}

bool touchPlayerList() {
  if (!isShown()) return false;
  int index = 0;
  for (auto& player : getCharsInMap().copy()) {
    // The index must go up here for each row tested, tapped or not, to stay in step with painting.
    if (!player || !hasRoom(index) || !rowOf(index++).isTapped()) continue;
    GameCanvas::consumeTap();
    // The focus is set first, because stepToFocus() below works with it.
    focusPlayer(player);
    endFireHold();
    if (canWalk()) Handle::Notify("MoveTo " + player->name);
    stepToFocus();
    return true;
  }
  return false;
}
}  // namespace GameScr
