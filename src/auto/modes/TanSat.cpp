/*
 * Keeps the character fighting on one map and, if ReMap is set, brings it back there. home_ is the
 * map the hunt belongs to, while mapId is where it hunts at the moment; a pass or a training map
 * can make the two differ. The static methods change the running hunt and do nothing to it if none
 * runs. Run first settles the place, through HuntHere or comeBack, and then attacks.
 */
#include "auto/modes/TanSat.h"

#include <utility>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/Handle.h"
#include "auto/glory/AutoGlory.h"
#include "auto/steps/AutoTrainMap.h"
#include "auto/steps/hunt_place.h"
#include "base/text.h"
#include "game/fight/attack_rules.h"
#include "game/fight/auto_rules.h"
#include "game/fight/loot_walk.h"
#include "game/people/party_commands.h"
#include "game/people/social_state.h"
#include "map/ClientRegionTravel.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "ui/InfoMe.h"
#include "world/Char.h"
#include "world/Mob.h"

namespace {
bool isZoneFixed(const Preferences& settings) { return !settings.TanSatMapTrong && settings.TrainZoneId >= 0; }

// Returns -1 for any zone. With TanSatMapTrong off, a TrainZoneId of 5 gives 5, while -1 gives the
// zone the character is in now, such as 3.
int zoneToKeep(const Preferences& settings) {
  if (settings.TanSatMapTrong) return -1;
  return isZoneFixed(settings) ? settings.TrainZoneId : TileMap::getZoneId();
}

// travelTo comes last because the same call also sends the character off. On the target map
// itself, or during a hut pick, it isn't made.
bool isCutOff(int map) {
  return map != TileMap::getMapId() && !GameScr::isHutPickActive() && TileMap::travelTo(map) == TileMap::Travel::NoWay;
}

bool isInRegion() { return ClientRegionTravel::leadsTo(TileMap::getMapId()) && isHuntingGround(TileMap::getMapId()); }

}  // namespace

// ---- The switch of the HUD
bool TanSat::IsOn() { return Handle::GetRunning<TanSat>() || AutoGlory::IsRunning(); }

void TanSat::Toggle() {
  if (TanSat::IsOn()) {
    Handle::EndAuto();
    return InfoMe::showSystemMessageStyled("Đã dừng auto", 0, mFont::style10);
  }
  Handle::StartTanSat(-1, -1);
  const auto what = ClientSettings::getPreferences().AutoGloryEnabled ? "Bật danh vọng" : "Bật Tàn Sát";
  // Null if the fight for fame was started instead; the message then names the current map.
  const auto hunt = Handle::GetRunning<TanSat>();
  const bool isElsewhere = hunt && hunt->mapId != TileMap::getMapId();
  const auto place =
      isElsewhere ? TileMap::mapNames[hunt->mapId] : text(TileMap::getMapName(), ", khu ", TileMap::getZoneId());
  InfoMe::showSystemMessageStyled(text(what, " tại map ", place), 0, mFont::style11);
  AutoTrainMap::TellOfReturn();
  const bool leavesOthers = GameScr::leadsParty() && GameScr::getPartyMembers().size() > 1;
  if (leavesOthers && !AutoGlory::IsRunning()) InfoMe::showSystemMessage("Gõ tsn để cả nhóm cùng đi.");
}

TanSat::TanSat(int mobTemplate, int mobId) : mobTemplate_(mobTemplate), mobId_(mobId) {
  const auto left = groundLeft();
  const auto alone = Handle::GetRunning<TanSat>();
  // A running hunt passes on its home_, not its mapId, which may be only a temporary place. So the
  // new hunt has to be constructed before it replaces the old one.
  mapId = home_ = !left ? TileMap::getMapId() : alone ? alone->home_ : left->map;
  zoneId = left ? left->zone : zoneToKeep(ClientSettings::getPreferences());
}

void TanSat::TakeZone() {
  if (const auto hunt = Handle::GetRunning<TanSat>()) hunt->zoneId = zoneToKeep(ClientSettings::getPreferences());
}

void TanSat::Settle(int map) {
  const auto hunt = Handle::GetRunning<TanSat>();
  // The assignment inside the argument makes home_ and mapId equal.
  if (hunt) HuntAt(hunt->home_ = map);
}

void TanSat::HuntAt(int map) {
  if (const auto hunt = Handle::GetRunning<TanSat>()) hunt->mapId = map;
  TakeZone();
}

void TanSat::HuntHere() {
  const auto hunt = Handle::GetRunning<TanSat>();
  if (hunt) HuntAt(isHuntingGround(TileMap::getMapId()) ? TileMap::getMapId() : hunt->ground());
}

int TanSat::ground() const { return isHuntingGround(home_) ? home_ : TileMap::nearestMap(home_, isHuntingGround); }

// Where there are none of its kind, it fights all, as if it had begun there.
int TanSat::kindHere() const { return Mob::isTemplateOnMap(mobTemplate_) ? mobTemplate_ : -1; }

std::string TanSat::ToString() const {
  const int kind = kindHere();
  const auto whom = kind == -1 ? "Tàn sát" : text("Tàn sát: ", Mob::templateNameOnMap(kind));
  const bool revives = ClientSettings::getPreferences().HoiSinhLuong && Char::ownChar()->goldBars > 0;
  return text(whom, revives ? " + HS lượng" : "");
}

// To its map and zone. Without a way there, or led elsewhere by a pass, it makes do with the next best. False: it can't
// hunt yet.
bool TanSat::comeBack() {
  const auto& settings = ClientSettings::getPreferences();
  const bool isLedHere = isInRegion() && !ClientRegionTravel::leadsTo(mapId);
  if (!isLedHere && !isCutOff(mapId)) {
    if (!Go(mapId, zoneId)) return false;
    if (settings.TanSatMapTrong) zoneId = TileMap::getZoneId();  // the quiet one of before is full
    return true;
  }
  const int here = TileMap::getMapId();
  if (isInRegion()) mapId = here;
  // GoHome is true only if it has changed mapId. The character then still fights here in this
  // round, and the next Run heads for the new target.
  if (mapId == here || GoHome()) {
    zoneId = zoneToKeep(settings);
    return true;
  }
  Handle::NoteWait(text("chưa có đường về map ", mapId, AdvancedAuto::MissingPassTo(mapId)));
  // While the way is closed, any hunting ground will do. From elsewhere the character sets off for
  // the nearest one, and false keeps Run from attacking.
  if (isHuntingGround(here)) return true;
  TileMap::travelTo(TileMap::nearestMap(here, isHuntingGround));
  return false;
}

void TanSat::Run() {
  const int here = TileMap::getMapId();
  const bool staysHome = ClientSettings::getPreferences().ReMap;
  // comeBack may start a journey, so it is called only if the checks before it find that the
  // character should return and isn't at its place yet.
  if (!staysHome) HuntHere();
  else if (!TileMap::isLeftForGood(here) && !Place{mapId, zoneId}.isHere() && !comeBack()) return;
  AttackStep(kindHere(), mobId_);
  if (!isHuntingGround(here)) Handle::NoteWait(staysHome ? onlyDummies : "\"Quay lại map\" đang tắt");
}

// True only if the target changes. With home 22, a mapId of 40 becomes 22 and gives true; the next
// call gives false.
bool TanSat::GoHome() {
  const int home = ground();
  if (AdvancedAuto::SavesPassTo(home)) return false;  // a door that opens again isn't worth one
  return std::exchange(mapId, home) != home;
}

void TanSat::ChangeZoneWhenNoMob(int mobTemplate, int mobId) {
  // A zone that the player has fixed is kept even when its monsters run out.
  if (!isZoneFixed(ClientSettings::getPreferences())) Auto::ChangeZoneWhenNoMob(mobTemplate, mobId);
}

void Handle::StartTanSat(int mobTemplate, int mobId) {
  if (!GameScr::hasWeapon(*Char::ownChar())) InfoMe::showSystemMessage(mResources::noWeapon);  // left at the smith's
  if (ClientSettings::getPreferences().AutoGloryEnabled) AutoGlory::Begin();
  else StartAuto(make<TanSat>(mobTemplate, mobId));
}
