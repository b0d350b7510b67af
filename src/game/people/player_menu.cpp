// The menu for the player in focus, and the menu for a player's name in a panel or a chat text. For the current
// account.
#include <algorithm>

#include "base/hook.h"
#include "base/text.h"
#include "game/fight/attack_rules.h"
#include "game/fight/focus.h"
#include "game/fight/skill_use.h"
#include "game/people/party_commands.h"
#include "game/people/people_panels.h"
#include "game/people/person_commands.h"
#include "game/people/player_menu.h"
#include "panel/GameScr.h"
#include "panel/player_menu.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "social/TinNhan.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/Menu.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/kinds.h"

namespace {
// Indexes of the captions in mResources::playerMenu.
enum Caption { Trade, Fight, Hunt, Befriend, Invite, Heal, Look, InviteToClan = 8, JoinClan, KeepReviving = 11 };

// Makes a command about the player for whom the menu was opened, even if another player is in focus when the command is
// chosen. The command does nothing if the player has become invisible.
Action actionOn(const Ref<Char>& other, void (*run)(Service& service, const Char& c)) {
  return [other, run] {
    if (!other->isInvisible) run(*Service::GetCurrent(), *other);
  };
}

void look(Service&, const Char& c) { person::openPlayerPanel(c.name); }

// True if this player is revived automatically. The setting is for one player only, so the id must be compared, too.
bool isAutoRevived(const Char& c) {
  return ClientSettings::getPreferences().isAResuscitate && Char::getReviveTargetId() == c.charId;
}
void toggleAutoRevive(Service&, const Char& c) {
  ClientSettings::getPreferences().isAResuscitate = !isAutoRevived(c);
  Char::setReviveTargetId(c.charId);
}

// Tells the player that a request was sent, because nothing else happens until the other player agrees.
void showRequestSent(const Char& other) {
  InfoMe::showSystemMessage(mResources::format(mResources::requestSentTo, other.name));
}

template <void (Service::*request)(int charId)>
void sendRequest(Service& service, const Char& other) {
  (service.*request)(other.charId);
  showRequestSent(other);
}

// Asks the player first, because the other player can't refuse to be hunted.
void confirmHunt(Service&, const Char& other) {
  const auto startHunt = [id = other.charId] {
    GameCanvas::endDialog();
    Service::GetCurrent()->requestBerserker(id);
  };
  GameCanvas::ask(text(mResources::playerMenu[Hunt], " ", other.name, "?"), make<Command>(mResources::yes, startHunt));
}

Ref<Skill> revivalSkill(const Char& own) {
  const auto& skills = own.shortcutSkills;
  const auto it = std::ranges::find_if(skills, [](auto& s) { return s->template_->type == SkillTemplate::REVIVE; });
  return it == skills.end() ? nullptr : *it;
}

void revive(Service&, const Char& dead) {
  const auto own = Char::ownChar();
  GameScr::clearFocus();
  own->charFocus = GameScr::findCharInMap(dead.charId);
  GameScr::castSupportSkill(revivalSkill(*own));
}

bool isOfficer(const Char& c) { return ClanRole::isOfficer(c.clanRole); }

// ---- The menu for a name
// False for the player's own name and for the server's name. Names that begin like the server's are refused too,
// because a player may imitate it.
bool isOtherPlayer(const std::string& name) {
  const auto notice = sub(mResources::serverNotice, 0, 5);
  return !name.empty() && name != Char::ownChar()->name && (notice.empty() || !name.starts_with(notice));
}

void openMenuOf(const Value& param) {
  const auto name = param.get<std::string>();
  if (!isOtherPlayer(name)) return;
  MyVector<Command> menu;
  menu.addElement(person::whisper(name));
  menu.addElement(person::befriend(name));
  if (GameScr::getIsPartyPanel()) menu.addElement(GameScr::lookAtMember(name));
  if (GameScr::getIsTinNhanPanel()) {
    menu.addElement(person::goTo(name));
    menu.addElement(person::showInfo(name));
  }
  GameCanvas::getMenu()->startAt(menu);
}
const SetHook hook{GameScr::openPlayerMenu, openMenuOf};
}  // namespace

void GameScr::openPlayerActionMenu() {
  const auto own = Char::ownChar();
  const auto other = own->charFocus.get();
  if (!other) return;
  MyVector<Command> menu;
  const auto add = [&](Caption caption, void (*run)(Service&, const Char&)) {
    menu.addElement(make<Command>(mResources::playerMenu[caption], actionOn(other, run)));
  };
  add(Look, look);
  add(Invite, [](auto& s, auto& c) { s.inviteToParty(c.name), showRequestSent(c); });
  if (isOfficer(*own) && other->clanName.empty()) add(InviteToClan, sendRequest<&Service::inviteToClan>);
  if (isOfficer(*other) && own->clanName.empty()) add(JoinClan, sendRequest<&Service::requestJoinClan>);
  menu.addElement(person::whisper(other->name));
  if (own->getClassId() == ClassId::healer) {
    const auto& state = isAutoRevived(*other) ? mResources::off : mResources::on;
    menu.addElement(
        make<Command>(text(mResources::playerMenu[KeepReviving], ": ", state), actionOn(other, toggleAutoRevive)));
  }
  if (!other->isDead()) {
    add(Trade, sendRequest<&Service::requestTrade>);
    add(Fight, sendRequest<&Service::requestFight>);
    add(Hunt, confirmHunt);
  } else if (revivalSkill(*own)) {
    add(Heal, revive);
  }
  add(Befriend, [](auto& s, auto& c) { s.addFriend(c.name); });
  GameCanvas::getMenu()->startAt(menu);
}
