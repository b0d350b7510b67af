#include "social/chat_line.h"

#include <cstdlib>

#include "app/GameCanvas.h"
#include "app/in_world.h"
#include "auto/Handle.h"
#include "base/text.h"
#include "game/hud/hud.h"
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
constexpr std::string_view goToWord = "gt ", hideWord = "angiaodien", huntWord = "tsn";
constexpr int near = 22;
// They move the character, fight and drink, and so open no chat line; any other letter does.
constexpr std::string_view playingKeys = "asdwqep0123456789-=";
constexpr int emptyLineKey = port::Tab;

struct Sender : IChatable {
  void onChatSubmit(const std::string& text, const std::string& receiver) override {
    GameScr::onChatSubmit(text, receiver);
  }
};

Ref<ChatTab> findReceiver(const std::string& name) {
  for (auto& tab : ChatManager::getTabs())
    if (tab->type != ChatTab::TYPE_SYSTEM && tab->type != ChatTab::TYPE_PRIVATE && tab->name == name) return tab;
  return ChatManager::addPrivateTab(name);
}

// "gt 3": to the third of the other players here.
void goToPlayer(const std::string& typed) {
  const auto index = number(replaceAll(typed, goToWord, ""));
  const auto player = index ? GameScr::getCharsInMap().elementAt(*index) : nullptr;
  if (!player) return;
  const auto own = Char::ownChar();
  Handle::Notify(text("Goto: ", player->name));
  if (std::abs(own->x - player->x) <= near && std::abs(own->y - player->y) <= near) return;
  Char::stepTo(player->x, player->y);
  own->charFocus = player;
}

// True: it was an order.
bool obey(const std::string& typed, ChatTab::Type type) {
  const bool isPublic = type == ChatTab::TYPE_PUBLIC;
  if (typed.find(goToWord) != typed.npos) {
    goToPlayer(typed);
    return true;
  }
  if (typed == hideWord && !isPublic) GameScr::setInterfaceHidden(!GameScr::isInterfaceHidden());
  const bool isHunt = toLower(trim(typed)) == huntWord && (isPublic || type == ChatTab::TYPE_PARTY);
  return isHunt ? Handle::HandleChatCommand(std::string(huntWord)) : isPublic && Handle::HandleChatCommand(typed);
}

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
void onChatSubmit(const std::string& text, const std::string& receiver) {
  if (!text.empty()) say(text, findReceiver(receiver));
}

void say(const std::string& text, const Ref<ChatTab>& to) {
  if (text.empty() || obey(text, to->type)) return;
  const auto link = TinNhan::TakeLinkedItem(text);
  if (to->type == ChatTab::TYPE_PARTY && getPartyMembers().isEmpty())
    return InfoMe::showSystemMessage(mResources::noPartyNow);
  if (to->type == ChatTab::TYPE_CLAN && Char::ownChar()->clanName.empty())
    return InfoMe::showSystemMessage(mResources::noClanNow);
  send(*to, text, link);
  ChatManager::addOwnMessage(to, text, to->type == ChatTab::TYPE_WORLD ? nullptr : link.item);
}

void openChat() {
  ChatTextField::instance()->startChat(make<Sender>(), ChatManager::channel(ChatTab::TYPE_PUBLIC)->name);
}

bool openChatByKey(int key) {
  const bool writes = key > ' ' && key < port::Enter && playingKeys.find(char(key)) == playingKeys.npos;
  if ((!writes && key != emptyLineKey) || !GameCanvas::isInWorld()) return false;
  if (ChatTextField::instance()->isShown || InfoDlg::isWaiting() || GameCanvas::isLoading()) return false;
  openChat();
  return true;
}
}  // namespace GameScr
