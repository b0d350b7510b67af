// The panel with the parties that can be joined. Each party is shown by the name of its leader.
#include "base/text.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/people/people_rows.h"
#include "game/people/person_commands.h"
#include "game/people/row_panel.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/canvas_dialogs.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
using namespace GameScr;
void showFinderMenu(const Value& leader);
void showLeaderMenu(const Value& param);
void join(const Value& param);
void searchAgain();

void paintRow(mGraphics& g, int row, const Area& place) {
  const auto party = getPartySearchList().elementAt(row);
  paintPerson(g, place, *mFont::style10, party->name,
              text(" - ", mResources::level, ": ", party->level, " (", party->size, ")"));
}

void setKeys(const std::string& selected) {
  const auto screen = instance();
  screen->left = make<Command>(mResources::menu, showFinderMenu, selected);
  if (!selected.empty() && selected != Char::ownChar()->name)
    screen->center = make<Command>(mResources::select, showLeaderMenu, selected);
}

const RowPanel finder{{.tag = "party finder",
                       .count = [] { return getPartySearchList().size(); },
                       .nameAt = [](int row) { return getPartySearchList().elementAt(row)->name; },
                       .setKeys = setKeys,
                       .paintHead = [](mGraphics& g) { paintPanelTitle(g, mResources::findParty, false); },
                       .paintRow = paintRow,
                       .emptyText = []() -> const std::string& { return mResources::noPartyFound; }}};

void showFinderMenu(const Value& leader) {
  const auto again = make<Command>(mResources::searchAgain, searchAgain);
  if (leader.get<std::string>().empty()) return GameCanvas::showMenu({again});
  GameCanvas::showMenu({again, make<Command>(mResources::askToJoin, join, leader)});
}

void showLeaderMenu(const Value& param) {
  const auto name = param.get<std::string>();
  GameCanvas::showMenu({person::showInfo(name), person::chat(name), person::befriend(name)});
}

// Asks to join a party. Does nothing if the party isn't in the list any more, because the player has searched again
// since the menu was opened.
void join(const Value& param) {
  const auto leader = param.get<std::string>();
  for (auto& party : getPartySearchList())
    if (party->name == leader) return Service::GetCurrent()->requestJoinParty(leader);
}

void searchAgain() { Service::GetCurrent()->requestPartySearch(); }
}  // namespace

namespace GameScr {
void openPartyFinder() {
  finder.open();
  getPartySearchList().removeAllElements();  // the results of an earlier search
  panel::beginLoadingRows();
  Service::GetCurrent()->requestPartySearch();
}
}  // namespace GameScr
