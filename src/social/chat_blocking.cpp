/*
 * Offers two switches, for world chat and private messages, whose captions carry their current
 * state.
 */
#include "social/chat_blocking.h"

#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/canvas_dialogs.h"

namespace {
void blockWorld();
void blockPrivate();

std::string caption(const std::string& what, bool isBlocked) {
  return what + (isBlocked ? mResources::on : mResources::off);
}
std::string worldCaption() { return caption(mResources::blockWorldChat, ChatManager::isWorldBlocked()); }
std::string privateCaption() { return caption(mResources::blockPrivateChat, ChatManager::isPrivateBlocked()); }

void blockWorld() {
  ChatManager::setWorldBlocked(!ChatManager::isWorldBlocked());
  // The caption is built after the switch, so the dialog confirms the new state.
  GameCanvas::startOKDlg(worldCaption());
}
void blockPrivate() {
  ChatManager::setPrivateBlocked(!ChatManager::isPrivateBlocked());
  GameCanvas::startOKDlg(privateCaption());
}
}  // namespace

void GameScr::openChatBlocking() {
  // Both captions are made anew here, so that each opening of the menu shows the state of that
  // moment.
  GameCanvas::showMenu({make<Command>(worldCaption(), blockWorld), make<Command>(privateCaption(), blockPrivate)});
}
