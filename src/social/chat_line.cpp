#include "social/chat_line.h"

#include <cctype>
#include <deque>
#include <utility>
#include <vector>

#include "app/GameCanvas.h"
#include "auto/Handle.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/people/social_state.h"
#include "game/screen/GameScr.h"
#include "net/Session_ME.h"
#include "platform/bilingual.h"
#include "platform/mResources.h"
#include "port/port.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "social/ChatManager.h"
#include "social/ChatTextField.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Party.h"

namespace {
constexpr std::string_view huntWord = "tsn";
// Letters and digits that are keys of the game: they walk, fight or use potions. All other letters open the chat line.
constexpr std::string_view playingLetters = "asdwqep ", playingDigits = "0123456789-=";
constexpr int emptyLineKey = port::Tab;
// Data that the server sends this soon after a line doesn't prove that the line has arrived.
constexpr int onItsWayMs = 1000;

struct Sent {
  std::string to, words;
  std::int64_t at;
};
struct State {
  std::int64_t readyAt = 0;
  std::vector<Sent> unheard;  // sent lines that may be lost, because the connection may have been dead already
  std::int64_t receivedBytes = 0;
  std::deque<GameScr::Said> unsent;  // chat lines that wait for the pause after the last one
  std::string played;  // keys of the game that were pressed as quickly as a player types: maybe the start of a word
  std::int64_t playedAt = 0;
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

bool isQuick() { return steadyMs() - tab<State>().playedAt < GameCanvas::quickPressMs; }

// Remembers a key of the game, because it may be the start of a chat line. Space is remembered only right after a word,
// as in "a oi".
void play(char key) {
  auto& s = tab<State>();
  const bool isBehindWord = isQuick() && !s.played.empty() && std::isalpha(s.played.back());
  if (!isQuick() || (key == ' ' && !isBehindWord)) s.played.clear();
  if (key != ' ' || isBehindWord) s.played += key;
  s.playedAt = steadyMs();
}
std::string takePlayed() {
  const auto played = std::exchange(tab<State>().played, "");
  return isQuick() ? played : "";
}

bool hasHearers(const ChatTab& to) {
  const bool isAlone = to.type == ChatTab::TYPE_PARTY && GameScr::getPartyMembers().isEmpty();
  const bool isClanless = to.type == ChatTab::TYPE_CLAN && Char::ownChar()->clanName.empty();
  if (isAlone || isClanless) InfoMe::showSystemMessage(isAlone ? mResources::noPartyNow : mResources::noClanNow);
  return !isAlone && !isClanless;
}

void sayNext() {
  auto& unsent = tab<State>().unsent;
  if (unsent.empty() || GameScr::msToNextLine() > 0) return;
  const auto next = unsent.front();
  unsent.pop_front();
  GameScr::pauseChat(next.pauseMs);
  if (!hasHearers(*next.to)) return;
  send(*next.to, next.text, TinNhan::CheckLink(next.linked, next.text));
  tab<State>().unheard.push_back({next.to->name, next.text, steadyMs()});
}

void forgetHeard() {
  auto& s = tab<State>();
  const auto received = Session_ME::GetCurrent()->getReceivedBytes();
  if (std::exchange(s.receivedBytes, received) == received) return;
  std::erase_if(s.unheard, [](auto& line) { return steadyMs() > line.at + onItsWayMs; });
}

const At moments[] = {{Moment::TabTick, "chat lines", sayNext},
                      {Moment::TabTick, "lines that were heard", forgetHeard}};
}  // namespace

namespace GameScr {
bool runChatCommand(const Said& said) {
  const bool isHeard = said.to->type == ChatTab::TYPE_PUBLIC ||
                       (said.to->type == ChatTab::TYPE_PARTY && toLower(trim(said.text)) == huntWord);
  return isHeard && Handle::HandleChatCommand(said.text);
}
void queueChatLine(const Said& said) {
  if (runChatCommand(said) || !hasHearers(*said.to)) return;
  const auto item = TinNhan::CheckLink(said.linked, said.text).item;
  // Show the line at once, even if it has to wait. Otherwise the player thinks that it is lost and types it again.
  ChatManager::addOwnMessage(said.to, said.text, said.to->type == ChatTab::TYPE_WORLD ? nullptr : item);
  tab<State>().unsent.push_back(said);
  sayNext();
}
bool hasUnsentLines() { return Session_ME::isCurrentConnected() && !tab<State>().unsent.empty(); }
Routine waitUntilSent() {
  const auto isAllSaid = [] { return !hasUnsentLines() && !Session_ME::GetCurrent()->isSending(); };
  co_await until(isAllSaid, longestGoodbyeMs);
}
void reportUnsentLines() {
  forgetHeard();
  auto& s = tab<State>();
  for (auto& said : std::exchange(s.unsent, {})) s.unheard.push_back({said.to->name, said.text, steadyMs()});
  for (auto& [to, words, at] : std::exchange(s.unheard, {}))
    InfoMe::showSystemMessage(
        text(bilingual("Mất kết nối, có thể chưa đến ", "Link lost, maybe not heard by "), to, ": ", words));
}
std::int64_t msToNextLine() { return tab<State>().readyAt - steadyMs(); }
void pauseChat(int ms) { tab<State>().readyAt = steadyMs() + ms; }

bool isSpaceOfLine() { return isQuick() && tab<State>().played.ends_with(' '); }

void openChat() { ChatTextField::instance()->startChat(ChatManager::channel(ChatTab::TYPE_PUBLIC)); }

bool openChatByKey(int key) {
  const bool writes = key >= ' ' && key < port::Enter;
  const auto line = ChatTextField::instance();
  if ((!writes && key != emptyLineKey) || !GameCanvas::isInWorld() || line->isShown()) return false;
  const auto isOneOf = [=](std::string_view keys) { return keys.find(char(std::tolower(key))) != keys.npos; };
  if (writes && (isOneOf(playingLetters) || isOneOf(playingDigits))) return play(char(key)), false;
  openChat();
  if (!writes) return true;
  const auto played = takePlayed();  // the keys before this letter may belong to the word
  line->field->setText(awaited::is(awaited::Question) ? played : played.substr(played.find_last_of(playingDigits) + 1));
  return true;
}

std::string takeTypedAhead() {
  if (!awaited::is(awaited::Question)) return "";
  const auto line = ChatTextField::instance();
  const auto typed = line->isShown() ? line->field->text : takePlayed();
  line->close();
  return typed;
}
}  // namespace GameScr
