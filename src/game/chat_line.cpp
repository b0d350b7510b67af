/*
 * Decides where a line typed by the player goes, and sends it. The receiver picks the channel; a
 * public line is first offered as a command, and lines to the party or clan need one to exist.
 * What was sent is then added to the matching chat tab under the character's own name. openChat
 * opens the input line with a Sender, which leads the finished text back into onChatSubmit.
 */
#include "game/chat_line.h"

#include "Functions/Auto/Handle.h"
#include "game/panels.h"
#include "game/social_state.h"
#include "net/Service.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Party.h"

namespace {
struct Sender : IChatable {
  void onChatSubmit(const std::string& text, const std::string& receiver) override {
    GameScr::onChatSubmit(text, receiver);
  }
};

ChatTab::Type typeOf(const std::string& receiver) {
  if (receiver == mResources::publicChat[0]) return ChatTab::TYPE_PUBLIC;
  if (receiver == mResources::partyChat[0]) return ChatTab::TYPE_PARTY;
  if (receiver == mResources::worldChat[0]) return ChatTab::TYPE_WORLD;
  if (receiver == mResources::clanChat[0]) return ChatTab::TYPE_CLAN;
  return ChatTab::TYPE_PRIVATE;
}

void send(ChatTab::Type type, const std::string& text, const std::string& receiver) {
  const auto service = Service::GetCurrent();
  switch (type) {
    case ChatTab::TYPE_PUBLIC: return service->chat(text);
    case ChatTab::TYPE_PARTY: return service->chatParty(text);
    case ChatTab::TYPE_WORLD: return service->chatWorld(text);
    case ChatTab::TYPE_CLAN: return service->chatClan(text);
    default: return service->chatPrivate(receiver, text);
  }
}
}  // namespace

namespace GameScr {
void onChatSubmit(const std::string& text, const std::string& receiver) {
  if (text.empty()) return;
  const auto type = typeOf(receiver);
  // A line that was handled as a command is neither sent nor added to the chat tab.
  if (type == ChatTab::TYPE_PUBLIC && Handle::HandleChatCommand(text)) return;
  const auto own = Char::ownChar();
  // Both checks come before send, so a refused line doesn't stand in the tab as if it had been
  // said.
  if (type == ChatTab::TYPE_PARTY && getPartyMembers().isEmpty())
    return InfoMe::showSystemMessage(mResources::noPartyNow);
  if (type == ChatTab::TYPE_CLAN && own->clanName.empty()) return InfoMe::showSystemMessage(mResources::noClanNow);
  send(type, text, receiver);
  const auto tab = type == ChatTab::TYPE_PRIVATE ? ChatManager::addPrivateTab(receiver) : ChatManager::channel(type);
  ChatManager::addChatMessage(tab, own->name, text);
}

void openChat(int firstKey) {
  const auto line = ChatTextField::instance();
  const auto sender = make<Sender>();
  const std::string channel = mResources::publicChat[0];
  // A firstKey of 0 means that no key press has to be passed on to the input line.
  if (firstKey != 0) line->startChatWithKey(firstKey, sender, channel);
  else line->startChatNoKeyboard(sender, channel, true);
}
}  // namespace GameScr
