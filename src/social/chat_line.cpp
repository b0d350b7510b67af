#include "social/chat_line.h"

#include <cctype>
#include <deque>
#include <utility>
#include <vector>

#include "base/environment.h"
#include "base/text.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "platform/bilingual.h"
#include "platform/mResources.h"
#include "port/port.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/TField.h"
#include "world/Party.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
constexpr std::string_view partyHunt = "tsn";
// The digits are keys of the game, for skills and potions. The two keys beside them don't open the chat line either.
constexpr std::string_view digitRow = "0123456789-=";
constexpr int emptyLineKey = port::Tab;
// Data that the server sends this soon after a line doesn't prove that the line has arrived.
constexpr int onItsWayMs = 1000;

struct Sent {
  std::string to, words;
  std::int64_t at;
};
struct State {
  std::int64_t readyAt = 0;
  std::vector<Sent> unconfirmed;  // sent lines that the server may not have received
  std::int64_t receivedBytes = 0;
  std::deque<GameScr::ChatLine> unsent;  // chat lines that wait for the pause after the last one
  std::string gameKeys;  // keys of the game, pressed as quickly as a player types: maybe the start of a word
  std::int64_t gameKeyAt = 0;
};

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

// True if a key of the game was pressed a moment ago. The next key may then belong to the same word.
bool isStillTyping() { return steadyMs() - tab<State>().gameKeyAt < GameCanvas::quickPressMs; }

// Remembers a key of the game, because it may be the start of a chat line. Space is remembered only right after a word,
// as in "a oi".
void rememberGameKey(char key) {
  auto& s = tab<State>();
  const bool isBehindWord = isStillTyping() && !s.gameKeys.empty() && std::isalpha(s.gameKeys.back());
  if (!isStillTyping() || (key == ' ' && !isBehindWord)) s.gameKeys.clear();
  if (key != ' ' || isBehindWord) s.gameKeys += key;
  s.gameKeyAt = steadyMs();
}
std::string takeGameKeys() {
  const auto keys = std::exchange(tab<State>().gameKeys, "");
  return isStillTyping() ? keys : "";
}

bool hasReceivers(const ChatTab& to) {
  const bool isAlone = to.type == ChatTab::TYPE_PARTY && GameScr::getPartyMembers().isEmpty();
  const bool isClanless = to.type == ChatTab::TYPE_CLAN && Char::ownChar()->clanName.empty();
  if (isAlone || isClanless) InfoMe::showSystemMessage(isAlone ? mResources::noPartyNow : mResources::noClanNow);
  return !isAlone && !isClanless;
}

void sendNext() {
  auto& unsent = tab<State>().unsent;
  if (unsent.empty() || GameScr::msToNextLine() > 0) return;
  const auto next = unsent.front();
  unsent.pop_front();
  GameScr::pauseChat(next.pauseMs);
  if (!hasReceivers(*next.to)) return;
  send(*next.to, next.text, TinNhan::CheckLink(next.linked, next.text));
  tab<State>().unconfirmed.push_back({next.to->name, next.text, steadyMs()});
}

void forgetArrivedLines() {
  auto& s = tab<State>();
  const auto received = Session_ME::GetCurrent()->getReceivedBytes();
  if (std::exchange(s.receivedBytes, received) == received) return;
  std::erase_if(s.unconfirmed, [](auto& line) { return steadyMs() > line.at + onItsWayMs; });
}

const At moments[] = {{Moment::TabTick, "chat lines", sendNext},
                      {Moment::TabTick, "lines that have arrived", forgetArrivedLines}};
}  // namespace

namespace GameScr {
bool runChatCommand(const ChatLine& line) {
  const bool isCommandChannel = line.to->type == ChatTab::TYPE_PUBLIC ||
                                (line.to->type == ChatTab::TYPE_PARTY && toLower(trim(line.text)) == partyHunt);
  return isCommandChannel && runCommand(line.text);
}
void queueChatLine(const ChatLine& line) {
  if (runChatCommand(line) || !hasReceivers(*line.to)) return;
  const auto item = TinNhan::CheckLink(line.linked, line.text).item;
  // Show the line at once, even if it has to wait. Otherwise the player thinks that it is lost and types it again.
  ChatManager::addOwnMessage(line.to, line.text, line.to->type == ChatTab::TYPE_WORLD ? nullptr : item);
  tab<State>().unsent.push_back(line);
  sendNext();
}
bool hasUnsentLines() { return Session_ME::isCurrentConnected() && !tab<State>().unsent.empty(); }
Routine waitUntilSent() {
  const auto isAllSent = [] { return !hasUnsentLines() && !Session_ME::GetCurrent()->isSending(); };
  co_await until(isAllSent, longestSendMs);
}
void reportUnsentLines() {
  forgetArrivedLines();
  auto& s = tab<State>();
  for (auto& line : std::exchange(s.unsent, {})) s.unconfirmed.push_back({line.to->name, line.text, steadyMs()});
  for (auto& [to, words, at] : std::exchange(s.unconfirmed, {}))
    InfoMe::showSystemMessage(
        text(bilingual("Mất kết nối, có thể chưa đến ", "Link lost, maybe not heard by "), to, ": ", words));
}
std::int64_t msToNextLine() { return tab<State>().readyAt - steadyMs(); }
void pauseChat(int ms) { tab<State>().readyAt = steadyMs() + ms; }

bool isSpaceInTypedText() { return isStillTyping() && tab<State>().gameKeys.ends_with(' '); }

void openChat() { ChatTextField::instance()->startChat(ChatManager::channel(ChatTab::TYPE_PUBLIC)); }

bool openChatByKey(int key) {
  const bool writes = key >= ' ' && key < port::Enter;
  const auto line = ChatTextField::instance();
  if ((!writes && key != emptyLineKey) || !GameCanvas::isInWorld() || line->isShown()) return false;
  const bool isForGame = GameCanvas::isGameKey(std::tolower(key)) || digitRow.find(char(key)) != digitRow.npos;
  if (writes && isForGame) return rememberGameKey(char(key)), false;
  openChat();
  if (!writes) return true;
  const auto keys = takeGameKeys();  // the keys before this letter may belong to the word
  line->field->setText(awaited::isPending(awaited::Question) ? keys : keys.substr(keys.find_last_of(digitRow) + 1));
  return true;
}

std::string takeTypedAhead() {
  if (!awaited::isPending(awaited::Question)) return "";
  const auto line = ChatTextField::instance();
  const auto typed = line->isShown() ? line->field->text : takeGameKeys();
  line->close();
  return typed;
}
}  // namespace GameScr
