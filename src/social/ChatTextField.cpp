#include "social/ChatTextField.h"

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "social/ChatManager.h"
#include "social/chat_line.h"
#include "social/messages/message_input.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/TField.h"
#include "ui/mScreen.h"

namespace {
constexpr int pauseMs = 1000;
constexpr int margin = 16, roomBelow = 35;
}  // namespace

ChatTextField::ChatTextField()
    : field(make<TField>()),
      okCommand(make<Command>(mResources::agree, Action(this, &ChatTextField::send))),
      rightCommand(make<Command>(mResources::close, Action(this, &ChatTextField::deleteLastChar))) {
  field->setInputType(TField::INPUT_PLAIN);
  field->doneCommand = okCommand;
}

void ChatTextField::startChat(const Ref<ChatTab>& to) {
  to_ = to;
  field->hint = to->name;
  field->setText("");
  if (GameCanvas::getCurrentDialog()) return;
  isOpen_ = true;
  GameCanvas::clearKeyPressed();
  GameCanvas::clearKeyHold();
  layout();
  field->setFocus(true);
}

void ChatTextField::send() {
  if (!isShown()) return;
  const GameScr::ChatLine line{.to = to_, .text = field->text, .pauseMs = pauseMs};
  close();
  if (line.text.empty() || GameScr::runChatCommand(line)) return;
  if (!awaited::isPending(awaited::Question)) return GameScr::queueChatLine(line);
  // The server is about to ask something, and this may be the answer. Keep the text in the line instead of sending it
  // to all players around.
  InfoMe::showSystemMessage(mResources::pleaseWait);
  startChat(to_);
  field->setText(line.text);
}

void ChatTextField::deleteLastChar() {
  if (!isShown()) return;
  if (field->text.empty()) return close();
  field->setText(withoutLastLetter(field->text));
  field->setFocus(true);
}

void ChatTextField::close() {
  isOpen_ = false;
  field->setText("");
  field->setFocus(false);
}

void ChatTextField::closeAndKeepDraft() {
  if (!field->text.empty()) {
    // Save the draft of the messages window first; saved later, it could overwrite this one.
    TinNhan::SaveDraft();
    to_->draft = field->text;
  }
  close();
}

void ChatTextField::update() {
  if (!isShown()) return;
  layout();
  field->update();
  if (!field->isFocus && !GameCanvas::getCurrentDialog()) field->setFocus(true);
}

void ChatTextField::layout() {
  field->x = margin;
  field->width = GameCanvas::width - 2 * margin;
  field->height = mScreen::fieldHeight + 2;
  field->y = GameCanvas::height - field->height - roomBelow;
  okCommand->caption = mResources::agree;
  rightCommand->caption = field->text.empty() ? mResources::close : mResources::remove;
}

void ChatTextField::paint(mGraphics& g) {
  if (!isShown()) return;
  field->paint(g);
  if (field->text.empty()) return;  // an empty field shows the receiver as its hint
  mFont::style11->drawString(g, to_->name, field->x + 3, field->y - mFont::style11->getHeight(), mFont::LEFT);
}
