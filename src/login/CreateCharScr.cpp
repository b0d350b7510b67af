/*
 * Lets the player enter a name and choose gender and hair, previews the figure, and asks the
 * server to create the character. Keys and taps on the rows change gender, hair and focusRow, and
 * the layout() call in update() carries the choice into the button captions. create() checks the
 * name, sends the request and starts a wait, which ends with a dialog, after 15 seconds, or when
 * the screen is entered or left. Leaving goes to the character list, or logs out if the account
 * has no character.
 */
#include "login/CreateCharScr.h"

#include <algorithm>

#include "base/guard.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/SelectCharScr.h"
#include "login/login_background.h"
#include "login/start_screen.h"
#include "net/Session_ME.h"
#include "panel/InfoDlg.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "world/characters/standing_figure.h"

namespace {
enum Row { Name, Gender, Hair, rowCount };
constexpr int answerLimitMs = 15000;
constexpr int shortestName = 6, longestName = 20;
constexpr int feetY = 56, fieldWidth = 110, fieldHeight = 26, pitch = 38;
constexpr int panelWidth = 170, panelHeight = feetY + rowCount * pitch + 8;

// The first index is the gender, the second the hair. The same number is drawn in the preview and
// sent to the server, so gender 1 with hair 2 shows and sends head 24.
constexpr int headParts[2][CreateCharScr::hairCount] = {{11, 26, 27, 28}, {2, 23, 24, 25}};
constexpr int legParts[] = {9, 0}, bodyParts[] = {10, 1};

struct State {
  Ref<CreateCharScr> screen;
};
}  // namespace

Ref<CreateCharScr> CreateCharScr::getInstance() {
  auto& screen = tab<State>().screen;
  if (!screen) screen = make<CreateCharScr>();
  return screen;
}

CreateCharScr::CreateCharScr()
    : nameField(make<TField>()),
      genderButton_(make<Command>("", Action(this, &CreateCharScr::stepGender))),
      hairButton_(make<Command>("", [this] { stepHair(1); })) {
  nameField->hint = mResources::characterName;
  nameField->maxLength = longestName;
  left = make<Command>(mResources::close, Action(this, &CreateCharScr::leave));
  center = make<Command>(mResources::createNew, Action(this, &CreateCharScr::create));
  right = nameField->clearCommand;
  layout();
}

// Places the preview, the name field and the two buttons below each other, and updates the texts of the buttons.
void CreateCharScr::layout() {
  const int middle = mScreen::formCentreX(panelWidth), buttonX = middle - mScreen::commandWidth / 2;
  panelX_ = middle - panelWidth / 2;
  panelY_ = (GameCanvas::height - mScreen::commandBarHeight - 16 - panelHeight) / 2;
  nameField->x = middle - fieldWidth / 2;
  nameField->y = panelY_ + feetY + 8;
  nameField->width = fieldWidth;
  nameField->height = fieldHeight;
  genderButton_->setPos(buttonX, nameField->y + pitch);
  hairButton_->setPos(buttonX, nameField->y + 2 * pitch);
  // The captions are set here and not in stepGender() or stepHair(), so a changed choice shows
  // after the next update().
  genderButton_->caption = mResources::genders[gender];
  hairButton_->caption = mResources::hairNames[gender][hair];
}

void CreateCharScr::switchToMe() {
  if (nameField->text.empty()) {  // if a name is left from before, keep the chosen looks as well
    // The tick counter serves as a random choice: tick 7 gives gender 1 and hair 3.
    gender = GameCanvas::gameTick % 2;
    hair = GameCanvas::gameTick % hairCount;
  }
  mScreen::switchToMe();
  GameCanvas::setLoading(false);
  InfoDlg::hide();
  GameCanvas::endDialogs();
  LoginScr::setLoginSent(false);
  stopWaiting();
  clearInput();
  const auto& existing = SelectCharScr::getInstance()->names;
  // A name that is already in the account's character list is of no use for a new one, so the
  // field starts empty. The looks were settled above and stay as they are.
  if (std::find(existing.begin(), existing.end(), nameField->text) != existing.end()) nameField->setText("");
  focus(Name);
}

void CreateCharScr::onLeave() {
  releaseNameField();
  stopWaiting();
}

void CreateCharScr::clearInput() {
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  GameCanvas::clearPointer();
  if (ClientManager::isOnScreen()) mScreen::touchedButton = -1;
}

void CreateCharScr::releaseNameField() {
  nameField->setFocus(false);
  // A tab in the background must not take the native input focus from the one on screen.
  if (ClientManager::isOnScreen()) NativeTextInput::ClearFocus();
}

void CreateCharScr::focus(int row) {
  // Wraps around at both ends: up from Name gives (-1 + 3) % 3 = 2, which is Hair, and down from
  // Hair gives (3 + 3) % 3 = 0.
  focusRow = (row + rowCount) % rowCount;
  genderButton_->isFocus = focusRow == Gender;
  hairButton_->isFocus = focusRow == Hair;
  right = focusRow == Name ? nameField->clearCommand : nullptr;
  if (focusRow == Name) nameField->setFocus(true);
  else releaseNameField();
}

void CreateCharScr::stopWaiting() {
  isWaiting = false;
  center->caption = mResources::createNew;
}

void CreateCharScr::update() {
  login_background::drift();
  layout();
  nameField->update();
  // An open dialog ends the wait, so the player can send again afterwards and the timeout below
  // doesn't open another dialog over it.
  if (GameCanvas::getCurrentDialog()) return stopWaiting();
  if (focusRow == Name) nameField->setFocus(true);  // a tap beside the field may have taken its focus
  if (!isWaiting) return;
  if (mSystem::currentTimeMillis() - requestTime < answerLimitMs) return;
  stopWaiting();
  GameCanvas::setLoading(false);
  GameCanvas::startOKDlg(mResources::createNotAnswered);
}

void CreateCharScr::updateKey() {
  // The field can gain the focus without focus() being called, for example by a tap. The row
  // follows here, before the arrow keys move on from it.
  if (nameField->isFocus && focusRow != Name) focus(Name);
  if (keys::takeUp()) focus(focusRow - 1);
  if (keys::takeDown()) focus(focusRow + 1);
  const int turn = keys::takeRight() ? 1 : keys::takeLeft() ? -1 : 0;
  if (turn != 0 && focusRow == Gender) stepGender();
  if (turn != 0 && focusRow == Hair) stepHair(turn);
  for (auto& button : {genderButton_, hairButton_}) button->updatePointer();
  genderButton_->isFocus |= focusRow == Gender;
  hairButton_->isFocus |= focusRow == Hair;
  mScreen::updateKey();
  GameCanvas::clearKeyHold();
  GameCanvas::clearKeyPressed();
}

void CreateCharScr::stepGender() { gender = 1 - gender; }
// Adding hairCount keeps the sum from going negative, because % would then give a negative index:
// from hair 0, a step of -1 gives (0 + 4 - 1) % 4 = 3.
void CreateCharScr::stepHair(int by) { hair = (hair + hairCount + by) % hairCount; }

void CreateCharScr::create() {
  if (isWaiting) return;
  // The name is measured in the same trimmed and composed form that is sent, so spaces around it
  // don't count towards the 6 to 20 characters.
  const auto name = composed(trim(nameField->text));
  if (length(name) < shortestName || length(name) > longestName) {
    focus(Name);
    return GameCanvas::startOKDlg(mResources::nameRule);
  }
  releaseNameField();
  if (!Session_ME::isCurrentConnected()) return GameCanvas::startOKDlg(mResources::connectionLost);
  // Set only after both checks have passed, so a refused name or a lost connection doesn't block
  // the next press.
  isWaiting = true;
  requestTime = mSystem::currentTimeMillis();
  center->caption = mResources::creating;
  Service::GetCurrent()->createCharacter(name, gender, headParts[gender][hair]);
}

void CreateCharScr::leave() {
  releaseNameField();
  stopWaiting();
  GameCanvas::setLoading(false);
  GameCanvas::endDialogs();
  InfoDlg::hide();
  clearInput();
  LoginScr::setLoginSent(false);
  auto characters = SelectCharScr::getInstance();
  if (characters->hasCharacters()) {
    characters->switchToMe();
    return;
  }
  ClientManager::currentContext().isLoggedIn = false;
  Session_ME::GetCurrent()->close();
  GameCanvas::resetToLoginScr();
}

void CreateCharScr::paint(mGraphics& g) {
  login_background::paint(g);
  Paint::paintFrame(panelX_, panelY_, panelWidth, panelHeight, g);
  StandingFigure{headParts[gender][hair], bodyParts[gender], legParts[gender], -1, gender}.paint(
      g, panelX_ + panelWidth / 2, panelY_ + feetY);
  genderButton_->paint(g);
  hairButton_->paint(g);
  nameField->paint(g);
  mScreen::paint(g);
}
