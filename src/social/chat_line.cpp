#include "social/chat_line.h"

#include "app/GameCanvas.h"
#include "app/in_world.h"
#include "auto/Handle.h"
#include "base/text.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "platform/mResources.h"
#include "port/port.h"
#include "requests/Service.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "social/messages/typing.h"
#include "ui/InfoDlg.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Party.h"

namespace {
constexpr std::string_view huntWord = "tsn";
// They move the character, fight and drink, and so open no chat line; any other letter does.
constexpr std::string_view playingKeys = "asdwqep0123456789-=";
constexpr int emptyLineKey = port::Tab;

void send(const ChatTab& to, const std::string& text, const TinNhan::LinkedItem& link) {
  const auto service = Service::GetCurrent();
  const bool hasItem = bool(link.item);
  switch (to.type) {
    case ChatTab::TYPE_PUBLIC: return service->chat(text, hasItem, link.list, link.index);
    case ChatTab::TYPE_PARTY: return service->chatParty(text, hasItem, link.list, link.index);
    case ChatTab::TYPE_WORLD: return service->chatWorld(text);
    case ChatTab::TYPE_CLAN: return service->chatClan(text, hasItem, link.list, link.index);
    case ChatTab::TYPE_PRIVATE: return service->chatPrivate(to.name, text, hasItem, link.list, link.index);
    case ChatTab::TYPE_SYSTEM: return;
  }
}
}  // namespace

namespace GameScr {
// Orders are given to those around, the group hunt's also to the party.
bool obey(const std::string& typed, const ChatTab& to) {
  const bool isHeard =
      to.type == ChatTab::TYPE_PUBLIC || (to.type == ChatTab::TYPE_PARTY && toLower(trim(typed)) == huntWord);
  return isHeard && Handle::HandleChatCommand(typed);
}

void say(const std::string& text, const Ref<ChatTab>& to) {
  const auto link = TinNhan::TakeLinkedItem(text);
  if (to->type == ChatTab::TYPE_PARTY && getPartyMembers().isEmpty())
    return InfoMe::showSystemMessage(mResources::noPartyNow);
  if (to->type == ChatTab::TYPE_CLAN && Char::ownChar()->clanName.empty())
    return InfoMe::showSystemMessage(mResources::noClanNow);
  send(*to, text, link);
  ChatManager::addOwnMessage(to, text, to->type == ChatTab::TYPE_WORLD ? nullptr : link.item);
}

void openChat() { ChatTextField::instance()->startChat(ChatManager::channel(ChatTab::TYPE_PUBLIC)); }

bool openChatByKey(int key) {
  const bool writes = key > ' ' && key < port::Enter && playingKeys.find(char(key)) == playingKeys.npos;
  if ((!writes && key != emptyLineKey) || !GameCanvas::isInWorld()) return false;
  if (ChatTextField::instance()->isShown() || InfoDlg::isWaiting() || GameCanvas::isLoading()) return false;
  openChat();
  return true;
}
}  // namespace GameScr
