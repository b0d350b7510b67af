/*
 * Shows the tasks or the party in a box that can be folded, and handles the pointer in the party
 * list. updateTracker() prepares the lines and rows once a tick and keeps them in tab<State>();
 * painting and touch then read them from there. box() is the common base: painting, touch,
 * trackerBottom() and trackerRight() all ask it for the place, so they agree on it. Since box()
 * takes its height from the prepared task lines, those must be made before it is asked.
 */
#include "screen/hud/tracker.h"

#include <algorithm>
#include <vector>

#include "base/base.h"
#include "game/tasks/task_texts.h"
#include "panel/RowList.h"
#include "platform/Image.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "screen/hud/hud_areas.h"
#include "screen/hud/party_box.h"
#include "screen/hud/status_bar.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"
#include "world/Party.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
constexpr int tasksWidth = 138, rowHeight = 17;
constexpr int partyTab = 1;
constexpr int leastBarHeight = 50;  // the tracker leaves this much room for the status bar, even if the bar is smaller
constexpr int hpWidth = 56, hpHeight = 4;
constexpr float nameSize = 6.2f;

// Rows and lines are made once a tick; painting only uses them.
struct Row {
  std::string text;
  int classIcon = -1;
  // Can be empty while the party entry still exists. paintMember() then uses another font and
  // leaves out the health bar, so test it before use.
  Weak<Char> member;
};
struct Line {
  std::string text;
  // Points to the Ref itself, not to a copy, so it must be one that outlives the line. taskLines()
  // passes the static fonts of mFont.
  const Ref<mFont>* font;
};
struct State {
  std::vector<Line> tasks;
  std::vector<Row> party;
  panel::RowList partyList;  // scrolls if a low screen has no room for all members
};

bool isPartyShown() { return GameScr::trackerTab == partyTab; }

Area box() {
  using namespace GameScr;
  if (!isPartyShown()) return trackerBox(tasksWidth, int(tab<State>().tasks.size()) * Paint::lineHeight + 4);
  // The height of the party box depends on where it starts, so the upper end is asked first with
  // an empty size. This relies on trackerBox() giving the same y for every size.
  const int top = trackerBox(0, 0).y;
  return trackerBox(PartyBox::width(), PartyBox::height(top));
}

// ---- Tasks
std::vector<Line> taskLines() {
  if (TileMap::getMapType() == MapType::faction || !Char::ownChar()->isMainBody) return {};
  std::vector<Line> lines;
  const auto add = [&](std::string name, const Ref<mFont>& nameFont, const std::string& step, const Ref<mFont>& font) {
    // A task without a step adds neither line, so a title never stands alone. With both tasks
    // active there are four lines.
    if (!step.empty()) lines.insert(lines.end(), {{std::move(name), &nameFont}, {"- " + step, &font}});
  };
  // While the blink ticks last, the step of the main task changes its font every five ticks:
  // normal at 0 to 4, highlighted at 5 to 9.
  const bool isBlinking = GameCanvas::getTaskBlinkTicks() > 0 && GameCanvas::gameTick % 10 >= 5;
  const auto name = GameScr::getMainTaskName();
  add(text(mResources::mainTask, name.empty() ? "" : " : ", name), mFont::style11, GameScr::getMainTaskStep(),
      isBlinking ? mFont::style11 : mFont::style10);
  add(mResources::sideTaskDaily, mFont::style15, GameScr::getDailyTaskText(), mFont::style10);
  for (auto& line : lines) line.text = hud::shortened(line.text, **line.font, tasksWidth - 6);
  return lines;
}

void paintTasks(mGraphics& g, const Area& place) {
  int y = place.y - 1;
  for (auto& line : tab<State>().tasks) {
    (*line.font)->drawStringShadow(g, line.text, place.x + 4, y, mFont::LEFT, mFont::style12);
    y += Paint::lineHeight;
  }
}

// ---- The party
std::vector<Row> partyRows(const Area& list) {
  std::vector<Row> rows;
  for (auto& entry : GameScr::getPartyMembers()) {
    // The first empty entry ends the list; entries after it are not shown.
    if (!entry) break;
    const auto member = entry->member.get();
    const auto level = member ? text(" (", member->level, ")") : "";
    // Only the name is shortened, never the level. In a list 120 wide with a level text of 25, the
    // name gets 120 - 15 - 25 = 80 pixels.
    const int room = list.w - 15 - mFont::style10->getWidth(level);
    rows.push_back({hud::shortened(entry->name, *mFont::style10, room) + level, entry->classIconId, entry->member});
  }
  return rows;
}

// The width of the filled part of a health bar: at least 2 pixels while the character lives.
int hpFill(const Char& c) { return c.isDead() ? 0 : std::max(2, scaled(c.hp, c.maxHp, hpWidth)); }

void paintHp(mGraphics& g, const Char& c, int x, int y) {
  g.setColor(0xFFFFFF);
  // The order matters: the white ground covers the full width, the class colour covers the share
  // that is left, and the frame goes on top of both.
  g.fillRect(x, y, hpWidth, hpHeight);
  g.setColor(c.getClassColor());
  g.fillRect(x, y, hpFill(c), hpHeight);
  g.setColor(0);
  g.drawRect(x, y, hpWidth, hpHeight);
}

// Used for painting and for the tap, so the area that reacts is exactly the frame that is seen.
Area createButton(const Area& list) { return {list.x - 3, list.y + 2, 90, 20}; }

void paintCreateButton(mGraphics& g, const Area& list) {
  g.setColor(0xF06000);
  const auto button = createButton(list);
  g.drawRect(button.x, button.y, button.w, button.h);
  g.setColor(0xFFFF00);
  g.fillRect(list.x + 10, list.y + 9, 2, 8);
  g.fillRect(list.x + 7, list.y + 12, 8, 2);
  mFont::style11->drawStringShadow(g, mResources::createParty, list.x + 25, list.y + 5, mFont::LEFT, mFont::style12);
}

void paintMember(mGraphics& g, const Row& row, int x, int y) {
  const auto member = row.member.get();
  auto& font = !member ? *mFont::style15 : member->isOwn ? *mFont::style11 : *mFont::style10;
  font.drawStringScaled(g, row.text, x + 14, y, mFont::LEFT, nameSize);
  if (member) paintHp(g, *member, x + 13, y + 12);
  SmallImage::drawSmallImage(g, row.classIcon, x + 5, y + 11, 0, mGraphics::CENTER);
}

void paintParty(mGraphics& g, const Area& list) {
  auto& s = tab<State>();
  if (GameScr::getPartyMembers().isEmpty()) return paintCreateButton(g, list);
  // The index comes from the row count that updateTracker() gave to partyList. It has to be the
  // size of s.party, or at() throws.
  s.partyList.paint(g, [&](int i, const Area& row) { paintMember(g, s.party.at(std::size_t(i)), list.x, row.y); });
  g.drawImage(hud::leaderFlag, list.x + list.w + 1, list.y + 3, mGraphics::TOP_RIGHT);
}

// ---- The arrow and the tabs
void paintArrow(mGraphics& g) {
  const auto place = GameScr::trackerArrow();
  const bool isHeld = place.isHeld();
  const auto& image = hud::trackerOpen.get();
  // paintButton() handles the held state and a missing picture. Otherwise the open picture is
  // drawn here directly, because it has to be turned while the tracker is expanded.
  if (!image || isHeld) return hud::paintButton(g, hud::trackerOpen, hud::trackerFolded, isHeld, place);
  g.drawRegion(image, 0, 0, image->getWidth(), image->getHeight(), GameScr::isTrackerExpanded ? 3 : 0,
               place.x + place.w / 2, place.y + place.h / 2, mGraphics::CENTER);
}

void paintTabs(mGraphics& g) {
  const std::string_view captions[] = {mResources::task, mResources::team};
  for (int i = 0; i < 2; i++) {
    const auto place = GameScr::trackerTabButton(i);
    const bool isBright = i == GameScr::trackerTab || place.isHeld();
    hud::paintFitted(g, isBright ? hud::smallButtonHeld : hud::smallButton, place);
    hud::paintCaption(g, captions[i], *mFont::style10, place);
  }
}
}  // namespace

namespace GameScr {
void tapPartyList(int x, int y) {
  // The button exists only without a party, so the same place does nothing once there are members.
  const bool isButton = getPartyMembers().isEmpty() && createButton(PartyBox::memberListArea(box())).holds(x, y);
  if (isButton) Service::GetCurrent()->createParty();
}

bool touchPartyBox() {
  auto& list = tab<State>().partyList;
  // Asked before touch() and again after it, so that the tick in which a hold ends counts as used
  // just like the one in which it begins. PartyBox::touch() runs only if the list has not used the
  // pointer.
  const bool wasHeld = list.isHeld();
  if (list.count() > 0) list.touch();
  return wasHeld || list.isHeld() || PartyBox::touch(box());
}

int trackerBottom() {
  const auto place = box();
  // When folded, the box takes no room, so the end lies 4 pixels above the place where it would
  // start.
  return isTrackerExpanded ? place.y + place.h + 1 : place.y - 4;
}

int trackerRight() { return isTrackerExpanded ? box().x + box().w : 0; }

bool isStickCovered() { return isTrackerExpanded && isPartyShown() && trackerBottom() > moveControlsTop(); }

void updateTracker() {
  // With a warning of 15 pixels and a bar 75 high this is 15 + 75 + 4 = 94. Without a warning and
  // with a bar of 40, the minimum counts: 0 + 50 + 4 = 54.
  trackerY = topEdge() + std::max(statusBar().h, leastBarHeight) + 4;
  auto& s = tab<State>();
  // Must come before box() below, which counts these lines while the task tab is shown.
  s.tasks = taskLines();
  const auto list = PartyBox::memberListArea(box());
  s.party = partyRows(list);
  // The touch area is wider than the list by 3 pixels at the left and 2 at the right, and starts 1
  // higher; the lower end stays the same.
  s.partyList.place({list.x - 3, list.y - 1, list.w + 5, list.h + 1}, int(s.party.size()), rowHeight);
}

void paintTracker(mGraphics& g) {
  paintArrow(g);
  if (!isTrackerExpanded) return;
  paintTabs(g);
  const auto place = box();
  // Without tasks there is no dark background, but the arrow and the tabs are already painted, so
  // the player can still switch to the party.
  if (!isPartyShown() && tab<State>().tasks.empty()) return;
  g.setColorAlpha(0, isPartyShown() ? 0.7f : 0.5f);
  g.fillRect(place.x, place.y, place.w, place.h);
  if (!isPartyShown()) return paintTasks(g, place);
  PartyBox::paint(g, place);
  paintParty(g, PartyBox::memberListArea(place));
}
}  // namespace GameScr
