#include "auto/modes/Hunt.h"

#include "auto/Handle.h"
#include "auto/glory/AutoGlory.h"
#include "auto/modes/Buff.h"
#include "auto/steps/PartyHunt.h"
#include "auto/steps/home.h"
#include "base/text.h"
#include "game/fight/attack_rules.h"
#include "game/people/party_commands.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/monsters/Mob.h"
#include "world/people.h"

namespace {
Preferences& settings() { return ClientSettings::getPreferences(); }

int zoneAsSet() {
  if (settings().TanSatMapTrong) return -1;
  return settings().TrainZoneId >= 0 ? settings().TrainZoneId : TileMap::getZoneId();
}
}  // namespace

// ---- The switch of the HUD
bool Hunt::IsOn() { return Handle::GetRunning<Hunt>() || AutoGlory::IsRunning(); }

void Hunt::Toggle() {
  if (IsOn()) {
    Handle::EndAuto();
    return InfoMe::showSystemMessageStyled("Đã dừng auto", mFont::style10);
  }
  Handle::StartTanSat(-1, -1);
  const auto what = settings().AutoGloryEnabled ? "Bật danh vọng" : "Bật Tàn Sát";
  const auto place = home();
  const bool isElsewhere = place && place->map != TileMap::getMapId() && place->map < TileMap::mapNames.size();
  const auto where =
      isElsewhere ? TileMap::mapNames[place->map] : text(TileMap::getMapName(), ", khu ", TileMap::getZoneId());
  InfoMe::showSystemMessageStyled(text(what, " tại map ", where), mFont::style11);
  explainTrainingMap();
  const bool leavesOthers = GameScr::isPartyLeader() && GameScr::getPartyMembers().size() > 1;
  if (leavesOthers && !AutoGlory::IsRunning()) InfoMe::showSystemMessage("Gõ tsn để cả nhóm cùng đi.");
}

// ---- The home of the hunt
// A new hunt includes ordinary monsters again. Otherwise a player who once excluded them would find in the morning that
// nothing was killed.
Hunt::Hunt(int mobTemplate, int mobId) : mobTemplate_(mobTemplate), mobId_(mobId) {
  settings().IsDanhQuai = true;
  settings().SanBoss = false;
  setHome(homeForNewHunt());
}

Hunt::Hunt(int leaderOfGroup, const Place& place) : leader(leaderOfGroup) {
  settings().IsDanhQuai = true;
  setHome(place);
}

bool Hunt::followsLeader() const { return isInGroup() && leader != Char::ownChar()->charId; }

void Hunt::setHome(const Place& place) {
  mapId = place.map;
  zoneId = place.zone >= 0 ? place.zone : isInGroup() ? TileMap::getZoneId() : zoneAsSet();
}

void Hunt::ApplyZoneSetting() {
  const auto hunt = Handle::GetRunning<Hunt>();
  if (hunt && !hunt->isInGroup()) hunt->zoneId = zoneAsSet();
}

// ---- The fight
// The kind of monster to hunt. If this map has none of it, all kinds (-1).
int Hunt::kindHere() const { return Mob::isTemplateOnMap(mobTemplate_) ? mobTemplate_ : -1; }

std::string Hunt::ToString() const {
  if (isInGroup()) return text("Tàn sát nhóm - map ", mapId, " khu ", zoneId);
  const int kind = kindHere();
  const auto whom = kind == -1 ? "Tàn sát" : text("Tàn sát: ", Mob::templateNameOnMap(kind));
  return text(whom, " + HS lượng: ", settings().HoiSinhLuong ? "Bật" : "Tắt");
}

void Hunt::Run() {
  if (!goHome(self(this))) return;
  if (isInGroup() && Buff::BuffsLeaderHere()) return;  // a healer who buffs the leader doesn't fight
  AttackStep(kindHere(), mobId_);
  if (isHuntingGround(TileMap::getMapId())) return;
  Handle::ShowMinorWaitReason(isInGroup() || settings().ReMap ? "ở đây chỉ có bù nhìn" : "\"Quay lại map\" đang tắt");
}

void Hunt::ChangeZoneWhenNoMob(int mobTemplate, int mobId) {
  const bool isFixed = !settings().TanSatMapTrong && settings().TrainZoneId == TileMap::getZoneId();
  if (!isFixed && !PartyHunt::IsWithLeader()) Auto::ChangeZoneWhenNoMob(mobTemplate, mobId);
}

void Handle::StartTanSat(int mobTemplate, int mobId) {
  // Remind the player of the missing weapon, which may still be at the smith's. The hunt starts nevertheless.
  if (!GameScr::hasWeapon(*Char::ownChar())) InfoMe::showSystemMessage(mResources::noWeapon);
  if (ClientSettings::getPreferences().AutoGloryEnabled) AutoGlory::Begin();
  else StartAuto(make<Hunt>(mobTemplate, mobId));
}
