// Party buffs beside the leader, for a healer whose player has switched them on. After each buff the healer returns to
// its place.
#include <algorithm>

#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/modes/Buff.h"
#include "auto/travel.h"
#include "game/fight/CastWithoutSelecting.h"
#include "game/people/party_commands.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "world/Party.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
constexpr int buffMs = 350;
constexpr int partyBuffs[] = {47, 51, 52};  // ids of skills

struct State {
  bool isOn = false;
  std::int64_t next = 0;
};

// Takes the first match in the order of the character's skills, not of partyBuffs. Null if each of
// them lacks mana or is still cooling down.
Ref<Skill> readyPartyBuff(const Char& own) {
  for (auto& skill : own.skills) {
    if (!skill || !skill->template_ || skill->template_->type != SkillTemplate::ON_ONESELF) continue;
    if (std::ranges::count(partyBuffs, skill->template_->id) > 0 && own.mp >= skill->manaUse &&
        skill->isReadyOnServer())
      return skill;
  }
  return nullptr;
}

// The first member of the party list counts as the leader. Null if there is no party, if the
// character leads it, or if the leader is dead or not on this map.
Ref<Char> leaderHere() {
  const auto& party = GameScr::getPartyMembers();
  if (party.isEmpty() || GameScr::isPartyLeader()) return nullptr;
  const auto leader = GameScr::findCharInMap(party.firstElement()->charId);
  return leader && !Auto::IsCharDead(*leader) ? leader : nullptr;
}

// End means that a buff was cast in this round; GoOn means that nothing was cast and other steps
// may act.
AutoStep::Result tick() {
  auto& s = tab<State>();
  if (!Buff::IsLeaderAuto() || steadyMs() < s.next || !Session_ME::isCurrentConnected()) return AutoStep::GoOn;
  if (GameScr::isHutPickActive() || TileMap::isTravelling() || Char::isMapChangeRequested()) return AutoStep::GoOn;
  const auto own = Char::ownChar();
  const auto leader = leaderHere();
  const auto skill = leader ? readyPartyBuff(*own) : nullptr;
  if (!skill) return AutoStep::GoOn;
  // Noted before the step to the leader, since own->x and own->y change with it.
  const int x = own->x, y = own->y;
  const bool isBeside = x == leader->getX() && y == leader->getY();
  // A failed step leaves next untouched, so the following round tries again at once.
  if (!isBeside && !Char::stepTo(leader->getX(), leader->getY())) return AutoStep::GoOn;
  CastWithoutSelecting(skill);
  Char::stepTo(x, y);
  // A buff cast at 10000 ms lets the next one come at 10350 at the earliest.
  s.next = steadyMs() + buffMs;
  return AutoStep::End;
}
const AutoStep step(AutoStep::LeaderBuff, "leader buff", tick);
}  // namespace

bool Buff::IsLeaderAuto() { return tab<State>().isOn && Char::peekOwnChar(); }

// Mana and cooldown don't count here, so Hunt::Run also holds its attack between two buffs.
bool Buff::BuffsLeaderHere() { return IsLeaderAuto() && leaderHere(); }

std::string Buff::GetLeaderStatus() {
  if (!IsLeaderAuto()) return "";
  return GameScr::isPartyLeader() ? "Auto buff: bạn là trưởng nhóm"
         : BuffsLeaderHere()      ? "Auto buff"
                                  : "Auto buff: chưa thấy trưởng nhóm";
}

// Switching off comes before the check of the class, so it works for any character.
void Buff::ToggleLeaderAuto() {
  if (IsLeaderAuto()) {
    tab<State>().isOn = false;
    return Handle::Notify("Auto buff trưởng nhóm: Tắt");
  }
  if (Char::ownChar()->getClassId() != ClassId::healer)
    return Handle::Notify("Auto buff trưởng nhóm chỉ dùng cho Quạt");
  tab<State>().isOn = true;
  Handle::Notify("Auto buff trưởng nhóm: Bật");
}
