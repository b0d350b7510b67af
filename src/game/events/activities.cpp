// The activities panel: news, daily activities with their rewards, the check-in calendar, and the character's tasks.
// When the player chooses a page, it is requested from the server; only the tasks are known already.
#include <algorithm>
#include <array>

#include "base/guard.h"
#include "base/text.h"
#include "game/events/activities.h"
#include "game/tasks/task_panel.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/items/item_cells.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/FrameSheet.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/hud_images.h"
#include "ui/pieces.h"
#include "world/SmallImage.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
void claimNext(const Value&);
void claimMilestone(const Value& milestone);
void checkIn(int index);

// Declared ahead because onResult() asks whether the panel is open, while the definition needs
// paint() and handle(), which come later.
extern const Panel activities;
constexpr int replyTimeoutMs = 8000;
// Position of the tasks in the tabs below. It must follow them if their order changes, because
// this tab is filled without a request.
constexpr int taskTab = 2;
constexpr int activityHeight = 15, mostPoints = 100;
constexpr int daysInRow = 7, dayPitchX = 35, dayPitchY = 34, daySize = 28;

// The positions of the tabs and sub-tabs are also the numbers sent to the server and compared with
// those in its replies, so reordering them changes what is requested.
const panel::Tabs tabs{{"Tin tức", {"Tin tức", "Thông báo"}},
                       {"Hàng ngày", {"Hoạt động", "Điểm danh"}},
                       {"Nhiệm vụ", {"Chính tuyến", "Phụ tuyến"}}};
// Used when the server sends an empty list of milestones or icons.
const Array<int> usualMilestones{0, 20, 40, 60, 80, 100}, usualIcons{1214, 17012, 17013, 17014, 17015, 3228};

HudImage stamp{"/hd/diemdanh"};
FrameSheet sparkle("/hd/eff_reward", 30);

// The values are those of the first byte of a page and decide how the rest of it is read.
enum PageKind { Text = 0, Activities = 2, CheckIns = 3 };
// Read from the message as it is. A day with another value is painted with a plain border and
// can't be checked in.
enum DayState { Open = 1, Taken = 2, Missed = 3 };

// The count and the points are texts, painted as the server sent them.
struct Activity {
  std::string name, count, points;
  bool isDone = false;
};
struct Day {
  int kind = 0, amount = 0, state = 0;  // kind 0 is an item, 1 xu, 2 yên, 3 lượng
  Ref<Item> item;
};
// One page of any kind; only the fields of its kind are filled. The default is a text page without
// lines, which stands in until the reply arrives.
struct Page {
  int kind = Text;
  std::vector<std::string> lines;  // each may begin with a code for its font; see styled()
  int points = 0;
  Array<int> milestones = usualMilestones, icons = usualIcons;
  Array<bool> claimed;
  Array<Activity> activities;
  Array<Day> days;
  int today = 0;  // day of the calendar, from 1

  // Milestone 0 is the start of the bar and has no reward, so it never counts as reached.
  bool isReached(int i) const { return i > 0 && i < milestones.size() && points >= milestones[i]; }
  // The server's list may be shorter than the milestones; those beyond its end count as not
  // claimed.
  bool isClaimed(int i) const { return i < claimed.size() && claimed[i]; }
  // True only if today is within the calendar and its day is open. Other kinds of page leave today
  // at 0, so it is false for them.
  bool isOpenToday() const { return today > 0 && today <= days.size() && days[today - 1].state == Open; }
  // The lowest milestone that is reached and not claimed. With the usual milestones, 45 points and
  // only index 1 claimed, the result is index 2, the one for 40 points.
  int nextClaim() const {  // -1: none
    for (int i = 1; i < std::min(milestones.size(), claimed.size()); i++)
      if (isReached(i) && !claimed[i]) return i;
    return -1;
  }
};

// The page and the claim are awaited separately: a missing page hides the content, while a pending
// claim only holds back further claims.
struct State {
  panel::TabColumn column;
  panel::AwaitedReply pageReply, claimReply;
  Page shown;
  std::vector<GameScr::TaskLine> lines;  // the text of the page, wrapped
};
State& state() { return tab<State>(); }

// ---- Texts
using GameScr::TaskLine;

// Removes the code and returns its font, so "c1Hoạt động" becomes "Hoạt động" in style11. A line
// without a code is kept whole in style10.
TaskLine styled(std::string_view line) {
  const std::pair<std::string_view, Ref<mFont>> codes[] = {{"c0", mFont::style10},
                                                           {"c1", mFont::style11},
                                                           {"c2", mFont::style15},
                                                           {"c3", Paint::faintFont()},
                                                           {"b", mFont::style7}};
  for (const auto& [code, font] : codes)
    if (line.starts_with(code)) return {std::string(line.substr(code.size())), font};
  return {std::string(line), mFont::style10};
}

// The heading is added even without tasks, so this page is never empty and always has rows to
// paint.
std::vector<TaskLine> taskLines(int width) {
  const bool isMain = state().column.subTab == 0;
  std::vector<TaskLine> lines{{isMain ? "NHIỆM VỤ CHÍNH TUYẾN" : "NHIỆM VỤ PHỤ TUYẾN", mFont::style11}};
  const auto tasks = isMain ? GameScr::mainTaskLines(width) : GameScr::sideTaskLines(width);
  if (tasks.empty())
    lines.push_back({isMain ? "Không có nhiệm vụ chính tuyến." : mResources::noInformation, mFont::style10});
  lines.insert(lines.end(), tasks.begin(), tasks.end());
  return lines;
}

// The code is taken off before wrapping, and every part gets the font of its line. Otherwise the
// parts after the first would lose their style.
std::vector<TaskLine> textLines() {
  const int width = panel::TabColumn::page().w - 16;
  if (state().column.tab == taskTab) return taskLines(width);
  std::vector<TaskLine> lines;
  for (auto& line : state().shown.lines) {
    const auto [text, font, x] = styled(line);
    for (auto& part : font->splitToArray(text, width)) lines.push_back({part, font});
  }
  return lines;
}

void say(const std::string& text) {
  Sound::click();
  GameCanvas::startOKDlg(text);
}

// If there is a reward to claim, the left soft key claims it.
void setKeys() {
  // At most one of the two cases applies, since only a calendar page has days. The day is read
  // again when the key is pressed, not fixed when the command is made.
  const auto& page = state().shown;
  auto& key = GameScr::instance()->left;
  if (page.kind == Activities && page.nextClaim() > 0) key = make<Command>(mResources::claim, claimNext);
  if (page.isOpenToday()) key = make<Command>(mResources::claim, [] { checkIn(state().shown.today - 1); });
}

void showPage(Page page) {
  auto& s = state();
  s.shown = std::move(page);
  // Must follow the assignment above, because textLines() reads the page from the state.
  s.lines = textLines();
  s.pageReply.arrived();
  s.claimReply.arrived();  // some servers answer a claim only with the new page
}

void askForPage() { Service::GetCurrent()->requestActivityTab(state().column.tab, state().column.subTab); }

void openPage() {
  auto& s = state();
  panel::rows().toTop();
  // Clears the old page at once. This has to come before await(), because showPage() also marks
  // the page reply as arrived and would end the wait. For the tasks it already fills in the lines,
  // so no request is needed.
  showPage({});
  if (s.column.tab == taskTab) return;
  s.pageReply.await(replyTimeoutMs);
  askForPage();
}

// ---- Messages of the server
template <class T, class F>
Array<T> readList(myReader& in, F read) {  // empty if the count is below 1
  Array<T> list(std::max(0, in.readByte()));
  for (auto& entry : list) entry = read();
  return list;
}

Activity readActivity(myReader& in) {
  // The braces guarantee evaluation from left to right, so the three texts are read in the order
  // of the message.
  Activity a{in.readUTF(), in.readUTF(), in.readUTF()};
  a.isDone = in.readByte() == 2;
  return a;
}

// All fields are read even if the template is unknown, because the next day begins right after
// them. Only then is the item given up and null returned, which leaves the cell without a reward.
Ref<Item> readDayItem(myReader& in) {
  auto item = make<Item>();
  item->template_ = ItemTemplates::getTemplate(in.readShort());
  item->quantity = in.readInt();
  item->isLock = in.readBoolean();
  item->upgrade = in.readByte();
  item->tier = in.readByte();
  item->options = readItemOptions(in);
  return item->template_ ? item : nullptr;
}

Day readDay(myReader& in) {
  Day day;
  day.kind = in.readByte();
  // Only kinds 0 to 3 carry a reward; for any other the state follows at once.
  if (day.kind == 0) day.item = readDayItem(in);
  else if (day.kind >= 1 && day.kind <= 3) day.amount = in.readInt();
  day.state = in.readByte();
  return day;
}

Page readPage(myReader& in) {
  Page page;
  page.kind = in.readByte();
  if (page.kind == Text) {
    readList<std::string>(in, [&] { return in.readUTF(); });  // skip the titles: the tabs show them already
    page.lines = split(in.readUTF(), "\n");
  } else if (page.kind == Activities) {
    const auto number = [&] { return in.readInt(); };
    page.points = in.readInt();
    // An empty list keeps the usual milestones, so the bar always has some.
    if (const auto milestones = readList<int>(in, number); !milestones.empty()) page.milestones = milestones;
    if (const auto icons = readList<int>(in, number); !icons.empty()) page.icons = icons;
    page.claimed = readList<bool>(in, [&] { return in.readBoolean(); });
    page.activities = readList<Activity>(in, [&] { return readActivity(in); });
  } else if (page.kind == CheckIns) {
    page.today = in.readInt();
    page.days = readList<Day>(in, [&] { return readDay(in); });
  }
  return page;
}

void onPage(myReader& in) {
  const auto& column = state().column;
  const int tab = in.readUnsignedByte(), subTab = in.readUnsignedByte();
  // The player may have chosen another page since the request. Such a late reply is dropped, and
  // the wait for the right page goes on.
  if (tab != column.tab || subTab != column.subTab) return;
  const auto tag = text("[HOAT DONG PARSE] tab=", tab, " sub=", subTab, " ");
  // The page is read completely before showPage() replaces the old one, so a damaged message can't
  // leave half a page on the screen. It shows the error text instead, which also ends the wait.
  if (!guard(tag, [&] { showPage(readPage(in)); }))
    showPage({.lines = {"c1Hoạt động", "Không đọc được dữ liệu. Xem log client."}});
}

void onResult(myReader& in) {
  state().claimReply.arrived();
  if (const auto message = in.readUTF(); !message.empty()) say(message);
  // The result itself carries no page, so a new one is requested to show what has been claimed.
  if (activities.isOpen()) askForPage();
}

const Incoming incoming({{Cmd::Activities, [](Message& m) {
                            const int operation = m.reader().readByte();
                            if (operation == 1) onPage(m.reader());
                            if (operation == 2) onResult(m.reader());
                          }}});

// ---- Claims
void sendClaim(int action, int value) {
  auto& s = state();
  if (s.claimReply.isAwaited()) return;
  s.claimReply.awaitInDialog(replyTimeoutMs);
  Service::GetCurrent()->claimActivityReward(action, value);
}

// The question shows the points, but the command carries the index, which is what the server gets.
void askToClaim(int milestone) {
  GameCanvas::ask(text("Bạn có muốn nhận mốc ", state().shown.milestones[milestone], " điểm này không ?"),
                  make<Command>(mResources::yes, claimMilestone, milestone));
}

// The milestone is looked up again when the key is pressed, because a new page may have arrived
// since the key was set.
void claimNext(const Value&) {
  const int milestone = state().shown.nextClaim();
  milestone > 0 ? askToClaim(milestone) : say("Bạn chưa có mốc nào để nhận.");
}

void claimMilestone(const Value& milestone) {
  GameCanvas::endDialog();
  if (const int i = milestone.get<int>(); i > 0) sendClaim(2, i);
}
// Sends the request only for today's open day. A missed day gets an explanation, and for any other
// day the page is requested again. An index outside the calendar, as from the unused cells of the
// last week, does nothing.
void checkIn(int index) {
  const auto& page = state().shown;
  if (index < 0 || index >= page.days.size()) return;
  const int dayState = page.days[index].state;
  if (dayState == Missed) return say(text("Đã bỏ lỡ ngày ", index + 1, ", không thể điểm danh bù."));
  Sound::click();
  if (dayState != Open || index != page.today - 1) return askForPage();  // the page may be from before midnight
  sendClaim(3, index);
}

// ---- Layout
Area pageArea() { return panel::TabColumn::page(); }

// Milestones are spaced evenly by index, not by points. With 6 of them and a width of 200, index 3
// is centred 3 * 200 / 5 = 120 after the first. A single one stays at the left, which also avoids
// a division by zero.
Area milestoneArea(int index) {
  const int count = state().shown.milestones.size(), width = pageArea().w - 36;
  const int x = pageArea().x + 16 + (count > 1 ? index * width / (count - 1) : 0);
  return {x - 12, pageArea().y, 24, 34};
}

Area dayArea(const Area& row, int column) {
  // Centres the seven columns: they take 7 * 35 = 245, so a page 265 wide has a margin of 10. On a
  // narrower page the margin is 0, not negative.
  return {row.x + std::max(0, pageArea().w - daysInRow * dayPitchX) / 2 + column * dayPitchX, row.y + 3, daySize,
          daySize};
}

// Places the rows of the page that is shown: activities, weeks of the calendar, or lines of text.
void placeRows() {
  // Both paint() and handle() place the rows here, so that a tap finds the rows where they were
  // painted. The 53 above the activities holds the milestones and the column heading, which ends
  // at 37 + 15 = 52.
  auto& rows = panel::rows();
  const auto& s = state();
  const auto all = pageArea();
  const auto& shown = s.shown;
  if (shown.kind == Activities)
    return rows.place({all.x, all.y + 53, all.w, all.h - 53}, shown.activities.size(), activityHeight);
  // Rounds up to whole weeks: 30 days need (30 + 6) / 7 = 5 rows.
  if (shown.kind == CheckIns) return rows.place(all, (shown.days.size() + daysInRow - 1) / daysInRow, dayPitchY);
  rows.place(all, int(s.lines.size()), Paint::lineHeight);
}

// ---- Painting
void paintBar(mGraphics& g) {
  // The bar runs between the centres of the first and last milestone, hence the 12, half the width
  // of an area. It is filled in proportion to the points: 50 of 100 fill half, and more than 100
  // can't go past the end.
  const auto first = milestoneArea(0), last = milestoneArea(state().shown.milestones.size() - 1);
  const int x = first.x + 12, width = last.x - first.x, y = pageArea().y + 13;
  const int done = width * std::clamp(state().shown.points, 0, mostPoints) / mostPoints;
  g.setColor(0x333333);
  g.fillRect(x, y, width, 4);
  g.setColor(Paint::gainedColor);
  g.fillRect(x, y, done, 4);
}

void paintMilestones(mGraphics& g) {
  const auto& shown = state().shown;
  for (int i = 0; i < shown.milestones.size(); i++) {
    const auto place = milestoneArea(i);
    const int x = place.x + place.w / 2, y = pageArea().y + 14;
    SmallImage::drawSmallImage(g, i < shown.icons.size() ? shown.icons[i] : 0, x, y, 0, mGraphics::CENTER);
    // Sparkles on exactly those milestones that a tap would offer to claim.
    if (shown.isReached(i) && !shown.isClaimed(i)) sparkle.paint(g, x, y);
    const auto& font = i > 0 && shown.isClaimed(i) ? mFont::style34 : mFont::style10;
    font->drawString(g, text(shown.milestones[i]), x, pageArea().y + 26, mFont::CENTER);
  }
}

void paintColumns(mGraphics& g, const Ref<mFont>& font, const Area& row, const Activity& a, const std::string& status) {
  // The name is shortened to end before the middle of the row, since the next column is centred at
  // 55 percent. In a row 200 wide the others are centred at 110, 140 and 174.
  font->drawString(g, hud::shortened(a.name, *font, row.w / 2 - 14, "…"), row.x + 6, row.y + 2, mFont::LEFT);
  const std::pair<const std::string&, int> others[] = {{a.count, 55}, {a.points, 70}, {status, 87}};
  for (const auto& [text, percent] : others)
    font->drawString(g, text, row.x + row.w * percent / 100, row.y + 2, mFont::CENTER);
}

void paintActivities(mGraphics& g) {
  const auto& s = state();
  if (!s.shown.milestones.empty()) paintBar(g), paintMilestones(g);
  paintColumns(g, mFont::style11, {pageArea().x, pageArea().y + 37, pageArea().w - 4, activityHeight},
               {"Tên hoạt động", "Số lần", "Điểm"}, "Trạng thái");
  panel::rows().paint(g, [&](int index, const Area& row) {
    const auto& activity = s.shown.activities[index];
    g.setColor(0x868686);
    g.drawRect(row.x + 2, row.y, row.w - 4, row.h);
    paintColumns(g, activity.isDone ? mFont::style34 : mFont::style10, row, activity,
                 activity.isDone ? "Hoàn thành" : "-");
  });
}

void paintDayReward(mGraphics& g, const Day& day, const Area& cell) {
  // Indexed by the kind of the day. The first entry is only a filler, because an item is painted
  // with its own cell.
  constexpr std::array icons{0, 300010, 493, 300009};
  std::string amount;
  if (day.item) {
    GameScr::paintItemCell(g, day.item, cell.x, cell.y);
    if (day.item->quantity > 1) amount = text(day.item->quantity);
  } else if (day.kind >= 1 && day.kind <= 3) {
    GameScr::paintEmptyCell(g, cell.x, cell.y);
    SmallImage::drawSmallImage(g, icons.at(std::size_t(day.kind)), cell.x + cell.w / 2, cell.y + cell.h / 2, 0,
                               mGraphics::CENTER);
    amount = mSystem::formatCompactNumber(day.amount);
  }
  const auto& font = day.state == Taken || day.state == Missed ? mFont::style20 : mFont::style17;
  font->drawString(g, amount, cell.x + cell.w + 1, cell.y + cell.h - font->getHeight() + 1, mFont::RIGHT);
}

void paintDay(mGraphics& g, const Day& day, const Area& cell) {
  paintDayReward(g, day, cell);
  g.setColor(day.state == Open ? Paint::markedBorder : day.state == Taken ? 0x52CB52 : Paint::cellBorder);
  g.drawRect(cell.x, cell.y, cell.w, cell.h);
  if (day.state == Open) sparkle.paint(g, cell.x + cell.w / 2, cell.y + cell.h / 2);
  if (day.state == Taken) g.drawImageStretched(stamp, cell.x, cell.y, cell.w, cell.h);
}

void paintDays(mGraphics& g) {
  const auto& s = state();
  panel::rows().paint(g, [&](int row, const Area& place) {
    // The last week may have fewer than seven days.
    for (int i = 0; i < daysInRow && row * daysInRow + i < s.shown.days.size(); i++)
      paintDay(g, s.shown.days[row * daysInRow + i], dayArea(place, i));
  });
}

void paintText(mGraphics& g) {
  // Paints the wrapped lines, not those of the page; placeRows() counts the same list, so each row
  // has its line.
  const auto& lines = state().lines;
  panel::rows().paint(g, [&](int row, const Area& place) {
    const auto& line = lines.at(std::size_t(row));
    line.font->drawString(g, line.text, place.x + 8 + line.x, place.y, mFont::LEFT);
  });
}

void paint(mGraphics& g) {
  auto& s = state();
  panel::paintFrame(g, "Hoạt động");
  s.column.paint(g, tabs);
  if (s.pageReply.isAwaited()) return panel::paintLoading(g, pageArea());
  placeRows();
  if (s.shown.kind == Activities) paintActivities(g);
  else if (s.shown.kind == CheckIns) paintDays(g);
  else paintText(g);
  if (panel::rows().count() == 0) panel::paintHint(g, panel::rows().view(), mResources::noInformation);
}

// ---- Taps
bool tapMilestone() {
  // Starts at 1, because the start of the bar can't be claimed. A tap on a claimed milestone is
  // taken without a message, so that nothing below reacts to it.
  const auto& shown = state().shown;
  for (int i = 1; shown.kind == Activities && i < shown.milestones.size(); i++) {
    if (!milestoneArea(i).isTapped()) continue;
    GameCanvas::clearPointer();
    if (!shown.isReached(i)) say(text("Bạn cần đạt ", shown.milestones[i], " điểm để nhận mốc này."));
    else if (!shown.isClaimed(i)) Sound::click(), askToClaim(i);
    return true;
  }
  return false;
}

// Only the calendar reacts to taps on rows. The tapped column is found with the same dayArea()
// that painted the days.
void tapRow(int row) {
  const auto& s = state();
  for (int i = 0; s.shown.kind == CheckIns && i < daysInRow; i++)
    if (dayArea(panel::rows().row(row), i).holds(GameCanvas::px(), GameCanvas::py()))
      return checkIn(row * daysInRow + i);
}

void handle() {
  auto& s = state();
  if (s.column.update(tabs)) openPage();
  // Reads the tasks anew on each step, so a change shows without reopening the page. The other
  // pages keep the lines made by showPage().
  if (s.column.tab == taskTab) s.lines = textLines();  // the tasks may have changed
  if (s.pageReply.isAwaited() || tapMilestone()) return;
  placeRows();
  if (const int row = panel::rows().update(); row >= 0) tapRow(row);
}

const Panel activities{
    {.tag = "activities", .width = 350, .height = 200, .paint = paint, .handle = handle, .setKeys = setKeys}};

// Ends waits that have lasted too long. A lost claim is reported in a dialog and allows a new one;
// a lost page is replaced by a text that tells the player to choose the entry again.
const At steps[] = {
    {Moment::TabTick, "activities", [] {
       if (state().claimReply.endIfOverdue()) say("Không nhận được phản hồi từ server.");
       if (state().pageReply.endIfOverdue())
         showPage({.lines = {"c1Hoạt động", "Không nhận được phản hồi từ server. Chọn lại mục để tải."}});
     }}};
}  // namespace

void GameScr::openActivities() {
  activities.open();
  // The choice must be reset before openPage(), which reads it to decide what to request.
  state().column.reset();
  openPage();
}
