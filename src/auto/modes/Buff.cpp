/*
 * Keeps a healer at its post and lets it help the party's leader, who is the first member. Each
 * run first completes a jump that is under way, then updates the post, travels there, and does
 * something against idling when it is due. What remains of the tick goes to revive or buff. Both
 * may call leapTo, which notes the way back in return_, and comeBack uses that in later ticks.
 */
#include "auto/modes/Buff.h"

#include <cstdlib>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/own_accounts.h"
#include "auto/steps/home.h"
#include "base/text.h"
#include "game/fight/CastWithoutSelecting.h"
#include "panel/GameScr.h"
#include "port/port.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "world/Party.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/characters/clone.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"
#include "world/people.h"

namespace {
constexpr int healingSkill = 47;
// The healer jumps back stayMs after it has come to the leader. If that isn't possible within another latestMs, the
// healer stays.
constexpr int stayMs = 1000, latestMs = 1500;
// betweenBuffsMs counts from the jump back, not from the cast.
constexpr int betweenBuffsMs = 2000, againstIdleMs = 60000, readFilesMs = 1000;
constexpr int reviveReach = 55;

// Returns the first skill in the character's list that has the type, is ready and passes the test,
// or null if there is none.
template <class Test>
Ref<Skill> readySkill(const Char& own, int type, Test isRight) {
  for (auto& skill : own.skills)
    if (skill && skill->template_ && skill->template_->type == type && skill->isReadyOnServer() && isRight(*skill))
      return skill;
  return nullptr;
}

bool hasMana(const Char& own, const Skill& skill) {
  if (own.mp >= skill.manaUse) return true;
  // Starts to refill the mana and reports false, so the cast has to wait for a later tick.
  Auto::RestoreMana();
  return false;
}

// Another program can write the healer's map and zone to these files. Only numbers from 0 to 255 count.
constexpr auto mapFile = "buffmap", zoneFile = "buffzone";
void readOverride(const char* file, int& value) {
  // A missing file or a text that isn't a number leaves the value as it was: "12" sets 12, while
  // "300" and the "-2" of a cleared file change nothing.
  const auto stored = number(trim(port::get().store.readFile(file).value_or("")));
  if (stored && *stored >= 0 && *stored <= 255) value = int(*stored);
}

// The map and zone in the files count until settings are saved the next time. Quitting saves settings, too, but leaves
// the files as they are.
void clearOverride() {
  if (ClientSettings::isQuitting) return;
  auto& store = port::get().store;
  for (auto* file : {mapFile, zoneFile})
    if (store.readFile(file) != "-2") store.writeFile(file, "-2");
}
const At row{Moment::TabSaving, "healer's place", clearOverride};
}  // namespace

Buff::Buff(bool revives) : revives_(revives) {
  mapId = TileMap::getMapId();
  zoneId = TileMap::getZoneId();
}

std::string Buff::ToString() const {
  return text(revives_ ? "Chỉ hsx" : "Chỉ buff", ": map: ", mapId, " | khu: ", zoneId);
}

// Needs a party with at least one member; Run returns before this call if it is empty.
void Buff::readPlace() {
  if (steadyMs() < nextLook_) return;
  nextLook_ = steadyMs() + readFilesMs;
  Place leader;
  ClientManager::runInTab(tabOf(GameScr::getPartyMembers().firstElement()->name), [&] { leader = Place::here(); });
  // The leader's zone counts only if the leader is on the healer's map. The files are read
  // afterwards, so a zone given there wins.
  if (leader.map == mapId) zoneId = leader.zone;
  readOverride(mapFile, mapId);
  readOverride(zoneFile, zoneId);
}

// Attacks once a minute, because the server disconnects idle accounts. Prefers a monster that is far away.
bool Buff::attackAgainstIdle() {
  if (steadyMs() < nextFight_) return false;
  // Set before the search, so an attempt without a skill or target also waits a full minute.
  nextFight_ = steadyMs() + againstIdleMs;
  const auto own = Char::ownChar();
  const auto skill = readySkill(*own, SkillTemplate::ATTACK, [](auto&) { return true; });
  Ref<Mob> target;
  const auto dx = [&](const Ref<Mob>& mob) { return std::abs(mob->x - own->x); };
  const auto dy = [&](const Ref<Mob>& mob) { return std::abs(mob->y - own->y); };
  // Another monster replaces the target only if it is farther away on both axes: one at 300 across
  // and 10 up doesn't replace one at 200 and 50.
  for (auto& mob : GameScr::getMobs())
    if (mob && mob->isAlive() && (!target || (dx(mob) > dx(target) && dy(mob) > dy(target)))) target = mob;
  if (!skill || !target) return false;
  CastWithoutSelecting(skill, target);
  return true;
}

bool Buff::chatAgainstIdle() {
  if (steadyMs() < nextTalk_) return false;
  nextTalk_ = steadyMs() + againstIdleMs;
  Service::GetCurrent()->chat("log chat");
  return true;
}

void Buff::leapTo(const Char& leader) {
  const auto own = Char::ownChar();
  // The position must be noted before the step changes it.
  return_ = Return{own->x, own->y, mapId, zoneId, steadyMs() + stayMs};
  Char::stepTo(leader.getX(), leader.getY());
}

// True means that the tick is used up. After a leap at 10000, it waits until 11000 and may jump
// back until 12500; a return at 11000 allows the next buff at 13000. Too late, or on another map
// or zone, it drops the return and lets Run go on.
bool Buff::comeBack() {
  if (!return_) return false;
  const auto& r = *return_;
  const bool isHere = r.map == TileMap::getMapId() && r.zone == TileMap::getZoneId();
  if (isHere && steadyMs() < r.leaveAt) return true;
  const bool isInTime = isHere && steadyMs() <= r.leaveAt + latestMs;
  if (isInTime) {
    Char::stepTo(r.x, r.y);
    nextBuff_ = steadyMs() + betweenBuffsMs;
  }
  return_.reset();
  return isInTime;
}

void Buff::revive(const Ref<Char>& leader) {
  if (!IsCharDead(*leader)) return;
  const auto own = Char::ownChar();
  const auto skill = readySkill(*own, SkillTemplate::REVIVE, [](auto&) { return true; });
  if (!skill || !hasMana(*own, *skill)) return;
  // Within 55 on both axes the healer revives from where it stands, so there is no way back to
  // remember.
  const bool isFar = std::abs(own->x - leader->getX()) > reviveReach || std::abs(own->y - leader->getY()) > reviveReach;
  if (isFar) leapTo(*leader);
  CastWithoutSelecting(skill, leader);
}

void Buff::buff(const Ref<Char>& leader) {
  if (steadyMs() < nextBuff_) return;
  const auto own = Char::ownChar();
  const auto& settings = ClientSettings::getPreferences();
  const auto skill = readySkill(*own, SkillTemplate::ON_ONESELF, [&](const Skill& s) {
    const int id = s.template_->id;
    // Skills for clones are left out. With isAHP on, the healing skill waits until the leader is
    // hurt, and another ready skill can be chosen instead.
    return !isCloneSkill(id) && (id != healingSkill || !settings.isAHP || IsHurt(*leader));
  });
  if (!skill || !hasMana(*own, *skill)) return;
  leapTo(*leader);
  CastWithoutSelecting(skill);
}

void Buff::Run() {
  const auto own = Char::ownChar();
  const auto& party = GameScr::getPartyMembers();
  if (party.isEmpty()) Handle::ShowWaitReason("chưa có nhóm");
  // comeBack stands first, so that a healer whose party breaks up during a jump still returns.
  if (comeBack() || party.isEmpty()) return;
  readPlace();
  if (!Go(mapId, zoneId) || attackAgainstIdle()) return;
  const auto first = party.firstElement();
  // The character leads the party itself, so there is nobody to help. It leaves and waits for the
  // answer before the next run.
  if (first->charId == own->charId) {
    Service::GetCurrent()->leaveParty();
    return ClientAutoFlow::Delay(ClientAutoFlow::answerMs);
  }
  const auto leader = first->member.get();
  const bool isHealer = own->getClassId() == ClassId::healer;
  if (!isHealer || !leader) Handle::ShowWaitReason(isHealer ? "chờ trưởng nhóm" : "chỉ Quạt buff được");
  // The chat comes before the other two tests, so an account that is just waiting for a leader
  // still counts as active.
  if (chatAgainstIdle() || !leader || !isHealer) return;
  revives_ ? revive(leader) : buff(leader);
}

void Handle::StartRemoteBuff(bool revives) { StartAuto(make<Buff>(revives)); }
