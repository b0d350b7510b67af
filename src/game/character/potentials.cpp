/*
 * Paints the potentials of the own character as rows and turns the player's choice into a request
 * to spend points on one of them. The key from addKey opens a menu: a single point goes straight
 * to spend, while a larger number passes through the input dialog and typedPoints first. The index
 * of the potential travels along as the parameter of the commands. openPointsMenu, askPoints and
 * typedPoints know nothing of potentials, so skill points can use them too.
 */
#include "game/character/potentials.h"

#include <algorithm>

#include "base/text.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "ui/GameCanvas.h"
#include "ui/InputDlg.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "world/characters/Char.h"

namespace {
namespace r = mResources;
void addOne(const Value& p);
void addSeveral(const Value& p);
void pointsTyped(const Value& p);
constexpr int mostPoints = 32767;

Char& own() { return *Char::ownChar(); }

// Rows share the height of the list but are at least a text line high, so in a very low list they
// reach past its bottom. That is why paint places the hint by this height and not by list.h.
int rowHeight(const Area& list) { return std::max(Paint::lineHeight, list.h / potentials::count); }
// The gap to the next row is 4, or a quarter of the height if that is less: a list 148 high gives
// steps of 37 and boxes 33 high.
Area row(const Area& list, int index) {
  const int height = rowHeight(list);
  return {list.x, list.y + index * height, list.w, height - std::min(4, height / 4)};
}

const std::string& hintFor(int potential) {
  if (own().getClassId() == 0) return r::schoolFirst;
  return own().isChakraClass() ? r::potentialHelpChakra[potential] : r::potentialHelpMelee[potential];
}

void spend(const Value& potential, int points) {
  const int index = potential.get<int>(-1);
  // Stops the 0 that typedPoints returns for bad input, and a parameter that holds no potential.
  if (points <= 0 || index < 0 || index >= potentials::count) return;
  if (awaited::tryBegin(awaited::Points)) Service::GetCurrent()->addPotentialPoints(index, points);
}

void addOne(const Value& p) { spend(p, 1); }
void addSeveral(const Value& p) { askPoints(pointsTyped, p); }
void pointsTyped(const Value& p) { spend(p, typedPoints(own().potentialPoints)); }
}  // namespace

namespace potentials {
void paint(mGraphics& g, const Area& list, int selected) {
  for (int i = 0; i < count; i++) {
    const auto place = row(list, i);
    if (i == selected) {
      g.setColor(Paint::darkColor);
      g.fillRect(place.x, place.y, place.w, place.h);
    }
    g.setColor(i == selected ? Paint::lightColor : Paint::accentColor);
    g.drawRect(place.x, place.y, place.w, place.h);
    const int y = place.y + (place.h - mFont::style7->getHeight()) / 2;
    mFont::style7->drawString(g, r::potentialNames[i], place.x + 5, y, mFont::LEFT);
    mFont::style7->drawString(g, text(own().potentials[i]), place.x + place.w - 5, y, mFont::RIGHT);
  }
  const int below = list.y + count * rowHeight(list);
  // The hint is painted only if at least one text line fits between the rows and the bottom of the
  // popup.
  if (selected >= 0 && below + Paint::lineHeight < GameScr::getPopupY() + GameScr::getPopupHeight())
    GameScr::paintLines(g, *mFont::style15, hintFor(selected), list.x + 5, below + 2, list.w - 5);
}

void paintPoints(mGraphics& g, int x, int y, int width) {
  mFont::style7->drawString(g, r::potentialPointsCaption, x, y, mFont::LEFT);
  mFont::style7->drawString(g, text(own().potentialPoints), x + width, y, mFont::RIGHT);
}

int tapped(const Area& list) {
  for (int i = 0; i < count; i++)
    if (row(list, i).isTapped()) return i;
  return -1;
}

Ref<Command> addKey(int potential) {
  return make<Command>(r::addPoint, [potential] { openPointsMenu(addOne, addSeveral, potential); });
}
}  // namespace potentials

void openPointsMenu(Action one, Action several, const Value& param) {
  GameCanvas::showMenu(
      {make<Command>(r::addPoint, std::move(one), param), make<Command>(r::addManyPoints, std::move(several), param)});
}

void askPoints(Action typed, const Value& param) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(r::enterPoints, make<Command>(r::addPoint, std::move(typed), param), TField::INPUT_NUMERIC);
  dialog->show();
}

int typedPoints(int available) {
  const auto typed = trim(GameCanvas::getInputDlg()->field->text);
  const auto points = number(typed).value_or(0);
  if (typed.empty()) return GameCanvas::startOKDlg(r::pointsMissing), 0;
  // Tested before the upper limit: with 100 points available, 40000 is reported as too many, but
  // with 50000 available as invalid. Text that isn't a number has become 0 and is invalid too.
  if (points > available) return GameCanvas::startOKDlg(r::notEnoughPoints), 0;
  if (points < 1 || points > mostPoints) return GameCanvas::startOKDlg(r::valueInvalid), 0;
  GameCanvas::endDialog();
  return int(points);
}
