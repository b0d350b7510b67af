// The panel with the other players in this map. A player who is chosen there gets the focus whenever that player
// is in view.
#include "base/text.h"
#include "game/fight/focus.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/people/people_rows.h"
#include "game/people/row_panel.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/panel_frame.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "ui/Paint.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;
// Declared early because setKeys() puts them into commands, while their own code needs the panel's
// helpers.
void choose(const Value& name);
void deselect(const Value&);

// count() and playerAt() must use the same test, or row numbers would point to the wrong players.
// With A, null, a clone and B in the map's list, count() is 2 and row 1 is B.
bool isListed(const Ref<Char>& c) { return c && !c->isClone; }
int count() { return countListed(getCharsInMap(), isListed); }
Ref<Char> playerAt(int row) { return listedAt(getCharsInMap(), row, isListed); }

const Ref<mFont>& fontOf(const Char& c) {
  // Tested before death, so the remembered player keeps this font even when dead.
  if (c.charId == getRememberedCharId()) return mFont::style11;
  return c.isDead() ? Paint::faintFont() : mFont::style15;
}

void paintRow(mGraphics& g, int row, const Area& place) {
  const auto player = playerAt(row);
  paintPerson(g, place, *fontOf(*player), player->name, text(" - ", mResources::level, ": ", player->level));
}

void setKeys(const std::string& selected) {
  const auto player = findPlayer(selected);
  // The player may have left the map since the row was selected; both keys then stay empty.
  if (!player) return;
  const auto screen = instance();
  if (player->charId == getRememberedCharId()) {
    screen->left = make<Command>(mResources::deselect, deselect);
    return;
  }
  screen->left = make<Command>(mResources::select, choose, selected);
  // The centre key does the same as the left one, without a caption.
  screen->center = make<Command>("", choose, selected);
}

const RowPanel players{{.tag = "players",
                        .isOfPlace = true,
                        .count = count,
                        .nameAt = [](int row) { return playerAt(row)->name; },
                        .setKeys = setKeys,
                        .paintHead = [](mGraphics& g) { paintPanelTitle(g, mResources::list, false); },
                        .paintRow = paintRow,
                        .emptyText = []() -> const std::string& { return mResources::noOtherPlayers; }}};

// Looks the player up again, because the map's list can change between making the command and
// choosing it. The panel closes even if the player is gone or invisible, but then the remembered
// id stays as it was. The new id is stored before applyCharFocus() runs, so that call already
// works with it.
void choose(const Value& name) {
  const auto player = findPlayer(name.get<std::string>());
  closeAllPanels();
  if (!player || player->isInvisible) return;
  setRememberedCharId(player->charId);
  applyCharFocus();
}

void deselect(const Value&) {
  Char::ownChar()->charFocus = nullptr;
  setFocusLocked(false);
  // Without this the id would still mark the player in the list as the remembered one.
  setRememberedCharId(-1);
  closeAllPanels();
}
}  // namespace

bool GameScr::getIsCharsInMapPanel() { return players.isOpen(); }

void GameScr::openCharsInMapPanel() {
  // Must come first, since selectListRow() works on the open panel. If no row matches, the
  // selection is left alone.
  players.open();
  for (int row = 0; row < count(); row++)
    if (playerAt(row)->charId == getRememberedCharId()) selectListRow(row);
}
