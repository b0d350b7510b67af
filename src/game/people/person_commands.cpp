#include "game/people/person_commands.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "base/text.h"
#include "game/panel/actions.h"
#include "game/panel/panels.h"
#include "game/people/people.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemTemplate.h"

namespace {
using namespace GameScr;
constexpr int removeFriend = 1107921, removeEnemy = 110771, inviteTyped = 15180;
constexpr int teleportItem = 279, teleportDialog = 1;

std::string caption(person::Deed deed) {
  namespace r = mResources;
  switch (deed) {
    case person::Look: return r::playerMenu[6];
    case person::Chat: return r::chat;
    case person::Invite:
    case person::InviteEnemy: return r::inviteToParty;
    case person::GoTo: return r::moveTo;
    case person::Befriend: return r::partyMemberMenu[2];
    case person::AcceptFriend: return r::agree;
    case person::RefuseFriend: return r::cancel;
    case person::RemoveFriend:
    case person::RemoveEnemy: return r::remove;
  }
  return "";
}

// A command without a name does nothing.
template <void (*run)(Service& service, const std::string& name)>
void named(const Value& param) {
  if (const auto name = param.get<std::string>(); !name.empty()) run(*Service::GetCurrent(), name);
}

void look(Service& service, const std::string& name) {
  service.requestPlayerInfo(name);
  closeAllPanels();
}
void invite(Service& service, const std::string& name) { service.inviteToParty(name); }
void befriend(Service& service, const std::string& name) { service.addFriend(name); }
void refuse(Service&, const std::string& name) { removeFriendRequest(name); }

bool hasTeleportItem() {
  const auto own = Char::ownChar();
  return std::ranges::any_of(own->bag, [&](auto& item) {
    return item && item->template_->templateId == teleportItem && item->template_->level <= own->level;
  });
}
void goTo(Service& service, const std::string& name) {
  if (hasTeleportItem()) service.replyInput(teleportDialog, name);
  else GameCanvas::startOKDlg(mResources::needsTransformOrder);
}

template <int action>
void askToRemove(Service&, const std::string& name) {
  GameCanvas::ask(mResources::askRemoveFromList, make<Command>(mResources::yes, action, name));
}
void remove(Service& service, const std::string& name) {
  GameCanvas::endDialog();
  service.removeFriend(name);
}
void removeFromFriends(Service& service, const std::string& name) {
  remove(service, name);
  removeFriendRequest(name);
}

void onInviteTyped(const Value&) {
  const auto name = trim(GameCanvas::getInputDlg()->field->text);
  if (name.empty()) return;
  GameCanvas::endDialog();
  Service::GetCurrent()->inviteToParty(name);
}

const Actions rows{{person::Look, named<look>},
                   {person::Invite, named<invite>},
                   {person::InviteEnemy, named<invite>},
                   {person::GoTo, named<goTo>},
                   {person::Befriend, named<befriend>},
                   {person::AcceptFriend, named<befriend>},
                   {person::RefuseFriend, named<refuse>},
                   {person::RemoveFriend, named<askToRemove<removeFriend>>},
                   {person::RemoveEnemy, named<askToRemove<removeEnemy>>},
                   {removeFriend, named<removeFromFriends>},
                   {removeEnemy, named<remove>},
                   {inviteTyped, onInviteTyped}};
}  // namespace

Ref<Command> person::command(Deed deed, const std::string& name) { return make<Command>(caption(deed), deed, name); }
