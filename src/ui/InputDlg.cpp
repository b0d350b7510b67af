#include "ui/InputDlg.h"

#include <algorithm>
#include <map>

#include "app/GameCanvas.h"
#include "app/NativeTextInput.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "tabs/ClientManager.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/mScreen.h"

namespace {
constexpr int margin = 40;

struct Unsent {
  std::map<std::string, std::string> texts;  // by prompt
};
}  // namespace

InputDlg::InputDlg() : field(make<TField>()) {
  layout();
  right = field->clearCommand;
}

void InputDlg::layout() {
  field->x = margin + 10;
  field->width = GameCanvas::width - 2 * margin - 20;
  field->height = mScreen::fieldHeight + 4;
  field->y = GameCanvas::height - mScreen::commandBarHeight - field->height - 16;
}

void InputDlg::setInfo(const std::string& prompt, Ref<Command> command, int inputType) {
  prompt_ = prompt;
  const auto unsent = tab<Unsent>().texts.extract(prompt);
  field->setInputType(inputType);
  field->maxLength = TField::longest;  // a shorter one is set after this
  field->setText(unsent ? unsent.mapped() : "");
  layout();
  lines = mFont::style16->splitToArray(prompt, GameCanvas::width - 2 * margin - 16);
  left = make<Command>(mResources::close, [this] { close(); });
  center = std::move(command);
  show();
}

// It may be a slip.
void InputDlg::close() {
  keepText();
  GameCanvas::endDialog();
}

// Only sentences: a name or an amount was for that question alone.
void InputDlg::keepText() const {
  const bool isSentence = field->inputType == TField::INPUT_ANY && field->text.find(' ') != std::string::npos;
  if (isSentence && !field->isMarked) tab<Unsent>().texts[prompt_] = field->text;
}

void InputDlg::show() {
  layout();
  if (ClientManager::isOnScreen()) NativeTextInput::ClearFocus();
  GameCanvas::setInputDlg(self(this));
  GameCanvas::setCurrentDialog(self(this));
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

void InputDlg::keyPress(int code) {
  field->keyPressed(code);
  Dialog::keyPress(code);
}

void InputDlg::update() {
  field->update();
  if (!field->isFocus) field->setFocus(true);  // a tap beside it has taken it
  Dialog::update();
}
