/*
 * Tracks what the messages window shows: a view, and for private talks the conversation. Opening a
 * conversation stores both, and the queries translate the stored view back into a channel. The
 * same state keeps the level and head of players by name, which portraits read after the player's
 * own character has been ruled out.
 */
#include "social/TinNhan.h"

#include <unordered_map>

#include "panel/GameScr.h"
#include "social/ChatManager.h"
#include "social/messages/views.h"
#include "world/characters/Char.h"

namespace {
constexpr int mostKnown = 500;

struct State {
  MESSAGES_STATE(TAB_FIELD)
  std::unordered_map<std::string, TinNhan::CharMeta> known;
};

// The view of each channel, by ChatTab::Type.
constexpr TinNhan::View views[] = {TinNhan::PUBLIC, TinNhan::PARTY, TinNhan::PRIVATE,
                                   TinNhan::WORLD,  TinNhan::CLAN,  TinNhan::SYSTEM};
}  // namespace

namespace TinNhan {
MESSAGES_STATE(TAB_DEFINE)

void Open(const Ref<ChatTab>& conversation) {
  // Set before the view opens, because GetShownTab() returns this tab for the PRIVATE view.
  if (conversation->type == ChatTab::TYPE_PRIVATE)
    SetPrivateTab(ChatManager::addPrivateTab(conversation->name));  // creates it again if the player has removed it
  Open(views[conversation->type]);
}

// Null for views without a channel, such as MAIL, since no row of the table maps to them.
Ref<ChatTab> GetShownTab() {
  const int view = GetView();
  if (view == PRIVATE) return GetPrivateTab();
  for (auto& tab : ChatManager::getTabs())
    if (views[tab->type] == view) return tab;
  return nullptr;
}

bool IsShowingView(View view) {
  return ClientManager::isOnScreen() && GameScr::getIsTinNhanPanel() && GetView() == view;
}

bool IsShowingChannel(const ChatTab& shown) {
  if (!IsShowingView(views[shown.type])) return false;
  // Compared by name, because a removed conversation that is opened again may be another object.
  return shown.type != ChatTab::TYPE_PRIVATE || (GetPrivateTab() && GetPrivateTab()->name == shown.name);
}

void RememberCharMeta(const std::string& name, int level, int headPart) {
  if (name.empty()) return;
  auto& known = tab<State>().known;
  // Forgets all names at once: with 500 known, the next call leaves just one.
  if (known.size() >= mostKnown) known.clear();
  auto& meta = known[name];
  if (level > 0) meta.level = level;
  if (headPart >= 0) meta.headPart = headPart;
}

CharMeta GetCharMeta(const std::string& name) {
  const auto own = Char::ownChar();
  if (own->name == name) return {own->level, own->headPart};
  const auto& known = tab<State>().known;
  const auto it = known.find(name);
  // A remembered entry wins over the map, even if its level is still 0.
  if (it != known.end()) return it->second;
  for (auto& other : GameScr::getCharsInMap())
    if (other->name == name) return {other->level, other->headPart};
  return {};
}
}  // namespace TinNhan
