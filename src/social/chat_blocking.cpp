// The menu in which the player silences the world channel or private messages.
#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/panel/actions.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "ui/Command.h"

namespace {
enum Action { openMenu = 12006, blockWorld = 120061, blockPrivate = 120062 };

std::string caption(const std::string& what, bool isBlocked) {
  return what + (isBlocked ? mResources::on : mResources::off);
}
std::string worldCaption() { return caption(mResources::blockWorldChat, ChatManager::isWorldBlocked()); }
std::string privateCaption() { return caption(mResources::blockPrivateChat, ChatManager::isPrivateBlocked()); }

void showMenu(const Value&) {
  GameCanvas::showMenu({make<Command>(worldCaption(), blockWorld), make<Command>(privateCaption(), blockPrivate)});
}

const Actions rows{{openMenu, showMenu},
                   {blockWorld,
                    [](auto&) {
                      ChatManager::setWorldBlocked(!ChatManager::isWorldBlocked());
                      GameCanvas::startOKDlg(worldCaption());
                    }},
                   {blockPrivate, [](auto&) {
                      ChatManager::setPrivateBlocked(!ChatManager::isPrivateBlocked());
                      GameCanvas::startOKDlg(privateCaption());
                    }}};
}  // namespace
