// One attack of automatic play: chooses the targets, and ignores those that attacks don't hurt.
#include <algorithm>
#include <cstdlib>

#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/bag/loot_walk.h"
#include "auto/steps/AutoFiveSkills.h"
#include "auto/steps/AutoMobAvoid.h"
#include "auto/steps/AutoPkRules.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "game/fight/attack_rules.h"
#include "game/fight/focus.h"
#include "game/people/zone_list.h"
#include "map/route.h"
#include "panel/GameScr.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int sweepX = 100, sweepY = 50;  // monsters this near to the target are also hit, if the skill allows it
enum PkTargets { NoPlayers, OnlyPlayers, Everybody };

// Sometimes attacks take no HP from the target. The server may have a wrong position of the character, so after 10 s
// send the position again. If that doesn't help within 5 s, ignore this target for a minute.
constexpr int noDamageMs = 10000, secondTryMs = 5000, ignoreMs = 60000;
struct NoDamage {
  enum { endsWithCharacter };
  Weak<Object> target;
  int hp = 0;  // HP of the target when they last changed
  std::int64_t until = 0;
  bool isPositionSent = false;
  std::vector<std::pair<Weak<Object>, std::int64_t>> ignored;  // targets, and until when they are ignored
};

// The monster that is being fought. The character stays with it while IsValidTarget() is true, even if another one
// comes nearer. Only a special monster with priority, another player to attack, or a monster that the player has
// selected comes first.
struct Chosen {
  enum { endsWithCharacter };
  Weak<Mob> mob;
};

void noteAttack(const Ref<Object>& target, int hp) {
  auto& s = tab<NoDamage>();
  const auto now = steadyMs();
  if (!(s.target.get() == target) || s.hp != hp) {
    s.target = target;
    s.hp = hp;
    s.until = now + noDamageMs;
    s.isPositionSent = false;
  } else if (now >= s.until && !s.isPositionSent) {
    const auto own = Char::ownChar();
    Service::GetCurrent()->forgetLastMove();
    Service::GetCurrent()->sendMove(own->x, own->y);
    s.isPositionSent = true;
    s.until = now + secondTryMs;
  } else if (now >= s.until) {
    std::erase_if(s.ignored, [&](auto& entry) { return entry.second < now; });
    s.ignored.emplace_back(target, now + ignoreMs);
    s.target = nullptr;
  }
}

bool isIgnored(const Ref<Object>& target) {
  return std::ranges::any_of(tab<NoDamage>().ignored,
                             [&](auto& entry) { return entry.first.get() == target && steadyMs() < entry.second; });
}

// Tells the server which skill is selected. Repeats it every few seconds, in case the server has missed it.
void sendSelectedSkill(const Skill& skill) {
  constexpr int keptMs = 3000;
  struct Selected {
    enum { endsWithCharacter };
    int skill = -1;
    std::int64_t until = 0;
  };
  auto& s = tab<Selected>();
  const int id = skill.template_->id;
  if (id == s.skill && steadyMs() < s.until) return;
  s = {id, steadyMs() + keptMs};
  Service::GetCurrent()->selectSkill(id);
}

bool isWithin(int x1, int y1, int x2, int y2, int rx, int ry) {
  return std::abs(x1 - x2) <= rx && std::abs(y1 - y2) <= ry;
}

bool isInReach(const Char& own, const Char& player) { return AutoPkRules::IsInReach(own.getX(), own.getY(), player); }

// True if the character can hit this player from where it stands, or from the ground beside the player.
bool canReach(const Char& own, const Char& player) {
  int x = 0, y = 0;
  return isInReach(own, player) ||
         (TileMap::findStandPoint(player.getX(), player.getY(), x, y) && AutoPkRules::IsInReach(x, y, player));
}

// Chooses the player to attack: names on the PK list first, then the nearest.
Ref<Char> findPkTarget(const Char& own) {
  const auto& names = ClientSettings::getPreferences().pkNames;
  Ref<Char> best;
  std::pair<bool, std::int64_t> bestKey;
  for (auto& player : GameScr::getCharsInMap()) {
    if (!player || !AutoPkRules::CanAttack(player)) continue;
    if (!AutoMobAvoid::IsSafePoint(player->getX(), player->getY())) continue;
    if (isIgnored(player) || !canReach(own, *player)) continue;
    const std::int64_t dx = player->getX() - own.getX(), dy = player->getY() - own.getY();
    const std::pair sortKey{!AdvancedAuto::ListContainsName(names, player->name), dx * dx + dy * dy};
    if (best && sortKey >= bestKey) continue;
    best = player;
    bestKey = sortKey;
  }
  return best;
}

// The status text while there is nothing to fight. It names the setting that excludes monsters, because the player may
// have forgotten it.
std::string whyNoTarget(bool isKindWanted) {
  const auto& settings = ClientSettings::getPreferences();
  if (isKindWanted) return "chờ quái";
  if (!settings.IsDanhQuai || settings.SanBoss) return "chờ quái: đang bỏ qua quái thường";
  return settings.DanhQuaiTheoId ? "chờ quái: đang bật Đánh theo ID" : "chờ quái";
}

bool hasTarget(const Auto& mode, int mobTemplate, int mobId) {
  return std::ranges::any_of(GameScr::getMobs(), [&](auto& m) { return mode.IsValidTarget(m, mobTemplate, mobId); });
}

bool isCoolingDown(const Char& own) {
  const auto skill = own.selectedSkill;
  return !ClientSettings::getPreferences().AutoFiveSkills && skill && skill->template_ && skill->isCooldown();
}

// Attacks another player. True: don't attack a monster in this step, because the character fights a player or waits for
// one. It doesn't wait for players if a task or the player wants this kind of monster (isKindWanted).
bool fightPlayer(bool isKindWanted) {
  const auto& settings = ClientSettings::getPreferences();
  const bool isOff = settings.PkRulesConfigured && !settings.AutoPkDanhSach;
  if (isOff || settings.PkTargetMode == NoPlayers) return false;
  const bool isOnlyPlayers = settings.PkTargetMode == OnlyPlayers && !isKindWanted;
  const auto own = Char::ownChar();
  const auto player = findPkTarget(*own);
  if (!player) {
    own->charFocus = nullptr;
    if (isOnlyPlayers) Handle::ShowWaitReason("chờ người để đánh");
    return isOnlyPlayers;
  }
  AutoPkRules::NoteTarget(player);
  if (!AutoFiveSkills::SelectNext() || !own->selectedSkill) return true;
  // The server may never allow the attack, so fight monsters meanwhile, unless the player wants to fight only players.
  if (!AutoPkRules::PrepareAttack(player)) return isOnlyPlayers;
  own->charFocus = player;
  own->mobFocus = nullptr;
  if (!isInReach(*own, *player)) {
    if (AutoPkRules::StaysPut()) return isOnlyPlayers;
    if (!Char::stepToStandPoint(player->getX(), player->getY()) || !isInReach(*own, *player)) return true;
  }
  if (own->selectedSkill->isCooldown() || !Auto::HasMana(*own)) return true;
  Auto::Cast({}, MyVector<Char>({player}));
  return true;
}
}  // namespace

void Auto::Cast(const MyVector<Mob>& mobs, const MyVector<Char>& chars) {
  const auto own = Char::ownChar();
  const int x = mobs.isEmpty() ? chars.elementAt(0)->getX() : mobs.elementAt(0)->getX();
  if (x != own->getX()) own->dir = x < own->getX() ? -1 : 1;
  const auto skill = own->selectedSkill;
  const auto service = Service::GetCurrent();
  const int type = skill->template_->type;
  if (type != SkillTemplate::ATTACK && type != SkillTemplate::ON_ONESELF) return;
  sendSelectedSkill(*skill);
  if (type == SkillTemplate::ATTACK) service->sendAttack(mobs, chars, 1);
  else service->useSkillOnSelf();
  if (const auto mob = mobs.elementAt(0)) noteAttack(mob, mob->currentHp);
  else if (const auto player = chars.elementAt(0)) noteAttack(player, player->hp);
  skill->markUsed(0, !ClientSettings::getPreferences().HideSkill, mobs, chars);
  AutoFiveSkills::NoteCast(skill);
}

bool Auto::HasMana(const Char& own) {
  const bool isEnough = own.mp >= own.selectedSkill->manaUse;
  if (!isEnough) RestoreMana();
  return isEnough;
}

bool Auto::IsIgnoredTarget(const Ref<Mob>& mob) { return isIgnored(mob); }

void Auto::ChangeZoneWhenNoMob(int mobTemplate, int mobId) {
  const bool isWanted = ClientSettings::getPreferences().ChuyenMapHetBoss && !IsBossHunt();
  const int map = TileMap::getMapId();
  if (!isWanted || TileMap::isSpecialAreaMap(map) || !isHuntingGround(map)) return;
  if (!hasTarget(*this, mobTemplate, mobId)) ClientAutoFlow::BeginZoneChange(self(this), -1);
}

void Auto::AttackStep(int mobTemplate, int mobId) {
  const auto own = Char::ownChar();
  if (AutoMobAvoid::MustKeepAway()) return;
  auto target = FindPriorityTarget(mobTemplate, mobId);
  if (target) own->mobFocus = target;
  else if (!IsBossHunt() && fightPlayer(IsWantedKind(mobTemplate))) return;
  auto& chosen = tab<Chosen>().mob;
  if (!target) target = GameScr::isFocusLocked() && own->mobFocus ? own->mobFocus.get() : chosen.get();
  if (!target || !GameScr::getMobs().contains(target) || !IsValidTarget(target, mobTemplate, mobId)) {
    if (GameScr::isHutPickDue()) return;
    // Don't go to the next monster before the skill is ready, so that the character can pick up what the last one
    // dropped.
    if (isCoolingDown(*own) && hasTarget(*this, mobTemplate, mobId)) return;
    chosen = target = Fight(mobTemplate, mobId);
  }
  if (!target) {
    const bool isKindWanted = IsWantedKind(mobTemplate);
    // If a hunt for all kinds of monsters waits in a village, Hunt::Run() shows the reason.
    if (isKindWanted || isHuntingGround(TileMap::getMapId())) Handle::ShowWaitReason(whyNoTarget(isKindWanted));
    return ChangeZoneWhenNoMob(mobTemplate, mobId);
  }
  if (Handle::GetWaitReason() == whyNoTarget(IsWantedKind(mobTemplate))) Handle::ShowWaitReason("");

  if (!AutoFiveSkills::SelectNext() && !IsBossHunt()) return;
  FocusMob(target);
  const auto skill = own->selectedSkill;
  if (ClientAutoFlow::IsBusy() || !skill || !skill->template_ || skill->isCooldown()) return;
  if (!HasMana(*own)) return;
  if (!GameScr::hasWeapon(*own)) Handle::ShowWaitReason("không có vũ khí");  // a lent weapon may have expired
  MyVector<Mob> mobs({target});
  MyVector<Char> chars;
  const auto hasRoom = [&] { return mobs.size() + chars.size() < skill->maxTargets; };
  for (auto& mob : GameScr::getMobs())
    if (hasRoom() && !(mob == target) && IsValidTarget(mob, mobTemplate, mobId) &&
        isWithin(mob->homeX, mob->homeY, target->homeX, target->homeY, sweepX, sweepY))
      mobs.addElement(mob);
  if (ClientSettings::getPreferences().PkTargetMode == Everybody && !IsBossHunt())
    for (auto& player : GameScr::getCharsInMap())
      if (hasRoom() && player && AutoPkRules::CanAttack(player) && Char::isTargetable(player) &&
          isWithin(player->getX(), player->getY(), target->getX(), target->getY(), own->skillRangeX(),
                   own->skillRangeY()))
        chars.addElement(player);
  Cast(mobs, chars);
}

void Auto::AttackSpecialMob(const Ref<Mob>& mob) {
  if (!mob || mob->rank != MobRank::beast || !mob->isAlive()) return;
  if (!AutoFiveSkills::SelectNext()) return;
  const auto own = Char::ownChar();
  own->mobFocus = mob;
  FocusMob(mob);
  const auto skill = own->selectedSkill;
  if (!skill || skill->isCooldown() || ClientAutoFlow::IsBusy() || !HasMana(*own)) return;
  Cast(MyVector<Mob>({mob}), {});
}
