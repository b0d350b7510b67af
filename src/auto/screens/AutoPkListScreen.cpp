/*
 * Shows two lists of player names side by side over the running game and lets the player add and
 * remove names. Both columns run through the same code, and the table of lists tells it which
 * Preferences member, texts and record to use. Dialogs ask for a name or a removal, and their
 * callbacks change the list and then save it twice: in the settings and in the RMS record. When a
 * tab loads, a list that is empty in the settings is filled from its record. The layout is
 * computed anew before keys are handled and before painting, so the rows fit the current names and
 * window.
 */
#include "auto/screens/AutoPkListScreen.h"

#include <algorithm>

#include "auto/AdvancedAuto.h"
#include "base/text.h"
#include "panel/GameScr.h"
#include "panel/game_below.h"
#include "platform/RMS.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/pieces.h"

namespace {
constexpr int rowHeight = 22, longestPlayer = 30;

struct List {
  // A pointer to the member, not to a list, so one table serves whichever account's Preferences
  // are current.
  MyVector<std::string> Preferences::*names;
  const char *record, *title, *caption, *prompt;  // record: where older versions store the list
};
// Entry 0 is the left column and entry 1 the right one. The commands, rows_ and listArea rely on
// this order.
constexpr std::array lists{
    List{&Preferences::pkNames, "advanced_auto_pk_list", "PK", "Thêm PK", "Tên người trong danh sách PK"},
    List{&Preferences::noPkNames, "advanced_auto_ignore_list", "KHÔNG PK", "Thêm bỏ qua", "Tên người không PK"}};

MyVector<std::string>& namesOf(const List& list) { return ClientSettings::getPreferences().*list.names; }

// Blank names and names already listed are dropped silently, for typed input as well as for loaded
// records.
void add(MyVector<std::string>& names, const std::string& typed) {
  const auto name = composed(trim(typed));
  if (!name.empty() && !AdvancedAuto::ListContainsName(names, name)) names.addElement(name);
}

void loadLists() {
  for (auto& list : lists) {
    // A list that has names in the settings wins over its record.
    if (!namesOf(list).isEmpty()) continue;
    for (auto& name : split(RMS::loadString(list.record).value_or(""), "|")) add(namesOf(list), name);
  }
}

void saveLists() {
  ClientSettings::save();
  for (auto& list : lists) {
    std::string joined;
    for (auto& entry : namesOf(list)) {
      // The bar separates names in the record, so it can't be part of one: "a|b" is stored as
      // "ab", or loading would make two names of it.
      const auto name = replaceAll(entry, "|", "");
      if (!name.empty()) joined += text(joined.empty() ? "" : "|", name);
    }
    // An empty list is written too. Otherwise loadLists would find the old record at the next
    // start and bring the removed names back.
    RMS::saveString(list.record, joined);
  }
}

void backToGame() {
  GameCanvas::clearInput();
  GameScr::instance()->switchToMe();
}

void askName(const List& list) {
  GameCanvas::askText(list.prompt, longestPlayer, [&list](auto& typed) {
    add(namesOf(list), typed);
    saveLists();
  });
}

void askRemoval(const List& list, const std::string& name) {
  // The name is copied, because the dialog is answered after this call has ended. The list may be
  // a reference, since the table lasts as long as the program.
  GameCanvas::ask(text(name, ": ", mResources::askRemoveFromList), make<Command>(mResources::ok, [&list, name] {
                    GameCanvas::endDialog();
                    namesOf(list).removeElement(name);
                    saveLists();
                  }));
}

const At row(Moment::TabLoading, "names to fight", loadLists);
}  // namespace

void AutoPkListScreen::Open() { make<AutoPkListScreen>()->switchToMe(); }

AutoPkListScreen::AutoPkListScreen() {
  left = make<Command>(lists[0].caption, [] { askName(lists[0]); });
  center = make<Command>(lists[1].caption, [] { askName(lists[1]); });
  right = make<Command>(mResources::close, backToGame);
  layout();
}

void AutoPkListScreen::layout() {
  const int bar = commandBarHeight;
  width_ = std::min(520, GameCanvas::width - 16);
  height_ = std::min(300, GameCanvas::height - bar - 20);
  x_ = (GameCanvas::width - width_) / 2;
  y_ = (GameCanvas::height - height_ - bar) / 2;
  // The sizes are read each time, because a name can be added or removed while the screen is open.
  for (int i : {0, 1}) rows_.at(std::size_t(i)).place(listArea(i), namesOf(lists.at(std::size_t(i))).size(), rowHeight);
}

Area AutoPkListScreen::listArea(int list) const {
  // At a width of 520 each column is 248 wide: one from 8 to 256, the other from 264 to 512, with
  // the dividing line at 260.
  const int half = width_ / 2;
  return {x_ + (list == 0 ? 8 : half + 4), y_ + 35, half - 12, height_ - 61};
}

void AutoPkListScreen::update() { updateGameBelow(self(this)); }

void AutoPkListScreen::updateKey() {
  // Down gives 1, up gives -1, and both together cancel out. Both columns scroll by the same step.
  const int steps = int(keys::takeDown()) - int(keys::takeUp());
  layout();
  for (std::size_t i = 0; i < lists.size(); i++) {
    rows_.at(i).scrollSteps(steps);
    const int tapped = rows_.at(i).update();
    if (tapped < 0) continue;
    GameCanvas::clearInput();
    // Returns before the base class sees the input, so a tap on a name does nothing else.
    return askRemoval(lists.at(i), namesOf(lists.at(i)).elementAt(tapped));
  }
  mScreen::updateKey();
}

void AutoPkListScreen::paintList(mGraphics& g, int index) {
  const auto& list = lists.at(std::size_t(index));
  const auto& names = namesOf(list);
  const auto all = listArea(index);
  auto& font = *mFont::style10;
  mFont::style11->drawString(g, text(list.title, " (", names.size(), ")"), all.x + all.w / 2, y_ + 12, mFont::CENTER);
  if (names.isEmpty()) panel::paintHint(g, all, "Chưa có tên nào");
  rows_.at(std::size_t(index)).paint(g, [&](int row, const Area& place) {
    const auto line = text(row + 1, ". ", names.elementAt(row));
    font.drawString(g, hud::shortened(line, font, place.w - 6), place.x + 3, place.y + 4, mFont::LEFT);
  });
}

void AutoPkListScreen::paint(mGraphics& g) {
  // The game is painted first as the background, and its translation and clip must be reset before
  // the frame is drawn.
  GameScr::instance()->paint(g);
  GameCanvas::resetTranslateClip(g);
  layout();
  Paint::paintFrame(x_, y_, width_, height_, g);
  g.setColor(Paint::accentColor);
  g.fillRect(x_ + width_ / 2, y_ + 8, 1, height_ - 33);
  for (int list : {0, 1}) paintList(g, list);
  Paint::paintShrunkToFit(g, mFont::style15, "Vuốt từng cột để tìm - Chạm tên để xóa", x_ + width_ / 2,
                          y_ + height_ - 18, width_ - 12);
  // Toasts come after the frame, or it would cover them.
  GameScr::instance()->paintToasts(g);
  mScreen::paint(g);
}
