// The panel with the lists of friends and enemies, each on a tab. Enemies are players who have hunted the character.
#include "base/text.h"
#include "game/clan/member_menus.h"
#include "game/people/people.h"
#include "game/people/people_panels.h"
#include "game/people/people_rows.h"
#include "game/people/person_commands.h"
#include "game/people/row_panel.h"
#include "panel/GameScr.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "ui/InputDlg.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/pieces.h"
#include "world/Party.h"
#include "world/people.h"

namespace {
using namespace GameScr;
void openFriendsMenu(const Value&);
void askName(const Value&);
void onName(const Value&);
void openFriendMenu(const Value& param);
void openEnemyMenu(const Value& param);
void openEnemiesMenu();
// Values of Friend::type. A requestType entry is a player who waits for the character's answer.
constexpr int onlineType = 3, requestType = 4;

// ---- The rows
const MyVector<Friend>& shownList() { return getIsFriendPanel() ? getFriends() : getEnemies(); }
// With the filter on, just the entries of onlineType remain, so waiting requests are hidden as
// well. Null entries are skipped either way.
bool isListed(const Ref<Friend>& f) { return f && (!clanOnlineFirst() || f->type == onlineType); }
// count and friendAt must use the same filter, or row numbers would point at the wrong people. For
// a list of offline, online, online with the filter on, the count is 2 and row 0 is the second
// entry.
int count() { return countListed(shownList(), isListed); }
Ref<Friend> friendAt(int row) { return listedAt(shownList(), row, isListed); }

const Ref<mFont>& fontOf(const Friend& f) {
  switch (f.type) {
    case 1:
    case 2: return mFont::style15;
    case onlineType: return mFont::style10;
    // Makes a request blink: 8 ticks in one font, then 2 in the other.
    case requestType: return GameCanvas::gameTick % 10 < 8 ? mFont::style11 : mFont::style13;
    default: return Paint::faintFont();
  }
}

// The row must be below count(), as the entry is used without a null check. The name gets the
// width less 6 pixels at each side, and less the label with a gap of 6 if there is one: a row of
// 200 with a label of 80 leaves 188 - 86 = 102.
void paintRow(mGraphics& g, int row, const Area& place) {
  const auto entry = friendAt(row);
  const auto& font = fontOf(*entry);
  const int y = place.y + (place.h - font->getHeight()) / 2;
  int room = place.w - 12;
  if (entry->type == requestType) {
    mFont::style14->drawString(g, mResources::awaitsConfirmation, place.x + place.w - 6, y, mFont::RIGHT);
    room -= mFont::style14->getWidth(mResources::awaitsConfirmation) + 6;
  }
  font->drawString(g, hud::shortened(entry->friendName, *font, room), place.x + 6, y, mFont::LEFT);
}

void paintTabs(mGraphics& g) { paintPanelTabs(g, mResources::friendTabs, getIsFriendPanel() ? 0 : 1); }

// True tells the panel that the tap is used up. That includes taps on the title strip beside the
// tabs, where tab is negative.
bool tapTabs() {
  if (!titleStrip().isTapped()) return false;
  const int tab = tappedPanelTab(mResources::friendTabs.size());
  GameCanvas::clearPointer();
  // The comparison holds when the tapped tab is the one already shown: tab 0 with friends open, or
  // tab 1 with enemies open. Leaving here avoids asking the server for the same list again.
  if (tab < 0 || (tab == 0) == getIsFriendPanel()) return true;
  tab == 0 ? openFriendPanel() : openEnemyPanel();
  Sound::click();
  return true;
}

// The centre key carries the name of the selected person, not the row, so its menu still concerns
// that person if the list changes. With nothing selected, no centre key is set.
void setKeys(Action listAction, Action rowAction, const std::string& selected) {
  const auto screen = instance();
  screen->left = make<Command>(mResources::list, listAction);
  if (!selected.empty()) screen->center = make<Command>(mResources::select, rowAction, selected);
}

// Both panels share these functions, which find the right list through shownList by asking which
// panel is open. Just the tag, the keys and the text for an empty list differ.
RowPanel::Kind kind(const char* tag, void (*setKeys)(const std::string&), const std::string& (*emptyText)()) {
  return {.tag = tag,
          .count = count,
          .nameAt = [](int row) { return friendAt(row)->friendName; },
          .setKeys = setKeys,
          .paintHead = paintTabs,
          .paintRow = paintRow,
          .emptyText = emptyText,
          .handle = tapTabs,
          .wraps = true};
}
// The empty text is passed as a function, so it is read when needed rather than when this static
// object is built.
const RowPanel friends(kind(
    "friends", [](auto& selected) { setKeys(openFriendsMenu, openFriendMenu, selected); },
    []() -> const std::string& { return mResources::noFriends; }));
const RowPanel enemies(kind(
    "enemies", [](auto& selected) { setKeys(openEnemiesMenu, openEnemyMenu, selected); },
    []() -> const std::string& { return mResources::noEnemies; }));

// ---- Menus
Ref<Command> onlineOnlyEntry() {
  // The caption names the state that choosing the entry will bring, so it says "off" while the
  // filter is on.
  const auto& state = clanOnlineFirst() ? mResources::off : mResources::on;
  return make<Command>(text(mResources::clanMenu[0], ": ", state), clan::toggleOnlineOnly);
}

void openFriendsMenu(const Value&) {
  GameCanvas::showMenu({make<Command>(mResources::add, askName), onlineOnlyEntry()});
}

void askName(const Value&) {
  // The friends tab may have been left by the time the menu entry is chosen; then no name is asked
  // for.
  if (!getIsFriendPanel()) return;
  GameCanvas::getInputDlg()->setInfo(mResources::friendToAdd, make<Command>(mResources::agree, onName),
                                     TField::INPUT_ANY);
}

void onName(const Value&) {
  // Spaces around the name are dropped first, so a name of nothing but spaces gets the message
  // too, and no request is sent.
  const auto name = trim(GameCanvas::getInputDlg()->field->text);
  if (name.empty()) return GameCanvas::startOKDlg(mResources::nameMissing);
  Service::GetCurrent()->addFriend(name);
  GameCanvas::endDialog();
}

// Looks the type up when the menu opens, because the command carries just the name. The first
// entry with that name decides, and a name that isn't listed counts as no request.
bool asksToBefriend(const std::string& name) {
  for (auto& f : getFriends())
    if (f->friendName == name) return f->type == requestType;
  return false;
}

void openFriendMenu(const Value& param) {
  const auto name = param.get<std::string>();
  if (name.empty()) return;
  // Someone who is still waiting for an answer can be accepted or refused. Inviting, going there
  // and removing are offered for the other entries.
  if (asksToBefriend(name))
    return GameCanvas::showMenu(
        {person::showInfo(name), person::chat(name), person::acceptFriend(name), person::refuseFriend(name)});
  GameCanvas::showMenu({person::showInfo(name), person::chat(name), person::invite(name), person::goTo(name),
                        person::removeFriend(name)});
}

void openEnemyMenu(const Value& param) {
  const auto name = param.get<std::string>();
  if (name.empty()) return;
  GameCanvas::showMenu({person::chat(name), person::invite(name), person::goTo(name), person::removeEnemy(name)});
}

void openEnemiesMenu() { GameCanvas::showMenu({onlineOnlyEntry()}); }
}  // namespace

namespace GameScr {
bool getIsFriendPanel() { return friends.isOpen(); }

// The panel is opened first, since shownList goes by the open panel. The rows are then marked as
// loading before the request is sent. The old list isn't emptied here.
void openFriendPanel() {
  friends.open();
  panel::beginLoadingRows();
  Service::GetCurrent()->requestFriendList();
}

void openEnemyPanel() {
  enemies.open();
  panel::beginLoadingRows();
  Service::GetCurrent()->requestEnemyList();
}
}  // namespace GameScr
