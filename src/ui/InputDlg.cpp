/*
 * Shows a wrapped prompt with one text field under it, just above the command bar. setInfo()
 * prepares the field and the buttons and then calls show(), which takes the focus only if the
 * dialog has become the current one. update() feeds the field before the base dialog, and paint()
 * places the field anew for the present canvas size.
 */
#include "ui/InputDlg.h"

#include "platform/mFont.h"
#include "platform/mResources.h"
#include "tabs/ClientManager.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/NativeTextInput.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/mScreen.h"

namespace {
constexpr int margin = 40;
}  // namespace

InputDlg::InputDlg() : field(make<TField>()) {
  layout();
  right = field->clearCommand;
}

void InputDlg::layout() {
  // On a canvas 400 wide the field runs from 50 to 350, 10 inside the frame on either side.
  field->x = margin + 10;
  field->width = GameCanvas::width - 2 * margin - 20;
  field->height = mScreen::fieldHeight + 4;
  field->y = GameCanvas::height - mScreen::commandBarHeight - field->height - 16;
}

void InputDlg::setInfo(const std::string& prompt, Ref<Command> command, int inputType) {
  field->setInputType(inputType);
  field->maxLength = TField::longest;  // the caller may set a lower limit afterwards
  field->setText("");
  layout();
  lines = mFont::style16->splitToArray(prompt, GameCanvas::width - 2 * margin - 16);
  left = make<Command>(mResources::close, GameCanvas::endDialog);
  center = std::move(command);
  show();
}

void InputDlg::show() {
  layout();
  GameCanvas::setCurrentDialog(self(this));
  if (GameCanvas::getCurrentDialog() != self(this)) return;  // the dialog waits until the player is free
  // The native focus is one for all accounts, so only the one on screen may clear it.
  if (ClientManager::isOnScreen()) NativeTextInput::ClearFocus();
  GameCanvas::setInputDlg(self(this));
  field->setFocus(true);
  right = field->clearCommand;
}

void InputDlg::paint(mGraphics& g) {
  layout();
  GameCanvas::resetTranslateClip(g);
  const int textHeight = lines.size() * mFont::style16->getHeight();
  const int top = field->y - textHeight - 14;
  Paint::paintMessageFrame(g, margin, top, GameCanvas::width - 2 * margin, field->y + field->height + 8 - top, lines);
  field->paint(g);
  Dialog::paint(g);
}

void InputDlg::update() {
  field->update();
  if (!field->isFocus) field->setFocus(true);  // a tap beside the field has removed its focus
  Dialog::update();
}
