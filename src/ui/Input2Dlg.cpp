/*
 * Lays out two labelled fields above the command bar, with the text in a frame over them, and
 * passes input to the selected one. setLabels() measures the labels that layout() needs, and
 * setInfo() fills the fields and ends in show(). From then on update() works on the selected
 * field, and paint() places both for the current canvas size.
 */
#include "ui/Input2Dlg.h"

#include <algorithm>

#include "platform/mFont.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/TField.h"
#include "ui/direction_keys.h"
#include "ui/mScreen.h"

namespace {
constexpr int margin = 40;
}

Input2Dlg::Input2Dlg() : firstField(make<TField>()), secondField(make<TField>()) {}

void Input2Dlg::setLabels(const std::string& first, const std::string& second) {
  firstField->label = first + ": ";
  secondField->label = second + ": ";
  auto& font = *mFont::style16;
  labelWidth = std::max(font.getWidth(firstField->label), font.getWidth(secondField->label));
  selected = 0;
}

void Input2Dlg::layout() {
  const int h = mScreen::fieldHeight + 2;
  int y = GameCanvas::height - mScreen::commandBarHeight - 16 - h;
  // Goes from the bottom up, so the second field comes first. With a canvas 400 wide and labels of
  // 60, the fields run from 110 to 350, 10 inside the frame's right edge.
  for (auto& field : {secondField, firstField}) {
    field->x = labelWidth + margin + 10;
    field->width = std::max(24, GameCanvas::width - labelWidth - 2 * margin - 20);
    field->height = h;
    field->y = y;
    y -= h + 5;
  }
}

void Input2Dlg::setInfo(const std::string& text, Ref<Command> command, int firstType, int secondType) {
  firstField->setInputType(firstType);
  secondField->setInputType(secondType);
  for (auto& field : {firstField, secondField}) {
    field->setText("");
    field->maxLength = TField::longest;  // the caller may set a lower limit afterwards
  }
  layout();
  lines = mFont::style16->splitToArray(text, GameCanvas::width - 2 * margin - 16);
  lineCount = lines.size();
  left = make<Command>(mResources::close, GameCanvas::endDialog);
  center = std::move(command);
  show();
}

void Input2Dlg::show() {
  GameCanvas::setCurrentDialog(self(this));
  if (GameCanvas::getCurrentDialog() != self(this)) return;  // the dialog waits until the player is free
  GameCanvas::setInput2Dlg(self(this));
  select(selected);
}

// The right button follows the selection: it takes the clearCommand of the field chosen here.
// setFocus() is skipped for a field that already has the focus.
void Input2Dlg::select(int index) {
  selected = index;
  if (!selectedField()->isFocus) selectedField()->setFocus(true);
  right = selectedField()->clearCommand;
}

void Input2Dlg::update() {
  // Selection changes come first, so the field that is updated below is already the new one.
  if (keys::takeUp()) select(0);
  if (keys::takeDown()) select(1);
  if (GameCanvas::isPointerJustRelease() && GameCanvas::isPointerClick())
    for (int i : {0, 1}) {
      auto& f = i == 0 ? *firstField : *secondField;
      if (GameCanvas::isPointerHoldIn(f.x, f.y, f.width, f.height)) select(i);
    }
  selectedField()->update();
  if (!selectedField()->isFocus) selectedField()->setFocus(true);  // a tap beside the field has removed its focus
  Dialog::update();
}

void Input2Dlg::paint(mGraphics& g) {
  layout();
  GameCanvas::resetTranslateClip(g);
  // Two lines of height 16 above a field at 200 give 200 - 32 - 14 = 154.
  const int top = firstField->y - lineCount * mFont::style16->getHeight() - 14;
  const int bottom = secondField->y + secondField->height + 8;
  Paint::paintMessageFrame(g, margin, top, GameCanvas::width - 2 * margin, bottom - top, lines);
  for (auto& field : {firstField, secondField}) {
    const int y = field->y + (field->height - mFont::style16->getHeight()) / 2;
    mFont::style16->drawString(g, field->label, field->x - 4, y, mFont::RIGHT);
    field->paint(g);
  }
  Dialog::paint(g);
}
