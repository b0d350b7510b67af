// How the running TAB's player gets to the messages window, and from a name to what can be done with that player.
#include "social/messages/opening.h"
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/panel/panel_state.h"
#include "game/people/party_commands.h"
#include "game/people/person_commands.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {

// The game itself writes under a name of its own, and somebody might like to look like it.
bool isOtherPlayer(const std::string& name) {
  const auto notice = sub(mResources::serverNotice, 0, 5);
  return !name.empty() && name != Char::ownChar()->name && (notice.empty() || !name.starts_with(notice));
}

// Whose words the player has seen last: the answer in his mind is for them.
Ref<ChatTab> newest(bool ChatTab::*flag) {
  Ref<ChatTab> found;
  for (auto& tab : ChatManager::getTabs())
    if (tab->type == ChatTab::TYPE_PRIVATE && (*tab).*flag && (!found || tab->lastTime >= found->lastTime)) found = tab;
  return found;
}

}  // namespace

void GameScr::readGroupMessages() {
  const bool isClan = ChatManager::hasNewClanMessage();
  ChatManager::setNewClanMessage(false);
  ChatManager::setNewPartyMessage(false);
  TinNhan::Open(isClan ? TinNhan::CLAN : TinNhan::PARTY);
}

// ---- From the HUD
void GameScr::readPrivateMessages() {
  if (const auto talk = newest(&ChatTab::isMarked)) TinNhan::Open(talk);
  else TinNhan::Open(TinNhan::PRIVATE_LIST);
}

// With the friend who wrote last and waits for an answer, or else where it was left: also when somebody has waited
// since before the last words there. News of a channel take nobody there: he would tell all the world what he meant for
// his friend.
void GameScr::openMessages() {
  const auto talk = newest(&ChatTab::isUnread);
  const auto left = TinNhan::GetView() == TinNhan::PRIVATE ? TinNhan::GetPrivateTab() : nullptr;
  if (talk && (!left || left->lastTime <= talk->lastTime)) TinNhan::Open(talk);
  else TinNhan::Open(TinNhan::View(TinNhan::GetView()));
}

// From a name in a conversation or a list.
void GameScr::openPlayerMenu(const Value& param) {
  const auto name = param.get<std::string>();
  if (!isOtherPlayer(name)) return;
  MyVector<Command> menu;
  menu.addElement(person::whisper(name));
  menu.addElement(person::befriend(name));
  if (getIsPartyPanel()) menu.addElement(lookAtMember(name));
  if (getIsTinNhanPanel()) {
    menu.addElement(person::goTo(name));
    menu.addElement(person::look(name));
  }
  GameCanvas::getMenu()->startAt(menu);
}
