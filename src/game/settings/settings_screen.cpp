#include "game/settings/settings_screen.h"

#include <algorithm>

#include "panel/GameScr.h"
#include "panel/game_below.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "ui/scroll_bar.h"

namespace {
constexpr int tallest = 420, edge = 12, margin = 9, footerHeight = 28;
}  // namespace

SettingsScreen::SettingsScreen(Frame frame) : frame_(std::move(frame)), accountTab_(ClientManager::getCurrentTab()) {
  right = make<Command>(mResources::close, Action(this, &SettingsScreen::closeByKey));
}

// ---- Layout
void SettingsScreen::closeByKey() {
  if (ClientManager::getCurrentTab() == accountTab_) close();
}

void SettingsScreen::layout() {
  const int bar = mScreen::commandBarHeight, before = panel_.w;
  panel_.w = std::min(frame_.width, GameCanvas::width - edge);
  panel_.h = std::min(tallest, GameCanvas::height - bar - edge);
  panel_.x = (GameCanvas::width - panel_.w) / 2;
  panel_.y = (GameCanvas::height - panel_.h - bar) / 2;
  if (before != panel_.w) list_.reset();
  right->setPos(GameCanvas::halfWidth + 88, GameCanvas::height - 26);
  const int top = frame_.hasHeader ? 94 : 55;
  scroll_.viewW = panel_.w - 2 * margin - scrollBarWidth + 3;
  controls_.clear();
  pageHeight_ = 0;
  fillPage(tab_);
  scroll_.setStyle(std::max(1, pageHeight_), 1, panel_.x + margin, panel_.y + top, scroll_.viewW,
                   panel_.h - top - footerHeight);
  scroll_.targetY = std::clamp(scroll_.targetY, 0, scroll_.maxY);
  if (selected_ >= int(controls_.size())) selected_ = -1;
}

void SettingsScreen::add(Control control) { addBehind(controls_.size(), std::move(control)); }
void SettingsScreen::addBehind(std::size_t first, Control control) {
  pageHeight_ = std::max(pageHeight_, control.place.y + control.place.h + 4);
  controls_.insert(controls_.begin() + long(first), std::move(control));
}

Area SettingsScreen::tabArea(int tab) const {
  const int width = (panel_.w - 16) / int(frame_.tabs.size());
  return {panel_.x + 8 + tab * width, panel_.y + (frame_.hasHeader ? 61 : 27), width - 3, frame_.hasHeader ? 27 : 23};
}
Area SettingsScreen::closeBox() const { return {panel_.x + panel_.w - 28, panel_.y + 3, 23, 20}; }
Area SettingsScreen::onScreen(const Control& control) const {
  auto place = control.place;
  place.x += scroll_.viewX;
  place.y += scroll_.viewY - scroll_.offsetY;
  return place;
}

void SettingsScreen::update() {
  updateGameBelow(self(this));
  scroll_.updatePos();
  if (list_) list_->scroll.updatePos();
}

// ---- Changing
void SettingsScreen::save() {
  ClientSettings::save();
  changed();
}

void SettingsScreen::close() {
  if (list_) list_.reset();
  else GameScr::instance()->switchToMe();
}

void SettingsScreen::showTab(int tab) {
  if (tab == tab_) return;
  tab_ = tab;
  selected_ = -1;
  scroll_.clear();
  scroll_.resetTouch();
  layout();
}

void SettingsScreen::press(int index) {
  const auto control = controls_.at(std::size_t(index));
  selected_ = index;
  Sound::click();
  control.press();
}

// ---- Lists to choose from
void SettingsScreen::openList(std::vector<Option> options, int value, std::function<void(int)> set) {
  const auto from = onScreen(controls_.at(std::size_t(selected_)));
  const int top = panel_.y + 54, bottom = panel_.y + panel_.h - footerHeight;
  const int room = std::max(optionHeight, (panel_.h - 73) / optionHeight * optionHeight);
  Area place;
  place.w = std::min(panel_.w - 24, std::max(from.w, 300));
  place.h = std::min(int(options.size()) * optionHeight, room);
  place.x = std::clamp(from.x, panel_.x + 12, panel_.x + panel_.w - 12 - place.w);
  const int below = from.y + from.h;
  place.y = std::clamp(below + place.h <= bottom ? below : from.y - place.h, top, std::max(top, bottom - place.h));

  const auto current = std::ranges::find(options, value, &Option::value);
  const int selected = current == options.end() ? 0 : int(current - options.begin());
  list_ =
      List{.options = std::move(options), .set = std::move(set), .place = place, .selected = selected, .scroll = {}};
  list_->scroll.setStyle(int(list_->options.size()), optionHeight, place.x, place.y, place.w - scrollBarWidth, place.h);
  list_->scroll.moveTo(selected * optionHeight);
  list_->scroll.offsetY = list_->scroll.targetY;
}

void SettingsScreen::choose(int option) {
  const auto list = std::move(*list_);
  list_.reset();
  list.set(list.options.at(std::size_t(option)).value);
  save();
}

bool SettingsScreen::handleList() {
  const int count = int(list_->options.size());
  auto& scroll = list_->scroll;
  if (keys::take(Key::RIGHT_SOFT)) return list_.reset(), true;
  if (const int turn = int(keys::takeDown()) - int(keys::takeUp()); turn != 0) {
    list_->selected = (list_->selected + turn + count) % count;
    scroll.moveTo(list_->selected * optionHeight);
  }
  if (keys::takeFire()) return choose(list_->selected), true;
  if (handleScrollBar(scroll, isBarHeld_)) return true;
  const bool isOutside = GameCanvas::isPointerJustRelease() && !scroll.isDragging;
  const auto touch = scroll.updateKey();
  if (touch.isFinish && touch.selected >= 0 && touch.selected < count) choose(touch.selected);
  else if (isOutside) list_.reset();
  if (isOutside) GameCanvas::clearPointer();
  return true;
}

// ---- The page
void SettingsScreen::select(int direction) {
  const int count = int(controls_.size());
  const int from = selected_ < 0 ? (direction > 0 ? -1 : count) : selected_;
  for (int i = 1; i <= count; i++) {
    const int next = (from + i * direction + count * 2) % count;
    if (!controls_.at(std::size_t(next)).press) continue;
    selected_ = next;
    const auto& place = controls_.at(std::size_t(next)).place;
    scroll_.targetY = std::clamp(scroll_.targetY, std::max(0, place.y + place.h - scroll_.viewH), place.y);
    scroll_.targetY = std::min(scroll_.targetY, scroll_.maxY);
    return;
  }
}

// Selects the control under the pointer, so that its explanation is shown before the player changes it.
void SettingsScreen::selectAtPointer() {
  if (!Area{scroll_.viewX, scroll_.viewY, scroll_.viewW, scroll_.viewH}.isPointedAt()) return;
  selected_ = -1;
  for (int i = 0; i < int(controls_.size()); i++)
    if (const auto& control = controls_.at(std::size_t(i)); control.press && onScreen(control).isPointedAt())
      selected_ = i;
}

std::string SettingsScreen::hint() const { return selected_ < 0 ? "" : controls_.at(std::size_t(selected_)).hint; }

bool SettingsScreen::handlePage() {
  selectAtPointer();
  if (const int turn = int(keys::takeDown()) - int(keys::takeUp()); turn != 0) return select(turn), true;
  if (selected_ >= 0 && keys::takeFire()) return press(selected_), true;
  if (handleScrollBar(scroll_, isBarHeld_)) return true;
  const auto touch = scroll_.updateKey();
  if (!touch.isFinish) return touch.isDowning;
  for (int i = int(controls_.size()) - 1; i >= 0; i--) {
    const auto& control = controls_.at(std::size_t(i));
    const auto place = onScreen(control);
    const int x = GameCanvas::px(), y = GameCanvas::py();
    if (!control.press || !place.holds(x, y)) continue;
    if (!control.step || x < place.x + place.w - arrows) return press(i), true;
    selected_ = i;
    const auto step = control.step;  // a copy, because the call may replace all controls
    step(y < place.y + place.h / 2 ? 1 : -1);
    return save(), true;
  }
  return true;
}

void SettingsScreen::updateKey() {
  layout();
  if (closeBox().isTapped()) {
    GameCanvas::clearPointer();
    list_.reset();
    return close();
  }
  if (list_) {
    handleList();
    return layout();
  }
  const int tabs = int(frame_.tabs.size());
  if (const int turn = int(keys::takeRight()) - int(keys::takeLeft()); turn != 0 && tabs > 0)
    return showTab((tab_ + turn + tabs) % tabs);
  for (int tab = 0; tab < tabs; tab++)
    if (tabArea(tab).isTapped()) {
      GameCanvas::clearPointer();
      return showTab(tab);
    }
  if (handlePage()) return layout();
  mScreen::updateKey();
}
