// The panel with the tasks of the player's character, in two tabs of text: the main task with its steps, and the side
// tasks.
#include "game/tasks/task_panel.h"

#include <algorithm>
#include <vector>

#include "base/text.h"
#include "game/character/own_state.h"
#include "game/tasks/task_texts.h"
#include "game/world_map/MapScr.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "world/SmallImage.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/task_target.h"

namespace {
using namespace GameScr;
constexpr int textWidth = 170;
constexpr int indent = 5;
constexpr int mainTab = 0, firstClassTask = 9;

// The lines of a tab. Those of the shown tab are made once a tick, not each time they are painted.
struct Lines : std::vector<TaskLine> {
  explicit Lines(int width = textWidth) : width(width) {}
  int width;
};
struct State {
  Lines lines;
};

// An empty text adds no line at all, so blank lines between sections have to be pushed directly.
void addWrapped(Lines& lines, const std::string& text, const Ref<mFont>& font) {
  if (text.empty()) return;
  for (auto& line : font->splitToArray(text, lines.width)) lines.push_back({line, font, indent});
}

// ---- The main task
// A step without a name continues the one before it.
bool continuesInNextStep(const Task& task, int step) {
  return step + 1 < task.stepNames.size() && task.stepNames[step + 1].empty();
}

// A step before the current one shows its full count, the current one the real count and a later
// one 0. With 10 needed and 4 done, the three cases give " 10/10", " 4/10" and " 0/10". A needed
// count of -1 means that the step has no counter.
std::string counterText(const Task& task, int step) {
  const int needed = task.counts[step];
  if (needed == -1) return "";
  const int done = step < task.stepIndex ? needed : step == task.stepIndex ? task.count : 0;
  return text(" ", done, "/", needed);
}

// The current step counts as done once its counter is full, even before stepIndex moves on.
// Without a counter it is done only when stepIndex has passed it.
bool isDone(const Task& task, int step) {
  const bool hasAll = task.counts[step] != -1 && task.count == task.counts[step];
  return step < task.stepIndex || (step == task.stepIndex && hasAll);
}

// Makes one entry for each named step, together with the nameless steps after it. part moves on to
// the one the player has reached, so its counter is the one shown. With the names "A", "", "B" and
// stepIndex 1, the entry for A shows the counter of step 1.
void addSteps(Lines& lines, const Task& task) {
  bool isAfterCurrentStep = false;
  for (int step = 0; step < task.stepNames.size(); step++) {
    if (task.stepNames[step].empty()) continue;
    int part = step;
    while (part < task.stepIndex && continuesInNextStep(task, part)) part++;
    // A full counter in the middle of a group doesn't finish the entry; its last part must be
    // done.
    const bool isOver = isDone(task, part) && !continuesInNextStep(task, part);
    const auto& font = isOver ? mFont::style10 : isAfterCurrentStep ? Paint::faintFont() : mFont::style11;
    addWrapped(lines, text("- ", task.stepNames[step], counterText(task, part)), font);
    // Set after the line was added, so the first unfinished entry still gets the font of the
    // current step and only those after it are faint.
    isAfterCurrentStep |= !isOver;
  }
}

std::string nextTaskPlace() {
  const int map = getTaskMapId(), npc = getTaskNpcId();
  const auto& hint = mResources::nextTaskHint;
  // Tested before the ranges below, because this constant is negative and would otherwise end as
  // an empty text.
  if (map == ALL_TASKS_DONE || npc == ALL_TASKS_DONE) return hint[3];
  const auto own = Char::ownChar();
  // Also comes before the range test: without a class the NPC may be CLASSLESS_CHOICE, which is no
  // index into the templates.
  if (own->taskId == firstClassTask && own->getClassId() == 0)
    return text(mResources::joinClassFirst, ". ", joinClassText());
  // An unknown place gives an empty text. addWrapped drops it, so the tab has no lines and paint
  // shows its hint instead.
  if (map < 0 || map >= TileMap::mapNames.size() || npc < 0 || npc >= Npc::npcTemplates.size()) return "";
  return text(hint[0], Npc::npcTemplates[npc]->name, hint[1], TileMap::mapNames[map], hint[2]);
}

// Without a task, the only content is the hint where to get the next one. The name and detail
// lines are taken as they are; width affects only the steps and the hint.
Lines mainTask(int width = textWidth) {
  Lines lines(width);
  const auto task = Char::ownChar()->task;
  if (!task) {
    addWrapped(lines, nextTaskPlace(), mFont::style10);
    return lines;
  }
  for (auto& name : task->nameLines) lines.push_back({name, mFont::style7, 0});
  addSteps(lines, *task);
  lines.push_back({"", mFont::style10});
  for (auto& detail : task->detailLines) lines.push_back({detail, mFont::style10, 0});
  return lines;
}

// ---- The side tasks
const std::string& secretTaskText(int step) {
  namespace r = mResources;
  // Static because the function returns a reference, which must outlive the call.
  static const std::string none;
  const std::string* const texts[] = {&none,
                                      &r::secretTaskAggression,
                                      &r::secretTaskCave,
                                      &r::secretTaskBeast,
                                      &r::secretTaskUpgrade,
                                      &r::secretTaskDaily,
                                      &r::secretTaskBattlefield,
                                      &r::secretTaskSevenBeasts,
                                      &r::secretTaskWheel};
  // Steps 1 to 8 have a text. Step 0, a negative step and 9 or more give the empty one.
  return step > 0 && step < int(std::size(texts)) ? *texts[step] : none;
}

Lines sideTasks(int width = textWidth) {
  Lines lines(width);
  for (auto& order : Char::ownChar()->taskOrders) {
    const bool isOver = order->count == order->maxCount;
    // An escort has no counter to show, but its counts still decide whether it is painted as
    // finished.
    const auto count = order->kind == TaskOrder::escort ? "" : text(" ", order->count, "/", order->maxCount);
    addWrapped(lines, order->name, mFont::style7);
    addWrapped(lines, getDailyTaskName(*order) + count, isOver ? mFont::style10 : mFont::style11);
    addWrapped(lines, order->description, mFont::style10);
    lines.push_back({"", mFont::style10});
  }
  // The heading appears for each step above 0. If the step has no text, addWrapped leaves the
  // heading alone.
  if (const int step = getHiddenQuestStep(); step > 0) {
    addWrapped(lines, mResources::secretTask, mFont::style7);
    addWrapped(lines, secretTaskText(step), mFont::style10);
  }
  return lines;
}

// ---- The panel
Area textArea() {
  // Leaves room for the tabs above and the frame below: a popup of 200 by 200 gives an area of 192
  // by 160.
  constexpr int top = 34, bottom = 6;
  return {getPopupX() + 4, getPopupY() + top, getPopupWidth() - 8, getPopupHeight() - top - bottom};
}

// Makes the lines and passes their number to the rows in the same step, so that the scrolling and
// the row numbers in paint fit the list. Run it after each change of the tab.
void updateLines() {
  auto& s = tab<State>();
  s.lines = getPanelTab() == mainTab ? mainTask() : sideTasks();
  panel::rows().place(textArea(), int(s.lines.size()), Paint::lineHeight);
}

void showTab(int tabIndex) {
  setPanelTab(tabIndex);
  panel::rows().toTop();
  // A row selected in the old tab might not exist in the new one, so the selection is dropped
  // before the lines change.
  panel::rows().select(-1);
  updateLines();
}

// Paints the lines that updateLines stored last and doesn't make them itself. Each row number is
// an index into that list; at() throws if the two ever differ.
void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  paintPanelTabs(g, mResources::taskKinds, getPanelTab());
  const auto& lines = tab<State>().lines;
  if (lines.empty()) return panel::paintHint(g, textArea(), mResources::noInformation);
  auto& rows = panel::rows();
  rows.paint(g, [&](int row, const Area& place) {
    const auto& line = lines.at(std::size_t(row));
    line.font->drawString(g, line.text, place.x + 10 + line.x, place.y, mFont::LEFT);
    if (row == rows.selected()) SmallImage::drawSmallImage(g, SmallImage::arrow, place.x + 2, place.y + 2, 0, 0);
  });
}

void handle() {
  // Comes first, so that progress in a task shows without reopening the panel and choose works
  // with the present number of rows.
  updateLines();
  if (titleStrip().isTapped()) {
    const int tapped = tappedPanelTab(mResources::taskKinds.size());
    // Cleared even when no other tab was hit, so that a tap on the title can't also select a row.
    // The keys wait for the next tick.
    GameCanvas::clearPointer();
    if (tapped < 0 || tapped == getPanelTab()) return;
    showTab(tapped);
    Sound::click();
    return;
  }
  // With two tabs, left and right do the same: 1 - 0 is 1 and 1 - 1 is 0.
  if (keys::takeLeft() || keys::takeRight()) showTab(1 - getPanelTab());
  panel::rows().choose();
}

const Panel tasks{{.tag = "tasks", .width = 200, .height = 200, .paint = paint, .handle = handle}};

void showOtherTab() {
  // The command may outlive the panel on a soft key, so it does nothing once the panel is closed.
  if (tasks.isOpen()) showTab(1 - getPanelTab());
}
}  // namespace

// Only the vector part of Lines is returned; the width it was wrapped to is dropped.
std::vector<GameScr::TaskLine> GameScr::mainTaskLines(int width) { return mainTask(width); }
std::vector<GameScr::TaskLine> GameScr::sideTaskLines(int width) { return sideTasks(width); }

void GameScr::openTaskPanel() {
  tasks.open();
  const auto screen = instance();
  screen->left = make<Command>(mResources::mapMenu[0], openWorldMap);
  screen->center = make<Command>(mResources::exchange, showOtherTab);
  // Last, because it places the rows by the position and size of the popup, which has to be open
  // by then. It also starts the panel on the main task, whichever tab was shown before.
  showTab(mainTab);
}
