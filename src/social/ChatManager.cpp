#include "social/ChatManager.h"

#include <algorithm>
#include <deque>

#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "social/TinNhan.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
constexpr int lineWidth = 500, repeatMs = 800;
constexpr int echoMs = 120000;  // the server may send a line back this late, because lines wait before they are sent
constexpr int replyMs = 10000;  // for this long after a private message, a toast can be the server's reply to it
constexpr std::size_t mostEchoes = 20;
constexpr int mostConversations = 100;

// A sent message that the server may send back.
struct Echo {
  std::string said;
  std::int64_t until;
};

struct State {
  CHAT_STATE(TAB_FIELD)
  MyVector<ChatTab> tabs;
  std::string lastSaid;
  std::int64_t lastTime = 0;
  std::deque<Echo> echoes;

  void reset() {  // keeps what the player has blocked
    const bool wasWorldBlocked = worldBlocked, wasPrivateBlocked = privateBlocked;
    *this = State();
    worldBlocked = wasWorldBlocked;
    privateBlocked = wasPrivateBlocked;
  }
};

// A blocked message is still added to its channel, but the player isn't told of it. Notices of the server arrive on the
// world channel and can't be blocked.
bool isBlocked(const ChatTab& tab, const std::string& sender) {
  if (sender == Char::ownChar()->name || sender == mResources::serverNotice) return false;
  return (tab.type == ChatTab::TYPE_PRIVATE && ChatManager::isPrivateBlocked()) ||
         (tab.type == ChatTab::TYPE_WORLD && ChatManager::isWorldBlocked());
}

bool isRepeated(const std::string& said) {
  auto& s = tab<State>();
  const auto now = mSystem::currentTimeMillis();
  if (said == s.lastSaid && now - s.lastTime < repeatMs) return true;
  s.lastSaid = said;
  s.lastTime = now;
  return false;
}

bool isEcho(const std::string& said) {
  auto& echoes = tab<State>().echoes;
  const auto now = mSystem::currentTimeMillis();
  std::erase_if(echoes, [&](auto& echo) { return echo.until < now; });
  const auto it = std::ranges::find(echoes, said, &Echo::said);
  if (it == echoes.end()) return false;
  echoes.erase(it);
  return true;
}

void expectEcho(const std::string& said) {
  auto& echoes = tab<State>().echoes;
  echoes.push_back({said, mSystem::currentTimeMillis() + echoMs});
  if (echoes.size() > mostEchoes) echoes.pop_front();
}

std::string messageKey(const ChatTab& tab, const std::string& sender, const std::string& said) {
  return text(int(tab.type), tab.name, "\n", sender, "\n", said);
}

// If the text is longer than a channel may be, only its end is kept.
Ref<ChatMessage> newMessage(const std::string& sender, const std::string& text) {
  auto message = make<ChatMessage>();
  const int room = ChatManager::mostLines - !sender.empty();
  auto lines = mFont::style10->splitToList(text, lineWidth);
  message->sender = sender;
  message->text = text;
  if (lines.size() > room) {
    message->text.clear();
    for (int i = lines.size() - room; i < lines.size(); i++)
      message->text += (message->text.empty() ? "" : "\n") + lines.elementAt(i);
  }
  message->lines = std::min(lines.size(), room) + !sender.empty();
  return message;
}

void add(const Ref<ChatTab>& tab, const std::string& sender, const std::string& said, const Ref<Item>& item,
         const Ref<VoiceChatData>& voice) {
  const auto message = newMessage(sender, said);
  message->item = item;
  message->voice = voice;
  tab->add(message);
  if (isBlocked(*tab, sender)) return;
  for (auto listener : ChatManager::listeners) listener(tab, message);
}

// True if the toast is probably the server's reply to a private message, for example that the receiver is offline.
bool isReply(const ChatTab& tab, const std::string& toast) {
  return tab.type == ChatTab::TYPE_PRIVATE && !tab.messages.isEmpty() &&
         tab.messages.lastElement()->sender == Char::ownChar()->name &&
         mSystem::currentTimeMillis() - tab.lastTime < replyMs && toast.find(tab.name) != toast.npos;
}

// The conversation to remove when there are too many: the one whose last message is the oldest. Conversations that the
// player has answered are removed only if there are no others. The one that the messages window shows, or has shown
// last, stays.
Ref<ChatTab> conversationToRemove() {
  const auto isAnswered = [](const ChatTab& tab) {
    return std::ranges::count(tab.messages, Char::ownChar()->name, &ChatMessage::sender) > 0;
  };
  Ref<ChatTab> least;
  for (auto& tab : ChatManager::getTabs()) {
    if (tab->type != ChatTab::TYPE_PRIVATE || tab == TinNhan::GetPrivateTab()) continue;
    if (!least || std::pair(isAnswered(*tab), tab->lastTime) < std::pair(isAnswered(*least), least->lastTime))
      least = tab;
  }
  return least;
}

// The message to remove from a full channel: a notice whose text has come again since, or else a notice of a gain, or
// else the oldest message.
Ref<ChatMessage> messageToRemove(const MyVector<ChatMessage>& messages) {
  const auto isRepeated = [&](auto& m) {
    return m->sender.empty() && std::ranges::count(messages, m->text, &ChatMessage::text) > 1;
  };
  auto it = std::ranges::find_if(messages, isRepeated);
  if (it == messages.end()) it = std::ranges::find_if(messages, [](auto& m) { return m->isGain; });
  return it == messages.end() ? messages.firstElement() : *it;
}

const bool listens = [] {
  InfoMe::listeners.push_back([](const std::string& toast, bool isGain) {
    const auto notice = newMessage("", toast);
    notice->isGain = isGain;
    for (auto& tab : ChatManager::getTabs())
      if (tab->type == ChatTab::TYPE_SYSTEM || isReply(*tab, toast)) tab->add(notice);
  });
  return true;
}();
}  // namespace

ChatTab::ChatTab(std::string name, Type type)
    : name(std::move(name)), type(type), lastTime(mSystem::currentTimeMillis()) {}

void ChatTab::add(const Ref<ChatMessage>& message) {
  lastTime = mSystem::currentTimeMillis();
  messages.addElement(message);
  int lines = 0;
  for (auto& m : messages) lines += m->lines;
  while (lines > ChatManager::mostLines && messages.size() > 1) {
    const auto removed = messageToRemove(messages);
    lines -= removed->lines;
    messages.removeElement(removed);
  }
}

namespace ChatManager {
int countNewSenders() {
  return int(std::ranges::count_if(getTabs(), [](auto& tab) { return tab->isReportedByHud; }));
}
CHAT_STATE(TAB_DEFINE)

MyVector<ChatTab>& getTabs() {
  auto& tabs = tab<State>().tabs;
  if (!tabs.isEmpty()) return tabs;
  tabs.addElement(make<ChatTab>("Hệ Thống", ChatTab::TYPE_SYSTEM));
  tabs.addElement(make<ChatTab>(mResources::publicChat[0], ChatTab::TYPE_PUBLIC));
  tabs.addElement(make<ChatTab>(mResources::partyChat[0], ChatTab::TYPE_PARTY));
  tabs.addElement(make<ChatTab>(mResources::worldChat[0], ChatTab::TYPE_WORLD));
  tabs.addElement(make<ChatTab>(mResources::clanChat[0], ChatTab::TYPE_CLAN));
  return tabs;
}

Ref<ChatTab> channel(ChatTab::Type type) {
  return *std::ranges::find_if(getTabs(), [=](auto& tab) { return tab->type == type; });
}

Ref<ChatTab> findPrivateTab(const std::string& player) {
  for (auto& tab : getTabs())
    if (tab->type == ChatTab::TYPE_PRIVATE && tab->name == player) return tab;
  return nullptr;
}

Ref<ChatTab> addPrivateTab(const std::string& player) {
  if (auto tab = findPrivateTab(player)) return tab;
  const auto count = std::ranges::count(getTabs(), ChatTab::TYPE_PRIVATE, [](auto& tab) { return tab->type; });
  if (count >= mostConversations) removePrivateTab(conversationToRemove());
  auto tab = make<ChatTab>(player, ChatTab::TYPE_PRIVATE);
  getTabs().addElement(tab);
  return tab;
}

void removePrivateTab(const Ref<ChatTab>& tab) {
  if (!tab || tab->type != ChatTab::TYPE_PRIVATE) return;
  if (TinNhan::GetPrivateTab() == tab) TinNhan::SetPrivateTab(nullptr);
  getTabs().removeElement(tab);
}

void removeAllPrivateTabs() {
  for (auto& tab : getTabs().copy()) removePrivateTab(tab);
}

void addChatMessage(const Ref<ChatTab>& tab, const std::string& sender, const std::string& said, const Ref<Item>& item,
                    const Ref<VoiceChatData>& voice) {
  const bool isOwn = sender == Char::ownChar()->name;
  const auto id = messageKey(*tab, sender, said);
  if ((isOwn && isEcho(id)) || isRepeated(id)) return;
  add(tab, sender, said, item, voice);
  if (!isOwn && !isBlocked(*tab, sender) && !TinNhan::IsShowingChannel(*tab)) tab->isUnread = true;
}

void addOwnMessage(const Ref<ChatTab>& tab, const std::string& said, const Ref<Item>& item,
                   const Ref<VoiceChatData>& voice) {
  const auto& own = Char::ownChar()->name;
  const auto id = messageKey(*tab, own, said);
  expectEcho(id);
  if (!isRepeated(id)) add(tab, own, said, item, voice);
}
}  // namespace ChatManager
