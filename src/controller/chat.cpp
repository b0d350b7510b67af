// Chat messages: on the map, private, and those of the party, the clan and the world.
#include "auto/steps/PartyHunt.h"
#include "auto/steps/hunt_order.h"
#include "base/text.h"
#include "game/people/people.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/mFont.h"
#include "requests/commands.h"
#include "screen/hud/Info.h"
#include "social/ChatManager.h"
#include "social/ChatPopup.h"
#include "social/TinNhan.h"
#include "social/VoiceChatData.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
constexpr int bubbleTicks = 100, tickerTicks = 80;
constexpr int longestBubble = 100;  // letters; a longer text would hide the game, and the chat shows it in full

// ---- Attachments of a chat line
Ref<Item> readItem(myReader& in) {
  auto item = make<Item>();
  item->template_ = ItemTemplates::getTemplate(in.readShort());
  item->uiKind = Item::BAG;
  item->quantity = in.readInt();
  item->isLock = in.readBoolean();
  item->upgrade = in.readByte();
  item->tier = in.readByte();
  item->expires = in.readLong();
  item->sellPrice = in.readInt();
  item->options = readItemOptions(in);
  return item->template_ ? item : nullptr;
}

// Reads the voice message of a line. Null if there is none, or if its length is wrong.
Ref<VoiceChatData> readVoiceAttachment(myReader& in) {
  // In bytes. smallest: codec, duration and length, without the sound. longest: the sound alone.
  constexpr int smallest = 5, longest = 64000;
  if (in.readByte() != 1 || in.available() < smallest) return nullptr;
  const int codec = in.readByte(), durationMs = in.readShort(), length = in.readUnsignedShort();
  if (length < 1 || length > longest || length > in.available()) return nullptr;
  return make<VoiceChatData>(codec, durationMs, in.readBytes(length));
}

// ---- Lines
// Adds a line to the chat. Reads what follows the text in the message: the sender's level and head, an item, a voice
// message. Older servers send less.
void addLine(const Ref<ChatTab>& tab, const std::string& sender, const std::string& words, Message& m) {
  auto& in = m.reader();
  const bool hasLooks = in.available() >= 4;
  const int level = hasLooks ? in.readShort() : 0, headPart = hasLooks ? in.readShort() : -1;
  TinNhan::RememberCharMeta(sender, level, headPart);
  const auto item = in.readByte() == 1 ? readItem(in) : nullptr;
  ChatManager::addChatMessage(tab, sender, words, item, readVoiceAttachment(in));
}

void onMapChat(Message& m) {
  const int id = m.reader().readInt();
  const auto words = m.reader().readUTF();
  const bool isLoud = m.reader().readByte() != 0;
  const auto speaker = findOwnOrPlayer(id);
  const auto shown = length(words) > longestBubble ? sub(words, 0, longestBubble) + "..." : words;
  if (speaker) ChatPopup::addChatPopup(shown, bubbleTicks, speaker, isLoud);
  const bool isNamed = speaker && !speaker->name.empty();
  addLine(ChatManager::channel(ChatTab::TYPE_PUBLIC), isNamed ? speaker->name : text("ID ", id), words, m);
}

void onPrivateChat(Message& m) {
  const auto sender = m.reader().readUTF(), words = m.reader().readUTF();
  const auto tab = ChatManager::addPrivateTab(sender);
  addLine(tab, sender, words, m);
  const bool isSeen = TinNhan::IsShowingView(TinNhan::PRIVATE_LIST) || TinNhan::IsShowingChannel(*tab);
  if (!isSeen && !ChatManager::isPrivateBlocked()) tab->isReportedByHud = true;
}

void onWorldChat(Message& m) {
  const auto sender = m.reader().readUTF(), words = m.reader().readUTF();
  addLine(ChatManager::channel(ChatTab::TYPE_WORLD), sender, words, m);
  if (!ChatManager::isWorldBlocked()) Info::addInfo(text(sender, ": ", words), tickerTicks, mFont::style4);
}

void onPartyChat(Message& m) {
  const auto sender = m.reader().readUTF(), words = m.reader().readUTF();
  // A hunt order isn't shown, whoever sends it.
  if (PartyHunt::HandleOrder(sender, words) || HuntOrder::read(words)) return;
  addLine(ChatManager::channel(ChatTab::TYPE_PARTY), sender, words, m);
  if (!TinNhan::IsShowingView(TinNhan::PARTY)) ChatManager::setNewPartyMessage(true);
}

void onClanChat(Message& m) {
  const auto sender = m.reader().readUTF(), words = m.reader().readUTF();
  addLine(ChatManager::channel(ChatTab::TYPE_CLAN), sender, words, m);
  if (!TinNhan::IsShowingView(TinNhan::CLAN)) ChatManager::setNewClanMessage(true);
}

const Incoming rows({{Cmd::MapChat, onMapChat},
                     {Cmd::PrivateChat, onPrivateChat},
                     {Cmd::WorldChat, onWorldChat},
                     {Cmd::PartyChat, onPartyChat},
                     {Cmd::ClanChat, onClanChat}});
}  // namespace
