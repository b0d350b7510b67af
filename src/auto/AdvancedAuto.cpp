#include "auto/AdvancedAuto.h"

#include <algorithm>
#include <array>

#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/Handle.h"
#include "auto/auto_attack.h"
#include "auto/bag/auto_items.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/modes/Hunt.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "base/text.h"
#include "map/Passes.h"
#include "map/route.h"
#include "panel/GameScr.h"
#include "requests/RetryLimit.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/player_name.h"

namespace {
constexpr int pkModeMs = 1500;

struct State {
  RetryLimit pkMode;
};

// ---- Passes: items that open an area
struct Entry {
  int item, firstMap, lastMap;  // the pass `item` opens the maps from firstMap to lastMap
  bool Preferences::*isWanted;
  bool isUsedByTravel;  // true: a journey to these maps uses the pass by itself
};
constexpr std::array entries{Entry{AdvancedAuto::LegendPass, 162, 165, &Preferences::AutoDungTruyenThuyetLenh, true},
                             Entry{AdvancedAuto::AncientPass, 134, 138, &Preferences::AutoDungCoLenh, true},
                             Entry{AdvancedAuto::ForbiddenPass, 167, 167, &Preferences::AutoDungCamDiaKhu, false}};

bool opensMap(const Entry& e, int map) { return map >= e.firstMap && map <= e.lastMap; }

// True if the player wants this pass to be used automatically: by its own setting, a mark in the bag, or the list of
// items to use.
bool isWanted(const Entry& e) {
  const auto& settings = ClientSettings::getPreferences();
  return settings.*e.isWanted || GameScr::getMarkedToUse().contains(e.item) ||
         (settings.isAutoUseItem && settings.autoUseIds.contains(e.item));
}

const Entry* entryTo(int map) {
  const auto it = std::ranges::find_if(entries, [=](const Entry& e) { return opensMap(e, map); });
  return it == entries.end() ? nullptr : &*it;
}

// The pass to use now, if the player wants it used automatically; otherwise null. If a task, a group hunt or the
// training map decides where the character goes, only the pass for that map counts. Otherwise it is the pass for the
// hunt's map, or else for the current map, or else the first that the player wants used.
const Entry* entryToUse(const Ref<Auto>& mode) {
  const auto& settings = ClientSettings::getPreferences();
  const auto hunt = as<Hunt>(mode);
  const bool isPlaceFixed = isDoingTasks() || (hunt && hunt->isInGroup());
  const bool isTraining = !isPlaceFixed && settings.TrainMapEnabled && settings.TrainMapId >= 0;
  const int wanted = isTraining ? settings.TrainMapId : mode ? mode->mapId : -1;
  const auto* entry = entryTo(wanted);
  if (!entry && !isPlaceFixed && !isTraining) entry = entryTo(TileMap::getMapId());
  if (entry || isPlaceFixed || isTraining) return entry && isWanted(*entry) ? entry : nullptr;
  const auto it = std::ranges::find_if(entries, isWanted);
  return it == entries.end() ? nullptr : &*it;
}

// Called when the character is already in the area of the pass. If the home of its hunt is outside the area, sends the
// character to the first map of the area. If that home is a village or a school, the first map becomes the new home.
AutoStep::Result goIntoArea(const Entry& e) {
  const auto hunt = Handle::GetRunning<Hunt>();
  const auto place = home();
  if (!hunt || opensMap(e, place ? place->map : hunt->mapId)) return AutoStep::GoOn;
  if (!isHuntingGround(hunt->mapId)) hunt->setHome({e.firstMap});
  return TileMap::travelTo(e.firstMap) == TileMap::Travel::UnderWay ? AutoStep::Hold : AutoStep::GoOn;
}

// Uses a pass only while automatic play is on. Otherwise a player who leaves the area would be brought back at the cost
// of another pass.
AutoStep::Result useEntryItem() {
  if (!AdvancedAuto::IsAnyAutoActive()) return AutoStep::GoOn;
  if (AutoStoneRefine::IsBusy() || TileMap::isOneWayArea(TileMap::getMapId())) return AutoStep::GoOn;
  const auto mode = Handle::GetCurrentAuto();
  const auto* entry = entryToUse(mode);
  if (!entry) return AutoStep::GoOn;
  if (opensMap(*entry, TileMap::getMapId())) return goIntoArea(*entry);
  if (!Char::findItemInBag(entry->item) || Passes::AreRefused()) return AutoStep::GoOn;
  const auto place = home();
  const int goal = place ? place->map : mode ? mode->mapId : -1;
  const bool isOnTheWay =
      entry->isUsedByTravel && opensMap(*entry, goal) && TileMap::travelTo(goal) != TileMap::Travel::NoWay;
  if (!isOnTheWay) Passes::Use(entry->item);
  return AutoStep::Hold;
}

// ---- Players to fight
void syncPkMode(const Char& own, int wanted) {
  constexpr std::array serverModes{int(Char::PK_NONE), int(Char::PK_TYPE_1), int(Char::PK_TYPE_3)};
  if (own.pkType == Char::PK_CLOSED) return;
  const int mode = serverModes.at(std::size_t(std::clamp(wanted, 0, 2)));
  if (own.pkType != mode && tab<State>().pkMode.next(pkModeMs, mode) == RetryLimit::Ask)
    Service::GetCurrent()->setPkMode(mode);
}

AutoStep::Result choosePlayer() {
  const auto& settings = ClientSettings::getPreferences();
  if (settings.PkRulesConfigured || settings.PkTargetMode == 0) return AutoStep::GoOn;
  const auto own = Char::ownChar();
  syncPkMode(*own, settings.AutoPkMode);
  if (!settings.AutoPkDanhSach) return AutoStep::GoOn;
  for (auto& player : GameScr::getCharsInMap()) {
    if (!player || Auto::IsCharDead(*player) || AdvancedAuto::ListContainsName(settings.noPkNames, player->name) ||
        !AdvancedAuto::ListContainsName(settings.pkNames, player->name))
      continue;
    own->charFocus = player;
    break;
  }
  return AutoStep::GoOn;
}

const AutoStep steps[] = {{AutoStep::EntryItems, "entry items", useEntryItem},
                          {AutoStep::PkTarget, "PK target", choosePlayer}};
}  // namespace

namespace AdvancedAuto {
bool IsAnyAutoActive() {
  return Handle::GetCurrentAuto() || GameScr::getAutoAttackState() > 0 || GameScr::getIsTuDanh();
}

bool ListContainsName(const MyVector<std::string>& names, const std::string& name) {
  return std::ranges::any_of(names, [&](auto& one) { return isSameName(one, name); });
}

std::string MissingPassTo(int map) {
  const auto* entry = entryTo(map);
  const auto pass = entry && !Char::findItemInBag(entry->item) ? ItemTemplates::getTemplate(entry->item) : nullptr;
  return pass ? text(": thiếu ", pass->name) : "";
}

bool IsEntryItem(int itemTemplate) {
  return std::ranges::any_of(entries, [=](auto& e) { return e.item == itemTemplate; });
}

bool NeedsPassToReturn(int map) {
  const auto* entry = entryTo(map);
  return entry && !isWanted(*entry) && (opensMap(*entry, TileMap::getMapId()) || Char::findItemInBag(entry->item));
}

std::string WhyNotToLeave() {
  const int map = TileMap::getMapId();
  if (TileMap::isOneWayArea(map)) return "rời nơi này sẽ không tự quay lại được.";
  return NeedsPassToReturn(map) ? "rời nơi này rồi quay lại sẽ tốn lệnh." : "";
}

int GetStoneMoneyMode() {
  const auto& settings = ClientSettings::getPreferences();
  return settings.LuyenDaMoneyMode >= 0 ? settings.LuyenDaMoneyMode : settings.LuyenDaBangXu ? Xu : Yen;
}

void SetStoneMoneyMode(int mode) {
  auto& settings = ClientSettings::getPreferences();
  settings.LuyenDaMoneyMode = std::clamp(mode, int(Yen), int(Both));
  settings.LuyenDaBangXu = settings.LuyenDaMoneyMode == Xu;
}
}  // namespace AdvancedAuto
