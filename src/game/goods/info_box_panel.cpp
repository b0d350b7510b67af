// The message box on the screen: a line of its text can be chosen, and leads to the link or the player that it names.
#include <algorithm>

#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "base/text.h"
#include "game/goods/coloured_lines.h"
#include "game/panel/feature_panel.h"
#include "game/panel/info_box.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_input.h"
#include "game/panel/panel_paint.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "social/messages/opening.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "world/Char.h"
#include "world/SmallImage.h"

namespace {
using namespace GameScr;
void openLink(const Value& link);
constexpr int markRoom = 10;
constexpr std::string_view serverName = "Thông báo Server";

// The text begins 12 pixels below the popup's top, or 36 if a title needs the space. The height
// stays at least 1, however low the popup is.
Area textArea() {
  const int top = getPopupY() + (getInfoBoxTitle().empty() ? 12 : 36);
  return {getPopupX() + 8, top, getPopupWidth() - 16, std::max(1, getPopupY() + getPopupHeight() - 8 - top)};
}

void paint(mGraphics& g) {
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  if (!getInfoBoxTitle().empty()) paintPanelTitle(g, getInfoBoxTitle(), false);
  const auto& lines = getInfoBoxLines();
  const auto place = textArea();
  auto& rows = getInfoBoxRows();
  // The rows must be placed before row() is asked for the arrow's position. They begin markRoom
  // further right, which leaves the space for the arrow.
  rows.place({place.x + markRoom, place.y, place.w - markRoom, place.h}, lines.size(), colouredLineHeight);
  setListCount(lines.size());
  if (const int selected = getListSelect(); selected >= 0 && selected < lines.size()) {
    // The selected row may be scrolled out of view, and its arrow would then be drawn over the
    // frame or outside the box.
    const ClipScope inside(g, place.x, place.y, place.w, place.h);
    SmallImage::drawSmallImage(g, SmallImage::arrow, place.x, rows.row(selected).y + 2, 0,
                               mGraphics::TOP | mGraphics::LEFT);
  }
  paintColouredRows(g, rows, lines, mFont::LEFT);
}
const PanelPaint painting{{"message box", getIsInfoBoxPanel, paint, PanelPaint::Notice}};

// "Ninja" in "@Ninja đã vào nhóm"; empty when nobody else is named.
std::string playerIn(const std::string& line) {
  const auto at = line.find('@');
  if (at == std::string::npos) return "";
  // In "@Ninja đã", the @ is at 0 and the space at 6, so 6 - 0 - 1 = 5 characters are taken.
  // Without a space, the count becomes huge and substr() takes the rest of the line.
  const auto name = line.substr(at + 1, line.find(' ', at) - at - 1);
  // The name ends at the first space, so a notice from the server yields just "Thông", which is
  // why the beginning is compared. An empty name after a lone @ also passes starts_with() and
  // gives "".
  return name == Char::ownChar()->name || serverName.starts_with(name) ? "" : name;
}

// Sets the centre key to fit the line. A link goes before a player's name, and a line with neither
// leaves no centre key. Rows out of range change nothing, so handle() can pass on the result of
// update() unchecked.
void select(int row) {
  const auto& lines = getInfoBoxLines();
  if (row < 0 || row >= lines.size()) return;
  setListSelect(row);
  // The mark has to go first, or it would be part of the text that is searched.
  const auto line = withoutColour(lines[row]);
  auto& key = instance()->center;
  key = nullptr;
  if (const auto link = line.find("http"); link != std::string::npos && line.find("://", link) != std::string::npos)
    key = make<Command>(mResources::openLink, openLink, line.substr(link, line.find(' ', link) - link));
  else if (const auto player = playerIn(line); !player.empty())
    key = make<Command>(mResources::select, openPlayerMenu, player);
}

bool handle() {
  const int count = getInfoBoxLines().size(), row = getListSelect();
  if (const int step = int(keys::takeDown()) - int(keys::takeUp()); step != 0 && count > 0) {
    // Adding count keeps the sum from going negative, so the selection wraps around. With 5 lines,
    // down from row 4 gives 10 % 5 = 0, and up from row 0 gives 4. The check for count > 0 also
    // prevents a division by zero.
    select((row + step + count) % count);
    getInfoBoxRows().show(getListSelect());
  }
  select(getInfoBoxRows().update());
  return true;
}
const PanelInput input{{PanelInput::Last, "message box", getIsInfoBoxPanel, handle}};

void openLink(const Value& link) { GameMidlet::openLink(link.get<std::string>()); }
}  // namespace
