#include "auto/screens/AutoPkListScreen.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "auto/AdvancedAuto.h"
#include "auto/Handle.h"
#include "game/hud/hud_touch.h"
#include "game/hud/pieces.h"
#include "game/screen/GameScr.h"
#include "game/screen/game_below.h"
#include "game/settings/questions.h"
#include "platform/RMS.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"

namespace {
constexpr int rowHeight = 22, longestName = 30;

struct List {
  MyVector<std::string> Preferences::*names;
  const char *record, *title, *caption, *prompt;  // the record is there for older versions of the program
};
constexpr std::array lists{
    List{&Preferences::pkNames, "advanced_auto_pk_list", "PK", "Thêm PK", "Tên người trong danh sách PK"},
    List{&Preferences::noPkNames, "advanced_auto_ignore_list", "KHÔNG PK", "Thêm bỏ qua", "Tên người không PK"}};

MyVector<std::string>& namesOf(const List& list) { return ClientSettings::getPreferences().*list.names; }

void add(MyVector<std::string>& names, const std::string& typed) {
  const auto name = composed(trim(typed));
  if (!name.empty() && !AdvancedAuto::ListContainsName(names, name)) names.addElement(name);
}

void loadLists() {
  for (auto& list : lists) {
    if (!namesOf(list).isEmpty()) continue;
    for (auto& name : split(RMS::loadString(list.record).value_or(""), "|")) add(namesOf(list), name);
  }
}

void saveLists() {
  Handle::SaveSettings();
  for (auto& list : lists) {
    std::string joined;
    for (auto& entry : namesOf(list)) {
      const auto name = replaceAll(entry, "|", "");
      if (!name.empty()) joined += text(joined.empty() ? "" : "|", name);
    }
    RMS::saveString(list.record, joined);
  }
}

void backToGame() {
  GameScr::clearInput();
  GameScr::instance()->switchToMe();
}

void askName(const List& list) {
  ask({.prompt = list.prompt,
       .length = longestName,
       .inputType = TField::INPUT_ANY,
       .caption = "Thêm",
       .take = [&list](const std::string& typed) -> std::string {
         add(namesOf(list), typed);
         saveLists();
         return "";
       }});
}

void askRemoval(const List& list, const std::string& name) {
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
  right = make<Command>("Đóng", backToGame);
  loadLists();
  layout();
}

void AutoPkListScreen::layout() {
  const int bar = commandBarHeight, half = (width_ = std::min(520, GameCanvas::width - 16)) / 2;
  height_ = std::min(300, GameCanvas::height - bar - 20);
  x_ = (GameCanvas::width - width_) / 2;
  y_ = (GameCanvas::height - height_ - bar) / 2;
  for (int i = 0; i < 2; i++) {
    auto& scroll = scrolls_.at(std::size_t(i));
    scroll.setStyle(namesOf(lists.at(std::size_t(i))).size(), rowHeight, x_ + (i == 0 ? 8 : half + 4), y_ + 35,
                    half - 12, height_ - 61);
    scroll.targetY = std::clamp(scroll.targetY, 0, scroll.maxY);
  }
}

void AutoPkListScreen::update() {
  updateGameBelow(self(this));
  for (auto& scroll : scrolls_) scroll.updatePos();
}

void AutoPkListScreen::updateKey() {
  const int rows = int(keys::takeDown()) - int(keys::takeUp());
  for (auto& scroll : scrolls_) scroll.targetY += rows * rowHeight;
  layout();
  for (std::size_t i = 0; i < lists.size(); i++) {
    auto& names = namesOf(lists.at(i));
    const auto touched = scrolls_.at(i).updateKey();
    if (!touched.isFinish || touched.selected < 0 || touched.selected >= names.size()) continue;
    GameScr::clearInput();
    return askRemoval(lists.at(i), names.elementAt(touched.selected));
  }
  mScreen::updateKey();
}

void AutoPkListScreen::paintList(mGraphics& g, int index) {
  const auto& list = lists.at(std::size_t(index));
  const auto& names = namesOf(list);
  auto& scroll = scrolls_.at(std::size_t(index));
  auto& font = *mFont::style10;
  GameCanvas::resetTranslateClip(g);
  mFont::style11->drawString(g, text(list.title, " (", names.size(), ")"), scroll.viewX + scroll.viewW / 2, y_ + 12,
                             mFont::CENTER);
  scroll.setClip(g);
  const int first = std::max(0, scroll.offsetY / rowHeight), last = first + scroll.viewH / rowHeight + 2;
  for (int i = first; i < std::min(last, names.size()); i++)
    font.drawString(g, hud::shortened(text(i + 1, ". ", names.elementAt(i)), font, scroll.viewW - 6), scroll.viewX + 3,
                    scroll.viewY + i * rowHeight + 4, mFont::LEFT);
}

void AutoPkListScreen::paint(mGraphics& g) {
  GameScr::instance()->paint(g);
  GameCanvas::resetTranslateClip(g);
  layout();
  Paint::paintFrame(x_, y_, width_, height_, g);
  g.setColor(Paint::accentColor);
  g.fillRect(x_ + width_ / 2, y_ + 8, 1, height_ - 33);
  for (int list : {0, 1}) paintList(g, list);
  GameCanvas::resetTranslateClip(g);
  Paint::paintFitting(g, mFont::style15, 0x83C629, "Vuốt từng cột để tìm - Chạm tên để xóa", x_ + width_ / 2,
                      y_ + height_ - 18, width_ - 12);
  InfoMe::paint(g);
  mScreen::paint(g);
}
