#include "social/messages/open_messages.h"

#include "social/ChatManager.h"
#include "social/TinNhan.h"

namespace {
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
