#pragma once
// Asks for the map where the current account trains (Preferences::TrainMapId): from a list, or by its id, which is
// accepted a second after the last key.
#include <string>

#include "panel/feature_panel.h"
#include "ui/Command.h"
#include "ui/Dialog.h"

class TField;

class TrainMapDialog : public Dialog, public Actor {
 public:
  static void Open();
  static std::string NameOf(int map);  // the server's name for the map; until it is known, the one of training_maps.h

  TrainMapDialog();
  void show() override;
  void update() override;
  void paint(mGraphics& g) override;

 private:
  void clear();   // empties the field for the id
  void accept();  // takes the map with the typed id; if none was typed, the selected map
  void layout();
  void select(int index);
  bool takeTyped();
  void choose();
  void close();

  Ref<TField> id_;
  std::string seen_;             // the id that was typed so far
  std::int64_t changedAt_ = -1;  // when the typed id last changed, in ms; -1: nothing to look up
  panel::RowList rows_;
  int selected_ = 0;
  int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
};
