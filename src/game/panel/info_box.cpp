/*
 * Keeps the text of the message box per tab and opens it as one of the panel flags, in place of
 * the panels that were open.
 */
#include "game/panel/info_box.h"

#include "game/hud/InfoDlg.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/screen/GameScr.h"
#include "platform/mFont.h"
#include "platform/mResources.h"

namespace {

constexpr int width = 200, height = 176, lowHeight = 116, margin = 30;

struct State {
  std::string title, text;
  Array<std::string> lines;
  Ref<Command> offer;
};

}  // namespace

namespace GameScr {
// closeAllPanels() clears every panel flag but that of the messages window, so the box sets its
// own flag afterwards. The popup width must be set before the text is split: 200 minus the margin
// of 30 leaves lines of 170 pixels.
void showInfoBox(const std::string& title, const std::string& text, bool isLow, const Ref<Command>& offer) {
  InfoDlg::hide();
  closeAllPanels();
  setIsInfoBoxPanel(true);
  setPopupSize(width, isLow ? lowHeight : height);
  tab<State>() = {title, text, mFont::style8->splitToArray(text, getPopupWidth() - margin), offer};
  instance()->right = make<Command>(mResources::close, closeInfoBox);
}

void closeInfoBox() {
  tab<State>() = {};
  closeAllPanels();
}

std::string getInfoBoxTitle() { return tab<State>().title; }
const std::string& getInfoBoxText() { return tab<State>().text; }
const Array<std::string>& getInfoBoxLines() { return tab<State>().lines; }
Ref<Command> getInfoBoxOffer() { return tab<State>().offer; }
}  // namespace GameScr
