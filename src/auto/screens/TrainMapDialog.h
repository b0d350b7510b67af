#pragma once
// Asks for the map on which unattended training runs (Preferences::TrainMapId): one of a list, or by its number, which
// is taken a second after the last key. For the running TAB.
#include <string>

#include "game/panel/feature_panel.h"
#include "ui/Command.h"
#include "ui/Dialog.h"

class TField;

class TrainMapDialog : public Dialog, public Actor {
 public:
  static void Open();
  static std::string NameOf(int map);  // the server's own, when it has told one

  TrainMapDialog();
  void show() override;
  void update() override;
  void paint(mGraphics& g) override;

 private:
  void clear();   // the typed id
  void accept();  // it, or else what is selected
  void layout();
  void select(int index);
  bool takeTyped();
  void choose();
  void close();

  Ref<TField> id_;
  std::string seen_;             // typed so far
  std::int64_t changedAt_ = -1;  // ms; -1: it has been looked up
  panel::RowList rows_;
  int selected_ = 0;
  int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
};
