/*
 * Runs a form of text fields that covers the game while a flag of the current tab demands it.
 * Setting the flag doesn't open the form: the tick handler does that once the account is on screen
 * and its current screen plays in the background. Submitting sends the texts and clears the flag,
 * which also leads back to the game screen. The focus is held twice, in each field's isFocus and
 * in focusIndex, and updateKey() brings the two together before it handles the arrow keys.
 */
#include "login/RegisterScr.h"

#include "login/login_background.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"

namespace {
constexpr int pitch = 50, fieldWidth = 160, frameWidth = 200, top = 10, titleHeight = 25;

struct State {
  bool required = false;
  Ref<RegisterScr> screen;
};

// Closes the form when another account is shown; otherwise this account wouldn't play in the background. When this
// account is shown again, the form opens again with the typed text.
void closeForm() {
  if (as<RegisterScr>(GameCanvas::getCurrentScreen())) GameCanvas::setCurrentScreen(GameScr::instance());
}
void openOverGame() {
  if (!tab<State>().required || !ClientManager::isOnScreen() || GameCanvas::isLoading()) return;
  if (GameCanvas::getCurrentScreen()->playsInBackground()) RegisterScr::getInstance()->switchToMe();
}
const At moments[] = {{Moment::TabLeft, "personal information", closeForm},
                      {Moment::TabTick, "personal information", openOverGame}};
}  // namespace

Ref<RegisterScr> RegisterScr::getInstance() {
  auto& screen = tab<State>().screen;
  if (!screen) screen = make<RegisterScr>();
  return screen;
}
bool RegisterScr::getIsPersonalInfoRequired() { return tab<State>().required; }
void RegisterScr::setIsPersonalInfoRequired(bool required) {
  // The flag changes before the screen does, so that the next tick doesn't open the form again.
  tab<State>().required = required;
  if (!required && as<RegisterScr>(GameCanvas::getCurrentScreen())) GameScr::instance()->switchToMe();
}

// The number of fields follows personalInfo. It needs at least seven entries, because submit()
// reads the fields 0 to 6, and personalInfoSamples needs an entry for each field.
RegisterScr::RegisterScr() : fields(mResources::personalInfo.size()), scroller(make<Scroll>()) {
  left = make<Command>(mResources::registerCaption, Action(this, &RegisterScr::submit));
  for (int i = 0; i < fields.size(); i++) {
    auto field = make<TField>();
    field->label = mResources::personalInfo[i];
    field->setInputType(TField::INPUT_PLAIN);
    field->width = fieldWidth;
    field->height = mScreen::fieldHeight + 2;
    field->setSelectedText(mResources::personalInfoSamples[i]);
    fields[i] = field;
  }
  layout();
}

void RegisterScr::layout() {
  const int h = GameCanvas::height - 40;
  // One row more than there are fields gives the closing note a place to scroll to. On a screen
  // 320 high, h is 280 and the rows get 255 of it below the title.
  scroller->setStyle(fields.size() + 1, pitch, mScreen::formCentreX(frameWidth) - frameWidth / 2, top + titleHeight,
                     frameWidth, h - titleHeight);
  for (int i = 0; i < fields.size(); i++) {
    fields[i]->x = mScreen::formCentreX(frameWidth) - fieldWidth / 2;
    // The 20 pixels above the first field leave room for its label, which paint() draws 14 pixels
    // above the field.
    fields[i]->y = scroller->viewY + 20 + pitch * i;
  }
}

void RegisterScr::switchToMe() {
  mScreen::switchToMe();
  scroller->clear();
  layout();
  focusAt(0);
}

void RegisterScr::update() {
  login_background::drift();
  // Repeated in each tick, so that the form follows a changed canvas size.
  layout();
  for (auto& field : fields) field->update();
  scroller->updatePos();
}

// Focuses a field and scrolls to it. One more index, after the last field, scrolls to the note at the end.
void RegisterScr::focusAt(int index) {
  const int places = fields.size() + 1;
  // Adding places first keeps the remainder from being negative. With 7 fields there are 8 places:
  // -1 becomes 7, the note, and 8 becomes 0.
  focusIndex = (index + places) % places;
  // At the note's index this takes the focus from every field.
  for (int i = 0; i < fields.size(); i++) fields[i]->setFocus(i == focusIndex);
  scroller->moveTo(focusIndex * pitch);
}

void RegisterScr::updateKey() {
  // Takes over the focus that a field reports, so that the arrows start from there. At the note no
  // field has the focus, and focusIndex keeps its value.
  for (int i = 0; i < fields.size(); i++)
    if (fields[i]->isFocus) focusIndex = i;
  if (keys::takeUp()) focusAt(focusIndex - 1);
  if (keys::takeDown()) focusAt(focusIndex + 1);
  mScreen::updateKey();
  scroller->updateKey();
  GameCanvas::clearKeyPressed();
}

void RegisterScr::paint(mGraphics& g) {
  login_background::paint(g);
  const int middle = mScreen::formCentreX(frameWidth);
  const auto& view = *scroller;
  Paint::paintFrame(view.viewX, top, view.viewW, view.viewH + titleHeight, g);
  mFont::style7->drawString(g, mResources::registerCaption, middle, top + 7, mFont::CENTER);
  scroller->setClip(g);
  for (int i = 0; i < fields.size(); i++) {
    mFont::style11->drawString(g, fields[i]->label, middle, fields[i]->y - 14, mFont::CENTER);
    fields[i]->paintClipped(g);
  }
  // The note stands where the label of one more field would be.
  mFont::style10->drawString(g, mResources::playTimeNote, middle, fields[0]->y + pitch * fields.size() - 14,
                             mFont::CENTER);
  mScreen::paint(g);
}

void RegisterScr::submit() {
  auto textOf = [&](int i) -> const std::string& { return fields[i]->text; };
  Service::GetCurrent()->sendPersonalInfo(textOf(0), textOf(1), textOf(2), textOf(3), textOf(4), textOf(5), textOf(6));
  // Doesn't wait for an answer from the server; this call also closes the form.
  setIsPersonalInfoRequired(false);
}
