#include "social/messages/open_messages.h"

#include "base/text.h"
#include "game/people/party_commands.h"
#include "game/people/people_panels.h"
#include "game/people/person_commands.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
// False for the player's own name and for the server's name. Names that begin like the server's are refused too,
// because a player may imitate it.
bool isOtherPlayer(const std::string& name) {
  const auto notice = sub(mResources::serverNotice, 0, 5);
  return !name.empty() && name != Char::ownChar()->name && (notice.empty() || !name.starts_with(notice));
}

// Of the private conversations whose flag is set, the one with the latest message. The player has probably just seen
// that message and wants to answer it.
Ref<ChatTab> newest(bool ChatTab::*flag) {
  Ref<ChatTab> found;
  for (auto& tab : ChatManager::getTabs())
    if (tab->type == ChatTab::TYPE_PRIVATE && (*tab).*flag && (!found || tab->lastTime >= found->lastTime)) found = tab;
  return found;
}
}  // namespace

void GameScr::openMail() { TinNhan::Open(TinNhan::MAIL); }

void GameScr::readGroupMessages() {
  const bool isClan = ChatManager::hasNewClanMessage();
  ChatManager::setNewClanMessage(false);
  ChatManager::setNewPartyMessage(false);
  TinNhan::Open(isClan ? TinNhan::CLAN : TinNhan::PARTY);
}

void GameScr::readPrivateMessages() {
  if (const auto talk = newest(&ChatTab::isReportedByHud)) TinNhan::Open(talk);
  else TinNhan::Open(TinNhan::PRIVATE_LIST);
}

// Opens the latest unread private conversation, or else the last view. If the last view was a private conversation
// with a newer message, opens that one. Unread channels are left out; otherwise the player would type a private answer
// into a public channel.
void GameScr::openMessages() {
  const auto talk = newest(&ChatTab::isUnread);
  const auto left = TinNhan::GetView() == TinNhan::PRIVATE ? TinNhan::GetPrivateTab() : nullptr;
  if (talk && (!left || left->lastTime <= talk->lastTime)) TinNhan::Open(talk);
  else TinNhan::Open(TinNhan::View(TinNhan::GetView()));
}

// param: name of the other player.
void GameScr::openPlayerMenu(const Value& param) {
  const auto name = param.get<std::string>();
  if (!isOtherPlayer(name)) return;
  MyVector<Command> menu;
  menu.addElement(person::whisper(name));
  menu.addElement(person::befriend(name));
  if (getIsPartyPanel()) menu.addElement(lookAtMember(name));
  if (getIsTinNhanPanel()) {
    menu.addElement(person::goTo(name));
    menu.addElement(person::showInfo(name));
  }
  GameCanvas::getMenu()->startAt(menu);
}
