// The tab with the clan's divine beasts: a large picture of the selected one, and a row of cells to choose from.
#include <algorithm>

#include "base/math.h"
#include "base/text.h"
#include "game/clan/clan_panel.h"
#include "panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/Res.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "requests/Service.h"
#include "social/Clan.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "world/SmallImage.h"
#include "world/people.h"

namespace {
using namespace GameScr;
// Cells are 18 wide and 5 apart, so neighbouring centres lie 23 apart.
constexpr int cellSize = 18, cellStep = cellSize + 5;
constexpr int ticksUntilAskedAgain = 100;

struct State {
  int selected = 0;
  int ticksToWait = 0;  // ticks until the server may be asked again what has hatched
};

int middle() { return getPopupX() + getPopupWidth() / 2; }
// The result may be null, for instance before any beast has arrived, so each caller tests it
// first.
Ref<Clan_ThanThu> selectedBeast() { return getClanBeasts().elementAt(tab<State>().selected); }

// The picture is above the description, or beside it if the panel is low or the description long.
bool isPictureBesideText() {
  // In a panel 200 high with the picture above, the bar starts at 123 and the text at 135. Four
  // lines of 10 end at 175, just above the cells at 177; a fifth would run into them, so the
  // picture moves aside.
  constexpr int linesBelow = 4;
  const auto beast = selectedBeast();
  return getPopupHeight() < 170 || (beast && beast->descriptionLines.size() > linesBelow);
}
Area pictureArea() {
  const int x = getPopupX(), y = getPopupY() + 60, w = getPopupWidth();
  // Beside the text, picture and bar share the width: at 430, each is 197 wide, with 12 left,
  // between and right. The max keeps the height from going negative in a very low panel.
  return isPictureBesideText() ? Area{x + 12, y, w / 2 - 18, std::max(0, getPopupHeight() - 68)}
                               : Area{x + 25, y, w - 50, 60};
}
Area barArea() {
  const auto picture = pictureArea();
  if (!isPictureBesideText()) return {picture.x, picture.y + 63, picture.w, 10};
  return {picture.x + picture.w + 12, picture.y, picture.w, 10};
}
// Bar, text and cells are all centred here. It is the panel's middle when the picture is above,
// and the middle of the right half when it is beside them.
int barMiddle() { return barArea().x + barArea().w / 2; }
Area cellArea(int i) {
  // This is the centre of the first cell. Three beasts start 2 * 23 / 2 = 23 left of the middle,
  // giving centres at -23, 0 and +23; half a cell is then taken off to get the left edge.
  const int first = barMiddle() - (getClanBeasts().size() - 1) * cellStep / 2;
  return {first + i * cellStep - cellSize / 2, getPopupY() + getPopupHeight() - 23, cellSize, cellSize};
}

std::string timeToHatch(const Clan_ThanThu& b) { return Res::timeLeftText(b.receivedAt, b.timeToHatch); }

void paintPicture(mGraphics& g, const Ref<Clan_ThanThu>& beast) {
  const auto box = pictureArea();
  g.setColor(Paint::boxBorder);
  // The border lies one pixel outside the box, so it is drawn before the clip is set, which would
  // cut it off.
  g.drawRect(box.x - 1, box.y - 1, box.w + 1, box.h + 1);
  ClipScope inside(g, box.x, box.y, box.w, box.h);
  g.setColor(Paint::listBackColor);
  g.fillRect(box.x, box.y, box.w, box.h);
  if (beast) SmallImage::drawSmallImage(g, beast->image, box.x + box.w / 2, box.y + box.h / 2, 0, mGraphics::CENTER);
}

void paintHatched(mGraphics& g, const Clan_ThanThu& beast) {
  // Stars stand 12 apart around the panel's middle: three of them at -12, 0 and +12.
  for (int i = 0; i < beast.stars; i++)
    SmallImage::drawSmallImage(g, SmallImage::star, middle() - 6 * (beast.stars - 1) + 12 * i, getPopupY() + 51, 0,
                               mGraphics::CENTER);
  const auto bar = barArea();
  g.setColor(0x263E06);
  g.fillRect(bar.x, bar.y, bar.w, bar.h);
  g.setColor(Paint::grownColor);
  g.fillRect(bar.x, bar.y, scaled(beast.exp, beast.maxExp, bar.w), bar.h);
  g.setColor(Paint::boxBorder);
  g.drawRect(bar.x, bar.y, bar.w, bar.h);
  mFont::style10->drawString(g, text(KavroUtil::groupDigits(beast.exp), "/", KavroUtil::groupDigits(beast.maxExp)),
                             barMiddle(), bar.y - 1, mFont::CENTER);
  int y = bar.y + 12;
  for (auto& line : beast.descriptionLines) {
    mFont::style11->drawString(g, line, barMiddle(), y, mFont::CENTER);
    y += 10;
  }
}

void paintCells(mGraphics& g) {
  int i = 0;
  for (auto& beast : getClanBeasts()) {
    const auto cell = cellArea(i);
    const int x = cell.x + cellSize / 2, y = cell.y + cellSize / 2;
    g.setColor(0);
    g.fillRect(cell.x, cell.y, cell.w, cell.h);
    SmallImage::drawSmallImage(g, SmallImage::emptyCell, x, y, 0, mGraphics::CENTER);
    SmallImage::drawSmallImage(g, beast->icon, x, y, 0, mGraphics::CENTER);
    g.setColor(i == tab<State>().selected ? Paint::lightColor : Paint::cellBorder);
    g.drawRect(cell.x, cell.y, cell.w, cell.h);
    i++;
  }
}

// Without a beast, only the empty picture box appears. An egg shows its remaining time in place of
// stars, bar and description; once that text is empty, nothing stands there until the server tells
// what has hatched.
void paint(mGraphics& g) {
  const auto beast = selectedBeast();
  paintPicture(g, beast);
  if (!beast) return;
  mFont::style7->drawString(g, beast->name, middle(), getPopupY() + 31, mFont::CENTER);
  if (!beast->isEgg()) paintHatched(g, *beast);
  else if (const auto left = timeToHatch(*beast); !left.empty())
    mFont::style11->drawString(g, text(beast->label, " ", left), barMiddle(), barArea().y + 12, mFont::CENTER);
  paintCells(g);
}

// When the selected beast is an egg whose time is over, asks the server what has hatched.
void askForHatched() {
  const auto beast = selectedBeast();
  if (!beast || !beast->isEgg() || !timeToHatch(*beast).empty()) return;
  // The counter starts at 0, so the first tick with a finished egg asks at once. It is then set to
  // 100 and the hundredth such tick asks again. It stands still while another kind of beast is
  // selected, because the checks above return first.
  if (--tab<State>().ticksToWait > 0) return;
  Service::GetCurrent()->requestClanGuardians();
  tab<State>().ticksToWait = ticksUntilAskedAgain;
}

void handle() {
  auto& selected = tab<State>().selected;
  // An empty list also gives 0, which keeps the clamp below valid; the loop then tests one cell,
  // and a tap on it merely selects 0.
  const int last = std::max(0, getClanBeasts().size() - 1);
  // With focus 0, left and right belong to the row of tabs, so they move the selection only when
  // the focus is inside the tab.
  if (getPanelFocus() > 0) {
    if (keys::takeUp()) setPanelFocus(0);
    selected += int(keys::takeRight()) - int(keys::takeLeft());
  }
  for (int i = 0; i <= last; i++) {
    if (!cellArea(i).isTapped()) continue;
    GameCanvas::clearPointer();
    Sound::click();
    selected = i;
  }
  // Stops at both ends rather than going round, and brings the index back if the list has become
  // shorter. It must come before askForHatched(), which reads the selected beast.
  selected = std::clamp(selected, 0, last);
  askForHatched();
}
}  // namespace

const clan::Tab clan::beasts{paint, [] {}, handle};
