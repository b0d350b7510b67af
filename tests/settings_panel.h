#pragma once
// The settings of a playing account, by taps: a row is named by its column and line, as in a wide window.
#include "app/ClientSettings.h"
#include "game/panel/panel_state.h"
#include "game/settings/settings.h"
#include "rig.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/Scroll.h"
#include "ui/TField.h"

inline Preferences& wanted() { return ClientSettings::getPreferences(); }

struct SettingsPanel : testing::Test {
  Rig rig;
  Peer::Link& link = rig.play();

  void open(Settings::Tab tab) {
    GameScr::openSettings(tab);
    rig.tick();
  }
  void tap(int column, int row, bool isValue = false) {
    const int width = (GameScr::getPopupWidth() - 24) / 3, left = GameScr::getPopupX() + 12 + column * width;
    const int y = GameScr::getSettingsTop() + 30 * row + 13 - GameScr::getPanelScroll().offsetY;
    rig.tap(isValue ? left + width - 20 : left + 10, y);
    rig.tick(2);
  }
  void answer(const std::string& typed) {
    ASSERT_EQ(GameCanvas::getCurrentDialog(), GameCanvas::getInputDlg());
    GameCanvas::getInputDlg()->field->setText(typed);
    GameCanvas::getInputDlg()->center->performAction();
    rig.tick();
  }
};
