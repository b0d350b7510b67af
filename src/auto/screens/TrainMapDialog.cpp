/*
 * Lets the player choose the training map from a fixed list, by typing its ID, with the direction
 * keys or with a tap, and saves the choice as TrainMapId. All ways meet in select, which marks and
 * shows a row, and choose, which saves the marked row and closes the dialog. A typed ID is taken
 * by the middle command or on its own once typing has paused for a second. An ID that isn't in the
 * list gives a message and leaves the dialog open.
 */
#include "auto/screens/TrainMapDialog.h"

#include <algorithm>

#include "auto/screens/training_maps.h"
#include "base/environment.h"
#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/NativeTextInput.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"

namespace {
constexpr int rowHeight = 24, listTop = 68, listBottom = 8, margin = 8, typingMs = 1000;
constexpr int count = int(TrainingMaps::names.size());

int indexOf(std::int64_t map) {  // -1: not in the list
  for (int i = 0; i < count; i++)
    if (TrainingMaps::idAt(i) == map) return i;
  return -1;
}
}  // namespace

void TrainMapDialog::clear() {
  id_->setText("");
  // Emptied along with the field, so that update sees no change and doesn't start the typing
  // timer.
  seen_ = "";
  changedAt_ = -1;
  id_->setFocus(true);
}
void TrainMapDialog::accept() {
  // With an empty field the marked row is chosen. With a typed ID it must be in the list, or the
  // dialog stays open.
  if (trim(id_->text).empty() || takeTyped()) choose();
}

// Prefers the name in TileMap, then the one in the training list, and last a plain "Map" with the
// number.
std::string TrainMapDialog::NameOf(int map) {
  const auto& told = TileMap::mapNames;
  if (map < told.size() && !told[map].empty()) return told[map];
  const int index = indexOf(map);
  return index < 0 ? text("Map ", map) : std::string(TrainingMaps::names.at(std::size_t(index)));
}

void TrainMapDialog::Open() { make<TrainMapDialog>()->show(); }

TrainMapDialog::TrainMapDialog() : id_(make<TField>()) {
  id_->setInputType(TField::INPUT_NUMERIC);
  id_->maxLength = 5;
  layout();
  // A saved map that isn't in the list gives -1, and then the first row is marked.
  select(std::max(0, indexOf(ClientSettings::getPreferences().TrainMapId)));
  // Puts the marked row near the middle: at a height of 320 ten rows fit, so row 20 is shown with
  // row 15 at the top.
  rows_.jumpTo(selected_ - (height_ - listTop - listBottom) / rowHeight / 2);
  left = make<Command>("Xóa ID", Action(this, &TrainMapDialog::clear));
  center = make<Command>(mResources::select, Action(this, &TrainMapDialog::accept));
  right = make<Command>(mResources::close, Action(this, &TrainMapDialog::close));
}

void TrainMapDialog::layout() {
  width_ = std::min(420, GameCanvas::width - 16);
  height_ = std::min(320, GameCanvas::height - mScreen::commandBarHeight - 20);
  x_ = (GameCanvas::width - width_) / 2;
  y_ = (GameCanvas::height - height_ - mScreen::commandBarHeight) / 2;
  id_->x = x_ + 72;
  id_->y = y_ + 31;
  id_->width = width_ - 84;
  id_->height = 26;
  rows_.place({x_ + margin, y_ + listTop, width_ - 2 * margin, height_ - listTop - listBottom}, count, rowHeight);
}

void TrainMapDialog::show() {
  if (ClientManager::isOnScreen()) NativeTextInput::ClearFocus();
  GameCanvas::setCurrentDialog(self(this));
  id_->setFocus(true);
}

void TrainMapDialog::select(int index) {
  // Keys at either end of the list stay on the first or last row.
  selected_ = std::clamp(index, 0, count - 1);
  rows_.scrollTo(selected_);
}

void TrainMapDialog::update() {
  layout();
  id_->update();
  if (const auto typed = trim(id_->text); typed != seen_) {
    seen_ = typed;
    // Each change starts the second anew, so someone typing 12 isn't sent to map 1 unless he
    // pauses after the first digit.
    changedAt_ = steadyMs();
  }
  if (changedAt_ >= 0 && steadyMs() - changedAt_ >= typingMs) {
    // -1 means that no input is waiting. It is reset before the ID is tried, so a wrong one is
    // reported once and not on every update.
    changedAt_ = -1;
    if (!seen_.empty() && takeTyped()) return choose(), GameCanvas::ignoreEarlyEnter();
  }
  // Without a key press select isn't called, because it would scroll back to the marked row while
  // the player is swiping.
  if (const int move = int(keys::takeDown()) - int(keys::takeUp()); move != 0) select(selected_ + move);
  if (const int tapped = rows_.update(); tapped >= 0) {
    select(tapped);
    return choose();
  }
  Dialog::update();
}

bool TrainMapDialog::takeTyped() {
  const auto typed = number(trim(id_->text));
  // Text that isn't a number is treated like an unknown ID, and the marked row stays as it was.
  const int index = typed ? indexOf(*typed) : -1;
  if (index >= 0) select(index);
  else InfoMe::showSystemMessage("ID map không có trong danh sách.");
  return index >= 0;
}

void TrainMapDialog::choose() {
  auto& settings = ClientSettings::getPreferences();
  settings.TrainMapId = TrainingMaps::idAt(selected_);
  ClientSettings::save();
  close();
}

void TrainMapDialog::close() {
  id_->setFocus(false);
  // Text focus is dropped only if the client is on screen, as in show.
  if (ClientManager::isOnScreen()) NativeTextInput::ClearFocus();
  GameCanvas::endDialog();
}

void TrainMapDialog::paint(mGraphics& g) {
  GameCanvas::resetTranslateClip(g);
  Paint::paintFrame(x_, y_, width_, height_, g);
  Paint::paintShrunkToFit(g, mFont::style11, "CHỌN MAP TRAIN - VUỐT ĐỂ TÌM", x_ + width_ / 2, y_ + 10, width_ - 16);
  mFont::style10->drawString(g, "ID map:", x_ + 12, y_ + 38, mFont::LEFT);
  id_->paint(g);

  GameCanvas::resetTranslateClip(g);
  rows_.paint(g, [&](int row, const Area& place) {
    if (row == selected_) {
      g.setColor(Paint::accentColor);
      g.fillRect(place.x, place.y, place.w, place.h);
    }
    const int map = TrainingMaps::idAt(row);
    mFont::style10->drawString(g, text(map, " - ", NameOf(map)), place.x + 6, place.y + 5, mFont::LEFT);
  });
  Dialog::paint(g);
}
