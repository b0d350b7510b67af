/*
 * Builds menu commands that carry a player's name and act on it when they are chosen. Most go
 * through personCommand(), which holds the name until then and passes it to a small function
 * together with the current service. Some of these functions send a request to the server, others
 * only change local lists or open a chat. Removal takes two commands: the first asks, and the
 * second acts after a yes.
 */
#include "game/people/person_commands.h"

#include <algorithm>

#include "base/text.h"
#include "game/character/char_panel.h"
#include "game/people/people.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/ChatManager.h"
#include "social/TinNhan.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
namespace r = mResources;
constexpr int teleportItem = 279, teleportDialog = 1;

// The name is captured by value, so the command can outlive the caller's string. The service is
// fetched when the command runs, not when it is made. With an empty name nothing happens.
Ref<Command> personCommand(const std::string& name, const std::string& caption,
                           void (*run)(Service& service, const std::string& name)) {
  return make<Command>(caption, [name, run] {
    if (!name.empty()) run(*Service::GetCurrent(), name);
  });
}

// Empty bag slots are skipped. An item above the character's own level doesn't count, so a level
// 30 item is no use at level 29.
bool hasTeleportItem() {
  const auto own = Char::ownChar();
  return std::ranges::any_of(own->bag, [&](auto& item) {
    return item && item->template_->templateId == teleportItem && item->template_->level <= own->level;
  });
}

void openPrivateChat(Service&, const std::string& name) { TinNhan::Open(ChatManager::addPrivateTab(name)); }
void addFriend(Service& service, const std::string& name) { service.addFriend(name); }
// Serves friends and enemies alike, as both are removed by the same request. The question is still
// open at this point, so its dialog is closed first.
void removeFromList(Service& service, const std::string& name) {
  GameCanvas::endDialog();
  service.removeFriend(name);
}
}  // namespace

namespace person {
void openPlayerPanel(const std::string& name) {
  if (name == Char::ownChar()->name) return GameScr::openOwnCharPanelAt(CharTab::Information);
  if (GameScr::getIsTinNhanPanel()) TinNhan::Close();  // the messages would cover the player's panel
  if (!name.empty()) Service::GetCurrent()->requestPlayerInfo(name);
}

Ref<Command> showInfo(const std::string& name) {
  return make<Command>(r::playerMenu[6], [name] { openPlayerPanel(name); });
}

Ref<Command> chat(const std::string& name) { return personCommand(name, r::chat, openPrivateChat); }
Ref<Command> whisper(const std::string& name) { return personCommand(name, r::playerMenu[7], openPrivateChat); }

Ref<Command> invite(const std::string& name) {
  return personCommand(name, r::inviteToParty, [](auto& service, auto& name) { service.inviteToParty(name); });
}

Ref<Command> goTo(const std::string& name) {
  // The name is sent as the answer to a dialog, and only if a usable item is in the bag.
  return personCommand(name, r::moveTo, [](auto& service, auto& name) {
    if (hasTeleportItem()) service.replyInput(teleportDialog, name);
    else GameCanvas::startOKDlg(r::needsTransformOrder);
  });
}

Ref<Command> befriend(const std::string& name) { return personCommand(name, r::partyMemberMenu[2], addFriend); }
Ref<Command> acceptFriend(const std::string& name) { return personCommand(name, r::agree, addFriend); }
Ref<Command> refuseFriend(const std::string& name) {
  // Sends nothing to the server; the request only leaves the local lists.
  return personCommand(name, r::cancel, [](auto&, auto& name) { GameScr::removeFriendRequest(name); });
}

Ref<Command> removeFriend(const std::string& name) {
  return personCommand(name, r::remove, [](auto&, auto& name) {
    GameCanvas::ask(text(name, ": ", r::askRemoveFromList), personCommand(name, r::yes, [](auto& service, auto& name) {
                      removeFromList(service, name);
                      // Also drops the local entries of a friendship that isn't agreed yet.
                      // removeEnemy() has no such step and leaves the local lists as they are.
                      GameScr::removeFriendRequest(name);
                    }));
  });
}

Ref<Command> removeEnemy(const std::string& name) {
  return personCommand(name, r::remove, [](auto&, auto& name) {
    GameCanvas::ask(text(name, ": ", r::askRemoveFromList), personCommand(name, r::yes, removeFromList));
  });
}
}  // namespace person
