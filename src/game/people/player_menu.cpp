// What the running TAB's player can do with another one: the menu on the player in focus.
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/fight/attack_rules.h"
#include "game/fight/skill_use.h"
#include "game/panel/actions.h"
#include "game/panel/panels.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"

namespace {
// The places of the captions in mResources::playerMenu.
enum Caption { Trade, Fight, Hunt, Befriend, Invite, Heal, Look, Whisper, InviteToClan, JoinClan, KeepReviving = 11 };
constexpr int healerClass = 6, elder = 2;
constexpr int tapTicks = 5;  // the tap that has opened it doesn't close it

enum Action {
  InviteAction = 110391,
  TradeAction,
  FightAction,
  HuntAction,
  HealAction,
  BefriendAction,
  LookAction,
  InviteToClanAction,
  JoinClanAction,
  KeepRevivingAction = 1103991,
  WhisperAction = 12004
};

// Nobody in focus, or hidden by now: nothing.
template <class F>
void withFocused(F&& f) {
  if (auto c = Char::ownChar()->charFocus.get(); c && !c->isInvisible) f(*Service::GetCurrent(), *c);
}

void look(Service& service, const Char& c) {
  service.requestPlayerInfo(c.name);
  GameScr::closeAllPanels();
}

void keepReviving(const Char& c) {
  Char::setIsAResuscitate(!Char::getIsAResuscitate());
  Char::setReviveTargetId(c.charId);
}

const Actions rows{
    {InviteAction, [](auto&) { withFocused([](auto& s, auto& c) { s.inviteToParty(c.name); }); }},
    {TradeAction, [](auto&) { withFocused([](auto& s, auto& c) { s.requestTrade(c.charId); }); }},
    {FightAction, [](auto&) { withFocused([](auto& s, auto& c) { s.requestFight(c.charId); }); }},
    {HuntAction, [](auto&) { withFocused([](auto& s, auto& c) { s.requestBerserker(c.charId); }); }},
    {HealAction, [](auto&) { withFocused([](auto&, auto& c) { GameScr::useSkillOnCharThrottled(c.charId); }); }},
    {BefriendAction, [](auto&) { withFocused([](auto& s, auto& c) { s.addFriend(c.name); }); }},
    {LookAction, [](auto&) { withFocused(look); }},
    {InviteToClanAction, [](auto&) { withFocused([](auto& s, auto& c) { s.inviteToClan(c.charId); }); }},
    {JoinClanAction, [](auto&) { withFocused([](auto& s, auto& c) { s.requestJoinClan(c.charId); }); }},
    {KeepRevivingAction, [](auto&) { withFocused([](auto&, auto& c) { keepReviving(c); }); }},
};

bool isOfficer(const Char& c) { return c.clanRole >= elder; }
}  // namespace

void GameScr::openPlayerActionMenu() {
  const auto own = Char::ownChar();
  const auto other = own->charFocus.get();
  if (!other) return;
  MyVector<Command> menu;
  const auto add = [&](Caption caption, int action, const Value& param = {}) {
    menu.addElement(make<Command>(mResources::playerMenu[caption], action, param));
  };
  add(Look, LookAction);
  add(Invite, InviteAction);
  if (isOfficer(*own) && other->clanName.empty()) add(InviteToClan, InviteToClanAction);
  if (isOfficer(*other) && own->clanName.empty()) add(JoinClan, JoinClanAction);
  add(Whisper, WhisperAction, other->name);
  if (own->getClassId() == healerClass) {
    const auto& state = Char::getIsAResuscitate() ? mResources::off : mResources::on;
    menu.addElement(make<Command>(text(mResources::playerMenu[KeepReviving], ": ", state), KeepRevivingAction));
  }
  if (!other->isDead()) {
    add(Trade, TradeAction);
    add(Fight, FightAction);
    add(Hunt, HuntAction);
  } else if (own->selectedSkill && own->selectedSkill->template_->type == SkillTemplate::REVIVE) {
    add(Heal, HealAction);
  }
  add(Befriend, BefriendAction);
  GameCanvas::getMenu()->startAt(menu, 3);
  GameCanvas::getMenu()->outsideTapGuard = tapTicks;
}
