// The party panel with two tabs: the members, and the requests to join.
#include "base/text.h"
#include "game/people/auto_accept.h"
#include "game/people/party_commands.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/people/row_panel.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/player_menu.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/pieces.h"
#include "world/Party.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
using namespace GameScr;
constexpr int requestsTab = 1;

// The x of the columns, from the left edge of a row. In the columns for class and level, it is the middle.
constexpr int classColumn = 18, nameColumn = 40, levelColumn = 222, clanColumn = 248;
// Longer texts are shortened to these widths to stay inside their columns. A name ends at 40 + 160
// = 200, which leaves 22 pixels before the middle of the level column; a clan ends at 248 + 90 =
// 338.
constexpr int nameWidth = 160, clanWidth = 90;

bool showsRequests() { return getPanelTab() == requestsTab; }
// The functions below pick their list here by the current tab, so a row number is valid just for
// the tab that is shown.
const MyVector<Party>& shownList() { return showsRequests() ? getPartyRequests() : getPartyMembers(); }
// Null if the player's character isn't at hand. The column functions below then fall back on what
// the row itself holds.
Ref<Char> charOf(const Party& row) { return showsRequests() ? findPlayer(row.name) : row.member.get(); }

// ---- Painting
int iconOf(const Party& row, const Ref<Char>& c) {
  // The icon sent with the row comes first, then that of the character's class. -1 means there is
  // none, and paintRow draws a dash.
  if (row.classIconId > 0) return row.classIconId;
  return c && c->nClass ? Party::classIcon(c->getClassId()) : -1;
}
// Here the character comes first, as its level may be newer than the one in the row. With 42 on
// the character and 40 in the row, 42 is shown; a level of 0 or less becomes a dash.
std::string levelOf(const Party& row, const Ref<Char>& c) {
  const int level = c ? c->level : row.level;
  return level > 0 ? text(level) : "-";
}
std::string clanOf(const Party& row, const Ref<Char>& c) {
  // A character with an empty clan name doesn't hide the clan given in the row.
  const auto& name = c && !c->clanName.empty() ? c->clanName : row.clanName;
  return name.empty() ? "-" : name;
}

const Ref<mFont>& nameFont(int row, const Ref<Char>& c) {
  if (showsRequests()) return mFont::style10;
  if (!c) return mFont::style15;  // the member is in another map or zone
  // The first member of the list is the leader and gets a font of its own.
  return row == 0 ? mFont::style11 : mFont::style10;
}

void paintRow(mGraphics& g, int index, const Area& place) {
  const auto row = shownList().elementAt(index);
  const auto c = charOf(*row);
  auto& plain = *mFont::style10;
  // y is the top of a text line centred in the row. The icon is drawn around its middle instead,
  // so it uses half the row's height directly.
  const int y = place.y + (place.h - plain.getHeight()) / 2;
  if (const int icon = iconOf(*row, c); icon > 0)
    SmallImage::drawSmallImage(g, icon, place.x + classColumn, place.y + place.h / 2, 0, mGraphics::CENTER);
  else plain.drawString(g, "-", place.x + classColumn, y, mFont::CENTER);
  auto& font = *nameFont(index, c);
  font.drawString(g, hud::shortened(row->name, font, nameWidth), place.x + nameColumn, y, mFont::LEFT);
  plain.drawString(g, levelOf(*row, c), place.x + levelColumn, y, mFont::CENTER);
  plain.drawString(g, hud::shortened(clanOf(*row, c), plain, clanWidth), place.x + clanColumn, y, mFont::LEFT);
}

void paintHead(mGraphics& g) {
  paintPanelTabs(g, mResources::partyTabs, getPanelTab());
  // Without rows there are no column heads; the empty text stands alone.
  if (shownList().isEmpty()) return;
  auto& font = *mFont::style11;
  const auto& heads = mResources::partyHeads;
  // The heads use the same column offsets as the rows, counted from 7 pixels inside the popup. At
  // y 33 they lie between the tabs and the rows, which begin at .top = 50.
  const int x = getPopupX() + 7, y = getPopupY() + 33;
  font.drawString(g, heads[0], x + classColumn, y, mFont::CENTER);
  font.drawString(g, heads[1], x + nameColumn, y, mFont::LEFT);
  font.drawString(g, heads[2], x + levelColumn, y, mFont::CENTER);
  font.drawString(g, heads[3], x + clanColumn, y, mFont::LEFT);
}

// Used for painting and for taps, so the place that reacts is the place that is drawn. In a popup
// 220 high it starts at 200 and reaches the lower edge. It covers the label as well as the check
// box.
Area autoAcceptBox() { return {getPopupX() + 10, getPopupY() + getPopupHeight() - 20, 120, 20}; }

void paintFoot(mGraphics& g) {
  // The foot holds the row counter on the members' tab, and the automatic accepting with its rules
  // on the other.
  if (!showsRequests()) return paintListCounter(g, panel::rows().selected(), panel::rows().count());
  const auto box = autoAcceptBox();
  const int y = box.y + 4;
  Paint::paintCheckBox(g, box.x + 4, y, ClientSettings::getPreferences().isAutoAcceptPartyRequest);
  mFont::style10->drawString(g, mResources::autoAccept, box.x + 22, y, mFont::LEFT);
  mFont::style11->drawString(g, autoAcceptSummaryText(), getPopupX() + getPopupWidth() - 8, y, mFont::RIGHT);
}

const std::string& emptyText() { return showsRequests() ? mResources::noApplicants : mResources::noPartyYet; }

// ---- Choosing
void setMemberKeys(const std::string& selected) {
  const auto screen = instance();
  const auto& members = getPartyMembers();
  // This must come before firstElement() is used below. Without a party there is nobody to select,
  // so no centre key is set either.
  if (members.isEmpty()) {
    screen->left = make<Command>(mResources::menu, openNoPartyMenu);
    return;
  }
  const auto own = Char::ownChar();
  const bool isLeader = members.firstElement()->charId == own->charId;
  screen->left = isLeader ? make<Command>(mResources::partyLeader, openLeaderMenu)
                          : make<Command>(mResources::leaveParty, leaveParty);
  // The character's own row gets no centre key. For other members, the leader's key opens the menu
  // with expelling and handing over, while a plain member's opens the usual player menu.
  if (selected.empty() || selected == own->name) return;
  screen->center = isLeader ? make<Command>(mResources::select, openMemberMenu, selected)
                            : make<Command>(mResources::select, openPlayerMenu, selected);
}

void setRequestKeys(const std::string& selected) {
  const auto screen = instance();
  if (!getPartyRequests().isEmpty()) screen->left = make<Command>(mResources::clearList, forgetRequests);
  // A member who doesn't lead can see the requests and clear the list, but gets no key to answer
  // one.
  if (!selected.empty() && canManageParty())
    screen->center = make<Command>(mResources::select, openRequestMenu, selected);
}

void showTab(int tab) {
  // Choosing the tab that is already shown keeps the selected row. After a real change the
  // selection goes to the top, because the old row number belonged to the other list.
  if (tab == getPanelTab()) return;
  setPanelTab(tab);
  panel::rows().toTop();
}

bool handle() {
  // With two tabs, left and right both mean the other one: 1 - 0 = 1 and 1 - 1 = 0. The function
  // goes on afterwards, so a tap in the same frame is judged by the new tab.
  if (keys::takeLeft() || keys::takeRight()) showTab(1 - getPanelTab());
  if (showsRequests() && autoAcceptBox().isTapped()) {
    GameCanvas::clearPointer();
    toggleAutoAccept();
    Sound::click();
    return true;
  }
  // A tap on the title strip is used up even if it hits no tab; the pointer is cleared so that
  // nothing else reacts to it.
  if (!titleStrip().isTapped()) return false;
  if (const int tab = tappedPanelTab(mResources::partyTabs.size()); tab >= 0) {
    showTab(tab);
    Sound::click();
  }
  GameCanvas::clearPointer();
  return true;
}

// One panel serves both tabs: count, names, keys and painting ask for the current tab at each
// call, so showTab has nothing to rebuild.
const RowPanel party{
    {.tag = "party",
     .width = 360,
     .height = 220,
     .count = [] { return shownList().size(); },
     .nameAt = [](int row) { return shownList().elementAt(row)->name; },
     .setKeys = [](auto& selected) { showsRequests() ? setRequestKeys(selected) : setMemberKeys(selected); },
     .paintHead = paintHead,
     .paintRow = paintRow,
     .emptyText = emptyText,
     .paintFoot = paintFoot,
     .handle = handle,
     .top = 50,
     .rowHeight = 25}};
}  // namespace

namespace GameScr {
bool getIsPartyPanel() { return party.isOpen(); }
void openPartyPanel() { party.open(); }
}  // namespace GameScr
