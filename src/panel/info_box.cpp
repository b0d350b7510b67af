// The player can select a line of the text. If the line has a link or the name of a player, the centre soft key opens
// the link or that player's menu.
#include "panel/info_box.h"

#include <algorithm>

#include "base/text.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/coloured_lines.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/player_menu.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "tabs/tab.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/links.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;
void openLink(const Value& link);
constexpr int markRoom = 10, margin = 30;
constexpr std::string_view serverName = "Thông báo Server";

struct State {
  std::string title, text;
  Array<std::string> lines;  // the text, broken into lines
  Ref<Command> offer;        // on the left soft key; null: none
};

Area textArea() {
  const int top = getPopupY() + (tab<State>().title.empty() ? 12 : 36);
  return {getPopupX() + 8, top, getPopupWidth() - 16, std::max(1, getPopupY() + getPopupHeight() - 8 - top)};
}

panel::RowList& placedRows() {
  const auto place = textArea();
  panel::rows().place({place.x + markRoom, place.y, place.w - markRoom, place.h}, tab<State>().lines.size(),
                      colouredLineHeight);
  return panel::rows();
}

void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  if (!tab<State>().title.empty()) paintPanelTitle(g, tab<State>().title, false);
  const auto& lines = tab<State>().lines;
  const auto place = textArea();
  auto& rows = placedRows();
  if (rows.selected() >= 0) {
    const ClipScope inside(g, place.x, place.y, place.w, place.h);
    SmallImage::drawSmallImage(g, SmallImage::arrow, place.x, rows.row(rows.selected()).y + 2, 0,
                               mGraphics::TOP | mGraphics::LEFT);
  }
  paintColouredRows(g, rows, lines, mFont::LEFT);
}

// The name of the player in a line: "Ninja" in "@Ninja đã vào nhóm". Empty if the line has no name, or that of the own
// character or the server.
std::string playerIn(const std::string& line) {
  const auto at = line.find('@');
  if (at == std::string::npos) return "";
  const auto name = line.substr(at + 1, line.find(' ', at) - at - 1);
  return name == Char::ownChar()->name || serverName.starts_with(name) ? "" : name;
}

// The link in a line, or "". A long link goes on in the next line, so the whole link is taken from the text.
std::string linkIn(const std::string& line) {
  const auto part = line.substr(std::min(line.find("http"), line.size()));
  if (part.find("://") == std::string::npos) return "";
  const auto& text = tab<State>().text;
  const auto at = text.find(part.substr(0, part.find(' ')));
  return at == std::string::npos ? "" : text.substr(at, text.find_first_of(" \r\n", at) - at);
}

void setKeys() {
  instance()->left = tab<State>().offer;
  const int row = placedRows().selected();
  if (row < 0) return;
  const auto line = withoutColour(tab<State>().lines[row]);
  auto& key = instance()->center;
  if (const auto link = linkIn(line); !link.empty()) key = make<Command>(mResources::openLink, openLink, link);
  else if (const auto player = playerIn(line); !player.empty())
    key = make<Command>(mResources::select, openPlayerMenu, player);
}

void handle() { placedRows().choose(panel::RowList::GoRound); }
const Panel infoBox{{.tag = "message box",
                     .freeHeight = 0,
                     .layer = Panel::Notice,
                     .paint = paint,
                     .handle = handle,
                     .setKeys = setKeys}};

void openLink(const Value& link) { GameMidlet::openLink(link.get<std::string>()); }
}  // namespace

namespace GameScr {
void showInfoBox(const std::string& title, const std::string& text, bool isLow, const Ref<Command>& offer) {
  InfoDlg::hide();
  infoBox.open(200, isLow ? 116 : 176);
  tab<State>() = {title, text, mFont::style8->splitToArray(text, getPopupWidth() - margin), offer};
  instance()->right = make<Command>(mResources::close, closeInfoBox);
}

bool getIsInfoBoxPanel() { return infoBox.isOpen(); }

void closeInfoBox() {
  tab<State>() = {};
  closeAllPanels();
}
}  // namespace GameScr
