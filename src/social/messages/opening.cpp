// How the running TAB's player gets to the messages window, and from a name to what can be done with that player.
#include <algorithm>

#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/hud/news.h"
#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/people/person_commands.h"
#include "platform/mResources.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
enum Action {
  OpenTab = 12001,
  OpenFriends = 12003,
  WhisperToFocus = 12004,
  PlayerMenu = 12009,
  CloseTab = 120051,
  LookAtMember = 110804
};
constexpr int openingTicks = 10;  // the tap that has opened the menu doesn't close it

void openTab(const Value& index) {
  if (auto tab = ChatManager::getTabs().elementAt(index.get<int>(-1))) TinNhan::Open(tab);
}

void whisper(const Value& name) {
  const auto player = name.get<std::string>();
  if (!player.empty()) TinNhan::Open(ChatManager::addPrivateTab(player));
}

void closeTab(const Value& name) {
  ChatManager::removePrivateTab(ChatManager::findPrivateTab(name.get<std::string>()));
  TinNhan::Open(TinNhan::PRIVATE_LIST);
}

// The game itself writes under a name of its own, and somebody might like to look like it.
bool isOtherPlayer(const std::string& name) {
  const auto notice = sub(mResources::serverNotice, 0, 5);
  return !name.empty() && name != Char::ownChar()->name && (notice.empty() || !name.starts_with(notice));
}

void openPlayerMenu(const Value& value) {
  const auto name = value.get<std::string>();
  if (!isOtherPlayer(name)) return;
  MyVector<Command> menu;
  menu.addElement(make<Command>(mResources::playerMenu[7], person::Chat, name));
  menu.addElement(person::command(person::Befriend, name));
  if (GameScr::getIsPartyPanel()) menu.addElement(make<Command>(mResources::playerMenu[6], LookAtMember, name));
  if (GameScr::getIsTinNhanPanel())
    for (auto deed : {person::GoTo, person::Look}) menu.addElement(person::command(deed, name));
  GameCanvas::getMenu()->startAt(menu);
  GameCanvas::getMenu()->outsideTapGuard = openingTicks;
}

const Actions rows{{OpenTab, openTab},           {person::Chat, whisper},
                   {WhisperToFocus, whisper},    {OpenFriends, [](auto&) { GameScr::openFriendPanel(); }},
                   {PlayerMenu, openPlayerMenu}, {CloseTab, closeTab}};

// ---- From the HUD
void readPrivate() {
  const auto& tabs = ChatManager::getTabs();
  const auto marked = std::ranges::find_if(tabs, [](auto& tab) { return tab->isMarked; });
  if (marked == tabs.end()) TinNhan::Open(TinNhan::PRIVATE_LIST);
  else TinNhan::Open(*marked);
}

void readGroup() {
  const bool isClan = ChatManager::hasNewClanMessage();
  ChatManager::setNewClanMessage(false);
  ChatManager::setNewPartyMessage(false);
  TinNhan::Open(isClan ? TinNhan::CLAN : TinNhan::PARTY);
}

const bool isConnected = [] {
  GameScr::hudNews.readPrivate = readPrivate;
  GameScr::hudNews.readGroup = readGroup;
  return true;
}();
}  // namespace

void GameScr::openMessages() { TinNhan::Open(TinNhan::View(TinNhan::GetView())); }
