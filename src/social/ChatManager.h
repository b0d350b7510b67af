#pragma once
// The chat of the current account: the messages of all channels and private conversations, and which of them are
// unread. The chat isn't saved. It ends when the account leaves the game or changes its character, but not when the
// account reconnects. Blocked channels stay blocked.
#include <string>
#include <vector>

#include "base/MyVector.h"
#include "tabs/tab.h"

class Item;
class VoiceChatData;

struct ChatMessage : Object {
  std::string sender, text;  // without a sender: a notice of the game
  Ref<Item> item;
  Ref<VoiceChatData> voice;
  int lines = 1;  // height of the message, counted against mostLines
  // A notice of gained experience, money or items. A full channel drops these before most other messages, because a
  // night brings thousands of them.
  bool isGain = false;
};

class ChatTab : public Object {
 public:
  enum Type { TYPE_PUBLIC, TYPE_PARTY, TYPE_PRIVATE, TYPE_WORLD, TYPE_CLAN, TYPE_SYSTEM };
  ChatTab(std::string name, Type type);
  void add(const Ref<ChatMessage>& message);  // removes older messages when the channel is full

  const std::string name;  // title of the channel, or name of the other player
  const Type type;
  MyVector<ChatMessage> messages;  // oldest first
  std::int64_t lastTime;           // time of the last message, or of the creation; ms since 1970
  bool isUnread = false;
  bool isReportedByHud = false;  // has a new private message, which the HUD reports
  std::string draft;             // text that the player has typed but not sent
};

namespace ChatManager {
constexpr int mostLines = 50;  // kept for each channel and conversation, and in the chat box of the HUD

#define CHAT_STATE(ROW)                                                 \
  ROW(bool, isWorldBlocked, setWorldBlocked, worldBlocked, false)       \
  ROW(bool, isPrivateBlocked, setPrivateBlocked, privateBlocked, false) \
  ROW(bool, hasNewClanMessage, setNewClanMessage, newClan, false)       \
  ROW(bool, hasNewPartyMessage, setNewPartyMessage, newParty, false)
CHAT_STATE(TAB_DECLARE)

int countNewSenders();         // players whose new private messages the HUD reports
MyVector<ChatTab>& getTabs();  // the five channels, then the private conversations
Ref<ChatTab> channel(ChatTab::Type type);
Ref<ChatTab> findPrivateTab(const std::string& player);  // null: none yet
Ref<ChatTab> addPrivateTab(const std::string& player);   // finds the conversation or creates it
void removePrivateTab(const Ref<ChatTab>& tab);
void removeAllPrivateTabs();

// Adds a received message. A message that repeats the last one within 0.8 seconds is ignored.
void addChatMessage(const Ref<ChatTab>& tab, const std::string& sender, const std::string& text,
                    const Ref<Item>& item = nullptr, const Ref<VoiceChatData>& voice = nullptr);
// Adds a message of the player when it is sent. If the server sends it back to the player, it isn't added again.
void addOwnMessage(const Ref<ChatTab>& tab, const std::string& text, const Ref<Item>& item = nullptr,
                   const Ref<VoiceChatData>& voice = nullptr);

// Called for each received or sent message that isn't blocked, in the account that has received or sent it.
using Listener = void (*)(const Ref<ChatTab>& tab, const Ref<ChatMessage>& message);
inline std::vector<Listener> listeners;
}  // namespace ChatManager
