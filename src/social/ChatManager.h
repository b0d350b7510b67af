#pragma once
// What was said to the running TAB's player: the channels, the conversations with single players, and what of it is
// new. Nothing of it is stored; it ends with the return to login.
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
  int lines = 1;        // that it counts for
  bool isGain = false;  // one of thousands in a night: it leaves before what happened besides
};

class ChatTab : public Object {
 public:
  enum Type { TYPE_PUBLIC, TYPE_PARTY, TYPE_PRIVATE, TYPE_WORLD, TYPE_CLAN, TYPE_SYSTEM };
  ChatTab(std::string name, Type type);
  void add(const Ref<ChatMessage>& message);  // whole messages leave when it is full, the oldest first

  const std::string name;  // the channel's title or the other player
  const Type type;
  MyVector<ChatMessage> messages;  // oldest first
  std::int64_t lastTime;           // of the last message; ms since 1970
  bool isUnread = false;
  bool isMarked = false;  // the HUD tells of its sender
  std::string draft;      // what the player has begun to write there
};

namespace ChatManager {
constexpr int mostLines = 50;  // kept of each channel and conversation, and of all in the HUD

#define CHAT_STATE(ROW)                                                 \
  ROW(bool, isWorldBlocked, setWorldBlocked, worldBlocked, false)       \
  ROW(bool, isPrivateBlocked, setPrivateBlocked, privateBlocked, false) \
  ROW(bool, hasNewClanMessage, setNewClanMessage, newClan, false)       \
  ROW(bool, hasNewPartyMessage, setNewPartyMessage, newParty, false)
CHAT_STATE(TAB_DECLARE)

int countNewSenders();         // who wrote in private and was not read
MyVector<ChatTab>& getTabs();  // the five channels, then the conversations
Ref<ChatTab> channel(ChatTab::Type type);
Ref<ChatTab> findPrivateTab(const std::string& player);  // null: none yet
Ref<ChatTab> addPrivateTab(const std::string& player);   // the one there is, or a new one
void removePrivateTab(const Ref<ChatTab>& tab);
void removeAllPrivateTabs();

// Every line that somebody has said goes through here. The same words within 0.8 seconds count once.
void addChatMessage(const Ref<ChatTab>& tab, const std::string& sender, const std::string& text,
                    const Ref<Item>& item = nullptr, const Ref<VoiceChatData>& voice = nullptr);
// The player's own line, shown at once: when the server sends it back to those around, it isn't added again.
void addOwnMessage(const Ref<ChatTab>& tab, const std::string& text, const Ref<Item>& item = nullptr,
                   const Ref<VoiceChatData>& voice = nullptr);

// Told of every line that somebody else has said, inside its TAB.
using Reader = void (*)(const ChatTab& tab, const Ref<ChatMessage>& message);
inline std::vector<Reader> readers;
}  // namespace ChatManager
