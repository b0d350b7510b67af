#pragma once
// For tests that change the settings of an account in the game by tapping.
#include "game/settings/rows.h"
#include "game/settings/settings.h"
#include "rig.h"
#include "settings/ClientSettings.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"

inline Preferences& preferences() { return ClientSettings::getPreferences(); }

struct SettingsPanel : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();

  void open(Settings::Tab tab) {
    GameScr::openSettings(tab);
    rig.tick();
  }
  // Taps the check box at the beginning of this row or, with isValue, the box of its value.
  void tap(const std::string& title, bool isValue = false) {
    const auto row = settings::areaOf(title);
    rig.tap(isValue ? row.x + row.w - 16 : row.x + 10, row.y + 13);
    rig.tick(2);
  }
  void answer(const std::string& typed) {
    ASSERT_EQ(GameCanvas::getCurrentDialog(), GameCanvas::getInputDlg());
    GameCanvas::getInputDlg()->field->setText(typed);
    GameCanvas::getInputDlg()->center->performAction();
    rig.tick();
  }
};
