// Two lists that the server opens: duels that the player can watch or join, and ranked players to challenge.
#include "base/text.h"
#include "game/people/people_panels.h"
#include "game/people/row_panel.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/panel_frame.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "ui/pieces.h"
#include "world/Party.h"
#include "world/people.h"

namespace {
using namespace GameScr;
// Declared early because the key functions above their definitions refer to them.
void chooseFight(const Value& param);
void challenge(const Value& param);
void showInformation(const Value& param);

// Both panels read the same list, so T must match what the list holds at the moment: DunItem for
// duels, Ranked for ranked players.
template <class T>
Ref<T> entryAt(int row) {
  return as<T>(getVersusList().elementAt(row));
}
int count() { return getVersusList().size(); }
const std::string& emptyText() { return mResources::noInformation; }

// ---- Duels. Their rows are named by id
void paintFight(mGraphics& g, int row, const Area& place) {
  const auto fight = entryAt<DunItem>(row);
  // Splits the row into halves and centres a name in each. For x = 10 and a width of 200, middle
  // is 110 and apart is 50, so the names are centred at 60 and 160. Each may be 86 wide, which
  // keeps 14 pixels free around the middle.
  const int middle = place.x + place.w / 2, apart = place.w / 4, y = place.y + place.h / 2 - 6;
  const auto paintName = [&](const std::string& name, int x) {
    mFont::style11->drawString(g, hud::shortened(name, *mFont::style11, 2 * apart - 14), x, y, mFont::CENTER);
  };
  paintName(fight->nameA, middle - apart);
  mFont::style1->drawString(g, " vs ", middle, y, mFont::CENTER);
  paintName(fight->nameB, middle + apart);
}

void setFightKeys(const std::string& number) {
  // Without a selected row the text is empty and the key stays unset. The left key isn't used in
  // this panel.
  if (!number.empty()) instance()->center = make<Command>(mResources::select, chooseFight, number);
}

const RowPanel fights{{.tag = "versus list",
                       .isOfPlace = true,
                       .count = count,
                       .nameAt = [](int row) { return text(entryAt<DunItem>(row)->id); },
                       .setKeys = setFightKeys,
                       .paintHead = [](mGraphics& g) { paintPanelTitle(g, mResources::list, false); },
                       .paintRow = paintFight,
                       .emptyText = emptyText}};

void chooseFight(const Value& param) {
  // Turns the row's name back into the id. Text that isn't a number sends nothing, while an id of
  // 0 is still sent. The panels aren't closed here, unlike after a challenge.
  if (const auto id = number(param.get<std::string>())) Service::GetCurrent()->selectVersusEntry(int(*id));
}

// ---- Ranked players
void paintRanked(mGraphics& g, int row, const Area& place) {
  const auto entry = entryAt<Ranked>(row);
  const auto rank = text(" - ", mResources::rank, ": ", entry->rank);
  auto &bright = *mFont::style11, &plain = *mFont::style10;
  const int middle = place.x + place.w / 2, room = place.w - 8;
  // Only the name is shortened, so the rank stays readable. With a room of 190 and a rank 50 wide,
  // the name gets 140.
  const auto name = hud::shortened(entry->name, bright, room - bright.getWidth(rank));
  bright.drawString(g, name + rank, middle, place.y + 4, mFont::CENTER);
  plain.drawString(g, hud::shortened(entry->info, plain, room), middle, place.y + place.h - 16, mFont::CENTER);
}

void setRankedKeys(const std::string& name) {
  if (name.empty()) return;
  const auto screen = instance();
  screen->center = make<Command>(mResources::challenge, challenge, name);
  screen->left = make<Command>(mResources::info, showInformation, name);
}

// Rows are identified by the player's name here, and the same name is what the commands send. They
// are higher than the default 28 because they hold two lines of text.
const RowPanel challenges{{.tag = "challenge list",
                           .isOfPlace = true,
                           .count = count,
                           .nameAt = [](int row) { return entryAt<Ranked>(row)->name; },
                           .setKeys = setRankedKeys,
                           .paintHead = [](mGraphics& g) { paintPanelTitle(g, mResources::challenge, false); },
                           .paintRow = paintRanked,
                           .emptyText = emptyText,
                           .rowHeight = 36}};

// The action is a template argument, so both commands share this code and differ only in the
// number sent. An empty value sends nothing and leaves the panels open.
template <int action>
void sendChallengeAction(const Value& name) {
  if (name.isEmpty()) return;
  Service::GetCurrent()->challengeListAction(action, name.get<std::string>());
  closeAllPanels();
}

// The server tells the two apart by the action: 1 challenges the player, 0 asks for information.
void challenge(const Value& param) { sendChallengeAction<1>(param); }
void showInformation(const Value& param) { sendChallengeAction<0>(param); }
}  // namespace

namespace GameScr {
// Opening only shows what getVersusList() holds, so the list must already contain entries of the
// matching type.
void openDunItemPanel() { fights.open(); }
void openChallengePanel() { challenges.open(); }
}  // namespace GameScr
