// The tab with the clan's members in a table. Below it are a check box to show only those online, and buttons for the
// lists of clans and of applicants.
#include <algorithm>

#include "base/text.h"
#include "game/clan/ClanList.h"
#include "game/clan/clan_panel.h"
#include "game/clan/member_menus.h"
#include "game/people/people.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "social/messages/open_messages.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/pieces.h"
#include "world/Party.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
using namespace GameScr;
constexpr int rowHeight = 20, headHeight = 14, footHeight = 24;

// ---- Layout
Area listArea() {
  // The heads of the columns stand in the 14 pixels above this. In a panel 200 high, the list
  // starts at 46 and is 200 - 24 - 4 - 46 = 126 high, enough for six whole rows.
  const int top = getPopupY() + 32 + headHeight;
  return {getPopupX() + 8, top, getPopupWidth() - 16, getPopupY() + getPopupHeight() - footHeight - 4 - top};
}
int footY() { return getPopupY() + getPopupHeight() - footHeight; }
Area onlineOnlyArea() { return {getPopupX() + 8, footY(), 120, 20}; }
// Counts from 1 at the right edge. Buttons are 74 wide with a gap of 2: at a panel width of 430,
// the first starts at 346 and the second at 270.
Area footButton(int fromRight) { return {getPopupX() + getPopupWidth() - 8 - 76 * fromRight, footY() - 1, 74, 20}; }
Area clansButton() { return footButton(2); }
Area applicantsButton() { return footButton(1); }

struct Column {
  int x, align;  // x: from the left edge of the list
};
// These index both `columns` and mResources::clanMemberHeads, so all three must keep the same
// order.
enum { School, Name, Level, Office, Points, Week, Online };
constexpr Column columns[] = {{15, mFont::CENTER}, {32, mFont::LEFT},  {157, mFont::CENTER}, {184, mFont::LEFT},
                              {244, mFont::LEFT},  {312, mFont::LEFT}, {396, mFont::CENTER}};

// Relative to the list. In a narrow list, the columns are closer together.
int columnX(const Column& column) {
  // The list's width in a panel of 430, for which the positions above are meant. In a list of 207,
  // half as wide, the column at 157 moves to 78. A wider list doesn't spread them.
  constexpr int wholeWidth = 414;
  return column.x * std::min(listArea().w, wholeWidth) / wholeWidth;
}

// Reads the next column too, so it must not be called for Online, the last one. Where the next
// column is centred, its x is its middle, so paintMember() takes a further 12 off Name and 16 off
// Week.
int columnWidth(int column) { return columnX(columns[column + 1]) - columnX(columns[column]) - 3; }

// The whole number, or a short form if the number is too wide for the column: "1.999.999" or "1M9".
std::string amountText(std::int64_t value, mFont& font, int width) {
  auto full = KavroUtil::groupDigits(value);
  return font.getWidth(full) <= width ? full : mSystem::formatCompactNumber(value);
}

// If only online members are shown, they are sorted to the front, and their number is the number of rows.
int rowCount() {
  const auto& all = getClanMembers();
  return clanOnlineFirst() ? int(std::ranges::count_if(all, [](auto& m) { return m->isOnline; })) : all.size();
}

// ---- Painting
int roleIcon(int role) {
  constexpr int icons[] = {0, 1214, 1217, 1215, 1216};
  // The range is tested before the role is used as an index. 0 stands for "no icon", and
  // paintMember() then draws none.
  return role >= ClanRole::elite && role <= ClanRole::leader ? icons[role] : 0;
}

void paintMember(mGraphics& g, const Member& m, int x, int y, bool isSelected) {
  panel::paintRowBox(g, {x + 2, y, listArea().w - 4, 17}, isSelected);
  const int textY = y + (17 - mFont::style10->getHeight()) / 2 - 1;
  // The given font applies only to members who are online; all texts of an offline member are
  // faint. Alignment comes from the column, so x may be the left edge or the middle of the text.
  const auto write = [&](int column, const std::string& value, const Ref<mFont>& whenOnline) {
    const auto& font = m.isOnline ? whenOnline : Paint::faintFont();
    font->drawString(g, value, x + columnX(columns[column]), textY, columns[column].align);
  };
  SmallImage::drawSmallImage(g, m.classIconId, x + columnX(columns[School]), y + 9, 0, mGraphics::CENTER);
  if (const int icon = roleIcon(m.type))
    SmallImage::drawSmallImage(g, icon, x + columnX(columns[Office]) - 9, y + 9, 0, mGraphics::CENTER);
  write(Name, hud::shortened(m.name, *mFont::style10, columnWidth(Name) - 12), mFont::style10);
  write(Level, text(m.level), mFont::style15);
  write(Office, hud::shortened(clan::roleName(m.type), *mFont::style10, columnWidth(Office)),
        m.type >= ClanRole::deputy ? mFont::style11 : mFont::style10);
  write(Points, amountText(m.pointClan, *mFont::style15, columnWidth(Points)), mFont::style15);
  write(Week, amountText(m.pointClanWeek, *mFont::style9, columnWidth(Week) - 16), mFont::style9);
  write(Online, m.isOnline ? "Online" : "Offline", mFont::style15);
}

// Gives the list its current size before anyone relies on the selection. Rows are identified by
// the member's name rather than by index, so that the selection can stay with the same person when
// the order changes.
panel::RowList& placedRows() {
  auto& rows = panel::rows();
  rows.place(listArea(), rowCount(), rowHeight);
  rows.keepSelection([](int row) { return getClanMembers().elementAt(row)->name; });
  return rows;
}

void paintRows(mGraphics& g) {
  const auto place = listArea();
  for (int i = 0; i < int(std::size(columns)); i++)
    mFont::style11->drawString(g, mResources::clanMemberHeads[i], place.x + columnX(columns[i]),
                               place.y - headHeight - 1, columns[i].align);
  g.setColor(Paint::listBackColor);
  // The background reaches 2 pixels beyond the list on each side.
  g.fillRect(place.x - 2, place.y - 2, place.w + 4, place.h + 4);
  placedRows().paint(g, [&](int row, const Area& all) {
    paintMember(g, *getClanMembers().elementAt(row), all.x, all.y + 1, clan::isChosen(row));
  });
}

void paintFoot(mGraphics& g) {
  const auto box = onlineOnlyArea();
  Paint::paintCheckBox(g, box.x + 4, box.y + 2, clanOnlineFirst());
  mFont::style10->drawString(g, mResources::onlinePlayers, box.x + 22, box.y + 2, mFont::LEFT);
  panel::paintButton(g, clansButton(), mResources::clansShort);
  panel::paintButton(g, applicantsButton(), mResources::applicantsShort);
}

void paint(mGraphics& g) {
  // With no rows, the list isn't placed, so the counter is left out as well; the foot stays, so
  // the check box can still be switched back when nobody is online.
  const int count = rowCount();
  if (count == 0) panel::paintNoRows(g, listArea(), mResources::noInformation);
  else paintRows(g);
  paintFoot(g);
  if (count > 0) {
    // Row 0 of 12 reads "1/12". The max makes a list without a selection show 1 as well. It relies
    // on paintRows() having placed the list in this frame.
    const auto counter = text(std::max(0, panel::rows().selected()) + 1, "/", count);
    // Centred between the check box and the buttons: at a panel width of 430, (8 + 128 + 270) / 2
    // = 203.
    mFont::style11->drawString(g, counter, (onlineOnlyArea().x + 128 + clansButton().x) / 2, footY() + 2,
                               mFont::CENTER);
  }
}

// ---- Choosing
void updateKeys() {
  const auto screen = instance();
  // Places the list itself, because the keys are also refreshed as soon as the tab is shown or the
  // members change, before the next paint.
  const int row = placedRows().selected();
  // Without a selected member, or with the focus on the row of tabs, both keys stay empty.
  if (row < 0 || getPanelFocus() == 0) return;
  const auto member = getClanMembers().elementAt(row);
  const auto me = Char::ownChar();
  // From deputy upwards, the caption is the character's own office; below that, it is the name for
  // role 0. The command is the same for all, as openMemberMenu() itself decides which entries to
  // offer.
  screen->left = make<Command>(clan::roleName(me->clanRole >= ClanRole::deputy ? me->clanRole : 0),
                               clan::openMemberMenu, member->name);
  // The player's own row gets no centre key, since chatting with or befriending oneself makes no
  // sense.
  if (member->name != me->name) screen->center = make<Command>(mResources::select, clan::openPlayerMenu, member->name);
}

bool tapFoot() {
  // The tap is cleared before run(), so that a list opened by it doesn't receive the same tap. The
  // chain of || below stops at the first place that was hit.
  const auto tap = [](const Area& place, void (*run)()) {
    if (!place.isTapped()) return false;
    GameCanvas::clearPointer();
    Sound::click();
    run();
    return true;
  };
  return tap(onlineOnlyArea(), clan::toggleOnlineOnly) || tap(clansButton(), ClanList::openClans) ||
         tap(applicantsButton(), ClanList::openApplicants);
}

void handle() {
  // Rows are handled only if the foot hasn't used the tap, since its buttons may already have
  // opened another list.
  if (!tapFoot()) clan::chooseRow();
}
}  // namespace

const clan::Tab clan::members{paint, updateKeys, handle};
